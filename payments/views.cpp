// One payment, only to be read; and the kinds of payment to pick from.
#include "app/codes.h"
#include "app/dm_data.h"
#include "app/open_record.h"
#include "doors.h"
#include "payment_form.h"
#include "platform/forms/families.h"

using namespace Payments;

SCREEN(Tnyukindenwafrm) {
  Payment p(stored(dmdata.dmNYUDEN_NO));
  Form f(owner, "入　金　検　索", p, Form::Reading);
  return f.ask({{f.head({f.shown("伝票番号", "DEN_NO", 10), {"件名", f.note(businessName(p.row()))}}),
                    f.parties(), salePaymentPanel(f)},
      {f.voucher(), f.card(), f.mail(MailSubject::SalePayment)}, f.closeButton()});
}

SCREEN(TRENNYUFRM1) {
  Payment p(stored(dmdata.dmNYUDEN_NO));
  Form f(owner, "レンタル利用者入金確認", p, Form::Reading);
  return f.ask({{f.head(), f.parties(),
                    f.panel("入金内容",
                        QList{f.day(), f.shown("入金種類", "NYUKINSYURUI", 10), f.collector(), f.receipt(),
                            f.account()}
                            << f.amounts() << QList{f.staff(), f.reason(), f.memo()},
                        4)},
      {f.card(), f.pastOfUser(), f.mail(MailSubject::RentalPayment)}, f.closeButton()});
}

SCREEN(TRENNYUKOKUHODENWA) {
  Payment p(stored(dmdata.dmNYUDEN_NO));
  Form f(owner, "国保・公費入金確認", p, Form::Reading);
  return f.ask({{f.head({f.servedMonth()}), f.federationParties(),
                    f.panel("入金内容",
                        {f.day(), f.shown("入金種類", "NYUKINSYURUI", 11), f.staff(), f.account(),
                            f.figure("国保入金", "KOKUHO_NYUKIN"), f.figure("公費入金", "KOUHI_NYUKIN"),
                            f.figure("入金合計", "M_NYUKINGOUKEI"), f.memo()},
                        3)},
      {f.card(), f.pastOfUser(), f.record("当月実績"), f.mail(MailSubject::FederationPayment)},
      f.closeButton("終了")});
}

SCREEN(TKOKUHONYUKINSYOUSAI) {
  const qint64 user = dmdata.dmHON_CODE;
  const Month served(dmdata.dmNEN, dmdata.dmTUKI);
  const Parameters given{{"USER", user}, {"NEN", served.year}, {"TUKI", served.month},
      {"FEDERATION", Payer::Federation}, {"REDUCTION", PaymentKind::Reduction}};
  QString whose = served.text() + "実績";
  for (const Row &card :
      connection->rows("select HIHOKENNNO, NAME from HON_MASTER where HON_CODE = :USER", given))
    whose +=
        QString("　コード %1　被保険者番号 %2　%3").arg(user).arg(card.text("HIHOKENNNO"), card.text("NAME"));
  const auto amount = [](const char *caption, const char *column) {
    return Field{caption, column, 10, Look::Amount};
  };
  return list(owner,
      {.title = "国保・公費入金詳細",
          .period = whose,
          .rows =
              R"(select N.*, iif(AKAKURO_F = :REDUCTION, 0, M_NYUKINGOUKEI) RECEIVED from "NYUKIN-MASTER" N
                 where HON_CODE = :USER and NEN + 0 = :NEN and TUKI = :TUKI and KOKUHO_F = :FEDERATION
                 order by NYUKIN_DAY2, NYUDEN_NO)",
          .with = given,
          .columns = {{"入金番号", "NYUDEN_NO", 8}, {"入金日", "NYUKIN_DAY2", 10}, {"支払先", "SNAME", 22},
              amount("国保入金額", "KOKUHO_NYUKIN"), amount("公費入金", "KOUHI_NYUKIN"),
              amount("国保値引額", "KOKU_NEBIKI"), amount("公費値引額", "KOU_NEBIKI"),
              {"入金合計", "RECEIVED", 10, Look::Total}, amount("国保残額", "KOKUHO_ZAN"),
              amount("公費残額", "KOUHI_ZAN"), amount("請求残額", "GM_SEIKXYUZAN")},
          .open = [](Listing &l, const Row &p) { openRecord(&l, paymentLink(p)); },
          .buttons = {{"実績確認", [=](Listing &l) { openRecord(&l, serviceRecordLink(user, served)); }}},
          .closeCaption = "終了"});
}

static bool pickKind(QWidget *owner, const QString &title, const QString &condition) {
  return pick(owner, {.title = title,
                         .rows = "select * from NYUKIN_T where " + condition + " order by KNYUKIN_F",
                         .with = {{"CARD", Credit::ByCard}},
                         .columns = {{"入金種類", "NYUKINSYURUI", 28}},
                         .chosen = [](const Row &kind) {
                           dmdata.dmNYUKINSYURUI_F = kind.integer("KNYUKIN_F");
                           dmdata.dmNYUKINSYURUI = kind.text("NYUKINSYURUI");
                           dmdata.dmCRE_F = kind.integer("CRE_F");
                         }});
}

SCREEN(Tnyukintfrm) { return pickKind(owner, "入金種類選択", "true"); }
SCREEN(Tnyukintfrmc) { return pickKind(owner, "クレジット種類選択", "CRE_F = :CARD"); }
