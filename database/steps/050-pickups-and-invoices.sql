-- Who supplied what is to be fetched is told by its line alone: a running rental can get another supplier.
drop view HIKIAGE_MATI;
drop view HIKIAGE_ZUMI;
drop view HIKIAGE_TYOUKA;

set term ^ ;

alter trigger SIIRE_T_SAKI as
begin
  if (new.SIIRESAKI_NAME is not distinct from old.SIIRESAKI_NAME) then exit;
  update SYOHIN_T set SIIRE = new.SIIRESAKI_NAME where SIIRESAKICODE = new.SIIRESAKICODE;
  update DEN_SUB set SIIRESAKI_NAME = new.SIIRESAKI_NAME
    where SIIRESAKI_CODE = new.SIIRESAKICODE and (KENMEI_F = 1 or KANRIXYOU_F is distinct from 2);
  update HAXTUTIXYU_T set SIIRESAKI_NAME = new.SIIRESAKI_NAME where SIIRE_CODE = new.SIIRESAKICODE and H_F = 0;
  merge into SERVICE_TEIKYOU T using SERVICE_MIKEIJOU M on T.D_N = M.NO_ID and T.SIIRESAKI_CODE = new.SIIRESAKICODE
    when matched then update set SIIRESAKI_NAME = new.SIIRESAKI_NAME;
end^

set term ; ^

alter table HIKIAGE_DATA drop SIIRESAKI_CODE, drop SIIRESAKI_NAME;

-- Pickups that are planned, done, and done late
create view HIKIAGE_MATI as select * from HIKIAGE_DATA where HIKI_F = 1;
create view HIKIAGE_ZUMI as select * from HIKIAGE_DATA where HIKI_F + 0 = 2;
create view HIKIAGE_TYOUKA as select * from HIKIAGE_DATA where TIXYOUKA_F = 5;

-- Nobody is sent an invoice over nothing, or over what is to be paid back to him.
alter view SEIKYU_MATI as
  select * from DEN_KANRYOU M where KENMEI_F > 1 and NYUKIN_F = 1 and NOUHIN_INF = 1 and SEIKYU_F = 1 and NYU_ZAN > 0
    and not exists (select * from DEN_MAIN where MOTO_DEN_NO = M.DEN_NO and KANRIXYOU_F + 0 = 2 and NYUKIN_F is not null);
