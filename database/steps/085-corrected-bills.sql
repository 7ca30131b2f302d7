-- A bill may be corrected for several reasons: each correction is a row with its own reason and day, numbered by
-- TEISEI_NO. So far each bill had one. A line that takes one back (step 73) names its number, or none for the first.
alter table RIYOU_SEIKYU_TEISEI add TEISEI_NO bigint default 1 not null;
alter table SERVICE_TEIKYOU add TEISEI_NO bigint;
set term ^ ;
execute block as
  declare KEY_NAME varchar(63);
begin
  select trim(RDB$CONSTRAINT_NAME) from RDB$RELATION_CONSTRAINTS
    where RDB$CONSTRAINT_TYPE = 'PRIMARY KEY' and RDB$RELATION_NAME = 'RIYOU_SEIKYU_TEISEI' into KEY_NAME;
  execute statement 'alter table RIYOU_SEIKYU_TEISEI drop constraint "' || KEY_NAME || '"';
  execute statement 'alter table RIYOU_SEIKYU_TEISEI add primary key (HON_CODE, FIRST_DAY, TEISEI_NO)';
end^
set term ; ^
