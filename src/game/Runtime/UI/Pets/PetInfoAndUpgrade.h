#pragma once

#include "engine/input/Gestures.h"
#include "engine/ui/RecyclingList.h"
#include "engine/ui/Slider.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/UI/Pets/PetCards.h"

// One pet: what it can do, and how it grows.

namespace Quillora::UI {

struct PetInfoPopupParam {
  UI::Pet Pet;
};

// One pet, "PetInfo": what it can do, into the team and out of it, and on to its food.
class PetInfoPopup : public Orvo::UI::UIPopup {
  COMPONENT(PetInfoPopup)
public:
  void OnBtnUpgradeClick();
  void OnBtnEquipClick();
  void OnBtnRemoveClick();

protected:
  void OnInit() override;
  void OnShowing() override;

private:
  bool HasReferences() const;
  void RefreshView();
  int FindEquipSlotForNewPet() const;
  int FindSlotToGiveUp() const;
  std::string WhatChanges(int slot) const;
  std::vector<Pet> TeamWithItAt(int slot) const;
  int PowerIfEquippedAt(int slot) const;

  engine::Ref<UIPetItem> _petItem;
  engine::Ref<engine::Label> _txtName;
  std::vector<engine::Color> _rarityNameColors;  // from Common on
  engine::Ref<engine::SceneObject> _equipped;
  engine::Ref<engine::Label> _txtDamage, _txtHealth, _txtPassiveDesc;
  engine::Ref<engine::Button> _btnUpgrade, _btnEquip, _btnRemove;
  engine::Ref<engine::Label> _txtPowerChange, _txtWhoLeaves;  // what a tap on Equip would do

  VelmoraPlayerPet* _petData = nullptr;
  Pet _pet;
  engine::Color _defaultNameColor;
};

struct PetUpgradePopupParam {
  UI::Pet Pet;
};

// A pet grows by eating others and eggs, "PetUpgrade". It shows what the chosen food would make of it.
class PetUpgradePopup : public Orvo::UI::UIPopup {
  COMPONENT(PetUpgradePopup)
public:
  enum class FoodType { Pet, Egg };

  void OnBtnUpgradeClick();

protected:
  void OnInit() override;
  void OnShowing() override;

private:
  struct FoodEntry {
    FoodType Type = FoodType::Pet;
    UI::Pet Pet;
    EggData Egg;
    bool IsEquipped = false;  // then it can't be chosen
    bool IsSelected = false;
  };
  struct Treat {
    PetRarity Rarity = PetRarity::None;
    const char* Kind = "pets";
  };

  bool HasReferences() const;
  void RebuildFoodEntries();
  void FitPanel();
  void RefreshList();
  void RefreshHeader();
  Treat DearestFood() const;
  bool IsFullGrown() const;           // food would be wasted on it
  bool IsLoss(PetRarity food) const;  // whether he might miss it in his team
  void TellWhatItMeans();
  std::string WhatToFeed() const;
  PetData Fed() const;
  std::string WhatPlayerGains() const;  // empty for a pet that isn't in the team
  void Feed();
  void RefreshProgress(int currentExp, int newExp, int newLevel);
  engine::RecyclingList::Row* OnGetFoodRowItemByIndex(engine::RecyclingList& list, int rowIndex);
  void BindFoodItemAtIndex(UIPetInventoryItem& view, const FoodEntry& food);
  void OnFoodItemClicked(int index);
  void OnHold(engine::Gesture& hold);
  static bool IsAlike(const FoodEntry& food, const FoodEntry& other);

  engine::Ref<engine::Button> _btnUpgrade;
  engine::Ref<UIPetItem> _petItem;
  engine::Ref<engine::Label> _txtLevel, _txtLevelBonus, _txtDamage, _txtDamageBonus, _txtHealth,
      _txtHealthBonus, _txtProgress, _txtSelected, _txtUsesUp;
  engine::Ref<engine::Slider> _sldProgress;        // with the food
  engine::Ref<engine::Image> _imgProgressCurrent;  // without it, while the level stays the same
  engine::Ref<engine::RecyclingList> _foodListView;
  engine::Ref<engine::SceneObject> _rowTemplate;
  engine::Ref<engine::RectTransform> _panel;  // as high as its list needs, at most as the template has it
  int _itemsPerRow = 5;

  VelmoraPlayerPet* _petData = nullptr;
  Pet _pet;
  engine::LongPressGesture _hold;
  float _fullHeight = 0, _fullListHeight = 0;
  std::vector<FoodEntry> _foodEntries;
  std::vector<Pet> _selectedPets;
  std::vector<EggData> _selectedEggs;
};

}  // namespace Quillora::UI
