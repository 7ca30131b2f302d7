-- What the monthly claim and its readers share: the month's lines, a record's sums, a bill's figures, the receivables.
-- Plans and "+ 0" choose the index: asked for a user and a period, the server would read the whole period for each user.

set term ^ ;

-- What a rental line is called in the month that begins on V_DATEFROM, and the day that goes with it. An end wins.
create function KEIZOKU_KUBUN (KAISIDAY date, END_F bigint, STOP_F bigint, TAIIN_DAY date, V_DATEFROM date)
  returns varchar(40) as
begin
  if (END_F = 1) then return '終了';
  if (STOP_F = 1) then return '休止';
  if (STOP_F = 2 and TAIIN_DAY >= V_DATEFROM) then return '再開';
  return iif(KAISIDAY >= V_DATEFROM, '開始', '継続');
end^

create function KEIZOKU_DAY (KUBUN varchar(40), KAISIDAY date, NYUIN_DAY date, TAIIN_DAY date, SYURIXYOU_DAY date)
  returns varchar(40) as
begin
  return replace(decode(KUBUN, '終了', SYURIXYOU_DAY, '休止', NYUIN_DAY, '再開', TAIIN_DAY, KAISIDAY), '-', '/')
    || iif(KUBUN = '終了', 'まで', 'から');
end^

-- Who bears a line's cost, in a word.
create function HIYOU_MOJI (HIYOU_F bigint, SEIKATUHOGO_F bigint) returns varchar(40) as
begin
  if (HIYOU_F = 1) then return iif(SEIKATUHOGO_F = 2, '国保公費', '介護保険');
  if (HIYOU_F = 2) then return '申請中';
  if (HIYOU_F = 3) then return iif(SEIKATUHOGO_F = 3, '公費のみ', '自己負担');
  return null;
end^

-- The voucher lines that a month is charged for, with their amounts: all that run in it, but for those that
-- are suspended throughout. Nothing is priced anew; a line without charge has zeros, whatever it still holds.
create procedure RENTARU_JISSEKI (V_DATEFROM date, V_DATETO date)
  returns (SUBNO_ID bigint, HON_CODE bigint, SYAINCODE bigint, HAJIME date,
    TANI2 bigint, M_KINGAKU bigint, M_ZEIGAKU bigint, M_SEIKYU bigint, M_SIIREGAKU bigint, M_RIEKI bigint,
    KOKUHO_SEIKYU bigint, KOUHI_SEIKYU bigint, RIYOUSA_SEIKYU bigint) as
begin
  for select NO_ID, HON_CODE, SYAINCODE, HAJIME,
        coalesce(ARI * TANI2, 0), coalesce(ARI * M_KINGAKU, 0), coalesce(ARI * M_ZEIGAKU, 0), coalesce(ARI * M_SEIKYU, 0),
        coalesce(ARI * M_SIIREGAKU, 0), coalesce(ARI * M_RIEKI, 0), coalesce(ARI * KOKUHO_SEIKYU, 0),
        coalesce(ARI * KOUHI_SEIKYU, 0), coalesce(ARI * RIYOUSA_SEIKYU, 0)
      from (
        select R.*, iif(RENTARU_KIKAN_F = 3, 0, 1) ARI from RENTARU_TYU R
        where HAJIME <= :V_DATETO and OWARI >= :V_DATEFROM
          and (NYUIN_DAY < :V_DATEFROM and (STOP_F = 1 or STOP_F = 2 and TAIIN_DAY > :V_DATETO)) is not true)
      into SUBNO_ID, HON_CODE, SYAINCODE, HAJIME, TANI2, M_KINGAKU, M_ZEIGAKU, M_SEIKYU, M_SIIREGAKU,
        M_RIEKI, KOKUHO_SEIKYU, KOUHI_SEIKYU, RIYOUSA_SEIKYU
  do suspend;
end^

