#include "letterhead.h"

double letterhead(Page &p, const Box &b, const QString &staff, bool number) {
  const Row firm = connection->row("select * from CAMPANY_INF");
  QList<Fact> facts;
  if (number) facts << Fact{"事業所番号", firm.text("JIGIXYOUSIXYA_NO")};
  facts << Fact{"〒", firm.text("CAMPANY_YUBIN")} << Fact{"住所", firm.text("CAMPANY_ADDRESS")}
        << Fact{"建物名", firm.text("CAMPAMY_TATEMONO")} << Fact{"電話番号", firm.text("CAMPANY_TEL")}
        << Fact{"FAX番号", firm.text("CAMPANY_FAX")} << Fact{"E_MAIL", firm.text("CAMPANY_EMAIL")}
        << Fact{"担当", staff};
  const double y = p.text({b.x, b.y, b.width, 7}, firm.text("CAMPANY_NAME"), {.size = 12, .bold = true});
  return p.facts({b.x, y, b.width, 4.6}, facts, 1, {.line = 0}, {.size = 8.5});
}
