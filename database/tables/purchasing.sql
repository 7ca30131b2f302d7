-- Orders to suppliers, goods received, payables.

-- Orders, line by line
create table HAXTUTIXYU_T (
  NO_ID                 bigint not null primary key using descending index HAXTUTIXYU_T_KEY,
  DEN_NO                bigint,       -- the voucher, or the order of its own
  SIIRE_CODE            bigint,
  H_F                   bigint,       -- 0 unconfirmed, 1 order, 2 no order
  SYOU_CODE             bigint,
  SUB_NO                bigint,       -- DEN_SUB.NO_ID
  HON_CODE              bigint,       -- 1 the shop itself
  HINMEI                product_name,
  KATASIKI              product_name,
  TAISU_CODE            product_code,
  M_SUURIXYOU           bigint,
  M_GENKA               bigint,
  M_SIIRE               bigint,       -- purchase amount
  NYUKA_YO_DAY          date,         -- planned arrival
  KENMEI_F              bigint,       -- 1 demo/rental, 2 sale
  MITUMORI_F            bigint,
  SIIRESAKI_NAME        party_name,
  MEKER                 product_name,
  MEKER_CODE            product_code,
  HAXTUTIYU_DAY         date,         -- order date
  SYAIN_CODE            bigint,       -- who orders
  SYAIN                 staff_name,
  H_NAME                party_name,   -- where it is delivered
  H_ADRESS              address,
  H_TATEMONO            address,
  H_YUBIN               postal,
  H_TOUSYA_KUBUN        varchar(40),
  HAISOU_F              bigint,       -- HAISOU_KUBUNT
  HAXTUTISYUSAKI_TANTOU varchar(60),  -- contact
  KANRIXYOU_F           bigint,       -- 2 completed, else empty
  S_F                   bigint,       -- 1 to be deleted
  SEN_SUB_NO            bigint,
  BIKOU                 varchar(200),
  RENTARU_KIKAN_F       bigint,       -- 1 full month, 2 half month
  T_F                   bigint,       -- 1 stand-alone order
  E_F                   bigint,       -- 1 marked cancelled
  ZEI_F                 bigint,       -- below 3 taxed
  ZEIKUBUN              varchar(40)
);

-- What suppliers were told on order sheets, each once
create table HAXTUTIXYUSYO (
  DEN_NO         bigint not null,
  SUB_NO         bigint not null,  -- DEN_SUB.NO_ID, also of a line that is gone
  MITUMORI_F     bigint,           -- 2 for a demo
  KAI            bigint not null,  -- the voucher's first, second … order
  SIIRE_CODE     bigint,
  SIIRESAKI_NAME party_name,
  SYOU_CODE      bigint,
  HINMEI         product_name,
  KATASIKI       product_name,
  TAISU_CODE     product_code,
  M_SUURIXYOU    bigint,
  NYUKA_YO_DAY   date,
  YOTEI_DAY      date,             -- of its delivery
  H_ADRESS       address,
  MOTO_DEN_NO    bigint,           -- the number on the sheet, where the goods wait on another voucher now
  NOHIN_TIME     varchar(20),      -- AM PM …, also that at which works begin
  HAISOU_F       bigint            -- who brings it
);

-- How far the closing of payables has come, one row
create table KAIGAKE_DAY (
  NEN                bigint,
  TUKI               bigint,
  KAKU_NEN           bigint,
  KAKU_TUKI          bigint,
  HON_SIME_NEN       bigint,  -- next monthly closing
  HON_SIME_TUKI      bigint,
  KEI_NEN            bigint,
  KEI_TUKI           bigint,
  FIRST_DAY          date,
  KAKU_SIME_FIRSTDAY date,    -- month of supplier closings under way
  HON_SIME_DAY       date,    -- month last closed
  KEIZOKU_KAKUNIN_F  bigint
);

