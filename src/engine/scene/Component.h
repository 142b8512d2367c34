#pragma once

#include <functional>
#include <string>

#include "engine/describe/Describe.h"
#include "engine/time/Routine.h"

namespace engine {

class RectTransform;

// A piece of behaviour on a scene object. Derive from it, say COMPONENT(YourType) and override the hooks you
// need. An exception in a hook is logged and ends only that call.
class Component : public Object {
public:
  virtual const Type& GetType() const = 0;

  SceneObject* Owner() const { return _owner; }
  const std::string& Name() const;  // the owner's
  std::string Path() const override;

  // Hooks run while the component is enabled AND its object is active in the hierarchy.
  bool IsEnabled() const { return _enabled; }
  void SetEnabled(bool enabled);
  bool IsActiveAndEnabled() const { return _running; }

  // Shorthands for the owner's.
  template <class T>
  T* GetComponent() const;
  template <class T>
  T* GetComponentInParent() const;
  template <class T>
  T* GetComponentInChildren(bool includeInactive = false) const;
  RectTransform* GetRect() const;

  // Runs the routine at once up to its first wait. It ends by handle, or when this component stops being
  // active: started on an inactive one it runs on.
  RoutineHandle StartRoutine(Routine routine);
  void StopRoutine(RoutineHandle& routine);
  void StopAllRoutines();

  // Calls `action` once that much game time has passed; disabling the component forgets it.
  void CallLater(float seconds, std::function<void()> action);
  void ForgetLaterCalls();

protected:
  Component() = default;

  virtual void OnWake() {}  // once, when its object is first active in the hierarchy
  virtual void OnEnable() {}
  virtual void OnStart() {}  // once, before its first update
  virtual void OnUpdate() {}
  virtual void OnLateUpdate() {}
  virtual void OnDisable() {}
  virtual void OnDestroy() {}           // only after OnWake
  virtual void OnPause(bool paused) {}  // the application went to the background or came back
  virtual void OnQuit() {}              // the game ends; nothing is disabled yet
  virtual void OnRectChanged() {}       // its rectangle got another size

private:
  friend class SceneObject;
  friend class World;
  friend class Lifecycle;
  friend class SceneBuilder;
  friend class RectTransform;

  SceneObject* _owner = nullptr;
  bool _enabled = true;
  bool _running = false;  // between OnEnable and OnDisable
  bool _woken = false;
  bool _started = false;
  bool _doomed = false;  // destroyed at the frame's end
  int _updateIndex = -1, _lateUpdateIndex = -1;
  std::vector<std::shared_ptr<CoroutineRun>> _routines;
  std::vector<RoutineHandle> _laterCalls;
};

const Type& DescribeType(Component*);

}  // namespace engine
