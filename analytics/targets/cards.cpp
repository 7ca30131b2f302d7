// New cards against their targets, for the firm and by staff member.
#include "cards.h"

#include "claims/codes.h"

using namespace analytics;

namespace {
const QStringList kinds{"RIYOU", "JIGIXYOU", "KEA"};  // as the targets name them

// For each kind: …_TARGET, …_CREATED, …_DELETED, …_HELD, and …_EVER with the deleted ones. Care managers who
// left have no day, and lower no count. Without the cards that the period left alone, HELD and EVER tell
// nothing.
QString counted(const Scope &scope, bool leftAlone = true) {
  const QString cards = R"(
      select '%1' KIND, SYAINCODE STAFF, 0 TARGET,
        iif(%3 and TOUROKU_DAY between :FIRST and :LAST, 1, 0) CREATED,
        iif(not %3 and %4 between :FIRST and :LAST and (TOUROKU_DAY >= :FIRST) is not true, 1, 0) DELETED,
        iif(%3, 1, 0) HELD, 1 EVER from %2 where %5)" +
                        QString(leftAlone ? ""
                                          : " and (TOUROKU_DAY between :FIRST and :LAST"
                                            " or %4 between :FIRST and :LAST)");
  const QString theirs = scope.theirs(leftAlone ? "SYAINCODE" : "SYAINCODE + 0");
  QStringList parts{cards.arg("RIYOU", "HON_MASTER", "SAKUJIXYO_F = :ACTIVE", "SAKUJIXYO_DAY",
                        "HON_CODE <> :FEDERATION" + theirs),
      cards.arg("JIGIXYOU", "SISETU_T", "SAKUJIXYO_F = :ACTIVE", "SAKUJIXYO_DAY", "1 = 1" + theirs),
      cards.arg("KEA", "KEAMANETABLE", "TAISYA_F = :EMPLOYED", "cast(null as date)", "1 = 1" + theirs)};
  QStringList sums;
  for (const QString &kind : kinds) {
    parts << QString(
        "select '%1', SYAIN_CODE, coalesce(%1_CARD, 0), 0, 0, 0, 0 from MOKUHIXYOU_SYAIN"
        " where FIRSTDAY between :MONTH and :LAST%2")
                 .arg(kind, scope.theirs("SYAIN_CODE"));
    for (const char *figure : {"TARGET", "CREATED", "DELETED", "HELD", "EVER"})
      sums << QString("sum(iif(KIND = '%1', %2, 0)) %1_%2").arg(kind, figure);
  }
  return QString("select coalesce(STAFF, 0) STAFF, %1 from (%2) group by 1")
      .arg(sums.join(", "), parts.join(" union all "));
}

Parameters given(const Scope &scope) {
  return scope.with({{"MONTH", Month(scope.first).first()}, {"FEDERATION", Debtor::Federation}});
}

qint64 ofAllKinds(const Row &r, const QString &figure) {
  qint64 sum = 0;
  for (const QString &kind : kinds) sum += r.integer(kind + "_" + figure);
  return sum;
}

QList<Field> progressColumns() {
  const auto three = [](const QString &kind, const QString &target, const QString &created,
                         const QString &share) {
    return QList{countOf(target, kind + "_TARGET"), countOf(created, kind + "_CREATED"),
        rateOf({share, kind + "_RATE", 7}, kind + "_CREATED", kind + "_TARGET")};
  };
  return QList<Field>{{"担当", "SYAIN", 12}} + three("RIYOU", "利用者目標", "利用者作成", "利達成率") +
         QList{countOf("利用者削除", "RIYOU_DELETED"), countOf("利用者増減数", "NET")} +
         three("JIGIXYOU", "事業者目標", "事業者作成", "事達成率") +
         three("KEA", "ケアマネ目標", "ケア作成", "ケア達成率");
}

List progress(const QString &title, const Scope &scope, const QString &period) {
  return {
      .title = title,
      .period = scope.heading(period),
      .rows =
          byStaff(QString("select C.*, RIYOU_CREATED - RIYOU_DELETED NET from (%1) C").arg(counted(scope))),
      .with = given(scope),
      .prepare = ratesOnlyOfGains,
      .columns = progressColumns(),
      .open =
          [scope](Listing &s, const Row &r) {
            if (!ofAllKinds(r, "CREATED")) throw Refused("期間中に作成されたカードは、ありません");
            scope.of(r.integer("STAFF")).hand(Via::Kikan);
            s.show<TTANTOU_CARDSYOUSAI_KIKANFRM>(&s);
          },
      .only =
          [](const Row &r) {
            return ofAllKinds(r, "TARGET") || ofAllKinds(r, "CREATED") || ofAllKinds(r, "DELETED");
          },
      .above = withBars({"RIYOU_RATE", "JIGIXYOU_RATE", "KEA_RATE"}),
  };
}

QWidget *periodCard(Screen &s, const QString &period, const Scope &scope, const Cards &c) {
  const auto line = [](const QString &caption, const CardCount &n, Shown created, Shown deleted,
                        Tone tone = Tone::Plain) {
    return BoardLine{caption, {n.target, created, deleted, rate(n.net(), n.target)}, tone};
  };
  const Figures figures{"目標数 作成数 削除数 達成率",
      {line("利用者カード", c.users, c.users.created, c.users.deleted),
          line("事業者カード", c.offices, c.offices.created, c.offices.deleted),
          line("ケアマネカード", c.managers, c.managers.created, {}),
          line(period + "合計", c.all(), c.all().net(), {}, Tone::Sum)}};
  return card(s, period + "カード進捗（" + scope.days() + "）", {new Board(&s, figures)},
      {{"内訳確認", [scope](Screen &s) {
          scope.hand(Via::Sentaku);
          s.show<TTANTOU_CARDSINTIXYOKUFRM>(&s);
        }}});
}
}  // namespace

