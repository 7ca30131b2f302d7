// Rental payments are called up by their number and corrected:
// a user's or the federation's, in place or by red and black.
#include "app/dm_data.h"
#include "claims/monthly/doors.h"
#include "payment_correction.h"
#include "payments/doors.h"
#include "payments/payment_form.h"
#include "payments/users/user_payment.h"

using namespace Payments;

namespace {
class CorrectionForm : public Form {
public:
  CorrectionForm(QWidget *owner, const QString &title, PaymentCorrection &c)
      : Form(owner, title, c.edited), c(c) {
    guardDay(c.dayClosed());
  }

  bool ofUser() {
    QWidget *codes =
        row({fixed(p, "HON_CODE", 7), captioned("被保険者番号", box(p, "HIHOKENNNO", 12)), nullptr});
    QWidget *who = row(
        {party("利用者", {{"コード", codes}}, ""), party("請求先", {shown("コード", "SHON_CODE", 7)}, "S")});
    QList boxes{day(), rentalKind(), collector(), receipt(), account()};
    boxes << amounts();
    boxes << QList{c.byRedAndBlack ? staff() : shown("入金者", "NYUKIN_SYAIN", 16), reason(), memo()};
    QWidget *what = panel("入金内容", boxes, 4);
    return finish({head(), who, what}, {mail(MailSubject::RentalPayment)}, "閉じる");
  }

  bool ofFederation() {
    QWidget *what = panel("入金内容",
        {day(), amount("国保入金", "KOKUHO_NYUKIN"), amount("公費入金", "KOUHI_NYUKIN"),
            figure("合計", "M_NYUKINGOUKEI"), account(), memo(), shown("入金者", "NYUKIN_SYAIN", 16)},
        4);
    QList<QWidget *> asides{mail(MailSubject::FederationPayment)};
    if (!c.byRedAndBlack)
      asides = QList<QWidget *>{pastOfUser("過去入金状況"), card("利用者情報"),
                   aside("該当月実績", [this] { lines(); })} +
               asides;
    return finish(
        {head({servedMonth()}), federationParties(), what}, asides, c.byRedAndBlack ? "閉じる" : "終了");
  }

private:
  PaymentCorrection &c;
  Record state{{Column{"CANCELLED"}}};

  void lines() {
    dmdata.dmHON_CODE = p.integer("HON_CODE");
    dmdata.dmM_NEN = p.integer("M_NEN");
    dmdata.dmM_TUKI = p.integer("M_TUKI");
    show<Tservicefrm_k33>(this);
  }

  // Whatever were typed after a cancellation would be lost.
  bool finish(const QList<QWidget *> &areas, QList<QWidget *> asides, const QString &caption) {
    const auto cancel = [=, this] {
      c.cancel();
      state.set("CANCELLED", "取消");
      for (QWidget *area : areas) area->setEnabled(false);
    };
    const auto close = [this] { save([this](Transaction &t) { c.write(t); }); };
    asides << deleting(aside("入金取消", cancel)) << fixed(state, "CANCELLED", 6);
    return ask({areas, asides, button(caption, close)});
  }
};

bool correct(QWidget *owner, const QString &title) {
  PaymentCorrection c(dmdata.dmNYUDEN_NO);
  CorrectionForm f(owner, title, c);
  return c.ofFederation() ? f.ofFederation() : f.ofUser();
}

bool callUp(QWidget *owner, const QString &title, Payer::Code payer) {
  Record called({{"NUMBER", Kind::Integer}, {"NYUDEN_NO", Kind::Integer}, {"HON_CODE", Kind::Integer},
      {"NAME"}, {"HIHOKENNNO"}});
  Screen s(owner, title);
  const bool federation = payer == Payer::Federation;
  const auto correctIt = [&] {
    if (!called.has("NYUDEN_NO") || called["NYUDEN_NO"] != called["NUMBER"])
      throw Refused("先に入金番号を入力し、呼出ボタンをクリックしてください。", "NUMBER");
    const Row p = correctable(dmdata.dmNYUDEN_NO = called.integer("NYUDEN_NO"), federation);
    if (!federation && p.integer("KOKUHO_F") == Payer::Federation)
      throw Refused("この入金番号は、国保の入金分です。こちらで、変更は、できません。", "NUMBER");
    const bool closed = Cycle::read().isClosed(p.day("NYUKIN_DAY2"));
    if (closed && federation)
      show<TKOKUNYUKINAKAKURO_FRM>(&s);
    else if (closed)
      show<TRENNYUFRMAK>(&s);
    else if (federation)
      show<TRENNYUKOKUHO2>(&s);
    else
      show<TRENNYUFRMH>(&s);
    s.accept();
  };
  QLineEdit *number = s.box(called, "NUMBER", 10);
  QPushButton *second = nullptr;
  const auto call = [&] {
    const qint64 typed = called.integer("NUMBER");
    for (const char *column : {"NUMBER", "NYUDEN_NO", "HON_CODE", "NAME", "HIHOKENNNO"})
      called.set(column, {});
    number->setFocus();
    if (!typed) throw Refused("入金番号が、入力されていません。");
    called.copy(correctable(typed, federation),
        {{"NYUDEN_NO", "NUMBER"}, {"NYUDEN_NO", "NYUDEN_NO"}, {"HON_CODE", "HON_CODE"}, {"NAME", "NAME"},
            {"HIHOKENNNO", "HIHOKENNNO"}});
    second->setFocus();
  };
  s.onEnter(number, call);
  QPushButton *first = s.button("①入金伝票呼出", call);
  second = s.button("②入金訂正", correctIt);
  QList<QWidget *> foot{nullptr, second, s.closeButton()};
  if (federation)  // there a payment that was cancelled is entered again
    foot.prepend(s.aside("過去請求分入金処理", [&s] { s.show<TKOKUHo_NYUKIN3>(&s); }));
  s.arrange(s.column(
      {s.panel("入金訂正",
           {{"入金番号", s.row({number, first, nullptr})}, {"コード", s.fixed(called, "HON_CODE", 10)},
               {"氏名", s.fixed(called, "NAME", 30)}, {"被保険者番号", s.fixed(called, "HIHOKENNNO", 12)}},
           1),
          s.note("※変更する入金番号を検索して、入金訂正をおこなってください。"), s.row(foot)}));
  return s.exec() == QDialog::Accepted;
}
}  // namespace

SCREEN(TNYUKIN_HENKOUFRM) { return callUp(owner, "利用者入金伝票削除・変更", Payer::User); }
SCREEN(TRENNYUFRMH) { return correct(owner, "レンタル利用者入金訂正"); }
SCREEN(TRENNYUFRMAK) { return correct(owner, "レンタル利用者入金訂正(赤黒）"); }

SCREEN(TNYUKIN_HENKOUFRM2) { return callUp(owner, "国保・公費入金変更", Payer::Federation); }
SCREEN(TRENNYUKOKUHO2) { return correct(owner, "国保・公費入金変更"); }
SCREEN(TKOKUNYUKINAKAKURO_FRM) { return correct(owner, "国保・公費レンタル入金訂正(赤黒伝）"); }
