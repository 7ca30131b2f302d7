#include "areas.h"

#include <QGridLayout>

#include "activity/doors.h"
#include "app/carried.h"
#include "app/code_names.h"
#include "app/masters/chosen.h"
#include "app/masters/doors.h"
#include "app/masters/reading.h"
#include "app/postal.h"
#include "customers/doors.h"
#include "customers/user.h"
#include "later.h"
#include "units.h"

QWidget *wide(QWidget *w) {
  w->setMinimumWidth(40);
  w->setMaximumWidth(QWIDGETSIZE_MAX);
  w->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
  return w;
}

static QPushButton *slim(QPushButton *b, bool shown = true) {
  b->setFixedWidth(b->fontMetrics().horizontalAdvance(b->text()) + 22);
  if (!shown) b->hide();
  return b;
}

QPushButton *tool(VoucherScreen &s, const QString &caption, std::function<void()> action) {
  return slim(s.aside(caption, std::move(action)), !s.onlyShows);
}

QWidget *address(VoucherScreen &s, const QString &column, const QString &next, const QString &caption,
    std::function<void()> fill) {
  Record &h = s.v.header;
  QLineEdit *first = s.box(h, column);
  if (!s.onlyShows)
    s.onEnter(first, [=, &s, &h] {
      if (h.has(column) || !h.has("NAME"))
        s.focus(next);
      else
        fill();
    });
  return s.row({wide(first), tool(s, caption, fill)});
}

QWidget *userArea(VoucherScreen &s) {
  Record &h = s.v.header;
  const auto byReading = [&s, &h] {
    const QString next = h.row().has("FURIGANA") ? "NAME" : "FURIGANA";  // somebody new goes on with the name
    try {
      handUserReading(h.text("FURIGANA"));
    } catch (const Refused &e) { throw Refused(e.what(), next); }
    s.takeUser(show<THON_FURI_SEKIFRM>, UserSearch::Reading);
    if (!s.v.hasCard()) s.focus(next);
  };
  const auto ofOffice = [&s, &h] {
    refuseAny({needs(h, "SYSETU_CODE", "先に施設を選択してください").at("SYSSETU_NME")});
    dmdata.dmSYSETU_CODE = h.integer("SYSETU_CODE");
    dmdata.dmSYSSETU_NME = h.text("SYSSETU_NME");
    if (!connection->integer("select count(*) from HON_MASTER where SYISETU_CODE = :OFFICE",
            {{"OFFICE", dmdata.dmSYSETU_CODE}}))
      throw Refused("選択された事業者に利用者は登録されておりません。", "SYSSETU_NME");
    s.takeUser(show<ThonTfrm>, UserSearch::Office);
  };
  const auto find = [&s](const QString &caption, std::function<void()> how) {
    return slim(s.aside(caption, std::move(how)), s.form.takesUser);
  };
  const Choices yesNo = texts({"有", "無し"});
  auto *reading = readingBox(s, h, "FURIGANA");
  auto *search = find("検索", byReading);
  auto *name = s.box(h, "NAME");
  if (s.form.takesUser) s.withPicker(name, ofOffice);
  if (s.form.takesUser)
    s.onEnter(reading, [&s, byReading] {
      if (s.v.hasCard())
        s.focus("NAME");
      else
        byReading();
    });
  return s.panel("利用者",
      {
          {"振り仮名", s.row({wide(reading), search}), 2},
          {"利用者名",
              s.row({wide(name),
                  find("利用一覧", [&s] { s.takeUser(show<Thonzenkenfrm>, UserSearch::List); })}),
              2},
          {"コード", s.fixed(h, "HON_CODE", 8)},
          {"ﾗﾝｸ", wide(s.choice(h, "RANKU", texts({"得意", "優良", "顧客", "見込"})))},
          {"生年月日", s.row({s.box(h, "BIRTHDAY", 10), s.fixed(h, "AGE", 3), s.note("歳"), nullptr}), 2},
          {"性別", wide(s.choice(h, "SEIBETU_F", sexes()))},
          {"感染症", wide(s.choice(h, "KANSEN_F", yesOrNo()))},
          {"電話", wide(s.box(h, "TEL")), 2},
          {"携帯", wide(s.box(h, "KEITAITEL")), 2},
          {"〒", postalSearch(s, h, "YUBIN", "ADDRESS"), 2},
          {"住所", wide(s.box(h, "ADDRESS")), 2},
          {"建物名", wide(s.box(h, "TATEMONO")), 2},
          {"建物区分", wide(s.choice(h, "TATE", texts({"戸建", "集合住宅", "その他"})))},
          {"駐車場", wide(s.choice(h, "TYUSIXYAJIXYOU", yesNo))},
          {"ｴﾚﾍﾞｰﾀｰ", wide(s.choice(h, "EREBETER", yesNo))},
      },
      2);
}

