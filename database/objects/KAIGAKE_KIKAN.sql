-- What a supplier is owed after a period, in both ledgers: what was carried in, plus his inspected purchases with their
-- tax, less what he was paid. Without a first day the period has no beginning.
create or alter procedure KAIGAKE_KIKAN (V_SIIRE_CODE bigint, V_DATEFROM date, V_DATETO date, V_ZEN_ZANGAKU bigint)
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
end
