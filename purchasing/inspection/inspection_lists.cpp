// The lists in which purchases are inspected one after the other and saved together: all that wait, or one
// supplier's rentals.

#include "app/carried.h"
#include "app/masters/chosen.h"
#include "app/working_dates.h"
#include "inspection.h"
#include "inspection_screens.h"
#include "platform/forms/list_paper.h"
#include "purchase_lists.h"
#include "purchasing/codes.h"
#include "purchasing/doors.h"
#include "purchasing/payables/ledger.h"
#include "vouchers/purchase.h"

namespace {
enum class Notices { OfInspectedNow, NotSentYet };

class InspectionList : public Listing {
public:
  InspectionList(QWidget *owner, const List &l, const ListPaper &paper, Notices notices)
      : Listing(owner, l), paper(paper), notices(notices) {
    for (const Row &r : rows.all())
      all[r.integer("NO_ID")] = {{r, r}, notices == Notices::NotSentYet && !wasTold(r)};
    grid->opened = [this](int row) { guarded([=, this] { inspect(row); }); };
    arrange(body(button("閉じる", [this] { finish(); })));
    fit();
    grid->setFocus();
  }

protected:
  bool holdsWork() const override { return !rows.edited().isEmpty(); }

private:
  const ListPaper paper;
  const Notices notices;
  QMap<qint64, InspectedPurchase> all;  // by NO_ID, whatever a search hides

  static bool wasTold(const Row &r) { return r.integer("M_F") == PurchaseMark::Set; }

  void inspect(int row) {
    InspectedPurchase &kept = all[rows[row].integer("NO_ID")];
    requireOpenPurchase(Payables::read(), kept.was);
    Inspection entry(rows[row]);
    if (!enterInspection(this, entry)) return;
    rows.copy(row, entry.row(), inspected);
    kept.values = rows[row].values;
    grid->fitColumns();  // 備考 had lent its room while it was empty
    if (notices == Notices::OfInspectedNow) kept.notify = true;
    if (row + 1 < rows.size()) grid->selectRow(row + 1);
  }

  // The others are saved at the next try.
  void leaveOut(const LostPurchase &lost) {
    const QString which = purchaseText(all.take(lost.NO_ID));
    search({});
    rows.remove(rows.find("NO_ID", lost.NO_ID));
    message(which +
            "は、他の端末で変更または閉め処理されたため、この一覧から外しました。\n"
            "残りの検収を保存するには、もう一度「閉じる」を押してください。");
  }

  void finish() {
    try {
      if (!write([this](Transaction &t) { saveInspections(t, all.values()); })) return;
    } catch (const LostPurchase &lost) { return leaveOut(lost); }
    preview(*this, paper);
    accept();
  }
};
}  // namespace

SCREEN(TSIIRE_NOUHIN_KAKUNINFRM) {
  const QString captions =
      "確認 種類 備考 件名 期間 伝票番号 仕入れ日 仕入先 コード 氏名 商品コード 品名 型式 数量 "
      "仕入額 消費税 仕入額（税込） 担当";
  const List awaited{
      .title = "入 庫 検 収",
      .rows = "select * from SIIRE_KENSYU_MATI order by DEN_NO, FIRST_DAY, NO_ID",
      .prepare = addPurchaseTexts,
      .columns = untotalled(purchaseColumns(captions, "SIIRESAKI_NAME")),
      .searches = purchaseSearches() << searchBySupplier("SIIRESAKI_CODE"),
      .note =
          "検収する行をダブルクリックしてください。「閉じる」で、まとめて保存されます。"
          "まだ届いていない商品は、仕入日だけを変更してください。",
  };
  const ListPaper paper{
      "入　庫　検　収", {}, untotalled(purchaseColumns(QString(captions).remove("商品コード")))};
  return InspectionList(owner, awaited, paper, Notices::OfInspectedNow).exec() == QDialog::Accepted;
}

