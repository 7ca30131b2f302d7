-- The firm, its staff, its goods and the tables that everybody chooses from.

-- The firm itself, one row
create table CAMPANY_INF (
  "No"             bigint not null primary key,  -- always 1
  CAMPANY_NAME     party_name,                   -- firm name
  JIGIXYOUSIXYA_NO varchar(40),                  -- care-service provider number
  CAMPANY_YUBIN    postal,                       -- postal code
  CAMPANY_ADDRESS  address,
  CAMPAMY_TATEMONO address,                      -- building
  CAMPANY_TEL      phone,
  CAMPANY_FAX      phone,
  CAMPANY_EMAIL    varchar(100),
  GINKOU_NAME      bank_name,                    -- bank of invoice account
  GINKOU_CODE      bank_code,                    -- bank code
  SITEN_NAME       bank_name,                    -- branch
  SITEN_NO         bank_code,                    -- branch code
  KOUZA_SYURUI     account_kind,                 -- account type
  KOUZA_NO         account_no,                   -- account number
  KOUZA_NAME       account_holder                -- account holder
);

-- Staff, with their four rights: 2 refuses, anything else allows
create table SYAIN (
  SYAINCODE       bigint not null primary key,  -- from MENTE_CODE
  SYAINCODE2      bigint,                       -- display order
  SYAIN           staff_name,                   -- name
  BUMOM_CODE      bigint,                       -- department, BUMON_T.BUMON_CODE
  EIGIXYOU_KENGEN numeric(18,4),                -- 2 refused
  KEIRI_KENGEN    bigint,                       -- ARINASI_T code; 2 refused
  KANRI_KENGEN    bigint,                       -- ARINASI_T code; 2 refused
  MENTE_KENGEN    bigint,                       -- ARINASI_T code; 2 refused
  TAISYA_F        bigint,                       -- TAISYA_T code; 1 active
  PASSWORD        varchar(200),                 -- salted hash
  KIXYORI         bigint,
  BUMONN          varchar(40)
);

-- Departments
create table BUMON_T (
  BUMON_CODE bigint not null primary key,  -- SYAIN.BUMOM_CODE points
  BUMON_NAME varchar(40)
);

-- Products
create table SYOHIN_T (
  SYOCODE       bigint not null primary key,  -- from SYOU_NO
  SYOHIN        product_name,                 -- product name
  HINMEI        product_name,                 -- model
  KOUMOKU_CODE  bigint,                       -- KOUMOKU_T
  KOUMOKU       varchar(60),                  -- copied item name
  REN_F         bigint,                       -- 1 usable for rental/demo else 0
  YOU_F         bigint,                       -- 1 usable for sale else 0
  JIXYU_F       bigint,                       -- 1 usable for renovation else 0
  SERVICE_CODE  product_code,                 -- SERVICE_T
  SERVICE_NAME  varchar(60),                  -- copied
  YOBOU_F       bigint,                       -- kind of rental service
  STANI         bigint,                       -- care units per month
  M_TANKA       bigint,                       -- rental price yen/month
  M_GENKA       bigint,                       -- rental cost
  M_TANKA2      bigint,                       -- sale price
  M_GENKA2      bigint,                       -- sale cost
  DEI_F         bigint,                       -- tax: 1 included 2 added 3 none
  ZEIKUBUN      varchar(40),                  -- tax class text
  ZEIRITU       numeric(18,4),                -- tax rate, four decimals
  SIIRESAKICODE bigint,                       -- SIIRE_T
  SIIRE         party_name,                   -- supplier name
  MEKERCODE     product_code,                 -- MAKER_T
  MEKER         product_name,                 -- maker name
  TAISU_CODE    product_code,                 -- TAIS code
  HAXTUTYU_F    bigint,                       -- order flag, 1 new
  NEBIKI_F      bigint,                       -- discount flag, 1 new
  KATASIKI      product_name,
  SIIRECODE     varchar(60),                  -- sort key of picker
  SALEF         bigint
);

-- Sales items, the groups of products
create table KOUMOKU_T (
  KOUMOKU_CODE  bigint not null primary key,  -- 14 discount item
  KOUMOKU       varchar(60),
  SIKIXYU_TAI_F bigint                        -- item counts toward insurance benefit
);

-- Care services (種目), the groups of rental products
create table SERVICE_T (
  SERVICE_CODE product_code not null primary key,
  SERVICE_NAME varchar(60),
  YOBOU_F      bigint,  -- kind of rental service
  SERVISE_CODE product_code
);

-- Makers
create table MAKER_T (
  MAKER_CODE product_code not null primary key,  -- decimal text from MENTE_CODE
  MAKER_NAME product_name
);

-- Suppliers
create table SIIRE_T (
  SIIRESAKICODE   bigint not null primary key,  -- from CODEWORK
  SIIRESAKI_NAME  party_name,
  SIIRE_ADDRESS   address,
  SIIRE_TEL       phone,
  SIIRE_TANTOU    varchar(60),                  -- contact
  SIME_DAY        bigint,                       -- closing day 1-31
  KIGEN           bigint,                       -- term 1-30
  SIHARAI_DAY     bigint,                       -- payment day 1-31
  SAISIN_SIME_DAY date,                         -- latest closing
  SIIRE_CODE      varchar(60)
);

-- Insurers (保険者)
create table HOKEN_T (
  HOKENNO       insurer_no not null primary key,  -- insurer number
  HOKENSYA_NAME insurer_name                      -- insurer name
);

-- The firm's own bank accounts
create table FURIKOMI_KINYU_T (
  CODE            bigint not null primary key,
  GINKOU_NAME     bank_name,       -- bank name
  GIKOU_CODE      bank_code,       -- bank code
  SITEN_NAME      bank_name,       -- branch name
  SITENCODE       bank_code,       -- branch code
  KOUZA_SYURUI    account_kind,    -- 当座預金 or 普通預金
  KOUZABANGOU     account_no,      -- account number
  KOUZA_NAME      account_holder,  -- holder
  RENTARUKOKUHO_F bigint,          -- 1 receives federation payments
  RENTARU_RIYOU_F bigint,          -- 1 receives users' payments
  SAKUJIXYO_F     bigint           -- 1 in use
);

-- Banks of Japan
create table BANK_T (
  BANK_CODE  bank_code not null primary key,  -- bank code as text
  MANK_NAME  bank_name,                       -- bank name
  FURIKANA   reading,                         -- reading, half-width katakana
  BANK_CODE2 bigint                           -- bank code as number
);

-- Their branches
create table BANK_SITENT (
  BANK_CODE   bank_code,
  SITEN_CODE  bank_code,  -- branch code
  SITEN_NAME  bank_name,
  FURIKANA    reading,
  BANK_CODDE2 bigint      -- joins BANK_T.BANK_CODE2
);

-- Postal codes of Japan
create table YUBIN_T (
  YUBINBANGOU bigint not null primary key,  -- postal code as number
  ADRESS1     varchar(40),
  ADRESS2     varchar(80)
);
