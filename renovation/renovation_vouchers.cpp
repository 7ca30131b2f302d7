// The voucher of a renovation: new, copied, changed, completed, corrected and shown.
#include "app/dm_data.h"
#include "areas.h"
#include "checks.h"
#include "codes.h"
#include "doors.h"
#include "renovation.h"

static QList<Field> linesOfWorks(bool finished) {
  QList<Field> lines = soldLines;
  lines.removeIf([](const Field &f) { return f.name == "KOUMOKU"; });
  lines.insert(4, {"型式", "KATASIKI", 10});
  lines.insert(6, {"単位", "SU_NAME", 4});
  if (!finished) return lines;
  lines[5] = {"実数", "M_SURIXYOU", 4, Look::Amount};
  lines.insert(5, {"予定数", "M_SUURIXYOU2", 4, Look::Amount});
  lines.insert(2, {"使用", "SIYOU", 6});
  return lines;
}

static QList<Field> settledTotals() {
  return soldTotals.first(soldTotals.size() - 1) +
         QList<Field>{{"完了前利益", "SYOKI_RIEKI"}, {"最終利益額", "M_RIEKI"}, {"利益差額", "RIEKI_SAGAKU"}};
}

// What the forms before the completion have in common
static VoucherForm planned(
    const QString &title, const VoucherRules &rules, std::function<void(Voucher &)> open) {
  return {
      .title = title,
      .open = open,
      .rules = rules,
      .days = plannedDays(),
      .picksStaff = true,
      .header = plannedWorksHeader,
      .lines = linesOfWorks(false),
      .totals = soldTotals,
      .add = {show<TJIXYUTAKU_SYOUHINFRM>, coverRefusals},
      .change = {show<TJIXYUTAKU_SYOUHINFRM>},
      .removeCaption = "行削除",
      .endings = keepOrOrder(worksWriting),
  };
}

SCREEN(TJYUTAKU_SINKIFRM) {
  VoucherForm works = planned("住宅改修（新規作成）", newWorksRules, startWorks);
  works.takesUser = true;
  return editVoucher(owner, works);
}

SCREEN(TJIXYUTAKU_COPYFRM) {
  VoucherForm works = planned("住宅改修（COPY）", copiedWorksRules, copyWorks);
  works.takesUser = true;
  works.removeQuestion = {};
  return editVoucher(owner, works);
}

SCREEN(TJIXYUKAI_henkou_frm) {
  VoucherForm works = planned("住宅改修変更（発注前）", changedWorksRules, reopenSelling);
  return editVoucher(owner, works);
}

// An ordered line is changed by deleting it and adding another.
SCREEN(TJIXYUKAI_henkouZUM_frm) {
  VoucherForm works = planned("住宅改修変更（発注済み）", changedWorksRules, reopenSelling);
  works.add.refusals = nullptr;
  works.change = {show<TJIXYUTAKU_SYOUHINFRM2>};
  works.addCaption = "追加";
  works.removeCaption = "削除";
  works.endings = {
      {"印刷・終了", changeOrderedWorks, [] { dmdata.dmHAXTUTYU_INSATU_F = AfterSave::OrderAndPrint; }}};
  return editVoucher(owner, works);
}

static void addedAtCompletion(Voucher &v, int line) {
  for (const char *column : {"SIYOU", "KAKUNIN"}) v.lines.set(line, column, Use::Added);
}

static void addedAfterwards(Voucher &v, int line) {
  v.lines.set(line, "SIYOU", Use::Used);
  v.lines.set(line, "KAKUNIN", Use::Added);
}

// What the completion and its corrections have in common
static VoucherForm finished(
    const QString &title, const VoucherRules &rules, VoucherArea header, const Ending &ending) {
  return {
      .title = title,
      .open = reopenSelling,
      .rules = rules,
      .days = collectionDays() << worksBegun() << worksEnded() << correctedDay(),
      .startsAt = "SIHARAI_JIXYOUKYOU",
      .picksStaff = true,
      .header = header,
      .lines = linesOfWorks(true),
      .totals = settledTotals(),
      .add = {.dialog = show<TJIXYUTAKU_SYOHIN_T>, .then = addedAfterwards, .proposes = coverIsAsked},
      .change = {.dialog = show<TJIXYUTAKU_SYOUHINTZ>, .ownTerms = true},
      .addCaption = "追加",
      .endings = {ending},
  };
}

static QList<Case> worksUnconfirmed(const Voucher &v) {
  return {{!isConfirmed(v), "改修完了ボタンが、押されていません。", "KANRIXYOU_DAY"}};
}

SCREEN(TJIXYUKAI_KANRIXYOU_frm) {
  VoucherForm works = finished("住宅改修工事完了", finishingRules, finishingHeader,
      {.caption = "終了", .write = finishWorks, .refusals = worksUnconfirmed});
  works.open = openToFinish;
  works.days = collectionDays() << plannedDay("KOUJI_DAY1", {}) << worksEndAtCompletion() << completionDay();
  works.add.then = addedAtCompletion;
  works.tools = {[](VoucherScreen &s) { return completionTool(s, "改修完了"); }};
  return editVoucher(owner, works);
}

SCREEN(TJIXYUTAKU_KANHEN_FRM) {
  VoucherForm works =
      finished("住宅改修工事完了（経理変更）", correctionRules, correctionHeader, {"完了印刷", correctWorks});
  works.onlyShown = {"KAIGONINTEI_DAY1", "KAIGONINTEI_DAY2", "TOXTUKI_MEMO"};
  works.addCaption = "商品追加";
  return editVoucher(owner, works);
}

SCREEN(TJIXYUKAI_henkou_AKAKURO_FRM) {
  RedAndBlack pair;
  VoucherForm works = finished("住宅改修（赤黒変更）", blackVoucherRules, blackVoucherHeader,
      {"印刷・終了", [&](Transaction &t, Voucher &black) { pair.write(t, black); }});
  works.stage = "元伝票番号 " + display(dmdata.dmDEN_NO);
  works.open = [&](Voucher &black) { pair.open(black); };
  works.onlyShown = {"TOXTUKI_MEMO"};
  works.change = {.dialog = show<TJIXYUTAKU_SYOUHINFRM>,
      .then = [](Voucher &v, int line) { v.lines.set(line, "KAKUNIN", "OK"); }};
  return editVoucher(owner, works);
}

SCREEN(TJIXYUKAI_denwa_frm) {
  const bool finished = voucherHeader(dmdata.dmDEN_NO).integer("NOUHIN_F") == DeliveryNote::Issued;
  const VoucherForm view{
      .title = "住宅改修（確認用）",
      .open = [](Voucher &v) { v.open(dmdata.dmDEN_NO); },
      .rules = {numberedLines},
      .header = shownWorksHeader,
      .lines = linesOfWorks(finished),
      .totals = settledTotals(),
      .change = {show<TJIXYUTAKU_SYOUHINDFRM>},
      .endings = {},
  };
  return showSold(owner, view, "伝票削除");
}
