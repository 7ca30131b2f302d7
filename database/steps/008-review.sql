-- The federation's decisions on the claims (国保連の審査).

-- One row a review month
create table SINSA_ZOUGEN_MASTER (
  NO_ID                 bigint not null primary key,
  M_NEN                 bigint,      -- month of the review
  M_TUKI                bigint,
  TOUROKU_DAY           date,        -- registration day
  TOU_SAYIN             staff_name,  -- who registered it
  TOU_SYAIN_CODE        bigint,
  HENREI_KEN            bigint,      -- returns: count, units
  HENREI_GAKU           bigint,
  ZOUGEN_KEN            bigint,      -- assessed changes: count, units
  ZOUGEN_GAKU           bigint,
  HORIXYU_KEN           bigint,      -- holds: count, units
  HORIXYU_GAKU          bigint,
  HORIXYU_FU_KEN        bigint,      -- hold revivals: count, units
  HORIXYU_FU_GAKU       bigint,
  SEIKYU_SA_KEN         bigint,      -- sums of the four pairs
  SEIKYU_SA_GAKU        bigint,
  KAGOSINSEI_KEN        bigint,      -- over/under: count
  KAGO_SINSEI_GAKU      bigint,
  ZOUGEN_KEXTUTEI_KEN2  bigint,      -- re-review: count
  ZOUGEN_KEXTUTEI_GAKU  bigint,
  HENREI_F              bigint,      -- 1 returns/holds registered
  JT_HENREIGAKU         bigint,      -- registered units
  JT_HORIXYUGAKU        bigint,
  ZOUGEN_F              bigint,      -- 1 unit changes registered
  JT_ZOUGENGAKU         bigint,      -- registered unit changes
  FUXTUKATU_F           bigint,      -- 1 revivals registered
  JT_FUXTUKATU_GAKU     bigint,      -- registered revived units
  ZOUGEN_KEXTUTEI_GAKU2 bigint,      -- registered re-review yen
  KAGO_SINSEI_GAKU2     bigint,      -- registered over/under yen
  S_KAKUNIN_F           bigint,      -- 2 review confirmed
  SINSA_KAKUNIN_F       bigint,      -- 2 breakdown registered
  SIHARAI_KAKUNIN_F     bigint,      -- 2 payment decision confirmed
  SIHARAI_KEXTUTEI_GAKU bigint,
  SINSA_KEXTUEIGAKU     bigint,
  JITU_NYUKINGAKU       bigint,
  KOKU_NYUKIN_DAY       date,
  SIME_SYORI_DAY        date,
  NYUKIN_F              bigint,      -- 2 paid
  NYUKIN_KAKUNIN_F      bigint,
  FIRST_DAY             date,
  ZOUGEN_SAISIN_F       bigint,
  KAGO_KEN              bigint,
  KAGO_GAKU             bigint,
  KAGO_KINGAKU          bigint
);

-- What was returned, held, changed or withdrawn
create table SINSA_ZOUGEN_NAIYOU (
  NO_ID                 bigint not null primary key,
  D_N                   bigint,        -- SERVICE_MASTER.NO_ID
  HON_CODE              bigint,
  NAME                  party_name,
  HIHOKENNNO            insured_no,
  HOKENNO               insurer_no,
  NEN                   bigint,        -- service month
  TUKI                  bigint,
  M_NEN                 bigint,        -- review month (kinds 1-3)
  M_TUKI                bigint,
  SINSA_NEN             bigint,        -- review month (kinds 1-4,7)
  SINSA_TUKI            bigint,
  FU_NEN                bigint,        -- payment month (kinds 4,6,7)
  FU_TUKI               bigint,
  HENREI_F              bigint,        -- 1 return, 2 hold, 3 change, 4 over/under, 6 revival 7re-review, 8 application
  TANI                  bigint,        -- units claimed, decided, difference
  KAKUTEI_TANI          bigint,
  ZOUGEN_TANI           bigint,
  KOKU_SEIKYU           bigint,
  KOU_SEIKYU            bigint,
  KAKU_KOKUHO_SEIKYU    bigint,
  KAKU_KOUHI_SEIKYU     bigint,
  SERVICE_DAY           bigint,
  SEIKATUHOGO_F         bigint,
  NAIYOU                varchar(200),
  BIKOU                 varchar(20),
  SYAIN                 staff_name,
  SYAIN_CODE            bigint,
  TOUROKU_DAY           date,
  TOU_SYAIN             staff_name,    -- who registered it
  TOU_SYAIN_CODE        bigint,
  KAKUNIN_F             bigint,        -- 1 registered, 2 confirmed
  NYUKIN_F              bigint,        -- 1 unpaid, 2 paid
  H_F                   bigint,        -- 1 kinds 1-3; 2 kinds 4,6,7
  AKA_KURO_F            bigint,        -- 1 ordinary
  MNO_ID                bigint,        -- earlier line the decision settles
  NYUKIN_YO_DAY         date,
  NIXYURIXYOKU_DAY      date,
  FUBI_SINTIXYOKU       varchar(60),   -- progress text
  FUBI_GEN_CODE         bigint,        -- cause code of HEN_GENIN_T
  FUBI_GENIN            varchar(40),   -- follow-up
  FUBI_TAIYOU           varchar(40),
  FUBI_SIN_F            bigint,
  HENTOU_YO_DAY         date,
  KOKU_TEI_DAY          date,
  KETU_F                bigint,
  HORIXYU_F             bigint,
  TEI_NAIYOU            varchar(200),  -- correction content, handling
  TEI_TAIOU             varchar(200),
  KAGO_F                bigint,        -- 1 applied, 2 decided
  KAGO_J_CODE           bigint,
  KAGO_JIXYU_CODE       bigint,
  KAGO_KANRIXYOU_F      bigint,        -- 1 open, 2 closed
  KAGO_MOU_JIYU         varchar(40),
  KAGO_MOU_NAIYOU       varchar(40),
  KAGO_TANI             bigint,
  MOUSITATE_JIKOU       varchar(40),
  KEXTUTEI_TANI         bigint,        -- decided, adjusting, first decided units
  TIXYOUSEI_TANI        bigint,
  SYOKI_SINSA_TANI      bigint,
  HOKENSYA_SIHARAI_GAKU bigint         -- insurer payment yen
);

