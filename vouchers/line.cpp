#include "line.h"

#include "app/carried.h"
#include "codes.h"

static const QList<Carried> pickupPlace{
    {"HIKI_TAN_F", &dmdata.dmHIKI_TAN_F},
    {"HIKI_BUNRUI_F", &dmdata.dmHIKI_BUNRUI_F},
    {"HIKI_NAME", &dmdata.dmHIKI_NAME},
    {"HIKI_YUBIN", &dmdata.dmHIKI_YUBIN},
    {"HIKI_ADRESS", &dmdata.dmHIKI_ADRESS},
    {"HIKI_TATEMONO", &dmdata.dmHIKI_TATEMONO},
    {"HIKI_TEL", &dmdata.dmHIKI_TEL},
};

static const QList<Carried> carried{
    {"DEN_NO", &dmdata.dmDEN_NO},
    {"SYOHIN_CODE", &dmdata.dmSYOHIN_CODE},
    {"HINMEI", &dmdata.dmHINMEI},
    {"KATASIKI", &dmdata.dmKATASIKI},
    {"TAISU_CODE", &dmdata.dmTAISU_CODE},
    {"KOUMOKU_CODE", &dmdata.dmKOUMOKU_CODE},
    {"KOUMOKU", &dmdata.dmKOUMOKU},
    {"SERVISE_CODE", &dmdata.dmSERVISE_CODE},
    {"SERVICE_NAME", &dmdata.dmSERVICE_NAME},
    {"YOBOU_F", &dmdata.dmYOBOU_F},
    {"SIIRESAKI_CODE", &dmdata.dmSIIRESAKI_CODE},
    {"SIIRESAKI_NAME", &dmdata.dmSIIRESAKI_NAME},
    {"SIIRESAKITANTOU", &dmdata.dmSIIRESAKITANTOU},
    {"SIIRESAKI_BIKOU", &dmdata.dmSIIRESAKI_BIKOU},
    {"MEKER", &dmdata.dmMEKER},
    {"MAKERCODE", &dmdata.dmMAKERCODE},
    {"NEBIKI_F", &dmdata.dmNEBIKI_F},
    {"H_F", &dmdata.dmH_F},

    // the charge
    {"HIYOU_F", &dmdata.dmHIYOU_F},
    {"SEIKATUHOGO_F", &dmdata.dmDEN_SEIKATUHOGO_F},
    {"RENTARU_KIKAN_F", &dmdata.dmRENTARU_KIKAN_F},
    {"RENTARU_KIKAN", &dmdata.dmRENTARU_KIKAN},
    {"HIWARI_F", &dmdata.dmHIWARI_F},
    {"HIWARI_DAY", &dmdata.dmHIWARI_DAY},
    {"ZEI_F", &dmdata.dmZEI_F},
    {"ZEIRITU", &dmdata.dmZEIRITU},
    {"ZEIKUBUN", &dmdata.dmZEIKUBUN},
    {"M_SURIXYOU", &dmdata.dmM_SURIXYOU},
    {"M_TANKA", &dmdata.dmM_TANKA},
    {"M_GENKA", &dmdata.dmM_GENKA},
    {"STANI", &dmdata.dmSTANI},
    {"TANI2", &dmdata.dmTANI2},
    {"M_KINGAKU", &dmdata.dmM_KINGAKU},
    {"M_ZEIGAKU", &dmdata.dmM_ZEIGAKU},
    {"M_SEIKYU", &dmdata.dmM_SEIKYU},
    {"M_SIIREGAKU", &dmdata.dmM_SIIREGAKU},
    {"M_RIEKI", &dmdata.dmM_RIEKI},
    {"RIEKI_RITU", &dmdata.dmRIEKI_RITU},
    {"KOKUHO_SEIKYU", &dmdata.dmKOKUHO_SEIKYU},
    {"KOUHI_SEIKYU", &dmdata.dmKOUHI_SEIKYU},
    {"RIYOUSA_SEIKYU", &dmdata.dmRIYOUSA_SEIKYU},
    {"UTI_ZEI", &dmdata.dmUTI_ZEI},
    {"SOTO_ZEI", &dmdata.dmSOTO_ZEI},
    {"UTI_URIAGE", &dmdata.dmUTI_URIAGE},
    {"SOTO_URIAGE", &dmdata.dmSOTO_URIAGE},
    {"HIKAZEI_URIAGE", &dmdata.dmHIKAZEI_URIAGE},

    // the rental
    {"RENTARU_KAISIDAY", &dmdata.dmRENTARU_KAISIDAY},
    {"RENTARU_SYURIXYOU_DAY", &dmdata.dmRENTARU_SYURIXYOU_DAY},
    {"RENTARU_NISUU", &dmdata.dmRENTARU_NISUU},
    {"HANTUKI_DAY", &dmdata.dmHANTUKI_DAY},
    {"KIXYUSI_DAY", &dmdata.dmKIXYUSI_DAY},
    {"NYUIN_DAY", &dmdata.dmNYUIN_DAY},
    {"TAIIN_DAY", &dmdata.dmTAIIN_DAY},
    {"STOP", &dmdata.dmSTOP},
    {"STOP_F", &dmdata.dmSTOP_F},
    {"END", &dmdata.dmEND},
    {"END_F", &dmdata.dmEND_F},
    {"HENKOUJIKOU", &dmdata.dmHENKOUJIKOU},
    {"HENKOU_F", &dmdata.dmHENKOU_F},

    // delivery and pickup
    {"SYAIN", &dmdata.dmSYAIN},
    {"HAXTUTYU_SYAIN", &dmdata.dmHAXTUTYU_SYAIN},
    {"NYURIXYOKU_DAY", &dmdata.dmNYURIXYOKU_DAY},
    {"NYUKAYOTEO_DAY", &dmdata.dmNYUKAYOTEO_DAY},
    {"NOUHIN_DAY", &dmdata.dmNOUHIN_DAY},
    {"NOHIN_TIME", &dmdata.dmNOHIN_TIME},
    {"HAISOU_KUBUN_F", &dmdata.dmHAISOU_KUBUN_F},
    {"HAISOU_TOUKUBUN", &dmdata.dmHAISOU_TOUKUBUN},
    {"HAISOU_TOUSIXAY KUBUN", &dmdata.dmHAISOU_TOUKUBUN},  // one text in two columns
    {"H_NAME", &dmdata.dmH_NAME},
    {"H_YUBIN", &dmdata.dmH_YUBIN},
    {"H_ADDRESS", &dmdata.dmH_ADDRESS},
    {"H_TATEMONO", &dmdata.dmH_TATEMONO},
    {"HIKIAGE_F", &dmdata.dmHIKIAGE_F},
    {"HIKIAGE_DAY", &dmdata.dmHIKIAGE_DAY},
    {"HIKIAGE_TIME", &dmdata.dmHIKIAGE_TIME},

    // sales and renovations
    {"SIKIXYU_TAI_F", &dmdata.dmSIKIXYU_TAI_F},
    {"HOKEN_TAI_F", &dmdata.dmHOKEN_TAI_F},
    {"HOKEN_TAI", &dmdata.dmHOKEN_TAI},
    {"M_TAISYOU", &dmdata.dmM_TAISYOU},
    {"M_TAISYOUGAI", &dmdata.dmM_TAISYOUGAI},
    {"SU_NAME", &dmdata.dmSU_NAME},
    {"M_SUURIXYOU2", &dmdata.dmM_SUURIXYOU2},
    {"SYOKI_GENKA", &dmdata.dmM_SYOKI_SIIRE},
    {"SYOKI_RIEKI", &dmdata.dmSYOKI_RIEKI},
    {"RIEKI_SAGAKU", &dmdata.dmRIEKI_SAGAKU},
    {"J_SYURUI_F", &dmdata.dmJ_SYURUI_F},
    {"HEYA_NAME", &dmdata.dmHEYA_NAME},
    {"BUBIN", &dmdata.dmBUBIN},
    {"KONKIXYO", &dmdata.dmKONKIXYO},
    {"SIYOU", &dmdata.dmSIYOU},
};

