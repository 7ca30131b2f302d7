-- What a care level's units feed
create or alter trigger NINTEI_T_SAKI for NINTEI_T after update as  -- a limit that was typed stays
begin
  if (new.KEIKAKU_TANI is not distinct from old.KEIKAKU_TANI) then exit;
  update HON_MASTER set GENDO_TANI = new.KEIKAKU_TANI where NINTEI_F = new.NINTEI_F and GENDO_TANI = old.KEIKAKU_TANI;
end
