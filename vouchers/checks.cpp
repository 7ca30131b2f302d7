#include "checks.h"

#include "line_rules.h"
#include "terms.h"

namespace {
struct Missing {
  QString message, box = {};  // which takes the cursor, when the column has none of its own
};
const QHash<QString, Missing> usual{
    {"NAME", {"氏名が、入力されていません"}},
    {"FURIGANA", {"ふり仮名が入力されていません"}},
    {"ADDRESS", {"住所が、入力されていません"}},
    {"TEL", {"電話番号が、入力されていません"}},
    {"RANKU", {"ﾗﾝｸが、入力されていません"}},
    {"SEIBETU_F", {"性別が、選択されていません"}},
    {"KANSEN_F", {"感染症が、入力されていません"}},
    {"SYAIN", {"担当が、入力されていません"}},
    {"SYAINCODE", {"担当が、入力されていません", "SYAIN"}},
    {"HAXTUTYU_SYAIN", {"発注者が、入力されていません"}},
    {"MADO_SYAINCODE", {"窓口担当が、未入力です", "MADO_SYAIN"}},

    {"HIYOU_F", {"費用負担が、入力されていません"}},
    {"SEIKATUHOGO_F", {"生活保護利用が、選択されていません"}},
    {"JIXYUKIXYUUSIA_NO", {"生活保護を利用する場合は、必ず受給者番号を入力してください。"}},
    {"FUTANSA_NO", {"生活保護を利用する場合は、必ず負担者番号を入力してください。"}},
    {"BIRTHDAY", {"介護保険を利用する場合は、生年月日を入力してください"}},

    {"SNAME", {"請求先名が、入力されていません。利用者と請求者が、同一の場合は同一ボタンを押してください"}},
    {"SYUBIN", {"請求先郵便番号名が、入力されていません"}},
    {"SADDRESS", {"請求先住所が、入力されていません"}},
    {"SIHARAI_F", {"支払方法が、入力されていません"}},
    {"SYUKIN", {"集金・引き落とし予定日が、入力されていません"}},
    {"NYUKIN", {"支払方法が、入力されていません"}},
    {"SYUKIN_DAY", {"集金日が、入力されていません"}},
    {"BANK_CODE", {"銀行名が、入力されていません", "GINKOU_NAME"}},
    {"GINKOU_KOUZANO", {"口座番号が、入力されていません"}},
    {"KOUZA_NAME", {"口座名が、入力されていません"}},
    {"GINKOU_SYITEN", {"支店名が、入力されていません"}},
    {"BANK_SITEN_CODE", {"支店コードが、入力されていません", "GINKOU_SYITEN"}},
    {"GINKOUI_KOUZASYURUI", {"口座種類が、入力されていません"}},

    {"RENTARU_KIKAN", {"レンタル期間が、入力されていません", "RENTARU_KAISI_F"}},
    {"RENTARU_KAISIDAY", {"初回レンタル日が、入力されていません"}},
    {"RENTARU_NISUU", {"月レンタル日数が、入力されていません"}},
    {"NOUHIN_DAY", {"配送希望日が、入力されていません"}},
    {"NOHIN_TIME", {"配送予定時間が、入力されていません"}},
    {"HIKIAGE_DAY", {"引き上げけ予定日が、入力されていません"}},
    {"HAISOU_NAME", {"配送先が、入力されていません"}},
    {"HAISOU_ADRESS", {"配送先住所が、入力されていません"}},
    {"KOUJI_DAY1", {"施工開始日が、入力されていません。"}},
    {"KOUJI_DAY2", {"施工終了日が、入力されていません。"}},
    {"SYOKAI_TENKENBI", {"初回点検日が、入力されていません。"}},
    {"TEIKI_TENKENBI", {"次回6ヶ月点検日が、入力されていません。"}},
};
}  // namespace

