// The sales staff's menu for sales and renovations, up to their completion.
#include "app/masters/menu_tools.h"
#include "doors.h"
#include "menu_parts.h"
#include "renovation/doors.h"
#include "vouchers/voucher.h"

namespace {
constexpr auto isRenovation = "該当する伝票は、住宅改修伝票です。";
constexpr auto isSale = "該当する伝票は、用品販売です。";
constexpr auto completed = "該当する伝票は、すでに完了されています。";
constexpr auto cancelled = "伝票は取り消しされています。";

bool isAt(const Row &v, Stage::Code stage) { return v.integer("MITUMORI_F") == stage; }
bool isCompleted(const Row &v) { return v.integer("KANRIXYOU_F") == Progress::Completed; }
bool isDelivered(const Row &v) {
  return isAt(v, Stage::Ordered) && v.integer("NOUHIN_F") == DeliveryNote::Issued;
}

void changeSale(Screen &s, const Row &called) {
  const Row v = reopened(s, called);
  refuseAny({
      {isCompleted(v), completed},
      {isAt(v, Stage::Cancelled), cancelled},
      {isDelivered(v),
          "用品販売、住宅改修は、すでに納品されています。変更する場合は、経理部ＭＥＮＵで変更してください."},
  });
  const Command edit = isAt(v, Stage::Made) ? opens<Tyohin_henkou_frm> : opens<Tyohin_henkouZUM_frm>;
  thenOrderAndPrint(edit, opens<Tinsatufrm>)(s);
}

void deliverSale(Screen &s, const Row &called) {
  reopened(s, called);
  if (show<Tyohin_KANRIXYOU_FRM>(&s)) opens<Tinsatufrm>(s);
}

void changeWorks(Screen &s, const Row &called) {
  const Row v = reopened(s, called);
  refuseAny({
      {isAt(v, Stage::Cancelled), cancelled},
      {isDelivered(v),
          "住宅改修は、すでに工事完了されています。変更する場合は、経理部ＭＥＮＵで変更してください."},
  });
  const Command edit = isAt(v, Stage::Made) ? opens<TJIXYUKAI_henkou_frm> : opens<TJIXYUKAI_henkouZUM_frm>;
  thenOrderAndPrint(edit, opens<TJYUTAKU_INFRM>)(s);
}

void finishWorks(Screen &s, const Row &called) {
  const Row v = reopened(s, called);
  refuseAny({
      {isAt(v, Stage::Made), "伝票は、まだ発注されていません。\n" + howToOrder(v)},
      {isAt(v, Stage::Cancelled), cancelled},
      {isDelivered(v),
          "住宅改修は、すでに完了されています。変更する場合は、経理部ＭＥＮＵで変更してください."},
  });
  if (show<TJIXYUKAI_KANRIXYOU_frm>(&s)) opens<TJYUTAKU_INFRM>(s);
}

MenuLine titled(const QString &caption, MenuLine line) {
  line.caption = caption;
  return line;
}

MenuLine copying(Business::Code kind, const QString &button, const QString &ifOther, Command copy) {
  const auto open = [copy](Screen &s, const Row &) { copy(s); };
  const NumberBox source = voucherNumber();
  MenuLine line =
      voucherCall(source, button, onlyOf(kind, ifOther, open, "該当する伝票は、レンタル伝票です。"));
  line.buttons[0].open = [source, call = line.buttons[0].open](Screen &s) {
    QScopeGuard refused([&] { source.typed->set("NUMBER", {}); });
    call(s);
    refused.dismiss();
  };
  return line;
}

MenuPage salesPage() {
  const NumberBox toChange = voucherNumber();
  const Command copy = thenOrderAndPrint(opens<Tyohin_COPY_FRM>, opens<Tinsatufrm>);
  const MenuGroup writing{"用品販売伝票作成",
      {
          {"新規伝票作成", thenOrderAndPrint(opens<Tyohin_sinki_frm>, opens<Tinsatufrm>)},
          titled("COPY新規作成", copying(Business::Sale, "COPY伝票作成", isRenovation, copy)),
          titled("変更する伝票",
              voucherCall(toChange, "伝票変更", onlyOf(Business::Sale, isRenovation, changeSale))),
      },
      "※納品完了処理までの伝票内容変更です。納品完了後の伝票訂正は、\n"
      "事務メニューの用品・住改事務で、伝票を削除してから、新しい伝票を作成してください。"};
  const MenuGroup completing{"納品完了処理",
      {
          voucherCall(voucherNumber("伝票番号が、入力されていません"), "伝票呼出",
              onlyOf(Business::Sale, isRenovation, deliverSale)),
          {"未完了一覧", opens<Tyouhin_MIKANRIXYOU_FRM>},
      },
      "※納品完了の時点で売上が、発生します。"};
  const QString other = "該当する用品販売伝票では、ありません。";
  const MenuGroup finding{
      "伝票検索", searchLines({Business::Sale, "伝票検索", other, other, "期間選択（入力日）", "期間検索",
                      Clock::today().addMonths(-1), "担当", signedInStaffChoice("担当者を入力してください。"),
                      {toChange}})};
  return {.tab = "用品・伝票作成", .columns = {{writing, completing, finding}}};
}

MenuPage worksPage() {
  const NumberBox toChange = voucherNumber(), toFinish = voucherNumber();
  const Command copy = thenOrderAndPrint(opens<TJIXYUTAKU_COPYFRM>, opens<TJYUTAKU_INFRM>);
  const MenuGroup writing{"住宅改修伝票作成",
      {
          {"住宅伝票新規", thenOrderAndPrint(opens<TJYUTAKU_SINKIFRM>, opens<TJYUTAKU_INFRM>)},
          titled("COPY新規伝票作成",
              copying(Business::Renovation, "コピー伝票作成", "該当する伝票は、用品販売伝票です。", copy)),
          titled("変更する伝票",
              voucherCall(toChange, "伝票変更", onlyOf(Business::Renovation, isSale, changeWorks))),
      },
      "※工事完了処理までの伝票内容変更です。完了後の伝票訂正は、\n"
      "事務メニューの用品・住改事務で、変更してください。"};
  const Wanted unfinished{"DEN_MIKANRYOU where KENMEI_F = :KIND and MITUMORI_F = :ORDERED",
      {{"KIND", Business::Renovation}, {"ORDERED", Stage::Ordered}}};
  const MenuGroup completing{"工事完了処理",
      {
          voucherCall(toFinish, "工事完了処理", onlyOf(Business::Renovation, isSale, finishWorks)),
          {"未完了工事一覧", ifAny({}, unfinished, "発注済で未完了の工事一覧は、ありません",
                                 filling({toFinish}, opens<TJIXYUTAKU_MIKANRIXYOU_FRM>))},
      },
      "※工事完了の時点で売上が、発生します。"};
  const QString other = "該当する住宅改修伝票では、ありません。";
  const MenuGroup finding{
      "伝票検索", searchLines({Business::Renovation, "伝票検索", other, other, "期間選択（入力日）",
                      "期間指定検索", Clock::today().addMonths(-1), "担当者検索",
                      signedInStaffChoice("担当者を選択してください。"), {toChange, toFinish}})};
  return {.tab = "住宅改修伝票作成", .columns = {{writing, completing, finding}}};
}
}  // namespace

SCREEN(Thanmainfrm) {
  const Menu sales{
      .title = "用品販売・住宅改修（営業用）",
      .heading = menuHeading(),
      .corner = {{"メール送信", writeMail}},
      .pages = {salesPage(), worksPage()},
  };
  return menu(owner, sales);
}
