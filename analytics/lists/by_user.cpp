// A month's sales and payments, a line for each user.
#include "analytics/analysis.h"
#include "payments/receivables/doors.h"

using namespace analytics;

// "+ 0" keeps the server from walking through all years in the order of the users.
SCREEN(TGETU_URIAGE_FRM) {
  const Scope scope = Scope::handed(Via::Texts);
  List l{
      .title = "月 次 売 上 一 覧",
      .period = scope.heading() + "まで",
      .rows = R"(
          select G.*, H.NAME, H.SYAIN, ZEIGOUKEI - SOTO - UTIZEI ZEISAGAKKU from (
            select HON_CODE + 0 HON_CODE, sum(M_URIAGE) URIAGE, sum(M_RIEKI) RIEKI, sum(M_SIIRE) SIIRE,
              sum(M_SEIKYU) SEIKYU, coalesce(sum(SOTOZEI), 0) SOTO, coalesce(sum(UTIZEI), 0) UTIZEI,
              coalesce(sum(M_ZEIGOUKEI), 0) ZEIGOUKEI, sum(SOTO_URIAGE) SOTOURI, sum(UTI_URIAGE) UTIURI,
              sum(HIKAZEI_URIAGE) HIZEI_URIAGE
            from RENTARU_URIAGE where FIRSTDAY between :FIRST and :LAST group by 1
          ) G left join HON_MASTER H on H.HON_CODE = G.HON_CODE)",
      .with = scope.with(),
      .prepare = ratesOnlyOfGains,
      .columns = {{"コード", "HON_CODE", 6}, {"氏名", "NAME", 16}, sumOf("外税売上", "SOTOURI", 9),
          sumOf("内税売上", "UTIURI", 9), sumOf("非税売上", "HIZEI_URIAGE", 9),
          sumOf("売上合計", "URIAGE", 9), sumOf("内税", "UTIZEI", 7), sumOf("外税", "SOTO", 7),
          sumOf("税合計", "ZEIGOUKEI", 7), {"税差額", "ZEISAGAKKU", 6, Look::Amount},
          sumOf("売上（税込）", "SEIKYU"), sumOf("仕入額", "SIIRE", 9), sumOf("粗利額", "RIEKI", 9),
          rateOf({"利益率", "RATE", 5}, "RIEKI", "URIAGE"), {"担当", "SYAIN", 10}},
      .open =
          [scope](Listing &s, const Row &r) {
            scope.hand(Via::Texts);
            dmdata.dmHON_CODE = r.integer("HON_CODE");
            s.show<TURIAGE_TAN_FRM>(&s);
          },
  };
  for (const auto &named : businessNames())
    l.buttons << Action{named.second, [scope, kind = get<qint64>(named.first)](Listing &s) {
                          scope.hand(Via::Texts);
                          dmdata.dmKENMEI_F = kind;
                          if (kind == Business::Rental)
                            s.show<TURIAGEfrm>(&s);
                          else
                            s.show<TURIAGEYOUfrm>(&s);
                        }};
  printAs(l, "月 次 売 上一覧",
      recaptioned(without(l.columns, {"ZEISAGAKKU"}), {{"HIZEI_URIAGE", "非課税売上"}, {"RIEKI", "粗利益"}}));
  return showAnalysis(owner, l);
}

// The payments are those of the receivables: the federation's stand under its own card, and reductions are
// none. By card nothing has come in before the card company pays.
SCREEN(TNYUKIN_RIYOU_BETUFRM) {
  const Scope scope = Scope::handed(Via::Texts);
  List l{
      .title = "月次入金一覧",
      .period = scope.heading() + "まで",
      .rows = R"(
          select G.*, H.NAME from (
            select HON_CODE, sum(iif(CRE = 0, M_NYUKINGAKU, 0)) NYUKIN,
              sum(iif(CRE = 0, M_SYUKINNEBIKI, 0)) NEBIKI, sum(iif(CRE = 0, M_SYUKINNSOUSAI, 0)) SOUSAI,
              sum(M_NYUKINGOUKEI - CRE) NYU_GOUKEI, sum(CRE) CRE_URIKAKE
            from URIKAKE_NYUKIN where NYUKIN_DAY2 between :FIRST and :LAST group by 1
          ) G left join HON_MASTER H on H.HON_CODE = G.HON_CODE
          where G.NYU_GOUKEI <> 0 or G.CRE_URIKAKE <> 0)",
      .with = scope.with(),
      .columns = {{"コード", "HON_CODE", 7}, {"氏名", "NAME", 20}, sumOf("入金額", "NYUKIN"),
          sumOf("値引", "NEBIKI"), sumOf("相殺", "SOUSAI"), sumOf("入金合計", "NYU_GOUKEI"),
          sumOf("クレジット売掛", "CRE_URIKAKE")},
      .buttons = {{"全明細",
                      [scope](Listing &s) {
                        if (!s.rows.size()) throw Refused("入金がありません");
                        scope.hand(Via::Texts);
                        s.show<TNYUKIN_ITI_FRM>(&s);
                      }},
          {"振込明細",
              [scope](Listing &s) {
                scope.hand(Via::Texts);
                s.show<Tfurikomi_itifrm>(&s);
              }}},
  };
  printAs(l, l.title, recaptioned(l.columns, {{"NEBIKI", "値引額"}}), A4);
  return showAnalysis(owner, l);
}
