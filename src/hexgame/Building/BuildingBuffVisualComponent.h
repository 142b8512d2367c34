#pragma once

#include "hexgame/Building/BuildingController.h"

namespace Tarnholm {

class ArcFlySprite;

// Shows whom a building helps, and which free tiles help it: a chain on the board for each, and once a spark
// that flies over and says what it brings.
class BuildingBuffVisualComponent : public engine::Component {
  COMPONENT(BuildingBuffVisualComponent)
public:
  void EnableVisuals();
  void DisableVisuals();
  bool Helps(const BuildingController& target) const;  // if it stands next to it
  // Between neighbouring tiles; none without a template.
  engine::SceneObject* DrawChain(HexCoord from, HexCoord to, engine::SceneObject* parent) const;

protected:
  void OnWake() override;
  void OnUpdate() override;
  void OnDisable() override;

private:
  struct Link {
    engine::Ref<BuildingController> Target;  // none: From is a free tile that helps this building
    HexCoord From, To;                       // neighbours
    engine::Ref<engine::SceneObject> Line;
    bool IsSameAs(const Link& o) const { return Target == o.Target && From == o.From && To == o.To; }
  };
  void RefreshVisuals();
  std::vector<Link> FindLinks() const;
  void Clear();
  void PlayBuffVisual(const Link& link, bool withText);
  std::string GetBuffText(const BuildingController* target) const;

  engine::Ref<BuildingController> _building;
  float _refreshInterval = 0.2f;
  bool _requireSameTeam = true;
  std::vector<BuildingId> _buffTargetIds;
  bool _isReceiveEmptyGridBuff = false;
  engine::Ref<ArcFlySprite> _buffFlyPrefab;
  std::string _buffFlyPoolKey = "BuffArc";
  float _buffFlySpeed = 18;
  float _buffArcHeight = 1.2f;
  engine::Vector2 _buffStartOffset, _buffTargetOffset;
  std::string _buffSortingLayer;
  int _buffSortingOrder = 0;
  bool _useTargetHeight = true;
  engine::Ref<engine::SceneObject> _buffLinePrefab;  // points upwards, from tile to tile
  std::string _defaultBuffText;                      // for a building without words of its own
  engine::Color _buffTextColor{1, 0.95f, 0.35f, 1};
  float _buffTextDuration = 0.9f;

  std::vector<Link> _links;
  float _refreshTimer = 0;
  bool _active = false;
};

}  // namespace Tarnholm
