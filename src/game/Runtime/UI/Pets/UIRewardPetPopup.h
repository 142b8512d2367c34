#pragma once

#include "engine/ui/Layout.h"
#include "engine/ui/RecyclingList.h"
#include "engine/ui/RigGraphic.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/UI/Pets/UIPetItem.h"

namespace Quillora {

class UIRewardPetPopup;

// Some pets of the popup below, side by side.
class UIRewardPetRow : public engine::Component {
  COMPONENT(UIRewardPetRow)
public:
  int ItemCount() const { return std::max(1, static_cast<int>(_lstItems.size())); }
  void Setup(int rowIndex);

private:
  engine::Ref<UIRewardPetPopup> _uiPopup;
  std::vector<engine::Ref<UI::UIPetItem>> _lstItems;
  engine::Ref<engine::LayoutGroup> _gridLayoutGroup;
};

// New pets, "RewardPet". Shown with a Param.
class UIRewardPetPopup : public Orvo::UI::UIPopup {
  COMPONENT(UIRewardPetPopup)
public:
  struct Param {
    std::vector<UI::Pet> LstPets;
    EggRarity HatchedFrom = EggRarity::None;  // the egg that they jump out of; None: they are just there
  };
  int PetCount() const { return static_cast<int>(_pets.size()); }
  UI::Pet GetPetByIndex(int index) const;  // none outside the list

  void OnCloseClick() override;  // not before they have been seen
  bool OnBackClick() override;

protected:
  void OnInit() override;
  void OnShowing() override;
  void OnHidden() override;

private:
  int RowCount() const;
  engine::RecyclingList::Row* GetItemByIndex(engine::RecyclingList& list, int rowIndex);
  engine::Routine Hatch(EggRarity rarity);
  void ShowPets(bool isShown);

  engine::Ref<engine::RecyclingList> _scroll;
  engine::Ref<UIRewardPetRow> _rowTemplate;
  engine::Ref<engine::RigGraphic> _egg;
  std::vector<engine::Ref<engine::SceneObject>> _shownWithPets;

  std::vector<UI::Pet> _pets;
  engine::RoutineHandle _hatching;
  double _mayCloseAt = 0;
};

}  // namespace Quillora
