// What keeps this month's rentals from being claimed, in six lists that lead to where it is put right.
#include "app/dm_data.h"
#include "deficiencies.h"
#include "doors.h"
#include "platform/forms/menu.h"
#include "rental/lines/changing.h"
#include "rental_lists.h"
#include "vouchers/codes.h"

static void putRight(Listing &s, const Row &user) {
  if (user.has("KAKUNIN")) throw Refused("確認済みです");
  if (changeRentalsOf(&s, user.integer("HON_CODE"))) s.set("KAKUNIN", "確認済");
}

// `work` is the work table as W; `more` are columns beside the card's.
static List users(
    const QString &title, const QString &work, const QList<Field> &own, const QString &more = {}) {
  const QList<Field> first{
      {"確認", "KAKUNIN", 7}, {"コード", "HON_CODE", 7}, {"被保険者番号", "HIHOKENNNO", 13}};
  return {
      .title = title,
      .rows = QString(R"(
          select H.HON_CODE, H.HIHOKENNNO, H.NAME, N.NINTEI, H.KAIGONINTEI_DAY1, H.KAIGONINTEI_DAY2,
            H.SISETU_NAME, H.KEA_NAME, H.SYAIN%1
          from %2 W join HON_MASTER H on H.HON_CODE = W.HON_CODE
            left join NINTEI_T N on N.NINTEI_F = H.NINTEI_F
          order by H.HON_CODE)")
                  .arg(more, work),
      .with = daysOf(Month::current()) +
              Parameters{{"CARE", ServiceKind::Care}, {"SELF_PAY", CostClass::SelfPay}},
      .prepare = [](RowSet &rows) { rows.keep("KAKUNIN", Kind::Text); },
      .columns = first + own +
                 QList<Field>{{"事業者名", "SISETU_NAME", 30}, {"ケアマネ名", "KEA_NAME"}, {"担当", "SYAIN"}},
      .tone = [](const Row &r) { return r.has("KAKUNIN") ? Tone::Done : Tone::Plain; },
      .open = putRight,
      .keeps = true,
  };
}

static List without(List l, const QStringList &columns) {
  l.columns = without(l.columns, columns);
  return l;
}

QList<List> deficiencyLists(Transaction &t, qint64 staff) {
  t.run(staff ? "execute procedure FUBI_TANTOU(:LAST, :FIRST, :STAFF)"
              : "execute procedure FUBI_TANTOU_ZEN(:LAST, :FIRST)",
      daysOf(Month::current()) + Parameters{{"STAFF", staff}});
  const Field name{"氏名", "NAME", 14}, until{"認定期限", "KAIGONINTEI_DAY2", 11};
  const QList<Field> certification{
      {"認定", "NINTEI", 9}, name, {"認定開始日", "KAIGONINTEI_DAY1", 11}, until};
  return {
      users("認定期限きれ確認", "KIGEN_WORK", certification),
      users("計画単位超過確認", "(select * from TANI_WORK where TANI > KEIKAKU_TANI)",
          {name, {"計画単位", "KEIKAKU_TANI", 9, Look::Amount}, {"単位", "TANI", 9, Look::Amount}},
          ", W.KEIKAKU_TANI, W.TANI"),
      users("予防確認", "YOBOU_FUBI", {{"介護認定", "NINTEI", 9}, name, until, {"費用負担", "RIYOU", 9}}, R"(,
          (select first 1 C.RIYOU from RENTARU_TYU R join RIYOU_T C on C.RIYOU_CODE = R.HIYOU_F
           where R.HON_CODE = H.HON_CODE and R.HAJIME <= :LAST and R.OWARI >= :FIRST and R.YOBOU_F = :CARE
             and R.HIYOU_F < :SELF_PAY order by R.HIYOU_F) RIYOU)"),
      without(suspendedUsers(staff), {"KIXYUSI", "RENTARU_END_DAY", "FURIGANA"}),
      without(undeliveredRentals(staff), {"FURIGANA"}),
      users("申請中確認", "SINSEI_FUBI", certification),
  };
}

static bool checkRentals(QWidget *owner, const QString &title, qint64 staff, const QString &heading = {}) {
  Transaction t;
  const QList<List> lists = deficiencyLists(t, staff);
  t.commit();
  Screen s(owner, title);
  QList<Entry> pages;
  int firstWithRows = -1;
  for (const List &l : lists) {
    Listing *part = embed(s, staff ? without(l, {"SYAIN"}) : l);
    if (firstWithRows < 0 && part->rows.size()) firstWithRows = int(pages.size());
    pages << Entry{QString("%1（%2）").arg(l.title).arg(part->rows.size()), part};
  }
  if (firstWithRows < 0) throw Refused("レンタル不備は、ありません");
  QTabWidget *tabs = s.tabs(pages);
  s.arrange(s.column({s.note(heading), tabs, s.row({nullptr, s.closeButton()})}));
  s.resize(1340, 640);  // for the widest list, as far as the screen goes
  tabs->setCurrentIndex(firstWithRows);
  static_cast<Listing *>(pages[tabs->currentIndex()].widget)->grid->setFocus();
  return s.exec() == QDialog::Accepted;
}

SCREEN(TRENTARU_FUBI_KAKUNINFRM) {
  const Month now = Month::current();
  return checkRentals(owner, "レンタル不備確認(" + fromTo(now.first(), now.last()) + ")",
      dmdata.dmTANTOU_SYAINCODE, "担当　" + dmdata.dmTANTOU_SYAIN);
}

SCREEN(TRENTARU_FUBI_KAKUNIN_ZEN_FRM) { return checkRentals(owner, "全社レンタル不備確認", 0); }
