// What a user's terms (customers/terms.h) make of his lines.
//
// Another share is only reckoned; where somebody else pays, each line asks for its OK. misfit judges a line
// in one word: 費用負担, 負担率 or 単価. Dialogs, corrections and レンタル当月変更 refuse such a line, lists
// name it among 不備, and the build asks.
#pragma once
#include "voucher.h"

// The lines go by the new terms, and are charged again.
// What he pays himself, while others pay for the rest, stays so.
void follow(RowSet &lines, const Terms &was, const Terms &now);
// The same for a voucher. True when somebody else pays now, which each line's OK confirms.
bool followHeader(Voucher &);

bool paysAllHimself(const RowSet &lines);  // of an insured user too: no certification is asked for then

// What is wrong with a line that is charged, in one word; nothing when
// all is well. `charge` is its own, where that isn't MEISAI_KEISAN.
using LineReckoning = void (*)(RowSet &lines, int row, qint64 HOKEN_RITU);
QString misfit(const Row &line, const Terms &, LineReckoning charge = nullptr);
Case unfit(const Row &line, const Terms &);  // the same as a refusal
void refuseMisfits(const RowSet &lines, const Terms &, LineReckoning charge = nullptr);

// A voucher may change the share of somebody who rents: its save then charges anew what he rents. It may name
// another payer, who gets the bills of all that he rents. And what is sold gives the card no address unasked:
// its payer may get only this bill there, or have moved. All that is asked before the card is written; gives
// whether that takes its payer's new address.
bool askAboutTerms(Transaction &, Voucher &);
void lockForTerms(Transaction &, const Voucher &);  // before any other row, as the month's confirmation does
void writeTerms(Transaction &, const Voucher &);    // after the card

// Lines of delivered vouchers. Whoever has one of these open can't save over it.
void applyLines(Transaction &, RowSet &lines);

// Vouchers that are not delivered yet were self-pay because he was.
// Nobody can tell which of their lines he goes on paying himself: each will ask.
void askWhoPays(
    Transaction &, const Value &HON_CODE, const Terms &was, const Terms &now, const Value &exceptVoucher = 0);
