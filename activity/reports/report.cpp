#include "report.h"

#include "activity/codes.h"
#include "activity/target.h"
#include "app/days.h"
#include "consequences.h"
#include "customers/codes.h"
#include "rental/delivery/doors.h"

namespace {
Value minutesBetween(QTime start, QTime end) {
  return start.isValid() && end.isValid() && start <= end ? Value(start.secsTo(end) / 60) : Value();
}

qint64 officeOf(const Row &line) {
  if (line.integer("TAISXYOU_CODE") == Target::Office) return line.integer("CODE");
  if (line.integer("TAISXYOU_CODE") != Target::CareManager) return 0;
  return connection->integer(
      "select SYSETU_CODE from KEAMANETABLE where KEAMANECODE = :CODE", {{"CODE", line["CODE"]}});
}

// The odometer's last one, but for a day that was forgotten: a later one has moved it.
const QString readingBefore = R"(
    select SYAINCODE, SYAIN, coalesce((
        select first 1 SYURIXYOU_KIXYORI from NIXTUPOU_HEADER
        where SYAIN_CODE = :STAFF and NYURIXYOKU_DAY < :DAY and SYURIXYOU_KIXYORI > 0 and exists (
          select 1 from NIXTUPOU_HEADER where SYAIN_CODE = :STAFF and NYURIXYOKU_DAY > :DAY)
        order by NYURIXYOKU_DAY desc), KIXYORI) KIXYORI
    from SYAIN where SYAINCODE = :STAFF)";

const QString linesOfReport =
    "select * from NIXTUPOU_MASTER where NO_ID = :REPORT order by KAISI_TIME, SUBINDEX";
}  // namespace

const QList<TimeSpent> &timesSpent() {
  static const QList<TimeSpent> all{{Target::User, "利用者", "RIYOU_FUN"},
      {Target::Office, "事業者", "JIGIXYOU_FUN"}, {Target::CareManager, "ケアマネ", "KEA_FUN"},
      {Target::InHouse, "社内", "SYANAI_FUN"}, {Target::Supplier, "仕入先", "SIIRE_FUN"},
      {Target::Other, "その他", "SONOTA_FUN"}};
  return all;
}

bool isInspection(qint64 action) {
  return action == Activity::HalfYearInspection || action == Activity::FirstInspection;
}

Case inspectsNobody(const Row &line) {
  return needs(line, "CODE", "点検の場合は、利用者を一覧から選択してください。（" + line.text("NAME") + "）",
      isInspection(line.integer("KOUDOU_CODE")))
      .at("NAME");
}

DailyReport::DailyReport(qint64 number) {
  header.load("select * from NIXTUPOU_HEADER where NO_ID = :REPORT", {{"REPORT", number}});
  if (!header.size()) throw Refused("日報は、ありません");
  lines.load(linesOfReport, {{"REPORT", number}});
  addRules();
}

DailyReport::DailyReport(qint64 number, qint64 staffCode, QDate day) {
  refuseAny(actualDay("NYURIXYOKU_DAY").refusals(day));
  header.start();
  lines.clear();
  header.copy(connection->row(readingBefore, {{"STAFF", staffCode}, {"DAY", day}}),
      {{"SYAINCODE", "SYAIN_CODE"}, {"SYAIN", "SYAIN"}, {"KIXYORI", "KAISI_KIXYORI"}});
  header.set("NO_ID", number);
  header.set("NYURIXYOKU_DAY", day);
  header.set("TOUROKU_DAY", Clock::today());
  addRules();
}

void DailyReport::addRules() {
  for (const char *time : {"KAISI_TIME", "END_TIME"})
    header.rule(time, [this] {
      header.set("GOUKEI_FUN", minutesBetween(header.time("KAISI_TIME"), header.time("END_TIME")));
      reckonRate();
    });
  for (const char *reading : {"KAISI_KIXYORI", "SYURIXYOU_KIXYORI"})
    header.rule(reading, [this] {
      const qint64 start = header.integer("KAISI_KIXYORI"), end = header.integer("SYURIXYOU_KIXYORI");
      header.set("SOUKOU_KIXYORI", start > 0 && end >= start ? Value(end - start) : Value());
    });
  for (const char *time : {"KAISI_TIME", "SYURIXYOU_TAIMU"})
    lines.rule(time, [this](int i) {
      lines.set(i, "TIME", minutesBetween(lines[i].time("KAISI_TIME"), lines[i].time("SYURIXYOU_TAIMU")));
      const qint64 minutes = lines[i].integer("TIME");
      lines.set(i, "JIKAN", minutes > 60 ? Value(minutes / 60) : Value());
      lines.set(i, "FUN", minutes > 60 ? Value(minutes % 60) : Value());
      reckonRate();
    });
  lines.rule("CODE", [this](int i) { lines.set(i, "SISETU_CODE", officeOf(lines[i])); });
  lines.rule("KOUDOU_CODE", [this](int i) {
    lines.set(i, "HOUMON_F",
        connection->integer("select HOUMON_F from NIXTUPOU_KOUDOU_T where KOUDOU_CODE = :ACTION",
            {{"ACTION", lines[i]["KOUDOU_CODE"]}}));
  });
}

void DailyReport::reckonRate() {
  header.set("KADOU_RITU",
      lines.total("TIME") > 0 ? percent(lines.total("TIME"), header.integer("GOUKEI_FUN")) : Value());
}

int DailyReport::addLine() {
  const int row = lines.add();
  lines.copy(row, header.row(),
      {{"NO_ID", "NO_ID"}, {"NYURIXYOKU_DAY", "NYURIXYOKU_DAY"}, {"SYAIN", "SYAIN"},
          {"SYAIN_CODE", "SYAINCODE"}});
  lines.set(row, "SUBINDEX", row);
  for (const char *none : {"MIKOMI_T", "YOTEI_COUDOU_CODE", "YOTEI_NOID", "J_F", "J_NO"})
    lines.set(row, none, 0);
  return row;
}

