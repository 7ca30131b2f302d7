// What the office sends out about a claim: six letters to the care manager, and the over/under application.
#include "app/days.h"
#include "app/letterhead.h"
#include "app/masters/addresses.h"
#include "app/masters/chosen.h"
#include "app/masters/reading.h"
#include "claims/reclaims/correction.h"
#include "customers/doors.h"
#include "customers/menu_boxes.h"
#include "customers/user.h"
#include "payments/receivables/doors.h"
#include "platform/print/preview.h"
#include "screens.h"

// What papers and screens say beside the line's own columns.
static void loadParties(Record &parties, const Row &line) {
  parties.load(R"(
      select coalesce(O.SYSSETU_NME, S.SISETU_NAME) SISETU_NAME, S.KEA_NAME, O.TEL, O.FAX, M.YOBOU_F,
        M.NEN || '年' || M.TUKI || '月提供分' NENTUKI,
        (select I.HOKENSYA_NAME from HOKEN_T I where I.HOKENNO = M.HOKENNO) HOKENSYA,
        (select K.NAIYOU from HENREI_T K where K.CODE = :KIND) HEN2
      from SERVICE_MASTER M
        left join SERVICE_SISETU S on S.D_N = M.NO_ID
        left join SISETU_T O on O.SYSETU_CODE = S.SYISETU_CODE
      where M.NO_ID = :NO)",
      {{"NO", line["D_N"]}, {"KIND", line["HENREI_F"]}});
  if (!parties.size()) throw Refused("売上実績が、ありません");
}

static QWidget *claimPanel(Screen &s, Record &line, Record &parties) {
  return s.panel("対象の請求",
      {{"氏名", s.fixed(line, "NAME", 22)}, {"被保険者番号", s.fixed(line, "HIHOKENNNO", 12)},
          {"保険者", s.fixed(parties, "HOKENSYA", 22)}, {"提供月", s.fixed(parties, "NENTUKI", 18)},
          {"区分", s.fixed(parties, "HEN2", 10)}, {"単位", s.fixed(line, "TANI", 8, Look::Amount)}});
}

static const Type plain{.size = 10.5}, prose{.size = 10.5, .prose = true};

static Document addressed(const QString &title, const QString &to, const QString &below, const Row &line) {
  Document d(title, A4);
  d.subject = line.text("NAME");
  d.head("", {{"日付", display(Clock::today())}}, 16);
  const double firm = letterhead(d, {d.right - 72, d.y + 4, 72}, {{"担当", dmdata.dmKAKU_SYAIN}});
  d.y = d.text({d.left, d.y + 4, 100}, to, {.size = 13});
  d.y = qMax(firm, d.text({d.left, d.y + 2, 100}, below)) + 10;
  return d;
}

static QList<Fact> claimFacts(const Row &line, const Row &parties) {
  return {{"利用者名", sama(line.text("NAME"))}, {"被保険者番号", line.text("HIHOKENNNO")},
      {"保険者", parties.text("HOKENSYA")}, {"サービス提供月", servedIn(line).text()}};
}

// Letters

