// One line of an order: ordered or not, whom we spoke to at the supplier, when it arrives and where it goes.
#include "app/code_names.h"
#include "app/codes.h"
#include "app/days.h"
#include "app/dm_data.h"
#include "platform/forms/screen.h"
#include "platform/forms/soon.h"
#include "purchasing/doors.h"
#include "purchasing/order.h"
#include "vouchers/header_rules.h"

namespace {
class OrderLine : public Screen {
public:
  OrderLine(QWidget *owner, Typing typing)
      : Screen(owner, typing == Typing::Yes ? "発注メンテナンス" : "発注内容確認"), typing(typing) {
    line.start();
    takeOrderLine(line, 0);
    const Row asPlanned = line.row();  // perhaps to an address that was typed on the voucher
    const QDate neededOn = dmdata.dmKIKAN2_DAY1;
    if (arrivesLate(line.row(), neededOn)) {  // the delivery was brought forward since
      line.set("NYUKA_YO_DAY", Value());
      soon(this, [this] { message(lateArrival(line)); });
    }
    limitDay(line, plannedDay("NYUKA_YO_DAY").notAfter(neededOn, lateArrival(line) + "。" + deliveryFirst));
    line.rule("HAISOU_F", [this, asPlanned] {
      line.set("H_TOUSYA_KUBUN", kinds.text(line["HAISOU_F"]));
      if (line.integer("HAISOU_F") >= Shipping::ToShop)
        sendToShop(line);
      else if (asPlanned.integer("HAISOU_F") < Shipping::ToShop && asPlanned.has("H_ADRESS"))
        sendTo(asPlanned.text("H_NAME"), asPlanned.text("H_YUBIN"), asPlanned.text("H_ADRESS"),
            asPlanned.text("H_TATEMONO"));
      else
        sendToUser();
    });
    build();
  }

private:
  const Typing typing;
  const Choices kinds = deliveryKinds();
  Record line{"HAXTUTIXYU_T"};
  QPushButton *end = nullptr;

  void sendTo(const QString &name, const QString &postal, const QString &address, const QString &building) {
    line.set("H_NAME", name);
    line.set("H_YUBIN", postal);
    line.set("H_ADRESS", address);
    line.set("H_TATEMONO", building);
  }
  void sendToUser() { sendTo(dmdata.dmHON_NAME, dmdata.dmYUBIN, dmdata.dmADDRESS, dmdata.dmTATEMONO); }
  void sendToPayer() { sendTo(dmdata.dmSNAME, dmdata.dmSYUBIN, dmdata.dmSADDRESS, dmdata.dmSTATEMONO); }

  QPushButton *to(const QString &caption, Recipient::Code who) {
    return aside(caption, [=, this] {
      suitKind(line, who);
      if (who == Recipient::Shop) return sendToShop(line);
      if (who == Recipient::User) return sendToUser();
      sendToPayer();
    });
  }

  void decide(Ordering::Code decision) {
    line.set("H_F", decision);
    if (decision == Ordering::Ordered) return focus("HAXTUTISYUSAKI_TANTOU");
    line.set("HAXTUTISYUSAKI_TANTOU", Value());
    line.set("NYUKA_YO_DAY", Value());
    end->setFocus();
  }

  void finish() {
    const bool ordered = line.integer("H_F") == Ordering::Ordered;
    refuseAny({
        {!line.integer("H_F"), "発注確認が、されていません"},
        needs(line, "HAXTUTISYUSAKI_TANTOU", "仕入先担当名入力が、されていません", ordered),
        needs(line, "NYUKA_YO_DAY", "入荷予定日が入力されていません", ordered),
    });
    if (!ordered) decide(Ordering::NotOrdered);  // nothing typed since then stays
    dmdata.line = line.row();
    accept();
  }

  // Enter goes from the decision over the contact and the
  // arrival to the end; the address above is right as a rule.
  void build() {
    onlyShows = typing == Typing::No;
    QPushButton *order = nullptr;
    arrange(column({
        panel("商品詳細",
            {
                {"商品コード", fixed(line, "SYOU_CODE", 10)},
                {"TAISUコード", fixed(line, "TAISU_CODE", 20)},
                {"品名", fixed(line, "HINMEI", 40), 2},
                {"型式", fixed(line, "KATASIKI", 40), 2},
                {"数量", fixed(line, "M_SUURIXYOU", 6)},
                {"原価", fixed(line, "M_GENKA", 10, Look::Amount)},
                {"メーカー名", fixed(line, "MEKER", 24)},
                {"仕入額", fixed(line, "M_SIIRE", 10, Look::Amount)},
            }),
        panel("配送先",
            {
                {"配送区分",
                    row({choice(line, "HAISOU_F", kinds, 20), to("利用者", Recipient::User),
                        to("請求先", Recipient::Payer), to("店舗", Recipient::Shop)}),
                    2},
                {"配送先名", box(line, "H_NAME", 30)},
                {"配送先郵便", box(line, "H_YUBIN", 10)},
                {"配送先住所", box(line, "H_ADRESS", 50), 2},
                {"配送建物", box(line, "H_TATEMONO", 50), 2},
            }),
        panel("発注",
            {
                {"日付", fixed(line, "HAXTUTIYU_DAY")},
                {"仕入先", fixed(line, "SIIRESAKI_NAME", 30)},
                {"発注確認",
                    row({fixed(line, "H_F", 8, Look::Plain, decisions),
                        order = button("発注", [this] { decide(Ordering::Ordered); }),
                        button("発注なし", [this] { decide(Ordering::NotOrdered); }),
                        note("※発注なしは、在庫出荷を含みます。在庫の商品は、伝票の原価を0円にします")}),
                    2},
                {"仕入先担当名", box(line, "HAXTUTISYUSAKI_TANTOU", 24)},
                {"入荷予定日", box(line, "NYUKA_YO_DAY")},
            }),
        row({nullptr, end = onlyShows ? closeButton("終了") : button("終了", [this] { finish(); })}),
    }));
    for (auto *b : findChildren<QPushButton *>()) b->setVisible(b == end || !onlyShows);
    (onlyShows ? end : order)->setFocus();
  }
};
}  // namespace

SCREEN(THAXTUTIXYU_MENTEFRM) { return OrderLine(owner, Typing::Yes).exec() == QDialog::Accepted; }
SCREEN(THAXTUTIXYU_MENTEDENWAFRM) { return OrderLine(owner, Typing::No).exec() == QDialog::Accepted; }
