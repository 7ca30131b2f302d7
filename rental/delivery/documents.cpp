// The documents of a rental for its user, its care manager and the firm: contract, delivery note, receipt,
// voucher sheet. All but the voucher sheet can be printed again later, from the lines as they stood when the
// rental was delivered. So a contract is either one of today, or a copy of the one of that day.
#include "documents.h"

#include "app/dm_data.h"
#include "customers/user.h"
#include "doors.h"
#include "platform/print/preview.h"
#include "vouchers/codes.h"
#include "vouchers/papers.h"
#include "vouchers/voucher.h"

Printed printedRental(qint64 DEN_NO, From from) {
  return printedVoucher(DEN_NO, {.where = "MITUMORI_F >= :MADE",
                                    .with = {{"MADE", Stage::Made}},
                                    .order = "SERVISE_CODE, SYOHIN_CODE",
                                    .table = from == From::Voucher ? "DEN_SUB" : "DEN_SUB_KEIYAKU"});
}

Printed rentedToday(qint64 DEN_NO) {
  Voucher its;
  its.open(DEN_NO);
  its.refreshUser();
  its.header.copy(its.card, {{"SYAIN", "SYAIN"}});
  Printed v = printedRental(DEN_NO);
  v.header = its.header.row();
  for (Row &line : v.lines) line = chargedAt(line, termsOf(v.header).HOKEN_RITU);
  return v;
}

