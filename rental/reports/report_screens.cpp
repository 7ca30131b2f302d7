// Monitoring and selection reports are written, changed, shown and listed.
#include "app/carried.h"
#include "app/code_names.h"
#include "app/masters/chosen.h"
#include "app/numbers.h"
#include "app/open_record.h"
#include "platform/forms/suggestions.h"
#include "rental/codes.h"
#include "rental/delivery/doors.h"
#include "reports.h"

namespace {
enum class Mode { New, Change, View };

// "閉じる" saves, and always leads on to the print; the window's own close button does neither.
class ReportScreen : public Screen {
public:
  ReportScreen(QWidget *owner, const QString &title, Mode mode, Record &report)
      : Screen(owner, title + (mode == Mode::New         ? "作成"
                                  : mode == Mode::Change ? "変更"
                                                         : "確認")),
        r(report) {
    onlyShows = mode == Mode::View;
  }

  QWidget *offering(const QString &column, const QStringList &usual, int width = 12) {
    return suggesting(*this, r, column, usual, width);
  }

  QWidget *home() {
    const auto mark = [this](const QString &column) { return offering(column, {"―", "△", "×"}, 6); };
    return panel("住環境確認",
        {{"屋内移動", mark("YANAI_IDOU")}, {"屋外移動", mark("YAGAI_IDOU")}, {"外出", mark("GAISITU")},
            {"排泄", mark("HAISETU")}, {"入浴", mark("NYUYOKU")},
            {"", note("※－問題なし△改善検討×改善必要")}},
        6);
  }

  QWidget *leadingTo(const QString &caption, Link::To record, const QString &column) {
    return aside(caption, [=, this] {
      openRecord(this, {record, r.integer(column), r.integer("HON_CODE")});
    });
  }

