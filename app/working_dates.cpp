#include "working_dates.h"

#include "codes.h"
#include "platform/database/batch.h"
#include "platform/database/row_set.h"

static const char *const controlRow = "select * from SERVICEDAY";

Cycle Cycle::read() { return {connection->row(controlRow)}; }

Cycle Cycle::locked(Transaction &t) {
  t.run(R"(update SERVICEDAY set "NO" = "NO")");  // unlike "with lock", it goes on after waiting for a writer
  return {t.row(controlRow)};
}

Month Cycle::month(const QString &name) const {
  return {int(integer(name + "_NEN")), int(integer(name + "_TUKI"))};
}

bool Cycle::done(const QString &step) const { return integer(step) == CycleStep::Done; }

Month Cycle::openMonth() const {
  return has("M_DAY") ? qMin(lastConfirmed() + 1, Month::current()) : Month::current();
}

void Cycle::refuseClosed(QDate day, const QString &message, const QString &column) const {
  if (isClosed(day)) throw Refused(message, column);
}

void Cycle::requireLastMonthConfirmed() const {
  const Month month = Month::current();
  if (month <= lastConfirmed())  // it was over by then
    throw Refused("この端末の日付は" + Clock::today().toString("yyyy年M月d日") + "ですが、" + month.text() +
                  "分のレンタル内容は、すでに確定されています。\n"
                  "この端末の時計を確認し、合わせてから、もう一度実行してください。");
  if (day("DAY") < Month::current().first())
    throw Refused(
        "前月分レンタル内容が、確定されていません。経理の方で前月内容を確定してください。\n"
        "（事務MENUの「レンタル事務」にある「① レンタル実績確定」です）\n"
        "前月分の訂正は、確定の後に「前月提供内容変更」でできます。");
}

void Cycle::requireNoBuildSince(const Cycle &opened) const {
  if (closedUntil() != opened.closedUntil())
    throw Refused(
        "この画面を開いた後に請求データが作成されたため、保存できません。\n"
        "入力内容を控えて画面を閉じ、開き直してから、もう一度入力してください。");
}

QDate closingDay(qint64 SIME_DAY, Month m) {
  return SIME_DAY > 28 ? m.last() : m.first().addDays(SIME_DAY - 1);
}

QDate latestClosing(qint64 SIME_DAY, QDate today) { return closingDay(SIME_DAY, Month(today) - 1); }

void setUpWorkingDates(Transaction &t, QDate today) {
  const Month now(today), next = now + 1, afterNext = now + 2, before = now - 1;
  const Parameters dates = {
      {"TODAY", today},
      {"WORKED", today.day() == 1 ? today : today.addDays(-1)},
      {"F", now.first()},
      {"L", before.last()},
      {"BEFORE", before.first()},
      {"NEXT", next.first()},
      {"Y", qint64(now.year)},
      {"M", qint64(now.month)},
      {"Y1", qint64(next.year)},
      {"M1", qint64(next.month)},
      {"Y2", qint64(afterNext.year)},
      {"M2", qint64(afterNext.month)},
      {"PENDING", CycleStep::Pending},
      {"DONE", CycleStep::Done},
  };
  const bool first = t.run(R"(
      update SERVICEDAY set
        "DAY" = :WORKED, M_DAY = :WORKED, S_DAY = :WORKED, RI_NYUKIN_DAY = :WORKED, SIMEDAY = :L,
        K_MENYU_DAY = :NEXT, ZEN_KAKU_F = :PENDING, SIME_F = :PENDING, CSV_F = :PENDING,
        RIYOU_SEIKYU_IN_F = :PENDING, KOKUHO_SINSA_F = :PENDING, SIHARAI_KETU_F = :PENDING,
        KOKU_NYUKIN_F = :PENDING, TEIKIXYOU_IN_F = :PENDING, M_NEN = :Y, M_TUKI = :M, N_NEN = :Y, N_TUKI = :M,
        MM_NEN = :Y1, MM_TUKI = :M1, SEIKYU_M_NEN = :Y1, SEIKYU_M_TUKI = :M1, SINSA_NEN = :Y1,
        SINSA_TUKI = :M1, SIHARAI_KEXTUTEI_NEN = :Y2, SIHARAI_KEXTUTEI_TUKI = :M2, KOKU_NYUKIN_NEN = :Y2,
        KOKU_NYUKIN_TUKI = :M2, CHAN_F = :DONE
      where CHAN_F is null)",
      dates);
  if (!first) return;
  t.run(R"(
      update KAIGAKE_DAY set
        NEN = :Y, TUKI = :M, KAKU_NEN = :Y, KAKU_TUKI = :M, HON_SIME_NEN = :Y, HON_SIME_TUKI = :M,
        KEI_NEN = :Y,
        KEI_TUKI = :M, FIRST_DAY = :F, KAKU_SIME_FIRSTDAY = :F, HON_SIME_DAY = :BEFORE)",
      dates);
  Batch batch;
  for (const Row &supplier : t.rows("select SIIRESAKICODE, SIME_DAY from SIIRE_T where SIME_DAY > 0"))
    batch.add("update SIIRE_T set SAISIN_SIME_DAY = :DAY where SIIRESAKICODE = :CODE",
        {{"DAY", latestClosing(supplier.integer("SIME_DAY"), today)}, {"CODE", supplier["SIIRESAKICODE"]}});
  batch.run(t);
}
