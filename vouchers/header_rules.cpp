#include "header_rules.h"

#include "app/code_names.h"
#include "app/dm_data.h"
#include "app/letterhead.h"
#include "charge.h"
#include "contract.h"
#include "customers/certificate.h"
#include "customers/service.h"
#include "customers/user.h"
#include "lent_days.h"
#include "line_rules.h"
#include "rental/codes.h"
#include "terms.h"

static const QString notCertified = "01";  // NINTEI_F

void ageByBirthday(Voucher &v) {
  limitDay(v.header, birthday());
  v.header.rule("BIRTHDAY", [&h = v.header] {
    const QDate birthday = h.day("BIRTHDAY");
    h.set("AGE", birthday.isValid() ? Value(age(birthday)) : Value());
  });
}

void daysByStart(Voucher &v) {
  v.header.rule("REN_SYOU_KAISI_DAY", [&h = v.header] {
    const QDate start = h.day("REN_SYOU_KAISI_DAY");
    h.set("RENTARU_NISUU", start.isValid() ? Value(daysLeftInMonth(start)) : Value());
  });
  v.header.check("RENTARU_NISUU", [](const Row &h, const Value &days) {
    const QDate start = h.day("REN_SYOU_KAISI_DAY");
    if (days.index())
      refuseAny({
          {!start.isValid(), "先に商品開始日を入力してください。", "REN_SYOU_KAISI_DAY"},
          impossibleDays(std::get<qint64>(days), start.daysInMonth()),
      });
  });
}

// The contract's period is proposed with the first start, and goes with it: whoever moves that is told once,
// and nobody has to confirm it.
static void followStart(Voucher &v, QDate before) {
  const QDate start = v.header.day("REN_SYOU_KAISI_DAY");
  const qint64 period = v.header.integer("RENTARU_KAISI_F");
  if (!start.isValid() || v.header.integer("HIWARI_F") == Proration::ByDay) return;
  if (!before.isValid()) {
    if (!period) v.header.set("RENTARU_KAISI_F", firstPeriod(start));
    return;
  }
  const qint64 now = followContract(period, firstPeriod(before), firstPeriod(start));
  if (now == period) return;
  v.header.set("RENTARU_KAISI_F", now);
  v.tell(periodIs(Month(start), now));
}

void periodOrByDay(Voucher &v) {
  Record &h = v.header;
  halfMonthOrByDay(h, "RENTARU_KAISI_F");
  const auto moves = std::make_shared<bool>(false);  // with its start: its lines are priced anew
  h.rule("RENTARU_KAISI_F", [=, &v, &h] {
    h.set("RENTARU_KIKAN", periods.text(h["RENTARU_KAISI_F"]));
    if (h.has("RENTARU_KAISI_F") && !*moves)
      v.askForOk("レンタル期間の変更が、ありました。商品を個別にOK確認してください。");
  });
  h.rule("HIWARI_F", [=, &v, &h] {
    h.set("HIWARI", prorations.text(h["HIWARI_F"]));
    if (!*moves) v.askForOk("日割区分の変更が、ありました。商品を個別にOK確認してください。");
  });
  whenMoved(h, "REN_SYOU_KAISI_DAY", [=, &v, &h](QDate before) {
    const Value kept = h["HANTUKI_DAY"];
    *moves = true;
    const bool wasPart = emptyPartMonth(v.header, v.lines, before);
    if (!wasPart && h["HANTUKI_DAY"] == kept) followStart(v, before);  // else that half has come back
    *moves = false;
    if (wasPart) v.tell("今回開始日が、別の月になりました。レンタル期間と日割区分を選択し直してください。");
  });
}

// A value that is set without checks has no former one.
void whenMoved(Record &r, const QString &day, const std::function<void(QDate before)> &then) {
  const auto was = std::make_shared<QDate>();
  r.check(day, [=](const Row &before, const Value &) {
    if (before.has(day)) *was = before.day(day);
  });
  r.rule(day, [=, &r] {
    if (r.has(day) || !was->isValid()) then(std::exchange(*was, {}));
  });
}

