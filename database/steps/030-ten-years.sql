-- The past grows, and what staff use all day doesn't take longer for it.

-- To sort a user's few rows by their numbers, the server would walk through the numbers of all rows. It can't where
-- these stand in descending order, and sorts the few.
set term ^ ;
execute block as
  declare BIG varchar(63);
  declare KEY_NAME varchar(63);
  declare NUMBER varchar(63);
begin
  for select trim(K.RDB$RELATION_NAME), trim(K.RDB$CONSTRAINT_NAME), trim(S.RDB$FIELD_NAME)
      from RDB$RELATION_CONSTRAINTS K join RDB$INDEX_SEGMENTS S on S.RDB$INDEX_NAME = K.RDB$INDEX_NAME
      where K.RDB$CONSTRAINT_TYPE = 'PRIMARY KEY' and K.RDB$RELATION_NAME in ('DEN_SUB', 'HAISOU_YOTEI', 'HIKIAGE_DATA',
        'HAXTUTIXYU_T', 'RENTARU_TENKEN', 'SERVICE_MASTER', 'SERVICE_TEIKYOU', 'SEIKYU_DATA', 'SEIKYU_NYUKIN_HOKAN',
        'RENTARU_URIAGE', 'NYUKIN-MASTER', 'URIKAKE_MASTER', 'KAIGAKE_URIAGE_MASTER', 'NIXTUPOU_MASTER', 'MAIL_MASTER')
      into BIG, KEY_NAME, NUMBER do
  begin
    execute statement 'alter table "' || BIG || '" drop constraint "' || KEY_NAME || '"';
    execute statement
      'alter table "' || BIG || '" add primary key ("' || NUMBER || '") using descending index "' || BIG || '_KEY"';
  end
end^
set term ; ^

create index KAIGAKE_URIAGE_FUBI on KAIGAKE_URIAGE_MASTER (FUBI_F);
create index CREJIT_MASTER_NYUKIN on "CREJIT-MASTER" (NYUKIN_F);

-- HON_OWARI is a user and OWARI in one number, with an index: it finds what many users rent now, whatever they rented
-- before. For one user OWARI will do.
create index DEN_SUB_HON_OWARI on DEN_SUB computed by
  (iif(KENMEI_F = 1 and KANRIXYOU_DAY is not null,
    HON_CODE * 10000000 + (coalesce(RENTARU_SYURIXYOU_DAY, date '9999-12-31') - date '0001-01-01'), null));

alter view RENTARU_TYU as
  select S.*,
    maxvalue(KANRIXYOU_DAY, coalesce(RENTARU_KAISIDAY, KANRIXYOU_DAY)) as HAJIME,
    coalesce(RENTARU_SYURIXYOU_DAY, date '9999-12-31') as OWARI,
    iif(KENMEI_F = 1 and KANRIXYOU_DAY is not null, coalesce(RENTARU_SYURIXYOU_DAY, date '9999-12-31'), null) as ZEN_OWARI,
    iif(KENMEI_F = 1 and KANRIXYOU_DAY is not null,
      HON_CODE * 10000000 + (coalesce(RENTARU_SYURIXYOU_DAY, date '9999-12-31') - date '0001-01-01'), null) as HON_OWARI
  from DEN_SUB S where KENMEI_F = 1 and KANRIXYOU_F = 2 and KANRIXYOU_DAY is not null;

set term ^ ;

-- The units of the lines that run in a month: of a staff member's users, or of all.
alter procedure RENTARU_TANI (V_DATEFROM date, V_DATETO date, V_SYAIN_CODE bigint)
  returns (HON_CODE bigint, HIYOU_F bigint, YOBOU_F bigint, TANI2 bigint) as
begin
  if (V_SYAIN_CODE is null) then
    for select HON_CODE, HIYOU_F, YOBOU_F, TANI2 from RENTARU_TYU where HAJIME <= :V_DATETO and ZEN_OWARI >= :V_DATEFROM
        into HON_CODE, HIYOU_F, YOBOU_F, TANI2
    do suspend;
  else
    for select H.HON_CODE, R.HIYOU_F, R.YOBOU_F, R.TANI2
        from (select HON_CODE, HON_CODE * 10000000 NUMBER from HON_MASTER where SYAINCODE = :V_SYAIN_CODE) H
          join RENTARU_TYU R on R.HAJIME <= :V_DATETO
            and R.HON_OWARI between H.NUMBER + (:V_DATEFROM - date '0001-01-01') and H.NUMBER + 9999999
        into HON_CODE, HIYOU_F, YOBOU_F, TANI2
    do suspend;
end^

-- The voucher lines that a month is charged for, with their amounts: all that run in it, but for those that are
-- suspended throughout. Nothing is priced anew; a line without charge has zeros, whatever it still holds. With a staff
-- member only his lines, with 0 those of nobody.
alter procedure RENTARU_JISSEKI (V_DATEFROM date, V_DATETO date, V_SYAIN_CODE bigint = null)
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
          and (:V_SYAIN_CODE is null or coalesce(SYAINCODE, 0) = :V_SYAIN_CODE)
          and (NYUIN_DAY < :V_DATEFROM and (STOP_F = 1 or STOP_F = 2 and TAIIN_DAY > :V_DATETO)) is not true)
      into SUBNO_ID, HON_CODE, SYAINCODE, HAJIME, TANI2, M_KINGAKU, M_ZEIGAKU, M_SEIKYU, M_SIIREGAKU,
        M_RIEKI, KOKUHO_SEIKYU, KOUHI_SEIKYU, RIYOUSA_SEIKYU
  do suspend;
end^

set term ; ^
