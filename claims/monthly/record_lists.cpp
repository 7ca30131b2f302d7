// Lists of a month's records by user: the running month, the two runs, and those that lead to a correction.
#include "app/carried.h"
#include "app/codes.h"
#include "app/dm_data.h"
#include "app/user_searches.h"
#include "claims/codes.h"
#include "claims/reclaims/doors.h"
#include "customers/billing.h"
#include "customers/codes.h"
#include "customers/month_end.h"
#include "customers/service.h"
#include "customers/terms.h"
#include "doors.h"
#include "misfits.h"
#include "platform/forms/progress_window.h"
#include "records.h"
#include "rental/delivery/doors.h"
#include "rental/lines/changing.h"
#include "rental/lines/doors.h"
#include "runs.h"
#include "vouchers/charge.h"
#include "vouchers/codes.h"
#include "vouchers/terms.h"

QList<Field> recordColumns() {
  return {{"コード", "HON_CODE", 7}, {"被保険者番号", "HIHOKENNNO", 13}, {"氏名", "NAME", 16},
      {"単位", "TANI", 8, Look::Total}, {"売上", "URIAGE", 10, Look::Total},
      {"国保請求", "KOKUHO_SEIKYU", 10, Look::Total}, {"公費請求", "KOUHI_SEIKYU", 9, Look::Total},
      {"利用者請求", "RIYOU_SEIKYU", 11, Look::Total}, {"担当", "SYAIN", 12}};
}

QList<Search> userSearches() {
  return {searchByCode(), {"被保険者番号", "HIHOKENNNO", "被保険者番号が、入力されていません"}};
}

static void hand(const Row &record) {
  dmdata.dmDEN_NO = record.integer("NO_ID");
  dmdata.dmHON_CODE = record.integer("HON_CODE");
  dmdata.dmNEN = record.integer("NEN");
  dmdata.dmTUKI = record.integer("TUKI");
}

// What his card says today, for misfitsOf
static const QString cardToday =
    "H.NINTEI_F IMA_NINTEI_F, H.KAIGONINTEI_DAY1 IMA_KAIGONINTEI_DAY1, H.HOKENNO IMA_HOKENNO,"
    " H.HIHOKENNNO IMA_HIHOKENNNO";

List recordList(const QString &title, const QString &where, const Parameters &with) {
  static const QString monthBefore =
      "from SERVICE_MASTER B where B.HON_CODE = M.HON_CODE and B.MUKOU_F = :VALID"
      " and B.NEN * 12 + B.TUKI = M.NEN * 12 + M.TUKI - 1";
  const Parameters given =
      with + Parameters{{"VALID", Validity::Valid}, {"HELD", Hold::Held},
                 {"HOLD_CLAIMED", HoldClaim::Claimed}, {"WITH_MONTH", RecordKind::HoldClaimed},
                 {"TEMPORARY", Correction::Temporary}, {"RECLAIM", Correction::Reclaim},
                 {"REDUCTION", Correction::Reduction}, {"OF_HOLD", Correction::HoldClaimed}};
  const QString records = QString(R"(
        select M.NO_ID, M.HON_CODE, M.HIHOKENNNO, H.NAME, M.SYAIN, M.NEN, M.TUKI,
          M.NEN || '年' || M.TUKI || '月' TEIKYOU, M.SAI_GEN_F, G.TANI, G.URIAGE, G.KOKUHO_SEIKYU,
          G.KOUHI_SEIKYU, G.RIYOU_SEIKYU,
          trim(case
            when M.HORIXYU_F = :HELD then '保留'
            when M.SEIKIXYU_HORIXYU_F = :HOLD_CLAIMED or M.AKA_KURO_F = :WITH_MONTH then '保請求'
            else decode(M.SAI_GEN_F,
              :TEMPORARY, '臨時', :RECLAIM, '再請求', :REDUCTION, coalesce(trim(D.SAISEI), '減額'),
              :OF_HOLD, '保請求', '')
          end) KUBUN,
          M.HIYOU_F, M.NINTEI_F, M.NIN_SINSEI_F, M.KAIGONINTEI_DAY1, M.KAIGONINTEI_DAY2, M.HOKENNO, M.GENDOTANI,
          M.YOBOU_F, %2, (select max(B.HOKENNO) %3) ZEN_HOKENNO, (select max(B.HIHOKENNNO) %3) ZEN_HIHOKENNNO,
          cast(null as varchar(1)) FUBI
        from SERVICE_MASTER M
          left join TEIKYOU_GOUKEI G on G.D_N = M.NO_ID
          left join HON_MASTER H on H.HON_CODE = M.HON_CODE
          left join SEIKYU_DATA D on D.D_N = M.NO_ID
        where M.MUKOU_F = :VALID and (%1)
        order by M.HON_CODE, M.NO_ID)")
                              .arg(where, cardToday, monthBefore);
  return {
      .title = title,
      .made =
          [=] {
            const Misfits ofLines = misfitsOfRecords(where, given);
            Rows rows = connection->rows(records, given);
            for (Row &r : rows) {
              const Month served(int(r.integer("NEN")), int(r.integer("TUKI")));
              const QString all = misfitsOf(r, served, r.integer("GENDOTANI"), ofLines[r.integer("NO_ID")]);
              if (!all.isEmpty()) r.set("FUBI", all);
            }
            return rows;
          },
      .columns = QList<Field>{{"区分", "KUBUN", 7}, {"不備", "FUBI", 20}, {"提供月", "TEIKYOU", 11}} +
                 recordColumns(),
      .tone = [](const Row &r) { return r.text("FUBI").isEmpty() ? Tone::Plain : Tone::Alarm; },
      .open =
          [](Listing &l, const Row &r) {
            hand(r);
            l.show<Tserviceyofrm>(&l);
          },
      .searches = userSearches(),
      .printed = true,
  };
}

