#include "tests/operator/pictures.h"

#include "claims/monthly/doors.h"
#include "claims/reclaims/correction.h"
#include "claims/review/screens.h"
#include "tests/operator/stored.h"

using enum ReviewStep;
static const Month may(2026, 5), june(2026, 6);

// June's review, with one decision of each of these steps.
static void registered(const QList<ReviewStep> &steps = {}) {
  handReview(june);
  ReviewSheet sheet(june);
  put(sheet, 0, {{"TOU_SYAIN_CODE", 5}, {"TOU_SAYIN", "青柳 恵子"}});
  for (const char *count :
      {"HENREI_KEN", "ZOUGEN_KEN", "HORIXYU_FU_KEN", "ZOUGEN_KEXTUTEI_KEN2", "KAGOSINSEI_KEN"})
    sheet.set(count, 1);
  committed([&](Transaction &t) { sheet.write(t); });
  for (const ReviewStep step : steps) {
    Registration r(step, june);
    const Offer offered = offeredFor(step, june);
    DecisionLine line(step);
    line.concern(connection->rows(offered.rows, offered.with).last());
    if (step == Returns)
      put(line, 0, {{"HENREI_F", Verdict::Returned}, {"NAIYOU", "認定有効期間外のサービスです"}});
    if (step == UnitChanges)
      put(line, 0, {{"KAKUTEI_TANI", 100}, {"NAIYOU", "給付管理票の計画単位数を超えています"}});
    if (step == Withdrawals)
      put(line, 0, {{"KAGO_J_CODE", 2}, {"MOUSITATE_JIKOU", "請求誤りによる実績取り下げ"}});
    r.put(line);
    committed([&](Transaction &t) { r.write(t); });
  }
}

static void openCase(Verdict::Code kind) {
  hand(connection->row(
           "select first 1 * from SINSA_MIKETU where HENREI_F = :KIND and AKA_KURO_F = 1 order by NO_ID desc",
           {{"KIND", kind}}),
      {{"NO_ID", &dmdata.dmMNO_ID}, {"D_N", &dmdata.dmDEN_NO}, {"HON_CODE", &dmdata.dmHON_CODE}});
}

// A dialog or a picker, by the way that leads to it.
#define BEHIND(name, T, prepare, ...)  \
  static const Picture picture_##name( \
      #name, [] { prepare; }, [] { ::show<T>(nullptr); }, __VA_ARGS__)

PICTURE(TKOKUHO_SINSA_MENYUFRM, registered());
PICTURE(TZOUGENKEXTUTEI_TOUROKU_FRM, handReview(june));
PICTURE(THENREI_HORIXYU_HENKOUFRM, registered({Returns}));
PICTURE(THENREI_ZOUGEN_HENKOU_FRM, registered({UnitChanges}));
PICTURE(THENREI_HORIXYU_FUXTUKIHEN_FRM, registered({Revivals}));
PICTURE(TKAGO_TIXYOUSEI_HEN_FRM, registered({Rereviews}));
PICTURE(TKAGO_TIXYOUSEI_HEN_FRM1, registered({Withdrawals}));
BEHIND(THEN_HORIYU_HEN_FRM, THENREI_HORIXYU_HENKOUFRM, registered({Returns}),
    {choose("返戻"), reads("返戻・保留登録変更")});
BEHIND(TZOUGEN_HENKOU_FRM, THENREI_ZOUGEN_HENKOU_FRM, registered({UnitChanges}),
    {choose("100"), reads("審査増減変更")});
BEHIND(TKADO_HEN_FRM, TKAGO_TIXYOUSEI_HEN_FRM1, registered({Withdrawals}),
    {choose("請求誤りによる実績取り下げ"), reads("過誤決定通知内容変更")});
BEHIND(Tservice_master_frm, THENREI_HORIXYU_FRM, registered(),
    {press("追加"), openPicker("氏名"), reads("山田 花子")});
BEHIND(THORIXYU_FUXTUKI_FRM, THENREI_HORIXYU_FUXTUKI_FRM, registered(),
    {press("追加"), openPicker("氏名"), choose("2026年5月審査分"), reads("保留復帰登録")});
BEHIND(TKIXYUFU_SAITIXYOUSA_TOUROKU, TKAGO_TIXYOUSEI_TOUROKUFRM, registered(),
    {press("追加"), openPicker("氏名"), choose("2026年5月審査分"), reads("給付費再調査決定通知内容登録")});
BEHIND(TKAGO_SIN_TFRM, TKAGO_TOUROKU_FRM, registered(),
    {press("追加"), openPicker("氏名"), reads("過誤申請一覧")});
PICTURE(THEN_RIYU_TFRM, dmdata.dmINSATU_KUBUN = ReasonKind::Return);
PICTURE(TSEIKYU_NYUKIN_KAKUNINFRM, registered());
PICTURE(TSEIKYU_NYUKIN_HOKENSYAFRM, handReview(may));
PICTURE(TSINSA_KAKUNIN_FRM, handReview(may));
PICTURE(TKOKUHO_SEIKYUKAKUNINHOKEN_FRM, handReview(may));
PICTURE(TSINSA_KEXTUTEI_KENFRM, handReview(may));
BEHIND(TSINSA_KEXTUTEI_INFRM, TSINSA_KEXTUTEI_KENFRM, handReview(may), {press("印刷")});
PICTURE(TKOKUHO_MIKETU_FRM, {});
BEHIND(TKOKUHO_MIKETU_IN_frm, TKOKUHO_MIKETU_FRM, {}, {press("印刷")});
PICTURE(THENREI_SATEI_HENFRM, openCase(Verdict::Returned));
PICTURE(TKAGO_KAKUNIN_FRM, openCase(Verdict::TakenBack));
PICTURE(TTOIAWASE_FRM, openCase(Verdict::Returned));
PICTURE(TTOIAWASE_ZOUGENFRM, openCase(Verdict::UnitsChanged), {press("印刷")});
PICTURE(TSYUSEI_IRAIFRM, openCase(Verdict::Held), {press("印刷")});
PICTURE(TSYUSEI_IRAI_ZOUGEN_FRM, openCase(Verdict::UnitsChanged));
PICTURE(TKAGO_SINSEI_SAKUSEI, {});
PICTURE(TKAGO_MOUSITATE_FRM, openCase(Verdict::Returned));
PICTURE(TKAGO_MOUSITATE_HENFRM, openCase(Verdict::AppliedFor), {press("印刷")});
