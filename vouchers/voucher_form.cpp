#include "voucher_form.h"

#include <QHeaderView>
#include <QScopedValueRollback>
#include <QVBoxLayout>

#include "activity/mail.h"
#include "app/carried.h"
#include "app/masters/chosen.h"
#include "app/masters/doors.h"
#include "customers/doors.h"
#include "customers/user.h"
#include "line.h"
#include "platform/forms/soon.h"
#include "sold_line.h"
#include "terms.h"

VoucherScreen::VoucherScreen(QWidget *owner, const VoucherForm &form)
    : Screen(owner, form.title), form(form) {
  v.tell = [this](const QString &what) {
    if (isVisible())
      message(what);
    else
      soon(this, [=, this] { message(what); });
  };
  v.ticks = [this](const QString &question, const QStringList &goods) { return ticks(question, goods); };
  for (const auto rule : form.rules) rule(v);
  form.open(v);
  for (const DayWindow &w : form.days) limitDay(v.header, w);  // what is typed from now on
  v.lines.fields = form.lines;

  onlyShows = form.onlyShows;
  onlyShown = form.onlyShown;
  QWidget *header = form.header(*this), *below = bottom();  // in the order that Enter takes
  QWidget *all = column({top(), header, below});
  static_cast<QVBoxLayout *>(all->layout())->setStretchFactor(below, 1);
  arrange(all);
  if (!form.startsAt.isEmpty()) focus(form.startsAt);
  resize(qMax(sizeHint().width(), 1400), 860);  // as wide as the screen lets it: for long names
}

bool editVoucher(QWidget *owner, const VoucherForm &form) {
  VoucherScreen s(owner, form);
  return s.exec() == QDialog::Accepted;
}

QList<Ending> keepOrOrder(const Writing &how) {
  const auto writing = [how](Stage::Code stage) {
    return [how, stage](Transaction &t, Voucher &v) { writeVoucher(t, v, how, stage); };
  };
  return {
      {"印刷・終了", writing(how.made), [] { dmdata.dmHAXTUTYU_INSATU_F = AfterSave::Print; }},
      {"発注・印刷", writing(how.ordered), [] { dmdata.dmHAXTUTYU_INSATU_F = AfterSave::OrderAndPrint; }},
  };
}

void VoucherScreen::takeUser(bool (*picker)(QWidget *), UserSearch search) {
  if (!picker(this)) return;
  v.foundBy = search;
  v.takeUser(dmdata.dmHON_CODE);
  focus("NAME");
  if (auto *name = qobject_cast<QLineEdit *>(focusWidget()))
    name->end(false);  // the next key must not replace it
}

void VoucherScreen::judgeDays() const {
  for (const DayWindow &w : form.days)
    if (w.happened) refuseAny(w.refusals(v.header[w.column]));
}

void VoucherScreen::addLine() {
  if (form.add.refusals) refuseAny(form.add.refusals(v));
  startLine(v.header.row());
  if (v.header.integer("KENMEI_F") != Business::Rental) proposeTaxClass(v.lines);
  if (form.add.proposes) form.add.proposes(v);
  if (!form.add.dialog(this)) return;
  const int line = v.takeNewLine();
  if (form.add.then) form.add.then(v, line);
  dmdata.lastLine = dmdata.line;
  lines->selectRow(line);
}

void VoucherScreen::changeLine(int line) {
  if (form.change.refusals) refuseAny(form.change.refusals(v));
  dmdata.line = v.lines[line];
  if (form.onlyShows) return void(form.change.dialog(this));  // as it was charged, whatever the header says
  handHeader(v.header.row());
  const Value start = v.lines[line]["RENTARU_KAISIDAY"],
              then = form.change.starts ? Value(form.change.starts(v, line)) : start;
  dmdata.line.set("RENTARU_KAISIDAY", then);
  if (!form.change.ownTerms) handTerms(v.header.row());
  if (!form.change.dialog(this)) return;
  if (dmdata.line["RENTARU_KAISIDAY"] == then) dmdata.line.set("RENTARU_KAISIDAY", start);  // nobody typed it
  if (form.change.takes)
    form.change.takes(v, line);
  else
    v.takeChangedLine(line);
  if (form.change.then) form.change.then(v, line);
  dmdata.lastLine = dmdata.line;
  goToAwaitingOk();
}

void VoucherScreen::goToAwaitingOk() {
  for (const auto mark : {LineOk::StartAwaited, LineOk::Awaited})
    if (const int line = v.lines.find("kakunin", mark); line >= 0) lines->selectRow(line);
}

void VoucherScreen::removeLine() {
  const int line = lines->row();
  if (line < 0 && v.lines.size()) throw Refused("商品を選択してください。");
  if (line < 0 || (!form.removeQuestion.isEmpty() && !confirm("削除確認", form.removeQuestion))) return;
  v.remove(line);
  lines->selectRow(qMin(line, v.lines.size() - 1));
}

