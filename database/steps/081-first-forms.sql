-- For databases of 27 December 2026: some had seen the first form of a step that was completed later that day.
set term ^ ;
execute block as
begin
  if (not exists (select * from RDB$RELATIONS where RDB$RELATION_NAME = 'HON_ZEN_NINTEI')) then
    execute statement 'create table HON_ZEN_NINTEI (
      HON_CODE bigint not null primary key,
      NINTEI_F varchar(8), NIN_SINSEI_F bigint, YOBOU_F bigint, YOBOU varchar(40), GENDO_TANI bigint, KEIKAKU_TANI bigint,
      NINTEI_NEN bigint, NINTEI_TUKI bigint, KAIGONINTEI_DAY1 date, KAIGONINTEI_DAY2 date)';
  if (not exists (select * from RDB$RELATION_FIELDS
      where RDB$RELATION_NAME = 'DEN_SUB' and RDB$FIELD_NAME = 'MOTO_SYURIXYOU_DAY')) then
  begin
    execute statement 'alter table DEN_SUB add MOTO_SYURIXYOU_DAY date';
    execute statement 'alter table DEN_SUB_KEIYAKU add MOTO_SYURIXYOU_DAY date';
  end
  if (not exists (select * from RDB$RELATION_FIELDS
      where RDB$RELATION_NAME = 'RIYOU_SEIKYUWORK' and RDB$FIELD_NAME = 'HIKIOTOSI_GAKU')) then
    execute statement 'alter table RIYOU_SEIKYUWORK add HIKIOTOSI_GAKU bigint';
  if (not exists (select * from RDB$INDICES where RDB$INDEX_NAME = 'NYUKIN_MASTER_TEIKYOU')) then
    execute statement 'create index NYUKIN_MASTER_TEIKYOU on "NYUKIN-MASTER" (HON_CODE, NEN, TUKI)';
end^
set term ; ^
