// Every case that is not paid yet, and the views from which the office takes its next step.
#include "app/working_dates.h"
#include "claims/monthly/doors.h"
#include "claims/monthly/records.h"
#include "claims/reclaims/correction.h"
#include "claims/reclaims/doors.h"
#include "platform/print/paper.h"
#include "rental/delivery/doors.h"
#include "screens.h"

static void handCase(const Row &line) {
  auto &d = dmdata;
  hand(line, {{"NO_ID", &d.dmMNO_ID}, {"D_N", &d.dmDEN_NO}, {"HON_CODE", &d.dmHON_CODE},
                 {"FUBI_GEN_CODE", &d.dmFUBI_GEN_CODE}});
}

void loadCase(Record &line) {
  line.load("select L.*, " + standingUnits() + " STANDING from SINSA_ZOUGEN_NAIYOU L where NO_ID = :NO",
      standingCodes + Parameters{{"NO", dmdata.dmMNO_ID}});
  if (!line.size()) throw Refused("該当する審査結果は、ありません。");
}

template <class Editor>
static void correctRecord(Screen &s, qint64 NO_ID) {
  const Row line = leadingLine(NO_ID);
  handCase(line);
  if (dmdata.dmFUBI_GEN_CODE != Cause::CareManager) dmdata.dmFUBI_GEN_CODE = Cause::Firm;
  if (line.integer("UNSENT") ? s.show<TSAISEIKYUGEN_TEISEIFRM>(&s) : s.show<Editor>(&s))
    s.show<TRINJI_TEISEI_INMAINFRM>(&s);
}

// How a claim goes on that came back through no fault of the firm's
static QString oncePlanIsCorrect(qint64 HENREI_F) {
  if (HENREI_F == Verdict::Returned)
    return "ケアマネ誤りの場合は、給付管理票が提出された後に、「国保未決請求進捗」の「そのまま再請求」を"
           "押してください。";
  const bool held = HENREI_F == Verdict::Held;
  return QString("ケアマネが給付管理票を提出すると、国保連が%1。\n審査結果が届いたら、%2で登録してください。")
      .arg(held ? "保留を復活させます" : "再審査します",
          held ? "「④保留復活登録」" : "「⑤介護給付費再審査決定通知」");
}

namespace {
// The handed line.
struct OpenCase : Record {
  OpenCase() : Record("SINSA_ZOUGEN_NAIYOU") { loadCase(*this); }
  QWidget *cause(Screen &s) {  // stored once it is chosen, whatever follows
    rule("FUBI_GEN_CODE", [this, &s] { s.write([this](Transaction &t) { apply(t); }); });
    s.onlySearches(*this);  // so that nothing is left to lose
    return s.choice(*this, "FUBI_GEN_CODE", choices("select CODE, GENIN from HEN_GENIN_T order by CODE"), 12);
  }
  QWidget *kind(Screen &s) {
    return s.fixed(*this, "HENREI_F", 10, Look::Plain, choices("select CODE, NAIYOU from HENREI_T"));
  }
  void write(Screen &s, bool (*letter)(QWidget *)) const {
    handCase(row());
    if (letter(&s)) s.accept();
  }
  void requireCause(Cause::Code cause, const QString &otherwise) const {
    if (integer("FUBI_GEN_CODE") != cause) throw Refused(otherwise, "FUBI_GEN_CODE");
  }
};

QWidget *nextSteps(Screen &s, const QStringList &groups, const QList<std::function<void()>> &steps) {
  const auto step = [&](const QString &group, const QString &caption, const std::function<void()> &take) {
    return s.panel(group, {{"", s.button(caption, take)}});
  };
  return s.row({step(groups[0], "お問い合わせ依頼", steps[0]), step(groups[1], "修正依頼作成", steps[1]),
      step("当社誤りの場合", "実績修正", steps[2])});
}
}  // namespace

