// Whose a user is, and what his masters are called.
#include "customers/handover.h"

#include <gtest/gtest.h>

#include "customers/doors.h"
#include "customers/user.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"
#include "vouchers/codes.h"

static void saveWith(qint64 user, const Parameters &changes) {
  Record card("HON_MASTER");
  card.load("select * from HON_MASTER where HON_CODE = :USER", {{"USER", user}});
  put(card, 0, changes);
  committed([&](Transaction &t) { saveCard(t, card); });
}

TEST(Handover, takesWhatIsStillToBeDoneAndLeavesWhatWasDone) {
  run("insert into DEN_MAIN (DEN_NO, HON_CODE, KENMEI_F, SYAINCODE) values (990001, 1001, 1, 2)");
  run("insert into DEN_SUB (NO_ID, DEN_NO, HON_CODE, KENMEI_F, KANRIXYOU_F, SYAINCODE)"
      " select 1, 990001, 1001, 1, 2, 2 from rdb$database union all select 2, 990001, 1001, 1, 1, 2 from "
      "rdb$database");
  const Rows lines = connection->rows("select NO_ID from DEN_SUB where DEN_NO = 990001 order by KANRIXYOU_F");
  const QString open = display(lines[0]["NO_ID"]), delivered = display(lines[1]["NO_ID"]);
  const struct {
    const char *what;
    QString table, columns, values;
    bool follows;
  } cases[]{
      {"a delivery to come", "HAISOU_YOTEI", "SUB_NO, C_F", open + ", 1", true},
      {"a delivery made", "HAISOU_YOTEI", "SUB_NO, C_F", delivered + ", 1", false},
      {"a pickup to come", "HAISOU_YOTEI", "SUB_NO, C_F", delivered + ", 2", true},
      {"a pickup made", "HAISOU_YOTEI", "SUB_NO, C_F", delivered + ", 3", false},
      {"goods to fetch", "HIKIAGE_DATA", "HON_CODE, HIKI_F", "1001, 1", true},
      {"goods fetched", "HIKIAGE_DATA", "HON_CODE, HIKI_F", "1001, 2", false},
      {"a planned inspection", "RENTARU_TENKEN", "HON_CODE, KANRIXYOU_F, MUKOU_F", "1001, 0, 0", true},
      {"an inspection made", "RENTARU_TENKEN", "HON_CODE, KANRIXYOU_F, MUKOU_F", "1001, 2, 0", false},
      {"what a supplier will bill", "KAIGAKE_URIAGE_MASTER", "HON_CODE, KENMEI_F, KAKUNIN_F", "1001, 1, 1",
          true},
      {"what he has billed", "KAIGAKE_URIAGE_MASTER", "HON_CODE, KENMEI_F, KAKUNIN_F", "1001, 1, 2", false},
      {"its visit", "NIXTUPOU_YOTEI", "CODE, TAISXYOU_CODE, KENMEI_F, J_F, TENKEN_F", "1001, 1, 1, 2, 2",
          true},
      {"a collection", "NIXTUPOU_YOTEI", "CODE, TAISXYOU_CODE, KENMEI_F, J_F, RENDAN_F", "1001, 1, 1, 2, 3",
          true},
      {"a visit typed by hand", "NIXTUPOU_YOTEI", "CODE, TAISXYOU_CODE, KENMEI_F, J_F", "1001, 1, 1, 2",
          false},
      {"a visit of his plan", "NIXTUPOU_YOTEI", "CODE, TAISXYOU_CODE, KENMEI_F, J_F, TENKEN_F",
          "1001, 1, 1, 1, 2", false},
      {"a visit for his office", "NIXTUPOU_YOTEI", "CODE, TAISXYOU_CODE, KENMEI_F, J_F, RENDAN_F",
          "1001, 2, 1, 2, 1", false},
  };
  saveWith(1001, {{"SYAINCODE", 2}});
  for (const auto &c : cases) {
    run("delete from " + c.table);
    run("insert into " + c.table + " (" + c.columns + ", SYAIN_CODE, SYAIN) values (" + c.values +
        ", 2, 'X')");
    saveWith(1001, {{"SYAINCODE", 3}});
    EXPECT_EQ(told("select SYAIN_CODE, SYAIN from " + c.table), c.follows ? "3 百瀬 大輔" : "2 X") << c.what;
    saveWith(1001, {{"SYAINCODE", 2}});
  }
  EXPECT_EQ(
      told("select distinct S.SYAINCODE, M.SYAINCODE from DEN_SUB S join DEN_MAIN M on M.DEN_NO = S.DEN_NO"
           " where S.DEN_NO = 990001"),
      "2 2");
}

