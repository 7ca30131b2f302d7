-- Customers: users of care, the offices and the care managers who plan it.

-- Users (利用者), with their insurance, plan, billing addressee and bank account
create table HON_MASTER (
  HON_CODE           bigint not null primary key,  -- user code from CODEWORK
  SHON_CODE          bigint,                       -- billing addressee code
  NAME               party_name,                   -- user name
  FURIGANA           reading,                      -- reading
  RANKU              varchar(20),                  -- rank text
  RANKU_CODE         bigint,
  SEIBETU_F          bigint,                       -- SEIBETU_T; 1, 2
  BIRTHDAY           date,
  AGE                bigint,                       -- stored as last computed
  SYAINCODE          bigint,                       -- staff in charge
  SYAIN              staff_name,                   -- staff name
  TOUROKU_DAY        date,                         -- registration
  NYURIXYOKU_DAY     date,                         -- last entry or change
  MEMO               varchar(160),
  BI_CODE1           bigint,                       -- BIKOU_T
  BI_CODE2           bigint,                       -- BIKOU_T
  SAKUJIXYO_F        bigint default 1,             -- 1 active 2 deleted
  SAKUJIXYO_DAY      date,
  YUBIN              postal,                       -- postal code with hyphen
  ADDRESS            address,
  TATEMONO           address,                      -- building
  TEL                phone,
  FAX                phone,
  KEITAITEL          phone,                        -- mobile
  NAME_SOU           party_name,                   -- consultant
  FURIGANA_SOU       reading,
  KANNKEI            varchar(20),                  -- consultant's relation
  TEL_SOU            phone,
  KITAI_SOU          phone,
  YUBIN_SOU          postal,
  ADRESS_SOU         address,
  MEMO_SOU           varchar(160),
  KAIJIXYOSIXYA      varchar(20),                  -- carer name
  KAIJIYO_KANKEI     varchar(40),                  -- carer's relation
  KAIJIXYO_BIRTH     date,
  KAIJIXYO_AGE       bigint,
  KAIJIXYONENNREI    varchar(20),                  -- carer age as text; printed
  BIRTHDAYKAIJIXYO   varchar(20),
  MEMO_KAIJIXYO      varchar(20),
  HOSPITAL           varchar(120),
  MEMO_HOSPITAL      varchar(120),
  DOCTOR1            varchar(60),
  TEL_DOC            phone,
  DOCTOR2            varchar(20),
  TEL_DOC2           phone,
  SIXYOYUU           varchar(20),                  -- ownership
  TATE               varchar(40),                  -- building kind
  KOUZOU             varchar(20),                  -- structure
  MERKER             varchar(80),                  -- house maker, read-only
  TYUSIXYAJIXYOU     varchar(40),                  -- parking
  EREBETER           varchar(40),                  -- elevator
  MEMO_TATEMONO      varchar(20),
  SINTAIJIXYOUKIXYOU varchar(20),                  -- physical condition 1
  SINTAIJIXYOKIYU2   varchar(20),                  -- physical condition 2
  SINTAIJIXYOKIYO3   varchar(20),                  -- physical condition 3
  SINTAI             varchar(20),                  -- disability grade
  TOUKIXYU           varchar(40),                  -- grade
  KASI               varchar(20),                  -- lower limbs
  JIXYOUSI           varchar(20),                  -- upper limbs
  JIRITU             varchar(20),                  -- independence
  SINTIXYOU          bigint,                       -- height cm
  TAIJIXYU           bigint,                       -- weight kg
  ISUTAKASA          varchar(20),                  -- chair height
  TUETAKASA          varchar(20),                  -- cane height
  OKUNAIIDOU         varchar(20),
  YAGAIIDOU          varchar(20),
  OKUNAIIDOU2        varchar(20),
  YAGAIIDOU2         varchar(20),
  HAISETUHIRUU       varchar(20),
  HAISETUHIRUKEITAI  varchar(20),
  HAISETUHIRUKAISUU  varchar(20),
  HAISETUYORU        varchar(20),
  HAISETUYORUKEITAI  varchar(20),
  HAISETUYORUKAISUU  varchar(20),
  HAISETUKANNKAKU    varchar(20),
  TOKOZURE           varchar(20),
  NIXYUUYOKU         varchar(20),
  KISIYO             varchar(20),
  SIXYUUSINN         varchar(20),
  KOUI               varchar(20),
  SIXYOKUJI          varchar(20),
  RIYOU              varchar(20),                  -- grooming
  SUIJI              varchar(20),
  KIOKU              varchar(20),
  TIXYUUI            varchar(20),
  ISISOTUU           varchar(20),
  SIKAKU             varchar(20),
  TIXYOUKAKU         varchar(20),
  SEIKAKU            varchar(20),
  SIXYUMI            varchar(120),                 -- hobbies
  MEMO_HAIRIXYO      varchar(20),                  -- note
  MEMO_SINJIXYOU     varchar(20),
  KANSEN_F           bigint,                       -- ARINASI_T
  KANSENSYOU         varchar(40),
  HELPERKAISUU       bigint,
  NIXYUYOKUKAISUU    bigint,                       -- times a month
  DAYSERVICEKAISUU   bigint,                       -- times a month
  HOUMONKANNGOSUU    bigint,                       -- times a month
  SINSATU            bigint,                       -- times a month
  HELPERHIYOU        varchar(40),
  NIYUYOKUHIYOU      varchar(40),
  DAYSERVISEHIYOU    varchar(40),
  HOUKANHIYOU        varchar(40),
  MEMO_SABISE        varchar(120),
  HOKENNO            insurer_no,                   -- HOKEN_T
  HOKENSYA           insurer_name,
  HOKENSYAKUBUN      varchar(40),
  HIHOKENNNO         insured_no,                   -- insured number
  KEIYAKUHOKENN      varchar(40),
  NINTEI_F           varchar(8),                   -- NINTEI_T
  KAIGONINTEI        varchar(40),                  -- care level text
  NIN_SINSEI_F       bigint,                       -- SINSEI_T; 1 certified 2 pending
  KAIGONINTEI_DAY1   date,                         -- certification first day
  KAIGONINTEI_DAY2   date,                         -- certification last day
  NINTEI_NEN         bigint,
  NINTEI_TUKI        bigint,
  YUUKOUDAY          date,
  GENDO_TANI         bigint,                       -- monthly unit limit
  KEIKAKU_TANI       bigint,                       -- care plan units
  KEAPLAN_SAKUSEI_F  bigint,                       -- KEA_PLAN_T
  HIYOU_F            bigint,                       -- 1 insurance 2 applied 3 self-pay
  HOKEN_RITU         bigint,                       -- percent, 90 or 0
  YOBOU_F            bigint,                       -- 1, 2, 3 kind of rental
  YOBOU              varchar(40),
  SEIKATUHOGO_F      bigint,                       -- 1 none 2 both 3 public only
  KOUHI_RITU1        bigint,                       -- percent
  KOUHI_RITU2        bigint,                       -- percent
  FUTANSYA_NO        varchar(40),
  JIXYUKIXYUUSYA_NO  varchar(40),
  SYISETU_CODE       bigint,                       -- office, SISETU_T
  SISETU_NAME        party_name,                   -- care-support office name
  JIGYOSHANO         varchar(40),                  -- provider number
  KEA_KODE           bigint,                       -- care manager, KEAMANETABLE
  KEA_NAME           party_name,                   -- care manager
  SNAME              party_name,                   -- billing addressee
  SYUBIN             postal,                       -- billing addressee
  SADDRESS           address,                      -- billing addressee
  STATEMONO          address,                      -- billing addressee
  STEL               phone,                        -- billing addressee
  S_KEITI            phone,                        -- mobile
  S_KANKEI           varchar(40),                  -- relation
  S_TEL              phone,
  SMEMO              varchar(400),                 -- payment note
  SIHARA_F           bigint,                       -- SIHARAI_T
  SYHARAIHOUHOU      varchar(60),                  -- payment method text
  SYUKIN             varchar(40),                  -- collection day text
  SYUKIN_DAY_F       bigint,                       -- SYUKIN_DAY_T
  TUDOTEIKI_F        bigint,                       -- billing mode
  TUDO_TEKI          varchar(20),                  -- billing kind text
  SIME_DAY           varchar(8),                   -- customer closing day
  KAISYU_DAY         varchar(8),                   -- customer collection day
  KIGEN              bigint,
  BANK_CODE          bank_code,                    -- BANK_T
  GINKOU_MEI         bank_name,                    -- bank account
  BANK_SITENCODE     bank_code,                    -- bank account
  GINKOU_SYUTENMEI   bank_name,                    -- bank account
  GINKOU_YOKINSYURUI account_kind,                 -- 普通/当座
  GINKOU_KOUZANO     account_no,                   -- bank account
  KOZA_NAME          account_holder,               -- bank account
  SEIKYU_ZAN         bigint,                       -- yen, kept by receivables
  NYUKIN_ZAN         bigint,                       -- yen, kept by receivables
  REN_F              bigint,                       -- 2 renting 1 ended
  STOP_F             bigint,                       -- 0 none 1 suspended 2 resumed
  RENTARU_KAISI_DAY  date,                         -- first rental start
  RENTARU_END_DAY    date,
  SYURIYOU_CODE      bigint,                       -- end reason
  SYURIYORIYU        varchar(80),                  -- end reason
  RENTARU_KIYUSI_DAY date,                         -- suspension
  RENTARU_SAIKAI_DAY date,                         -- resumption
  KIXYUSI_CODE       bigint,                       -- suspension reason code
  KIXYUSI_RIYU       varchar(80),                  -- suspension reason
  RENTARU_END        varchar(40),
  RENTARU_END_F      bigint,
  GAIHAKU_DAY        bigint,                       -- days away
  TENKEN_YOTEIDAY    date,                         -- next inspection
  HOUMON_DAY         date,                         -- latest visit
  HOKEN2             varchar(60)
);

