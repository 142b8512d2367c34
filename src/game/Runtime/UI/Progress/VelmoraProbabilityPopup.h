#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"
#include "game/Runtime/UI/CommonControls.h"
#include "game/Runtime/UI/UIGlobal/UICurrencyBar.h"

namespace Quillora {
class VelmoraProbabilitySystem;
struct ConfigProbabilityLevelRecord;
}  // namespace Quillora

namespace Quillora::UI {

// One rarity with its chances: of the spell book now and at its next level, with a tick for a filter, or of a
// dungeon's eggs.
class VelmoraProbabilityRarityRowView : public engine::Component {
  COMPONENT(VelmoraProbabilityRarityRowView)
public:
  using FilterChanged = std::function<void(VelmoraRarity rarity, bool isSelected)>;

  void Bind(VelmoraRarity rarity, const engine::Sprite* raritySprite, float currentPercent,
            float nextPercent);
  void BindAutoCraftFilter(VelmoraRarity rarity, const engine::Sprite* raritySprite, float percent,
                           bool isSelected, engine::CallbackOwner owner, FilterChanged onAutoFilterChanged);
  void BindDungeonEggProbability(const std::string& rarityName, const engine::Sprite* raritySprite,
                                 float percent);

  // Grows and flashes once, in real time.
  engine::Tween PlayApplyUpgradeEffect(float durationSeconds, float scaleMultiplier, float flashPeakAlpha);
  void ResetApplyUpgradeEffectVisual();

protected:
  void OnWake() override;
  void OnDisable() override { ResetApplyUpgradeEffectVisual(); }

private:
  void BindLook(VelmoraRarity rarity, const engine::Sprite* raritySprite, const std::string& name);
  void BindRowButton(bool interactable);
  void OnBtnRowClick();
  void ShowSelection();

  engine::Ref<engine::Button> _btnRow;  // none: its own
  engine::Ref<engine::Image> _imgRarity, _imgIconRarity;
  engine::Ref<engine::Label> _txtRarityName, _txtCurrentPercent, _txtNextPercent;
  engine::Ref<engine::Image> _imgFlash;  // none: "ImgFlash"
  engine::Color _riseColor, _fallColor;  // of a chance that changes with the next level

  VelmoraRarity _boundRarity = VelmoraRarity::Common;
  bool _autoFilterSelected = false;
  engine::Callback<void(VelmoraRarity, bool)> _onAutoFilterChanged;
  engine::Tween _applyEffectTween;
};

// The spell book's level, "ProbabilityInfomation": how likely each rarity is now and at the next level, and
// the way there. An upgrade is paid, takes its time or gems, and is then applied by hand.
class VelmoraProbabilityPopup : public Orvo::UI::UIPopup {
  COMPONENT(VelmoraProbabilityPopup)
public:
  void Refresh();
  void OnBtnTierUpClick();
  void OnBtnTierUpFreeClick() { OnBtnTierUpClick(); }
  void AskToSkip();  // if that costs much
  void OnBtnSkipClick();
  void OnBtnSkipFreeClick() { OnBtnSkipClick(); }
  void OnBtnApplyUpgradeClick();

protected:
  void OnInit() override;
  void OnShowing() override;
  void OnHidden() override;

private:
  // What the levels and rows show.
  struct ProbabilityDisplayState {
    int CurrentLevel = 1;
    const ConfigProbabilityLevelRecord* CurrentConfig = nullptr;
    const ConfigProbabilityLevelRecord* NextConfig = nullptr;  // none: this is the last one
  };

  bool HasReferences() const;
  void EnsureRarityRows();
  static ProbabilityDisplayState CaptureProbabilityDisplayState(const VelmoraProbabilitySystem& probability);
  void ShowLevels(const ProbabilityDisplayState& state);
  void BindRow(size_t index, const ProbabilityDisplayState& state);
  void RefreshUpgrade(const VelmoraProbabilitySystem& probability, const ProbabilityDisplayState& state);
  engine::Routine PlayApplyUpgradeEffectSequence();
  engine::Routine PlayApplyUpgradeEffectForRow(size_t index, ProbabilityDisplayState state);
  void StopApplyUpgradeEffectSequence();
  std::string TellOfGoldToCome() const;  // if it is missing

  engine::Ref<engine::Label> _txtGoal;
  int _shownGoalOf = 0;  // the level
  engine::Ref<engine::Label> _txtCurrentLevel, _txtNextLevel;
  engine::Ref<engine::SceneObject> _rootNoUpgrade, _rootUpgrading, _rootApplyUpgrade;
  engine::Ref<UITextCost> _txtUpgradeCost;
  engine::Ref<engine::Label> _txtUpgradeTime;
  engine::Ref<engine::Button> _btnTierUp, _btnTierUpFree;
  engine::Ref<engine::Label> _txtNoUpgradeMax;
  engine::Ref<UITextCost> _txtSkipCostGem;
  engine::Ref<engine::Button> _btnSkip, _btnSkipFree;
  engine::Ref<engine::Button> _btnApplyUpgrade;
  engine::Ref<engine::Slider> _sldCooldown;
  engine::Ref<engine::SceneObject> _objCooldownComplete;  // in place of its filling
  engine::Ref<engine::Label> _txtCooldown;
  engine::Ref<engine::SceneObject> _rarityRowsContainer;
  engine::Ref<VelmoraProbabilityRarityRowView> _rarityRowTemplate;
  float _applyRowEffectDuration = 0.24f;
  float _applyRowStaggerDelay = 0.05f;
  float _applyRowScaleMultiplier = 1.08f;
  float _applyRowFlashPeakAlpha = 0.9f;

  engine::Ref<VelmoraPrototypeGame> _game;
  std::vector<engine::Ref<VelmoraProbabilityRarityRowView>> _runtimeRarityRows;
  engine::RoutineHandle _applySequence;
  std::vector<engine::RoutineHandle> _rowRoutines;
  int _pendingRows = 0;
  bool _isApplyUpgradeEffectRunning = false;  // nothing else changes what is shown meanwhile
};

}  // namespace Quillora::UI
