#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/inner/JsonValue.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Finds things in the running game by what scripts call them:
//
//   BtnCraft        the first object of that name; those that are shown go first, copies, which are called
//                   BtnCraft(Clone), last
//   Hud/BtnCraft    one somewhere below another
//   Row#2           the second of that name
//   "Craft"         whatever shows this text
//
// Values are named by an object, maybe one of its components, and a field: Hero.position, Bar.Slider.value.
// Its "place" is where a finger would touch it, in pixels from the lower left, or why none can. A condition
// is a name, "no" and a name, or a value compared: "Bar.value >= 0.5". ~ looks for a part of a text.
class SceneQuery {
public:
  // None, with a reason that names the nearest one, if there is none.
  static SceneObject* Find(std::string_view name, std::string& reason);
  static bool IsShown(const SceneObject* object);

  static Rect PlaceOf(const SceneObject* object);  // on the screen, in pixels
  // Where a finger would touch it; none, with a reason, if it is hidden, covered or off the screen.
  static std::optional<Vector2> PointOn(const SceneObject* object, std::string& reason);

  // Values that belong to no object.
  static void AddValue(std::string name, std::function<JsonValue()> value);
  static bool Read(std::string_view path, JsonValue& value, std::string& reason);
  static bool Check(std::string_view condition, std::string& reason);

  // For reading: an object with its components and their fields, or with all below it.
  static std::string Describe(const SceneObject* object);
  static std::string Tree(const SceneObject* top);  // none: the whole scene
};

}  // namespace engine
