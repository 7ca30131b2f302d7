-- GENGAKU_KINGAKU is what has changed the balance since the bill was built; each row adds up.
alter view RENTARU_SEIKYU as
  select HON_CODE, M_NEN, M_TUKI, NAME, SYUKIN_DAY1 SYUKIN_DAY, SIHARAI_F, TOU_SEIKYU RIYOUSA_SEIKYU, M_NYUKINGOUKEI,
    NYUKIN_GOUKEI ZEN_NYUKINGAKU, ZEN_ZAN RIYOUSA_ZENSEIKIXYUGAKU, ZEN_ZAN - NYUKIN_GOUKEI RIYOUSYA_ZENZANGAKU,
    0 "aka_NYUKINGOUKEi", 0 KURO_NYUKINGOUKEI, M_TYOUSEI GENGAKU_KINGAKU, GOUKEI_TIXYOUSEI AKAKURO_SEIKIXYUZAN,
    GOUKEI_TIXYOUSEI + M_TYOUSEI GOUKEI_TYOUSEI, ZAN_GAKU + M_TYOUSEI RIYOUSYA_GOUKEISEIKYU, M_SEIKYUZAN GM_SEIKXYUZAN,
    NYUKIN_F,
    (select iif(H.REN_F = 1, 2, 1) from HON_MASTER H where H.HON_CODE = B.HON_CODE) END_F,
    (select iif(H.REN_F = 1, H.RENTARU_END_DAY, null) from HON_MASTER H where H.HON_CODE = B.HON_CODE) END_DAY
  from RIYOU_SEIKYUWORK B;

-- What is expected: the latest bills (KOKUHO_F 2), with all that was charged anew since, and the open claims (1). A held
-- claim has no month, and nothing is expected for it. Whose a user is, his card says.
drop table KOKU_SYUKINYOTEI;
drop sequence KOKU_SYUKINYOTEI_ID;
create view KOKU_SYUKINYOTEI (KOKUHO_F, HON_CODE, HIHOKENNO, NAME, SYAIN, SYAIN_CODE, NEN, TUKI, D_N, BIKOU, SEIKYU_GAKU,
    NYUKIN_YOTEI_GAKU, NYUKIN_YO_DAY, TOU_SEIKYU, SIHARAI_F, NYUKIN_F, TEISEI_F) as
  select 2, B.HON_CODE, B.HIHOKENNNO, B.NAME, H.SYAIN, H.SYAINCODE, B.M_NEN, B.M_TUKI, cast(null as bigint),
    cast(null as varchar(40)), B.ZAN_GAKU, B.ZAN_GAKU, B.SYUKIN_DAY1,
    (select V_SEIKYU from RIYOU_SINKI(B.FIRST_DAY, date '9999-12-31', B.HON_CODE)), B.SIHARAI_F, 1, B.TEISEI_F
  from RIYOU_SEIKYUWORK B left join HON_MASTER H on H.HON_CODE = B.HON_CODE
  where B.FIRST_DAY = (select dateadd(1 - extract(day from SIMEDAY) day to SIMEDAY) from SERVICEDAY)
  union all
  select 1, D.HON_CODE, D.HIHOKENNNO, D.NAME, H.SYAIN, H.SYAINCODE, D.NEN, D.TUKI, D.D_N, D.SAISEI, D.KOKUKOUHI_SEIKYU,
    D.KOKUKOUHI_ZAN, D.SYUKIN_DAY, 0, 2, 1, null
  from SEIKYU_DATA D left join HON_MASTER H on H.HON_CODE = D.HON_CODE where D.NYUKIN_F = 1 and D.J_DAY is not null;

-- A discount beside a payment by card names that payment, and goes with it.
update "NYUKIN-MASTER" N set NYUDEN_NO2 = (
    select max(C.NYUDEN_NO) from "NYUKIN-MASTER" C
    where C.DEN_NO = N.DEN_NO and C.KENMEI_F = N.KENMEI_F and C.CRE_F = 1 and C.NYUDEN_NO < N.NYUDEN_NO
      and C.NYUKIN_DAY2 = N.NYUKIN_DAY2 and C.GM_SEIKXYUZAN = N.GM_ZENSEIKIXYUZAN)
  where KENMEI_F in (2, 3) and CRE_F = 2 and NYUKINSYURUI_F = 7 and M_NYUKINGAKU = 0;

-- What a voucher bills less, or more, than it was paid is open: works can be corrected after their payment.
update DEN_MAIN V set NYUKIN_F = 1,
    NYU_ZAN = (select sum(U.M_SEIKYU) from RENTARU_URIAGE U where U.DEN_NO = V.DEN_NO and U.KENMEI_F = V.KENMEI_F) - NYUKIN_GOUKEI,
    GM_SEIKXYUZAN = (select sum(U.M_SEIKYU) from RENTARU_URIAGE U where U.DEN_NO = V.DEN_NO and U.KENMEI_F = V.KENMEI_F) - NYUKIN_GOUKEI
  where NYUKIN_F = 2 and KENMEI_F in (2, 3)
    and (select sum(U.M_SEIKYU) from RENTARU_URIAGE U where U.DEN_NO = V.DEN_NO and U.KENMEI_F = V.KENMEI_F) <> NYUKIN_GOUKEI;
