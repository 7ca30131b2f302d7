// The federation's result files: written as it would have sent them with a review, and read by the import.
#include <iconv.h>

#include <QTemporaryDir>

#include "claims/review/review.h"
#include "firm.h"
#include "payments/federation/result_files.h"
#include "platform/files.h"

namespace sample {
namespace {

QString total(const QString &kind, const QString &condition) {
  return QString(R"(
      select 2, 3, null, '%1', count(*), coalesce(sum(SERVICE_DAY), 0), coalesce(sum(SINSA_TANI), 0), null,
        coalesce(sum(HOKENSYA_FUTANGAKU), 0)
      from SEIKYU_NYUKIN_HOKAN where FIRST_DAY = :M_FIRST and HOKENSYA_FUTANGAKU <> 0%2)")
      .arg(kind, condition);
}

// By kind of file: its lines, field by field
QList<std::pair<QString, QString>> contents() {
  return {{"741", R"(
              select 2, 3, null, null, HOKENNO,
                (select max(HOKENSYA_NAME) from HOKEN_T K where K.HOKENNO = L.HOKENNO), HIHOKENNNO, NAME, null,
                NEN * 100 + TUKI, null, TANI, iif(HENREI_F = :HELD, 'C', 'B'), NAIYOU, BIKOU
              from SINSA_ZOUGEN_NAIYOU L
              where SINSA_NEN = :M_NEN and SINSA_TUKI = :M_TUKI and HENREI_F in (:RETURNED, :HELD))"},
      {"731", R"(
              select 2, 3, null, null, null, HIHOKENNNO, NAME, NEN * 100 + TUKI, null, null, KAKUTEI_TANI - TANI,
                'A', NAIYOU, BIKOU
              from SINSA_ZOUGEN_NAIYOU L
              where SINSA_NEN = :M_NEN and SINSA_TUKI = :M_TUKI and HENREI_F = :CHANGED)"},
      {"762", R"(
              select 2, 3, null, 'D1', HOKENNO,
                (select max(HOKENSYA_NAME) from HOKEN_T K where K.HOKENNO = L.HOKENNO), HIHOKENNNO, NAME,
                NEN * 100 + TUKI, null, null, null, NAIYOU, null, null, null, null, null, TIXYOUSEI_TANI,
                HOKENSYA_SIHARAI_GAKU
              from SINSA_ZOUGEN_NAIYOU L
              where SINSA_NEN = :M_NEN and SINSA_TUKI = :M_TUKI and HENREI_F = :REVIEWED)"},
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
