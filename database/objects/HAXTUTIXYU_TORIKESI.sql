-- What a supplier was told to bring, and is no longer ordered from him
create or alter view HAXTUTIXYU_TORIKESI as select * from HAXTUTIXYUSYO S
  where not exists (
    select 1 from HAXTUTIXYU_T
    where SUB_NO = S.SUB_NO and H_F = 1 and SYOU_CODE is not distinct from S.SYOU_CODE
      and SIIRE_CODE is not distinct from S.SIIRE_CODE);
