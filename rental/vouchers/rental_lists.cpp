#include "rental_lists.h"

#include "app/dm_data.h"
#include "app/masters/chosen.h"
#include "app/open_record.h"
#include "claims/codes.h"
#include "customers/user.h"
#include "doors.h"
#include "platform/forms/menu.h"
#include "purchasing/doors.h"
#include "rental/delivery/doors.h"
#include "rental/lines/changing.h"
#include "vouchers/codes.h"
#include "vouchers/lent_lists.h"
#include "vouchers/menu_calls.h"
#include "vouchers/voucher.h"

static const Parameters codes{{"RENTAL", Business::Rental}, {"DEMO", Stage::DemoOrdered},
    {"MADE", Stage::Made}, {"ORDERED", Stage::Ordered}, {"COMPLETED", Progress::Completed},
    {"BY_DAY", Proration::ByDay}};

static const QString totalColumns =
    "TANI_GOUKEI, GM_URIAGEGOUKEI, GM_SOURIEKIGAKU, KOKUHO_GOUKEI, KOUHI_GOUKEI, RIYOU_GOUKEI";

// The vouchers that were entered in the period

static Value stageOf(const Row &voucher) {
  if (voucher.integer("KANRIXYOU_F") == Progress::Completed) return "納品完了";
  return voucher.integer("MITUMORI_F") == Stage::Ordered ? "受注確定" : "作成中";
}

static List entered(
    const QString &title, const QString &which, const QList<Field> &where, const Field &last) {
  List l = enteredVouchers(
      title, "MITUMORI_F > :DEMO and " + which, codes + Parameters{{"STAFF", dmdata.dmSYAINCODE}}, stageOf);
  const QList<Field> whose{{"コード", "HON_CODE", 7}, {"被保険者番号", "KAIGOHOKEN_NO", 13},
      {"積算段階I", "DANKAI", 10}, {"納品日", "KANRIXYOU_DAY", 11}, {"利用者名", "NAME", 14},
      {"振仮名", "FURIGANA", 16}};
  l.columns << whose << where << lentAmounts() << last;
  return l;
}

SCREEN(Trentaruitiranfrm) {
  List all =
      entered("レンタル伝票一覧", "KANRIXYOU_F <> :COMPLETED", {{"住所", "ADDRESS", 26}}, {"担当", "SYAIN"});
  all.searches << searchesByStaff();
  return list(owner, all);
}

SCREEN(Trentaruitiran_TAN_FRM) {
  List own = entered("レンタル伝票一覧", "SYAINCODE = :STAFF", {}, {"事業者", "SYSSETU_NME", 26});
  own.period += "　　担当　" + dmdata.dmSYAIN;
  return list(owner, own);
}

// Not yet delivered, or not even ordered. Whom to call about it the user's card says.

void changeUndelivered(Screen &s, const Row &voucher) {
  if (voucher.integer("DK_F") == DemoSwitch::Switched) {  // its order entry was left unfinished, and without
    if (show<Thaxtutixyufrm2>(&s)) opens<Tinsaturenfrm>(s);  // it no completion follows
    return;
  }
  thenOrderAndPrint(isOrdered(voucher) ? opens<Trenhenfrm2> : opens<Trenhenf>, opens<Tinsaturenfrm>)(s);
}

static void goOn(Listing &s, const Row &voucher) {
  dmdata.dmDEN_NO = voucher.integer("DEN_NO");
  if (!isOrdered(voucher)) return changeUndelivered(s, voucher);
  if (s.show<TRENTARU_KANRIXYOU_FRM>(&s)) s.show<Tinsaturenfrm>(&s);
}

List undeliveredRentals(qint64 staff) {
  return {
      .title = "レンタル未完了一覧",
      .rows = R"(
          select V.DEN_NO, V.MITUMORI_F, V.DK_F, V.KANRIXYOU_DAY, V.HON_CODE, H.HIHOKENNNO, H.NAME, H.FURIGANA,
            H.ADDRESS, V.SYAIN, V.SYAINCODE, H.SISETU_NAME, H.KEA_NAME, V.NYURIXYOKU_DAY
          from DEN_MIKANRYOU V join HON_MASTER H on H.HON_CODE = V.HON_CODE
          where V.KENMEI_F = :RENTAL and V.MITUMORI_F in (:MADE, :ORDERED))" +
              QString(staff ? " and V.SYAINCODE = :STAFF" : "") + " order by V.KANRIXYOU_DAY, V.SYAINCODE",
      .with = codes + Parameters{{"STAFF", staff}},
      .columns = {{"伝票番号", "DEN_NO", 9}, orderState, {"完了予定日", "KANRIXYOU_DAY", 11},
          {"コード", "HON_CODE", 7}, {"被保険者番号", "HIHOKENNNO", 13}, {"利用者名", "NAME", 14},
          {"振り仮名", "FURIGANA", 16}, {"住所", "ADDRESS", 28}, {"担当", "SYAIN"},
          {"事業所", "SISETU_NAME", 24}, {"ケアマネ名", "KEA_NAME"}, {"入力日", "NYURIXYOKU_DAY", 11}},
      .tone = toneOfOrder,
      .open = goOn,
  };
}

SCREEN(TRENTARU_MIKANRIXYOU_FRM) {
  dmdata.dmDEN_NO = 0;
  List all = undeliveredRentals();
  all.searches = {searchByStaff()};
  all.allCaption = "全体表示";
  return list(owner, all);
}

// Running in this month

