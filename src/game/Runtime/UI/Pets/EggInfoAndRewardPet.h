#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "frameworks/ui/UIItems/RewardListPopup.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/UI/CommonControls.h"
#include "game/Runtime/UI/Pets/PetCards.h"
#include "game/Runtime/UI/UIGlobal/UICurrencyBar.h"

// Eggs, and the pets that come out of them.

namespace Quillora {

class VelmoraPlayerPet;
struct ConfigPetEggRecord;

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

namespace Quillora::UI {

struct EggInfoPopupParam {
  EggData Egg;
  int IncubatingSlotIndex = -1;  // -1: it lies in the list, or is looked for
};

// One egg, "EggInfo": into a nest, faster for gems, and out with the pet.
class EggInfoPopup : public Orvo::UI::UIPopup {
  COMPONENT(EggInfoPopup)
public:
  enum class EggInfoState { Incubate, InProgress, Complete };

  void OnBtnIncubateClick();
  void AskToSkip();  // if that costs much
  void OnBtnSkipClick();
  void OnBtnHatchClick();

protected:
  void OnInit() override;
  void OnShowing() override;
  void OnUpdate() override;

private:
  bool HasReferences() const;
  bool ResolveCurrentEggReference();
  void RefreshView();
  void BindHeader(const ConfigPetEggRecord* record);
  void BindProgress(int64_t remaining, const ConfigPetEggRecord* record);
  void BindAction();
  void TellOfFullNests();

  engine::Ref<UIEggItem> _eggItem;
  engine::Ref<UIEggWobbleEffect> _readyWobble;
  std::vector<engine::Ref<engine::SceneObject>> _objNest;  // around the egg
  engine::Ref<engine::Label> _txtName;
  std::vector<engine::Color> _rarityNameColors;  // from Common on
  engine::Ref<engine::Label> _txtDescription;
  engine::Ref<engine::Label> _txtNoNest;  // without a free nest: what else the egg is good for
  engine::Ref<engine::SceneObject> _objProgressRoot;
  engine::Ref<engine::Slider> _sldProgress;
  engine::Ref<engine::Label> _txtState, _txtRemainTime;
  engine::Ref<engine::Button> _btnIncubate, _btnSkip, _btnHatch;
  engine::Ref<engine::Button> _btnDone;  // while it hatches: closes the window
  engine::Ref<UITextCost> _txtSkipCost;

  VelmoraPlayerPet* _petData = nullptr;
  EggData _egg;
  int _slotIndex = -1;
  int _currentSkipCost = 0;
  EggInfoState _state = EggInfoState::Incubate;
  double _nextRefreshAt = 0;
  engine::TapGuard _skipGuard;
  engine::Color _defaultNameColor;
};

}  // namespace Quillora::UI
