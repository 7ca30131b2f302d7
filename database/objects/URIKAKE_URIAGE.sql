-- Sales by debtor and part. A rental counts with its three shares, whose sum can be a yen below what it bills; its tax
-- goes with the user's share, if there is one. Write-offs belong to the user's share.
create or alter view URIKAKE_URIAGE as
  select FIRSTDAY, HON_CODE, iif(KENMEI_F in (1, 10), 0, M_SEIKYU) YOU,
      coalesce(decode(KENMEI_F, 1, RIYOUSA_SEIKYU, 10, SON_SEIKYU), 0) RIYOU, 0 KOKU, 0 KOU,
      iif(KENMEI_F = 10, SON_SEIKYU, 0) SON, iif(KENMEI_F = 1 and RIYOUSA_SEIKYU = 0, 0, 1) ZEI_ARI,
      M_ZEIGOUKEI, SOTOZEI, UTIZEI
    from RENTARU_URIAGE
  union all
  select FIRSTDAY, 1, 0, 0, coalesce(KOKUHO_SEIKYU, 0), coalesce(KOUHI_SEIKYU, 0), 0, iif(RIYOUSA_SEIKYU = 0, 1, 0),
      M_ZEIGOUKEI, SOTOZEI, UTIZEI
    from RENTARU_URIAGE where KENMEI_F + 0 = 1;
