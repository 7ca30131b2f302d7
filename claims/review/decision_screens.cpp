// The five steps that copy the federation's notice line by line: their lists, line dialogs and pickers.
#include "claims/reclaims/correction.h"
#include "payments/receivables/doors.h"
#include "platform/forms/families.h"
#include "screens.h"

using enum ReviewStep;

// Only a step's list leads to these doors: each works for the screen that opens it.
DOOR(THEN_HORIYU_TOUROKU_FRM);
DOOR(THEN_HORIYU_HEN_FRM);
DOOR(TZOUGEN_SINKI_FRM);
DOOR(TZOUGEN_HENKOU_FRM);
DOOR(THORIXYU_FUXTUKI_FRM);
DOOR(TKIXYUFU_SAITIXYOUSA_TOUROKU);
DOOR(TKADO_TOUROKU_FRM);
DOOR(TKADO_HEN_FRM);
DOOR(Tservice_master_frm);
DOOR(THORIXYU_FUXTUKI_INFRM);
DOOR(TZOUGEN_T_FRM);
DOOR(TKAGO_SIN_TFRM);

namespace {
using Opens = bool (*)(QWidget *);

struct Tally {  // a count and a total of the sheet, and what the lines make of them
  QString countCaption, totalCaption, count, total;
  Verdict::Code kind;
  QString summed;
};

struct StepList {
  ReviewStep step;
  QString title;  // "%1" is the review month, "%2" the payment month
  QList<Field> columns;
  QString sheetCaption, ownCaption;
  QList<Tally> tallies;
  Opens add, change = nullptr;
  QString empty = {};  // refuses to save no lines; a change screen never does
  QString note = {};
};

class StepScreen : public Screen {
public:
  StepScreen(QWidget *owner, const StepList &declared)
      : Screen(owner, QString(declared.title)
                          .replace("%1", monthInFocus().text())
                          .replace("%2", (monthInFocus() + 1).text())),
        r(declared.step, monthInFocus()),
        d(declared),
        registered(tallyColumns()) {
    r.lines.fields =
        QList<Field>{{"保険者名", "HOKENSYA", 12}, {"被保険者番号", "HIHOKENNNO", 13}, {"氏名", "NAME", 14}} +
        d.columns;
    grid = table(r.lines);
    if (d.change) grid->opened = [this](int line) { guarded([=, this] { enter(d.change, line); }); };
    QPushButton *adding = button("追加", [this] { enter(d.add, -1); });
    QWidget *compared = row({totals(d.sheetCaption, r.sheet), totals(d.ownCaption, registered)});
    compared->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Maximum);
    arrange(column({note(windowTitle()), compared, grid,
        note("※査定決定登録内容と同じ件数、単位数になるように登録をおこなってください。"), note(d.note),
        row({adding, button("削除", [this] { remove(); }), nullptr,
            button("閉じる", [this] { store(); })})}));
    follow(r.lines, grid, [this] { count(); });
    resize(1120, 520);
    grid->go(0);
    adding->setFocus();
  }

  Registration r;
  DecisionLine *entered = nullptr;  // by the dialog that is open

private:
  const StepList d;
  Record registered;
  Grid *grid;

