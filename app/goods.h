// Where goods are: on order, at a user's home, or back. Whoever deletes, completes or switches asks here.
#pragma once
#include "platform/database/database.h"

bool isDiscount(const Row &line);  // nothing to order, to deliver or to fetch

class Goods {
public:
  static Goods ofVoucher(const Value &DEN_NO) { return {"DEN_NO", DEN_NO}; }
  static Goods ofUser(const Value &HON_CODE) { return {"HON_CODE", HON_CODE}; }

  bool areOnOrder() const;
  bool mayHaveCome() const;     // they were due by today, and nobody has completed their delivery
  bool areDecided() const;      // ordered or not, line by line
  bool areOut() const;          // lent and delivered, but not fetched
  void requireDecided() const;  // else a completion would expect no purchase for the others

private:
  Goods(const QString &column, const Value &whose) : column(column), whose(whose) {}
  const QString column;
  const Value whose;
  bool any(const QString &condition) const;
};
