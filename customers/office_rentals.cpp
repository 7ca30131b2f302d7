#include "office_rentals.h"

#include "app/carried.h"
#include "claims/codes.h"
#include "claims/monthly/doors.h"
#include "platform/database/database.h"

void showRunningRentals(QWidget *owner) {
  const Month now = Month::current();
  if (!connection->integer("select first 1 1 from HON_MASTER H join RENTARU_TYU R on R.HON_CODE = H.HON_CODE"
                           " where H.SYISETU_CODE = :CODE and R.HAJIME <= :LAST and R.OWARI >= :FIRST",
          {{"CODE", dmdata.dmSYSETU_CODE}, {"FIRST", now.first()}, {"LAST", now.last()}}))
    throw Refused("選択した事業者で提供中は、ありません");
  show<Tservice_MASTER_JIGIXYOU>(owner);
}
