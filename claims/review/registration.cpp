// The summary sheet of a review month, and the decisions that must add up to it.
#include "app/code_names.h"
#include "app/codes.h"
#include "app/working_dates.h"
#include "claims/balance.h"
#include "claims/reclaims/correction.h"
#include "customers/codes.h"
#include "platform/database/batch.h"
#include "review.h"

using enum ReviewStep;

UnitValue unitValue(qint64 units, qint64 SEIKATUHOGO_F, qint64 HOKEN_RITU) {
  if (SEIKATUHOGO_F == Assistance::Alone) return {0, units * 10};
  if (SEIKATUHOGO_F == Assistance::BesideInsurance) return {units * 9, units};
  return {Decimal::divide(units * HOKEN_RITU, 10), 0};
}

Row lastClaimed(qint64 NO_ID) {
  return connection->row(R"(
      select C.* from rdb$database left join SERVICE_MASTER C on C.NO_ID = (
        select first 1 X.NO_ID
        from SERVICE_MASTER M join SERVICE_MASTER X
          on X.HON_CODE = M.HON_CODE and X.NEN + 0 = M.NEN and X.TUKI = M.TUKI and X.NO_ID + 0 <= M.NO_ID
        where M.NO_ID = :NO and X.KOKUHO_SEIKYU + X.KOUHI_SEIKYU > 0 order by X.NO_ID + 0 desc))",
      {{"NO", NO_ID}});
}

Parameters reviewOf(Month m) {
  const Month paid = m + 1;
  return {{"M_NEN", m.year}, {"M_TUKI", m.month}, {"M_FIRST", m.first()}, {"FU_NEN", paid.year},
      {"FU_TUKI", paid.month}, {"FU_FIRST", paid.first()}, {"FU_LAST", paid.last()},
      {"RETURNED", Verdict::Returned}, {"HELD", Verdict::Held}, {"CHANGED", Verdict::UnitsChanged},
      {"TAKEN_BACK", Verdict::TakenBack}, {"REVIVED", Verdict::Revived}, {"REVIEWED", Verdict::Reviewed},
      {"APPLIED", Verdict::AppliedFor}};
}

// The sheet

static const QString ofMonth = " where M_NEN = :M_NEN and M_TUKI = :M_TUKI";
constexpr auto confirmedAlready = "審査結果は、すでに確定済みです";
constexpr auto changedMeanwhile = "この審査結果は、他の端末で変更されています。画面を開き直してください。";

// Gives the number of the month's rows, which nobody else changes before the commit.
static qsizetype lockOpenMonth(Transaction &t, Month m) {
  Cycle::locked(t);
  const Rows sheet = t.rows("select S_KAKUNIN_F from SINSA_ZOUGEN_MASTER" + ofMonth, reviewOf(m));
  if (!sheet.isEmpty() && sheet[0].integer("S_KAKUNIN_F") == CycleStep::Done) throw Refused(confirmedAlready);
  return sheet.size();
}

ReviewSheet::ReviewSheet(Month m) : Record("SINSA_ZOUGEN_MASTER"), month(m) {
  Transaction t;
  read(t);
  static const QStringList groups{"HENREI", "ZOUGEN", "HORIXYU", "HORIXYU_FU"};
  for (const QString figure : {"_KEN", "_GAKU"})
    for (const QString &group : groups)
      rule(group + figure, [this, figure] {
        qint64 sum = 0;
        for (const QString &each : groups) sum += integer(each + figure);
        set("SEIKYU_SA" + figure, sum);
      });
  for (const char *column : {"HENREI_GAKU", "HORIXYU_GAKU", "HORIXYU_FU_GAKU"})
    check(column, [column](const Row &, const Value &units) {
      if (units.index() && std::get<qint64>(units) < 0)
        throw Refused("返戻・保留の単位は、プラスで入力してください。", column);
    });
}

void ReviewSheet::read(Transaction &t) {
  load(t, "select * from SINSA_ZOUGEN_MASTER" + ofMonth, reviewOf(month));
  if (!size()) ::put(*this, add(), {{"M_NEN", month.year}, {"M_TUKI", month.month}});
}

bool ReviewSheet::confirmed() const { return integer("S_KAKUNIN_F") == CycleStep::Done; }
void ReviewSheet::requireOpen() const { refuseAny({{confirmed(), confirmedAlready}}); }

