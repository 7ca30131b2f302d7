// In-house mail about a record, so that whoever reads it can open the record.
#pragma once
#include "platform/database/database.h"
class QWidget;

void mailAboutVoucher(QWidget *owner, const Row &header);  // to its staff member
