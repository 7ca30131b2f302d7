// What a clerk types into a new voucher, as on the latest of its kind that is still to be delivered
#pragma once
#include "vouchers/voucher.h"

inline void typeLikeTheLatest(Voucher &v, Business::Code kind) {
  const Row like = connection->row(R"(
      select * from DEN_MAIN where DEN_NO = (
        select max(DEN_NO) from DEN_MIKANRYOU where KENMEI_F = :KIND and MITUMORI_F = :ORDERED))",
      {{"KIND", kind}, {"ORDERED", Stage::Ordered}});
  for (const Column &c : *like.columns)
    if (!v.header.has(c.name)) v.header.set(c.name, like[c.name]);
}
