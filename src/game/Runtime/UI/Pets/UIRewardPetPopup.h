#pragma once

#include "engine/ui/RigGraphic.h"
#include "frameworks/ui/UIItems/RewardListPopup.h"
#include "game/Runtime/UI/Pets/UIPetItem.h"

namespace Quillora {

// Some pets of the popup below, side by side.
class UIRewardPetRow : public Orvo::UI::UIRewardRow {
  COMPONENT(UIRewardPetRow)
};

// New pets, "RewardPet". Shown with a Param.
class UIRewardPetPopup : public Orvo::UI::RewardListPopup {
  COMPONENT(UIRewardPetPopup)
public:
  struct Param {
    std::vector<UI::Pet> LstPets;
    EggRarity HatchedFrom = EggRarity::None;  // the egg that they jump out of; None: they are just there
  };
  int TotalInfoCount() const override { return static_cast<int>(_pets.size()); }
  void SetupItem(engine::SceneObject& tile, int index) const override;

  void OnCloseClick() override;  // not before they have been seen
  bool OnBackClick() override;

protected:
  void OnShowing() override;
  void OnHidden() override;

private:
  engine::Routine Hatch(EggRarity rarity);
  void ShowPets(bool isShown);

  engine::Ref<engine::RigGraphic> _egg;
  std::vector<engine::Ref<engine::SceneObject>> _shownWithPets;

  std::vector<UI::Pet> _pets;
  engine::RoutineHandle _hatching;
  double _mayCloseAt = 0;
};

}  // namespace Quillora
