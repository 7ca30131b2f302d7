// The cover sheet of a fax to an office and up to three of its care managers. Nothing is stored.
#include "activity/doors.h"
#include "app/carried.h"
#include "app/letterhead.h"
#include "app/masters/addresses.h"
#include "app/masters/doors.h"
#include "customers/doors.h"
#include "platform/forms/screen.h"
#include "platform/print/preview.h"

namespace {
const QStringList careManagers{"KEA1", "KEA2", "KEA3"};

void addressee(Document &d, const Row &fax) {
  QStringList named;
  for (const QString &column : careManagers)
    if (fax.has(column)) named << honoured(fax.text(column));
  d.cell({20, 45, 12, 42}, "送\n信\n先", {.size = 12, .align = Qt::AlignHCenter}, {.grey = captionGrey});
  d.frame({32, 45, 158, 42});
  d.text({38, 49, 148, 11}, fax.text("SISETU").trimmed() + "御中", {.size = 16});
  d.text({38, 61, 148, 10}, named.join("、"), {.size = 14});
  d.facts(
      {38, 76, 130, 7}, {{"FAX", fax.text("FAX")}, {"電話", fax.text("TEL")}}, 2, {.line = 0}, {.size = 11});
}

Pages coverSheet(const Row &fax) {
  Document d("FAX送信案内", A4);
  d.subject = fax.text("SISETU");
  d.cell(
      {60, 20, 90, 15}, "FAX送信案内", {.size = 22, .align = Qt::AlignHCenter, .bold = true}, {.line = 0.5});
  d.text({152, 28, 38, 7}, display(Clock::today()), {.size = 11, .align = Qt::AlignRight});
  addressee(d, fax);
  const auto line = [&](double y, const QString &caption, const QString &text, double height = 9) {
    d.text({20, y, 24, 9}, caption, {.size = 11, .bold = true});
    d.text({45, y, 145, height}, text, {.size = 12});
  };
  line(94, "送信枚数",
      "この用紙を含めて（" + display(fax["MAI"]).rightJustified(2) + "）枚　内容をご確認ください。");
  line(106, "用件", fax.text("YOUKEN"), 11);
  d.line(20, 118, 190, 118);
  line(122, "内容", {});
  d.text({45, 123.5, 145, 100}, fax.text("KOMENT"),
      {.size = 12, .align = Qt::AlignLeft | Qt::AlignTop, .prose = true});
  d.frame({90, 236, 100, 44});
  letterhead(d, {94, 239, 92}, {{"担当", fax.text("SYAIN")}}, false);
  return d;
}
}  // namespace

class TFAXINFRM : public Screen {
public:
  TFAXINFRM(QWidget *owner) : Screen(owner, "FAX送信案内") {
    takeOffice();
    fax.set("KEA1", dmdata.dmKEAMANENAME);
    const auto pickOffice = [this] {
      if (!show<Tsysetuitifrm>(this)) return;
      if (dmdata.dmSYSETU_CODE != fax.integer("OFFICE"))
        for (const QString &column : careManagers) fax.set(column, {});  // they work at the other one
      takeOffice();
    };
    const auto pickStaff = [this] {
      if (show<Tsyainfrm>(this)) fax.set("SYAIN", dmdata.dmSYAIN);
    };
    const auto print = [this] {
      preview(this, coverSheet(fax.row()));
      accept();
    };
    arrange(column({
        panel("送信先",
            {{"事業者名", picked(fax, "SISETU", pickOffice, 50), 3}, {"事業者電話", box(fax, "TEL", 18)},
                {"事業者FAX", box(fax, "FAX", 18), 2}, {"ケアマネ", careManager("KEA1")},
                {"ケアマネ2", careManager("KEA2")}, {"ケアマネ3", careManager("KEA3")}},
            3),
        panel("", {{"担当", withPicker(box(fax, "SYAIN", 18), pickStaff)},
                      {"枚数", row({box(fax, "MAI", 3), note("枚")})}, {"用件", box(fax, "YOUKEN", 70), 2},
                      {"内容", memo(fax, "KOMENT", 8), 2}}),
        row({nullptr, button("印刷", print), closeButton()}),
    }));
    focus("SISETU");
  }

private:
  Record fax{{{"OFFICE", Kind::Integer}, {"SISETU"}, {"TEL"}, {"FAX"}, {"SYAIN"}, {"KEA1"}, {"KEA2"},
      {"KEA3"}, {"MAI", Kind::Integer}, {"YOUKEN", Kind::Text, {}, 100}, {"KOMENT", Kind::Text, {}, 400}}};

  void takeOffice() {
    take(fax, 0,
        {{"OFFICE", &dmdata.dmSYSETU_CODE}, {"SISETU", &dmdata.dmSYSSETU_NME}, {"TEL", &dmdata.dmSISETU_TEL},
            {"FAX", &dmdata.dmFAX}});
  }

  QWidget *careManager(const QString &column) {
    return withPicker(box(fax, column, 18), [=, this] {
      refuseAny({needs(fax, "SISETU", "事業者が、選択されていません")});
      dmdata.dmSYSETU_CODE = fax.integer("OFFICE");
      if (show<Tkeathontofrm>(this)) fax.set(column, dmdata.dmKEAMANENAME);
    });
  }
};
SCREEN(TFAXINFRM) { return TFAXINFRM(owner).exec() == QDialog::Accepted; }
