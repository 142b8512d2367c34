/*
 * Resolves textual names to scene objects and values, finds where on the screen an object can be
 * touched, and prints objects as text. Check splits a condition and hands its left side to Read,
 * or the whole of it to Find. Read looks among the registered values first, then uses Find,
 * ReadMember and StepInto to go from an object down to one value as JSON. Failures come back as a
 * null, empty or false result, with the cause in `reason`. Only the registered values outlive a
 * call; the rest is looked up in the scene afresh.
 */
#include "engine/inner/SceneQuery.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <map>

#include "engine/app/Device.h"
#include "engine/base/Text.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/graphics/TextLayout.h"
#include "engine/physics/Physics.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/RectTransform.h"

namespace engine {

namespace {

constexpr std::string_view CopyEnding = "(Clone)";

// Created on first use and never deleted, so values can be added or read during static
// construction and destruction. The transparent std::less<> lets Read search by string_view
// without building a string.
std::map<std::string, std::function<JsonValue()>, std::less<>>& Values() {
  static auto& values = *new std::map<std::string, std::function<JsonValue()>, std::less<>>;
  return values;
}

// Goes depth first, a parent before its children. This order decides which object Find counts as
// "#2". A visitor can't end the walk; it can only ignore the rest.
template <class Visit>
void ForEachBelow(const std::vector<SceneObject*>& objects, const Visit& visit) {
  for (SceneObject* object : objects) {
    visit(object);
    ForEachBelow(object->Children(), visit);
  }
}

// Hidden objects and registered values are candidates too, since Read accepts either kind of name.
std::string Sought(std::string_view name) {
  std::vector<std::string_view> names;
  ForEachBelow(World::Roots(), [&](SceneObject* object) { names.push_back(object->Name()); });
  for (const auto& [value, read] : Values()) names.push_back(value);
  return fmt::format("there is no \"{}\"{}", name, DidYouMean(name, names));
}

// Whether `path` leads to the object: its own name last, names from above it before, in order.
bool IsAt(const SceneObject* object, std::string_view path) {
  std::size_t slash = path.rfind('/');
  if (object->Name() != path.substr(slash == std::string_view::npos ? 0 : slash + 1)) return false;
  if (slash == std::string_view::npos) return true;
  // Each ancestor may end the remaining path, so levels can be skipped: "Hud/BtnCraft" also fits
  // Hud/Panel/BtnCraft. If one ancestor of the right name lacks the names required above it, the
  // next one up is tried.
  for (const SceneObject* above = object->Parent(); above; above = above->Parent()) {
    if (IsAt(above, path.substr(0, slash))) return true;
  }
  return false;
}

bool ShowsText(const SceneObject* object, std::string_view text) {
  // The whole text has to match, without tags and outer spaces. An object with a Label is judged
  // by that alone, even if it has a TextRenderer too.
  if (auto label = object->GetComponent<Label>()) return Trim(TextLayout::WithoutTags(label->Text())) == text;
  if (auto label = object->GetComponent<TextRenderer>()) {
    return Trim(TextLayout::WithoutTags(label->Text())) == text;
  }
  return false;
}

// Takes "#2" off the end of a name.
int TakeNumber(std::string_view& name) {
  std::size_t mark = name.rfind('#');
  // "Row#2" gives 2 and leaves "Row". If no number follows the mark, the name stays whole and the
  // result is 1; "Row#0" loses its ending but also counts as 1.
  std::optional<int> number = mark == std::string_view::npos ? std::nullopt : ParseInt(name.substr(mark + 1));
  if (number) name = name.substr(0, mark);
  return std::max(number.value_or(1), 1);
}

// "SpriteRenderer", "position", "value"...
bool ReadMember(const SceneObject* object, std::string_view name, JsonValue& value) {
  // The fixed names are tested first, so they hide a component or field that is called the same.
  auto vector = [](Vector2 v) { return JsonValue{v.x, v.y}; };
  if (name == "name") {
    value = object->Name();
  } else if (name == "active") {
    value = object->IsActive();
  } else if (name == "shown") {
    value = SceneQuery::IsShown(object);
  } else if (name == "place") {
    std::string reason;
    std::optional<Vector2> point = SceneQuery::PointOn(object, reason);
    // An object that can't be touched still yields a value, namely the reason as a text, so
    // reading "place" doesn't fail.
    value = point ? vector(*point) : JsonValue(reason);
  } else if (name == "position") {
    value =
        object->GetRect() ? vector(object->GetRect()->AnchoredPosition()) : vector(object->Position().XY());
  } else if (name == "rotation") {
    value = object->Rotation();
  } else if (name == "scale") {
    value = vector(object->LocalScale().XY());
  } else if (name == "size" && object->GetRect()) {
    value = vector(object->GetRect()->Size());
  } else if (name == "children") {
    value = object->ChildCount();
  } else {
    // Type names go before field names: in Bar.Slider.value, "Slider" gives the whole component as
    // JSON and StepInto then takes "value" out of it. With Bar.value the loop below finds the
    // field in the first component that has one.
    for (const Component* component : object->Components()) {
      if (component->GetType().ShortName() == name) {
        // The cast to void gives the start of the complete object, even where its Component base
        // lies further in.
        value = WriteJson(component->GetType(), dynamic_cast<const void*>(component));
        return true;
      }
    }
    for (const Component* component : object->Components()) {
      if (const Field* field = FindSceneField(component->GetType(), name)) {
        value = WriteJson(field->GetType(), field->In(dynamic_cast<const void*>(component)));
        return true;
      }
    }
    return false;
  }
  return true;
}

// One step further into a value: a member, by its name with or without an underscore, or an index.
bool StepInto(JsonValue& value, std::string_view name) {
  if (value.is_array()) {
    std::optional<int> index = ParseInt(name);
    // Vectors are written as arrays of two numbers, so "position.y" means index 1.
    if (name == "x" || name == "y") index = name == "x" ? 0 : 1;
    if (!index || *index < 0 || static_cast<std::size_t>(*index) >= value.size()) return false;
    // The element lives inside the value that is replaced, so it is copied out first.
    value = JsonValue(value[static_cast<std::size_t>(*index)]);
    return true;
  }

  if (!value.is_object()) return false;
  for (const auto& [key, member] : value.items()) {
    std::string_view plain = key;
    // A key "_value" answers to both "value" and "_value": the underscore goes only if the name
    // doesn't match with it.
    if (plain != name && plain.starts_with('_')) plain.remove_prefix(1);
    if (!SameIgnoringCase(plain, name)) continue;
    value = JsonValue(member);
    return true;
  }
  return false;
}

// Texts come without JSON quotes, so that they compare equal to what is written in a condition.
std::string Shown(const JsonValue& value) {
  return value.is_string() ? value.get<std::string>() : value.dump();
}

bool Compare(const JsonValue& value, std::string_view comparison, std::string_view wanted) {
  std::string text = Shown(value);
  if (comparison == "~") return text.find(wanted) != std::string::npos;
  std::optional<double> left = ParseDouble(text), right = ParseDouble(wanted);
  // Numbers are compared as numbers only if both sides are: 10 > 9 holds, though as text "10"
  // sorts before "9". Otherwise the order is that of the characters.
  int order = left && right ? (*left > *right) - (*left < *right) : text.compare(wanted);
  if (comparison == "=") return order == 0;
  if (comparison == "!=") return order != 0;
  if (comparison == "<") return order < 0;
  if (comparison == "<=") return order <= 0;
  if (comparison == ">") return order > 0;
  // Of the comparisons Check passes, only ">=" is left here.
  return order >= 0;
}

std::string ComponentNames(const SceneObject* object) {
  std::string names;
  for (const Component* component : object->Components()) {
    if (component == object->GetRect()) continue;
    names += names.empty() ? "" : ", ";
    names += component->GetType().ShortName();
    if (!component->IsEnabled()) names += " (off)";
  }
  return names;
}

void AddTree(const SceneObject* object, std::size_t depth, std::string& text) {
  std::string names = ComponentNames(object);
  // Pads an empty text to twice the depth, which makes the indentation: four spaces at depth 2.
  text += fmt::format("{:{}}{}{}{}{}\n", "", depth * 2, object->Name(), object->IsActive() ? "" : " (off)",
                      names.empty() ? "" : ": ", names);
  for (const SceneObject* child : object->Children()) AddTree(child, depth + 1, text);
}

}  // namespace

// Walks the scene once, counting the shown matches up to the wanted number and keeping the first
// hidden one in reserve. A hidden object of the exact name still goes before a shown copy.
SceneObject* SceneQuery::Find(std::string_view name, std::string& reason) {
  std::string_view path = name;
  int number = TakeNumber(path);
  std::string_view text = WithoutQuotes(path);
  // Quotes that were taken off make the text shorter, which marks a search by shown text.
  bool isText = text.size() != path.size();

  SceneObject* hidden = nullptr;
  SceneObject* shown = nullptr;
  int count = 0;
  ForEachBelow(World::Roots(), [&](SceneObject* object) {
    // Once the object is found, the rest of the walk falls through here.
    if (shown || !(isText ? ShowsText(object, text) : IsAt(object, path))) return;
    if (!IsShown(object)) {
      if (!hidden) hidden = object;
    } else if (++count == number) {
      shown = object;
    }
  });

  if (shown) return shown;
  // Hidden objects aren't numbered, so "Row#2" never falls back to one.
  if (hidden && number == 1) return hidden;
  // "Row#2" is sought again as "Row(Clone)#2". The test for the ending stops this after one step.
  if (!isText && count == 0 && !path.ends_with(CopyEnding)) {
    if (SceneObject* copy = Find(fmt::format("{}{}#{}", path, CopyEnding, number), reason)) return copy;
  }
  // Replaces the reason the search for copies may have left, so that the message has the name as
  // it was asked for.
  reason = isText      ? fmt::format("nothing shows {}", path)
           : count > 0 ? fmt::format("only {} of \"{}\" are shown", count, path)
                       : Sought(path);
  return nullptr;
}

bool SceneQuery::IsShown(const SceneObject* object) {
  if (!object->IsActiveInHierarchy()) return false;
  // A canvas that isn't drawn hides everything below it, so the whole chain of parents counts.
  // Lying off the screen or being covered doesn't matter here; PointOn looks at that.
  for (; object; object = object->Parent()) {
    auto canvas = object->GetComponent<Canvas>();
    if (canvas && !canvas->IsDrawn()) return false;
  }
  return true;
}

Rect SceneQuery::PlaceOf(const SceneObject* object) {
  Vector2 corners[4];
  const Camera* camera = Camera::Main();
  if (const RectTransform* rect = object->GetRect()) {
    rect->WorldCorners(corners);
    auto canvas = object->GetComponentInParent<Canvas>();
    camera = canvas ? canvas->WorldCamera() : nullptr;
  } else {
    // Colliders go before renderers, and both may sit on a child. With neither, the place is a
    // point of no size at the object's position.
    auto collider = object->GetComponentInChildren<Collider>();
    auto renderer = object->GetComponentInChildren<Renderer>();
    Vector2 at = object->Position().XY();
    Rect bounds = collider   ? collider->WorldBounds()
                  : renderer ? renderer->WorldBounds()
                             : Rect{at.x, at.y, 0, 0};
    corners[0] = {bounds.x, bounds.y};
    corners[1] = {bounds.x, bounds.Top()};
    corners[2] = {bounds.Right(), bounds.Top()};
    corners[3] = {bounds.Right(), bounds.y};
  }

  // The limits start the wrong way round so that the first corner replaces them. All four corners
  // are needed: in a turned rect any of them can be the lowest or the leftmost.
  Vector2 low{1e9f, 1e9f}, high = -low;
  for (Vector2 corner : corners) {
    Vector2 pixels = WorldToScreen(camera, corner);
    low = {std::min(low.x, pixels.x), std::min(low.y, pixels.y)};
    high = {std::max(high.x, pixels.x), std::max(high.y, pixels.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

std::optional<Vector2> SceneQuery::PointOn(const SceneObject* object, std::string& reason) {
  if (!IsShown(object)) {
    // Climbs to the nearest object that is itself switched off, beginning with this one, so the
    // message names the cause and not just the effect.
    const SceneObject* cause = object;
    while (cause->IsActive() && cause->Parent()) cause = cause->Parent();
    reason = cause == object ? "it is switched off" : fmt::format("\"{}\" above it is hidden", cause->Name());
    return std::nullopt;
  }

  Rect place = PlaceOf(object);
  Vector2 screen = Device::ScreenSize();
  // Its middle, else somewhere else on it that can be reached.
  constexpr Vector2 Parts[] = {{0.5f, 0.5f}, {0.25f, 0.5f}, {0.75f, 0.5f}, {0.5f, 0.25f}, {0.5f, 0.75f}};
  // Stays if all the points miss the screen; otherwise the last point on the screen that failed
  // gives the reason. It is set on success too, so callers must go by the result.
  reason = "it is off the screen";
  for (Vector2 part : Parts) {
    Vector2 point{place.x + place.width * part.x, place.y + place.height * part.y};
    if (!Rect{0, 0, screen.x, screen.y}.Contains(point)) continue;
    std::vector<SceneObject*> hit = Pointers::ObjectsAt(point);
    const SceneObject* top = hit.empty() ? nullptr : hit.front();
    // A hit on a child counts, such as the label on a button, and so does one on a parent. Where
    // nothing is hit, only objects without a rect count as reached.
    bool reached = top ? top->IsChildOf(object) || object->IsChildOf(top) : !object->GetRect();
    if (reached) return point;
    reason = top ? fmt::format("\"{}\" covers it", top->Path()) : "it catches no touches";
  }
  return std::nullopt;
}

void SceneQuery::AddValue(std::string name, std::function<JsonValue()> value) {
  // Keeps the function, not a value: Read calls it each time. Adding a name again replaces the
  // earlier function.
  Values()[std::move(name)] = std::move(value);
}

bool SceneQuery::Read(std::string_view path, JsonValue& value, std::string& reason) {
  // Names of objects come first; a text in quotes may hold dots itself.
  std::size_t start = path.starts_with('"') ? path.find('"', 1) : path.rfind('/');
  // The dot that begins the members is sought after the last slash or the closing quote.
  // Hud/Bar.Slider.value splits into "Hud/Bar", "Slider" and "value", while in "v1.5".active the
  // dot within the quotes is passed over.
  std::size_t dot = path.find('.', start == std::string_view::npos ? 0 : start);
  std::string_view name = path.substr(0, dot);
  std::vector<std::string_view> members;
  if (dot != std::string_view::npos) members = Split(path.substr(dot + 1), '.');

  // Counts the members used up. ReadMember takes the first for an object; a registered value
  // leaves them all to StepInto.
  std::size_t next = 0;
  if (auto found = Values().find(name); found != Values().end()) {
    value = found->second();
  } else {
    SceneObject* object = Find(name, reason);
    if (!object) return false;
    if (members.empty()) {
      value = Describe(object);
      return true;
    }
    if (!ReadMember(object, members[next++], value)) {
      reason = fmt::format("\"{}\" has no \"{}\"; it has {}", name, members[0], ComponentNames(object));
      return false;
    }
  }
  for (; next < members.size(); ++next) {
    if (StepInto(value, members[next])) continue;
    reason = fmt::format("there is no \"{}\" in {}", members[next], value.dump());
    return false;
  }
  return true;
}

bool SceneQuery::Check(std::string_view condition, std::string& reason) {
  condition = Trim(condition);
  for (std::string_view comparison : {"!=", "<=", ">=", "=", "<", ">", "~"}) {
    // A comparison needs a space on both sides, so " < " isn't found within " <= ", and
    // "Bar.value>=0.5" is taken for a name.
    std::size_t at = condition.find(fmt::format(" {} ", comparison));
    if (at == std::string_view::npos) continue;
    JsonValue value;
    if (!Read(Trim(condition.substr(0, at)), value, reason)) return false;
    // The 2 stands for the spaces around the comparison: in "Bar.value >= 0.5" it is found at 9,
    // so the wanted part begins at 9 + 2 + 2 = 13.
    if (Compare(value, comparison, WithoutQuotes(Trim(condition.substr(at + comparison.size() + 2)))))
      return true;
    reason = fmt::format("it is {}", Shown(value));
    return false;
  }

  bool wantsNone = condition.starts_with("no ");
  if (wantsNone) condition = Trim(condition.substr(3));
  SceneObject* object = Find(condition, reason);
  // An object that doesn't exist counts as not shown, so "no Popup" holds both without a Popup and
  // with a hidden one. Find has then already given the reason for the opposite case.
  bool shown = object && IsShown(object);
  if (object && shown == wantsNone) reason = shown ? "it is shown" : "it is hidden";
  return shown != wantsNone;
}

std::string SceneQuery::Describe(const SceneObject* object) {
  Rect place = PlaceOf(object);
  std::string text =
      fmt::format("{}{}, {:.0f} x {:.0f} pixels at {:.0f},{:.0f}", object->Path(),
                  IsShown(object) ? "" : " (hidden)", place.width, place.height, place.x, place.y);

  for (const Component* component : object->Components()) {
    const Type& type = component->GetType();
    text += fmt::format("\n  {}{}", type.ShortName(), component->IsEnabled() ? "" : " (off)");
    for (const Field& field : type.Fields) {
      JsonValue value = WriteJson(field.GetType(), field.In(dynamic_cast<const void*>(component)));
      std::string_view name = field.Name;
      if (name.starts_with('_')) name.remove_prefix(1);
      // With `replace`, broken UTF-8 in a field turns into a replacement character; by default
      // dump would throw.
      text +=
          fmt::format("\n    {}: {}", name, value.dump(-1, ' ', false, JsonValue::error_handler_t::replace));
    }
  }
  return text;
}

std::string SceneQuery::Tree(const SceneObject* top) {
  std::string text;
  if (top) {
    AddTree(top, 0, text);
  } else {
    for (const SceneObject* root : World::Roots()) AddTree(root, 0, text);
  }
  // Takes off the last line break; an empty scene has none, and pop_back on an empty string is
  // undefined.
  if (!text.empty()) text.pop_back();
  return text;
}

}  // namespace engine
