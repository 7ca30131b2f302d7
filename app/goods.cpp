#include "goods.h"

#include "platform/database/row_set.h"
#include "rental/codes.h"

bool isDiscount(const Row &line) { return line.integer("NEBIKI_F") == LineKind::Discount; }

// Among vouchers M and their lines S
bool Goods::any(const QString &condition) const {
  return connection->integer(
      "select first 1 1 from DEN_MAIN M join DEN_SUB S on S.DEN_NO = M.DEN_NO + 0 where M." + column +
          " = :WHOSE and " + condition,
      {{"WHOSE", whose}, {"OPEN", Progress::Open}, {"COMPLETED", Progress::Completed},
          {"DEMO", Stage::DemoOrdered}, {"ORDERED", Stage::Ordered}, {"ENDED", LineEnd::Ended},
          {"UNDECIDED", Ordering::Undecided}, {"FETCHED", Ordering::DemoFetched},
          {"RENTAL", Business::Rental}, {"DISCOUNT", LineKind::Discount}});
}

bool Goods::areOnOrder() const { return any("M.KANRIXYOU_F = :OPEN and M.MITUMORI_F in (:DEMO, :ORDERED)"); }

bool Goods::mayHaveCome() const {
  return any("M.KANRIXYOU_F = :OPEN and M.MITUMORI_F in (:DEMO, :ORDERED) and S.NOUHIN_DAY <= :TODAY");
}

bool Goods::areDecided() const {
  return !any(
      "exists (select 1 from HAXTUTIXYU_T"
      " where SUB_NO = S.NO_ID and coalesce(H_F, :UNDECIDED) = :UNDECIDED)"
      " and S.H_F is distinct from :FETCHED");  // with a demo, and not rented
}

// A demo that is switched has no pickup any more, and is not completed as a rental yet.
bool Goods::areOut() const {
  return any(R"(M.KENMEI_F = :RENTAL and S.NEBIKI_F is distinct from :DISCOUNT
      and (exists (select 1 from HIKIAGE_MATI where SUB_NO = S.NO_ID)
        or S.MITUMORI_F = :ORDERED and S.END_F is distinct from :ENDED
          and (S.KANRIXYOU_F = :COMPLETED or M.DEMO_KANRIXYOU_DAY is not null)))");
}

void Goods::requireDecided() const {
  if (!areDecided())
    throw Refused(
        "発注が、確認されていない商品があります。\n"
        "伝票変更から発注画面を開き、発注か発注なしかを確認してください。");
}
