-- Payments and receivables.

-- Payments received
create table "NYUKIN-MASTER" (
  NYUDEN_NO            bigint not null primary key,
  HON_CODE             bigint,
  DEN_NO               bigint,        -- the voucher or claim that it pays
  KENMEI_F             bigint,        -- 1 rental, 2 sale, 3 renovation
  SHON_CODE            bigint,        -- 1 the federation
  NYUDEN_NO2           bigint,        -- the payment by card that it settles
  AKA_KURO_MTNYUDEN_NO bigint,        -- the payment that it corrects
  AKA_HENKOUZUMI_F     bigint,        -- 2 corrected by red/black pair
  NAME                 party_name,
  YUBIN                postal,
  ADDRESS              address,
  TATEMONO             address,
  TEL                  phone,
  HIHOKENNNO           insured_no,
  SNAME                party_name,
  SYUBIN               postal,
  SADDRESS             address,
  STATEMONO            address,
  STEL                 phone,
  SYAIN                staff_name,
  SYAINCODE            bigint,
  HOKENNO              insurer_no,
  NYUKIN_DAY2          date,          -- day the money came in
  NYURIXYOKU_DAY       date,          -- entry day
  JIXYUTIXYU_DAY       date,          -- voucher's completion date
  SYUKIN_DAY           date,          -- planned collection dates
  SYUKIN_DAY2          date,
  SYUKIN_DAY3          date,
  M_NEN                bigint,        -- processing month
  M_TUKI               bigint,
  NEN                  bigint,        -- service month
  TUKI                 bigint,
  M_NYUKINGAKU         bigint,
  M_SYUKINNEBIKI       bigint,
  M_SYUKINNSOUSAI      bigint,
  M_NYUKINGOUKEI       bigint,        -- total of the three
  RIYOU_NYUKIN         bigint,        -- total again by business
  YOU_NYUKIN           bigint,
  GM_ZENSEIKIXYUZAN    bigint,        -- balance before, after
  GM_SEIKXYUZAN        bigint,
  GM_SEIKYUGAKU        bigint,        -- billed amount
  GM_NYUKINGAKU        bigint,
  ZEN_SEIKYUZAN        bigint,
  M_SEIKYUZANGAKU      bigint,
  M_CREJIT             bigint,
  NEBIKINAIYOU         varchar(40),   -- discount reason
  TEKIYOU              varchar(160),  -- memo, cross-reference
  KOKUHO_SEIKYU        bigint,        -- insurance side
  KOUHI_SEIKYU         bigint,
  KOKUHO_NYUKIN        bigint,
  KOUHI_NYUKIN         bigint,
  KOKUHO_ZAN           bigint,
  KOUHI_ZAN            bigint,
  KOKU_NEBIKI          bigint,
  KOU_NEBIKI           bigint,
  KOKUHO_F             bigint,        -- 1 user, 2 federation
  AKAKURO_F            bigint,        -- 1 ordinary, 2 red, 3 black, 4 cancelled, 9 reduction
  NYUKINSYURUI_F       bigint,        -- 9 国保値引
  NYUKINSYURUI         varchar(40),
  KNYUKIN              varchar(60),   -- billing category
  CRE_F                bigint,        -- 1 credit, 2 none, 3 from credit company
  FURIKOMI_CODE        bigint,        -- receiving account, 0 none
  FURIKOMISAKI         varchar(100),
  NYUKIN_SYAIN         staff_name,    -- entered by
  NYUKIN_SYAINCODE     bigint,
  SYUKIN_SYAIN         staff_name,    -- collector
  SYUKIN_SYAIN_CODE    bigint,
  RIXYOUSIXYU_NO       varchar(40),   -- receipt number
  NYUKIN_F             bigint,        -- 2 balance remains, 3 settled
  J_F                  bigint,        -- 1 auto, 2 auto re-claim
  SYORI                varchar(40),
  KN_NEN               bigint,
  KN_TUKI              bigint,
  SOKU_NYUKIN_F        bigint,
  KEN                  bigint         -- 1 per batch row
);

-- What card companies owe
create table "CREJIT-MASTER" (
  NYUDEN_NO         bigint not null primary key,  -- the payment by card
  DEN_NO            bigint,
  KENMEI_F          bigint,                       -- 2 sale, 3 renovation
  HON_CODE          bigint,
  NAME              party_name,
  YUBIN             postal,
  ADDRESS           address,
  TATEMONO          address,
  TEL               phone,
  HIHOKENNNO        insured_no,
  SHON_CODE         bigint,
  SNAME             party_name,
  SYUBIN            postal,
  SADDRESS          address,
  STATEMONO         address,
  STEL              phone,
  SYAIN             staff_name,
  SYAINCODE         bigint,
  SYUKIN_DAY        date,
  JIXYUTIXYU_DAY    date,
  NYURIXYOKU_DAY    date,
  M_CREJIT          bigint,
  GM_SEIKYUGAKU     bigint,                       -- owed by the card company
  GM_SEIKXYUZAN     bigint,
  M_NYUKINGOUKEI    bigint,                       -- paid by credit company so far
  NYUKINSYURUI_F    bigint,
  NYUKINSYURUI      varchar(40),                  -- card company
  CRE_F             bigint,
  NYUKIN_F          bigint,                       -- 0 open, 3 fully collected
  GM_NYUKINGAKU     bigint,                       -- filled at collection
  GM_ZENSEIKIXYUZAN bigint,
  M_NYUKINGAKU      bigint,
  M_SYUKINNEBIKI    bigint,
  M_SYUKINNSOUSAI   bigint,
  M_SEIKYUZANGAKU   bigint,
  NEBIKINAIYOU      varchar(40),
  NYUKIN_DAY2       date,                         -- last settlement
  SYUKIN_DAY2       date,
  SYUKIN_DAY3       date,
  NYUKIN_SYAIN      staff_name,
  NYUKIN_SYAINCODE  bigint,
  KNYUKIN           varchar(60),
  KONKAINYUKIN      bigint
);

