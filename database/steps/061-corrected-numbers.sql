-- An insurer gives a user one number. Who corrects it corrects what a month has kept of his card, too.
merge into HON_GETUMATU G using HON_MASTER H on H.HON_CODE = G.HON_CODE and H.HOKENNO = G.HOKENNO
  when matched then update set HIHOKENNNO = H.HIHOKENNNO;

set term ^ ;

create trigger HON_MASTER_BANGOU for HON_MASTER after update position 1 as  -- once the month has kept it
begin
  if (new.HIHOKENNNO is distinct from old.HIHOKENNNO) then
    update HON_GETUMATU set HIHOKENNNO = new.HIHOKENNNO where HON_CODE = new.HON_CODE and HOKENNO = new.HOKENNO;
end^

set term ; ^
