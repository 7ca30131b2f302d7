#include "pickup_requests.h"

#include <set>

#include "activity/schedule.h"
#include "app/goods.h"
#include "codes.h"
#include "pickups/completion.h"
#include "purchasing/codes.h"

static const Parameters codes{{"OPEN", PickupState::Open}, {"CALLED_OFF", PickupState::CalledOff},
    {"PICKUP", Trip::Pickup}, {"RENTAL", Stage::Ordered}, {"DEMO", Stage::DemoOrdered},
    {"TARGET", Target::User}, {"ACTION", Activity::RentalPickup}, {"STANDING", ScheduleItem::Standing},
    {"RUNNING", ScheduleSource::RunningRental}, {"CLAIM", ScheduleSource::Claim}};

static bool isRented(const Row &line) { return line.integer("MITUMORI_F") == Stage::Ordered; }

static bool isFetched(const Row &line) {
  if (isDiscount(line) || !line.has("HIKIAGE_DAY")) return false;
  if (isRented(line)) return line.integer("END_F") == LineEnd::Ended;
  return line.integer("MITUMORI_F") == Stage::DemoOrdered;
}

QString fetcherToTell(const Row &line, QDate before, QDate now, const QString &newHour) {
  if (line.integer("HIKI_TAN_F") != FetchedBy::Supplier || (before == now && newHour.isEmpty()) ||
      before < Clock::today())
    return {};
  return line.text("SIIRESAKI_NAME") + "　" + line.text("HINMEI") + "　" +
         (before == now ? QString() : display(before) + "\u00A0→\u00A0") +
         (now.isValid() ? display(now) + (newHour.isEmpty() ? "" : "　" + newHour) : "取り消し");
}

// Whom to call who was asked to fetch one of these lines
static QString callsAbout(const Rows &all, const QList<Row> &lines, const QString &id) {
  QString calls;
  for (const Row &asked : all)
    for (const Row &line : lines) {
      if (line[id] != asked["SUB_NO"]) continue;
      const bool comesStill = line["HIKI_TAN_F"] == asked["HIKI_TAN_F"];
      const QString one =
          fetcherToTell(asked, asked.day("HIKIAGE_YODAY"), comesStill ? line.day("HIKIAGE_DAY") : QDate(),
              line["HIKIAGE_TIME"] == asked["HIKIAGE_TIME"] ? QString() : line.text("HIKIAGE_TIME"));
      if (!one.isEmpty()) calls += "\n" + one;
    }
  return calls.isEmpty() ? calls : "引上の予定が変わります。次の仕入先に連絡してください。" + calls;
}

QString fetchersToTell(Transaction &t, const QList<Row> &lines, const QString &id) {
  if (lines.isEmpty()) return {};
  const Rows asked = t.rows(R"(
      select P.SUB_NO, P.HIKIAGE_YODAY, S.HIKI_TAN_F, S.SIIRESAKI_NAME, S.HINMEI, S.HIKIAGE_TIME
      from HIKIAGE_MATI P join DEN_SUB S on S.NO_ID = P.SUB_NO where P.HON_CODE = :USER order by P.NO_ID)",
      {{"USER", lines[0]["HON_CODE"]}});
  return callsAbout(asked, lines, id);
}

Rows orderedToFetch(Transaction &t, const QList<qint64> &users) {
  Rows all;
  for (const QString &some : numberLists(users))
    all += t.rows(QString(R"(
        select NO_ID SUB_NO, HIKIAGE_DAY HIKIAGE_YODAY, HIKI_TAN_F, SIIRESAKI_NAME, HINMEI, HIKIAGE_TIME
        from DEN_SUB
        where HON_CODE in (%1) and MITUMORI_F = :DEMO and H_F = :ORDERED and HIKI_TAN_F = :BY_SUPPLIER
          and KANRIXYOU_F is distinct from :COMPLETED
        order by NO_ID)")
                      .arg(some),
        codes + Parameters{{"ORDERED", Ordering::Ordered}, {"BY_SUPPLIER", FetchedBy::Supplier},
                    {"COMPLETED", Progress::Completed}});
  return all;
}

void tellWhoFetches(Transaction &t, const Rows &ordered) {
  for (const QString &some : numberLists(ordered, "SUB_NO"))
    t.tell(callsAbout(ordered,
        t.rows(
            "select NO_ID, HIKIAGE_DAY, HIKIAGE_TIME, HIKI_TAN_F from DEN_SUB where NO_ID in (" + some + ")"),
        "NO_ID"));
}

void askFetchersAgain(Transaction &t, const QList<Row> &lines) {
  QString all;
  for (const Row &line : lines)
    if (line.integer("HIKI_TAN_F") == FetchedBy::Supplier)
      all += "\n" + line.text("SIIRESAKI_NAME") + "　" + line.text("HINMEI") + "　" +
             display(line["HIKIAGE_DAY"]);
  if (!all.isEmpty()) t.tell("引上を、もう一度仕入先に依頼してください。" + all);
}

const QStringList pickupColumns{
    "HIKIAGE_DAY", "HIKIAGE_TIME", "HIKI_NAME", "HIKI_YUBIN", "HIKI_ADRESS", "HIKI_TATEMONO", "HIKI_TEL"};

