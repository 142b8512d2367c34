#pragma once

#include <any>
#include <functional>
#include <string>
#include <vector>

#include "engine/time/Task.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

// Items with their pictures, names and quantities.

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
  // The same item with IsConverted false.
  ItemInfo Copy() const;
};

// Shows an item's picture, chosen by its id and type. Where pictures come from is told once by the game.
class UIIcon : public engine::Component {
  COMPONENT(UIIcon)
public:
  using GetSpriteFunc = std::function<engine::Task<const engine::Sprite*>(
      std::string id, std::string itemType, std::string folder)>;
  using GetObjectFunc = std::function<std::string(const std::string& id, const std::string& itemType)>;
  static void RegisterGetSpriteFunc(GetSpriteFunc function);
  // The names of the objects to show behind the icon, and on it.
  static void RegisterGetBgFunc(GetObjectFunc function);
  static void RegisterGetTagFunc(GetObjectFunc function);

  std::string Id, ItemType;

  // If two calls overlap, the picture that is loaded last stays.
  void Setup(const std::string& id, const std::string& itemType);
  void Setup(const engine::Sprite* forceSpr);
  void SetDefault();
  // Shows which of the objects behind it and on it belong to such an item.
  void SetupBg(const std::string& id, const std::string& itemType);
  void SetupTag(const std::string& id, const std::string& itemType);
  engine::Image* ImgIcon() const { return _imgIcon; }
  const engine::Sprite* SprDefaultIcon() const { return _sprDefaultIcon; }
  // Whether the picture is smaller than the limit; one that just reaches it isn't.
  bool CanNativeSize() const;

protected:
  void OnWake() override { Init(); }

private:
  void Init();
  engine::Task<> Load();
  // A small picture keeps its own size, others fill the place.
  void SetupAfterLoadIcon();

  engine::Ref<engine::Image> _imgIcon;
  const engine::Sprite* _sprDefaultIcon = nullptr;  // else what the image shows at first
  float _nativeSizeIfLessThan = 0;                  // design pixels; 0: never
  std::string _folder;
  std::vector<engine::Ref<engine::SceneObject>> _lstBgs, _lstTags;

  engine::Vector2 _originImageSize;
  bool _isInit = false;
};

// An item with its icon, name and quantity.
class UIItem : public engine::Component {
  COMPONENT(UIItem)
public:
  using GetItemName = std::function<std::string(const std::string& id, const std::string& itemType)>;
  static void RegisterItemName(GetItemName function);

  std::string Id, ItemType;
  double Quantity = 0;

  virtual void Setup(const ItemInfo& info);
  // Shows a picture of its own in place of the item's; none keeps the old one. The quantity has its prefix
  // unless the suffix is forced.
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
