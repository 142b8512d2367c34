#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/Pointer.h"
#include "frameworks/core/Utils/RandomPicks.h"
#include "frameworks/ui/ExpBar.h"
#include "game/Runtime/Battle/VelmoraFighterRenderers.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/UI/Effects/UIFlyEffect.h"

// Rewards written as text, a troop's weapon, and small controls that our screens have no place for.

namespace Quillora {

// Random picks, and rewards written as "gold:10_20;gem:1_2".
struct TholmUtils : Orvo::RandomPicks {
  // Merges entries with the same id into one with their total.
  static std::vector<QLItemInfo> MergeItemInList(const std::vector<QLItemInfo>& lstItem);

  // The quantity is drawn from the range that the text gives. Entries without one are left out.
  static std::vector<QLItemInfo> ParseStringToListItemInfo(std::string_view str);
  static std::optional<QLItemInfo> ParseStringToItemInfo(std::string_view str);
};

// One that looks like its owner: wears the skin of a kind of unit and those of its equipment.
class VelmoraTroopWeaponRenderer : public VelmoraWeaponRenderer {
  COMPONENT(VelmoraTroopWeaponRenderer)
public:
  void Idle() override;  // also turns it back to how it rests
  // Of an evolved unit the skin's name ends in "_1". Skins that the rig doesn't have are left out.
  void UpdateSkin(const std::string& unitSkinName, const std::vector<std::string>& equipmentSkins,
                  int evolveLevel);

private:
  void Rest();

  engine::Vector3 _defaultLocalPosition;
  float _defaultRotation = 0;
  bool _isInitialized = false;
};

}  // namespace Quillora

namespace Quillora::UI {

// Plays a sound when its element is tapped.
class UIButtonSfx : public engine::Component, public engine::ClickListener {
  COMPONENT(UIButtonSfx)
public:
  void OnPointerClick(const engine::PointerEvent& event) override;

private:
  std::string _sfxName;
};

class VelmoraExpSliderUI : public Orvo::UI::ExpSlider {
  COMPONENT(VelmoraExpSliderUI)
};

class VelmoraLevelProgressor : public Orvo::UI::LevelBar {
  COMPONENT(VelmoraLevelProgressor)
};

// Its names in the templates of single effects.
class UICurrencyBurstIconItem : public UIFlyingIcon {
  COMPONENT(UICurrencyBurstIconItem)
};

class VelmoraEnemyKillGoldDropItemView : public UIFlyingIcon {
  COMPONENT(VelmoraEnemyKillGoldDropItemView)
};

class VelmoraSellGoldBurstItemView : public UIFlyingIcon {
  COMPONENT(VelmoraSellGoldBurstItemView)
};

}  // namespace Quillora::UI