-- Purchases: expected, and as received (columns ending in 2)
create table KAIGAKE_URIAGE_MASTER (
  NO_ID               bigint not null primary key using descending index KAIGAKE_URIAGE_MASTER_KEY,
  DEN_NO              bigint,         -- voucher, order or service
  SUB_NO              bigint,         -- DEN_SUB.NO_ID
  KENMEI_F            bigint,         -- 1 rental, 2 sale, 3 renovation
  FIRST_DAY           date,           -- completion day as entered
  NEN                 bigint,
  TUKI                bigint,
  K_F                 bigint,
  TAN_H_F             bigint,
  KAKUNIN_F           bigint,         -- 1 not yet checked
  KIKAN_F             bigint,         -- 1 full, 2 half, 3 none
  SIIRESAKI_CODE      bigint,         -- expected supplier
  SIIRESAKI_CODE2     bigint,         -- actual supplier; closings select on it
  SIIRESAKI_NAME      party_name,
  SIIRESAKI_NAME2     party_name,
  HON_CODE            bigint,
  NAME                party_name,
  SYOUHIN_CODE        bigint,
  SYOUHIN_CODE2       bigint,
  HINMEI              product_name,
  HINMEI2             product_name,
  KATASIKI            product_name,
  KATASIKI2           product_name,
  M_SUURIXYOU         bigint,
  M_SUURIXYOU2        bigint,
  M_GENKA             bigint,         -- unit cost
  M_GENKA2            bigint,
  M_SYOKI_SIIRE       bigint,         -- initial amount; old price in notice
  M_SIIREGAKU         bigint,         -- line amount as written
  M_ZEINUKI_SIIRE     bigint,         -- expected, without tax
  M_ZEINUKI_SIIRE2    bigint,         -- received, without tax
  ZEI_F               bigint,         -- 1 inclusive, 2 exclusive, 3 no tax
  ZEI_F2              bigint,
  ZEIKUBUN            varchar(40),
  ZEIKUBUN2           varchar(40),
  ZEIRITU             numeric(18,4),  -- of the voucher line; the received tax follows it too
  TAISU_CODE          product_code,
  TAISU_CODE2         product_code,
  SYAIN               staff_name,
  SYAIN_CODE          bigint,         -- staff in charge; notice receiver
  NYURIXYOKU_DAY      date,
  HIHOKENNO           insured_no,
  M_ZEIGAKU           bigint,         -- expected tax
  M_ZEIGAKU2          bigint,         -- received tax
  M_ZEIKOMI_SIIREGAKU bigint,         -- expected, with tax
  M_ZEIKOMI_SIIRE2    bigint,         -- received, with tax
  KENSYU_DAY          date,
  KENSYU_SYAIN_CODE   bigint,
  KENSYU_SYAIN        staff_name,
  SIIRE_HENKOU_F      bigint,         -- 2 wrong price
  MATIGAI_F           bigint,         -- 2 wrong product
  FUBI_F              bigint,         -- 2 discrepancy
  M_SIIRESAGAKU       bigint,         -- cost difference expected minus received
  M_F                 bigint,         -- 2 notice written
  S_SIME_F            bigint,         -- 2 taken into supplier closing
  REVISION            bigint default 0 not null,
  ZEIRITU2            numeric(18,4)   -- what was delivered has its own rate of tax, as it has its own class
);

-- Closings of a supplier
create table KAIGAKE_SIIRE_MASTER (
  NO_ID           bigint not null primary key,
  FIRST_DAY       date,         -- first day of closing's month
  SIIRE_CODE      bigint,
  SIIRE_MAME      party_name,
  SIME_DAY        bigint,
  SIHARAI_DAY     bigint,
  ZENKAI_SIME_DAY date,         -- previous closing day
  KONKAI_SIME_DAY date,         -- this closing day
  KIGEN_DAY       date,         -- closing deadline
  KIKAN           varchar(60),  -- period as text
  KENMATI         bigint,       -- rows awaiting inspection
  KENSUU          bigint,       -- rows inspected
  SAKUSEI_DAY     date,
  SIME_F          bigint,       -- 1 open, 2 closed
  SIME_SYORI_DAY  date,
  ZEN_ZANGAKU     bigint,
  SIIRE_GAKU      bigint,       -- without tax
  SIIRE_GOUKEI    bigint,       -- with tax
  SIHARAI_GOUKEI  bigint,
  ZAN_GAKU        bigint        -- balance
);

-- Monthly closings
create table KAIGAKE_SIME_MASTER (
  NO_ID         bigint not null primary key,
  NEN           bigint,
  TUKI          bigint,
  FIRST_DAY     date,
  SIIRE_CODE    bigint,
  SIIRE_NAME    party_name,
  ZEN_ZANGAKU   bigint,
  M_SIIRE       bigint,  -- without tax
  M_ZEIGAKU     bigint,
  M_SIIREGOUKEI bigint,  -- with tax
  M_NYUKIN      bigint,  -- payments
  ZAN_GAKU      bigint   -- balance
);

-- Payments to suppliers
create table SIHARAI_MASTER (
  NO_ID            bigint not null primary key,
  SIIRE_CODE       bigint,
  SIIRE_NAME       party_name,
  SIHARAI_DAY      date,
  M_SIHARAI        bigint,
  M_NEBIKI         bigint,       -- discount
  M_SOUSAI         bigint,       -- offset
  M_SIHARAI_GOUKEI bigint,       -- sum of the three
  NEBIKI           varchar(60),  -- kind of discount
  SIHARAI_SYURUI   bigint,       -- NYUKIN_T.KNYUKIN_F
  TEKIYOU          varchar(160),
  NYURIXYOKU_DAY   date,
  SYAIN_CODE       bigint,
  SYAIN            staff_name,
  REVISION         bigint default 0 not null
);
