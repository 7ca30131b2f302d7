#include "user_fields.h"

#include "app/code_names.h"
#include "app/codes.h"
#include "app/dm_data.h"
#include "app/masters/chosen.h"
#include "app/masters/reading.h"
#include "app/postal.h"
#include "certificate.h"
#include "customer.h"
#include "doors.h"
#include "user.h"

static void billUserHimself(Screen &s, Record &user, bool registering, const QString &next) {
  refuseAny({
      needs(user, "NAME", "氏名が、入力されていません"),
      needs(user, "ADDRESS", "住所が、入力されていません"),
      needs(user, "YUBIN", "郵便番号が、入力されていません"),
      needs(user, "TATEMONO", "建物名が、入力されていません", !registering && user.text("TATE") != "戸建"),
  });
  user.copy(user.row(),
      {{"NAME", "SNAME"}, {"HON_CODE", "SHON_CODE"}, {"ADDRESS", "SADDRESS"}, {"TATEMONO", "STATEMONO"},
          {"YUBIN", "SYUBIN"}, {"TEL", "STEL"}, {"KEITAITEL", "S_KEITI"}});
  user.set("S_KANKEI", "本人");
  s.focus(next);
}

// Whole years beside a birthday
static QWidget *birthdayBox(Screen &s, Record &user, const QString &birth, const QString &years) {
  limitDay(user, birthday(birth));
  user.rule(birth, [=, &user] {
    const QDate day = user.day(birth);
    user.set(years, day.isValid() ? Value(qint64(age(day))) : Value());
  });
  return s.row({s.box(user, birth), s.fixed(user, years, 3), s.note("歳"), nullptr});
}

static QWidget *officePanel(Screen &s, Record &user, bool registering) {
  const auto registerOffice = [&] {
    if (!s.show<Tsysetusinkifrm>(&s)) return;
    user.set("SYISETU_CODE", dmdata.dmSYSETU_CODE);
    user.set("SISETU_NAME", dmdata.dmSYSSETU_NME);
    user.set("JIGYOSHANO", dmdata.dmJIGYOSHANO);
  };
  const auto registerCareManager = [&] {
    refuseAny({needs(user, "SISETU_NAME", "先に施設を選択してください。")});
    dmdata.dmSYSETU_CODE = user.integer("SYISETU_CODE");
    dmdata.dmSYSSETU_NME = user.text("SISETU_NAME");
    if (!s.show<Tkeasinkihonfrm>(&s)) return;
    user.set("KEA_KODE", dmdata.dmKEAMANECODE);
    user.set("KEA_NAME", dmdata.dmKEAMANENAME);
  };
  return s.panel("事業者・ケアマネ",
      {
          {"事業者", s.row({registering ? s.fixed(user, "JIGYOSHANO", 11) : s.fixed(user, "office", 7),
                         officeBox(s, user, "SISETU_NAME", "SYISETU_CODE"), s.aside("新", registerOffice),
                         nullptr})},
          {"ケアマネ",
              s.row({s.fixed(user, "care manager", registering ? 11 : 7),
                  careManagerBox(s, user, "KEA_NAME", "KEA_KODE", "SYISETU_CODE",
                      registering ? "先に事業者を選択してください。" : "先に施設を選択してください。"),
                  s.aside("新", registerCareManager), nullptr})},
      },
      1);
}

