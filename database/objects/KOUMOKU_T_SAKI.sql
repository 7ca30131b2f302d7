-- What a sales item's name feeds, as in SISETU_T_SAKI
create or alter trigger KOUMOKU_T_SAKI for KOUMOKU_T after update as
begin
  if (new.KOUMOKU is not distinct from old.KOUMOKU) then exit;
  update SYOHIN_T set KOUMOKU = new.KOUMOKU where KOUMOKU_CODE = new.KOUMOKU_CODE;
  update DEN_SUB set KOUMOKU = new.KOUMOKU
    where KOUMOKU_CODE = new.KOUMOKU_CODE and (KENMEI_F = 1 or KANRIXYOU_F is distinct from 2);
end
