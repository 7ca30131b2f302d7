-- Completed sales and renovations, unpaid, whose invoice is still to be issued; none whose bill a red one takes back,
-- and nobody is sent an invoice over nothing, or over what is to be paid back to him.
create or alter view SEIKYU_MATI as
  select * from DEN_KANRYOU M where KENMEI_F > 1 and NYUKIN_F = 1 and NOUHIN_INF = 1 and SEIKYU_F = 1 and NYU_ZAN > 0
    and not exists (select * from DEN_MAIN where MOTO_DEN_NO = M.DEN_NO and KANRIXYOU_F + 0 = 2 and NYUKIN_F is not null);