void ReviewSheet::requireBalanced() const {
  const auto differ = [this](const char *told, const char *registered, const QString &message) {
    const auto figure = [this](const char *column) { return display(integer(column), Look::Amount); };
    return Case{integer(told) != integer(registered),
        message + QString("\n\n①の合計　%1\n登録内容の合計　%2").arg(figure(told), figure(registered))};
  };
  // Decisions that are registered count even where the sheet tells of none: they would be archived.
  const auto amountsDiffer = [&](const char *count, const char *told, const char *registered,
                                 const QString &message) {
    Case c = differ(told, registered, message);
    c.holds = c.holds && (integer(count) > 0 || integer(registered));
    return c;
  };
  refuseAny({
      {isNew(0), "審査決定が、登録されていません"},
      {confirmed(), confirmedAlready},
      differ("HENREI_GAKU", "JT_HENREIGAKU", "返戻内容が、登録されていないもしくは、登録に誤りがあります"),
      differ("HORIXYU_GAKU", "JT_HORIXYUGAKU", "保留内容が、登録されていないもしくは、登録に誤りがあります"),
      differ(
          "ZOUGEN_GAKU", "JT_ZOUGENGAKU", "審査増減内容が、登録されていないもしくは、登録に誤りがあります"),
      differ("HORIXYU_FU_GAKU", "JT_FUXTUKATU_GAKU",
          "保留復活内容が、登録されていないもしくは、登録に誤りがあります"),
      amountsDiffer("ZOUGEN_KEXTUTEI_KEN2", "ZOUGEN_KEXTUTEI_GAKU", "ZOUGEN_KEXTUTEI_GAKU2",
          "再審査決定通知が、登録されていないまたは、入力単位に誤りがあります."),
      amountsDiffer("KAGOSINSEI_KEN", "KAGO_SINSEI_GAKU", "KAGO_SINSEI_GAKU2",
          "過誤決定登録が、登録されていないまたは、入力単位に誤りがあります"),
  });
}

void ReviewSheet::write(Transaction &t) {
  if (isNew(0)) refuseAny({needs(*this, "TOU_SYAIN_CODE", "登録者を登録してください")});
  if (lockOpenMonth(t, month) && isNew(0)) throw Refused(changedMeanwhile);
  apply(t);
}

// One decision

static void keepTexts(RowSet &lines) {
  lines.keep("HOKENSYA", Kind::Text);
  lines.compute("NENTUKI", Kind::Text, [](const Row &l) {
    const Month served = servedIn(l);
    return served.year ? Value(served.text() + "提供分") : Value();
  });
}

static Verdict::Code kindOf(ReviewStep step) {
  constexpr Verdict::Code kinds[]{
      Verdict::Returned, Verdict::UnitsChanged, Verdict::Revived, Verdict::Reviewed, Verdict::TakenBack};
  return kinds[int(step)];
}

DecisionLine::DecisionLine(ReviewStep step) : Record("SINSA_ZOUGEN_NAIYOU"), step(step) {
  keepTexts(*this);
  start();
  if (step != Returns) set("HENREI_F", kindOf(step));
  const auto valueOf = [this](const char *units) {
    return unitValue(
        integer(units), integer("SEIKATUHOGO_F"), lastClaimed(integer("D_N")).integer("HOKEN_RITU"));
  };
  const auto reckon = [this, valueOf, step] {
    if (step == Revivals) {  // perhaps fewer than were held
      const UnitValue revived = valueOf("TANI");
      ::put(*this, 0, {{"KOKU_SEIKYU", revived.insurance}, {"KOU_SEIKYU", revived.funds}});
    }
    if (step == UnitChanges) {
      set("ZOUGEN_TANI", integer("KAKUTEI_TANI") - integer("TANI"));
      const UnitValue decided = valueOf("KAKUTEI_TANI");
      ::put(*this, 0, {{"KAKU_KOKUHO_SEIKYU", decided.insurance}, {"KAKU_KOUHI_SEIKYU", decided.funds}});
    }
    if (step == Rereviews) {
      set("TIXYOUSEI_TANI", integer("KEXTUTEI_TANI") - integer("SYOKI_SINSA_TANI"));
      set("HOKENSYA_SIHARAI_GAKU", valueOf("TIXYOUSEI_TANI").total());
    }
    if (step == Withdrawals) set("HOKENSYA_SIHARAI_GAKU", valueOf("KAGO_TANI").total());
  };
  for (const char *column : {"TANI", "KAKUTEI_TANI", "KEXTUTEI_TANI", "KAGO_TANI"}) rule(column, reckon);
  for (const char *column : {"TANI", "KAKUTEI_TANI", "KEXTUTEI_TANI"})
    check(column, [column](const Row &, const Value &v) {
      if (v.index() && std::get<qint64>(v) < 0) throw Refused("単位数は、0以上で入力してください", column);
    });
}

