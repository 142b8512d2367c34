#pragma once

#include "engine/ui/Label.h"
#include "frameworks/ui/UIItems/ItemInfo.h"
#include "frameworks/ui/UIItems/UIIcon.h"

namespace Sorvani::UI {

// An item with its icon, name and quantity.
class UIItem : public engine::Component {
  COMPONENT(UIItem)
public:
  using GetItemName = std::function<std::string(const std::string& id, const std::string& itemType)>;
  static void RegisterItemName(GetItemName function);

  std::string Id, ItemType;
  double Quantity = 0;

  virtual void Setup(const ItemInfo& info);
  // With a picture of its own; none keeps the old one.
  virtual void Setup(const engine::Sprite* customSprite, const std::string& name, int quantity,
                     bool forceUsePrefix = false, bool forceUseSuffix = false);

  // The item flies from here to its counter. Completes when it is there.
  engine::Task<> PlayJump(bool enableText);

  UIIcon* Icon() const { return _uIIcon; }
  engine::Label* TxtName() const { return _txtName; }
  engine::Label* TxtQuantity() const { return _txtQuantity; }

private:
  void SetupQuantity(bool forceUseSuffix);
  std::string NumberText() const;

  engine::Ref<UIIcon> _uIIcon;
  engine::Ref<engine::Label> _txtName, _txtQuantity;  // may be none
  std::string _strPrefix = "+", _strSuffix;
  std::string _strNegativePrefix, _strNegativeSuffix;  // for 0 and less
  int _valueThreshold = 1;                             // smaller quantities are not written
  bool _quantityFormatMoney = false;                   // 1,234,567
};

}  // namespace Sorvani::UI