  QList<Column> tallyColumns() const {
    QList<Column> all;
    for (const Tally &t : d.tallies) all << Column{t.count, Kind::Integer} << Column{t.total, Kind::Integer};
    return all;
  }
  QWidget *totals(const QString &caption, Record &of) {
    QList<Entry> boxes;
    for (const Tally &t : d.tallies)
      boxes << Entry{t.countCaption, fixed(of, t.count, 5, Look::Amount)}
            << Entry{t.totalCaption, fixed(of, t.total, 11, Look::Amount)};
    return panel(caption, boxes);
  }
  void count() {
    for (const Tally &t : d.tallies) {
      qint64 count = 0, total = 0;
      for (const Row &line : r.lines.all())
        if (line.integer("HENREI_F") == t.kind) {
          ++count;
          total += line.integer(t.summed);
        }
      put(registered, 0, {{t.count, count}, {t.total, total}});
    }
  }
  void enter(Opens dialog, int line) {
    DecisionLine decision(d.step);
    if (line >= 0) decision.resume(r.lines[line]);
    entered = &decision;
    if (!dialog(this)) return;
    r.put(decision, line);
    grid->go(line < 0 ? r.lines.size() - 1 : line);
  }
  void remove() {
    const int line = grid->row();
    if (line < 0 || !confirm("削除確認", "選択中の登録を削除します")) return;
    r.lines.remove(line);
    grid->go(qMin(line, r.lines.size() - 1));
  }
  void store() {
    if (!r.lines.size() && !d.empty.isEmpty()) throw Refused(d.empty);
    save([this](Transaction &t) { r.write(t); });
  }
};

class DecisionDialog : public Screen {
public:
  DecisionDialog(QWidget *owner, const QString &title)
      : Screen(owner, title), list(dynamic_cast<StepScreen &>(*owner)), l(*list.entered) {}
  const StepScreen &list;
  DecisionLine &l;

  QWidget *amount(const char *column) { return fixed(l, column, 9, Look::Amount); }
  QWidget *typed(const char *column) { return box(l, column, 9, Look::Amount); }

  QWidget *user(const std::function<void()> &pick, const QList<Entry> &more) {
    pickUser = pick;
    return panel("利用者登録", QList<Entry>{{"氏名", name}, {"被保険者番号", fixed(l, "HIHOKENNNO", 12)},
                                   {"保険者名", fixed(l, "HOKENSYA", 22)}} +
                                   more);
  }
  QWidget *user(Opens picker, const QList<Entry> &more) {
    return user([=, this] { picker(this); }, QList<Entry>{{"実績月", fixed(l, "NENTUKI", 18)}} + more);
  }

  QList<Entry> reason(ReasonKind::Code kind, const QString &note) {
    const auto choose = [=, this] {
      dmdata.dmINSATU_KUBUN = kind;
      if (show<THEN_RIYU_TFRM>(this))
        take(l, 0, {{"NAIYOU", &dmdata.dmMIKOMI_NAIYOU}, {"BIKOU", &dmdata.dmBIKOU}});
    };
    return {{"内容", withPicker(box(l, "NAIYOU", 60), choose), 3}, {note, box(l, "BIKOU", 24), 3}};
  }

  QWidget *withdrawal(QWidget *points) {
    const auto choose = [this] {
      if (show<TJIYU_TFRM>(this))
        take(l, 0, {{"MOUSITATE_JIKOU", &dmdata.dmMOUSITATE_JIKOU}, {"KAGO_J_CODE", &dmdata.dmJ_NO}});
    };
    return panel("過誤決定", {{"点数", points}, {"保険者負担額", typed("HOKENSYA_SIHARAI_GAKU")},
                                 {"過誤申立事由", picked(l, "MOUSITATE_JIKOU", choose, 44), 2}});
  }

  bool run(
      QList<QWidget *> panels, const std::function<void()> &lastCheck = [] {}) {
    const QString unchosen = l.step == Revivals ? "売上が、ありません" : "利用者が、選択されていません";
    const auto confirm = [&] {
      l.requireComplete(list.r.sheet.month);
      lastCheck();
      accept();
    };
    panels << row({aside("実績確認", [&] { viewRecord(*this, l.row(), unchosen); }), nullptr,
        button("閉じる", confirm)});
    arrange(column(panels));
    return exec() == Accepted;
  }

private:
  std::function<void()> pickUser;
  QWidget *name = picked(
      l, "NAME", [this] { pickUser(); }, 22);  // the cursor takes the boxes as they were made
};

// Pickers

DecisionDialog &dialogBehind(QWidget *owner) { return dynamic_cast<DecisionDialog &>(*owner); }

