#pragma once

#include <string>

#include "engine/base/Event.h"

namespace Quillora {

// A saved balance, in whole coins from 0 up. Every change is saved at once.
//
// During play the wallet is ahead of it by a moment. Whoever owns the wallet writes it here when
// OnBeforeSubtract asks for it, so that nothing earned in that moment is lost to a purchase.
class VelmoraCurrency {
public:
  engine::Event<int64_t, int64_t> OnChangeValue;  // old and new balance
  engine::Event<> OnBeforeSubtract;

  explicit VelmoraCurrency(std::string currencyName) : _currencyName(std::move(currencyName)) {}

  bool Exists() const;  // has ever been set
  int64_t Value() const;
  bool IsEnough(int64_t value) const { return Value() >= value; }

  void Set(int64_t value);
  void Add(int64_t value, std::string_view reason);
  // False, and nothing changed, if there is not that much, or nothing to take.
  bool Subtract(int64_t value, std::string_view reason);

private:
  std::string _currencyName;
};

}  // namespace Quillora
