-- Codes and their texts. Their rows are in the file of first rows.

-- Kinds of business (件名)
create table KENMEI (
  KENMEI_F bigint not null primary key,  -- 1 rental or demo, 2 sale, 3 renovation, 10 write-off
  KENMEI   varchar(40)
);

-- Tax classes
create table ZEI_T (
  ZEI_T     bigint not null primary key,  -- 1 included, 2 added, 3 non-taxable
  ZEIBUNRUI varchar(40),
  ZEIRITU   numeric(18,4)
);

-- Care levels (要介護度)
create table NINTEI_T (
  NINTEI_F     varchar(8) not null primary key,
  NINTEI       varchar(40),
  KEIKAKU_TANI bigint  -- monthly unit limit
);

-- State of a certification
create table SINSEI_T (
  CODE   bigint not null primary key,  -- 1 certified, 2 pending
  SINSEI varchar(40)
);

-- Who bears the cost
create table RIYOU_T (
  RIYOU_CODE bigint not null primary key,  -- HIYOU_F
  RIYOU      varchar(40)
);

-- The same, for corrections of claims
create table RIYOU_T2 (
  RIYOU_F bigint not null primary key,
  RIYOU   varchar(40)
);

-- Public assistance (生活保護)
create table SEIKATUHOGO_T (
  RIYOU_CODE bigint not null primary key,  -- SEIKATUHOGO_F
  RIYOU      varchar(40)
);

-- Who writes the care plan
create table KEA_PLAN_T (
  CODE     bigint not null primary key,  -- KEAPLAN_F
  KEA_PLAN varchar(40)
);

-- Sex
create table SEIBETU_T (
  SEIBETU_F bigint not null primary key,
  SEIBETU   varchar(40)
);

-- Yes and no; also a right of a staff member
create table ARINASI_T (
  ARICODE bigint not null primary key,
  ARINASI varchar(40)
);

-- Employment
create table TAISYA_T (
  TAISYA_CODE bigint not null primary key,
  TAISYXA     varchar(40)
);

-- How a user pays
create table SIHARAI_T (
  SIHARAI_F bigint not null primary key,  -- 2 bank debit
  SIHARAI   varchar(40)
);

-- How a sale or renovation is paid
create table SYUKIN_T (
  SYUKIN_CODE bigint not null primary key,  -- 1 collection in person
  SYUKIN      varchar(40)
);

-- On which day a user pays
create table SYUKIN_DAY_T (
  SYUKIN_DAY_F bigint not null primary key,
  SYUKIN_DAY   varchar(20)
);

-- When a customer is billed
create table SEIKYUT (
  SEIKYU_F bigint not null primary key,  -- 1 per occasion, 2 periodic
  SEIKYU   varchar(40)
);

-- Kinds of payment: sales, renovations, suppliers
create table NYUKIN_T (
  KNYUKIN_F    bigint not null primary key,
  NYUKINSYURUI varchar(40),
  CRE_F        bigint  -- 1 card, its company still owes
);

-- Kinds of payment: rentals
create table NYUKIN_SYURUI_T2 (
  CODE   bigint not null primary key,
  SYURUI varchar(40)
);

-- Where an order is delivered
create table HAISOU_KUBUNT (
  CODE         bigint not null primary key,
  HAISOU_KUBUN varchar(60)
);

-- Whether a line is ordered
create table HAXTU_T (
  "H_f"      bigint not null primary key,
  HAXTUTIXYU varchar(40)
);

-- Confirmed or not
create table OK_T (
  OKC bigint not null primary key,
  OK  varchar(40)
);

-- Who picks up
create table HIKI_TAN_BUNT (
  TAN_F  bigint not null primary key,
  BUNRUI varchar(40)
);

-- Why it is picked up
create table HIKI_BUNRUI_T (
  BUN_F  bigint not null primary key,
  BUNRUI varchar(60)
);

-- Why a rental is suspended or ends
create table SIXYURIXYOU_T (
  CODE bigint not null primary key,
  RIYU varchar(80)
);

-- Kinds of renovation work
create table J_SYURUI_T (
  CODE   bigint not null primary key,
  NAIYOU varchar(80)
);

-- Remarks for a user's card
create table BIKOU_T (
  CODE   bigint not null primary key,
  NAIYOU varchar(40)
);

-- Sentences for inspection reports
create table TENKEN_KOMENTO (
  CODE    bigint not null primary key,
  KOMENTO varchar(250)
);

-- Decisions of the federation on a claim
create table HENREI_T (
  CODE   bigint not null primary key,  -- HENREI_F
  NAIYOU varchar(40)
);

-- Their reasons
create table HENREI_RIYU_T (
  CODE  bigint not null primary key,
  RIYU  varchar(100),
  BIKOU varchar(20),
  K_F   bigint  -- 1 return/hold, 2 unit change
);

-- Whose fault a returned claim was
create table HEN_GENIN_T (
  CODE  bigint not null primary key,  -- 1 undetermined, 2 care manager, 3 firm
  GENIN varchar(40)
);

-- How a returned claim is corrected
create table TAISYO_NAIYOU_T (
  CODE   bigint not null primary key,
  NAIYOU varchar(60),
  TAIOU  varchar(100)  -- handling
);

-- Reasons to withdraw a claim (過誤申立事由)
create table KAGO_JIYU_T (
  CODE bigint not null primary key,
  JIYU varchar(40)
);

-- Subjects of in-house mail
create table MAIL_KENMEIT (
  "NO"   bigint not null primary key,
  KENMEI varchar(80)
);

-- Kinds of schedule entries
create table YOTEI_BUNRUI (
  BUNRUI_F bigint not null primary key,
  BUNRUI   varchar(40),
  CODE     bigint
);

-- Whom a visit goes to
create table NIPOU_HOUMON_T (
  HOUMON_CODE   bigint not null primary key,
  HOUMON_BUNRUI varchar(40)
);

-- What is done on a visit
create table NIXTUPOU_KOUDOU_T (
  KOUDOU_CODE   bigint not null primary key,
  HOUMON_T      bigint,  -- NIPOU_HOUMON_T code
  KOUDOU_NAIYOU varchar(40),
  BUNRUI_F      bigint,  -- YOTEI_BUNRUI code
  HOUMON_F      bigint,  -- 1 counts as visit
  HXYOUJI_F     bigint
);

-- What came of it
create table NIXTUPOU_KEXTUKA_T (
  KEXTUKA_CODE   bigint not null primary key,
  KEXTUKA_NAIYOU varchar(20)
);