TEST(Handover, bringsGoodsAndBillsToWhereTheUserHasMoved) {
  const qint64 user = 1045;
  const auto places = [] {
    return told(
        "select distinct M.HAISOU_ADRESS, S.H_ADDRESS, O.H_ADRESS, H.SADDRESS from DEN_MIKANRYOU V"
        " join DEN_MAIN M on M.DEN_NO = V.DEN_NO join DEN_SUB S on S.DEN_NO = V.DEN_NO"
        " join HAXTUTIXYU_T O on O.SUB_NO = S.NO_ID join HON_MASTER H on H.HON_CODE = V.HON_CODE"
        " where V.HON_CODE = 1045");
  };
  run("insert into DEN_MAIN (DEN_NO, HON_CODE, KENMEI_F, KANRIXYOU_F, NYUKIN_F, SNAME, SADDRESS)"
      " select 990001, HON_CODE, 2, 2, :PAID, SNAME, SADDRESS from HON_MASTER where HON_CODE = 1045",
      {{"PAID", Settlement::Paid}});
  const auto invoice = [] { return told("select SADDRESS from DEN_MAIN where DEN_NO = 990001"); };
  saveWith(user, {{"ADDRESS", "松本市新町1"}});
  EXPECT_EQ(places(), "松本市新町1 松本市新町1 松本市新町1 松本市新町1");
  EXPECT_EQ(invoice(), "松本市新町1") << "its payment may be taken back";
  saveWith(user, {{"SNAME", "長男"}, {"SADDRESS", "塩尻市2"}});
  EXPECT_EQ(invoice(), "松本市新町1") << "another payer has bought nothing";
  run("update DEN_MAIN set HAISOU_ADRESS = '店' where HON_CODE = 1045");
  saveWith(user, {{"ADDRESS", "松本市新町3"}});
  EXPECT_EQ(places(), "店 松本市新町3 松本市新町3 塩尻市2") << "what was typed for somebody else stays";
}

TEST(Handover, namesTheSuppliersWhoWouldDriveToTheFormerHomeOrCallTheFormerNumber) {
  run("update HAXTUTIXYU_T set H_F = 1, NYUKA_YO_DAY = '2026-06-18', SIIRESAKI_NAME = 'ヤマセミ'"
      " where DEN_NO in (select DEN_NO from DEN_MIKANRYOU where HON_CODE = 1045)");
  run("update DEN_MAIN set MITUMORI_F = 12 where HON_CODE = 1045 and KANRIXYOU_F = 1");
  dmdata.dmHON_CODE = 1045;
  operate({type("住所", "松本市新町1"), press("終了"), reads("新しい住所を連絡してください。\nヤマセミ"),
      press("OK")});
  EXPECT_TRUE(show<Thenkoufrm>(nullptr));
  operate({type("電話", "0263-9"), press("終了"), reads("新しい電話番号を連絡してください。\nヤマセミ"),
      press("OK")});
  EXPECT_TRUE(show<Thenkoufrm>(nullptr));
  operate({type("携帯", "090-9"), press("終了")});
  EXPECT_TRUE(show<Thenkoufrm>(nullptr));
  EXPECT_TRUE(allDone());
}

