#include "office.h"

#include "app/carried.h"
#include "app/postal.h"
#include "doors.h"

QWidget *officeFields(Screen &s, Record &office) {
  const Choices ranks{{"A", "A"}, {"B", "B"}, {"C", "C"}, {"D", "D"}, {"E", "E"}};
  QWidget *basics = s.panel("基本情報",
      {
          {"コード", s.fixed(office, "SYSETU_CODE", 8)},
          {"事業者No", s.box(office, "JIGYOSHANO", 12)},
          {"ﾗﾝｸ", s.choice(office, "RANK", ranks, 4)},
          {"事業名", s.box(office, "SYSSETU_NME", 50), 2},
          {"電話", s.box(office, "TEL", 16)},
          {"振り仮名", s.box(office, "FRIGANA", 50), 2},
          {"FAX", s.box(office, "FAX", 16)},
          {"郵便番号", postalSearch(s, office, "YUUBIN", "JUUSHO")},
          {"住所", s.box(office, "JUUSHO", 60), 2},
          {"E-mail", s.box(office, "EMAIL", 40)},
          {"建物名", s.box(office, "SHISETUTATEMONO", 60), 2},
      },
      3);
  QWidget *character = s.panel("事業者の特徴",
      {
          {"併設ｻｰﾋﾞｽ有無", s.box(office, "SERVICEARINASI", 60)},
          {"規模", s.box(office, "KIBO", 60)},
          {"他社競合情報", s.memo(office, "KYUGOUJYOUHOU")},
          {"よくある相談内容", s.memo(office, "YOKUALUSODAN")},
          {"需要の高い商品", s.memo(office, "JYUYONOTAKAISHYOUHIN")},
      },
      1);
  QWidget *forecast = s.panel("需要予測",
      {
          {"ケアプラン", s.row({s.box(office, "KEAPLAN", 8), s.note("件"), nullptr})},
          {"レンタル", s.memo(office, "RENTALYOSOKU")},
          {"住宅改修", s.memo(office, "JYUTAKUYOSOKU")},
          {"用品販売", s.memo(office, "YOUHINYOSOKU", 2)},
          {"総需要予測", s.row({s.box(office, "SOUJYUYOSOKUKINGAKU", 12, Look::Amount), s.note("円/月"),
                             s.box(office, "SOUJYUYOSOKUKEN", 8), s.note("件/月"), nullptr})},
      },
      1);
  return s.column({basics, s.row({character, forecast}), nullptr});
}
