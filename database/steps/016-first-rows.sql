-- What a new database holds. Codes that a rule of the program reads are marked; the others are the firm's to change.

insert into CAMPANY_INF ("No") values (1);
insert into SERVICEDAY ("NO") values (1);
insert into KAIGAKE_DAY (KEIZOKU_KAKUNIN_F) values (0);

insert into DENWORK (ID, NO_ID) values (1, 0);
insert into CODEWORK (NO_ID, CODE_NO) values (1, 1);
insert into JNOWORK ("NO", J_NO) values (1, 0);
insert into CODE_T (ID) values (1);
insert into MENTE_CODE ("NO", KOUDOU_CODE, SYAIN_CODE) values (1, 101, 101);  -- above every code below
insert into SYOU_NO ("No", SYOU_CODE) values (1, 1);
insert into TENKEN_NO ("NO", CODE) values (1, 1);

-- The federation is a debtor like a user. Its card is deleted, so that no list offers it.
insert into HON_MASTER (HON_CODE, NAME, SAKUJIXYO_F) values (1, '国保連', 2);

-- The first staff member may do everything. The program asks for the password when it makes the database.
insert into BUMON_T values (1, '営業部');
insert into BUMON_T values (2, '業務部');
insert into BUMON_T values (3, '工事部');
insert into SYAIN (SYAINCODE, SYAINCODE2, SYAIN, BUMOM_CODE, EIGIXYOU_KENGEN, KEIRI_KENGEN, KANRI_KENGEN, MENTE_KENGEN, TAISYA_F)
  values (1, 1, '管理者', 2, 1, 1, 1, 1, 1);

-- Read by rules.
insert into KENMEI values (1, 'レンタル');
insert into KENMEI values (2, '用品販売');
insert into KENMEI values (3, '住宅改修');
insert into KENMEI values (10, '損金');

insert into ZEI_T values (1, '内税', 0.10);
insert into ZEI_T values (2, '外税', 0.10);
insert into ZEI_T values (3, '非課税', 0);

-- 11 to 21 rent as prevention (介護予防福祉用具貸与), above 21 as care. Units: 区分支給限度基準額, since October 2019.
insert into NINTEI_T values ('01', '認定なし', 0);
insert into NINTEI_T values ('12', '要支援1', 5032);
insert into NINTEI_T values ('13', '要支援2', 10531);
insert into NINTEI_T values ('22', '要介護1', 16765);
insert into NINTEI_T values ('23', '要介護2', 19705);
insert into NINTEI_T values ('24', '要介護3', 27048);
insert into NINTEI_T values ('25', '要介護4', 30938);
insert into NINTEI_T values ('26', '要介護5', 36217);

insert into SINSEI_T values (1, '認定済');
insert into SINSEI_T values (2, '申請中');

insert into RIYOU_T values (1, '介護保険');
insert into RIYOU_T values (2, '申請中');
insert into RIYOU_T values (3, '自己負担');
insert into RIYOU_T2 select RIYOU_CODE, RIYOU from RIYOU_T;

insert into SEIKATUHOGO_T values (1, 'なし');
insert into SEIKATUHOGO_T values (2, '国保公費');
insert into SEIKATUHOGO_T values (3, '公費');

insert into KEA_PLAN_T values (1, '居宅介護支援事業者作成');
insert into KEA_PLAN_T values (2, '自己作成');
insert into KEA_PLAN_T values (3, '介護予防支援事業者作成');

insert into SEIBETU_T values (1, '男性');
insert into SEIBETU_T values (2, '女性');

insert into ARINASI_T values (1, '有');
insert into ARINASI_T values (2, '無');

insert into TAISYA_T values (1, '在職');
insert into TAISYA_T values (2, '退社');

insert into SIHARAI_T values (1, '集金');
insert into SIHARAI_T values (2, '振込・引落');

insert into SYUKIN_DAY_T
  with recursive DAYS as (select 1 D from RDB$DATABASE union all select D + 1 from DAYS where D < 28)
  select D, D || '日' from DAYS;
insert into SYUKIN_DAY_T values (31, '月末');

insert into SYUKIN_T values (1, '集金');
insert into SYUKIN_T values (2, '振込');

