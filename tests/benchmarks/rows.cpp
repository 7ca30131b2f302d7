// A list of 10,000 rows opens within twice the time that the bare client library takes to fetch them.
#include <benchmark/benchmark.h>
#include <firebird/Interface.h>

#include <QApplication>

#include "painted.h"
#include "platform/forms/families.h"

static const char *const vouchers =
    "select first 10000 DEN_NO, NYURIXYOKU_DAY, HON_CODE, KAIGOHOKEN_NO, DEN_DANKAI, KANRIXYOU_DAY, NAME,"
    " FURIGANA, ADDRESS, TANI_GOUKEI, GM_URIAGEGOUKEI, GM_SOURIEKIGAKU, KOKUHO_GOUKEI, KOUHI_GOUKEI,"
    " RIYOU_GOUKEI, SYAIN from DEN_MAIN order by DEN_NO";

static void tenThousandRows_bare(benchmark::State &state) {
  using namespace Firebird;
  IMaster *master = fb_get_master_interface();
  ThrowStatusWrapper status(master->getStatus());
  const QByteArray file = (QApplication::applicationDirPath() + "/large.fdb").toUtf8();
  const unsigned char wishes[] = {isc_dpb_version1, isc_dpb_user_name, 6, 's', 'y', 's', 'd', 'b', 'a',
      isc_dpb_lc_ctype, 4, 'U', 'T', 'F', '8'};
  IAttachment *firm = master->getDispatcher()->attachDatabase(&status, file, sizeof wishes, wishes);
  ITransaction *t = firm->startTransaction(&status, 0, nullptr);
  for (auto _ : state) {
    IStatement *s = firm->prepare(&status, t, 0, vouchers, 3, IStatement::PREPARE_PREFETCH_METADATA);
    IMessageMetadata *shape = s->getOutputMetadata(&status);
    std::vector<unsigned char> row(shape->getMessageLength(&status));
    IResultSet *rows = s->openCursor(&status, t, nullptr, nullptr, shape, 0);
    while (rows->fetchNext(&status, row.data()) == IStatus::RESULT_OK) benchmark::DoNotOptimize(row);
    rows->close(&status);
    shape->release();
    s->free(&status);
  }
  t->rollback(&status);
  firm->detach(&status);
}
BENCHMARK(tenThousandRows_bare)->Unit(benchmark::kMillisecond);

static void tenThousandRows_inAList(benchmark::State &state) {
  const List all{
      .title = "伝票一覧",
      .rows = vouchers,
      .columns = {{"伝票番号", "DEN_NO", 8}, {"入力日", "NYURIXYOKU_DAY", 11}, {"コード", "HON_CODE", 8},
          {"利用者名", "NAME", 18}, {"住所", "ADDRESS", 40}, {"単位合計", "TANI_GOUKEI", 10, Look::Total},
          {"売上合計", "GM_URIAGEGOUKEI", 12, Look::Total}, {"利用者請求", "RIYOU_GOUKEI", 12, Look::Total},
          {"担当", "SYAIN", 12}},
  };
  for (auto _ : state) {
    Painted p;
    p.open([&] { list(nullptr, all); });
    state.SetIterationTime(p.seconds);
  }
}
BENCHMARK(tenThousandRows_inAList)->UseManualTime()->Unit(benchmark::kMillisecond);
