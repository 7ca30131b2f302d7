// The papers of a renovation: sheets for the firm; estimate,
// report and receipt for the user; two for the insurer.
#include "app/code_names.h"
#include "app/dm_data.h"
#include "codes.h"
#include "doors.h"
#include "platform/print/preview.h"
#include "vouchers/print_menu.h"
#include "vouchers/sold_papers.h"

namespace {
Printed printedWorks() {
  Printed v = printedVoucher(dmdata.dmDEN_NO, {.order = "JIXYUN_NO"});
  for (Row &line : v.lines)
    if (line.text("SIYOU") == Use::Unused) line.set("M_SURIXYOU", 0);
  return v;
}

TableColumn workColumn(const QString &caption, double width) {
  return {caption, width, {"J_SYURUI_F"}, Look::Plain, {},
      {{Work::Handrail, "手摺取付"}, {Work::Step, "段差解消"}, {Work::Floor, "滑防止"},
          {Work::Door, "引戸取替"}, {Work::Toilet, "洋式便座取替"}, {Work::Incidental, "その他付帯工事"}}};
}
TableColumn unitColumn() { return {"単位", 11, {"SU_NAME"}, Look::Plain, Qt::AlignHCenter}; }
TableColumn amounts(const QString &caption, const QStringList &columns, double width = 18) {
  return {caption, width, columns, Look::Amount};
}

Fact certification(const Printed &v) {
  return {"認定期間",
      v.header.has("KAIGONINTEI_DAY1") ? v.text("KAIGONINTEI_DAY1") + "～" + v.text("KAIGONINTEI_DAY2") : ""};
}

Fact careLevel(const Printed &v) { return {"介護認定", v.named("NINTEI_F", careLevels())}; }
Fact insurer(const Printed &v) { return {"保険者", v.named("HOKENNO", insurerNames())}; }

QList<Fact> ownerAndCare(const VoucherPaper &p, const Printed &v) {
  return {sexOf(v), certification(v), p.fact("所有者", "TATE_SYOYU_NAME"),
      p.fact("本人関係", "HONNIN_KANKEI"), p.fact("事業者名", "SYSSETU_NME", 2),
      p.fact("ケアマネージャー", "KEAMANENAME")};
}

QString contents(const Printed &v, int inALine) {
  const Choices works{{Work::Handrail, "1.手すり取り付け"}, {Work::Step, "2.段差解消"},
      {Work::Floor, "3.すべり防止及び移動の円滑化などのための通路面変更"},
      {Work::Door, "4.引戸等への扉の取替え"}, {Work::Toilet, "5.洋式便座の取替え"},
      {Work::Incidental, "6.その他1から5の住宅改修に付帯して必要な住宅改修"}};
  QString marked;
  for (qint64 work = Work::Handrail; work <= Work::Incidental; ++work)
    marked += (v.header.integer(Work::tick(work)) ? "［レ］" : "［　］") + works.text(work) +
              (work % inALine ? "　" : "\n");
  return marked.trimmed();
}

// For the firm

VoucherPaper sheet(
    const Printed &v, const QString &title, const QList<Fact> &more, const QList<Fact> &moreSums) {
  VoucherPaper p(v, {title, "（社内用）"}, {.paper = A4Across, .day = v.header["NYURIXYOKU_DAY"]});
  p.user(ownerAndCare(p, v));
  billingAndTerms(p);
  const QStringList marks = contents(v, 3).split('\n');
  p.section("施工日・施工予定時間",
      QList<Fact>{{"改修内容", marks[0], 5}, {"", marks[1], 5}, p.fact("着工日", "KOUJI_DAY1"),
          p.fact("開始時間", "KOUKI_TIME1"), p.fact("完了予定日", "KOUJI_DAY2"),
          p.fact("終了時間", "KOUKJI_TIME2"), p.fact("完了日", "KANRIXYOU_DAY"),
          p.fact("合計施工時間", "KOUJI_YOTEITIME"), p.fact("施工区分", "KOUJI_HOUHOU")} +
          more,
      p.across());
  p.figures("合計", soldSums(p, v) + moreSums);
  return p;
}

QList<TableColumn> whatAndWhere() {
  return {{"保険対象\n使用", 15, {"HOKEN_TAI", "SIYOU"}, Look::Plain, Qt::AlignHCenter},
      workColumn("改修種類", 22), {"部屋名\n部分", 17, {"HEYA_NAME", "BUBIN"}}};
}

TableColumn supplierColumn() { return {"仕入先", 26, {"SIIRESAKI_NAME"}}; }

Pages voucherSheet(const Printed &v) {
  VoucherPaper p = sheet(v, "住宅改修伝票", {}, {});
  const TableColumn quantity = v.header.integer("NOUHIN_F") == DeliveryNote::Issued
                                   ? amounts("予定数\n実数", {"M_SUURIXYOU2", "M_SURIXYOU"}, 12)
                                   : quantityColumn();
  p.lines(
      whatAndWhere() + QList<TableColumn>{{"商コード\n単位", 15, {"SYOHIN_CODE", "SU_NAME"}},
                           productColumn("品名\n型式"), quantity, amounts("単価", {"M_TANKA"}),
                           amounts("金額", {"M_KINGAKU"}), amounts("消費税\n税区", {"M_ZEIGAKU", "ZEIKUBUN"}),
                           amounts("金額（税込）", {"M_SEIKYU"}, 21),
                           amounts("仕入合計\n原価", {"M_SIIREGAKU", "M_GENKA"}),
                           amounts("利益額\n利益率", {"M_RIEKI", "RIEKI_RITU"}), supplierColumn()},
      3, 0);
  return p;
}

Pages completionSheet(const Printed &v) {
  VoucherPaper p = sheet(v, "住宅改修伝票工事完了", {{"差額理由", v.text("SAGAKU_RIYU"), 3}},
      {{"初期利益額", v.amount("GM_SYOKI_RIEKI"), 1, true}, {"利益差額", v.amount("GM_RIEKISA"), 1, true}});
  p.lines(
      whatAndWhere() + QList<TableColumn>{productColumn("品名\n型式"),
                           {"商コード\n単位", 15, {"SYOHIN_CODE", "SU_NAME"}},
                           amounts("予定数\n実数", {"M_SUURIXYOU2", "M_SURIXYOU"}, 12),
                           amounts("単価\n原価", {"M_TANKA", "M_GENKA"}, 16),
                           amounts("金額\n消費税", {"M_KINGAKU", "M_ZEIGAKU"}, 16),
                           amounts("金額（税込）\n税区", {"M_SEIKYU", "ZEIKUBUN"}, 20),
                           amounts("予定仕入額\n実仕入額", {"SYOKI_GENKA", "M_SIIREGAKU"}),
                           amounts("予定利益額\n実利益額", {"SYOKI_RIEKI", "M_RIEKI"}),
                           amounts("利益差額\n利益率", {"RIEKI_SAGAKU", "RIEKI_RITU"}, 16), supplierColumn()},
      3, 0);
  return p;
}

// For the user

void billedLines(VoucherPaper &p, const QString &total, int rows, double foot = VoucherPaper::footHeight) {
  p.lines({coverColumn("保険\n対象"), workColumn("改修内容", 28), {"部屋", 19, {"HEYA_NAME"}},
              {"部分", 17, {"BUBIN"}}, {"商品名", 0, {"HINMEI"}}, {"型式", 18, {"KATASIKI"}},
              quantityColumn(), unitColumn(), amountColumn("単価", "M_TANKA", Look::Amount, 18),
              amountColumn("金額\n（税抜）", "M_KINGAKU", Look::Total),
              amountColumn("消費税", "M_ZEIGAKU", Look::Total, 18), taxClassColumn(14),
              amountColumn(total, "M_SEIKYU", Look::Total, 22)},
      rows, foot);
}

struct Letter {
  QString numberCaption, sentence, total, lineTotal;
  QStringList seals = {};
};

Pages letter(const Printed &v, const Copy &copy, const Letter &l) {
  VoucherPaper p(v, copy, {.paper = A4Across, .numberCaption = l.numberCaption});
  p.parties();
  p.sayBesideFirm(withRefund("件名　住宅改修" + l.sentence, v, "工事後"));
  billAndBenefit(p, l.total);
  billedLines(p, l.lineTotal, 9);
  p.remarks("特記事項", v.text("TOXTUKI_MEMO"), l.seals);
  return p;
}

Pages report(const Printed &v, const Copy &copy, const QStringList &seals) {
  return letter(v, copy, {"NO", "", "工事額（税込み）", "工事額\n（税込）", seals});
}

// The user's copy has a revenue stamp in place of seals.
Pages receipt(const Printed &v, const Received &money, const Copy &copy, const QStringList &seals) {
  VoucherPaper p = beginReceipt(v, copy, money);
  p.y = p.facts({p.left, p.y, p.right - p.left, 5.5},
            {careLevel(v), certification(v), insurer(v), {"建物所有者", v.sama("TATE_SYOYU_NAME")}}, 4, {},
            {.size = 10}) +
        2;
  p.paragraph(withRefund("", v, "工事後").trimmed(), {.size = 10});
  billAndBenefit(p, "工事額合計（税込）");
  billedLines(p, "工事額\n（税込）", 7, seals.isEmpty() ? p.stampFootHeight : p.footHeight);
  const QString subject = "件名　住宅改修";
  if (seals.isEmpty())
    p.remarksAndStamp("但し", subject);
  else
    p.remarks("但し", subject, seals);
  return p;
}

// For the insurer

Pages applicationCheck(const Printed &v) {
  VoucherPaper p(v, {"住宅改修支給申請書確認書", {}});
  p.section("利用者",  // without what the firm notes for its own visits, such as an infection
      QList<Fact>{p.fact("氏名", "NAME"), p.fact("振り仮名", "FURIGANA"), p.fact("生年月日", "BIRTHDAY"),
          p.fact("住所", "ADDRESS", 2), p.fact("建物名", "TATEMONO"), p.fact("電話番号", "TEL"), insurer(v),
          p.fact("被保険者番号", "KAIGOHOKEN_NO"), careLevel(v)} +
          ownerAndCare(p, v) +
          QList<Fact>{{"事業者番号",
              v.named("SYSETU_CODE", choices("select SYSETU_CODE, JIGYOSHANO from SISETU_T"))}},
      p.across());
  p.section("施工",
      {{"施工業者", connection->row("select CAMPANY_NAME from CAMPANY_INF").text("CAMPANY_NAME")}},
      p.across());
  p.paragraph("改修内容\n" + contents(v, 1), {.size = 8.5});
  p.section("国保振込先",
      {p.fact("金融機関名", "J_GINKOU", 2), p.fact("支店名", "J_SITRN_NAME"), p.fact("種類", "J_SYURUI"),
          p.fact("口座番号", "J_KOUZANO"), p.fact("口座名義", "J_MEIGI")},
      p.across());
  p.figures("金額", soldSums(p, v).first(5));
  p.lines({productColumn("工事名称"), quantityColumn(), unitColumn(), amountColumn("単価", "M_TANKA"),
              amountColumn("金額\n（税抜）", "M_KINGAKU", Look::Total),
              {"税区分", 16, {"ZEIKUBUN"}, Look::Plain, Qt::AlignHCenter},
              amountColumn("請求額", "M_SEIKYU", Look::Total)},
      13, 0);
  return p;
}

Pages breakdown(const Printed &v) {
  VoucherPaper p(v, {"住宅改修内訳書", {}}, {.paper = A4Across});
  p.parties();
  p.table({.columns = {{"部屋名", 17, {"HEYA_NAME"}}, {"部分", 15, {"BUBIN"}},
               {"住宅改修種類", 36, {"J_SYURUI_F"}, Look::Plain, {},
                   choices("select CODE, NAIYOU from J_SYURUI_T")},
               productColumn("内容"), {"算出根拠", 28, {"KONKIXYO"}}, quantityColumn(), unitColumn(),
               amounts("単価", {"M_TANKA"}, 16), amountColumn("金額\n（税抜）", "M_KINGAKU", Look::Total, 18),
               amountColumn("税額", "M_ZEIGAKU", Look::Total, 16),
               amountColumn("保険対象額", "M_TAISYOU", Look::Total),
               amountColumn("保険対象外額", "M_TAISYOUGAI", Look::Total, 23)},
      .rows = v.lines,
      .atLeast = 13});
  return p;
}
}  // namespace