namespace {
struct Letter {
  QString title, sentence;
  bool asksForCorrection;
};

Document letterPaper(const Letter &letter, const Row &line, const Row &parties, const QString &text) {
  Document d = addressed(letter.title, parties.text("SISETU_NAME") + "\n" + sama(parties.text("KEA_NAME")),
      "TEL " + parties.text("TEL") + "　FAX " + parties.text("FAX"), line);
  d.paragraph("いつもお世話になっております。\n" + text, prose);
  d.y += 5;
  const bool takenBack = line.integer("HENREI_F") == Verdict::TakenBack;
  QList<Fact> facts = claimFacts(line, parties);
  facts << Fact{"審査結果", parties.text("HEN2")} << Fact{"請求単位", display(line["TANI"], Look::Amount)};
  if (line.integer("HENREI_F") == Verdict::UnitsChanged)
    facts << Fact{"確定単位", display(line["KAKUTEI_TANI"], Look::Amount)}
          << Fact{"増減単位", display(line["ZOUGEN_TANI"], Look::Amount)};
  facts << Fact{"事由", line.text(takenBack ? "MOUSITATE_JIKOU" : "NAIYOU"), 2};
  d.section("対象の請求", facts, 2, plain);
  d.y += 4;
  d.paragraph("お手数ですが、" + line.day("HENTOU_YO_DAY").toString("yyyy年M月d日") +
                  "までに、下の欄にご記入のうえご返送ください。",
      prose);
  d.y += 4;
  d.need(70);
  d.y = d.text({d.left, d.y, 60, 6}, "ご回答欄", {.size = 10.5, .bold = true});
  d.frame({d.left, d.y, d.right - d.left, 60});
  d.text({d.left + 3, d.y + 3, 170},
      letter.asksForCorrection
          ? "□ 修正しました（国保連への提出日　　　　年　　　月　　　日）\n□ その他"
          : "□ 給付管理票を確認し、誤りはありませんでした\n□ 給付管理票を修正して、提出します\n□ その他",
      plain);
  d.text({d.right - 80, d.y + 51, 77, 6}, "ご担当者名", plain);
  d.line(d.right - 80, d.y + 57, d.right - 3, d.y + 57);
  return d;
}

bool writeLetter(QWidget *owner, const Letter &letter) {
  Record line("SINSA_ZOUGEN_NAIYOU"), parties, typed({{"TEXT", Kind::Text, {}, 600}});
  loadCase(line);
  loadParties(parties, line.row());
  typed.set("TEXT", QString(letter.sentence).replace("%1", parties.text("HEN2").trimmed()));
  const qint64 usual = letter.asksForCorrection ? Cause::CareManager : Cause::Unknown;
  const CaseStep &step = letter.asksForCorrection ? askedToCorrect : inquired;
  put(line, 0,
      {{"FUBI_GEN_CODE", dmdata.dmFUBI_GEN_CODE ? dmdata.dmFUBI_GEN_CODE : usual},
          {"HENTOU_YO_DAY", Clock::today().addDays(7)}, {"NIXYURIXYOKU_DAY", Clock::today()},
          {"FUBI_TAIYOU", step.done}, {"FUBI_SINTIXYOKU", step.standing}});
  Screen s(owner, letter.title);
  const auto issue = [&] {
    refuseAny({needs(line, "HENTOU_YO_DAY", "返答予定日を入力してください")});
    refuseAny(plannedDay("HENTOU_YO_DAY")
                  .notBefore(Clock::today(), "返答予定日は、本日以降を入力してください")
                  .refusals(line["HENTOU_YO_DAY"]));
    if (letter.asksForCorrection) line.set("KOKU_TEI_DAY", line["HENTOU_YO_DAY"]);
    if (countAsIssued(&s, preview(&s, letterPaper(letter, line.row(), parties.row(), typed.text("TEXT")))))
      s.save([&](Transaction &t) { line.apply(t); });
  };
  s.arrange(s.column({claimPanel(s, line, parties),
      s.panel("依頼の内容",
          {{"事業者名", s.fixed(parties, "SISETU_NAME", 32)}, {"ケアマネ", s.fixed(parties, "KEA_NAME", 16)},
              {"返答予定日", s.box(line, "HENTOU_YO_DAY"), 2}, {"本文", s.memo(typed, "TEXT", 5), 2}}),
      s.row({nullptr, saving(s.button("印刷", issue)), s.closeButton("中止")})}));
  return s.exec() == QDialog::Accepted;
}

bool inquire(QWidget *owner, const QString &about, const QString &happened) {
  return writeLetter(
      owner, {about + "についてのお問い合わせ",
                 "下記のご利用者様の福祉用具貸与の請求が、" + happened +
                     "。\n給付管理票の提出状況と記載内容を、ご確認くださいますようお願いいたします。",
                 false});
}
bool request(QWidget *owner, const QString &about, const QString &happened) {
  return writeLetter(
      owner, {"給付管理票修正のお願い（" + about + "）",
                 "下記のご利用者様の福祉用具貸与の請求が、" + happened +
                     "。\n給付管理票を修正のうえ、国保連へご提出くださいますようお願いいたします。",
                 true});
}
constexpr auto returned = "国保連の審査で%1となりました", changed = "国保連の審査で単位数の増減を受けました",
               takenBack = "過誤決定により取り下げとなりました";
}  // namespace

SCREEN(TTOIAWASE_FRM) { return inquire(owner, "返戻・保留", returned); }
SCREEN(TTOIAWASE_ZOUGENFRM) { return inquire(owner, "単位数の増減", changed); }
SCREEN(TKAGO_IRAI_FRM) { return inquire(owner, "過誤決定", takenBack); }
SCREEN(TSYUSEI_IRAIFRM) { return request(owner, "返戻・保留", returned); }
SCREEN(TSYUSEI_IRAI_ZOUGEN_FRM) { return request(owner, "単位数の増減", changed); }
SCREEN(TKAGO_KANRI_FRM) { return request(owner, "過誤決定", takenBack); }

// The application

static Document applicationPaper(const Row &line, const Row &parties) {
  Document d = addressed("介護給付費過誤申立書", parties.text("HOKENSYA") + "\n介護保険ご担当課　御中",
      "保険者番号 " + line.text("HOKENNO"), line);
  d.paragraph("下記の介護給付費について、過誤を申し立てます。", prose);
  d.y += 5;
  const auto amount = [&](const char *column, const QString &unit) {
    return display(line.integer(column), Look::Amount) + unit;
  };
  d.section("対象の請求",
      claimFacts(line, parties) +
          QList<Fact>{{"審査月", Month(int(line.integer("M_NEN")), int(line.integer("M_TUKI"))).text()},
              {"請求単位", amount("TANI", " 単位")}, {"保険請求額", amount("KOKU_SEIKYU", " 円")},
              {"公費請求額", amount("KOU_SEIKYU", " 円")}},
      2, plain);
  d.y += 4;
  d.section("申立の内容",
      {{"申立事由コード", display(line["KAGO_JIXYU_CODE"])}, {"申立事由", line.text("KAGO_MOU_JIYU")},
          {"内容", line.text("KAGO_MOU_NAIYOU")}},
      1, plain);
  return d;
}

