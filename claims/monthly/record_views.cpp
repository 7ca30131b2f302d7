// The lines of service records, only to be read: of one
// record, of a user's claim month, and the provision tables.
#include "activity/mail.h"
#include "app/carried.h"
#include "app/dm_data.h"
#include "app/letterhead.h"
#include "app/masters/addresses.h"
#include "by_hand.h"
#include "claims/codes.h"
#include "customers/doors.h"
#include "customers/user_fields.h"
#include "doors.h"
#include "payments/doors.h"
#include "platform/forms/progress_window.h"
#include "platform/print/paper.h"
#include "records.h"
#include "rental/lines/decision.h"
#include "rental/lines/doors.h"
#include "runs.h"
#include "vouchers/codes.h"
#include "vouchers/line.h"

Row asVoucherLine(const Row &stored) {
  Record line("DEN_SUB");
  line.start();
  const Row blank = line.row();
  for (const Column &c : *stored.columns)
    if (blank.columns->byName.contains(c.name)) line.set(c.name, stored[c.name]);
  put(line, 0, {{"RENTARU_NISUU", stored["RENTARU_DAY"]}, {"HENKOU_F", LineChange::Changed}});
  return line.row();
}

void loadShownRecord(Record &record, qint64 NO_ID) {
  nameCodes(record);
  record.load(R"(
      select M.*, H.NAME, H.BIRTHDAY, H.TEL, H.YUBIN, H.ADDRESS, H.TATEMONO, O.SYISETU_CODE, O.SISETU_NAME,
        O.KEA_KODE, O.KEA_NAME,
        (select left(S.SEIBETU, 1) from SEIBETU_T S where S.SEIBETU_F = H.SEIBETU_F) SEIBETU,
        (select S.SINSEI from SINSEI_T S where S.CODE = M.NIN_SINSEI_F) SINSEI,
        trim(case
          when M.AKA_KURO_F = :RED then '赤伝票'
          when M.MUKOU_F = :VOID then '訂正・削除済み'
          when M.AKA_KURO_F = :BLACK then '黒伝票'
          else '有効'
        end) JOUTAI,
        M.NEN || '年' || M.TUKI || '月提供分' TEIKYOU,
        iif(M.M_NEN = 0, '保留', M.M_NEN || '年' || M.M_TUKI || '月請求分') SEIKYU_TUKI,
        D.KOKU_NYUKIN, D.KOUHI_NYUKIN, D.KOKUKOUNYUKIN_GOUKEI, D.KOKUHO_ZAN, D.KOUHI_ZAN, D.KOKUKOUHI_ZAN,
        D.SYUKIN_DAY, D.SAISEI
      from SERVICE_MASTER M
        left join HON_MASTER H on H.HON_CODE = M.HON_CODE
        left join SERVICE_SISETU O on O.D_N = M.NO_ID
        left join SEIKYU_DATA D on D.D_N = M.NO_ID
      where M.NO_ID = :NO)",
      {{"NO", NO_ID}, {"RED", RecordKind::Red}, {"BLACK", RecordKind::Black},
          {"VOID", Validity::Superseded}});
  if (!record.size()) throw Refused("該当するレンタル実績は、ありません。");
}

static void checkLine(Listing &l, const Row &listed) {
  const Rows stored =
      connection->rows("select * from SERVICE_TEIKYOU where NO_ID = :NO", {{"NO", listed["NO_ID"]}});
  if (stored.isEmpty()) throw Refused("この商品は、実績から削除されています。");
  dmdata.line = asVoucherLine(stored[0]);
  l.show<Trentanhenkoudenfrm>(&l);
}

