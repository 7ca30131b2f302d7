#include "theme.h"

#include <QApplication>
#include <QComboBox>
#include <QLibraryInfo>
#include <QLineEdit>
#include <QPainter>
#include <QPainterPath>
#include <QPlainTextEdit>
#include <QProxyStyle>
#include <QPushButton>
#include <QScreen>
#include <QStyleFactory>
#include <QStyleOption>
#include <QTranslator>

#include "input_method.h"

namespace {
const QColor ground("#F3F5F4"), page("#FFFFFF"), quiet("#FAFBFB"), head("#E8EDEB"), line("#C6D0CD"),
    frame("#DCE3E1"), ink("#1F2A28"), pale("#8A9794"), accent("#2F6F64"), soft("#CFE2DD"), warm("#FFF7D8"),
    amber("#E0A020"), red("#B3261E");

void box(QPainter *p, const QRect &r, const QColor &fill, const QColor &border, double width = 1) {
  p->save();
  p->setRenderHint(QPainter::Antialiasing);
  p->setPen(QPen(border, width));
  p->setBrush(fill);
  p->drawRoundedRect(QRectF(r).adjusted(0.5, 0.5, -0.5, -0.5), 3, 3);
  p->restore();
}

bool does(const QWidget *button, const char *what) { return button && button->property("does") == what; }

void buttonPanel(QPainter *p, const QStyleOption &o, const QWidget *button) {
  const bool down = o.state & (QStyle::State_Sunken | QStyle::State_On),
             over = o.state & QStyle::State_MouseOver, focus = o.state & QStyle::State_HasFocus;
  if (!(o.state & QStyle::State_Enabled)) return box(p, o.rect, ground, line);
  if (does(button, "save")) {
    const QColor fill = down ? accent.darker(130) : over ? accent.lighter(115) : accent;
    box(p, o.rect, fill, fill);
    if (focus) box(p, o.rect.adjusted(2, 2, -2, -2), fill, warm, 1.6);
    return;
  }
  const bool deletes = does(button, "delete");
  const QColor near(deletes ? "#FCEEEC" : "#EAF3F0"), edge = deletes ? QColor("#DDA9A5") : line;
  box(p, o.rect,
      down            ? near.darker(110)
      : focus || over ? near
                      : page,
      !focus    ? edge
      : deletes ? red
                : accent,
      focus ? 1.6 : 1);
}

// Pictures are drawn on a square of 100, in every size that a desktop may ask for.
QIcon drawn(const std::function<void(QPainter &)> &draw) {
  QIcon icon;
  for (int size : {16, 24, 32, 48, 64, 128}) {
    QPixmap picture(size, size);
    picture.fill(Qt::transparent);
    QPainter p(&picture);
    p.setRenderHint(QPainter::Antialiasing);
    p.scale(size / 100., size / 100.);
    draw(p);
    p.end();
    icon.addPixmap(picture);
  }
  return icon;
}

QPen stroke(const QColor &colour, double width = 11) {
  return {colour, width, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin};
}

void walkingStick(QPainter &p) {
  p.setPen(Qt::NoPen);
  p.setBrush(accent);
  p.drawRoundedRect(2, 2, 96, 96, 22, 22);
  QPainterPath stick({32, 38});
  stick.arcTo(32, 19, 32, 32, 180, -180);
  stick.lineTo(64, 82);
  p.strokePath(stick, stroke(page));
}

void disc(QPainter &p, const QColor &colour) {
  p.setPen(Qt::NoPen);
  p.setBrush(colour);
  p.drawEllipse(4, 4, 92, 92);
  p.setPen(stroke(page));
}

void noticeSign(QPainter &p) {
  disc(p, accent);
  p.drawPoint(50, 28);
  p.drawLine(50, 47, 50, 73);
}

void refusalSign(QPainter &p) {
  p.setPen(stroke(amber));
  p.setBrush(amber);
  p.drawPolygon(QPolygon({{50, 12}, {93, 86}, {7, 86}}));
  p.setPen(stroke(ink, 10));
  p.drawLine(50, 37, 50, 59);
  p.drawPoint(50, 76);
}

void failureSign(QPainter &p) {
  disc(p, red);
  p.drawLine(34, 34, 66, 66);
  p.drawLine(66, 34, 34, 66);
}

void questionSign(QPainter &p) {
  disc(p, accent);
  QPainterPath hook({36, 38});
  hook.cubicTo(36, 19, 65, 19, 65, 37);
  hook.cubicTo(65, 48, 50, 47, 50, 58);
  p.strokePath(hook, stroke(page, 10));
  p.drawPoint(50, 76);
}

class Style : public QProxyStyle {
public:
  Style() : QProxyStyle(QStyleFactory::create("fusion")) {}

