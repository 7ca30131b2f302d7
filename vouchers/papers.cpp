#include "papers.h"

#include <QScopedValueRollback>

#include "app/code_names.h"
#include "app/masters/addresses.h"
#include "codes.h"

QString inYen(Yen amount) { return display(amount, Look::Amount) + " 円"; }

VoucherPaper::VoucherPaper(const Printed &v, const Copy &copy, const PaperHead &h)
    : Document(copy.title, h.paper), v(v) {
  QList<Fact> corner{{h.dayCaption, display(h.day)}};
  subject = v.text("NAME");
  if (!h.numberCaption.isEmpty()) {
    corner << fact(h.numberCaption, "DEN_NO");
    subject.prepend(v.text("DEN_NO") + "_");
  }
  head(copy.mark, corner, 18);
}

Fact VoucherPaper::fact(const QString &caption, const QString &column, int span) const {
  return {caption, v.text(column), span};
}
Fact VoucherPaper::figure(const QString &caption, const QString &column) const {
  return {caption, v.amount(column), 1, true};
}
Fact VoucherPaper::yen(const QString &caption, const QString &column) const {
  return {caption, inYen(v.header.integer(column)), 1, true};
}

QList<Fact> VoucherPaper::monthlyTotals() const {
  return {figure("単位合計", "TANI_GOUKEI"), figure("売上合計", "GM_URIAGEGOUKEI"),
      figure("消費税", "GM_SYOHIZEI"), figure("請求額", "GM_SEIKYUGAKU"), figure("仕入額", "GM_SOUSIIREGAKU"),
      figure("利益額", "GM_SOURIEKIGAKU"), figure("国保請求", "KOKUHO_GOUKEI"),
      figure("公費請求", "KOUHI_GOUKEI"), figure("利用者請求", "RIYOU_GOUKEI"),
      {"利益率", v.percent("GM_RIEKIRITU")}};
}

double VoucherPaper::addressee(double from) {
  const double wide = 98;
  text({left, from, wide, 5}, "〒" + v.text("YUBIN"), {.size = 10.5});
  const QString address = (v.text("ADDRESS") + "\n" + v.text("TATEMONO")).trimmed();
  text({left, from + 5, wide, 10}, address, {.size = 10.5, .align = Qt::AlignTop});
  const double named = text({left, from + 15.5, wide, 9}, v.sama("NAME"), {.size = 16});
  line(left, named, left + wide, named, 0.3);
  return text({left, named + 0.5, wide, 4}, "お客様コード　" + v.text("HON_CODE"),
      {.size = 8, .align = Qt::AlignRight});
}

void VoucherPaper::parties(const Row &firm) {
  partiesTop = y += 2;
  besideFirm = addressee(y);
  y = qMax(besideFirm, letterhead(*this, firmsPlace(), {fact("担当", "SYAIN")}, true, firm)) + 2;
}

void VoucherPaper::contractParties() {
  text({left, y + 1, 80, 5}, "ご利用者（甲）", {.size = 10});
  y = text({firmsPlace().x, y + 1, 40, 5}, "（乙）", {.size = 10});
  besideFirm = addressee(y + 1);
  y = qMax(besideFirm, letterhead(*this, firmsPlace(), {fact("担当", "SYAIN")}, false)) + 2;
}

void VoucherPaper::careManager(const QString &office, const QString &person) {
  const Box place{left, besideFirm > 0 ? besideFirm + 2 : y, 102, 5.5};
  const QList<Fact> both{fact(office, "SYSSETU_NME"), {person, v.sama("KEAMANENAME")}};
  y = qMax(y, facts(place, both, 1, {.line = 0}, {.size = 9.5}) + 2);
}

void VoucherPaper::say(const QString &sentence) { paragraph(sentence, {.size = 11}); }