// Half a month is kept: it is chosen again as soon as the rental starts in that month once more. That of the
// contract nobody has chosen.
bool emptyPartMonth(Record &header, RowSet &lines, QDate startBefore) {
  const QDate start = header.day("REN_SYOU_KAISI_DAY");
  if (!start.isValid() || !startBefore.isValid() || Month(start) == Month(startBefore)) return false;
  const bool byDay = header.integer("HIWARI_F") == Proration::ByDay,
             half = header.integer("RENTARU_KAISI_F") == Period::Half &&
                    firstPeriod(startBefore) != Period::Half,
             isBack = header.has("HANTUKI_DAY") && Month(header.day("HANTUKI_DAY")) == Month(start);
  if (!byDay && !half && !isBack) return false;
  if (byDay) priceByMonth(lines, header.integer("HOKEN_RITU"));
  if (byDay)
    put(header, 0, {{"HIWARI_F", Proration::None}, {"HIWARI", prorations.text(qint64(Proration::None))}});
  if (half || isBack) header.set("HANTUKI_DAY", half ? Value(startBefore) : Value());
  const Value period = isBack ? Value(qint64(Period::Half)) : Value();
  put(header, 0, {{"RENTARU_KAISI_F", period}, {"RENTARU_KIKAN", periods.text(period)}});
  return !isBack;
}

void costsAndShares(Voucher &v) {
  const auto follow = [&v](const QString &column) {
    const bool ofFunds = column == "SEIKATUHOGO_F";
    if (ofFunds && !isFunded(v.header.row())) v.resumePayment();
    if (followHeader(v)) v.askForOk(ofFunds ? assistanceChanged : costsChanged);
  };
  bindTerms(v.header, {.then = follow,
                          .isLoading = [&v] { return v.isLoading(); },
                          .cardsShare = [&v] { return v.hasCard() ? ownShare(v.card) : 0; }});
  v.afterUser << [follow] { follow("HIYOU_F"); };
  v.afterTerms << [&v](const Row &before) {
    if (followHeader(v) || before["YOBOU_F"] != v.header["YOBOU_F"]) v.askForOk(costsChanged);
  };
  v.afterLines << [&v] {  // one that he pays himself, beside public funds
    if (v.lines.total("RIYOUSA_SEIKYU") > 0) v.resumePayment();
  };
}

void assistanceOrSelfPay(Voucher &v) {
  v.header.check("HIYOU_F", [&v](const Row &h, const Value &cost) {
    if (!v.isLoading()) refuseSelfPayWithFunds(h, cost);
  });
}

void serviceByCareLevel(Voucher &v) { followRentalKind(v.header); }

void linesFollowService(Voucher &v) {
  v.header.rule("YOBOU_F", [&v] { followService(v.lines, v.header.integer("YOBOU_F")); });
}

void serviceWhoeverPays(Voucher &v) {
  v.header.rule("NINTEI_F", [&v, &h = v.header] {
    const auto kind = rentalKind(h.text("NINTEI_F"));
    if (!kind || v.isLoading()) return;
    h.set("YOBOU_F", kind->YOBOU_F);
    h.set("YOBOU", kind->YOBOU);
  });
}

void preventionIsTold(Voucher &v) {
  v.header.rule("NINTEI_F", [&v] {
    if (const auto kind = rentalKind(v.header.text("NINTEI_F"));
        kind && kind->YOBOU_F == ServiceKind::Prevention)
      v.tell("レンタルを利用している場合は、介護予防福祉用具貸与になります。レンタル内容を確認してください");
  });
}

void limitByCareLevel(Voucher &v) {
  const auto isCertified = [](const QString &level) { return !level.isEmpty() && level != notCertified; };
  v.header.rule("NINTEI_F", [=, &v, &h = v.header, former = QString()]() mutable {
    const QString level = h.text("NINTEI_F");
    if (!isCertified(level)) return;
    const QString before = std::exchange(former, level);
    const qint64 limit = h.integer("GENDO_TANI");
    if (!v.isLoading() && (!limit || limit == unitLimit(before))) h.set("GENDO_TANI", unitLimit(level));
  });
  v.afterUser << [=, &h = v.header] {
    if (!h.integer("GENDO_TANI") && isCertified(h.text("NINTEI_F")))
      h.set("GENDO_TANI", unitLimit(h.text("NINTEI_F")));
  };
}

