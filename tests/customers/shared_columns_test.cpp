#include <gtest/gtest.h>

#include "customers/user.h"

// A column that the card and the voucher's header both have is copied, or it is named here.
TEST(SharedColumns, reachTheVoucher) {
  QStringList lost;
  Record all("HON_MASTER");
  all.start();
  for (const Column &c : *all.row().columns) {
    Record card("HON_MASTER"), header("DEN_MAIN");
    card.start();
    header.start();
    if (c.kind != Kind::Text || !header.row().columns->byName.contains(c.name)) continue;
    card.set(c.name, "1");
    takeUser(header, card.row());
    if (header.text(c.name) != "1") lost << c.name;
  }
  EXPECT_EQ(lost.join(' ').toStdString(), "KOZA_NAME");  // the header calls it KOUZA_NAME
}
