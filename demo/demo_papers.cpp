// The papers of a demo and their two menus: one for the
// whole demo, one for what is left to fetch after a switch.
#include "app/code_names.h"
#include "app/dm_data.h"
#include "customers/user.h"
#include "demo.h"
#include "doors.h"
#include "platform/print/preview.h"
#include "rental/pickup_requests.h"
#include "rental/pickups/completion.h"
#include "vouchers/codes.h"
#include "vouchers/pickup_request.h"
#include "vouchers/print_menu.h"

namespace {
Printed printedDemo(const LineChoice &lines = {}) {
  Printed v = printedVoucher(dmdata.dmDEN_NO, lines);
  v.lines = withPickupDays(v.lines);
  return v;
}

// No pickup paper names what stays there, or has come back before. Once all has, it is a copy of what it was.
Printed stillOut(const LineChoice &lines = {}) {
  Printed v = printedDemo(lines);
  v.lines.removeIf(staysThere);
  if (v.lines.isEmpty()) throw Refused("引き上げ予定は、ありません");
  const QList<Value> returned = returnedLines(v.header["DEN_NO"]);
  const auto isBack = [&returned](const Row &line) { return returned.contains(line["NO_ID"]); };
  if (!std::ranges::all_of(v.lines, isBack)) v.lines.removeIf(isBack);
  return v;
}

Printed leftToFetch() {
  return stillOut({.where = "MITUMORI_F <= :DEMO", .with = {{"DEMO", Stage::DemoOrdered}}});
}

const QString forUser = "(お客様用)", forCareManager = "(ケアマネ報告用)", forFirm = "(当社保管用)";

void opening(VoucherPaper &p, const QString &sentence) {
  p.parties();
  p.careManager();
  p.say(sentence);
}

QList<TableColumn> lentColumns(const QString &product, const QString &pickup) {
  return {codeColumn("商品番号"), productColumn(product), quantityColumn(), dayColumn("納品日", "NOUHIN_DAY"),
      dayColumn(pickup + "日", "HIKIAGE_DAY"), dayColumn(pickup + "時間", "HIKIAGE_TIME")};
}

Pages deliveryNote(const Printed &v, const Copy &copy) {
  VoucherPaper p(v, copy);
  opening(p, "以下のとおり納品いたしました。");
  p.lines(lentColumns("品名", "引上げ"), 13);
  p.foot({"査印", "担当", "配送"});
  return p;
}

Pages receipt(const Printed &v, const Copy &copy, const QString &sentence, const QString &product, int rows) {
  VoucherPaper p(v, copy);
  opening(p, sentence);
  p.lines(lentColumns(product, "引上"), rows);
  p.remarks("備考", {}, {"受領印", "査印", "担当", "配送"});
  return p;
}

Pages deliveryPapers(const Printed &v) {
  const auto received = [&v](const QString &mark) {
    return receipt(v, {"デモ受領書", mark}, "以下の商品を納品いたしました。", "品名", 13);
  };
  return deliveryNote(v, {"デモ納品書", forUser}) + received(forUser) +
         deliveryNote(v, {"デモ納品報告", forCareManager}) + received(forFirm);
}

Pages pickupReceipts(const Printed &v, const QString &first, const QString &second) {
  const auto copy = [&v](const QString &mark) {
    return receipt(v, {"デモ引上受領書", mark}, "以下の商品の引き上げを完了いたしました。", "品名・型式", 10);
  };
  return copy(first) + copy(second);
}

Pages pickupNotes(const Printed &v) {
  const auto note = [&v](const Copy &copy, const QString &notice) -> Pages {
    VoucherPaper p(v, copy);
    p.parties();
    p.careManager("介護支援事業者名");
    p.say("以下のデモ商品の引上を終了いたしました。");
    p.lines(
        {codeColumn("商品番号"), {"品名", 0, {"HINMEI"}}, {"型式", 50, {"KATASIKI"}}, quantityColumn()}, 15);
    p.foot({"査印", "担当", "確認"}, notice);
    return p;
  };
  return note({"デモ引上書", forUser}, "引き続きご利用を希望される方は、当社にご連絡ください。") +
         note({"デモ引き上げ報告", forCareManager}, {});
}

Pages voucherSheet(const Printed &v) {
  const Choices taxes{{TaxClass::Included, "内税"}, {TaxClass::Added, "外税"}, {TaxClass::None, "非税"}};
  const auto amount = [](const QString &caption, const QString &column) {
    return amountColumn(caption, column, Look::Amount, 14);
  };
  VoucherPaper p(v, {"デモ伝票", "（社内用）"}, {.day = v.header["NYURIXYOKU_DAY"]});
  p.user();
  p.billing();
  p.office();
  p.delivery({p.fact("引上予定日", "HIKIAGE_DAY"), p.fact("予定時間", "HIKIAGE_TIME", 2)});
  p.figures("レンタルになった場合の金額", p.monthlyTotals());
  p.lines({codeColumn("商コード"), productColumn(), {"仕入先", 26, {"SIIRESAKI_NAME"}}, quantityColumn(),
              amountColumn("単位", "TANI2", Look::Amount, 11), amount("金額", "M_KINGAKU"),
              {"税区", 10, {"ZEI_F"}, Look::Plain, Qt::AlignHCenter, taxes},
              amountColumn("税額", "M_ZEIGAKU", Look::Amount, 11),
              {"原価\n仕入合計", 16, {"M_GENKA", "M_SIIREGAKU"}, Look::Amount}, amount("利益額", "M_RIEKI")},
      10, 0);
  return p;
}

// Whoever rents it pays his share of today, not that of the day on which it was lent.
Printed ifRentedNow(Printed v) {
  const qint64 share = termsOf(userCard(v.header.integer("HON_CODE"))).HOKEN_RITU;
  for (Row &line : v.lines) {
    line = chargedAt(line, share);
    line.set("PUBLIC", line.integer("KOKUHO_SEIKYU") + line.integer("KOUHI_SEIKYU"));
  }
  Record header;
  header.take({{v.header}, v.header.columns});
  RowSet lines;
  lines.take(v.lines);
  writeTotals(header, lines);
  v.header = header.row();
  return v;
}

Pages feeGuide(const Printed &v) {
  QList<Fee> fees;
  for (const Row &line : v.lines) fees << Fee{line};
  return feeEstimate(v, fees, Months::One);
}

Pages estimate(const Printed &v) {
  VoucherPaper p(v, {"レンタル見積書", {}});
  opening(p, "レンタルした場合のお見積もり");
  p.section({},
      {{"費用負担", v.named("HIYOU_F", payers())}, p.fact("レンタル期間", "RENTARU_KIKAN"),
          p.fact("電話番号", "TEL")},
      3, {.size = 10});
  p.lines(
      {productColumn("品名"), quantityColumn(), amountColumn("月額レンタル料", "M_SEIKYU", Look::Amount, 30),
          amountColumn("国保・公費負担", "PUBLIC", Look::Amount, 30),
          amountColumn("お客様負担額", "RIYOUSA_SEIKYU", Look::Total, 30)},
      12);
  p.foot({},
      "※介護保険を利用する場合は、お客様負担額は原則として1割負担となります。"
      "しかし、認定分の単位を超過した場合は、超過分は、お客様負担となります。\n"
      "※利用期間が、半月の場合は、請求額が、半分になります。\n"
      "※お客様の計画された単位数を超過した金額分は、お客様のご負担となります。");
  return p;
}

bool print(QWidget *owner, const QList<Pages> &papers) {
  bool printed = false;
  for (const Pages &pages : papers) printed |= preview(owner, pages);
  return printed;
}

bool askSuppliers(QWidget *owner, const Printed &v, const QString &title) {
  const QList<Pages> requests = pickupRequests(v, {title});
  if (requests.isEmpty()) throw Refused("引き上げ予定は、ありません");
  return print(owner, requests);
}

void openPickups(Transaction &t, qint64 DEN_NO) {
  markDelivered(t, DEN_NO);
  t.run("update DEN_SUB set HIKIAGE_F = :DUE where DEN_NO = :NO", {{"DUE", PickupNote::Due}, {"NO", DEN_NO}});
}
}  // namespace