-- The sums of each record's lines, under the names of the record's columns. Sales are what is billed less the tax.
-- Ask with "left join … on D_N = …": then only that record's lines are read.
create view TEIKYOU_GOUKEI as
  select D_N, min(NO_ID) FIRST_LINE, sum(TANI2) TANI, sum(M_SEIKYU) SEIKYU, sum(M_SIIREGAKU) SIIRE,
    sum(ZEI) ZEI, sum(M_SEIKYU - ZEI) URIAGE, sum(M_SEIKYU - ZEI - coalesce(M_SIIREGAKU, 0)) RIEKI,
    sum(KOKUHO_SEIKYU) KOKUHO_SEIKYU, sum(KOUHI_SEIKYU) KOUHI_SEIKYU, sum(RIYOUSA_SEIKYU) RIYOU_SEIKYU,
    sum(iif(ZEI_F = 1, ZEI, 0)) UTI_ZEI, sum(iif(ZEI_F = 2, ZEI, 0)) SOTO_ZEI,
    sum(iif(ZEI_F = 1, M_SEIKYU - ZEI, 0)) UTI_URIAGE, sum(iif(ZEI_F = 2, M_SEIKYU - ZEI, 0)) SOTO_URIAGE,
    sum(iif(ZEI_F in (1, 2), 0, M_SEIKYU - ZEI)) HIKAZEI_URIAGE
  from (select T.*, coalesce(M_ZEIGAKU, 0) ZEI from SERVICE_TEIKYOU T) group by D_N^

-- Records that are not booked yet: they have no sales row. Only these are changed in place.
create view SERVICE_MIKEIJOU as
  select M.* from SERVICEDAY C left join SERVICE_MASTER M on M.FIRST_DAY > C.SIMEDAY
  where M.NO_ID + 0 is not null
    and not exists (select 1 from RENTARU_URIAGE U where U.DEN_NO = M.NO_ID and U.KENMEI_F + 0 = 1)^