  QWidget *closing(const std::function<void(Transaction &)> &write) {
    return button("閉じる", [=, this] {
      if (onlyShows)
        accept();
      else
        save(write);
    });
  }

private:
  Record &r;
};

void checkItem(Screen &owner, RowSet &items, int row) {
  static const QStringList checks{
      "SIYOU_KAKUNIN", "HONTAI", "MOTER", "FUZOKU", "MAXTUTORESU", "KEIZOKU_RIYOU"};
  Record item;
  item.take({{items[row]}, items[row].columns});
  Screen s(&owner, owner.onlyShows ? "商 品 モ ニ タ リ ン グ 確 認" : "商 品 モ ニ タ リ ン グ");
  s.setObjectName(owner.onlyShows ? "TMONITARING_SUB_DENFRM" : "TMONITARING_SUB_FRM");
  s.onlyShows = owner.onlyShows;
  const auto mark = [&](const QString &column) {
    return suggesting(s, item, column, {"◎", "○", "△", "▲"}, 10);
  };
  QWidget *product = s.panel("商品",
      {{"商品コード", s.fixed(item, "SYOU_CODE", 10)}, {"サービス名", s.fixed(item, "SERVICE_NAME", 50)},
          {"品名", s.fixed(item, "HINMEI", 50)}, {"型式", s.fixed(item, "KATASIKI", 50)}},
      1);
  QWidget *marks = s.panel("点検",
      {{"利用方法確認", mark("SIYOU_KAKUNIN")}, {"本体", mark("HONTAI")}, {"モーター", mark("MOTER")},
          {"付属品", mark("FUZOKU")}, {"マットレス", mark("MAXTUTORESU")},
          {"継続利用", suggesting(s, item, "KEIZOKU_RIYOU", {"可能", "不可能"}, 10)}},
      3);
  s.arrange(s.column({product, marks,
      s.row({s.note("◎異常なし、○メンテ済み、△要交換、▲要相談"), nullptr,
          s.button("閉じる", [&] { s.accept(); })})}));
  if (s.exec() != QDialog::Accepted || s.onlyShows) return;
  for (const QString &column : checks) items.set(row, column, item.text(column).trimmed());
}

bool monitor(QWidget *owner, Mode mode) {
  Monitoring m;
  if (mode == Mode::New)
    m.start(drawn(newNumber), dmdata.dmHON_CODE);
  else
    m.open(dmdata.dmDEN_NO);
  Record &r = m.report;
  ReportScreen s(owner, "福祉用具モニタリング報告", mode, r);
  const QStringList reached{"達成", "まもなく", "やや達成", "努力中", "未達成", "確認中"};
  const auto goal = [&](const QString &text, const QString &state) {
    QWidget *both = s.row({s.memo(r, text, 2), s.captioned("達成状況", s.offering(state, reached))});
    static_cast<QHBoxLayout *>(both->layout())->setStretch(0, 1);
    return both;
  };
  QWidget *user = s.panel("利用者",
      {{"モニタリング番号", s.fixed(r, "NO_ID", 10)}, {"コード", s.fixed(r, "HON_CODE", 10)},
          {"名前", s.box(r, "NAME", 22)}, {"電話番号", s.box(r, "TEL", 14)},
          {"被保険者番号", s.box(r, "HIHOKENNNO", 12)},
          {"介護認定", s.choice(r, "NINTEI_F", careLevels(), 12)},
          {"認定期間",
              s.row({s.box(r, "KAIGONINTEI_DAY1"), s.captioned("～", s.box(r, "KAIGONINTEI_DAY2"))})},
          {"営業担当", staffBox(s, r, "SYAIN", "SYAIN_CODE")}, {"ケアマネ名", s.box(r, "KEA_NAME", 18)},
          {"事業者名", s.box(r, "SYSETU_NAME", 44), 3}},
      4);
  QWidget *visit = s.panel("訪問",
      {{"前回実施日", s.box(r, "ZENKAI_JIXTUSI_DAY")}, {"実施日時", s.box(r, "JIXTUSI_DAY")},
          {"面談対象", s.offering("MEN_TAI", {"本人", "配偶者", "子供", "兄弟", "親戚", "従兄弟", "その他"})},
          {"長期目標", goal("ENJIXYO_TIXYOUKI_MOKU", "TXYOUKI_TAXTUSEI_JIXYOUKIXYOU"), 3},
          {"短期目標", goal("TANKI_MOKUHIXYOU", "TANKI_TAXTUSEIJIXYOU"), 3},
          {"お客様の様子・ご利用状況", s.memo(r, "YOUSU_JIXYOUKIXYOU"), 3},
          {"その他（新たなニーズ、課題）", s.memo(r, "SONOTA_NIZU"), 3}},
      3);
  QWidget *home = s.home();
  m.items.fields = {{"サービス名", "SERVICE_NAME", 22}, {"品名", "HINMEI", 24}, {"型式", "KATASIKI", 12},
      {"使用確認", "SIYOU_KAKUNIN", 9}, {"本体", "HONTAI", 6}, {"モータ", "MOTER", 7},
      {"付属品", "FUZOKU", 7}, {"マットレス", "MAXTUTORESU", 11}, {"継続利用", "KEIZOKU_RIYOU", 9}};
  Grid *items = s.table(m.items);
  items->rowsWanted = 7;
  items->selectRow(0);
  items->opened = [&](int row) { s.guarded([&] { checkItem(s, m.items, row); }); };
  QWidget *goods = s.column({s.note("※商品の個別モニタリングは、ダブルクリック"), items,
      s.panel("", {{"福祉用具に関する特記事項", s.memo(r, "FUKUSIYOUGU_TOXTUKI")}}, 1)});
  s.arrange(s.column({user, s.tabs({{"目標・ご様子", s.column({visit, home, nullptr})}, {"福祉用具", goods}}),
      s.row({s.leadingTo("カード", Link::User, "HON_CODE"),
          s.leadingTo("実績確認", Link::RunningRentals, "HON_CODE"), nullptr,
          s.closing([&](Transaction &t) { m.write(t); })})}));
  s.focus("ZENKAI_JIXTUSI_DAY");
  const bool toPrint = s.exec() == QDialog::Accepted;
  dmdata.dmDEN_NO = r.integer("NO_ID");
  return toPrint;
}

bool reportSelection(QWidget *owner, Mode mode) {
  Record r("NINTEI_HOUKOKU");
  (mode == Mode::New ? startSelection : openSelection)(r, dmdata.dmDEN_NO);
  RowSet products;
  products.fields = {
      {"サービス名", "SERVICE_NAME", 22}, {"品名", "HINMEI", 30}, {"単位", "TANI2", 8, Look::Amount}};
  products.take(selectedProducts(dmdata.dmDEN_NO));
  ReportScreen s(owner, "福祉用具選定報告書", mode, r);
  const QStringList people{"本人", "配偶者", "子供", "兄弟", "親類", "その他"};
  QWidget *user = s.panel("利用者",
      {{"伝票番号", s.fixed(r, "DEN_NO", 10)}, {"日付け", s.fixed(r, "NYURIXYOKU_DAY")},
          {"コード", s.fixed(r, "HON_CODE", 10)}, {"お客様名", s.fixed(r, "NAME", 22)},
          {"ご住所", s.fixed(r, "ADRESS", 44), 2}, {"電話番号", s.fixed(r, "TEL", 14)},
          {"担当", staffBox(s, r, "SYAIN", "SYAIN_CODE")}, {"事業者名", s.box(r, "SISETU_NAME", 44), 2},
          {"ケアマネ名", s.box(r, "KEA_NAME", 18)}, {"次回確認予定日", s.box(r, "JIKAI_YOTEI_DAY")}},
      4);
  QWidget *asked =
      s.panel("相談", {{"相談日", s.box(r, "SOUDAN_DAY")}, {"相談者", s.offering("SOUDAN_SYA", people)},
                          {"相談内容", s.memo(r, "SOUDAN_NAIYOU", 2), 2}});
  QWidget *chosen = s.panel("選定",
      {{"お客様宅訪問日時", s.box(r, "HOUMON_DAY")}, {"ご報告日時", s.box(r, "HOUKOKU_DAY")},
          {"期間", s.row({s.fixed(r, "KIKAN", 8), s.fixed(r, "JIXTUSEKI", 18)})},
          {"", s.note("単位合計　" + display(products.total("TANI2"), Look::Amount))},
          {"選定理由", s.memo(r, "SENTEI_RIYU", 2), 4}, {"選定商品", s.table(products), 4}},
      4);
  QWidget *delivered = s.panel("納品時",
      {{"日時", s.box(r, "NOUHIN_DAY")}, {"面談相手", s.offering("NOUHINJI_TAISYOU", people)},
          {"適合状況", s.offering("TEKIGOU", {"適合", "不適合"})},
          {"納品時適合状況", s.memo(r, "NOUHINJI_TEKIGOU"), 3}},
      3);
  QWidget *later = s.panel("納品後",
      {{"日時", s.box(r, "NOUHINGO_DAY")}, {"面談相手", s.offering("NOUHINGO_SOUDAN_TAISYOU", people)},
          {"納品後適用状況", s.memo(r, "NOUHINGO_TEKIYOUJIXYOUKIXYOU"), 2}});
  s.arrange(s.column({user,
      s.tabs({{"相談・選定", s.column({asked, chosen})},
          {"適合・住環境", s.column({delivered, later, s.home(), nullptr})}}),
      s.row(
          {s.leadingTo("伝票確認", Link::Rental, "DEN_NO"), s.leadingTo("カード確認", Link::User, "HON_CODE"),
              nullptr, s.closing([&](Transaction &t) { r.apply(t); })})}));
  s.focus("SOUDAN_DAY");
  return s.exec() == QDialog::Accepted;
}

List entered(const QString &title, const QString &rows, Link::To view, const QString &number,
    const QList<Field> &columns) {
  QStringList names;
  for (const Field &f : columns) names << f.name;
  return {
      .title = title,
      .period = "期間　" + fromTo(dmdata.dmKIKAN_DAY2, dmdata.dmFIRSTDAY),
      .rows = QString("select %1 from %2 NYURIXYOKU_DAY between :FIRST and :LAST order by NYURIXYOKU_DAY, %3")
                  .arg(names.join(", "), rows, number),
      .with = {{"FIRST", dmdata.dmKIKAN_DAY2}, {"LAST", dmdata.dmFIRSTDAY}, {"STAFF", dmdata.dmSYAINCODE}},
      .columns = columns,
      .open =
          [=](Listing &l, const Row &r) {
            openRecord(&l, {view, r.integer(number), r.integer("HON_CODE")});
          },
      .note = "※ダブルクリックすると内容が、確認できます。",
  };
}

List monitorings(const QString &whose) {
  return entered("モニタリング登録一覧", "MONITARING_MASTER where " + whose, Link::Monitoring, "NO_ID",
      {{"入力日", "NYURIXYOKU_DAY"}, {"モニタ番号", "NO_ID", 11}, {"コード", "HON_CODE", 8},
          {"被保険者番号", "HIHOKENNNO", 13}, {"氏名", "NAME", 18}, {"事業者", "SYSETU_NAME", 34},
          {"ケアマネ名", "KEA_NAME", 16}, {"担当", "SYAIN", 14}});
}
}  // namespace