-- Ledger of sales and renovations
create table MOTODEN_MAIN (
  DEN_NO           bigint,      -- voucher; payment number when BF not 1
  BF               bigint,      -- 1 voucher copy
  DEN_NO2          bigint,      -- voucher number
  BUNRUI           varchar(40),
  JIXYUTIXYU_DAY   date,        -- order received
  NAME             party_name,
  NYUKINSYURUI     varchar(40),
  KENMEI           varchar(40),
  SYAIN            staff_name,
  SNAME            party_name,
  GM_URIAGEGOUKEI  bigint,
  GM_SYOHIZEI      bigint,
  GM_SEIKYUGAKU    bigint,
  M_NYUKINGOUKEI   bigint,
  M_SEIKYUZAN      bigint,
  SHON_CODE        bigint,      -- billing addressee; ledger's lookup column
  SYSETU_CODE      bigint,
  KEAMANECODE      bigint,
  KEAMANENAME      party_name,
  KMANERANK        varchar(20),
  KEITAITEL        phone,
  SYAINCODE        bigint,
  HON_CODE         bigint,
  YUBIN            postal,
  ADDRESS          address,
  TATEMONO         address,
  TEL              phone,
  SYUBIN           postal,
  SADDRESS         address,
  STATEMONO        address,
  STEL             phone,
  SYSSETU_NME      party_name,
  KEAMANE          party_name,
  HIYOU            varchar(40),
  SEIKATUHOGO      varchar(40),
  NYUKIN           varchar(20),
  RENTALKAISI      varchar(20),
  KOKUHI_DAY       date,
  NYURIXYOKU_DAY   date,
  KANRIXYOU_DAY    date,
  NOUHINHAXTUKOU   varchar(20),
  TOXTUKI_MEMO     varchar(100),
  SM_URIAGEGOUKEI  bigint,
  SM_SOURIEKIGAKU  bigint,
  SM_SOUSIIREGAKU  bigint,
  SM_SEIKYUGAKU    bigint,
  KM_URIAGEGOUKEI  bigint,
  KM_SOUSIIREGAKU  bigint,
  KM_SOURIEKIGAKU  bigint,
  KM_SEIKYUGAKU    bigint,
  GM_SOUSIIREGAKU  bigint,
  GM_SOURIEKIGAKU  bigint,
  GM_NEBIKIGAKU    bigint,
  GM_RIEKIRITU     numeric(18,4),
  GM_NEBIKIRITU    numeric(18,4),
  SYHARAIHOUHOU    varchar(60),
  KENMEI_F         bigint,      -- 2 sale, 3 renovation
  DEN_DANKAI       varchar(20),
  TUDO_TEIKI       varchar(20),
  SIME_DAY         varchar(8),  -- day of month as text
  KAISYU_DAY       varchar(8),
  DENDANF          bigint,
  AKA_KURO_F       bigint,
  NYUKINSYURUI_F   bigint,
  NYUKIN_DAY2      date,
  M_SYUKINNEBIKI   bigint,
  M_SYUKINNSOUSAI  bigint,
  M_NYUKINGAKU     bigint,
  NYUKIN_SYAIN     staff_name,
  NYUKIN_SYAINCODE bigint,
  CRE_F            bigint,
  M_CREJIT         bigint,
  NYUDEN_NO        bigint,
  TUDOTEIKI_F      bigint,      -- 1 per occasion, 2 periodic
  NOUHIN_F         bigint
);

-- Expected payments of users
create table KOKU_SYUKINYOTEI (
  NO_ID             bigint not null primary key,
  HON_CODE          bigint,
  HIHOKENNO         insured_no,
  NAME              party_name,
  NYUKIN_YOTEI_GAKU bigint,  -- expected user payment
  SIHARAI_F         bigint,  -- 1 collection, 2 transfer/debit
  KOKUHO_F          bigint,  -- 2 user's part
  SYAIN             staff_name,
  SYAIN_CODE        bigint,
  NEN               bigint,
  TUKI              bigint,
  D_N               bigint,  -- SERVICE_MASTER.NO_ID
  BIKOU             varchar(40),
  SEIKYU_GAKU       bigint,
  NYUKIN_YO_DAY     date,
  NYURIXYOKU_DAY    date,
  NYUKIN_F          bigint,  -- 1 open
  TOU_SEIKYU        bigint,  -- month's new bill
  TEISEI_F          bigint   -- 2 corrected
);

