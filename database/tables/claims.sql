-- The monthly claims: what was rented, what the insurance and the user owe for it.

-- How far the monthly cycle has come, one row; in its flags 1 is a step to do
create table SERVICEDAY (
  "NO"                  bigint not null primary key,
  "DAY"                 date,
  M_DAY                 date,    -- in the last claim month built; its month is the next to be built
  S_DAY                 date,    -- user invoices issued
  RI_NYUKIN_DAY         date,
  SIMEDAY               date,    -- closing date
  ZEN_KAKU_F            bigint,  -- 1 step pending
  SIME_F                bigint,
  CSV_F                 bigint,
  RIYOU_SEIKYU_IN_F     bigint,
  KOKUHO_SINSA_F        bigint,
  SIHARAI_KETU_F        bigint,
  KOKU_NYUKIN_F         bigint,
  TEIKIXYOU_IN_F        bigint,
  CHAN_F                bigint,  -- empty until the first start; the monthly cycle writes it too
  K_MENYU_DAY           date,    -- moved on one month by payment run
  M_NEN                 bigint,  -- current month
  M_TUKI                bigint,
  N_NEN                 bigint,
  N_TUKI                bigint,
  MM_NEN                bigint,  -- month in review menu title
  MM_TUKI               bigint,
  SEIKYU_M_NEN          bigint,  -- claim month in progress
  SEIKYU_M_TUKI         bigint,
  SINSA_NEN             bigint,  -- review month
  SINSA_TUKI            bigint,
  SIHARAI_KEXTUTEI_NEN  bigint,  -- payment-decision month
  SIHARAI_KEXTUTEI_TUKI bigint,
  KOKU_NYUKIN_NEN       bigint,  -- payment month
  KOKU_NYUKIN_TUKI      bigint,
  KOKU_NYUKINSYORIDAY   date
);

-- Claim records: a user and a month
create table SERVICE_MASTER (
  NO_ID              bigint not null primary key using descending index SERVICE_MASTER_KEY,  -- D_N in other tables
  HON_CODE           bigint,
  NEN                bigint,                       -- service month
  TUKI               bigint,
  M_NEN              bigint,                       -- claim month
  M_TUKI             bigint,
  AKA_KURO_F         bigint,                       -- 1 ordinary, 2 red, 3 black, 4 temporary, 5 held, 6 hold claimed
  YOBOU_F            bigint,                       -- 1 rental, 2 preventive, 3 self-pay
  NIN_SINSEI_F       bigint,                       -- 0 unset, 1 decided, 2 pending
  NINTEI_F           varchar(8),
  KAIGONINTEI_DAY1   date,                         -- certification period
  KAIGONINTEI_DAY2   date,
  GENDOTANI          bigint,                       -- plan units
  HIYOU_F            bigint,
  SEIKATUHOGO_F      bigint,
  HIHOKENNNO         insured_no,
  HOKENNO            insurer_no,
  SYAIN              staff_name,
  SERVICE_DAY        bigint,                       -- rental days of month
  RENTARU_KAISI_DAY  date,
  RENTARU_KIYUSI_DAY date,
  KIXYUSI_RIYU       varchar(80),
  RENTARU_SAIKAI_DAY date,
  RENTARU_END_DAY    date,
  SYURIYORIYU        varchar(80),
  SIHARA_F           bigint,                       -- 1 collection, 2 debit
  TANI               bigint,
  URIAGE             bigint,
  KOKUHO_SEIKYU      bigint,
  KOUHI_SEIKYU       bigint,
  RIYOU_SEIKYU       bigint,
  RIEKI              bigint,
  ZEI                bigint,
  SEIKYU             bigint,
  SOTO_ZEI           bigint,
  UTI_ZEI            bigint,
  SOTO_URIAGE        bigint,
  UTI_URIAGE         bigint,
  HIKAZEI_URIAGE     bigint,
  FIRST_DAY          date,
  SYAIN_CODE         bigint,
  SAI_GEN_F          bigint,                       -- 1 temporary, 2 re-claim, 3 reduction, 5 and 6 held
  SAGAKU_RIYU        varchar(40),                  -- reduction reason
  MUKOU_F            bigint,                       -- 1 valid, 2 superseded
  HORIXYU_F          bigint,                       -- 2 held
  AKAKURO_RINJI_F    bigint,                       -- 1 provisional, 0 stored
  KARI_DEN_F         bigint,
  TOUGETU_SEIKIXYU_F bigint,
  HORIXYU_SEIKYU_F   bigint,
  SEIKIXYU_HORIXYU_F bigint,
  GEND_F             bigint,
  NYURIXYOKU_DAY     date,
  RIYOU_SEIKYU_DAY   date,
  KENMEI_F           bigint,
  KEIKAKU_TANI       bigint,                       -- plan units
  HOKEN_RITU         bigint,                       -- percent
  KOUHI_RITU         bigint,
  KOUHI_RITU2        bigint,
  KEAPLAN_SAKUSEI_F  bigint,
  YOBOU              varchar(40),
  NINTEI_NEN         bigint,
  NINTEI_TUKI        bigint,
  JIXYUKIXYUUSYA_NO  varchar(40),                  -- recipient number
  FUTANSYA_NO        varchar(40),                  -- payer number
  SYUKIN             varchar(40),                  -- collection day 1..28 or 月末
  GINKOU_MEI         bank_name,
  GINKOU_SYUTENMEI   bank_name,
  GINKOU_YOKINSYURUI account_kind,
  GINKOU_KOUZANO     account_no,
  BANK_SITENCODE     bank_code,
  KOZA_NAME          account_holder,
  BANK_CODE          bank_code,
  SHON_CODE          bigint,                       -- billing addressee
  SNAME              party_name,
  SYUBIN             postal,
  SADDRESS           address,
  STATEMONO          address,
  STEL               phone,
  KIXYUSI_CODE       bigint,
  SYURIYORIYU_CODE   bigint,
  REVISION           bigint default 0 not null     -- of the record with its lines and its hold
);

