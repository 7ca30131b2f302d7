-- Customers: users of care, the offices and the care managers who plan it.

-- Users (利用者), with their insurance, plan, billing addressee and bank account
create table HON_MASTER (
  HON_CODE           bigint not null primary key,
  SHON_CODE          bigint,
  NAME               party_name,
  FURIGANA           reading,
  RANKU              varchar(20),
  RANKU_CODE         bigint,
  SEIBETU_F          bigint,
  BIRTHDAY           date,
  AGE                bigint,
  SYAINCODE          bigint,            -- in charge
  SYAIN              staff_name,
  TOUROKU_DAY        date,
  NYURIXYOKU_DAY     date,
  MEMO               varchar(160),
  BI_CODE1           bigint,            -- BIKOU_T
  BI_CODE2           bigint,
  SAKUJIXYO_F        bigint default 1,  -- 1 active, 2 deleted
  SAKUJIXYO_DAY      date,
  YUBIN              postal,
  ADDRESS            address,
  TATEMONO           address,
  TEL                phone,
  FAX                phone,
  KEITAITEL          phone,
  NAME_SOU           party_name,        -- 相談者
  FURIGANA_SOU       reading,
  KANNKEI            varchar(20),       -- consultant's relation
  TEL_SOU            phone,
  KITAI_SOU          phone,
  YUBIN_SOU          postal,
  ADRESS_SOU         address,
  MEMO_SOU           varchar(160),
  KAIJIXYOSIXYA      varchar(20),       -- 介助者
  KAIJIYO_KANKEI     varchar(40),
  KAIJIXYO_BIRTH     date,
  KAIJIXYO_AGE       bigint,
  KAIJIXYONENNREI    varchar(20),
  BIRTHDAYKAIJIXYO   varchar(20),
  MEMO_KAIJIXYO      varchar(20),
  HOSPITAL           varchar(120),
  MEMO_HOSPITAL      varchar(120),
  DOCTOR1            varchar(60),
  TEL_DOC            phone,
  DOCTOR2            varchar(20),
  TEL_DOC2           phone,
  SIXYOYUU           varchar(20),       -- 所有
  TATE               varchar(40),       -- building kind
  KOUZOU             varchar(20),       -- 構造
  MERKER             varchar(80),       -- maker of the house
  TYUSIXYAJIXYOU     varchar(40),       -- 駐車場
  EREBETER           varchar(40),       -- elevator
  MEMO_TATEMONO      varchar(20),
  SINTAIJIXYOUKIXYOU varchar(20),       -- condition
  SINTAIJIXYOKIYU2   varchar(20),
  SINTAIJIXYOKIYO3   varchar(20),
  SINTAI             varchar(20),       -- 障害
  TOUKIXYU           varchar(40),       -- 等級
  KASI               varchar(20),       -- 下肢
  JIXYOUSI           varchar(20),       -- 上肢
  JIRITU             varchar(20),       -- 自立度
  SINTIXYOU          bigint,            -- height cm
  TAIJIXYU           bigint,            -- weight kg
  ISUTAKASA          varchar(20),       -- chair height
  TUETAKASA          varchar(20),       -- cane height
  OKUNAIIDOU         varchar(20),       -- 屋内移動
  YAGAIIDOU          varchar(20),       -- 屋外移動
  OKUNAIIDOU2        varchar(20),
  YAGAIIDOU2         varchar(20),
  HAISETUHIRUU       varchar(20),       -- 排泄（昼）: 場所、形態、回数
  HAISETUHIRUKEITAI  varchar(20),
  HAISETUHIRUKAISUU  varchar(20),
  HAISETUYORU        varchar(20),       -- 排泄（夜）
  HAISETUYORUKEITAI  varchar(20),
  HAISETUYORUKAISUU  varchar(20),
  HAISETUKANNKAKU    varchar(20),       -- 排泄間隔
  TOKOZURE           varchar(20),       -- 床ずれ
  NIXYUUYOKU         varchar(20),       -- 入浴
  KISIYO             varchar(20),       -- 起床
  SIXYUUSINN         varchar(20),       -- 就寝
  KOUI               varchar(20),       -- 更衣
  SIXYOKUJI          varchar(20),       -- 食事
  RIYOU              varchar(20),       -- 理容
  SUIJI              varchar(20),       -- 炊事
  KIOKU              varchar(20),       -- 記憶
  TIXYUUI            varchar(20),       -- 注意
  ISISOTUU           varchar(20),       -- 意思疎通
  SIKAKU             varchar(20),       -- 視覚
  TIXYOUKAKU         varchar(20),       -- 聴覚
  SEIKAKU            varchar(20),       -- 性格
  SIXYUMI            varchar(120),      -- 趣味
  MEMO_HAIRIXYO      varchar(20),
  MEMO_SINJIXYOU     varchar(20),
  KANSEN_F           bigint,            -- ARINASI_T
  KANSENSYOU         varchar(40),
  HELPERKAISUU       bigint,
  NIXYUYOKUKAISUU    bigint,            -- times a month
  DAYSERVICEKAISUU   bigint,
  HOUMONKANNGOSUU    bigint,
  SINSATU            bigint,
  HELPERHIYOU        varchar(40),
  NIYUYOKUHIYOU      varchar(40),
  DAYSERVISEHIYOU    varchar(40),
  HOUKANHIYOU        varchar(40),
  MEMO_SABISE        varchar(120),
  HOKENNO            insurer_no,
  HOKENSYA           insurer_name,
  HOKENSYAKUBUN      varchar(40),
  HIHOKENNNO         insured_no,
  KEIYAKUHOKENN      varchar(40),
  NINTEI_F           varchar(8),        -- NINTEI_T
  KAIGONINTEI        varchar(40),
  NIN_SINSEI_F       bigint,            -- 1 certified, 2 pending
  KAIGONINTEI_DAY1   date,              -- certified from
  KAIGONINTEI_DAY2   date,              -- until
  NINTEI_NEN         bigint,
  NINTEI_TUKI        bigint,
  YUUKOUDAY          date,
  GENDO_TANI         bigint,            -- monthly unit limit
  KEIKAKU_TANI       bigint,
  KEAPLAN_SAKUSEI_F  bigint,
  HIYOU_F            bigint,            -- 1 insurance, 2 applied, 3 self-pay
  HOKEN_RITU         bigint,            -- percent, 90 or 0
  YOBOU_F            bigint,            -- 1 care, 2 prevention, 3 self-pay
  YOBOU              varchar(40),
  SEIKATUHOGO_F      bigint,            -- 1 none, 2 both, 3 public only
  KOUHI_RITU1        bigint,            -- percent
  KOUHI_RITU2        bigint,
  FUTANSYA_NO        varchar(40),
  JIXYUKIXYUUSYA_NO  varchar(40),
  SYISETU_CODE       bigint,
  SISETU_NAME        party_name,
  JIGYOSHANO         varchar(40),
  KEA_KODE           bigint,
  KEA_NAME           party_name,
  SNAME              party_name,        -- billing addressee
  SYUBIN             postal,
  SADDRESS           address,
  STATEMONO          address,
  STEL               phone,
  S_KEITI            phone,
  S_KANKEI           varchar(40),
  S_TEL              phone,
  SMEMO              varchar(400),      -- about payments
  SIHARA_F           bigint,            -- SIHARAI_T
  SYHARAIHOUHOU      varchar(60),
  SYUKIN             varchar(40),       -- 1 to 28, 月末
  SYUKIN_DAY_F       bigint,            -- SYUKIN_DAY_T
  TUDOTEIKI_F        bigint,            -- billing mode
  TUDO_TEKI          varchar(20),
  SIME_DAY           varchar(8),
  KAISYU_DAY         varchar(8),
  KIGEN              bigint,
  BANK_CODE          bank_code,
  GINKOU_MEI         bank_name,
  BANK_SITENCODE     bank_code,
  GINKOU_SYUTENMEI   bank_name,
  GINKOU_YOKINSYURUI account_kind,      -- 普通/当座
  GINKOU_KOUZANO     account_no,
  KOZA_NAME          account_holder,
  SEIKYU_ZAN         bigint,
  NYUKIN_ZAN         bigint,
  REN_F              bigint,            -- 2 renting, 1 ended
  STOP_F             bigint,            -- 0 none, 1 suspended, 2 resumed
  RENTARU_KAISI_DAY  date,              -- first rental start
  RENTARU_END_DAY    date,
  SYURIYOU_CODE      bigint,
  SYURIYORIYU        varchar(80),
  RENTARU_KIYUSI_DAY date,              -- suspension
  RENTARU_SAIKAI_DAY date,              -- resumption
  KIXYUSI_CODE       bigint,
  KIXYUSI_RIYU       varchar(80),
  RENTARU_END        varchar(40),
  RENTARU_END_F      bigint,
  GAIHAKU_DAY        bigint,            -- days away
  TENKEN_YOTEIDAY    date,              -- next inspection
  HOUMON_DAY         date,
  HOKEN2             varchar(60)
);

