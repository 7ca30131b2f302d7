// A staff member's action plan (実施計画) of one month, without
// windows: its visits, its three reports, their states.
//
// Each save writes the lines, their schedule items and the header's totals together; an approval then copies
// the lines as saved, and decideOn adds the plan month's sales. A screen that only shows the lines beside
// other work saves them by writeLines, which merges with what reports wrote meanwhile.
#pragma once
#include "activity/codes.h"
#include "platform/database/month.h"
#include "platform/database/row_set.h"

struct PlanPhase {  // the header's columns of one of the three reports
  PlanStage::Code stage;
  QString word;  // 月始, 月中, 月末
  QString state, report, problems, day;
};
const QList<PlanPhase> &planPhases();
const PlanPhase &phaseOf(qint64 stage);

class Plan {
public:
  Plan(qint64 staffCode, Month);  // as it is stored; a new one where there is none

  const qint64 staffCode;
  const Month month;
  Record header{"JIXTUSIKEIKAKU_MAIN"};
  // Beside the table's columns: FUBI, the mark of checkLines(); KF, always 1; KATU_F, 1 once it has a result.
  RowSet lines{"JIXTUSIKEIKAKU_SUB"};

  void read();  // afresh: what was not written is gone
  bool exists() const { return !header.isNew(0); }
  qint64 state(qint64 stage) const { return header.integer(phaseOf(stage).state); }
  bool awaits(PlanStage::Code) const;  // this later report: it can be written and isn't approved yet
  Parameters key() const { return {{"STAFF", staffCode}, {"FIRST", month.first()}}; }
  qint64 comments(qint64 stage = 0) const;  // mails about it, of one stage or of all
  void hand() const;                        // dmSYAINCODE, dmSYAIN, dmFIRSTDAY, dmM_NEN, dmM_TUKI

  int addLine(qint64 number);  // gives the new row
  void addInspections();       // the staff member's open ones, still without a day

  // Orders the lines by their codes, marks those outside the
  // month and repeated targets, and refuses if there are any.
  void checkLines(
      const QString &message = "予定日が、計画期間中ではないもしくは、対象先が重複している場合が、あります");

  // The lines with their schedule items and the header's totals; no state changes. What daily reports or
  // colleagues have written meanwhile stays.
  void writeLines(Transaction &);

  // These check first, and refuse when somebody else has saved
  // the plan since it was read. read() shows the new state.
  void save(Transaction &);     // as a draft
  void request(Transaction &);  // for approval
  void report(Transaction &, PlanStage::Code,
      PlanState::Code);  // the mid-month or month-end texts: Draft or Requested
  // Approved or SentBack. An approval keeps a copy of the lines,
  // the later two with these values of its URI_… columns.
  void decide(Transaction &, PlanStage::Code, PlanState::Code, const Parameters &sales = {});

private:
  void write(Transaction &, PlanStage::Code, PlanState::Code);
  void stamp(Transaction &, PlanStage::Code);
  void applyLines(Transaction &);
};

void countPlanLines(RowSet &);  // before loading lines or their copies: KF and KATU_F
