// Addresses on labels, postcards and envelopes. A row has the columns of ADRESINSATUWORK; who has a care
// manager's name is written to at the office.
#pragma once
#include "platform/print/document.h"

// Users and offices in a batch go onto lower labels, and stand lower on the postcard.
enum class AddressLayout { Usual, Batch };

QString honoured(const QString &name);  // with "様", unless it has a title
QString sama(const QString &name);      // a person's, on a letter: "…　様"; nothing without a name
QString onchu(const QString &name);     // a firm's: "…　御中"
QString postalDigits(const QString &code);

Pages addressLabels(const QList<Row> &addressees, AddressLayout);
Pages addressPostcards(const QList<Row> &addressees, AddressLayout);
Pages addressEnvelopes(const QList<Row> &addressees);  // with the firm as the sender
