-- Lines that are really ordered
create or alter view HAXTUTIXYU_ZUMI as select * from HAXTUTIXYU_T O
  where H_F = 1 and not exists (select 1 from DEN_MAIN where DEN_NO = O.DEN_NO and MITUMORI_F in (1, 11));
