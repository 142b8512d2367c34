#pragma once

#include <string>

#include "hexgame/Building/BuildingController.h"

// How the board shows which buildings help each other.

namespace TD {
class RadarRenderer;
}

namespace Tarnholm {

class ArcFlySprite;
class BuildingManager;

// The sentences that tell how a building helps its neighbours: "+{0} gold for every farm next door".
class BuildingBuffDescriptionUtils {
public:
  static std::string GetTemplate(const std::string& buildingId);  // empty if there is none
  static float GetValue(const ConfigBuildingRecord& row);         // for the template's {0}
  static std::string Format(const std::string& text, float value);
  static std::string FormatNumber(float value);  // with at most two decimals
  // The first that isn't 0.
  static float ResolvePrimaryValue(float valueAtk, float valueHp, float valueSpd, float fallback);
};

// Shows a chain from a building to each one that it helps, and a fence around free tiles that help it. Once,
// a spark flies over with a text that says what it brings.
class BuildingBuffVisualComponent : public engine::Component {
  COMPONENT(BuildingBuffVisualComponent)
public:
  void EnableVisuals();
  void DisableVisuals();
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
  void ShowKeepFree(bool isShown);  // on the free tiles, while something is carried that could be put there
  void Clear();
  engine::SceneObject* Draw(const Link& link) const;
  void PlayBuffVisual(const Link& link, bool withText);

  engine::Ref<BuildingController> _building;
  float _refreshInterval = 0.2f;
  engine::Ref<ArcFlySprite> _buffFlyPrefab;
  std::string _buffFlyPoolKey = "BuffArc";
  float _buffFlySpeed = 18;
  float _buffArcHeight = 1.2f;
  engine::Vector2 _buffStartOffset, _buffTargetOffset;
  std::string _buffSortingLayer;
  int _buffSortingOrder = 0;
  bool _useTargetHeight = true;
  engine::Ref<engine::SceneObject> _buffLinePrefab;  // points upwards, from tile to tile
  engine::Ref<engine::SceneObject> _freeTilePrefab;  // none: a chain from there
  engine::Color _buffTextColor{1, 0.95f, 0.35f, 1};
  float _buffTextDuration = 0.9f;

  std::vector<Link> _links;
  float _refreshTimer = 0;
  bool _active = false;
};

// While a building is carried over the board: chains to the neighbours that would gain from it there, or it
// from them, and how far watchtowers shoot that would reach it.
class DropPreview {
public:
  void Show(const BuildingManager& buildings, const BuildingController& dragged,
            const std::vector<HexCoord>& footprint);
  void Clear();

private:
  void ShowDanger(const BuildingManager& buildings);

  std::vector<HexCoord> _footprint;
  std::vector<engine::Ref<engine::SceneObject>> _chains;
  std::vector<engine::Ref<TD::RadarRenderer>> _ranges;
};

}  // namespace Tarnholm
