-- Vouchers (伝票): rentals, demos, sales, renovations.

-- Headers
create table DEN_MAIN (
  DEN_NO                  bigint not null primary key,
  REVISION                bigint default 0 not null,  -- raised by every save of the voucher or its lines
  NYURIXYOKU_DAY          date,
  KENMEI_F                bigint,              -- 1 rental/demo, 2 sale, 3 renovation, 10 write-off
  KENMEI                  varchar(40),
  DENDANF                 bigint,
  DEN_DANKAI              varchar(20),
  MITUMORI_F              bigint,              -- 1,2 demo; 11 made 12 ordered 5 cancelled
  RENTARU_UKETUKEDANKAI   bigint,              -- rental's own stage 11, 12
  KANRIXYOU_F             bigint,              -- 1 open, 2 completed, 5 deleted
  KANRIXYOU_DAY           date,                -- delivery or completion date
  NOUHIN_F                bigint,              -- 1 not delivered, 2 delivered
  SYAIN                   staff_name,          -- in charge
  SYAINCODE               bigint,
  HAXTUTYU_SYAIN          staff_name,          -- who orders
  HAXTUTYU_SYAINCODE      bigint,
  SYSETU_CODE             bigint,
  SYSSETU_NME             party_name,
  JIGYOSHANO              varchar(40),
  KEAMANECODE             bigint,
  KEAMANENAME             party_name,
  HON_CODE                bigint,
  NAME                    party_name,
  FURIGANA                reading,
  RANKU                   varchar(20),         -- 得意 優良 顧客 見込; elsewhere A-E
  SEIBETU_F               bigint,
  BIRTHDAY                date,
  AGE                     bigint,
  YUBIN                   postal,
  ADDRESS                 address,
  TATEMONO                address,
  TEL                     phone,
  KEITAITEL               phone,
  TATE                    varchar(40),         -- building kind
  TYUSIXYAJIXYOU          varchar(40),
  EREBETER                varchar(40),
  KANSEN_F                bigint,              -- 1 infection, 2 none
  TUDO_TEIKI              varchar(20),
  TUDOTEIKI_F             bigint,
  SIME_DAY                varchar(8),
  KAISYU_DAY              varchar(8),
  SYHARAIHOUHOU           varchar(60),
  SHON_CODE               bigint,              -- billing addressee
  SNAME                   party_name,
  SYUBIN                  postal,
  SADDRESS                address,
  STATEMONO               address,
  STEL                    phone,
  S_KEITAI                phone,
  HOKENNO                 insurer_no,
  HOKENSYA                insurer_name,
  HOKENSYAKUBUN           varchar(40),
  KAIGOHOKEN_NO           insured_no,
  NINTEI_F                varchar(8),
  KAIGONINTEI             varchar(40),
  NINTEI_NEN              bigint,
  NINTEI_TUKI             bigint,
  NIN_SINSEI_F            bigint,              -- 1 certified, 2 pending
  KAIGONINTEI_DAY1        date,
  KAIGONINTEI_DAY2        date,
  YOBOU_F                 bigint,              -- 1 care, 2 prevention, 3 self-pay
  YOBOU                   varchar(40),
  KEIKAKU_TANI            bigint,
  GENDO_TANI              bigint,
  KEAPLAN_F               bigint,
  BI_CODE                 bigint,              -- BIKOU_T
  BI_CODE2                bigint,
  RENTARU_KAISIDAY        date,                -- user's first rental day
  REN_SYOU_KAISI_DAY      date,                -- start of this voucher's rental
  RENTARU_NISUU           bigint,              -- days in start month
  HIWARI_F                bigint,              -- 1 normal, 2 by day
  HIWARI                  varchar(20),
  RENTARU_KAISI_F         bigint,              -- 1 full month, 2 half month
  RENTARU_KIKAN           varchar(40),
  HIYOU_F                 bigint,              -- 1 insurance, 2 applied, 3 self-pay
  HIYOU                   varchar(40),
  HOKEN_RITU              bigint,              -- percent 90 or 0
  SEIKATUHOGO_F           bigint,              -- 1 none, 2 both, 3 public only
  JIXYUKIXYUUSIA_NO       varchar(40),         -- recipient number
  FUTANSA_NO              varchar(40),         -- public payer number
  KOUHI_RITU              bigint,              -- 100 or 0
  KOUHI_RITU2             bigint,              -- percent
  SIHARAI_F               bigint,              -- 2 bank debit
  SYUKIN                  varchar(40),         -- 1 to 28 or 月末
  SYUKIN_DAY_F            bigint,
  BANK_CODE               bank_code,
  GINKOU_NAME             bank_name,
  BANK_SITEN_CODE         bank_code,
  GINKOU_SYITEN           bank_name,
  GINKOUI_KOUZASYURUI     account_kind,
  GINKOU_KOUZANO          account_no,
  KOUZA_NAME              account_holder,
  SYOKAI_TENKENBI         date,                -- first inspection
  TEIKI_TENKENBI          date,                -- six-month inspection
  NOUHIN_DAY              date,
  NOHIN_TIME              varchar(20),         -- AM/PM/指定無し/未定
  HAISOU_F                bigint,              -- HAISOU_KUBUNT
  HAISOUKUBUN_F           bigint,              -- 1 user, 2 billing addressee
  HAISOU_NAME             party_name,          -- delivery or works site
  HAISOU_ADRESS           address,
  HAISOU_TATEMONO         address,
  HAISOU_YUBIN            postal,
  HAISOU_TEL              phone,
  HAISOU_RENRAKU          varchar(100),        -- remarks for the delivery
  "HAISOU_TOUSIXAY KUBUN" varchar(40),
  GM_URIAGEGOUKEI         bigint,              -- sales total
  GM_SOUSIIREGAKU         bigint,              -- purchase total
  GM_SYOHIZEI             bigint,              -- tax total
  GM_SEIKYUGAKU           bigint,              -- billed total
  GM_SOURIEKIGAKU         bigint,              -- profit total
  GM_RIEKIRITU            numeric(18,4),       -- percent
  TANI_GOUKEI             bigint,
  KOKUHO_GOUKEI           bigint,
  KOUHI_GOUKEI            bigint,
  RIYOU_GOUKEI            bigint,              -- the user's share
  KMANERANK               varchar(20),
  KEAMANE                 party_name,
  SEIKATUHOGO             varchar(40),
  NYUKIN                  varchar(20),
  RENTALKAISI             bigint,
  SYUKIN_DAY              date,                -- when it is paid
  SYUKIN_DAY2             date,
  SYUKIN_DAY3             date,
  KOKUHI_DAY              date,
  JIXYUTIXYU_DAY          date,                -- order date
  NOUHINHAXTUKOU          bigint,
  TOXTUKI_MEMO            blob sub_type text,  -- remark, printed on invoices
  NOUHIN_HOUHOU           varchar(40),
  AKA_KURO_F              bigint,              -- 1 ordinary, 2 black, 3 red
  MOTO_DEN_NO             bigint,              -- of a red voucher: the one that it reverses; of a black one: its red
  NYUKIN_F                bigint,              -- 1 unpaid
  KANSENSYOU_F            bigint,
  HIKIAGE_DAY             date,
  HIKIAGE_TIME            varchar(20),
  SGK_SEIKYUGAKU          bigint,
  TANI                    bigint,
  HIHOKENNO               insured_no,
  TXYUSI_DAY              date,                -- cancellation day
  NYUKIN_GOUKEI           bigint,              -- paid so far
  NOUHIN_INF              bigint,              -- invoice: 1 due, 2 issued
  SEIKYU_F                bigint,              -- 1 an invoice is wanted
  SIHARAI_JIXYOUKYOU      varchar(40),         -- payment state chosen at completion
  GMSYOKI_SIIRE           bigint,              -- when ordered
  GM_SYOKI_RIEKI          bigint,
  SAGAKU_RIYU             blob sub_type text,  -- reason for lower profit
  KOU_SYAIN               staff_name,          -- construction staff
  KOU_SYAIN_CODE          bigint,
  GM_RIEKISA              bigint,              -- profit difference
  SYUKIN_F                bigint,              -- 1 collection, 2 transfer
  DK_F                    bigint,              -- 2 demo switched to rental
  DEMO_KIRIKAE_F          bigint,
  M_TAISYOU               bigint,              -- insured amount
  M_TAISYOUGAI            bigint,              -- uncovered amount
  SU_NAME                 varchar(40),
  KOUKI_TIME1             varchar(8),          -- AM PM
  NYU_ZAN                 bigint,
  NYUDEN_NO               bigint,
  KOZA_NAME               account_holder,
  DEMO_KANRIXYOU_DAY      date,
  GM_NYUKINGAKU           bigint,
  GM_SEIKXYUZAN           bigint,              -- still to be paid
  RIYOU_KANOUTANI         bigint,              -- available units
  MADO_SYAIN              staff_name,          -- rental staff
  MADO_SYAINCODE          bigint,
  HOKEN_F                 bigint,              -- 1 insurance applied, 2 not
  GM_SIKIXYU_GEND         numeric(18,4),       -- benefit base
  GM_HO_SIKIXYUGAKU       bigint,              -- insurance benefit
  HOKENTAISYOU_GAKU       bigint,              -- insured total
  HOKENTAISYOU_GAIGAKU    bigint,              -- uninsured total
  KOUJI_HOUHOU            varchar(40),         -- 外注施工 営業施工 工事施工
  KOUJI_DAY1              date,                -- construction start
  KOUJI_DAY2              date,                -- construction end
  KOUKJI_TIME2            varchar(8),          -- AM PM
  KOUJI_YOTEITIME         numeric(18,4),       -- hours
  GM_NEBIKIGAKU           bigint,              -- discount
  GM_NEBIKIRITU           numeric(18,4),
  SM_URIAGEGOUKEI         bigint,
  SM_SEIKYUGAKU           bigint,
  SM_SOUSIIREGAKU         bigint,
  SM_SOURIEKIGAKU         bigint,
  KM_URIAGEGOUKEI         bigint,
  KM_SEIKYUGAKU           bigint,
  KM_SOUSIIREGAKU         bigint,
  KM_SOURIEKIGAKU         bigint,
  HONNIN_KANKEI           varchar(40),         -- owner's relation to user
  TATE_SYOYU_NAME         party_name,          -- building owner
  JIXYUKAI_NAIYOUF1       bigint,              -- 1 ticked: handrails
  JIXYUKAI_NAIYOUF2       bigint,              -- 1 ticked: steps removed
  JIXYUKAI_NAIYOUF3       bigint,              -- 1 ticked: floor material
  JIXYUKAI_NAIYOUF4       bigint,              -- 1 ticked: doors
  JIXYUKAI_NAIYOUF5       bigint,              -- 1 ticked: toilet
  JIXYUKAI_NAIYOUF6       bigint,              -- 1 ticked: incidental works
  J_GINKOU                bank_name,           -- where the insurance pays
  J_SITRN_NAME            bank_name,
  J_SYURUI                account_kind,        -- 普通 当座
  J_KOUZANO               account_no,
  J_MEIGI                 account_holder,
  J_FURIGANA              reading,
  HIHOKEN3                insured_no,
  AKAKURO_F               bigint,
  HANTUKI_DAY             date,                -- half a month was chosen for this one, and it starts in another now
  HIKIAGE_YAKUSOKU_DAY    date,                -- the agreed end of a demo, where that isn't a week after it came
  KOUJI_NISUU             bigint,              -- so many days after their start works end
  TENKEN_NO               bigint               -- the first inspection of its goods
);