QList<Entry> officeEntries(VoucherScreen &s) {
  Record &h = s.v.header;
  const auto newOffice = [&s, &h] {
    if (s.show<Tsysetusinkifrm>(&s))
      take(h, 0,
          {{"SYSETU_CODE", &dmdata.dmSYSETU_CODE}, {"SYSSETU_NME", &dmdata.dmSYSSETU_NME},
              {"JIGYOSHANO", &dmdata.dmJIGYOSHANO}});
  };
  const auto newCareManager = [&s, &h] {
    refuseAny({needs(h, "SYSETU_CODE", "先に施設を選択してください。").at("SYSSETU_NME")});
    hand(h.row(), {{"SYSETU_CODE", &dmdata.dmSYSETU_CODE}, {"SYSSETU_NME", &dmdata.dmSYSSETU_NME}});
    if (s.show<Tkeasinkihonfrm>(&s))
      take(h, 0, {{"KEAMANECODE", &dmdata.dmKEAMANECODE}, {"KEAMANENAME", &dmdata.dmKEAMANENAME}});
  };
  return {
      {"事業者", s.row({wide(officeBox(s, h, "SYSSETU_NME", "SYSETU_CODE")), tool(s, "新", newOffice)}), 2},
      {"ケアマネ",
          s.row({wide(careManagerBox(s, h, "KEAMANENAME", "KEAMANECODE", "SYSETU_CODE")),
              tool(s, "新", newCareManager)}),
          2},
  };
}

QList<Entry> certificationEntries(VoucherScreen &s) {
  Record &h = s.v.header;
  return {
      {"介護認定", wide(s.choice(h, "NINTEI_F", careLevels()))},
      {"区分", wide(s.choice(h, "NIN_SINSEI_F", certificationStates()))},
      {"認定期限",
          s.row({s.box(h, "KAIGONINTEI_DAY1", 10), s.note("～"), s.box(h, "KAIGONINTEI_DAY2", 10), nullptr}),
          2},
  };
}

QList<Entry> insurerEntries(VoucherScreen &s) {
  Record &h = s.v.header;
  return {
      {"保険者", wide(s.choice(h, "HOKENNO", insurerNames())), 2},
      {"被保険者番号", s.box(h, "KAIGOHOKEN_NO", 11), 2},
  };
}

QList<Entry> remarkEntries(VoucherScreen &s) {
  Record &h = s.v.header;
  const Choices remarks = userRemarks();
  return {
      {"備考1", wide(s.choice(h, "BI_CODE", remarks)), 2},
      {"備考2", wide(s.choice(h, "BI_CODE2", remarks)), 2},
  };
}