void startLine() {
  static_cast<LineBlock &>(dmdata) = {};
  dmdata.dmYOBOU_F = dmdata.dmSTOP_F = 0;  // the user's own are in the same variables
  dmdata.dmHENKOU_F = LineChange::Changed;
  dmdata.dmHIKIAGE_F = PickupNote::Due;
}

void startLine(const Row &header) {
  static const QList<Carried> firstValues{
      {"HIYOU_F", &dmdata.dmHIYOU_F},
      {"HOKEN_F", &dmdata.dmHOKEN_TAI_F},
      {"REN_SYOU_KAISI_DAY", &dmdata.dmRENTARU_KAISIDAY},
      {"HAISOU_NAME", &dmdata.dmH_NAME},
      {"HAISOU_ADRESS", &dmdata.dmH_ADDRESS},
      {"HAISOU_TATEMONO", &dmdata.dmH_TATEMONO},
      {"HAISOU_YUBIN", &dmdata.dmH_YUBIN},
      {"HAISOUKUBUN_F", &dmdata.dmHAISOU_KUBUN_F},
      {"HAISOU_TOUSIXAY KUBUN", &dmdata.dmHAISOU_TOUKUBUN},
  };
  startLine();
  handHeader(header);
  handTerms(header);
  hand(header, firstValues);
}