static List lineList(const QString &title, const QString &where, const Parameters &with) {
  return {
      .title = title,
      .rows = "select T.*, NEN || '年' || TUKI || '月' TEIKYOU from SERVICE_TEIKYOU T where " + where +
              " order by D_N, NO_ID",
      .with = with,
      .columns = {{"区分", "KEIZOKUKUBUN", 4}, {"期間", "RENTARU_KIKAN_F", 4, Look::Plain, chargedPeriods},
          {"日数", "RENTARU_DAY", 4, Look::Amount}, {"費用", "HIYOU", 8}, {"品名", "HINMEI", 22},
          {"単位", "TANI2", 6, Look::Total}, {"売上", "M_KINGAKU", 7, Look::Total},
          {"税額", "M_ZEIGAKU", 5, Look::Total}, {"請求額", "M_SEIKYU", 7, Look::Total},
          {"国保請求", "KOKUHO_SEIKYU", 8, Look::Total}, {"公費請求", "KOUHI_SEIKYU", 8, Look::Total},
          {"利用者請求", "RIYOUSA_SEIKYU", 10, Look::Total}, {"仕入額", "M_SIIREGAKU", 7, Look::Total},
          {"利益額", "M_RIEKI", 7, Look::Total}, {"サービスコード", "SERVISE_CODE", 14}},
      .tone = [](const Row &r) { return r.integer("AKA_KURO_F") == Colour::Red ? Tone::Alarm : Tone::Plain; },
      .open = checkLine,
  };
}

namespace {
class RecordView : public Screen {
public:
  RecordView(QWidget *owner, const QString &title, bool deletes, const CasePanel &below = {})
      : Screen(owner, title) {
    const Parameters number{{"NO", dmdata.dmDEN_NO}};
    loadShownRecord(record, dmdata.dmDEN_NO);
    QList<QWidget *> all{facts(), embed(*this, lineList(title, "D_N = :NO", number))};
    if (below) all << below(*this);
    if (below) all.last()->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Maximum);
    onlyShows = true;  // "閉じる" stores nothing
    QList<QWidget *> buttons{
        button("メール",
            [this] { mailAboutServiceRecord(this, concerned(record.row()), record.integer("NO_ID")); }),
        button("事業者", [this] { openOffice(); }),
        button("利用者",
            [this] {
              hand();
              show<Thenkoufrm>(this);
            }),
        button("国保・公費入金確認",
            [this] {
              hand();
              show<TKOKUHONYUKINSYOUSAI>(this);
            }),
        nullptr};
    if (deletes) buttons << button("削除", [this] { remove(); });
    buttons << button("閉じる", [this] { leave(); });
    arrange(column(all << row(buttons)));
    resize(1160, 640);
  }

private:
  Record record;