QWidget *insuranceArea(VoucherScreen &s, bool (*runningRentals)(QWidget *)) {
  Record &h = s.v.header;
  const auto inUse = [&s, &h, runningRentals] {
    if (!s.v.units.integer("KINGAKU")) throw Refused("レンタル中の商品は、ありません");
    dmdata.dmHON_CODE = h.integer("HON_CODE");
    runningRentals(&s);
  };
  QList<Entry> entries = officeEntries(s);
  entries << certificationEntries(s);
  entries << Entry{"介護・予防", wide(s.fixed(h, "YOBOU")), 2};
  entries << insurerEntries(s);
  entries << QList<Entry>{
      {"ｹｱﾌﾟﾗﾝ作成", wide(s.choice(h, "KEAPLAN_F", carePlanMakers())), 2},
      {"計画単位", wide(s.box(h, "GENDO_TANI", 7, Look::Amount))},
      {"利用可能", wide(s.fixed(s.v.units, "RIYOU_KANOUTANI", 7, Look::Amount))},
      {"使用中",
          s.row({s.fixed(s.v.units, "GENTAN", 7, Look::Amount), slim(s.aside("確認", inUse)), nullptr}), 2},
  };
  entries << remarkEntries(s);
  return s.panel("介護保険・ケアプラン", entries, 2);
}

QList<Entry> addresseeEntries(VoucherScreen &s, const QString &next) {
  Record &h = s.v.header;
  const auto sameAsUser = [&s, &h, next] {
    h.copy(
        h.row(), {{"HON_CODE", "SHON_CODE"}, {"NAME", "SNAME"}, {"YUBIN", "SYUBIN"}, {"ADDRESS", "SADDRESS"},
                     {"TATEMONO", "STATEMONO"}, {"TEL", "STEL"}, {"KEITAITEL", "S_KEITAI"}});
    s.focus(next);
  };
  return {
      {"支払先", address(s, "SNAME", "STEL", "利用請求同一", sameAsUser), 2},
      {"電話", wide(s.box(h, "STEL")), 2},
      {"携帯", wide(s.box(h, "S_KEITAI")), 2},
      {"〒", postalSearch(s, h, "SYUBIN", "SADDRESS"), 2},
      {"住所", wide(s.box(h, "SADDRESS")), 2},
      {"建物", s.row({wide(s.box(h, "STATEMONO")), s.captioned("コード", s.fixed(h, "SHON_CODE", 5))}), 2},
  };
}

QList<Entry> assistanceEntries(VoucherScreen &s) {
  Record &h = s.v.header;
  return {
      {"生活保護",
          s.row({wide(s.choice(h, "SEIKATUHOGO_F", publicAssistance())),
              s.captioned("負担率", s.row({s.box(h, "KOUHI_RITU", 3), s.box(h, "KOUHI_RITU2", 3)}))}),
          2},
      {"受給者番号",
          s.row(
              {wide(s.box(h, "JIXYUKIXYUUSIA_NO")), s.captioned("負担者番号", wide(s.box(h, "FUTANSA_NO")))}),
          2},
  };
}

QWidget *payerArea(VoucherScreen &s) {
  Record &h = s.v.header;
  const auto pickBank = [&s, &h] {
    searchBank(s, h, {"BANK_CODE", "GINKOU_NAME", "BANK_SITEN_CODE", "GINKOU_SYITEN"});
  };
  const auto bankBox = [&s, &h, pickBank](const QString &column) {
    auto *b = s.picked(h, column, pickBank);
    if (s.onlyShows) return wide(b);
    s.follow(h, b, [&h, b] {  // Enter asks for the account only when it is debited
      b->setFocusPolicy(h.integer("SIHARAI_F") == PaymentWay::Debit ? Qt::StrongFocus : Qt::ClickFocus);
    });
    return wide(b);
  };
  QList<Entry> entries = assistanceEntries(s);
  entries << addresseeEntries(s, "SIHARAI_F");
  entries << QList<Entry>{
      {"支払",
          s.row({wide(s.choice(h, "SIHARAI_F", paymentWays())),
              s.captioned("翌月", s.row({s.choice(h, "SYUKIN", paydays(), 5), s.note("日")}))}),
          2},
      {"銀行", s.row({bankBox("GINKOU_NAME"), s.fixed(h, "BANK_CODE", 4)}), 2},
      {"支店", s.row({bankBox("GINKOU_SYITEN"), s.fixed(h, "BANK_SITEN_CODE", 4)}), 2},
      {"種類", wide(s.choice(h, "GINKOUI_KOUZASYURUI", texts({"普通", "当座"})))},
      {"口座番号", wide(s.box(h, "GINKOU_KOUZANO"))},
      {"口座名",
          s.row({wide(s.box(h, "KOUZA_NAME")), tool(s, "支払先", [&h] { h.set("KOUZA_NAME", h["SNAME"]); })}),
          2},
  };
  return s.panel("支払", entries, 2);
}