void handHeader(const Row &header) {
  static const QList<Carried> read{
      {"DEN_NO", &dmdata.dmDEN_NO},
      {"HIYOU", &dmdata.dmHIYOU},
      {"YOBOU_F", &dmdata.dmYOBOU_KUBUN},
      {"HOKEN_RITU", &dmdata.dmHOKEN_RITU},
      {"SYAIN", &dmdata.dmSYAIN},
      {"HAXTUTYU_SYAIN", &dmdata.dmHAXTUTYU_SYAIN},
      {"NAME", &dmdata.dmHON_NAME},
      {"TEL", &dmdata.dmTEL},
      {"YUBIN", &dmdata.dmYUBIN},
      {"ADDRESS", &dmdata.dmADDRESS},
      {"TATEMONO", &dmdata.dmTATEMONO},
      {"SNAME", &dmdata.dmSNAME},
      {"STEL", &dmdata.dmSTEL},
      {"SYUBIN", &dmdata.dmSYUBIN},
      {"SADDRESS", &dmdata.dmSADDRESS},
      {"STATEMONO", &dmdata.dmSTATEMONO},
  };
  hand(header, read);
}

void handTerms(const Row &header) {
  static const QList<Carried> terms{
      {"RENTARU_KAISI_F", &dmdata.dmRENTARU_KIKAN_F},
      {"RENTARU_KIKAN", &dmdata.dmRENTARU_KIKAN},
      {"HIWARI_F", &dmdata.dmHIWARI_F},
      {"SEIKATUHOGO_F", &dmdata.dmDEN_SEIKATUHOGO_F},
  };
  hand(header, terms);
}

void handLine(const Row &line) {
  hand(line, carried + pickupPlace);
  dmdata.dmKIKAN_KEXTUTEI_F = dmdata.dmRENTARU_KIKAN_F;
  dmdata.dmSUBINDEX = line.integer("SUBINDEX");
  dmdata.dmSUB_NO = line.integer("NO_ID");
}

void takeLine(RowSet &lines, int row) { take(lines, row, carried + pickupPlace); }

void handPickupPlace(const Row &line) { hand(line, pickupPlace); }
void takePickupPlace(RowSet &lines, int row) { take(lines, row, pickupPlace); }

void rememberProduct() {
  dmdata.dmDEMO_SYOHIN_CODE = dmdata.dmSYOHIN_CODE;
  dmdata.dmHINMEI2 = dmdata.dmHINMEI;
  dmdata.dmKATASIKI2 = dmdata.dmKATASIKI;
  dmdata.dmM_TANKA2 = dmdata.dmM_TANKA;
  dmdata.dmM_GENKA2 = dmdata.dmM_GENKA;
}