void VoucherPaper::factsBetween(const QList<Fact> &all) {
  const double from = left + 103;
  besideFirm =
      qMax(besideFirm, facts({from, partiesTop, firmsPlace().x - 4 - from, 5.5}, all, 1, {}, {.size = 10}));
  y = qMax(y, besideFirm + 2);
}

void VoucherPaper::sayBesideFirm(const QString &sentence, const Type &type) {
  y = qMax(y, text({left, besideFirm + 2, firmsPlace().x - 4 - left}, sentence, type) + 2);
}

void VoucherPaper::amounts(const QList<Fact> &all) {
  const double gap = 4, high = 11, wide = qMin(92.0, (right - left + gap) / all.size() - gap),
               caption = wide * 0.52;
  need(high);
  for (int i = 0; i < all.size(); ++i) {
    const double x = left + i * (wide + gap);
    cell({x, y, caption, high}, all[i].caption, {.size = 11, .align = Qt::AlignHCenter},
        {.grey = captionGrey});
    text({x + caption + 1, y, wide - caption - 4, high}, all[i].text,
        {.size = 16, .align = Qt::AlignRight, .bold = true, .lines = 1});
    frame({x, y, wide, high}, {.line = 0.4});
  }
  y += high + 3;
}

void VoucherPaper::amountsBetween(const QString &sentence, const QList<Fact> &all) {
  const double below = std::exchange(y, partiesTop);
  const QScopedValueRollback to(right, firmsPlace().x - 4), from(left, left + 103);
  say(sentence);
  for (const Fact &amount : all) amounts({amount});
  y = qMax(y, below);
}

double VoucherPaper::besideSeals(const QStringList &seals) const {
  return right - left - (seals.isEmpty() ? 0 : 18 * seals.size() + 4);
}

Box VoucherPaper::beginFoot(const QStringList &seals, double height) {
  need(height);
  const Box free{left, y + 3, besideSeals(seals), height - 3};
  stamps(right, free.y, seals);
  y = free.bottom();
  return free;
}

void VoucherPaper::foot(const QStringList &seals, const QString &notes) {
  text(beginFoot(seals), notes, {.size = 9.5, .align = Qt::AlignTop});
}

static const Type remarkType{.size = 9.5, .align = Qt::AlignTop};

static void remarksIn(Document &d, const Box &b, const QString &caption, const QString &words) {
  d.cell({b.x, b.y, b.width, 5}, caption, {.size = 8}, {.grey = captionGrey});
  d.frame({b.x, b.y + 5, b.width, b.height - 5});
  d.text({b.x + cellPadding, b.y + 6, b.width - 2 * cellPadding, b.height - 7}, words, remarkType);
}

void VoucherPaper::remarks(const QString &caption, const QString &words, const QStringList &seals) {
  const double wide = besideSeals(seals) - 2 * cellPadding;
  const double wanted =
      brokenAt(wide, words, remarkType).size() * remarkType.lineHeight() + 10;  // nothing is cut
  remarksIn(*this, beginFoot(seals, qBound(footHeight, wanted, bottom - top)), caption, words);
}

void VoucherPaper::remarksAndStamp(const QString &caption, const QString &words) {
  const Box b = beginFoot({}, stampFootHeight),
            stamp{b.right() - 26, b.y, 26, b.height};  // a stamp is 21.5 × 25.5
  remarksIn(*this, {b.x, b.y, b.width - stamp.width - 4, b.height}, caption, words);
  cell(stamp, "印紙", {.size = 9.5, .align = Qt::AlignHCenter});
}

void VoucherPaper::signature(const QStringList &seals) {
  const Box b = beginFoot(seals);
  const double caption = 26;
  cell({b.x, b.y, caption, b.height}, "ご利用者（甲）\nご署名", {.size = 10, .align = Qt::AlignHCenter},
      {.grey = captionGrey});
  frame(b, {.line = 0.4});
  text({b.right() - 20, b.y, 16, b.height}, "印", {.size = 11, .align = Qt::AlignHCenter});
}

