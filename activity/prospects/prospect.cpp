// A new prospect in a dialog. It writes nothing: its opener takes the prospect and stores it.
#include "prospect.h"

#include "activity/doors.h"
#include "activity/target.h"
#include "app/business_names.h"
#include "app/carried.h"
#include "app/codes.h"
#include "app/days.h"
#include "app/masters/chosen.h"
#include "customers/doors.h"

QString Prospects::rows() const {
  QString sql = "NIXTUPOU_MIKOMI where MIKOMI_T > 0";
  if (staff) sql += " and SYAIN_CODE = :STAFF";
  if (due.year) sql += " and MIKOMI_NEN = :NEN and MIKOMI_TUKI = :TUKI";
  if (from.isValid()) sql += " and MIKOMI_KIGEN >= :FIRST";
  if (target) sql += " and CODE = :CODE";
  return sql;
}

Parameters Prospects::with() const {
  return {{"STAFF", staff}, {"NEN", due.year}, {"TUKI", due.month}, {"FIRST", from}, {"CODE", target}};
}

void Prospects::hand() const {
  if (staff) handStaff(staff);
  focusMonth(due);
  dmdata.dmKIKAN2_DAY1 = from;
  using namespace ProspectScope;
  dmdata.dmSYOUNIN_F = staff ? (due.year ? StaffMonth : Staff) : (due.year ? CompanyMonth : Company);
}

Prospects Prospects::handed(qint64 scope) {
  const Month month = monthInFocus();
  switch (scope) {
    case ProspectScope::CompanyMonth: return {.due = month};
    case ProspectScope::Staff: return {.staff = dmdata.dmSYAINCODE, .from = Clock::today()};
    case ProspectScope::StaffMonth: return {.staff = dmdata.dmSYAINCODE, .due = month};
    default: return {.from = dmdata.dmKIKAN2_DAY1};
  }
}

Choices prospectItems() {
  return choices("select KOUMOKU_CODE, KOUMOKU from KOUMOKU_T order by KOUMOKU_CODE");
}

QWidget *dueMonthBoxes(Screen &s, Record &r, int firstYear, const QString &ending) {
  QWidget *year = s.choice(r, "MIKOMI_NEN", numberChoices(firstYear, Clock::today().year() + 5), 5);
  return s.row({year, s.captioned("年", s.choice(r, "MIKOMI_TUKI", numberChoices(1, 12), 3)), s.note(ending),
      nullptr});
}