insert into SEIKYUT values (1, '都度');
insert into SEIKYUT values (2, '定期');

insert into NYUKIN_T values (1, '現金', 2);
insert into NYUKIN_T values (2, '振込み', 2);
insert into NYUKIN_T values (3, 'VISA', 1);
insert into NYUKIN_T values (4, 'JCB', 1);
insert into NYUKIN_T values (5, 'UC', 1);
insert into NYUKIN_T values (6, 'その他カード', 1);
insert into NYUKIN_T values (7, '相殺', 2);
insert into NYUKIN_T values (8, '手形', 2);

insert into NYUKIN_SYURUI_T2 values (1, '集金');
insert into NYUKIN_SYURUI_T2 values (2, '振込');
insert into NYUKIN_SYURUI_T2 values (3, 'その他');

insert into HAISOU_KUBUNT values (1, '利用者宅へ配送');
insert into HAISOU_KUBUNT values (2, '仕入先より直送');
insert into HAISOU_KUBUNT values (3, '店舗へ入荷');      -- above 2: to the shop

insert into HAXTU_T values (0, '未確認');
insert into HAXTU_T values (1, '発注');
insert into HAXTU_T values (2, '発注なし');

insert into OK_T values (1, 'OK');
insert into OK_T values (2, '未確認');

insert into J_SYURUI_T values (1, '手すりの取付け');
insert into J_SYURUI_T values (2, '段差の解消');
insert into J_SYURUI_T values (3, '滑りの防止及び移動の円滑化等のための床又は通路面の材料の変更');
insert into J_SYURUI_T values (4, '引き戸等への扉の取替え');
insert into J_SYURUI_T values (5, '洋式便器等への便器の取替え');
insert into J_SYURUI_T values (6, '付帯して必要となる住宅改修');

insert into HENREI_T values (1, '返戻');
insert into HENREI_T values (2, '保留');
insert into HENREI_T values (3, '審査増減');
insert into HENREI_T values (4, '過誤');
insert into HENREI_T values (6, '保留復帰');
insert into HENREI_T values (7, '再審査');
insert into HENREI_T values (8, '過誤申立');

insert into HEN_GENIN_T values (1, '未確定');
insert into HEN_GENIN_T values (2, 'ケアマネ');
insert into HEN_GENIN_T values (3, '当社');

insert into YOTEI_BUNRUI values (1, '配送・引上', 1);
insert into YOTEI_BUNRUI values (2, '住宅改修', 2);
insert into YOTEI_BUNRUI values (3, 'レンタル点検', 3);
insert into YOTEI_BUNRUI values (4, '集金', 4);
insert into YOTEI_BUNRUI values (5, '営業', 5);
insert into YOTEI_BUNRUI values (6, 'その他', 6);
insert into YOTEI_BUNRUI values (7, '実施計画', 7);

insert into NIPOU_HOUMON_T values (1, '利用者');
insert into NIPOU_HOUMON_T values (2, '事業者');
insert into NIPOU_HOUMON_T values (3, 'ケアマネ');
insert into NIPOU_HOUMON_T values (4, '社内');
insert into NIPOU_HOUMON_T values (5, '仕入先');
insert into NIPOU_HOUMON_T values (6, 'その他');

-- Code, whom it is for, what, kind of schedule entry, whether it counts as a visit
insert into NIXTUPOU_KOUDOU_T values (1, 1, 'レンタル配送', 1, 1, 1);
insert into NIXTUPOU_KOUDOU_T values (2, 1, 'レンタル引上', 1, 1, 1);
insert into NIXTUPOU_KOUDOU_T values (3, 1, 'デモ配送', 1, 1, 1);
insert into NIXTUPOU_KOUDOU_T values (4, 1, 'デモ引き上げ', 1, 1, 1);
insert into NIXTUPOU_KOUDOU_T values (7, 1, 'レンタル6ヶ月点検', 3, 1, 1);
insert into NIXTUPOU_KOUDOU_T values (8, 1, 'レンタル利用者集金', 4, 1, 1);
insert into NIXTUPOU_KOUDOU_T values (35, 1, '用品販売納品', 1, 1, 1);
insert into NIXTUPOU_KOUDOU_T values (37, 1, '住宅改修施工開始', 2, 1, 1);
insert into NIXTUPOU_KOUDOU_T values (38, 1, 'レンタル10日後点検', 3, 1, 1);
insert into NIXTUPOU_KOUDOU_T values (45, 1, '用品販売集金', 4, 1, 1);
insert into NIXTUPOU_KOUDOU_T values (46, 1, '住宅改修集金', 4, 1, 1);

