-- Rows that give numbers. The triggers are in the file of triggers.

-- Vouchers, payments, orders, reports
create table DENWORK (
  ID    bigint not null primary key,
  "DAY" date,
  NO_ID bigint,
  "No"  bigint
);

-- Users, offices, care managers, suppliers
create table CODEWORK (
  NO_ID   bigint not null primary key,
  "DAY"   date,
  CODE_NO bigint
);

-- Lines of action plans
create table JNOWORK (
  "NO"  bigint not null primary key,
  "day" date,
  J_NO  bigint
);

-- Care managers registered in passing
create table CODE_T (
  ID   bigint not null primary key,
  CODE bigint
);

-- Codes of masters and staff
create table MENTE_CODE (
  "NO"        bigint not null primary key,
  KOUDOU_CODE bigint,  -- the next code
  SYAIN_CODE  bigint
);

-- Products
create table SYOU_NO (
  "No"      bigint not null primary key,
  SYOU_CODE bigint  -- the next code
);

-- Inspections
create table TENKEN_NO (
  "NO" bigint not null primary key,
  CODE bigint  -- the next number
);

-- What each save leaves here tells whether it was stored, should its answer be lost.
create table SAVE_RECEIPT (
  NUMBER bigint not null primary key,
  MADE   date not null
);

-- Numbers and ids. A number that was drawn is never given again, also after a rollback: gaps are normal. Whoever changes
-- one of the rows above reads a number of his own from it, in the same transaction:
--   update DENWORK set "DAY" = :TODAY where ID = 1 returning NO_ID
-- New rows of the other tables get their id from a trigger, whatever the caller sends.
create sequence DENWORK_NO;
create sequence JNOWORK_NO;
create sequence CODEWORK_NO start with 2;
create sequence DEN_SUB_ID;
create sequence HIKIAGE_DATA_ID;
create sequence HAXTUTIXYU_T_ID;
create sequence HAISOU_MASTER_ID;
create sequence NIXTUPOU_YOTEI_ID;
create sequence NIXTUPOU_MIKOMI_ID;
create sequence RENTARU_URIAGE_ID;
create sequence RENTARU_SAGAKU_ID;
create sequence RENTARU_TENKEN_ID;
create sequence KAIGAKE_URIAGE_MASTER_ID;
create sequence KAIGAKE_SIIRE_MASTER_ID;
create sequence KAIGAKE_SIME_MASTER_ID;
create sequence SONKIN_MASTER_ID;
create sequence URIKAKE_MASTER_ID;
create sequence SERVICE_MASTER_ID;
create sequence SERVICE_TEIKYOU_ID;
create sequence SEIKYU_DATA_ID;
create sequence SINSA_ZOUGEN_MASTER_ID;
create sequence SINSA_ZOUGEN_NAIYOU_ID;
create sequence SEIKYU_NYUKIN_HOKAN_ID;
create sequence KOKUHO_ZOUGENTANI_ID;
create sequence KOKUHO_SAITIXYOUSA_ID;
create sequence KOKUHONYUKIN_UTIWAKE_ID;
create sequence JIXTUSIKEIKAKU_SUB_HOZON_ID;
create sequence HAISOU_YOTEI_ID;
create sequence FURIKOMI_KINYU_T_ID;
create sequence TENKEN_KOMENTO_ID;
create sequence NIXTUPOU_MASTER_ID;
create sequence MONITARING_SUB_ID;
create sequence JIXTUSIKEIKAKU_MAIN_ID;
create sequence MAIL_MASTER_ID;