void VoucherScreen::leave(const Ending &e) {
  if (e.write) v.followCard();
  goToAwaitingOk();
  if (e.refusals) refuseAny(e.refusals(v));
  if (e.write) {
    judgeDays();
    const auto store = [&](Transaction &t) {
      const QScopedValueRollback<decltype(v.tell)> later(v.tell, t.tell);
      e.write(t, v);
    };
    if (!write(store)) return;
  }
  dmdata.dmDEN_NO = v.header.integer("DEN_NO");
  if (e.results) e.results();
  accept();
}

QWidget *VoucherScreen::top() {
  Record &h = v.header;
  const auto pickStaff = [this] {
    if (v.staffGoesWithUser && v.hasCard())
      throw Refused(
          "担当者が決まっているため変更できません。"
          "変更する場合は顧客情報変更画面で担当者を変更してください。");
    if (show<Tsyainfrm>(this))
      take(v.header, 0, {{"SYAINCODE", &dmdata.dmSYAINCODE}, {"SYAIN", &dmdata.dmSYAIN}});
  };
  const auto openUser = [this] {
    refuseAny({needs(v.header, "HON_CODE", "利用者が、選択されていません。").at("NAME")});
    dmdata.dmHON_CODE = v.header.integer("HON_CODE");
    show<Thenkoufrm>(this);
    v.followCard();
  };
  const auto openOffice = [this] {
    refuseAny({needs(v.header, "SYSETU_CODE", "施設が、選択されていません。").at("SYSSETU_NME")});
    dmdata.dmSYSETU_CODE = v.header.integer("SYSETU_CODE");
    show<Tsysetuhenfrm>(this);
    v.followCard();
  };
  const auto openCareManager = [this] {
    refuseAny({needs(v.header, "KEAMANECODE", "ケアマネが、選択されていません。").at("KEAMANENAME")});
    dmdata.dmKEAMANECODE = v.header.integer("KEAMANECODE");
    show<Tkeahenkoufrm>(this);
    v.followCard();
  };

  QList<QWidget *> all;
  for (const Ending &e : form.endings) {
    QPushButton *b = button(e.caption, [this, &e] { leave(e); });
    all << (e.write ? saving(b) : b);
  }
  end = all.value(0);
  all << QList<QWidget *>{
      button("利用者情報", openUser),
      button("事業者情報", openOffice),
      button("ケアマネ情報", openCareManager),
      button("メール", [this] { mailAboutVoucher(this, v.header.row()); }),
      note(form.stage),
      nullptr,
      captioned(form.takesUser ? "担当" : "営業担当",
          form.takesUser || form.picksStaff ? picked(h, "SYAIN", pickStaff, 14) : fixed(h, "SYAIN", 14)),
      captioned("発注者", staffBox(*this, h, "HAXTUTYU_SYAIN", "HAXTUTYU_SYAINCODE")),
      captioned("日付", fixed(h, "NYURIXYOKU_DAY")),
      captioned("伝票番号", fixed(h, "DEN_NO", 8)),
  };
  return row(all);
}

QLabel *lineSums(Screen &s, RowSet &lines, const QList<Field> &totals, const QString &prefix) {
  auto *l = new QLabel(&s);
  s.follow(lines, l, [l, &lines, totals, prefix] {
    QString captions, values;
    const auto cell = [&](const QString &caption, const QString &value) {
      captions += "<td align=right style='color:#5B6B67; padding-left:16px'>" + caption + "</td>";
      values += "<td align=right style='padding-left:16px'>" + value + "</td>";
    };
    for (const Field &f : totals) cell(f.caption, display(lines.total(prefix + f.name), Look::Amount));
    cell("利益率", QString::number(profitRate(lines, prefix).rounded()) + "%");
    l->setText("<table><tr>" + captions + "</tr><tr>" + values + "</tr></table>");
  });
  return l;
}

QWidget *VoucherScreen::bottom() {
  QList<QWidget *> above;
  if (form.add.dialog) above << button(form.addCaption, [this] { addLine(); });
  if (!form.removeCaption.isEmpty()) above << button(form.removeCaption, [this] { removeLine(); });
  for (const auto &tool : form.tools) above << tool(*this);
  above << nullptr << lineSums(*this, v.lines, form.totals);
  lines = table(v.lines);
  lines->setMinimumHeight(
      4 * lines->verticalHeader()->defaultSectionSize());  // all of it fits on a laptop's screen
  if (form.change.dialog) lines->opened = [this](int line) { guarded([&] { changeLine(line); }); };
  return column({row(above), lines});
}
