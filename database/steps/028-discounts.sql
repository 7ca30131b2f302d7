-- What stands under item 14 is a discount, whoever has added it to the product master. Everybody asks NEBIKI_F.

set term ^ ;

create trigger SYOHIN_T_NEBIKI for SYOHIN_T before insert or update as
begin if (new.KOUMOKU_CODE = 14) then new.NEBIKI_F = 2; end^

create trigger DEN_SUB_NEBIKI for DEN_SUB before insert or update as
begin if (new.KOUMOKU_CODE = 14) then new.NEBIKI_F = 2; end^

set term ; ^

update SYOHIN_T set NEBIKI_F = 2 where KOUMOKU_CODE = 14 and NEBIKI_F is distinct from 2;
update DEN_SUB set NEBIKI_F = 2 where KOUMOKU_CODE = 14 and NEBIKI_F is distinct from 2;

-- Nobody fetches one.
delete from HIKIAGE_DATA P where HIKI_F = 1 and exists (select * from DEN_SUB where NO_ID = P.SUB_NO and NEBIKI_F = 2);
delete from HAISOU_YOTEI Y where C_F = 2 and exists (select * from DEN_SUB where NO_ID = Y.SUB_NO and NEBIKI_F = 2);