// With what the month charges for them (J). Without an office they are read at once, and not user by user.
static QHash<qint64, QList<Row>> linesByUser(Transaction &t, const Parameters &given) {
  static const QStringList charged{
      "RENTARU_KIKAN_F", "TANI2", "M_KINGAKU", "M_SEIKYU", "KOKUHO_SEIKYU", "KOUHI_SEIKYU", "RIYOUSA_SEIKYU"};
  QStringList columns = misfitColumns() + QStringList{"SERVISE_CODE", "SERVICE_NAME", "SYURUI"};
  for (QString &column : columns) column.prepend(charged.contains(column) ? "J." : "S.");
  QHash<qint64, QList<Row>> lines;
  for (const Row &line : t.rows(QString(R"(
      select J.HON_CODE, J.HAJIME, %1
      from (
          select HON_CODE from HON_MASTER where SYISETU_CODE = :OFFICE
          union all
          select null from RDB$DATABASE where :OFFICE = 0) U
        cross join RENTARU_JISSEKI(:F, :L, null, U.HON_CODE) J
        left join DEN_SUB S on S.NO_ID = J.SUBNO_ID)")
                                    .arg(columns.join(", ")),
           given))
    lines[line.integer("HON_CODE")] << line;
  return lines;
}

static const QString cardChanged = "カード変更";  // nothing is wrong with the month, so it is not counted

// As the confirmation takes them: by what the card said at the month's end, with its share and service
static void takeCardOfMonth(Row &user, QList<Row> &lines, const CardOfMonth &card) {
  for (const char *column : {"HIHOKENNNO", "SYAIN", "HIYOU_F", "SEIKATUHOGO_F", "HOKEN_RITU", "HOKENNO",
           "NINTEI_F", "NIN_SINSEI_F", "KAIGONINTEI_DAY1", "KAIGONINTEI_DAY2", "GENDO_TANI", "YOBOU_F"})
    user.set(column, card.then[column]);
  // Whoever meant this month too corrects its record.
  if (const QString parts = card.changed(); !parts.isEmpty())
    user.set("FUBI", cardChanged + "（" + parts + "）");
  const std::optional<qint64> share = card.formerShare();
  if (!share && !card.otherService) return;
  RowSet rented;
  rented.take({lines, lines[0].columns});
  for (int i = 0; share && i < rented.size(); ++i) MEISAI_KEISAN(rented, i, *share);
  followService(rented, card.then.integer("YOBOU_F"));
  lines = rented.all();
}

static void sumUp(Row &user, Month month, const QList<Row> &lines) {
  QStringList misfits;
  for (const Row &line : lines) {
    misfits << misfitsOfLine(line, user, month);
    for (const auto &[sum, amount] :
        {std::pair{"TANI", "TANI2"}, {"URIAGE", "M_KINGAKU"}, {"KOKUHO_SEIKYU", "KOKUHO_SEIKYU"},
            {"KOUHI_SEIKYU", "KOUHI_SEIKYU"}, {"RIYOU_SEIKYU", "RIYOUSA_SEIKYU"}})
      user.set(sum, user.integer(sum) + line.integer(amount));
  }
  const QString all = misfitsOf(user, month, planUnits(user, month), misfits) + " " + user.text("FUBI");
  if (!all.trimmed().isEmpty()) user.set("FUBI", all.trimmed());
  if (!user.has("KAISI"))
    user.set("KAISI", std::ranges::min(lines, {}, [](const Row &l) { return l.day("HAJIME"); })["HAJIME"]);
}

