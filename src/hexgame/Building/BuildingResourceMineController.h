/*
 * Declares a mine that can stand active for the player, along with the looks, coin flight and gold
 * text for its payments. UpdateDT is its per-step entry, and the override of ForgetWork hooks into
 * the base building's life cycle. Whether it is active can be read from outside, but no public
 * setter changes it.
 */
#pragma once

#include <string>

#include "hexgame/Building/BuildingController.h"

namespace Tarnholm {

class ArcFlySprite;

// Belongs to whoever stood on it last, and pays the player as long as that was one of his troops.
class BuildingResourceMineController : public BuildingController {
  COMPONENT(BuildingResourceMineController)
public:
  // False on a new mine, since the flag starts that way.
  bool IsActive() const { return _isActive; }  // the player's
  void UpdateDT(float dt) override;

protected:
  void OnDisable() override;
  void ForgetWork() override;

private:
  void UpdateActivation(float dt);
  bool HasUnitOnFootprint(const std::string& teamId) const;
  void UpdateCaptureVisual();
  void SetGround(const engine::Sprite* sprite);
  void Pay(int gold);
  void ShowGoldText(int gold, engine::Vector2 position);
  engine::Vector2 GetWorldCenter() const;

  std::string _blueTeamId = "Blue", _redTeamId = "Red";
  // In the unit of dt: with seconds, 0.1 means about ten scans a second.
  float _scanInterval = 0.1f;
  // Plain pointers that start as null, so a mine has no sprite here until one is assigned.
  const engine::Sprite* _neutralSprite = nullptr;  // of its tiles
  const engine::Sprite* _takenSprite = nullptr;
  const engine::Sprite* _coinSprite = nullptr;
  engine::Ref<ArcFlySprite> _coinPrefab;
  float _coinFlySpeed = 20;
  float _coinArcHeight = 0.7f;
  engine::Vector2 _coinStartOffset{0, 0.1f}, _coinTargetOffset{0, 0.1f};
  std::string _coinSortingLayer;
  int _coinSortingOrder = 100;
  engine::Color _goldTextColor{1, 0.9f, 0.2f, 1};
  float _goldTextDuration = 0.9f;
  engine::Vector2 _goldTextOffset{0, 0.7f};

  float _scanTimer = 0;
  bool _isActive = false;
  float _cooldownTimer = 0;
  std::vector<HexCoord> _paintedCells;
  bool _paintedActive = false;
  int _paintedVersion = 0;
};

}  // namespace Tarnholm
