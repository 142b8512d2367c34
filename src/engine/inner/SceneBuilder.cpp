/*
 * Turns scene data into trees of objects in two passes. Create walks down the data, makes the
 * objects with their components and puts each component and rectangle into _parts. FillIn then
 * reads their fields, once all objects stand, so that a path may lead to one made later. _parts
 * points into the data, which has to live until FillIn is through, and _roots has to be set before
 * it, as paths are looked up there. The finished tree stays apart until Join or JoinScene links
 * it.
 */
#include "engine/inner/SceneBuilder.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/inner/Lifecycle.h"
#include "engine/inner/TemplateData.h"
#include "engine/scene/World.h"
#include "engine/ui/RectTransform.h"

namespace engine {

// Building -------------------------------------------------------------------------------------------------

void SceneBuilder::Complain(const SceneObject* object, const std::string& reason) const {
  Log::Error(fmt::format("{}: {}: {}", _place, object ? object->Path() : "(root)", reason));
}

// Replaces _roots, where BuildAll adds to them. Null data still gives an object, nameless and with
// a complaint, not a null pointer.
SceneObject* SceneBuilder::Build(const ObjectData::Shared& data) {
  SceneObject* root = Create(data.get(), nullptr, 0);
  _roots = {root};
  FillIn();
  return root;
}

std::vector<SceneObject*> SceneBuilder::BuildAll(const JsonValue& objects) {
  // Holds the expanded data until FillIn has run, since the parts keep bare pointers into it.
  std::vector<ObjectData::Shared> all;
  for (const JsonValue& json : objects) all.push_back(ExpandTemplates(json, _place));
  for (const ObjectData::Shared& data : all) _roots.push_back(Create(data.get(), nullptr, 0));
  FillIn();
  return _roots;
}

// Goes depth first: the object, its components, then its children, which get the layer it ended up
// with. So a layer holds for the whole subtree until a descendant gives its own.
SceneObject* SceneBuilder::Create(const ObjectData* data, SceneObject* parent, int layer) {
  auto* object = new SceneObject(data ? data->Members.TextOf("name") : std::string());
  if (parent) object->Link(parent, parent->ChildCount());
  if (!data) {
    Complain(object, "expected an object");
    return object;
  }

  // A whole number is taken as it is, a name is looked up, and with neither the parent's layer
  // stays. An unknown name gives layer 0, not the parent's.
  if (const JsonValue* given = data->Members.Find("layer"); given && given->is_number_integer()) {
    layer = given->get<int>();
  } else if (std::string name = data->Members.TextOf("layer"); !name.empty()) {
    int named = ObjectLayers::Find(name);
    if (named < 0) Complain(object, fmt::format("there is no layer \"{}\" in object_layers.json", name));
    layer = std::max(named, 0);
  }
  object->SetLayer(layer);

  if (const JsonValue* active = data->Members.Find("active"); active && active->is_boolean()) {
    object->_active = active->get<bool>();
  }
  // FindTarget climbs to the nearest of these for a path that begins with "/", so a template's
  // paths are first looked up within it, wherever it is placed.
  if (data->IsTemplate) _scopes.push_back(object);
  // Queued ahead of the components and without one, which is how FillIn tells a rectangle.
  // ReadRect takes over the position that ReadPlace sets below, so it can't be called here yet.
  if (data->Rect) {
    object->AddComponent<RectTransform>();
    _parts.push_back({object, nullptr, data->Rect.get()});
  }
  ReadPlace(object, data->Members);

  static const std::vector<std::string_view> known{"name",     "layer",    "active", "rect",
                                                   "position", "rotation", "scale",  "components",
                                                   "children", "template", "remove"};
  for (const auto& [key, value] : data->Members) {
    // It is among the known names too, so that it isn't reported a second time as unknown.
    if (key == "rect") Complain(object, "rect: expected its members");
    if (std::find(known.begin(), known.end(), key) != known.end()) continue;
    Complain(object, fmt::format("an object has no \"{}\"{}", key, DidYouMean(key, known)));
  }

  for (const MergedData& component : data->Components) {
    const std::string name = component.TextOf("type");
    const Type* type = Type::Find(name);
    // A type that can't be made counts as unknown and isn't proposed either. Only this component
    // is left out, the others are still made.
    if (!type || !type->NewComponent) {
      std::vector<std::string_view> names;
      for (const Type* other : Type::All()) {
        if (other->NewComponent) names.push_back(other->ShortName());
      }
      Complain(object, fmt::format("there is no component \"{}\"{}", name, DidYouMean(name, names)));
      continue;
    }
    _parts.push_back({object, object->AddComponent(*type), &component});
  }

  for (const ObjectData::Shared& child : data->Children) Create(child.get(), object, layer);
  return object;
}

void SceneBuilder::ReadPlace(SceneObject* object, const MergedData& data) {
  JsonReader reader;
  reader.ForScenes = true;
  reader.Complain = [&](const std::string& path, const std::string& reason) {
    Complain(object, path + ": " + reason);
  };
  // A missing key leaves the object's own value alone. A present one is set even after a
  // complaint, then with what the reader left in the starting value.
  auto read = [&](const char* key, auto value, auto set) {
    const JsonValue* found = data.Find(key);
    if (!found) return;
    reader.Read(TypeOf<decltype(value)>(), &value, *found);
    set(value);
  };
  read("position", Vector3(), [&](Vector3 position) { object->_localPosition = position; });
  read("rotation", 0.0f, [&](float degrees) { object->_localRotation = degrees; });
  read("scale", Vector3(1, 1, 1), [&](Vector3 scale) { object->_localScale = scale; });
}

// "rect": { "anchors": "LowerCenter", "position": [0, 120], "size": [400, 172] }
void SceneBuilder::ReadRect(SceneObject* object, const MergedData& data) {
  RectTransform* rect = object->GetRect();
  rect->SetAnchoredPosition(object->_localPosition.XY());  // given beside the rectangle

  // Gives as many numbers as asked for in any case, zeros after a complaint, so that callers may
  // index without a check: a "size" of [400] sets 0, 0.
  auto numbers = [&](const JsonValue& value, size_t count) {
    bool fits = value.is_array() && value.size() == count &&
                std::all_of(value.begin(), value.end(), [](auto& v) { return v.is_number(); });
    std::vector<float> result(count);
    for (size_t i = 0; fits && i < count; ++i) result[i] = value[i].template get<float>();
    if (!fits) Complain(object, fmt::format("rect: expected {} numbers, not {}", count, value.dump()));
    return result;
  };

  // Anchors are read ahead of the loop below, wherever they stand in the data: they may set the
  // size to 0, which would undo a "size" read earlier.
  if (const JsonValue* found = data.Find("anchors")) {
    if (found->is_string()) {
      std::string name = found->get<std::string>();
      if (name == "stretch") {
        rect->SetAnchors({0, 0}, {1, 1});
      } else if (std::optional<AnchorCorner> corner = ParseEnum<AnchorCorner>(name)) {
        rect->SetAnchors(PartOf(*corner), PartOf(*corner));
      } else {
        Complain(object, fmt::format("rect: there are no anchors \"{}\"", name));
      }
    } else if (found->is_array() && found->size() == 2) {
      std::vector<float> point = numbers(*found, 2);
      rect->SetAnchors({point[0], point[1]}, {point[0], point[1]});
    } else {
      std::vector<float> both = numbers(*found, 4);
      rect->SetAnchors({both[0], both[1]}, {both[2], both[3]});
    }
    // Between anchors that lie apart a rectangle fills the space unless it is told otherwise.
    Vector2 space = rect->AnchorMax() - rect->AnchorMin(), size = rect->SizeDelta();
    // Anchors of [0, 0.5, 1, 0.5] leave a space of 1, 0: the width becomes 0 and the height keeps
    // its value.
    rect->SetSizeDelta({space.x == 0 ? size.x : 0, space.y == 0 ? size.y : 0});
  }

  // The margins count from it.
  if (const JsonValue* found = data.Find("pivot")) {
    std::vector<float> pivot = numbers(*found, 2);
    rect->SetPivot({pivot[0], pivot[1]});
  }

  for (const auto& [key, value] : data) {
    if (key == "anchors" || key == "pivot") continue;
    if (key == "margins") {
      std::vector<float> m = numbers(*value, 4);
      // The order is left, right, top, bottom: [10, 20, 30, 40] gives the offsets 10, 40 and -20,
      // -30. The second pair is negated so that positive margins count inwards on all sides.
      rect->SetOffsetMin({m[0], m[3]});
      rect->SetOffsetMax({-m[1], -m[2]});
    } else if (key == "position" || key == "size") {
      std::vector<float> pair = numbers(*value, 2);
      Vector2 vector{pair[0], pair[1]};
      if (key == "position") rect->SetAnchoredPosition(vector);
      if (key == "size") rect->SetSizeDelta(vector);
    } else {
      Complain(object, fmt::format("rect: there is no \"{}\"", key));
    }
  }
}

void SceneBuilder::FillIn() {
  for (const Part& part : _parts) {
    if (!part.Filled) {
      ReadRect(part.Object, *part.Data);
      continue;
    }
    if (const JsonValue* enabled = part.Data->Find("enabled"); enabled && enabled->is_boolean()) {
      part.Filled->_enabled = enabled->get<bool>();
    }

    // Fields count from where the component's own class begins, which need not be where its Component part
    // does.
    const Type& type = part.Filled->GetType();
    // Cast to void*, dynamic_cast gives the address of the whole object, whatever class the
    // pointer has.
    void* component = dynamic_cast<void*>(part.Filled);
    JsonReader reader;
    reader.ForScenes = true;
    reader.Complain = [&](const std::string& path, const std::string& reason) {
      Complain(part.Object,
               fmt::format("{}{}{}: {}", type.ShortName(), path.empty() ? "" : ".", path, reason));
    };
    reader.Resolve = [&](const Type& fieldType, void* value, const JsonValue& json) {
      Resolve(part.Object, fieldType, value, json);
    };
    for (const auto& [name, value] : *part.Data) {
      // These are no fields: the type has chosen the component in Create, and enabled is read
      // above.
      if (name == "type" || name == "enabled" || name == "remove") continue;
      reader.ReadField(type, component, name, *value);
    }
  }
  // The parts point into data that may go once the build returns, and a further build must not
  // fill them again.
  _parts.clear();
}

void SceneBuilder::Join(SceneObject* detached, SceneObject* parent) {
  // Without a parent it goes behind the last root of the world. RefreshActive has to follow Link,
  // so that it finds the object in its new place.
  detached->Link(parent, parent ? parent->ChildCount() : static_cast<int>(World::Roots().size()));
  detached->RefreshActive();
}

void SceneBuilder::JoinScene(const std::vector<SceneObject*>& roots) {
  World::BeginBuilding();
  for (SceneObject* root : roots) Join(root, nullptr);
  World::EndBuilding();
}

void SceneBuilder::Discard(SceneObject* detached) {
  Lifecycle::Free(detached);
}

}  // namespace engine
