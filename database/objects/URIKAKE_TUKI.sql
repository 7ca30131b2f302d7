-- After URIKAKENYUKIN: the month's balances, under the names of URIKAKE_MASTER, of all who have something to show.
create or alter view URIKAKE_TUKI as
  select B.*, ZEN_ZAN + URIAGE_GOUKEI + CRE_URIKAKE - NYUKIN_GOUKEI ZAN,
    ZEN_YOU_ZAN + YOU_URIAGE - YOU_NYUKIN YOU_ZAN, ZEN_RIYOU_ZAN + RIYOU_URIAGE - RIYOU_NYUKIN RIYOU_ZAN,
    ZEN_KOKU_ZAN + KOKU_URIAGE - KOKU_NYUKIN KOKUHO_ZAN, ZEN_KOU_ZAN + KOU_URIAGE - KOU_NYUKIN KOUHI_ZAN
  from (
    select H.HON_CODE, H.HIHOKENNNO HIHOKENNO, H.NAME,
      coalesce(Z.URIZAN, 0) ZEN_ZAN, coalesce(Z.YOU_ZAN, 0) ZEN_YOU_ZAN, coalesce(Z.RIYOU_ZAN, 0) ZEN_RIYOU_ZAN,
      coalesce(Z.KOKUHO_ZAN, 0) ZEN_KOKU_ZAN, coalesce(Z.KOUHI_ZAN, 0) ZEN_KOU_ZAN,
      coalesce(U.SEIKYU, 0) URIAGE_GOUKEI, coalesce(U.YOU_URIAGE, 0) YOU_URIAGE, coalesce(U.RIYOU_URIAGE, 0) RIYOU_URIAGE,
      coalesce(U.KOKU_URIAGE, 0) KOKU_URIAGE, coalesce(U.KOU_URIAGE, 0) KOU_URIAGE,
      coalesce(N.NYUKIN, 0) NYUKIN, coalesce(N.NEBIKI, 0) NEBIKI, coalesce(N.SOUSAI, 0) SOUSAI,
      coalesce(N.NYUKIN_GOUKEI, 0) NYUKIN_GOUKEI, coalesce(N.CRE_URIKAKE, 0) CRE_URIKAKE,
      coalesce(N.YOU_NYUKIN, 0) YOU_NYUKIN, coalesce(N.RIYOU_NYUKIN, 0) RIYOU_NYUKIN,
      coalesce(N.KOKU_NYUKIN, 0) KOKU_NYUKIN, coalesce(N.KOU_NYUKIN, 0) KOU_NYUKIN
    from HON_MASTER H left join TMP_ZAN Z on Z.HON_CODE = H.HON_CODE left join TMP_URIAGE U on U.HON_CODE = H.HON_CODE
      left join TMP_NYUKIN N on N.HON_CODE = H.HON_CODE) B
  where ZEN_ZAN <> 0 or URIAGE_GOUKEI <> 0 or NYUKIN_GOUKEI <> 0
    -- parts that cancel out in the total are carried forward too
    or YOU_URIAGE <> 0 or KOU_URIAGE <> 0 or YOU_NYUKIN <> 0 or KOU_NYUKIN <> 0 or RIYOU_NYUKIN <> 0;
