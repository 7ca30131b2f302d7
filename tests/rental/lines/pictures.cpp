#include "tests/operator/pictures.h"
#include "app/carried.h"
#include "rental/lines/doors.h"
#include "rental/lines/month_dialogs.h"
#include "rental/lines/running_rentals.h"

static void renting(qint64 user) { dmdata.dmHON_CODE = user; }

static void line(Month month) {
  handLine(RunningRentals(1001), 0);
  handMonth(month);
  dmdata.daysIf = [](QDate day, const QString &) { return qint64(day.day() - 1); };
}
static const Month june(2026, 6), may(2026, 5);

PICTURE(THON_KIXYUSIFRM, );
PICTURE(Trentarugensyohinfrm, renting(1029));
PICTURE(Trentarugen_DENFRM, renting(1007));
static void rentingMuch() {
  renting(1029);
  Transaction t;
  for (int i = 0; i < 2; ++i) t.run("insert into DEN_SUB select * from DEN_SUB where HON_CODE = 1029");
  t.commit();
}
static const Picture viewOnPaper("TRENTARU_NAIYOUKAKUNINDEN_FRM", rentingMuch,
    [] { ::show<Trentarugen_DENFRM>(nullptr); }, {press("印刷")});
static const Picture changeOnPaper(
    "TGENZAIRENTARUINFRM", [] { renting(1028); }, [] { ::show<Trentarugensyohinfrm>(nullptr); },
    {press("印刷")});
PICTURE(Trentanhenkoufrm, line(june));
PICTURE(Trentankaisifrm, line(june); dmdata.line.set("RENTARU_KAISIDAY", june.first()));
PICTURE(Trentanhenkoudenfrm, line(may));
PICTURE(Trentanhenkoufrm_T, line(may));
PICTURE(Trentanhenkoufrm_k, line(may));
PICTURE(Tnyuinfrm, line(june));
PICTURE(Ttaiinfrm, line(june); dmdata.line.set("NYUIN_DAY", may.last()));
PICTURE(Trensyurixyoufrm1, line(june));
PICTURE(Tnyuinfrm2, line(may));
PICTURE(Ttaiinfrm2, line(may); dmdata.line.set("NYUIN_DAY", may.first()));
PICTURE(TRENSYURIXYOUFRM, line(may));
PICTURE(TEND_TFRM, );
PICTURE(Ttanhaxtutixyuufrmsin, line(june));
