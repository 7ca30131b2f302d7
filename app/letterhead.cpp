#include "letterhead.h"

Row ownFirm() { return connection->row("select * from CAMPANY_INF"); }

double letterhead(Page &p, const Box &b, const QList<Fact> &staff, bool number, const Row &firm) {
  QList<Fact> facts;
  if (number) facts << Fact{"事業所番号", firm.text("JIGIXYOUSIXYA_NO")};
  facts << Fact{"〒", firm.text("CAMPANY_YUBIN")} << Fact{"住所", firm.text("CAMPANY_ADDRESS")}
        << Fact{"建物名", firm.text("CAMPAMY_TATEMONO")} << Fact{"電話番号", firm.text("CAMPANY_TEL")}
        << Fact{"FAX番号", firm.text("CAMPANY_FAX")} << Fact{"E_MAIL", firm.text("CAMPANY_EMAIL")} << staff;
  facts.removeIf([](const Fact &f) { return f.text.isEmpty(); });
  const double y = p.text({b.x, b.y, b.width, 7}, firm.text("CAMPANY_NAME"), {.size = 12, .bold = true});
  return p.facts({b.x, y, b.width, 4.4}, facts, 1, {.line = 0}, {.size = 9}, 19);
}
