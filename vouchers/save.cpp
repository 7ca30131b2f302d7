#include "save.h"

#include "app/numbers.h"
#include "customers/user.h"

void writeTotals(Record &header, const RowSet &lines) {
  static const ColumnMap totals{
      {"TANI2", "TANI_GOUKEI"},
      {"M_KINGAKU", "GM_URIAGEGOUKEI"},
      {"M_ZEIGAKU", "GM_SYOHIZEI"},
      {"M_SEIKYU", "GM_SEIKYUGAKU"},
      {"M_SIIREGAKU", "GM_SOUSIIREGAKU"},
      {"M_RIEKI", "GM_SOURIEKIGAKU"},
      {"KOKUHO_SEIKYU", "KOKUHO_GOUKEI"},
      {"KOUHI_SEIKYU", "KOUHI_GOUKEI"},
      {"RIYOUSA_SEIKYU", "RIYOU_GOUKEI"},
  };
  for (const auto &[column, total] : totals) header.set(total, lines.total(column).rounded());
  header.set("GM_RIEKIRITU", profitRate(lines));
}

static void newCard(Transaction &t, Voucher &v) {
  Record &h = v.header;
  h.set("HON_CODE", newCode(t));
  h.set("SHON_CODE", newCode(t));
  Record card("HON_MASTER");
  card.start();
  returnUser(h.row(), card);
  card.copy(h.row(), {{"SYAINCODE", "SYAINCODE"}, {"SYAIN", "SYAIN"}});
  card.set("TOUROKU_DAY", Clock::today());
  card.apply(t);
}

void writeCard(Transaction &t, Voucher &v) {
  v.settleShare();
  v.header.set("KAIGOHOKEN_NO", insuredNumber(v.header.text("KAIGOHOKEN_NO")));
  if (!v.hasCard()) return newCard(t, v);
  Record changed("HON_MASTER"), card("HON_MASTER");
  changed.take({{v.card}, v.card.columns});
  returnUser(v.header.row(), changed, !v.isNew);
  // The card may have been changed elsewhere since this voucher took it over: that stays.
  card.load(t, "select * from HON_MASTER where HON_CODE = :USER with lock", {{"USER", v.card["HON_CODE"]}});
  if (!sameTerms(card.row(), v.card)) throw Refused("利用者カードが、変更されました。もう一度ボタンを押してください。");
  for (const Column &c : *v.card.columns)
    if (changed[c.name] != v.card[c.name]) card.set(c.name, changed[c.name]);
  card.apply(t);
}

void addOrder(RowSet &orders, const Voucher &v, int line) {
  static const ColumnMap fromLine{
      {"NO_ID", "SUB_NO"},
      {"SYOHIN_CODE", "SYOU_CODE"},
      {"HINMEI", "HINMEI"},
      {"KATASIKI", "KATASIKI"},
      {"TAISU_CODE", "TAISU_CODE"},
      {"M_SURIXYOU", "M_SUURIXYOU"},
      {"M_GENKA", "M_GENKA"},
      {"M_SIIREGAKU", "M_SIIRE"},
      {"SIIRESAKI_NAME", "SIIRESAKI_NAME"},
      {"MEKER", "MEKER"},
      {"MAKERCODE", "MEKER_CODE"},
      {"HAISOU_TOUSIXAY KUBUN", "H_TOUSYA_KUBUN"},
      {"H_F", "H_F"},
      {"MITUMORI_F", "MITUMORI_F"},
  };
  static const ColumnMap fromHeader{
      {"DEN_NO", "DEN_NO"},
      {"HON_CODE", "HON_CODE"},
      {"KENMEI_F", "KENMEI_F"},
      {"NOUHIN_DAY", "NYUKA_YO_DAY"},
      {"HAXTUTYU_SYAINCODE", "SYAIN_CODE"},
      {"HAXTUTYU_SYAIN", "SYAIN"},
      {"HAISOU_NAME", "H_NAME"},
      {"HAISOU_ADRESS", "H_ADRESS"},
      {"HAISOU_TATEMONO", "H_TATEMONO"},
      {"HAISOU_YUBIN", "H_YUBIN"},
      {"HAISOU_F", "HAISOU_F"},
  };
  const int order = orders.add();
  orders.copy(order, v.lines[line], fromLine);
  orders.copy(order, v.header.row(), fromHeader);
  orders.set(order, "HAXTUTIYU_DAY", Clock::today());
  const qint64 supplier = v.lines[line].integer("SIIRESAKI_CODE");
  if (supplier < 1) return;
  orders.set(order, "SIIRE_CODE", supplier);
  const Rows found =
      connection->rows("select SIIRE_TANTOU from SIIRE_T where SIIRESAKICODE = :SUPPLIER", {{"SUPPLIER", supplier}});
  if (!found.isEmpty()) orders.set(order, "HAXTUTISYUSAKI_TANTOU", found[0].text("SIIRE_TANTOU"));
}

