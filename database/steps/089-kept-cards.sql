-- What a card said in a month is kept for good: the share by which its user is insured, and each certification until the
-- month in which the next one begins.
alter table HON_MASTER add HONRAI_RITU bigint;
alter table HON_GETUMATU add HONRAI_RITU bigint;
alter table HON_ZEN_NINTEI add FIRST_DAY date;
set term ^ ;
execute block as
  declare ONE_A_USER varchar(63);
begin
  select trim(RDB$CONSTRAINT_NAME) from RDB$RELATION_CONSTRAINTS
    where RDB$RELATION_NAME = 'HON_ZEN_NINTEI' and RDB$CONSTRAINT_TYPE = 'PRIMARY KEY' into ONE_A_USER;
  execute statement 'alter table HON_ZEN_NINTEI drop constraint "' || ONE_A_USER || '"';
end^
set term ; ^
create index HON_ZEN_NINTEI_HON on HON_ZEN_NINTEI (HON_CODE);
create index HON_ZEN_NINTEI_DAY on HON_ZEN_NINTEI (FIRST_DAY);
