#include "switch.h"

#include <QScopedValueRollback>

#include "app/goods.h"
#include "demo.h"
#include "purchasing/codes.h"
#include "rental/codes.h"
#include "rental/pickup_requests.h"
#include "vouchers/charge.h"
#include "vouchers/checks.h"
#include "vouchers/contract.h"
#include "vouchers/header_rules.h"
#include "vouchers/lending.h"
#include "vouchers/line_rules.h"
#include "vouchers/terms.h"
#include "vouchers/trips.h"

static void inspectionsByStart(Voucher &v) {
  Record &h = v.header;
  h.rule("REN_SYOU_KAISI_DAY", [&h] {
    if (h.has("REN_SYOU_KAISI_DAY")) h.set("SYOKAI_TENKENBI", h.day("REN_SYOU_KAISI_DAY").addDays(10));
  });
  h.rule("SYOKAI_TENKENBI", [&v, &h] {
    const bool planned = v.card.day("TENKEN_YOTEIDAY") > Clock::today();  // for what he rents already
    if (h.has("SYOKAI_TENKENBI") && !planned) h.set("TEIKI_TENKENBI", h.day("SYOKAI_TENKENBI").addMonths(6));
  });
}

// What is decided already goes with the start, as a rental's lines do.
static void chargedFromStart(Voucher &v) {
  whenMoved(v.header, "REN_SYOU_KAISI_DAY", [&v](QDate before) {
    for (int i = 0; i < v.lines.size(); ++i) {
      if (v.lines[i].integer("HENKOU_F") != LineChange::Switched) continue;
      v.lines.set(i, "RENTARU_KAISIDAY", before);
      chargeFromStart(v.lines, i, v.header, v.header.day("REN_SYOU_KAISI_DAY"));
    }
  });
}

const VoucherRules switchRules =
    lendingRules + VoucherRules{assistanceOrSelfPay, daysByStart, inspectionsByStart, chargedFromStart};

// What has gone back to its supplier, or was bought, can't be rented, and needs no pickup any more.
static void setReturnedAside(Voucher &v) {
  const QList<Value> returned = returnedLines(v.header["DEN_NO"]);
  const auto isOut = [&returned](
                         const Row &line) { return !returned.contains(line["NO_ID"]) && !staysThere(line); };
  if (std::ranges::all_of(v.lines.all(), isOut)) return;
  for (int i = 0; i < v.lines.size(); ++i)
    if (!isOut(v.lines[i])) fetchLine(v.lines, i);
  v.lines.filter(isOut);
  if (!v.lines.size())
    throw Refused("すべての商品が、引上済みか引上なしです。レンタルは、新規伝票で作成してください。");
  v.tell("引上済みと引上なしの商品は、切替の対象になりません。");
}

bool isOtherService(qint64 ofUser, qint64 ofLine, qint64 HIYOU_F) {
  return ofUser == ServiceKind::Prevention && ofLine == ServiceKind::Care && HIYOU_F != CostClass::SelfPay;
}

void beginSwitch(Voucher &v) {
  setReturnedAside(v);
  Record &h = v.header;
  {
    const QScopedValueRollback<decltype(v.tell)> quiet(
        v.tell, [](const QString &) {});  // no line has its OK yet
    h.set("HIWARI_F", Proration::None);
    if (!h.has("REN_SYOU_KAISI_DAY")) h.set("RENTARU_KAISI_F", {});  // it was lent for whole months
  }
  v.refreshUser();
  h.set("NYURIXYOKU_DAY", Clock::today());
  followHeader(v);
  for (int i = 0; i < v.lines.size(); ++i) {
    const Row line = v.lines[i];
    const bool other = isOtherService(h.integer("YOBOU_F"), line.integer("YOBOU_F"), line.integer("HIYOU_F"));
    v.lines.set(i, "kakunin", other ? LineOk::ServiceAwaited : LineOk::Awaited);
  }
}

bool isFetched(const Row &line) { return line.integer("H_F") == Ordering::DemoFetched; }

static void dropPickup(RowSet &lines, int row) {
  for (const QString &column : pickupColumns) lines.set(row, column, {});
}