static Rows usersOf(Month month, qint64 SYSETU_CODE) {
  Transaction t;
  const Parameters given = monthsOf(month) + Parameters{{"OFFICE", SYSETU_CODE}};
  auto lines = linesByUser(t, given);
  const QHash<qint64, CardOfMonth> cards = changedCards(t, month);
  QHash<qint64, Row> recordsBefore;
  for (const Row &r : t.rows("select HON_CODE, HOKENNO, HIHOKENNNO from SERVICE_MASTER"
                             " where MUKOU_F = :VALID and NEN = :NEN and TUKI = :TUKI",
           monthsOf(month - 1) + Parameters{{"VALID", Validity::Valid}}))
    recordsBefore[r.integer("HON_CODE")] = r;
  Rows users = t.rows(QString(R"(
      select HON_CODE, HIHOKENNNO, NAME, SYAIN, SISETU_NAME, HIYOU_F, SEIKATUHOGO_F, HOKEN_RITU, HOKENNO,
        NINTEI_F, NIN_SINSEI_F, KAIGONINTEI_DAY1, KAIGONINTEI_DAY2, GENDO_TANI, YOBOU_F, %1,
        cast(null as varchar(1)) ZEN_HOKENNO, cast(null as varchar(1)) ZEN_HIHOKENNNO,
        cast(null as varchar(1)) FUBI, 0 TANI, 0 URIAGE, 0 KOKUHO_SEIKYU, 0 KOUHI_SEIKYU, 0 RIYOU_SEIKYU,
        RENTARU_KAISI_DAY KAISI, iif(RENTARU_END_DAY >= :F, RENTARU_END_DAY, null) OWARI,
        iif(RENTARU_KIYUSI_DAY >= :F, RENTARU_KIYUSI_DAY, null) KYUSI,
        iif(RENTARU_SAIKAI_DAY >= :F, RENTARU_SAIKAI_DAY, null) SAIKAI
      from HON_MASTER H where :OFFICE = 0 or SYISETU_CODE = :OFFICE)")
                          .arg(cardToday),
      given);
  users.removeIf([&](const Row &user) { return !lines.contains(user.integer("HON_CODE")); });
  for (Row &user : users) {
    const qint64 code = user.integer("HON_CODE");
    if (const auto before = recordsBefore.constFind(code); before != recordsBefore.constEnd())
      for (const char *column : {"HOKENNO", "HIHOKENNNO"})
        user.set(QString("ZEN_") + column, (*before)[column]);
    if (cards.contains(code)) takeCardOfMonth(user, lines[code], cards[code]);
    sumUp(user, month, lines[code]);
  }
  return users;
}

List runningMonth(const QString &title, Month month, qint64 SYSETU_CODE) {
  return {
      .title = title,
      .period = month.text() + "提供分",
      .sortedBy = {"HON_CODE"},
      .made = [=] { return usersOf(month, SYSETU_CODE); },
      .columns = QList<Field>{{"不備", "FUBI", 20}} + recordColumns() +
                 QList<Field>{{"開始", "KAISI", 11}, {"終了", "OWARI", 11}, {"休止", "KYUSI", 11},
                     {"再開", "SAIKAI", 11}},
      .tone = [](const Row &r) { return r.text("FUBI").isEmpty() ? Tone::Plain : Tone::Alarm; },
      .open = changeRentalsOfRow,
      .searches = userSearches(),
      .printed = true,
  };
}

SCREEN(Tservice_mainFRM) { return list(owner, runningMonth("当月レンタル中一覧", Month::current())); }

SCREEN(Tservice_MASTER_JIGIXYOU) {
  return list(owner, runningMonth("事業者別レンタル中一覧", Month::current(), dmdata.dmSYSETU_CODE));
}

bool confirmForGood(Screen &s, const QString &of, const QString &step, const QString &more) {
  return s.confirm(step, of + "の" + step + "を行います。\nこの処理は、取り消すことができません。" + more);
}

