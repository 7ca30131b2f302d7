-- What the staff plan, do, report and tell each other.

-- Daily reports
create table NIXTUPOU_HEADER (
  NO_ID              bigint not null primary key,
  NYURIXYOKU_DAY     date,         -- report day
  TOUROKU_DAY        date,         -- entry day
  SYAIN              staff_name,
  SYAIN_CODE         bigint,
  KAISI_TIME         time,
  END_TIME           time,
  GOUKEI_FUN         bigint,       -- minutes of work
  GOUKEI_KADOU_FUN   bigint,       -- of them with somebody
  KADOU_RITU         bigint,       -- percent
  RIYOU_FUN          bigint,       -- with users
  JIGIXYOU_FUN       bigint,       -- at offices
  KEA_FUN            bigint,       -- with care managers
  SYANAI_FUN         bigint,       -- in house
  SIIRE_FUN          bigint,       -- with suppliers
  SONOTA_FUN         bigint,       -- other
  KOUDOU_GOUKENSUU   bigint,       -- number of lines
  KOUDOU_SYA_KENSUU  bigint,       -- in-house lines
  KOUDOU_KENSUU      bigint,       -- visits
  HOUMON             bigint,       -- visits, same sum
  MIKOMI_GAKU        bigint,
  GOUKEI_SEIYAKUGAKU bigint,
  KAISI_KIXYORI      bigint,       -- km
  SYURIXYOU_KIXYORI  bigint,
  SOUKOU_KIXYORI     bigint,
  SYATIXYOU_KENIN    varchar(20),  -- president's sign-off
  JIXYOUSI_KENIN     varchar(20),  -- managing director's sign-off
  BUTIXYOU_KENIN     varchar(20),  -- department head's sign-off
  JIXYOUSI_KOMENNTO  varchar(200),
  JIXYOUSI_KOMENNTO2 varchar(200),
  JIXYOUSI_KOMENNTO3 varchar(200),
  RIYOU_KAI          bigint,
  JIGIXYOU_KAI       bigint,
  KEA_KAI            bigint,
  SYANAI_KAI         bigint,
  SIIRE_KAI          bigint,
  SONOTA_KAI         bigint,
  MIKOMI_KEN         bigint,       -- lines with a prospect
  REVISION           bigint default 0 not null
);

-- Their lines
create table NIXTUPOU_MASTER (
  SUB_NO              bigint not null primary key,
  CODE                bigint,  -- target's code
  KOUDOU_CODE         bigint,  -- 7 and 38 are inspections
  NO_ID               bigint,
  KAISI_TIME          time,
  SYURIXYOU_TAIMU     time,
  TAISXYOU_CODE       bigint,  -- NIPOU_HOUMON_T
  KEXTUKA_T           bigint,  -- NIXTUPOU_KEXTUKA_T
  KOUDOU_NAIYOU       varchar(500),
  KEXTUKA_NAIYOU      varchar(500),
  YOTEI_COUDOU_CODE   bigint,
  MIKOMI_NAIYOU       varchar(500),
  BIKOU               varchar(255),
  "TIME"              bigint,  -- duration
  JIKAN               bigint,  -- hours
  FUN                 bigint,  -- minutes
  TENKEN_NO           bigint,  -- inspection record
  SEIYAKU_GAKU        bigint,
  HOUMON_BUNRUI       varchar(40),
  HOUMON_F            bigint,
  MIKOMI_T            bigint,
  YOTEI_NOID          bigint,  -- schedule entry
  NYURIXYOKU_DAY      date,    -- report day
  SYAIN               staff_name,
  NAME                party_name,
  HIHOKENNO           insured_no,
  SUBINDEX            bigint,  -- position from 0
  SYAINCODE           bigint,
  SISETU_CODE         bigint,  -- office of the target
  KOUDOU              varchar(80),
  MIKOMI_KOUMOKU_CODE bigint,
  MIKOMI_GAKU         bigint,
  MIKOMI_NEN          bigint,
  MIKOMI_TUKI         bigint,
  MIKOMI_KIGEN        date,    -- last day of deadline month
  YOTEI               varchar(80),
  YOTEI_DAY           date,
  YOTEI__NAIYOU       varchar(500),
  YOTEI_BUNRUI_F      bigint,
  J_F                 bigint,  -- 1 plan line carried out
  J_NO                bigint,  -- JIXTUSIKEIKAKU_SUB.NO_ID
  DEN_NO              bigint,
  KENMEI_F            bigint,
  RENDAN_F            bigint,  -- link kind of schedule item
  MIKOMI_NOID         bigint,  -- the prospect that it made
  JIKAI_NOID          bigint   -- the schedule item of its next action
);