-- The cases that are still open: confirmed returns, holds and unit changes that are not paid, over/under applications,
-- and the decisions on wrong claims, also while their re-claim waits for its review.
create view SINSA_MIKETU as
  select * from SINSA_ZOUGEN_NAIYOU
  where NYUKIN_F = 1 and H_F = 1 and KAKUNIN_F = 2
    or HENREI_F = 8 and KAGO_KANRIXYOU_F = 1
    or HENREI_F = 4 and KAGO_KANRIXYOU_F = 1 and KAGO_J_CODE = 2 and (KAKUNIN_F = 2 or AKA_KURO_F = 2);

-- What is expected to be paid
create table SEIKYU_NYUKIN_HOKAN (
  NO_ID              bigint not null primary key,
  SIN_KAGO_F         bigint,       -- 1 claim 2re-review, 3 over/under
  D_N                bigint,       -- SERVICE_MASTER.NO_ID
  HON_CODE           bigint,
  NAME               party_name,
  HIHOKENNO          insured_no,
  HOKENNO            insurer_no,
  HOKENSYA           insurer_name,
  NEN                bigint,       -- service month
  TUKI               bigint,
  NENTUKI            varchar(60),  -- service month display text
  M_NEN              bigint,       -- review month (group 1)
  M_TUKI             bigint,
  FIRST_DAY          date,         -- first day of review month
  NYU_FIRST_DAY      date,         -- first day of payment month
  HENREI_F           bigint,       -- kind of source line
  BIKOU              varchar(40),  -- result class
  TANI               bigint,
  SINSA_TANI         bigint,
  ZOUGEN_TANI        bigint,
  KAKUTEI_TANI       bigint,
  SERVICE_DAY        bigint,       -- count of service days
  KOKUHO_SEIKYU      bigint,
  KOUHI_SEIKYU       bigint,
  HOKENSYA_FUTANGAKU bigint,
  SEIKATUHOGO_F      bigint,
  MNO_ID             bigint,       -- NO_ID in SINSA_ZOUGEN_NAIYOU
  NYUKIN_YOTEI_DAY   date,         -- expected payment day
  SYAIN              staff_name,
  SYAIN_CODE         bigint,
  YOBOU_F            bigint,       -- 1 rental, 2 preventive
  NYURIXYOKU_DAY     date,
  NYUKIN_SYORI_DAY   date          -- payment processed
);

-- The federation's file of returned claims
create table KOKUHO_NYUKIN (
  HOKENNO        insurer_no,
  HOKENSYA       insurer_name,
  HIHOKENNNO     insured_no,
  NAME           party_name,
  NENTUKI        varchar(60),  -- yyyymm
  RIYU           varchar(20),
  NAIYOU         varchar(80),
  BIKOU          varchar(20),
  TANI           bigint,
  M_NEN          bigint,       -- import month
  M_TUKI         bigint,
  "INDEX"        bigint,
  NYURIXYOKU_DAY date,
  NEN            bigint,
  TUKI           bigint
);

-- Its file of changed units
create table KOKUHO_ZOUGENTANI (
  NO_ID           bigint not null primary key,
  HIHOKENNNO      insured_no,
  NAME            party_name,
  RIYUU           varchar(160),
  NAIYOU2         varchar(160),
  MEMTUKI         varchar(40),  -- yyyymm
  ZOU_GENTANITANI bigint,       -- changed units
  RIYUCODE        varchar(20),
  M_NEN           bigint,
  M_TUKI          bigint,
  NEN             bigint,
  TUKI            bigint,
  NYURIXYOLU_DAY  date
);

-- Its file of second reviews
create table KOKUHO_SAITIXYOUSA (
  NO_ID          bigint not null primary key,
  HOKENNO        insurer_no,
  HOKENSYA       insurer_name,
  HIHOKENNNO     insured_no,
  NAME           party_name,
  NENTUKI        varchar(60),  -- yyyymm
  NAIYOU         varchar(160),
  TANI           bigint,       -- adjusting units
  KINGAKU        bigint,
  NYURIXYOKU_DAY date,
  M_NEN          bigint,
  M_TUKI         bigint,
  NEN            bigint,
  TUKI           bigint
);

-- Its payment in sums
create table KOKUHONYUKIN_UTIWAKE (
  NO_ID          bigint not null primary key,
  SYURUI         varchar(40),
  KEN            bigint,
  NIXTUSUU       bigint,
  TANI           bigint,
  KOKUHOKINGAKU  bigint,
  M_NEN          bigint,
  M_TUKI         bigint,
  SYURUI_F       bigint,  -- 1 claimed, 2 over/under, 3 total
  NYURIXYOKU_DAY date
);