Picker offer(QWidget *owner, const QString &title, const QList<Field> &columns) {
  const DecisionDialog &d = dialogBehind(owner);
  const Offer offered = offeredFor(d.list.r.step, d.list.r.sheet.month);
  return {.title = title,
      .rows = offered.rows,
      .with = offered.with,
      .columns = columns,
      .chosen = [&d](const Row &r) { d.l.concern(r); }};
}

Picker earlierLines(QWidget *owner, const QString &title, const QString &served, const QString &reviewed) {
  return offer(owner, title,
      {{"コード", "HON_CODE", 7}, {"被保険者番号", "HIHOKENNNO", 13}, {"保険者", "HOKENSYA", 14},
          {"氏名", "NAME", 16}, {served, "NENTUKI", 17}, {reviewed, "SINNENTUKI", 17},
          {"単位", "TANI", 7, Look::Amount}});
}

Keep unanswered(QWidget *owner) {
  const Registration &r = dialogBehind(owner).list.r;
  return [&r](const Row &earlier) { return !r.answers(earlier.integer("MNO_ID")); };
}
}  // namespace

SCREEN(Tservice_master_frm) {
  Picker p = offer(owner, dialogBehind(owner).list.r.sheet.month.text() + "審査分",
      {{"コード", "HON_CODE", 7}, {"保険者", "HOKENSYA", 12}, {"被保険者番号", "HIHOKENNNO", 13},
          {"氏名", "NAME", 14}, {"振り仮名", "FURIGANA", 16}, {"実績年月", "NENTUKI", 17},
          {"単位", "TANI", 7, Look::Amount}, {"事業者名", "SISETU_NAME", 24},
          {"ケアマネ名", "KEA_NAME", 12}});
  p.searches = claimSearches("コード", "HIHOKENNNO");
  return pick(owner, p);
}

SCREEN(THORIXYU_FUXTUKI_INFRM) {
  Picker p = earlierLines(owner, "保留中一覧", "提供月", "請求月");
  p.only = unanswered(owner);
  if (std::ranges::none_of(connection->rows(p.rows, p.with), p.only))
    throw Refused("保留中の登録は、ありません");
  return pick(owner, p);
}

SCREEN(TZOUGEN_T_FRM) { return pick(owner, earlierLines(owner, "単位増減登録一覧", "実績月", "審査月")); }

SCREEN(TKAGO_SIN_TFRM) {
  Picker p = earlierLines(owner, "過誤申請一覧", "提供月", "請求月");
  p.columns << Field{"過誤申立事由", "KAGO_MOU_JIYU", 30};
  p.only = [free = unanswered(owner)](
               const Row &a) { return a.integer("KAGO_F") == Application::Made || free(a); };
  return pick(owner, p);
}

SCREEN(THEN_RIYU_TFRM) {
  return pick(owner,
      {.title = dmdata.dmINSATU_KUBUN == ReasonKind::Return ? "返戻・保留理由" : "審査増減理由",
          .rows =
              "select trim(RIYU) RIYU, trim(BIKOU) BIKOU from HENREI_RIYU_T where K_F = :KIND order by CODE",
          .with = {{"KIND", dmdata.dmINSATU_KUBUN}},
          .columns = {{"内容", "RIYU", 60}, {"備考", "BIKOU", 18}},
          .chosen = handing({{"RIYU", &dmdata.dmMIKOMI_NAIYOU}, {"BIKOU", &dmdata.dmBIKOU}})});
}

SCREEN(TJIYU_TFRM) {
  return pick(owner, {.title = "過誤申立事由",
                         .rows = "select CODE, trim(JIYU) JIYU from KAGO_JIYU_T order by CODE",
                         .columns = {{"コード", "CODE", 7}, {"事由", "JIYU", 44}},
                         .chosen = handing({{"CODE", &dmdata.dmJ_NO}, {"JIYU", &dmdata.dmMOUSITATE_JIKOU}})});
}

// Line dialogs