-- Deleted claim records
create table "SERVICE_MASTER_saku" (
  NO_ID         bigint not null primary key,
  HON_CODE      bigint,
  HIHOKENNNO    insured_no,
  TANI          bigint,
  URIAGE        bigint,
  KOKUHO_SEIKYU bigint,
  KOUHI_SEIKYU  bigint,
  RIYOU_SEIKYU  bigint,
  ZEI           bigint,
  SEIKYU        bigint,
  RIEKI         bigint,
  SAKU_DAY      date,  -- day of deletion
  SYAIN_CODE    bigint
);

-- Lines of the claim records
create table SERVICE_TEIKYOU (
  NO_ID                 bigint not null primary key using descending index SERVICE_TEIKYOU_KEY,
  D_N                   bigint,
  HON_CODE              bigint,
  SYISETU_CODE          bigint,
  MUKOU_F               bigint,         -- 1 valid
  M_NEN                 bigint,         -- claim month
  M_TUKI                bigint,
  NEN                   bigint,
  TUKI                  bigint,
  HINMEI                product_name,
  KATASIKI              product_name,
  SYOHIN_CODE           bigint,
  SERVISE_CODE          product_code,
  SERVICE_NAME          varchar(60),
  TAISU_CODE            product_code,   -- product's TAIS code
  M_SURIXYOU            bigint,
  TANI2                 bigint,
  RIYOUSA_SEIKYU        bigint,
  HIYOU_F               bigint,         -- 1 insurance, 2 pending, 3 self-pay
  SEIKATUHOGO_F         bigint,         -- 1 none, 2 both, 3 public only
  RENTARU_KIKAN_F       bigint,         -- 1 full, 2 half, 3 none
  RENTARU_DAY           bigint,         -- rental days
  KEIZOKUKUBUN          varchar(40),    -- 追加 終了 休止 再開 開始
  DAY2                  varchar(40),
  HIKIAGE_DAY           date,
  HIKIAGE_TIME          varchar(20),
  RENTARU_SYURIXYOU_DAY date,
  HIKIAGE_F             bigint,
  SUBINDEX              bigint,
  M_KINGAKU             bigint,         -- sales
  M_TANKA               bigint,
  M_GENKA               bigint,
  M_RIEKI               bigint,
  M_ZEIGAKU             bigint,
  M_SEIKYU              bigint,
  M_SIIREGAKU           bigint,
  STANI                 bigint,
  KOKUHO_SEIKYU         bigint,
  KOUHI_SEIKYU          bigint,
  SOTO_ZEI              bigint,
  UTI_ZEI               bigint,
  SOTO_URIAGE           bigint,
  UTI_URIAGE            bigint,
  HIKAZEI_URIAGE        bigint,
  ZEI_F                 bigint,
  ZEIRITU               numeric(18,4),
  ZEIKUBUN              varchar(40),
  AKA_KURO_F            bigint,         -- 3 cancelling, 2 replacing line
  KOKUHO_SEIKYU_F       bigint,         -- 1 claimed, 2 withdrawn
  FIRST_DAY             date,           -- service month
  RIYOU_SEIKYU_DAY      date,
  KAIGONINTEI_DAY1      date,
  KAIGONINTEI_DAY2      date,
  KAIGONINTEI           varchar(40),
  KAIGONINTEI_KIKAN_END date,           -- certification end
  HOKEN2                varchar(60),    -- insurer and user
  SYURUI                bigint,         -- 17, 67 or 1 by service kind
  FB_CHEK_F             bigint,         -- check results
  FB_N_F                bigint,
  FB_MESSAGE            varchar(40),    -- check messages
  FB_N_MESS             varchar(40),
  JIGYOSHANO            varchar(40),    -- the office then
  SYSETU_YUBIN          postal,
  SYSETU_ADRESS         address,
  SYSETU_TATEMONO       address,
  SISETU_NAME           party_name,
  KEA_KODE              bigint,
  KEA_NAME              party_name,
  DEN_NO                bigint,         -- source voucher and line
  SUBNO_ID              bigint,
  HOKENNO               insurer_no,
  HIHOKENNNO            insured_no,
  HIYOU                 varchar(40),
  SEIKATUHOGO           varchar(40),
  RENTARU_KAISIDAY      date,
  NOUHIN_DAY            date,
  NYUIN_DAY             date,
  TAIIN_DAY             date,
  HANTUKI_DAY           date,
  HIWARI_F              bigint,         -- 2 charged by the day
  HIWARI_DAY            date,
  KIXYUSI_DAY           date,
  NYURIXYOKU_DAY        date,
  STOP                  varchar(40),    -- 休止 or 再開
  "END"                 varchar(40),
  STOP_F                bigint,
  END_F                 bigint,
  NOUHIN_F              bigint,
  MITUMORI_F            bigint,
  NOHIN_TIME            varchar(20),
  NAME                  party_name,
  ADDRESS               address,
  TEL                   phone,
  SYAIN                 staff_name,
  SYAINCODE             bigint,
  RENTARU_KIKAN         varchar(40),
  MEKER                 product_name,
  SIIRESAKI_NAME        party_name,
  MAKERCODE             product_code,
  SIIRESAKI_CODE        bigint,
  YOBOU_F               bigint,
  RIEKI_RITU            bigint,         -- profit percent
  KOUMOKU               varchar(60),    -- item
  H_F                   bigint,
  TUIKA_F               bigint,         -- 2 added line
  HENKOU_F              bigint,         -- 3 zeroed no-charge line
  TEISEI_DAY            date,           -- of a line that belongs to no record: it takes back what a person had corrected on this month's bill
  TEISEI_NO             bigint,         -- and which of its corrections; none is the first
  KOBETU_KIKAN_F        bigint,         -- as in DEN_SUB
  SYURIXYOU_KIKAN_F     bigint,
  KOUKAN_F              bigint,
  KOUKAN_DAY            date
);

