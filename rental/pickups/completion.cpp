#include "completion.h"

#include "app/working_dates.h"
#include "platform/database/batch.h"
#include "platform/database/revision.h"
#include "platform/database/row_set.h"
#include "purchasing/codes.h"
#include "rental/codes.h"
#include "rental/exchange.h"
#include "rental/lines/stays.h"
#include "rental/pickup_requests.h"
#include "vouchers/trips.h"
#include "vouchers/voucher.h"

void markPickupNotes(Transaction &t, const QList<qint64> &lines) {
  for (const QString &some : numberLists(lines))
    t.run(QString("update DEN_SUB set HIKIAGE_F = :ISSUED where NO_ID in (%1)").arg(some),
        {{"ISSUED", PickupNote::Issued}});
}

Rows withPickupDays(Rows lines, const QString &id) {
  QHash<qint64, Value> fetched;
  for (const QString &some : numberLists(lines, id))
    for (const Row &p : connection->rows(QString(R"(
        select SUB_NO, JITU_HIKI_DAY from HIKIAGE_ZUMI
        where JITU_HIKI_DAY is not null and SUB_NO in (%1))")
                                             .arg(some)))
      fetched[p.integer("SUB_NO")] = p["JITU_HIKI_DAY"];
  for (Row &line : lines)
    if (fetched.contains(line.integer(id)))
      line.values[line.columns->at("HIKIAGE_DAY")] = fetched[line.integer(id)];
  return lines;
}

void refuseBeforeItCame(const Row &line, QDate fetched) {
  const QDate came = line.integer("MITUMORI_F") == Stage::Ordered ? cameOn(line) : line.day("NOUHIN_DAY");
  if (fetched.isValid() && fetched < came)
    throw Refused("「" + line.text("HINMEI") + "」は、" + display(came) +
                      "からです。引上日が、その前の日付けになっています。",
        "HIKIAGE_DAY");
}

qint64 daysLate(QDate planned, QDate day) { return qMax(0, planned.daysTo(day)); }

// Nobody has said yet that it goes in another month than was planned. All that goes with it is one question.
static void askIfFetchedInAnotherMonth(Transaction &t, qint64 pickup, QDate fetched) {
  const Parameters given = goingCodes + Parameters{{"NO", pickup}};
  QList<qint64> lines;
  QString confirmed;
  const QDate open = Cycle::read().openMonth().first();
  for (const Row &l : t.rows(QString(R"(
           select L.NO_ID, L.HINMEI, L.RENTARU_SYURIXYOU_DAY, %1 GOES from HIKIAGE_MATI P join DEN_SUB S on S.NO_ID = P.SUB_NO
             join HAISOU_YOTEI Y on Y.SUB_NO = S.NO_ID + 0 and Y.C_F = :PICKUP
             join DEN_SUB L on L.HON_CODE = S.HON_CODE and L.HIKIAGE_DAY = S.HIKIAGE_DAY
               and L.RENTARU_SYURIXYOU_DAY = S.RENTARU_SYURIXYOU_DAY
           where P.NO_ID = :NO)")
                                 .arg(goesOn),
           given))
    if (Month(l.day("GOES")) != Month(fetched)) {
      const QDate end = l.day("RENTARU_SYURIXYOU_DAY");
      lines << l.integer("NO_ID");
      if (end == l.day("GOES") && end < open) confirmed += "\n" + display(end) + "　" + l.text("HINMEI");
    }
  if (!lines.isEmpty()) askUntilWhenRented(t, lines, fetched);
  if (!confirmed.isEmpty())
    t.tell("次の商品の終了日は、確定済みの月のため、変わりません。" + confirmed +
           "\n\n引上の日まで使っていた場合は、「前月提供内容変更」で終了を取り消し、"
           "「レンタル内容変更」で入力し直してください。");
}

bool completePickup(Transaction &t, qint64 pickup, const Fetched &f) {
  askIfFetchedInAnotherMonth(t, pickup, f.day);
  const Rows line = t.rows(
      "select S.NO_ID, S.HINMEI, S.MITUMORI_F, S.NOUHIN_DAY, S.RENTARU_KAISIDAY, S.HIKIAGE_DAY"
      " from HIKIAGE_MATI P join DEN_SUB S on S.NO_ID = P.SUB_NO where P.NO_ID = :PICKUP",
      {{"PICKUP", pickup}});
  if (line.isEmpty()) return false;
  refuseBeforeItCame(line[0], f.day);
  const qint64 late = daysLate(line[0].day("HIKIAGE_DAY"), f.day);
  const Parameters given{{"PICKUP", pickup}, {"LINE", line[0]["NO_ID"]}, {"DONE", PickupState::Completed},
      {"DAY", f.day}, {"RECORDED", f.recorded}, {"STAFF", f.checkedBy}, {"STAFFCODE", f.checkedByCode},
      {"DAYS", late}, {"LATE", late ? Lateness::Late : Lateness::InTime}, {"PLANNED", Trip::Pickup},
      {"FETCHED", Trip::PickedUp}};
  t.run(R"(update HIKIAGE_DATA set HIKI_F = :DONE, KAKUNIN_DAY = :RECORDED, KAKU_SYAIN = :STAFF,
             KAKU_SYAIN_CODE = :STAFFCODE, JITU_HIKI_DAY = :DAY, HIKI_TIXYOUKA_DAY = :DAYS, TIXYOUKA_F = :LATE
           where NO_ID = :PICKUP)",
      given);
  t.run(R"(update HAISOU_YOTEI set C_F = :FETCHED, HIKI_F = :DONE, HIKI_KAKUNIN_DAY = :RECORDED
           where SUB_NO = :LINE and C_F = :PLANNED)",
      given);
  return true;
}