QWidget *userHead(Screen &s, Record &user, std::function<void()> close, const QList<QPushButton *> &more) {
  const auto catchUp = [&] {  // what was changed there may have changed him
    if (user.isNew(0))
      followOffice(user);
    else
      user.catchUp(userCard(user.integer("HON_CODE")));
  };
  const auto openOffice = [&, catchUp] {
    refuseAny({needs(user, "SYISETU_CODE", "施設を先に選択してください。").at("SISETU_NAME")});
    dmdata.dmSYSETU_CODE = user.integer("SYISETU_CODE");
    s.show<Tsysetuhenfrm>(&s);
    catchUp();
  };
  const auto openCareManager = [&, catchUp] {
    refuseAny({needs(user, "KEA_KODE", "ケアマネが、選択されていません").at("KEA_NAME")});
    dmdata.dmKEAMANECODE = user.integer("KEA_KODE");
    s.show<Tkeahenkoufrm>(&s);
    catchUp();
  };
  QWidget *head = s.row({
      s.panel("", {{"日付", s.fixed(user, "NYURIXYOKU_DAY")}, {"担当者", staffBox(s, user)}}),
      nullptr,
      s.button("終了", close),
      s.button("事業者", openOffice),
      s.button("ケアマネ", openCareManager),
      s.button("メール", [&] { mailAbout(s, userAsCustomer(user)); }),
  });
  for (QPushButton *b : more) head->layout()->addWidget(b);
  return head;
}

QWidget *userTabs(Screen &s, Record &user, const QList<Entry> &pages) {
  QTabWidget *tabs = s.tabs(pages);
  tabs->setCornerWidget(s.row({s.fixed(user, "HON_CODE", 7), s.fixed(user, "NAME", 24)}));
  return tabs;
}

Customer userAsCustomer(const Record &user) {
  return {Customer::User, user.integer("HON_CODE"), user.text("NAME"), user.text("SYAIN"),
      user.integer("SYAINCODE"), user.text("HIHOKENNNO")};
}

static QWidget *insurancePanel(Screen &s, Record &user) {
  return s.panel("介護保険", {
                                 {"保険者", s.choice(user, "HOKENNO", insurerNames(), 16)},
                                 {"被保険番号", s.box(user, "HIHOKENNNO", 12)},
                                 {"介護認定", s.choice(user, "NINTEI_F", careLevels())},
                                 {"区分", s.choice(user, "NIN_SINSEI_F", certificationStates())},
                                 {"認定期間",
                                     s.row({s.box(user, "KAIGONINTEI_DAY1"), s.note("～"),
                                         s.box(user, "KAIGONINTEI_DAY2"), nullptr}),
                                     1},
                                 {"計画単位", s.box(user, "GENDO_TANI", 9, Look::Amount)},
                                 {"ケアプラン作成", s.choice(user, "KEAPLAN_SAKUSEI_F", carePlanMakers())},
                             });
}

static QWidget *homePanel(Screen &s, Record &user) {
  return s.panel("住まい",
      {
          {"所有形体", s.choice(user, "SIXYOYUU", texts({"", "所有", "借家"}))},
          {"建物", s.choice(user, "TATE", texts({"", "戸建", "集合住宅", "その他"}))},
          {"構造", s.choice(user, "KOUZOU", texts({"", "木造", "RC", "鉄筋", "2×4", "プレハブ"}))},
          {"駐車場", s.choice(user, "TYUSIXYAJIXYOU", texts({"", "有", "無し"}))},
          {"エレベーター", s.choice(user, "EREBETER", texts({"", "有", "無し"}))},
          {"メーカー", s.fixed(user, "MERKER", 14)},
      },
      3);
}

static QWidget *consultantPanel(Screen &s, Record &user, const Choices &relations) {
  return s.panel("相談者", {
                               {"氏名", s.box(user, "NAME_SOU", 20)},
                               {"関係", s.choice(user, "KANNKEI", relations)},
                               {"振仮名", s.box(user, "FURIGANA_SOU", 20)},
                               {"電話", s.box(user, "TEL_SOU", 15)},
                               {"郵便番号", postalSearch(s, user, "YUBIN_SOU", "ADRESS_SOU")},
                               {"携帯", s.box(user, "KITAI_SOU", 15)},
                               {"住所", s.box(user, "ADRESS_SOU", 44), 2},
                               {"メモ", s.memo(user, "MEMO_SOU", 2), 2},
                           });
}

