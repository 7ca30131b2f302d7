// A past review's decisions with the state of their claims, and the result files that the federation sent.
#include "app/working_dates.h"
#include "claims/balance.h"
#include "claims/monthly/doors.h"
#include "claims/reclaims/correction.h"
#include "customers/doors.h"
#include "customers/user.h"
#include "payments/doors.h"
#include "platform/print/paper.h"
#include "screens.h"

static void printDecisions(Listing &l) {
  preview(&l, Paper{.title = l.windowTitle(),
                  .period = {},
                  .rows = l.rows,
                  .paper = A4Across,
                  .columns = {{"被保険者番号", "HIHOKENNNO", 12}, {"氏名", "NAME", 14},
                      {"保険者名", "HOKENSYA", 12}, {"コード", "HON_CODE", 6}, {"内容", "HENREI", 8},
                      {"進捗状況", "SINTIXYOKU", 16}, {"確定単位", "KAKUTEI_TANI", 8, Look::Amount},
                      {"増減単位", "ZOUGEN_TANI", 8, Look::Amount}, {"単位数", "TANI", 7, Look::Amount},
                      {"実績月", "NENTUKI", 10}, {"入金予定日", "NYUKIN_YO_DAY", 10},
                      {"解決済み", "KAIKETU", 8}, {"国保公費残", "ZAN", 10, Look::Amount}}});
}

static void openDecision(Listing &l, const Row &line) {
  auto &d = dmdata;
  hand(line,
      {{"HON_CODE", &d.dmHON_CODE}, {"NAME", &d.dmHON_NAME}, {"D_N", &d.dmDEN_NO}, {"M_NEN", &d.dmM_NEN},
          {"M_TUKI", &d.dmM_TUKI}, {"NEN", &d.dmNEN}, {"TUKI", &d.dmTUKI}, {"NENTUKI", &d.dmNENTUKI}});
  l.show<TSINSA_KAKU_SYOUSAI>(&l);
}

SCREEN(TSINSA_KEXTUTEI_KENFRM) {
  const Month m = monthInFocus();
  const Parameters answers{{"CORRECTED", VerdictAnswer::Corrected}, {"SETTLED", VerdictState::Settled}};
  return list(
      owner, {
                 .title = "審査決定内容確認(" + m.text() + "審査分)",
                 .rows = R"(
          select C.*, iif(ZAN = 0 and HENREI_F <> :TAKEN_BACK, '解決済', null) KAIKETU from (
            select L.NO_ID, L.HENREI_F, K.NAIYOU HENREI, L.HON_CODE, I.HOKENSYA_NAME HOKENSYA, L.HIHOKENNNO,
              L.NAME, L.NEN, L.TUKI, L.NEN || '年' || L.TUKI || '月' NENTUKI, L.M_NEN, L.M_TUKI, L.TANI,
              iif(L.HENREI_F = :REVIEWED, L.TIXYOUSEI_TANI, L.ZOUGEN_TANI) ZOUGEN_TANI,
              iif(L.HENREI_F = :REVIEWED, L.KEXTUTEI_TANI, L.KAKUTEI_TANI) KAKUTEI_TANI,
              L.NYUKIN_YO_DAY, D.D_N,
              iif(L.HENREI_F = :RETURNED and L.AKA_KURO_F = :CORRECTED and L.KAKUNIN_F <> :SETTLED
                  and L.M_NEN > 0,  -- neither corrected to nothing nor held
                L.M_NEN || '年' || L.M_TUKI || '月再請求', L.FUBI_SINTIXYOKU) SINTIXYOKU,
              coalesce(D.KOKUHO_SEIKYU, 0) + coalesce(D.KOUHI_SEIKYU, 0)
                - coalesce(D.KOKU_NYUKIN, 0) - coalesce(D.KOUHI_NYUKIN, 0) ZAN
            from SINSA_ZOUGEN_NAIYOU L
              left join SEIKYU_DATA D on D.HON_CODE = L.HON_CODE and D.NEN = L.NEN and D.TUKI = L.TUKI
              left join HENREI_T K on K.CODE = L.HENREI_F
              left join HOKEN_T I on I.HOKENNO = L.HOKENNO
            where L.SINSA_NEN = :M_NEN and L.SINSA_TUKI = :M_TUKI
          ) C order by HENREI_F, NO_ID)",
                 .with = reviewOf(m) + answers,
                 .columns = {{"内容", "HENREI", 8}, {"コード", "HON_CODE", 6}, {"保険者名", "HOKENSYA", 12},
                     {"被保険者番号", "HIHOKENNNO", 12}, {"氏名", "NAME", 14}, {"実績月", "NENTUKI", 10},
                     {"単位数", "TANI", 7, Look::Amount}, {"増減単位", "ZOUGEN_TANI", 8, Look::Amount},
                     {"確定単位", "KAKUTEI_TANI", 8, Look::Amount}, {"進捗", "SINTIXYOKU", 16},
                     {"入金予定日", "NYUKIN_YO_DAY", 10}, {"国保･公費残", "ZAN", 11, Look::Amount},
                     {"解決済み", "KAIKETU", 8}},
                 .tone = [](const Row &r) { return r.has("KAIKETU") ? Tone::Done : Tone::Plain; },
                 .open = openDecision,
                 .buttons = {{"印刷", printDecisions}},
             });
}

