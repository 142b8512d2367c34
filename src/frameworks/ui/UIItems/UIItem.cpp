#include "frameworks/ui/UIItems/UIItem.h"

#include <cmath>

#include "engine/base/ProcessState.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIGlobal/UIGlobal.h"
#include "frameworks/ui/Utils/ScreenPlace.h"

namespace Sorvani::UI {

using namespace engine;

DESCRIBE(UIItem) {
  FIELDS(_uIIcon, _txtName, _txtQuantity, _strPrefix, _strSuffix, _strNegativePrefix, _strNegativeSuffix,
         _valueThreshold, _quantityFormatMoney);
}

namespace {
UIItem::GetItemName& NameLookup() {
  static auto& lookup = *new UIItem::GetItemName;
  return lookup;
}
const ProcessState reset([] { NameLookup() = nullptr; });
}  // namespace

void UIItem::RegisterItemName(GetItemName function) {
  NameLookup() = std::move(function);
}

std::string UIItem::NumberText() const {
  return _quantityFormatMoney ? Orvo::Format("{0:###,###,##0}", Quantity) : Orvo::Format("{0}", Quantity);
}

void UIItem::Setup(const ItemInfo& info) {
  Owner()->SetActive(true);
  Id = info.Id;
  ItemType = info.ItemType;
  Quantity = info.Quantity;
  if (_uIIcon) _uIIcon->Setup(Id, ItemType);
  if (_txtName) _txtName->SetText(NameLookup() ? NameLookup()(Id, ItemType) : std::string());
  if (!_txtQuantity) return;
  bool isWritten = std::abs(static_cast<float>(Quantity)) >= static_cast<float>(_valueThreshold);
  _txtQuantity->Owner()->SetActive(isWritten);
  if (!isWritten) return;
  if (Quantity > 0) {
    _txtQuantity->SetText(_strPrefix + NumberText() + _strSuffix);
  } else {
    const std::string& text = info.QuantityStr.empty() ? NumberText() : info.QuantityStr;
    _txtQuantity->SetText(_strNegativePrefix + text + _strNegativeSuffix);
  }
}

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
  bool isWritten = Quantity >= _valueThreshold;
  _txtQuantity->Owner()->SetActive(isWritten);
  if (isWritten)
    _txtQuantity->SetText(forceUseSuffix ? NumberText() + _strSuffix : _strPrefix + NumberText());
}

Task<> UIItem::PlayJump(bool enableText) {
  UIGlobal* global = UIGlobal::Instance();
  if (!global || !global->JumpComp()) co_return;
  UIGlobalObjectAnim::Param param;
  param.Info = ItemInfo(Id, ItemType, Quantity);
  param.FromScreenPoint = Orvo::UI::ScreenPointOf(_uIIcon->ImgIcon());
  param.EnableText = enableText;
  co_await global->JumpComp()->PlayCollectItem(std::move(param));
}

}  // namespace Sorvani::UI
