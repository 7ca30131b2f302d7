-- Refills TMP_URIAGE, TMP_NYUKIN and TMP_ZAN for a month. Carried in is a debtor's latest stored balance, else the
-- opening balance, and whatever was sold and paid after the last month that is stored. So V_LAST is not looked at.
create or alter procedure URIKAKENYUKIN (V_DATEFROM date, V_DATETO date, V_LAST date) as
  declare UNSTORED date;
begin
  delete from TMP_URIAGE;
  insert into TMP_URIAGE (HON_CODE, SEIKYU, URIAGE, ZEI, SOTO_ZEI, UTI_ZEI, YOU_URIAGE, RIYOU_URIAGE, KOKU_URIAGE,
      KOU_URIAGE, SON_URIAGE)
    select HON_CODE, sum(YOU + RIYOU + KOKU + KOU), sum(YOU + RIYOU + KOKU + KOU - coalesce(ZEI_ARI * M_ZEIGOUKEI, 0)),
      coalesce(sum(ZEI_ARI * M_ZEIGOUKEI), 0), coalesce(sum(ZEI_ARI * SOTOZEI), 0), coalesce(sum(ZEI_ARI * UTIZEI), 0),
      sum(YOU), sum(RIYOU), sum(KOKU), sum(KOU), sum(SON)
    from URIKAKE_URIAGE where FIRSTDAY between :V_DATEFROM and :V_DATETO group by HON_CODE;

  delete from TMP_NYUKIN;
  insert into TMP_NYUKIN (HON_CODE, NYUKIN, NEBIKI, SOUSAI, NYUKIN_GOUKEI, YOU_NYUKIN, RIYOU_NYUKIN, KOKU_NYUKIN,
      KOU_NYUKIN, CRE_URIKAKE)
    select HON_CODE, coalesce(sum(M_NYUKINGAKU), 0), coalesce(sum(M_SYUKINNEBIKI), 0), coalesce(sum(M_SYUKINNSOUSAI), 0),
      sum(M_NYUKINGOUKEI), sum(YOU), sum(RIYOU), sum(KOKU), sum(KOU), sum(CRE)
    from URIKAKE_NYUKIN where NYUKIN_DAY2 between :V_DATEFROM and :V_DATETO group by HON_CODE;

  UNSTORED = coalesce(dateadd(1 month to (select max(FIRST_DAY) from URIKAKE_MASTER where FIRST_DAY < :V_DATEFROM)),
    date '1900-01-01');
  delete from TMP_ZAN;
  insert into TMP_ZAN (HON_CODE, URIZAN, YOU_ZAN, RIYOU_ZAN, KOKUHO_ZAN, KOUHI_ZAN)
    with OPENING (HON_CODE, YOU, RIYOU, KOKU, KOU) as (
      select HON_CODE, coalesce(YOUHIN_JIXYUTAKU_ZAN, 0), coalesce(RIYOU_ZAN, 0), 0, 0 from SYOKI_ZANDAKA
      union all select 1, 0, 0, coalesce(KOKUHO_ZAN, 0), coalesce(KOUHI_ZAN, 0) from SYOKI_ZANDAKA)
    select HON_CODE, sum(YOU + RIYOU + KOKU + KOU), sum(YOU), sum(RIYOU), sum(KOKU), sum(KOU) from (
      select U.HON_CODE, YOU_ZAN YOU, RIYOU_ZAN RIYOU, KOKUHO_ZAN KOKU, KOUHI_ZAN KOU
        from HON_MASTER H left join URIKAKE_MASTER U on U.NO_ID = (
          select first 1 NO_ID from URIKAKE_MASTER where HON_CODE = H.HON_CODE and FIRST_DAY < :V_DATEFROM
          order by HON_CODE desc, FIRST_DAY desc)
      union all select O.* from OPENING O
        where not exists (select 1 from URIKAKE_MASTER U where U.HON_CODE = O.HON_CODE and U.FIRST_DAY + 0 < :V_DATEFROM)
      union all select HON_CODE, YOU, RIYOU, KOKU, KOU from URIKAKE_URIAGE
        where FIRSTDAY >= :UNSTORED and FIRSTDAY < :V_DATEFROM
      union all select HON_CODE, -YOU, -RIYOU, -KOKU, -KOU from URIKAKE_NYUKIN
        where NYUKIN_DAY2 >= :UNSTORED and NYUKIN_DAY2 < :V_DATEFROM)
    where HON_CODE is not null group by HON_CODE;
end