void rentLine(RowSet &lines, int row, const AsLent &lent, qint64 HOKEN_RITU) {
  lines.set(row, "HENKOUJIKOU", "切替");
  lines.set(row, "HENKOU_F", LineChange::Switched);
  if (isFetched(lines[row])) {
    lines.set(row, "H_F", lent.H_F);
    lines.set(row, "RENTARU_KIKAN_F", lent.RENTARU_KIKAN_F);
    lines.set(row, "RENTARU_KIKAN", lent.RENTARU_KIKAN);
  }
  dropPickup(lines, row);
  MEISAI_KEISAN(lines, row, HOKEN_RITU);
}

void fetchLine(RowSet &lines, int row) {
  lines.set(row, "HENKOUJIKOU", "引取");
  lines.set(row, "HENKOU_F", LineChange::Changed);
  lines.set(row, "H_F", Ordering::DemoFetched);
  lines.set(row, "RENTARU_KIKAN_F", Period::NoCharge);
  lines.set(row, "RENTARU_KIKAN", "請求無");
  waiveCharge(lines, row);
}

QList<Case> decisionRefusals(const Voucher &v) {
  const Row h = v.header.row();
  return termsRefusals(v) + QList{needs(h, "RENTARU_KAISIDAY", "初回レンタル開始日が、入力されていません"),
                                needs(h, "NOUHIN_DAY", "納品日が、入力されていません"),
                                needs(h, "NOHIN_TIME", "納品時間が、入力されていません"),
                                needs(h, "REN_SYOU_KAISI_DAY", "今回レンタル開始日が、入力されていません")};
}

// What a demo did without, and a rental can't.
static QList<Case> rentalTerms(const Checks &c) {
  const auto account = [&](const QString &column, const QString &what) {
    return needs(c.h, column, "銀行振り込み、郵便局使用の場合は、" + what + "を必ず入力してください。",
        c.h.integer("SIHARAI_F") == PaymentWay::Debit);
  };
  const qint64 assistance = c.h.integer("SEIKATUHOGO_F");
  const bool covered = c.h.integer("HIYOU_F") != CostClass::SelfPay, pays = assistance == Assistance::None,
             funded = assistance > Assistance::None && c.certified;
  return {
      needs(c.h, "HOKENNO", "介護保険を利用する場合は、必ず保険者番号を入力してください",
          covered && c.certified),
      account("GINKOU_SYITEN", "支店名"),
      account("GINKOU_KOUZANO", "口座番号"),
      account("GINKOUI_KOUZASYURUI", "口座種類"),
      needs(c.h, "BIRTHDAY", "生年月日を入力してください。"),
      needs(c.h, "KAIGONINTEI_DAY1", "認定開始日が、入力されていません。",
          c.certified && c.h.text("NINTEI_F").toInt() != CareLevel::None),
      needs(c.h, "SIHARAI_F", "支払方法が、選択されていません。", pays),
      account("BANK_CODE", "銀行名").at("GINKOU_NAME"),
      account("BANK_SITEN_CODE", "支店コード").at("GINKOU_SYITEN"),
      needs(c.h, "SYUKIN", "集金日・振込み日を入力してください。", pays),
      needs(c.h, "SEIBETU_F", "性別を選択してください。"),
      needs(c.h, "HOKEN_RITU", "介護保険を利用する場合は、必ず保険負担率を入力してください。", covered),
      needs(c.h, "KOUHI_RITU", "生活保護を利用する場合、は、生活保護負担率が必要です。", funded),
      needs(c.h, "FUTANSA_NO", "生活保護を利用する場合、負担者番号が必要です", funded),
      needs(c.h, "JIXYUKIXYUUSIA_NO", "生活保護を利用する場合、受領者番号が必要です", funded),
      needs(c.h, "NINTEI_F", "介護保険を利用する場合は、必ず介護認定を選択してください。",
          c.insured && c.certified),
      needs(c.h, "GENDO_TANI", "介護保険を利用する場合は、必単位を入力してください", covered && c.certified),
  };
}

static bool rentsNothing(const Voucher &v) {
  return !v.awaitsOk() && std::ranges::all_of(v.lines.all(), isFetched);
}