-- Stores a month's lines: a record for each user, with what the card says today.
create procedure SERVICEMAINST (V_DATEFROM date, V_DATETO date, NEN bigint, TUKI bigint, M_NEN bigint, M_TUKI bigint) as
begin
  insert into SERVICE_MASTER (HON_CODE, NEN, TUKI, M_NEN, M_TUKI, FIRST_DAY,
      AKAKURO_RINJI_F, AKA_KURO_F, MUKOU_F, HORIXYU_F, KENMEI_F, SERVICE_DAY,
      SYAIN_CODE, SYAIN, HIYOU_F, HOKEN_RITU, HOKENNO, HIHOKENNNO, KEAPLAN_SAKUSEI_F, GENDOTANI, KEIKAKU_TANI,
      NINTEI_F, NIN_SINSEI_F, YOBOU_F, YOBOU, NINTEI_NEN, NINTEI_TUKI, KAIGONINTEI_DAY1, KAIGONINTEI_DAY2,
      SEIKATUHOGO_F, KOUHI_RITU, KOUHI_RITU2, JIXYUKIXYUUSYA_NO, FUTANSYA_NO,
      SIHARA_F, SYUKIN, BANK_CODE, GINKOU_MEI, BANK_SITENCODE, GINKOU_SYUTENMEI, GINKOU_YOKINSYURUI, GINKOU_KOUZANO,
      KOZA_NAME, SHON_CODE, SNAME, SYUBIN, SADDRESS, STATEMONO, STEL,
      RENTARU_KAISI_DAY, RENTARU_END_DAY, SYURIYORIYU_CODE, SYURIYORIYU,
      RENTARU_KIYUSI_DAY, KIXYUSI_CODE, KIXYUSI_RIYU, RENTARU_SAIKAI_DAY)
    select H.HON_CODE, :NEN, :TUKI, :M_NEN, :M_TUKI, :V_DATEFROM,
      0, 1, 1, 1, 1, coalesce(D.NIXTUSUU, extract(day from :V_DATETO)),
      SYAINCODE, SYAIN, HIYOU_F, HOKEN_RITU, HOKENNO, HIHOKENNNO, KEAPLAN_SAKUSEI_F, GENDO_TANI, KEIKAKU_TANI,
      NINTEI_F, NIN_SINSEI_F, YOBOU_F, YOBOU, NINTEI_NEN, NINTEI_TUKI, KAIGONINTEI_DAY1, KAIGONINTEI_DAY2,
      SEIKATUHOGO_F, KOUHI_RITU1, KOUHI_RITU2, JIXYUKIXYUUSYA_NO, FUTANSYA_NO,
      SIHARA_F, SYUKIN, BANK_CODE, GINKOU_MEI, BANK_SITENCODE, GINKOU_SYUTENMEI, GINKOU_YOKINSYURUI, GINKOU_KOUZANO,
      KOZA_NAME, SHON_CODE, SNAME, SYUBIN, SADDRESS, STATEMONO, STEL,
      coalesce(RENTARU_KAISI_DAY, J.HAJIME), RENTARU_END_DAY, SYURIYOU_CODE, SYURIYORIYU,
      RENTARU_KIYUSI_DAY, KIXYUSI_CODE, KIXYUSI_RIYU, RENTARU_SAIKAI_DAY
    from (select HON_CODE, min(HAJIME) HAJIME from RENTARU_JISSEKI(:V_DATEFROM, :V_DATETO) group by HON_CODE) J
      left join HON_MASTER H on H.HON_CODE = J.HON_CODE
      left join HON_RENTARU_DAY D on D.HON_CODE = J.HON_CODE and D.FIRST_DAY = :V_DATEFROM;

  insert into SERVICE_TEIKYOU (D_N, NEN, TUKI, M_NEN, M_TUKI, FIRST_DAY, AKA_KURO_F, MUKOU_F, KOKUHO_SEIKYU_F,
      SUBNO_ID, KEIZOKUKUBUN, DAY2, HIYOU, TANI2, M_KINGAKU, M_ZEIGAKU, M_SEIKYU, M_SIIREGAKU, M_RIEKI,
      KOKUHO_SEIKYU, KOUHI_SEIKYU, RIYOUSA_SEIKYU,
      UTI_ZEI, SOTO_ZEI, UTI_URIAGE, SOTO_URIAGE, HIKAZEI_URIAGE, RIEKI_RITU,
      HON_CODE, NAME, ADDRESS, TEL, HOKENNO, HIHOKENNNO, HOKEN2, SYURUI,
      KAIGONINTEI, KAIGONINTEI_DAY1, KAIGONINTEI_DAY2, KAIGONINTEI_KIKAN_END, KEA_KODE, KEA_NAME,
      SYISETU_CODE, SISETU_NAME, JIGYOSHANO, SYSETU_YUBIN, SYSETU_ADRESS, SYSETU_TATEMONO,
      DEN_NO, SUBINDEX, SYOHIN_CODE, HINMEI, KATASIKI, TAISU_CODE, KOUMOKU, MEKER, MAKERCODE, SERVISE_CODE, SERVICE_NAME,
      M_SURIXYOU, STANI, M_TANKA, M_GENKA, ZEI_F, ZEIRITU, ZEIKUBUN, HIYOU_F, YOBOU_F, SEIKATUHOGO_F, SEIKATUHOGO,
      RENTARU_KIKAN_F, RENTARU_KIKAN, RENTARU_DAY, HIWARI_F, HIWARI_DAY, HANTUKI_DAY, KIXYUSI_DAY,
      RENTARU_KAISIDAY, RENTARU_SYURIXYOU_DAY, "END", END_F, STOP, STOP_F, NYUIN_DAY, TAIIN_DAY,
      NOUHIN_DAY, NOHIN_TIME, NOUHIN_F, HIKIAGE_DAY, HIKIAGE_TIME, HIKIAGE_F, MITUMORI_F, H_F, HENKOU_F,
      SIIRESAKI_CODE, SIIRESAKI_NAME, SYAINCODE, SYAIN, NYURIXYOKU_DAY)
    select M.NO_ID, :NEN, :TUKI, :M_NEN, :M_TUKI, :V_DATEFROM, 1, 1, 1,
      J.SUBNO_ID, KEIZOKU_KUBUN(coalesce(S.RENTARU_KAISIDAY, J.HAJIME), S.END_F, S.STOP_F, S.TAIIN_DAY, :V_DATEFROM),
      KEIZOKU_DAY(KEIZOKU_KUBUN(coalesce(S.RENTARU_KAISIDAY, J.HAJIME), S.END_F, S.STOP_F, S.TAIIN_DAY, :V_DATEFROM),
        coalesce(S.RENTARU_KAISIDAY, J.HAJIME), S.NYUIN_DAY, S.TAIIN_DAY, S.RENTARU_SYURIXYOU_DAY),
      HIYOU_MOJI(S.HIYOU_F, S.SEIKATUHOGO_F),
      J.TANI2, J.M_KINGAKU, J.M_ZEIGAKU, J.M_SEIKYU, J.M_SIIREGAKU, J.M_RIEKI,
      J.KOKUHO_SEIKYU, J.KOUHI_SEIKYU, J.RIYOUSA_SEIKYU,
      iif(S.ZEI_F = 1, J.M_ZEIGAKU, 0), iif(S.ZEI_F = 2, J.M_ZEIGAKU, 0), iif(S.ZEI_F = 1, J.M_KINGAKU, 0),
      iif(S.ZEI_F = 2, J.M_KINGAKU, 0), iif(S.ZEI_F in (1, 2), 0, J.M_KINGAKU), iif(J.M_KINGAKU = 0, 0, S.RIEKI_RITU),
      H.HON_CODE, H.NAME, H.ADDRESS, H.TEL, H.HOKENNO, H.HIHOKENNNO,
      coalesce(H.HOKENNO, '') || '-' || coalesce(H.HIHOKENNNO, ''), decode(H.YOBOU_F, 1, 17, 2, 67, 3, 1),
      H.NINTEI_F, H.KAIGONINTEI_DAY1, H.KAIGONINTEI_DAY2, H.KAIGONINTEI_DAY2, H.KEA_KODE, H.KEA_NAME,
      H.SYISETU_CODE, H.SISETU_NAME, coalesce(H.JIGYOSHANO, O.JIGYOSHANO), O.YUUBIN, O.JUUSHO, O.SHISETUTATEMONO,
      S.DEN_NO, S.SUBINDEX, S.SYOHIN_CODE, S.HINMEI, S.KATASIKI, S.TAISU_CODE, S.KOUMOKU, S.MEKER, S.MAKERCODE,
      S.SERVISE_CODE, S.SERVICE_NAME,
      S.M_SURIXYOU, S.STANI, S.M_TANKA, S.M_GENKA, S.ZEI_F, S.ZEIRITU, S.ZEIKUBUN, S.HIYOU_F, S.YOBOU_F, S.SEIKATUHOGO_F,
      (select W.RIYOU from SEIKATUHOGO_T W where W.RIYOU_CODE = S.SEIKATUHOGO_F),
      S.RENTARU_KIKAN_F, S.RENTARU_KIKAN, S.RENTARU_NISUU, S.HIWARI_F, S.HIWARI_DAY, S.HANTUKI_DAY, S.KIXYUSI_DAY,
      S.RENTARU_KAISIDAY, S.RENTARU_SYURIXYOU_DAY, S."END", S.END_F, S.STOP, S.STOP_F, S.NYUIN_DAY, S.TAIIN_DAY,
      S.NOUHIN_DAY, S.NOHIN_TIME, S.NOUHIN_F, S.HIKIAGE_DAY, S.HIKIAGE_TIME, S.HIKIAGE_F, S.MITUMORI_F, S.H_F, S.HENKOU_F,
      S.SIIRESAKI_CODE, S.SIIRESAKI_NAME, S.SYAINCODE, S.SYAIN, S.NYURIXYOKU_DAY
    from RENTARU_JISSEKI(:V_DATEFROM, :V_DATETO) J
      left join DEN_SUB S on S.NO_ID = J.SUBNO_ID
      left join SERVICE_MASTER M on M.HON_CODE = J.HON_CODE and M.NEN = :NEN and M.TUKI = :TUKI
      left join HON_MASTER H on H.HON_CODE = J.HON_CODE
      left join SISETU_T O on O.SYSETU_CODE = H.SYISETU_CODE;

  merge into SERVICE_MASTER M using (
      select G.* from SERVICE_MASTER R left join TEIKYOU_GOUKEI G on G.D_N = R.NO_ID where R.NEN = :NEN and R.TUKI = :TUKI
    ) G on M.NO_ID = G.D_N
    when matched then update set TANI = G.TANI, URIAGE = G.URIAGE, ZEI = G.ZEI, SEIKYU = G.SEIKYU, RIEKI = G.RIEKI,
      KOKUHO_SEIKYU = G.KOKUHO_SEIKYU, KOUHI_SEIKYU = G.KOUHI_SEIKYU, RIYOU_SEIKYU = G.RIYOU_SEIKYU,
      UTI_ZEI = G.UTI_ZEI, SOTO_ZEI = G.SOTO_ZEI, UTI_URIAGE = G.UTI_URIAGE, SOTO_URIAGE = G.SOTO_URIAGE,
      HIKAZEI_URIAGE = G.HIKAZEI_URIAGE;
