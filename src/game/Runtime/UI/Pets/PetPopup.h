#pragma once

#include "engine/ui/RecyclingList.h"
#include "game/Runtime/UI/Pets/PetCards.h"
#include "game/Runtime/UI/UIGlobal/UICurrencyBar.h"
#include "game/Runtime/UI/UIGlobal/VelmoraUIGlobal.h"

namespace Quillora::UI {

// One of the places in the wizard's team.
class UIPetSlot : public engine::Component {
  COMPONENT(UIPetSlot)
public:
  engine::Event<int> Clicked;  // its index, while it holds a pet

  void SetSlotIndex(int slotIndex) { _slotIndex = slotIndex; }
  void BindLocked(int unlockChapter, int unlockStage);  // a tap tells when it opens
  void BindEmpty() { BindPet(nullptr, 1); }
  void BindPet(const Pet& pet, int level);
  void SetNotiVisible(bool isVisible);
  void OnBtnClick();

protected:
  void OnWake() override;

private:
  void Show(const Pet& pet, int level, bool isLocked);

  int _slotIndex = 0;
  engine::Ref<UIPetItem> _petItem;
  engine::Ref<engine::SceneObject> _objLocked, _objUnlock, _objNoti;
  engine::Ref<engine::Label> _txtUnlockStage;

  Pet _pet;
  bool _isLocked = false, _isBound = false;
  int _unlockChapter = 1, _unlockStage = 1;
};

// One of the nests in which eggs are hatched.
class UIEggIncubateSlot : public engine::Component {
  COMPONENT(UIEggIncubateSlot)
public:
  static constexpr engine::Color ReadyTimeColor{110 / 255.0f, 221 / 255.0f, 110 / 255.0f, 1};

  engine::Event<int> Clicked;  // its index

  void SetSlotIndex(int slotIndex) { _slotIndex = slotIndex; }
  void BindLocked(int unlockCost, int64_t gemBalance);
  void BindEmpty();
  void BindEgg(const EggData& egg, const std::string& label, const std::string& time, bool isReady);
  void SetNotiVisible(bool isVisible);

protected:
  void OnWake() override;

private:
  enum class Look { Unknown, Locked, Empty, Incubating };
  void Show(Look look, const std::optional<EggData>& egg, const std::string& label);
  void SetTime(const std::string& time, bool isReady);
  void OnSlotClick();
  void OnEggClick();

  engine::Ref<engine::Button> _button;  // none: its own
  int _slotIndex = -1;
  engine::Ref<UIEggItem> _eggItem;
  engine::Ref<engine::Image> _imgEggIcon;
  engine::Ref<UIEggWobbleEffect> _readyWobble;
  engine::Ref<engine::Label> _txtTime;
  engine::Ref<engine::SceneObject> _objLocked, _objUnlock, _objEmpty, _objNoti, _objIncubating, _objReady;
  engine::Ref<UITextCost> _txtUnlockCost;

  Look _look = Look::Unknown;
};

// The screen of the pets' tab: the wizard's team, the nests, and everything that the player owns.
class PetPopup : public TabScreen {
  COMPONENT(PetPopup)
public:
  void OnBtnQuickEquipClick();  // the best pets into the team

  // For places and nests that a scene has wired to them.
  void OnBtnEquipSlot0() { HandleEquipSlotClick(0); }
  void OnBtnEquipSlot1() { HandleEquipSlotClick(1); }
  void OnBtnEquipSlot2() { HandleEquipSlotClick(2); }
  void OnBtnIncubatingSlot0() { HandleIncubatingSlotClick(0); }
  void OnBtnIncubatingSlot1() { HandleIncubatingSlotClick(1); }
  void OnBtnIncubatingSlot2() { HandleIncubatingSlotClick(2); }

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
  void TellOfHeir();
  engine::RecyclingList::Row* OnGetOwnedRowItemByIndex(engine::RecyclingList& list, int rowIndex);
  void BindOwnedItemAtIndex(UIPetInventoryItem& view, int index);

  void OnPetsChanged() { _isStale = true; }
  static bool IsPetHatching();
  void OnOwnedItemClicked(int index);
  void HandleEquipSlotClick(int slotIndex);
  void HandleIncubatingSlotClick(int slotIndex);
  void BuyIncubatingSlot(int slotIndex);

  engine::Ref<engine::Button> _btnQuickEquip;
  engine::Ref<engine::Label> _txtQuickGain;  // what a tap on it would do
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
  Pet _toldHeir;
  int _shownPlaces = 0;  // for pets; the battle that goes on may open one
  double _nextRefreshAt = 0;
};

}  // namespace Quillora::UI