static QWidget *carerPanel(Screen &s, Record &user, const Choices &relations) {
  return s.panel("介助者", {
                               {"氏名", s.box(user, "KAIJIXYOSIXYA", 20)},
                               {"関係", s.choice(user, "KAIJIYO_KANKEI", relations)},
                               {"生年月日", birthdayBox(s, user, "KAIJIXYO_BIRTH", "KAIJIXYO_AGE")},
                               {"メモ", s.box(user, "MEMO_KAIJIXYO", 20)},
                           });
}

static QWidget *hospitalPanel(Screen &s, Record &user) {
  return s.panel("利用病院", {
                                 {"病院名", s.box(user, "HOSPITAL", 44), 2},
                                 {"担当医1", s.box(user, "DOCTOR1", 20)},
                                 {"電話", s.box(user, "TEL_DOC", 15)},
                                 {"担当医2", s.box(user, "DOCTOR2", 20)},
                                 {"電話", s.box(user, "TEL_DOC2", 15)},
                                 {"メモ", s.box(user, "MEMO_HOSPITAL", 44), 2},
                             });
}

QWidget *personPage(Screen &s, Record &user, bool registering) {
  const Choices remarks = userRemarks();
  const Choices relations = texts(
      {"", "夫", "妻", "嫁", "子", "孫", "親", "親戚", "福祉関係者", "ヘルパー", "ボランティア", "その他"});

  QWidget *name = s.panel("",
      {
          {"氏名", s.box(user, "NAME", 26)},
          {"振仮名", readingBox(s, user, "FURIGANA", 26)},
          {"郵便番号", postalSearch(s, user, "YUBIN", "ADDRESS")},
          {"住所", s.box(user, "ADDRESS", 50)},
          {"建物名", s.box(user, "TATEMONO", 50)},
          {"電話", s.row({s.box(user, "TEL", 15), s.note("携帯"), s.box(user, "KEITAITEL", 15), nullptr})},
          {"FAX", s.box(user, "FAX", 15)},
      },
      1);
  const auto billHimself = [=, &s, &user] { billUserHimself(s, user, registering, "HOKENNO"); };
  QWidget *born, *same;
  QWidget *about = s.panel("",
      {
          {"コード", s.fixed(user, "HON_CODE", 8)},
          {"登録日", s.fixed(user, "TOUROKU_DAY")},
          {"ﾗﾝｸ", s.choice(user, "RANKU", texts({"", "得意", "優良", "顧客", "見込"}))},
          {"性別", s.choice(user, "SEIBETU_F", sexes())},
          {"生年月日", born = birthdayBox(s, user, "BIRTHDAY", "AGE")},
          {"請求先", same = s.aside("請求先同一", billHimself)},
      },
      1);
  s.onEnter(born->findChild<QLineEdit *>(), [=, &s, &user] {  // an addressee who is there stays
    if (user.has("SNAME"))
      s.focus("HOKENNO");
    else
      same->setFocus();
  });
  QWidget *person = s.panel("基本情報", {{"", s.row({name, about})}}, 1);
  QWidget *insurance = insurancePanel(s, user);
  QWidget *home = homePanel(s, user);
  QWidget *notes = s.panel("備考", {
                                       {"備考1", s.choice(user, "BI_CODE1", remarks, 20)},
                                       {"備考2", s.choice(user, "BI_CODE2", remarks, 20)},
                                       {"メモ", s.memo(user, "MEMO", 2), 2},
                                   });
  QWidget *office = officePanel(s, user, registering);
  QWidget *consultant = consultantPanel(s, user, relations);
  QWidget *carer = carerPanel(s, user, relations);
  QWidget *hospital = hospitalPanel(s, user);
  return s.row({s.column({person, insurance, home, notes, nullptr}),
      s.column({office, consultant, carer, hospital, nullptr}), nullptr});
}

