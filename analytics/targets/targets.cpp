// The rules of a month's targets.
#include "targets.h"

static const char *const stored = R"(
    select M.* from MOKUHIXYOU_SYAIN M where FIRSTDAY = :F
    order by (select SYAINCODE2 from SYAIN where SYAINCODE = M.SYAIN_CODE), SYAIN_CODE)";

Targets::Targets(Month month) : RowSet("MOKUHIXYOU_SYAIN"), month(month) {
  for (const auto &[total, suffix] : {std::pair{"GOUKEI_URIAGE", "_URIAGE"}, {"GOUKEI _RIEKI", "_RIEKI"}}) {
    const QStringList parts{
        QString("RENTARU") + suffix, QString("YOUHIN") + suffix, QString("KOUJI") + suffix};
    for (const QString &part : parts)
      rule(part, [this, parts, total = QString(total)](int row) {
        Yen sum = 0;
        for (const QString &p : parts) sum += (*this)[row].integer(p);
        set(row, total, sum);
      });
  }
  check("SYAIN_CODE", [this](const Row &r, const Value &staff) {
    if (staff.index() && staff != r["SYAIN_CODE"] && find("SYAIN_CODE", staff) >= 0)
      throw Refused("担当者が重複しています。", "SYAIN_CODE");
  });
  loaded = connection->rows(stored, {{"F", month.first()}});
  take(loaded);
}

void Targets::prepare() {
  const auto says = [this](int row) {
    const QStringList all{"GOUKEI_URIAGE", "GOUKEI _RIEKI", "RIYOU_CARD", "JIGIXYOU_CARD", "KEA_CARD"};
    return std::ranges::any_of(all, [&](const QString &column) { return (*this)[row].integer(column); });
  };
  for (int row = size() - 1; row >= 0; --row) {
    refuseAny({needs((*this)[row], "SYAIN_CODE", "担当が、選択されていない目標があります。", says(row))});
    if (!(*this)[row].integer("SYAIN_CODE")) remove(row);
  }
  if (!size()) throw Refused("目標の登録は、ありません");
  for (int row = 0; row < size(); ++row) {
    set(row, "FIRSTDAY", month.first());
    set(row, "NEN", qint64(month.year));
    set(row, "TUKI", qint64(month.month));
  }
}

// The staff member is part of the key and may have moved to another row, so the month is written anew.
void Targets::store(Transaction &t) {
  const Rows now = t.rows(stored, {{"F", month.first()}});
  if (!std::equal(now.begin(), now.end(), loaded.begin(), loaded.end(),
          [](auto &a, auto &b) { return a.values == b.values; }))
    throw Refused("この月の目標は、他の端末で変更されています。開き直してから、もう一度入力してください。");
  t.run("delete from MOKUHIXYOU_SYAIN where FIRSTDAY = :F", {{"F", month.first()}});
  RowSet anew(table);
  anew.clear();
  for (const Row &r : all()) {
    const int row = anew.add();
    for (const Column &c : *r.columns) anew.set(row, c.name, r[c.name]);
  }
  anew.apply(t);
}