bool staysThere(const Row &line) { return line.text("HIKIAGE_TIME") == notFetched; }

static const QStringList askedOf{
    "HIKI_TAN_F", "HIKI_BUNRUI_F", "HIKI_NAME", "HIKI_YUBIN", "HIKI_ADRESS", "HIKI_TATEMONO", "HIKI_TEL"};

void askNobody(RowSet &lines, int line) {
  for (const QString &column : askedOf) lines.set(line, column, {});
}

void fetchAtHome(RowSet &lines, int line, const Row &card) {
  static const ColumnMap home{{"NAME", "HIKI_NAME"}, {"YUBIN", "HIKI_YUBIN"}, {"ADDRESS", "HIKI_ADRESS"},
      {"TATEMONO", "HIKI_TATEMONO"}, {"TEL", "HIKI_TEL"}};
  if (isDiscount(lines[line]) || staysThere(lines[line])) return;
  if (!lines[line].integer("HIKI_TAN_F")) lines.set(line, "HIKI_TAN_F", FetchedBy::Firm);
  if (lines[line].has("HIKI_NAME")) return;
  lines.copy(line, card, home);
  lines.set(line, "HIKI_BUNRUI_F", Recipient::User);
}

// Gives whether it is still open.
static bool writeRecord(Transaction &t, const Row &line) {
  static const ColumnMap fromLine{{"NO_ID", "SUB_NO"}, {"DEN_NO", "DEN_NO"}, {"MITUMORI_F", "MITUMORI_F"},
      {"HON_CODE", "HON_CODE"}, {"SYAIN", "SYAIN"}, {"SYAINCODE", "SYAIN_CODE"},
      {"SYOHIN_CODE", "SYOUHIN_CODE"}, {"HINMEI", "HINMEI"}, {"KATASIKI", "KATASIKI"},
      {"TAISU_CODE", "TAISU_CODE"}, {"M_SURIXYOU", "M_SUURIXYOU"}, {"M_GENKA", "M_GENKA"},
      {"M_SIIREGAKU", "M_SIIREGAKU"}, {"NOUHIN_DAY", "NOUHIN_DAY"}, {"NAME", "NAME"}, {"ADDRESS", "ADDRESS"},
      {"TATEMONO", "TATEMONO"}, {"TEL", "TEL"}};
  Record pickup("HIKIAGE_DATA");
  pickup.load(t, "select * from HIKIAGE_DATA where SUB_NO = :LINE and MITUMORI_F = :KIND order by NO_ID",
      {{"LINE", line["NO_ID"]}, {"KIND", line["MITUMORI_F"]}});
  if (!pickup.size()) pickup.set(pickup.add(), "HIKI_F", PickupState::Open);
  pickup.copy(line, fromLine);
  if (isRented(line)) pickup.set("RENTARU_SYURIXYOU_DAY", line["RENTARU_SYURIXYOU_DAY"]);
  const bool open = pickup.integer("HIKI_F") == PickupState::Open;
  if (open) pickup.set("HIKIAGE_YODAY", line["HIKIAGE_DAY"]);  // else that is how late it was, and its visit
  pickup.apply(t);
  return open;
}

static void writeTrip(Transaction &t, const Row &line, bool open) {
  static const ColumnMap fromLine{{"NO_ID", "SUB_NO"}, {"DEN_NO", "DEN_NO"}, {"SUBINDEX", "SUB_INDEX"},
      {"SYOHIN_CODE", "SYOHIN_CODE"}, {"KENMEI_F", "KENMEI_F"}, {"HIKIAGE_DAY", "HIKIAGE_DAY"},
      {"HIKIAGE_DAY", "YOTEI_DAY"}, {"SYAIN", "SYAIN"}, {"SYAINCODE", "SYAIN_CODE"}};
  const Trip::Code state = open ? Trip::Pickup : Trip::PickedUp;
  Record trip("HAISOU_YOTEI");
  trip.load(t, "select * from HAISOU_YOTEI where SUB_NO = :LINE and C_F = :STATE order by CODE + 0 desc",
      {{"LINE", line["NO_ID"]}, {"STATE", state}});
  if (trip.size() && open && trip["YOTEI_DAY"] != line["HIKIAGE_DAY"])  // its papers have the old day
    t.run("update DEN_SUB set HIKIAGE_F = :DUE where NO_ID = :LINE",
        {{"DUE", PickupNote::Due}, {"LINE", line["NO_ID"]}});
  if (!trip.size()) {
    if (!open) return;
    trip.set(trip.add(), "C_F", state);
    trip.set("H_F", TripState::Outstanding);
    trip.set("HIKI_F", PickupState::Open);
  }
  trip.copy(line, fromLine);
  trip.apply(t);
}

using Visit = std::pair<qint64, QDate>;  // a user, and the day on which something is fetched from him