void refuseToKeepGoods(const Row &line) {
  const bool isRented = line.integer("MITUMORI_F") == Stage::Ordered;
  refuseAny({
      {!isRented && isDemo(voucherHeader(line.integer("DEN_NO"))),
          "デモの引上は、デモの伝票で変更してください。\n"
          "商品が利用者宅に残る場合は、その商品の引上時間を「" +
              notFetched + "」にしてください。"},
      {isRented && !Cycle::read().isClosed(line.day("RENTARU_SYURIXYOU_DAY")),
          "レンタルの終了は、まだ取り消せます。「レンタル内容変更」で終了を取り消すと、引上もなくなります。\n"
          "終了したままで、商品だけが利用者宅に残る場合は、同じ画面で、引上時間を「" +
              notFetched + "」にしてください。\n前月に終了した場合は、どちらも「前月提供内容変更」です。"},
  });
}

bool callOffPickup(Transaction &t, qint64 pickup) {
  Rows lines =
      t.rows("select S.* from HIKIAGE_MATI P join DEN_SUB S on S.NO_ID = P.SUB_NO where P.NO_ID = :PICKUP",
          {{"PICKUP", pickup}});
  if (lines.isEmpty()) return false;
  Row &line = lines[0];
  refuseToKeepGoods(line);
  const Parameters given{{"LINE", line["NO_ID"]}, {"VOUCHER", line["DEN_NO"]}, {"ISSUED", PickupNote::Issued},
      {"PICKUP", pickup}, {"CALLED_OFF", PickupState::CalledOff}};
  revise(t, "DEN_MAIN", "DEN_NO = :VOUCHER", given);
  line.set("HIKIAGE_DAY", {});
  t.tell(fetchersToTell(t, {line}));
  t.tell("「" + line.text("HINMEI") + "」は、利用者宅に残ります。" +
         (line.integer("MITUMORI_F") == Stage::Ordered ? "レンタルは、終了したままです。" : "") +
         "\n続けて借りる場合は、新しいレンタル伝票を作成してください。");
  t.run("update DEN_SUB set HIKIAGE_DAY = null, HIKIAGE_F = :ISSUED where NO_ID = :LINE", given);
  t.run("update HIKIAGE_DATA set HIKI_F = :CALLED_OFF, KAKUNIN_DAY = :TODAY where NO_ID = :PICKUP", given);
  requestPickups(t, {line.integer("NO_ID")});
  return true;
}

Rows doubtfulPickups(Transaction &t, const Value &HON_CODE, Stage::Code kind,
    const std::function<QDate(const Value &line)> &plannedFor) {
  Rows done = t.rows(R"(
      select SUB_NO, HINMEI, JITU_HIKI_DAY from HIKIAGE_ZUMI
      where HON_CODE = :USER and MITUMORI_F = :KIND order by NO_ID)",
      {{"USER", HON_CODE}, {"KIND", kind}});
  done.removeIf([&](const Row &pickup) {
    const QDate planned = plannedFor(pickup["SUB_NO"]);
    return planned < Clock::today() || planned <= pickup.day("JITU_HIKI_DAY");
  });
  return done;
}

void reopenPickups(Transaction &t, const QList<qint64> &lines) {
  for (const qint64 line : lines) {
    const Parameters given{
        {"LINE", line}, {"OPEN", PickupState::Open}, {"PLANNED", Trip::Pickup}, {"FETCHED", Trip::PickedUp}};
    t.run(R"(update HIKIAGE_DATA set HIKI_F = :OPEN, KAKUNIN_DAY = null, KAKU_SYAIN = null,
               KAKU_SYAIN_CODE = null, JITU_HIKI_DAY = null, HIKI_TIXYOUKA_DAY = null, TIXYOUKA_F = null
             where SUB_NO = :LINE)",
        given);
    t.run(R"(update HAISOU_YOTEI set C_F = :PLANNED, HIKI_F = :OPEN, HIKI_KAKUNIN_DAY = null
             where SUB_NO = :LINE and C_F = :FETCHED)",
        given);
  }
}

// It was called off, and its goods are to be fetched after all: as planned, or from today on. Its visit is
// planned anew, too.
static void requestAgain(Transaction &t, const Parameters &given) {
  t.run(R"(
      merge into DEN_SUB S using (select * from HIKIAGE_DATA where SUB_NO = :LINE and HIKI_F = :CALLED_OFF) P
      on S.NO_ID = P.SUB_NO
      when matched then update set HIKIAGE_DAY = maxvalue(P.HIKIAGE_YODAY, :TODAY), HIKIAGE_F = :DUE)",
      given);
  t.run("delete from HIKIAGE_DATA where SUB_NO = :LINE and HIKI_F = :CALLED_OFF", given);
  askFetchersAgain(t, t.rows("select * from DEN_SUB where NO_ID = :LINE", given));
}

void takePickupBack(Transaction &t, qint64 line) {
  const Parameters given{{"LINE", line}, {"CALLED_OFF", PickupState::CalledOff}, {"DUE", PickupNote::Due}};
  revise(t, "DEN_MAIN", "DEN_NO = (select DEN_NO from DEN_SUB where NO_ID = :LINE)", given);
  if (t.integer("select count(*) from HIKIAGE_DATA where SUB_NO = :LINE and HIKI_F = :CALLED_OFF", given)) {
    t.confirm("引上待ちに戻す",
        "引上取消をやめ、引上待ちに戻します。\n利用者が続けて借りる場合は、戻さないでください。");
    requestAgain(t, given);
  } else {
    t.confirm("引上完了取消",
        "引上の記録を取り消し、引上待ちに戻します。\n利用者宅に商品がある場合だけ、取り消してください。");
  }
  reopenPickups(t, {line});
  requestPickups(t, {line});
}
