// The table comes on 10 June in place of the wheelchair, which is given back on the 12th.
#include "rental/lines/exchange.h"

#include "two_things.h"
#include "vouchers/voucher.h"

namespace {
void answering(const QString &button, const std::function<void(Transaction &)> &work) {
  Transaction t;
  t.answer = [&](const Question &q) { return q.answers.value(0) == button ? QList{0} : QList<int>(); };
  work(t);
  t.commit();
}
const QString both = "両方を請求", one = "新しい商品だけ請求";

struct Exchange : TwoThings {
  static constexpr auto charged =
      "select list(M_KINGAKU, ' ') from (select first 2 M_KINGAKU from DEN_SUB"
      " where HON_CODE = :USER and HINMEI in ('車いすA', '卓B') order by DEN_NO, SUBINDEX)";
  void SetUp() override {
    TwoThings::SetUp();
    oneUser::run(
        "update DEN_SUB set RENTARU_KAISIDAY = '2026-06-10', KANRIXYOU_DAY = '2026-06-10', SERVISE_CODE ="
        " (select first 1 SERVISE_CODE from DEN_SUB where HON_CODE = :USER and HINMEI = '車いすA')"
        " where HON_CODE = :USER and HINMEI = '卓B'");
  }
  static void end(const QString &answer) {
    RunningRentals r(oneUser::user);
    for (int i = 0; i < r.lines.size(); ++i) {
      Row line = r.voucherLine(i);
      if (line.text("HINMEI") == "車いすA") {
        line.set("END_F", qint64(LineEnd::Ended));
        line.set("RENTARU_SYURIXYOU_DAY", QDate(2026, 6, 12));
      }
      r.takeLine(i, line);
    }
    r.check();
    answering(answer, [&](Transaction &t) { r.write(t); });
  }
};
}  // namespace

TEST_F(Exchange, isChargedOnceIfWhoeverEndsTheOldGoodsSaysSo) {
  end(one);
  EXPECT_EQ(oneUser::stored(charged), "0 1500");
}

TEST_F(Exchange, isChargedTwiceUnlessWhoeverDeliversTheNewGoodsSaysOtherwise) {
  end(both);
  EXPECT_EQ(oneUser::stored(charged), "6000 1500");
  const auto deliver = [](const QString &answer) {
    const Row voucher = voucherHeader(connection->integer(
        "select DEN_NO from DEN_SUB where HON_CODE = :USER and HINMEI = '卓B'", {{"USER", oneUser::user}}));
    answering(answer, [&](Transaction &t) { askAboutExchanges(t, voucher); });
  };
  deliver(both);
  EXPECT_EQ(oneUser::stored(charged), "6000 1500");
  deliver(one);
  EXPECT_EQ(oneUser::stored(charged), "0 1500");
}
