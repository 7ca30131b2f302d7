-- What is still open is found without reading the years that are over.

create index DEN_MAIN_NYUKIN on DEN_MAIN (NYUKIN_F);
create index DEN_SUB_KANRIXYOU_DAY on DEN_SUB (KANRIXYOU_DAY);
create index HON_MASTER_STOP on HON_MASTER (STOP_F);
create index SEIKYU_DATA_NYUKIN on SEIKYU_DATA (NYUKIN_F);
create index HIKIAGE_DATA_MATI on HIKIAGE_DATA (HIKI_F);
create index NIXTUPOU_MIKOMI_KIGEN on NIXTUPOU_MIKOMI (MIKOMI_KIGEN);
create index NIXTUPOU_YOTEI_TUKI on NIXTUPOU_YOTEI (M_NEN, M_TUKI);
create index RENTARU_TENKEN_MATI on RENTARU_TENKEN (MUKOU_F, KANRIXYOU_F);
create index RENTARU_TENKEN_ZUMI on RENTARU_TENKEN (NXYURIXYOKU_DAY);
create index RENTARU_TENKEN_NO on RENTARU_TENKEN (TENKEN_NO);
create descending index URIKAKE_MASTER_SAISIN on URIKAKE_MASTER (FIRST_DAY);

-- Nearly all pickups are done, and nearly all purchases inspected: the index of those that wait is no help.
alter view HIKIAGE_ZUMI as select * from HIKIAGE_DATA where HIKI_F + 0 = 2;
alter view SIIRE_KENSYU_ZUMI as select * from KAIGAKE_URIAGE_MASTER where KAKUNIN_F + 0 = 2;

-- ZEN_OWARI is OWARI with an index, for whoever asks about all users: HAJIME <= :L and ZEN_OWARI >= :F.
-- For one user that index costs more than it saves.
create index DEN_SUB_OWARI on DEN_SUB computed by
  (iif(KENMEI_F = 1 and KANRIXYOU_DAY is not null, coalesce(RENTARU_SYURIXYOU_DAY, date '9999-12-31'), null));

alter view RENTARU_TYU as
  select S.*,
    maxvalue(KANRIXYOU_DAY, coalesce(RENTARU_KAISIDAY, KANRIXYOU_DAY)) as HAJIME,
    coalesce(RENTARU_SYURIXYOU_DAY, date '9999-12-31') as OWARI,
    iif(KENMEI_F = 1 and KANRIXYOU_DAY is not null, coalesce(RENTARU_SYURIXYOU_DAY, date '9999-12-31'), null) as ZEN_OWARI
  from DEN_SUB S where KENMEI_F = 1 and KANRIXYOU_F = 2 and KANRIXYOU_DAY is not null;

set term ^ ;

-- The voucher lines that a month is charged for, with their amounts: all that run in it, but for those that
-- are suspended throughout. Nothing is priced anew; a line without charge has zeros, whatever it still holds.
alter procedure RENTARU_JISSEKI (V_DATEFROM date, V_DATETO date)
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
        where HAJIME <= :V_DATETO and ZEN_OWARI >= :V_DATEFROM
          and (NYUIN_DAY < :V_DATEFROM and (STOP_F = 1 or STOP_F = 2 and TAIIN_DAY > :V_DATETO)) is not true)
      into SUBNO_ID, HON_CODE, SYAINCODE, HAJIME, TANI2, M_KINGAKU, M_ZEIGAKU, M_SEIKYU, M_SIIREGAKU,
        M_RIEKI, KOKUHO_SEIKYU, KOUHI_SEIKYU, RIYOUSA_SEIKYU
  do suspend;
end^

-- The units of the lines that run in a month: of a staff member's users, or of all.
create procedure RENTARU_TANI (V_DATEFROM date, V_DATETO date, V_SYAIN_CODE bigint)
  returns (HON_CODE bigint, HIYOU_F bigint, YOBOU_F bigint, TANI2 bigint) as
