// When which works are done, and which still wait for their completion.
#include "app/dm_data.h"
#include "app/masters/chosen.h"
#include "app/open_record.h"
#include "app/user_searches.h"
#include "doors.h"
#include "platform/forms/list_paper.h"
#include "purchasing/codes.h"
#include "purchasing/doors.h"
#include "vouchers/sold_lists.h"
#include "vouchers/trips.h"

namespace {
struct Schedule {
  bool inPeriod = true, openOnly = true, ofStaff = false;

  // Few vouchers are open, and few trips lie in a period: the search begins with those. Open works stand on
  // the days on which they go on, and so do those that were completed for their papers.
  QString vouchers() const {
    const QString theirs = ofStaff ? " and SYAINCODE = :STAFF" : "";
    if (openOnly)
      return QString(R"(
          (select * from DEN_MIKANRYOU union all
            select * from DEN_KANRYOU where KENMEI_F + 0 = :WORKS and KANRIXYOU_DAY >= :TODAY) M where exists (
            select 1 from HAISOU_YOTEI Y join DEN_SUB S on S.NO_ID = Y.SUB_NO
            where Y.H_F = :OUTSTANDING and Y.KENMEI_F = :WORKS and Y.DEN_NO = M.DEN_NO%1)%2)")
          .arg(inPeriod ? " and " + goesOn + " between :FIRST and :LAST" : "", theirs);
    return QString(R"(
        DEN_MAIN M join (
          select distinct DEN_NO PLANNED from HAISOU_YOTEI
          where H_F = :OUTSTANDING and KENMEI_F = :WORKS%1) on PLANNED = M.DEN_NO%2)")
        .arg(inPeriod ? " and YOTEI_DAY between :FIRST and :LAST" : "", theirs);
  }
  const Parameters given =
      goingCodes + Parameters{{"OUTSTANDING", TripState::Outstanding}, {"CLOSED", TripState::Closed},
                       {"WORKS", Business::Renovation}, {"DELIVERED", DeliveryNote::Issued},
                       {"FIRST", dmdata.dmKIKAN2_DAY1}, {"LAST", dmdata.dmKIKAN2_DAY2},
                       {"STAFF", dmdata.dmSYAINCODE}};

  // Only of vouchers that are still open: the search of past works needs the rows of the completed ones.
  void closeFinished() const {
    Transaction t;
    t.run(QString(R"(
        merge into HAISOU_YOTEI Y
        using (select DEN_NO from %1 and KANRIXYOU_F <> :COMPLETED and NOUHIN_F = :DELIVERED
          and KOUJI_DAY2 < :TODAY) V
        on Y.DEN_NO = V.DEN_NO + 0
        when matched then update set H_F = :CLOSED)")
              .arg(vouchers()),
        given);
    t.commit();
  }

