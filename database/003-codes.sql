-- Codes and their texts. Their rows are in the file of first rows.

-- Kinds of business (件名)
create table KENMEI (
  KENMEI_F bigint not null primary key,  -- 1 rental/demo 2 sale 3 renovation 10
  KENMEI   varchar(40)                   -- subject
);

-- Tax classes
create table ZEI_T (
  ZEI_T     bigint not null primary key,  -- 1 included 2 added 3 non-taxable
  ZEIBUNRUI varchar(40),                  -- tax class text
  ZEIRITU   numeric(18,4)
);

-- Care levels (要介護度)
create table NINTEI_T (
  NINTEI_F     varchar(8) not null primary key,  -- care-level code
  NINTEI       varchar(40),                      -- care-level name
  KEIKAKU_TANI bigint                            -- monthly unit limit
);

-- State of a certification
create table SINSEI_T (
  CODE   bigint not null primary key,  -- 1 certified 2 pending
  SINSEI varchar(40)                   -- certification application state
);

-- Who bears the cost
create table RIYOU_T (
  RIYOU_CODE bigint not null primary key,  -- HIYOU_F code
  RIYOU      varchar(40)                   -- cost-class name
);

-- The same, for corrections of claims
create table RIYOU_T2 (
  RIYOU_F bigint not null primary key,
  RIYOU   varchar(40)
);

-- Public assistance (生活保護)
create table SEIKATUHOGO_T (
  RIYOU_CODE bigint not null primary key,  -- SEIKATUHOGO_F code
  RIYOU      varchar(40)                   -- public-assistance name
);

-- Who writes the care plan
create table KEA_PLAN_T (
  CODE     bigint not null primary key,  -- KEAPLAN_F code
  KEA_PLAN varchar(40)
);

-- Sex
create table SEIBETU_T (
  SEIBETU_F bigint not null primary key,  -- 1 male 2 female
  SEIBETU   varchar(40)                   -- sex name
);

-- Yes and no; also a right of a staff member
create table ARINASI_T (
  ARICODE bigint not null primary key,  -- 1 yes 2 no
  ARINASI varchar(40)                   -- yes/no text
);

-- Employment
create table TAISYA_T (
  TAISYA_CODE bigint not null primary key,
  TAISYXA     varchar(40)   -- employment-state text
);

-- How a user pays
create table SIHARAI_T (
  SIHARAI_F bigint not null primary key,  -- 2 bank debit
  SIHARAI   varchar(40)                   -- payment method
);

-- How a sale or renovation is paid
create table SYUKIN_T (
  SYUKIN_CODE bigint not null primary key,  -- 1 collection in person
  SYUKIN      varchar(40)                   -- collection kind
);

-- On which day a user pays
create table SYUKIN_DAY_T (
  SYUKIN_DAY_F bigint not null primary key,
  SYUKIN_DAY   varchar(20)
);

-- When a customer is billed
create table SEIKYUT (
  SEIKYU_F bigint not null primary key,  -- 1 per occasion 2 periodic
  SEIKYU   varchar(40)
);

-- Kinds of payment: sales, renovations, suppliers
create table NYUKIN_T (
  KNYUKIN_F    bigint not null primary key,  -- payment kind
  NYUKINSYURUI varchar(40),                  -- payment kind
  CRE_F        bigint                        -- credit flag
);

-- Kinds of payment: rentals
create table NYUKIN_SYURUI_T2 (
  CODE   bigint not null primary key,  -- 1 cash 2 transfer 3 other
  SYURUI varchar(40)                   -- rental payment kind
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
  TAN_F  bigint not null primary key,  -- pickup request kind
  BUNRUI varchar(40)
);

-- Why it is picked up
create table HIKI_BUNRUI_T (
  BUN_F  bigint not null primary key,  -- (value of HIKI_BUNRUI_F)
  BUNRUI varchar(60)
);

-- Why a rental is suspended or ends
create table SIXYURIXYOU_T (
  CODE bigint not null primary key,
  RIYU varchar(80)
);

-- Kinds of renovation work
create table J_SYURUI_T (
  CODE   bigint not null primary key,  -- 1-6 works kinds
  NAIYOU varchar(80)
);

-- Remarks for a user's card
create table BIKOU_T (
  CODE   bigint not null primary key,
  NAIYOU varchar(40)
);

-- Sentences for inspection reports
create table TENKEN_KOMENTO (
  CODE    bigint not null primary key,  -- always 1, not unique
  KOMENTO varchar(250)
);

-- Decisions of the federation on a claim
create table HENREI_T (
  CODE   bigint not null primary key,  -- value of HENREI_F
  NAIYOU varchar(40)                   -- decision kind name
);

-- Their reasons
create table HENREI_RIYU_T (
  CODE  bigint not null primary key,
  RIYU  varchar(100),  -- reason
  BIKOU varchar(20),   -- short note
  K_F   bigint         -- 1 return/hold 2 unit change
);

-- Whose fault a returned claim was
create table HEN_GENIN_T (
  CODE  bigint not null primary key,  -- 1undetermined 2care manager 3firm
  GENIN varchar(40)                   -- cause
);

-- How a returned claim is corrected
create table TAISYO_NAIYOU_T (
  CODE   bigint not null primary key,
  NAIYOU varchar(60),   -- correction content
  TAIOU  varchar(100)   -- handling
);

-- Reasons to withdraw a claim (過誤申立事由)
create table KAGO_JIYU_T (
  CODE bigint not null primary key,
  JIYU varchar(40)   -- over/under reason
);

-- Subjects of in-house mail
create table MAIL_KENMEIT (
  "NO"   bigint not null primary key,
  KENMEI varchar(80)   -- mail subject
);

-- Kinds of schedule entries
create table YOTEI_BUNRUI (
  BUNRUI_F bigint not null primary key,  -- schedule category
  BUNRUI   varchar(40),                  -- schedule category text
  CODE     bigint                        -- 1-7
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
  HXYOUJI_F     bigint   -- not shown
);

-- What came of it
create table NIXTUPOU_KEXTUKA_T (
  KEXTUKA_CODE   bigint not null primary key,
  KEXTUKA_NAIYOU varchar(20)
);