static void stampLines(Voucher &v, Stage::Code stage) {
  static const ColumnMap always{
      {"SYAIN", "SYAIN"},
      {"SYAINCODE", "SYAINCODE"},
      {"HAXTUTYU_SYAIN", "HAXTUTYU_SYAIN"},
      {"HAXTUTYU_SYAINCODE", "HAXTUTYU_SYAINCODE"},
      {"HON_CODE", "HON_CODE"},
      {"KENMEI_F", "KENMEI_F"},
      {"NYURIXYOKU_DAY", "NYURIXYOKU_DAY"},
      {"REN_SYOU_KAISI_DAY", "RENTARU_KAISIDAY"},
      {"HAISOU_NAME", "H_NAME"},
      {"HAISOU_YUBIN", "H_YUBIN"},
      {"HAISOU_ADRESS", "H_ADDRESS"},
      {"HAISOU_TATEMONO", "H_TATEMONO"},
      {"HAISOUKUBUN_F", "HAISOU_KUBUN_F"},
  };
  static const ColumnMap ordered{
      {"HIWARI_F", "HIWARI_F"},
      {"SEIKATUHOGO_F", "SEIKATUHOGO_F"},
      {"NOUHIN_DAY", "NOUHIN_DAY"},
      {"NOHIN_TIME", "NOHIN_TIME"},
      {"HAISOU_TOUSIXAY KUBUN", "HAISOU_TOUSIXAY KUBUN"},
      {"HAISOU_TOUSIXAY KUBUN", "HAISOU_TOUKUBUN"},
  };
  const Row h = v.header.row();
  for (int i = 0; i < v.lines.size(); ++i) {
    v.lines.copy(i, h, always);
    v.lines.set(i, "MITUMORI_F", qint64(stage));
    if (stage == Stage::Made) continue;
    v.lines.copy(i, h, ordered);
    v.lines.set(i, "NOUHIN_F", 1);
    v.lines.set(i, "HANTUKI_DAY", h.integer("RENTARU_KAISI_F") == 2 ? h["RENTARU_KAISIDAY"] : Value());
  }
}

void writeRental(Transaction &t, Voucher &v, Stage::Code stage) {
  if (!v.isNew && !t.run("update DEN_MAIN set MITUMORI_F = 11 where DEN_NO = :NUMBER and MITUMORI_F = 11",
                      {{"NUMBER", v.header["DEN_NO"]}}))
    throw Refused("該当する伝票は、発注済みか削除済みです。");  // by a colleague meanwhile
  v.header.claim(t);
  writeCard(t, v);
  writeTotals(v.header, v.lines);
  Record &h = v.header;
  h.set("KANRIXYOU_F", 1);
  h.set("MITUMORI_F", qint64(Stage::Made));  // the order entry makes it an ordered one
  h.set("RENTARU_UKETUKEDANKAI", qint64(stage));
  if (stage == Stage::Ordered) {
    h.set("NOUHIN_F", 1);
    h.set("KANRIXYOU_DAY", h["NOUHIN_DAY"]);
  }
  h.apply(t);
  stampLines(v, stage);
  v.lines.apply(t);

  t.run("delete from HAXTUTIXYU_T where DEN_NO = :NUMBER", {{"NUMBER", h["DEN_NO"]}});
  if (stage == Stage::Made) return;
  RowSet orders("HAXTUTIXYU_T");
  orders.clear();
  for (int i = 0; i < v.lines.size(); ++i) {
    addOrder(orders, v, i);
    if (!v.isNew) orders.set(i, "H_F", 0);  // to be confirmed afresh
  }
  orders.apply(t);
}
