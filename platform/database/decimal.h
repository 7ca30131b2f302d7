// An exact number with four decimals: rates, unit prices, NUMERIC(18,4).
#pragma once
#include <QString>
#include <compare>
#include <concepts>
#include <stdexcept>

using Yen = qint64;  // money is whole yen

struct Incalculable : std::range_error {  // a result too large to hold, or a division by zero
  using range_error::range_error;
};

class Decimal {
  qint64 units = 0;  // ten-thousandths

  static constexpr qint64 held(__int128 n) {
    if (n > INT64_MAX || n < -INT64_MAX)
      throw Incalculable("金額が大きすぎて、計算できません。金額と数量を確認してください。");
    return qint64(n);
  }

public:
  constexpr Decimal() = default;
  constexpr Decimal(std::integral auto whole) : units(held(__int128(whole) * 10000)) {}
  static constexpr Decimal ofUnits(qint64 units) {
    Decimal d;
    d.units = units;
    return d;
  }
  constexpr qint64 inUnits() const { return units; }

  // The one place that rounds: halves go to the even neighbour.
  static constexpr qint64 divide(__int128 a, qint64 b) {
    if (!b) throw Incalculable("0で割ることになるため、計算できません。数量や率を確認してください。");
    if (b < 0) {
      a = -a;
      b = -b;
    }
    __int128 q = a / b, r = a % b;
    if (r < 0) r = -r;
    if (2 * r > b || (2 * r == b && q % 2)) q += a < 0 ? -1 : 1;
    return held(q);
  }
  constexpr qint64 rounded() const { return divide(units, 10000); }

  friend constexpr Decimal operator+(Decimal a, Decimal b) {
    return ofUnits(held(__int128(a.units) + b.units));
  }
  friend constexpr Decimal operator-(Decimal a, Decimal b) {
    return ofUnits(held(__int128(a.units) - b.units));
  }
  friend constexpr Decimal operator*(Decimal a, Decimal b) {
    return ofUnits(divide(__int128(a.units) * b.units, 10000));
  }
  friend constexpr Decimal operator/(Decimal a, Decimal b) {
    return ofUnits(divide(__int128(a.units) * 10000, b.units));
  }
  friend constexpr auto operator<=>(Decimal, Decimal) = default;

  QString text() const {
    const qint64 whole = qAbs(units) / 10000;
    QString s = QString::number(whole), f = QString("%1").arg(qAbs(units) % 10000, 4, 10, QChar('0'));
    while (f.endsWith('0')) f.chop(1);
    return (units < 0 ? "-" : "") + s + (f.isEmpty() ? "" : "." + f);
  }
};

consteval Decimal operator""_dec(const char *digits) {  // 1.05_dec, exact
  qint64 n = 0;
  int places = -1;
  for (; *digits; ++digits)
    if (*digits == '.')
      places = 0;
    else if (*digits < '0' || *digits > '9')
      throw "not a plain decimal number";
    else if (n = n * 10 + (*digits - '0'); places >= 0 && ++places > 4)
      throw "four decimals at most";
  for (int i = qMax(places, 0); i < 4; ++i) n *= 10;
  return Decimal::ofUnits(n);
}