SCREEN(THENREI_SATEI_HENFRM) {
  OpenCase c;
  const bool units = c.integer("HENREI_F") == Verdict::UnitsChanged;
  return viewCase(owner, "返戻・査定・保留対応処理・・画面", [&](Screen &s) {
    const auto inquire = [&] {
      c.requireCause(Cause::Unknown, "原因が、不明ではない場合この処理は、できません");
      c.write(s, units ? show<TTOIAWASE_ZOUGENFRM> : show<TTOIAWASE_FRM>);
    };
    const auto request = [&] {
      c.requireCause(Cause::CareManager, "原因がケアマネ誤りではない場合は、できません");
      c.write(s, units ? show<TSYUSEI_IRAI_ZOUGEN_FRM> : show<TSYUSEI_IRAIFRM>);
    };
    const auto correct = [&] {
      const bool accepts = units && c.integer("FUBI_GEN_CODE") == Cause::CareManager;  // his plan stands
      if (!accepts && !leadingLine(c.integer("NO_ID")).integer("UNSENT"))
        c.requireCause(Cause::Firm,
            "原因が、当社誤りではない場合は、修正できません。\n"
            "当社誤りの場合は、「原因」で「当社」を選んでください。\n" +
                oncePlanIsCorrect(c.integer("HENREI_F")));
      correctRecord<TSAISEIKYUGENFRM>(s, c.integer("NO_ID"));
      s.accept();
    };
    return s.column({s.panel("審査結果",
                         {{"区分", c.kind(s)}, {"返戻保留内容", s.fixed(c, "NAIYOU", 52), 2},
                             {"備考", s.fixed(c, "BIKOU", 20)}, {"単位", s.fixed(c, "TANI", 8, Look::Amount)},
                             {"確定単位", s.fixed(c, "STANDING", 8, Look::Amount)}, {"原因", c.cause(s)},
                             {"対応", s.fixed(c, "FUBI_TAIYOU", 20)}},
                         4),
        nextSteps(s, {"ケアマネ宛て問い合わせ", "ケアマネ誤りの場合"}, {inquire, request, correct})});
  });
}

SCREEN(TKAGO_KAKUNIN_FRM) {
  OpenCase c;
  return viewCase(owner, "過誤決定ケアマネ依頼対応画面", [&](Screen &s) {
    const auto correct = [&] {
      correctRecord<TSAISEIKYUGENKAGO_FRM>(s, c.integer("NO_ID"));
      s.accept();
    };
    return s.column(
        {s.panel("審査結果",
             {{"区分", c.kind(s)}, {"過誤申立事由", s.fixed(c, "MOUSITATE_JIKOU", 40)},
                 {"単位", s.fixed(c, "TANI", 8, Look::Amount)}, {"対応", s.fixed(c, "FUBI_TAIYOU", 20)}},
             4),
            nextSteps(s, {"過誤決定の問い合わせ確認", "過誤決定の修正依頼書"},
                {[&] { c.write(s, show<TKAGO_IRAI_FRM>); }, [&] { c.write(s, show<TKAGO_KANRI_FRM>); },
                    correct})});
  });
}

static void openCase(Listing &l, const Row &line) {
  if (!line.integer("D_N")) throw Refused("売上実績が、ありません");
  handCase(line);
  const qint64 kind = line.integer("HENREI_F");
  if (kind == Verdict::TakenBack) {
    dmdata.dmDEN_NO = leadingLine(line.integer("NO_ID")).integer("D_N");
    l.show<TKAGO_KAKUNIN_FRM>(&l);
  } else if (kind != Verdict::AppliedFor)
    l.show<THENREI_SATEI_HENFRM>(&l);
  else if (line.integer("KAGO_F") != Application::Decided)
    l.show<TKAGO_MOUSITATE_HENFRM>(&l);
  else
    correctRecord<TSAISEIKYUGENKAGO_FRM>(l, line.integer("NO_ID"));
}

