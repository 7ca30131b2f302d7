#include "working_dates.h"

#include "platform/database/month.h"

QDate latestClosing(qint64 SIME_DAY, QDate today) {
  const Month before = Month(today) - 1;
  return SIME_DAY > 28 ? before.last() : before.first().addDays(SIME_DAY - 1);
}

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
  };
  const bool first = t.run(R"(
      update SERVICEDAY set
        "DAY" = :WORKED, M_DAY = :WORKED, S_DAY = :WORKED, RI_NYUKIN_DAY = :WORKED, SIMEDAY = :L, K_MENYU_DAY = :NEXT,
        ZEN_KAKU_F = 1, SIME_F = 1, CSV_F = 1, RIYOU_SEIKYU_IN_F = 1,
        KOKUHO_SINSA_F = 1, SIHARAI_KETU_F = 1, KOKU_NYUKIN_F = 1, TEIKIXYOU_IN_F = 1,
        M_NEN = :Y, M_TUKI = :M, N_NEN = :Y, N_TUKI = :M,
        MM_NEN = :Y1, MM_TUKI = :M1, SEIKYU_M_NEN = :Y1, SEIKYU_M_TUKI = :M1, SINSA_NEN = :Y1, SINSA_TUKI = :M1,
        SIHARAI_KEXTUTEI_NEN = :Y2, SIHARAI_KEXTUTEI_TUKI = :M2, KOKU_NYUKIN_NEN = :Y2, KOKU_NYUKIN_TUKI = :M2,
        CHAN_F = 2
      where CHAN_F is null)",
      dates);
  if (!first) return;
  t.run(R"(
      update KAIGAKE_DAY set
        NEN = :Y, TUKI = :M, KAKU_NEN = :Y, KAKU_TUKI = :M, HON_SIME_NEN = :Y, HON_SIME_TUKI = :M, KEI_NEN = :Y,
        KEI_TUKI = :M, FIRST_DAY = :F, KAKU_SIME_FIRSTDAY = :F, HON_SIME_DAY = :BEFORE)",
      dates);
  for (const Row &supplier : t.rows("select SIIRESAKICODE, SIME_DAY from SIIRE_T where SIME_DAY > 0"))
    t.run("update SIIRE_T set SAISIN_SIME_DAY = :DAY where SIIRESAKICODE = :CODE",
        {{"DAY", latestClosing(supplier.integer("SIME_DAY"), today)}, {"CODE", supplier["SIIRESAKICODE"]}});
}
