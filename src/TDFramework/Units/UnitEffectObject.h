#pragma once

#include "TDFramework/Core/TextId.h"
#include "engine/scene/SceneObject.h"

namespace TD {

class Unit;

// A picture attached to a unit for a while. The unit updates and removes it.
class UnitEffectObject : public engine::Component {
  COMPONENT(UnitEffectObject)
public:
  TextId Id() const { return _id; }
  TextId GetPoolId() const { return _id; }
  bool Permanent() const { return _permanent; }
  float Duration() const { return _duration; }
  bool IsRunning() const { return _isRunning; }
  Unit* OwnerUnit() const { return _ownerUnit; }
  void SetOwnerUnit(Unit* owner);

  virtual void Setup(TextId id, float duration, bool permanent);  // again: restarts its time
  virtual void UpdateDt(float dt);
  virtual bool IsExpired() const { return !_permanent && _duration <= _timer; }
  void Delete();

private:
  TextId _id;
  bool _permanent = false;
  float _duration = 0;
  float _timer = 0;
  bool _isRunning = false;
  engine::Ref<Unit> _ownerUnit;
};

// Ends with the shield that it shows.
class HPShieldEffectObject : public UnitEffectObject {
  COMPONENT(HPShieldEffectObject)
public:
  bool IsExpired() const override;
};

}  // namespace TD