end^

-- Bills

-- What users paid on their share of the rentals
create view RIYOU_NYUKIN as
  select HON_CODE, NYUKIN_DAY2, M_NYUKINGOUKEI from "NYUKIN-MASTER" where KENMEI_F = 1 and KOKUHO_F is distinct from 2^

create procedure NYUKIN_RIYOUGOUKEI (V_STARTDAY date, V_END_DAY date, V_CODE bigint) returns (V_NYUKIN bigint) as
begin
  select coalesce(sum(M_NYUKINGOUKEI), 0) from RIYOU_NYUKIN
    where HON_CODE = :V_CODE and NYUKIN_DAY2 between :V_STARTDAY and :V_END_DAY
    plan (RIYOU_NYUKIN "NYUKIN-MASTER" index (NYUKIN_MASTER_HON)) into V_NYUKIN;
  suspend;
end^

-- One user's bill for a service month: charged, paid, carried in, due. Superseded lines count: they were billed, and
-- their red lines take them back. Carried in is the latest bill, however long ago, so V_ZEN_DAY is not looked at.
create procedure RIYOUSEIKYU_INSAKU (V_HON_CODE bigint, V_KAISI_DAY date, V_END_DAY date, V_ZEN_DAY date)
  returns (V_RIYOUSA_SEIKYU bigint, V_M_NYUKINGOUKEI bigint, V_SEIKYU_ZAN bigint, V_SEIKYU_GOUKEI bigint) as