namespace {
const QString shareNotes =
    "※介護保険を利用する場合は、お客様負担額は原則として1割負担となります。\n"
    "※お客様の計画された単位数を超過した金額分は、お客様のご負担となります。\n"
    "※利用期間が、半月の場合は、請求額が、半分になります。";

QString payment(const Printed &v) {
  return Choices{{PaymentWay::Collection, "集金"}, {PaymentWay::Debit, "銀行振替"}}.text(
      v.header["SIHARAI_F"]);
}

void deliveredLines(VoucherPaper &p, From from, const QString &sentence, Look fees) {
  p.parties();
  p.careManager();
  p.say(sentence);
  p.lines({codeColumn("商品コード"), productColumn(), dayColumn("納品日", "NOUHIN_DAY"), periodColumn(),
              quantityColumn(), amountColumn("レンタル\n料金", "M_SEIKYU", fees, 18),
              amountColumn("国保・\n公費負担", "PUBLIC", fees, 18),
              amountColumn("お客様\n負担額", "RIYOUSA_SEIKYU", Look::Total, 18)},
      from == From::Voucher ? 14 : 13);
}

Pages deliveryNote(const Printed &v, From from, const Copy &copy, const QString &notes) {
  VoucherPaper p(v, copy);
  deliveredLines(p, from, "以下の商品を納品いたしました。", Look::Total);
  p.foot({"査印", "担当", "配送"}, notes);
  return p;
}

// It says what came. Until that month is over, what is corrected of a line holds for its delivery, too.
From delivered() {
  const Month its(voucherHeader(dmdata.dmDEN_NO).day("KANRIXYOU_DAY"));
  return its < Month::current() ? From::Contract : From::Voucher;
}

Pages receipt(From from) {
  const Printed v = printedRental(dmdata.dmDEN_NO, from);
  VoucherPaper p(v, {"レンタル受領書", "(店舗控え用)"});
  deliveredLines(p, from, "以下商品を受領しました。", Look::Amount);
  p.remarks("備考", {}, {"受領印", "査印", "担当", "配送"});
  return p;
}

Pages notesAndReceipt(From from) {
  const Printed v = printedRental(dmdata.dmDEN_NO, from);
  return deliveryNote(v, from, {"レンタル納品書", "(お客様用)"}, shareNotes) +
         deliveryNote(v, from, {"レンタル納品報告書", "(ケアマネ報告用)"}, {}) + receipt(from);
}

// The insurance, where it pays for some of the lines
qint64 paidBy(const Printed &v) {
  qint64 payer = CostClass::SelfPay;
  for (const Row &line : v.lines)
    if (const qint64 its = line.integer("HIYOU_F")) payer = qMin(payer, its);
  return payer;
}

qint64 assistanceOf(const Printed &v) {
  qint64 funds = Assistance::None;
  for (const Row &line : v.lines) funds = qMax(funds, line.integer("SEIKATUHOGO_F"));
  return funds;
}

Pages contract(const Printed &v, const Value &day, const Copy &copy, bool toBeSigned) {
  const Choices insured{{CostClass::Insured, "有"}, {CostClass::AppliedFor, "申請中"},
      {CostClass::SelfPay, "なし（自己負担）"}};
  const Choices assisted{{Assistance::None, "利用無し"}, {Assistance::BesideInsurance, "国保・公費負担"},
      {Assistance::Alone, "公費負担"}};
  const double termsAndNotes = 44;
  VoucherPaper p(v, copy, {.dayCaption = "契約日", .day = day});
  p.contractParties();
  p.paragraph(
      "ご利用者（以下「甲」といいます）と当社（以下「乙」といいます）は、"
      "別紙契約条項に従い、以下の通りレンタル契約を締結します。"
      "この契約の成立を証するために本書2通を作成し、甲と乙が各1通を保有します。",
      {.size = 10});
  p.paragraph("1.物件", {.size = 10, .bold = true});
  p.lines({codeColumn("商品番号"), productColumn(), dayColumn("開始日", "RENTARU_KAISIDAY"), quantityColumn(),
              amountColumn("月額レンタル料", "M_SEIKYU", Look::Total, 28),
              amountColumn("お客様負担月額", "RIYOUSA_SEIKYU", Look::Total, 28)},
      10, termsAndNotes + p.footHeight);
  const QList<Fact> terms{p.fact("2.介護保険事業者", "SYSSETU_NME"),
      {"3.担当ケアマネージャー", v.sama("KEAMANENAME")}, {"4.介護保険利用", insured.text(paidBy(v))},
      {"5.生活保護", assisted.text(assistanceOf(v))}, {"6.お支払方法", payment(v)},
      {"集金・引落日", v.payday()}};
  p.y = p.facts({p.left, p.y + 3, p.right - p.left, 7}, terms, 2, {}, {.size = 9.5}) + 2;
  p.y = p.text({p.left, p.y, p.right - p.left},
      shareNotes + "\n物件に不具合が、発生した場合は、当社にご連絡ください。", {.size = 9.5});
  const QStringList seals{"査印", "担当", "確認"};
  if (toBeSigned)
    p.signature(seals);
  else
    p.foot(seals);
  return p;
}

Pages threeContracts(Printed v, const Value &day, const QString &copy = {}) {
  v.lines = asFullMonths(v.lines, termsOf(v.header).HOKEN_RITU);
  return contract(v, day, {"レンタル契約書" + copy, "(お客様用)"}, true) +
         contract(v, day, {"レンタル契約書" + copy, "(当社控え用)"}, true) +
         contract(v, day, {"レンタル契約報告" + copy, "(ケアマネ報告用)"}, false);
}

Pages contractOfToday() {
  Printed v = rentedToday(dmdata.dmDEN_NO);
  v.lines.removeIf([](const Row &line) {
    return line.integer("END_F") == LineEnd::Ended && line.day("RENTARU_SYURIXYOU_DAY") <= Clock::today();
  });
  if (v.lines.isEmpty())
    throw Refused(
        "この伝票の商品は、すべて終了しています。\n"
        "納品した時の契約書は、「契約書検索」から印刷してください。");
  return threeContracts(v, Clock::today());
}

Pages contractOfDelivery() {
  const Printed v = printedRental(dmdata.dmDEN_NO, From::Contract);
  return threeContracts(v, v.header["KANRIXYOU_DAY"], "（写し）");
}

Pages voucherSheet() {
  const Printed v = printedRental(dmdata.dmDEN_NO);
  const Choices insured{{CostClass::Insured, "介護保険利用"}, {CostClass::AppliedFor, "申請中"},
      {CostClass::SelfPay, "認定外"}};
  const Choices assisted{{Assistance::None, "利用なし"}, {Assistance::BesideInsurance, "利用（国保・公費）"},
      {Assistance::Alone, "利用（公費のみ）"}};
  VoucherPaper p(v, {"レンタル伝票", "（社内用）"}, {.day = v.header["NYURIXYOKU_DAY"]});
  p.user();
  p.billing();
  p.office();
  p.section("利用内容・取引銀行",
      {{"費用区分", insured.text(paidBy(v))}, {"生活保護", assisted.text(assistanceOf(v))},
          {"集金方法", payment(v)}, {"集金日", v.payday()}, p.fact("銀行名", "GINKOU_NAME"),
          p.fact("支店名", "GINKOU_SYITEN"), p.fact("預金種類", "GINKOUI_KOUZASYURUI"),
          p.fact("口座番号", "GINKOU_KOUZANO")},
      p.across());
  p.delivery();
  p.figures("合計", p.monthlyTotals());
  p.lines({codeColumn("商コード"), productColumn(),
              {"サービス名・仕入先", 35, {"SERVICE_NAME", "SIIRESAKI_NAME"}}, periodColumn(),
              quantityColumn(), amountColumn("単位", "TANI2", Look::Amount, 12),
              amountColumn("売上", "M_KINGAKU", Look::Amount, 14),
              amountColumn("仕入額", "M_SIIREGAKU", Look::Amount, 14),
              amountColumn("利益額", "M_RIEKI", Look::Amount, 14)},
      13, 0);
  return p;
}
}  // namespace

SCREEN(Trendeninsatufrm) { return preview(owner, voucherSheet()); }
SCREEN(Trentaru_keiyaku_infrm) { return preview(owner, contractOfToday()); }
SCREEN(Trennoufrm2) { return preview(owner, notesAndReceipt(delivered())); }
SCREEN(TRENTARU_JIXYURIXYOU_INFRM) { return preview(owner, receipt(delivered())); }

SCREEN(TrentarukeiyakuINfrm2) { return preview(owner, contractOfDelivery()); }
SCREEN(Trennouhin_infrm2) { return preview(owner, notesAndReceipt(From::Contract)); }
SCREEN(TRENTARU_JIXYURIXYOUIN22) { return preview(owner, receipt(From::Contract)); }
