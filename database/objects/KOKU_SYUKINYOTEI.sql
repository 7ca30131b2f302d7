-- What is expected of the federation (KOKUHO_F = 1) and of the users (2). The columns of the outer select are reckoned only
-- for whoever names them; in the union they would be for every bill, even if only claims are asked for.
create or alter view KOKU_SYUKINYOTEI as
  select KOKUHO_F, HON_CODE, HIHOKENNO, NAME, NEN, TUKI, D_N, BIKOU, SEIKYU_GAKU, NYUKIN_YOTEI_GAKU, NYUKIN_YO_DAY, SIHARAI_F,
    NYUKIN_F, TEISEI_F,
    (select SYAIN from HON_MASTER where HON_CODE = E.HON_CODE) SYAIN,
    (select SYAINCODE from HON_MASTER where HON_CODE = E.HON_CODE) SYAIN_CODE,
    iif(KOKUHO_F = 2, (select V_SEIKYU from RIYOU_SINKI(E.FIRST_DAY, date '9999-12-31', E.HON_CODE)), 0) TOU_SEIKYU
  from (
    select 2 KOKUHO_F, HON_CODE, HIHOKENNNO HIHOKENNO, NAME, M_NEN NEN, M_TUKI TUKI, cast(null as bigint) D_N,
      cast(null as varchar(40)) BIKOU, ZAN_GAKU SEIKYU_GAKU, ZAN_GAKU NYUKIN_YOTEI_GAKU, SYUKIN_DAY1 NYUKIN_YO_DAY, SIHARAI_F,
      1 NYUKIN_F, TEISEI_F, FIRST_DAY
    from RIYOU_SEIKYUWORK
    where FIRST_DAY = (select dateadd(1 - extract(day from SIMEDAY) day to SIMEDAY) from SERVICEDAY)
    union all
    select 1, HON_CODE, HIHOKENNNO, NAME, NEN, TUKI, D_N, SAISEI, KOKUKOUHI_SEIKYU, KOKUKOUHI_ZAN, SYUKIN_DAY, 2, 1, null, null
    from SEIKYU_DATA where NYUKIN_F = 1 and J_DAY is not null) E;