TEST(Handover, callsWhoPaysHimselfOnHisNewTelephone) {
  const auto payers = [] { return told("select STEL, S_KEITI from HON_MASTER where HON_CODE = 1045"); };
  saveWith(1045, {{"TEL", "0263-1"}, {"KEITAITEL", "090-1"}, {"STEL", "0263-1"}, {"S_KEITI", "090-9"}});
  saveWith(1045, {{"TEL", "0263-2"}, {"KEITAITEL", "090-2"}});
  EXPECT_EQ(payers(), "0263-2 090-9") << "a number of his daughter's stays";
  saveWith(1045, {{"SNAME", "長男"}, {"SADDRESS", "塩尻市2"}});
  saveWith(1045, {{"TEL", "0263-3"}});
  EXPECT_EQ(payers(), "0263-2 090-9");
}

// The copies that are open follow, and what is booked keeps the name that it was made with.
TEST(Names, areFoundUnderTheirNewOnesWhereverNothingIsBooked) {
  run("update SERVICEDAY set SIMEDAY = '2026-05-31'");
  run("delete from SERVICE_TEIKYOU");
  run("delete from SERVICE_MASTER");
  for (const char *day : {"2026-05-01", "2026-06-01"})
    run(QString(
        "insert into SERVICE_MASTER (HON_CODE, SYAIN_CODE, SYAIN, FIRST_DAY) values (1001, 2, 'X', '%1')")
            .arg(day));
  run("insert into SERVICE_TEIKYOU (D_N, NAME, SYISETU_CODE, SISETU_NAME, KEA_KODE, KEA_NAME, SYAINCODE, "
      "SYAIN,"
      " SIIRESAKI_CODE, SIIRESAKI_NAME, MAKERCODE, MEKER, SERVISE_CODE, SERVICE_NAME)"
      " select NO_ID, 'X', 101, 'X', 201, 'X', 2, 'X', 301, 'X', MAKER_CODE, 'X', SERVICE_CODE, 'X'"
      " from SERVICE_MASTER, (select first 1 MAKER_CODE from MAKER_T order by 1),"
      " (select first 1 SERVICE_CODE from SERVICE_T order by 1)");
  const QString records = " from SERVICE_TEIKYOU order by D_N";
  const struct {
    QString rename;
    QStringList copies;
    QString booked;
  } cases[]{
      {"update SISETU_T set SYSSETU_NME = '新' where SYSETU_CODE = 101",
          {"SISETU_NAME from HON_MASTER where SYISETU_CODE = 101",
              "SYSETUNAME from KEAMANETABLE where SYSETU_CODE = 101",
              "SYSSETU_NME from DEN_MAIN where SYSETU_CODE = 101 and KENMEI_F = 1"},
          "SISETU_NAME"},
      {"update KEAMANETABLE set KEAMANENAME = '新' where KEAMANECODE = 201",
          {"KEA_NAME from HON_MASTER where KEA_KODE = 201",
              "KEAMANENAME from DEN_MAIN where KEAMANECODE = 201 and KENMEI_F = 1"},
          "KEA_NAME"},
      {"update SYAIN set SYAIN = '新' where SYAINCODE = 2",
          {"SYAIN from HON_MASTER where SYAINCODE = 2", "SYAIN from SISETU_T where SYAINCODE = 2",
              "SYAIN from KEAMANETABLE where SYAINCODE = 2",
              "SYAIN from DEN_SUB where SYAINCODE = 2 and KENMEI_F = 1",
              "SYAIN from HAISOU_YOTEI where SYAIN_CODE = 2 and C_F < 3",
              "SYAIN from NIXTUPOU_YOTEI where SYAIN_CODE = 2"},
          "SYAIN"},
      {"update SIIRE_T set SIIRESAKI_NAME = '新' where SIIRESAKICODE = 301",
          {"SIIRE from SYOHIN_T where SIIRESAKICODE = 301",
              "SIIRESAKI_NAME from DEN_SUB where SIIRESAKI_CODE = 301 and KENMEI_F = 1",
              "SIIRESAKI_NAME from SIIRE_KENSYU_MATI where SIIRESAKI_CODE = 301"},
          "SIIRESAKI_NAME"},
      {"update HON_MASTER set NAME = '新' where HON_CODE = 1001",
          {"NAME from NIXTUPOU_YOTEI where CODE = 1001 and TAISXYOU_CODE = 1",
              "NAME from DEN_MAIN where HON_CODE = 1001 and KENMEI_F = 1",
              "SNAME from HON_MASTER where HON_CODE = 1001",
              "HAISOU_NAME from DEN_MAIN where HON_CODE = 1001 and KENMEI_F = 1",
              "H_NAME from DEN_SUB where HON_CODE = 1001 and KENMEI_F = 1"},
          "NAME"},
      {"update KOUMOKU_T set KOUMOKU = '新' where KOUMOKU_CODE = (select max(KOUMOKU_CODE) from SYOHIN_T)",
          {"KOUMOKU from SYOHIN_T where KOUMOKU_CODE = (select max(KOUMOKU_CODE) from SYOHIN_T)"}, ""},
      {"update MAKER_T set MAKER_CODE = '999', MAKER_NAME = '新' where MAKER_CODE = (select min(MAKER_CODE) "
       "from "
       "MAKER_T)",
          {"MEKER from SYOHIN_T where MEKERCODE = '999'",
              "MEKER from DEN_SUB where MAKERCODE = '999' and KENMEI_F = 1"},
          "MEKER"},
      {"update SERVICE_T set SERVICE_CODE = '999', SERVICE_NAME = '新'"
       " where SERVICE_CODE = (select min(SERVICE_CODE) from SERVICE_T)",
          {"SERVICE_NAME from SYOHIN_T where SERVICE_CODE = '999'",
              "SERVICE_NAME from DEN_SUB where SERVISE_CODE = '999' and KENMEI_F = 1"},
          "SERVICE_NAME"},
      {"update HOKEN_T set HOKENNO = '209999' where HOKENNO = (select min(HOKENNO) from HOKEN_T)",
          {"iif(exists (select 1 from HON_MASTER where HOKENNO not in (select HOKENNO from HOKEN_T)), 'X', "
           "'新')"
           " from HON_MASTER"},
          ""},
  };
  for (const auto &c : cases) {
    run(c.rename);
    for (const QString &copy : c.copies)
      EXPECT_EQ(told("select distinct " + copy), "新") << copy.toStdString();
    EXPECT_EQ(c.booked.isEmpty() ? "X 新" : told("select " + c.booked + records), "X 新");
  }
  EXPECT_EQ(connection->integer(
                "select count(*) from HON_GETUMATU where HOKENNO not in (select HOKENNO from HOKEN_T)"),
      0);

  // Whoever has left is called so on her card alone.
  run("update KEAMANETABLE set KEAMANENAME = '退社', TAISYA_F = 2 where KEAMANECODE = 201");
  EXPECT_EQ(told("select KEA_NAME" + records), "X 新");

  // A card that was open meanwhile brings nothing old back.
  run("update HON_MASTER set SISETU_NAME = '古', KEA_NAME = '古', SYAIN = '古' where HON_CODE = 1001");
  EXPECT_EQ(told("select count(*) from HON_MASTER where '古' in (SISETU_NAME, KEA_NAME, SYAIN)"), "0");
}

TEST(Names, aCareManagerWhoMovesTakesAlsoAUserWhoIsBeingRegistered) {
  Record user("HON_MASTER");
  user.start();
  put(user, 0, {{"HON_CODE", 990001}, {"NAME", "試験"}, {"SYISETU_CODE", 101}, {"KEA_KODE", 201}});
  Record manager("KEAMANETABLE");
  manager.load("select * from KEAMANETABLE where KEAMANECODE = 201");
  manager.set("SYSETU_CODE", 107);
  committed([&](Transaction &t) { saveCareManager(t, manager); });
  committed([&](Transaction &t) { user.apply(t); });
  Record voucher("DEN_MAIN");  // of somebody who has no card yet
  voucher.start();
  put(voucher, 0, {{"SYSETU_CODE", 101}, {"KEAMANECODE", 201}});
  followOffice(voucher);
  EXPECT_EQ(voucher.integer("SYSETU_CODE"), 107);
  EXPECT_EQ(voucher.integer("KEAMANECODE"), 201);
  EXPECT_EQ(told("select distinct SYISETU_CODE from HON_MASTER where KEA_KODE = 201"), "107");
}
