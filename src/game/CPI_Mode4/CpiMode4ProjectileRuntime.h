#pragma once

#include <deque>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "TDFramework/Core/TDObject.h"
#include "TDFramework/Projectiles/Projectile.h"
#include "TDFramework/Units/Unit.h"
#include "game/CPI_Mode4/CpiMode4Config.h"

namespace Quillora::CpiMode4 {

// Turns the steps of the trigger cycle into shots. Two elements in a row fire their combined shot. A
// multiplier splits the shot that is in the air into three, and makes the next element fire three.
class CpiMode4ProjectileRuntime {
public:
  // The configuration must outlive it. An arc without a target flies `noTargetArcDistanceOverride` far, if
  // above 0.
  void Configure(const CpiMode4ConfigSnapshot& config, float noTargetArcDistanceOverride,
                 float projectileSpawnDelaySeconds);
  void Prewarm(const std::vector<CpiMode4Element>& elements) const;  // has their shots made and drawn ahead
  void ResetCycleState();
  void SetSourceUnit(TD::Unit* sourceUnit);  // who shoots, with his first weapon

  void Tick(float dt);
  void TriggerSource();
  void TriggerSlot(CpiMode4SlotToken token);

private:
  enum class SlotExecutionType { None, Source, Element, Modifier, Empty };
  struct VolleyEntry {
    TD::LifeRef<TD::Projectile> Projectile;
    std::string ProjectileId;

    bool IsFlying() const;
  };
  using Volley = std::vector<VolleyEntry>;
  struct PendingShot {
    std::string ProjectileId;
    int BurstCount;
    float DueTime;
  };

  bool CanShoot() const;
  void HandleElement(CpiMode4Element element);
  void QueueProjectileBurst(const std::string& projectileId, int burstCount);
  Volley FireProjectileBurstImmediate(const std::string& projectileId, int burstCount);
  bool TrySpawn(const std::string& projectileId, const TD::FlyTargetParam& param, Volley& volley);
  void SplitLastVolleyIntoTriple();
  bool TrySplit(const VolleyEntry& parent, Volley& volley);
  void PlaySourceAttackAnimation();

  TD::Unit* FindNearestTarget(engine::Vector2 origin) const;
  engine::Vector2 ResolveShootOrigin(TD::Unit* target) const;
  void WarnNoTargetUnsupported(const std::string& projectileId);

  const CpiMode4ConfigSnapshot* _config = nullptr;
  float _noTargetArcDistanceOverride = 0, _projectileSpawnDelaySeconds = 0;
  engine::Ref<TD::Unit> _sourceUnit;
  engine::Ref<TD::Weapon> _sourceWeapon;

  SlotExecutionType _lastExecutionType = SlotExecutionType::None;
  std::optional<CpiMode4Element> _lastElement;  // if that was the last step
  bool _pendingTripleForNextElement = false;
  Volley _lastVolley;
  std::deque<PendingShot> _pendingShots;
  float _runtimeClock = 0;
  std::set<std::string> _noTargetUnsupportedWarnings;
};

}  // namespace Quillora::CpiMode4