void VoucherPaper::toSupplier(const QString &name, const Fact &staff, const QList<Section> &sections) {
  inHouse = true;
  subject = v.text("DEN_NO") + "_" + name;
  const Box firm = firmsPlace();
  const double note = letterhead(*this, firm, {staff}) + 1.5, wide = 120;
  text({left, y, wide, 5}, "発注先");
  y = text({left, y + 5, wide, 9}, onchu(name), {.size = 16});
  line(left, y, left + wide, y, 0.3);
  y += 3;
  right = firm.x - 5;
  for (const Section &s : sections) section(s.title, s.facts, 4);
  right = firm.right();
  y = qMax(y - 1.5, note + 16);
  text({firm.x + cellPadding, note + 0.5, 40, 4}, "補足・メモ", {.size = 8});
  frame({firm.x, note, firm.width, y - note});
  y += 4;
  repeatAbove();
}

VoucherPaper::Section VoucherPaper::building(bool infection) const {
  Section s{"建物状況",
      {fact("建物区分", "TATE"), fact("エレベーター", "EREBETER"), fact("駐車場", "TYUSIXYAJIXYOU")}};
  const Choices infected{{Infection::Present, "有"}, {Infection::None, "無"}};
  if (infection) s.facts << Fact{"感染症", infected.text(v.header["KANSEN_F"])};
  return s;
}

void VoucherPaper::user(const QList<Fact> &more) {
  inHouse = true;
  const QString born =
      v.header.has("BIRTHDAY") ? v.text("BIRTHDAY") + "　" + v.text("AGE") + "才" : QString();
  section("利用者",
      QList<Fact>{fact("コード", "HON_CODE"), fact("氏名", "NAME"), {"生年月日", born},
          fact("電話番号", "TEL"), fact("携帯", "KEITAITEL"),
          {"感染症",
              Choices{{Infection::Present, "有"}, {Infection::None, "無し"}}.text(v.header["KANSEN_F"])},
          fact("住所", "ADDRESS", 2), fact("建物名", "TATEMONO"), fact("保険者番号", "HOKENNO"),
          {"保険者", v.named("HOKENNO", insurerNames())}, fact("被保険者番号", "KAIGOHOKEN_NO"),
          fact("建物区分", "TATE"), fact("エレベーター", "EREBETER"), fact("駐車場", "TYUSIXYAJIXYOU"),
          {"介護認定", v.named("NINTEI_F", careLevels())}, fact("担当", "SYAIN")} +
          more,
      across());
}

void VoucherPaper::billing(const QList<Fact> &more) {
  section("請求先",
      QList<Fact>{fact("請求氏名", "SNAME"), fact("電話番号", "STEL"), fact("携帯", "S_KEITAI"),
          fact("請求先住所", "SADDRESS", 2), fact("請求先建物", "STATEMONO")} +
          more,
      across());
}

void VoucherPaper::office() {
  section("居宅介護支援事業者・ケアマネージャー",
      {fact("事業者名", "SYSSETU_NME", 2), fact("ケアマネージャー", "KEAMANENAME")}, across());
}

void VoucherPaper::delivery(const QList<Fact> &more) {
  section("配送予定日・配送先",
      QList<Fact>{fact("予定日", "NOUHIN_DAY"), fact("予定時間", "NOHIN_TIME"), fact("〒", "HAISOU_YUBIN"),
          fact("住所", "HAISOU_ADRESS", 2), fact("建物名", "HAISOU_TATEMONO"),
          fact("配送先氏名", "HAISOU_NAME", 2), fact("電話番号", "HAISOU_TEL"),
          fact("配送先連絡事項", "HAISOU_RENRAKU", 3)} +
          more,
      across());
}

void VoucherPaper::lines(const QList<TableColumn> &columns, int atLeast, double foot) {
  table({.columns = columns,
      .rows = v.lines,
      .atLeast = atLeast,
      .type = {.size = inHouse ? 8.5 : 10},
      .foot = foot});
}