-- Lines. NO_ID is the identity of a line for life; SUBINDEX only its position
create table DEN_SUB (
  NO_ID                   bigint not null primary key using descending index DEN_SUB_KEY,
  DEN_NO                  bigint,
  SUBINDEX                bigint,        -- from 1
  SYOHIN_CODE             bigint,
  HINMEI                  product_name,
  KATASIKI                product_name,  -- model
  TAISU_CODE              product_code,
  KOUMOKU                 varchar(60),
  MEKER                   product_name,
  MAKERCODE               product_code,
  SERVISE_CODE            product_code,
  SERVICE_NAME            varchar(60),
  M_SURIXYOU              bigint,
  STANI                   bigint,        -- units a month, of one
  TANI2                   bigint,        -- units of the line, this month
  M_TANKA                 bigint,        -- price
  M_GENKA                 bigint,        -- cost
  M_KINGAKU               bigint,        -- sales amount
  M_SIIREGAKU             bigint,        -- purchase amount
  M_RIEKI                 bigint,        -- profit
  RIEKI_RITU              bigint,        -- percent
  ZEIKUBUN                varchar(40),
  ZEIRITU                 numeric(18,4),
  ZEI_F                   bigint,        -- 1 included, 2 added, 3 none
  M_ZEIGAKU               bigint,        -- tax
  UTI_ZEI                 bigint,
  SOTO_ZEI                bigint,
  M_SEIKYU                bigint,        -- billed with tax
  KOKUHO_SEIKYU           bigint,
  KOUHI_SEIKYU            bigint,
  RIYOUSA_SEIKYU          bigint,
  HIYOU_F                 bigint,        -- 1 insurance, 2 pending, 3 self-pay
  YOBOU_F                 bigint,
  SEIKATUHOGO_F           bigint,
  RENTARU_KIKAN_F         bigint,        -- 1 full, 2 half, 3 none
  RENTARU_KIKAN           varchar(40),
  HIWARI_F                bigint,        -- 1 normal, 2 by day
  HANTUKI_DAY             date,          -- half-month reference day
  NEBIKI_F                bigint,        -- 1 goods, 2 discount
  H_F                     bigint,        -- 0 open, 1 ordered, 2 not ordered
  SIIRESAKI_CODE          bigint,
  SIIRESAKI_NAME          party_name,
  SIIRESAKITANTOU         varchar(60),   -- contact
  SIIRESAKI_BIKOU         varchar(100),
  NYUKAYOTEO_DAY          date,          -- planned arrival
  NOUHIN_DAY              date,
  NOHIN_TIME              varchar(20),
  HIKIAGE_DAY             date,
  HIKIAGE_TIME            varchar(20),
  RENTARU_KAISIDAY        date,          -- line start
  RENTARU_SYURIXYOU_DAY   date,          -- line end; unset while running
  NYURIXYOKU_DAY          date,
  SYAIN                   staff_name,
  SYAINCODE               bigint,
  HAXTUTYU_SYAIN          staff_name,
  HAXTUTYU_SYAINCODE      bigint,
  HON_CODE                bigint,
  H_NAME                  party_name,    -- delivery address
  H_ADDRESS               address,
  H_TATEMONO              address,
  H_YUBIN                 postal,
  HAISOU_KUBUN_F          bigint,        -- delivery kind
  HAISOU_TOUKUBUN         varchar(40),
  "HAISOU_TOUSIXAY KUBUN" varchar(40),
  HENKOUJIKOU             varchar(40),   -- change note
  HENKOU_F                bigint,
  HIKIAGE_F               bigint,
  KENMEI_F                bigint,        -- 1 rental
  MITUMORI_F              bigint,        -- 11 made, 12 ordered
  NOUHIN_F                bigint,        -- 1 not delivered, 2 delivered
  KANRIXYOU_F             bigint,        -- 2 delivered
  KANRIXYOU_DAY           date,          -- completion date
  "END"                   varchar(40),
  END_F                   bigint,        -- 1 ended
  STOP                    varchar(40),
  STOP_F                  bigint,        -- 1 suspended
  NYUIN_DAY               date,          -- admission
  TAIIN_DAY               date,          -- discharge
  HIKI_NAME               party_name,    -- pickup address
  HIKI_ADRESS             address,
  HIKI_TATEMONO           address,
  HIKI_YUBIN              postal,
  HIKI_TEL                phone,
  HIKI_TAN_F              bigint,        -- pickup request kind, HIKI_TAN_BUNT
  HIKI_BUNRUI_F           bigint,
  HIWARI_DAY              date,          -- charged by day from
  KIXYUSI_DAY             date,          -- suspension
  KIXYUSI_RIYU            varchar(80),
  KIXYUSI_CODE            bigint,
  SYURIYOURIYU            varchar(80),
  SYURIYOU_CODE           bigint,
  RENTARU_DAY             bigint,        -- days in month
  RENTARU_NISUU           bigint,
  SOTO_URIAGE             bigint,
  UTI_URIAGE              bigint,
  HIKAZEI_URIAGE          bigint,
  M_SUURIXYOU2            bigint,        -- of a renovation
  J_SYURUI_F              bigint,
  HEYA_NAME               varchar(40),
  BUBIN                   varchar(40),
  KONKIXYO                varchar(120),
  SIYOU                   varchar(40),
  M_SYOKI_SIIRE           bigint,
  SYOKI_RIEKI             bigint,
  RIEKI_SAGAKU            bigint,
  SIKIXYU_TAI_F           bigint,        -- of a sale
  HOKEN_TAI_F             bigint,
  HOKEN_TAI               varchar(20),
  SAKU_F                  bigint,
  SYURUI                  bigint,        -- 17, 67 or 1 by YOBOU_F
  SYUIYOU_CODE            bigint,
  SUB_NO                  bigint,
  "KIXYUSI_RIYUu"         varchar(80),
  FIRSTDAY                date,
  ENDDAY                  date,
  JIXYUN_NO               bigint,        -- order on paper
  SIN_F                   bigint,
  KEAMANENAME             party_name,
  KOUMOKU_CODE            bigint,        -- 14 discount
  M_TAISYOU               bigint,        -- insured part of billed amount
  M_TAISYOUGAI            bigint,        -- uninsured part
  HIKI_F                  bigint,        -- 1 to be picked up
  T_F                     bigint,
  KAKUNIN                 varchar(40),   -- 確認 OK 追加
  SU_NAME                 varchar(40),   -- unit of measure
  SYOKI_GENKA             bigint,        -- when ordered
  MOTO_SYURIXYOU_DAY      date,          -- the end that a correction of the month before has moved. It counts again when that is taken back.
  MOTO_SUB_NO             bigint,        -- the line that was bought before, which a black voucher's line corrects
  KAISI_YAKUSOKU_DAY      date,          -- the agreed start, where that is not the day of its delivery
  KAISI_YOTEI_DAY         date,          -- and that of the first plan, since a move of its delivery has changed it
  KOBETU_KIKAN_F          bigint,        -- what its month is charged as, as it was agreed for this line alone (rental/lines/agreed.cpp)
  SYURIXYOU_KIKAN_F       bigint,        -- and with its end
  KOUKAN_F                bigint,        -- for whoever was asked, as others of its service came when it ended: 1 it is charged for that month, 3 only they are
  KOUKAN_DAY              date           -- the month for which only the goods are charged that it came for, by its first day
);

