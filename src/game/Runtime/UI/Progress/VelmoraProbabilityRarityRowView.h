#pragma once

#include <functional>
#include <string>

#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/Runtime/Data/VelmoraEnums.h"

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

  VelmoraRarity _boundRarity = VelmoraRarity::Common;
  bool _autoFilterSelected = false;
  engine::Callback<void(VelmoraRarity, bool)> _onAutoFilterChanged;
  engine::Tween _applyEffectTween;
};

}  // namespace Quillora::UI