namespace {
bool enterReturn(QWidget *owner, const QString &title) {
  DecisionDialog d(owner, title);
  QWidget *user = d.user(show<Tservice_master_frm>, {{"単位", d.amount("TANI")}});
  QWidget *kind =
      d.row({d.fixed(d.l, "HENREI_F", 8, Look::Plain, {{Verdict::Returned, "返戻"}, {Verdict::Held, "保留"}}),
          d.button("返戻",
              [&] {
                d.l.set("HENREI_F", Verdict::Returned);
                d.focus("NAIYOU");
              }),
          d.button("保留",
              [&] {
                d.l.set("HENREI_F", Verdict::Held);
                d.focus("NAIYOU");
              }),
          nullptr});
  return d.run({user,
      d.panel("返戻・保留", QList<Entry>{{"区分", kind, 3}} << d.reason(ReasonKind::Return, "備考"), 3)});
}

bool enterUnitChange(QWidget *owner, const QString &title) {
  DecisionDialog d(owner, title);
  QWidget *user = d.user(show<Tservice_master_frm>, {{"単位", d.amount("TANI")}});
  const QList<Entry> units{{"確定単位数", d.typed("KAKUTEI_TANI")}, {"請求単位", d.amount("TANI")},
      {"単位増減数", d.amount("ZOUGEN_TANI")}};
  return d.run({user, d.panel("増減登録", units + d.reason(ReasonKind::UnitChange, "事由"), 3)});
}

Row paidClaim(qint64 HON_CODE, const Row &line, const QString &none) {
  const Rows claim = connection->rows(R"(
      select D.*, I.HOKENSYA_NAME from SEIKYU_DATA D left join HOKEN_T I on I.HOKENNO = D.HOKENO
      where D.HON_CODE = :USER and D.NEN + 0 = :NEN and D.TUKI = :TUKI)",
      {{"USER", HON_CODE}, {"NEN", line["NEN"]}, {"TUKI", line["TUKI"]}});
  if (claim.isEmpty()) throw Refused(none);
  if (claim[0].integer("NYUKIN_F") != ClaimPayment::Paid)
    throw Refused("該当提供月で国保入金がない為に、過誤決定登録は、できません");
  return claim[0];
}

void concernClaim(DecisionLine &l, const Row &claim) {
  l.copy(claim, {{"D_N", "D_N"}, {"HON_CODE", "HON_CODE"}, {"NAME", "NAME"}, {"HIHOKENNNO", "HIHOKENNNO"},
                    {"HOKENO", "HOKENNO"}, {"HOKENSYA_NAME", "HOKENSYA"}, {"SYAIN", "SYAIN"},
                    {"SYAIN_CODE", "SYAIN_CODE"}, {"SEIKATUHOGO_F", "SEIKATUHOGO_F"}, {"TANI2", "TANI"}});
}
}  // namespace

SCREEN(THEN_HORIYU_TOUROKU_FRM) { return enterReturn(owner, "返戻・保留登録"); }
SCREEN(THEN_HORIYU_HEN_FRM) { return enterReturn(owner, "返戻・保留登録変更"); }
SCREEN(TZOUGEN_SINKI_FRM) { return enterUnitChange(owner, "審査増減登録"); }
SCREEN(TZOUGEN_HENKOU_FRM) { return enterUnitChange(owner, "審査増減変更"); }

SCREEN(THORIXYU_FUXTUKI_FRM) {
  DecisionDialog d(owner, "保留復帰登録");
  return d.run({d.user(show<THORIXYU_FUXTUKI_INFRM>,
      {{"日数", d.typed("SERVICE_DAY")}, {"単位", d.typed("TANI")}, {"国保請求", d.amount("KOKU_SEIKYU")},
          {"公費請求", d.amount("KOU_SEIKYU")}})});
}

