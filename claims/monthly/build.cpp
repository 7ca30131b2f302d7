// The build: a confirmed month's records become claim data, sales, bills, purchases and receivables.
// In its SQL, M is a record, G the sums of its lines, T a line and H the user's card.
#include "app/right_day.h"
#include "claims/balance.h"
#include "claims/codes.h"
#include "customers/billing.h"
#include "payments/receivables/codes.h"
#include "platform/database/batch.h"
#include "platform/database/filling.h"
#include "purchasing/codes.h"
#include "runs.h"
#include "vouchers/purchase.h"

static QString orZero(const QString &value) { return "coalesce(" + value + ", 0)"; }

// No list shows what a single line hides. Each line's shares may be rounded by less than a unit.
void refuseWrongClaims(Transaction &t) {
  const Rows wrong = t.rows(R"(
      select M.HON_CODE, H.NAME, M.NEN, M.TUKI
      from SERVICE_MIKEIJOU M
        left join TEIKYOU_GOUKEI G on G.D_N = M.NO_ID
        left join HON_MASTER H on H.HON_CODE = M.HON_CODE
      where M.MUKOU_F = :VALID and M.HORIXYU_F is distinct from :HELD
        and (G.SEIKYU < 0 or G.KOKUHO_SEIKYU + G.KOUHI_SEIKYU - G.SEIKYU
                             >= 10 * (select count(*) from SERVICE_TEIKYOU T where T.D_N = M.NO_ID))
      order by M.HON_CODE, M.NO_ID)",
      {{"VALID", Validity::Valid}, {"HELD", Hold::Held}});
  if (wrong.isEmpty()) return;
  QStringList named;
  for (const Row &r : wrong.mid(0, 10))
    named << display(r["HON_CODE"]) + " " + r.text("NAME") + "　" +
                 Month(r.integer("NEN"), r.integer("TUKI")).text() + "提供分";
  throw Refused(
      "請求額がマイナスか、国保・公費の請求が売上より多い実績があります。\n"
      "「前月提供内容変更」または「臨時・再請求伝票訂正」で訂正するか、保留にしてください。\n" +
      named.join('\n'));
}

// A month's office and care manager stand on its lines. One without lines was corrected to nothing.
static QString ofLine(const QString &column) { return "coalesce(T." + column + ", H." + column + ")"; }
static const QString withSumsCardAndLine = R"(
    left join TEIKYOU_GOUKEI G on G.D_N = M.NO_ID
    left join HON_MASTER H on H.HON_CODE = M.HON_CODE
    left join SERVICE_TEIKYOU T on T.NO_ID = G.FIRST_LINE)";

// One row for a user and service month. That of a re-claim (D) is rewritten, and keeps its payments and
// SAISEI. A held record has no claim month, so that no money is expected for it.
static void writeClaims(Transaction &t, Month served) {
  const QString insurance = orZero("G.KOKUHO_SEIKYU"), funds = orZero("G.KOUHI_SEIKYU");
  const auto unlessHeld = [](const QString &value) { return "iif(M.M_NEN = 0, null, " + value + ")"; };
  const Filling ofMonth{{"SYISETU_CODE", ofLine("SYISETU_CODE")}, {"SISETU_NAME", ofLine("SISETU_NAME")},
      {"KEA_CODE", ofLine("KEA_KODE")}, {"KEA_NAME", ofLine("KEA_NAME")}};
  const Filling claim =
      alike("M",
          "HON_CODE NEN TUKI M_NEN M_TUKI HIHOKENNNO SEIKATUHOGO_F HIYOU_F SERVICE_DAY SYAIN SYAIN_CODE") +
      alike("H", "NAME ADDRESS TEL TATEMONO") + ofMonth +
      Filling{
          {"D_N", "M.NO_ID"},
          {"HOKENO", "M.HOKENNO"},
          {"HOKEN2", "coalesce(M.HOKENNO, '') || '-' || coalesce(M.HIHOKENNNO, '')"},
          {"SIHARAI_F", "M.SIHARA_F"},
          {"FIRST_DAY", "cast(M.NEN || '-' || M.TUKI || '-1' as date)"},
          {"URIAGE_DAY", "M.FIRST_DAY"},
          {"M_DAY", ":TODAY"},
          {"J_DAY", unlessHeld(":M_FIRST")},
          {"KN_NEN", unlessHeld("extract(year from :PAYDAY)")},
          {"KN_TUKI", unlessHeld("extract(month from :PAYDAY)")},
          {"SYUKIN_DAY", unlessHeld(":PAYDAY")},
          {"TANI2", orZero("G.TANI")},
          {"GOUKEI_SEIKYU", orZero("G.SEIKYU")},
          {"RIYOUSA_SEIKYU", orZero("G.RIYOU_SEIKYU")},
          {"KOKUHO_SEIKYU", insurance},
          {"KOUHI_SEIKYU", funds},
          {"RIYOUSYA_NYUKIN_F", ":OPEN"},
          {"H_TANI", "cast(null as bigint)"},
          {"H_NAIYOU", "cast(null as varchar(80))"},
      };
  t.run(rewriting("SEIKYU_DATA", "NO_ID", "D.NO_ID", claim,
            QString(R"(
                from SERVICE_MASTER M %1
                  left join SEIKYU_DATA D on D.HON_CODE = M.HON_CODE and D.NEN = M.NEN and D.TUKI = M.TUKI
                where M.MUKOU_F = :VALID and (M.M_NEN = :M_NEN and M.M_TUKI = :M_TUKI or M.M_NEN = 0))")
                .arg(withSumsCardAndLine)),
      monthsOf(served) + Parameters{{"PAYDAY", (served + 2).first().addDays(24)}, {"VALID", Validity::Valid},
                             {"OPEN", ClaimPayment::Open}});
  restateClaims(t,
      "select HON_CODE, NEN, TUKI from SEIKYU_DATA where M_NEN in (0, :M_NEN) and M_TUKI in (0, :M_TUKI)",
      monthsOf(served));
}