  QWidget *facts() {
    const auto text = [this](const char *name, int width = 18) { return fixed(record, name, width); };
    const auto yen = [this](const char *name) { return fixed(record, name, 10, Look::Amount); };
    const QString reduction = record.has("SAISEI") ? record.text("SAISEI").trimmed() : "減額";  // or 増額
    const Choices kinds{{Correction::Temporary, "臨時"}, {Correction::Reclaim, "再請求"},
        {Correction::Reduction, reduction}, {Correction::HoldClaimed, "保留分請求"},
        {Correction::HoldCancelled, "保留分取消"}};
    QWidget *claim = panel("",
        {{"伝票番号", text("NO_ID")}, {"提供", text("TEIKYOU")}, {"請求", text("SEIKYU_TUKI")},
            {"区分", fixed(record, "SAI_GEN_F", 12, Look::Plain, kinds)}, {"利用者", text("NAME")},
            {"被保険者番号", text("HIHOKENNNO")}, {"担当", text("SYAIN")}, {"状態", text("JOUTAI")},
            {"事業者名", text("SISETU_NAME", 28)}, {"ケアマネ", text("KEA_NAME")},
            {"サービス日数", text("SERVICE_DAY", 4)}, {"入金予定日", text("SYUKIN_DAY", 12)},
            {"国保入金", yen("KOKU_NYUKIN")}, {"公費入金", yen("KOUHI_NYUKIN")},
            {"入金額合計", yen("KOKUKOUNYUKIN_GOUKEI"), 2}, {"国保残額", yen("KOKUHO_ZAN")},
            {"公費残額", yen("KOUHI_ZAN")}, {"合計残額", yen("KOKUKOUHI_ZAN")}},
        4);
    QWidget *insurance = panel("",
        {{"費用負担", text("cost class")}, {"負担率", text("HOKEN_RITU", 4)}, {"保険者", text("insurer")},
            {"計画単位", yen("GENDOTANI")}, {"介護認定", text("care level")}, {"認定区分", text("SINSEI")},
            {"認定開始", text("KAIGONINTEI_DAY1")}, {"認定期限", text("KAIGONINTEI_DAY2")},
            {"生活保護", text("public assistance")}, {"公負担率", text("KOUHI_RITU", 4)},
            {"受給者番号", text("JIXYUKIXYUUSYA_NO")}, {"負担者番号", text("FUTANSYA_NO")},
            {"開始日", text("RENTARU_KAISI_DAY")}, {"休止日", text("RENTARU_KIYUSI_DAY")},
            {"休止理由", text("KIXYUSI_RIYU")}, {"再開日", text("RENTARU_SAIKAI_DAY")},
            {"終了日", text("RENTARU_END_DAY")}, {"終了理由", text("SYURIYORIYU", 36), 2}},
        4);
    QWidget *billing = panel("",
        {{"生年月日", text("BIRTHDAY")}, {"電話", text("TEL")}, {"住所", text("ADDRESS", 44), 2},
            {"請求先", text("SNAME")}, {"請求先電話", text("STEL")}, {"請求先住所", text("SADDRESS", 44), 2},
            {"支払方法", text("payment")}, {"集金・引落日", text("SYUKIN", 6)},
            {"請求先〒", text("SYUBIN", 10)}, {"建物名", text("STATEMONO")}, {"銀行名", text("GINKOU_MEI")},
            {"支店名", text("GINKOU_SYUTENMEI")}, {"口座種類", text("GINKOU_YOKINSYURUI", 6)},
            {"口座番号", text("GINKOU_KOUZANO")}, {"口座名", text("KOZA_NAME", 36), 2}},
        4);
    QWidget *pages = tabs({{"実績・入金", claim}, {"保険・期間", insurance}, {"請求先・支払", billing}});
    pages->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Maximum);
    return pages;
  }
  void hand() {
    dmdata.dmDEN_NO = record.integer("NO_ID");
    dmdata.dmHON_CODE = record.integer("HON_CODE");
    dmdata.dmNEN = record.integer("NEN");
    dmdata.dmTUKI = record.integer("TUKI");
  }
  void leave() {  // not accepted: that would ask for the print menu
    hand();
    dmdata.dmSENTAKU_F = RecordScreen::Closed;
    reject();
  }
  void openOffice() {
    refuseAny({needs(record, "SYISETU_CODE", "施設が、選択されていません。")});
    dmdata.dmSYSETU_CODE = record.integer("SYISETU_CODE");
    show<Tsysetuhenfrm>(this);
  }
  void remove() {
    save([this](Transaction &t) { deleteTemporaryVoucher(t, record); });
  }
};
}  // namespace

bool viewCase(QWidget *owner, const QString &title, const CasePanel &below) {
  return RecordView(owner, title, false, below).exec();
}

SCREEN(TSERVISE_RIFRMDENWA2) { return RecordView(owner, "レンタル実績確認", false).exec(); }
SCREEN(Tserviceyofrm) { return RecordView(owner, "請求実績確認", false).exec(); }
SCREEN(TSERVISE_DEN_SAKU) { return RecordView(owner, "臨時伝票削除", true).exec(); }

// What is claimed in the month, and what stands on its bill.
static bool claimMonthOfUser(QWidget *owner, const QString &title) {
  const Month claimed = monthInFocus();
  const Parameters p = monthsOf(claimed - 1) + Parameters{{"USER", dmdata.dmHON_CODE}};
  List lines = lineList(title,
      "HON_CODE = :USER and (M_NEN = :M_NEN and M_TUKI = :M_TUKI or RIYOU_SEIKYU_DAY between :F and :L)", p);
  lines.period =
      claimed.text() + "請求分　" +
      connection->row("select max(NAME) NAME from HON_MASTER where HON_CODE = :USER", p).text("NAME");
  lines.columns.prepend({"提供月", "TEIKYOU", 11});
  lines.nothing = "当月請求は、ありません";
  return list(owner, lines);
}

SCREEN(Tservicefrm_SEIKYUFRM) { return claimMonthOfUser(owner, "請求月の内訳"); }
SCREEN(Tservicefrm_k33) { return claimMonthOfUser(owner, "請求月の提供内容"); }