void DecisionLine::concern(const Row &offered) {
  for (const char *column : {"D_N", "HON_CODE", "NAME", "HIHOKENNNO", "HOKENNO", "HOKENSYA", "NEN", "TUKI",
           "SEIKATUHOGO_F", "SYAIN", "SYAIN_CODE", "SERVICE_DAY", "TANI", "KOKU_SEIKYU", "KOU_SEIKYU"})
    set(column, offered[column]);
  if (step < Revivals) return;
  set("MNO_ID", offered["MNO_ID"]);
  if (step == Revivals) return;
  copy(offered, {{"NAIYOU", "NAIYOU"}, {"BIKOU", "BIKOU"}});
  if (step == Rereviews)
    return copy(offered, {{"KAKUTEI_TANI", "SYOKI_SINSA_TANI"}, {"TANI", "KEXTUTEI_TANI"}});
  set("KAGO_JIXYU_CODE", offered["KAGO_JIXYU_CODE"]);
  takeBack(offered.integer("PAID"));
}

void DecisionLine::takeBack(Yen paid) {
  set("KAGO_TANI", -integer("TANI"));
  if (paid > 0) set("HOKENSYA_SIHARAI_GAKU", -paid);
}

static void copyLine(const Row &from, RowSet &into, int line) {
  for (const Column &c : *from.columns)
    if (c.name != "NO_ID" && c.name != "NENTUKI") into.set(line, c.name, from[c.name]);
}

void DecisionLine::resume(const Row &listed) { copyLine(listed, *this, 0); }

void DecisionLine::requireComplete(Month reviewed) const {
  const Row l = row();
  const Case claim = needs(l, "TANI", "利用者を登録してください").at("NAME"),
             user = needs(l, "HON_CODE", "利用者を登録してください").at("NAME"),
             reason = needs(l, "NAIYOU", "内容を選択するか、入力してください");
  switch (step) {
    case Returns:
      return refuseAny({claim, needs(l, "HENREI_F", "返戻もしくは、保留を選択してください"), reason});
    case UnitChanges:
      return refuseAny({claim, {!integer("ZOUGEN_TANI"), "増減単位が、ありません", "KAKUTEI_TANI"}, reason});
    case Revivals:
      return refuseAny({needs(l, "TANI", "単位を入力してください"),
          needs(l, "SERVICE_DAY", "サービス日数を入力してください"),
          needs(l, "HON_CODE", "利用を登録してください")});
    case Rereviews:
      return refuseAny(
          {user, {servedIn(l) >= reviewed, "ありえない提供月が、入力されています。提供月を確認してください"},
              needs(l, "TIXYOUSEI_TANI", "調整単位を入力してください").at("KEXTUTEI_TANI")});
    case Withdrawals:
      return refuseAny({user, needs(l, "KAGO_TANI", "点数を入力してください"),
          {integer("KAGO_TANI") > 0, "点数は、マイナスを入力してください", "KAGO_TANI"},
          {integer("HOKENSYA_SIHARAI_GAKU") > 0, "保険者負担額は、マイナスを入力してください",
              "HOKENSYA_SIHARAI_GAKU"},
          needs(l, "KAGO_J_CODE", "過信申立事由が、選択されていません").at("MOUSITATE_JIKOU")});
  }
}

const Parameters standingCodes{{"REVIEWED", Verdict::Reviewed}, {"CONFIRMED", VerdictState::Confirmed},
    {"REVIVED", Verdict::Revived}, {"TAKEN_BACK", Verdict::TakenBack}};