-- Claims made
create table SEIKYU_DATA (
  NO_ID                bigint not null primary key using descending index SEIKYU_DATA_KEY,
  D_N                  bigint,       -- SERVICE_MASTER.NO_ID
  HON_CODE             bigint,
  NEN                  bigint,
  TUKI                 bigint,
  NAME                 party_name,
  HIHOKENNNO           insured_no,
  HOKENO               insurer_no,
  M_NEN                bigint,       -- claim month
  M_TUKI               bigint,
  TANI2                bigint,
  SERVICE_DAY          bigint,
  KOKUHO_SEIKYU        bigint,
  KOUHI_SEIKYU         bigint,
  RIYOUSA_SEIKYU       bigint,
  SEIKATUHOGO_F        bigint,
  SYAIN                staff_name,
  SYAIN_CODE           bigint,
  NYUKIN_F             bigint,       -- 1 open, 2 paid
  KOKU_NYUKIN          bigint,       -- received so far
  KOUHI_NYUKIN         bigint,
  KOKUHO_ZAN           bigint,
  KOUHI_ZAN            bigint,
  KOKUKOUHI_ZAN        bigint,
  KOKUKOUNYUKIN_GOUKEI bigint,
  KOKUKOUHI_SEIKYU     bigint,
  SYUKIN_DAY           date,         -- collection date
  KN_NEN               bigint,       -- month after claim month
  KN_TUKI              bigint,
  SAISEI               varchar(40),  -- 再請求 or 減額
  SISETU_NAME          party_name,
  ADDRESS              address,
  TEL                  phone,
  TATEMONO             address,
  KEA_NAME             party_name,
  SYISETU_CODE         bigint,
  KEA_CODE             bigint,
  J_DAY                date,         -- first day of claim month
  M_DAY                date,         -- creation day
  HIYOU_F              bigint,
  GOUKEI_SEIKYU        bigint,       -- whole claim yen
  FIRST_DAY            date,         -- first day of service month
  URIAGE_DAY           date,
  HOKEN2               varchar(60),  -- insurer and user
  RIYOUSYA_NYUKIN_F    bigint,       -- 1 user payment open
  SIHARAI_F            bigint,
  H_TANI               bigint,       -- units decided against the claim
  H_NAIYOU             varchar(80)
);

