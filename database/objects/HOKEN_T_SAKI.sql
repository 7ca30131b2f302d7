-- An insurer's number that is corrected, and the cards that it feeds
create or alter trigger HOKEN_T_SAKI for HOKEN_T after update as
begin
  if (new.HOKENNO = old.HOKENNO) then exit;
  update HON_MASTER set HOKENNO = new.HOKENNO where HOKENNO = old.HOKENNO;
  update HON_GETUMATU set HOKENNO = new.HOKENNO where HOKENNO = old.HOKENNO;  -- after the cards, which have just kept the old one
end
