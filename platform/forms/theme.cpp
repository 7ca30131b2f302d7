#include "theme.h"

#include <QLibraryInfo>
#include <QLineEdit>
#include <QPainter>
#include <QPlainTextEdit>
#include <QProxyStyle>
#include <QStyleFactory>
#include <QStyleOption>
#include <QTranslator>

namespace {
const QColor ground("#F3F5F4"), page("#FFFFFF"), quiet("#FAFBFB"), head("#E8EDEB"), line("#C6D0CD"), frame("#DCE3E1"),
    ink("#1F2A28"), pale("#8A9794"), accent("#2F6F64"), soft("#CFE2DD"), warm("#FFF7D8");

void box(QPainter *p, const QRect &r, const QColor &fill, const QColor &border, double width = 1) {
  p->save();
  p->setRenderHint(QPainter::Antialiasing);
  p->setPen(QPen(border, width));
  p->setBrush(fill);
  p->drawRoundedRect(QRectF(r).adjusted(0.5, 0.5, -0.5, -0.5), 3, 3);
  p->restore();
}

class Style : public QProxyStyle {
public:
  Style() : QProxyStyle(QStyleFactory::create("fusion")) {}

  void drawPrimitive(PrimitiveElement e, const QStyleOption *o, QPainter *p, const QWidget *w) const override {
    const bool enabled = o->state & State_Enabled, focus = o->state & State_HasFocus;
    const auto *note = qobject_cast<const QPlainTextEdit *>(w);
    switch (e) {
      case PE_Frame:
        if (!note) break;
        [[fallthrough]];  // a note looks like a line of text
      case PE_PanelLineEdit:
        if (const auto *f = qstyleoption_cast<const QStyleOptionFrame *>(o); !f || !f->lineWidth) break;
        if (o->state & State_ReadOnly || (note && note->isReadOnly())) return box(p, o->rect, quiet, frame);
        return box(p, o->rect, focus ? warm : enabled ? page : ground, focus ? accent : line);
      case PE_PanelButtonCommand: {
        const bool down = o->state & (State_Sunken | State_On), over = o->state & State_MouseOver;
        return box(p, o->rect,
            !enabled        ? ground
            : down          ? soft
            : focus || over ? QColor("#EAF3F0")
                            : page,
            focus && enabled ? accent : line, focus ? 1.6 : 1);
      }
      case PE_FrameFocusRect:
        if (qobject_cast<const QAbstractButton *>(w) && !w->inherits("QPushButton")) break;
        return;
      default: break;
    }
    QProxyStyle::drawPrimitive(e, o, p, w);
  }

  void drawControl(ControlElement e, const QStyleOption *o, QPainter *p, const QWidget *w) const override {
    if (e != CE_HeaderSection) return QProxyStyle::drawControl(e, o, p, w);
    p->fillRect(o->rect, head);
    p->setPen(line);
    p->drawLine(o->rect.bottomLeft(), o->rect.bottomRight());
    p->drawLine(o->rect.topRight() + QPoint(0, 5), o->rect.bottomRight() - QPoint(0, 5));
  }

  void drawComplexControl(
      ComplexControl c, const QStyleOptionComplex *o, QPainter *p, const QWidget *w) const override {
    const auto *group = qstyleoption_cast<const QStyleOptionGroupBox *>(o);
    if (c != CC_GroupBox || !group) return QProxyStyle::drawComplexControl(c, o, p, w);
    box(p, o->rect, quiet, frame);
    QFont bold = p->font();
    bold.setBold(true);
    p->setFont(bold);
    p->setPen(accent);
    p->drawText(o->rect.adjusted(11, 5, -11, 0), Qt::AlignLeft | Qt::AlignTop, group->text);
  }

  QSize sizeFromContents(ContentsType t, const QStyleOption *o, const QSize &inside, const QWidget *w) const override {
    QSize s = QProxyStyle::sizeFromContents(t, o, inside, w);
    if (t == CT_PushButton) s.setWidth(qMax(s.width(), inside.width() + 24));  // air beside a long caption
    return s;
  }

  int pixelMetric(PixelMetric m, const QStyleOption *o, const QWidget *w) const override {
    if (m == PM_FocusFrameHMargin || m == PM_HeaderMargin) return 5;  // room beside the text of a cell
    return QProxyStyle::pixelMetric(m, o, w);
  }

  int styleHint(StyleHint h, const QStyleOption *o, const QWidget *w, QStyleHintReturn *r) const override {
    if (h == SH_ComboBox_Popup) return 0;  // a plain list below the box
    if (h == SH_ItemView_ActivateItemOnSingleClick) return 0;
    if (h == SH_DialogButtonBox_ButtonsHaveIcons) return 0;
    return QProxyStyle::styleHint(h, o, w, r);
  }
};
}  // namespace

void dress(QApplication &app) {
  app.setStyle(new Style);
  app.setFont(QFont("Noto Sans CJK JP", 10));

  QPalette p;
  p.setColor(QPalette::Window, ground);
  p.setColor(QPalette::Base, page);
  p.setColor(QPalette::AlternateBase, QColor("#F6F9F8"));
  p.setColor(QPalette::Button, QColor("#E6ECEA"));
  for (auto role : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText}) {
    p.setColor(role, ink);
    p.setColor(QPalette::Disabled, role, pale);
  }
  p.setColor(QPalette::PlaceholderText, pale);
  p.setColor(QPalette::Highlight, accent);
  p.setColor(QPalette::HighlightedText, page);
  p.setColor(QPalette::Inactive, QPalette::Highlight, soft);
  p.setColor(QPalette::Inactive, QPalette::HighlightedText, ink);
  app.setPalette(p);

  auto *words = new QTranslator(&app);  // "キャンセル" on the message boxes
  if (words->load("qtbase_ja", QLibraryInfo::path(QLibraryInfo::TranslationsPath))) app.installTranslator(words);
}
