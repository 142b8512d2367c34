#pragma once

#include <cmath>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Object.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/time/Routine.h"
#include "engine/time/Task.h"
#include "frameworks/core/Utils/ObjectPool.h"
#include "frameworks/core/Utils/QDUtils.h"
#include "frameworks/core/Utils/Singleton.h"

// More of QDUtils: colours, geometry, pictures that fit, and ways through a scene.

namespace engine {
class BoxCollider;
class Image;
struct Sprite;
}  // namespace engine

namespace Orvo::QDUtils {

// With or without "#". What is no colour is logged and gives white.
engine::Color HexToColor(std::string_view hex, uint8_t alpha = 255);
int HexToInt(std::string_view hex);  // throws std::invalid_argument
engine::Color IntToColor(int colorValue);

// Logs whether something holds that should; the game goes on.
void Assert(bool expression, std::string_view msgLabel = {}, const engine::Component* c = nullptr);
// Switched off: they compare nothing and log nothing.
template <class T>
void AssertEquals(const T& a, const T& b, std::string_view msgLabel = {},
                  const engine::Component* c = nullptr) {}
template <class T>
void AssertNotEquals(const T& a, const T& b, std::string_view msgLabel = {},
                     const engine::Component* c = nullptr) {}

// The device and the build.
bool IsLowPerformanceDevice();
int GetBuildNumber();

inline bool IsEqualFloat(float a, float b, float diff = 0.01f) {
  return std::abs(a - b) < diff;
}
bool PolyContainsPoint(std::span<const engine::Vector2> polyPoints, engine::Vector2 p);
bool IsInLayerMask(int layer, uint32_t layerMask);
engine::Vector3 GetVectorFromAngle(float angle);  // degrees
engine::Vector2 GetPivot(const engine::Sprite* sprite);

// Pictures that fit something else.
void ResizeBoxCollider2dFollowSpriteRenderer(engine::BoxCollider* collider, engine::SpriteRenderer* renderer);
// The numbers say by which part of the view: 1 all of it, 2 half of it, 0 leaves that side alone.
void ResizeSpriteRendererToScreen(engine::SpriteRenderer* sr, const engine::Camera* theCamera,
                                  int fitToScreenWidth, int fitToScreenHeight);
// The picture's own size if that is smaller than both limits, else exactly the limits.
void FitImageSprite(engine::Image* img, float maxWidth, float maxHeight);

inline SceneObject* InstantiateSceneObject(SceneObject* templateItem, SceneObject* parent) {
  return InstantiateObject(templateItem, parent);
}

// Shows `count` items of a list, cloning what the pool lacks and hiding the rest. Answers those that show.
template <class T>
std::vector<T*> SetupUIPool(T* templateItem, std::vector<T*>& pool, SceneObject* container, int count) {
  auto shown = static_cast<size_t>(std::max(count, 0));
  while (templateItem && pool.size() < shown) pool.push_back(InstantiateObject(templateItem, container));
  shown = std::min(shown, pool.size());
  for (size_t i = 0; i < pool.size(); ++i) pool[i]->Owner()->SetActive(i < shown);
  return {pool.begin(), pool.begin() + static_cast<std::ptrdiff_t>(shown)};
}

// Children.
SceneObject* AddChild(SceneObject* parent, std::string name = "NewGO");
void DestroyAllChild(SceneObject* parent);  // they leave at once and are gone at the frame's end
inline void ClearAllChild(SceneObject* parent) {
  DestroyAllChild(parent);
}
inline void DeleteAllChilds(SceneObject* trans) {
  DestroyAllChild(trans);
}
void SetActiveAllChild(SceneObject* parent, bool active);

// Search below an object, level by level.
SceneObject* FindChildWithName(std::string_view name, const SceneObject* parent);
template <class T>
T* FindCompChildByName(std::string_view name, const SceneObject* parent) {
  SceneObject* child = FindChildWithName(name, parent);
  return child ? child->GetComponent<T>() : nullptr;
}
// Doesn't look at the child itself.
template <class T>
T* FindComponentInParent(const SceneObject* child) {
  return child->Parent() ? child->Parent()->GetComponentInParent<T>() : nullptr;
}
std::string GetFullPath(const SceneObject* object);  // "/Root/Child"; empty for none

// Of an object and all below it; the second only where something is drawn.
void SetLayerRecursively(SceneObject* object, int layerNumber);
void SetSpriteLayerRecursively(SceneObject* object, int layerNumber);

// Ends with the last of the tasks, or with the first error. Until then the callback is told every tenth of a
// second, for progress bars.
engine::Task<> WhenAllEx(std::vector<engine::Task<>> tasks,
                         engine::Callback<void(const std::vector<engine::Task<>>&)> reportProgressAction);

}  // namespace Orvo::QDUtils

namespace Orvo {

// Removes itself some time after each enabling: into its pool if it has one, else for good.
class AutoDeleteObject : public engine::Component {
  COMPONENT(AutoDeleteObject)
public:
  QDObjectPool<AutoDeleteObject>* ObjectPool = nullptr;

  virtual void Delete();
  // Delete(), and the timer that was to call it is forgotten.
  virtual void ForceDelete();

protected:
  void OnEnable() override;

  float _timeLife = 0;  // seconds; 0: stays
};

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

// Scales a sprite so that it fills the camera's view, in width, height or both.
class AutoResizeSpriteRendererToScreen : public engine::Component {
  COMPONENT(AutoResizeSpriteRendererToScreen)
public:
  // Nothing if neither the view's size nor the sprite has changed since the last time.
  void Fit();
  // In place of fitting in every frame: StartRoutine(resizer->AutoFit()).
  engine::Routine AutoFit();

protected:
  void OnUpdate() override;

private:
  engine::Ref<engine::Camera> _cam;
  engine::Ref<engine::SpriteRenderer> _sprRenderer;
  bool _fitWidth = false;
  bool _fitHeight = true;
  float _loopTime = 0.1f;  // seconds, for AutoFit
  bool _followCamera = false;
  bool _autoFit = true;

  float _lastOrthographicSize = 0;
  const engine::Sprite* _lastSprite = nullptr;
};

// Gives several renderers one layer and orders that follow each other.
class GroupRendererSortingByZ : public engine::Component {
  COMPONENT(GroupRendererSortingByZ)
public:
  // After setting it reads as the first number behind the last renderer's.
  int SortingOrder() const { return _sortingOrder; }
  void SetSortingOrder(int value);
  const std::string& SortingLayerName() const { return _sortingLayerName; }
  void SetSortingLayerName(const std::string& value);

private:
  std::vector<engine::Ref<engine::Renderer>> _lstRenderers;
  std::string _sortingLayerName = "Default";
  int _sortingOrder = 0;
};

}  // namespace Orvo