-- Receivables: a user and a month
create table URIKAKE_MASTER (
  NO_ID          bigint not null primary key,
  HON_CODE       bigint,  -- 1 the federation
  HIHOKENNO      insured_no,
  NAME           party_name,
  FIRST_DAY      date,    -- month
  ZEN_ZAN        bigint,
  URIAGE_GOUKEI  bigint,
  CRE_URIKAKE    bigint,
  NYUKIN         bigint,
  NEBIKI         bigint,
  SOUSAI         bigint,
  NYUKIN_GOUKEI  bigint,
  ZAN            bigint,
  SYUSEI_F       bigint,  -- 2 corrected
  ZEN_YOU_ZAN    bigint,
  ZEN_RIYOU_ZAN  bigint,
  ZEN_KOKU_ZAN   bigint,
  ZEN_KOU_ZAN    bigint,
  YOU_URIAGE     bigint,
  RIYOU_URIAGE   bigint,
  KOKU_URIAGE    bigint,
  KOU_URIAGE     bigint,
  YOU_NYUKIN     bigint,
  RIYOU_NYUKIN   bigint,
  KOKU_NYUKIN    bigint,
  KOU_NYUKIN     bigint,
  YOU_ZAN        bigint,
  RIYOU_ZAN      bigint,
  KOKUHO_ZAN     bigint,
  KOUHI_ZAN      bigint,
  SYUSEI_ZAN     bigint,
  SYUSEI_SAYIN   staff_name,
  SYU_SAYIN_CODE bigint
);

-- Balance at the end of a month
create table URIKAKE_DATE (
  HON_CODE       bigint not null,  -- 1 the federation
  FIRSTDAY       date not null,
  ZAN            bigint,           -- balance at month end
  NYURIXYOKU_DAY date,             -- day written
  primary key (HON_CODE, FIRSTDAY)
);

-- Corrected balances
create table URIKAKE_SYUSEI (
  NO_ID              bigint not null primary key,  -- URIKAKE_MASTER.NO_ID
  HON_CODE           bigint,
  NAME               party_name,
  FIRSTDAY           date,                         -- month
  SYAIN              staff_name,
  SYAIN_CODE         bigint,
  SYUSEI_ZAN         bigint,                       -- corrected balance
  SYUSEIRIYU         varchar(80),
  NYURIXYOKU_DAY     date,
  ZEN_YOU_ZAN        bigint,
  ZEN_RIYOU_ZAN      bigint,
  ZEN_KOKU_ZAN       bigint,
  ZEN_KOU_ZAN        bigint,
  ZEN_ZAN            bigint,
  YOU_URIAGE         bigint,
  RIYOU_URIAGE       bigint,
  KOKU_URIAGE        bigint,
  KOU_URIAGE         bigint,
  URIAGE_GOUKEI      bigint,
  YOU_NYUKIN         bigint,
  RIYOU_NYUKIN       bigint,
  KOKU_NYUKIN        bigint,
  KOU_NYUKIN         bigint,
  NYUKIN_GOUKEI      bigint,
  YOU_MOTO_SYUSEI    bigint,
  RIYOU_MOTO_SYUSEI  bigint,
  KOKU_MOTO_SYUSEI   bigint,
  KOU_MOTO_SYUSEI    bigint,
  MOTO_SYUSEI_GOUKEI bigint,
  YOU_SYUSEI         bigint,
  REN_RIYOU_SYUSEI   bigint,
  KOKU_SYUSEI        bigint,
  KOU_SYUSEI         bigint
);

-- Opening balances
create table SYOKI_ZANDAKA (
  HON_CODE             bigint not null primary key,
  NAME                 party_name,
  HIHOKENNNO           insured_no,
  YOUHIN_JIXYUTAKU_ZAN bigint,
  KOKUHO_ZAN           bigint,
  KOUHI_ZAN            bigint,
  RIYOU_ZAN            bigint,
  GOUKEI_ZAN           bigint,
  NIXYURIXYOKUDAY      date
);

-- Write-offs (損金) and their approval
create table SONKIN_MASTER (
  NO_ID              bigint not null primary key,
  SYOUNIN_F          bigint,  -- 1 applied for
  SAKU_F             bigint,  -- 1 in force
  SYOUNIN_DAY        date,
  HON_CODE           bigint,
  NAME               party_name,
  HIHOMENNO          insured_no,
  NEN                bigint,
  TUKI               bigint,
  D_N                bigint,
  RIYOU_SEIKYU       bigint,
  M_URIAGE           bigint,
  RIYUU              varchar(200),
  SYAIN              staff_name,
  SYAIN_CODE         bigint,
  TOU_SYAIN          staff_name,
  TOU_SYAIN_CODE     bigint,
  NYURIXYOKU_DAY     date,
  SYOUNIN_SYAIN      staff_name,
  SYOUNIN_SYAIN_CODE bigint,
  MISYOUNIN_RIYU     varchar(200),
  FIRST_DAY          date,
  M_RIEKI            bigint
);
