// The users whose rentals are suspended, and the way from any list to a user's rentals.
#include "app/codes.h"
#include "app/dm_data.h"
#include "app/open_record.h"
#include "app/user_searches.h"
#include "changing.h"
#include "customers/codes.h"
#include "doors.h"
#include "rental/delivery/doors.h"

bool changeRentalsOf(QWidget *owner, qint64 HON_CODE) {
  dmdata.dmHON_CODE = HON_CODE;
  if (!show<Trentarugensyohinfrm>(owner)) return false;
  show<TRIYOURIXYOUKINFRM>(owner);
  return true;
}

void changeRentalsOfRow(Listing &s, const Row &row) { changeRentalsOf(&s, row.integer("HON_CODE")); }

// Old temporary vouchers have dated the card, but not his stay: somebody has to look whether he is back.
List suspendedUsers(qint64 staff) {
  return {
      .title = "レンタル休止中",
      .rows = R"(
          select iif(RENTARU_SAIKAI_DAY > RENTARU_KIYUSI_DAY, '要確認', '休止中') KIXYUSI, HON_CODE, HIHOKENNNO,
            RENTARU_KAISI_DAY, RENTARU_END_DAY, RENTARU_KIYUSI_DAY, RENTARU_SAIKAI_DAY,
            NAME, FURIGANA, ADDRESS, SISETU_NAME, KEA_NAME, SYAIN
          from HON_MASTER where STOP_F = :SUSPENDED)" +
              QString(staff ? " and SYAINCODE = :STAFF" : "") + " order by HON_CODE",
      .with = {{"SUSPENDED", Suspension::Suspended}, {"STAFF", staff}},
      .columns = {{"休止", "KIXYUSI", 7}, {"コード", "HON_CODE", 9}, {"被保険番号", "HIHOKENNNO", 11},
          {"開始日", "RENTARU_KAISI_DAY", 11}, {"終了日", "RENTARU_END_DAY", 11},
          {"休止日", "RENTARU_KIYUSI_DAY", 11}, {"再開日", "RENTARU_SAIKAI_DAY", 11}, {"名前", "NAME", 12},
          {"振り仮名", "FURIGANA", 14}, {"住所", "ADDRESS", 22}, {"事業者名", "SISETU_NAME", 22},
          {"ケアマネ名", "KEA_NAME", 12}, {"担当", "SYAIN", 12}},
      .open = changeRentalsOfRow,
      .keeps = true,
  };
}

SCREEN(THON_KIXYUSIFRM) {
  List users = suspendedUsers();
  users.period = QString("休止人数 %1人").arg(countOf(users));
  users.note = "レンタルを再開する場合、該当する利用者をダブルクリックして再開処理を行ってください。";
  users.cellButtons = {{"HON_CODE", [](Listing &s, const Row &user) {
                          openRecord(&s, {Link::User, user.integer("HON_CODE")});
                        }}};
  users.searches = {searchByCode(codeNotChosen), searchByInsuredNumber()};
  users.allCaption = "全体表示";
  users.closeCaption = "終了";
  return list(owner, users);
}
