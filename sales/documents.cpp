// The papers of a sale: the voucher sheet for the firm; estimate, delivery note and receipt for the user.
#include "app/dm_data.h"
#include "doors.h"
#include "platform/print/preview.h"
#include "vouchers/papers.h"
#include "vouchers/print_menu.h"

namespace {
Printed printedSale() { return printedVoucher(dmdata.dmDEN_NO, {.order = "NEBIKI_F, JIXYUN_NO"}); }

TableColumn coverColumn(const QString &caption) { return {caption, 12, {"HOKEN_TAI"}, Look::Plain, Qt::AlignHCenter}; }
TableColumn taxClassColumn(double width) { return {"税区", width, {"ZEIKUBUN"}, Look::Plain, Qt::AlignHCenter}; }

Pages voucherSheet(const Printed &v) {
  VoucherPaper p(v, {"用品販売伝票", "（社内用）"}, {.paper = A4Across, .day = v.header["NYURIXYOKU_DAY"]});
  p.user({p.fact("事業者名", "SYSSETU_NME"), p.fact("ケアマネージャー", "KEAMANENAME")});
  p.billing({p.fact("コード", "SHON_CODE"), p.fact("支払方法", "NYUKIN"), p.fact("集金日1", "SYUKIN_DAY"),
      p.fact("集金日2", "SYUKIN_DAY2"), p.fact("集金日3", "SYUKIN_DAY3"), p.fact("特記事項", "TOXTUKI_MEMO", 3)});
  p.delivery({p.fact("納品日", "KANRIXYOU_DAY")});
  p.figures("合計", {{"支給基準額", display(v.header["GM_SIKIXYU_GEND"], Look::Amount), 1, true},
                        p.figure("保険対象額", "HOKENTAISYOU_GAKU"), p.figure("保健対象外額", "HOKENTAISYOU_GAIGAKU"),
                        p.figure("保健支給額", "GM_HO_SIKIXYUGAKU"), p.figure("利用者負担額", "RIYOU_GOUKEI"),
                        p.figure("売上（税抜）", "GM_URIAGEGOUKEI"), p.figure("消費税", "GM_SYOHIZEI"),
                        p.figure("売上合計（税込）", "GM_SEIKYUGAKU"), p.figure("仕入額（税抜）", "GM_SOUSIIREGAKU"),
                        p.figure("利益額", "GM_SOURIEKIGAKU"), {"利益率", v.percent("GM_RIEKIRITU")}});
  const auto amount = [](const QString &caption, const QString &column) {
    return amountColumn(caption, column, Look::Amount, 16);
  };
  p.lines({coverColumn("保険\n対象"), {"項目", 24, {"KOUMOKU"}}, productColumn(), quantityColumn(),
              amount("単価", "M_TANKA"), amount("金額", "M_KINGAKU"), amount("税額", "M_ZEIGAKU"), taxClassColumn(13),
              amount("税込\n売上額", "M_SEIKYU"), amount("原価", "M_GENKA"), amount("仕入合計", "M_SIIREGAKU"),
              amount("利益額", "M_RIEKI"), amountColumn("利益率", "RIEKI_RITU", Look::Amount, 13),
              {"仕入先", 32, {"SIIRESAKI_NAME"}}},
      6, 0);
  return p;
}

struct Letter {  // what differs between the user's papers
  QString total, lineTotal;
  int rows;
  QStringList seals = {};
  bool stamped = false;
};

Pages sumsAndLines(VoucherPaper &p, const Printed &v, const Letter &l) {
  p.amounts({p.yen(l.total, "GM_SEIKYUGAKU"), p.yen("消費税", "GM_SYOHIZEI"), p.yen("保健支給額", "GM_HO_SIKIXYUGAKU"),
      p.yen("お客様負担額", "RIYOU_GOUKEI")});
  p.lines({coverColumn("保健\n対象"), {"項目", 36, {"KOUMOKU"}}, {"商品名", 0, {"HINMEI"}}, {"型式", 28, {"KATASIKI"}},
              quantityColumn(), amountColumn("単価", "M_TANKA"), amountColumn("金額", "M_KINGAKU", Look::Total),
              taxClassColumn(16), amountColumn("消費税", "M_ZEIGAKU", Look::Total),
              amountColumn(l.lineTotal, "M_SEIKYU", Look::Total, 30)},
      l.rows, l.stamped ? p.stampFootHeight : p.footHeight);
  const QString remark = v.text("TOXTUKI_MEMO");
  l.stamped ? p.remarksAndStamp("特記事項", remark) : p.remarks("特記事項", remark, l.seals);
  return p;
}

void subjectLine(VoucherPaper &p, const Printed &v, const QString &subject) {
  const QString refund = "介護保険制度を利用した場合は以下の通りです。（購入後保険者への申請・償還払い方式）";
  p.parties();
  p.sayBesideFirm(v.header.integer("GM_HO_SIKIXYUGAKU") ? subject + "\n" + refund : subject);
}

Pages estimate(const Printed &v) {
  VoucherPaper p(v, {"御見積書", "（お客様用）"}, {.paper = A4Across, .numberCaption = "見積番号"});
  subjectLine(p, v, "件名　用品販売　以下の通り御見積り申し上げます。");
  return sumsAndLines(p, v, {"見積額（税込み）", "見積金額", 9});
}

Pages deliveryNote(const Printed &v, const Copy &copy, const QStringList &seals) {
  VoucherPaper p(v, copy, {.paper = A4Across, .numberCaption = "見積番号"});
  subjectLine(p, v, "件名　用品販売　以下の通り納品申し上げます。");
  return sumsAndLines(p, v, {"納品額（税込）", "納品額（税込）", 8, seals});
}

// The user's copy has a revenue stamp in place of seals.
Pages receipt(const Printed &v, const Copy &copy, const QStringList &seals) {
  VoucherPaper p(v, copy, {.paper = A4Across, .dayCaption = "入金日", .day = {}, .numberCaption = "NO"});
  p.parties();
  p.factsBetween(
      {p.fact("振り仮名", "FURIGANA"), {"性別", v.named("SEIBETU_F", "select SEIBETU_F, SEIBETU from SEIBETU_T")},
          {"生年月日", v.header.has("BIRTHDAY") ? v.text("BIRTHDAY") + "　" + v.text("AGE") + "歳" : QString()},
          p.fact("被保険者番号", "KAIGOHOKEN_NO"), p.fact("電話番号", "TEL")});
  p.sayBesideFirm("金　" + v.amount("GM_SEIKYUGAKU") + "　円正に領収いたしました。", {.size = 14, .bold = true});
  return sumsAndLines(p, v, {"納品額（税込）", "納品額（税込）", 8, seals, seals.isEmpty()});
}

bool print(QWidget *owner, const Pages &pages) {
  preview(owner, pages);
  return true;
}
}  // namespace

