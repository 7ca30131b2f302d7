#include "voucher_form.h"

#include <QHeaderView>
#include <QTimer>
#include <QVBoxLayout>

#include "activity/mail.h"
#include "app/carried.h"
#include "app/masters/doors.h"
#include "customers/chosen.h"
#include "customers/doors.h"
#include "line.h"

VoucherScreen::VoucherScreen(QWidget *owner, const VoucherForm &form) : Screen(owner, form.title), form(form) {
  v.tell = [this](const QString &what) {
    isVisible() ? message(what) : QTimer::singleShot(0, this, [=, this] { message(what); });
  };
  for (const auto rule : form.rules) rule(v);
  for (const DayWindow &w : form.days) bind(v, w);
  form.open(v);
  v.lines.fields = form.lines;
  static_cast<LastProductBlock &>(dmdata) = {};

  onlyShows = form.onlyShows;
  onlyShown = form.onlyShown;
  QWidget *header = form.header(*this), *below = bottom();  // in the order that Enter takes
  QWidget *all = column({top(), header, below});
  static_cast<QVBoxLayout *>(all->layout())->setStretchFactor(below, 1);
  arrange(all);
  if (!form.startsAt.isEmpty()) focus(form.startsAt);
  resize(QSize(sizeHint().width(), 860).boundedTo(screen()->availableSize() - QSize(0, 40)));
}

bool editVoucher(QWidget *owner, const VoucherForm &form) {
  VoucherScreen s(owner, form);
  return s.exec() == QDialog::Accepted;
}

void VoucherScreen::takeUser(bool (*picker)(QWidget *)) {
  if (!picker(this)) return;
  v.takeUser(dmdata.dmHON_CODE);
  const Row h = v.header.row();
  if (h.integer("HIYOU_F") < 3 && h.integer("NIN_SINSEI_F") == 1 && h.day("KAIGONINTEI_DAY2") < Month::current().last())
    message(
        "介護保険を利用する場合は、介護認定期間をすぎています。認定期間を変更するか、認定期間を確認中の場合は、区分を申"
        "請中にしてください。");
  focus("NAME");
  if (auto *name = qobject_cast<QLineEdit *>(focusWidget())) name->end(false);  // the next key must not replace it
}

