update DEN_MAIN M set HIKIAGE_YAKUSOKU_DAY = HIKIAGE_DAY
  where MITUMORI_F in (1, 2) and KENMEI_F = 1 and HIKIAGE_DAY is distinct from dateadd(7 day to coalesce(
    (select max(Y.YOTEI_DAY) from HAISOU_YOTEI Y where Y.DEN_NO = M.DEN_NO and Y.C_F = 1), M.NOUHIN_DAY));
