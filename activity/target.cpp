#include "target.h"

#include <QKeyEvent>

#include "app/masters/chosen.h"
#include "app/open_record.h"
#include "customers/codes.h"
#include "customers/doors.h"
#include "doors.h"
#include "platform/forms/families.h"

static QString present(const Row &r, const QStringList &names) {
  for (const QString &name : names)
    if (r.columns->byName.contains(name)) return name;
  return names.first();  // reading it then says what the row lacks
}

Concerned concerned(const Row &r) {
  return {Target::User, r.integer("HON_CODE"), r.text("NAME"),
      r.text(present(r, {"KAIGOHOKEN_NO", "HIHOKENNNO", "HIHOKENNO"})),
      r.integer(present(r, {"SYAINCODE", "SYAIN_CODE"})), r.text("SYAIN")};
}

void handConcerned(const Concerned &c) {
  dmdata.dmTAISXYOU_CODE = c.kind;
  dmdata.dmHON_CODE = c.code;
  dmdata.dmHON_NAME = c.name;
  dmdata.dmHIHOKENNNO = c.insuredNo;
  dmdata.dmSYAIN = c.staff;
  dmdata.dmSYAINCODE = c.staffCode;
}

static const QString kinds = "select HOUMON_CODE, HOUMON_BUNRUI from NIPOU_HOUMON_T order by HOUMON_CODE";

QList<qint64> usersIn(const QList<Row> &rows) {
  QList<qint64> all;
  for (const Row &r : rows)
    if (r.integer("TAISXYOU_CODE") == Target::User) all << r.integer("CODE");
  return all;
}

bool hasCards(qint64 kind) { return kind >= Target::User && kind <= Target::CareManager; }
Choices targetKinds() { return choices(kinds); }

Choices actionNames(qint64 kind) {
  return choices(
      "select KOUDOU_CODE, KOUDOU_NAIYOU from NIXTUPOU_KOUDOU_T"
      " where cast(:KIND as bigint) in (0, HOUMON_T) order by KOUDOU_CODE",
      {{"KIND", kind}});
}
Choices resultNames() {
  return choices("select KEXTUKA_CODE, KEXTUKA_NAIYOU from NIXTUPOU_KEXTUKA_T order by 1");
}

static bool pickKind(QWidget *owner, qint64 &code, QString &name) {
  return pick(owner, {.title = "対象先選択",
                         .rows = kinds,
                         .columns = {{"対象先", "HOUMON_BUNRUI", 24}},
                         .chosen = handing({{"HOUMON_CODE", &code}, {"HOUMON_BUNRUI", &name}})});
}
SCREEN(TTAISYOU_TFRM) { return pickKind(owner, dmdata.dmTAISXYOU_CODE, dmdata.dmHON_NAME); }
SCREEN(TTAISYOU_FRM) { return pickKind(owner, dmdata.dmHOUMON_CODE, dmdata.dmHOUMON_BUNRUI); }

SCREEN(TKOUDOU_T_FRM) {
  return pick(owner,
      {.title = "行　動　選　択",
          .rows = "select a.KOUDOU_CODE, a.KOUDOU_NAIYOU, a.BUNRUI_F, k.BUNRUI from NIXTUPOU_KOUDOU_T a"
                  " left join YOTEI_BUNRUI k on k.BUNRUI_F = a.BUNRUI_F where a.HOUMON_T = :KIND"
                  " order by a.KOUDOU_CODE",
          .with = {{"KIND", dmdata.dmTAISXYOU_CODE}},
          .columns = {{"区分", "BUNRUI", 14}, {"行動内容", "KOUDOU_NAIYOU", 30}},
          .chosen = handing({{"KOUDOU_CODE", &dmdata.dmKOUDOU_CODE}, {"KOUDOU_NAIYOU", &dmdata.dmKOUDOU},
              {"BUNRUI_F", &dmdata.dmBUNRUI_F}})});
}

Search searchByTargetKind(const QString &column, const QString &caption) {
  return searchByPicker(caption, column, "対象が、選択されていません", show<TTAISYOU_TFRM>,
      dmdata.dmTAISXYOU_CODE, dmdata.dmHON_NAME);
}

Action targetCard(const QString &kindColumn) {
  return {"対象先情報", [=](Listing &s) {
            openRecord(&s, cardLink(s.current().integer(kindColumn), s.current().integer("CODE")));
          }};
}

QList<Carried> carriedTarget(const TargetColumns &c) {
  return {{c.kind, &dmdata.dmTAISXYOU_CODE}, {c.name, &dmdata.dmHON_NAME}, {c.code, &dmdata.dmHON_CODE},
      {c.insuredNo, &dmdata.dmHIHOKENNNO}};
}

std::optional<Concerned> chooseTarget(Screen &s, qint64 kind, const TargetPickers &pickers) {
  switch (kind) {
    case Target::User:
      if (!pickers.user(&s)) return {};
      return Concerned{kind, dmdata.dmHON_CODE, dmdata.dmHON_NAME, dmdata.dmHIHOKENNNO};
    case Target::Office:
      if (!pickers.office(&s)) return {};
      return Concerned{kind, dmdata.dmSYSETU_CODE, dmdata.dmSYSSETU_NME};
    case Target::CareManager:
      if (!s.show<Tkeaitiranfrm>(&s)) return {};
      return Concerned{kind, dmdata.dmKEAMANECODE, dmdata.dmKEAMANENAME};
    default: throw Refused(pickers.noCards);
  }
}

void needTargetKind(const Record &r, const TargetColumns &c) {
  refuseAny({needs(r, c.kind, "対象を、先に選択してください。")});
}

void pickTarget(Screen &s, Record &r, const TargetColumns &c, const TargetPickers &pickers) {
  needTargetKind(r, c);
  const auto chosen = chooseTarget(s, r.integer(c.kind), pickers);
  if (!chosen) return;
  r.set(c.name, chosen->name);
  r.set(c.code, chosen->code);
  r.set(c.insuredNo, chosen->insuredNo);
}

void addTargetRules(Record &r, const TargetColumns &c, const QStringList &itsOwn) {
  bindTo(r, c.name, QStringList{c.code, c.insuredNo} + itsOwn);
  r.rule(c.kind, [=, &r] {
    for (const QString &column : {c.code, c.name, c.insuredNo}) r.set(column, {});
  });
}

// Enter in the empty box picks, and then goes on as it does everywhere.
class AsksForTarget : public QObject {
public:
  AsksForTarget(QLineEdit *name, std::function<void()> pick) : QObject(name), name(name), pick(pick) {
    name->installEventFilter(this);
  }
  bool eventFilter(QObject *, QEvent *e) override {
    const int key = e->type() == QEvent::KeyPress ? static_cast<QKeyEvent *>(e)->key() : 0;
    if ((key != Qt::Key_Return && key != Qt::Key_Enter) || !name->text().isEmpty()) return false;
    pick();
    return false;
  }

private:
  QLineEdit *name;
  std::function<void()> pick;
};

QLineEdit *targetBox(Screen &s, Record &r, const TargetColumns &c, int width, std::function<void()> pick) {
  QLineEdit *name = s.box(r, c.name, width);
  if (name->isReadOnly()) return name;
  new AsksForTarget(name, [=, &s, &r] {
    if (hasCards(r.integer(c.kind))) s.guarded(pick);
  });
  return s.withPicker(name, pick);
}