-- Care-support offices (居宅介護支援事業所)
create table SISETU_T (
  SYSETU_CODE          bigint not null primary key,
  SYSSETU_NME          party_name,
  FRIGANA              reading,
  JIGYOSHANO           varchar(40),
  RANK                 varchar(20),  -- A to E
  YUUBIN               postal,
  JUUSHO               address,
  SHISETUTATEMONO      address,
  TEL                  phone,
  FAX                  phone,
  EMAIL                varchar(100),
  SERVICEARINASI       varchar(120),
  KIBO                 varchar(100),
  KYUGOUJYOUHOU        varchar(400),
  YOKUALUSODAN         varchar(400),
  JYUYONOTAKAISHYOUHIN varchar(400),
  KEAPLAN              varchar(40),  -- care plans
  RENTALYOSOKU         varchar(400),
  JYUTAKUYOSOKU        varchar(400),
  YOUHINYOSOKU         varchar(120),
  SOUJYUYOSOKUKINGAKU  bigint,       -- yen a month
  SOUJYUYOSOKUKEN      varchar(40),
  SYAIN                staff_name,   -- in charge
  SYAINCODE            bigint,
  KEANINZU             bigint,       -- care managers
  HONNINZU             bigint,       -- users
  TOUROKU_DAY          date,
  NYURIXYOLU_DAY       date,
  HOUMON_DAY           date,
  SAKUJIXYO_F          bigint,       -- 1 active, 2 deleted
  SAKUJIXYO_DAY        date
);

