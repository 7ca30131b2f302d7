// How a list of users is searched by a typed number.
#pragma once
#include "platform/forms/listing.h"

inline constexpr auto codeNotTyped = "コードが、入力されていません",
                      codeNotChosen = "コードが、選択されていません";

inline Search searchByCode(const QString &missing = codeNotTyped) { return {"コード", "HON_CODE", missing}; }

inline Search searchByInsuredNumber(
    const QString &column = "HIHOKENNNO", const QString &caption = "被保険者番号") {
  return {caption, column, "被保険者番号が、入力されていません"};
}
