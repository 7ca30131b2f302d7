#include <gtest/gtest.h>

#include "platform/forms/families.h"
#include "tests/operator/operator.h"

static void run(const QString &sql) {
  Transaction t;
  t.define(sql);
  t.commit();
}

TEST(Families, aCodeTableIsTypedInto) {
  run("create table MAKER (CODE varchar(10) not null primary key, NAME varchar(20))");
  const TableEditor makers{
      .title = "メーカー",
      .table = "MAKER",
      .columns = {{"コード", "CODE"}, {"メーカー名", "NAME", 30}},
      .addCaption = "登録追加",
      .added = [](RowSet &rows, int row) { rows.set(row, "CODE", QString::number(rows.size())); },
      .unique = "CODE",
      .duplicate = "コードが重複しています",
  };
  operate({press("登録追加"), cell("1", "メーカー名", "山田製作所"), press("登録追加"),
      cell("2", "コード", "1"), reads("重複しています"), press("OK"), key(Qt::Key_Escape),
      cell("2", "メーカー名", "鈴木工業"), press("閉じる")});
  EXPECT_TRUE(edit(nullptr, makers));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(connection->integer("select count(*) from MAKER where NAME in ('山田製作所', '鈴木工業')"), 2);
}

struct Days : Screen {
  Record first{{{"DAY", Kind::Day}}}, second{{{"DAY", Kind::Day}}};
  Days() : Screen(nullptr, "期間") { arrange(row({box(first, "DAY"), box(second, "DAY"), closeButton()})); }
};

TEST(Screen, aDayIsTypedOverTheOneBefore) {
  Days s;
  const auto reads = [&](QDate first, QDate second) {
    return check([=, &s] {
      EXPECT_EQ(s.first.day("DAY"), first);
      EXPECT_EQ(s.second.day("DAY"), second);
    });
  };
  const QDate day(2026, 12, 26);
  s.first.set("DAY", day);
  s.second.set("DAY", day);
  const Step on = key(Qt::Key_Return), back = key(Qt::Key_Backtab);
  operate({on, keys("2025/4/9"), on, reads(day, {2025, 4, 9}), back, keys("20250410"), on,
      reads(day, {2025, 4, 10}), back, keys("２０２５０４１１"), on, reads(day, {2025, 4, 11}), back,
      key(Qt::Key_Delete), on, reads(day, {}), back, keys("20251301"), on,
      ::reads("日付が、正しく入力されていません"), press("OK"), keys("2025/1/3"), on,
      reads(day, {2025, 1, 3}), press("閉じる")});
  s.exec();
  EXPECT_TRUE(allDone());
}

TEST(Families, aListKeepsTheCursorOnTheRowThatWasChanged) {
  run("create table PAYEE (CODE bigint not null primary key, NAME varchar(20), TOWN varchar(20))");
  run("insert into PAYEE values (1, 'あ', '松本')");
  run("insert into PAYEE values (2, 'い', '塩尻')");
  run("insert into PAYEE values (3, 'う', '安曇野')");
  Listing payees(nullptr, "支払先", {{"名前", "NAME"}, {"コード", "CODE"}});
  payees.load("select * from PAYEE order by CODE", {});
  payees.grid->sortByColumn(0, Qt::AscendingOrder);
  payees.grid->selectRow(0);
  run("update PAYEE set NAME = 'ん' where CODE = 1");
  payees.reload();
  EXPECT_EQ(payees.current().integer("CODE"), 1);
  run("delete from PAYEE where CODE = 1");
  payees.reload();
  EXPECT_EQ(payees.current().integer("CODE"), 3);
}
