/*
 * Chooses the panel that describes a building and fills the standard one with its name, text,
 * card, current values and buff line. The bubble offers the building to its panels in list order,
 * the first to accept draws it, and then the content pops in. A null building hides the bubble.
 */
#include "hexgame/UI/UIBuildingInfoBubble.h"

#include <algorithm>

#include "engine/ui/Label.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/Utils/ListItemGenerator.h"
#include "hexgame/Building/BuildingController.h"
#include "hexgame/UI/BuildingInfo.h"
#include "hexgame/UI/UIBuildingCard.h"
#include "hexgame/UI/UIBuildingStatsItem.h"

namespace Tarnholm {

DESCRIBE(UIBuildingInfoPanel) {}
DESCRIBE(UIBuildingInfoStatsPanel) {
  BASE(UIBuildingInfoPanel);
  FIELDS(_txtName, _txtDesc, _buffDescPanel, _txtBuffDesc, _card, _statsGenerator, _starFormat);
}
DESCRIBE(UIBuildingInfoBubble) {
  FIELDS(_transContent, _panels);
}

void UIBuildingInfoBubble::Show(BuildingController* building) {
  // Stopped first, since a tween left from the last call would go on scaling the content after it
  // is reset to 0.
  _showTween.Kill();
  Owner()->SetActive(building != nullptr);
  if (!building) return;
  UIBuildingInfoPanel* chosen = nullptr;
  for (UIBuildingInfoPanel* panel : _panels) {
    if (!chosen && panel->CanShow(*building)) {
      chosen = panel;
    } else {
      panel->Hide();
    }
  }
  if (chosen) chosen->Show(*building);
  _transContent->SetLocalScale(0);
  _showTween = ScaleTo(_transContent, 1, 0.3f).SetEase(engine::Ease::OutBack);
}

void UIBuildingInfoStatsPanel::Show(BuildingController& building) {
  UIBuildingInfoPanel::Show(building);
  _txtName->SetText(BuildingInfo::GetName(building.ID()) + Orvo::Format(_starFormat, building.Star()));
  _txtDesc->SetText(BuildingInfo::GetDescription(building));
  _card->Setup(building.ID(), building.Star(), building.Config());

  using enum BuildingStats;
  std::vector<BuildingStats> stats = BuildingInfo::GetStats(building.ID(), building.Config());
  std::erase_if(stats, [&](BuildingStats stat) {
    // These three stay in the list even at zero; other stats are dropped at zero or below.
    bool isShownAtZero = stat == TilesExpanded || stat == GoldSaved || stat == MaxUnit;
    return !isShownAtZero && BuildingInfo::GetValue(stat, building) <= 0;
  });
  // Walks in step with the items, whose number is taken after the filter so that both end
  // together.
  auto stat = stats.begin();
  for (auto* item : _statsGenerator->Setup<UIBuildingStatsItem>(static_cast<int>(stats.size()))) {
    item->Setup(*stat, BuildingInfo::GetValue(*stat, building));
    ++stat;
  }
  std::string buff = BuildingInfo::GetBuffText(building);
  _txtBuffDesc->SetText(buff);
  _buffDescPanel->SetActive(!buff.empty());
}

}  // namespace Tarnholm
