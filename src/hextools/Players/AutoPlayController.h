#pragma once

#include <optional>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/Hex/HexCoord.h"

namespace Tarnholm {

// Plays a battle by itself, with the shop and the perks as a player has them: it buys whatever stands first
// in its list and puts it where its neighbours suit it best. Scripts call it autoplay.
//
// It judges places by fixed rules of thumb, not by what buildings say of themselves as HumanPlayer does, so
// its battles stay comparable when those change.
class AutoPlayController : public engine::Component {
  COMPONENT(AutoPlayController)
protected:
  void OnUpdate() override;

private:
  // A place on the board for an offer.
  struct Spot {
    HexCoord Coord;
    float Score = 0;
  };

  bool ChoosePerk();  // answers whether there are any to choose from
  void Buy();
  std::optional<Spot> FindBestSpot(const ConfigBuildingRecord& row) const;
  float GetScore(const ConfigBuildingRecord& row, const std::vector<HexCoord>& around) const;

  float _actionInterval = 0.25f;
  float _roguelitePickDelay = 0.35f;
  std::vector<BuildingType> _buildingTypePriority{
      BuildingType::Economy, BuildingType::Military, BuildingType::Workshop,       BuildingType::Main,
      BuildingType::Tower,   BuildingType::Resource, BuildingType::EnemySpawnGate, BuildingType::Obstacle};

  float _timer = 0, _rogueliteTimer = 0;
};

}  // namespace Tarnholm