static bool editApplication(QWidget *owner, const QString &title, Record &line) {
  Record parties;
  loadParties(parties, line.row());
  Screen s(owner, title);
  const auto choose = [&] {
    if (show<TJIYU_TFRM>(&s)) giveReason(line, dmdata.dmJ_NO);
  };
  const auto print = [&] {
    s.save([&](Transaction &t) { storeApplication(t, line); },
        [&] { previewToSend(&s, applicationPaper(line.row(), parties.row())); });
  };
  s.arrange(s.column({claimPanel(s, line, parties),
      s.panel("申立の内容",
          {{"過誤申立事由", s.picked(line, "KAGO_MOU_JIYU", choose, 44)},
              {"事由コード", s.fixed(line, "KAGO_JIXYU_CODE", 6)},
              {"内容", s.box(line, "KAGO_MOU_NAIYOU", 60)}},
          1),
      s.row({nullptr, saving(s.button("印刷", print)), s.closeButton("中止")})}));
  return s.exec() == QDialog::Accepted;
}

SCREEN(TKAGO_MOUSITATE_FRM) {
  Record line("SINSA_ZOUGEN_NAIYOU");
  startApplication(line, dmdata.dmDEN_NO);
  return editApplication(owner, "過誤申立書作成", line);
}

SCREEN(TKAGO_MOUSITATE_HENFRM) {
  Record line("SINSA_ZOUGEN_NAIYOU");
  loadCase(line);
  return editApplication(owner, "過誤申立書変更", line);
}

SCREEN(TKAGO_SINSEI_SAKUSEI) {
  const QList<Column> ofUser{{"HON_CODE", Kind::Integer}, {"NAME"}, {"TEL"}, {"HIHOKENNNO"}, {"ADDRESS"},
      {"TATEMONO"}, {"SYISETU_CODE", Kind::Integer}, {"SISETU_NAME"}, {"JIGYOSHANO"}};
  Record asked(ofUser + QList<Column>{{"FURIGANA"}, {"NEN", Kind::Integer}, {"TUKI", Kind::Integer}});
  asked.rule("HON_CODE", [&] { asked.set("NAME", {}); });  // somebody else, until it is searched for
  Screen s(owner, "過 誤 申 請 資 料 作 成");
  const auto fill = [&](const Row &card) {
    for (const Column &c : ofUser) asked.set(c.name, card[c.name]);
  };
  const auto pickBy = [&](bool (*picker)(QWidget *)) {
    if (picker(&s)) fill(userCard(dmdata.dmHON_CODE));
  };
  const auto lookup = [&](const QString &caption, const QString &column) {
    return Entry{caption, userLookupBox(s, asked, column, caption + "を入力してください。", fill)};
  };
  const auto ofOffice = [&] {
    refuseAny({needs(asked, "SISETU_NAME", "先に施設を選択してください")});
    hand(asked.row(), {{"SYISETU_CODE", &dmdata.dmSYSETU_CODE}, {"SISETU_NAME", &dmdata.dmSYSSETU_NME}});
    pickBy(show<ThonTfrm>);
  };
  const auto byReading = [&] {
    handUserReading(asked.text("FURIGANA"));
    pickBy(show<THON_FURI_SAKUFUKUMUFRM>);
  };
  const auto call = [&] {
    refuseAny({
        needs(asked, "HON_CODE", "コードを入力してください。"),
        needs(asked, "NEN", "実績年を入力してください。"),
        needs(asked, "TUKI", "実績月を入力してください。"),
    });
    const auto find = [&](Transaction &t) {
      dmdata.dmDEN_NO = withdrawableClaim(t, asked.integer("HON_CODE"), servedIn(asked.row())).integer("D_N");
    };
    if (s.write(find)) s.done(show<TKAGO_MOUSITATE_FRM>(&s));
  };
  s.arrange(s.column(
      {s.panel("利用者",
           {lookup("コード", "HON_CODE"), lookup("電話番号", "TEL"), lookup("被保険番号", "HIHOKENNNO"),
               {"振り仮名", s.searching(s.box(asked, "FURIGANA", 14), byReading)},
               {"事業者名", officeBox(s, asked, "SISETU_NAME", "SYISETU_CODE")},
               {"利用者名", s.picked(asked, "NAME", ofOffice, 22)}, {"住所", s.fixed(asked, "ADDRESS", 36)},
               {"建物名", s.fixed(asked, "TATEMONO", 22)}}),
          s.row({s.aside("利用者一覧より選択", [&] { pickBy(show<ThonzenkenSAKUfrm>); }), nullptr,
              s.captioned("実績月", s.month(asked, "NEN", "TUKI")), s.button("呼出", call),
              s.closeButton()})}));
  return s.exec() == QDialog::Accepted;
}
