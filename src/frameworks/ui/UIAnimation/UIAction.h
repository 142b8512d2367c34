#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/scene/SceneEvent.h"

namespace Orvo::UI {

// How an element reacts to something: a sound, listeners named in the scene, and a callback from code.
struct UIAction {
  engine::SceneEvent Event;
  engine::Callback<void(engine::SceneObject* source)> Action;
  std::string SoundName = "button";  // empty: silent

  bool HasEventListeners() const { return EventListenerCount() > 0; }
  int EventListenerCount() const { return static_cast<int>(Event.Answers().size()); }  // those of the scene
  void InvokeEventListeners() const { Event.Raise(); }
  void InvokeAction(engine::SceneObject* source) const;
  // In this order: sound, event, callback.
  void Invoke(engine::SceneObject* source, bool invokeEvent, bool invokeAction, bool playSound) const;
  void PlaySound() const;
  UIAction& SetAction(engine::Callback<void(engine::SceneObject*)> action);
  // Forgets listeners and callback; the sound stays.
  void Reset();
  DESCRIBED(UIAction)
};

// Plays a sound effect if the scene has an audio manager and the name isn't empty.
void PlaySFX(const std::string& name);

}  // namespace Orvo::UI
