-- A case is open or closed (KAGO_KANRIXYOU_F 1 or 2) as its claim is: 10 is no more, and KAKUNIN_F 10 hides none.
update SINSA_ZOUGEN_NAIYOU set KAGO_KANRIXYOU_F = 2 where KAGO_KANRIXYOU_F = 10;

alter view SINSA_MIKETU as
  select * from SINSA_ZOUGEN_NAIYOU
  where NYUKIN_F = 1 and H_F = 1 and KAKUNIN_F >= 2
    or HENREI_F = 8 and KAGO_KANRIXYOU_F = 1
    or HENREI_F = 4 and KAGO_KANRIXYOU_F = 1 and KAGO_J_CODE = 2 and (KAKUNIN_F = 2 or AKA_KURO_F = 2);

create index NYUKIN_MASTER_TEIKYOU on "NYUKIN-MASTER" (HON_CODE, NEN, TUKI);
create index SEIKYU_NYUKIN_HOKAN_HON on SEIKYU_NYUKIN_HOKAN (HON_CODE, NEN, TUKI);

-- What is paid on a claim is the sum of its payments. One that was brought along without them gets a row that
-- tells it. No balance counts that row (AKAKURO_F 9): the balances were brought along too.
insert into "NYUKIN-MASTER" (NYUDEN_NO, DEN_NO, HON_CODE, NAME, HIHOKENNNO, SHON_CODE, SNAME, SYAIN, SYAINCODE,
    NEN, TUKI, M_NEN, M_TUKI, KENMEI_F, KOKUHO_F, AKAKURO_F, CRE_F, NYUKINSYURUI, NYUKIN_DAY2, NYURIXYOKU_DAY,
    KOKUHO_SEIKYU, KOUHI_SEIKYU, GM_ZENSEIKIXYUZAN, KOKUHO_NYUKIN, KOUHI_NYUKIN, M_NYUKINGAKU, M_NYUKINGOUKEI)
  select next value for DENWORK_NO, D_N, HON_CODE, NAME, HIHOKENNNO, 1, '国保連', SYAIN, SYAIN_CODE,
      NEN, TUKI, M_NEN, M_TUKI, 1, 2, 9, 2, '移行分', coalesce(SYUKIN_DAY, FIRST_DAY), coalesce(SYUKIN_DAY, FIRST_DAY),
      KOKUHO_SEIKYU, KOUHI_SEIKYU, KOKUKOUHI_SEIKYU, coalesce(KOKU_NYUKIN, 0), coalesce(KOUHI_NYUKIN, 0),
      0, coalesce(KOKU_NYUKIN, 0) + coalesce(KOUHI_NYUKIN, 0)
    from SEIKYU_DATA D
    where coalesce(KOKU_NYUKIN, 0) + coalesce(KOUHI_NYUKIN, 0) <> 0
      and not exists (
        select 1 from "NYUKIN-MASTER" N
        where N.HON_CODE = D.HON_CODE and N.NEN + 0 = D.NEN and N.TUKI + 0 = D.TUKI and N.KOKUHO_F = 2);