QString standingUnits() {
  return R"(coalesce((
      select first 1 A.KEXTUTEI_TANI from SINSA_ZOUGEN_NAIYOU A
      where A.MNO_ID = L.NO_ID and A.HENREI_F = :REVIEWED and A.KAKUNIN_F = :CONFIRMED order by A.NO_ID desc), (
      select max(E.SINSA_TANI) from SEIKYU_NYUKIN_HOKAN E
      where E.HON_CODE = L.HON_CODE and E.NEN = L.NEN and E.TUKI = L.TUKI and E.HENREI_F = :REVIVED
        and E.MNO_ID = L.NO_ID and not exists (
          select 1 from SEIKYU_NYUKIN_HOKAN B
          where B.HON_CODE = E.HON_CODE and B.NEN = E.NEN and B.TUKI = E.TUKI and B.HENREI_F = :TAKEN_BACK
            and B.NO_ID > E.NO_ID)),
    L.KAKUTEI_TANI))";
}

QString isTakenBack() {
  return "exists (select 1 from SINSA_ZOUGEN_NAIYOU X"
         " join SINSA_ZOUGEN_MASTER S on S.M_NEN = X.SINSA_NEN and S.M_TUKI = X.SINSA_TUKI"
         " where (X.NO_ID = L.NO_ID or X.MNO_ID = L.NO_ID) and X.HENREI_F = :TAKEN_BACK"
         " and S.S_KAKUNIN_F = :DONE)";
}

// The earlier decisions that a step answers. A revived hold and a cut that was given back in full must not be
// paid twice. A hold that the office has corrected to nothing may still be revived.
static QString answeredBy(ReviewStep step) {
  const QString ofTwoYears = "L.SINSA_NEN * 12 + L.SINSA_TUKI >= (:M_NEN - 2) * 12 + :M_TUKI";
  switch (step) {
    case Revivals:
      return QString(R"(
          L.HENREI_F = :HELD and (L.KAKUNIN_F = :CONFIRMED and L.NYUKIN_F = :OPEN
            or L.KAKUNIN_F = :SETTLED and %1) and not exists (
            select 1 from SINSA_ZOUGEN_NAIYOU A
            where A.MNO_ID = L.NO_ID and not (A.FU_NEN = :FU_NEN and A.FU_TUKI = :FU_TUKI)))")
          .arg(ofTwoYears);
    case Rereviews:
      return QString(R"(
          L.HENREI_F = :CHANGED and L.KAKUNIN_F >= :CONFIRMED and L.TANI <> %1 and %2)")
          .arg(standingUnits(), ofTwoYears);
    default:
      return R"(
          L.HENREI_F = :APPLIED and (L.KAGO_F = :MADE or exists (
            select 1 from SINSA_ZOUGEN_NAIYOU A
            where A.MNO_ID = L.NO_ID and A.FU_NEN = :FU_NEN and A.FU_TUKI = :FU_TUKI)))";
  }
}

