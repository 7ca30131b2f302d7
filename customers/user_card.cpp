// The user's card: what the firm knows of a user, and the way to everything that was done for him.
#include "activity/codes.h"
#include "activity/doors.h"
#include "analytics/doors.h"
#include "app/code_names.h"
#include "app/codes.h"
#include "app/days.h"
#include "app/dm_data.h"
#include "app/masters/chosen.h"
#include "app/open_record.h"
#include "app/postal.h"
#include "claims/monthly/doors.h"
#include "codes.h"
#include "customer.h"
#include "doors.h"
#include "handover.h"
#include "payments/doors.h"
#include "platform/database/month.h"
#include "rental/delivery/doors.h"
#include "rental/lines/doors.h"
#include "rental/vouchers/doors.h"
#include "user.h"
#include "user_fields.h"
#include "user_sheet.h"
#include "vouchers/codes.h"

namespace {
class UserCard : public Screen {
public:
  UserCard(QWidget *owner, qint64 code);

private:
  const qint64 code;
  Record user{"HON_MASTER"};
  Plans plans;
  RowSet selections, monitorings;
  Record searched{
      {{"NEN", Kind::Integer}, {"TUKI", Kind::Integer}, {"M_NEN", Kind::Integer}, {"M_TUKI", Kind::Integer}}};

  QWidget *head();
  QWidget *paymentPage();
  QWidget *rentalPage();
  QWidget *moneyPage();
  QWidget *reportsPage();

  qint64 find(
      const QString &sql, const Parameters & = {});  // of the user, who is then in focus; 0 for nothing

