#pragma once

#include "frameworks/ui/UIPopup/UIPopup.h"

namespace engine {
class Label;
class Slider;
}  // namespace engine

namespace Tarnholm {

class BuildingController;
class BuildingManager;
class BuffManager;
class LevelProgressor;
class StageManager;
class UIBuildingInfoBubble;

// Whose fighters are stronger now: the blue part of a bar against the red one. It turns red, and a word
// warns, when the castle is about to fall, however strong those are who stand elsewhere.
class UIBattleBalance : public engine::Component {
  COMPONENT(UIBattleBalance)
protected:
  void OnEnable() override;
  void OnUpdate() override;

private:
  void WatchCastle();

  engine::Ref<engine::Slider> _slider;
  engine::Ref<engine::SceneObject> _shown;  // from the first encounter on
  // Once the gates crumble it doesn't matter any more who is stronger, but how long they stand.
  engine::Ref<engine::SceneObject> _crumbling;
  engine::Ref<engine::Label> _txtCrumbling;
  std::string _crumblingFormat;
  float _untilLook = 0, _part = 0.5f;
  float _untilWarning = 0;
};

// What lies over the board during a battle: the next enemies, the perk level, the settings button, and what
// the dragged building does.
class UIGamePlayPopup : public Orvo::UI::UIPopup {
  COMPONENT(UIGamePlayPopup)
public:
  void OnBtnSettingClick();
  bool OnBackClick() override;
  void OnRogueliteLevelUp();
  void ShowBuildingInfoBubble(BuildingController* building);  // none hides it
  void HideBuildingInfoBubble() { ShowBuildingInfoBubble(nullptr); }

protected:
  void OnInit() override;
  void OnShowing() override;
  void OnHidden() override;
  void OnUpdate() override;

private:
  void SubscribeEvents();
  void UnsubscribeEvents();
  void OnRogueliteAddExp(int exp);
  void RefreshIncoming();
  std::string GetIncomingText() const;

  engine::Ref<engine::Label> _txtIncoming;
  engine::Ref<engine::SceneObject> _incomingRoot;  // shown while there is something to say
  float _incomingRefreshInterval = 0.2f;
  std::string _incomingFormat = "Enemy incoming in {0}";
  std::string _incomingNowText = "Enemy incoming!";
  std::string _incomingNoneText;
  engine::Color _incomingTimeNormalColor, _incomingTimeWarningColor{1, 0.35f, 0.35f, 1};
  engine::Ref<LevelProgressor> _sliderRoguelite;
  engine::Ref<UIBuildingInfoBubble> _uiBuildingInfoBubble;
  engine::Ref<engine::SceneObject> _messages;  // their place
  float _messagesY = 0, _messagesYBelowBubble = 0;

  float _incomingTimer = 0;
};

}  // namespace Tarnholm
