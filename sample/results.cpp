// The federation's result files: written as it would have sent them with a review, and read by the import.
#include <iconv.h>

#include <QTemporaryDir>

#include "claims/review/review.h"
#include "firm.h"
#include "payments/federation/result_files.h"
#include "platform/files.h"

namespace sample {
namespace {

const QString
    served = "NEN * 100 + TUKI",
    insurer = "(select max(HOKENSYA_NAME) from HOKEN_T K where K.HOKENNO = L.HOKENNO)",
    decided = " from SINSA_ZOUGEN_NAIYOU L where SINSA_NEN = :M_NEN and SINSA_TUKI = :M_TUKI and HENREI_F ";

QString total(const QString &kind, const QString &condition) {
  return "select 2, 3, null, '" + kind +
         R"(', count(*), coalesce(sum(SERVICE_DAY), 0), coalesce(sum(SINSA_TANI), 0), null,
        coalesce(sum(HOKENSYA_FUTANGAKU), 0)
      from SEIKYU_NYUKIN_HOKAN where FIRST_DAY = :M_FIRST and HOKENSYA_FUTANGAKU <> 0)" +
         condition;
}

// By kind of file: its lines, field by field
QList<std::pair<QString, QString>> contents() {
  return {{"741", "select 2, 3, null, null, HOKENNO, " + insurer + ", HIHOKENNNO, NAME, null, " + served +
                      ", null, TANI, iif(HENREI_F = :HELD, 'C', 'B'), NAIYOU, BIKOU" + decided +
                      "in (:RETURNED, :HELD)"},
      {"731", "select 2, 3, null, null, null, HIHOKENNNO, NAME, " + served +
                  ", null, null, KAKUTEI_TANI - TANI, 'A', NAIYOU, BIKOU" + decided + "= :CHANGED"},
      {"762", "select 2, 3, null, 'D1', HOKENNO, " + insurer + ", HIHOKENNNO, NAME, " + served +
                  ", null, null, null, NAIYOU, null, null, null, null, null, TIXYOUSEI_TANI,"
                  " HOKENSYA_SIHARAI_GAKU" +
                  decided + "= :REVIEWED"},
      {"752", total("T1", " and SIN_KAGO_F = :CLAIM") + " union all " +
                  total("T2", " and SIN_KAGO_F <> :CLAIM") + " union all " + total("T3", "")}};
}

QByteArray commaText(const Rows &lines) {
  QByteArray text;
  for (const Row &line : lines) {
    QStringList fields;
    for (const Value &v : line.values) fields << '"' + display(v) + '"';
    text += (fields.join(',') + "\r\n").toUtf8();
  }
  QByteArray encoded(text.size(), 0);
  char *from = text.data(), *to = encoded.data();
  size_t left = text.size(), room = encoded.size();
  const iconv_t encoder = iconv_open("CP932//TRANSLIT", "UTF-8");
  iconv(encoder, &from, &left, &to, &room);
  iconv_close(encoder);
  return encoded.chopped(qsizetype(room));
}
}  // namespace

void importResults(Month claimed) {
  const QTemporaryDir folder;
  QStringList paths;
  for (const auto &[kind, lines] : contents()) {
    const QByteArray text =
        commaText(connection->rows(lines, reviewOf(claimed) + Parameters{{"CLAIM", Expected::Claim}}));
    paths << folder.filePath(claimed.first().toString("yyyyMM_") + kind + ".csv");
    writeFile(paths.last(), [&](QIODevice &file) { file.write(text); });
  }
  Payments::ResultFiles files(paths);
  Transaction t;
  files.store(t);
  t.commit();
}

}  // namespace sample
