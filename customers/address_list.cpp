#include "address_list.h"

#include <QSet>

#include "app/codes.h"
#include "platform/database/batch.h"
#include "platform/sheets/xls_report.h"

namespace {
class Addresses : public Listing {
public:
  Addresses(QWidget *owner, const AddressList &);

private:
  const AddressList &list;
  QSet<qint64> marked;   // by their codes, so that the marks outlive a fresh reading
  QSet<qint64> printed;  // and handed to the print menu
  QString occasion;      // what they were marked for

  bool holdsWork() const override { return !printed.contains(marked); }
  qint64 codeAt(int row) const { return rows[row].integer(list.code); }
  void mark(const QString &occasion, const std::function<bool(const Row &)> &wanted);
  QList<Row> addressees() const;
  void printAddresses();
  void printSheet();
};

// The mark stands beside the name, where it is seen on every screen.
QList<Field> withMarks(QList<Field> columns, const QString &name) {
  const auto beside = std::ranges::find(columns, name, &Field::name);
  columns.insert(beside + 1, {"宛名印刷", "RAIN", 9});
  return columns;
}

Addresses::Addresses(QWidget *owner, const AddressList &list)
    : Listing(owner, list.title, withMarks(list.columns, list.name)), list(list) {
  rows.compute("RAIN", Kind::Text, [this](const Row &r) -> Value {
    return marked.contains(r.integer(this->list.code)) ? "印刷" : Value();
  });
  if (list.compute) list.compute(rows);
  load(list.rows, list.with);
  grid->opened = [this](int row) {
    guarded([=, this] {
      this->list.open(*this, codeAt(row));
      reload();
    });
  };

  const auto toggle = [this](int row) {
    const qint64 code = codeAt(row);
    if (!marked.remove(code)) marked.insert(code);
    rows.recompute();
  };
  grid->spaced = toggle;
  connect(grid, &QTableView::clicked, this, [=, this](const QModelIndex &i) {
    if (rows.fields[i.column()].name == "RAIN") toggle(i.row());
  });

  auto *count = new QLabel(this);
  const auto showCount = [=, this] {
    count->setText(QString("%1宛名印刷　%2件").arg(occasion).arg(addressees().size()));
  };
  connect(&rows, &RowSet::modelReset, count, showCount);
  connect(&rows, &RowSet::dataChanged, count, showCount);
  showCount();

  QWidget *narrowing = searches(list.searches);
  auto *marks = row({count});
  for (const auto &greeting : list.greetings)
    marks->layout()->addWidget(button(greeting.first, [=, this] {
      mark(greeting.first, [&](const Row &r) { return r.integer(greeting.second) == Mark::On; });
    }));
  marks->layout()->addWidget(button("宛名全印刷", [this] { mark("全", [](const Row &) { return true; }); }));
  marks->layout()->addWidget(button("宛名印刷", [this] { printAddresses(); }));

  arrange(column({
      note(list.heading),
      grid,
      note("宛名を印刷する相手は、「宛名印刷」の欄のクリックかスペースキーで指定します。"),
      narrowing,
      row({totals(rows), nullptr, marks, button(list.printCaption, [this] { printSheet(); }),
          closeButton("終了")}),
  }));
  fit();
  grid->setFocus();
}

void Addresses::mark(const QString &all, const std::function<bool(const Row &)> &wanted) {
  occasion = all;
  for (const Row &r : rows.all()) {
    marked.remove(r.integer(list.code));
    if (wanted(r)) marked.insert(r.integer(list.code));
  }
  rows.recompute();
}

QList<Row> Addresses::addressees() const {
  QList<Row> all = rows.all();
  all.removeIf([this](const Row &r) { return !marked.contains(r.integer(list.code)); });
  return all;
}

void addAddresses(Transaction &t, const QList<Row> &addressees, const ColumnMap &address) {
  QStringList columns;
  for (const auto &[from, to] : address) columns << to;
  const QString adding = QString("insert into ADRESINSATUWORK (%1) values (nullif(:%2, ''))")
                             .arg(columns.join(", "), columns.join(", ''), nullif(:"));
  Batch batch;
  for (const Row &r : addressees) {
    Parameters values;
    for (const auto &[from, to] : address) values << Parameter{to, display(r[from])};
    batch.add(adding, values);
  }
  batch.run(t);
}

// The work table is this workstation's own: nobody waits while the print menu is open.
void Addresses::printAddresses() {
  const QList<Row> all = addressees();
  if (all.isEmpty()) throw Refused("宛名印刷が1つも設定されていません");
  const bool written = write([&](Transaction &t) {
    t.run("delete from ADRESINSATUWORK");
    addAddresses(t, all, list.address);
  });
  if (!written) return;
  list.printMenu(this);
  printed = marked;
}

void Addresses::printSheet() {
  TXlsReport xls({list.sheet});
  xls.BeginList(rows.size(), list.perPage, list.left);
  xls.Records(rows.all());
  xls.EndSheet();
  xls.PrintReport(this);
}
}  // namespace

bool listAddresses(QWidget *owner, const AddressList &l) {
  return Addresses(owner, l).exec() == QDialog::Accepted;
}
