/*
 * Pages through the egg chances of one dungeon mode, with a page for each record in the table. On
 * showing, it settles the mode, gathers that mode's records in order of unlocking and opens the
 * page that fits the player's progress. The opening and both buttons go through ShowLevel, which
 * clamps the index, switches the buttons and passes the record on to BindRarityRows. The rows are
 * cloned once and filled anew for each page.
 */
#include "game/Runtime/UI/Dungeon/VelmoraEggProbabilityInfoPopup.h"

#include <algorithm>
#include <tuple>

#include "engine/base/Text.h"
#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/Config/DungeonTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Dungeon/VelmoraDungeonRuntimeService.h"
#include "game/Runtime/UI/CommonControls.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(VelmoraEggProbabilityRarityRowView) {
  FIELDS(_imgRarity, _imgEgg, _txtRarityName, _txtCurrentPercent);
}

// The percent is already on a scale of 100, so 12.5 reads "12.5%" and 3 reads "3%"; a negative one
// reads "0%". The rarity's name also picks the egg's icon.
void VelmoraEggProbabilityRarityRowView::Bind(const std::string& rarityName, const Sprite* rarityBackground,
                                              float percent) {
  ShowSprite(_imgRarity, rarityBackground);
  ShowSprite(_imgEgg, CommonIcons::GetAnyCase("icon_egg_" + rarityName));
  if (_txtRarityName) _txtRarityName->SetText(IsBlank(rarityName) ? "Unknown" : rarityName);
  if (_txtCurrentPercent) _txtCurrentPercent->SetText(Orvo::Format("{0:0.##}%", std::max(0.0f, percent)));
}

DESCRIBE(VelmoraEggProbabilityInfoPopup) {
  BASE(UIPopup);
  FIELDS(_txtDifficultyStage, _btnBack, _btnNext, _rarityRowsContainer, _rarityRowTemplate);
  METHODS(OnBtnBackClick, OnBtnNextClick);
}

void VelmoraEggProbabilityInfoPopup::OnShowing() {
  UIPopup::OnShowing();
  auto* param = ParameterAs<VelmoraEggProbabilityInfoPopupParam>();
  // A missing parameter or a blank mode falls back to "BossRush". The levels must be rebuilt
  // before the index is resolved, since it is a position in that list.
  _modeId = param && !IsBlank(param->ModeId) ? std::string(Trim(param->ModeId)) : "BossRush";
  RebuildProbabilityLevels();
  ShowLevel(ResolveAppliedLevelIndex());
}

void VelmoraEggProbabilityInfoPopup::RebuildProbabilityLevels() {
  _sortedProbabilityLevels.clear();
  if (const auto& table = VelmoraConfigManager::DungeonBossEggProbability) {
    // Keeps addresses, not copies: GetByMode has to give out the table's own records, and they
    // must stay in place while the popup uses them.
    for (const auto& level : table->GetByMode(_modeId)) _sortedProbabilityLevels.push_back(&level);
  }
  auto unlocked = [](Level level) {
    // Compares chapter, then stage, then level, so 1-10 comes before 2-1. Values below 1 count as
    // 1, just as ShowLevel prints them.
    return std::tuple(std::max(level->UnlockChapter, 1), std::max(level->UnlockStage, 1), level->Level);
  };
  std::stable_sort(_sortedProbabilityLevels.begin(), _sortedProbabilityLevels.end(),
                   [&](Level a, Level b) { return unlocked(a) < unlocked(b); });
}

// The one that holds for how far the player has got in this dungeon.
int VelmoraEggProbabilityInfoPopup::ResolveAppliedLevelIndex() const {
  int chapter = 1, stage = 1;
  VelmoraDungeonRuntimeService* dungeons = VelmoraDungeonRuntimeService::Instance();
  if (dungeons) dungeons->InitializeRuntime();
  const int won = dungeons ? dungeons->GetLastCompletedStage(_modeId) : 0;
  // With nothing won, progress stays at 1-1. If the stage can't be split, its number counts within
  // chapter 1: 7 becomes 1-7.
  if (won > 0 && !dungeons->TryResolveChapterStage(_modeId, won, chapter, stage)) chapter = 1, stage = won;
  if (!VelmoraConfigManager::DungeonBossEggProbability) return 0;
  Level applied = VelmoraConfigManager::DungeonBossEggProbability->ResolveForProgress(
      _modeId, std::max(chapter, 1), std::max(stage, 1));
  // Compares addresses, so it finds only a record that the list itself points to; otherwise the
  // first page opens.
  auto found = std::find(_sortedProbabilityLevels.begin(), _sortedProbabilityLevels.end(), applied);
  return found == _sortedProbabilityLevels.end() ? 0
                                                 : static_cast<int>(found - _sortedProbabilityLevels.begin());
}

void VelmoraEggProbabilityInfoPopup::ShowLevel(int index) {
  // An empty list gives -1: the index then stays 0, both buttons hide, and the null level shows a
  // dash and zero chances.
  const int last = static_cast<int>(_sortedProbabilityLevels.size()) - 1;
  _displayedLevelIndex = std::clamp(index, 0, std::max(last, 0));
  if (_btnBack) _btnBack->Owner()->SetActive(_displayedLevelIndex > 0);
  if (_btnNext) _btnNext->Owner()->SetActive(_displayedLevelIndex < last);
  Level level = last < 0 ? nullptr : _sortedProbabilityLevels[static_cast<size_t>(_displayedLevelIndex)];
  if (_txtDifficultyStage) {
    _txtDifficultyStage->SetText(level ? Orvo::Format("DIFFICULTY {0}-{1}", std::max(level->UnlockChapter, 1),
                                                      std::max(level->UnlockStage, 1))
                                       : "DIFFICULTY -");
  }
  BindRarityRows(level);
}

void VelmoraEggProbabilityInfoPopup::BindRarityRows(Level level) {
  if (!_rarityRowsContainer || !_rarityRowTemplate) return;
  _rarityRowTemplate->Owner()->SetActive(false);
  constexpr int Count = static_cast<int>(PetRarity::Mythic);
  while (static_cast<int>(_runtimeRarityRows.size()) < Count) {
    // The template was switched off above, so its clone has to be switched on.
    SceneObject* row = Clone(_rarityRowTemplate->Owner(), _rarityRowsContainer);
    row->SetActive(true);
    _runtimeRarityRows.emplace_back(row->GetComponent<VelmoraEggProbabilityRarityRowView>());
  }
  // Rarities count from 1, rows from 0: rarity 1 goes into row 0.
  for (int i = 1; i <= Count; ++i) {
    const auto rarity = static_cast<PetRarity>(i);
    const float weight = level ? level->ParseRarityWeights().Get(rarity) : 0;
    // They wear the frame of the spells' rarity of the same number.
    const Sprite* frame = CommonIcons::GetAnyCase("bg_rect_" + EnumName(static_cast<VelmoraRarity>(i)));
    _runtimeRarityRows[static_cast<size_t>(i - 1)]->Bind(EnumName(rarity), frame, weight);
  }
}

}  // namespace Quillora::UI
