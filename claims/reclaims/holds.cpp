// Claims that the office holds back: their list, their deadlines, and the menu for those of earlier months.
#include "app/carried.h"
#include "claims/monthly/doors.h"
#include "correction.h"
#include "deadline.h"
#include "doors.h"
#include "platform/database/revision.h"
#include "platform/forms/listing.h"
#include "platform/forms/menu.h"
#include "platform/print/paper.h"
#include "rental/delivery/doors.h"

static Month earliestDeadline() { return Month::current() - 1; }

QWidget *heldUntilBoxes(Screen &s, Record &hold) {
  const auto numbers = [](qint64 first, qint64 last) {
    Choices all{{Value(), {}}};
    all.append(numberChoices(first, last));
    return all;
  };
  const qint64 first = earliestDeadline().year, last = Clock::today().year() + 3,
               stored = hold.has("KIGEN_NEN") ? hold.integer("KIGEN_NEN") : first;
  return s.row({s.choice(hold, "KIGEN_NEN", numbers(qMin(stored, first), qMax(stored, last)), 5),
      s.note("年"), s.choice(hold, "KIGEN_TUKI", numbers(1, 12), 3), s.note("月まで")});
}

Month deadlineIn(const Row &hold) {
  refuseAny({needs(hold, "KIGEN_NEN", "保留期限（年）を入力してください。"),
      needs(hold, "KIGEN_TUKI", "保留期限（月）を入力してください。")});
  return Month(int(hold.integer("KIGEN_NEN")), int(hold.integer("KIGEN_TUKI")));
}

void requireDeadline(const Row &hold) {
  const bool isOver = deadlineIn(hold) < earliestDeadline();
  refuseAny({{isOver, "保留期限が、過ぎています。", "KIGEN_TUKI"},
      needs(hold, "FB_MESSAGE", "保留理由を入力してください。")});
}

void changeDeadline(Transaction &t, const Row &hold) {
  requireDeadline(hold);
  const Month deadline = deadlineIn(hold);
  const Parameters p{{"NO", hold["D_N"]}, {"NEN", deadline.year}, {"TUKI", deadline.month},
      {"FIRST", deadline.first()}, {"REASON", hold["FB_MESSAGE"]}};
  revise(t, "SERVICE_MASTER", "NO_ID = :NO", p);
  if (!t.run("update HORIXYU_RIST set KIGEN_NEN = :NEN, KIGEN_TUKI = :TUKI, KIGEN_DAY = :FIRST,"
             " FB_MESSAGE = :REASON where D_N = :NO",
          p))
    throw Refused("この実績は、保留中ではありません。");
}

SCREEN(THORIXYU_MENTE_FRM) {
  Record hold;
  hold.load("select * from HORIXYU_RIST where D_N = :NO", {{"NO", dmdata.dmDEN_NO}});
  if (!hold.size()) throw Refused("この実績は、保留中ではありません。");
  Screen s(owner, "保留期限変更");
  const auto close = [&] {
    s.save([&](Transaction &t) { changeDeadline(t, hold); },
        [&] {
          hand(hold.row(), {{"KIGEN_NEN", &dmdata.dmKIGEN_NEN}, {"KIGEN_TUKI", &dmdata.dmKIGEN_TUKI},
                               {"FB_MESSAGE", &dmdata.dmKOUDOU_NAIYOU}});
        });
  };
  s.arrange(s.column({s.panel(hold.text("NAME"),
                          {{"保留期限", s.row({heldUntilBoxes(s, hold), nullptr})},
                              {"保留理由", s.box(hold, "FB_MESSAGE", 50)}},
                          1),
      s.row({nullptr, s.button("閉じる", close)})}));
  return s.exec() == QDialog::Accepted;
}

SCREEN(TSAISEIKYU_MENU_FRM) {
  const qint64 held = dmdata.dmDEN_NO, user = dmdata.dmHON_CODE;
  qint64 result = Answer::None;
  const auto ofHold = [=](const Command &open) -> Command {
    return [=](Screen &s) {
      dmdata.dmDEN_NO = held;
      dmdata.dmHON_CODE = user;
      open(s);
    };
  };
  const Command postpone = [&](Screen &s) {
    if (s.show<THORIXYU_MENTE_FRM>(&s)) result = HoldResult::Kept;
    s.accept();
  };
  const Command claim = [&](Screen &s) {
    if (s.show<TSAISEIKYUHORIXYU_FUXTUKIFRM>(&s)) {
      result = HoldResult::Claimed;
      s.show<TRINJI_TEISEI_INMAINFRM>(&s);
    }
    s.accept();
  };
  const Command look = [](Screen &s) {
    s.show<TSERVISE_RIFRMDENWA2>(&s);
    if (dmdata.dmSENTAKU_F == RecordScreen::Closed) s.show<TRINJI_TEISEI_INMAINFRM>(&s);
  };
  const QString whose = QString("%1　%2　%3年%4月実績分")
                            .arg(user)
                            .arg(dmdata.dmHON_NAME.trimmed())
                            .arg(dmdata.dmNEN)
                            .arg(dmdata.dmTUKI);
  const MenuGroup actions{
      whose, {{"保留期間変更", ofHold(postpone)}, {"請求", ofHold(claim)}, {"実績確認", ofHold(look)}}};
  menu(owner, {.title = "保　留　請　求", .pages = {{.tab = {}, .groups = {actions}}}});
  dmdata.dmSENTAKU2_F = result;
  return result != Answer::None;
}