  Rows read() const {
    if (ofStaff) closeFinished();  // the others show them this once more
    const Rows works = connection->rows(
        QString(R"(
        select DEN_NO, HON_CODE, NAME, ADDRESS, TATEMONO, TEL, KOUJI_HOUHOU, %2 KOUJI_DAY1, KOUKI_TIME1,
          %3 KOUJI_DAY2, KOUKJI_TIME2, KOUJI_YOTEITIME, SYAIN, SYAINCODE, KANRIXYOU_F,
          trim(KAIGOHOKEN_NO) KAIGOHOKEN_NO, iif(NOUHIN_F = :DELIVERED, 1, 0) DELIVERED
        from %1 order by 8, KOUKI_TIME1, DEN_NO)")
            .arg(vouchers(), openOnly ? worksBegin : "M.KOUJI_DAY1", openOnly ? worksEnd : "M.KOUJI_DAY2"),
        given);
    if (openOnly && !ofStaff) closeFinished();
    return works;
  }
};

const QList<Field> when{{"伝票番号", "DEN_NO", 10}, {"工事開始日", "KOUJI_DAY1", 10},
    {"始時間", "KOUKI_TIME1", 6}, {"終了日", "KOUJI_DAY2", 10}, {"終時間", "KOUKJI_TIME2", 6},
    {"合計時間", "KOUJI_YOTEITIME", 8}};
const QList<Field> where{{"工事先", "NAME", 12}, {"電話", "TEL", 13}, {"住所", "ADDRESS", 26}};
const Field code{"コード", "HON_CODE", 6}, insured{"被保険者番号", "KAIGOHOKEN_NO", 12},
    method{"施工区分", "KOUJI_HOUHOU", 8}, staff{"担当", "SYAIN", 10};

QString period() { return "期間　" + fromTo(dmdata.dmKIKAN2_DAY1, dmdata.dmKIKAN2_DAY2); }

void openVoucher(Listing &l, const Row &works) {
  openRecord(&l, {Link::Renovation, works.integer("DEN_NO")});
}

void openOrder(Listing &l, const Row &works) {
  if (works.integer("KANRIXYOU_F") == Progress::Completed) return openVoucher(l, works);  // its order stands
  dmdata.dmDEN_NO = works.integer("DEN_NO");
  dmdata.dmKENMEI_F = Business::Renovation;
  show<Thaxtutixyufrm2>(&l);
}

Action printing(const QString &title, const QString &period, const QList<Field> &last) {
  QList<Field> columns = when + QList{code, insured} + where + QList{method} + last;
  columns[2].caption = "開始時間";
  columns[3].caption = "工事終了日";
  columns[4].caption = "終了時間";
  return ::printing({title, period, columns});
}

List schedule(const QString &title, const Schedule &which, const QList<Field> &columns, const Action &print) {
  return {
      .title = title,
      .period = which.inPeriod ? period() : QString(),
      .made = [which] { return which.read(); },
      .columns = columns,
      .open = openOrder,
      .cellButtons = {{"DEN_NO", openVoucher}},
      .buttons = {print},
  };
}
}  // namespace

SCREEN(Tkouji_yotei_frm) {
  const Field note = oneOf({"納品書", "DELIVERED", 10}, {{1, "OK"}, {0, "納品書確認"}});
  return list(owner, schedule("住宅改修（工事スケジュール）", {.inPeriod = false},
                         when + QList{code, insured} + where + QList{method, staff},
                         printing("住宅改修スケジュール", {}, {note, staff})));
}

SCREEN(Tkouji_yotei_frm2) {
  List all = schedule("全社住宅改修（工事スケジュール）", {},
      when + QList{insured, code} + where + QList{method, staff},
      printing("住宅改修スケジュール", period(), {staff}));
  all.period.prepend("選択");
  return list(owner, all);
}

SCREEN(Tkouji_yotei_frm4) {
  const QString whose = "担当　" + dmdata.dmSYAIN + "　" + period();
  List own = schedule("住宅改修（工事スケジュール）", {.ofStaff = true},
      QList{method} + when + QList{code, insured} + where + QList<Field>{{"建物名", "TATEMONO", 14}},
      printing("住宅改修スケジュール（担当者）", whose, {}));
  own.period = whose;
  own.cellButtons = {};
  return list(owner, own);
}

SCREEN(Tkouji_yoteiKAKO_frm) {
  const Field done = oneOf({"完了", "KANRIXYOU_F", 4}, {{Progress::Completed, "完了"}});
  List past = schedule("全社住宅改修検索（完了済含）", {.openOnly = false},
      QList{done} + when + QList{insured, code} + where + QList{method, staff},
      printing("過去住宅改修検索", period(), {done, staff}));
  past.open = openVoucher;
  past.searches = {searchByInsuredNumber("KAIGOHOKEN_NO"), searchByCode("コード番号が、入力されていません"),
      {"伝票番号", "DEN_NO", "伝票番号が、入力されていません"}, searchByStaff()};
  return list(owner, past);
}

SCREEN(TJIXYUTAKU_MIKANRIXYOU_FRM) {
  return list(
      owner, unfinishedVouchers(Business::Renovation, show<TJIXYUKAI_KANRIXYOU_frm>, show<TJYUTAKU_INFRM>));
}