begin
  if (V_SYAIN_CODE is null) then
    for select HON_CODE, HIYOU_F, YOBOU_F, TANI2 from RENTARU_TYU where HAJIME <= :V_DATETO and ZEN_OWARI >= :V_DATEFROM
        into HON_CODE, HIYOU_F, YOBOU_F, TANI2
    do suspend;
  else
    for select HON_CODE from HON_MASTER where SYAINCODE = :V_SYAIN_CODE into HON_CODE do
      for select HIYOU_F, YOBOU_F, TANI2 from RENTARU_TYU
          where HON_CODE = :HON_CODE and HAJIME <= :V_DATETO and OWARI >= :V_DATEFROM into HIYOU_F, YOBOU_F, TANI2
      do suspend;
end^

-- Users who rent in a month, with the units that the insurance counts and with what keeps their rentals from being
-- claimed (不備). Without a staff member: of all.
alter procedure RENTARU_FUBI (V_DATEFROM date, V_DATETO date, V_SYAIN_CODE bigint)
  returns (HON_CODE bigint, TANI bigint, GENDO_TANI bigint, KIGEN bigint, YOBOU bigint, SINSEI bigint) as
begin
  for select H.HON_CODE, R.TANI, H.GENDO_TANI, iif(H.KAIGONINTEI_DAY2 < :V_DATETO, R.HOKEN, 0),
        iif(H.YOBOU_F = 2, R.KAIGO, 0), iif(H.NIN_SINSEI_F = 2, R.HOKEN, 0)
      from (select HON_CODE, sum(iif(HIYOU_F < 3, TANI2, 0)) TANI, max(iif(HIYOU_F = 1, 1, 0)) HOKEN,
              max(iif(HIYOU_F < 3 and YOBOU_F = 1, 1, 0)) KAIGO
            from RENTARU_TANI(:V_DATEFROM, :V_DATETO, :V_SYAIN_CODE) group by HON_CODE) R
        left join HON_MASTER H on H.HON_CODE = R.HON_CODE
      into HON_CODE, TANI, GENDO_TANI, KIGEN, YOBOU, SINSEI
  do if (HON_CODE is not null and TANI is not null) then suspend;
end^

-- What a supplier is owed after a period, in both ledgers: what was carried in, plus his inspected purchases with their
-- tax, less what he was paid. Without a first day the period has no beginning.
alter procedure KAIGAKE_KIKAN (V_SIIRE_CODE bigint, V_DATEFROM date, V_DATETO date, V_ZEN_ZANGAKU bigint)
returns (KENMATI bigint, KENSUU bigint, ZEN_ZANGAKU bigint, M_SIIRE bigint, M_ZEIGAKU bigint, M_SIIREGOUKEI bigint,
  M_NYUKIN bigint, ZAN_GAKU bigint) as
begin
  V_DATEFROM = coalesce(V_DATEFROM, date '1900-01-01');
  ZEN_ZANGAKU = coalesce(V_ZEN_ZANGAKU, 0);
  select count(*) from KAIGAKE_URIAGE_MASTER
    where KAKUNIN_F = 1 and SIIRESAKI_CODE2 = :V_SIIRE_CODE and FIRST_DAY between :V_DATEFROM and :V_DATETO
    plan (KAIGAKE_URIAGE_MASTER index (KAIGAKE_URIAGE_SIIRE, KAIGAKE_URIAGE_MATI)) into KENMATI;
  select count(*), coalesce(sum(M_ZEINUKI_SIIRE2), 0), coalesce(sum(M_ZEIGAKU2), 0), coalesce(sum(M_ZEIKOMI_SIIRE2), 0)
    from SIIRE_KENSYU_ZUMI where SIIRESAKI_CODE2 = :V_SIIRE_CODE and FIRST_DAY between :V_DATEFROM and :V_DATETO
    plan (SIIRE_KENSYU_ZUMI KAIGAKE_URIAGE_MASTER index (KAIGAKE_URIAGE_SIIRE))
    into KENSUU, M_SIIRE, M_ZEIGAKU, M_SIIREGOUKEI;
  select coalesce(sum(M_SIHARAI_GOUKEI), 0) from SIHARAI_MASTER
    where SIIRE_CODE = :V_SIIRE_CODE and SIHARAI_DAY between :V_DATEFROM and :V_DATETO into M_NYUKIN;
  ZAN_GAKU = ZEN_ZANGAKU + M_SIIREGOUKEI - M_NYUKIN;
  suspend;
end^

set term ; ^
