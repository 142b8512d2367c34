#pragma once

#include "engine/ui/RecyclingList.h"
#include "game/Runtime/UI/Pets/UIEggIncubateSlot.h"
#include "game/Runtime/UI/Pets/UIPetInventoryRowItem.h"
#include "game/Runtime/UI/Pets/UIPetSlot.h"
#include "game/Runtime/UI/UIGlobal/TabScreen.h"

namespace Quillora::UI {

// The screen of the pets' tab: the wizard's team, the nests, and everything that the player owns.
class PetPopup : public TabScreen {
  COMPONENT(PetPopup)
public:
  void OnBtnQuickEquipClick();  // the best pets into the team

protected:
  void OnInit() override;
  void OnShowing() override;
  void OnHidden() override;
  void OnUpdate() override;

private:
  bool HasReferences() const;
  int ItemCount() const { return static_cast<int>(_ownedPets.size() + _ownedEggs.size()); }

  void RebuildOwnedLists();
  void RefreshAll();
  void RefreshEquipSlots();
  void RefreshIncubatingSlots();
  engine::RecyclingList::Row* OnGetOwnedRowItemByIndex(engine::RecyclingList& list, int rowIndex);
  void BindOwnedItemAtIndex(UIPetInventoryItem& view, int index);

  void OnPetsChanged() { _isStale = true; }
  static bool IsPetHatching();
  void OnOwnedItemClicked(int index);
  void HandleEquipSlotClick(int slotIndex);
  void HandleIncubatingSlotClick(int slotIndex);
  void BuyIncubatingSlot(int slotIndex);

  engine::Ref<engine::Button> _btnQuickEquip;
  engine::Ref<engine::RecyclingList> _ownedListView;
  engine::Ref<engine::SceneObject> _rowTemplate;
  engine::Ref<engine::SceneObject> _objNothingOwned;  // in place of the list
  int _ownedItemsPerRow = 4;
  std::vector<engine::Ref<UIPetSlot>> _equipSlots;
  std::vector<engine::Ref<UIEggIncubateSlot>> _incubatingSlots;

  std::vector<Pet> _ownedPets;  // the best first; the list goes on with the eggs
  std::vector<EggData> _ownedEggs;
  VelmoraPlayerPet* _petData = nullptr;  // while it is shown
  bool _isStale = false;
  int _shownPlaces = 0;  // for pets; the battle that goes on may open one
  double _nextRefreshAt = 0;
};

}  // namespace Quillora::UI