-- Care managers (ケアマネジャー)
create table KEAMANETABLE (
  KEAMANECODE    bigint not null primary key,
  KEAMANENAME    party_name,    -- 退社 after retirement
  KEAFURIGANA    reading,
  KMANERANK      varchar(20),   -- A to E
  SYSETU_CODE    bigint,
  SYSETUNAME     party_name,
  SHISETUTEL     phone,
  KEITAITEL      phone,
  EMAIL          varchar(100),
  YAKUSHOKU      varchar(100),  -- job title
  TOKUTYOU       varchar(400),
  SONOTA         varchar(600),
  SYAIN          staff_name,    -- in charge
  SYAINCODE      bigint,
  NENGA          bigint,        -- 1 gets a new-year card
  OSEIBO         bigint,        -- 1 gets a year-end gift
  HONSU          bigint,        -- users
  TAISYA_F       bigint,        -- 1 active, 2 retired
  TOUROKU_DAY    date,
  NYURIXYOKU_DAY date,
  HOUMON_DAY     date
);

-- When a user was away from home: each stay. His card and his lines show the last one.
create table HON_KYUSI (
  HON_CODE      bigint not null,
  KYUSI_DAY     date not null,     -- he left
  SAIKAI_DAY    date,              -- he is back
  KIXYUSI_RIYU  varchar(80),
  KIXYUSI_CODE  bigint,
  SUITEI_F      bigint,            -- 1 the return is only supposed
  KYUSI_KIKAN_F  bigint,           -- what the month in which he left is charged as
  SAIKAI_KIKAN_F bigint,           -- and that in which he is back
  constraint HON_KYUSI_KEY primary key (HON_CODE, KYUSI_DAY)
);

-- A user's card as a month found it: kept by the month's first change. Until the month before is confirmed, its record
-- is made from here, completed by what has come since (customers/month_end.h). One row a user and month.
create table HON_GETUMATU (
  HON_CODE bigint not null, FIRST_DAY date not null,
  SYAINCODE bigint, SYAIN staff_name,
  SYISETU_CODE bigint, SISETU_NAME party_name, JIGYOSHANO varchar(40), KEA_KODE bigint, KEA_NAME party_name,
  KEAPLAN_SAKUSEI_F bigint, HOKENNO insurer_no, HIHOKENNNO insured_no,
  NINTEI_F varchar(8), NIN_SINSEI_F bigint, YOBOU_F bigint, YOBOU varchar(40), GENDO_TANI bigint, KEIKAKU_TANI bigint,
  NINTEI_NEN bigint, NINTEI_TUKI bigint, KAIGONINTEI_DAY1 date, KAIGONINTEI_DAY2 date,
  HIYOU_F bigint, HOKEN_RITU bigint, SEIKATUHOGO_F bigint, KOUHI_RITU1 bigint, KOUHI_RITU2 bigint,
  JIXYUKIXYUUSYA_NO varchar(40), FUTANSYA_NO varchar(40),
  primary key (HON_CODE, FIRST_DAY));

-- The certification before the card's own, as it was last corrected: it holds until the month in which that one begins.
create table HON_ZEN_NINTEI (
  HON_CODE bigint not null primary key,
  NINTEI_F varchar(8), NIN_SINSEI_F bigint, YOBOU_F bigint, YOBOU varchar(40), GENDO_TANI bigint, KEIKAKU_TANI bigint,
  NINTEI_NEN bigint, NINTEI_TUKI bigint, KAIGONINTEI_DAY1 date, KAIGONINTEI_DAY2 date);
