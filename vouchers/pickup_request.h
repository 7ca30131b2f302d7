// The fax that asks a supplier to fetch what he has lent, after a demo or a rental.
#pragma once
#include "papers.h"

struct PickupRequest {
  QString title;
  QString numberCaption = "伝票番号";                        // empty where the lines are of several vouchers
  QString whoCaption = "引上依頼", whereCaption = "引上先";  // of HIKI_TAN_F and HIKI_BUNRUI_F
};

// A paper for each supplier of whom the lines were ordered; one who only gave a discount gets none.
QList<Pages> pickupRequests(const Printed &, const PickupRequest &);