// Red and black lines that leave the user's share as it was stay off the invoice. What counters a correction
// by hand (counterByHand) stands on it.
static void setBillingDays(Transaction &t, Month served) {
  const Parameters p = monthsOf(served) + Parameters{{"RED", RecordKind::Red}, {"BLACK", RecordKind::Black}};
  t.run(R"(
      merge into SERVICE_TEIKYOU T using SERVICE_MIKEIJOU M on T.D_N = M.NO_ID
        when matched then update set RIYOU_SEIKYU_DAY = :L)",
      p);
  t.run(R"(
      merge into SERVICE_TEIKYOU T using (
        select M.NO_ID, sum(coalesce(G.RIYOU_SEIKYU, 0)) over (partition by M.HON_CODE, M.NEN, M.TUKI) SHARE_CHANGE
        from SERVICE_MIKEIJOU M left join TEIKYOU_GOUKEI G on G.D_N = M.NO_ID
        where M.AKA_KURO_F in (:RED, :BLACK)
      ) C on T.D_N = C.NO_ID and C.SHARE_CHANGE = 0 when matched then update set RIYOU_SEIKYU_DAY = null)",
      p);
  t.run(
      "update SERVICE_TEIKYOU set RIYOU_SEIKYU_DAY = :L"
      " where RIYOU_SEIKYU_DAY is null and TEISEI_DAY is not null",
      p);
}

// Each of these records gets its sales row, on the day and with the colour that the SQL gives.
static void book(Transaction &t, const QString &records, const QString &day, const QString &colour,
    const Parameters &given) {
  const Filling sale = alike("M", "HON_CODE NEN TUKI M_NEN M_TUKI HIHOKENNNO HOKENNO SYAIN SYAIN_CODE") +
                       Filling{
                           {"KENMEI_F", ":RENTAL"},
                           {"DEN_NO", "M.NO_ID"},
                           {"FIRSTDAY", day},
                           {"AKA_KURO_F", colour},
                           {"NAME", "H.NAME"},
                           {"SISETU_CODE", ofLine("SYISETU_CODE")},
                           {"SISETU_NAME", ofLine("SISETU_NAME")},
                           {"KEA_CODE", ofLine("KEA_KODE")},
                           {"KEA_NAME", ofLine("KEA_NAME")},
                           {"M_SEIKYU", orZero("G.SEIKYU")},
                           {"M_URIAGE", orZero("G.URIAGE")},
                           {"M_ZEIGOUKEI", orZero("G.ZEI")},
                           {"M_SIIRE", orZero("G.SIIRE")},
                           {"M_RIEKI", orZero("G.RIEKI")},
                           {"UTIZEI", orZero("G.UTI_ZEI")},
                           {"SOTOZEI", orZero("G.SOTO_ZEI")},
                           {"UTI_URIAGE", orZero("G.UTI_URIAGE")},
                           {"SOTO_URIAGE", orZero("G.SOTO_URIAGE")},
                           {"HIKAZEI_URIAGE", orZero("G.HIKAZEI_URIAGE")},
                           {"KOKUHO_SEIKYU", orZero("G.KOKUHO_SEIKYU")},
                           {"KOUHI_SEIKYU", orZero("G.KOUHI_SEIKYU")},
                           {"RIYOUSA_SEIKYU", orZero("G.RIYOU_SEIKYU")},
                       };
  t.run(inserting("RENTARU_URIAGE", sale, "from " + records + " M" + withSumsCardAndLine),
      given + Parameters{{"RENTAL", Business::Rental}});
}

