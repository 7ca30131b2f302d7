#include "month_dialogs.h"

#include "app/carried.h"
#include "platform/forms/grid.h"
#include "vouchers/line.h"

void handTerms(const RentedMonth &m) {
  hand(m.chargedBy());
  hand(m.card.row(),
      {{"HON_CODE", &dmdata.dmHON_CODE}, {"NAME", &dmdata.dmHON_NAME}, {"TEL", &dmdata.dmTEL},
          {"YUBIN", &dmdata.dmYUBIN}, {"ADDRESS", &dmdata.dmADDRESS}, {"TATEMONO", &dmdata.dmTATEMONO}});
  hand(m.head.row(), {{"YOBOU_F", &dmdata.dmYOBOU_KUBUN}, {"SNAME", &dmdata.dmSNAME},
                         {"STEL", &dmdata.dmSTEL}, {"SYUBIN", &dmdata.dmSYUBIN},
                         {"SADDRESS", &dmdata.dmSADDRESS}, {"STATEMONO", &dmdata.dmSTATEMONO}});
  handColumns(m.head.row(), {{"SEIKATUHOGO_F", "SEIKATUHOGO_F"}});
  handMonth(m.month());
  dmdata.dmHANTUKI_F =
      m.head.day("RENTARU_KAISI_DAY") >= m.month().first() ? RentalStart::InMonth : RentalStart::Earlier;
}

void handLine(const RentedMonth &m, int line) {
  dmdata.line = m.voucherLine(line);
  dmdata.line.set("STOP_F", m.suspensionWithoutEnd(line));  // its end may be taken back there
  handTerms(m);
  dmdata.periodIfNotEnded = m.periodWithoutEnd(line);
  dmdata.daysIf = m.daysIfEnded(line);
  dmdata.byTheMonth = [&m, line] { return m.byTheMonth(line); };
}

bool decideBy(bool (*dialog)(QWidget *), QWidget *owner, RentedMonth &m, Decision::What what) {
  startLine();
  handTerms(m);
  handColumns(
      m.head.row(), {{"KIXYUSI_RIYU", "KIXYUSI_RIYU"}, {"KIXYUSI_CODE", "KIXYUSI_CODE"},
                        {"RENTARU_SAIKAI_DAY", "TAIIN_DAY"}, {"RENTARU_END_DAY", "RENTARU_SYURIXYOU_DAY"},
                        {"SYURIYORIYU", "SYURIYOURIYU"}, {endReasonCode(m.head), "SYURIYOU_CODE"}});
  if (const QDate left = m.awaySince(); left.isValid()) dmdata.line.set("NYUIN_DAY", left);
  dmdata.line.set("RENTARU_KAISIDAY", m.start());
  dmdata.line.set("STOP_F", m.suspension());
  dmdata.daysIf = m.daysIf(what);
  if (!dialog(owner)) return false;
  m.decide(decisionTaken(what, dmdata.line));
  return true;
}

void goToAwaitingOk(Grid &grid, const RentedMonth &m) {
  const int line = m.awaitingOk();
  if (line < 0) return;
  grid.selectRow(line);
  grid.setFocus();
}
