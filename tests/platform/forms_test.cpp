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
  operate({press("登録追加"), cell("1", "メーカー名", "山田製作所"), press("登録追加"), cell("2", "コード", "1"),
      reads("重複しています"), press("OK"), cell("2", "メーカー名", "鈴木工業"), press("閉じる")});
  EXPECT_TRUE(edit(nullptr, makers));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(connection->integer("select count(*) from MAKER where NAME in ('山田製作所', '鈴木工業')"), 2);
}