static void openHold(Listing &l, const Row &hold) {
  auto &m = dmdata;
  if (hold.integer("S_F") == Mark::On) throw Refused("再請求済みです");
  hand(hold, {{"D_N", &m.dmDEN_NO}, {"NEN", &m.dmNEN}, {"TUKI", &m.dmTUKI}, {"HON_CODE", &m.dmHON_CODE},
                 {"NAME", &m.dmHON_NAME}});
  const bool beingClaimed = Month(int(m.dmNEN), int(m.dmTUKI)) == Cycle::read().serviceMonth();
  if (!(beingClaimed ? l.show<TSAISEIKYUFRM2>(&l) : l.show<TSAISEIKYU_MENU_FRM>(&l))) return;
  const bool kept = (beingClaimed ? m.dmINSATU_KUBUN : m.dmSENTAKU2_F) == HoldResult::Kept;
  if (beingClaimed || !kept) l.set("SAISEIKYU", beingClaimed ? m.dmKAKUNIN : "再請求");
  l.set("KIGEN_NEN", kept ? Value(m.dmKIGEN_NEN) : Value());
  l.set("KIGEN_TUKI", kept ? Value(m.dmKIGEN_TUKI) : Value());
  l.set("FB_MESSAGE", kept ? m.dmKOUDOU_NAIYOU : "");
  l.set("S_F", kept ? Mark::Off : Mark::On);
}

static void printHolds(Listing &l) {
  const auto sum = [](const QString &caption, const QString &column) {
    return Field{caption, column, 10, Look::Total};
  };
  l.rows.filter([](const Row &hold) { return hold.integer("S_F") != Mark::On; });  // claimed since
  preview(&l, Paper{.title = "請求保留リスト",
                  .period = {},
                  .rows = l.rows,
                  .paper = A4Across,
                  .columns = {{"実績期間", "NENTUKI", 17}, {"保留期限", "KIGEN", 11},
                      {"保留理由", "FB_MESSAGE", 22}, {"コード", "HON_CODE", 7}, {"氏名", "NAME", 14},
                      {"事業者", "SISETU_NAME", 24}, {"担当", "SYAIN", 11}, sum("合計単位", "TANI"),
                      sum("国保請求", "KOKUHO_SEIKYU"), sum("公費請求", "KOUHI_SEIKYU"),
                      sum("利用者請求", "RIYOU_SEIKYU"), sum("合計請求額", "SEIKYU")}});
  l.accept();
}

SCREEN(Tsaiseikixyufrm) {
  const auto prepare = [](RowSet &rows) {
    rows.keep("SAISEIKYU", Kind::Text);  // what became of it since the list was opened
    rows.keep("S_F", Kind::Integer);
    rows.compute("KIGEN", Kind::Text, [](const Row &r) {
      return r.integer("KIGEN_NEN") && r.integer("KIGEN_TUKI") ? Value(deadlineIn(r).text()) : Value();
    });
  };
  const auto tone = [](const Row &r) {
    return r.integer("S_F") == Mark::On ? Tone::Done : r.has("KIGEN_KOMENT") ? Tone::Alarm : Tone::Plain;
  };
  return list(owner,
      {
          .title = "国保請求保留中リスト",
          .rows = R"(
              select R.D_N, R.HON_CODE, R.NAME, R.NEN, R.TUKI, R.KIGEN_NEN, R.KIGEN_TUKI, R.FB_MESSAGE,
                R.NEN || '年' || R.TUKI || '月実績分' NENTUKI, H.SYAIN, H.HIHOKENNNO, H.SISETU_NAME,
                H.KEA_NAME,
                trim(case
                  when R.KIGEN_DAY = :DUE then '請求期限'
                  when R.KIGEN_DAY < :DUE then '期限切'
                end) KIGEN_KOMENT,
                M.TANI, M.KOKUHO_SEIKYU, M.KOUHI_SEIKYU, M.RIYOU_SEIKYU, M.SEIKYU
              from HORIXYU_RIST R
                left join HON_MASTER H on H.HON_CODE = R.HON_CODE
                left join SERVICE_MASTER M on M.NO_ID = R.D_N
              where R.SEIKYU_F is null order by R.KIGEN_DAY, R.HON_CODE)",
          .with = {{"DUE", (Month::current() - 1).first()}},
          .prepare = prepare,
          .columns = {{"担当", "SYAIN", 10}, {"実績月", "NENTUKI", 16}, {"期限年", "KIGEN_NEN", 6},
              {"期限月", "KIGEN_TUKI", 6}, {"コード", "HON_CODE", 6}, {"被保険者番号", "HIHOKENNNO", 12},
              {"利用者名", "NAME", 12}, {"請求", "KIGEN_KOMENT", 8}, {"再請求", "SAISEIKYU", 8},
              {"保留理由", "FB_MESSAGE", 16}, {"合計単位", "TANI", 8, Look::Total},
              {"国保請求", "KOKUHO_SEIKYU", 8, Look::Total}, {"公費請求", "KOUHI_SEIKYU", 8, Look::Total},
              {"事業者名", "SISETU_NAME", 20}, {"ケアマネ名", "KEA_NAME", 11}},
          .tone = tone,
          .open = openHold,
          .buttons = {{"印刷終了", printHolds}},
          .note = "※保留内容を再請求する場合は、ダブルクリックして請求してください。"
                  "　※利用者請求分は請求済みです。",
          .keeps = true,
      });
}