// Whatever the federation's sheet tells can be registered, also about a case that the office has closed.
Offer offeredFor(ReviewStep step, Month m) {
  const Parameters with =
      reviewOf(m) + Parameters{{"RED", RecordKind::Red}, {"VALID", Validity::Valid},
                        {"CONFIRMED", VerdictState::Confirmed}, {"SETTLED", VerdictState::Settled},
                        {"OPEN", ClaimPayment::Open}, {"MADE", Application::Made},
                        {"CORRECTED", VerdictAnswer::Corrected}};
  // What was held may come back after all, or be held again.
  const QString held = step != Returns ? "" : R"(union select L.D_N from SINSA_ZOUGEN_NAIYOU L
            where L.AKA_KURO_F <> :CORRECTED and not exists (
              select 1 from SINSA_ZOUGEN_NAIYOU R
              where R.D_N = L.D_N and R.HENREI_F = :RETURNED and R.KAKUNIN_F = :CONFIRMED)
              and )" + answeredBy(Revivals);
  if (step < Revivals)
    return {QString(R"(
        select M.NO_ID D_N, M.HON_CODE, H.NAME, H.FURIGANA, H.SISETU_NAME, H.KEA_NAME,
          trim(M.HIHOKENNNO) HIHOKENNNO, M.HOKENNO, I.HOKENSYA_NAME HOKENSYA, M.NEN, M.TUKI,
          M.NEN || '年' || M.TUKI || '月提供分' NENTUKI, M.TANI, M.KOKUHO_SEIKYU KOKU_SEIKYU,
          M.KOUHI_SEIKYU KOU_SEIKYU, M.SEIKATUHOGO_F, M.SYAIN, M.SYAIN_CODE, M.SERVICE_DAY
        from (select NO_ID from SERVICE_MASTER where M_NEN = :M_NEN and M_TUKI = :M_TUKI %1) C
          join SERVICE_MASTER M on M.NO_ID = C.NO_ID
          left join HON_MASTER H on H.HON_CODE = M.HON_CODE
          left join HOKEN_T I on I.HOKENNO = M.HOKENNO
        where M.MUKOU_F = :VALID and M.AKA_KURO_F <> :RED
          and coalesce(M.KOKUHO_SEIKYU, 0) + coalesce(M.KOUHI_SEIKYU, 0) <> 0
        order by M.HON_CODE, M.NO_ID)")
                .arg(held),
        with};
  return {QString(R"(
      select L.NO_ID MNO_ID, L.D_N, L.HON_CODE, L.NAME, L.HIHOKENNNO, L.HOKENNO, I.HOKENSYA_NAME HOKENSYA,
        L.NEN, L.TUKI, L.NEN || '年' || L.TUKI || iif(L.HENREI_F = :CHANGED, '月実績分', '月提供分') NENTUKI,
        coalesce(L.SINSA_NEN, L.M_NEN) || '年' || coalesce(L.SINSA_TUKI, L.M_TUKI) || '月審査分' SINNENTUKI,
        L.TANI, %1 KAKUTEI_TANI, L.KOKU_SEIKYU, L.KOU_SEIKYU, L.SEIKATUHOGO_F, L.SYAIN,
        L.SYAIN_CODE, L.SERVICE_DAY, L.NAIYOU, L.BIKOU, L.KAGO_F, L.KAGO_JIXYU_CODE, L.KAGO_MOU_JIYU,
        (select D.KOKUKOUNYUKIN_GOUKEI from SEIKYU_DATA D
          where D.HON_CODE = L.HON_CODE and D.NEN = L.NEN and D.TUKI = L.TUKI) PAID
      from SINSA_ZOUGEN_NAIYOU L left join HOKEN_T I on I.HOKENNO = L.HOKENNO
      where %2
      order by L.NO_ID)")
              .arg(standingUnits(), answeredBy(step)),
      with};
}

// A step's decisions

Offer Registration::storedLines() const {
  const QString kind = step == Returns ? "HENREI_F in (:RETURNED, :HELD)" : "HENREI_F = :KIND";
  const QString month = step < Revivals ? "SINSA_NEN = :M_NEN and SINSA_TUKI = :M_TUKI"
                                        : "FU_NEN = :FU_NEN and FU_TUKI = :FU_TUKI";
  return {"select * from SINSA_ZOUGEN_NAIYOU where " + kind + " and " + month + " order by NO_ID",
      reviewOf(sheet.month) + Parameters{{"KIND", kindOf(step)}}};
}

Registration::Registration(ReviewStep step, Month m) : step(step), sheet(m) {
  keepTexts(lines);
  const Offer mine = storedLines();
  lines.load(mine.rows, mine.with);
  stored = lines.all();
  const Choices insurers = insurerNames();
  for (int i = 0; i < lines.size(); ++i) lines.set(i, "HOKENSYA", insurers.text(lines[i]["HOKENNO"]));
}

void Registration::put(const DecisionLine &decision, int inPlaceOf) {
  decision.requireComplete(sheet.month);
  const Row given = decision.row();
  for (int i = 0; i < lines.size(); ++i) {
    const auto same = [&](const char *column) { return lines[i][column] == given[column]; };
    if (i != inPlaceOf && same("HON_CODE") && same("NEN") && same("TUKI"))
      throw Refused("利用者と実績月が、重複しています");
  }
  copyLine(given, lines, inPlaceOf < 0 ? lines.add() : inPlaceOf);
}

void Registration::stamp(int line) {
  const Month m = sheet.month, paid = m + 1;
  Parameters stamps{{"KAKUNIN_F", VerdictState::Open}, {"NYUKIN_F", ClaimPayment::Open},
      {"AKA_KURO_F", VerdictAnswer::None},
      {"H_F", step < Revivals ? VerdictRole::Opens : VerdictRole::Answers}};
  if (step != Revivals) stamps << Parameters{{"SINSA_NEN", m.year}, {"SINSA_TUKI", m.month}};
  if (step == Returns) stamps << Parameter{"TOUROKU_DAY", Clock::today()};
  if (step == Withdrawals) stamps << Parameter{"KAGO_KANRIXYOU_F", WithdrawalCase::Followed};
  if (step < Revivals)
    stamps << Parameters{{"M_NEN", m.year}, {"M_TUKI", m.month}, {"TOU_SYAIN", sheet["TOU_SAYIN"]},
        {"TOU_SYAIN_CODE", sheet["TOU_SYAIN_CODE"]}};
  else
    stamps << Parameters{{"FU_NEN", paid.year}, {"FU_TUKI", paid.month}};
  ::put(lines, line, stamps);
}