// The day's visit stands as long as anything is left to fetch, also of lines that ended in an earlier month.
// Once it has fetched something it is to be reported. One that somebody has deleted comes back only with
// another line.
static void planRentalVisit(
    Transaction &t, const Visit &planned, bool hasAnotherLine, const PickupOrigin &origin) {
  const auto &[user, day] = planned;
  const Parameters given = codes + Parameters{{"USER", user}, {"DAY", day}};
  const QString visit =
      " where TAISXYOU_CODE = :TARGET and CODE = :USER and HAISOU_DAY = :DAY and YOTEI_COUDOU_CODE = :ACTION"
      " and N_F = :STANDING and RENDAN_F in (:RUNNING, :CLAIM)";
  const Rows due = t.rows(
      "select P.HON_CODE, P.DEN_NO, P.NAME, P.SYAIN, P.SYAIN_CODE, H.HIHOKENNNO"
      " from HIKIAGE_MATI P left join HON_MASTER H on H.HON_CODE = P.HON_CODE"
      " where P.HON_CODE = :USER and P.HIKIAGE_YODAY = :DAY and P.MITUMORI_F = :RENTAL"
      " order by P.NO_ID + 0 desc",
      given);
  if (due.isEmpty())
    return void(t.run("delete from NIXTUPOU_YOTEI" + visit +
                          " and not exists (select 1 from HIKIAGE_ZUMI"
                          " where HON_CODE = :USER and JITU_HIKI_DAY = :DAY and MITUMORI_F = :RENTAL)",
        given));
  if (t.run("update NIXTUPOU_YOTEI set SYAIN = :STAFF, SYAIN_CODE = :STAFFCODE" + visit,
          given + Parameters{{"STAFF", due[0]["SYAIN"]}, {"STAFFCODE", due[0]["SYAIN_CODE"]}}))
    return;
  if (!hasAnotherLine) return;
  if (t.integer("select count(*) from NIXTUPOU_YOTEI_ZUMI" + visit, given)) return;  // somebody was there
  schedule(t, concerned(due[0]),
      {.day = day,
          .BUNRUI_F = ScheduleKind::Delivery,
          .YOTEI_COUDOU_CODE = Activity::RentalPickup,
          .YOTEI = "レンタル引上",
          .RENDAN_F = origin.source,
          .KENMEI_F = Business::Rental,
          .DEN_NO = origin.number ? origin.number : due.last().integer("DEN_NO")});
}

static const QString itsRequest =
    " from HIKIAGE_DATA where SUB_NO = :LINE and (HIKI_F = :OPEN or MITUMORI_F = :RENTAL)";

// Once it runs again, what was called off can be asked for anew.
static void withdrawRequest(Transaction &t, const Row &line, const Parameters &given) {
  const bool hasEnded = line.integer("END_F") == LineEnd::Ended;
  t.run("delete" + itsRequest + (hasEnded ? " and HIKI_F <> :CALLED_OFF" : ""), given);
  if (staysThere(line))
    t.run("update DEN_SUB set " + askedOf.join(" = null, ") + " = null where NO_ID = :LINE", given);
  t.run("delete from HAISOU_YOTEI where SUB_NO = :LINE and C_F in (:PICKUP, :FETCHED)",
      given + Parameters{{"FETCHED", isRented(line) ? Trip::PickedUp : Trip::Pickup}});
}

void requestPickups(Transaction &t, const QList<qint64> &lines, const PickupOrigin &origin) {
  std::set<Visit> rentalVisits, withAnotherLine;  // before and after
  std::set<qint64> demos;
  for (const qint64 id : lines) {
    const Parameters given = codes + Parameters{{"LINE", id}};
    const auto noteVisits = [&] {
      std::set<Visit> its;
      for (const Row &open : t.rows("select * from HIKIAGE_MATI where SUB_NO = :LINE", given))
        if (isRented(open))
          its.insert({open.integer("HON_CODE"), open.day("HIKIAGE_YODAY")});
        else
          demos.insert(open.integer("DEN_NO"));
      rentalVisits.insert(its.begin(), its.end());
      return its;
    };
    const Row line = t.row(
        "select S.*, H.NAME, H.ADDRESS, H.TATEMONO, H.TEL"
        " from DEN_SUB S left join HON_MASTER H on H.HON_CODE = S.HON_CODE where S.NO_ID = :LINE",
        given);
    const std::set<Visit> before = noteVisits();
    if (!isRented(line)) demos.insert(line.integer("DEN_NO"));
    if (isFetched(line)) {
      const bool open = writeRecord(t, line);
      if (open) refuseBeforeItCame(line, line.day("HIKIAGE_DAY"));
      writeTrip(t, line, open);
      for (const Visit &visit : noteVisits())
        if (!before.contains(visit)) withAnotherLine.insert(visit);
      continue;
    }
    for (const Row &pickup : t.rows("select *" + itsRequest, given))  // also one that was completed early
      if (isRented(pickup)) rentalVisits.insert({pickup.integer("HON_CODE"), pickup.day("HIKIAGE_YODAY")});
    withdrawRequest(t, line, given);
  }
  for (const Visit &visit : rentalVisits)
    if (visit.second.isValid()) planRentalVisit(t, visit, withAnotherLine.contains(visit), origin);
  for (const qint64 demo : demos) planVisits(t, demo);
}