begin
  V_SEIKYU_ZAN = coalesce(
    (select first 1 ZAN_GAKU from RIYOU_SEIKYUWORK where HON_CODE = :V_HON_CODE and FIRST_DAY < :V_KAISI_DAY
      order by HON_CODE desc, FIRST_DAY desc),
    (select RIYOU_ZAN from SYOKI_ZANDAKA where HON_CODE = :V_HON_CODE), 0);
  V_RIYOUSA_SEIKYU =
    (select coalesce(sum(RIYOUSA_SEIKYU), 0) from SERVICE_TEIKYOU
      where HON_CODE = :V_HON_CODE and RIYOU_SEIKYU_DAY between :V_KAISI_DAY and :V_END_DAY
      plan (SERVICE_TEIKYOU index (SERVICE_TEIKYOU_HON)))
    + (select coalesce(sum(SON_SEIKYU), 0) from RENTARU_URIAGE
      where HON_CODE = :V_HON_CODE and FIRSTDAY between :V_KAISI_DAY and :V_END_DAY and KENMEI_F = 10
      plan (RENTARU_URIAGE index (RENTARU_URIAGE_HON)));
  execute procedure NYUKIN_RIYOUGOUKEI(V_KAISI_DAY, V_END_DAY, V_HON_CODE) returning_values V_M_NYUKINGOUKEI;
  V_SEIKYU_GOUKEI = V_SEIKYU_ZAN + V_RIYOUSA_SEIKYU - V_M_NYUKINGOUKEI;
  suspend;
end^

-- Booking a payment changes no bill: what was paid from the 1st of its claim month on, what is open, 1 open or 2 paid.
alter table RIYOU_SEIKYUWORK add M_NYUKINGOUKEI bigint computed by ((
  select coalesce(sum(N.M_NYUKINGOUKEI), 0) from RIYOU_NYUKIN N
  where N.HON_CODE = RIYOU_SEIKYUWORK.HON_CODE and N.NYUKIN_DAY2 >= dateadd(1 month to RIYOU_SEIKYUWORK.FIRST_DAY)))^
alter table RIYOU_SEIKYUWORK add M_SEIKYUZAN bigint computed by (ZAN_GAKU - M_NYUKINGOUKEI)^
alter table RIYOU_SEIKYUWORK add NYUKIN_F bigint computed by (iif(M_SEIKYUZAN > 0, 1, 2))^

