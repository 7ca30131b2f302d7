#include "service.h"

#include "app/turns.h"
#include "app/working_dates.h"
#include "rental/codes.h"

void followService(RowSet &lines, qint64 YOBOU_F) {
  const qint64 service = insuredService(YOBOU_F);
  const auto isOther = [=](const Row &line) {
    const qint64 its = line.text("SERVISE_CODE").left(2).toInt();
    return its != service && (its == RentalService::Care || its == RentalService::Prevention);
  };
  if (!service || std::ranges::none_of(lines.all(), isOther)) return;
  QHash<QString, Value> names;
  for (const Row &s :
      connection->rows("select trim(SERVICE_CODE) CODE, SERVICE_NAME from SERVICE_T where YOBOU_F = :KIND",
          {{"KIND", YOBOU_F}}))
    names[s.text("CODE")] = s["SERVICE_NAME"];
  for (int i = 0; i < lines.size(); ++i) {
    const QString code = QString::number(service) + lines[i].text("SERVISE_CODE").trimmed().mid(2);
    if (!isOther(lines[i]) || !names.contains(code)) continue;
    put(lines, i,
        {{"SERVISE_CODE", code}, {"SERVICE_NAME", names[code]}, {"YOBOU_F", YOBOU_F}, {"SYURUI", service}});
  }
}

void followServicesOf(Transaction &t, const QString &users) {
  for (const qint64 kind : {ServiceKind::Care, ServiceKind::Prevention}) {
    RowSet lines("DEN_SUB");
    // "+ 0" begins with these users, however many they are.
    lines.load(t,
        QString(R"(
            select S.* from HON_MASTER H
              join RENTARU_TYU R on R.HON_CODE = H.HON_CODE + 0 and R.OWARI >= :FIRST
              join DEN_SUB S on S.NO_ID = R.NO_ID
            where H.YOBOU_F = :KIND and S.YOBOU_F <> :KIND and H.HON_CODE in (%1))")
            .arg(users),
        {{"KIND", kind}, {"FIRST", Month::current().first()}});
    followService(lines, kind);
    lines.apply(t);
  }
}

void followServicesOf(Transaction &t, qint64 HON_CODE) {
  t.lastly(Turn::Services, HON_CODE, [&t, HON_CODE] {
    if (Cycle::locked(t).lastConfirmed() + 1 >= Month::current())
      followServicesOf(t, QString::number(HON_CODE));
  });
}