SCREEN(TSINSA_KAKU_SYOUSAI) {
  auto &d = dmdata;
  const QList<Carried> handed{{"HON_CODE", &d.dmHON_CODE}, {"NAME", &d.dmHON_NAME}, {"D_N", &d.dmDEN_NO},
      {"NEN", &d.dmNEN}, {"TUKI", &d.dmTUKI}, {"NENTUKI", &d.dmNENTUKI}};
  Record line({{"HON_CODE", Kind::Integer}, {"NAME"}, {"D_N", Kind::Integer}, {"NEN", Kind::Integer},
      {"TUKI", Kind::Integer}, {"NENTUKI"}});
  take(line, 0, handed);
  Screen s(owner, "審査決定内容確認");
  const auto leadsTo = [&](const QString &caption, bool (*door)(QWidget *)) {
    return s.button(caption, [&, door] {
      hand(line.row(), handed);
      door(&s);
    });
  };
  s.arrange(s.column({s.panel("",
                          {{"コード", s.fixed(line, "HON_CODE", 8)}, {"氏名", s.fixed(line, "NAME", 22)},
                              {"実績月", s.fixed(line, "NENTUKI", 12)}},
                          3),
      s.row({leadsTo("入金確認", show<TKOKUHONYUKINSYOUSAI>), leadsTo("実績確認", show<TSERVISE_RIFRMDENWA2>),
          leadsTo("カード確認", show<Thenkoufrm>), nullptr, s.closeButton()})}));
  return s.exec() == QDialog::Accepted;
}

static void addClaimData(RowSet &claims, const Row &record, Month claimed) {
  const Row card = userCard(record.integer("HON_CODE"));
  const int i = claims.add();
  for (const char *column : {"NAME", "SISETU_NAME", "SYISETU_CODE", "ADDRESS", "TEL", "TATEMONO", "KEA_NAME"})
    claims.set(i, column, card[column]);
  for (const char *column : {"HON_CODE", "NEN", "TUKI", "M_NEN", "M_TUKI", "SEIKATUHOGO_F", "HIYOU_F",
           "SERVICE_DAY", "KOKUHO_SEIKYU", "KOUHI_SEIKYU", "FIRST_DAY", "HIHOKENNNO", "SYAIN", "SYAIN_CODE"})
    claims.set(i, column, record[column]);
  claims.copy(i, record,
      {{"NO_ID", "D_N"}, {"RIYOU_SEIKYU", "RIYOUSA_SEIKYU"}, {"SEIKYU", "GOUKEI_SEIKYU"},
          {"FIRST_DAY", "URIAGE_DAY"}, {"HOKENNO", "HOKENO"}, {"TANI", "TANI2"}, {"SIHARA_F", "SIHARAI_F"}});
  put(claims, i,
      {{"KEA_CODE", card["KEA_KODE"]}, {"J_DAY", claimed.first()}, {"KN_NEN", (claimed + 1).year},
          {"KN_TUKI", (claimed + 1).month}, {"M_DAY", Clock::today()},
          {"HOKEN2", record.text("HOKENNO").trimmed() + "-" + record.text("HIHOKENNNO").trimmed()},
          {"RIYOUSYA_NYUKIN_F", ClaimPayment::Open}});
}

static void storeClaims(Transaction &t, RowSet &claims, const QString &ofMonth, const Parameters &with) {
  Cycle::locked(t);
  claims.apply(t);
  if (t.integer("select count(*) from SEIKYU_DATA" + ofMonth, with) > 1)
    throw Refused("この提供月の請求データは、すでにあります。");
  restateClaims(t, "select HON_CODE, NEN, TUKI from SEIKYU_DATA" + ofMonth, with);
}