-- Schedule
create table NIXTUPOU_YOTEI (
  NO_ID             bigint not null primary key,
  YOTEI_COUDOU_CODE bigint,       -- NIXTUPOU_KOUDOU_T.KOUDOU_CODE
  TAISXYOU_CODE     bigint,       -- 1 user, 2 office, 3 care manager
  YOTEI_DAY         date,
  YOTEI_NAIYOU      varchar(500),
  CODE              bigint,       -- target's code
  NAME              party_name,
  HIHOKENNNO        insured_no,
  SYAIN             staff_name,
  SYAIN_CODE        bigint,
  DEN_NO            bigint,
  KENMEI_F          bigint,       -- 1 rental, 2 sale, 3 renovation
  YOTEI             varchar(80),  -- activity
  BUNRUI_F          bigint,       -- YOTEI_BUNRUI
  NYURIXYOKU_DAY    date,
  J_F               bigint,       -- 1 action plan, 2 ordinary
  RENDAN_F          bigint,       -- 1 voucher, 2 current rental, 3 claim
  N_F               bigint,
  TENKEN_NO         bigint,
  TENKEN_F          bigint,
  M_NEN             bigint,
  M_TUKI            bigint,
  J_NO              bigint,       -- JIXTUSIKEIKAKU_SUB.NO_ID
  NIXTUPOU_NO       bigint        -- planning daily report
);

-- Prospects
create table NIXTUPOU_MIKOMI (
  NO_ID               bigint not null primary key,
  TAISYOU_CODE        bigint,  -- 1 user, 2 office, 3 care manager
  CODE                bigint,  -- target's code
  HIHOKENNO           insured_no,
  NAME                party_name,
  MIKOMI_NAIYOU       varchar(500),
  MIKOMI_GAKU         bigint,
  MIKOMI_T            bigint,  -- KENMEI
  MIKOMI_KIGEN        date,    -- last day of deadline month
  MIKOMI_NEN          bigint,  -- deadline year
  MIKOMI_TUKI         bigint,  -- deadline month
  SYAIN               staff_name,
  SYAIN_CODE          bigint,
  MIKOMI_KOUMOKU_CODE bigint,
  NYURIXYOKU_DAY      date,
  NIXTUPOU_NO         bigint,  -- creating daily report
  SAKUJIXYO_F         bigint
);

-- Monthly action plans
create table JIXTUSIKEIKAKU_MAIN (
  J_MNO              bigint not null primary key,
  SYAIN_CODE         bigint,
  SYAIN              staff_name,
  FIRSTDAY           date,
  NEN                bigint,
  TUKI               bigint,
  TOUROKU_DAY        date,    -- last approval request
  GOU_KEN            bigint,  -- number of lines
  MIKOMI_GAKU        bigint,  -- total goal
  GETU_KAISI_HOUKOKU varchar(1600),
  GETU_KAISI_MONDAI  varchar(1600),
  GETU_KAISI_KOMENTO varchar(1600),
  GETU_NAKA_HOUKOKU  varchar(1600),
  GETU_NAKA_MONDAI   varchar(1600),
  GETU_NAKA_KOMENTO  varchar(1600),
  GETU_MATU_HOUKOKU  varchar(1600),
  GETU_MATU_MONDAI   varchar(1600),
  GETU_MATU_KOMENTO  varchar(1600),
  GETUTIXYU_DAY      date,    -- mid-month report saved
  GETUMATU_DAY       date,    -- month-end report saved
  SYOUNIN_F          bigint,  -- 1 draft, 2 requested, 5 review, 6 approved
  SYOUHIN_F2         bigint,  -- mid-month state; same values
  SYOUNIN_F3         bigint,  -- month-end state; same values
  MENTEDAY           date,
  M_KEIKAKU          bigint,
  M_JIXTUSI          bigint,
  M_SEIYAKU          bigint,
  M_KOUDOUSINTIXYOKU bigint,
  M_TAXTUSEI         bigint,
  REVISION           bigint default 0 not null
);

-- Their lines
create table JIXTUSIKEIKAKU_SUB (
  NO_ID             bigint not null primary key,
  SYAIN_CODE        bigint,
  SYAIN             staff_name,
  FIRSTDAY          date,    -- month
  NEN               bigint,
  TUKI              bigint,
  TAISYOU_CODE      bigint,  -- NIPOU_HOUMON_T
  CODE              bigint,  -- target code, 0 without card
  NAME              party_name,
  TEL               phone,
  ADDRESS           address,
  RANKU             varchar(20),
  SAISIN_HOUMON_DAY date,
  KOUDOU_CODE       bigint,
  HOUMON_YODAY      date,    -- planned visit day
  HOUMON_YO_SUU     bigint,  -- planned visits
  MIKOMI_GAKU       bigint,  -- goal amount
  MIKOMI_NAIYOU     varchar(500),
  HOUMON_DAY        date,
  KEXTUKA_CODE      bigint,  -- above 0 acted on
  SEIYAKU_GAKU      bigint,
  NIXTUPOU_NAIYOU   varchar(500),
  HOUMON_SUU        bigint
);

