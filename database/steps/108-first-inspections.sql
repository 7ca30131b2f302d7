update DEN_MAIN V set TENKEN_NO = (
    select max(I.TENKEN_NO) from RENTARU_TENKEN I
    where I.HON_CODE = V.HON_CODE and I.KOUDOU_CODE = 38 and I.YOTEI_DAY = V.SYOKAI_TENKENBI)
  where KENMEI_F = 1 and KANRIXYOU_F = 2 and MITUMORI_F = 12 and SYOKAI_TENKENBI is not null;
