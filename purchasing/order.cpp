#include "order.h"

#include "app/carried.h"

static const QList<Carried> carried{
    {"DEN_NO", &dmdata.dmDEN_NO},
    {"KENMEI_F", &dmdata.dmKENMEI_F},
    {"SYOU_CODE", &dmdata.dmSYOHIN_CODE},
    {"HINMEI", &dmdata.dmHINMEI},
    {"KATASIKI", &dmdata.dmKATASIKI},
    {"TAISU_CODE", &dmdata.dmTAISU_CODE},
    {"MEKER", &dmdata.dmMEKER},
    {"MEKER_CODE", &dmdata.dmMAKERCODE},
    {"SIIRE_CODE", &dmdata.dmSIIRESAKI_CODE},
    {"SIIRESAKI_NAME", &dmdata.dmSIIRESAKI_NAME},
    {"HAXTUTISYUSAKI_TANTOU", &dmdata.dmHAXTUTYU_SYAIN},
    {"M_SUURIXYOU", &dmdata.dmM_SURIXYOU},
    {"M_GENKA", &dmdata.dmM_GENKA},
    {"M_SIIRE", &dmdata.dmM_SIIREGAKU},
    {"SYAIN", &dmdata.dmSYAIN},
    {"SYAIN_CODE", &dmdata.dmSYAINCODE},
    {"HAXTUTIYU_DAY", &dmdata.dmNYURIXYOKU_DAY},
    {"NYUKA_YO_DAY", &dmdata.dmNOUHIN_DAY},
    {"H_F", &dmdata.dmH_F},
    {"HAISOU_F", &dmdata.dmHAISOU_KUBUN_F},
    {"H_TOUSYA_KUBUN", &dmdata.dmHAISOU_TOUKUBUN},
    {"H_NAME", &dmdata.dmH_NAME},
    {"H_YUBIN", &dmdata.dmH_YUBIN},
    {"H_ADRESS", &dmdata.dmH_ADDRESS},
    {"H_TATEMONO", &dmdata.dmH_TATEMONO},
};

Choices deliveryKinds() { return choices("select CODE, HAISOU_KUBUN from HAISOU_KUBUNT order by CODE"); }

bool isDemo(const Row &voucher) {
  return voucher.integer("KENMEI_F") == Business::Rental && voucher.integer("MITUMORI_F") <= Stage::DemoOrdered;
}

void handOrderLine(const Row &line) { hand(line, carried); }
void takeOrderLine(RowSet &lines, int row) { take(lines, row, carried); }
