// The groups for pickups, which the sales staff's menu and the office's both have.
#pragma once
#include "app/masters/menu_tools.h"
#include "rental/delivery/doors.h"

inline void asDays(QDate first, QDate last) {  // where the lists of pickups and reports read their period
  dmdata.dmKIKAN_DAY2 = first;
  dmdata.dmFIRSTDAY = last;
}

// They may stand on two tabs, with the same periods on both.
struct Pickups {
  struct Captions {
    QString complete, completeOfStaff, listOfStaff;
  } captions{"引上完了処理（全社）", "担当者引上完了", "担当+過去検索"};
  PeriodBoxes doneDays = lastDays(10, asDays),
              lateDays{(Month::current() - 1).first(), Clock::today(), asDays};
  PickedBox doneBy = signedInStaffChoice("担当者が、選択されていません");

  QList<MenuGroup> groups(
      const PickedBox &staff, const QString &doneCaption, const QString &lateCaption) const {
    const QString done = "HIKIAGE_DATA where KAKUNIN_DAY between :FIRST and :LAST";
    const Command complete =
        ifAny({}, {"HIKIAGE_MATI"}, "引上処理予定は、ありません", opens<THIKIAGE_KANRIXYOU>);
    const Command completeOfStaff = ifAny({staff}, {"HIKIAGE_MATI where SYAIN_CODE = :STAFF"},
        "担当者の引上処理予定は、ありません", opens<THIKIAGE_KANRIXYOU_TANFRM>);
    const Command list =
        ifAny({doneDays}, {done}, "期間中の引上処理は、ありません", opens<THIKIAGE_RIREKIZEN_FRM>);
    const Command listOfStaff = ifAny({doneDays, doneBy}, {done + " and SYAIN_CODE = :STAFF"},
        "期間中の担当者の引上処理は、ありません", opens<THIKIAGE_KANRIXYOURIREKITANFRM>);
    const Command late = ifAny({lateDays}, {"HIKIAGE_TYOUKA where HIKIAGE_YODAY between :FIRST and :LAST"},
        "期間中の超過は、ありません。", opens<TDEMO_RENTARU_TIXYOUKAFRM>);
    return {
        {"引上完了処理",
            {{captions.complete, complete}, {"担当", staff, {{captions.completeOfStaff, completeOfStaff}}}}},
        {"過去の引上", {{"期間", doneDays, {{doneCaption, list}}},
                           {"担当", doneBy, {{captions.listOfStaff, listOfStaff}}}}},
        {"引上予定超過", {{"期間", lateDays, {{lateCaption, late}}}}},
    };
  }
};