SCREEN(TMONITARING_MASTER_FRM) { return monitor(owner, Mode::New); }
SCREEN(TMONITARING_MASTER_HEN_FRM) { return monitor(owner, Mode::Change); }
SCREEN(TMONITARING_MASTER_DEN_FRM) { return monitor(owner, Mode::View); }
SCREEN(TMONITARING_KEN_FRM) { return list(owner, monitorings({})); }
SCREEN(TMONITARING_KEN_SYAIFRM) { return list(owner, monitorings("SYAIN_CODE = :STAFF and")); }

SCREEN(TSENTEI_HOUKOKU_FRM) { return reportSelection(owner, Mode::New); }
SCREEN(TSENTEI_HOUKOKU_HEN_FRM) { return reportSelection(owner, Mode::Change); }
SCREEN(TSENTEI_HOUKOKU_DEN_FRM) { return reportSelection(owner, Mode::View); }

SCREEN(TNINTEI_HOUKOKU_KENFRM) {
  return list(
      owner, entered("福祉用具選定報告書一覧", "NINTEI_HOUKOKU where", Link::SelectionReport, "DEN_NO",
                 {{"登録日", "NYURIXYOKU_DAY"}, {"伝票番号", "DEN_NO", 9}, {"コード", "HON_CODE", 8},
                     {"氏名", "NAME", 18}, {"完了日", "NOUHIN_DAY"}, {"事業者", "SISETU_NAME", 34},
                     {"ケアマネ", "KEA_NAME", 16}, {"担当", "SYAIN", 14}}));
}