SCREEN(TSYUSEI_FRM) {
  const Month claimed = monthInFocus();
  const QString ofMonth = " where HON_CODE = :USER and NEN + 0 = :NEN and TUKI = :TUKI";
  const Parameters with{{"USER", dmdata.dmHON_CODE}, {"NEN", dmdata.dmNEN}, {"TUKI", dmdata.dmTUKI},
      {"BLACK", RecordKind::Black}};
  const auto columns = [](const QString &number, const QString &units) {
    return QList<Field>{{"伝票番号", number, 9}, {"提供年", "NEN", 7}, {"提供月", "TUKI", 7},
        {"請求年", "M_NEN", 7}, {"請求月", "M_TUKI", 7}, {"単位", units, 8, Look::Amount},
        {"国保請求", "KOKUHO_SEIKYU", 10, Look::Amount}, {"公費請求", "KOUHI_SEIKYU", 10, Look::Amount}};
  };
  RowSet claims("SEIKYU_DATA");
  claims.fields = columns("D_N", "TANI2");
  claims.clear();
  Listing s(owner, "請求データ追加", columns("NO_ID", "TANI"));
  s.load("select * from SERVICE_MASTER" + ofMonth + " and AKA_KURO_F = :BLACK order by NO_ID", with);
  const auto write = [&](Transaction &t) { storeClaims(t, claims, ofMonth, with); };
  s.arrange(s.column({s.note("再請求の実績"), s.grid, s.note("追加する請求データ"), s.table(claims),
      s.row({s.button("追加", [&] { addClaimData(claims, s.current(), claimed); }), nullptr,
          saving(s.button("更新", [&] { s.save(write); }))})}));
  return s.exec() == QDialog::Accepted;
}

SCREEN(TKOKUHENFRM) {
  const Month m = monthInFocus();
  Screen s(owner, "審査結果取込一覧");
  const auto file = [&](const QString &heading, const QString &table, const QList<Field> &columns) {
    return Entry{
        heading, embed(s, {.title = heading,
                              .rows = "select * from " + table + " where M_NEN = :M_NEN and M_TUKI = :M_TUKI",
                              .with = reviewOf(m),
                              .columns = columns})};
  };
  const Field insurerNumber{"保険番号", "HOKENNO", 9}, insurer{"保険者", "HOKENSYA", 14},
      name{"氏名", "NAME", 16}, insured{"被保険者番号", "HIHOKENNNO", 13};
  s.arrange(s.column({s.note("請求月" + m.text() + "分"),
      s.tabs({file("合計入金内訳", "KOKUHONYUKIN_UTIWAKE",
                  {{"種類", "SYURUI", 30}, {"件", "KEN", 7, Look::Amount},
                      {"日数", "NIXTUSUU", 8, Look::Amount}, {"単位", "TANI", 10, Look::Amount},
                      {"入金額", "KOKUHOKINGAKU", 12, Look::Amount}, {"年", "M_NEN", 5},
                      {"月", "M_TUKI", 3}}),
          file("返戻(保留）一覧", "KOKUHO_NYUKIN",
              {insurerNumber, insurer, insured, name, {"提供年月", "NENTUKI", 9},
                  {"単位", "TANI", 7, Look::Total}, {"理由", "RIYU", 6}, {"内容", "NAIYOU", 36},
                  {"備考", "BIKOU", 10}}),
          file("増減単位通知書", "KOKUHO_ZOUGENTANI",
              {insured, name, {"提供年月", "MEMTUKI", 9}, {"増減単位数", "ZOU_GENTANITANI", 11, Look::Total},
                  {"理由", "RIYUCODE", 6}, {"内容", "RIYUU", 36}, {"内容2", "NAIYOU2", 28}}),
          file("再審査決定通知書", "KOKUHO_SAITIXYOUSA",
              {insurerNumber, insurer, {"被保険番号", "HIHOKENNNO", 13}, name, {"提供月", "NENTUKI", 9},
                  {"内容", "NAIYOU", 30}, {"調整単位", "TANI", 9, Look::Total},
                  {"金額", "KINGAKU", 9, Look::Total}, {"入力日", "NYURIXYOKU_DAY", 11}})}),
      s.row({nullptr, s.closeButton()})}));
  s.resize(1120, 520);
  return s.exec() == QDialog::Accepted;
}