  void drawPrimitive(
      PrimitiveElement e, const QStyleOption *o, QPainter *p, const QWidget *w) const override {
    const bool enabled = o->state & State_Enabled, focus = o->state & State_HasFocus;
    const auto *note = qobject_cast<const QPlainTextEdit *>(w);
    switch (e) {
      case PE_Frame:
        if (!note) break;
        [[fallthrough]];  // a note looks like a line of text
      case PE_PanelLineEdit:
        if (w && qobject_cast<const QComboBox *>(w->parentWidget())) return;  // its list has drawn it
        if (const auto *f = qstyleoption_cast<const QStyleOptionFrame *>(o); !f || !f->lineWidth) break;
        // What only a picker fills is read-only too, but the cursor goes there.
        if (note ? note->isReadOnly() : o->state & State_ReadOnly && !(enabled && w && w->focusPolicy()))
          return box(p, o->rect, quiet, frame);
        return box(p, o->rect, focus ? warm : enabled ? page : ground, focus ? accent : line);
      case PE_PanelButtonCommand: return buttonPanel(p, *o, w);
      case PE_FrameFocusRect:  // of a tick. Fusion would show it only once Tab was used, and people go on by
                               // Enter
        if (qobject_cast<const QAbstractButton *>(w) && !w->inherits("QPushButton"))
          box(p, o->rect, Qt::transparent, accent);
        return;
      default: break;
    }
    QProxyStyle::drawPrimitive(e, o, p, w);
  }

  void drawControl(ControlElement e, const QStyleOption *o, QPainter *p, const QWidget *w) const override {
    if (const auto *b = qstyleoption_cast<const QStyleOptionButton *>(o); b && e == CE_PushButtonLabel) {
      QStyleOptionButton label = *b;
      if (o->state & State_Enabled && (does(w, "save") || does(w, "delete")))
        label.palette.setColor(QPalette::ButtonText, does(w, "save") ? page : red);
      return QProxyStyle::drawControl(e, &label, p, w);
    }
    if (e != CE_HeaderSection) return QProxyStyle::drawControl(e, o, p, w);
    p->fillRect(o->rect, head);
    p->setPen(line);
    p->drawLine(o->rect.bottomLeft(), o->rect.bottomRight());
    p->drawLine(o->rect.topRight() + QPoint(0, 5), o->rect.bottomRight() - QPoint(0, 5));
  }

  void drawComplexControl(
      ComplexControl c, const QStyleOptionComplex *o, QPainter *p, const QWidget *w) const override {
    if (const auto *list = qstyleoption_cast<const QStyleOptionComboBox *>(o); list && list->editable) {
      const bool focus = o->state & State_HasFocus;
      const QColor &idle = o->state & State_Enabled ? page : ground;
      box(p, o->rect, focus ? warm : idle, focus ? accent : line);
      QStyleOption arrow = *o;
      arrow.rect = subControlRect(c, o, SC_ComboBoxArrow, w).adjusted(6, 0, -6, 0);
      return drawPrimitive(PE_IndicatorArrowDown, &arrow, p, w);
    }
    const auto *group = qstyleoption_cast<const QStyleOptionGroupBox *>(o);
    if (c != CC_GroupBox || !group) return QProxyStyle::drawComplexControl(c, o, p, w);
    box(p, o->rect, quiet, frame);
    QFont bold = p->font();
    bold.setBold(true);
    p->setFont(bold);
    p->setPen(accent);
    p->drawText(o->rect.adjusted(dense() ? 8 : 11, dense() ? 2 : 5, -11, 0), Qt::AlignLeft | Qt::AlignTop,
        group->text);
  }

