// Printing addresses: one customer's from the card, or those that a list has marked. What is typed here goes
// onto the paper and nowhere else.
#include "activity/doors.h"
#include "app/carried.h"
#include "app/masters/addresses.h"
#include "platform/forms/listing.h"
#include "platform/print/preview.h"

namespace {
struct Stationery {
  QString caption, question, questionCaption;
  Pages (*design)(const QList<Row> &, AddressLayout);
};

QList<Stationery> stationery(const QString &labelQuestion, const QString &labelCaption) {
  return {
      {"ラベル", labelQuestion, labelCaption, addressLabels},
      {"葉書", "葉書宛名印刷を開始します。プリンターに葉書をセットしてください", "葉書印刷確認",
          addressPostcards},
      {"封書", "封書宛名印刷を開始します。プリンターに封書をセットしてください", "封書印刷確認",
          [](const QList<Row> &addressees, AddressLayout) { return addressEnvelopes(addressees); }},
  };
}

void print(Screen &s, const Stationery &on, const QList<Row> &addressees, AddressLayout layout) {
  if (!addressees.isEmpty() && s.confirm(on.questionCaption, on.question))
    preview(&s, on.design(addressees, layout));
}

class OneAddress : public Screen {
public:
  OneAddress(QWidget *owner, bool careManager)
      : Screen(owner, careManager ? "ケ　ア　マ　ネ　宛　名　印　刷" : "　宛　名　印　刷") {
    takesWork = true;
    take(address, 0,
        {{"YUBIN", &dmdata.dmYUBIN}, {"ADRESS", &dmdata.dmADDRESS}, {"TATEMONO", &dmdata.dmTATEMONO},
            {"SYAIN", &dmdata.dmSYAIN}});
    address.set("NAME", careManager ? dmdata.dmSYSSETU_NME : honoured(dmdata.dmHON_NAME));
    QList<Entry> boxes{{"〒", box(address, "YUBIN", 9)}, {"住所", box(address, "ADRESS", 56)},
        {"建物", box(address, "TATEMONO", 56)},
        {careManager ? "事業者名" : "名称", box(address, "NAME", 56)}};
    if (careManager) {
      address.set("KEA_NAME", honoured(dmdata.dmKEAMANENAME));
      boxes << Entry{"ケアマネ名", box(address, "KEA_NAME", 24)};
      dmdata.dmSYSETU_CODE = connection->integer(
          "select SYSETU_CODE from KEAMANETABLE where KEAMANECODE = :CODE", {{"CODE", dmdata.dmKEAMANECODE}});
    }
    boxes << Entry{"担当", box(address, "SYAIN", 24)};

    QList<QWidget *> foot;
    const QString labels = careManager
                               ? "ラベル宛名印刷を開始します。プリンターにラベルをセットしてください"
                               : "ラベル宛名印刷を開始します。プリンターにラベル用紙をセットしてください";
    for (const Stationery &on : stationery(labels, "ラベル印刷確認"))
      foot << button(on.caption, [this, on] { print(*this, on, address.all(), AddressLayout::Usual); });
    foot << button("FAX", [this] { show<TFAXINFRM>(this); }) << nullptr << closeButton();
    arrange(column({panel("", boxes, 1), row(foot)}));
    focus("YUBIN");
  }

private:
  Record address{{{"YUBIN"}, {"ADRESS"}, {"TATEMONO"}, {"NAME"}, {"KEA_NAME"}, {"SYAIN"}}};
};

List marked(const QString &person, const QList<Field> &first, AddressLayout layout) {
  List l{
      .title = "宛 名 印 刷 メ ニ ュ ー",
      .period = QString("印刷数　%1件").arg(connection->integer("select count(*) from ADRESINSATUWORK")),
      .made =
          [person] {
            Rows all = connection->rows(
                "select CODE, YUBIN, ADRESS, TATEMONO, SYAIN, cast(NAME as varchar(200)) NAME,"
                " cast(KEA_NAME as varchar(200)) KEA_NAME from ADRESINSATUWORK");
            for (Row &r : all) r.values[r.columns->at(person)] = honoured(r.text(person));
            return all;
          },
      .columns = first + QList<Field>{editable({"〒", "YUBIN", 9}), editable({"住所", "ADRESS", 34}),
                             editable({"建物", "TATEMONO", 20}), editable({"担当", "SYAIN", 12})},
      .note = "※ここで直した内容は、印刷にだけ使われます。",
  };
  for (const Stationery &on :
      stationery("ラベル印刷を開始します。プリンターにラベル用紙をセットしてください", "印刷確認"))
    l.buttons << Action{on.caption, [=](Listing &s) { print(s, on, s.rows.all(), layout); }};
  return l;
}
}  // namespace

SCREEN(TATENATANFRM) { return OneAddress(owner, false).exec() == QDialog::Accepted; }
SCREEN(TKEAATENAINTANFRM) { return OneAddress(owner, true).exec() == QDialog::Accepted; }

SCREEN(Tatenainmainfrm) {
  constexpr int digits = 7;
  List l = marked("NAME", {{"コード", "CODE", 7}, editable({"氏名", "NAME", 26})}, AddressLayout::Batch);
  for (int i = 1; i <= digits; ++i) l.columns << Field{QString::number(i), QString("A%1").arg(i), 1};
  l.prepare = [](RowSet &rows) {
    for (int i = 1; i <= digits; ++i)
      rows.compute(QString("A%1").arg(i), Kind::Text,
          [i](const Row &r) -> Value { return postalDigits(r.text("YUBIN")).mid(i - 1, 1); });
  };
  return list(owner, l);
}

SCREEN(TatenaKEAINMAINFRM) {
  const QList<Field> names{editable({"事業者名", "NAME", 30}), editable({"ケアマネ名", "KEA_NAME", 14})};
  return list(owner, marked("KEA_NAME", names, AddressLayout::Usual));
}