QList<Entry> deliveryEntries(VoucherScreen &s) {
  Record &h = s.v.header;
  const auto to = [&s, &h](const QString &caption, Recipient::Code who) {
    return tool(s, caption, [&s, &h, who] {
      const QString from = who == Recipient::Payer ? "S" : "";
      if (who != Recipient::Shop)
        refuseAny({
            needs(h, from + "NAME", "先に利用者名を入力してください"),
            needs(h, from + "ADDRESS", "先に利用者住所をしてください"),
        });
      deliverTo(s.v, who);
    });
  };
  return {
      {"配送区分", wide(s.choice(h, "HAISOU_F", deliveryKinds())), 2},
      {"",
          s.row({to("利用者", Recipient::User), to("支払先", Recipient::Payer), to("店舗", Recipient::Shop),
              nullptr}),
          2},
      {"配送先名", wide(s.box(h, "HAISOU_NAME")), 2},
      {"配送電話", s.box(h, "HAISOU_TEL", 12), 2},
      {"〒", postalSearch(s, h, "HAISOU_YUBIN", "HAISOU_ADRESS"), 2},
      {"配送住所", wide(s.box(h, "HAISOU_ADRESS")), 2},
      {"建物名", wide(s.box(h, "HAISOU_TATEMONO")), 2},
      {"連絡事項", s.memo(h, "HAISOU_RENRAKU", 2), 2},
  };
}

QWidget *sideBySide(VoucherScreen &s, const QList<QWidget *> &areas) {
  for (QWidget *area : areas) {
    static_cast<QGridLayout *>(area->layout())->setColumnStretch(1, 1);
    area->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
    area->setMinimumWidth(dense() ? 310 : 330);
  }
  return s.row(areas);
}

QWidget *inOneLine(VoucherScreen &s, const QList<Entry> &entries) {
  return s.panel("", entries, int(entries.size()));
}

QWidget *planWarning(VoucherScreen &s) {
  auto *l = new QLabel(&s);
  l->setStyleSheet("color: #B3261E");
  if (s.onlyShows) return l;
  const auto show = [l, &v = s.v] { l->setText(exceedsPlan(v) ? "計画単位超過確認" : ""); };
  s.follow(s.v.lines, l, show);
  s.follow(s.v.units, l, show);
  s.follow(s.v.header, l, show);
  return l;
}

static bool hasProspects(const Voucher &v) {
  return connection->integer("select count(*) from NIXTUPOU_MIKOMI where CODE = :USER and MIKOMI_T > 0",
      {{"USER", v.header["HON_CODE"]}});
}

QWidget *plannedCompletion(VoucherScreen &s, const QString &column) {
  auto *ahead = new QLabel(&s);
  s.follow(s.v.header, ahead, [&v = s.v, ahead, column] {
    const QDate day = completedAhead(v, column);
    ahead->setText("→ 予定日 " + display(day));
    ahead->setVisible(day.isValid());
  });
  return ahead;
}

void remindOfProspects(VoucherScreen &s) {
  if (hasProspects(s.v))
    s.message(
        "見込み情報があります。見込みに対して売上が、発生した場合は、見込メンテで該当見込を削除してください");
}

QWidget *prospectsButton(VoucherScreen &s) {
  auto *b = s.button("見込メンテ", [&s] {
    hand(s.v.header.row(), {{"HON_CODE", &dmdata.dmHON_CODE}, {"NAME", &dmdata.dmHON_NAME},
                               {"KAIGOHOKEN_NO", &dmdata.dmHIHOKENNNO}, {"SYAINCODE", &dmdata.dmSYAINCODE}});
    s.show<Tmikomi_mente_RIYOU_FRM>(&s);
  });
  b->setVisible(hasProspects(s.v));
  return b;
}