// It asks whether the list that he sees is final. The run itself reads every user anew.
bool offerStep(QWidget *owner, List checked, const FinalStep &step) {
  checked.printed = false;  // its button stands beside the step's
  Listing s(owner, checked);
  const auto take = [&] {
    step.require();
    if (confirmForGood(s, step.of, step.caption, step.doubts ? step.doubts(s.rows) : ""))
      s.save([&](Transaction &t) { step.take(t, ProgressWindow(&s).progress); });
  };
  s.arrange(s.column({s.body(), s.row({nullptr, saving(s.button(step.caption, take)),
                                    s.button("印刷", [&] { s.print(); }), s.closeButton()})}));
  s.fit();
  s.grid->setFocus();
  return s.exec() == QDialog::Accepted;
}

static QString misfitsNamed(const RowSet &users) {
  QSet<qint64> faulty;
  QStringList words;
  for (const Row &r : users.all())
    for (const QString &word : r.text("FUBI").split(' ', Qt::SkipEmptyParts))
      if (!word.startsWith(cardChanged)) {
        faulty << r.integer("HON_CODE");
        words << word;
      }
  words.removeDuplicates();
  return faulty.isEmpty() ? ""
                          : QString("\n\n不備のある利用者が、%1名います（%2）。")
                                .arg(QString::number(faulty.size()), words.join("、"));
}

// Only the confirmation makes such records: a correction asks for the number.
static QString withoutNumber(const RowSet &records) {
  QStringList named;
  for (const Row &r : records.all())
    if (r.text("FUBI").contains(noNumber)) named << display(r["HON_CODE"]) + " " + r.text("NAME");
  if (named.isEmpty()) return {};
  return "\n\n被保険者番号のない請求は、国保連から返戻されます（" + named.mid(0, 10).join("、") +
         "）。\n番号がわかるまで、「前月提供内容変更」で保留にしてください。";
}

// Only completed rentals are claimed. Once the month is confirmed, none starts in it.
static QString uncompletedNote(const Cycle &cycle) {
  const Month served = cycle.serviceMonth();
  const Rows open = connection->rows(R"(
      select DEN_NO, trim(NAME) || iif(MITUMORI_F = :MADE, '（作成中）', '') NAME from DEN_MIKANRYOU
      where KENMEI_F = :RENTAL
        and MITUMORI_F in (:MADE, :ORDERED)
        and REN_SYOU_KAISI_DAY between :F and :L
      order by DEN_NO)",
      monthsOf(served) +
          Parameters{{"RENTAL", Business::Rental}, {"MADE", Stage::Made}, {"ORDERED", Stage::Ordered}});
  if (open.isEmpty()) return {};
  QStringList named;
  for (const Row &voucher : open) named << display(voucher["DEN_NO"]) + " " + voucher.text("NAME");
  return QString(
      "※%1開始で納品完了していないレンタルが、%2件あります（%3）。\n"
      "この月の分は、%4「臨時伝票作成」または「前月提供内容変更」で入力してください。\n")
      .arg(served.text(), QString::number(open.size()), named.join("、"),
          cycle.confirmed() ? QString() : "確定の前に納品完了にしないと実績に入りません。確定の後は");
}

// No list of what is owed has them: their users were billed, and no payment is expected.
static QString dueHoldsNote(Month served) {
  QStringList named;
  for (const Row &hold : connection->rows(R"(
           select trim(NAME) || ' ' || NEN || '年' || TUKI || '月分' HOLD from HORIXYU_RIST
           where SEIKYU_F is null and KIGEN_DAY <= :F order by KIGEN_DAY, HON_CODE)",
           monthsOf(served)))
    named << hold.text("HOLD");
  if (named.isEmpty()) return {};
  return QString(
      "※保留期限が来ている請求が、%1件あります（%2）。\n"
      "今回請求する場合は、作成の前に「保留中 再請求」で請求してください。\n")
      .arg(QString::number(named.size()), named.join("、"));
}

// What the bank has drawn by the month's end stands on the new bills once more, unless it is entered before.
static qint64 unenteredDebits(Month served) {
  return connection->integer(QString(R"(
      select count(*) from RIYOU_SEIKYUWORK B
      where B.FIRST_DAY between dateadd(-2 month to :F) and :F and B.SIHARAI_F = :DEBIT
        and %1 between :F and :L and HIKIOTOSI_ZAN(B.HON_CODE, B.FIRST_DAY, :L + 1) > 0 and %2)")
                                 .arg(debitDay, debitUnentered),
      monthsOf(served) + Parameters{{"DEBIT", PaymentWay::Debit}});
}

