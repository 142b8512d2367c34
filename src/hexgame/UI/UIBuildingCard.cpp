/*
 * Fills a building card from an id, a star and a config row, which may be null.
 */
#include "hexgame/UI/UIBuildingCard.h"

#include <algorithm>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "hexgame/Config/ConfigBuilding.h"
#include "hexgame/UI/Icons.h"

namespace Tarnholm {

DESCRIBE(UIBuildingCard) {
  FIELDS(_imgIcon, _levelTag, _txtLevel, _tagMilitary, _tagEconomy, _tagWorkshop, _tagCastle);
}

void UIBuildingCard::Setup(const std::string& id, int star, const ConfigBuildingRecord* config) {
  std::string name = "icon_" + id + "_";
  // Tries the star's own picture, then that of star 1, then the bare id: "Farm" at star 3 asks for
  // icon_Farm_3, icon_Farm_1 and Farm.
  if (!ShowIcon(_imgIcon, name + std::to_string(std::max(1, star))) && !ShowIcon(_imgIcon, name + "1")) {
    ShowIcon(_imgIcon, id);
  }
  // With no config row nothing matches, so every tag is off.
  auto is = [&](BuildingType type) { return config && config->Type == type; };
  _tagMilitary->SetActive(is(BuildingType::Military));
  _tagEconomy->SetActive(is(BuildingType::Economy));
  _tagWorkshop->SetActive(is(BuildingType::Workshop));
  _tagCastle->SetActive(is(BuildingType::Main));
  _levelTag->SetActive(is(BuildingType::Main) || is(BuildingType::Military));
  _txtLevel->SetText(std::to_string(star));
}

}  // namespace Tarnholm