SCREEN(TGENZAIRENTARUSYOUHIN_FRM) {
  const Parameters given = daysOf(Month::current()) + Parameters{{"PRODUCT", dmdata.dmSYOHIN_CODE}};
  QString product = QString("商コード　%1").arg(dmdata.dmSYOHIN_CODE);
  for (const Row &p : connection->rows("select SERVICE_NAME from SYOHIN_T where SYOCODE = :PRODUCT", given))
    product += "　　サービス名　" + p.text("SERVICE_NAME");
  List renters{
      .title = "商品指定現在レンタル一覧",
      .period = product,
      .rows = R"(
          select R.HON_CODE, H.NAME, R.HINMEI, R.KATASIKI, R.M_TANKA, R.M_GENKA, R.M_SURIXYOU, R.M_KINGAKU,
            R.M_SIIREGAKU, R.ZEIKUBUN, R.SIIRESAKI_NAME, R.SYAIN
          from RENTARU_TYU R left join HON_MASTER H on H.HON_CODE = R.HON_CODE
          where R.SYOHIN_CODE = :PRODUCT and R.HAJIME <= :LAST and R.ZEN_OWARI >= :FIRST
          order by R.HON_CODE + 0)",
      .with = given,
      .columns = {{"コード", "HON_CODE", 7}, {"氏名", "NAME", 14}, {"品名", "HINMEI", 26},
          {"型式", "KATASIKI"}, {"単価", "M_TANKA", 8, Look::Amount}, {"原価", "M_GENKA", 8, Look::Amount},
          {"数量", "M_SURIXYOU", 5, Look::Amount}, {"金額", "M_KINGAKU", 8, Look::Amount},
          {"仕入額", "M_SIIREGAKU", 8, Look::Amount}, {"税区分", "ZEIKUBUN", 7},
          {"仕入先", "SIIRESAKI_NAME", 22}, {"担当", "SYAIN"}},
      .note =
          "※内容を変更する場合は、ダブルクリックしてください。\n"
          "※変更結果を反映する場合は、一度画面を閉じて再度開いてください。",
      .keeps = true,
  };
  if (dmdata.dmTAN_H_F == RunningList::ToChange) renters.open = changeRentalsOfRow;
  return list(owner, renters);
}

List rentalsByDay() {
  return {
      .title = "レンタル日割中一覧",
      .rows = R"(
          select iif(R.HIWARI_DAY < :FIRST, '日割確認', null) BIKOU, R.HIWARI_DAY, R.HON_CODE,
            I.HOKENSYA_NAME, H.HIHOKENNNO, H.NAME, H.SYAIN, H.SISETU_NAME, H.KEA_NAME
          from (select distinct HON_CODE, HIWARI_DAY from RENTARU_TYU
                where HIWARI_F = :BY_DAY and HAJIME <= :LAST and OWARI >= :FIRST) R
          left join HON_MASTER H on H.HON_CODE = R.HON_CODE left join HOKEN_T I on I.HOKENNO = H.HOKENNO
          order by R.HON_CODE, R.HIWARI_DAY)",
      .with = codes + daysOf(Month::current()),
      .columns = {{"備考", "BIKOU", 9}, {"日割開始日", "HIWARI_DAY", 11}, {"コード", "HON_CODE", 7},
          {"保険者", "HOKENSYA_NAME"}, {"被保険者番号", "HIHOKENNNO", 13}, {"氏名", "NAME", 14},
          {"担当", "SYAIN"}, {"事業者名", "SISETU_NAME", 30}, {"ケアマネ", "KEA_NAME"}},
      .tone = [](const Row &r) { return r.has("BIKOU") ? Tone::Notice : Tone::Plain; },
      .open = changeRentalsOfRow,
      .keeps = true,
  };
}

SCREEN(THIWARI_KAKUNIN_FRM) { return list(owner, rentalsByDay()); }

// What was delivered to one user

static void viewContract(Listing &s, const Row &voucher) {
  dmdata.dmDEN_NO = voucher.integer("DEN_NO");
  if (s.show<TKEIYAKUDENWA>(&s)) s.show<TKEIYAKU_INFRM>(&s);
}

List contractsOf(qint64 HON_CODE) {
  const QList<Field> when{
      {"伝票番号", "DEN_NO", 9}, {"納品完了日", "KANRIXYOU_DAY", 11}, {"伝票入力日", "NYURIXYOKU_DAY", 11}};
  return {
      .title = "契約書選択",
      .rows = "select DEN_NO, KANRIXYOU_DAY, NYURIXYOKU_DAY, SYAIN, KEAMANENAME, " + totalColumns +
              " from DEN_KANRYOU where HON_CODE = :USER and KENMEI_F = :RENTAL and MITUMORI_F = :ORDERED"
              " order by DEN_NO",
      .with = codes + Parameters{{"USER", HON_CODE}},
      .columns = when + lentAmounts() + QList<Field>{{"担当", "SYAIN"}, {"ケアマネ名", "KEAMANENAME"}},
      .open = viewContract,
      .note = "※契約書を確認・再印刷する場合は、ダブルクリックしてください。",
      .nothing = "選択した利用者の契約書は、ありません",
      .keeps = true,
  };
}

SCREEN(TKEIYAKU_KAKUNINFRM) {
  List contracts = contractsOf(dmdata.dmHON_CODE);
  if (!countOf(contracts)) throw Refused(contracts.nothing);
  const Row user = userCard(dmdata.dmHON_CODE);
  contracts.period = "コード　" + display(user["HON_CODE"]) + "　　被保険者番号　" + user.text("HIHOKENNNO") +
                     "　　氏名　" + user.text("NAME");
  return list(owner, contracts);
}
