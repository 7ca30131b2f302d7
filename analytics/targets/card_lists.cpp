// The cards behind the counts: users, offices and care managers, each on a tab.
#include "app/code_names.h"
#include "app/masters/chosen.h"
#include "app/open_record.h"
#include "app/user_searches.h"
#include "cards.h"
#include "customers/codes.h"

using namespace analytics;

QList<Wanted> analytics::listedCards(const Scope &scope) {
  const QString theirs = scope.first.isValid() ? " and " + scope.in("TOUROKU_DAY") : scope.theirs();
  // The firm's list also shows the offices that were deleted again.
  return {{"HON_YUKOU where 1 = 1" + theirs, scope.with()},
      {(scope.staff ? "SISETU_YUKOU where 1 = 1" : "SISETU_T where 1 = 1") + theirs, scope.with()},
      {"KEAMANE_ZAISYOKU where 1 = 1" + theirs, scope.with()}};
}

namespace {
StaffOpener openingCard(Link::To kind, const QString &code) {
  return [=](Listing &s, const Row &r) { openRecord(&s, {kind, r.integer(code)}); };
}

Search byOffice(const QString &column) {
  Search office = searchByOffice(column);
  office.missing = "事業者が、選択されていません";
  return office;
}

QList<Field> days(const Scope &scope, const QString &changed = "NYURIXYOKU_DAY") {
  return {{"登録日", "TOUROKU_DAY", 10}, {"メンテ日", changed, 10},
      scope.staff ? Field{"最新訪問日", "HOUMON_DAY", 10} : Field{"担当", "SYAIN", 11}};
}

List users(const Scope &scope, const Wanted &w) {
  return {
      .title = "利用者カード",
      .rows = R"(
          select HON_CODE, HOKENNO, HIHOKENNNO, NINTEI_F, STOP_F, RANKU, NAME, FURIGANA, ADDRESS,
            SYISETU_CODE, SISETU_NAME, KEA_KODE, KEA_NAME, TOUROKU_DAY, NYURIXYOKU_DAY, HOUMON_DAY, SYAIN
          from )" +
              w.rows + " order by HOKENNO, HON_CODE",
      .with = w.with,
      .columns = QList<Field>{{"コード", "HON_CODE", 6}, oneOf({"保険者", "HOKENNO", 8}, insurerNames()),
                     {"被保険者番号", "HIHOKENNNO", 11}, oneOf({"介護認定", "NINTEI_F", 8}, careLevels()),
                     oneOf({"休止", "STOP_F", 6}, {{Suspension::Suspended, "休止中"}}), {"ﾗﾝｸ", "RANKU", 3},
                     {"名前", "NAME", 13}, {"振り仮名", "FURIGANA", 14}, {"住所", "ADDRESS", 24},
                     {"事業者名", "SISETU_NAME", 22}, {"ケアマネ名", "KEA_NAME", 11}} +
                 days(scope),
      .open = openingCard(Link::User, "HON_CODE"),
      .cellButtons = {{"HON_CODE", openingCard(Link::User, "HON_CODE")}},
      .searches = {searchByCode(codeNotChosen), searchByInsuredNumber(), byOffice("SYISETU_CODE"),
          searchByCareManager("KEA_KODE"),
          {.caption = "事業者+ケア", .column = {}, .missing = {}, .together = {"SYISETU_CODE", "KEA_KODE"}}},
  };
}

List offices(const Scope &scope, const Wanted &w) {
  return {
      .title = "事業者カード",
      .rows = "select * from " + w.rows,
      .with = w.with,
      .columns = QList<Field>{{"事業者コード", "SYSETU_CODE", 6}, {"事業者番号", "JIGYOSHANO", 11},
                     {"ﾗﾝｸ", "RANK", 3}, {"事業者名", "SYSSETU_NME", 28}, {"フリ仮名", "FRIGANA", 16},
                     {"住所", "JUUSHO", 24}, {"TEL", "TEL", 12}, {"FAX", "FAX", 12}, {"EMAIL", "EMAIL", 18}} +
                 days(scope, "NYURIXYOLU_DAY"),
      .open = openingCard(Link::Office, "SYSETU_CODE"),
  };
}

List managers(const Scope &scope, const Wanted &w) {
  const QList<Field> columns{{"ﾗﾝｸ", "KMANERANK", 3}, {"ケアコード", "KEAMANECODE", 6},
      {"ケアマネ名", "KEAMANENAME", 14}, {"フリ仮名", "KEAFURIGANA", 16}, {"事業者名", "SYSSETU_NME", 28},
      {"住所", "JUUSHO", 24}, {"携帯", "KEITAITEL", 13}, {"EMAIL", "EMAIL", 18}};
  return {
      .title = "ケアマネカード",
      .rows = QString(R"(
          select K.*, O.SYSSETU_NME, O.JUUSHO
          from (select * from %1) K left join SISETU_T O on O.SYSETU_CODE = K.SYSETU_CODE
          order by K.SYSETU_CODE, K.KEAMANECODE)")
                  .arg(w.rows),
      .with = w.with,
      .columns = (scope.staff ? columns : without(columns, {"JUUSHO"})) + days(scope),
      .open = openingCard(Link::CareManager, "KEAMANECODE"),
      .searches = {byOffice("SYSETU_CODE")},
  };
}

bool showCards(QWidget *owner, const QString &title, const Scope &scope, const QString &period = {}) {
  Screen s(owner, title);
  const QList<Wanted> wanted = listedCards(scope);
  QList<Entry> pages;
  for (List l : {users(scope, wanted[0]), offices(scope, wanted[1]), managers(scope, wanted[2])}) {
    l.columns = roomy(l.columns);
    l.keeps = true;
    Listing *cards = embed(s, l);
    pages << Entry{
        QString("%1　%2%3").arg(l.title).arg(cards->rows.size()).arg(pages.size() == 1 ? "件" : "人"), cards};
  }
  s.arrange(s.column({s.note(scope.heading(period)), s.tabs(pages), s.row({nullptr, s.closeButton()})}));
  s.resize(1340, 680);
  return s.exec() == QDialog::Accepted;
}
}  // namespace

SCREEN(TTANTOU_CARDSYOUSAI_FRM) { return showCards(owner, "全顧客カード一覧", Scope{}.ofHandedStaff()); }

SCREEN(TTANTOU_CARDSYOUSAI_KIKANFRM) {
  return showCards(owner, "顧 客 カ ー ド 一 覧", Scope::handed(Via::Kikan).ofHandedStaff(), "作成期間");
}

SCREEN(TCARDSAKUSEI_KIKAN_ZENFRM) {
  return showCards(owner, "カード作成（全社期間）", Scope::handed(Via::Kikan), "登録期間");
}