SCREEN(TKIXYUFU_SAITIXYOUSA_TOUROKU) {
  DecisionDialog d(owner, "給付費再調査決定通知内容登録");
  d.l.rule("KEXTUTEI_TANI", [&] {
    if (!d.l.integer("HON_CODE") && d.l.has("KEXTUTEI_TANI")) d.message("先に利用者を選択してください");
  });
  return d.run({d.user(show<TZOUGEN_T_FRM>, {{"内容", d.fixed(d.l, "NAIYOU", 56), 2}}),
      d.panel("再審査決定",
          {{"当初請求単位", d.amount("TANI")}, {"当初審査単位", d.amount("SYOKI_SINSA_TANI"), 2},
              {"決定単位", d.typed("KEXTUTEI_TANI")}, {"調整単位", d.amount("TIXYOUSEI_TANI")},
              {"保険者負担額", d.amount("HOKENSYA_SIHARAI_GAKU")}},
          3)});
}

SCREEN(TKADO_TOUROKU_FRM) {
  DecisionDialog d(owner, "過誤決定通知内容登録");
  return d.run({d.user(show<TKAGO_SIN_TFRM>, {}), d.withdrawal(d.amount("KAGO_TANI"))});
}

SCREEN(TKADO_HEN_FRM) {
  DecisionDialog d(owner, "過誤決定通知内容変更");
  DecisionLine &l = d.l;
  const auto pickAgain = [&] {
    refuseAny(
        {needs(l, "NEN", "提供年が、入力されていません"), needs(l, "TUKI", "提供月が、入力されていません")});
    if (!show<ThonzenkenSAKUfrm>(&d)) return;
    const Row claim = paidClaim(dmdata.dmHON_CODE, l.row(), "過去実績がない為に、過誤決定登録は、できません");
    concernClaim(l, claim);
    l.takeBack(claim.integer("KOKUKOUNYUKIN_GOUKEI"));
  };
  // Another month may have been typed: the money is then taken back from that month's claim.
  const auto followMonth = [&] {
    const Row claim =
        paidClaim(l.integer("HON_CODE"), l.row(), "過去提供実績がない為に、過誤決定登録は、できません");
    if (claim["D_N"] != l["D_N"]) concernClaim(l, claim);
  };
  return d.run(
      {d.user(pickAgain, {{"提供年月", d.month(l, "NEN", "TUKI")}}), d.withdrawal(d.typed("KAGO_TANI"))},
      followMonth);
}

// The lists

