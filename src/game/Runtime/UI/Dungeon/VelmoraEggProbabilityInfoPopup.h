/*
 * Carries a dungeon mode into a popup, which turns it into a sorted list of levels and a current
 * index, and draws the chosen level through reusable row views. The buttons only pass a
 * neighbouring index to ShowLevel; clamping and redrawing happen there.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/Data/VelmoraDefine.h"

namespace Quillora {
// Naming the type is enough here, since the popup holds only pointers to it.
struct ConfigDungeonBossEggProbabilityRecord;
}

namespace Quillora::UI {

// For "EggProbabilityInfo": which eggs a dungeon's bosses leave behind.
struct VelmoraEggProbabilityInfoPopupParam {
  std::string ModeId;
};

class VelmoraEggProbabilityRarityRowView : public engine::Component {
  COMPONENT(VelmoraEggProbabilityRarityRowView)
public:
  void Bind(const std::string& rarityName, const engine::Sprite* rarityBackground, float percent);

private:
  engine::Ref<engine::Image> _imgRarity, _imgEgg;
  engine::Ref<engine::Label> _txtRarityName, _txtCurrentPercent;
};

// Which eggs a dungeon's bosses leave behind, "EggProbabilityInfo": one page for each level of difficulty.
class VelmoraEggProbabilityInfoPopup : public Orvo::UI::UIPopup {
  COMPONENT(VelmoraEggProbabilityInfoPopup)
public:
  void OnBtnBackClick() { ShowLevel(_displayedLevelIndex - 1); }
  void OnBtnNextClick() { ShowLevel(_displayedLevelIndex + 1); }

protected:
  void OnShowing() override;

private:
  using Level = const ConfigDungeonBossEggProbabilityRecord*;
  void RebuildProbabilityLevels();
  int ResolveAppliedLevelIndex() const;
  void ShowLevel(int index);
  void BindRarityRows(Level level);

  engine::Ref<engine::Label> _txtDifficultyStage;
  engine::Ref<engine::Button> _btnBack, _btnNext;
  engine::Ref<engine::SceneObject> _rarityRowsContainer;
  engine::Ref<VelmoraEggProbabilityRarityRowView> _rarityRowTemplate;

  // Not owned: these point into the config table and are gathered again on each showing.
  std::vector<Level> _sortedProbabilityLevels;
  // Grows to one row for each rarity and is then reused, in order of rarity.
  std::vector<engine::Ref<VelmoraEggProbabilityRarityRowView>> _runtimeRarityRows;
  std::string _modeId = "BossRush";
  // ShowLevel keeps it within the list, or at 0 when the list is empty.
  int _displayedLevelIndex = 0;
};

}  // namespace Quillora::UI
