#include "repeated.h"

#include "platform/database/batch.h"
#include "platform/database/filling.h"
#include "rental/codes.h"

ColumnMap sameNames(const QString &columns) {
  ColumnMap map;
  for (const QString &name : columns.simplified().split(' ')) map.append({name, name});
  return map;
}

void keepOffices(RowSet &records) {
  for (const char *code : {"SYISETU_CODE", "KEA_KODE"}) records.keep(code, Kind::Integer);
  for (const char *text : {"SISETU_NAME", "JIGYOSHANO", "KEA_NAME"}) records.keep(text, Kind::Text);
}

const ColumnMap &officeOfMonth() {
  static const ColumnMap map = sameNames("SYISETU_CODE SISETU_NAME JIGYOSHANO KEA_KODE KEA_NAME");
  return map;
}

const ColumnMap &cardToRecord() {
  static const ColumnMap map =
      officeOfMonth() +
      sameNames(R"(SYAIN HIYOU_F HOKEN_RITU HOKENNO HIHOKENNNO KEAPLAN_SAKUSEI_F KEIKAKU_TANI NINTEI_F
          NIN_SINSEI_F YOBOU_F YOBOU NINTEI_NEN NINTEI_TUKI KAIGONINTEI_DAY1 KAIGONINTEI_DAY2 SEIKATUHOGO_F
          KOUHI_RITU2 JIXYUKIXYUUSYA_NO FUTANSYA_NO)") +
      ColumnMap{{"SYAINCODE", "SYAIN_CODE"}, {"GENDO_TANI", "GENDOTANI"}, {"KOUHI_RITU1", "KOUHI_RITU"}};
  return map;
}

static const ColumnMap &recordToLine() {
  static const ColumnMap map =
      officeOfMonth() +
      sameNames(
          "HON_CODE NEN TUKI M_NEN M_TUKI FIRST_DAY HOKENNO HIHOKENNNO KAIGONINTEI_DAY1"
          " KAIGONINTEI_DAY2 SYAIN") +
      ColumnMap{{"SYAIN_CODE", "SYAINCODE"}, {"NINTEI_F", "KAIGONINTEI"},
          {"KAIGONINTEI_DAY2", "KAIGONINTEI_KIKAN_END"}};
  return map;
}

void repeatRecord(RowSet &lines, int line, const Row &record) {
  lines.copy(line, record, recordToLine());
  lines.set(line, "HOKEN2", record.text("HOKENNO") + "-" + record.text("HIHOKENNNO"));
  if (const qint64 service = rentalService(record.integer("YOBOU_F"))) lines.set(line, "SYURUI", service);
}

void repeatRecords(Transaction &t, const RowSet &records) {
  const QString office = "(select %1 from SISETU_T where SYSETU_CODE = :SYISETU_CODE)";
  Filling line{{"HOKEN2", "coalesce(:HOKENNO, '') || '-' || coalesce(:HIHOKENNNO, '')"},
      {"SYURUI", "coalesce(:SERVICE, SYURUI)"}, {"SYSETU_YUBIN", office.arg("YUUBIN")},
      {"SYSETU_ADRESS", office.arg("JUUSHO")}, {"SYSETU_TATEMONO", office.arg("SHISETUTATEMONO")}};
  for (const auto &[column, same] : recordToLine()) line.append({same, ':' + column});
  const QString update = "update SERVICE_TEIKYOU" + setting(line) + " where D_N = :NO_ID";
  Batch batch;
  for (const Row &record : records.all()) {
    const qint64 service = rentalService(record.integer("YOBOU_F"));
    Parameters p{{"NO_ID", record["NO_ID"]}, {"SERVICE", service ? Value(service) : Value()}};
    for (const auto &[column, same] : recordToLine()) p << Parameter{column, record[column]};
    batch.add(update, p);
  }
  batch.run(t);
}