void staffOfUser(Voucher &v) { v.staffGoesWithUser = true; }

void contactByCard(Voucher &v) {
  v.afterUser << [&v] { v.header.copy(v.card, {{"SYAINCODE", "MADO_SYAINCODE"}, {"SYAIN", "MADO_SYAIN"}}); };
}

void staffByReading(Voucher &v) {
  v.afterUser << [&v] {
    if (v.foundBy == UserSearch::Reading)
      v.header.copy(v.card, {{"SYAINCODE", "SYAINCODE"}, {"SYAIN", "SYAIN"}});
  };
}

void certificationMustLast(Voucher &v) {
  v.afterUser << [&v, &h = v.header] {
    const bool certified =
        h.integer("HIYOU_F") != CostClass::SelfPay && h.integer("NIN_SINSEI_F") == Certification::Certified;
    if (certified && endsBefore(h.row(), Month::current())) v.tell(certificationEnded);
  };
}

void oneLineAProduct(Voucher &v) {
  v.beforeLine << [&v](int line) {
    const qint64 product = dmdata.line.integer("SYOHIN_CODE");
    const bool asItWas = line >= 0 && v.lines[line].integer("SYOHIN_CODE") == product;
    if (!asItWas && v.lines.find("SYOHIN_CODE", product) >= 0)
      throw Refused(
          "同じ商品が、すでに入力されています。同じ商品を複数入力する場合は、数量を変更してください。");
  };
}

void numberedLines(Voucher &v) {
  v.lineOrder = "JIXYUN_NO, SUBINDEX";
  v.afterNewLine << [&v](int line) {  // a deleted line's number stays free, and others were typed
    qint64 last = 0;
    for (int i = 0; i < line; ++i) last = qMax(last, v.lines[i].integer("JIXYUN_NO"));
    v.lines.set(line, "JIXYUN_NO", last + 1);
  };
}

Parameters certifiedYear(const Row &header) {
  const Month month(int(header.integer("NINTEI_NEN")), int(header.integer("NINTEI_TUKI")));
  if (month.first().year() <= 2000) return {};  // such as a year of the era
  return {{"KAIGONINTEI_DAY1", month.first()}, {"KAIGONINTEI_DAY2", (month + 11).last()}};
}

void certifiedForAYear(Voucher &v) {
  for (auto *column : {"NINTEI_NEN", "NINTEI_TUKI"})
    v.header.rule(column, [&v] {
      if (!v.isLoading()) put(v.header, 0, certifiedYear(v.header.row()));
    });
}

void accountKindByPayment(Voucher &v) {
  v.header.rule("SIHARAI_F", [&v, &h = v.header] {
    if (v.isLoading()) return;
    const qint64 payment = h.integer("SIHARAI_F");
    if (payment == PaymentWay::Collection) h.set("GINKOUI_KOUZASYURUI", {});
    if (payment == PaymentWay::Debit) h.set("GINKOUI_KOUZASYURUI", "普通");
  });
}

// Ten days after the delivery. What was missing when other goods came, and comes in the same month, is
// inspected with them, if that is still to be.
static QDate firstInspection(const Record &header, QDate comes) {
  const Rows ofOthers = connection->rows(
      "select YOTEI_DAY from RENTARU_TENKEN"
      " where HON_CODE = :USER and TENKEN_NO = :NUMBER and KANRIXYOU_F = :PLANNED",
      {{"USER", header["HON_CODE"]}, {"NUMBER", header["TENKEN_NO"]}, {"PLANNED", InspectionState::Planned}});
  const QDate with = ofOthers.isEmpty() ? QDate() : ofOthers[0].day("YOTEI_DAY");
  return with > comes && Month(with.addDays(-10)) == Month(comes) ? with : comes.addDays(10);
}

void inspectTenDaysAfter(Record &header, QDate before, QDate now) {
  const QDate day = firstInspection(header, now), planned = header.day("SYOKAI_TENKENBI");
  if (planned < day || (before.isValid() && planned == before.addDays(10)))
    header.set("SYOKAI_TENKENBI", day);
}

