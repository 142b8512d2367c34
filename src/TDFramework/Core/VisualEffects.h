#pragma once

#include "TDFramework/Core/TDObject.h"
#include "TDFramework/Core/TextId.h"
#include "engine/scene/SceneObject.h"

// Pictures that a battle shows for a while: in the world, and on a unit to which something happens.

namespace engine {
class RigRenderer;
}

namespace TD {

class TDObjectManager;
class Unit;

enum class UnitEffectFlags {
  None = 0,
  UnitEffectId = 1,
  AnimEffect = 2,
  AnimTimeScale = 4,
  VisualEffect = 8
};
constexpr UnitEffectFlags operator|(UnitEffectFlags a, UnitEffectFlags b) {
  return static_cast<UnitEffectFlags>(static_cast<int>(a) | static_cast<int>(b));
}

// What to show on a unit when something happens to it. Without flags: nothing.
struct TDEffect {
  UnitEffectFlags effects = UnitEffectFlags::None;
  TextId UnitEffectId;
  float Duration = 0;
  bool Permanent = false;
  TextId AnimEffectId;
  float AnimTimeScale = 1;
  TextId VisualEffectId;
  DESCRIBED(TDEffect)

  bool HasUnitEffect() const { return Has(UnitEffectFlags::UnitEffectId); }
  bool HasAnimEffect() const { return Has(UnitEffectFlags::AnimEffect); }
  bool HasAnimTimeScale() const { return Has(UnitEffectFlags::AnimTimeScale); }
  bool HasVisualEffect() const { return Has(UnitEffectFlags::VisualEffect); }

private:
  bool Has(UnitEffectFlags flag) const { return (static_cast<int>(effects) & static_cast<int>(flag)) != 0; }
};

// Base of pictures that vanish by themselves. Place one, then play it.
class PassingEffect : public TDObject {
  COMPONENT(PassingEffect)
public:
  void UpdateDt(float dt) override;
  TextId GetPoolId() const override { return _id; }
  float Duration() const { return _duration; }
  virtual void Play();

protected:
  virtual void GiveBack(TDObjectManager& manager) = 0;

private:
  TextId _id;
  float _duration = 0;
  float _timer = 0;
};

// A picture in the world.
class VisualEffectObject : public PassingEffect {
  COMPONENT(VisualEffectObject)
protected:
  void GiveBack(TDObjectManager& manager) override;
};

// A picture on the interface.
class UIEffectObject : public PassingEffect {
  COMPONENT(UIEffectObject)
protected:
  void GiveBack(TDObjectManager& manager) override;
};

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
