-- Refills TMP_TOUGETU with a month, TMP_RUIKEI with its term from V_START on, TMP_RUI_MOKUHIXYOU with the term's targets.
create or alter procedure URIAGE_SYUKEI2 (V_DATEFROM date, V_DATETO date, V_START date) as
begin
  delete from TMP_TOUGETU;
  delete from TMP_RUIKEI;
  delete from TMP_RUI_MOKUHIXYOU;
  insert into TMP_TOUGETU select * from URIAGE_KIKAN(:V_DATEFROM, :V_DATETO);
  insert into TMP_RUIKEI select * from URIAGE_KIKAN(:V_START, :V_DATETO);
  insert into TMP_RUI_MOKUHIXYOU
    with M as (select * from MOKUHIXYOU_SYAIN where FIRSTDAY between :V_START and :V_DATETO)
    select SYAIN_CODE, 1, sum(RENTARU_URIAGE), sum(RENTARU_RIEKI) from M group by 1
    union all select SYAIN_CODE, 2, sum(YOUHIN_URIAGE), sum(YOUHIN_RIEKI) from M group by 1
    union all select SYAIN_CODE, 3, sum(KOUJI_URIAGE), sum(KOUJI_RIEKI) from M group by 1;
end