void endWorks(Record &h, QDate ends) {
  const Value ended = h["KOUJI_DAY2"];
  if (h.has("KOUJI_DAY2")) h.set("KOUJI_DAY2", ends);
  if (h.has("KANRIXYOU_DAY") && (h["KANRIXYOU_DAY"] == ended || h.day("KANRIXYOU_DAY") < ends))
    h.set("KANRIXYOU_DAY", ends);
}

void inspectionsByDelivery(Voucher &v) {
  const auto plan = [&h = v.header, &came = v.came](QDate before) {
    const QDate delivery = h.day("NOUHIN_DAY");
    if (!delivery.isValid() || !came.isEmpty()) return;  // the first goods have come
    inspectTenDaysAfter(h, before, delivery);
    inspectHalfYearly(h, before, delivery);
  };
  whenMoved(v.header, "NOUHIN_DAY", plan);
  whenMoved(v.header, "REN_SYOU_KAISI_DAY", [&h = v.header](QDate before) {
    const QDate start = h.day("REN_SYOU_KAISI_DAY");  // the goods of a demo are there before it
    if (h.integer("DK_F") == DemoSwitch::Switched && before.isValid() && start.isValid())
      inspectTenDaysAfter(h, before, start);
  });
  v.afterUser << [plan] { plan({}); };  // those that his card doesn't
}

void addressByDelivery(Voucher &v) {
  v.header.rule("HAISOU_F", [&v] {
    v.header.set("HAISOU_TOUSIXAY KUBUN", deliveryKinds().text(v.header["HAISOU_F"]));
    if (const qint64 kind = v.header.integer("HAISOU_F"))
      deliverTo(v, kind >= Shipping::ToShop ? Recipient::Shop : Recipient::User);
  });
}

void deliveryNeedsAddress(Voucher &v) {
  v.header.check("HAISOU_F", [](const Row &h, const Value &) {
    refuseAny({
        needs(h, "NAME", "先に利用者名を入力してください"),
        needs(h, "ADDRESS", "先に利用者住所をしてください"),
    });
  });
}

static ColumnMap address(const QString &whose, const QString &place) {  // the user's own, or his payer's: "S"
  return {{whose + "NAME", place + "_NAME"}, {whose + "YUBIN", place + "_YUBIN"},
      {whose + "ADDRESS", place + "_ADRESS"}, {whose + "TATEMONO", place + "_TATEMONO"},
      {whose + "TEL", place + "_TEL"}};
}

void suitKind(Record &delivery, Recipient::Code to) {
  const bool toShop = to == Recipient::Shop;
  if (toShop != (delivery.integer("HAISOU_F") >= Shipping::ToShop))
    delivery.set("HAISOU_F", toShop ? Shipping::ToShop : Shipping::ToUser);
}

void deliverTo(Voucher &v, Recipient::Code to) {
  suitKind(v.header, to);
  static const ColumnMap shop{
      {"CAMPANY_NAME", "HAISOU_NAME"},
      {"CAMPANY_ADDRESS", "HAISOU_ADRESS"},
      {"CAMPAMY_TATEMONO", "HAISOU_TATEMONO"},
      {"CAMPANY_YUBIN", "HAISOU_YUBIN"},
      {"CAMPANY_TEL", "HAISOU_TEL"},
  };
  Record &h = v.header;
  if (to == Recipient::Shop) return h.copy(ownFirm(), shop);
  h.copy(h.row(), address(to == Recipient::User ? "" : "S", "HAISOU"));
  h.set("HAISOUKUBUN_F", to);
}

void moveHome(Voucher &v, const Row &before) {
  const Row now = v.header.row();
  const auto follow = [&](RowSet &rows, int row, const QString &place) {
    for (const QString whose : {"", "S"})
      if (const Value &home = before[whose + "ADDRESS"]; home.index() && rows[row][place + "_ADRESS"] == home)
        return rows.copy(row, now, address(whose, place));
  };
  follow(v.header, 0, "HAISOU");
  for (int i = 0; i < v.lines.size(); ++i) follow(v.lines, i, "HIKI");
}