namespace {
const TargetColumns target{"TAISYOU_CODE", "CODE", "NAME", "HIHOKENNO"};
const QList<Carried> who{{"SYAIN_CODE", &dmdata.dmSYAINCODE}, {"SYAIN", &dmdata.dmSYAIN}};
const QList<Carried> everything =
    carriedTarget(target) + who +
    QList<Carried>{{"MIKOMI_T", &dmdata.dmKENMEI_F}, {"MIKOMI_KOUMOKU_CODE", &dmdata.dmMIKOMI_KOUMOKU_CODE},
        {"MIKOMI_NAIYOU", &dmdata.dmMIKOMI_NAIYOU}, {"MIKOMI_GAKU", &dmdata.dmMIKOMI_GAKU},
        {"MIKOMI_KIGEN", &dmdata.dmMIKOMI_KIGEN}, {"MIKOMI_NEN", &dmdata.dmMIKOMI_NEN},
        {"MIKOMI_TUKI", &dmdata.dmMIKOMI_TUKI}};

const QString noAmount = "見込額が、入力されていません。", past = "見込み期限が、本日以前になっています。";

class ProspectDialog : public Screen {
public:
  ProspectDialog(QWidget *owner, bool ofCard) : Screen(owner, ofCard ? "見 込 情 報 登 録" : "見込情報登録") {
    prospect.start();
    prospect.set("NYURIXYOKU_DAY", Clock::today());
    take(prospect, 0, who);
    if (ofCard) {
      take(prospect, 0, carriedTarget(target));
      if (dmdata.dmMIKOMI_KOUMOKU_CODE) prospect.set("MIKOMI_KOUMOKU_CODE", dmdata.dmMIKOMI_KOUMOKU_CODE);
      onlyShown = {target.kind, target.name};
    }
    addTargetRules(prospect, target);

    const auto pick = [this] {
      pickTarget(
          *this, prospect, target, {::show<THONKENMAINFRM>, ::show<Tsysetuitifrm>, "テーブルが、ありません"});
    };
    QWidget *staff = ofCard ? staffBox(*this, prospect, "SYAIN", "SYAIN_CODE") : fixed(prospect, "SYAIN", 16);
    QWidget *kind = choice(prospect, target.kind, targetKinds(), 12);
    QWidget *name = targetBox(*this, prospect, target, 50, pick);
    arrange(column({
        row({captioned("担当", staff), nullptr, captioned("入力日", fixed(prospect, "NYURIXYOKU_DAY"))}),
        panel("見込対象",
            {{"対象先", kind}, {"コード", fixed(prospect, "CODE", 8)},
                {"被保険者番号", fixed(prospect, "HIHOKENNO", 12)}, {"対象先名", name, 3}},
            3),
        panel("見込内容",
            {{"見込件名", choice(prospect, "MIKOMI_T", businessNames(), 12)},
                {"見込項目", choice(prospect, "MIKOMI_KOUMOKU_CODE", prospectItems(), 32)},
                {"見込額", box(prospect, "MIKOMI_GAKU", 12, Look::Amount)},
                {"見込期限", dueMonthBoxes(*this, prospect, Clock::today().year(), ofCard ? "月" : "月まで")},
                {"見込内容", memo(prospect, "MIKOMI_NAIYOU", 4), 2}}),
        row({nullptr, button("終了", [this] { finish(); })}),
    }));
    focus(ofCard ? "MIKOMI_T" : target.kind);
  }

private:
  Record prospect{"NIXTUPOU_MIKOMI"};

  void finish() {
    handProspect(prospect);
    accept();
  }
};
}  // namespace

Kept prospect() { return kept(everything); }

SCREEN(Tmikomi_sinki_frm) { return ProspectDialog(owner, false).exec() == QDialog::Accepted; }
SCREEN(Tmikomi_sinki_CARDfrm) { return ProspectDialog(owner, true).exec() == QDialog::Accepted; }

void handProspect(Record &prospect) {
  const QDate deadline = Month(prospect.integer("MIKOMI_NEN"), prospect.integer("MIKOMI_TUKI")).last();
  refuseAny({
      needs(prospect, target.kind, "対象先が、選択されていません。"),
      needs(prospect, "NAME", "対象先が、入力されていません。"),
      needs(prospect, "MIKOMI_T", "見込み件名が、入力されていません。"),
      {prospect.integer("MIKOMI_GAKU") < 1, noAmount, "MIKOMI_GAKU"},
      needs(prospect, "MIKOMI_NEN", "見込期限（年）が、入力されていません。"),
      needs(prospect, "MIKOMI_TUKI", "見込期限（月）が、入力されていません。"),
      {deadline <= Clock::today(), past},
  });
  prospect.set("MIKOMI_KIGEN", deadline);
  hand(prospect.row(), everything);
}

void addProspectRules(RowSet &rows) {
  const QDate today = Clock::today();
  const DayWindow deadline{
      "MIKOMI_KIGEN", today.addDays(1), today.addYears(5), past, "見込期限が、5年より先になっています。"};
  limitDay(rows, deadline.needed("見込期限が、入力されていません。"));
  rows.check("MIKOMI_GAKU", [](const Row &, const Value &amount) {
    if (!amount.index() || std::get<qint64>(amount) < 1) throw Refused(noAmount, "MIKOMI_GAKU");
  });
  rows.rule("MIKOMI_KIGEN", [&rows](int row) {
    const QDate deadline = rows[row].day("MIKOMI_KIGEN");
    rows.set(row, "MIKOMI_NEN", deadline.year());
    rows.set(row, "MIKOMI_TUKI", deadline.month());
  });
}

int addProspect(RowSet &rows) {
  const int row = rows.add();
  take(rows, row, everything);
  rows.set(row, "NYURIXYOKU_DAY", Clock::today());
  return row;
}
