#pragma once

#include <map>

#include "engine/base/Callback.h"
#include "game/Runtime/Data/VelmoraDefine.h"

namespace Quillora {

// What the player has, during play. All prices are paid from it and all earnings go into it; the main game
// object saves it. No balance is ever below 0.
class CurrencyWallet {
public:
  engine::Event<CurrencyType, int64_t> OnChanged;  // with the new balance, which may be the old one

  int64_t Get(CurrencyType currency) const;
  void Set(CurrencyType currency, int64_t value);
  void Add(CurrencyType currency, int64_t value);  // ignores negative values
  // False, and nothing changed, if there is not that much. What costs nothing is always paid.
  bool TrySpend(CurrencyType currency, int64_t value);

private:
  std::map<CurrencyType, int64_t> _values;
};

}  // namespace Quillora
