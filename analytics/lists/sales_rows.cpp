// Sales rows of a period, of a staff member and of a user.
#include "sales_rows.h"

#include "app/open_record.h"
#include "app/settings.h"
#include "app/user_searches.h"
#include "claims/codes.h"
#include "vouchers/codes.h"

namespace analytics {

QList<Field> salesColumns(const QString &captions) {
  const Catalogue all{{
      {"備考", "REMARK", 8},
      {"伝票番号|伝番", "DEN_NO", 7},
      oneOf({"件名", "KENMEI_F", 8}, businessNames()),
      {"コード", "HON_CODE", 6},
      {"被保険者番号", "HIHOKENNNO", 11},
      {"氏名", "NAME", 14},
      {"電話|TEL", "TEL", 12},
      {"住所", "ADDRESS", 26},
      {"実績月|提供月|提供年月", "SERVED", 10},
      {"請求月|年月", "CLAIMED", 13},
      {"年", "M_NEN", 4},
      {"月", "M_TUKI", 2},
      {"完了日", "FIRSTDAY", 10},
      sumOf("外税売上", "SOTO_URIAGE", 8),
      sumOf("内税売上", "UTI_URIAGE", 8),
      sumOf("非課税売上", "HIKAZEI_URIAGE", 8),
      sumOf("売上合計", "M_URIAGE", 8),
      sumOf("内税", "UTIZEI", 6),
      sumOf("外税", "SOTOZEI", 6),
      sumOf("税合計", "TAX", 6),
      sumOf("売上（税込）|売上（税込み）|請求額|合計請求額", "M_SEIKYU", 8),
      sumOf("国保売上|国保請求", "KOKUHO_SEIKYU", 8),
      sumOf("公費売上|公費請求", "KOUHI_SEIKYU", 7),
      sumOf("利用者売上|利用者請求|利用請求|利用者", "RIYOUSA_SEIKYU", 8),
      sumOf("仕入額", "M_SIIRE", 8),
      sumOf("利益|利益額", "M_RIEKI", 8),
      rateOf({"利益率", "RATE", 5}, "M_RIEKI", "M_URIAGE"),
      {"担当|担当名", "SYAIN", 10},
      {"担当コード", "SYAIN_CODE", 4},
      {"事業者名", "SISETU_NAME", 24},
      {"ケアマネ名", "KEA_NAME", 12},
  }};
  return all(captions);
}

namespace {
bool isRental(const Row &r) { return r.integer("KENMEI_F") == Business::Rental; }

Value remark(const Row &r) {
  switch (r.integer("AKA_KURO_F")) {
    case Colour::Black: return "黒伝";
    case Colour::Red: return "赤伝";
    case Colour::Deletion: return "削除赤";
  }
  switch (r.integer("RECORD")) {  // the sales row doesn't tell
    case RecordKind::Temporary: return "臨時伝";
    case RecordKind::Held: return "請求保留";
    default: return r["BIKOU"];
  }
}

Value profitRate(const Row &r) {  // a write-off is no sale
  return r.integer("KENMEI_F") == Business::WriteOff ? Value()
                                                     : percent(r.integer("M_RIEKI"), r.integer("M_URIAGE"));
}
Value rateOfGain(const Row &r) {
  return r.integer("M_RIEKI") > 0 && r.integer("M_URIAGE") > 0 ? profitRate(r) : Value();
}

using Text = std::function<Value(const Row &)>;
Value served(const Row &r) { return isRental(r) ? monthText(r) : QString(); }
Value claimed(const Row &r) { return isRental(r) ? monthText(r, "M_NEN", "M_TUKI") : QString(); }

std::function<void(RowSet &)> texts(
    Text remarked = remark, Text servedIn = served, Text claimedIn = claimed, Text ratedBy = profitRate) {
  return [=](RowSet &rows) {
    rows.compute("RATE", Kind::Integer, ratedBy);
    rows.compute("REMARK", Kind::Text, remarked);
    rows.compute("SERVED", Kind::Text, servedIn);
    rows.compute("CLAIMED", Kind::Text, claimedIn);
  };
}

QString whereOf(const SalesRows &s) {
  return QString("1 = 1") + (s.scope.first.isValid() ? " and U.FIRSTDAY >= :FIRST" : "") +
         (s.scope.last.isValid() ? " and U.FIRSTDAY <= :LAST" : "") + s.scope.theirs("U.SYAIN_CODE") +
         s.condition;
}
}  // namespace

List SalesRows::list(const QString &title, const QString &captions) const {
  const bool sold = condition.contains(onlySold);  // these lists name the customer as the voucher does
  return {
      .title = title,
      .period = scope.heading("選択期間"),
      .rows = QString(R"(
          select U.DEN_NO, U.KENMEI_F, U.AKA_KURO_F, U.BIKOU, U.FIRSTDAY, U.NEN, U.TUKI, U.M_NEN, U.M_TUKI,
            U.HON_CODE, coalesce(C.NAME, U.NAME) NAME, coalesce(C.%1, U.HIHOKENNNO) HIHOKENNNO, C.TEL,
            C.ADDRESS, U.SOTO_URIAGE, U.UTI_URIAGE, U.HIKAZEI_URIAGE, U.M_URIAGE, U.UTIZEI, U.SOTOZEI,
            coalesce(U.UTIZEI, 0) + coalesce(U.SOTOZEI, 0) TAX, U.M_SEIKYU, U.KOKUHO_SEIKYU, U.KOUHI_SEIKYU,
            U.RIYOUSA_SEIKYU, U.M_SIIRE, U.M_RIEKI, U.SYAIN, U.SYAIN_CODE, U.SISETU_NAME, U.KEA_NAME,
            (select R.AKA_KURO_F from SERVICE_MASTER R where R.NO_ID = U.DEN_NO and U.KENMEI_F = :RENTAL) RECORD
          from RENTARU_URIAGE U left join %2 where %3)")
                  .arg(sold ? "KAIGOHOKEN_NO" : "HIHOKENNNO",
                      sold ? "DEN_MAIN C on C.DEN_NO = U.DEN_NO" : "HON_MASTER C on C.HON_CODE = U.HON_CODE",
                      whereOf(*this)),
      .with = scope.with(with),
      .sortedBy = {"FIRSTDAY", "DEN_NO"},
      .prepare = texts(),
      .columns = salesColumns(captions),
      .open =
          [writeOff = writeOff](Listing &s, const Row &r) {
            refuseAny({
                {r.integer("KENMEI_F") == Business::WriteOff, writeOff},
                {r.integer("AKA_KURO_F") == Colour::Deletion, "伝票は取り消済のため内容確認は、できません"},
            });
            openRecord(&s, salesLink(r));
          },
  };
}

void SalesRows::need() const {
  needRows({"RENTARU_URIAGE U where " + whereOf(*this), scope.with(with)}, noSalesInPeriod);
}

}  // namespace analytics

