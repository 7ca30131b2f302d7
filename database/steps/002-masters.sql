-- The firm, its staff, its goods and the tables that everybody chooses from.

-- The firm itself, one row
create table CAMPANY_INF (
  "No"             bigint not null primary key,
  CAMPANY_NAME     party_name,
  JIGIXYOUSIXYA_NO varchar(40),  -- 事業者番号
  CAMPANY_YUBIN    postal,
  CAMPANY_ADDRESS  address,
  CAMPAMY_TATEMONO address,
  CAMPANY_TEL      phone,
  CAMPANY_FAX      phone,
  CAMPANY_EMAIL    varchar(100),
  GINKOU_NAME      bank_name,    -- stands on invoices
  GINKOU_CODE      bank_code,
  SITEN_NAME       bank_name,
  SITEN_NO         bank_code,
  KOUZA_SYURUI     account_kind,
  KOUZA_NO         account_no,
  KOUZA_NAME       account_holder
);

-- Staff, with their four rights: 2 refuses, anything else allows
create table SYAIN (
  SYAINCODE       bigint not null primary key,
  SYAINCODE2      bigint,        -- display order
  SYAIN           staff_name,
  BUMOM_CODE      bigint,        -- BUMON_T
  EIGIXYOU_KENGEN bigint,        -- sales, accounting, management, maintenance
  KEIRI_KENGEN    bigint,
  KANRI_KENGEN    bigint,
  MENTE_KENGEN    bigint,
  TAISYA_F        bigint,        -- 1 employed
  PASSWORD        varchar(200),  -- salted hash
  KIXYORI         bigint,
  BUMONN          varchar(40)
);

-- Departments
create table BUMON_T (
  BUMON_CODE bigint not null primary key,
  BUMON_NAME varchar(40)
);

-- Products
create table SYOHIN_T (
  SYOCODE       bigint not null primary key,
  SYOHIN        product_name,
  HINMEI        product_name,  -- model
  KOUMOKU_CODE  bigint,
  KOUMOKU       varchar(60),
  REN_F         bigint,        -- 1 for rental and demo
  YOU_F         bigint,        -- 1 for sale
  JIXYU_F       bigint,        -- 1 for renovation
  SERVICE_CODE  product_code,
  SERVICE_NAME  varchar(60),
  YOBOU_F       bigint,        -- 1 care, 2 prevention
  STANI         bigint,        -- units a month
  M_TANKA       bigint,        -- rental, a month
  M_GENKA       bigint,
  M_TANKA2      bigint,        -- sale
  M_GENKA2      bigint,
  DEI_F         bigint,        -- tax: 1 included 2 added 3 none
  ZEIKUBUN      varchar(40),
  ZEIRITU       numeric(18,4),
  SIIRESAKICODE bigint,
  SIIRE         party_name,
  MEKERCODE     product_code,
  MEKER         product_name,
  TAISU_CODE    product_code,
  HAXTUTYU_F    bigint,
  NEBIKI_F      bigint,
  KATASIKI      product_name,
  SIIRECODE     varchar(60),
  SALEF         bigint
);

-- Sales items, the groups of products
create table KOUMOKU_T (
  KOUMOKU_CODE  bigint not null primary key,  -- 14 discount
  KOUMOKU       varchar(60),
  SIKIXYU_TAI_F bigint                        -- 1 the insurance pays a part
);

-- Care services (種目), the groups of rental products
create table SERVICE_T (
  SERVICE_CODE product_code not null primary key,
  SERVICE_NAME varchar(60),
  YOBOU_F      bigint,  -- 1 care, 2 prevention
  SERVISE_CODE product_code
);

-- Makers
create table MAKER_T (
  MAKER_CODE product_code not null primary key,
  MAKER_NAME product_name
);

-- Suppliers
create table SIIRE_T (
  SIIRESAKICODE   bigint not null primary key,
  SIIRESAKI_NAME  party_name,
  SIIRE_ADDRESS   address,
  SIIRE_TEL       phone,
  SIIRE_TANTOU    varchar(60),  -- contact
  SIME_DAY        bigint,       -- closing day 1-31
  KIGEN           bigint,       -- term 1-30
  SIHARAI_DAY     bigint,       -- payment day 1-31
  SAISIN_SIME_DAY date,         -- latest closing
  SIIRE_CODE      varchar(60)
);

-- Insurers (保険者)
create table HOKEN_T (
  HOKENNO       insurer_no not null primary key,
  HOKENSYA_NAME insurer_name
);

-- The firm's own bank accounts
create table FURIKOMI_KINYU_T (
  CODE            bigint not null primary key,
  GINKOU_NAME     bank_name,
  GIKOU_CODE      bank_code,
  SITEN_NAME      bank_name,
  SITENCODE       bank_code,
  KOUZA_SYURUI    account_kind,  -- 当座預金 or 普通預金
  KOUZABANGOU     account_no,
  KOUZA_NAME      account_holder,
  RENTARUKOKUHO_F bigint,        -- 1 for the federation
  RENTARU_RIYOU_F bigint,        -- 1 for users
  SAKUJIXYO_F     bigint         -- 1 in use
);
-- Each kind of payment has one account to go to.
create unique index FURIKOMI_KINYU_T_1 on FURIKOMI_KINYU_T
  computed by (iif(SAKUJIXYO_F = 1 and RENTARUKOKUHO_F = 1, 1, null));
create unique index FURIKOMI_KINYU_T_2 on FURIKOMI_KINYU_T
  computed by (iif(SAKUJIXYO_F = 1 and RENTARU_RIYOU_F = 1, 1, null));

-- Banks of Japan
create table BANK_T (
  BANK_CODE  bank_code not null primary key,
  MANK_NAME  bank_name,
  FURIKANA   reading,  -- half-width
  BANK_CODE2 bigint    -- as a number
);

-- Their branches
create table BANK_SITENT (
  BANK_CODE   bank_code,
  SITEN_CODE  bank_code,
  SITEN_NAME  bank_name,
  FURIKANA    reading,
  BANK_CODDE2 bigint  -- BANK_T.BANK_CODE2
);

-- Postal codes of Japan
create table YUBIN_T (
  YUBINBANGOU bigint not null primary key,  -- all seven digits
  ADRESS1     varchar(40),
  ADRESS2     varchar(80)
);

-- The staff who are employed, and the firm's accounts that are in use
create view SYAIN_ZAISYOKU as select * from SYAIN where TAISYA_F = 1;
create view FURIKOMI_YUKOU as select * from FURIKOMI_KINYU_T where SAKUJIXYO_F = 1;
