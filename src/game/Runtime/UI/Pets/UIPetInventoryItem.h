/*
 * A reusable cell that holds both kinds of card and shows one at a time. The owner sets the index
 * and binds an item; selection and dimming come after that, since a bind resets them.
 */
#pragma once

#include "engine/ui/Canvas.h"
#include "game/Runtime/UI/Pets/UIEggItem.h"
#include "game/Runtime/UI/Pets/UIPetItem.h"

namespace Quillora::UI {

// One cell of a list: a pet or an egg.
class UIPetInventoryItem : public engine::Component {
  COMPONENT(UIPetInventoryItem)
public:
  engine::Event<int> Clicked;  // its index in the list

  void BindPet(const Pet& pet, int level, bool isEquipped);
  void BindEgg(const EggData& egg, const std::string& nameText);
  void BindSelected(bool selected);
  void SetDimmed(bool dimmed);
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

  // Stays -1, and taps go unreported, until the row sets it.
  int _itemIndex = -1;
};

}  // namespace Quillora::UI
