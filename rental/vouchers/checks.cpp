// What a rental voucher must hold before a line is entered, and before it is saved.
#include "vouchers/checks.h"

#include "rental.h"
#include "vouchers/line_rules.h"

QList<Case> lineRefusals(const Voucher &v) {
  const Row h = v.header.row();
  return termsRefusals(v) + QList{needs(h, "HAISOU_F", "配送区分を選択してください"),
                                needs(h, "HAISOU_NAME", "配送先を先に選択してください"),
                                needs(h, "HAISOU_ADRESS", "配送先住所を先に選択してください"),
                                needs(h, "NINTEI_F", "介護認定を選択してください"),
                                needs(h, "RENTARU_KAISIDAY", "初回レンタル開始日を入力してください"),
                                needs(h, "REN_SYOU_KAISI_DAY", "今回レンタル開始日を入力してください")};
}

QList<Case> orderChecks(const Voucher &v) {
  const Checks c(v);
  QList<Case> all{c.lines(), c.oks(), c.needs("HIYOU_F"), lacks(c.h, Need::Office, c.insured)};
  all << c.eachLine(lentLineChecks) << c.charges();
  for (const char *column :
      {"NAME", "HAXTUTYU_SYAIN", "FURIGANA", "ADDRESS", "SYAINCODE", "RANKU", "SEIBETU_F"})
    all << c.needs(column);
  all << c.careLevel() << c.addressee(c.userPays) << c.needs("SEIKATUHOGO_F")
      << lacks(c.h, Need::CareManager, c.insured);
  all << c.publicFunds() << c.insurance();
  for (const char *column : {"RENTARU_KIKAN", "NOUHIN_DAY", "NOHIN_TIME", "RENTARU_KAISIDAY", "HAISOU_NAME",
           "HAISOU_ADRESS", "KANSEN_F"})
    all << c.needs(column);
  return all << c.needs("SIHARAI_F", c.userPays) << c.needs("SYUKIN", c.userPays) << c.account()
             << c.rentalDates();
}

QList<Case> printChecks(const Voucher &v) {
  const Checks c(v);
  QList<Case> all{c.lines()};
  all << c.eachLine(lentLineChecks);
  for (const char *column : {"NAME", "FURIGANA", "ADDRESS", "SYAIN", "RANKU"}) all << c.needs(column);
  return all << c.needs("TEL", !v.isNew) << c.addressee();
}