namespace {
bool registers(QWidget *owner, StepList step, const QString &empty) {
  step.empty = empty;
  return StepScreen(owner, step).exec();
}
bool changes(QWidget *owner, const StepList &step) { return StepScreen(owner, step).exec(); }

Field units(const QString &caption, const QString &column) {
  return {caption, column, int(caption.size()) * 2 + 1, Look::Amount};
}

StepList returns(const QString &served) {
  return {Returns, "返 戻 保 留 登録（%1審査分)",
      {{served, "NENTUKI", 17}, units("単位数", "TANI"), {"内容", "NAIYOU", 40}, {"備考", "BIKOU", 14},
          oneOf({"返戻・保留", "HENREI_F", 11}, choices("select CODE, NAIYOU from HENREI_T"))},
      "審査決定登録内容", "登録内容",
      {{"返戻件数", "返戻単位", "HENREI_KEN", "HENREI_GAKU", Verdict::Returned, "TANI"},
          {"保留件数", "保留単位", "HORIXYU_KEN", "HORIXYU_GAKU", Verdict::Held, "TANI"}},
      show<THEN_HORIYU_TOUROKU_FRM>, show<THEN_HORIYU_HEN_FRM>};
}

StepList unitChanges(const QString &title, const QString &served) {
  return {UnitChanges, title + "（%1審査分)",
      {{served, "NENTUKI", 17}, units("増減単位", "ZOUGEN_TANI"), units("確定単位", "KAKUTEI_TANI"),
          units("請求単位数", "TANI"), {"事由", "BIKOU", 14}, {"内容", "NAIYOU", 30}},
      "審査決定内容分", "登録分",
      {{"件数", "増減単位数", "ZOUGEN_KEN", "ZOUGEN_GAKU", Verdict::UnitsChanged, "ZOUGEN_TANI"}},
      show<TZOUGEN_SINKI_FRM>, show<TZOUGEN_HENKOU_FRM>};
}

StepList revivals() {
  return {Revivals, "保留復帰登録画面（%1審査分)", {{"提供年月", "NENTUKI", 17}, units("請求単位数", "TANI")},
      "審査決定登録", "登録分",
      {{"件数", "保留復帰単位", "HORIXYU_FU_KEN", "HORIXYU_FU_GAKU", Verdict::Revived, "TANI"}},
      show<THORIXYU_FUXTUKI_FRM>};
}

StepList rereviews(const QString &title, const QString &claimed, const QString &firstDecided) {
  return {Rereviews, title + "（%2入金分)",
      {{"実績年月", "NENTUKI", 17}, units(claimed, "TANI"), units(firstDecided, "SYOKI_SINSA_TANI"),
          units("決定単位", "KEXTUTEI_TANI"), units("調整単位", "TIXYOUSEI_TANI"),
          units("保険者負担額", "HOKENSYA_SIHARAI_GAKU")},
      "審査決定通知", "登録内容",
      {{"件数", "保険者負担額", "ZOUGEN_KEXTUTEI_KEN2", "ZOUGEN_KEXTUTEI_GAKU", Verdict::Reviewed,
          "HOKENSYA_SIHARAI_GAKU"}},
      show<TKIXYUFU_SAITIXYOUSA_TOUROKU>};
}

StepList withdrawals(const QString &title, Opens change) {
  return {Withdrawals, title + "（%2入金分)",
      {{"提供年月", "NENTUKI", 17}, {"過誤申立事由", "MOUSITATE_JIKOU", 36},
          {"点数", "KAGO_TANI", 8, Look::Amount}, units("保険者負担額", "HOKENSYA_SIHARAI_GAKU")},
      "審査決定内容", "登録内容",
      {{"過誤件数", "保険者負担金額", "KAGOSINSEI_KEN", "KAGO_SINSEI_GAKU", Verdict::TakenBack,
          "HOKENSYA_SIHARAI_GAKU"}},
      show<TKADO_TOUROKU_FRM>, change, {},
      "※過誤決定通知が、登録できるのは、当システムで過誤申請した利用者のみです。"};
}

constexpr auto noLines = "登録が登録されていません";
}  // namespace

SCREEN(THENREI_HORIXYU_FRM) { return registers(owner, returns("提供年月"), "登録がされていません"); }
SCREEN(THENREI_HORIXYU_HENKOUFRM) { return changes(owner, returns("実績月")); }
SCREEN(THENREI_ZOUGEN_TOUROKU_FRM) {
  return registers(owner, unitChanges("審査増減登録画面", "実績年月"), noLines);
}
SCREEN(THENREI_ZOUGEN_HENKOU_FRM) { return changes(owner, unitChanges("審査増減登録変更", "提供年月")); }
SCREEN(THENREI_HORIXYU_FUXTUKI_FRM) { return registers(owner, revivals(), noLines); }
SCREEN(THENREI_HORIXYU_FUXTUKIHEN_FRM) { return changes(owner, revivals()); }
SCREEN(TKAGO_TIXYOUSEI_TOUROKUFRM) {
  return registers(owner, rereviews("介護給付再調査決定通知書", "当初請求単位", "当初審査単位"), noLines);
}
SCREEN(TKAGO_TIXYOUSEI_HEN_FRM) {
  return changes(owner, rereviews("再審査決定登録変更", "請求単位数", "初期審査単位"));
}
SCREEN(TKAGO_TOUROKU_FRM) {
  return registers(owner, withdrawals("介護給付費過誤決定通知書", nullptr), "過誤登録が、されていません.");
}
SCREEN(TKAGO_TIXYOUSEI_HEN_FRM1) {
  return changes(owner, withdrawals("過誤調整登録変更", show<TKADO_HEN_FRM>));
}
