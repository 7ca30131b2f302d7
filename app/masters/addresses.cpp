#include "addresses.h"

#include <QRegularExpression>
#include "app/letterhead.h"

QString honoured(const QString &name) {
  static const QRegularExpression edges(R"(^[\x00-\x20]+|[\x00-\x20]+$)"), title("(様|御中|先生)$");
  const QString s = QString(name).remove(edges);
  return s.isEmpty() || s.contains(title) ? s : s + "様";
}

static QString titled(const QString &name, const QString &title) {
  const QString s = name.trimmed();
  return s.isEmpty() ? s : s + "　" + title;
}
QString sama(const QString &name) { return titled(name, "様"); }
QString onchu(const QString &name) { return titled(name, "御中"); }

QString postalDigits(const QString &code) {
  static const QRegularExpression others("[^0-9]");
  return code.normalized(QString::NormalizationForm_KC).remove(others);
}

static QString firstName(const Row &r) {
  return r.has("KEA_NAME") ? r.text("NAME") : honoured(r.text("NAME"));
}
static QString secondName(const Row &r) { return honoured(r.text("KEA_NAME")); }

static Type letter(double size) {
  return {.size = size, .mincho = true};
}  // postcards and envelopes have one face

Pages addressLabels(const QList<Row> &addressees, AddressLayout layout) {
  Document d("宛名ラベル", A4);
  d.left = d.top = 10;
  d.right = A4.width() - 10;
  d.bottom = A4.height() - 10;
  for (const Row &r : addressees) {
    const Box label = d.label(95, layout == AddressLayout::Batch ? 30.4 : 34.7);
    const auto text = [&](double x, double y, double width, const QString &s,
                          const Type &type = {.size = 9.5}) {
      d.text({label.x + x, label.y + y, width, 4.9}, s, type);
    };
    text(4.8, 2.1, 10, "〒");
    text(16.1, 2.1, 75.1, r.text("YUBIN"));
    text(4.8, 7.4, 10, "住所", {.size = 8});
    text(16.1, 7.4, 75.1, r.text("ADRESS"));
    text(16.1, 12.4, 75.1, r.text("TATEMONO"));
    text(16.1, 17.4, 75.1, firstName(r), {.size = 10.5});
    text(16.1, 22.4, 75.1, secondName(r), {.size = 10.5});
    text(61.4, label.height - 6.7, 8, "担当", {.size = 8});
    text(69.6, label.height - 6.7, 23, r.text("SYAIN"), {.size = 8});
  }
  return d;
}

Pages addressPostcards(const QList<Row> &addressees, AddressLayout layout) {
  Document d("宛名葉書", Postcard);
  const bool lower = layout == AddressLayout::Batch;
  for (const Row &r : addressees) {
    if (&r != &addressees.first()) d.newPage();
    const QString digits = postalDigits(r.text("YUBIN"));
    const double boxes[] = {46.5, 53.9, 60.5, 68.7, 75.1, 80.9, 87.3};  // printed on the card
    for (int i = 0; i < qMin(7, digits.size()); ++i)
      d.text({boxes[i], 13.7, 3.4, 6.6}, digits[i], letter(14));
    const double y = d.text({12, lower ? 46.0 : 36.0, 78},
        (r.text("ADRESS") + "\n" + r.text("TATEMONO")).trimmed(), letter(11.5));
    const double next = d.text(
        {16, qMax(y + 5, lower ? 63.5 : 56.0), 76, 12}, firstName(r), letter(r.has("KEA_NAME") ? 13 : 18));
    d.text({22, next, 70, 10}, secondName(r), letter(18));
    if (r.has("SYAIN"))
      d.text({50, 123.2, 42, 5}, "担当　" + r.text("SYAIN"), {.align = Qt::AlignRight, .mincho = true});
  }
  return d;
}

Pages addressEnvelopes(const QList<Row> &addressees) {
  const Row firm = ownFirm();
  Document d("宛名封書", EnvelopeDL);
  for (const Row &r : addressees) {
    if (&r != &addressees.first()) d.newPage();
    d.text({32, 15, 60, 6.5}, "〒" + r.text("YUBIN"), letter(13));
    d.text({32, 23, 171, 7}, r.text("ADRESS"), letter(13));
    d.text({32, 30, 171, 7}, r.text("TATEMONO"), letter(13));
    d.text({48, 40, 150, 10}, firstName(r), letter(r.has("KEA_NAME") ? 15 : 20));
    d.text({48, 51, 150, 10}, secondName(r), letter(20));
    const double y = d.text({142, 72, 68, 6.5}, firm.text("CAMPANY_NAME"), letter(12));
    const QString address = (firm.text("CAMPANY_ADDRESS") + "\n" + firm.text("CAMPAMY_TATEMONO")).trimmed();
    d.facts({142, d.text({142, y + 0.5, 68}, address, letter(9)), 68, 4.4},
        {{"電話", firm.text("CAMPANY_TEL")}, {"FAX", firm.text("CAMPANY_FAX")}}, 1, {.line = 0}, letter(9));
  }
  return d;
}
