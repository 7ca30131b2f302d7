#include "order.h"

#include "app/carried.h"
#include "app/letterhead.h"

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

void handOrderLine(const Row &line) { hand(line, carried); }
void takeOrderLine(RowSet &lines, int row) { take(lines, row, carried); }

void confirmVoucherLine(Transaction &t, const Row &line) {
  t.run(
      "update DEN_SUB set H_F = :H_F, H_NAME = :NAME, H_YUBIN = :POSTAL, H_ADDRESS = :ADDRESS,"
      " H_TATEMONO = :BUILDING, HAISOU_TOUKUBUN = :KIND, \"HAISOU_TOUSIXAY KUBUN\" = :KIND,"
      " NYUKAYOTEO_DAY = :ARRIVAL, SIIRESAKITANTOU = :CONTACT where NO_ID = :LINE",
      {{"H_F", line["H_F"]}, {"NAME", line["H_NAME"]}, {"POSTAL", line["H_YUBIN"]},
          {"ADDRESS", line["H_ADRESS"]}, {"BUILDING", line["H_TATEMONO"]}, {"KIND", line["H_TOUSYA_KUBUN"]},
          {"ARRIVAL", line["NYUKA_YO_DAY"]}, {"CONTACT", line["HAXTUTISYUSAKI_TANTOU"]},
          {"LINE", line["SUB_NO"]}});
}

void sendToShop(Record &line) {
  const Row firm = ownFirm();
  const ColumnMap address{{"CAMPANY_NAME", "H_NAME"}, {"CAMPANY_YUBIN", "H_YUBIN"},
      {"CAMPANY_ADDRESS", "H_ADRESS"}, {"CAMPAMY_TATEMONO", "H_TATEMONO"}};
  line.copy(firm, address);
}

void markOrdered(Transaction &t, qint64 DEN_NO, Stage::Code stage) {
  if (!t.run("update DEN_MAIN set MITUMORI_F = :STAGE where DEN_NO = :NO and KANRIXYOU_F = :OPEN",
          {{"OPEN", Progress::Open}, {"STAGE", stage}, {"NO", DEN_NO}}))
    throw Refused("該当する伝票は、納品完了済みです。");  // by a colleague meanwhile
}
