#include "areas.h"

#include "app/carried.h"
#include "app/masters/chosen.h"
#include "app/masters/doors.h"
#include "app/postal.h"
#include "codes.h"
#include "vouchers/areas.h"
#include "vouchers/selling.h"

namespace {
QWidget *billArea(VoucherScreen &s) {
  QList<Entry> entries = addresseeEntries(s, "SYUKIN_F");
  return s.panel("請求先・支払", entries << termsEntries(s), 2);
}

QWidget *siteArea(VoucherScreen &s) {
  Record &h = s.v.header;
  const auto usersHome = [&s, &h] {
    refuseAny({needs(h, "NAME", "先に利用者名を入力してください"),
        needs(h, "ADDRESS", "先に利用者住所をしてください")});
    deliverTo(s.v, Recipient::User);
    s.focus("HONNIN_KANKEI");
  };
  const auto ownedBy = [&](const QString &caption, const QString &column) {
    return tool(s, caption, [&h, column] { h.set("TATE_SYOYU_NAME", h[column]); });
  };
  return s.panel("改修・配送先",
      {
          {"氏名", address(s, "HAISOU_NAME", "HAISOU_TEL", "利用者", usersHome), 2},
          {"電話", s.box(h, "HAISOU_TEL", 12), 2},
          {"〒", postalSearch(s, h, "HAISOU_YUBIN", "HAISOU_ADRESS"), 2},
          {"住所", wide(s.box(h, "HAISOU_ADRESS")), 2},
          {"建物名", wide(s.box(h, "HAISOU_TATEMONO")), 2},
          {"連絡事項", s.memo(h, "HAISOU_RENRAKU", 2), 2},
          {"建物所有",
              s.choice(
                  h, "HONNIN_KANKEI", texts({"本人", "配偶者", "子", "孫", "兄弟", "親戚", "その他"}), 8),
              2},
          {"所有者名",
              s.row({wide(s.box(h, "TATE_SYOYU_NAME")), ownedBy("本人", "NAME"), ownedBy("請求先", "SNAME")}),
              2},
      },
      2);
}

QWidget *contentsArea(VoucherScreen &s) {
  const auto tick = [&s](Work::Code work, const QString &caption, int span = 1) {
    return Entry{"", s.tick(s.v.header, Work::tick(work), caption), span};
  };
  return s.panel("改修内容",
      {
          tick(Work::Handrail, "1.手すりの取り付け"),
          tick(Work::Step, "2.段差解消"),
          tick(Work::Floor, "3.すべり防止及び移動の円滑化のための床または、通路面の材料変更", 2),
          tick(Work::Door, "4.引戸等への扉の切り替え"),
          tick(Work::Toilet, "5.洋式便器などへの便器の取替え"),
          tick(Work::Incidental, "6.その他1から5までの改修に付帯する住宅改修", 2),
      },
      2);
}

QWidget *accountArea(VoucherScreen &s) {
  Record &h = s.v.header;
  const auto findBank = [&s, &h] {
    const QList<Carried> names{
        {"J_GINKOU", &dmdata.dmGINKOU_NAME}, {"J_SITRN_NAME", &dmdata.dmGINKOU_SYITEN}};
    clear(names + QList<Carried>{{"", &dmdata.dmBANK_CODE}, {"", &dmdata.dmBANK_SITEN_CODE}});
    if (s.show<Tbankkenfrm>(&s)) take(h, 0, names);
  };
  return s.panel("国保振込先",
      {
          {"金融機関名", s.row({wide(s.box(h, "J_GINKOU")), tool(s, "銀行検索", findBank)}), 2},
          {"支店名", wide(s.box(h, "J_SITRN_NAME")), 2},
          {"種類", s.choice(h, "J_SYURUI", texts({"普通", "当座"}), 4)},
          {"口座番号", wide(s.box(h, "J_KOUZANO"))},
          {"口座名義", wide(s.box(h, "J_MEIGI")), 2},
      },
      2);
}

struct Stand {  // of the works: what the header asks for beside the plan
  QString dayCaption;
  bool finished = true, certifiedByMonth = false;
};

QWidget *worksArea(VoucherScreen &s, const Stand &stand) {
  Record &h = s.v.header;
  const auto dayAndTime = [&](const QString &day, const QString &time) {
    return s.row({s.box(h, day, 10), s.choice(h, time, texts({"AM", "PM"}), 3)});
  };
  QList<Entry> entries{
      {"着工日", dayAndTime("KOUJI_DAY1", "KOUKI_TIME1")},
      {"完成日", dayAndTime("KOUJI_DAY2", "KOUKJI_TIME2")},
      {"施工区分", s.choice(h, "KOUJI_HOUHOU", texts({"外注施工", "営業施工", "工事施工"}), 8)},
      {"合計施工時間", s.box(h, "KOUJI_YOTEITIME", 5)},
      {"施工担当", staffBox(s, h, "KOU_SYAIN", "KOU_SYAIN_CODE")},
  };
  if (!stand.dayCaption.isEmpty()) entries << Entry{stand.dayCaption, s.box(h, "KANRIXYOU_DAY", 10)};
  if (stand.finished) entries << paymentStateEntry(s);
  if (s.onlyShows) entries << deliveryNoteEntry(s);
  return s.panel("住宅改修内容", entries, 2);
}

Entry reasonEntry(VoucherScreen &s) {
  QLineEdit *reason = s.box(s.v.header, "SAGAKU_RIYU", 40);
  if (!s.onlyShows)
    reason->setPlaceholderText("発注時点と改修完了時に利益が、変わった場合その理由を必ず入力してください。");
  return {"差額理由", wide(reason)};
}

QWidget *header(VoucherScreen &s, const Stand &stand) {
  QWidget *parties =
      sideBySide(s, {userArea(s), careArea(s, stand.certifiedByMonth), billArea(s), siteArea(s)});
  QWidget *works = s.row({contentsArea(s), worksArea(s, stand), accountArea(s)});
  QList<Entry> benefit = benefitEntries(s);
  if (stand.finished) benefit << reasonEntry(s);
  return s.column({parties, works, inOneLine(s, benefit)});
}
}  // namespace

QWidget *plannedWorksHeader(VoucherScreen &s) {
  return header(s, {.dayCaption = "完了月日予定", .finished = false});
}

QWidget *finishingHeader(VoucherScreen &s) { return header(s, {}); }

QWidget *blackVoucherHeader(VoucherScreen &s) { return header(s, {"完了月日"}); }

QWidget *correctionHeader(VoucherScreen &s) {
  return header(s, {.dayCaption = "完了月日", .certifiedByMonth = true});
}

QWidget *shownWorksHeader(VoucherScreen &s) { return s.column({header(s, {"完了日"}), stateArea(s)}); }
