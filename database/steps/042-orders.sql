-- Orders are placed with their voucher: one that is still being made has placed none.
alter view HAXTUTIXYU_ZUMI as select * from HAXTUTIXYU_T O
  where H_F = 1 and not exists (select 1 from DEN_MAIN where DEN_NO = O.DEN_NO and MITUMORI_F in (1, 11));

-- A purchase that was ordered alone is due when its goods are, not when they were ordered.
update KAIGAKE_URIAGE_MASTER P
  set FIRST_DAY = (select max(NYUKA_YO_DAY) from HAXTUTIXYU_T where DEN_NO = P.DEN_NO and T_F = 1)
  where TAN_H_F = 2 and KAKUNIN_F = 1
    and FIRST_DAY < (select max(NYUKA_YO_DAY) from HAXTUTIXYU_T where DEN_NO = P.DEN_NO and T_F = 1);
