// The papers of a sale: the voucher sheet for the firm; estimate, delivery note and receipt for the user.
#include "app/dm_data.h"
#include "doors.h"
#include "platform/print/preview.h"
#include "vouchers/print_menu.h"
#include "vouchers/sold_papers.h"

namespace {
Printed printedSale() { return printedVoucher(dmdata.dmDEN_NO, {.order = "NEBIKI_F, JIXYUN_NO"}); }

Pages voucherSheet(const Printed &v) {
  VoucherPaper p(v, {"用品販売伝票", "（社内用）"}, {.paper = A4Across, .day = v.header["NYURIXYOKU_DAY"]});
  p.user({p.fact("事業者名", "SYSSETU_NME"), p.fact("ケアマネージャー", "KEAMANENAME")});
  billingAndTerms(p);
  p.delivery({p.fact("納品日", "KANRIXYOU_DAY")});
  p.figures("合計", soldSums(p, v));
  const auto amount = [](const QString &caption, const QString &column) {
    return amountColumn(caption, column, Look::Amount, 16);
  };
  p.lines({coverColumn("保険\n対象"), {"項目", 24, {"KOUMOKU"}}, productColumn(), quantityColumn(),
              amount("単価", "M_TANKA"), amount("金額", "M_KINGAKU"), amount("税額", "M_ZEIGAKU"),
              taxClassColumn(13), amount("税込\n売上額", "M_SEIKYU"), amount("原価", "M_GENKA"),
              amount("仕入合計", "M_SIIREGAKU"), amount("利益額", "M_RIEKI"),
              amountColumn("利益率", "RIEKI_RITU", Look::Amount, 13), {"仕入先", 32, {"SIIRESAKI_NAME"}}},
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
  billAndBenefit(p, l.total);
  p.lines({coverColumn("保険\n対象"), {"項目", 36, {"KOUMOKU"}}, {"商品名", 0, {"HINMEI"}},
              {"型式", 28, {"KATASIKI"}}, quantityColumn(), amountColumn("単価", "M_TANKA"),
              amountColumn("金額\n（税抜）", "M_KINGAKU", Look::Total), taxClassColumn(16),
              amountColumn("消費税", "M_ZEIGAKU", Look::Total),
              amountColumn(l.lineTotal, "M_SEIKYU", Look::Total, 30)},
      l.rows, l.stamped ? p.stampFootHeight : p.footHeight);
  const QString remark = v.text("TOXTUKI_MEMO");
  if (l.stamped)
    p.remarksAndStamp("特記事項", remark);
  else
    p.remarks("特記事項", remark, l.seals);
  return p;
}

void subjectLine(VoucherPaper &p, const Printed &v, const QString &subject) {
  p.parties();
  p.sayBesideFirm(withRefund(subject, v, "購入後"));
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
Pages receipt(const Printed &v, const Received &money, const Copy &copy, const QStringList &seals) {
  VoucherPaper p = beginReceipt(v, copy, money);
  p.paragraph(withRefund("", v, "購入後").trimmed(), {.size = 10});
  return sumsAndLines(p, v, {"納品額（税込）", "納品額（税込）", 8, seals, seals.isEmpty()});
}
}  // namespace

SCREEN(TYOHIN_DEN_INFRM) { return preview(owner, voucherSheet(printedSale())); }

SCREEN(TYOU_MITU_INFRM) { return preview(owner, estimate(printedSale())); }

SCREEN(TYOUHIN_NOUHIN_IN_FRM) {
  const Printed v = printedSale();
  return preview(owner, deliveryNote(v, {"用品販売納品書", "(お客様用)"}, {}) +
                            deliveryNote(v, {"用品販売納品書控え", "(店舗用)"}, {"受領印"}));
}

SCREEN(TFUKUSI_YOUGU_RIXYOUSYU_IN) {
  const Printed v = printedSale();
  const Received money = received(owner, v);
  return preview(owner, receipt(v, money, {"福祉用具購入領収書", "(お客様用)"}, {}) +
                            receipt(v, money, {"福祉用具購入領収書控え", "(店舗用)"}, {"確認"}));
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
