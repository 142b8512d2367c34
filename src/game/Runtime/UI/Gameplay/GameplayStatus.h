#pragma once

#include <string>
#include <vector>

#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"

namespace Quillora::UI {

// The waves of a stage as marks on a bar. Where the wave goes on within a stage it glides from mark to mark;
// anything else is shown at once.
//
// What the scene leaves out is looked up: a slider on the same object, the children "Milestones" (with an
// image for each mark) and "TxtProgress".
class VelmoraWaveMilestoneProgressUI : public engine::Component {
  COMPONENT(VelmoraWaveMilestoneProgressUI)
public:
  void SetProgress(int currentWave, int maxWave);
  // For code that puts the bar together; begins afresh.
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

// What would help somebody who has just lost, and where on the screen he finds it.
struct DefeatAdvice {
  std::string Text;
  engine::Ref<engine::SceneObject> Place;  // may be none
};

// The part of the gameplay screen that tells where the player stands: the battle and its waves, and the
// buttons that appear as features open, with their red dots.
struct GameplayStatus {
  engine::Ref<engine::Label> _txtStageWave;
  engine::Ref<VelmoraWaveMilestoneProgressUI> _waveStageProgressUI;
  engine::Ref<engine::Label> _txtProbability, _txtProbabilityCooldown;
  engine::Ref<engine::Button> _btnProbabilityUpgrade;
  engine::Ref<engine::SceneObject> _objProbabilityUpgradeNotification;
  engine::Ref<engine::Button> _btnClaimIdle;
  engine::Ref<engine::SceneObject> _objIdleRewardNotification;
  engine::Ref<engine::Label> _txtIdleTime;
  engine::Ref<engine::Button> _btnAutoCraft;
  engine::Ref<engine::SceneObject> _objAutoCraftWaitUnlockStage, _objAutoCraftStateOff, _objAutoCraftStateOn,
      _objAutoCraftUnlockNotification;
  DESCRIBED(GameplayStatus)

  void FindParts();
  bool HasReferences() const { return _txtStageWave && _waveStageProgressUI; }
  void Refresh(VelmoraPrototypeGame& game);
  void RefreshProbabilityCooldownText(const VelmoraPrototypeGame* game);
  void HideNotifications();
  void PointAtAutoCraft() const { PointAt(_btnAutoCraft ? _btnAutoCraft->Owner() : nullptr); }
  static void PointAt(engine::SceneObject* place);  // it jumps a few times; nothing for none
  // All that would help now, the best first; never empty.
  std::vector<DefeatAdvice> AdviseAfterDefeat(const VelmoraPrototypeGame& game) const;

  // Who waits at the end of the land, or right there; empty where nobody knows its name.
  static std::string TellOfKing(const VelmoraBattleManager& battle, int chapter, int stage);
  static bool IsKingsBattle(int chapter, int stage);
  // The book learns, and could be done for a tenth of the player's gems, or less.
  static bool IsSkipCheap(const VelmoraPrototypeGame& game);

  // Gates look at where the battle is now, so a feature can close again when the player falls back.
  static bool IsFeatureReached(const VelmoraPrototypeGame* game, GameplayFeatureType feature);
  // Opened once, it stays open.
  static bool CanOpenAutoCraftSetting(const VelmoraPrototypeGame* game);
  // Rounded up to its two largest parts: "1h 2m".
  static std::string FormatDurationShort(float seconds);

private:
  void RefreshAutoCraftButtonState(bool isOn, bool canOpen);
  bool ShouldShowProbabilityUpgradeNotification(const VelmoraPrototypeGame& game) const;
  bool ShouldShowAutoCraftUnlockNotification(VelmoraPrototypeGame& game) const;
};

}  // namespace Quillora::UI
