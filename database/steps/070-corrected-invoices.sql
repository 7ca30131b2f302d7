-- What is left of works that were corrected after a payment is invoiced, also when that happened before.
update DEN_MAIN set NOUHIN_INF = 1 where KENMEI_F in (2, 3) and AKA_KURO_F = 2 and NYUKIN_F = 1 and NOUHIN_INF is null;
