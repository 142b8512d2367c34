#pragma once

#include <vector>

#include "engine/scene/SceneEvent.h"
#include "engine/scene/SceneObject.h"
#include "hexgame/Config/MenuIds.h"

namespace engine {
class Image;
struct Sprite;
}  // namespace engine
namespace Orvo::UI {
class UIButton;
}

namespace Tarnholm {

enum class LockMethod { Hide, IconLock, NoInteractable };
DESCRIBED_ENUM(LockMethod)

// Something on screen that belongs to a feature, and shows whether it is open yet.
class FeatureUnlockingObject : public engine::Component {
  COMPONENT(FeatureUnlockingObject)
public:
  TholmFeature Feature = TholmFeature::None;
  LockMethod Method = LockMethod::Hide;
  bool UnlockOneTime = false;  // tells of its opening only once
  engine::SceneEvent OnUnlockEvent;

  virtual void ApplyChange();
  void Unlocked();
  void Locked();

protected:
  void OnStart() override;
  void OnDestroy() override;

private:
  void Show(bool unlocked);

  std::vector<engine::Ref<engine::SceneObject>> _lstObjTarget;   // shown when it is open
  std::vector<engine::Ref<engine::SceneObject>> _lstObjDisable;  // shown when it isn't
  engine::Ref<engine::Image> _imgTarget;
  const engine::Sprite* _sprLocked = nullptr;
  const engine::Sprite* _sprUnLocked = nullptr;
  engine::Ref<Orvo::UI::UIButton> _btnTarget;

  bool _hasUnlocked = false;
};

}  // namespace Tarnholm