SCREEN(TJIXYUTAKU_SEKISA_INFRM) { return preview(owner, voucherSheet(printedWorks())); }

SCREEN(TJIXYUTAKU_KANRIXYOU_INFRM) { return preview(owner, completionSheet(printedWorks())); }

SCREEN(TJIXYU_MITUMORI_INFRM) {
  return preview(
      owner, letter(asOrdered(printedWorks()), {"住宅改修御見積書", "（お客様用）"},
                 {"見積番号", "　以下の通り御見積り申し上げます。", "見積額（税込み）", "見積金額"}));
}

SCREEN(TKOUJI_KAN_HOU_INFRM) {
  const Printed v = asBuilt(printedWorks());
  return preview(owner, report(v, {"工事完了報告書", "(お客様用)"}, {}) +
                            report(v, {"工事完了確認書", "(店舗用)"}, {"確認印"}));
}

SCREEN(TJIXYUTAKU_RIXYOUSYU_INFRM) {
  const Printed v = asBuilt(printedWorks());
  const Received money = received(owner, v);
  return preview(owner, receipt(v, money, {"住宅改修領収書", "(お客様用)"}, {}) +
                            receipt(v, money, {"住宅改修領収書控", "(店舗用)"}, {"確認印"}));
}

SCREEN(TjiXYUTAKU_SINSEIKAKUNININ) { return preview(owner, applicationCheck(asBuilt(printedWorks()))); }

SCREEN(TJIXYUTAKU_UIWAKE_IN) { return preview(owner, breakdown(asBuilt(printedWorks()))); }

SCREEN(TJYUTAKU_INFRM) {
  const auto finished = onceCompleted("完了処理がされていません.");
  const QList<PrintButton> papers{
      {"積算書印刷", show<TJIXYUTAKU_SEKISA_INFRM>},
      {"見積印刷", show<TJIXYU_MITUMORI_INFRM>},
      {"工事完了確認（社内用）", show<TJIXYUTAKU_KANRIXYOU_INFRM>, finished},
      {"工事完了報告書", show<TKOUJI_KAN_HOU_INFRM>, finished},
      {"領収書印刷", show<TJIXYUTAKU_RIXYOUSYU_INFRM>, finished},
  };
  return printMenu(owner, "住宅改修印刷ＭＥＮＵ", {{"", papers}});
}
