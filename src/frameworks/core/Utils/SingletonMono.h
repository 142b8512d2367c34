#pragma once

#include <string>

#include "engine/scene/World.h"

namespace Orvo {

// A scene component that is found in the scene, or made on an object of its own, when it is first asked for.
template <class T>
class SingletonMono : public engine::Component {
public:
  static T* Instance() {
    if (!_singleton) _singleton = engine::World::FindFirst<T>();
    if (!_singleton) _singleton = engine::SceneObject::Create("[@" + ClassName() + "]")->AddComponent<T>();
    return _singleton;
  }
  static bool IsInstanceValid() { return _singleton.Get() != nullptr; }
  // Names the object after the class.
  void Clear() { Owner()->SetName(ClassName()); }

private:
  static std::string ClassName() { return std::string(engine::TypeOf<T>().ShortName()); }

  inline static engine::Ref<T> _singleton;
};

}  // namespace Orvo