SCREEN(TYOHIN_DEN_INFRM) { return print(owner, voucherSheet(printedSale())); }

SCREEN(TYOU_MITU_INFRM) { return print(owner, estimate(printedSale())); }

SCREEN(TYOUHIN_NOUHIN_IN_FRM) {
  const Printed v = printedSale();
  return print(owner, deliveryNote(v, {"用品販売納品書", "(お客様用)"}, {}) +
                          deliveryNote(v, {"用品販売納品書控え", "(店舗用)"}, {"受領印"}));
}

SCREEN(TFUKUSI_YOUGU_RIXYOUSYU_IN) {
  const Printed v = printedSale();
  return print(owner, receipt(v, {"福祉用具購入領収書", "(お客様用)"}, {}) +
                          receipt(v, {"福祉用具購入領収書控え", "(店舗用)"}, {"確認"}));
}

SCREEN(Tinsatufrm) {
  const auto delivered = onceCompleted("納品完了処理が、されていません.");
  const QList<PrintButton> papers{
      {"積算書印刷", show<TYOHIN_DEN_INFRM>},
      {"見積印刷", show<TYOU_MITU_INFRM>},
      {"納品書発行", show<TYOUHIN_NOUHIN_IN_FRM>, delivered, markDelivered},
      {"領収書印刷", show<TFUKUSI_YOUGU_RIXYOUSYU_IN>, delivered, markDelivered},
  };
  return printMenu(owner, "用品販売印刷ＭＥＮＵ", {{"", papers}});
}