insert into MAIL_KENMEIT values (8, '伝票について');
insert into MAIL_KENMEIT values (11, '利用者について');
insert into MAIL_KENMEIT values (12, '事業者について');
insert into MAIL_KENMEIT values (13, 'ケアマネについて');
insert into MAIL_KENMEIT values (27, '日報について');
insert into MAIL_KENMEIT values (28, '用品販売・住宅改修の入金について');
insert into MAIL_KENMEIT values (29, 'レンタル利用者の入金について');
insert into MAIL_KENMEIT values (30, '国保連の入金について');
insert into MAIL_KENMEIT values (31, 'クレジットの入金について');
insert into MAIL_KENMEIT values (32, '実施計画（月初）について');
insert into MAIL_KENMEIT values (33, '実施計画（月中）について');
insert into MAIL_KENMEIT values (34, '実施計画（月末）について');
insert into MAIL_KENMEIT values (35, '進捗確認について');
insert into MAIL_KENMEIT values (36, '仕入価格の変更について');
insert into MAIL_KENMEIT values (37, '商品違いについて');

insert into KOUMOKU_T values (14, '値引', 0);

-- The firm's to change: a useful start.
insert into KOUMOKU_T values (1, '腰掛便座', 1);
insert into KOUMOKU_T values (2, '自動排泄処理装置の交換可能部品', 1);
insert into KOUMOKU_T values (3, '排泄予測支援機器', 1);
insert into KOUMOKU_T values (4, '入浴補助用具', 1);
insert into KOUMOKU_T values (5, '簡易浴槽', 1);
insert into KOUMOKU_T values (6, '移動用リフトのつり具の部分', 1);
insert into KOUMOKU_T values (7, '固定用スロープ', 1);
insert into KOUMOKU_T values (8, '歩行器', 1);
insert into KOUMOKU_T values (9, '歩行補助つえ', 1);
insert into KOUMOKU_T values (10, '住宅改修工事', 1);
insert into KOUMOKU_T values (11, '紙おむつ・消耗品', 0);
insert into KOUMOKU_T values (12, '介護ベッド・車いす販売', 0);
insert into KOUMOKU_T values (13, 'その他', 0);

insert into SERVICE_T values ('171001', '車いす貸与', 1, null);
insert into SERVICE_T values ('171002', '車いす付属品貸与', 1, null);
insert into SERVICE_T values ('171003', '特殊寝台貸与', 1, null);
insert into SERVICE_T values ('171004', '特殊寝台付属品貸与', 1, null);
insert into SERVICE_T values ('171005', '床ずれ防止用具貸与', 1, null);
insert into SERVICE_T values ('171006', '体位変換器貸与', 1, null);
insert into SERVICE_T values ('171007', '手すり貸与', 1, null);
insert into SERVICE_T values ('171008', 'スロープ貸与', 1, null);
insert into SERVICE_T values ('171009', '歩行器貸与', 1, null);
insert into SERVICE_T values ('171010', '歩行補助つえ貸与', 1, null);
insert into SERVICE_T values ('171011', '認知症老人徘徊感知機器貸与', 1, null);
insert into SERVICE_T values ('171012', '移動用リフト貸与', 1, null);
insert into SERVICE_T values ('171013', '自動排泄処理装置貸与', 1, null);
insert into SERVICE_T select '67' || substring(SERVICE_CODE from 3), '予防' || SERVICE_NAME, 2, null from SERVICE_T;

insert into HIKI_TAN_BUNT values (1, '当社が引上');
insert into HIKI_TAN_BUNT values (2, '仕入先へ引上依頼');
insert into HIKI_BUNRUI_T values (1, '利用者宅');
insert into HIKI_BUNRUI_T values (2, '請求先');
insert into HIKI_BUNRUI_T values (3, '店舗');