-- Care-support offices (居宅介護支援事業所)
create table SISETU_T (
  SYSETU_CODE          bigint not null primary key,  -- office code from CODEWORK
  SYSSETU_NME          party_name,                   -- office name
  FRIGANA              reading,                      -- reading
  JIGYOSHANO           varchar(40),                  -- provider number
  RANK                 varchar(20),                  -- A to E
  YUUBIN               postal,
  JUUSHO               address,                      -- address
  SHISETUTATEMONO      address,                      -- building
  TEL                  phone,
  FAX                  phone,
  EMAIL                varchar(100),
  SERVICEARINASI       varchar(120),
  KIBO                 varchar(100),
  KYUGOUJYOUHOU        varchar(400),
  YOKUALUSODAN         varchar(400),
  JYUYONOTAKAISHYOUHIN varchar(400),
  KEAPLAN              varchar(40),                  -- care-plan count
  RENTALYOSOKU         varchar(400),
  JYUTAKUYOSOKU        varchar(400),
  YOUHINYOSOKU         varchar(120),
  SOUJYUYOSOKUKINGAKU  bigint,                       -- yen per month
  SOUJYUYOSOKUKEN      varchar(40),
  SYAIN                staff_name,                   -- staff in charge
  SYAINCODE            bigint,
  KEANINZU             bigint,                       -- recounted care managers
  HONNINZU             bigint,                       -- recounted active users
  TOUROKU_DAY          date,
  NYURIXYOLU_DAY       date,                         -- entry date
  HOUMON_DAY           date,                         -- latest visit
  SAKUJIXYO_F          bigint,                       -- 1 active 2 deleted
  SAKUJIXYO_DAY        date
);

-- Care managers (ケアマネジャー)
create table KEAMANETABLE (
  KEAMANECODE    bigint not null primary key,
  KEAMANENAME    party_name,    -- 退社 after retirement
  KEAFURIGANA    reading,       -- reading
  KMANERANK      varchar(20),   -- A to E
  SYSETU_CODE    bigint,        -- SISETU_T
  SYSETUNAME     party_name,    -- copied office name
  SHISETUTEL     phone,         -- copied office phone
  KEITAITEL      phone,
  EMAIL          varchar(100),
  YAKUSHOKU      varchar(100),  -- job title
  TOKUTYOU       varchar(400),
  SONOTA         varchar(600),
  SYAIN          staff_name,    -- staff in charge
  SYAINCODE      bigint,
  NENGA          bigint,        -- 1 new-year card else 0
  OSEIBO         bigint,        -- 1 year-end gift else 0
  HONSU          bigint,        -- recounted users
  TAISYA_F       bigint,        -- 1 active 2 retired
  TOUROKU_DAY    date,
  NYURIXYOKU_DAY date,
  HOUMON_DAY     date           -- latest visit
);
