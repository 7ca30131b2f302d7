// A corrected service record on paper, for the firm itself.
#include "app/dm_data.h"
#include "claims/monthly/records.h"
#include "doors.h"
#include "platform/print/preview.h"
#include "rental/lines/rentals_paper.h"

SCREEN(TRINJI_TEISEIINFRM) {
  const Parameters number{{"NO", dmdata.dmDEN_NO}};
  Record record;
  loadShownRecord(record, dmdata.dmDEN_NO);
  RowSet lines;
  lines.load("select * from SERVICE_TEIKYOU where D_N = :NO order by SUBINDEX, NO_ID", number);
  const auto fact = [&](const QString &caption, const QString &column, int span = 1) {
    return Fact{caption, display(record[column]), span};
  };
  const auto yen = [&](const QString &caption, const QString &column) {
    return Fact{caption, display(record[column], Look::Amount), 1, true};
  };
  const Type small{.size = 8};
  Document d("レンタル内容確認", A4Across);
  d.subject = record.text("NAME");
  d.head("（社内用）", {{"日付", display(Clock::today())}, fact("伝票番号", "NO_ID")});
  d.section(record.text("TEIKYOU") + "　" + record.text("SEIKYU_TUKI"),
      {fact("コード", "HON_CODE"), fact("利用者名", "NAME"), fact("性別", "SEIBETU"),
          fact("生年月日", "BIRTHDAY"), fact("電話", "TEL"), fact("担当", "SYAIN"), fact("〒", "YUBIN"),
          fact("住所", "ADDRESS", 2), fact("建物名", "TATEMONO"), fact("事業者名", "SISETU_NAME", 2),
          fact("ケアマネ", "KEA_NAME"), fact("費用負担", "cost class"), fact("介護認定", "care level"),
          fact("認定開始", "KAIGONINTEI_DAY1"), fact("認定期限", "KAIGONINTEI_DAY2"),
          yen("計画単位", "GENDOTANI"), fact("保険者", "insurer"), fact("被保険者番号", "HIHOKENNNO"),
          fact("負担率", "HOKEN_RITU"), fact("生活保護", "public assistance"),
          fact("受給者番号", "JIXYUKIXYUUSYA_NO"), fact("負担者番号", "FUTANSYA_NO"),
          fact("サービス日数", "SERVICE_DAY"), fact("開始日", "RENTARU_KAISI_DAY"),
          fact("休止日", "RENTARU_KIYUSI_DAY"), fact("休止理由", "KIXYUSI_RIYU", 2),
          fact("再開日", "RENTARU_SAIKAI_DAY"), fact("終了日", "RENTARU_END_DAY"),
          fact("終了理由", "SYURIYORIYU", 5)},
      6, small);
  d.section("請求先・入金",
      {fact("氏名", "SNAME"), fact("電話", "STEL"), fact("〒", "SYUBIN"), fact("住所", "SADDRESS", 2),
          fact("建物名", "STATEMONO"), fact("支払方法", "payment"), fact("銀行名", "GINKOU_MEI"),
          fact("支店名", "GINKOU_SYUTENMEI"), fact("口座種類", "GINKOU_YOKINSYURUI"),
          fact("口座番号", "GINKOU_KOUZANO"), fact("口座名", "KOZA_NAME"), yen("国保入金", "KOKU_NYUKIN"),
          yen("公費入金", "KOUHI_NYUKIN"), yen("入金額合計", "KOKUKOUNYUKIN_GOUKEI"),
          yen("国保残額", "KOKUHO_ZAN"), yen("公費残額", "KOUHI_ZAN"), yen("合計残額", "KOKUKOUHI_ZAN")},
      6, small);
  addRentalLines(d, lines);
  preview(owner, d);
  return false;
}
