// The order of a voucher: each line ordered or not, saved with
// the deliveries it plans, and a sheet for each supplier.
#include "activity/mail.h"
#include "app/carried.h"
#include "app/code_names.h"
#include "app/codes.h"
#include "platform/forms/screen.h"
#include "purchasing/doors.h"
#include "purchasing/order.h"
#include "voucher_order.h"
#include "vouchers/codes.h"

namespace {
class OrderEntry : public Screen {
public:
  OrderEntry(QWidget *owner, Typing typing) : Screen(owner, "発注") {
    onlyShows = typing == Typing::No;
    setWindowTitle(order.kind.title + (!onlyShows                           ? ""
                                          : order.isRental() && !order.demo ? "完了"
                                                                            : "完了済"));
    if (!onlyShows) noteWork();  // the voucher is saved, but not ordered until this screen is
    leaving = "伝票は、保存されています。発注を確定しないで、閉じますか。";
    build();
  }

private:
  VoucherOrder order{dmdata.dmDEN_NO};
  Record &voucher = order.voucher;
  RowSet &lines = order.lines;
  Grid *grid = nullptr;
  QPushButton *print = nullptr;

  void decide(int row) {
    dmdata.line = lines[row];
    hand(voucher.row(), {
                            {"NAME", &dmdata.dmHON_NAME},
                            {"YUBIN", &dmdata.dmYUBIN},
                            {"ADDRESS", &dmdata.dmADDRESS},
                            {"TATEMONO", &dmdata.dmTATEMONO},
                            {"SNAME", &dmdata.dmSNAME},
                            {"SYUBIN", &dmdata.dmSYUBIN},
                            {"SADDRESS", &dmdata.dmSADDRESS},
                            {"STATEMONO", &dmdata.dmSTATEMONO},
                        });
    dmdata.dmKIKAN2_DAY1 = order.neededOn(lines[row]);
    if (onlyShows) return void(show<THAXTUTIXYU_MENTEDENWAFRM>(this));
    if (!show<THAXTUTIXYU_MENTEFRM>(this)) return;
    takeOrderLine(lines, row);
    order.confirm(row);
    const int next = lines.find("KAKUNIN", "未確認");
    if (next < 0)
      print->setFocus();
    else
      grid->selectRow(next);
  }

  void finish(bool printed) {
    // Who only looks may leave, though a supplier has to be asked again.
    if (const int open = order.openLine(printed); open >= 0) {
      grid->selectRow(open);
      grid->setFocus();
      throw Refused(
          "発注詳細内容が、すべて確認されていません。該当商品をダブルクリックして、入力してください");
    }
    if (!write([&](Transaction &t) { order.write(t, printed); })) return;
    if (printed) printSheets();
    accept();
  }

  void printSheets() {
    dmdata.dmDEN_NO = voucher.integer("DEN_NO");
    for (const qint64 supplier : order.suppliersToWrite()) {
      dmdata.dmSIIRESAKI_CODE = supplier;
      if (order.isRental())
        show<Trenin_ha_frm>(this);
      else
        show<TYOU_JIXYU_HA_FRM>(this);
    }
  }

  QList<Entry> dates() {
    if (order.isRenovation())
      return {{"施工予定日", fixed(voucher, "KOUJI_DAY1")}, {"開始時間", fixed(voucher, "KOUKI_TIME1", 8)}};
    QList<Entry> all;
    if (order.isRental() && !order.demo) all << Entry{"レンタル開始日", fixed(voucher, "REN_SYOU_KAISI_DAY")};
    all << Entry{"配送希望日", fixed(voucher, "NOUHIN_DAY")}
        << Entry{"配送時間", fixed(voucher, "NOHIN_TIME", 8)};
    if (order.demo)
      all << Entry{"引上希望日", fixed(voucher, "HIKIAGE_DAY")}
          << Entry{"引上時間", fixed(voucher, "HIKIAGE_TIME", 8)};
    return all;
  }