// What is on order can't be fetched.
static Case fetchesWhatNeverCame(const Voucher &v) {
  return {std::ranges::any_of(v.lines.all(), isFetched) && Goods::ofVoucher(v.header["DEN_NO"]).areOnOrder(),
      "納品完了されていない商品は、引取にできません。\n"
      "先に納品完了処理を行うか、デモ内容変更で商品を取り消してください。",
      "HENKOUJIKOU"};
}

QList<Case> switchChecks(const Voucher &v) {
  if (rentsNothing(v)) {
    const Case nothingLent{v.header.integer("MITUMORI_F") != Stage::DemoOrdered,
        "レンタルに切り替える商品が、ありません。発注前のデモを取りやめる場合は、伝票を削除してください。"};
    return demoPrintChecks(v) << nothingLent << fetchesWhatNeverCame(v);
  }
  const Checks c(v);
  const Case undecided{v.awaitsOk(),
      "商品のレンタル切り替が、すべて終了していません。"
      "商品の行を開き、レンタル切替かデモ引取を選択してください。",
      "kakunin"};
  QList<Case> all = rentalTerms(c) << c.lines() << undecided << fetchesWhatNeverCame(v) << c.needs("HIYOU_F")
                                   << lacks(c.h, Need::Office, c.insured) << c.eachLine(lentLineChecks);
  for (auto *column : {"NAME", "HAXTUTYU_SYAIN", "FURIGANA", "ADDRESS", "SYAINCODE", "RANKU"})
    all << c.needs(column);
  all << c.careLevel(true) << c.addressee(c.userPays) << c.needs("RENTARU_KIKAN")
      << c.needs("SEIKATUHOGO_F", c.certified) << lacks(c.h, Need::CareManager, c.insured) << c.insurance();
  for (auto *column :
      {"NOUHIN_DAY", "NOHIN_TIME", "RENTARU_KAISIDAY", "HAISOU_NAME", "HAISOU_ADRESS", "KANSEN_F"})
    all << c.needs(column);
  return all << c.needs("SIHARAI_F", c.userPays) << c.needs("SYUKIN", c.h.integer("SIHARAI_F")) << c.account()
             << c.rentalDates();
}

static void stampLine(RowSet &lines, int row, const Row &h) {
  for (auto *column : {"HAXTUTYU_SYAIN", "HAXTUTYU_SYAINCODE", "SYAIN", "SYAINCODE", "NYURIXYOKU_DAY",
           "HIWARI_F", "HAISOU_TOUSIXAY KUBUN"})
    lines.set(row, column, h[column]);
  if (const qint64 service = insuredService(h.integer("YOBOU_F"))) lines.set(row, "SYURUI", service);
  const bool rented = !isFetched(lines[row]), half = lines[row].integer("RENTARU_KIKAN_F") == Period::Half;
  lines.set(row, "MITUMORI_F", rented ? Stage::Ordered : Stage::DemoOrdered);
  lines.set(row, "RENTARU_KAISIDAY", rented ? h["REN_SYOU_KAISI_DAY"] : Value());
  lines.set(row, "HANTUKI_DAY", half ? h["RENTARU_KAISIDAY"] : Value());
  if (!rented) return;  // it was delivered when the demo was
  lines.copy(row, h, {{"NOUHIN_DAY", "NOUHIN_DAY"}, {"NOHIN_TIME", "NOHIN_TIME"}});
  lines.set(row, "KANRIXYOU_F", Progress::Open);
  lines.set(row, "NOUHIN_F", DeliveryNote::Due);
  dropPickup(lines, row);
}

// What was ordered for the demo stays with the user, and is delivered once more on paper.
static void keepOrders(Transaction &t, const Row &h) {
  const QString rented = "SUB_NO in (select NO_ID from DEN_SUB where DEN_NO = :NO and MITUMORI_F = :ORDERED)";
  const Parameters given{{"NO", h["DEN_NO"]}, {"ORDERED", Stage::Ordered}};
  t.run("delete from HAISOU_MASTER where DEN_NO = :NO", given);
  t.run("update HAXTUTIXYU_T set MITUMORI_F = :ORDERED where DEN_NO = :NO and " + rented, given);
  planTrips(t, h["DEN_NO"], h.day("NOUHIN_DAY"));
}