-- The lines of a rental as they stood when its delivery was completed: every column of DEN_SUB, in the same order
create table DEN_SUB_KEIYAKU (
  NO_ID bigint not null primary key, DEN_NO bigint, SUBINDEX bigint, SYOHIN_CODE bigint, HINMEI product_name,
  KATASIKI product_name, TAISU_CODE product_code, KOUMOKU varchar(60), MEKER product_name, MAKERCODE product_code,
  SERVISE_CODE product_code, SERVICE_NAME varchar(60), M_SURIXYOU bigint, STANI bigint, TANI2 bigint, M_TANKA bigint,
  M_GENKA bigint, M_KINGAKU bigint, M_SIIREGAKU bigint, M_RIEKI bigint, RIEKI_RITU bigint, ZEIKUBUN varchar(40),
  ZEIRITU numeric(18,4), ZEI_F bigint, M_ZEIGAKU bigint, UTI_ZEI bigint, SOTO_ZEI bigint, M_SEIKYU bigint,
  KOKUHO_SEIKYU bigint, KOUHI_SEIKYU bigint, RIYOUSA_SEIKYU bigint, HIYOU_F bigint, YOBOU_F bigint,
  SEIKATUHOGO_F bigint, RENTARU_KIKAN_F bigint, RENTARU_KIKAN varchar(40), HIWARI_F bigint, HANTUKI_DAY date,
  NEBIKI_F bigint, H_F bigint, SIIRESAKI_CODE bigint, SIIRESAKI_NAME party_name, SIIRESAKITANTOU varchar(60),
  SIIRESAKI_BIKOU varchar(100), NYUKAYOTEO_DAY date, NOUHIN_DAY date, NOHIN_TIME varchar(20), HIKIAGE_DAY date,
  HIKIAGE_TIME varchar(20), RENTARU_KAISIDAY date, RENTARU_SYURIXYOU_DAY date, NYURIXYOKU_DAY date, SYAIN staff_name,
  SYAINCODE bigint, HAXTUTYU_SYAIN staff_name, HAXTUTYU_SYAINCODE bigint, HON_CODE bigint, H_NAME party_name,
  H_ADDRESS address, H_TATEMONO address, H_YUBIN postal, HAISOU_KUBUN_F bigint, HAISOU_TOUKUBUN varchar(40),
  "HAISOU_TOUSIXAY KUBUN" varchar(40), HENKOUJIKOU varchar(40), HENKOU_F bigint, HIKIAGE_F bigint, KENMEI_F bigint,
  MITUMORI_F bigint, NOUHIN_F bigint, KANRIXYOU_F bigint, KANRIXYOU_DAY date, "END" varchar(40), END_F bigint,
  STOP varchar(40), STOP_F bigint, NYUIN_DAY date, TAIIN_DAY date, HIKI_NAME party_name, HIKI_ADRESS address,
  HIKI_TATEMONO address, HIKI_YUBIN postal, HIKI_TEL phone, HIKI_TAN_F bigint, HIKI_BUNRUI_F bigint, HIWARI_DAY date,
  KIXYUSI_DAY date, KIXYUSI_RIYU varchar(80), KIXYUSI_CODE bigint, SYURIYOURIYU varchar(80), SYURIYOU_CODE bigint,
  RENTARU_DAY bigint, RENTARU_NISUU bigint, SOTO_URIAGE bigint, UTI_URIAGE bigint, HIKAZEI_URIAGE bigint,
  M_SUURIXYOU2 bigint, J_SYURUI_F bigint, HEYA_NAME varchar(40), BUBIN varchar(40), KONKIXYO varchar(120),
  SIYOU varchar(40), M_SYOKI_SIIRE bigint, SYOKI_RIEKI bigint, RIEKI_SAGAKU bigint, SIKIXYU_TAI_F bigint,
  HOKEN_TAI_F bigint, HOKEN_TAI varchar(20), SAKU_F bigint, SYURUI bigint, SYUIYOU_CODE bigint, SUB_NO bigint,
  "KIXYUSI_RIYUu" varchar(80), FIRSTDAY date, ENDDAY date, JIXYUN_NO bigint, SIN_F bigint, KEAMANENAME party_name,
  KOUMOKU_CODE bigint, M_TAISYOU bigint, M_TAISYOUGAI bigint, HIKI_F bigint, T_F bigint, KAKUNIN varchar(40),
  SU_NAME varchar(40), SYOKI_GENKA bigint,
  MOTO_SYURIXYOU_DAY date, MOTO_SUB_NO bigint, KAISI_YAKUSOKU_DAY date, KAISI_YOTEI_DAY date,
  KOBETU_KIKAN_F bigint, SYURIXYOU_KIKAN_F bigint, KOUKAN_F bigint, KOUKAN_DAY date
);
