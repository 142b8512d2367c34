#include "engine/inner/SceneBuilder.h"

#include <algorithm>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/ui/RectTransform.h"

namespace engine {

namespace {

constexpr int DeepestTemplates = 20;

std::string TextOf(const JsonValue& json, const char* key) {
  auto found = json.find(key);
  return found != json.end() && found->is_string() ? found->get<std::string>() : std::string();
}

bool IsTrue(const JsonValue& json, const char* key) {
  auto found = json.find(key);
  return found != json.end() && found->is_boolean() && found->get<bool>();
}

// Entries of the same key ("type" or "name") are merged one by one, in order; others are added.
void MergeLists(JsonValue& base, const JsonValue& changes, const char* key,
                void (*merge)(JsonValue&, const JsonValue&)) {
  std::vector<bool> taken(base.size(), false);
  std::vector<size_t> removed;
  for (const JsonValue& change : changes) {
    std::string name = TextOf(change, key);
    size_t at = 0;
    while (at < taken.size() && (taken[at] || TextOf(base[at], key) != name)) ++at;
    if (at == taken.size()) {
      base.push_back(change);
      continue;
    }
    taken[at] = true;
    if (IsTrue(change, "remove")) {
      removed.push_back(at);
    } else {
      merge(base[at], change);
    }
  }
  std::sort(removed.rbegin(), removed.rend());
  for (size_t at : removed) base.erase(at);
}

void MergeMembers(JsonValue& base, const JsonValue& changes) {
  for (const auto& [name, value] : changes.items()) {
    if (value.is_object() && base.contains(name) && base[name].is_object()) {
      MergeMembers(base[name], value);
    } else {
      base[name] = value;
    }
  }
}

// Margins say what size and position do: the newer words count.
void MergeRect(JsonValue& base, const JsonValue& changes) {
  auto anchors = changes.find("anchors");
  bool stretches = anchors != changes.end() && *anchors == "stretch";
  if (changes.contains("margins") || stretches) {
    base.erase("size");
    base.erase("position");
  }
  if (changes.contains("size") || stretches) base.erase("margins");
  MergeMembers(base, changes);
}

void MergeObject(JsonValue& base, const JsonValue& changes) {
  for (const auto& [name, value] : changes.items()) {
    if (name == "template") continue;
    if (name == "components" && value.is_array() && base.contains(name)) {
      MergeLists(base[name], value, "type", MergeMembers);
    } else if (name == "children" && value.is_array() && base.contains(name)) {
      MergeLists(base[name], value, "name", MergeObject);
    } else if (name == "rect" && value.is_object() && base.contains(name)) {
      MergeRect(base[name], value);
    } else {
      base[name] = value;
    }
  }
}

// Copying --------------------------------------------------------------------------------------------------

using Twins = std::unordered_map<const Object*, Object*>;

void CopyValue(const Type& type, void* to, const void* from, const Twins& twins) {
  switch (type.What) {
    case Kind::Record:
      for (const Field& field : type.Fields) CopyValue(field.GetType(), field.In(to), field.In(from), twins);
      return;
    case Kind::List:
      if (type.Element->What < Kind::Record && type.Copy) return type.Copy(to, from);
      type.Clear(to);
      for (size_t i = 0, count = type.Count(from); i < count; ++i) {
        CopyValue(*type.Element, type.Append(to), type.At(const_cast<void*>(from), i), twins);
      }
      return;
    case Kind::Map:
      type.Clear(to);
      type.ForEach(from, [&](const void* key, void* value) {
        CopyValue(*type.Element, type.AppendKey(to, key), value, twins);
      });
      return;
    case Kind::Optional:  // each copy owns its record
      type.Clear(to);
      if (type.Count(from))
        CopyValue(*type.Element, type.Append(to), type.At(const_cast<void*>(from), 0), twins);
      return;
    case Kind::Reference: {
      Object* target = type.GetObject(from);
      auto twin = twins.find(target);
      type.SetObject(to, twin == twins.end() ? target : twin->second);
      return;
    }
    case Kind::Event: {
      std::vector<SceneEvent::Answer> answers = static_cast<const SceneEvent*>(from)->Answers();
      for (SceneEvent::Answer& answer : answers) {
        auto twin = twins.find(answer.Target.Get());
        if (twin != twins.end()) answer.Target = static_cast<Component*>(twin->second);
      }
      static_cast<SceneEvent*>(to)->SetAnswers(std::move(answers));
      return;
    }
    default:
      type.Copy(to, from);
  }
}

}  // namespace

// Templates ------------------------------------------------------------------------------------------------

const JsonValue* FindTemplateData(std::string_view name, std::string& place);  // Scenes.cpp

JsonValue SceneBuilder::Expand(const JsonValue& json, const std::string& place, int depth) {
  if (!json.is_object()) return json;
  JsonValue result = json;
  if (std::string name = TextOf(json, "template"); !name.empty()) {
    std::string basePlace;
    const JsonValue* base = depth < DeepestTemplates ? FindTemplateData(name, basePlace) : nullptr;
    if (base) {
      result = Expand(*base, basePlace, depth + 1);
      MergeObject(result, json);
      result["scope"] = true;
    } else {
      Log::Error(place +
                 (depth < DeepestTemplates ? ": there is no template \"" : ": built from itself: \"") + name +
                 "\"");
      result.erase("template");
    }
  }
  if (auto children = result.find("children"); children != result.end() && children->is_array()) {
    for (JsonValue& child : *children) {
      if (child.is_object()) child = Expand(child, place, depth + (child.contains("template") ? 1 : 0));
    }
  }
  return result;
}

// Building -------------------------------------------------------------------------------------------------

void SceneBuilder::Complain(const SceneObject* object, const std::string& reason) const {
  Log::Error(fmt::format("{}: {}: {}", _place, object ? object->Path() : "(root)", reason));
}

SceneObject* SceneBuilder::Build(const JsonValue& json) {
  SceneObject* root = Create(Expand(json, _place), nullptr, 0);
  _roots = {root};
  FillIn();
  return root;
}

std::vector<SceneObject*> SceneBuilder::BuildAll(const JsonValue& objects) {
  for (const JsonValue& json : objects) _roots.push_back(Create(Expand(json, _place), nullptr, 0));
  FillIn();
  return _roots;
}

SceneObject* SceneBuilder::Create(const JsonValue& json, SceneObject* parent, int layer) {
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
    for (const JsonValue& data : *components) {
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
      _parts.push_back({object, object->AddComponent(*type), data});
    }
  }
  if (auto children = json.find("children"); children != json.end()) {
    for (const JsonValue& child : *children) Create(child, object, layer);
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

namespace {
bool HasAllOf(const SceneObject* object, const SceneObject* copy) {
  const std::vector<Component*>& parts = object->Components();
  return std::all_of(copy->Components().begin(), copy->Components().end(), [&](const Component* part) {
    return std::any_of(parts.begin(), parts.end(),
                       [&](auto* own) { return &own->GetType() == &part->GetType(); });
  });
}
}  // namespace

SceneObject* SceneBuilder::FindTarget(SceneObject* from, std::string_view path) {
  if (path.starts_with("template:")) return Templates::Find(path.substr(9));
  SceneObject* at = from;
  if (path.starts_with("/")) {
    while (at->Parent() && std::find(_scopes.begin(), _scopes.end(), at) == _scopes.end()) at = at->Parent();
    path.remove_prefix(1);
    if (path.empty()) return at;
    if (SceneObject* found = at->Find(path)) return found;
    // In a scene, "/" also stands before the roots' names.
    std::string_view name = path.substr(0, path.find('/'));
    auto own = std::find_if(_roots.begin(), _roots.end(), [&](SceneObject* r) { return r->Name() == name; });
    SceneObject* root = own == _roots.end() ? nullptr : *own;
    // Of what earlier scenes have left there is only one: this scene's copy of it won't stay.
    SceneObject* kept = World::FindKept(name);
    if (kept && (!root || HasAllOf(kept, root))) root = kept;
    return !root || name == path ? root : root->Find(path.substr(name.size() + 1));
  }
  while (at && !path.empty()) {
    std::string_view step = path.substr(0, path.find('/'));
    if (step == "..") {
      at = at->Parent();
    } else if (step != ".") {
      return at->Find(path);
    }
    path.remove_prefix(std::min(path.size(), step.size() + 1));
  }
  return at;
}

void SceneBuilder::Resolve(SceneObject* from, const Type& type, void* value, const JsonValue& json) {
  if (type.What == Kind::Event) return ResolveEvent(from, *static_cast<SceneEvent*>(value), json);
  if (json.is_null()) return type.SetObject(value, nullptr);
  if (!json.is_string()) return Complain(from, "expected the path of an object, not " + json.dump());
  SceneObject* target = FindTarget(from, json.get_ref<const std::string&>());
  if (!target) return Complain(from, "there is no object " + json.dump());
  type.SetObject(value, target);
  for (size_t i = 0; !type.GetObject(value) && i < target->Components().size(); ++i) {
    type.SetObject(value, target->Components()[i]);
  }
  if (!type.GetObject(value)) {
    Complain(from,
             fmt::format("{} has no {}", json.dump(), type.Target ? type.Target()->ShortName() : "object"));
  }
}

MethodCall::MethodCall(std::string_view text) {
  if (size_t open = text.find('('); open != std::string_view::npos && text.ends_with(')')) {
    Argument = text.substr(open + 1, text.size() - open - 2);
    text = text.substr(0, open);
  }
  size_t dot = text.rfind('.');
  HasPath = dot != std::string_view::npos;
  if (HasPath) Path = text.substr(0, dot);
  Method = text.substr(dot + 1);
}

Component* MethodCall::AnswerOn(const SceneObject* object) const {
  if (!object) return nullptr;
  for (Component* component : object->Components()) {
    if (component->GetType().FindMethod(Method)) return component;
  }
  return nullptr;
}

void SceneBuilder::ResolveEvent(SceneObject* from, SceneEvent& event, const JsonValue& json) {
  std::vector<SceneEvent::Answer> answers;
  for (const JsonValue& entry : json.is_array() ? json : JsonValue::array({json})) {
    if (!entry.is_string()) {
      Complain(from, "expected \"path.Method\", not " + entry.dump());
      continue;
    }
    const MethodCall call(entry.get_ref<const std::string&>());
    SceneObject* target = call.HasPath ? FindTarget(from, call.Path) : from;
    Component* answering = call.AnswerOn(target);
    for (SceneObject* above = from->Parent(); !call.HasPath && !answering && above; above = above->Parent()) {
      answering = call.AnswerOn(above);
    }
    if (answering) {
      answers.push_back({answering, std::string(call.Method), std::string(call.Argument)});
    } else {
      Complain(from, (target ? "nothing there answers to " : "there is no object for ") + entry.dump());
    }
  }
  event.SetAnswers(std::move(answers));
}

// Copies ---------------------------------------------------------------------------------------------------

SceneObject* SceneBuilder::Copy(const SceneObject* original) {
  Twins twins;
  std::vector<std::pair<const Component*, Component*>> pairs;
  auto copyTree = [&](auto& self, const SceneObject* from, SceneObject* parent) -> SceneObject* {
    auto* copy = new SceneObject(from->Name());
    if (parent) copy->Link(parent, parent->ChildCount());
    copy->_active = from->_active;
    copy->_layer = from->_layer;
    copy->_localPosition = from->LocalPosition();
    copy->_localRotation = from->_localRotation;
    copy->_localScale = from->_rect ? from->_rect->OwnScale() : from->_localScale;
    twins[from] = copy;
    for (const Component* component : from->_components) {
      if (component->_doomed) continue;
      Component* twin = copy->AddComponent(component->GetType());
      twin->_enabled = component->_enabled;
      twins[component] = twin;
      pairs.emplace_back(component, twin);
    }
    for (const SceneObject* child : from->_children) {
      if (!child->_doomed) self(self, child, copy);
    }
    return copy;
  };
  SceneObject* copy = copyTree(copyTree, original, nullptr);
  for (auto& [from, to] : pairs) {
    CopyValue(from->GetType(), dynamic_cast<void*>(to), dynamic_cast<const void*>(from), twins);
  }
  return copy;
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
  World::Free(detached);
}

SceneObject* Clone(const SceneObject* original, SceneObject* parent) {
  if (!original) return nullptr;
  SceneObject* copy = SceneBuilder::Copy(original);
  copy->SetName(original->Name() + "(Clone)");
  SceneBuilder::Join(copy, parent);
  return copy;
}

// Events in scenes -----------------------------------------------------------------------------------------

void SceneEvent::AnswerWith(std::span<const Argument::Told> values) const {
  if (_answers.empty()) return;
  std::vector<Answer> answers = _answers;
  for (const Answer& answer : answers) {
    Component* target = answer.Target.Get();
    const Method* method = target ? target->GetType().FindMethod(answer.MethodName) : nullptr;
    if (!method) continue;
    try {
      method->Call(target,
                   {answer.Argument, answer.Argument.empty() ? values : std::span<const Argument::Told>()});
    } catch (...) {
      LogEscaped(answer.MethodName);
    }
  }
}

}  // namespace engine
