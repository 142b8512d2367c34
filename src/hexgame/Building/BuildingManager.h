#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/tween/Ease.h"
#include "hexgame/Board/HexGridRenderers.h"
#include "hexgame/Building/BuildingBuffs.h"
#include "hexgame/Building/BuildingController.h"
#include "hexgame/Hex/HexGrid.h"

namespace TD {
class Radar;
}

namespace Tarnholm {

class HexGridBehaviour;

// The cells that a building covers, as offsets from its own: "0_0;1_0" or "0,0|1,0". Its own is always among
// them; what is no offset is left out.
std::vector<HexCoord> ParseFootprint(std::string text);
// "Blue;Neutral"; what is no area is left out.
std::vector<HexArea> ParseZones(std::string text);

enum class DropResult { Invalid, Placed, Merged };

struct BuildingUpgradeInfo {
  int NextStar = 0;
  int Cost = -1;  // -1: nothing to be bought
  bool CanAfford = false;
  bool IsMax = false;
};

// Knows which tile carries which building. Places, moves and upgrades them by the rules, and leads units
// around those that block the way.
class BuildingManager : public engine::Component {
  COMPONENT(BuildingManager)
public:
  // Raised when a castle's upgrade begins or is done: the shop offers its team buildings of this star from
  // now on.
  engine::Event<BuildingTeam, int> OnCastleStarChanged;
  // The building that is dragged now, or none.
  engine::Event<BuildingController*> OnDraggingChanged;

  static BuildingManager* InBattle();  // or none

  HexGridBehaviour* GridBehaviour() const { return _gridBehaviour; }
  HexGridSpriteRenderer* GridRenderer();
  float ReturnTweenDuration() const { return _returnTweenDuration; }
  // Changes whenever a building comes, goes, moves or gets another star, or tiles get other owners. What was
  // counted on the board holds until then.
  int BoardVersion() const { return _boardVersion; }

  // Buildings on the board, each once, in the order of their placing.
  const std::vector<BuildingController*>& Buildings() const { return _buildings; }
  BuildingController* TryGetBuildingAt(HexCoord coord) const { return _occupied.Get(coord); }  // or none
  HexTile* TryGetTile(HexCoord coord) const;                                                   // or none
  void RefreshSurroundings(const BuildingController& building, Surroundings& around) const;
  bool TryGetBuildingWorldCenter(const BuildingController* building, engine::Vector2& center) const;
  int GetTotalTroopLimit() const;
  int CountBuildingsById(BuildingId id, BuildingTeam team) const;
  int CountFreeLand() const;                               // tiles of the player's with nothing on them
  BuildingController* GetCastle(BuildingTeam team) const;  // the one with most stars, or none
  int GetCastleStar(BuildingTeam team) const;              // 0 without a castle

  // A new one from its pool, not yet on the board. None if the table doesn't have it at this star.
  static BuildingController* CreateBuilding(BuildingId id, int star);

  // Placing. Without its rules a building may stand in any zone, but never off the board or on another one.
  bool TryPlaceAtCoord(BuildingController* building, HexCoord coord, bool ignoreRules);
  void RemoveBuilding(BuildingController* building);
  // Lifts a building; `origin` is its tile, or none if it comes from the shop.
  bool TryBeginDrag(BuildingController* building, std::optional<HexCoord>& origin);
  // Where to drop it for a finger there: if it doesn't fit with its first cell under the finger, the nearest
  // place with another of its cells there.
  engine::Vector2 FindPlaceUnder(const BuildingController& building, engine::Vector2 finger) const;
  DropResult TryDrop(BuildingController* building, engine::Vector2 worldPosition);
  void RestoreToOrigin(BuildingController* building, std::optional<HexCoord> origin,
                       engine::Vector3 originPosition);
  void SetOnlyPlace(std::optional<HexCoord> coord) { _onlyPlace = coord; }  // a lesson wants it there
  void UpdateDragHighlight(BuildingController* building, engine::Vector2 worldPosition);
  void ClearDragHighlight();

  // Upgrades. The player upgrades the castle; all other buildings of its team follow it.
  bool TryGetUpgradeInfo(const BuildingController* building, BuildingUpgradeInfo& info) const;
  bool TryUpgradeFromPopup(BuildingController* building);
  void TryShowUpgradePopup(BuildingController* building);
  bool TryGetCastleUpgradeInfo(BuildingTeam team, BuildingUpgradeInfo& info) const;
  bool TryShowCastleUpgradePopup(BuildingTeam team);
  void HandleCastleUpgradeCompleted(BuildingController* castle);
  void RefreshUpgradeIndicators() { _indicatorsAreStale = true; }  // before the frame is drawn
  void RefreshActiveBuildingStats();

  // For troops and enemies.
  bool IsBlockedWorldPosition(engine::Vector2 worldPosition) const;
  // The next step of that length towards the target; false if there is none.
  bool TryGetMovePositionAvoidingBlocks(engine::Vector3 currentPosition, engine::Vector3 targetPosition,
                                        float moveDistance, engine::Vector3& movePosition) const;
  // For units that can't get on that way: the tiles to walk over until nothing stands between them and the
  // target.
  std::vector<engine::Vector2> FindWayAroundBlocks(engine::Vector2 place, engine::Vector2 target) const;
  // The radars of the horde's buildings that can shoot at this place.
  std::vector<const TD::Radar*> FindThreatsTo(engine::Vector2 place) const;

protected:
  void OnEnable() override;
  void OnStart() override;
  void OnLateUpdate() override;
  void OnDisable() override;

private:
  bool CanPlaceFootprint(const BuildingController& building, const std::vector<HexCoord>& footprint,
                         bool ignoreRules) const;
  bool CanDrop(const BuildingController& building, HexCoord anchor) const;
  void PlaceAtCoord(BuildingController& building, HexCoord coord);
  void TakeFromBoard(BuildingController& building);
  void NoteChange();
  void ListenToGold();
  void HandleGridUpdated();

  void UpdateUpgradeIndicators();
  void UpdateWorkshopFade(const BuildingController* dragged);
  std::vector<HexCoord> FindAdjacentCells(const std::vector<HexCoord>& footprint) const;
  bool TryGetUpgradeCost(const BuildingController& building, BuildingUpgradeInfo& info) const;
  bool IsBlocked(HexCoord coord) const;
  bool IsBlockedBetween(engine::Vector2 from, engine::Vector2 to) const;

  engine::Ref<HexGridBehaviour> _gridBehaviour;
  engine::Ref<HexGridSpriteRenderer> _gridRenderer;
  BoardHighlights _highlights;
  DropPreview _dropPreview;
  float _returnTweenDuration = 0.15f;
  engine::Ease _returnTweenEase = engine::Ease::OutQuad;

  std::optional<HexCoord> _onlyPlace;
  HexMap<BuildingController*> _occupied;
  std::vector<BuildingController*> _buildings;
  int _boardVersion = 1;
  bool _indicatorsAreStale = false;
};

}  // namespace Tarnholm
