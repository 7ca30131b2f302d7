// The documents of a rental for its user, its care manager and the firm: contract, delivery note, receipt, voucher
// sheet. All but the voucher sheet can be printed again later, from the lines as they stood when the rental was
// delivered.
#include "app/dm_data.h"
#include "app/letterhead.h"
#include "platform/print/preview.h"
#include "rental/delivery/doors.h"
#include "vouchers/printed.h"

namespace {
const QString share =
    "※介護保険を利用する場合は、お客様負担額は原則として1割負担となります。\n"
    "※お客様の計画された単位数を超過した金額分は、お客様のご負担となります。\n"
    "※利用期間が、半月の場合は、請求額が、半分になります。";

void addressee(Document &d, const Printed &r, double y) {
  d.text({15, y, 95, 5}, "〒 " + r.text("YUBIN"));
  d.text({15, y + 5, 95, 9}, r.text("ADDRESS") + "\n" + r.text("TATEMONO"), {.align = Qt::AlignTop});
  d.text({15, y + 15, 95, 5}, "お客様コード　" + r.text("HON_CODE"), {.size = 8});
  d.text({15, y + 21, 95, 9}, r.sama("NAME"), {.size = 15, .underlined = true});
}

void head(Document &d, const Printed &r, const QString &title, const QString &copy, const QString &day) {
  d.every.text({15, 11, 180, 10}, title, {.size = 17, .align = Qt::AlignHCenter, .bold = true});
  d.every.text({150, 8, 45, 5}, copy, {.align = Qt::AlignRight});
  d.every.facts({150, 14, 45, 5}, {{day, display(Clock::today())}, {"伝票番号", r.text("DEN_NO")}});
  d.top = 28;
  d.numberPages();
}

TableColumn product(const QString &caption) { return {caption, 0, {"HINMEI", "KATASIKI"}}; }
TableColumn code(const QString &caption) { return {caption, 26, {"SYOHIN_CODE", "TAISU_CODE"}}; }

Pages deliveryNote(From from, bool receipt, bool forCareManager) {
  const Printed r(dmdata.dmDEN_NO, from);
  const QString title = receipt ? "レンタル受領書" : forCareManager ? "レンタル納品報告書" : "レンタル納品書";
  Document d(title, A4);
  head(d, r, title, receipt ? "(店舗控え用)" : forCareManager ? "(ケアマネ報告用)" : "(お客様用)", "日付");
  addressee(d, r, 30);
  letterhead(d, {122, 28, 73}, r.text("SYAIN"));
  d.facts(
      {15, 66, 105, 5.5}, {{"介護支援事業者", r.text("SYSSETU_NME")}, {"担当ケアマネージャー", r.sama("KEAMANENAME")}});
  d.text({15, 79, 180, 6}, receipt ? "以下商品を受領しました。" : "以下の商品を納品いたしました。", {.size = 10});
  d.y = 86;
  d.table({
      .columns = {code("商品コード\nTAISUコード"), product("品名\n型式"),
          {"納品日", 21, {"NOUHIN_DAY"}, Look::Plain, Qt::AlignHCenter},
          {"期間", 13, {"RENTARU_KIKAN_F"}, Look::Plain, Qt::AlignHCenter, {{1, "全月"}, {2, "半月"}}},
          {"数量", 11, {"M_SURIXYOU"}, Look::Amount},
          {"レンタル料金", 23, {"M_SEIKYU"}, receipt ? Look::Amount : Look::Total},
          {"国保・公費負担", 25, {"PUBLIC"}, receipt ? Look::Amount : Look::Total},
          {"お客様負担額", 23, {"RIYOUSA_SEIKYU"}, Look::Total}},
      .rows = r.lines.all(),
      .atLeast = 14,
  });
  d.need(34);
  d.y += 4;
  if (receipt) {
    d.text({15, d.y, 30, 5}, "備考", {.size = 8});
    d.frame({15, d.y + 5, 70, 18});
  } else if (!forCareManager) {
    d.text({15, d.y, 122}, share, {.size = 8});
  }
  d.stamps(195, d.y, receipt ? QStringList{"受領印", "査印", "担当", "配送"} : QStringList{"査印", "担当", "配送"});
  return d;
}

Pages contract(From from, int copy) {
  Printed r(dmdata.dmDEN_NO, from);
  countFullMonths(r.lines, r.header.integer("HOKEN_RITU"));
  static const QStringList copies{"", "(お客様用)", "(当社控え用)", "(ケアマネ報告用)"};
  const QString title = copy == 3 ? "レンタル契約報告" : "レンタル契約書";
  Document d(title, A4);
  head(d, r, title, copies[copy], "契約日");
  d.text({15, 27, 80, 5}, "ご利用者(甲）");
  addressee(d, r, 33);
  d.text({122, 27, 73, 5}, "（乙）");
  letterhead(d, {122, 32, 73}, r.text("SYAIN"), false);
  d.y = d.text({15, 72, 180},
      "ご利用者（以下「甲」といいます）と当社（以下「乙」といいます）は、別紙契約条項に従い、以下の通りレンタル契約を締"
      "結します。"
      "この契約の成立を証するために本書2通を作成し、甲と乙が各1通を保有します。",
      {.size = 10, .mincho = true});
  d.y = d.text({15, d.y + 2, 180, 6}, "1.物件", {.size = 10});
  d.table({
      .columns = {code("商品番号\nTAISUコード"), product("品名\n型式"),
          {"開始日", 22, {"RENTARU_KAISIDAY"}, Look::Plain, Qt::AlignHCenter},
          {"数量", 12, {"M_SURIXYOU"}, Look::Amount}, {"月額レンタル料", 27, {"M_SEIKYU"}, Look::Total},
          {"お客様負担月額", 27, {"RIYOUSA_SEIKYU"}, Look::Total}},
      .rows = r.lines.all(),
      .atLeast = 10,
  });
  d.need(62);
  d.y = d.facts({15, d.y + 3, 180, 6.5},
      {
          {"2.介護保険事業者", r.text("SYSSETU_NME")},
          {"3.担当ケアマネージャー", r.sama("KEAMANENAME")},
          {"4.介護保険利用", Choices{{1, "有"}, {2, "申請中"}, {3, "なし（自己負担）"}}.text(r.header["HIYOU_F"])},
          {"5.生活保護",
              Choices{{1, "利用無し"}, {2, "国保・公費負担"}, {3, "公費負担"}}.text(r.header["SEIKATUHOGO_F"])},
          {"6.お支払方法", r.named("SIHARAI_F", "select SIHARAI_F, SIHARAI from SIHARAI_T")},
          {"集金・引落日", r.payday()},
      },
      2, {});
  d.text({15, d.y + 3, 122}, share + "\n物件に不具合が、発生した場合は、当社にご連絡ください。", {.size = 8});
  d.stamps(195, d.y + 3, {"査印", "担当", "確認"});
  return d;
}

Pages voucherSheet() {
  const Printed r(dmdata.dmDEN_NO);
  Document d("レンタル伝票", A4);
  d.every.text({15, 9, 180, 8}, "レンタル伝票", {.size = 14, .align = Qt::AlignHCenter, .bold = true});
  d.every.text({150, 8, 45, 5}, "（社内用）", {.align = Qt::AlignRight});
  d.top = 20;
  d.numberPages();
  const Type small{.size = 8};
  const auto block = [&](double y, const QString &title, const QList<Fact> &facts, int across) {
    d.text({15, y, 180, 5}, title, {.size = 9, .bold = true});
    return d.facts({15, y + 5, 180, 5.4}, facts, across, {}, small) + 1.5;
  };
  double y = d.facts({15, 18, 180, 5.4},
                 {{"伝票番号", r.text("DEN_NO")}, {"日付", r.text("NYURIXYOKU_DAY")}, {"担当", r.text("SYAIN")}}, 3, {},
                 small) +
             1.5;
  y = block(y, "利用者",
      {
          {"氏名", r.text("NAME")},
          {"生年月日", r.header.has("BIRTHDAY") ? r.text("BIRTHDAY") + "　" + r.text("AGE") + "才" : QString()},
          {"介護認定", r.named("NINTEI_F", "select NINTEI_F, NINTEI from NINTEI_T")},
          {"住所", r.text("ADDRESS") + "　" + r.text("TATEMONO"), 3},
          {"電話番号", r.text("TEL")},
          {"携帯", r.text("KEITAITEL")},
          {"感染症", Choices{{1, "有"}, {2, "無し"}}.text(r.header["KANSEN_F"])},
          {"保険番号", r.text("HOKENNO")},
          {"保険者", r.named("HOKENNO", "select HOKENNO, HOKENSYA_NAME from HOKEN_T")},
          {"被保険番号", r.text("KAIGOHOKEN_NO")},
          {"建物区分", r.text("TATE")},
          {"エレベーター", r.text("EREBETER")},
          {"駐車場", r.text("TYUSIXYAJIXYOU")},
      },
      3);
  y = block(y, "請求先",
      {
          {"請求氏名", r.text("SNAME")},
          {"電話番号", r.text("STEL")},
          {"携帯", r.text("S_KEITAI")},
          {"請求先住所", r.text("SADDRESS") + "　" + r.text("STATEMONO"), 3},
      },
      3);
  y = block(y, "居宅介護支援事業者・ケアマネージャー",
      {{"事業者名", r.text("SYSSETU_NME")}, {"ケアマネージャー", r.text("KEAMANENAME")}}, 2);
  y = block(y, "利用内容",
      {
          {"費用区分", Choices{{1, "介護保険利用"}, {2, "申請中"}, {3, "認定外"}}.text(r.header["HIYOU_F"])},
          {"生活保護", Choices{{1, "利用なし"}, {2, "利用（国保・公費）"}, {3, "利用（公費のみ）"}}.text(
                           r.header["SEIKATUHOGO_F"])},
          {"集金方法", r.named("SIHARAI_F", "select SIHARAI_F, SIHARAI from SIHARAI_T")},
          {"集金日", r.payday()},
          {"銀行名", r.text("GINKOU_NAME")},
          {"支店名", r.text("GINKOU_SYITEN")},
          {"預金種類", r.text("GINKOUI_KOUZASYURUI")},
          {"口座番号", r.text("GINKOU_KOUZANO")},
      },
      4);
  y = block(y, "配送",
      {
          {"予定日", r.text("NOUHIN_DAY")},
          {"予定時間", r.text("NOHIN_TIME")},
          {"電話番号", r.text("HAISOU_TEL")},
          {"配送先氏名", r.text("HAISOU_NAME")},
          {"住所", "〒" + r.text("HAISOU_YUBIN") + "　" + r.text("HAISOU_ADRESS") + "　" + r.text("HAISOU_TATEMONO"),
              2},
          {"連絡事項", r.text("HAISOU_RENRAKU"), 3},
      },
      3);
  const auto amount = [&](const QString &column) { return display(r.header[column], Look::Amount); };
  d.y = block(y, "合計",
            {
                {"単位合計", amount("TANI_GOUKEI")},
                {"売上合計", amount("GM_URIAGEGOUKEI")},
                {"消費税", amount("GM_SYOHIZEI")},
                {"請求額", amount("GM_SEIKYUGAKU")},
                {"仕入額", amount("GM_SOUSIIREGAKU")},
                {"利益額", amount("GM_SOURIEKIGAKU")},
                {"国保請求", amount("KOKUHO_GOUKEI")},
                {"公費請求", amount("KOUHI_GOUKEI")},
                {"利用者請求", amount("RIYOU_GOUKEI")},
                {"利益率", Decimal::ofUnits((r.header.decimal("GM_RIEKIRITU") * 10).rounded() * 1000).text() + " %"},
            },
            5) +
        1;
  d.table({
      .columns = {code("商コード\nTAISUコード"), product("品名\n型式"),
          {"サービス名\n仕入先", 37, {"SERVICE_NAME", "SIIRESAKI_NAME"}},
          {"期間", 12, {"RENTARU_KIKAN_F"}, Look::Plain, Qt::AlignHCenter, {{1, "全月"}, {2, "半月"}}},
          {"数量", 10, {"M_SURIXYOU"}, Look::Amount}, {"単位", 13, {"TANI2"}, Look::Amount},
          {"売上", 16, {"M_KINGAKU"}, Look::Amount}, {"仕入額", 16, {"M_SIIREGAKU"}, Look::Amount},
          {"利益額", 16, {"M_RIEKI"}, Look::Amount}},
      .rows = r.lines.all(),
      .atLeast = 13,
      .type = {.size = 8},
  });
  return d;
}

bool print(QWidget *owner, const Pages &pages) {
  preview(owner, pages);
  return true;
}
Pages noteAndReceipt(From f) {
  return deliveryNote(f, false, false) + deliveryNote(f, false, true) + deliveryNote(f, true, false);
}
Pages threeContracts(From f) { return contract(f, 1) + contract(f, 2) + contract(f, 3); }
}  // namespace

SCREEN(Trendeninsatufrm) { return print(owner, voucherSheet()); }
SCREEN(Trentaru_keiyaku_infrm) { return print(owner, threeContracts(From::Voucher)); }
SCREEN(Trennoufrm2) { return print(owner, noteAndReceipt(From::Voucher)); }
SCREEN(TRENTARU_JIXYURIXYOU_INFRM) { return print(owner, deliveryNote(From::Voucher, true, false)); }

SCREEN(TrentarukeiyakuINfrm2) { return print(owner, threeContracts(From::Contract)); }
SCREEN(Trennouhin_infrm2) { return print(owner, noteAndReceipt(From::Contract)); }
SCREEN(TRENTARU_JIXYURIXYOUIN22) { return print(owner, deliveryNote(From::Contract, true, false)); }