SCREEN(TRENTARU_NYUKO_KAKUNINFRM) {
  const ClosingPeriod period{dmdata.dmSENTAKU_DAY1, dmdata.dmSENTAKU_DAY2};
  const List rentals{
      .title = "レンタル入庫・仕入確認",
      .period = "仕入先　" + supplierName(dmdata.dmSIIRESAKI_CODE) + "　　期間(" + period.text() + ")",
      .rows = R"(select * from KAIGAKE_URIAGE_MASTER
                 where KENMEI_F = :RENTAL
                   and SIIRESAKI_CODE2 = :SUPPLIER
                   and FIRST_DAY between :FIRST and :LAST
                 plan (KAIGAKE_URIAGE_MASTER index (KAIGAKE_URIAGE_SIIRE)))",
      .with = {{"RENTAL", Business::Rental}, {"SUPPLIER", dmdata.dmSIIRESAKI_CODE}, {"FIRST", period.first()},
          {"LAST", period.last}},
      .sortedBy = {"DEN_NO", "FIRST_DAY", "NO_ID"},
      .prepare = addPurchaseTexts,
      .columns = purchaseColumns(
          "確認 継続 備考 種類 期間 伝票番号 仕入れ日 コード 提供年月 氏名 商品コード 品名 型式 "
          "数量 仕入額 税額 仕入額（税込） 担当"),
      .searches = purchaseSearches() << searchBySupplier("SIIRESAKI_CODE"),
  };
  const ListPaper paper{"レンタル仕入・入庫確認", rentals.period,
      purchaseColumns(
          "確認 種類 備考 件名 期間 伝票番号 仕入れ日 提供年月 コード 氏名 品名 型式 数量 仕入額 税額 "
          "仕入額（税込） 担当")};
  return InspectionList(owner, rentals, paper, Notices::NotSentYet).exec() == QDialog::Accepted;
}

SCREEN(Trentaru_kakunin_frm) {
  const Month month(dmdata.dmNEN, dmdata.dmTUKI);
  const auto periodOfSupplier = [month](const Row &supplier) {
    return ClosingPeriod{supplier.day("SAISIN_SIME_DAY"), closingDay(supplier.integer("SIME_DAY"), month)};
  };
  const List suppliers{
      .title = "レンタル仕入確認",
      .period = month.text() + "閉分",
      .rows = R"(
          select S.SIIRESAKICODE, S.SIIRESAKI_NAME, S.SIME_DAY, S.SAISIN_SIME_DAY, count(P.NO_ID) KENSUU,
            count(iif(P.KAKUNIN_F = :AWAITED, 1, null)) KENMATI
          from SIIRE_T S left join KAIGAKE_URIAGE_MASTER P
            on P.SIIRESAKI_CODE2 = S.SIIRESAKICODE and P.KENMEI_F = :RENTAL
            and P.FIRST_DAY > coalesce(S.SAISIN_SIME_DAY, date '1900-01-01')
            and P.FIRST_DAY
              <= iif(S.SIME_DAY > 28, cast(:LAST as date), cast(:FIRST as date) + S.SIME_DAY - 1)
          where S.SIME_DAY > 0 group by 1, 2, 3, 4
          plan sort (join (S natural, P index (KAIGAKE_URIAGE_SIIRE))))",
      .with = {{"AWAITED", PurchaseCheck::Awaited}, {"RENTAL", Business::Rental}, {"FIRST", month.first()},
          {"LAST", month.last()}},
      .prepare =
          [=](RowSet &rows) {
            rows.compute("KIKAN", Kind::Text, [=](const Row &r) { return periodOfSupplier(r).text(); });
          },
      .columns = {{"仕入先名", "SIIRESAKI_NAME", 30}, {"閉日", "SIME_DAY", 5, Look::Amount},
          {"期間", "KIKAN", 23}, {"件数合計", "KENSUU", 9, Look::Amount},
          {"未検収件数", "KENMATI", 11, Look::Amount}},
      .tone = [](const Row &r) { return r.integer("KENMATI") ? Tone::Notice : Tone::Plain; },
      .open =
          [=](Listing &list, const Row &supplier) {
            const ClosingPeriod period = periodOfSupplier(supplier);
            dmdata.dmSIIRESAKI_CODE = supplier.integer("SIIRESAKICODE");
            dmdata.dmSENTAKU_DAY1 = period.after;
            dmdata.dmSENTAKU_DAY2 = period.last;
            list.show<TRENTARU_NYUKO_KAKUNINFRM>(&list);
          },
      .note = "※レンタル継続分仕入れ確認",
  };
  return list(owner, suppliers);
}
