// What a correction refuses: a record that is not its to change, a typed value, and the save.
#include "correction.h"
#include "customers/user.h"

using enum Correcting;

static const QString insurance = "介護保険を利用する場合は、";
static const QString outsideCertification =
    "介護保険期間が、提供期間からはずれていますています、正しい介護認定期間を確認してください";

static bool isPending(const Row &r) { return r.integer("NIN_SINSEI_F") == Certification::Pending; }
static bool hasLevel(const Row &r) { return r.text("NINTEI_F").toInt() >= CareLevel::Support; }

static QList<Case> fundNumbersMissing(const Row &r) {
  return {
      needs(r, "JIXYUKIXYUUSYA_NO", "生活保護を利用する場合は、受給者番号を入力してください。", isFunded(r)),
      needs(r, "FUTANSYA_NO", "生活保護を利用する場合は、負担者番号を入力してください。", isFunded(r))};
}
static Case abovePlan(const Row &r, qint64 units) {
  return {r.integer("GENDOTANI") < units, "単位合計が、計画単位を超えています。単位数を調整してください。",
      "GENDOTANI"};
}
static Case tooManyDays(const Row &r, Month month) {
  return {
      r.integer("SERVICE_DAY") > month.days(), "サービス日数が、月日数合計を超過しています", "SERVICE_DAY"};
}
static Case reasonMissing(const Row &typed, bool changed) {
  return needs(
      typed, "RIYUU", "売上合計または、利益合計が変更しました。差額発生理由を選択してください。", changed);
}

// When the editor opens, and again in its save.
void RecordCorrection::requireCorrectable(Transaction &t) const {
  const Parameters p{{"NO", record["NO_ID"]}, {"USER", record["HON_CODE"]}, {"NEN", record["NEN"]},
      {"TUKI", record["TUKI"]}, {"VALID", Validity::Valid}};
  const auto exists = [&](const QString &rows) { return t.integer("select count(*) from " + rows, p) > 0; };
  if (kind == NewTemporary)
    return refuseAny({
        {month() > cycle.lastConfirmed(), "レンタル実績が確定していない月の臨時伝票は、作成できません。",
            "TUKI"},
        {exists("SERVICE_MASTER"
                " where HON_CODE = :USER and NEN + 0 = :NEN and TUKI = :TUKI and MUKOU_F = :VALID"),
            "この利用者には、この提供月の実績がすでにあります。", "TUKI"},
    });
  const qint64 stored = opened.integer("AKA_KURO_F");
  refuseAny({
      {!exists("SERVICE_MASTER where NO_ID = :NO and MUKOU_F = :VALID"),
          "この実績は、すでに訂正または削除されています。"},
      {!isRedAndBlack() && !exists("SERVICE_MIKEIJOU where NO_ID = :NO"),
          "請求データ作成済みの実績は、変更できません。赤黒伝票で訂正してください。"},
      {(kind == FreshHold || kind == HeldMonth) && !exists("HORIXYU_RIST where D_N = :NO"),
          "この実績は、保留中ではありません。"},
      {kind == LastMonth && month() != cycle.serviceMonth(), "前月の実績ではありません。"},
      {kind == Temporary && opened.integer("SAI_GEN_F") != Correction::Temporary, "臨時伝票ではありません。"},
      {kind == Reclaim && stored != RecordKind::Black, "再請求・減額の伝票ではありません。"},
  });
}

void RecordCorrection::bindChecks() {
  const auto need = [this](const QString &column, const Keep &when, const QString &message) {
    record.check(column, [=](const Row &r, const Value &v) {
      if (when(r) && isEmpty(v)) throw Refused(message, column);
    });
  };
  const Keep insured = [](const Row &r) { return r.integer("HIYOU_F") < CostClass::SelfPay; };
  const Keep claimed = [=, this](const Row &r) {
    return insured(r) && (isVoucher() || r.integer("SEIKATUHOGO_F") != Assistance::Alone);
  };
  const auto worded = [this](
                          const QString &ofVoucher, const QString &ofReclaim, const QString &ofRedAndBlack) {
    return isVoucher() ? ofVoucher : kind == Reclaim ? ofReclaim : ofRedAndBlack;
  };
  need("GENDOTANI", claimed,
      insurance + worded("限度単位を入力してください。", "限度単位を入力してください。22",
                      "計画単位を入力してください。22"));
  need("HIHOKENNNO", claimed, insurance + "被保健者番号を入力してください。");
  need("HOKENNO", insured,
      insurance + worded("保健者を入力してください。", "被保健者を選択入力してください。",
                      "被保健者を選択入力してください。"));
  record.check("HIYOU_F", [this](const Row &r, const Value &cost) {
    if (!isFunded(r) || cost != Value(CostClass::SelfPay)) return;
    throw Refused(isRedAndBlack() ? "生活保護利用の場合、一般を選択してください。"
                                  : "生活保護を利用する場合は、費用負担を一般にしてください。");
  });
  need(
      "RENTARU_KAISI_DAY", [this](const Row &) { return isVoucher(); },
      "レンタル開始日が、入力されていません。");
  for (const auto &[column, length] :
      {std::pair{"HIHOKENNNO", 10}, {"JIXYUKIXYUUSYA_NO", 7}, {"FUTANSYA_NO", 8}})
    record.check(column, [column = column, length = length](const Row &, const Value &number) {
      if (display(number).size() > length)
        throw Unfit(QString("%1文字以内で入力してください").arg(length), column);
    });
  for (const char *part : {"NEN", "TUKI"})
    record.check(part, [=, this](const Row &r, const Value &v) {
      if (v != r[part] && lines.size()) throw Refused("提供月を変更する場合は、先に商品を削除してください。");
    });
  limitShares(record);
}

