// The records behind a schedule item and a mail, for openRecord().
#pragma once
#include "app/open_record.h"

Link scheduleLink(const Row &item);  // NIXTUPOU_YOTEI

Link reportLineLink(const Row &line);  // NIXTUPOU_MASTER: what its schedule item led to

// MAIL_MASTER; each refuses a mail without such a link
Link mailVoucherLink(const Row &mail);
Link mailPaymentLink(const Row &mail);
Link mailReportLink(const Row &mail);