TableColumn codeColumn(const QString &caption, const QString &column) {
  return {caption + "\nTAISUコード", 27, {column, "TAISU_CODE"}};
}
TableColumn productColumn(const QString &caption) { return {caption, 0, {"HINMEI", "KATASIKI"}}; }
TableColumn dayColumn(const QString &caption, const QString &column) {
  return {caption, 22, {column}, Look::Plain, Qt::AlignHCenter};
}
TableColumn periodColumn() { return {"期間", 11, {"PERIOD"}, Look::Plain, Qt::AlignHCenter}; }
TableColumn quantityColumn(const QString &column) { return {"数量", 11, {column}, Look::Amount}; }
TableColumn amountColumn(const QString &caption, const QString &column, Look look, double width) {
  return {caption, width, {column}, look};
}

static QString costClass(const Row &line) {
  if (line.integer("SEIKATUHOGO_F") > Assistance::None) return "生活保護利用";
  return Choices{{CostClass::Insured, "介護保険利用"}, {CostClass::AppliedFor, "介護保険申請中"},
      {CostClass::SelfPay, "個人負担"}}
      .text(line["HIYOU_F"]);
}

Pages feeEstimate(const Printed &v, const QList<Fee> &fees, Months months) {
  RowSet rows({{"SERVICE_NAME"}, {"HINMEI"}, {"RENTARU_KIKAN"}, {"M_SURIXYOU", Kind::Integer}, {"class"},
      {"now"}, {"later"}, {"remark"}});
  Yen now = 0, later = 0;
  for (const Fee &fee : fees) {
    const int row = rows.add();
    for (auto *column : {"SERVICE_NAME", "HINMEI", "RENTARU_KIKAN", "M_SURIXYOU"})
      rows.set(row, column, fee.line[column]);
    if (fee.line.integer("HIWARI_F") == Proration::ByDay) rows.set(row, "RENTARU_KIKAN", "日割");
    rows.set(row, "class", costClass(fee.line));
    const bool free =
        fee.line.integer("RENTARU_KIKAN_F") == Period::NoCharge;  // it may still hold its amounts
    const Yen amount = free ? 0 : fee.line.integer("RIYOUSA_SEIKYU");
    rows.set(row, "now", inYen(amount));
    rows.set(row, "later", inYen(fee.later));
    rows.set(row, "remark", fee.remark);
    now += amount;
    later += fee.later;
  }

  const bool two = months == Months::ThisAndLater;
  VoucherPaper p(v, {"利用料金の御見積", {}}, {.paper = A4Across, .numberCaption = "見積NO"});
  p.parties();
  p.careManager("事業者名", "ケアマネージャー");
  p.amountsBetween("レンタル開始の場合の1か月ご負担金額",
      two ? QList<Fact>{{"当月金額（税込）", inYen(now)}, {"翌月以降金額（税込）", inYen(later)}}
          : QList<Fact>{{"金額（税込）", inYen(now)}});
  QList<TableColumn> columns{{"サービス名", 48, {"SERVICE_NAME"}}, {"品名", 0, {"HINMEI"}},
      {"期間", 16, {"RENTARU_KIKAN"}, Look::Plain, Qt::AlignHCenter}, {"費用区分", 28, {"class"}},
      quantityColumn(), amountColumn(two ? "当月" : "金額", "now", Look::Amount, 25)};
  if (two) columns << amountColumn("翌月", "later", Look::Amount, 25);
  columns << TableColumn{"備考", 40, {"remark"}};
  p.table({.columns = columns,
      .rows = rows.all(),
      .atLeast = 12,
      .sums = {{"now", inYen(now)}, {"later", inYen(later)}},
      .type = {.size = 10.5}});  // 17 lines and their sum fit on the first page
  return p;
}
