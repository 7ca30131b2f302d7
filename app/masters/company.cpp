// The firm's own name, address and numbers, and the account printed on invoices of sales and renovations.
#include "app/carried.h"
#include "app/digits.h"
#include "doors.h"
#include "platform/forms/families.h"

SCREEN(TCAMPANY_INF_FRM) {
  const QList<Carried> account{
      {"GINKOU_CODE", &dmdata.dmBANK_CODE},
      {"GINKOU_NAME", &dmdata.dmGINKOU_NAME},
      {"SITEN_NO", &dmdata.dmBANK_SITEN_CODE},
      {"SITEN_NAME", &dmdata.dmGINKOU_SYITEN},
      {"KOUZA_NO", &dmdata.dmHOKENSYA},  // the account picker's own places for the number and the type
      {"KOUZA_SYURUI", &dmdata.dmSYUKIN},
      {"KOUZA_NAME", &dmdata.dmKOUZA_NAME},
  };
  Record firm("CAMPANY_INF");
  firm.load(R"(select * from CAMPANY_INF where "No" = 1)");

  Screen s(owner, "会社基本情報登録");
  const auto pickAccount = [&] {
    if (s.show<Tfrikomitfrm>(&s)) take(firm, 0, account);
  };
  s.arrange(s.column({
      s.panel("会社",
          {
              {"会社名", s.box(firm, "CAMPANY_NAME", 50), 2},
              {"事業者番号", s.box(firm, "JIGIXYOUSIXYA_NO", 14)},
              {"郵便番号", s.postal(firm, "CAMPANY_YUBIN")},
              {"住所", s.box(firm, "CAMPANY_ADDRESS", 60), 2},
              {"建物名", s.box(firm, "CAMPAMY_TATEMONO", 60), 2},
              {"電話番号", s.box(firm, "CAMPANY_TEL", 18)},
              {"FAX番号", s.box(firm, "CAMPANY_FAX", 18)},
              {"E-MAIL", s.box(firm, "CAMPANY_EMAIL", 50), 2},
          }),
      s.panel("用品販売･住宅改修請求書振込先",
          {
              {"", s.row({s.button("口座選択", pickAccount), nullptr}), 2},
              {"銀行名", s.box(firm, "GINKOU_NAME", 30)},
              {"銀行コード", s.box(firm, "GINKOU_CODE", 8)},
              {"支店名", s.box(firm, "SITEN_NAME", 30)},
              {"支店コード", s.box(firm, "SITEN_NO", 8)},
              {"口座種類", s.box(firm, "KOUZA_SYURUI", 10)},
              {"口座番号", s.box(firm, "KOUZA_NO", 14)},
              {"口座名", s.box(firm, "KOUZA_NAME", 50), 2},
          }),
      s.note("※この口座は、用品販売・住宅改修の請求書に記載される口座となります。\n"
             "※先にメンテナンスで振込先金融機関を登録しておいてください。"),
      s.row({nullptr, s.button("閉じる", [&] {
               s.save([&](Transaction &t) {
                 confirmDigits(t, "事業者番号", 10, firm, "JIGIXYOUSIXYA_NO");
                 firm.apply(t);
               });
             })}),
  }));
  return s.exec() == QDialog::Accepted;
}
