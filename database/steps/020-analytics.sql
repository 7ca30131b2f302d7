-- What the analyses ask of the database: confirmed sales by staff member and kind, against targets and the year before.

create index RENTARU_SAGAKU_DAY on RENTARU_SAGAKU (NYURIXYOKU_DAY);
create index SERVICE_TEIKYOU_DAY on SERVICE_TEIKYOU (FIRST_DAY);

-- Orders that are not completed. KANRIXYOU_DAY is the day they are due.
create view JIXYUTIXYUZAN as select * from DEN_MIKANRYOU where MITUMORI_F = 12;

set term ^ ;

-- The sales rows of a period, summed. Those without a staff member stand under 0.
create procedure URIAGE_KIKAN (V_DATEFROM date, V_DATETO date)
  returns (SYAIN_CODE bigint, KENMEI_F bigint, URIAGE bigint, RIEKI bigint) as
begin
  for select coalesce(SYAIN_CODE, 0), coalesce(KENMEI_F, 0), sum(M_URIAGE), sum(M_RIEKI) from RENTARU_URIAGE
      where FIRSTDAY between :V_DATEFROM and :V_DATETO group by 1, 2
      into SYAIN_CODE, KENMEI_F, URIAGE, RIEKI
  do suspend;
end^

-- Refills TMP_TOUGETU with a month, TMP_RUIKEI with its term from V_START on, TMP_RUI_MOKUHIXYOU with the term's targets.
create procedure URIAGE_SYUKEI2 (V_DATEFROM date, V_DATETO date, V_START date) as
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
end^

-- The same, and TMP_ZEN_TOUGETU and TMP_ZEN_RUI with the year before. Its term follows from V_START, not from Z_START.
create procedure URIAGE_ZENNEN (V_DATEFROM date, V_DATETO date, V_START date, Z_DATEFROM date, Z_DATETO date,
  Z_START date) as
begin
  execute procedure URIAGE_SYUKEI2(V_DATEFROM, V_DATETO, V_START);
  delete from TMP_ZEN_TOUGETU;
  delete from TMP_ZEN_RUI;
  insert into TMP_ZEN_TOUGETU select * from URIAGE_KIKAN(:Z_DATEFROM, :Z_DATETO);
  insert into TMP_ZEN_RUI select * from URIAGE_KIKAN(dateadd(-1 year to :V_START), :Z_DATETO);
end^

set term ; ^
