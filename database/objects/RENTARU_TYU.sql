-- What users rent, from HAJIME to OWARI. Whatever is told of a month, whose first and last day are F and L, asks for
--   HAJIME <= :L and OWARI >= :F
-- so that counters, lists, units and claims agree. Whoever asks about all users asks ZEN_OWARI, which is OWARI with an
-- index; for one user that costs more than it saves. A delivered demo is completed too, but has no KANRIXYOU_DAY.
create or alter view RENTARU_TYU as
  select S.*,
    maxvalue(KANRIXYOU_DAY, coalesce(RENTARU_KAISIDAY, KANRIXYOU_DAY)) as HAJIME,
    coalesce(RENTARU_SYURIXYOU_DAY, date '9999-12-31') as OWARI,
    iif(KENMEI_F = 1 and KANRIXYOU_DAY is not null, coalesce(RENTARU_SYURIXYOU_DAY, date '9999-12-31'), null) as ZEN_OWARI
  from DEN_SUB S where KENMEI_F = 1 and KANRIXYOU_F = 2 and KANRIXYOU_DAY is not null;