QWidget *conditionPage(Screen &s, Record &user) {
  const Choices illness = texts({"", "脳血管障害", "脊髄損傷", "リュウマチ", "間接疾患", "パーキンソン病",
      "痴呆症", "虚弱高齢", "その他"});
  const Choices grade = texts({"", "1級", "2級", "3級", "4級", "5級", "6級", "7級", "8級", "9級", "10級"});
  const Choices count = texts({"", "1", "2", "3", "4", "5", "6", "7", "8", "9", "10"});
  const Choices moving = texts({"", "自立", "介助"}), help = texts({"", "自立", "一部介助", "全介助"});
  const Choices cost = texts({"", "公費", "私費", "公私費併用", "利用なし"});
  const auto list = [&](const QString &caption, const QString &column, const Choices &choices) {
    return Entry{caption, s.choice(user, column, choices)};
  };
  QWidget *body =
      s.panel("身体状況", {
                              list("身体状況", "SINTAIJIXYOUKIXYOU", illness),
                              list("身体状況2", "SINTAIJIXYOKIYU2", illness),
                              list("身体状況3", "SINTAIJIXYOKIYO3", illness),
                              list("身体障害", "SINTAI", grade),
                              {"等級", s.box(user, "TOUKIXYU", 14)},
                              list("下肢", "KASI", grade),
                              list("上肢", "JIXYOUSI", grade),
                              list("自立程度", "JIRITU", texts({"", "寝たきり", "体交", "座位", "自立"})),
                              {"身長", s.row({s.box(user, "SINTIXYOU", 4), s.note("cm"), nullptr})},
                              {"体重", s.row({s.box(user, "TAIJIXYU", 4), s.note("kg"), nullptr})},
                              {"椅子の高さ", s.box(user, "ISUTAKASA", 8)},
                              {"杖の高さ", s.box(user, "TUETAKASA", 8)},
                              list("屋内移動", "OKUNAIIDOU", moving),
                              list("屋外移動", "YAGAIIDOU", moving),
                          });
  QWidget *excretion = s.panel("排泄",
      {
          list("昼", "HAISETUHIRUU", help),
          list("場所", "HAISETUHIRUKEITAI", texts({"", "トイレ", "寝室", "ベツト", "オムツ"})),
          list("回数", "HAISETUHIRUKAISUU", count),
          list("夜", "HAISETUYORU", help),
          list("場所", "HAISETUYORUKEITAI", texts({"", "トイレ", "寝室", "ベット", "オムツ"})),
          list("回数", "HAISETUYORUKAISUU", count),
          list("排泄感覚", "HAISETUKANNKAKU", texts({"", "尿意なし", "便意なし", "感覚あり"})),
      },
      3);
  QWidget *daily = s.panel("日常生活",
      {
          list("入浴", "NIXYUUYOKU", help),
          list("起床", "KISIYO", help),
          list("就寝", "SIXYUUSINN", help),
          list("更衣", "KOUI", help),
          list("食事", "SIXYOKUJI", help),
          list("整容", "RIYOU", help),
          list("炊事", "SUIJI", help),
          list("床ずれ", "TOKOZURE", texts({"", "なし", "重度", "準重度", "中度", "軽症"})),
      },
      3);
  QWidget *senses = s.panel("理解・感覚",
      {
          list("記憶力", "KIOKU",
              texts({"", "問題なし", "最近が、思い出せない。", "昔が、思い出せない。", "短時間で忘れる。"})),
          list("注意力", "TIXYUUI", texts({"", "問題なし", "注意散漫", "集中力なし", "1点集中"})),
          list("意思疎通", "ISISOTUU",
              texts({"", "意思表示できる", "意思表示できない", "話を理解できる", "話を理解できない"})),
          list("視覚", "SIKAKU",
              texts({"", "見える", "見えにくい", "周囲が、狭い。", "ほとんど見えない", "色識別できない。",
                  "見えない。"})),
          list("聴覚", "TIXYOUKAKU", texts({"", "聞こえる", "聞こえにくい", "聞こえない"})),
          list("感染症", "KANSEN_F", yesOrNo()),
          {"性格", s.box(user, "SEIKAKU", 20)},
          {"配慮メモ", s.box(user, "MEMO_HAIRIXYO", 20)},
          {"趣味", s.box(user, "SIXYUMI", 50), 2},
      });
  QWidget *services = s.panel("利用サービス（月の回数・費用）",
      {
          {"ヘルパー", s.row({s.box(user, "HELPERKAISUU", 4), s.choice(user, "HELPERHIYOU", cost), nullptr})},
          {"入浴サービス",
              s.row({s.box(user, "NIXYUYOKUKAISUU", 4), s.choice(user, "NIYUYOKUHIYOU", cost), nullptr})},
          {"デイサービス",
              s.row({s.box(user, "DAYSERVICEKAISUU", 4), s.choice(user, "DAYSERVISEHIYOU", cost), nullptr})},
          {"訪問看護",
              s.row({s.box(user, "HOUMONKANNGOSUU", 4), s.choice(user, "HOUKANHIYOU", cost), nullptr})},
          {"診察", s.row({s.box(user, "SINSATU", 4), nullptr})},
          {"メモ", s.box(user, "MEMO_SABISE", 50), 2},
      });
  return s.row({s.column({body, excretion, nullptr}), s.column({daily, senses, services, nullptr}), nullptr});
}

