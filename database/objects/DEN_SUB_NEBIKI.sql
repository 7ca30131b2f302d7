-- What stands under item 14 is a discount. Everybody asks NEBIKI_F.
create or alter trigger DEN_SUB_NEBIKI for DEN_SUB before insert or update as
begin if (new.KOUMOKU_CODE = 14) then new.NEBIKI_F = 2; end
