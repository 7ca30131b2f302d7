// Every active user, those of one staff member, or those with one remark: to open the card, to mark for
// address printing, to print the list.
#include <QScreen>

#include "activity/doors.h"
#include "address_list.h"
#include "app/codes.h"
#include "app/dm_data.h"
#include "codes.h"
#include "doors.h"
#include "user.h"

static Sheet userSheet() {
  Sheet s("利用者", A4Across);
  s.heading = "利用者一覧";
  s.sides = {"A:N", "A,I,O:"};  // code and name stand on both
  s.list("A1", {
                   {"コード", "HON_CODE", 7},
                   {"被保険者番号", "INSURED", 12},
                   {"保険者", "HOKENSYA_NAME", 10},
                   {"ﾗﾝｸ", "RANKU", 5},
                   {"介護認定", "NINTEI", 9},
                   {"性別", "SEIBETU", 6},
                   {"生年月日", "BIRTHDAY", 11},
                   {"年齢", "years", 5, Look::Amount},
                   {"氏名", "NAME", 16},
                   {"電話番号", "TEL", 14},
                   {"住所", "ADDRESS", 38},
                   {"事業者", "SISETU_NAME", 28},
                   {"ケアマネ", "KEA_NAME", 13},
                   {"担当", "SYAIN", 12},
                   {"〒", "YUBIN", 9},
                   {"住所", "ADDRESS", 38},
                   {"建物名", "TATEMONO", 20},
                   {"電話番号", "TEL", 14},
                   {"介護保険", "CLASS", 10},
                   {"認定期限1", "KAIGONINTEI_DAY1", 11},
                   {"認定期限2", "KAIGONINTEI_DAY2", 11},
                   {"計画単位", "KEIKAKU_TANI", 9, Look::Amount},
                   {"限度単位", "GENDO_TANI", 9, Look::Amount},
                   {"生活保護", "FUNDS", 10},
                   {"受給者番号", "JIXYUKIXYUUSYA_NO", 11},
                   {"負担者番号", "FUTANSYA_NO", 11},
               });
  return s;
}

namespace {
struct Mode {
  QString title, heading, where;
  Value wanted;
};

Mode mode() {
  switch (dmdata.dmINSATU_KUBUN) {
    case UserList::OfStaff:
      return {"利用者一覧（担当検索）", "担当　" + dmdata.dmSYAIN, " where SYAINCODE = :WANTED",
          dmdata.dmSYAINCODE};
    case UserList::WithRemark:
      return {"利用者一覧（備考検索）", "備考　" + dmdata.dmKOUDOU_NAIYOU,
          " where :WANTED in (BI_CODE1, BI_CODE2)", dmdata.dmBI_CODE1};
    default: return {"利用者一覧", {}, {}, {}};
  }
}
}  // namespace

// A laptop has no room for all: there the address, the reading and the office take that of what the card
// says.
static QList<Field> columns() {
  const QList<Field> all{{"担当", "SYAIN", 12}, {"コード", "HON_CODE", 7}, {"被保険者番号", "INSURED", 12},
      {"保険者", "HOKENSYA_NAME", 10}, {"ﾗﾝｸ", "RANKU", 5}, {"介護認定", "NINTEI", 8},
      {"認定期限", "KAIGONINTEI_DAY2", 11}, {"予防", "PREVENTION", 5}, {"性別", "SEIBETU", 5},
      {"生年月日", "BIRTHDAY", 11}, {"年齢", "years", 5, Look::Amount}, {"名前", "NAME", 15},
      {"振り仮名", "FURIGANA", 18}, {"住所", "ADDRESS", 32}, {"事業者", "SISETU_NAME", 22},
      {"ケアマネ名", "KEA_NAME", 12}, {"最新訪問日", "HOUMON_DAY", 11}};
  const bool narrow = QGuiApplication::primaryScreen()->availableSize().width() < 1600;
  return narrow ? without(all, {"PREVENTION", "SEIBETU", "BIRTHDAY"}) : all;
}

SCREEN(ThonzenkenITIFRM) {
  const Mode m = mode();
  const AddressList users{
      .title = m.title,
      .heading = m.heading,
      .rows =
          R"(select HON_CODE, NAME, FURIGANA, RANKU, BIRTHDAY, TEL, YUBIN, ADDRESS, TATEMONO, SISETU_NAME,
            KEA_NAME, SYAIN, KAIGONINTEI_DAY1, KAIGONINTEI_DAY2, H.KEIKAKU_TANI, GENDO_TANI,
            JIXYUKIXYUUSYA_NO, FUTANSYA_NO, HOUMON_DAY, trim(HIHOKENNNO) INSURED, HOKENSYA_NAME, NINTEI,
            SEIBETU, C.RIYOU CLASS, F.RIYOU FUNDS, iif(H.YOBOU_F = :PREVENTION, '予防', null) PREVENTION
          from HON_YUKOU H
            left join HOKEN_T I on I.HOKENNO = H.HOKENNO
            left join NINTEI_T N on N.NINTEI_F = H.NINTEI_F
            left join SEIBETU_T S on S.SEIBETU_F = H.SEIBETU_F
            left join RIYOU_T C on C.RIYOU_CODE = H.HIYOU_F
            left join SEIKATUHOGO_T F on F.RIYOU_CODE = H.SEIKATUHOGO_F)" +
          m.where + " order by H.HOKENNO, HON_CODE",
      .with = {{"WANTED", m.wanted}, {"PREVENTION", ServiceKind::Prevention}},
      .columns = columns(),
      .compute =
          [](RowSet &rows) {
            rows.compute("years", Kind::Integer, [](const Row &r) -> Value {
              return r.has("BIRTHDAY") ? Value(qint64(age(r.day("BIRTHDAY")))) : Value();
            });
          },
      .code = "HON_CODE",
      .name = "NAME",
      .open =
          [](Listing &s, qint64 code) {
            dmdata.dmHON_CODE = code;
            s.show<Thenkoufrm>(&s);
          },
      .address = {{"HON_CODE", "CODE"}, {"NAME", "NAME"}, {"YUBIN", "YUBIN"}, {"ADDRESS", "ADRESS"},
          {"TATEMONO", "TATEMONO"}, {"SYAIN", "SYAIN"}},
      .printMenu = ::show<Tatenainmainfrm>,
      .sheet = userSheet(),
      .perPage = 45,
      .left = 6,
  };
  return listAddresses(owner, users);
}
