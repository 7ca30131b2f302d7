-- On which day somebody drives to a customer, the trip of each line says. What is still open follows it.
merge into DEN_SUB S using (
  select Y.SUB_NO, max(Y.YOTEI_DAY) YOTEI_DAY
  from DEN_MAIN M join HAISOU_YOTEI Y on Y.DEN_NO = M.DEN_NO and Y.C_F = 1
  where M.KANRIXYOU_F = 1 and M.KENMEI_F < 3 group by 1) T on S.NO_ID = T.SUB_NO
when matched and S.NOUHIN_DAY is distinct from T.YOTEI_DAY then update set NOUHIN_DAY = T.YOTEI_DAY;

merge into DEN_MAIN M using (
  select V.DEN_NO, min(Y.YOTEI_DAY) FIRST_DAY
  from DEN_MAIN V join HAISOU_YOTEI Y on Y.DEN_NO = V.DEN_NO and Y.C_F = 1 join DEN_SUB S on S.NO_ID = Y.SUB_NO
  where V.KANRIXYOU_F = 1 and (S.MITUMORI_F is distinct from 2 or V.MITUMORI_F = 2) group by 1) T on M.DEN_NO = T.DEN_NO
when matched and M.KENMEI_F = 3 then update set KOUJI_DAY1 = T.FIRST_DAY
when matched and M.NOUHIN_DAY is distinct from T.FIRST_DAY then update set NOUHIN_DAY = T.FIRST_DAY;

-- A delivery's trip notes for which days its visits were planned: its own, and that on which a demo is fetched.
merge into HAISOU_YOTEI Y using DEN_SUB S on S.NO_ID = Y.SUB_NO and Y.C_F = 1
when matched then update set HAISOU_DAY = Y.YOTEI_DAY, HIKIAGE_DAY = iif(S.MITUMORI_F = 2, S.HIKIAGE_DAY, null);

create index NIXTUPOU_YOTEI_ZUMI_DEN on NIXTUPOU_YOTEI_ZUMI (DEN_NO);
create index NIXTUPOU_YOTEI_ZUMI_TENKEN on NIXTUPOU_YOTEI_ZUMI (TENKEN_NO);
