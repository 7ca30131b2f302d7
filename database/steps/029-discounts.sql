-- A product that leaves item 14 is goods again.

set term ^ ;

alter trigger SYOHIN_T_NEBIKI before insert or update as
begin
  if (new.KOUMOKU_CODE = 14) then new.NEBIKI_F = 2;
  else if (old.KOUMOKU_CODE = 14) then new.NEBIKI_F = 1;
end^

set term ; ^
