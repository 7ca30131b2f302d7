-- URIAGE_SYUKEI2, and TMP_ZEN_TOUGETU and TMP_ZEN_RUI with the year before. Its term follows from V_START, not from
-- Z_START.
create or alter procedure URIAGE_ZENNEN (V_DATEFROM date, V_DATETO date, V_START date, Z_DATEFROM date, Z_DATETO date,
  Z_START date) as
begin
  execute procedure URIAGE_SYUKEI2(V_DATEFROM, V_DATETO, V_START);
  delete from TMP_ZEN_TOUGETU;
  delete from TMP_ZEN_RUI;
  insert into TMP_ZEN_TOUGETU select * from URIAGE_KIKAN(:Z_DATEFROM, :Z_DATETO);
  insert into TMP_ZEN_RUI select * from URIAGE_KIKAN(dateadd(-1 year to :V_START), :Z_DATETO);
end