using namespace analytics;

// Of a period

static const QString byTaxClass = " 外税売上 内税売上 非課税売上";
static const QString sharesOnPaper = "国保請求 公費請求 利用者 売上（税込み） 仕入額 利益額 利益率";

static void withoutLossRates(List &l) { l.prepare = texts(remark, served, claimed, rateOfGain); }

SCREEN(TURIAGEfrm) {
  const Scope scope = Scope::handed(Via::Texts);
  List l = SalesRows{scope, onlyRentals}.list(
      "月次売上一覧(レンタル)", "備考 伝票番号 コード 氏名 実績月 完了日" + byTaxClass + salesAmounts +
                                    "売上（税込） 国保売上 公費売上 利用者売上 仕入額 利益 利益率");
  withoutLossRates(l);
  l.searches = {searchByCode(), searchByInsuredNumber()};
  l.buttons = {exportingSales(scope, settings.excelFolder, TaxClasses::Written)};
  printAs(l, "月次売上一覧（レンタル）",
      salesColumns("備考 伝票番号 提供月 完了日 被保険者番号 氏名" + salesAmounts + sharesOnPaper));
  return showAnalysis(owner, l);
}

SCREEN(TURIAGEYOUfrm) {
  const Scope scope = Scope::handed(Via::Texts);
  const Choices titles{{Business::Sale, "月次売上一覧（用品販売）"},
      {Business::Renovation, "月次売上一覧（住宅改修)"}, {Business::WriteOff, "月次売上一覧(レンタル損金)"}};
  const QString who = "伝票番号 コード 被保険者番号 氏名 完了日",
                rate = dmdata.dmKENMEI_F == Business::WriteOff ? "" : " 利益率";
  List l = SalesRows{scope, " and U.KENMEI_F = :KIND", {{"KIND", dmdata.dmKENMEI_F}}, "損金です。"}.list(
      titles.text(dmdata.dmKENMEI_F),
      who + byTaxClass + salesAmounts + "売上（税込） 仕入額 利益" + rate + " 担当 担当コード 備考");
  l.buttons = {exportingSales(scope, settings.excelFolder, TaxClasses::Left)};
  printAs(l, l.title, salesColumns("備考 " + who + salesAmounts + "売上（税込み） 仕入額 利益額" + rate));
  return showAnalysis(owner, l);
}

