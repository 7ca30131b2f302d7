-- Delivery, pickup, inspection and the reports on them.

-- Days of delivery and pickup of a voucher
create table HAISOU_MASTER (
  NO_ID      bigint not null primary key,
  DEN_NO     bigint,
  YOTEI_DAY  date,
  SYAIN_CODE bigint,
  SYAIN      staff_name,
  HIKIAGE_F  bigint  -- 1 delivery, 2 pickup
);

-- Planned deliveries and pickups, line by line
create table HAISOU_YOTEI (
  CODE             bigint not null primary key using descending index HAISOU_YOTEI_KEY,
  DEN_NO           bigint,
  SYOHIN_CODE      bigint,
  HAISOU_DAY       date,
  YOTEI_DAY        date,
  HIKIAGE_DAY      date,    -- empty on delivery row
  C_F              bigint,  -- 1 delivery, 2 pickup, 3 picked up
  SUB_INDEX        bigint,
  KENMEI_F         bigint,  -- 1 demo, 2 product sale
  H_F              bigint,
  SYAIN            staff_name,
  SYAIN_CODE       bigint,
  SUB_NO           bigint,  -- DEN_SUB.NO_ID
  HIKI_F           bigint,  -- 2 pickup confirmed
  HIKI_KAKUNIN_DAY date
);

-- Pickups
create table HIKIAGE_DATA (
  NO_ID                 bigint not null primary key using descending index HIKIAGE_DATA_KEY,
  HIKI_F                bigint,  -- 1 open, 2 completed, 3 called off
  HIKIAGE_YODAY         date,    -- planned pickup day
  DEN_NO                bigint,
  HON_CODE              bigint,
  SYAIN_CODE            bigint,
  MITUMORI_F            bigint,  -- 2 demo
  KAKUNIN_DAY           date,    -- pickup done on
  TIXYOUKA_F            bigint,  -- 5 late
  SYAIN                 staff_name,
  SYOUHIN_CODE          bigint,
  HINMEI                product_name,
  KATASIKI              product_name,
  M_SUURIXYOU           bigint,
  NOUHIN_DAY            date,
  NAME                  party_name,
  ADDRESS               address,
  TATEMONO              address,
  TEL                   phone,
  M_SIIREGAKU           bigint,
  M_GENKA               bigint,
  KAKU_SYAIN            staff_name,
  KAKU_SYAIN_CODE       bigint,
  TAISU_CODE            product_code,
  SUB_NO                bigint,  -- DEN_SUB.NO_ID
  RENTARU_SYURIXYOU_DAY date,
  HIKI_TIXYOUKA_DAY     bigint,  -- days late
  JITU_HIKI_DAY         date     -- actual pickup
);

-- Inspections of rented goods
create table RENTARU_TENKEN (
  NO_ID           bigint not null primary key using descending index RENTARU_TENKEN_KEY,
  HON_CODE        bigint,
  HIHOKENNNO      insured_no,
  NAME            party_name,
  YOTEI_DAY       date,          -- planned inspection
  BIKOU           varchar(20),   -- kind of inspection in words
  KOUDOU_CODE     bigint,        -- 38 first check, 7 six-month
  TAISXYOU_CODE   bigint,        -- 1 user
  SYAIN           staff_name,
  SYAIN_CODE      bigint,
  TENKEN_NO       bigint,
  KANRIXYOU_F     bigint,        -- 0 planned, 2 performed
  TENKEN_NAIYOU   varchar(500),  -- inspection report
  NXYURIXYOKU_DAY date,
  MUKOU_F         bigint,        -- 0 in force
  SISETU_CODE     bigint,
  SISETU_NAME     party_name,
  KEA_CODE        bigint,
  KEA_NAME        party_name
);

