-- What a line is charged for a whole month. The confirmation says it by MEISAI_KEISAN (vouchers/charge.h), and a test
-- holds the two together.
create or alter view RENTARU_ZENGETU as
  select NO_ID, TANI2, M_SEIKYU - M_ZEIGAKU M_KINGAKU, M_ZEIGAKU, M_SEIKYU, M_SIIREGAKU,
    M_SEIKYU - M_ZEIGAKU - M_SIIREGAKU M_RIEKI, KOKUHO_SEIKYU, KOUHI_SEIKYU,
    iif(SEIKATUHOGO_F = 1, M_SEIKYU - KOKUHO_SEIKYU, 0) RIYOUSA_SEIKYU
  from (
    select B.*,
      decode(SEIKATUHOGO_F, 1, MARUME(RITU * TANI2 / 10.0), 2, MARUME(RITU * M_SEIKYU / 100.0), 0) KOKUHO_SEIKYU,
      decode(SEIKATUHOGO_F, 2, MARUME((100 - RITU) * M_SEIKYU / 100.0), 3, M_SEIKYU, 0) KOUHI_SEIKYU
    from (
      select Z.*, KAKAKU + iif(ZEI_F = 2, M_ZEIGAKU, 0) M_SEIKYU
      from (
        select K.*, decode(ZEI_F, 1, MARUME(KAKAKU - KAKAKU / (1 + ZEIRITU)), 2, MARUME(KAKAKU * ZEIRITU), 0) M_ZEIGAKU
        from (
          select S.NO_ID, S.SEIKATUHOGO_F, S.ZEI_F, S.ZEIRITU, S.M_TANKA * S.M_SURIXYOU KAKAKU,
            S.M_GENKA * S.M_SURIXYOU M_SIIREGAKU,
            iif(S.SEIKATUHOGO_F = 1 and S.HIYOU_F = 3, 0, S.STANI * S.M_SURIXYOU) TANI2,
            iif(H.HIYOU_F = 3, 0, coalesce(nullif(H.HOKEN_RITU, 0), 90)) RITU
          from DEN_SUB S left join HON_MASTER H on H.HON_CODE = S.HON_CODE
          where S.SEIKATUHOGO_F in (2, 3) or S.SEIKATUHOGO_F = 1 and S.HIYOU_F <= 3 and S.M_SURIXYOU > 0
        ) K) Z) B);
