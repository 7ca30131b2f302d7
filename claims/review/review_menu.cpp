// The seven steps of a review, and the first of them: the summary sheet.
#include "app/masters/chosen.h"
#include "app/working_dates.h"
#include "claims/monthly/doors.h"
#include "claims/monthly/records.h"
#include "platform/forms/menu.h"
#include "screens.h"

void handReview(Month m) {
  focusMonth(m);
  dmdata.dmFU_NEN = (m + 1).year;
  dmdata.dmFU_TUKI = (m + 1).month;
  dmdata.dmKIKAN2_DAY2 = m.first();
}

static bool editSheet(QWidget *owner, const QString &title) {
  ReviewSheet sheet(monthInFocus());
  sheet.set("TOUROKU_DAY", Clock::today());
  if (sheet.isNew(0)) {
    sheet.set("TOU_SYAIN_CODE", dmdata.dmKAKU_SYAIN_CODE);
    sheet.set("TOU_SAYIN", dmdata.dmKAKU_SYAIN);
  }
  Screen s(owner, title);
  const auto group = [&](const QString &caption, const char *count, const char *total,
                         const QString &of = "単位") {
    return s.panel(caption,
        {{"件数", s.box(sheet, count, 5, Look::Amount)}, {of, s.box(sheet, total, 11, Look::Amount)}});
  };
  s.arrange(s.column({
      s.panel(
          sheet.month.text() + "審査分", {{"日付", s.fixed(sheet, "TOUROKU_DAY")},
                                             {"登録者", staffBox(s, sheet, "TOU_SAYIN", "TOU_SYAIN_CODE")}}),
      s.row({group("返戻", "HENREI_KEN", "HENREI_GAKU"), group("査定増減", "ZOUGEN_KEN", "ZOUGEN_GAKU")}),
      s.row({group("保留分", "HORIXYU_KEN", "HORIXYU_GAKU"),
          group("保留復活分", "HORIXYU_FU_KEN", "HORIXYU_FU_GAKU")}),
      s.row({group("過誤決定", "KAGOSINSEI_KEN", "KAGO_SINSEI_GAKU", "保険者負担額（円）"),
          group("再審査決定件数", "ZOUGEN_KEXTUTEI_KEN2", "ZOUGEN_KEXTUTEI_GAKU", "保険者負担額（円）")}),
      s.note(
          "※介護保険審査決定増減表の合計を入力してください。マイナスは、査定・過誤・再審査の減額だけです。"),
      s.row({s.captioned("請求差 件数", s.fixed(sheet, "SEIKYU_SA_KEN", 5, Look::Amount)),
          s.captioned("請求差 単位", s.fixed(sheet, "SEIKYU_SA_GAKU", 11, Look::Amount)), nullptr,
          s.button("閉じる", [&] { s.save([&](Transaction &t) { sheet.write(t); }); })}),
  }));
  s.focus("HENREI_KEN");
  return s.exec() == QDialog::Accepted;
}

SCREEN(TZOUGENKEXTUTEI_TOUROKU_FRM) { return editSheet(owner, "介護保険審査決定増減分登録"); }
SCREEN(TZOUGENKEXTUTEI_HENKOU_FRM) { return editSheet(owner, "介護保険審査決定増減分変更"); }

// Decisions that are stored can be reached even after the
// sheet's count was taken back: they have to be removed.
template <class Registers, class Changes>
static Command registering(Month m, ReviewStep step, const QStringList &counts, const QString &none) {
  return [=](Screen &s) {
    const Registration r(step, m);
    if (r.sheet.isNew(0)) throw Refused("①の介護保険審査決定増減単位登録を、先におこなってください。");
    qint64 told = 0;
    for (const QString &column : counts) told += r.sheet.integer(column);
    if (!told && !r.lines.size()) throw Refused(none);
    r.sheet.requireOpen();
    handReview(m);
    if (r.lines.size())
      opens<Changes>(s);
    else
      opens<Registers>(s);
  };
}

// A decision that was entered for somebody else shows only once the money comes. Then payments put it right.
constexpr auto ofSomebodyElse =
    "\n\n返戻・保留の利用者や提供月を間違えたことに、確定の後で気づいた場合は、「国保・公費入金処理」の後で、"
    "「国保入金訂正」で直してください。\n"
    "・入金がなかった請求：入金を取り消します。その提供月は、「自己負担分の訂正」でもう一度請求できます。\n"
    "・入金があった請求：「過去請求分入金処理」で登録します。";

SCREEN(TKOKUHO_SINSA_MENYUFRM) {
  using enum ReviewStep;
  const Month m = Cycle::read().month("SINSA");
  const Command summary = [m](Screen &s) {
    const ReviewSheet sheet(m);
    sheet.requireOpen();
    handReview(m);
    if (sheet.isNew(0))
      opens<TZOUGENKEXTUTEI_TOUROKU_FRM>(s);
    else
      opens<TZOUGENKEXTUTEI_HENKOU_FRM>(s);
  };
  const Command confirmation = [m](Screen &s) {
    const ReviewSheet sheet(m);
    sheet.requireBalanced();
    const bool hasReturns = sheet.integer("HENREI_KEN") + sheet.integer("HORIXYU_KEN") > 0;
    if (!confirmForGood(s, m.text() + "審査分", "国保審査結果確定", hasReturns ? ofSomebodyElse : "")) return;
    handReview(m);
    if (s.show<TSEIKYU_NYUKIN_KAKUNINFRM>(&s)) s.accept();
  };
  const MenuGroup steps{m.text() + "審査分（" + (m + 1).text() + "入金分）",
      {{"①介護保険審査決定増減単位登録", summary},
          {"②返戻保留登録", registering<THENREI_HORIXYU_FRM, THENREI_HORIXYU_HENKOUFRM>(
                                m, Returns, {"HENREI_KEN", "HORIXYU_KEN"}, "保留、返戻は、ありません")},
          {"③増減単位決定通知登録", registering<THENREI_ZOUGEN_TOUROKU_FRM, THENREI_ZOUGEN_HENKOU_FRM>(
                                        m, UnitChanges, {"ZOUGEN_KEN"}, "審査増減は、ありません")},
          {"④保留復活登録", registering<THENREI_HORIXYU_FUXTUKI_FRM, THENREI_HORIXYU_FUXTUKIHEN_FRM>(
                                m, Revivals, {"HORIXYU_FU_KEN"}, "保留復帰は、ありません")},
          {"⑤介護給付費再審査決定通知",
              registering<TKAGO_TIXYOUSEI_TOUROKUFRM, TKAGO_TIXYOUSEI_HEN_FRM>(
                  m, Rereviews, {"ZOUGEN_KEXTUTEI_KEN2"}, "再調査決定は、登録されていません")},
          {"⑥過誤給付費過誤決定通知書",
              registering<TKAGO_TOUROKU_FRM, TKAGO_TIXYOUSEI_HEN_FRM1>(
                  m, Withdrawals, {"KAGOSINSEI_KEN"}, "過誤決定は、登録されていません")},
          {"⑦国保審査結果確定", confirmation}},
      "⑦の確定は、取り消せません。"};
  return menu(owner, {.title = "国保請求結果（" + m.text() + "審査分）", .pages = {{"", {steps}}}});
}