// Without its decision a line stands as the office had left it.
void Registration::markAnswered(Transaction &t, const QList<Row> &decisions, bool decided) const {
  if (step < Revivals) return;
  static const QString
      withdrawn =
          "NIXYURIXYOKU_DAY = :TODAY, FUBI_TAIYOU = '再申請可能', FUBI_SINTIXYOKU = '過誤審査決定',"
          " KAGO_F = :DECIDED",
      appliedFor = QString(
          "NIXYURIXYOKU_DAY = TOUROKU_DAY, FUBI_TAIYOU = '%1', FUBI_SINTIXYOKU = '%2',"
          " KAGO_F = :MADE")
                       .arg(appliedForWithdrawal.done, appliedForWithdrawal.standing),
      paid = "NIXYURIXYOKU_DAY = :TODAY, FUBI_SINTIXYOKU = '入金決定', NYUKIN_YO_DAY = :FU_LAST",
      open = QString(
          "NIXYURIXYOKU_DAY = null, FUBI_SINTIXYOKU = decode(FUBI_TAIYOU, '%1', '%2', '%3', '%4'),"
          " NYUKIN_YO_DAY = null")
                 .arg(askedToCorrect.done, askedToCorrect.standing, inquired.done, inquired.standing);
  const QString &marks = step == Withdrawals ? (decided ? withdrawn : appliedFor) : (decided ? paid : open);
  Batch batch;
  for (const Row &d : decisions)
    batch.add("update SINSA_ZOUGEN_NAIYOU set " + marks + " where NO_ID = :NO",
        reviewOf(sheet.month) +
            Parameters{{"NO", d["MNO_ID"]}, {"DECIDED", Application::Decided}, {"MADE", Application::Made}},
        [&](qint64 found) {
          if (decided && !found) throw Refused(d.text("NAME") + "様の過誤申請は、削除されています。");
        });
  batch.run(t);
}

void Registration::writeTotals(Transaction &t) const {
  const auto sum = [this](const char *column, Verdict::Code kind) {
    qint64 all = 0;
    for (const Row &l : lines.all()) all += l.integer("HENREI_F") == kind ? l.integer(column) : 0;
    return all;
  };
  static const std::pair<QString, const char *> totals[]{
      {"HENREI_F = :ON, JT_HORIXYUGAKU = :HOLDS, JT_HENREIGAKU", "TANI"},
      {"ZOUGEN_F = :ON, JT_ZOUGENGAKU", "ZOUGEN_TANI"}, {"FUXTUKATU_F = :ON, JT_FUXTUKATU_GAKU", "TANI"},
      {"ZOUGEN_KEXTUTEI_GAKU2", "HOKENSYA_SIHARAI_GAKU"}, {"KAGO_SINSEI_GAKU2", "HOKENSYA_SIHARAI_GAKU"}};
  const auto &[columns, summed] = totals[int(step)];
  t.run("update SINSA_ZOUGEN_MASTER set " + columns + " = :SUM" + ofMonth,
      reviewOf(sheet.month) + Parameters{{"ON", Mark::On}, {"SUM", sum(summed, kindOf(step))},
                                  {"HOLDS", sum("TANI", Verdict::Held)}});
}

void Registration::write(Transaction &t) {
  if (!lockOpenMonth(t, sheet.month)) throw Refused("審査決定が、登録されていません");
  const Offer mine = storedLines();
  const auto unchanged = [](const Row &now, const Row &then) {
    return now.values == then.values.first(now.values.size());
  };
  if (!std::ranges::equal(t.rows(mine.rows, mine.with), stored, unchanged)) throw Refused(changedMeanwhile);
  for (int i = 0; i < lines.size(); ++i) stamp(i);
  markAnswered(t, stored, false);
  markAnswered(t, lines.all(), true);
  lines.apply(t);
  for (const Row &was : stored) restateClaim(t, was);  // without it an older case may be the last one again
  writeTotals(t);
}
