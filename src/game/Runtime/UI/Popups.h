#pragma once

#include <any>
#include <string>

#include "frameworks/ui/UIPopup/UIPopup.h"

// The game's popups by their names.

namespace Quillora {

// None is a popup that a scene leaves out: nothing happens then.
enum class PopupName {
  None,
  VelmoraGameplay,
  VelmoraCraftChoice,
  ProbabilityInfomation,
  VelmoraDungeonList,
  VelmoraDungeonInfo,
  VelmoraDungeonReward,
  VelmoraDungeonFail,
  VelmoraDungeonGameplay,
  PetPopup,
  VelmoraAutoCraftSetting,
  EggInfo,
  PetInfo,
  RewardPopup,
  RewardPet,
  PetUpgrade,
  EggProbabilityInfo,
  VelmoraCraftPendingEquip,
  VelmoraIdleReward,
  VelmoraSpellInfo
};

namespace PopupNameExtensions {
// The name under which the popup is found; empty for None.
std::string ToConfigName(PopupName name);
}  // namespace PopupNameExtensions

namespace UI {

void ShowPopup(PopupName name, std::any param = {});
// For the buttons of a screen. Does nothing if another popup is about to open.
void OpenFromScreen(PopupName name, std::any param = {});
// Once it has fully appeared.
Orvo::UI::UIPopup* FindVisiblePopup(PopupName name);
// Whatever it is doing, if it was ever shown.
Orvo::UI::UIPopup* FindPopup(PopupName name);

}  // namespace UI

}  // namespace Quillora