QWidget *billingFields(Screen &s, Record &user, bool registering) {
  return s.panel("請求先情報",
      {
          {"請求先コード", s.row({s.fixed(user, "SHON_CODE", 8),
                               s.aside(registering ? "利用者請求先同一" : "請求先同一",
                                   [=, &s, &user] { billUserHimself(s, user, registering, "SNAME"); }),
                               nullptr})},
          {registering ? "利用者関係" : "本人との関係",
              s.choice(user, "S_KANKEI",
                  texts({"", "本人", "妻", "子供", "兄弟", registering ? "親戚" : "親族", "その他"}))},
          {"請求者名", s.box(user, "SNAME", 26)},
          {registering ? "請求先電話" : "請求者電話", s.box(user, "STEL", 15)},
          {"郵便番号", postalSearch(s, user, "SYUBIN", "SADDRESS")},
          {registering ? "請求先携帯電話" : "請求先携帯", s.box(user, "S_KEITI", 15)},
          {"請求住所", s.box(user, "SADDRESS", 60), 2},
          {registering ? "請求先建物" : "請求者建物名", s.box(user, "STATEMONO", 60), 2},
      });
}

QWidget *accountFields(Screen &s, Record &user) {
  return s.panel(
      "引落口座", {
                      {"銀行名",
                          bankBoxes(s, user,
                              {"BANK_CODE", "GINKOU_MEI", "BANK_SITENCODE", "GINKOU_SYUTENMEI"}, "SIHARA_F"),
                          2},
                      {"口座種類", s.choice(user, "GINKOU_YOKINSYURUI", texts({"", "普通", "当座"}))},
                      {"口座番号", s.box(user, "GINKOU_KOUZANO", 12)},
                      {"口座名", s.box(user, "KOZA_NAME", 30), 2},
                  });
}

void nameCodes(Record &user) {
  const auto name = [&](const QString &text, const QString &code, const Choices &all) {
    user.compute(text, Kind::Text, [code, all](const Row &r) -> Value { return all.text(r[code]); });
  };
  name("care level", "NINTEI_F", careLevels());
  name("insurer", "HOKENNO", insurerNames());
  name("cost class", "HIYOU_F", payers());
  name("public assistance", "SEIKATUHOGO_F", publicAssistance());
  name("payment", "SIHARA_F", paymentWays());

  const auto code = [&](const QString &shown, const QString &column) {  // 0 stands for nobody
    user.compute(
        shown, Kind::Integer, [column](const Row &r) { return r.integer(column) ? r[column] : Value(); });
  };
  code("office", "SYISETU_CODE");
  code("care manager", "KEA_KODE");
}