SCREEN(Tservice_MASTERSAKU_FRM) {
  const Cycle cycle = Cycle::read();
  const Month served = cycle.serviceMonth();
  List lines = runningMonth("レンタル実績の確定", served);
  lines.open = {};
  lines.note =
      uncompletedNote(cycle) + "確定の後、請求データを作成するまでは「前月提供内容変更」で訂正できます。";
  return offerStep(owner, lines,
      {"実績確定", served.text() + "提供分", [=] { requireConfirmable(Cycle::read(), served); },
          [=](Transaction &t, const Watcher &progress) { confirmMonth(t, served, progress); }, misfitsNamed});
}

SCREEN(Tkokuhofrm) {
  const Cycle cycle = Cycle::read();
  const Month served = cycle.serviceMonth(), paid = served - 1;
  List records = recordList("請求内容の確認", "M.M_NEN = :M_NEN and M.M_TUKI = :M_TUKI", monthsOf(served));
  records.period = cycle.claimMonth().text() + "請求分";
  records.searches << searchButton("不備のみ", [](const Row &r) { return !r.text("FUBI").isEmpty(); });
  records.note = uncompletedNote(cycle) + dueHoldsNote(served);
  const qint64 debits = unenteredDebits(served);
  const QString drawn =
      QString("%1に引き落とした請求の入金が、%2件入力されていません。").arg(served.text()).arg(debits);
  if (debits)
    records.note +=
        "※" + drawn + "\n作成の前に「利用者入金」で入力しないと、新しい請求書にもう一度のります。\n";
  const bool isMoneyDue =  // a new firm has claimed nothing yet
      cycle.month("KOKU_NYUKIN") <= served &&
      connection->integer("select count(*) from SEIKYU_DATA where M_NEN = :NEN and M_TUKI = :TUKI",
          {{"NEN", paid.year}, {"TUKI", paid.month}});
  const QString money = served.text() + "の国保・公費入金";
  if (isMoneyDue)
    records.note += "※" + money + "（" + paid.text() +
                    "請求分）が、まだ処理されていません。"
                    "作成の前に「国保・公費入金処理」を済ませてください。";
  records.note = records.note.trimmed();
  const auto doubts = [=](const RowSet &users) {
    const QString tooLate = "が未処理です。作成すると、その入金日は入力できなくなります。";
    const QString faulty = misfitsNamed(users);
    const QString claimed = "\nそのまま請求されます。請求しない場合は、先に保留にしてください。";
    return faulty + (faulty.isEmpty() ? "" : claimed) + withoutNumber(users) +
           (debits ? "\n\n" + drawn : QString()) + (isMoneyDue ? "\n\n" + money + tooLate : QString());
  };
  const auto require = [=] {
    requireBuildable(Cycle::read(), served);
    Transaction t;
    refuseWrongClaims(t);
  };
  return offerStep(owner, records,
      {"請求データ作成", served.text() + "提供分", require,
          [=](Transaction &t, const Watcher &progress) { buildMonth(t, served, progress); }, doubts});
}

SCREEN(Tservice_HENFRM) {
  const Month served(int(dmdata.dmNEN), int(dmdata.dmTUKI));
  List records = recordList("前月提供一覧", "M.NEN = :NEN and M.TUKI = :TUKI", monthsOf(served));
  records.period = served.text() + "提供分";
  records.open = [served](Listing &l, const Row &r) {
    hand(r);
    focusMonth(served + 1);
    if (l.show<TSAISEIKYUFRM>(&l) && dmdata.dmSENTAKU_F == Answer::Print) l.show<TREN_HIKI_MENU_FRm>(&l);
  };
  return list(owner, records);
}

SCREEN(Tservice_SAISEI_FRM) {
  const Month served = Cycle::read().serviceMonth();
  List records = recordList("臨時・再請求伝票一覧",
      R"(M.M_NEN = :M_NEN and M.M_TUKI = :M_TUKI and (M.AKA_KURO_F = :BLACK or M.SAI_GEN_F = :TEMPORARY)
          or M.FIRST_DAY >= :F and M.SAI_GEN_F = :REDUCTION)",
      monthsOf(served) + Parameters{{"BLACK", RecordKind::Black}});
  records.period = (served + 1).text() + "請求分";
  records.columns.prepend({"伝票番号", "NO_ID", 8});  // a temporary voucher is deleted by it
  records.open = [](Listing &l, const Row &r) {
    hand(r);
    const bool temporary = r.integer("SAI_GEN_F") == Correction::Temporary;
    if (temporary ? l.show<TSAISEIKYU_TEISEIFRM>(&l) : l.show<TSAISEIKYUGEN_TEISEIFRM>(&l))
      l.show<TRINJI_TEISEI_INMAINFRM>(&l);
  };
  return list(owner, records);
}
