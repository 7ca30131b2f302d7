#include "tests/activity/pictures.h"

#include "activity/doors.h"
#include "activity/mail.h"
#include "activity/prospects/prospect.h"
#include "customers/codes.h"
#include "tests/operator/stored.h"

static void ofFirstStaff() {
  handStaff(dmdata.dmTANTOU_SYAINCODE = 1);
  dmdata.dmKIKAN_DAY2 = dmdata.dmSENTAKU_DAY1 = Month::current().first();
  dmdata.dmFIRSTDAY = dmdata.dmSENTAKU_DAY2 = Month::current().last();
}

static void voucherMail() {
  dmdata.dmDEN_NO = connection->integer("select min(M_NO) from MAIL_MASTER where DEN_NO > 0");
}
static void reply() {
  dmdata.dmDEN_NO = connection->integer("select min(M_NO) from MAIL_MASTER where M_NO2 > 0");
}
static void user() {
  handConcerned(concerned(connection->row("select * from HON_MASTER where HON_CODE = 1010")));
}

static const Picture aboutVoucher(
    "TMAIL_SOUFRM2", [] {},
    [] { mailAboutVoucher(nullptr, connection->row("select first 1 * from DEN_MAIN order by DEN_NO")); });
PICTURE(TMAIL_SOUFRM, {});
PICTURE(TMAIL_DENFRM, voucherMail());
PICTURE(TMAIL_HENSINFRM, reply());
PICTURE(TMAIK_JIXYUSINFRM, ofFirstStaff());
PICTURE(TMAIK_SOUSINRIREKIITI, ofFirstStaff());
PAPER(TMAILJIXYUSIN_INFRM, TMAIK_JIXYUSINFRM, ofFirstStaff(), press("印刷"));
PICTURE(TKOUDOU_T_FRM, dmdata.dmTAISXYOU_CODE = Target::User);

PICTURE(TCARENDERFRM, ofFirstStaff());
PICTURE(TSUKE_NYU_HONFRM, ofFirstStaff());
PICTURE(TSUKE_MENTEFRM, ofFirstStaff());
PICTURE(TYOTEI_SINKI_FRM, ofFirstStaff());
PICTURE(TYOTEI_TOUROKUCARDfrm, user());
PAPER(Thon_sukeinfrm, TSUKE_NYU_HONFRM, ofFirstStaff(), press("印刷"));
PAPER(TSUKE_MENTE_FRM, TSUKE_MENTEFRM, ofFirstStaff(), press("印刷"));

PICTURE(Tmikomi_sinki_frm, ofFirstStaff());
PICTURE(Tmikomi_mente_RIYOU_FRM, user());
PICTURE(TMIKOMI_ITIRANFRM, ofFirstStaff());
PICTURE(TMIKOMI_ITIRANKIKANFRM, (Prospects{1, Month::current() + 1}.hand()));
PICTURE(TMIKOMI_ITIRANZENFRM, dmdata.dmKIKAN2_DAY1 = testDay);
PICTURE(TMIKOMI_ITIRANZENKIKANFRM, Prospects{.due = Month::current() + 1}.hand());
PICTURE(TMIKOMI_SYUKEIFRM, {});
PICTURE(TMIKOMI_KOUMOKU_BUNFRM, Prospects{.from = testDay}.hand());
PAPER(TMIKOMI_ZEN_INFRM, TMIKOMI_ITIRANZENFRM, dmdata.dmKIKAN2_DAY1 = testDay, press("印刷"));
PAPER(TMIKOMI_SYUKEI_INFRM, TMIKOMI_SYUKEIFRM, {}, press("印刷"));

static void marked(const char *addressees) { run(QString("insert into ADRESINSATUWORK ") + addressees); }
static void markUsers() {
  marked(
      "select first 20 HON_CODE, NAME, null, YUBIN, ADDRESS, TATEMONO, SYAIN from HON_MASTER"
      " where YUBIN is not null");
}
static void markManagers() {
  marked(
      "select K.KEAMANECODE, O.SYSSETU_NME, K.KEAMANENAME, O.YUUBIN, O.JUUSHO, O.SHISETUTATEMONO, K.SYAIN"
      " from KEAMANE_ZAISYOKU K join SISETU_T O on O.SYSETU_CODE = K.SYSETU_CODE");
}
static void oneAddress() {
  hand(connection->row(
           "select * from KEAMANETABLE K join SISETU_T O using (SYSETU_CODE) where KEAMANECODE = 201"),
      {{"YUUBIN", &dmdata.dmYUBIN}, {"JUUSHO", &dmdata.dmADDRESS}, {"SYSSETU_NME", &dmdata.dmSYSSETU_NME},
          {"SYSSETU_NME", &dmdata.dmHON_NAME}, {"KEAMANECODE", &dmdata.dmKEAMANECODE},
          {"TEL", &dmdata.dmSISETU_TEL}, {"KEAMANENAME", &dmdata.dmKEAMANENAME}, {"FAX", &dmdata.dmFAX}});
}
PICTURE(Tatenainmainfrm, markUsers());
PICTURE(TatenaKEAINMAINFRM, markManagers());
PICTURE(TKEAATENAINTANFRM, oneAddress());
PICTURE(TFAXINFRM, oneAddress());
PAPER(TLABERUIN, Tatenainmainfrm, markUsers(), press("ラベル"), press("OK"));
PAPER(TPOSTCARDINFRM, Tatenainmainfrm, markUsers(), press("葉書"), press("OK"));
PAPER(TFUUSYOIN_FRM, Tatenainmainfrm, markUsers(), press("封書"), press("OK"));
PAPER(TLABERUKEAINFRM, TatenaKEAINMAINFRM, markManagers(), press("ラベル"), press("OK"));
PAPER(TPOSTCARDKEAFRM, TatenaKEAINMAINFRM, markManagers(), press("葉書"), press("OK"));
PAPER(TfuusyokeainFRM, TatenaKEAINMAINFRM, markManagers(), press("封書"), press("OK"));
PAPER(TLABERUTANFRM, TATENATANFRM, oneAddress(), press("ラベル"), press("OK"));
PAPER(Tpostcardtanfrm, TATENATANFRM, oneAddress(), press("葉書"), press("OK"));
PAPER(TFUUSYOTANFRM, TATENATANFRM, oneAddress(), press("封書"), press("OK"));
PAPER(TLABERUKEATANFRM, TKEAATENAINTANFRM, oneAddress(), press("ラベル"), press("OK"));
PAPER(TPOSTCRDCEATANFRM, TKEAATENAINTANFRM, oneAddress(), press("葉書"), press("OK"));
PAPER(TFUUSYOKEATANFRM, TKEAATENAINTANFRM, oneAddress(), press("封書"), press("OK"));
PAPER(TFAXINSATUFRM, TFAXINFRM, oneAddress(), type("枚数", "3"), type("用件", "提供票の送付"),
    type("内容", "いつもお世話になっております。\n来月分の提供票をお送りします。"), press("印刷"));