SCREEN(TURIAGE_TANfrm) {
  const Scope scope = Scope::handed(Via::Texts).ofHandedStaff();
  List l = SalesRows{scope}.list(
      "　売　上　一　覧(担当）", "件名 伝票番号 コード 被保険者番号 氏名 提供月 完了日" + salesAmounts +
                                     "売上（税込） 国保売上 公費売上 利用者売上 仕入額 利益 利益率 備考");
  withoutLossRates(l);
  l.buttons = {exportingSales(scope, settings.csvFolder, TaxClasses::Left)};
  printAs(l, "売上一覧（担当用）",
      salesColumns("件名 伝票番号 備考 完了日 被保険者番号 氏名" + salesAmounts + sharesOnPaper));
  return showAnalysis(owner, l);
}

SCREEN(TRENTARU_URIAGEFRM) {
  const QString first = "伝票番号 備考 コード 被保険者番号 氏名 完了日" + salesAmounts;
  List l = SalesRows{Scope::handed(Via::Texts), onlyRentals}.list("レ　ン　タ　ル　売　上　一　覧",
      first + "請求額 仕入額 利益 国保請求 公費請求 利用者請求 利益率 担当 事業者名");
  printAs(l, "レンタル売上一覧",
      salesColumns(first + "合計請求額 仕入額 利益額 国保請求 公費請求 利用請求 利益率"));
  return showAnalysis(owner, l);
}

SCREEN(TYOHIN_URIAGEfrm) {
  List l = SalesRows{Scope::handed(Via::Texts), onlySold}.list("用品販売・住宅改修売上一覧",
      "伝票番号 備考 件名 完了日 コード 氏名" + salesAmounts + "請求額 仕入額 利益 利益率 担当 TEL 住所");
  printAs(l, "用品・工事売上一覧",
      salesColumns("伝票番号 件名 コード 氏名 電話 住所 完了日" + salesAmounts +
                   "合計請求額 仕入額 利益額 利益率 担当名"));
  return showAnalysis(owner, l);
}

// Of a user

static SalesRows ofUser(const Scope &scope = {}) {
  return {scope, " and U.HON_CODE = :USER", {{"USER", dmdata.dmHON_CODE}}};
}

