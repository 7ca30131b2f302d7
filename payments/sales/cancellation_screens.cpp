// A payment for a sale or a renovation is taken back: deleted, or by a red row once its day is closed.
#include "app/dm_data.h"
#include "app/numbers.h"
#include "payments/doors.h"
#include "payments/payment_form.h"
#include "sale_payment.h"

using namespace Payments;

namespace {
enum Way { Deleting, ByRed };

bool takeBack(QWidget *owner, const QString &title, const QString &arming, Way way) {
  const Row payment = stored(dmdata.dmNYUDEN_NO);
  requireCancellable(payment);
  const qint64 red = way == ByRed ? drawn(newNumber) : 0;
  Payment p(payment);
  Record state({Column{"ARMED"}});
  Form f(owner, title, p, Form::Reading);
  const auto close = [&] {
    if (!state.has("ARMED")) throw Refused(arming + "ボタンをクリックしてください。");
    Rows setOff;
    f.save([&](Transaction &t) { setOff = cancelSalePayment(t, payment, red); },
        [&] {
          for (const Row &half : setOff)
            f.message(QString("相殺の取り消しのため、伝票番号%1の相殺%2円も取り消しました。")
                          .arg(half.integer("DEN_NO"))
                          .arg(display(half["M_SYUKINNSOUSAI"], Look::Amount)));
        });
  };
  return f.ask(
      {{f.head({f.shown("伝票番号", "DEN_NO", 10), {"件名", f.note(businessName(payment))}}, "入金伝票番号"),
           f.parties(), salePaymentPanel(f)},
          {f.voucher(), f.card("利用者情報"), deleting(f.button(arming, [&] { state.set("ARMED", "取消"); })),
              f.fixed(state, "ARMED", 6)},
          saving(f.button("閉じる", close))});
}
}  // namespace

SCREEN(Tnyukindensakufrm) { return takeBack(owner, "入金伝票取消", "削除確認", Deleting); }
SCREEN(TnyukindensakUAKAFRM) { return takeBack(owner, "入金伝票取消（赤伝）", "取消確認", ByRed); }
SCREEN(TnyukindensakuKUREURIfrm) { return takeBack(owner, "クレジット売掛取消", "削除確認", Deleting); }
SCREEN(TKLnyukindensakufrm) { return takeBack(owner, "クレジット入金伝票取消", "取消確認", Deleting); }
SCREEN(TKLnyukindensakuAKAFRM) {
  return takeBack(owner, "クレジット入金伝票取消（赤伝）", "取消確認", ByRed);
}
