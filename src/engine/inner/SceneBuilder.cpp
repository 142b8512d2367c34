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

SceneObject* SceneBuilder::Build(const JsonValue& json) {
  SceneObject* root = Create(ExpandTemplates(json, _place), nullptr, 0);
  _roots = {root};
  FillIn();
  return root;
}

std::vector<SceneObject*> SceneBuilder::BuildAll(const JsonValue& objects) {
  for (const JsonValue& json : objects) _roots.push_back(Create(ExpandTemplates(json, _place), nullptr, 0));
  FillIn();
  return _roots;
}

SceneObject* SceneBuilder::Create(JsonValue json, SceneObject* parent, int layer) {
  auto* object = new SceneObject(TextOf(json, "name"));
  if (parent) object->Link(parent, parent->ChildCount());
  if (!json.is_object()) {
    Complain(object, "expected an object");
    return object;
  }

  if (auto found = json.find("layer"); found != json.end() && found->is_number_integer()) {
    layer = found->get<int>();
  } else if (std::string name = TextOf(json, "layer"); !name.empty()) {
    int named = ObjectLayers::Find(name);
    if (named < 0) Complain(object, fmt::format("there is no layer \"{}\" in object_layers.json", name));
    layer = std::max(named, 0);
  }
  object->SetLayer(layer);

  if (auto found = json.find("active"); found != json.end() && found->is_boolean()) {
    object->_active = found->get<bool>();
  }
  if (IsTrue(json, "scope")) _scopes.push_back(object);
  if (auto rect = json.find("rect"); rect != json.end()) {
    object->AddComponent<RectTransform>();
    _parts.push_back({object, nullptr, *rect});
  }
  ReadPlace(object, json);

  static const std::vector<std::string_view> known{"name",       "layer",    "active",   "rect",
                                                   "position",   "rotation", "scale",    "scope",
                                                   "components", "children", "template", "remove"};
  for (const auto& [key, value] : json.items()) {
    if (std::find(known.begin(), known.end(), key) != known.end()) continue;
    Complain(object, fmt::format("an object has no \"{}\"{}", key, DidYouMean(key, known)));
  }

  if (auto components = json.find("components"); components != json.end()) {
    for (JsonValue& data : *components) {
      std::string name = TextOf(data, "type");
      const Type* type = Type::Find(name);
      if (!type || !type->NewComponent) {
        std::vector<std::string_view> names;
        for (const Type* other : Type::All()) {
          if (other->NewComponent) names.push_back(other->ShortName());
        }
        Complain(object, fmt::format("there is no component \"{}\"{}", name, DidYouMean(name, names)));
        continue;
      }
      _parts.push_back({object, object->AddComponent(*type), std::move(data)});
    }
  }

  if (auto children = json.find("children"); children != json.end()) {
    for (JsonValue& child : *children) Create(std::move(child), object, layer);
  }
  return object;
}

void SceneBuilder::ReadPlace(SceneObject* object, const JsonValue& json) {
  JsonReader reader;
  reader.ForScenes = true;
  reader.Complain = [&](const std::string& path, const std::string& reason) {
    Complain(object, path + ": " + reason);
  };
  auto read = [&](const char* key, auto value, auto set) {
    auto found = json.find(key);
    if (found == json.end()) return;
    reader.Read(TypeOf<decltype(value)>(), &value, *found);
    set(value);
  };
  read("position", Vector3(), [&](Vector3 position) { object->_localPosition = position; });
  read("rotation", 0.0f, [&](float degrees) { object->_localRotation = degrees; });
  read("scale", Vector3(1, 1, 1), [&](Vector3 scale) { object->_localScale = scale; });
}

// "rect": { "anchors": "LowerCenter", "position": [0, 120], "size": [400, 172] }
void SceneBuilder::ReadRect(SceneObject* object, const JsonValue& json) {
  RectTransform* rect = object->GetRect();
  if (!json.is_object()) return Complain(object, "rect: expected its members");
  rect->SetAnchoredPosition(object->_localPosition.XY());  // given beside the rectangle

  auto numbers = [&](const JsonValue& value, size_t count) {
    bool fits = value.is_array() && value.size() == count &&
                std::all_of(value.begin(), value.end(), [](auto& v) { return v.is_number(); });
    std::vector<float> result(count);
    for (size_t i = 0; fits && i < count; ++i) result[i] = value[i].template get<float>();
    if (!fits) Complain(object, fmt::format("rect: expected {} numbers, not {}", count, value.dump()));
    return result;
  };

  if (auto found = json.find("anchors"); found != json.end()) {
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
    rect->SetSizeDelta({space.x == 0 ? size.x : 0, space.y == 0 ? size.y : 0});
  }

  // The margins count from it.
  if (auto found = json.find("pivot"); found != json.end()) {
    std::vector<float> pivot = numbers(*found, 2);
    rect->SetPivot({pivot[0], pivot[1]});
  }

  for (const auto& [key, value] : json.items()) {
    if (key == "anchors" || key == "pivot") continue;
    if (key == "margins") {
      std::vector<float> m = numbers(value, 4);
      rect->SetOffsetMin({m[0], m[3]});
      rect->SetOffsetMax({-m[1], -m[2]});
    } else if (key == "position" || key == "size") {
      std::vector<float> pair = numbers(value, 2);
      Vector2 vector{pair[0], pair[1]};
      if (key == "position") rect->SetAnchoredPosition(vector);
      if (key == "size") rect->SetSizeDelta(vector);
    } else {
      Complain(object, fmt::format("rect: there is no \"{}\"", key));
    }
  }
}

void SceneBuilder::FillIn() {
  for (Part& part : _parts) {
    if (!part.Filled) {
      ReadRect(part.Object, part.Data);
      continue;
    }
    if (auto enabled = part.Data.find("enabled"); enabled != part.Data.end() && enabled->is_boolean()) {
      part.Filled->_enabled = enabled->get<bool>();
    }

    // Fields count from where the component's own class begins, which need not be where its Component part
    // does.
    const Type& type = part.Filled->GetType();
    JsonReader reader;
    reader.ForScenes = true;
    reader.Complain = [&](const std::string& path, const std::string& reason) {
      Complain(part.Object,
               fmt::format("{}{}{}: {}", type.ShortName(), path.empty() ? "" : ".", path, reason));
    };
    reader.Resolve = [&](const Type& fieldType, void* value, const JsonValue& json) {
      Resolve(part.Object, fieldType, value, json);
    };

    reader.ReadFields(type, dynamic_cast<void*>(part.Filled), part.Data, {"type", "enabled", "remove"});
  }
  _parts.clear();
}

void SceneBuilder::Join(SceneObject* detached, SceneObject* parent) {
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
