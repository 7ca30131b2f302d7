#include "product_choice.h"

#include "app/codes.h"
#include "app/dm_data.h"
#include "app/masters/doors.h"

bool chooseProductToBuy(Screen &s, qint64 KENMEI_F) {
  if (!KENMEI_F) throw Refused("件名を先に選択してください", "KENMEI_F");
  if (KENMEI_F == Business::Rental) return s.show<Tservise_tfrm>(&s);
  if (!s.show<TKOUMOKU_TFRM2>(&s)) return false;
  dmdata.dmM_GENKA = dmdata.dmM_GENKA2;
  return true;
}

bool chooseTaxClass(Screen &s, qint64 KENMEI_F) {
  dmdata.dmKENMEI_F = KENMEI_F;
  return s.show<Tzeifrm>(&s);
}