-- Their lines as they stood when a report was handed in
create table JIXTUSIKEIKAKU_SUB_HOZON (
  NO_ID             bigint not null primary key,
  J_NO              bigint,  -- plan line copied
  DAN_F             bigint,  -- 1 month start, 2 mid, 3 end
  SYAIN_CODE        bigint,
  SYAIN             staff_name,
  FIRSTDAY          date,
  NEN               bigint,
  TUKI              bigint,
  TAISYOU_CODE      bigint,
  CODE              bigint,
  NAME              party_name,
  TEL               phone,
  ADDRESS           address,
  RANKU             varchar(20),
  SAISIN_HOUMON_DAY date,
  KOUDOU_CODE       bigint,
  HOUMON_YODAY      date,
  HOUMON_YO_SUU     bigint,
  MIKOMI_GAKU       bigint,
  MIKOMI_NAIYOU     varchar(500),
  HOUMON_DAY        date,
  KEXTUKA_CODE      bigint,
  SEIYAKU_GAKU      bigint,
  NIXTUPOU_NAIYOU   varchar(500),
  HOUMON_SUU        bigint,
  URI_MOKUHIXYOU    bigint,  -- sales target; stages 2 3
  URI_URIAGE        bigint,  -- sales
  URI_KAKUTEI       bigint,  -- sales order backlog
  URI_TA            bigint,  -- coverage percent
  URI_RIMOKU        bigint,  -- profit target
  URI_RIEKI         bigint,  -- profit
  URI_RIKAKUTEI     bigint,  -- profit order backlog
  RI_TA             bigint   -- coverage percent
);

-- Monthly targets of a staff member
create table MOKUHIXYOU_SYAIN (
  SYAIN_CODE      bigint not null,
  FIRSTDAY        date not null,
  GOUKEI_URIAGE   bigint,
  "GOUKEI _RIEKI" bigint,
  NEN             bigint,
  TUKI            bigint,
  RENTARU_URIAGE  bigint,
  RENTARU_RIEKI   bigint,
  YOUHIN_URIAGE   bigint,
  YOUHIN_RIEKI    bigint,
  KOUJI_URIAGE    bigint,
  KOUJI_RIEKI     bigint,
  RIYOU_CARD      bigint,  -- new cards
  JIGIXYOU_CARD   bigint,
  KEA_CARD        bigint,
  primary key (SYAIN_CODE, FIRSTDAY)
);

-- In-house mail
create table MAIL_MASTER (
  M_NO                 bigint not null primary key,
  TAISXYOU_SYAIN_CODE  bigint,       -- recipient
  TAISIXYOU_SYAIN      staff_name,
  SYAIN_CODE           bigint,       -- sender
  SYAIN                staff_name,
  DOKU_F               bigint,       -- 1 unread, 2 read
  SIN                  varchar(20),  -- 新着, 新送
  NYURIXYOKU_DAY       date,         -- sent
  NYURIXYOKU_TIME      time,
  HENTOU_DAY           date,         -- reply due
  KENMEI_F             bigint,       -- MAIL_KENMEIT
  NIXTUPOU_F           bigint,       -- 1 report, 2 voucher, 3 payment, 4 plan
  TAISYOU              bigint,       -- 1 user, 2 office, 3 care manager
  TAI_CODE             bigint,       -- target's code
  TAISYOU_NAME         party_name,
  TAI_HIHOKENNNO       insured_no,
  DEN_KEN              varchar(20),
  DEN_KEN_F            bigint,       -- business kind
  DEN_DAN_F            bigint,       -- stage/category
  NYUKIN_NO            bigint,       -- payment voucher
  NYU_KEN_F            bigint,
  NIXTUPOU_NO          bigint,
  DEN_NO               bigint,
  M_NEN                bigint,
  M_TUKI               bigint,
  JI_SYAIN             staff_name,
  JI_SYAIN_CODE        bigint,
  M_NO2                bigint,       -- reply: answered M_NO
  NAIYOU               varchar(400),
  HB_F                 bigint,       -- 1 all, 2 department, 3 named staff
  BUKON_F              bigint,       -- department
  HEN_F                bigint,       -- 1 new, 2 reply
  JIXTUSINENTUKI       varchar(60),
  TAISYOU_SYAIN_CODE2  bigint,
  TAISIXYOU_SYAIN2     staff_name,
  TAISIXYO_SYAIN_CODE3 bigint,
  TAISXYOU_SYAIN3      staff_name,
  TAISYOU_SYAIN_CODE4  bigint,
  TAISXYOU_SYAIN4      staff_name,
  TAISYOU_SYAIN_CODE5  bigint,
  TAISYOU_SYAIN5       staff_name,
  JIXTUSI_F            varchar(4)
);
