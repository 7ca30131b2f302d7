// The ordered lines of a sale or a renovation: whom we spoke to at each supplier, and when the goods arrive.
#include "app/days.h"
#include "app/dm_data.h"
#include "platform/forms/screen.h"
#include "purchasing/doors.h"
#include "purchasing/order.h"

static const QString tooLate =
    "入荷日が配送日より後の日付けになっています。もう一度入荷日、配送日を確認してください。";

static QWidget *voucherPanels(Screen &s, Record &v) {
  const auto shown = [&](const QString &caption, const QString &column, int width, int span = 1) {
    return Entry{caption, s.fixed(v, column, width), span};
  };
  QWidget *head = s.panel("",
      {shown("件名", "KENMEI", 12), shown("伝票番号", "DEN_NO", 10), shown("担当者", "SYAIN", 16),
          shown("発注者", "HAXTUTYU_SYAIN", 16)},
      4);
  QWidget *user = s.panel(
      "利用者", {shown("コード", "HON_CODE", 10), shown("ﾗﾝｸ", "RANKU", 6), shown("ご利用者", "NAME", 24),
                    shown("〒", "YUBIN", 10), shown("電話", "TEL", 14), shown("携帯", "KEITAITEL", 14),
                    shown("保険番号", "HOKENNO", 10), shown("介護保険番号", "KAIGOHOKEN_NO", 14),
                    shown("住所", "ADDRESS", 54, 2), shown("建物名", "TATEMONO", 54, 2)});
  QWidget *delivery = s.panel("配送・工事先",
      {shown("配送区分", "HAISOU_TOUSIXAY KUBUN", 18), shown("連絡事項", "HAISOU_RENRAKU", 24),
          shown("配送希望日", "NOUHIN_DAY", 11), shown("配送時間", "NOHIN_TIME", 6),
          shown("配送先", "HAISOU_NAME", 18), shown("電話", "HAISOU_TEL", 14),
          shown("住所", "HAISOU_ADRESS", 54, 2), shown("建物名", "HAISOU_TATEMONO", 54, 2),
          {"施工開始", s.row({s.fixed(v, "KOUJI_DAY1"), s.fixed(v, "KOUKI_TIME1", 4)})},
          {"施工終了", s.row({s.fixed(v, "KOUJI_DAY2"), s.fixed(v, "KOUKJI_TIME2", 4)})}});
  return s.column({head, s.row({user, delivery})});
}

SCREEN(Tyou_HAXTUTIXYUFRM) {
  const Parameters given{{"NO", dmdata.dmDEN_NO}, {"ORDERED", Ordering::Ordered}};
  Record voucher("DEN_MAIN");
  voucher.load("select * from DEN_MAIN where DEN_NO = :NO", given);
  if (!voucher.size()) throw Refused("伝票が、見つかりません");
  RowSet lines("HAXTUTIXYU_T");
  lines.fields = {editable({"仕入先担当", "HAXTUTISYUSAKI_TANTOU", 14}),
      editable({"入荷予定日", "NYUKA_YO_DAY", 12}), {"商コード", "SYOU_CODE", 9}, {"品名", "HINMEI", 28},
      {"型式", "KATASIKI", 16}, {"数量", "M_SUURIXYOU", 5, Look::Amount},
      {"原価", "M_GENKA", 10, Look::Amount}, {"仕入額", "M_SIIRE", 10, Look::Amount},
      {"仕入先", "SIIRESAKI_NAME", 22}};
  lines.load(R"(
      select O.*, S.NOUHIN_DAY from HAXTUTIXYU_T O join DEN_SUB S on S.NO_ID = O.SUB_NO
      where O.DEN_NO = :NO and O.H_F = :ORDERED order by S.SUBINDEX)",
      given);
  lines.check("NYUKA_YO_DAY", [](const Row &line, const Value &typed) {
    if (line["NYUKA_YO_DAY"] == typed) return;
    refuseAny(plannedDay("NYUKA_YO_DAY").notAfter(line.day("NOUHIN_DAY"), tooLate).refusals(typed));
  });

  Screen s(owner, "発　注　チ　ェ　ッ　ク");
  const auto write = [&](Transaction &t) {
    if (!lines.changed()) return;
    voucher.lockAsRead(t);
    for (const Edited &line : lines.edited()) confirmVoucherLine(t, line);
    lines.apply(t);
  };
  QWidget *head = voucherPanels(s, voucher);
  Grid *grid = s.table(lines);
  s.arrange(s.column({head, grid,
      s.row({s.note("※仕入先担当、入荷予定日を登録してください。"), nullptr,
          saving(s.button("印刷終了", [&] { s.save(write); }))})}));
  grid->selectRow(0);
  grid->setFocus();
  return s.exec() == QDialog::Accepted;
}