// Each care manager gets pages of their own.
static Pages provisionTables(const Listing &l, Month served, const Watcher &progress) {
  QMap<std::pair<qint64, qint64>, Rows> byCareManager;
  for (const Row &line : l.rows.all()) {
    Rows &theirs = byCareManager[{line.integer("SYISETU_CODE"), line.integer("KEA_KODE")}];
    theirs.columns = line.columns;
    theirs << line;
  }
  if (byCareManager.isEmpty()) throw Refused("印刷する実績は、ありません。");
  const Row firm = ownFirm();
  const QString from =
      "提供事業者　" + firm.text("CAMPANY_NAME") + "　事業者番号　" + firm.text("JIGIXYOUSIXYA_NO");
  Pages all;
  all.title = "サービス提供表";
  all.subject = served.text() + "提供分";
  for (int done = 0; const Rows &theirs : byCareManager) {
    progress(done++, int(byCareManager.size()));
    RowSet lines;
    lines.fields = l.rows.fields.mid(2);
    lines.take(theirs);
    const QString to = theirs[0].text("SISETU_NAME") + "　" + sama(theirs[0].text("KEA_NAME"));
    all << pages(Paper{.title = all.title,
        .period = all.subject,
        .rows = lines,
        .notes = {to, from},
        .mark = "",
        .paper = A4Across});
  }
  return all;
}

// A user's units are summed up beside his last line. The server would sort all of these wide rows for it.
static Rows provisionLines(Month served, qint64 SYSETU_CODE) {
  Rows all = connection->rows(
      R"(select NO_ID, SYISETU_CODE, SISETU_NAME, KEA_KODE, KEA_NAME, HON_CODE, HIHOKENNNO, NAME, HINMEI,
           SERVISE_CODE, KEIZOKUKUBUN, DAY2, RENTARU_DAY, TANI2, cast(null as bigint) RIYOUSYA_KEI
         from TEIKYOU_YUKOU
         where NEN = :NEN and TUKI = :TUKI
           and (:OFFICE = 0 or SYISETU_CODE = :OFFICE))",
      monthsOf(served) + Parameters{{"OFFICE", SYSETU_CODE}});
  std::map<std::tuple<qint64, qint64, qint64>, std::pair<Row *, qint64>> users;
  for (Row &line : all) {
    auto &[last, units] =
        users[{line.integer("SYISETU_CODE"), line.integer("KEA_KODE"), line.integer("HON_CODE")}];
    if (!last || last->integer("NO_ID") < line.integer("NO_ID")) last = &line;
    units += line.integer("TANI2");
  }
  for (const auto &[user, sum] : users) sum.first->values[all.columns->at("RIYOUSYA_KEI")] = sum.second;
  return all;
}

static bool provisionTable(QWidget *owner, const QString &title, qint64 SYSETU_CODE) {
  const Month served(int(dmdata.dmNEN), int(dmdata.dmTUKI));
  const auto print = [=](Listing &l) {
    const Pages all = provisionTables(l, served, ProgressWindow(&l).progress);
    const bool due = !SYSETU_CODE && awaitsTables(Cycle::read(), served), printed = preview(&l, all);
    if (due && countAsIssued(&l, printed)) l.write([&](Transaction &t) { noteTablesPrinted(t, served); });
  };
  return list(
      owner, {
                 .title = title,
                 .period = served.text() + "提供分",
                 .sortedBy = {"SYISETU_CODE", "KEA_KODE", "HON_CODE", "NO_ID"},
                 .made = [=] { return provisionLines(served, SYSETU_CODE); },
                 .columns = {{"事業者名", "SISETU_NAME", 24}, {"ケアマネ", "KEA_NAME", 12},
                     {"被保険者番号", "HIHOKENNNO", 13}, {"氏名", "NAME", 14}, {"品名", "HINMEI", 28},
                     {"サービスコード", "SERVISE_CODE", 15}, {"区分", "KEIZOKUKUBUN", 5},
                     {"開始・終了", "DAY2", 15}, {"日数", "RENTARU_DAY", 5, Look::Amount},
                     {"単位", "TANI2", 8, Look::Total}, {"利用者計", "RIYOUSYA_KEI", 8, Look::Amount}},
                 .open = checkLine,
                 .buttons = {{"提供表印刷", print}},
             });
}

SCREEN(Tservicefrm_kZEN) { return provisionTable(owner, "サービス提供表（全事業者）", 0); }
SCREEN(Tservicefrm_k) { return provisionTable(owner, "サービス提供表（事業者別）", dmdata.dmSYSETU_CODE); }
SCREEN(TSERVICE_JIGIXYOUFRM) { return provisionTable(owner, "事業者別実績表", dmdata.dmSYSETU_CODE); }