-- The bills as the older lists name them. The debit day can be changed through it.
create view RENTARU_SEIKYU as
  select HON_CODE, M_NEN, M_TUKI, NAME, SYUKIN_DAY1 SYUKIN_DAY, SIHARAI_F, SEIKYU_GOUKEI RIYOUSA_SEIKYU, M_NYUKINGOUKEI,
    NYUKIN_GOUKEI ZEN_NYUKINGAKU, ZEN_ZAN RIYOUSA_ZENSEIKIXYUGAKU, ZEN_ZAN - NYUKIN_GOUKEI RIYOUSYA_ZENZANGAKU,
    0 "aka_NYUKINGOUKEi", 0 KURO_NYUKINGOUKEI, 0 GENGAKU_KINGAKU, 0 AKAKURO_SEIKIXYUZAN, 0 GOUKEI_TYOUSEI,
    ZAN_GAKU RIYOUSYA_GOUKEISEIKYU, M_SEIKYUZAN GM_SEIKXYUZAN, NYUKIN_F,
    (select iif(H.REN_F = 1, 2, 1) from HON_MASTER H where H.HON_CODE = B.HON_CODE) END_F,
    (select iif(H.REN_F = 1, H.RENTARU_END_DAY, null) from HON_MASTER H where H.HON_CODE = B.HON_CODE) END_DAY
  from RIYOU_SEIKYUWORK B^

-- Receivables. The federation is debtor 1.

-- Sales by debtor and part. A rental counts with its three shares, whose sum can be a yen below what it bills; its tax
-- goes with the user's share, if there is one. Write-offs belong to the user's share.
create view URIKAKE_URIAGE as
  select FIRSTDAY, HON_CODE, iif(KENMEI_F in (1, 10), 0, M_SEIKYU) YOU,
      coalesce(decode(KENMEI_F, 1, RIYOUSA_SEIKYU, 10, SON_SEIKYU), 0) RIYOU, 0 KOKU, 0 KOU,
      iif(KENMEI_F = 10, SON_SEIKYU, 0) SON, iif(KENMEI_F = 1 and RIYOUSA_SEIKYU = 0, 0, 1) ZEI_ARI,
      M_ZEIGOUKEI, SOTOZEI, UTIZEI
    from RENTARU_URIAGE
  union all
  select FIRSTDAY, 1, 0, 0, coalesce(KOKUHO_SEIKYU, 0), coalesce(KOUHI_SEIKYU, 0), 0, iif(RIYOUSA_SEIKYU = 0, 1, 0),
      M_ZEIGOUKEI, SOTOZEI, UTIZEI
    from RENTARU_URIAGE where KENMEI_F + 0 = 1^

-- Payments by debtor and part. One by card is in no part: the card company's money is. Reductions are left out,
-- because their black record has lowered the sale.
create view URIKAKE_NYUKIN as
  select NYUKIN_DAY2, iif(KOKUHO_F = 2, 1, HON_CODE) HON_CODE, M_NYUKINGAKU, M_SYUKINNEBIKI, M_SYUKINNSOUSAI, M_NYUKINGOUKEI,
    iif(PART = 'Y', M_NYUKINGOUKEI, 0) YOU, iif(PART = 'R', M_NYUKINGOUKEI, 0) RIYOU, iif(PART = 'C', M_NYUKINGOUKEI, 0) CRE,
    iif(PART = 'K', M_NYUKINGOUKEI - coalesce(KOUHI_NYUKIN, 0), 0) KOKU, iif(PART = 'K', coalesce(KOUHI_NYUKIN, 0), 0) KOU
  from (select N.*, case when KOKUHO_F = 2 then 'K' when KENMEI_F = 1 then 'R' when CRE_F = 1 then 'C' else 'Y' end PART
        from "NYUKIN-MASTER" N where AKAKURO_F is distinct from 9)^

-- Refills TMP_URIAGE, TMP_NYUKIN and TMP_ZAN for a month. Carried in is a debtor's latest stored balance, else the
-- opening balance, and whatever was sold and paid after the last month that is stored. So V_LAST is not looked at.
create procedure URIKAKENYUKIN (V_DATEFROM date, V_DATETO date, V_LAST date) as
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
end^

-- After URIKAKENYUKIN: the month's balances, under the names of URIKAKE_MASTER, of all who have something to show.
create view URIKAKE_TUKI as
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
    or YOU_URIAGE <> 0 or KOU_URIAGE <> 0 or YOU_NYUKIN <> 0 or KOU_NYUKIN <> 0 or RIYOU_NYUKIN <> 0^

set term ; ^
