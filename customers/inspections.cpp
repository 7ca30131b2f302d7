#include "inspections.h"

#include "app/turns.h"
#include "app/working_dates.h"
#include "codes.h"
#include "platform/database/filling.h"
#include "rental/codes.h"

// His next one is six months later.
static void plan(Transaction &t, const QString &due, const Parameters &given) {
  const Parameters p =
      given + Parameters{{"NUMBER", t.integer("update TENKEN_NO set CODE = CODE returning CODE")},
                  {"ACTION", Activity::HalfYearInspection},
                  {"TEXT", inspectionKinds.text(Activity::HalfYearInspection)}, {"USER", Target::User},
                  {"PLANNED", InspectionState::Planned}, {"IN_FORCE", InspectionForce::InForce},
                  {"KIND", ScheduleKind::Inspection}, {"RENTAL", Business::Rental},
                  {"TIED", InspectionTie::Tied}, {"ORDINARY", Planned::Ordinary},
                  {"STANDING", ScheduleItem::Standing}};
  const Filling inspection = alike("H", "HON_CODE HIHOKENNNO NAME SYAIN SISETU_NAME KEA_NAME") +
                             Filling{{"SYAIN_CODE", "H.SYAINCODE"}, {"SISETU_CODE", "H.SYISETU_CODE"},
                                 {"KEA_CODE", "H.KEA_KODE"}, {"YOTEI_DAY", "H.TENKEN_YOTEIDAY"},
                                 {"TENKEN_NO", ":NUMBER - 1 + row_number() over (order by H.HON_CODE)"},
                                 {"KOUDOU_CODE", ":ACTION"}, {"BIKOU", ":TEXT"}, {"TAISXYOU_CODE", ":USER"},
                                 {"KANRIXYOU_F", ":PLANNED"}, {"MUKOU_F", ":IN_FORCE"}};
  const Filling appointment =
      alike("I", "NAME HIHOKENNNO SYAIN SYAIN_CODE TAISXYOU_CODE YOTEI_DAY TENKEN_NO") +
      Filling{{"CODE", "I.HON_CODE"}, {"YOTEI_COUDOU_CODE", ":ACTION"}, {"YOTEI", ":TEXT"},
          {"BUNRUI_F", ":KIND"}, {"KENMEI_F", ":RENTAL"}, {"TENKEN_F", ":TIED"}, {"J_F", ":ORDINARY"},
          {"N_F", ":STANDING"}, {"NYURIXYOKU_DAY", ":TODAY"}, {"MOTO_YOTEI_DAY", "I.YOTEI_DAY"}};
  const qint64 planned = t.run(inserting("RENTARU_TENKEN", inspection, "from HON_MASTER H where " + due), p);
  t.run(inserting("NIXTUPOU_YOTEI", appointment, "from RENTARU_TENKEN I where I.TENKEN_NO >= :NUMBER"), p);
  t.run("update HON_MASTER H set TENKEN_YOTEIDAY = dateadd(6 month to TENKEN_YOTEIDAY) where " + due, p);
  t.run("update TENKEN_NO set CODE = CODE + :USED", {{"USED", planned}});
}

static const QString dueIn = R"(H.TENKEN_YOTEIDAY <= :LAST
    and exists (select 1 from RENTARU_TYU R where R.HON_CODE = H.HON_CODE and R.OWARI >= :FIRST
      and R.OWARI >= H.TENKEN_YOTEIDAY))";
static Parameters daysOf(Month m) { return {{"FIRST", m.first()}, {"LAST", m.last()}}; }

void planInspections(Transaction &t, Month m) { plan(t, dueIn, daysOf(m)); }

static void tellOf(Transaction &t, const Value &day, const Value &next) {
  t.tell(QString("%1を、%2に予定しました。\n次回点検予定日は、%3です。")
             .arg(inspectionKinds.text(Activity::HalfYearInspection), display(day), display(next)));
}

void planInspection(Transaction &t, qint64 HON_CODE) {
  t.lastly(Turn::Inspections, HON_CODE, [&t, HON_CODE] {
    const QString his = dueIn + " and H.HON_CODE = :HIM";
    const Parameters given = daysOf(Cycle::read().lastConfirmed() + 1) + Parameters{{"HIM", HON_CODE}};
    for (const Row &card : t.rows("select TENKEN_YOTEIDAY from HON_MASTER H where " + his, given)) {
      plan(t, his, given);
      tellOf(t, card["TENKEN_YOTEIDAY"], card.day("TENKEN_YOTEIDAY").addMonths(6));
    }
  });
}

void moveInspection(Transaction &t, const Row &before, const Row &now) {
  const Parameters his{{"HIM", now["HON_CODE"]}, {"DAY", now["TENKEN_YOTEIDAY"]},
      {"NEXT", before["TENKEN_YOTEIDAY"]}, {"ACTION", Activity::HalfYearInspection},
      {"PLANNED", InspectionState::Planned}, {"IN_FORCE", InspectionForce::InForce}};
  if (!t.run(R"(
          update NIXTUPOU_YOTEI set YOTEI_DAY = :DAY
          where CODE = :HIM and cast(:DAY as date) - YOTEI_DAY < cast(:NEXT as date) - cast(:DAY as date)
            and TENKEN_NO in (select TENKEN_NO from RENTARU_TENKEN where HON_CODE = :HIM
              and KOUDOU_CODE = :ACTION and KANRIXYOU_F = :PLANNED and MUKOU_F = :IN_FORCE))",
          his))
    return planInspection(t, now.integer("HON_CODE"));
  t.run("update HON_MASTER set TENKEN_YOTEIDAY = :NEXT where HON_CODE = :HIM", his);
  tellOf(t, now["TENKEN_YOTEIDAY"], before["TENKEN_YOTEIDAY"]);
}
