#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Scenes: assets/<common|game|hexgame>/scenes/<name>.json. Loading one first destroys the old scene
// completely.
class Scenes {
public:
  static const std::string& ActiveName();
  static bool Exists(std::string_view name);
  // Takes effect at the end of the frame. An unknown name is logged and changes nothing.
  static void Load(std::string_view name);
  // The same for the application and for tests, at once.
  static bool LoadNow(std::string_view name);
  // Builds scene text under `name`, at once; `place` names it in messages.
  static bool LoadText(std::string_view text, std::string_view name);

  static Event<std::string_view>& OnLoaded();  // after everything woke and was enabled

  // For the application: loading the scene that Load has asked for.
  static bool IsPending();
  static void RunPending();
};

// Templates: assets/<...>/templates/<any folder>/<file>.json. Each is built once, outside the scene and never
// awake, and is there to be cloned.
class Templates {
public:
  // None, with one line in the log, if there is none of this name.
  static SceneObject* Find(std::string_view name);
  template <class T>
  static T* Find(std::string_view name) {
    SceneObject* object = Find(name);
    return object ? object->GetComponent<T>() : nullptr;
  }
  static bool Exists(std::string_view name);
  // Builds these templates ahead, in this order. Only a browser's page needs that: it does so between frames,
  // when there is time.
  static void Prepare(const std::vector<std::string>& names);
  // Adds templates from text, as a file would.
  static bool AddText(std::string_view text, std::string_view place);
};

}  // namespace engine