void DailyReport::removeLine(int row) {
  lines.remove(row);
  for (int i = 0; i < lines.size(); ++i) lines.set(i, "SUBINDEX", i);
  reckonRate();
}

Parameters DailyReport::figures() const {
  const auto sum = [this](const char *column) {
    return lines.size() ? Value(lines.total(column).rounded()) : Value();
  };
  const auto unlessZero = [](qint64 n) { return n ? Value(n) : Value(); };
  QHash<qint64, qint64> minutes, counts;
  qint64 prospects = 0, actions = 0;
  for (const Row &line : lines.all()) {
    minutes[line.integer("TAISXYOU_CODE")] += line.integer("TIME");
    ++counts[line.integer("TAISXYOU_CODE")];
    prospects += line.integer("MIKOMI_T") > 0;
  }
  Parameters all;
  for (const TimeSpent &with : timesSpent()) {
    all << Parameter{with.column, unlessZero(minutes.value(with.kind))};
    actions += counts.value(with.kind);
  }
  return all + Parameters{{"GOUKEI_KADOU_FUN", sum("TIME")}, {"HOUMON", sum("HOUMON_F")},
                   {"MIKOMI_GAKU", sum("MIKOMI_GAKU")}, {"GOUKEI_SEIYAKUGAKU", sum("SEIYAKU_GAKU")},
                   {"MIKOMI_KEN", prospects}, {"KOUDOU_GOUKENSUU", unlessZero(actions)},
                   {"KOUDOU_KENSUU", unlessZero(lines.total("HOUMON_F").rounded())},
                   {"KOUDOU_SYA_KENSUU", unlessZero(counts.value(Target::InHouse))}};
}

void DailyReport::refuseBackwards() const {
  refuseAny({
      {header.has("END_TIME") && header.time("END_TIME") < header.time("KAISI_TIME"),
          "終了時間が、開始時間より前になっています。", "END_TIME"},
      {header.integer("SYURIXYOU_KIXYORI") &&
              header.integer("SYURIXYOU_KIXYORI") < header.integer("KAISI_KIXYORI"),
          "走行終了距離が、走行開始距離より小さくなっています。", "SYURIXYOU_KIXYORI"},
  });
}

bool isInVain(const Row &line) {
  const qint64 result = line.integer("KEXTUKA_T");
  return result == ActionResult::Absent || result == ActionResult::Failed;
}

bool comesAgain(const Row &line) {
  return isInVain(line) && line["YOTEI_COUDOU_CODE"] == line["KOUDOU_CODE"];
}

// Who was there in vain has neither brought nor fetched anything, unless he was there again on that day.
void DailyReport::takeBackInVain(Transaction &t, const Rows &before) const {
  const auto wasThere = [&](const Row &line) {
    return std::ranges::any_of(lines.all(), [&](const Row &other) {
      return !isInVain(other) && other["CODE"] == line["CODE"] && other["KOUDOU_CODE"] == line["KOUDOU_CODE"];
    });
  };
  for (const Row &line : lines.all())
    if (line.integer("TAISXYOU_CODE") == Target::User && isInVain(line) && !wasThere(line) &&
        !standsIn(before, line, {"CODE", "KOUDOU_CODE", "KEXTUKA_T"})) {
      const Rows visit = t.rows(
          "select HAISOU_DAY from NIXTUPOU_YOTEI where NO_ID = :VISIT", {{"VISIT", line["YOTEI_NOID"]}});
      takeVisitBack(t, line["CODE"], line.integer("KOUDOU_CODE"),
          visit.isEmpty() ? header.day("NYURIXYOKU_DAY") : visit[0].day("HAISOU_DAY"));
    }
}

void DailyReport::write(Transaction &t) {
  if (header.isNew(0)) {
    refuseAny({
        needs(header, "KAISI_KIXYORI", "走行開始距離が、入力されていません。"),
        needs(header, "SYURIXYOU_KIXYORI", "走行終了距離が、入力されていません。"),
        needs(header, "KAISI_TIME", "開始時間が、入力されていません。"),
        needs(header, "END_TIME", "終了時間が、入力されていません。"),
    });
    if (!lines.size()) throw Refused("行動内容が、1行も表示されていません。");
  }
  refuseBackwards();
  for (const Row &line : lines.all()) refuseAny({inspectsNobody(line)});
  put(header, 0, figures());
  header.set("TOUROKU_DAY", Clock::today());

  header.lockAsRead(t);
  const Parameters report{{"REPORT", header["NO_ID"]}};
  const Rows before = t.rows(linesOfReport, report);
  moveOdometer(t, header.row());
  header.apply(t);
  takeBackInVain(t, before);
  moveExchanges(t, usersIn(before) + usersIn(lines.all()), [&] {
    lines.apply(t);
    writeConsequences(t, header.row(), before, t.rows(linesOfReport, report));
  });
}

// A check mark alone keeps nobody from saving; times and readings are what the figures follow.
void DailyReport::writeCheck(Transaction &t) {
  const auto corrected = [this](const char *column) {
    const QList<Edited> edited = header.edited();
    return !edited.isEmpty() && edited[0][column] != edited[0].was[column];
  };
  const bool drivenOn = corrected("SYURIXYOU_KIXYORI");
  if (corrected("KAISI_TIME") || corrected("END_TIME") || corrected("KAISI_KIXYORI") || drivenOn) {
    refuseBackwards();
    header.lockAsRead(t);
  }
  if (drivenOn) moveOdometer(t, header.row());
  header.apply(t);
}
