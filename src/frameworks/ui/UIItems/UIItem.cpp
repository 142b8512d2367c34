/*
 * Fills an item's view with icon, name and quantity, and can send a copy of it flying to its
 * counter. UIItem passes id and type to its UIIcon, which loads the sprite on its own, while the
 * name comes from a registered lookup and the quantity is formatted here. All views share the
 * registered lookups, so these have to be set before the first Setup. PlayJump uses the values
 * that the last Setup stored.
 */
#include "frameworks/ui/UIItems/UIItem.h"

#include <cmath>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIHelpers.h"
#include "frameworks/ui/UIItems/UIGlobalAnimation.h"

namespace Sorvani::UI {

using namespace engine;

DESCRIBE(UIIcon) {
  FIELDS(_imgIcon, _sprDefaultIcon, _nativeSizeIfLessThan, _folder, _lstBgs, _lstTags);
}
DESCRIBE(UIItem) {
  FIELDS(_uIIcon, _txtName, _txtQuantity, _strPrefix, _strSuffix, _strNegativePrefix, _strNegativeSuffix,
         _valueThreshold, _quantityFormatMoney);
}

namespace {

struct Lookups {
  UIIcon::GetSpriteFunc Sprite;
  UIIcon::GetObjectFunc Bg, Tag;
};
Lookups& Here() {
  static Lookups& lookups = *new Lookups;
  return lookups;
}
const ProcessState resetLookups([] { Here() = {}; });

void ShowOnly(const std::vector<Ref<SceneObject>>& objects, const UIIcon::GetObjectFunc& nameOf,
              const std::string& id, const std::string& itemType) {
  std::string name = nameOf ? nameOf(id, itemType) : std::string();
  for (const Ref<SceneObject>& object : objects) {
    if (object) object->SetActive(object->Name() == name);
  }
}

// Kept apart from the icon lookups, and likewise never deleted, so that no destruction order can
// matter.
UIItem::GetItemName& NameLookup() {
  static auto& lookup = *new UIItem::GetItemName;
  return lookup;
}
const ProcessState forgetUIItem([] { NameLookup() = nullptr; });

}  // namespace

ItemInfo ItemInfo::Copy() const {
  ItemInfo copy = *this;
  copy.IsConverted = false;
  return copy;
}

void UIIcon::RegisterGetSpriteFunc(GetSpriteFunc function) {
  Here().Sprite = std::move(function);
}
void UIIcon::RegisterGetBgFunc(GetObjectFunc function) {
  Here().Bg = std::move(function);
}
void UIIcon::RegisterGetTagFunc(GetObjectFunc function) {
  Here().Tag = std::move(function);
}

void UIIcon::Init() {
  if (std::exchange(_isInit, true)) return;
  _originImageSize = _imgIcon->GetRect()->Size();
  if (!_sprDefaultIcon) _sprDefaultIcon = _imgIcon->GetSprite();
}

// Id and type are stored before the checks, so they change even when an error ends the call and
// the old picture stays.
void UIIcon::Setup(const std::string& id, const std::string& itemType) {
  Init();
  Id = id;
  ItemType = itemType;
  if (itemType.empty()) return Log::Error("why item type is None " + id, this);
  if (!Here().Sprite) return Log::Error("Please register get atlas function first", this);
  Load();
}

Task<> UIIcon::Load() {
  const engine::Sprite* sprite = co_await Here().Sprite(Id, ItemType, _folder);
  _imgIcon->SetSprite(sprite);
  SetupAfterLoadIcon();
  SetupBg(Id, ItemType);
  SetupTag(Id, ItemType);
}

void UIIcon::SetupBg(const std::string& id, const std::string& itemType) {
  ShowOnly(_lstBgs, Here().Bg, id, itemType);
}
void UIIcon::SetupTag(const std::string& id, const std::string& itemType) {
  ShowOnly(_lstTags, Here().Tag, id, itemType);
}

// Null is allowed and leads to the default sprite, if there is one. Id and ItemType keep their
// former values.
void UIIcon::Setup(const engine::Sprite* forceSpr) {
  Init();
  _imgIcon->SetSprite(forceSpr);
  SetupAfterLoadIcon();
}

void UIIcon::SetDefault() {
  _imgIcon->SetSprite(_sprDefaultIcon);
}

void UIIcon::SetupAfterLoadIcon() {
  if (!_imgIcon->GetSprite() && _sprDefaultIcon) SetDefault();
  const engine::Sprite* sprite = _imgIcon->GetSprite();
  bool isSmall = _nativeSizeIfLessThan > 0 && sprite && sprite->Size.x <= _nativeSizeIfLessThan &&
                 sprite->Size.y <= _nativeSizeIfLessThan;
  if (isSmall) {
    _imgIcon->SetNativeSize();
  } else {
    _imgIcon->GetRect()->SetSize(_originImageSize);
  }
}

bool UIIcon::CanNativeSize() const {
  const engine::Sprite* sprite = _imgIcon->GetSprite();
  // Strict, unlike the check after loading: with a limit of 100, a 100x80 sprite gives false here.
  // A limit of 0 gives false too.
  return sprite && sprite->Size.x < _nativeSizeIfLessThan && sprite->Size.y < _nativeSizeIfLessThan;
}

void UIItem::RegisterItemName(GetItemName function) {
  NameLookup() = std::move(function);
}

// With the money format 1234567 becomes 1,234,567, and 0 is still written as 0.
std::string UIItem::NumberText() const {
  return _quantityFormatMoney ? Orvo::Format("{0:###,###,##0}", Quantity) : Orvo::Format("{0}", Quantity);
}

void UIItem::Setup(const ItemInfo& info) {
  Owner()->SetActive(true);
  Id = info.Id;
  ItemType = info.ItemType;
  Quantity = info.Quantity;
  // The load isn't awaited, so name and quantity are set without waiting for the picture.
  if (_uIIcon) _uIIcon->Setup(Id, ItemType);
  if (_txtName) _txtName->SetText(NameLookup() ? NameLookup()(Id, ItemType) : std::string());

  if (!_txtQuantity) return;
  // The absolute value counts, so with a threshold of 1 both 5 and -5 are written, while 0 and 0.5
  // hide the label. Only a threshold of 0 or less lets 0 through.
  bool isWritten = std::abs(static_cast<float>(Quantity)) >= static_cast<float>(_valueThreshold);
  _txtQuantity->Owner()->SetActive(isWritten);
  if (!isWritten) return;
  if (Quantity > 0) {
    _txtQuantity->SetText(_strPrefix + NumberText() + _strSuffix);
  } else {
    // QuantityStr replaces the number only here, for 0 and less; a positive quantity ignores it.
    // The minus sign comes from the number itself, so -5 with an empty prefix and suffix reads -5.
    const std::string& text = info.QuantityStr.empty() ? NumberText() : info.QuantityStr;
    _txtQuantity->SetText(_strNegativePrefix + text + _strNegativeSuffix);
  }
}

// The unnamed flag has no effect. Id and ItemType are left as they were, so a later PlayJump still
// flies as the item set before, with the new quantity.
void UIItem::Setup(const engine::Sprite* customSprite, const std::string& name, int quantity, bool,
                   bool forceUseSuffix) {
  Owner()->SetActive(true);
  if (customSprite && _uIIcon) _uIIcon->Setup(customSprite);
  Quantity = quantity;
  if (_txtName) _txtName->SetText(name);
  SetupQuantity(forceUseSuffix);
}

void UIItem::SetupQuantity(bool forceUseSuffix) {
  if (!_txtQuantity) return;
  // Compares the signed value, so with a threshold of 1 a quantity of -5 is hidden here, though
  // Setup with an ItemInfo would write it.
  bool isWritten = Quantity >= _valueThreshold;
  _txtQuantity->Owner()->SetActive(isWritten);
  // Prefix and suffix exclude each other: with "+" and "x", 5 reads +5, or 5x if the suffix is
  // forced.
  if (isWritten)
    _txtQuantity->SetText(forceUseSuffix ? NumberText() + _strSuffix : _strPrefix + NumberText());
}

Task<> UIItem::PlayJump(bool enableText) {
  UIGlobal* global = UIGlobal::Instance();
  // Without a global object or its jump controller there is nothing to wait for, and the task
  // completes at once.
  if (!global || !global->JumpComp()) co_return;
  UIGlobalObjectAnim::Param param;
  param.Info = ItemInfo(Id, ItemType, Quantity);
  // The flight starts at the icon's image, so an icon has to be set.
  param.FromScreenPoint = Orvo::UI::ScreenPointOf(_uIIcon->ImgIcon());
  param.EnableText = enableText;
  co_await global->JumpComp()->PlayCollectItem(std::move(param));
}

}  // namespace Sorvani::UI
