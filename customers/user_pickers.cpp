// Choosing a user of care, for vouchers, claims, payments, daily reports and mails. The user then stands in
// the data module.
#include "app/codes.h"
#include "app/dm_data.h"
#include "app/masters/chosen.h"
#include "app/masters/reading.h"
#include "app/user_searches.h"
#include "codes.h"
#include "doors.h"
#include "payments/receivables/doors.h"
#include "platform/forms/families.h"
#include "user.h"

static void choose(const Row &r) { handUser(userCard(r.integer("HON_CODE"))); }

SCREEN(ThonTfrm) {
  const Picker users{
      .title = "利用者選択",
      .rows =
          "select HON_CODE, HIHOKENNNO, RANKU, NAME, FURIGANA, ADDRESS, KEA_NAME, SYAIN from HON_YUKOU"
          " where SYISETU_CODE = :OFFICE order by HON_CODE",
      .with = {{"OFFICE", dmdata.dmSYSETU_CODE}},
      .columns = {{"コード", "HON_CODE", 8}, {"被保険者番号", "HIHOKENNNO", 12}, {"ﾗﾝｸ", "RANKU", 6},
          {"氏名", "NAME", 20}, {"フリ仮名", "FURIGANA", 22}, {"住所", "ADDRESS", 44},
          {"ケアマネ名", "KEA_NAME", 16}, {"担当", "SYAIN", 14}},
      .chosen = choose,
      .heading = dmdata.dmSYSSETU_NME,
  };
  return pick(owner, users);
}

// All cards, also the deleted ones
static Picker withDeleted(Picker users, const QString &title) {
  users.title = title;
  users.rows.replace("HON_YUKOU", "HON_MASTER").replace(0, 6, "select SAKUJIXYO_F,");
  users.rows.replace("by FURIGANA", "by FURIGANA, SAKUJIXYO_F");  // who came back has two: first today's
  users.columns.prepend(oneOf({"削除", "SAKUJIXYO_F", 10}, {{Card::Deleted, "カード削除"}}));
  return users;
}

static Picker byReading() {
  return {
      .title = "利用者選択（振り仮名検索）",
      .rows =
          "select HON_CODE, HIHOKENNNO, NAME, FURIGANA, ADDRESS, SISETU_NAME, KEA_NAME, SYAIN from HON_YUKOU"
          " where " +
          mayBeReadAsHanded("FURIGANA") + " order by FURIGANA, HON_CODE",
      .columns = {{"氏名", "NAME", 20}, {"振り仮名", "FURIGANA", 22}, {"コード", "HON_CODE", 8},
          {"被保険者番号", "HIHOKENNNO", 12}, {"住所", "ADDRESS", 44}, {"事業者名", "SISETU_NAME", 26},
          {"ケアマネ名", "KEA_NAME", 16}, {"担当", "SYAIN", 14}},
      .chosen = choose,
      .only = readAsHanded("FURIGANA"),
  };
}

SCREEN(THON_FURI_SEKIFRM) { return pick(owner, byReading()); }
SCREEN(THON_FURI_SAKUFUKUMUFRM) {
  return pick(owner, withDeleted(byReading(), "利用者振り仮名検索（削除カード含む）"));
}

static Picker wholeList() {
  return {
      .title = "利用者一覧",
      .rows =
          "select HON_CODE, HOKENSYA_NAME, trim(HIHOKENNNO) HIHOKENNNO,"
          " iif(STOP_F = :SUSPENDED, '休止中', null) STOPPED, RANKU, NAME, FURIGANA, RENTARU_KAISI_DAY,"
          " ADDRESS, SYISETU_CODE, SISETU_NAME, KEA_KODE, KEA_NAME, SYAINCODE, SYAIN, HOUMON_DAY"
          " from HON_YUKOU H left join HOKEN_T I on I.HOKENNO = H.HOKENNO order by H.HOKENNO, HON_CODE",
      .with = {{"SUSPENDED", Suspension::Suspended}},
      .columns = {{"コード", "HON_CODE", 8}, {"保険者", "HOKENSYA_NAME", 12},
          {"被保険者番号", "HIHOKENNNO", 12}, {"休止", "STOPPED", 6}, {"ﾗﾝｸ", "RANKU", 5},
          {"名前", "NAME", 16}, {"振り仮名", "FURIGANA", 20}, {"レンタル開始日", "RENTARU_KAISI_DAY", 13},
          {"住所", "ADDRESS", 36}, {"事業者", "SISETU_NAME", 24}, {"ケアマネ名", "KEA_NAME", 14},
          {"担当", "SYAIN", 12}, {"最新訪問日", "HOUMON_DAY", 11}},
      .chosen =
          [](const Row &r) {
            choose(r);
            dmdata.dmHOKENSYA2 = r.text("HOKENSYA_NAME");
          },
      .searches =
          {
              searchByCode(codeNotChosen),
              searchByInsuredNumber(),
              searchByOffice("SYISETU_CODE"),
              searchByCareManager("KEA_KODE"),
              {.caption = "事業者+ケア",
                  .column = {},
                  .missing = {},
                  .together = {"SYISETU_CODE", "KEA_KODE"}},
              searchByStaff(),
          },
      .buttons = {{"利用者カード",
          [](Listing &s) {
            dmdata.dmHON_CODE = s.current().integer("HON_CODE");
            s.show<Thenkoufrm>(&s);
            s.reload();
          }}},
  };
}

SCREEN(Thonzenkenfrm) { return pick(owner, wholeList()); }
SCREEN(ThonzenkenSAKUfrm) {
  return pick(owner, withDeleted(wholeList(), "利　用　者　一　覧　検　索（削除カード含む）"));
}

static bool searchWithDeleted(QWidget *owner, const QString &title) {
  return searchByReading(owner,
      {title, handUserReading, ::show<THON_FURI_SAKUFUKUMUFRM>, "利用者一覧", ::show<ThonzenkenSAKUfrm>});
}
SCREEN(THONKENMAINSAKUFRM) { return searchWithDeleted(owner, "残高修正用利用者検索"); }
bool pickAnyUser(QWidget *owner) { return searchWithDeleted(owner, "利用者検索"); }

SCREEN(THONKENMAINFRM) {
  return searchByReading(
      owner, {"利用者検索", handUserReading, ::show<THON_FURI_SEKIFRM>, "利用者一覧", ::show<Thonzenkenfrm>});
}

SCREEN(THON_FURI_FRM) {
  const Picker users{
      .title = "利用者検索（振り仮名）",
      .rows =
          "select HON_CODE, HOKENSYA_NAME, HIHOKENNNO, NAME, FURIGANA, ADDRESS, TEL, SISETU_NAME, KEA_NAME,"
          " SYAIN from HON_YUKOU H left join HOKEN_T I on I.HOKENNO = H.HOKENNO where " +
          mayBeReadAsHanded("FURIGANA") + " order by FURIGANA, HON_CODE",
      .columns = {{"氏名", "NAME", 20}, {"振り仮名", "FURIGANA", 22}, {"コード", "HON_CODE", 8},
          {"保険者", "HOKENSYA_NAME", 12}, {"被保険者番号", "HIHOKENNNO", 12}, {"住所", "ADDRESS", 40},
          {"電話番号", "TEL", 14}, {"事業者名", "SISETU_NAME", 26}, {"ケアマネ名", "KEA_NAME", 16},
          {"担当", "SYAIN", 14}},
      .chosen = [](const Row &r) { dmdata.dmHON_CODE = r.integer("HON_CODE"); },
      .only = readAsHanded("FURIGANA"),
  };
  return pick(owner, users) && show<Thenkoufrm>(owner);
}