SCREEN(Tdemodeninfrm) { return print(owner, {voucherSheet(ifRentedNow(printedDemo()))}); }
SCREEN(Treninfrm) { return print(owner, {estimate(ifRentedNow(printedDemo()))}); }
SCREEN(TDEMONOUFRM) { return print(owner, {deliveryPapers(printedDemo())}); }
SCREEN(TDEMOHIKIAGE_JIXYUFRM) { return print(owner, {pickupReceipts(stillOut(), forUser, forFirm)}); }
SCREEN(Tdemo_HIKI_INFRM) { return print(owner, {pickupNotes(stillOut())}); }
SCREEN(TDEMO_HIKITORIIRAI_FRM) { return askSuppliers(owner, stillOut(), "デモ引取依頼書"); }

SCREEN(Tinsatufrm2) {
  const auto delivered =
      onceCompleted("納品完了されていません。引上各種印刷は、納品後しか印刷ができません。");
  const QList<PrintButton> delivery{
      {"デモ伝票印刷", show<Tdemodeninfrm>},
      {"レンタルになった場合の料金案内",
          [](QWidget *menu) { return preview(menu, feeGuide(ifRentedNow(printedDemo()))); }},
      {"デモ納品書（受領含）", show<TDEMONOUFRM>, onceCompleted("納品完了処理が、終了されていません."),
          openPickups},
  };
  const QList<PrintButton> pickup{
      {"デモ引上依頼書", show<TDEMO_HIKITORIIRAI_FRM>, delivered},
      {"デモ引上受領書", show<TDEMOHIKIAGE_JIXYUFRM>, delivered},
      {"デモ引き上げ書", show<Tdemo_HIKI_INFRM>, delivered},
  };
  return printMenu(owner, "デモ印刷MENU", {{"見積・納品印刷", delivery}, {"引き上印刷", pickup}});
}

SCREEN(TDEMO_HIKI_INKIRIFRM) { return askSuppliers(owner, leftToFetch(), "デモ引上依頼書"); }
SCREEN(TDEMO_HIKI_INSATUFRM) { return print(owner, {pickupNotes(leftToFetch())}); }
SCREEN(TDEMOJIXYURIXYOU_KEIRIFRM) { return print(owner, {pickupReceipts(leftToFetch(), forUser, forUser)}); }

SCREEN(Tidemonsatufrm) {
  const QList<PrintButton> pickup{
      {"デモ引上依頼書", show<TDEMO_HIKI_INKIRIFRM>},
      {"デモ引き上げ書", show<TDEMO_HIKI_INSATUFRM>},
      {"デモ引上受領書", show<TDEMOJIXYURIXYOU_KEIRIFRM>},
  };
  return printMenu(owner, "デモ引上印刷MENU", {{"引き上印刷", pickup}});
}