-- Claims held back
create table HORIXYU_RIST (
  HON_CODE      bigint,
  NAME          party_name,
  FB_F          bigint,
  FB_MESSAGE    varchar(80),  -- hold reason
  NEN           bigint,       -- held service month
  TUKI          bigint,
  H_DAY         date,         -- hold made or renewed
  HORIXYU_KIKAN bigint,
  SEIKYU_F      bigint,       -- null while hold open
  KIGEN_NEN     bigint,       -- deadline month
  KIGEN_TUKI    bigint,
  KIGEN_DAY     date,         -- first day of deadline month
  D_N           bigint        -- SERVICE_MASTER.NO_ID
);

-- Days of rental in a month
create table HON_RENTARU_DAY (
  HON_CODE  bigint not null,
  FIRST_DAY date not null,
  NIXTUSUU  bigint,  -- rental service days of month
  TE_NISUU  bigint default 0,  -- the days that the office has typed, less those that were counted
  primary key (HON_CODE, FIRST_DAY)
);

-- Booked sales, profit and tax of all kinds of business
create table RENTARU_URIAGE (
  NO_ID          bigint not null primary key using descending index RENTARU_URIAGE_KEY,
  HON_CODE       bigint,
  FIRSTDAY       date,    -- day of booking
  SISETU_CODE    bigint,
  KEA_CODE       bigint,
  DEN_NO         bigint,  -- source
  NAME           party_name,
  HIHOKENNNO     insured_no,
  HOKENNO        insurer_no,
  SISETU_NAME    party_name,
  NEN            bigint,  -- service month
  TUKI           bigint,
  KENMEI_F       bigint,  -- 1 rental, 2 sale, 3 renovation, 10 write-off
  AKA_KURO_F     bigint,  -- 1 ordinary, 2 black, 3 red, 10 deletion
  M_SEIKYU       bigint,  -- billed with tax
  M_URIAGE       bigint,  -- sales net of tax
  M_ZEIGOUKEI    bigint,  -- tax
  KOKUHO_SEIKYU  bigint,  -- claim split
  KOUHI_SEIKYU   bigint,
  RIYOUSA_SEIKYU bigint,
  SYAIN          staff_name,
  M_RIEKI        bigint,
  SON_SEIKYU     bigint,  -- written-off amount, negative
  SYAIN_CODE     bigint,
  KEA_NAME       party_name,
  M_NEN          bigint,  -- claim month
  M_TUKI         bigint,
  M_SIIRE        bigint,
  UTIZEI         bigint,  -- tax by class
  SOTOZEI        bigint,
  UTI_URIAGE     bigint,  -- sales by class
  SOTO_URIAGE    bigint,
  HIKAZEI_URIAGE bigint,
  YOUHIN_SEIKYU  bigint,  -- billed, sale or renovation row
  BIKOU          varchar(40)
);

