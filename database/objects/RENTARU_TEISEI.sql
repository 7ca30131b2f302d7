-- What the months that are still to be built bring beside their running lines: every record that is not booked, as the
-- build would book it now, and temporary vouchers that were deleted after they had been booked. A month's own records
-- are among them as soon as it is confirmed; from then on its lines belong to the next month.
create or alter view RENTARU_TEISEI as
  select M.NO_ID DEN_NO,
    (select first 1 D.RIYUU from RENTARU_SAGAKU D where D.DEN_NO = M.NO_ID and D.URIAGE_F = 1 order by D.NO_ID desc) RIYUU,
    cast(null as bigint) SAKU_F, M.HON_CODE, M.SYAIN_CODE, M.FIRST_DAY FIRSTDAY,
    G.TANI, G.URIAGE, G.KOKUHO_SEIKYU, G.KOUHI_SEIKYU, G.RIYOU_SEIKYU, G.ZEI, G.SEIKYU, G.RIEKI
  from SERVICE_MIKEIJOU M left join TEIKYOU_GOUKEI G on G.D_N = M.NO_ID
  union all
  select U.DEN_NO, '伝票削除赤伝', 1, U.HON_CODE, U.SYAIN_CODE, U.FIRSTDAY, M.TANI, U.M_URIAGE, U.KOKUHO_SEIKYU,
    U.KOUHI_SEIKYU, U.RIYOUSA_SEIKYU, U.M_ZEIGOUKEI, U.M_SEIKYU, U.M_RIEKI
  from RENTARU_URIAGE U left join SERVICE_MASTER M on M.NO_ID = U.DEN_NO
  where U.KENMEI_F = 1 and U.AKA_KURO_F = 10;
