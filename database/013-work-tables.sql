-- Work tables. Each workstation sees only its own rows, until it closes.

create global temporary table ADRESINSATUWORK (
  CODE     bigint not null primary key,  -- also
  NAME     party_name,                   -- addressee; office name for care managers
  KEA_NAME party_name,                   -- care manager
  YUBIN    postal,
  ADRESS   address,
  TATEMONO address,
  SYAIN    staff_name
) on commit preserve rows;

create global temporary table KIGEN_WORK (
  HON_CODE bigint   -- certification expired
) on commit preserve rows;

create global temporary table MIKOMI_WORK1 (
  SYAIN_CODE bigint,
  SYAIN      staff_name,
  KEN1       bigint,  -- counts by month bucket
  KEN2       bigint,  -- count, month 2
  KEN3       bigint,  -- count, month 3
  KEN4       bigint,  -- count, month 4
  KEN5       bigint,  -- count, month 5
  KEN6       bigint,  -- count, month 6
  KEN7       bigint,  -- count, month 7
  KEN8       bigint,  -- count, month 8
  KEN9       bigint,  -- count, month 9
  KEN10      bigint,  -- count, month 10
  KEN11      bigint,  -- count, month 11
  KEN12      bigint,  -- count, month 12
  GAKU1      bigint,  -- amounts by month bucket
  GAKU2      bigint,  -- amount, month 2
  GAKU3      bigint,  -- amount, month 3
  GAKU4      bigint,  -- amount, month 4
  GAKU5      bigint,  -- amount, month 5
  GAKU6      bigint,  -- amount, month 6
  GAKU7      bigint,  -- amount, month 7
  GAKU8      bigint,  -- amount, month 8
  GAKU9      bigint,  -- amount, month 9
  GAKU10     bigint,  -- amount, month 10
  GAKU11     bigint,  -- amount, month 11
  GAKU12     bigint   -- amount, month 12
) on commit preserve rows;

create global temporary table SERVICEWORK (
  HON_CODE bigint,  -- monthly sales
  URIAGE   bigint,
  RIEKI    bigint,
  NEN      bigint,
  TUKI     bigint
) on commit preserve rows;

create global temporary table SINSEI_FUBI (
  HON_CODE bigint   -- applications pending
) on commit preserve rows;

create global temporary table TANI_WORK (
  HON_CODE     bigint,  -- one row per user
  TANI         bigint,  -- month's units
  KEIKAKU_TANI bigint   -- planned units
) on commit preserve rows;

create global temporary table TMP_HOKEN_KAKUNIN (
  HOKENNO insurer_no,  -- of procedure HOKENSYA
  NEN     bigint,      -- service month
  TUKI    bigint       -- service month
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
  KOU_NYUKIN    bigint
) on commit preserve rows;

create global temporary table TMP_NYUKOKENSYU (
  NO_ID    bigint,  -- only ever emptied
  DEN_NO   bigint,
  KENMEI_F bigint,
  HEN_F    bigint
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
  KOUDOU_CODE    bigint,  -- 38 first check 7 six-month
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
  RUI_URI_MOKU bigint,           -- sales target, term to date
  RUI_RI_MOKU  bigint,           -- profit target, term to date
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
  SON_URIAGE   bigint   -- write-offs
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
  HON_CODE bigint   -- prevention to check
) on commit preserve rows;