static List usersList(const SalesRows &rows, const QString &title, const QString &captions) {
  List l = rows.list(title, captions);
  const Rows card = connection->rows("select NAME from HON_MASTER where HON_CODE = :USER", rows.with);
  l.period = QString("コード　%1　　氏名　%2　　%3")
                 .arg(QString::number(dmdata.dmHON_CODE), card.isEmpty() ? QString() : card[0].text("NAME"),
                     l.period);
  return l;
}

SCREEN(TURIAGE_TAN_FRM) {
  List l = usersList(ofUser(Scope::handed(Via::Texts)), "利 用 者 売 上 一 覧",
      "件名 備考 伝票番号 請求月 提供年月 完了日" + salesAmounts + "売上（税込） 仕入額 利益 利益率 担当");
  l.prepare = texts(
      [](const Row &r) {
        const bool held =
            isRental(r) && r.integer("KOKUHO_SEIKYU") + r.integer("KOUHI_SEIKYU") > 0 && !r.integer("M_NEN");
        return held ? Value("保留") : remark(r);
      },
      [](const Row &r) { return monthText(r); });
  printAs(l, "月次売上一覧（利用者）",
      salesColumns("備考 伝票番号 件名 コード 被保険者番号 氏名 完了日" + salesAmounts +
                   "売上（税込み） 仕入額 利益額 利益率"));
  return showAnalysis(owner, l);
}

SCREEN(TURIAGERIYOUfrm) {
  SalesRows rows = ofUser();
  rows.writeOff = "損金伝票です";
  List l = usersList(rows, "利　用　者　売　上　一　覧",
      "備考 伝票番号 請求月 件名 完了日" + salesAmounts + "請求額 仕入額 利益 利益率 担当");
  l.prepare = texts(remark, served, [](const Row &r) {
    if (!isRental(r)) return QString();
    return r.integer("M_NEN") ? QString("%1年%2請求分").arg(r.integer("M_NEN")).arg(r.integer("M_TUKI"))
                              : "保留";
  });
  const auto part = [user = dmdata.dmHON_CODE](const SalesRows &needed, Command open) {
    return [=](Listing &s) {
      needed.need();
      dmdata.dmHON_CODE = user;
      open(s);
    };
  };
  l.buttons = {{"レンタル", part(rows, opens<TRENURI_RIYOU_FRM>)},
      {"用品・住宅改修", part(rows.narrowed(onlySold), opens<TYOHIN_URIAGERIYOUfrm>)},
      printing({"利　用　者　売  上  一  覧", {},
          salesColumns("備考 伝番 請求月 件名 完了日 コード 氏名 電話" + salesAmounts +
                       "合計請求額 仕入額 利益額 利益率 担当名"),
          A4Across, {}})};
  return showAnalysis(owner, l);
}

SCREEN(TRENURI_RIYOU_FRM) {
  List l = usersList(ofUser().narrowed(onlyRentals), "利用者レンタル売上一覧",
      "伝票番号 備考 完了日" + salesAmounts + "請求額 仕入額 利益 国保請求 公費請求 利用者請求 利益率 担当");
  l.buttons = {printing({l.title, {},
      salesColumns("伝番 備考 被保険者番号 コード 氏名 完了日" + salesAmounts +
                   "合計請求額 仕入額 利益額 利益率 国保請求 公費請求 利用者請求 担当名"),
      A4Across, {}})};
  return showAnalysis(owner, l);
}

SCREEN(TYOHIN_URIAGERIYOUfrm) {
  List l = usersList(ofUser().narrowed(onlySold), "用品販売・住宅改修売上一覧",
      "伝票番号 備考 件名 完了日" + salesAmounts + "請求額 仕入額 利益 利益率 担当");
  l.buttons = {printing({"利用者用品・工事売上一覧", {},
      salesColumns(
          "伝番 件名 完了日 コード 氏名 電話 住所" + salesAmounts + "合計請求額 仕入額 利益額 利益率 担当名"),
      A4Across, {}})};
  return showAnalysis(owner, l);
}