-- What corrections changed in them
create table RENTARU_SAGAKU (
  NO_ID            bigint not null primary key,
  NAME             party_name,
  HIHOKENNNO       insured_no,
  CODE             bigint,  -- HON_CODE
  HENKOUMAE_URIAGE bigint,  -- before, after, difference
  HENKOUGO_URIAGE  bigint,
  HENKOUMAE_RIEKI  bigint,
  HENKOUGO_RIEKI   bigint,
  URIAGE_SAGAKU    bigint,
  RIEKI_SAGAKU     bigint,
  SYAIN            staff_name,
  SYAIN_CODE       bigint,
  RIYUU            varchar(80),
  NYURIXYOKU_DAY   date,
  CT_F             bigint,  -- 2 red, 3 black, 12 temporary, 14 rental or re-claim
  DEN_SYURUI_F     bigint,  -- 4 red, 5 black, 6 temporary, 7 re-claim
  DEN_NO           bigint,  -- SERVICE_MASTER.NO_ID
  URIAGE_F         bigint
);

-- Users' bills. What has been paid on them is computed: see the monthly claim's step.
create table RIYOU_SEIKYUWORK (
  HON_CODE         bigint not null,
  M_NEN            bigint not null,  -- claim month
  M_TUKI           bigint not null,
  FIRST_DAY        date,             -- first day of month before
  NAME             party_name,
  SNAME            party_name,
  HIHOKENNNO       insured_no,
  SIHARAI_F        bigint,           -- 1 collected in cash, 2 transfer or debit
  SYUKIN_DAY1      date,             -- collection or debit day
  ZAN_GAKU         bigint,           -- ZEN_ZAN + SEIKYU_GOUKEI - NYUKIN_GOUKEI
  ZEN_ZAN          bigint,
  SEIKYU_GOUKEI    bigint,
  SYAIN            staff_name,
  SYAIN_CODE       bigint,
  SYUBIN           postal,
  SADRESS          address,
  STATEMONO        address,
  ADRESS           address,
  SIHARAI          varchar(40),
  NYUKIN_GOUKEI    bigint,
  TEISEI_F         bigint,           -- 2 corrected
  HON_ZANDAKA      bigint,
  M_NYUKINGOUKEI   bigint computed by (0),  -- these are reckoned by objects/RIYOU_SEIKYUWORK.sql
  M_SEIKYUZAN      bigint computed by (0),
  NYUKIN_F         bigint computed by (0),
  M_TYOUSEI        bigint computed by (0),
  TOU_SEIKYU       bigint computed by (0),
  GOUKEI_TIXYOUSEI bigint computed by (0),
  HIKIOTOSI_GAKU   bigint,           -- what the bank was asked for; empty until the request is printed
  HIKIOTOSI_SAKI   varchar(240),     -- on which day, from which account
  primary key (HON_CODE, M_NEN, M_TUKI)
);

-- Their corrections, each for a reason of its own
create table RIYOU_SEIKYU_TEISEI (
  HON_CODE          bigint not null,
  FIRST_DAY         date not null,
  NAME              party_name,
  ZEN_ZAN           bigint,
  SEIKYU_GOUKEI     bigint,
  NYUKIN_GOUKEI     bigint,
  ZAN_GAKU          bigint,  -- corrected amount to bill
  MOTO_ZAN_GAKU     bigint,  -- what it was before
  TEISEI_SYAIN_CODE bigint,
  TEISEI_SYAIN      staff_name,
  TEISEI_RIYU       varchar(200),
  NYURIXYOKU_DAY    date,
  TEISEI_NO         bigint default 1 not null,
  primary key (HON_CODE, FIRST_DAY, TEISEI_NO)
);

-- What was agreed for a rental in a month in which its user seemed to be away from the first day to the last. Such a month
-- has no record, until he is known to have been at home.
create table KYUSI_TEIKYOU (
  SUBNO_ID        bigint not null,
  FIRST_DAY       date not null,
  STANI           bigint,
  M_TANKA         bigint,
  M_GENKA         bigint,
  M_SURIXYOU      bigint,
  KOBETU_KIKAN_F  bigint,
  constraint KYUSI_TEIKYOU_KEY primary key (SUBNO_ID, FIRST_DAY)
);