namespace analytics {

CardCount Cards::all() const {
  CardCount sum;
  for (const CardCount &n : {users, offices, managers})
    sum = {sum.target + n.target, sum.created + n.created, sum.deleted + n.deleted};
  return sum;
}

Figures heldCards(Transaction &t, std::optional<qint64> staff) {
  const Scope whose{.staff = staff};
  BoardLine held{"全カード", {}};
  qint64 all = 0;
  for (const QString cards : {"HON_YUKOU where HON_CODE <> :FEDERATION", "SISETU_YUKOU where 1 = 1",
           "KEAMANE_ZAISYOKU where 1 = 1"}) {
    const qint64 count = t.integer("select count(*) from " + cards + whose.theirs(),
        {{"FEDERATION", Debtor::Federation}, {"STAFF", staff.value_or(0)}});
    held.figures << count;
    all += count;
  }
  held.figures << all;
  return {"利用者 事業者 ケアマネ 合計", {held}};
}

Cards cardsOf(Transaction &t, const Scope &scope) {
  Cards c;
  for (const Row &r : t.rows(counted(scope, false), given(scope)))
    for (const auto &[kind, n] :
        {std::pair{kinds[0], &c.users}, {kinds[1], &c.offices}, {kinds[2], &c.managers}}) {
      n->target += r.integer(kind + "_TARGET");
      n->created += r.integer(kind + "_CREATED");
      n->deleted += r.integer(kind + "_DELETED");
    }
  return c;
}

}  // namespace analytics

SCREEN(TCARDSAKUSEIZEN_FRM) {
  const CardProgress c = handedCards;
  Transaction t;
  const Figures held = heldCards(t, {});
  t.commit();
  Screen s(owner, "カ ー ド 作 成 進 捗");
  s.arrange(s.column({card(s, "保有カード", {new Board(&s, held)}, {{"担当者別", opens<TTANTOU_CARDITIFRM>}}),
      periodCard(s, "当月", Scope::thisMonth(), c.month), periodCard(s, "当期", Scope::thisTerm(), c.term),
      s.row({nullptr, s.closeButton()})}));
  s.resize(520, 0);
  return s.exec() == QDialog::Accepted;
}

SCREEN(TTANTOU_CARDSINTIXYOKUFRM) {
  List l = progress("担当者カード作成進捗（期間）", Scope::handed(Via::Sentaku), "期間");
  printAs(l, "担当者カード作成進捗（月間）",
      recaptioned(
          l.columns, {{"SYAIN", "担当名"}, {"RIYOU_RATE", "利用達成率"}, {"NET", "利用者増減"},
                         {"JIGIXYOU_TARGET", "事業目標"}, {"JIGIXYOU_CREATED", "事業作成"},
                         {"JIGIXYOU_RATE", "達成率"}, {"KEA_TARGET", "ケア目標"}, {"KEA_RATE", "達成率"}}),
      A4);
  return showAnalysis(owner, l);
}

SCREEN(TTANTOU_CARDSINTIXYOKUNENFRM) {
  List l = progress("担当者カード作成進捗（累積）", Scope::handed(Via::Kikan2), "作成期間");
  l.columns = recaptioned(l.columns, {{"NET", "利用増減"}}) + QList{countOf("利用者合計数", "RIYOU_HELD"),
                                                                  countOf("事業者合計数", "JIGIXYOU_EVER"),
                                                                  countOf("ケアマネ合計数", "KEA_EVER")};
  l.only = [active = l.only](const Row &r) { return active(r) || ofAllKinds(r, "EVER"); };
  printAs(l, "担当者カード作成進捗（累計）",
      recaptioned(l.columns,
          {{"SYAIN", "担当名"}, {"RIYOU_RATE", "利用達成率"}, {"NET", "利用者増減"},
              {"JIGIXYOU_RATE", "事業者達成率"}, {"KEA_CREATED", "ケアマネ作成"},
              {"RIYOU_HELD", "利用者合計"}, {"JIGIXYOU_EVER", "事業者合計"}, {"KEA_EVER", "ケアマネ合計"}}));
  return showAnalysis(owner, l);
}

SCREEN(TTANTOU_CARDITIFRM) {
  const Scope scope = Scope::thisMonth();
  return showAnalysis(
      owner, {
                 .title = "担当者別全カード一覧",
                 .rows = QString(R"(
                     select C.*, RIYOU_HELD + JIGIXYOU_HELD + KEA_HELD HELD, coalesce(S.SYAIN, '担当なし') SYAIN,
                       B.BUMON_NAME
                     from (%1) C
                       left join SYAIN S on S.SYAINCODE = C.STAFF
                       left join BUMON_T B on B.BUMON_CODE = S.BUMOM_CODE
                     order by S.BUMOM_CODE nulls last, S.SYAINCODE2)")
                             .arg(counted(scope)),
                 .with = given(scope),
                 .columns = {{"部門", "BUMON_NAME", 14}, {"担当名", "SYAIN", 16},
                     countOf("利用者カード数", "RIYOU_HELD"), countOf("事業者カード数", "JIGIXYOU_HELD"),
                     countOf("ケアマネ数", "KEA_HELD"), sumOf("合計", "HELD", 7)},
                 .open = forRowsStaff(opens<TTANTOU_CARDSYOUSAI_FRM>),
                 .only = [](const Row &r) { return r.integer("HELD") > 0; },
                 .note = "※担当者をダブルクリックするとカード詳細が、確認できます。",
             });
}