// What a line dialog reads of the header, whether the line is new or not
static void handHeader(const Row &h) {
  static const QList<Carried> carried{
      {"DEN_NO", &dmdata.dmDEN_NO},
      {"RENTARU_KAISI_F", &dmdata.dmRENTARU_KIKAN_F},
      {"RENTARU_KIKAN", &dmdata.dmRENTARU_KIKAN},
      {"HIWARI_F", &dmdata.dmHIWARI_F},
      {"HIYOU", &dmdata.dmHIYOU},
      {"YOBOU_F", &dmdata.dmYOBOU_KUBUN},
      {"HOKEN_RITU", &dmdata.dmHOKEN_RITU},
      {"SEIKATUHOGO_F", &dmdata.dmDEN_SEIKATUHOGO_F},
      {"SYAIN", &dmdata.dmSYAIN},
      {"HAXTUTYU_SYAIN", &dmdata.dmHAXTUTYU_SYAIN},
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
  hand(h, carried);
}

void VoucherScreen::addLine() {
  static const QList<Carried> firstValues{
      {"HIYOU_F", &dmdata.dmHIYOU_F},
      {"REN_SYOU_KAISI_DAY", &dmdata.dmRENTARU_KAISIDAY},
      {"HAISOU_NAME", &dmdata.dmH_NAME},
      {"HAISOU_ADRESS", &dmdata.dmH_ADDRESS},
      {"HAISOU_TATEMONO", &dmdata.dmH_TATEMONO},
      {"HAISOU_YUBIN", &dmdata.dmH_YUBIN},
      {"HAISOUKUBUN_F", &dmdata.dmHAISOU_KUBUN_F},
      {"HAISOU_TOUSIXAY KUBUN", &dmdata.dmHAISOU_TOUKUBUN},
  };
  refuseAny(form.add.refusals(v));
  startLine();
  handHeader(v.header.row());
  hand(v.header.row(), firstValues);
  if (form.add.dialog(this)) {
    const int line = v.lines.add();
    takeLine(v.lines, line);
    v.lines.set(line, "SUBINDEX", v.lines.size());
    rememberProduct();
    lines->selectRow(line);
  }
  v.watchPlan();
}

void VoucherScreen::changeLine(int line) {
  if (form.change.refusals) refuseAny(form.change.refusals(v));
  handLine(v.lines[line]);
  dmdata.dmMITUMORI_F = v.lines[line].integer("MITUMORI_F");
  if (form.onlyShows) return void(form.change.dialog(this));  // as it was charged, whatever the header says
  handHeader(v.header.row());
  if (form.change.dialog(this)) {
    takeLine(v.lines, line);
    v.lines.set(line, "kakunin", "OK");
    rememberProduct();
  }
  v.watchPlan();
}

void VoucherScreen::removeLine() {
  const int line = lines->row();
  if (line < 0 || !confirm("削除確認", "選択中の商品を削除します")) return;
  v.remove(line);
  lines->selectRow(qMin(line, v.lines.size() - 1));
  v.watchPlan();
}

void VoucherScreen::leave(const Ending &e) {
  if (e.write) v.followCard();
  if (const int line = v.lines.find("kakunin", "確認"); line >= 0) lines->selectRow(line);
  if (e.refusals) refuseAny(e.refusals(v));
  if (e.write && !write([&](Transaction &t) { e.write(t, v); })) return;
  dmdata.dmDEN_NO = v.header.integer("DEN_NO");
  dmdata.dmINSATU_F = 1;
  if (e.results) e.results();
  accept();
}

QWidget *VoucherScreen::top() {
  Record &h = v.header;
  const auto pickStaff = [this] {
    if (v.hasCard())
      throw Refused(
          "担当者が決まっているためを変更できません。変更する場合は顧客情報変更画面で担当者を変更してください。");
    if (show<Tsyainfrm>(this)) take(v.header, 0, {{"SYAINCODE", &dmdata.dmSYAINCODE}, {"SYAIN", &dmdata.dmSYAIN}});
  };
  const auto openUser = [this] {
    dmdata.dmHON_CODE = v.header.integer("HON_CODE");
    if (!dmdata.dmHON_CODE) throw Refused("利用者が、選択されていません。", "NAME");
    show<Thenkoufrm>(this);
    v.followCard();
  };
  const auto openOffice = [this] {
    dmdata.dmSYSETU_CODE = v.header.integer("SYSETU_CODE");
    if (!dmdata.dmSYSETU_CODE) throw Refused("施設が、選択されていません。", "SYSSETU_NME");
    show<Tsysetuhenfrm>(this);
  };
  const auto openCareManager = [this] {
    dmdata.dmKEAMANECODE = v.header.integer("KEAMANECODE");
    if (!dmdata.dmKEAMANECODE) throw Refused("ケアマネが、選択されていません。", "KEAMANENAME");
    show<Tkeahenkoufrm>(this);
  };

  QList<QWidget *> all;
  for (const Ending &e : form.endings) all << button(e.caption, [this, &e] { leave(e); });
  end = all.value(0);
  auto *staff = form.takesUser ? picked(h, "SYAIN", pickStaff, 14) : fixed(h, "SYAIN", 14);
  all << QList<QWidget *>{
      button("利用者情報", openUser),
      button("事業者情報", openOffice),
      button("ケアマネ情報", openCareManager),
      button("メール", [this] { mailAboutVoucher(this, v.header.row()); }),
      note(form.stage),
      nullptr,
      captioned(form.takesUser ? "担当" : "営業担当", staff),
      captioned("発注者", staffBox(*this, h, "HAXTUTYU_SYAIN", "HAXTUTYU_SYAINCODE")),
      captioned("日付", fixed(h, "NYURIXYOKU_DAY")),
      captioned("伝票番号", fixed(h, "DEN_NO", 8)),
  };
  return row(all);
}

// The sums of the lines, each below its caption; the profit's rate at the end
static QLabel *sums(VoucherScreen &s) {
  auto *l = new QLabel(&s);
  s.follow(s.v.lines, l, [l, &s] {
    QString captions, values;
    const auto cell = [&](const QString &caption, const QString &value) {
      captions += "<td align=right style='color:#5B6B67; padding-left:16px'>" + caption + "</td>";
      values += "<td align=right style='padding-left:16px'>" + value + "</td>";
    };
    for (const Field &f : s.form.totals) cell(f.caption, display(s.v.lines.total(f.name), Look::Amount));
    cell("利益率", QString::number(profitRate(s.v.lines).rounded()) + "%");
    l->setText("<table><tr>" + captions + "</tr><tr>" + values + "</tr></table>");
  });
  return l;
}

static QLabel *planWarning(VoucherScreen &s) {
  auto *l = new QLabel(&s);
  l->setStyleSheet("color: #B3261E");
  if (s.onlyShows) return l;
  const auto show = [l, &v = s.v] { l->setText(v.exceedsPlan() ? "計画単位超過確認" : ""); };
  s.follow(s.v.lines, l, show);
  s.follow(s.v.units, l, show);
  s.follow(s.v.header, l, show);
  return l;
}

QWidget *VoucherScreen::bottom() {
  QList<QWidget *> above;
  if (form.add.dialog) above << button("商品追加", [this] { addLine(); });
  if (!form.removeCaption.isEmpty()) above << button(form.removeCaption, [this] { removeLine(); });
  if (form.tools) above << form.tools(*this);
  above << planWarning(*this) << nullptr << sums(*this);
  lines = table(v.lines);
  lines->setMinimumHeight(5 * lines->verticalHeader()->defaultSectionSize());  // all of it fits on a laptop's screen
  if (form.change.dialog) lines->opened = [this](int line) { guarded([&] { changeLine(line); }); };
  return column({row(above), lines});
}
