#pragma once

#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"
#include "game/Runtime/UI/Effects/UISleepZzzEffect.h"

namespace Quillora::UI {

// What the chest has collected while the player did something else, "VelmoraIdleReward".
class VelmoraIdleRewardPopup : public Orvo::UI::UIPopup {
  COMPONENT(VelmoraIdleRewardPopup)
public:
  void Refresh();
  void OnBtnCollectClick();
  static void ShowIdleRewardStageLockedAlert();

protected:
  void OnInit() override;
  void OnShowing() override;
  void OnHidden() override;

private:
  // A ring that fills once in each interval, going on by itself between two refreshes.
  struct Ring {
    engine::Image* Image;
    engine::Tween& Tween;
    float Interval;
  };

  bool HasReferences() const;
  bool IsIdleRewardFeatureUnlocked() const;
  engine::Routine CoRefresh();
  void SyncIntervalProgressTween(Ring ring, float elapsed, bool isCapped);
  void StopProgressTweens();
  void PlayClaimFx(int64_t essence, int64_t gold);

  engine::Ref<engine::Label> _txtCollecting;  // before the time
  engine::Ref<engine::Label> _txtCollectionTime, _txtEssenceRate, _txtGoldRate, _txtPendingEssence,
      _txtPendingGold;
  engine::Ref<engine::Image> _imgEssenceProgress, _imgGoldProgress;
  engine::Ref<engine::Button> _btnCollect;
  engine::Ref<engine::RectTransform> _essenceFxSource, _goldFxSource;  // none: the amounts
  engine::Ref<UISleepZzzEffect> _sleepZzzEffect;
  engine::Color _rateActiveColor{0, 1, 0.05882353f, 1};
  engine::Color _rateInactiveColor{0.54901963f, 0.54901963f, 0.54901963f, 1};

  engine::Ref<VelmoraPrototypeGame> _game;
  engine::RoutineHandle _refreshRoutine;
  engine::Tween _essenceProgressTween, _goldProgressTween;
};

}  // namespace Quillora::UI
