// Addresses on labels, postcards and envelopes. A row has the columns of ADRESINSATUWORK; who has a care manager's name
// is written to at the office.
#pragma once
#include "platform/print/document.h"

Pages addressLabels(const QList<Row> &addressees);
Pages addressPostcards(const QList<Row> &addressees);
Pages addressEnvelopes(const QList<Row> &addressees);  // with the firm as the sender
