#pragma once

#include <any>
#include <string>

namespace Sorvani::UI {

// An item to show. The framework reads the first four, the rest is carried for the game.
struct ItemInfo {
  std::string Id, ItemType;
  double Quantity = 0;
  std::string QuantityStr;  // instead of the number, where it isn't above 0
  std::string ShowOption;
  bool CanUseItem = true;
  std::string Tag;
  bool IsConverted = false;
  std::any Param;

  ItemInfo() = default;
  ItemInfo(std::string id, std::string itemType, double quantity)
      : Id(std::move(id)), ItemType(std::move(itemType)), Quantity(quantity) {}
  // The same item, not converted yet.
  ItemInfo Copy() const;
};

}  // namespace Sorvani::UI
