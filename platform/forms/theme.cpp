#include "theme.h"

#include <QLibraryInfo>
#include <QProxyStyle>
#include <QStyleFactory>
#include <QStyleOption>
#include <QTranslator>

namespace {
class Style : public QProxyStyle {
public:
  Style() : QProxyStyle(QStyleFactory::create("fusion")) {}

  void drawPrimitive(PrimitiveElement e, const QStyleOption *o, QPainter *p, const QWidget *w) const override {
    if (e == PE_PanelLineEdit && o->state & State_HasFocus && !(o->state & State_ReadOnly))
      if (const auto *frame = qstyleoption_cast<const QStyleOptionFrame *>(o)) {
        QStyleOptionFrame warm = *frame;
        warm.palette.setColor(QPalette::Base, QColor(0xFF, 0xF7, 0xD8));
        return QProxyStyle::drawPrimitive(e, &warm, p, w);
      }
    QProxyStyle::drawPrimitive(e, o, p, w);
  }

  int styleHint(StyleHint h, const QStyleOption *o, const QWidget *w, QStyleHintReturn *r) const override {
    if (h == SH_ComboBox_Popup) return 0;  // a plain list below the box
    if (h == SH_ItemView_ActivateItemOnSingleClick) return 0;
    return QProxyStyle::styleHint(h, o, w, r);
  }
};
}  // namespace

void dress(QApplication &app) {
  app.setStyle(new Style);
  app.setFont(QFont("Noto Sans CJK JP", 10));

  QPalette p;
  const auto colour = [&](QPalette::ColorRole role, const char *name) { p.setColor(role, QColor(name)); };
  colour(QPalette::Window, "#F3F5F4");
  colour(QPalette::Base, "#FFFFFF");
  colour(QPalette::AlternateBase, "#F5F8F7");
  colour(QPalette::Button, "#E6ECEA");
  colour(QPalette::WindowText, "#1F2A28");
  colour(QPalette::Text, "#1F2A28");
  colour(QPalette::ButtonText, "#1F2A28");
  colour(QPalette::Highlight, "#2F6F64");
  colour(QPalette::HighlightedText, "#FFFFFF");
  colour(QPalette::PlaceholderText, "#8A9794");
  p.setColor(QPalette::Inactive, QPalette::Highlight, QColor("#C9DDD8"));
  p.setColor(QPalette::Inactive, QPalette::HighlightedText, QColor("#1F2A28"));
  for (auto role : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText})
    p.setColor(QPalette::Disabled, role, QColor("#98A3A0"));
  app.setPalette(p);

  auto *words = new QTranslator(&app);  // "キャンセル" on the message boxes
  if (words->load("qtbase_ja", QLibraryInfo::path(QLibraryInfo::TranslationsPath))) app.installTranslator(words);
}
