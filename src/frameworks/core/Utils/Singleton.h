#pragma once

#include <memory>

#include "engine/base/Log.h"
#include "engine/base/Object.h"
#include "engine/base/ProcessState.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

// Things of which there is one.

namespace Orvo {

// A plain object of which there is one, made when it is first asked for: class Quality : Singleton<Quality>.
template <class T>
class Singleton {
public:
  static T& Instance() {
    static std::unique_ptr<T> instance;
    static const engine::ProcessState reset([] { instance.reset(); });
    if (!instance) instance = std::make_unique<T>();
    return *instance;
  }
};

// A scene component of which there is one: class AudioManager : ManualSingletonMono<AudioManager>. It
// registers itself when it wakes; a second one removes itself, its object stays.
//
// Derived classes override OnInstanceWake and OnInstanceDestroy in place of OnWake and OnDestroy, and so
// never run for a second one.
template <class T>
class ManualSingletonMono : public engine::Component {
public:
  // None before one has woken, after it was destroyed, and once the application quits.
  static T* Instance() { return _applicationIsQuitting ? nullptr : _instance.Get(); }
  // Doesn't ask whether the application quits.
  static bool IsInstanceValid() { return _instance.Get() != nullptr; }

protected:
  virtual void OnInstanceWake() {}
  virtual void OnInstanceDestroy() {}

  void OnWake() final {
    if (_instance) {
      engine::Log::Warning("Already has intsance of " + engine::TypeOf<T>().Name, Owner());
      engine::Log::Warning("There may be one in a scene: this one removes itself", Owner());
      SetEnabled(false);
      engine::Destroy(this);
      return;
    }
    _instance = static_cast<T*>(this);
    OnInstanceWake();
  }
  void OnDestroy() final {
    if (_instance.Get() != this) return;
    OnInstanceDestroy();
    _instance = nullptr;
  }
  void OnQuit() final {
    static const engine::ProcessState reset([] { _applicationIsQuitting = false; });
    _applicationIsQuitting = true;
  }

private:
  inline static engine::Ref<T> _instance;
  inline static bool _applicationIsQuitting = false;
};

// Keeps its object when scenes change, and removes any later object of the same name. For objects that
// several scenes contain but only one may exist of; it must be their first component. A name stays taken even
// after its object was destroyed.
class GlobalData : public engine::Component {
  COMPONENT(GlobalData)
protected:
  void OnWake() override;
};

}  // namespace Orvo