static void bookSales(Transaction &t, Month served) {
  book(t, "SERVICE_MIKEIJOU", "minvalue(M.FIRST_DAY, :L)",
      "decode(M.AKA_KURO_F, :RED_RECORD, :RED, :BLACK_RECORD, :BLACK, :ORDINARY)",
      monthsOf(served) + Parameters{{"RED_RECORD", RecordKind::Red}, {"BLACK_RECORD", RecordKind::Black},
                             {"RED", Colour::Red}, {"BLACK", Colour::Black}, {"ORDINARY", Colour::Ordinary}});
}

void bookDeletion(Transaction &t, qint64 redRecord) {
  const Parameters p{{"RECORD", redRecord}, {"DELETION", Colour::Deletion}};
  book(t, "(select * from SERVICE_MASTER where NO_ID = :RECORD)", "M.FIRST_DAY", ":DELETION", p);
  t.run("update SERVICE_TEIKYOU set RIYOU_SEIKYU_DAY = FIRST_DAY where D_N = :RECORD", p);
}

static void writeBills(Transaction &t, Month served) {
  const Filling bill = billedUser + billAddress + billTerms +
                       Filling{
                           {"HON_CODE", "H.HON_CODE"},
                           {"M_NEN", ":M_NEN"},
                           {"M_TUKI", ":M_TUKI"},
                           {"FIRST_DAY", ":F"},
                           {"HON_ZANDAKA", "H.NYUKIN_ZAN"},
                           {"ZEN_ZAN", "B.V_SEIKYU_ZAN"},
                           {"SEIKYU_GOUKEI", "B.V_RIYOUSA_SEIKYU"},
                           {"NYUKIN_GOUKEI", "B.V_M_NYUKINGOUKEI"},
                           {"ZAN_GAKU", "B.V_SEIKYU_GOUKEI"},
                       };
  t.run(inserting("RIYOU_SEIKYUWORK", bill, billedUsers), monthsOf(served) + billCodes);
}

// A line's first month was bought with its delivery. What a temporary voucher adds to an older month may have
// been bought by an earlier record of that. Lines are many and their costs few, so each cost is taxed once.
static void writePurchases(Transaction &t, Month served) {
  const QString cost = orZero("T.M_SIIREGAKU"), taxClass = orZero("T.ZEI_F"), rate = orZero("T.ZEIRITU");
  const QString withoutCorrections = "T.FIRST_DAY between :F and :L and T.AKA_KURO_F = :ORDINARY";
  const Parameters p =
      monthsOf(served) + Parameters{{"RENTAL", Business::Rental}, {"CONTINUED", PurchaseCause::Continued},
                             {"INSPECTED", PurchaseCheck::Done}, {"VOUCHER", PurchaseSource::Voucher},
                             {"ORDINARY", Colour::Ordinary}};
  t.run("delete from TMP_SIIRE_ZEI");
  Batch taxes;
  for (const Row &r : t.rows(QString(R"(
      select distinct %1 COST, %2 CLASS, %3 RATE from TEIKYOU_YUKOU T where %4)")
                                 .arg(cost, taxClass, rate, withoutCorrections),
           p))
    taxes.add("insert into TMP_SIIRE_ZEI values (:COST, :CLASS, :RATE, :TAX)",
        {{"COST", r["COST"]}, {"CLASS", r["CLASS"]}, {"RATE", r["RATE"]},
            {"TAX", purchaseTax(r.integer("COST"), r.integer("CLASS"), r.decimal("RATE"))}});
  taxes.run(t);

  Filling purchase =
      alike("T",
          "NEN TUKI HON_CODE NAME SYAIN SIIRESAKI_CODE SIIRESAKI_NAME HINMEI KATASIKI TAISU_CODE "
          "M_GENKA ZEI_F ZEIKUBUN ZEIRITU") +
      Filling{
          {"DEN_NO", "T.D_N"},
          {"SUB_NO", "T.NO_ID"},
          {"KENMEI_F", ":RENTAL"},
          {"K_F", ":CONTINUED"},
          {"KAKUNIN_F", ":INSPECTED"},
          {"TAN_H_F", ":VOUCHER"},
          {"FIRST_DAY", ":F"},
          {"NYURIXYOKU_DAY", ":TODAY"},
          {"KIKAN_F", "T.RENTARU_KIKAN_F"},
          {"HIHOKENNO", "T.HIHOKENNNO"},
          {"SYAIN_CODE", "T.SYAINCODE"},
          {"SYOUHIN_CODE", "T.SYOHIN_CODE"},
          {"M_SUURIXYOU", "T.M_SURIXYOU"},
          {"M_SIIREGAKU", cost},
          {"M_SYOKI_SIIRE", cost},
          {"M_ZEINUKI_SIIRE", cost},
          {"M_ZEIGAKU", "Z.M_ZEIGAKU"},
          {"M_ZEIKOMI_SIIREGAKU", cost + " + Z.M_ZEIGAKU"},
      };
  const QHash<QString, QString> expected(purchase.begin(), purchase.end());
  for (const auto &[from, to] : expectedToReceived) purchase.append({to, expected[from]});
  t.run(inserting("KAIGAKE_URIAGE_MASTER", purchase,
            QString(R"(
              from TEIKYOU_YUKOU T
                left join TMP_SIIRE_ZEI Z on Z.M_SIIREGAKU = %1 and Z.ZEI_F = %2 and Z.ZEIRITU = %3
              where %4
                and not exists (select 1 from RENTARU_TYU R where R.NO_ID = T.SUBNO_ID and R.HAJIME >= :F)
                and (T.SUBNO_ID > 0 or not exists (
                  select 1 from SERVICE_MASTER B join KAIGAKE_URIAGE_MASTER P on P.DEN_NO = B.NO_ID
                  where B.HON_CODE = T.HON_CODE and B.NEN + 0 = T.NEN and B.TUKI = T.TUKI
                    and P.KENMEI_F = :RENTAL and P.K_F = :CONTINUED and P.SYOUHIN_CODE = T.SYOHIN_CODE)))")
                .arg(cost, taxClass, rate, withoutCorrections)),
      p);
}

