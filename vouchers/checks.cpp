#include "checks.h"

QList<Case> orderChecks(const Voucher &v) {
  const Row h = v.header.row();
  const auto none = [&](const char *column) { return !h.has(column); };
  const auto zero = [&](const char *column) { return !h.integer(column); };
  const bool insured = h.integer("HIYOU_F") == 1;
  const bool certified = h.integer("NIN_SINSEI_F") == 1, insuredAndCertified = insured && certified;
  const bool funded = h.integer("SEIKATUHOGO_F") > 1;
  const bool userPays = v.lines.total("RIYOUSA_SEIKYU") > 0;
  const bool byDebit = h.integer("SIHARAI_F") == 2 && h.integer("SEIKATUHOGO_F") == 1 && userPays;
  const int careLevel = h.text("NINTEI_F").toInt();
  const QDate start = h.day("REN_SYOU_KAISI_DAY");
  const int daysLeft = start.isValid() ? start.daysInMonth() - start.day() + 1 : 0;
  const QDate lastDays = Month::current().last().addDays(-1);

  return {
      {!v.lines.size(), "商品が何も入力されていません。", "HINMEI"},
      {v.awaitsOk(), "商品の個別OK確認が、されていないものがあります。", "kakunin"},
      {zero("HIYOU_F"), "費用負担が、入力されていません", "HIYOU_F"},
      {zero("SYSETU_CODE") && insured, "事業者名が、入力されていません", "SYSSETU_NME"},
      {none("NAME"), "氏名が、入力されていません", "NAME"},
      {none("HAXTUTYU_SYAIN"), "発注者が、入力されていません", "HAXTUTYU_SYAIN"},
      {none("FURIGANA"), "ふり仮名が入力されていません", "FURIGANA"},
      {none("ADDRESS"), "住所が、入力されていません", "ADDRESS"},
      {zero("SYAINCODE"), "担当が、入力されていません", "SYAIN"},
      {none("RANKU"), "ﾗﾝｸが、入力されていません", "RANKU"},
      {zero("SEIBETU_F"), "性別が、選択されていません", "SEIBETU_F"},
      {zero("NIN_SINSEI_F") && careLevel > 10, "認定区分を選択入力してください", "NIN_SINSEI_F"},
      {careLevel < 11 && insuredAndCertified, "介護認定が、入力されていません", "NINTEI_F"},
      {userPays && none("SNAME"),
          "請求先名が、入力されていません。利用者と請求者が、同一の場合は同一ボタンを押してください", "SNAME"},
      {userPays && none("SYUBIN"), "請求先郵便番号名が、入力されていません", "SYUBIN"},
      {userPays && none("SADDRESS"), "請求先住所が、入力されていません", "SADDRESS"},
      {zero("SEIKATUHOGO_F"), "生活保護利用が、選択されていません", "SEIKATUHOGO_F"},
      {zero("KEAMANECODE") && insured, "ケアマネ名が、入力されていません", "KEAMANENAME"},
      {funded && none("JIXYUKIXYUUSIA_NO") && certified, "生活保護を利用する場合は、必ず受給者番号を入力してください。",
          "JIXYUKIXYUUSIA_NO"},
      {funded && none("FUTANSA_NO") && certified, "生活保護を利用する場合は、必ず負担者番号を入力してください。",
          "FUTANSA_NO"},
      {insuredAndCertified && none("HOKENNO"), "介護保険を利用する場合は、保険者を必ず入力してください", "HOKENNO"},
      {insuredAndCertified && none("KAIGOHOKEN_NO"), "介護保険を利用する場合は、被保険番号を必ず入力してください",
          "KAIGOHOKEN_NO"},
      {insuredAndCertified && none("KAIGONINTEI_DAY1"), "介護保険を利用する場合は、認定開始日を必ず入力してください",
          "KAIGONINTEI_DAY1"},
      {insuredAndCertified && none("KAIGONINTEI_DAY2"), "介護保険を利用する場合は、認定終了日を必ず入力してください",
          "KAIGONINTEI_DAY2"},
      {insuredAndCertified && h.day("KAIGONINTEI_DAY2") < lastDays,
          "介護保険を利用する場合は、介護認定期間をすぎています。認定期間を変更するか、認定期間を確認中の場合は、区分を"
          "申請中にしてください。",
          "NIN_SINSEI_F"},
      {insuredAndCertified && zero("GENDO_TANI"), "介護保険を利用する場合は、計画単位を入力してください", "GENDO_TANI"},
      {insuredAndCertified && zero("KEAPLAN_F"), "介護保険を利用する場合は、ケアプラン作成区分を選択してください",
          "KEAPLAN_F"},
      {insuredAndCertified && none("BIRTHDAY"), "介護保険を利用する場合は、生年月日を入力してください", "BIRTHDAY"},
      {none("RENTARU_KIKAN"), "レンタル期間が、入力されていません", "RENTARU_KAISI_F"},
      {none("NOUHIN_DAY"), "配送希望日が、入力されていません", "NOUHIN_DAY"},
      {none("NOHIN_TIME"), "配送予定時間が、入力されていません", "NOHIN_TIME"},
      {none("RENTARU_KAISIDAY"), "初回レンタル日が、入力されていません", "RENTARU_KAISIDAY"},
      {none("HAISOU_NAME"), "配送先が、入力されていません", "HAISOU_NAME"},
      {none("HAISOU_ADRESS"), "配送先住所が、入力されていません", "HAISOU_ADRESS"},
      {zero("KANSEN_F"), "感染症が、入力されていません", "KANSEN_F"},
      {zero("SIHARAI_F") && userPays, "支払方法が、入力されていません", "SIHARAI_F"},
      {none("SYUKIN") && userPays, "集金.引き落とし予定日が、入力されていません", "SYUKIN"},
      {byDebit && none("BANK_CODE"), "銀行名が、入力されていません", "GINKOU_NAME"},
      {byDebit && none("GINKOU_KOUZANO"), "口座番号が、入力されていません", "GINKOU_KOUZANO"},
      {byDebit && none("KOUZA_NAME"), "口座名が、入力されていません", "KOUZA_NAME"},
      {byDebit && none("GINKOU_SYITEN"), "支店名が、入力されていません", "GINKOU_SYITEN"},
      {byDebit && none("BANK_SITEN_CODE"), "支店コードが、入力されていません", "GINKOU_SYITEN"},
      {byDebit && none("GINKOUI_KOUZASYURUI"), "口座種類が、入力されていません", "GINKOUI_KOUZASYURUI"},
      {zero("RENTARU_NISUU"), "月レンタル日数が、入力されていません", "RENTARU_NISUU"},
      {h.integer("RENTARU_NISUU") > daysLeft, "月レンタル日数に誤りがあるか、今回レンタル開始日に誤りがあります.",
          "RENTARU_NISUU"},
      {h.day("RENTARU_KAISIDAY") > start, "初回レンタル日が、今回レンタル開始日の前の日付けになっています。.",
          "RENTARU_KAISIDAY"},
      {none("SYOKAI_TENKENBI"), "初回点検日が、入力されていません。", "SYOKAI_TENKENBI"},
      {none("TEIKI_TENKENBI"), "次回6ヶ月点検日が、入力されていません。", "TEIKI_TENKENBI"},
  };
}

QList<Case> printChecks(const Voucher &v) {
  const Row h = v.header.row();
  const auto none = [&](const char *column) { return !h.has(column); };
  return {
      {!v.lines.size(), "商品が何も入力されていません。", "HINMEI"},
      {none("NAME"), "氏名が、入力されていません", "NAME"},
      {none("FURIGANA"), "ふり仮名が入力されていません", "FURIGANA"},
      {none("ADDRESS"), "住所が、入力されていません", "ADDRESS"},
      {none("SYAIN"), "担当が、入力されていません", "SYAIN"},
      {none("RANKU"), "ﾗﾝｸが、入力されていません", "RANKU"},
      {!v.isNew && none("TEL"), "電話番号が、入力されていません", "TEL"},
      {none("SNAME"), "請求先名が、入力されていません。利用者と請求者が、同一の場合は同一ボタンを押してください",
          "SNAME"},
      {none("SYUBIN"), "請求先郵便番号名が、入力されていません", "SYUBIN"},
      {none("SADDRESS"), "請求先住所が、入力されていません", "SADDRESS"},
  };
}
