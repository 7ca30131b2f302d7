-- Work tables. Each workstation sees only its own rows, until it closes.

create global temporary table ADRESINSATUWORK (
  CODE     bigint not null primary key,
  NAME     party_name,  -- addressee; office name for care managers
  KEA_NAME party_name,
  YUBIN    postal,
  ADRESS   address,
  TATEMONO address,
  SYAIN    staff_name
) on commit preserve rows;

create global temporary table KIGEN_WORK (
  HON_CODE bigint  -- certification expired
) on commit preserve rows;

create global temporary table MIKOMI_WORK1 (
  SYAIN_CODE bigint,
  SYAIN      staff_name,
  KEN1       bigint,  -- counts, month by month
  KEN2       bigint,
  KEN3       bigint,
  KEN4       bigint,
  KEN5       bigint,
  KEN6       bigint,
  KEN7       bigint,
  KEN8       bigint,
  KEN9       bigint,
  KEN10      bigint,
  KEN11      bigint,
  KEN12      bigint,
  GAKU1      bigint,  -- amounts, month by month
  GAKU2      bigint,
  GAKU3      bigint,
  GAKU4      bigint,
  GAKU5      bigint,
  GAKU6      bigint,
  GAKU7      bigint,
  GAKU8      bigint,
  GAKU9      bigint,
  GAKU10     bigint,
  GAKU11     bigint,
  GAKU12     bigint
) on commit preserve rows;

create global temporary table SERVICEWORK (
  HON_CODE bigint,
  URIAGE   bigint,
  RIEKI    bigint,
  NEN      bigint,
  TUKI     bigint
) on commit preserve rows;

create global temporary table SINSEI_FUBI (
  HON_CODE bigint  -- applications pending
) on commit preserve rows;

create global temporary table TANI_WORK (
  HON_CODE     bigint,
  TANI         bigint,
  KEIKAKU_TANI bigint  -- the limit
) on commit preserve rows;

create global temporary table TMP_HOKEN_KAKUNIN (
  HOKENNO insurer_no,
  NEN     bigint,  -- service month
  TUKI    bigint
) on commit preserve rows;

create global temporary table TMP_NYUKIN (
  HON_CODE      bigint not null primary key,
  NYUKIN        bigint,
  NEBIKI        bigint,
  SOUSAI        bigint,
  NYUKIN_GOUKEI bigint,
  YOU_NYUKIN    bigint,
  RIYOU_NYUKIN  bigint,
  KOKU_NYUKIN   bigint,
  KOU_NYUKIN    bigint,
  CRE_URIKAKE   bigint  -- paid by card
) on commit preserve rows;

create global temporary table TMP_RENTARU_TENKEN (
  NO_ID          bigint,
  HON_CODE       bigint,
  NAME           party_name,
  HIHOKENNNO     insured_no,
  SISETU_CODE    bigint,
  SISETU_NAME    party_name,
  KEA_CODE       bigint,
  KEA_NAME       party_name,
  KOUDOU_CODE    bigint,  -- 38 first check, 7 six-month
  KOUDOU_NAIYOU  varchar(500),
  NYURIXYOKU_DAY date,    -- inspection day
  SYAIN          staff_name,
  SYAIN_CODE     bigint,
  FIRSTDAY       date,    -- period start
  ENDDAY         date     -- period end
) on commit preserve rows;

create global temporary table TMP_RUIKEI (
  SYAIN_CODE bigint not null,
  KENMEI_F   bigint not null,  -- 1, 2, 3, 10
  RUI_URIAGE bigint,           -- sales, term to date
  RUI_RIEKI  bigint,           -- profit, term to date
  primary key (SYAIN_CODE, KENMEI_F)
) on commit preserve rows;

create global temporary table TMP_RUI_MOKUHIXYOU (
  SYAIN_CODE   bigint not null,
  KENMEI_F     bigint not null,  -- 1, 2, 3
  RUI_URI_MOKU bigint,
  RUI_RI_MOKU  bigint,
  primary key (SYAIN_CODE, KENMEI_F)
) on commit preserve rows;

create global temporary table TMP_TOUGETU (
  SYAIN_CODE bigint not null,
  KENMEI_F   bigint not null,  -- 1, 2, 3, 10
  URIAGE     bigint,           -- sales, month
  RIEKI      bigint,           -- profit, month
  primary key (SYAIN_CODE, KENMEI_F)
) on commit preserve rows;

create global temporary table TMP_URIAGE (
  HON_CODE     bigint not null primary key,
  URIAGE       bigint,
  ZEI          bigint,
  SEIKYU       bigint,
  SOTO_ZEI     bigint,
  UTI_ZEI      bigint,
  YOU_URIAGE   bigint,
  RIYOU_URIAGE bigint,
  KOKU_URIAGE  bigint,
  KOU_URIAGE   bigint,
  SON_URIAGE   bigint  -- write-offs
) on commit preserve rows;

create global temporary table TMP_ZAN (
  HON_CODE   bigint not null primary key,
  URIZAN     bigint,  -- balance carried in
  YOU_ZAN    bigint,
  RIYOU_ZAN  bigint,
  KOKUHO_ZAN bigint,
  KOUHI_ZAN  bigint
) on commit preserve rows;

create global temporary table TMP_ZEN_RUI (
  SYAIN_CODE bigint not null,
  KENMEI_F   bigint not null,  -- 1, 2, 3, 10
  RUI_URIAGE bigint,           -- sales, term last year
  RUI_RIEKI  bigint,           -- profit, term last year
  primary key (SYAIN_CODE, KENMEI_F)
) on commit preserve rows;

create global temporary table TMP_ZEN_TOUGETU (
  SYAIN_CODE bigint not null,
  KENMEI_F   bigint not null,  -- 1, 2, 3, 10
  URIAGE     bigint,           -- sales, same month last year
  RIEKI      bigint,           -- profit, same month last year
  primary key (SYAIN_CODE, KENMEI_F)
) on commit preserve rows;

create global temporary table YOBOU_FUBI (
  HON_CODE bigint  -- prevention to check
) on commit preserve rows;

-- The tax on each amount that a month's rentals cost, while the build writes their purchases
create global temporary table TMP_SIIRE_ZEI (
  M_SIIREGAKU bigint not null,
  ZEI_F       bigint not null,
  ZEIRITU     numeric(18,4) not null,
  M_ZEIGAKU   bigint,
  primary key (M_SIIREGAKU, ZEI_F, ZEIRITU)
) on commit delete rows;
