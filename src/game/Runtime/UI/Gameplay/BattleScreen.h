#pragma once

#include <algorithm>
#include <set>
#include <string>
#include <string_view>

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/UI/CommonControls.h"
#include "game/Runtime/UI/Gameplay/UISpellSlots.h"

// What the screens over the battle share: the campaign's and the dungeons'.

namespace Quillora::UI {

// Covers the screen with black and one line of text while the battle moves elsewhere, and goes by itself. It
// only catches taps while it is fully shown. Counts real time.
class VelmoraGameplayLoadingOverlay : public engine::Component {
  COMPONENT(VelmoraGameplayLoadingOverlay)
public:
  bool HasValidReferences() const { return _fadeGroup && _imgLoadingBlackLayer && _txtLoadingInfo; }
  float TotalDisplayDuration() const;  // seconds from the show to the end of the fade
  float SecondsUntilCovered() const { return _after + std::max(0.0f, _loadingFadeDuration); }
  // Fades in after `after` seconds; while it is shown already, only its text changes. `fromDark`: it is there
  // at once, since the screen was dark before. A tip that the player hasn't read yet keeps it longer.
  void Show(std::string_view loadingText, bool fromDark = false, const std::string& tip = {},
            float after = 0);
  float SecondsForTip() const;  // how much longer a new tip keeps it
  // Shows the wizard cheering on the cover. Without this call he is shown on his way.
  void Celebrate(const char* sound = "sfx_victory");
  void Mourn() { ShowOnly(_objDefeat); }
  void Stay() { _stays = true; }  // until its screen is hidden
  void GoDark();                  // before a dimmed window takes its place
  bool IsShown() const { return _running.IsRunning(); }
  bool IsTelling() const { return IsShown() && _txtTip && !_txtTip->Text().empty(); }
  void HideImmediate();

protected:
  void OnDisable() override { HideImmediate(); }

private:
  engine::Routine ShowThenHide();
  engine::Routine Fade(bool show);
  void SetShown(float shown);  // 0 to 1
  void SetBlocking(bool blocks);
  void ShowOnly(engine::SceneObject* mood);

  engine::Ref<engine::CanvasGroup> _fadeGroup, _sceneGroup;  // the whole cover; the picture on it
  engine::Ref<engine::Image> _imgLoadingBlackLayer;
  engine::Ref<engine::Label> _txtLoadingInfo, _txtTip;
  engine::Ref<engine::SceneObject> _objTip, _objOnHisWay, _objCelebration, _objDefeat, _objDark;
  float _loadingFadeDuration = 0.2f;
  float _loadingAutoHideDelay = 1, _tipSeconds = 1.5f;

  std::set<std::string> _readTips;
  bool _isTipNew = false, _stays = false;
  float _shown = 0, _after = 0;
  engine::RoutineHandle _running;
};

// The waves of a stage as marks on a bar. Where the wave goes on within a stage it glides from mark to mark;
// anything else is shown at once.
//
// What the scene leaves out is looked up: a slider on the same object, the children "Milestones" (with an
// image for each mark) and "TxtProgress".
class VelmoraWaveMilestoneProgressUI : public engine::Component {
  COMPONENT(VelmoraWaveMilestoneProgressUI)
public:
  void SetProgress(int currentWave, int maxWave);
  // For code that makes the bar itself. Shows the progress anew.
  void SetupReferences(engine::Slider* slider, engine::RectTransform* milestoneContainer,
                       std::vector<engine::Ref<engine::Image>> milestones, engine::Label* txtProgress);

protected:
  void OnWake() override { ResolveReferences(); }
  void OnDisable() override { Forget(); }

private:
  enum class MilestoneState : uint8_t { Passed, Current, Upcoming };
  struct Progress {
    int Wave = -1, Count = -1;
    bool operator==(const Progress&) const = default;
  };

  void ResolveReferences();
  void Forget();
  void ApplyAtOnce(Progress progress);
  engine::Routine Animate();
  engine::Routine Slide(int wave, int count);
  void DrawMilestones(int count, int passed, int current);
  void ShowText(Progress progress);
  void Punch(int wave);
  const engine::Sprite* SpriteOf(MilestoneState state) const;

  engine::Ref<engine::Slider> _slider;
  engine::Ref<engine::RectTransform> _milestoneContainer;
  std::vector<engine::Ref<engine::Image>> _milestones;
  engine::Ref<engine::Label> _txtProgress;
  const engine::Sprite *_milestonePassedSprite = nullptr, *_milestoneCurrentSprite = nullptr,
                       *_milestoneUpcomingSprite = nullptr;
  std::string _progressTextFormat = "{0}/{1}";
  float _sliderTweenStepDuration = 0.5f;
  engine::Ease _sliderTweenEase = engine::Ease::Linear;
  float _milestonePunchDuration = 0.2f;
  engine::Vector3 _milestonePunchScale{0.15f, 0.15f, 0};
  int _milestonePunchVibrato = 8;
  float _milestonePunchElasticity = 1;

  Progress _wanted, _shown;
  bool _loggedMissingMilestones = false;
  engine::RoutineHandle _animation;
  engine::Tween _sliderTween, _milestonePunchTween;
};

// Base of both: the spells, the cover, and the texts that it lends to the battle while it is shown.
class BattleScreen : public Orvo::UI::UIPopup {
  COMPONENT(BattleScreen)
public:
  VelmoraPrototypeGame* Game() const { return _game; }
  // Reads everything anew before this frame is drawn, however often it is called.
  void Refresh() { _isStale = true; }

  // For slots that a scene has wired to them.
  void OnBtnEquipSlot0() { _slots.HandleClicked(0); }
  void OnBtnEquipSlot1() { _slots.HandleClicked(1); }
  void OnBtnEquipSlot2() { _slots.HandleClicked(2); }
  void OnBtnEquipSlot3() { _slots.HandleClicked(3); }
  void OnBtnEquipSlot4() { _slots.HandleClicked(4); }
  void OnBtnEquipSlot5() { _slots.HandleClicked(5); }
  void OnBtnEquipSlot6() { _slots.HandleClicked(6); }
  void OnBtnEquipSlot7() { _slots.HandleClicked(7); }

protected:
  void OnShowing() override;
  void OnHidden() override;
  void OnLateUpdate() override;

  virtual void RefreshNow() {}
  bool IsWindowOpen() const;  // over it
  bool HasSlotsAndCover();

  engine::Ref<VelmoraPrototypeGame> _game;  // none: the scene's
  GameplaySlots _slots;
  engine::Ref<VelmoraGameplayLoadingOverlay> _loadingOverlay;

private:
  engine::Ref<UIFloatingTextManager> _healFloatingTextManager;
  bool _isStale = false;
};

}  // namespace Quillora::UI