static void claimAsItWas(Listing &l) {
  const Row line = l.current();
  const qint64 kind = line.integer("HENREI_F");
  if (kind != Verdict::Returned)
    throw Refused(
        "「そのまま再請求」は、返戻になった請求だけにできます。\n" +
        (kind < Verdict::TakenBack ? oncePlanIsCorrect(kind) : "過誤は、行を開いて対応してください。"));
  RecordCorrection c(Correcting::Resent, line.integer("D_N"), line.integer("NO_ID"));
  l.write([&](Transaction &t) {
    t.confirm("そのまま再請求", line.text("NAME").trimmed() + "様の" + servedIn(line).text() +
                                    "提供分を、\n同じ内容でもう一度請求します。");
    c.write(t);
  });
  l.reload();
}

static void removeApplication(Listing &l) {
  const qint64 line = l.current().integer("NO_ID");
  l.write([=](Transaction &t) { deleteApplication(t, line); });
  l.reload();
}

static void printCases(Listing &l) {
  preview(
      &l, Paper{.title = "国保未決請求進捗",
              .period = {},
              .rows = l.rows,
              .paper = A4Across,
              .columns = {{"審査月", "SINNENTUKI", 16}, {"区分", "HEN2", 8}, {"年月", "NENTUKI", 16},
                  {"処理日", "NIXYURIXYOKU_DAY", 10}, {"単位", "F_TANI", 7, Look::Amount},
                  {"氏名", "NAME", 14}, {"被保険者番号", "HIHOKENNNO", 12}, {"不備対応", "FUBI_TAIYOU", 16},
                  {"入金予定日", "NYUKIN_YO_DAY", 10}, {"返答予定日", "HENTOU_YO_DAY", 10},
                  {"処理進捗", "FUBI_SINTIXYOKU", 14}, {"原因", "GEN2", 8}}});
}

SCREEN(TKOKUHO_MIKETU_FRM) {
  return list(
      owner, {
                 .title = "国保未決請求処理進捗",
                 .rows = R"(
              select L.*, iif(L.HENREI_F = :CHANGED, L.ZOUGEN_TANI, L.TANI) F_TANI,
                L.NEN || '年' || L.TUKI || '月提供分' NENTUKI,
                iif(L.M_NEN = 0, '保留中',
                  coalesce(L.M_NEN, L.SINSA_NEN) || '年' || coalesce(L.M_TUKI, L.SINSA_TUKI)
                    || '月審査分') SINNENTUKI,
                trim(K.NAIYOU) HEN2, trim(G.GENIN) GEN2
              from SINSA_MIKETU L
                left join HENREI_T K on K.CODE = L.HENREI_F
                left join HEN_GENIN_T G on G.CODE = L.FUBI_GEN_CODE
              order by L.NEN, L.TUKI, L.HON_CODE, L.NO_ID)",
                 .with = {{"CHANGED", Verdict::UnitsChanged}},
                 .columns = {{"処理日", "NIXYURIXYOKU_DAY", 10}, {"年月", "NENTUKI", 16}, {"区分", "HEN2", 8},
                     {"審査月", "SINNENTUKI", 16}, {"被保険者番号", "HIHOKENNNO", 12}, {"氏名", "NAME", 13},
                     {"単位", "F_TANI", 6, Look::Amount}, {"原因", "GEN2", 8},
                     {"不備対応", "FUBI_TAIYOU", 14}, {"処理進捗", "FUBI_SINTIXYOKU", 14},
                     {"返答予定日", "HENTOU_YO_DAY", 10}, {"入金予定", "NYUKIN_YO_DAY", 10}},
                 .open = openCase,
                 .buttons = {{"そのまま再請求", claimAsItWas},
                     {"過誤申請追加",
                         [](Listing &l) {
                           l.show<TKAGO_SINSEI_SAKUSEI>(&l);
                           l.reload();
                         }},
                     {"過誤申請削除", removeApplication}, {"印刷", printCases}},
             });
}