// A rental without lines could never be completed. The demo stays as it was charged, and takes only what was
// corrected of its user and when and where its lines are fetched.
static void stayADemo(Transaction &t, const Voucher &v) {
  static const QStringList ofTheRental{"RENTARU_KAISIDAY", "REN_SYOU_KAISI_DAY", "RENTARU_NISUU",
      "RENTARU_KAISI_F", "RENTARU_KIKAN", "HIWARI_F", "HIWARI", "SYOKAI_TENKENBI", "TEIKI_TENKENBI",
      "NOUHIN_DAY", "NOHIN_TIME", "HIYOU_F", "SEIKATUHOGO_F", "HOKEN_RITU", "KOUHI_RITU", "KOUHI_RITU2",
      "JIXYUKIXYUUSIA_NO", "FUTANSA_NO"};
  Voucher demo;
  demo.open(v.header.integer("DEN_NO"));
  demo.refreshUser();
  demo.card = v.card;
  Record &h = demo.header;
  for (const Column &c : *h.row().columns)
    if (c.name != "REVISION" && !ofTheRental.contains(c.name)) h.set(c.name, v.header[c.name]);
  h.set("DEMO_KIRIKAE_F", DemoSwitch::Switched);
  QDate last;
  for (const Row &line : v.lines.all()) {
    const int lent = demo.lines.find("NO_ID", line["NO_ID"]);
    for (const QString &column : pickupColumns + QStringList{"HIKI_TAN_F", "HIKI_BUNRUI_F"})
      demo.lines.set(lent, column, line[column]);
    last = qMax(last, line.day("HIKIAGE_DAY"));
  }
  h.set("HIKIAGE_DAY", last);
  writeLentOut(t, demo);
  planDemoPickups(t, demo);
}

void writeSwitch(Transaction &t, Voucher &v) {
  Record &h = v.header;
  lockForTerms(t, v);
  h.lockAsRead(t);
  const qint64 was = t.integer("select MITUMORI_F from DEN_MAIN where DEN_NO = :NO", {{"NO", h["DEN_NO"]}});
  if (was > Stage::DemoOrdered) throw Refused("該当する伝票は、デモ伝票ではありません。");
  const QList<Value> returned = returnedLines(h["DEN_NO"]);
  for (const Row &line : v.lines.all())
    if (returned.contains(line["NO_ID"]))  // by a colleague meanwhile
      throw Refused("「" + line.text("HINMEI") + "」は、引上済みになりました。伝票を開き直してください。");
  refuseAny(switchChecks(v));
  if (rentsNothing(v)) return stayADemo(t, v);
  refuseDeletedUser(t, h["HON_CODE"]);
  askWhetherHome(t, h, "REN_SYOU_KAISI_DAY");
  const bool ordered = was == Stage::DemoOrdered;
  if (ordered)  // should it be taken back. Its completion writes the contract over it.
    t.run("execute procedure DEN_SUBKEIYAKU(:NO)", {{"NO", h["DEN_NO"]}});
  writeCard(t, v);
  h.set("MITUMORI_F", ordered ? Stage::Ordered : Stage::Made);
  if (!ordered) h.set("RENTARU_UKETUKEDANKAI", Stage::Made);
  h.set("KANRIXYOU_F", Progress::Open);
  h.set("KANRIXYOU_DAY", Clock::today());
  h.set("DK_F", DemoSwitch::Switched);
  const QList<Row> lines = v.lines.all();
  h.set("DEMO_KIRIKAE_F",
      std::any_of(lines.begin(), lines.end(), isFetched) ? Value(DemoSwitch::Switched) : Value());
  for (int i = 0; i < v.lines.size(); ++i) stampLine(v.lines, i, h.row());
  writeHeaderAndLines(t, v);
  if (!ordered) return replaceOrders(t, v, {});
  keepOrders(t, h.row());
  planDemoPickups(t, v);
}
