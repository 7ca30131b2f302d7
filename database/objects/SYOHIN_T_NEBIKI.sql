-- What stands under item 14 is a discount, whoever has added it to the product master. Everybody asks NEBIKI_F.
create or alter trigger SYOHIN_T_NEBIKI for SYOHIN_T before insert or update as
begin
  if (new.KOUMOKU_CODE = 14) then new.NEBIKI_F = 2;
  else if (old.KOUMOKU_CODE = 14) then new.NEBIKI_F = 1;
end
