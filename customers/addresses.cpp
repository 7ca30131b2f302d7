#include "addresses.h"

#include "doors.h"
#include "platform/print/preview.h"

static QString honoured(const QString &name) {
  const QString s = name.trimmed();
  return s.isEmpty() || s.endsWith("様") ? s : s + "様";
}

static QString firstName(const Row &r) { return r.has("KEA_NAME") ? r.text("NAME") : honoured(r.text("NAME")); }
static QString secondName(const Row &r) { return honoured(r.text("KEA_NAME")); }

Pages addressLabels(const QList<Row> &addressees) {
  Document d("宛名ラベル", A4);
  d.left = d.top = 10;
  d.right = A4.width() - 10;
  d.bottom = A4.height() - 10;
  for (const Row &r : addressees) {
    const Box label = d.label(95, 34.7);
    const auto text = [&](double x, double y, double width, const QString &s, const Type &type = {.size = 9.5}) {
      d.text({label.x + x, label.y + y, width, 4.9}, s, type);
    };
    text(4.8, 2.1, 10, "〒");
    text(16.1, 2.1, 75.1, r.text("YUBIN"));
    text(4.8, 7.4, 10, "住所", {.size = 8});
    text(16.1, 7.4, 75.1, r.text("ADRESS"));
    text(16.1, 12.4, 75.1, r.text("TATEMONO"));
    text(16.1, 17.4, 75.1, firstName(r), {.size = 10.5});
    text(16.1, 22.4, 75.1, secondName(r), {.size = 10.5});
    text(61.4, 28, 8, "担当", {.size = 8});
    text(69.6, 28, 23, r.text("SYAIN"), {.size = 8});
  }
  return d;
}

Pages addressPostcards(const QList<Row> &addressees) {
  Document d("宛名葉書", Postcard);
  for (const Row &r : addressees) {
    if (&r != &addressees.first()) d.newPage();
    const QString digits = r.text("YUBIN").remove('-');
    const double boxes[] = {46.5, 53.9, 60.5, 68.7, 75.1, 80.9, 87.3};  // printed on the card
    for (int i = 0; i < qMin(7, digits.size()); ++i)
      d.text({boxes[i], 13.7, 3.4, 6.6}, digits[i], {.size = 14, .mincho = true});
    d.text({12.1, 37.5, 76.5, 5.6}, r.text("ADRESS"), {.size = 10, .mincho = true});
    d.text({12.1, 43.6, 76.5, 5}, r.text("TATEMONO"), {.size = 10, .mincho = true});
    d.text({18.5, 48.9, 78, 5.5}, firstName(r), {.size = 11});
    d.text({18.5, 54.7, 70.1, 5.5}, secondName(r), {.size = 11, .mincho = true});
    d.text({65.3, 123.2, 8, 5}, "担当", {.size = 9, .mincho = true});
    d.text({73.5, 123.2, 22, 5}, r.text("SYAIN"), {.size = 9, .mincho = true});
  }
  return d;
}

Pages addressEnvelopes(const QList<Row> &addressees) {
  const Row firm = connection->row("select * from CAMPANY_INF");
  Document d("宛名封書", EnvelopeDL);
  for (const Row &r : addressees) {
    if (&r != &addressees.first()) d.newPage();
    const Type address{.size = 12, .mincho = true}, sender{.size = 9, .mincho = true};
    d.text({30.9, 16.4, 6, 6}, "〒", address);
    d.text({37, 16.4, 60, 6}, r.text("YUBIN"), address);
    d.text({32, 23.8, 170.9, 8}, r.text("ADRESS"), address);
    d.text({32, 32.2, 170.9, 6}, r.text("TATEMONO"), address);
    d.text({48.1, 39.5, 116.7, 9}, firstName(r), {.size = 14});
    d.text({48.1, 50.2, 116.7, 9}, secondName(r), {.size = 14});
    d.text({149.2, 67.9, 62, 6}, firm.text("CAMPANY_NAME"), {.size = 12});
    d.text({149.2, 74, 62, 4.8}, firm.text("CAMPANY_ADDRESS"), sender);
    d.text({149.2, 78.8, 62, 4.8}, firm.text("CAMPAMY_TATEMONO"), sender);
    d.text({166.4, 83.6, 8, 4.8}, "電話", sender);
    d.text({174.6, 83.6, 36, 4.8}, firm.text("CAMPANY_TEL"), sender);
    d.text({166.4, 88.3, 8, 4.8}, "FAX", sender);
    d.text({174.6, 88.3, 36, 4.8}, firm.text("CAMPANY_FAX"), sender);
  }
  return d;
}

// The care managers that the list handed over
static bool show(QWidget *owner, Pages (*design)(const QList<Row> &)) {
  const Rows addressees = connection->rows("select * from ADRESINSATUWORK");
  if (addressees.isEmpty()) return false;
  preview(owner, design(addressees));
  return true;
}

SCREEN(TLABERUKEAINFRM) { return show(owner, addressLabels); }
SCREEN(TPOSTCARDKEAFRM) { return show(owner, addressPostcards); }
SCREEN(TfuusyokeainFRM) { return show(owner, addressEnvelopes); }