-- Monitoring reports
create table MONITARING_MASTER (
  NO_ID                         bigint not null primary key,
  HON_CODE                      bigint,
  NAME                          party_name,
  TEL                           phone,
  HIHOKENNNO                    insured_no,
  SYAIN                         staff_name,
  SYAIN_CODE                    bigint,
  NINTEI_F                      varchar(8),
  KAIGONINTEI_DAY1              date,
  KAIGONINTEI_DAY2              date,
  KEA_CODE                      bigint,
  KEA_NAME                      party_name,
  SYSETU_CODE                   bigint,
  SYSETU_NAME                   party_name,
  NYURIXYOKU_DAY                date,
  JIXTUSI_DAY                   date,
  ZENKAI_JIXTUSI_DAY            date,          -- previous visit
  MEN_TAI                       varchar(40),
  ENJIXYO_TIXYOUKI_MOKU         varchar(800),  -- long-term goal
  TXYOUKI_TAXTUSEI_JIXYOUKIXYOU varchar(20),
  TANKI_MOKUHIXYOU              varchar(800),  -- short-term goal
  TANKI_TAXTUSEIJIXYOU          varchar(40),
  HAISETU                       varchar(40),
  GAISITU                       varchar(40),
  YAGAI_IDOU                    varchar(40),
  YANAI_IDOU                    varchar(20),
  NYUYOKU                       varchar(40),
  YOUSU_JIXYOUKIXYOU            varchar(800),
  SONOTA_NIZU                   varchar(800),
  FUKUSIYOUGU_TOXTUKI           varchar(800),
  MENDAN_TAISYOU                varchar(80)
);

-- Their goods
create table MONITARING_SUB (
  NO_ID         bigint not null,  -- MONITARING_MASTER.NO_ID
  SUB_NO        bigint not null,
  SYOU_CODE     bigint,
  HINMEI        product_name,
  KATASIKI      product_name,
  SERVICE_NAME  varchar(60),
  SIYOU_KAKUNIN varchar(40),
  HONTAI        varchar(40),
  MOTER         varchar(40),
  FUZOKU        varchar(40),
  MAXTUTORESU   varchar(20),
  KEIZOKU_RIYOU varchar(100),
  primary key (NO_ID, SUB_NO)
);

-- Reports on the choice of goods (選定報告)
create table NINTEI_HOUKOKU (
  DEN_NO                       bigint not null primary key,
  HON_CODE                     bigint,
  NYURIXYOKU_DAY               date,
  NAME                         party_name,
  ADRESS                       address,
  TEL                          phone,
  SYAIN                        staff_name,
  SYAIN_CODE                   bigint,
  SOUDAN_DAY                   date,
  SOUDAN_SYA                   staff_name,
  SOUDAN_NAIYOU                varchar(800),
  SENTEI_RIYU                  varchar(800),
  HOUMON_DAY                   date,
  HOUKOKU_DAY                  date,
  NOUHIN_DAY                   date,
  NOUHINJI_TAISYOU             varchar(40),
  TEKIGOU                      varchar(80),
  NOUHINJI_TEKIGOU             varchar(800),
  NOUHINGO_DAY                 date,
  NOUHINGO_SOUDAN_TAISYOU      varchar(40),
  NOUHINGO_TEKIYOUJIXYOUKIXYOU varchar(800),
  JIKAI_YOTEI_DAY              date,
  HAISETU                      varchar(40),
  GAISITU                      varchar(40),
  YAGAI_IDOU                   varchar(40),
  YANAI_IDOU                   varchar(20),
  NYUYOKU                      varchar(40),
  FIRST_DAY                    date,  -- rental start
  NEN                          bigint,
  TUKI                         bigint,
  JIXTUSEKI                    varchar(40),
  KIKAN_F                      bigint,
  KIKAN                        varchar(60),
  SISETU_CODE                  bigint,
  SISETU_NAME                  party_name,
  KEA_CODE                     bigint,
  KEA_NAME                     party_name,
  TANI                         bigint,
  MENDAN_TAISYOU               varchar(40),
  SOUDAN_SYAIN                 staff_name,
  TEKIGOU_MENDAN_TAISYOU       varchar(40)
);