Checks::Checks(const Voucher &v)
    : h(v.header.row()),
      insured(h.integer("HIYOU_F") == CostClass::Insured),
      certified(h.integer("NIN_SINSEI_F") == Certification::Certified),
      userPays(v.lines.total("RIYOUSA_SEIKYU") > 0),
      v(v) {}

Case Checks::lines() const {
  const QString wayOn = v.isNew ? "" : "\n取りやめる場合は、事務MENUで伝票を削除してください。";
  return {!v.lines.size(), "商品が何も入力されていません。" + wayOn, "HINMEI"};
}

QList<Case> Checks::eachLine(LineRefusals refusals) const { return refusalsOf(v.lines, refusals); }

QList<Case> Checks::charges() const {
  QList<Case> all;
  for (const Row &line : v.lines.all()) all << ofLine(line, unfit(line, termsOf(h)));
  return all;
}

Case Checks::oks() const {
  return {v.awaitsOk(), "商品の個別OK確認が、されていないものがあります。" + howToConfirm, "kakunin"};
}

Case Checks::needs(const QString &column, bool when) const {
  const auto m = usual.find(column);
  if (m == usual.end()) throw std::logic_error("no message for an empty " + column.toStdString());
  return ::needs(h, column, m->message, when).at(m->box.isEmpty() ? column : m->box);
}

QList<Case> Checks::careLevel(bool evenIfPending) const {
  return {lacks(h, Need::State), lacks(h, Need::Level, insured && (certified || evenIfPending))};
}

QList<Case> Checks::addressee(bool when) const {
  return {needs("SNAME", when), needs("SYUBIN", when), needs("SADDRESS", when)};
}

QList<Case> Checks::billedTo() const {
  return {needs("SNAME"), needs("SYUBIN", h.integer("SEIKYU_F") == InvoiceWish::Wanted), needs("SADDRESS")};
}

QList<Case> Checks::publicFunds() const {
  const bool funded = h.integer("SEIKATUHOGO_F") > Assistance::None && certified;
  return {needs("JIXYUKIXYUUSIA_NO", funded), needs("FUTANSA_NO", funded)};
}

QList<Case> Checks::insurance() const {
  const bool claimed = insuranceOf(h) == Insurance::Certified;
  return lacks(h, Month::current(), claimed)
         << lacks(h, Need::PlanMaker, claimed) << needs("BIRTHDAY", claimed);
}

QList<Case> Checks::account() const {
  if (h.integer("SIHARAI_F") != PaymentWay::Debit || !userPays) return {};
  return {
      needs("BANK_CODE"),
      needs("GINKOU_KOUZANO"),
      needs("KOUZA_NAME"),
      needs("GINKOU_SYITEN"),
      needs("BANK_SITEN_CODE"),
      needs("GINKOUI_KOUZASYURUI"),
  };
}

QList<Case> Checks::worksDays(bool when) const {
  const bool backwards = h.has("KOUJI_DAY2") && h.day("KOUJI_DAY2") < h.day("KOUJI_DAY1");
  return {
      needs("KOUJI_DAY1", when),
      needs("KOUJI_DAY2", when),
      {when && backwards, "施工終了日が、施工開始日より前の日付けになっています。", "KOUJI_DAY2"},
  };
}

QList<Case> Checks::rentalDates() const {
  const QDate start = h.day("REN_SYOU_KAISI_DAY");
  return {
      needs("RENTARU_NISUU"),
      {h.integer("RENTARU_NISUU") > daysLeftInMonth(start),
          "月レンタル日数に誤りがあるか、今回レンタル開始日に誤りがあります.", "RENTARU_NISUU"},
      {h.day("RENTARU_KAISIDAY") > start, "初回レンタル日が、今回レンタル開始日の後の日付けになっています。",
          "RENTARU_KAISIDAY"},
      needs("SYOKAI_TENKENBI"),
      needs("TEIKI_TENKENBI"),
  };
}