  QSize sizeFromContents(
      ContentsType t, const QStyleOption *o, const QSize &inside, const QWidget *w) const override {
    QSize s = QProxyStyle::sizeFromContents(t, o, inside, w);
    if (t == CT_PushButton) s.setWidth(qMax(s.width(), inside.width() + 24));  // air beside a long caption
    if (dense() && (t == CT_PushButton || t == CT_LineEdit || t == CT_ComboBox))
      s.setHeight(qMin(s.height(), qMax(inside.height(), o->fontMetrics.height() + 4)));
    return s;
  }

  QRect subControlRect(
      ComplexControl c, const QStyleOptionComplex *o, SubControl part, const QWidget *w) const override {
    QRect r = QProxyStyle::subControlRect(c, o, part, w);
    if (dense() && c == CC_GroupBox && part == SC_GroupBoxContents)
      r.setTop(qMin(r.top(), o->fontMetrics.height()));
    return r;
  }

  QIcon standardIcon(StandardPixmap which, const QStyleOption *o, const QWidget *w) const override {
    switch (which) {
      case SP_MessageBoxInformation: return drawn(noticeSign);
      case SP_MessageBoxWarning: return drawn(refusalSign);
      case SP_MessageBoxCritical: return drawn(failureSign);
      case SP_MessageBoxQuestion: return drawn(questionSign);
      default: return QProxyStyle::standardIcon(which, o, w);
    }
  }

  int pixelMetric(PixelMetric m, const QStyleOption *o, const QWidget *w) const override {
    if (m == PM_FocusFrameHMargin || m == PM_HeaderMargin) return 5;  // room beside the text of a cell
    if (dense() && !(w && w->inherits("QMessageBox"))) {
      if (m == PM_LayoutTopMargin || m == PM_LayoutBottomMargin || m == PM_LayoutVerticalSpacing) return 4;
      if (m == PM_LayoutLeftMargin || m == PM_LayoutRightMargin) return 6;
      if (m == PM_LayoutHorizontalSpacing) return 3;
    }
    return QProxyStyle::pixelMetric(m, o, w);
  }

  int styleHint(StyleHint h, const QStyleOption *o, const QWidget *w, QStyleHintReturn *r) const override {
    if (h == SH_ComboBox_Popup) return 0;  // a plain list below the box
    if (h == SH_ItemView_ActivateItemOnSingleClick) return 0;
    if (h == SH_DialogButtonBox_ButtonsHaveIcons) return 0;
    return QProxyStyle::styleHint(h, o, w, r);
  }
};

class Words : public QTranslator {  // Qt's own lack the kind of a folder
public:
  using QTranslator::QTranslator;
  QString translate(const char *context, const char *text, const char *note, int count) const override {
    const QString known = QTranslator::translate(context, text, note, count);
    return known.isEmpty() && !qstrcmp(text, "Folder") ? "フォルダー" : known;
  }
};
}  // namespace

bool dense() {
  const QScreen *screen = QGuiApplication::primaryScreen();
  return screen && screen->availableSize().height() < 880;
}

QPushButton *saving(QPushButton *b) {
  b->setProperty("does", "save");
  return b;
}

QPushButton *deleting(QPushButton *b) {
  b->setProperty("does", "delete");
  return b;
}

void dress(QApplication &app) {
  watchInputMethod(app);
  app.setWindowIcon(drawn(walkingStick));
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

  auto *words = new Words(&app);  // "キャンセル" on the message boxes
  if (words->load("qtbase_ja", QLibraryInfo::path(QLibraryInfo::TranslationsPath)))
    app.installTranslator(words);
}
