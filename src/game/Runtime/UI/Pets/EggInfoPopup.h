/*
 * Declares a popup that takes one egg from the list into a nest, through the wait or a paid skip,
 * and on to hatching. It works on a copy of the egg, a slot index and a state; a refresh renews
 * these first, and the header, progress and buttons are then bound from them.
 */
#pragma once

#include "engine/ui/Slider.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/UI/Pets/UIEggItem.h"
#include "game/Runtime/UI/Pets/UIEggWobbleEffect.h"
#include "game/Runtime/UI/Rewards/UITextCost.h"
#include "game/Runtime/UI/TapGuard.h"

namespace Quillora {
class VelmoraPlayerPet;
struct ConfigPetEggRecord;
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
  // Incubate: in no nest. InProgress: in a nest with time left. Complete: in a nest with none
  // left.
  enum class EggInfoState { Incubate, InProgress, Complete };

  void OnBtnIncubateClick();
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

  engine::Ref<UIEggItem> _eggItem;
  engine::Ref<UIEggWobbleEffect> _readyWobble;
  std::vector<engine::Ref<engine::SceneObject>> _objNest;  // around the egg
  engine::Ref<engine::Label> _txtName;
  std::vector<engine::Color> _rarityNameColors;  // from Common on
  engine::Ref<engine::Label> _txtDescription;
  engine::Ref<engine::SceneObject> _objProgressRoot;
  engine::Ref<engine::Slider> _sldProgress;
  engine::Ref<engine::Label> _txtState, _txtRemainTime;
  engine::Ref<engine::Button> _btnIncubate, _btnSkip, _btnHatch;
  engine::Ref<UITextCost> _txtSkipCost;

  VelmoraPlayerPet* _petData = nullptr;
  // A copy that grows stale when the egg moves, so it is fetched anew at each refresh.
  EggData _egg;
  // Negative while the egg lies in no nest.
  int _slotIndex = -1;
  int _currentSkipCost = 0;
  EggInfoState _state = EggInfoState::Incubate;
  double _nextRefreshAt = 0;
  TapGuard _tapGuard;
  engine::Color _defaultNameColor;
};

}  // namespace Quillora::UI