QList<Case> RecordCorrection::voucherRefusals() const {
  const Row r = record.row(), c = card.row();
  const bool insured = r.integer("HIYOU_F") == CostClass::Insured, billed = total("RIYOUSA_SEIKYU") > 0;
  const bool waits = holds() && isPending(r),
             certified = insured && !waits;  // such a hold waits for the certification
  const bool debited = r.integer("SIHARA_F") == PaymentWay::Debit && !isFunded(r);
  const QList<Case> first{
      needs(r, "HON_CODE", "利用者を選択してください。").at("NAME"),
      {kind == NewTemporary && !lines.size(), "商品が、入力されていません。"},
      {lines.find("kakunin", "確認") >= 0, "商品の個OK確認を実施していない商品があります。"},
      needs(c, "ADDRESS", "住所が、入力されていません"),
      needs(r, "SYAIN_CODE", "担当が、入力されていません").at("SYAIN"),
      needs(c, "RANKU", "ﾗﾝｸが、入力されていません"),
      needs(c, "SEIBETU_F", "性別が、選択されていません"),
      {insured && c.day("BIRTHDAY") < QDate(1905, 3, 14), "生年月日が、入力されていません。", "BIRTHDAY"},
      needs(r, "RENTARU_KAISI_DAY", "初回レンタル開始日が、入力されていません"),
      needs(r, "HOKENNO", insurance + "保険者を必ず選択してください", insured),
      needs(r, "HIHOKENNNO", insurance + "被保険番号を必ず入力してください22", insured),
      needs(r, "NINTEI_F", "介護認定が、入力されていません", certified),
      needs(r, "NIN_SINSEI_F", "認定区分を選択入力してください", r.has("NINTEI_F")),
      {isPending(r) && r.has("NINTEI_F") && !waits, "申請中の場合作成できません", "NIN_SINSEI_F"},
      {certified && !hasLevel(r), "介護認定が、入力されていません", "NINTEI_F"},
      needs(r, "KAIGONINTEI_DAY1", "介護保険開始日が、未入力です。", certified),
      {certified && r.day("KAIGONINTEI_DAY2") < month().last().addDays(-1), outsideCertification,
          "KAIGONINTEI_DAY2"},
      needs(r, "KEAPLAN_SAKUSEI_F", insurance + "ケアプラン作成区分を選択してください", insured),
      tooManyDays(r, month()),
      needs(r, "SNAME",
          "請求先名が、入力されていません。利用者と請求者が、同一の場合は同一ボタンを押してください", billed),
      needs(r, "SYUBIN", "請求先郵便番号名が、入力されていません", billed),
      needs(r, "SADDRESS", "請求先住所が、入力されていません", billed),
      needs(r, "GENDOTANI", "計画単位を入力してください。", r.integer("HIYOU_F") < CostClass::SelfPay),
      abovePlan(r, total("TANI2")),
      {r.integer("SERVICE_DAY") <= 0, "レンタル日数が、入力されていません。", "SERVICE_DAY"},
      reasonMissing(typed, kind != NewTemporary && totalsChanged()),
  };
  const QList<Case> payment{
      needs(r, "SIHARA_F", "支払方法が、選択されていません。", billed),
      needs(r, "SYUKIN", "集金・引落日が入力されていません。", billed),
      needs(r, "BANK_CODE", "銀行名が、入力されていません", debited).at("GINKOU_MEI"),
      needs(r, "GINKOU_KOUZANO", "口座番号が、入力されていません", debited),
      needs(r, "KOZA_NAME", "口座名が、入力されていません", debited),
      needs(r, "GINKOU_SYUTENMEI", "支店名が、入力されていません", debited).at("GINKOU_MEI"),
      needs(r, "BANK_SITENCODE", "支店コードが、入力されていません", debited).at("GINKOU_MEI"),
      needs(r, "GINKOU_YOKINSYURUI", "口座種類が、入力されていません", debited),
      // The debit is drawn from the card's account.
      needs(c, "BANK_CODE", "振込を利用する場合は、銀行名を入力してください。", debited),
      needs(c, "BANK_SITENCODE", "振込を利用する場合は、支店コードを入力してください。", debited),
      needs(c, "GINKOU_KOUZANO", "振込を利用する場合は、口座名を入力してください。", debited),
      needs(c, "BIRTHDAY", "生年月日を入力してください。"),
  };
  return first + fundNumbersMissing(r) + payment;
}