  QWidget *buttons() {
    QWidget *mail = button("メール", [this] { mailAboutVoucher(this, voucher.row()); });
    if (onlyShows) return row({mail, nullptr, closeButton()});
    print = saving(button("発注印刷・終了", [this] { finish(true); }));
    return row({mail, nullptr, print, button("閉じる", [this] { finish(false); })});
  }

  void build() {
    const Choices kinds = deliveryKinds(), insurers = insurerNames();
    lines.fields = {
        {"確認", "KAKUNIN", 8},
        {"仕入先", "SIIRESAKI_NAME", 20},
        {"入荷予定日", "NYUKA_YO_DAY", 12},
        {"仕入先担当", "HAXTUTISYUSAKI_TANTOU", 12},
        {"発注", "H_F", 8, Look::Plain, decisions},
        {"発注区分", "HAISOU_F", 14, Look::Plain, kinds},
        {"商コード", "SYOU_CODE", 8},
        {"品名", "HINMEI", 22},
        {"型式", "KATASIKI", 14},
        {"数量", "M_SUURIXYOU", 5, Look::Amount},
        {"原価", "M_GENKA", 10, Look::Amount},
        {"仕入値", "M_SIIRE", 10, Look::Total},
        {"配送先", "H_NAME", 20},
        {"配送住所", "H_ADRESS", 20},
    };
    if (onlyShows) lines.fields.removeIf([](const Field &f) { return f.name == "HAISOU_F"; });
    grid = table(lines);
    grid->opened = [this](int row) { guarded([=, this] { decide(row); }); };
    arrange(column({
        row({panel("伝票",
                 {
                     {"伝票番号", fixed(voucher, "DEN_NO", 10)},
                     {"日付", fixed(voucher, "NYURIXYOKU_DAY")},
                     {"発注者", fixed(voucher, "HAXTUTYU_SYAIN", 16)},
                     {"担当者", fixed(voucher, "SYAIN", 16)},
                 }),
            panel(order.kind.dates, dates())}),
        row({panel("利用者",
                 {
                     {"コード", fixed(voucher, "HON_CODE", 10)},
                     {"氏名", fixed(voucher, "NAME", 34)},
                     {"保険者", fixed(voucher, "HOKENNO", 16, Look::Plain, insurers)},
                     {"被保険者番号", fixed(voucher, "KAIGOHOKEN_NO", 14)},
                     {"電話", fixed(voucher, "TEL", 16)},
                     {"携帯", fixed(voucher, "KEITAITEL", 16)},
                     {"郵便番号", fixed(voucher, "YUBIN", 10)},
                     {"建物", fixed(voucher, "TATEMONO", 34)},
                     {"住所", fixed(voucher, "ADDRESS", 66), 2},
                 }),
            panel("配送・工事先",
                {
                    {"区分", fixed(voucher, "HAISOU_F", 16, Look::Plain, kinds)},
                    {"名前", fixed(voucher, "HAISOU_NAME", 36)},
                    {"電話", fixed(voucher, "HAISOU_TEL", 16)},
                    {"郵便番号", fixed(voucher, "HAISOU_YUBIN", 10)},
                    {"住所", fixed(voucher, "HAISOU_ADRESS", 70), 2},
                    {"建物", fixed(voucher, "HAISOU_TATEMONO", 70), 2},
                })}),
        grid,
        row({note(onlyShows ? "" : "※仕入先担当、入荷予定日を登録してください。（入力行をダブルクリック）"),
            nullptr, totals(lines)}),
        buttons(),
    }));
    resize(grid->windowSize(sizeHint()));
    if (lines.size()) grid->selectRow(qMax(0, order.openLine(true)));
    grid->setFocus();
  }
};
}  // namespace

SCREEN(Thaxtutixyufrm2) { return OrderEntry(owner, Typing::Yes).exec() == QDialog::Accepted; }
SCREEN(ThaxtutixyDENFRM) { return OrderEntry(owner, Typing::No).exec() == QDialog::Accepted; }