insert into SIXYURIXYOU_T values (1, '入院');
insert into SIXYURIXYOU_T values (2, '施設入所');
insert into SIXYURIXYOU_T values (3, '短期入所');
insert into SIXYURIXYOU_T values (4, '死亡');
insert into SIXYURIXYOU_T values (5, '転居');
insert into SIXYURIXYOU_T values (6, '状態の改善');
insert into SIXYURIXYOU_T values (7, '商品の変更');
insert into SIXYURIXYOU_T values (8, '購入へ切替え');
insert into SIXYURIXYOU_T values (9, '他社へ変更');
insert into SIXYURIXYOU_T values (10, 'その他');

insert into NIXTUPOU_KOUDOU_T values (5, 1, '新規相談', 5, 1, 1);
insert into NIXTUPOU_KOUDOU_T values (6, 1, '状況確認', 5, 1, 1);
insert into NIXTUPOU_KOUDOU_T values (11, 2, '事業者訪問', 5, 1, 1);
insert into NIXTUPOU_KOUDOU_T values (12, 3, 'ケアマネ訪問', 5, 1, 1);
insert into NIXTUPOU_KOUDOU_T values (13, 3, 'サービス担当者会議', 5, 1, 1);
insert into NIXTUPOU_KOUDOU_T values (14, 4, '事務処理', 6, 0, 1);
insert into NIXTUPOU_KOUDOU_T values (15, 4, '会議', 6, 0, 1);
insert into NIXTUPOU_KOUDOU_T values (16, 5, '仕入先打合せ', 6, 0, 1);
insert into NIXTUPOU_KOUDOU_T values (17, 6, 'その他', 6, 0, 1);

insert into NIXTUPOU_KEXTUKA_T values (1, '完了');
insert into NIXTUPOU_KEXTUKA_T values (2, '継続');
insert into NIXTUPOU_KEXTUKA_T values (3, '成約');
insert into NIXTUPOU_KEXTUKA_T values (4, '不成立');
insert into NIXTUPOU_KEXTUKA_T values (5, '不在');

-- Reasons of the federation: 1 for returned and held claims, 2 for changed units
insert into HENREI_RIYU_T values (1, '居宅サービス計画（給付管理票）が提出されていません', '給付管理票なし', 1);
insert into HENREI_RIYU_T values (2, '受給者台帳に該当する被保険者がいません', '台帳なし', 1);
insert into HENREI_RIYU_T values (3, '認定有効期間外のサービスです', '認定期間外', 1);
insert into HENREI_RIYU_T values (4, '要介護状態区分が受給者台帳と一致しません', '介護度相違', 1);
insert into HENREI_RIYU_T values (5, '同じサービスの請求が重複しています', '重複請求', 1);
insert into HENREI_RIYU_T values (6, '公費負担者番号または受給者番号に誤りがあります', '公費番号誤り', 1);
insert into HENREI_RIYU_T values (7, '給付管理票の計画単位数を超えています', '計画単位超過', 2);
insert into HENREI_RIYU_T values (8, '給付管理票の修正により単位数が変更されました', '給付管理票修正', 2);

insert into TAISYO_NAIYOU_T values (1, '給付管理票の提出もれ', 'ケアマネに給付管理票の提出を依頼し、翌月に再請求する');
insert into TAISYO_NAIYOU_T values (2, '給付管理票の単位数誤り', 'ケアマネに給付管理票の修正を依頼する');
insert into TAISYO_NAIYOU_T values (3, '被保険者番号・保険者番号の誤り', '被保険者証を確認し、訂正して再請求する');
insert into TAISYO_NAIYOU_T values (4, '認定申請中の請求', '認定結果を確認してから再請求する');

insert into KAGO_JIYU_T values (2, '請求誤りによる実績取り下げ');
insert into KAGO_JIYU_T values (12, '請求誤りによる実績取り下げ（同月）');
insert into KAGO_JIYU_T values (42, '適正化による保険者申立の取り下げ');
insert into KAGO_JIYU_T values (99, 'その他の事由による実績取り下げ');