QList<Case> RecordCorrection::cardRefusals() const {
  const Row c = card.row();
  const bool certified =
      c.text("NINTEI_F").toInt() != CareLevel::None && record.integer("SEIKATUHOGO_F") != Assistance::Alone;
  return {
      needs(c, "KAIGONINTEI_DAY1", "認定開始日が、入力されていません。", certified),
      {certified && c.day("KAIGONINTEI_DAY2") < month().last(),
          "介護認定期限が、切れています。認定期間を確認してください."},
      needs(c, "NINTEI_F", "介護認定が選択されていません。"),
  };
}

QList<Case> RecordCorrection::reclaimRefusals() const {
  const Row r = record.row(), c = card.row();
  const bool insured = r.integer("HIYOU_F") == CostClass::Insured;
  const QList<Case> first{
      needs(typed, "chosen", "再請求もしくは、減額・保留を選択してください。", kind == TakenBack),
      needs(typed, "chosen", "再請求もしくは、減額を選択してください。", kind == Reclaim),
      needs(typed, "chosen", "請求確認をクリックしてください。", kind == HeldMonth),
      needs(r, "HOKENNO", "介護保険を利用する場合は保険者を選択してください。", insured),
      needs(r, "HIHOKENNNO", "被保健者番号を入力してください。", insured),
      {insured && !hasLevel(r), "介護認定が、入力されていません", "NINTEI_F"},
      needs(r, "NIN_SINSEI_F", "認定区分を選択入力してください", kind != HeldMonth && hasLevel(r)),
      {kind == Reclaim && isPending(r) && r.has("NINTEI_F"), "申請中の場合作成できません", "NIN_SINSEI_F"},
      {kind == HeldMonth && isPending(r) && insured, "介護認定区分が、申請中の場合請求は、できません",
          "NIN_SINSEI_F"},
      needs(r, "KAIGONINTEI_DAY1",
          kind == TakenBack || kind == Reclaim ? "介護保険開始日を入力してください"
                                               : "介護認定開始日が、未入力です",
          insured),
      {insured && r.day("KAIGONINTEI_DAY2") < month().last().addDays(-1), outsideCertification,
          "KAIGONINTEI_DAY2"},
      tooManyDays(r, month()),
      {r.integer("SERVICE_DAY") <= 0, "サービス日数が、入力されていません", "SERVICE_DAY"},
      needs(r, "GENDOTANI", "計画単位を入力してください。", insured),
  };
  const QList<Case> last{
      abovePlan(r, total("TANI2")),
      {lines.find("kakunin", "確認") >= 0, "商品の個別OK確認が、終了していません。"},
      needs(c, "SYISETU_CODE", "事業者名が、入力されていません", insured).at("SISETU_NAME"),
      needs(c, "KEA_KODE", "ケアマネ名が、入力されていません", insured).at("KEA_NAME"),
      {kind == Returned && verdict.integer("HENREI_F") == Verdict::UnitsChanged &&
              total("TANI2") != verdict.integer("KAKUTEI_TANI"),
          "増減の場合確定単位に修正するもしくは、再審査決定で差額が、入金されるか、どちらかしかできません"},
      reasonMissing(typed, kind == Reclaim && totalsChanged()),
  };
  return first + fundNumbersMissing(r) + last;
}

void RecordCorrection::check() {
  if (holds() && !answersVerdict()) hold();  // its boxes may have been emptied since
  if (kind == FreshHold) return;
  for (int i = 0; kind == Temporary && i < lines.size(); ++i)
    chargeTemporaryLine(lines, i, record.integer("HOKEN_RITU"));
  if (isVoucher()) refuseAny(voucherRefusals());
  record.checkAll();
  if (kind == Reclaim) refuseAny(cardRefusals());
  if (!isVoucher()) refuseAny(reclaimRefusals());
}
