#pragma once

#include <functional>
#include <optional>
#include <utility>

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/RecyclingList.h"
#include "frameworks/ui/UIAnimation/TweenEffects.h"
#include "game/Runtime/PlayerData/VelmoraPlayerModels.h"
#include "game/Runtime/UI/Pets/PetDisplay.h"

// The cards of pets and eggs, and the cells of their lists.

namespace Quillora::UI {

// Wobbles an egg that is ready to hatch.
class UIEggWobbleEffect : public Sorvani::Utils::TweenEffect {
  COMPONENT(UIEggWobbleEffect)
protected:
  engine::Tween Begin() override;
  void Rest() override { Owner()->SetLocalRotation(0); }
};

// The card of one pet.
class UIPetItem : public engine::Component {
  COMPONENT(UIPetItem)
public:
  engine::Event<Pet> Clicked;

  void BindPet(const Pet& pet, int level);  // none: an empty card
  void BindEmpty() { BindPet(nullptr, 1); }

protected:
  void OnWake() override;

private:
  void OnBtnClick();

  engine::Ref<engine::Button> _button;  // none: its own
  engine::Ref<engine::Image> _imgIcon, _imgRarity, _imgGift;
  engine::Ref<engine::Label> _txtLevel, _txtName;

  Pet _petData;
};

// The card of one egg.
class UIEggItem : public engine::Component {
  COMPONENT(UIEggItem)
public:
  engine::Event<EggData> Clicked;

  void BindEgg(const std::optional<EggData>& egg, const std::string& nameText);
  void BindEmpty() { BindEgg({}, ""); }

protected:
  void OnWake() override;

private:
  void OnBtnClick();

  engine::Ref<engine::Button> _button;  // none: its own
  engine::Ref<engine::Image> _imgIcon;
  engine::Ref<engine::Label> _txtName;

  std::optional<EggData> _eggData;
};

// One cell of a list: a pet or an egg.
class UIPetInventoryItem : public engine::Component {
  COMPONENT(UIPetInventoryItem)
public:
  engine::Event<int> Clicked;  // its index in the list

  void BindPet(const Pet& pet, int level, bool isEquipped);
  void BindEgg(const EggData& egg, const std::string& nameText);
  void BindSelected(bool selected);
  void SetDimmed(bool dimmed);
  int ItemIndex() const { return _itemIndex; }
  void SetItemIndex(int itemIndex) { _itemIndex = itemIndex; }

protected:
  void OnWake() override;

private:
  void ShowCard(engine::Component* card);
  void OnCardClick();

  engine::Ref<UIPetItem> _petItem;
  engine::Ref<UIEggItem> _eggItem;
  engine::Ref<engine::SceneObject> _objEquipped;
  std::vector<engine::Ref<engine::SceneObject>> _objSelected;
  engine::Ref<engine::CanvasGroup> _canvasGroup;

  int _itemIndex = -1;
};

// Some cells of a list, side by side.
class UIPetInventoryRowItem : public engine::Component {
  COMPONENT(UIPetInventoryRowItem)
public:
  using BindItem = std::function<void(UIPetInventoryItem& cell, int itemIndex)>;

  engine::Event<int> Clicked;  // the item's index in the list

  // A row's cells, whose taps go to the popup. Without any there is none, and a line in the log.
  template <class Popup>
  static UIPetInventoryRowItem* Of(engine::RecyclingList::Row* row, Popup* popup,
                                   void (Popup::*onClicked)(int itemIndex)) {
    auto* cells = row ? row->Object->GetComponent<UIPetInventoryRowItem>() : nullptr;
    if (!cells) {
      engine::Log::Error("The list's row has no UIPetInventoryRowItem.", popup);
    } else if (!std::exchange(row->IsInitialized, true)) {
      cells->Clicked.Add(popup, onClicked);
    }
    return cells;
  }

  static int RowCount(int itemCount, int itemsPerRow);
  // Shows the cells of this row that the list has items for, and has each filled.
  void BindRow(int rowIndex, int totalItemCount, int itemsPerRow, const BindItem& bindItemAtIndex);
  int ColumnCount() const { return static_cast<int>(_items.size()); }

protected:
  void OnWake() override;

private:
  std::vector<engine::Ref<UIPetInventoryItem>> _items;  // none: all that are found below it
};

}  // namespace Quillora::UI
