#include "line.h"

#include "app/carried.h"
#include "codes.h"
#include "contract.h"
#include "doors.h"
#include "line_rules.h"

// What its dialogs fill in, in the order in which it is set
static const QStringList product{"DEN_NO", "SYOHIN_CODE", "HINMEI", "KATASIKI", "TAISU_CODE", "KOUMOKU_CODE",
    "KOUMOKU", "SERVISE_CODE", "SERVICE_NAME", "YOBOU_F", "SIIRESAKI_CODE", "SIIRESAKI_NAME",
    "SIIRESAKITANTOU", "SIIRESAKI_BIKOU", "MEKER", "MAKERCODE", "NEBIKI_F", "H_F"},
    charge{"HIYOU_F", "SEIKATUHOGO_F", "RENTARU_KIKAN_F", "RENTARU_KIKAN", "KOBETU_KIKAN_F", "HIWARI_F",
        "HIWARI_DAY", "ZEI_F", "ZEIRITU", "ZEIKUBUN", "M_SURIXYOU", "M_TANKA", "M_GENKA", "STANI", "TANI2",
        "M_KINGAKU", "M_ZEIGAKU", "M_SEIKYU", "M_SIIREGAKU", "M_RIEKI", "RIEKI_RITU", "KOKUHO_SEIKYU",
        "KOUHI_SEIKYU", "RIYOUSA_SEIKYU", "UTI_ZEI", "SOTO_ZEI", "UTI_URIAGE", "SOTO_URIAGE",
        "HIKAZEI_URIAGE"},
    rental{"RENTARU_KAISIDAY", "RENTARU_SYURIXYOU_DAY", "RENTARU_NISUU", "HANTUKI_DAY", "KIXYUSI_DAY",
        "NYUIN_DAY", "TAIIN_DAY", "STOP", "STOP_F", "END", "END_F", "HENKOUJIKOU", "HENKOU_F"},
    delivery{"SYAIN", "HAXTUTYU_SYAIN", "NYURIXYOKU_DAY", "NYUKAYOTEO_DAY", "NOUHIN_DAY", "NOHIN_TIME",
        "HAISOU_KUBUN_F", "HAISOU_TOUKUBUN", "HAISOU_TOUSIXAY KUBUN", "H_NAME", "H_YUBIN", "H_ADDRESS",
        "H_TATEMONO", "HIKIAGE_F", "HIKIAGE_DAY", "HIKIAGE_TIME"},
    sold{"SIKIXYU_TAI_F", "HOKEN_TAI_F", "HOKEN_TAI", "M_TAISYOU", "M_TAISYOUGAI", "SU_NAME", "M_SUURIXYOU2",
        "SYOKI_GENKA", "SYOKI_RIEKI", "RIEKI_SAGAKU", "J_SYURUI_F", "HEYA_NAME", "BUBIN", "KONKIXYO",
        "SIYOU"},
    place{
        "HIKI_TAN_F", "HIKI_BUNRUI_F", "HIKI_NAME", "HIKI_YUBIN", "HIKI_ADRESS", "HIKI_TATEMONO", "HIKI_TEL"};
static const QStringList everything = product + charge + rental + delivery + sold + place;

Kept userAndPayer() {
  auto &m = dmdata;
  return kept(m.dmHON_NAME, m.dmTEL, m.dmYUBIN, m.dmADDRESS, m.dmTATEMONO, m.dmSNAME, m.dmSTEL, m.dmSYUBIN,
      m.dmSADDRESS, m.dmSTATEMONO);
}

Kept usersTerms() { return kept(dmdata.dmHIYOU_F, dmdata.dmSEIKATUHOGO_F, dmdata.dmHOKEN_RITU); }

void hand(const Terms &t) {
  dmdata.dmHIYOU_F = t.HIYOU_F;
  dmdata.dmSEIKATUHOGO_F = t.SEIKATUHOGO_F;
  dmdata.dmHOKEN_RITU = t.HOKEN_RITU;
}

Terms handedTerms() { return {dmdata.dmHIYOU_F, dmdata.dmSEIKATUHOGO_F, dmdata.dmHOKEN_RITU}; }

void startLine() {
  Record blank("DEN_SUB");
  blank.start();
  dmdata.line = blank.row();
  dmdata.line.set("HENKOU_F", LineChange::Changed);
  dmdata.line.set("HIKIAGE_F", PickupNote::Due);
}

void handColumns(const Row &from, const ColumnMap &columns) {
  for (const auto &[source, target] : columns) dmdata.line.set(target, from[source]);
}

void startLine(const Row &header) {
  static const ColumnMap firstValues{
      {"DEN_NO", "DEN_NO"},
      {"SYAIN", "SYAIN"},
      {"HAXTUTYU_SYAIN", "HAXTUTYU_SYAIN"},
      {"HIYOU_F", "HIYOU_F"},
      {"HOKEN_F", "HOKEN_TAI_F"},
      {"REN_SYOU_KAISI_DAY", "RENTARU_KAISIDAY"},
      {"HAISOU_NAME", "H_NAME"},
      {"HAISOU_ADRESS", "H_ADDRESS"},
      {"HAISOU_TATEMONO", "H_TATEMONO"},
      {"HAISOU_YUBIN", "H_YUBIN"},
      {"HAISOUKUBUN_F", "HAISOU_KUBUN_F"},
      {"HAISOU_TOUSIXAY KUBUN", "HAISOU_TOUKUBUN"},
      {"HAISOU_TOUSIXAY KUBUN", "HAISOU_TOUSIXAY KUBUN"},
  };
  startLine();
  handHeader(header);
  handTerms(header);
  handColumns(header, firstValues);
}

void handHeader(const Row &header) {
  static const QList<Carried> read{
      {"YOBOU_F", &dmdata.dmYOBOU_KUBUN},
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
  handColumns(header, {{"SYAIN", "SYAIN"}, {"HAXTUTYU_SYAIN", "HAXTUTYU_SYAIN"}});
  hand(termsOf(header));
}

void handTerms(const Row &header) {
  handColumns(header, {{"HIWARI_F", "HIWARI_F"}, {"SEIKATUHOGO_F", "SEIKATUHOGO_F"}});
  const Value period = periodOfLine(header, dmdata.line.day("RENTARU_KAISIDAY"));
  dmdata.line.set("RENTARU_KIKAN_F", period);
  dmdata.line.set("RENTARU_KIKAN", periods.text(period));
}

void takeLine(RowSet &lines, int row, const Row &typed) { take(lines, row, typed, everything); }
void takeLine(RowSet &lines, int row) { takeLine(lines, row, dmdata.line); }

void handPickupPlace(const Row &line) {
  for (const QString &column : place) dmdata.line.set(column, line[column]);
}
void takePickup(RowSet &lines, int row) {
  take(lines, row, dmdata.line, place + QStringList{"HIKIAGE_DAY", "HIKIAGE_TIME"});
}
