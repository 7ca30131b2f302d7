// Prospects added up: by staff member and kind of target, and by item.
#include "activity/doors.h"
#include "activity/target.h"
#include "app/business_names.h"
#include "app/carried.h"
#include "customers/codes.h"
#include "platform/forms/list_paper.h"
#include "prospect.h"

SCREEN(TMIKOMI_SYUKEIFRM) {
  const QString wholeAmount = "GOUGAKU";
  const struct {
    QString condition, count, amount, countCaption, amountCaption, countOnPaper, amountOnPaper;
  } kinds[]{
      {"= :USERS", "RIMIKOMI", "RIMIKOMIGAKU", "利用者見込数", "利用者見込額", "利用者見込数",
          "利用者見込額"},
      {"= :OFFICES", "JISUU", "JIGAKU", "事業者見込数", "事業者見込額", "事業者見込件数", "事業者見込額"},
      {"= :MANAGERS", "KEASUU", "KEAGAKU", "ケアマネ数", "ケアマネ額", "ケアマネ見込数", "ケアマネ見込額"},
      {"> :MANAGERS", "TAMIKOMI", "TAMIKOMIGAKU", "その他件数", "その他額", "その他見込み数", "その他見込額"},
      {">= :USERS", "GOUKEN", wholeAmount, "合計件数", "合計見込額", "合計見込数", "合計見込額"},
  };
  QStringList sums;
  QList<Field> shown{{"担当", "SYAIN", 14}}, printed{{"担当名", "SYAIN"}};
  for (const auto &k : kinds) {
    sums << QString(R"(
        count(iif(TAISYOU_CODE %1, 1, null)) %2, cast(sum(iif(TAISYOU_CODE %1, MIKOMI_GAKU, 0)) as bigint) %3)")
                .arg(k.condition, k.count, k.amount);
    shown << Field{k.countCaption, k.count, 12, Look::Total}
          << Field{k.amountCaption, k.amount, 12, Look::Total};
    printed << Field{k.countOnPaper, k.count, 8, Look::Total}
            << Field{k.amountOnPaper, k.amount, 11, Look::Total};
  }
  const Prospects open{.from = Clock::today()};
  const List l{
      .title = "全　社　見　込　み　集　計",
      .rows = QString(R"(
          select S.SYAIN, P.*
          from (select SYAIN_CODE, %1 from %2 group by SYAIN_CODE) P
            join SYAIN_ZAISYOKU S on S.SYAINCODE = P.SYAIN_CODE
          where GOUKEN > 0 order by S.SYAINCODE2 nulls last, S.SYAINCODE)")
                  .arg(sums.join(", "), open.rows()),
      .with = open.with() + Parameters{{"USERS", Target::User}, {"OFFICES", Target::Office},
                                {"MANAGERS", Target::CareManager}},
      .columns = shown,
      .open =
          [wholeAmount](Listing &s, const Row &r) {
            if (!r.integer(wholeAmount)) throw Refused("見込が、ありません");
            handStaff(r.integer("SYAIN_CODE"));
            s.show<TMIKOMI_ITIRANFRM>(&s);
          },
      .buttons = {printing({"全　社　見　込　集　計", {}, printed})},
  };
  return list(owner, l);
}

static QString analysisTitle(const Prospects &p) {
  const QString month = p.due.year ? "期間" + p.due.text() + "分" : "";
  if (p.staff) return "担当項目別見込集計(担当" + staffName(p.staff) + month + ")";
  return p.due.year ? "全社項目別見込み集計（" + month + ")" : "全社項目別見込み集計";
}

SCREEN(TMIKOMI_KOUMOKU_BUNFRM) {
  const Prospects p = Prospects::handed(dmdata.dmSYOUNIN_F);
  const List l{
      .title = analysisTitle(p),
      .rows =
          "select MIKOMI_T, MIKOMI_KOUMOKU_CODE, count(*) KEN, cast(sum(MIKOMI_GAKU) as bigint) GAKU from " +
          p.rows() + " and MIKOMI_KOUMOKU_CODE > 0 group by 1, 2 order by 1, 2",
      .with = p.with(),
      .columns = {oneOf({"件名", "MIKOMI_T", 10}, businessNames()),
          oneOf({"見込項目", "MIKOMI_KOUMOKU_CODE", 34}, prospectItems()), {"件数", "KEN", 6, Look::Total},
          {"金額", "GAKU", 12, Look::Total}},
      .open =
          [p](Listing &s, const Row &group) {
            p.hand();
            hand(group,
                {{"MIKOMI_T", &dmdata.dmKENMEI_F}, {"MIKOMI_KOUMOKU_CODE", &dmdata.dmMIKOMI_KOUMOKU_CODE}});
            s.show<TMIKOMI_KOUMOKU_SYOUSAI>(&s);
          },
  };
  return list(owner, l);
}

SCREEN(TMIKOMI_KOUMOKU_SYOUSAI) {
  const Prospects p = Prospects::handed(dmdata.dmSYOUNIN_F);
  const qint64 business = dmdata.dmKENMEI_F, item = dmdata.dmMIKOMI_KOUMOKU_CODE;
  const List l{
      .title = analysisTitle(p),
      .period = businessNames().text(business) + "　　項目　" + prospectItems().text(item),
      .rows = "select * from " + p.rows() +
              " and MIKOMI_T = :BUSINESS and MIKOMI_KOUMOKU_CODE = :ITEM order by MIKOMI_KIGEN, NO_ID",
      .with = p.with() + Parameters{{"BUSINESS", business}, {"ITEM", item}},
      .columns = {{"コード", "CODE", 7}, {"氏名", "NAME", 22}, {"見込み内容", "MIKOMI_NAIYOU", 44},
          {"見込額", "MIKOMI_GAKU", 11, Look::Total}},
  };
  return list(owner, l);
}
