#include "empty_lists.h"

#include "walker.h"

// By their doors, or by as much of a name as tells one list from its neighbours. The walk types nothing, so
// it adds no row.
static const QStringList emptyByNature{
    // New vouchers and a new report; the screens that change them show the same lists
    "Trentarusinkiuketukefrm", "Tdemosinkifrm", "Tyohin_sinki_frm", "TJYUTAKU_SINKIFRM", "TRINJI_DENFRM",
    "TNYIXTUPOU_SINKI_FRM",
    // A new office has no care managers yet
    "Tsysetusinkifrm",
    // A review's steps open these only while nothing is registered, and their twins afterwards
    "THENREI_HORIXYU_FRM", "THENREI_ZOUGEN_TOUROKU_FRM", "THENREI_HORIXYU_FUXTUKI_FRM",
    "TKAGO_TIXYOUSEI_TOUROKUFRM", "TKAGO_TOUROKU_FRM",
    // They list only what is being entered
    "TSONKIN_TOUROKU_SINKI_FRM", "TZANSYUSEI_FRM", "TRIYOU_SEIKYU_TEISEI_SINKI_FRM",
    // Nothing fills its table
    "TrensyouSYUfrm レンタル売上確認 : HON_CODE URIAGE"};

QStringList listsNeverFilled(const QSet<QString> &notes) {
  QStringList faults;
  for (const QString &note : notes) {
    if (!note.startsWith(Walker::withoutRows)) continue;
    const QString where = note.mid(Walker::withoutRows.size());
    const auto names = [&](const QString &known) { return where.startsWith(known + ' '); };
    if (!notes.contains(Walker::withRows + where) && std::ranges::none_of(emptyByNature, names))
      faults << "Only ever seen without rows: " + where +
                    ". Give it a picture with rows, or name it in tests/walk/empty_lists.cpp.";
  }
  faults.sort();
  return faults;
}
