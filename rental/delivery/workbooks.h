// The two sheets that go along with a rental contract.
#pragma once
class QWidget;

void printEstimate(QWidget *owner);  // what the rental dmDEN_NO and the user's other rentals cost this month and later
void printTerms(QWidget *owner);     // the contract's articles