void storeReceivables(Transaction &t, Month month) {
  const Parameters p =
      monthsOf(month) + Parameters{{"BEFORE", (month - 1).first()}, {"AMENDED", Amended::Yes}};
  const Filling balance =
      Filling{{"FIRST_DAY", ":F"}, {"SYUSEI_ZAN", "0"}} + alike("B", R"(HON_CODE HIHOKENNO NAME
      ZEN_ZAN ZEN_YOU_ZAN ZEN_RIYOU_ZAN ZEN_KOKU_ZAN ZEN_KOU_ZAN
      URIAGE_GOUKEI YOU_URIAGE RIYOU_URIAGE KOKU_URIAGE KOU_URIAGE
      NYUKIN NEBIKI SOUSAI NYUKIN_GOUKEI YOU_NYUKIN RIYOU_NYUKIN KOKU_NYUKIN KOU_NYUKIN CRE_URIKAKE
      ZAN YOU_ZAN RIYOU_ZAN KOKUHO_ZAN KOUHI_ZAN)");
  t.run("execute procedure URIKAKENYUKIN(:F, :L, :BEFORE)", p);
  t.run(R"(delete from URIKAKE_MASTER U where FIRST_DAY = :F and SYUSEI_F is distinct from :AMENDED
           and not exists (select 1 from URIKAKE_TUKI B where B.HON_CODE = U.HON_CODE))",
      p);
  t.run(rewriting("URIKAKE_MASTER", "NO_ID", "U.NO_ID", balance, R"(from URIKAKE_TUKI B
          left join URIKAKE_MASTER U on U.HON_CODE = B.HON_CODE and U.FIRST_DAY = :F
          where U.SYUSEI_F is distinct from :AMENDED)"),
      p);
  t.run("delete from URIKAKE_DATE where FIRSTDAY = :F", p);
  t.run(R"(insert into URIKAKE_DATE (HON_CODE, FIRSTDAY, ZAN, NYURIXYOKU_DAY)
           select HON_CODE, FIRST_DAY, ZAN, :TODAY from URIKAKE_MASTER where FIRST_DAY = :F and ZAN <> 0)",
      p);
}

static void closeMonth(Transaction &t, Month served) {
  const Month next = served + 2;
  t.run(R"(update SERVICEDAY set SIME_F = :DONE, SIMEDAY = :L, M_DAY = :M_LAST, SEIKYU_M_NEN = :NEXT_NEN,
             SEIKYU_M_TUKI = :NEXT_TUKI, CSV_F = :DONE, RIYOU_SEIKYU_IN_F = :PENDING)",
      monthsOf(served) + Parameters{{"NEXT_NEN", next.year}, {"NEXT_TUKI", next.month},
                             {"DONE", CycleStep::Done}, {"PENDING", CycleStep::Pending}});
  reopenSteps(t);
}

void buildMonth(Transaction &t, Month served, const Watcher &progress) {
  requireBuildable(Cycle::locked(t), served);
  confirmToday(t);
  refuseWrongClaims(t);
  // The billing days come before the sales, because these make a record booked.
  const QList<void (*)(Transaction &, Month)> steps{
      writeClaims, setBillingDays, bookSales, writeBills, writePurchases, storeReceivables, closeMonth};
  for (int i = 0; i < steps.size(); ++i) {
    progress(i, int(steps.size()));
    steps[i](t, served);
  }
  progress(int(steps.size()), int(steps.size()));
}
