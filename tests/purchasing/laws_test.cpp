// What is ordered, inspected and paid is typed in any order, late and wrongly at first, and its supplier is
// owed the same.
#include "purchasing/order.h"
#include "purchasing/orders/stand_alone_order.h"
#include "tests/laws/months.h"
#include "tests/laws/stories.h"
#include "tests/operator/operator.h"
#include "vouchers/purchase.h"

using namespace laws;

namespace {
QDate june(int d) { return {2026, 6, d}; }
QDate july(int d) { return {2026, 7, d}; }

struct Fact {
  QString name;
  std::function<bool(Story &)> tell;  // false where nobody could say so
  std::function<void(qint64 supplier)> type;
  QList<QDate> on;
};

// Facts

QString itsOwn(const QString &name, qint64 supplier) { return name + QString::number(supplier); }

void inspect(qint64 supplier, const QString &name, const std::function<void(Inspection &)> &what) {
  Inspection p(
      purchaseRow(connection->integer("select max(NO_ID) from KAIGAKE_URIAGE_MASTER where HINMEI = :NAME",
          {{"NAME", itsOwn(name, supplier)}})));
  what(p);
  committed([&](Transaction &t) { saveInspections(t, {{p.result()}}); });
}

Fact bought(const QString &name, QDate day, const Parameters &more = {}) {
  return {name + "を発注", [=](Story &s) { return std::exchange(s[name], "1000 " + display(day)).isEmpty(); },
      [=](qint64 supplier) {
        StandAloneOrder o;
        put(o, 0,
            Parameters{{"SYOU_CODE", 8}, {"HINMEI", itsOwn(name, supplier)}, {"M_GENKA", 1000},
                {"M_SUURIXYOU", 3}, {"ZEI_F", TaxClass::Added}, {"ZEIRITU", 0.1_dec},
                {"SIIRE_CODE", supplier}, {"SIIRESAKI_NAME", supplierName(supplier)},
                {"SYAIN", dmdata.dmKAKU_SYAIN}, {"H_NAME", "当社"}, {"KENMEI_F", Business::Sale},
                {"NYUKA_YO_DAY", day}} +
                more);
        committed([&](Transaction &t) { o.place(t); });
      },
      {june(15), june(16), june(18)}};
}
Fact ordered(const QString &what, const Parameters &how) {
  Fact f = bought("甲", june(19), how);
  f.name += "、" + what;
  return f;
}
Fact calledOff(const QString &name) {
  return {name + "の発注を取消",
      [=](Story &s) {
        if (s.contains(name + "検収") || s.take(name).isEmpty()) return false;
        s.remove(name + "税");
        s.remove(name + "他社");
        return true;
      },
      [=](qint64 supplier) {
        StandAloneOrder o(
            connection->integer("select max(DEN_NO) from KAIGAKE_URIAGE_MASTER where HINMEI = :NAME",
                {{"NAME", itsOwn(name, supplier)}}));
        committed([&](Transaction &t) { o.cancel(t); });
      },
      {june(16), june(18), june(23), july(6)}};
}
Fact inspected(const QString &name, Yen cost, const QList<QDate> &on = {june(24), july(1), july(6)}) {
  const QString yen = QString::number(cost);
  return {name + "を" + yen + "で検収",
      [=](Story &s) {
        if (s[name].isEmpty()) return false;
        s[name + "検収"] = "済";
        s[name] = yen + s[name].mid(s[name].indexOf(' '));
        return true;
      },
      [=](qint64 supplier) {
        inspect(supplier, name, [=](Inspection &p) {
          const QDate day = p.day("FIRST_DAY");
          p.set("M_GENKA2", cost);
          p.confirm();
          p.set("FIRST_DAY", day);
        });
      },
      on};
}
// Its bill says another tax, or another product has come at its own price.
Fact taxed(const QString &name, TaxClass::Code tax) {
  const QString is = tax == TaxClass::Added ? "外税" : "非課税";
  return {name + "の請求は" + is,
      [=](Story &s) {
        return s.contains(name + "検収") && becomes(s, name + "税", tax == TaxClass::Added ? "" : is);
      },
      [=](qint64 supplier) {
        inspect(supplier, name, [=](Inspection &p) {
          put(p, 0,
              {{"ZEIKUBUN2", is}, {"ZEI_F2", tax}, {"ZEIRITU2", tax == TaxClass::Added ? 0.1_dec : 0_dec}});
        });
      },
      {july(1), july(6)}};
}
Fact cameInstead(const QString &name, qint64 product, Yen cost) {
  return {name + QString("でなく%1円の商品が納品").arg(cost),
      [=](Story &s) {
        return s.contains(name + "検収") &&
               becomes(s, name, QString::number(cost) + s[name].mid(s[name].indexOf(' ')));
      },
      [=](qint64 supplier) {
        inspect(supplier, name, [=](Inspection &p) {
          put(p, 0, {{"SYOUHIN_CODE2", product}, {"HINMEI2", "別の商品"}, {"M_GENKA2", cost}});
        });
      },
      {july(1), july(6)}};
}
// Another supplier has sent it, and its bill comes from there.
Fact sentBy(const QString &name, qint64 other) {
  return {name + (other ? "は他社から納品" : "は当社指定の仕入先から納品"),
      [=](Story &s) { return s.contains(name + "検収") && becomes(s, name + "他社", other ? "済" : ""); },
      [=](qint64 supplier) {
        inspect(supplier, name, [=](Inspection &p) {
          const qint64 from = other ? other : supplier;
          put(p, 0, {{"SIIRESAKI_CODE2", from}, {"SIIRESAKI_NAME2", supplierName(from)}});
        });
      },
      {july(1), july(6)}};
}
Fact inspectionCancelled(const QString &name) {
  return {name + "の検収を取消", [=](Story &s) { return !s.take(name + "検収").isEmpty(); },
      [=](qint64 supplier) { inspect(supplier, name, [](Inspection &p) { p.cancel(); }); },
      {july(1), july(6)}};
}
Fact billedOn(const QString &name, QDate day) {
  return {name + "の仕入日を" + display(day),
      [=](Story &s) {
        return s.contains(name + "検収") && becomes(s, name, s[name].section(' ', 0, 0) + " " + display(day));
      },
      [=](qint64 supplier) { inspect(supplier, name, [=](Inspection &p) { p.set("FIRST_DAY", day); }); },
      {july(1), july(6)}};
}
// It hasn't come yet, and its inspection waits for the day on which it will.
Fact putOff(const QString &name, QDate day) {
  return {name + "は" + display(day) + "に届く", [](Story &) { return true; },
      [=](qint64 supplier) { inspect(supplier, name, [=](Inspection &p) { p.set("FIRST_DAY", day); }); }, {}};
}
Fact paid(Yen amount, QDate day, const QList<QDate> &on) {
  const QString key = "支払" + display(day);
  return {QString("%1に%2円支払").arg(display(day)).arg(amount),
      [=](Story &s) {
        s[key] = QString::number(s[key].toInt() + amount);
        s["_支払"] = key + " " + QString::number(amount);
        return true;
      },
      [=](qint64 supplier) {
        SupplierPayment p;
        put(p, 0, {{"SIIRE_CODE", supplier}, {"SIHARAI_DAY", day}, {"M_SIHARAI", amount}});
        committed([&](Transaction &t) { p.save(t); });
      },
      on};
}
// He has kept the fee of the transfer, or what he owed himself.
Fact paidLess(Yen amount, Yen rest, QDate day, const QList<QDate> &on, bool isSetOff = false) {
  Fact f = paid(amount, day, on);
  f.name += QString(isSetOff ? "、うち相殺%1円" : "、うち手数料%1円").arg(rest);
  f.type = [=](qint64 supplier) {
    SupplierPayment p;
    put(p, 0,
        {{"SIIRE_CODE", supplier}, {"SIHARAI_DAY", day}, {"M_SIHARAI", amount - rest},
            {isSetOff ? "M_SOUSAI" : "M_NEBIKI", rest}});
    committed([&](Transaction &t) { p.save(t); });
  };
  return f;
}
// It was typed for another supplier first.
Fact paidByDetour(Yen amount, QDate day, const QList<QDate> &on) {
  Fact f = paid(amount, day, on);
  f.name += "（誤って他社に入力後、訂正）";
  f.type = [=](qint64 supplier) {
    SupplierPayment wrong;
    put(wrong, 0, {{"SIIRE_CODE", 302}, {"SIHARAI_DAY", day}, {"M_SIHARAI", amount}});
    committed([&](Transaction &t) { wrong.save(t); });
    SupplierPayment p(wrong.integer("NO_ID"));
    p.set("SIIRE_CODE", supplier);
    committed([&](Transaction &t) { p.save(t); });
  };
  return f;
}
Fact paymentMoved(QDate day, QDate on) {
  const QString to = "支払" + display(day);
  return {"最後の支払日は" + display(day),
      [=](Story &s) {
        const QString last = s["_支払"], key = last.section(' ', 0, 0);
        if (last.isEmpty() || key == to) return false;
        const int amount = last.section(' ', 1).toInt(), left = s[key].toInt() - amount;
        s[key] = left ? QString::number(left) : "";
        s[to] = QString::number(s[to].toInt() + amount);
        s["_支払"] = to + " " + QString::number(amount);
        return true;
      },
      [=](qint64 supplier) {
        SupplierPayment p(connection->integer(
            "select max(NO_ID) from SIHARAI_MASTER where SIIRE_CODE = :SUPPLIER", {{"SUPPLIER", supplier}}));
        p.set("SIHARAI_DAY", day);
        committed([&](Transaction &t) { p.save(t); });
      },
      {on}};
}
Fact paymentCorrected(Yen amount, QDate on) {
  return {QString("最後の支払は%1円").arg(amount),
      [=](Story &s) {
        const QString last = s["_支払"], key = last.section(' ', 0, 0);
        if (last.isEmpty() || (on > july(12) && last.contains("/06/"))) return false;  // closed
        s[key] = QString::number(s[key].toInt() - last.section(' ', 1).toInt() + amount);
        s["_支払"] = key + " " + QString::number(amount);
        return true;
      },
      [=](qint64 supplier) {
        SupplierPayment p(connection->integer(
            "select max(NO_ID) from SIHARAI_MASTER where SIIRE_CODE = :SUPPLIER", {{"SUPPLIER", supplier}}));
        put(p, 0, {{"M_SIHARAI", amount}, {"M_NEBIKI", 0}});
        committed([&](Transaction &t) { p.save(t); });
      },
      {on}};
}
Fact paymentErased(QDate on) {
  return {"最後の支払を削除",
      [=](Story &s) {
        const QString last = s.take("_支払"), key = last.section(' ', 0, 0);
        if (last.isEmpty() || (on > july(12) && last.contains("/06/"))) return false;  // closed
        const int left = s[key].toInt() - last.section(' ', 1).toInt();
        s[key] = left ? QString::number(left) : "";
        return true;
      },
      [](qint64 supplier) {
        SupplierPayment p(connection->integer(
            "select max(NO_ID) from SIHARAI_MASTER where SIIRE_CODE = :SUPPLIER", {{"SUPPLIER", supplier}}));
        committed([&](Transaction &t) { p.erase(t); });
      },
      {on}};
}

// From the next closing on
Fact closesOn(int day) {
  return {QString("閉め日を%1日に変更").arg(day),
      [=](Story &s) { return becomes(s, "閉め日", QString::number(day)); },
      [=](qint64 supplier) {
        Record s("SIIRE_T");
        s.load("select * from SIIRE_T where SIIRESAKICODE = :SUPPLIER", {{"SUPPLIER", supplier}});
        s.set("SIME_DAY", day);
        committed([&](Transaction &t) { s.apply(t); });
      },
      {june(16), july(6)}};
}

const QList<Fact> facts{bought("甲", june(19)), bought("乙", june(23)), calledOff("甲"), calledOff("乙"),
    inspected("甲", 1100), inspected("甲", 1000), inspected("乙", 1100), inspected("乙", 1000),
    inspectionCancelled("甲"), inspectionCancelled("乙"), billedOn("甲", june(23)), billedOn("甲", june(19)),
    billedOn("乙", july(1)), paid(1000, june(19), {june(19), july(1)}),
    paid(2000, june(30), {june(30), july(6)}), paid(2000, july(15), {july(15), july(21)}),
    paymentErased(july(6)), paymentErased(july(15)), paymentErased(july(21)), paymentCorrected(2000, july(6)),
    paymentCorrected(1000, july(21)), taxed("甲", TaxClass::None), taxed("甲", TaxClass::Added),
    cameInstead("甲", 9, 1200), paidLess(2000, 330, june(30), {june(30), july(6)}), bought("丙", july(2)),
    inspected("丙", 1100, {july(6), july(15)}), billedOn("丙", june(30)), sentBy("甲", 302), sentBy("甲", 0),
    paidByDetour(2000, june(30), {june(30), july(6)}), paymentMoved(july(1), july(6)),
    paymentMoved(june(30), july(6)), closesOn(20), closesOn(31)};

Course typed(const QList<Typed<Fact>> &said) {
  Course all;
  for (const Typed<Fact> &t : said) all << Deed{t.on, t.fact->name, t.fact->type};
  return all;
}

// Doors: what is ordered is told by its order, or by its inspection.

using Said = QList<std::pair<Fact, QDate>>;
QList<Law> atDoors(const QList<Said> &doors) {
  QList<Course> all;
  for (const Said &door : doors) {
    QList<Typed<Fact>> said;
    for (const auto &[fact, on] : door) said << Typed<Fact>{&fact, on};
    all << typed(said);
  }
  return atEachDoor(all);
}

QList<Law> ofPurchases() {
  const QDate j15 = june(15), j24 = june(24);
  const Fact on19 = bought("甲", june(19)), asOrdered = inspected("甲", 1000), at1100 = inspected("甲", 1100),
             cancelled = inspectionCancelled("甲"), gone = calledOff("甲"), sentBack = inspected("甲", 0);
  const auto came = [=](const Fact &order, const Fact &inspection) {
    return Said{{order, j15}, {inspection, j24}};
  };
  const Said asUsual = came(on19, asOrdered);
  QList<Law> all;
  for (const QDate day : {july(1), july(6)}) {
    const auto then = [=](const Fact &f) { return asUsual + Said{{f, day}}; };
    // It was never bought, or went back.
    all << atDoors({{}, {{on19, j15}, {gone, june(16)}}, then(cancelled) + Said{{gone, day}},
        came(on19, sentBack), then(sentBack), then(sentBy("甲", 302))});
    // Its cost, tax, product and day
    all << atDoors({came(ordered("1100円", {{"M_GENKA", 1100}}), at1100), came(on19, at1100), then(at1100),
        then(cancelled) + Said{{at1100, day}}, {{on19, j15}, {at1100, day}},
        then(cameInstead("甲", 9, 1100))});
    all << atDoors({came(ordered("非課税", {{"ZEI_F", TaxClass::None}, {"ZEIRITU", 0_dec}}), asOrdered),
        then(taxed("甲", TaxClass::None))});
    all << atDoors({came(ordered("別の商品", {{"SYOU_CODE", 9}, {"M_GENKA", 1200}}), inspected("甲", 1200)),
        then(cameInstead("甲", 9, 1200))});
    all << atDoors({came(ordered("23日入荷", {{"NYUKA_YO_DAY", june(23)}}), asOrdered),
        then(billedOn("甲", june(23))), {{on19, j15}, {putOff("甲", june(23)), june(22)}, {asOrdered, day}}});
    // It was ordered from another supplier by mistake.
    all << atDoors(
        {asUsual, came(ordered("誤って他社に", {{"SIIRE_CODE", 302}, {"SIIRESAKI_NAME", supplierName(302)}}),
                      asOrdered) +
                      Said{{sentBy("甲", 0), day}}});
  }
  return all;
}

QList<Law> ofPayments() {
  const Fact p30 = paid(2000, june(30), {}), half = paid(1000, june(30), {});
  QList<Law> all;
  for (const QDate day : {july(1), july(6)})
    all << atDoors({{{p30, june(30)}}, {{p30, day}}, {{half, june(30)}, {half, day}},
        {{half, june(30)}, {paymentCorrected(2000, day), day}},
        {{paid(2000, june(19), {}), june(30)}, {paymentMoved(june(30), day), day}},
        {{paidLess(2000, 330, june(30), {}), day}}, {{paidLess(2000, 330, june(30), {}, true), day}},
        {{paidByDetour(2000, june(30), {}), day}}, {{p30, june(30)}, {paymentErased(day), day}, {p30, day}}});
  return all;
}

struct SupplierLaws : testing::Test, Firm {
  SupplierLaws() {
    first = testDay;
    last = {2026, 8, 14};
  }
  void found() override { startEmpty(); }
  void settle(const QList<qint64> &all) override {
    copyFor(
        all, "SIIRE_T", connection->row("select * from SIIRE_T where SIIRESAKICODE = 301"), [](qint64 one) {
          return Parameters{{"SIIRESAKICODE", one}, {"SIIRESAKI_NAME", "仕入先" + QString::number(one)}};
        });
  }
  void runOn(QDate today) override { runMonth(today); }
  Outcomes outcomes() override {
    Outcomes all;
    read(all, "締日", R"(
        select SIIRE_CODE, FIRST_DAY, ZEN_ZANGAKU, SIIRE_GOUKEI, SIHARAI_GOUKEI, ZAN_GAKU
        from KAIGAKE_SIIRE_MASTER where SIIRE_CODE > 500000)");
    read(all, "月次", R"(
        select SIIRE_CODE, FIRST_DAY, ZEN_ZANGAKU, M_SIIREGOUKEI, M_NYUKIN, ZAN_GAKU
        from KAIGAKE_SIME_MASTER where SIIRE_CODE > 500000)");
    for (auto &[supplier, his] : all) his["買掛残"] = {"YEN " + display(owedToSupplier(supplier))};
    return all;
  }
};

TEST_F(SupplierLaws, holdAtEachDoor) { judge("doors of suppliers", ofPurchases() + ofPayments(), {}, 20); }

TEST_F(SupplierLaws, hold) {
  QList<Law> all;
  for (const Tale<Fact> &tale :
      tales(facts, {{"閉め日", "20"}}, 3, [](const Typed<Fact> &t, Story &s) { return t.fact->tell(s); }))
    for (const auto &course : tale.courses.mid(1))
      all << Law{"same story", typed(tale.courses[0]), typed(course)};
  judge("suppliers", all);
}
}  // namespace
