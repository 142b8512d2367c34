#include "hexgame/UI/UIBattleEndPopup.h"

#include "frameworks/ui/SceneManager/Transition.h"
#include "frameworks/ui/Utils/ListItemGenerator.h"
#include "hexgame/UI/PopupStaggerScaleDynamic.h"
#include "hexgame/UI/UITholmItem.h"

namespace Tarnholm {

DESCRIBE(UIBattleEndPopup) {
  BASE(UIPopup);
  FIELDS(_lstItemGen, _popupStaggerScaleDynamic, _sound);
}

void UIBattleEndPopup::OnShowing() {
  UIPopup::OnShowing();
  PlaySound(_sound);
  SetupReward();
  if (_popupStaggerScaleDynamic) _popupStaggerScaleDynamic->Play();
}

void UIBattleEndPopup::SetupReward() {
  if (!_lstItemGen) return;
  const Param* param = ParameterAs<Param>();
  const std::vector<TholmItemInfo> rewards = param ? param->Rewards : std::vector<TholmItemInfo>();
  _lstItemGen->Owner()->SetActive(!rewards.empty());
  auto reward = rewards.begin();
  for (auto* item : _lstItemGen->Setup<UITholmItem>(static_cast<int>(rewards.size()))) item->Setup(*reward++);
}

// It stays until the way back has covered it; the other popups go with their scene.
void UIBattleEndPopup::OnCloseClick() {
  Orvo::UI::Transition::Load("scene_main");
}

}  // namespace Tarnholm