  void close();
  void remove();
  void printAddress();
  void addMonitoring();
  void changeRental();
  void openInspections();
  void openContracts();
  void searchServiceMonth();
  void searchClaimMonth();
};

UserCard::UserCard(QWidget *owner, qint64 code)
    : Screen(owner, "利用者カード"), code(code), plans(Customer::User, code) {
  nameCodes(user);
  user.load("select * from HON_MASTER where HON_CODE = :CODE", {{"CODE", code}});
  if (!user.size()) throw Refused("該当する利用者は存在しません");
  user.set("NYURIXYOKU_DAY", Clock::today());
  limitNumbers(user);
  limitDay(user, plannedDay("TENKEN_YOTEIDAY"));
  QWidget *person = personPage(*this, user, false), *condition = conditionPage(*this, user);
  for (const QString birth : {"BIRTHDAY", "KAIJIXYO_BIRTH"})
    if (user[birth].index()) user.set(birth, user[birth]);  // a year older by now, perhaps
  followCareLevel(
      user, [this](const QString &what) { message(what); },
      [this](const QString &question) { return confirm("計画単位の変更", question); });
  user.rule("NINTEI_F", [this] {
    if (user.integer("YOBOU_F") == ServiceKind::Prevention)
      message("レンタルを利用している場合は、介護予防福祉用具貸与になります。レンタル内容を確認してください");
  });
  arrange(column(
      {head(), userTabs(*this, user,
                   {
                       {"本人基本情報", person},
                       {"身体状況詳細", condition},
                       {"支払・請求情報", paymentPage()},
                       {"レンタル状況", rentalPage()},
                       {"売上・入金・確認", moneyPage()},
                       {"訪問・見込・予定", plans.page(*this, user, [this] { return userAsCustomer(user); })},
                       {"選定報告・モニタリング", reportsPage()},
                   })}));
}

QWidget *UserCard::head() {
  return userHead(*this, user, [this] { close(); },
      {
          button("印刷", [this] { printUserSheet(*this, user); }),
          button("宛名印刷", [this] { printAddress(); }),
          button("モニタリング作成", [this] { addMonitoring(); }),
          button("登録削除", [this] { remove(); }),
      });
}

QWidget *UserCard::paymentPage() {
  QWidget *conditions = panel("レンタル介護保険適用条件",
      {
          {"", note("（条件の変更は、レンタル伝票で、変更してください）"), 3},
          {"費用区分", fixed(user, "cost class", 14)},
          {"負担率", fixed(user, "HOKEN_RITU", 4)},
          {"計画単位", fixed(user, "GENDO_TANI", 9, Look::Amount)},
          {"保険者", fixed(user, "insurer", 20)},
          {"被保険者番号", fixed(user, "HIHOKENNNO", 12)},
          {"生活保護利用", fixed(user, "public assistance", 14)},
          {"受給者番号", fixed(user, "JIXYUKIXYUUSYA_NO", 10)},
          {"負担者番号", fixed(user, "FUTANSYA_NO", 10)},
          {"負担率1",
              row({fixed(user, "KOUHI_RITU1", 4), note("負担率2"), fixed(user, "KOUHI_RITU2", 4), nullptr})},
      },
      3);
  // Who rents nothing may still owe, and has no other place for it.
  const bool isHere = !rentsNow(code);
  const QString where = isHere ? "（※レンタル中の商品がないため、ここで変更できます）"
                               : "（※支払方法の変更、集金日の変更は、レンタル伝票で変更してください）";
  QWidget *way =
      isHere ? static_cast<QWidget *>(choice(user, "SIHARA_F", paymentWays())) : fixed(user, "payment", 14);
  QWidget *day =
      isHere ? static_cast<QWidget *>(choice(user, "SYUKIN", paydays(), 8)) : fixed(user, "SYUKIN", 8);
  QWidget *payment = panel(
      "レンタル利用者負担分支払方法", {{"", note(where), 2}, {"支払い方法", way}, {"集金日（翌月）", day}});
  return column(
      {billingFields(*this, user, false), conditions, payment, accountFields(*this, user), nullptr});
}

QWidget *UserCard::rentalPage() {
  QWidget *state = panel("レンタル状況",
      {
          {"区分",
              row({fixed(user, "YOBOU", 24), button("レンタル内容変更", [this] { changeRental(); }),
                  nullptr}),
              2},
          {"初回開始日", fixed(user, "RENTARU_KAISI_DAY")},
          {"レンタル終了日", fixed(user, "RENTARU_END_DAY")},
          {"レンタル休止日", fixed(user, "RENTARU_KIYUSI_DAY")},
          {"レンタル終了理由", fixed(user, "SYURIYORIYU", 30)},
          {"再開日", fixed(user, "RENTARU_SAIKAI_DAY")},
          {"休止理由", fixed(user, "KIXYUSI_RIYU", 30)},
          {"次回点検予定日",
              row({box(user, "TENKEN_YOTEIDAY"),
                  button("レンタル点検履歴（点検）", [this] { openInspections(); }), nullptr}),
              2},
      });
  QWidget *past = panel("過去レンタル検索",
      {
          {"実績月", row({month(searched, "NEN", "TUKI"),
                         button("実績月検索", [this] { searchServiceMonth(); }), nullptr})},
          {"請求月", row({month(searched, "M_NEN", "M_TUKI"),
                         button("請求月検索", [this] { searchClaimMonth(); }), nullptr})},
      },
      1);
  QWidget *contracts =
      panel("レンタル契約履歴", {{"", button("契約内容確認", [this] { openContracts(); })}}, 1);
  return column({state, past, contracts, nullptr});
}

QWidget *UserCard::moneyPage() {
  const auto history = [this](const QString &caption, const QStringList &tables, const QString &none,
                           bool (*open)(QWidget *)) {
    return button(caption, [=, this] {
      const auto has = [this](const QString &table) {
        return find("select 1 from \"" + table + "\" where HON_CODE = :CODE");
      };
      if (std::none_of(tables.begin(), tables.end(), has)) throw Refused(none);
      dmdata.dmDAY11 = "2000/01/01";
      dmdata.dmDAY22 = display(Clock::today());
      open(this);
    });
  };
  return column({
      row({
          history("過去売上一覧", {"RENTARU_URIAGE"}, "売上データは、ありません", ::show<TURIAGERIYOUfrm>),
          history(
              "過去入金一覧", {"NYUKIN-MASTER"}, "該当する入金は、ありません.", ::show<TRIYOU_NYUKIN_FRM>),
          history("電子元帳", {"RENTARU_URIAGE", "NYUKIN-MASTER"}, "入金売上データは、ありません",
              ::show<TDEIRI_ITIRANN_frm>),
          nullptr,
      }),
      note(salesNote),
      nullptr,
  });
}

QWidget *UserCard::reportsPage() {
  selections.fields = {{"登録日", "NYURIXYOKU_DAY", 11}, {"伝票番号", "DEN_NO", 9},
      {"完了日", "NOUHIN_DAY", 11}, {"事業者", "SISETU_NAME", 34}, {"ケアマネ", "KEA_NAME", 20},
      {"担当", "SYAIN", 16}};
  selections.load(
      "select NYURIXYOKU_DAY, DEN_NO, NOUHIN_DAY, SISETU_NAME, KEA_NAME, SYAIN from NINTEI_HOUKOKU"
      " where HON_CODE = :CODE order by NYURIXYOKU_DAY desc",
      {{"CODE", code}});
  Grid *selected = table(selections);
  selected->opened = [this](int i) {
    guarded([&] { openRecord(this, {Link::SelectionReport, selections[i].integer("DEN_NO")}); });
  };
  monitorings.fields = {{"入力日", "NYURIXYOKU_DAY", 11}, {"モニタ番号", "NO_ID", 10},
      {"コード", "HON_CODE", 8}, {"事業者", "SYSETU_NAME", 34}, {"ケアマネ名", "KEA_NAME", 20},
      {"担当", "SYAIN", 16}};
  monitorings.load(
      "select NYURIXYOKU_DAY, NO_ID, HON_CODE, SYSETU_NAME, KEA_NAME, SYAIN from MONITARING_MASTER"
      " where HON_CODE = :CODE order by NYURIXYOKU_DAY desc",
      {{"CODE", code}});
  Grid *monitored = table(monitorings);
  monitored->opened = [this](int i) {
    guarded([&] { openRecord(this, {Link::Monitoring, monitorings[i].integer("NO_ID")}); });
  };
  return column({panel("選定報告", {{"", selected}}, 1), panel("モニタリング", {{"", monitored}}, 1)});
}

qint64 UserCard::find(const QString &sql, const Parameters &more) {
  dmdata.dmHON_CODE = code;
  return connection->integer(sql, Parameters{{"CODE", code}} + more);
}

void UserCard::printAddress() {
  static_cast<OfficeBlock &>(dmdata) = {};  // neither an office nor a care manager beside the user's name
  dmdata.dmADDRESS = user.text("ADDRESS");
  dmdata.dmTATEMONO = user.text("TATEMONO");
  dmdata.dmYUBIN = user.text("YUBIN");
  dmdata.dmHON_NAME = user.text("NAME");
  dmdata.dmSYAIN = user.text("SYAIN");
  show<TATENATANFRM>(this);
}

void UserCard::addMonitoring() {
  if (!rentsNow(code)) throw Refused("当月期間のレンタルは、ありません。");
  if (show<TMONITARING_MASTER_FRM>(this)) show<TMONITARING_INFRM>(this);
}

void UserCard::changeRental() {
  if (!rentsNow(code))
    throw Refused(
        "レンタルが、開始（納品完了されていない）もしくは終了してます。現在レンタル中は、ありません");
  show<Trentarugensyohinfrm>(this);
  user.catchUp(userCard(code));
}

void UserCard::openInspections() {
  if (!find("select first 1 1 from NIXTUPOU_MASTER where TAISXYOU_CODE = :TARGET and CODE = :CODE"
            " and KOUDOU_CODE in (:FIRST, :LATER)",
          {{"TARGET", Target::User}, {"FIRST", Activity::FirstInspection},
              {"LATER", Activity::HalfYearInspection}}))
    throw Refused("点検記録は、ありません");
  show<Trentaru_tenken_rirekifrm>(this);
}

void UserCard::openContracts() {
  dmdata.dmHON_CODE = code;
  show<TKEIYAKU_KAKUNINFRM>(this);
}

void UserCard::searchServiceMonth() {
  refuseAny({needs(searched, "NEN", "実績年が、入力されていません。"),
      needs(searched, "TUKI", "実績月が、入力されていません。")});
  openRecord(this, serviceRecordLink(code, Month(searched.integer("NEN"), searched.integer("TUKI"))));
}

void UserCard::searchClaimMonth() {
  refuseAny({needs(searched, "M_NEN", "請求年が、入力されていません。"),
      needs(searched, "M_TUKI", "請求月が、入力されていません。")});
  dmdata.dmM_NEN = searched.integer("M_NEN");
  dmdata.dmM_TUKI = searched.integer("M_TUKI");
  if (!find(
          "select first 1 1 from SERVICE_TEIKYOU where HON_CODE = :CODE and M_NEN = :NEN and M_TUKI = :TUKI",
          {{"NEN", dmdata.dmM_NEN}, {"TUKI", dmdata.dmM_TUKI}}))
    throw Refused("該当月に実績は、ありません");
  show<Tservicefrm_SEIKYUFRM>(this);
}

void UserCard::close() {
  checkUser(user);  // here he can mend what it has long lacked; other doors only refuse to lose it
  save([&](Transaction &t) {
    saveCard(t, user);
    plans.apply(t);
  });
}

void UserCard::remove() {
  save([this](Transaction &t) { deleteUser(t, user); });
}
}  // namespace

SCREEN(Thenkoufrm) { return UserCard(owner, dmdata.dmHON_CODE).exec() == QDialog::Accepted; }
