/*
 * Turns the paths in scene data into pointers, and later calls the methods that events name.
 * FillIn hands each reference or event to Resolve when all objects of the build exist; FindTarget
 * walks the path, and MethodCall splits off the method for events. What can't be found is reported
 * and left out, and the build goes on. AnswerWith looks up the methods again by name at each call.
 */
#include <algorithm>

#include "engine/base/Log.h"
#include "engine/inner/SceneBuilder.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"

// What scene files join by paths: references between objects, and events with the methods that answer them.

namespace engine {

namespace {
// Types must be the same, a derived one doesn't count. A copy without components is matched by any
// object.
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
    // What lies within the scope comes before a root of the same name.
    if (SceneObject* found = at->Find(path)) return found;
    // In a scene, "/" also stands before the roots' names.
    std::string_view name = path.substr(0, path.find('/'));
    auto own = std::find_if(_roots.begin(), _roots.end(), [&](SceneObject* r) { return r->Name() == name; });
    SceneObject* root = own == _roots.end() ? nullptr : *own;

    // An object that earlier scenes have left is meant in place of this scene's copy of it, which will remove
    // itself.
    SceneObject* kept = World::FindKept(name);
    // A kept object with the same name but without one of the root's component types is another
    // object, so this scene's own root stays.
    if (kept && (!root || HasAllOf(kept, root))) root = kept;
    // For "/Tabs/Page" the name is "Tabs", and "Page" is looked up from there.
    return !root || name == path ? root : root->Find(path.substr(name.size() + 1));
  }

  // Only leading "." and ".." are walked here; the first other step hands the rest to Find.
  // "../Panel/Title" looks for "Panel/Title" in the parent. A ".." above the topmost object ends
  // the loop with null.
  while (at && !path.empty()) {
    std::string_view step = path.substr(0, path.find('/'));
    if (step == "..") {
      at = at->Parent();
    } else if (step != ".") {
      return at->Find(path);
    }
    // The last step has no slash behind it, and remove_prefix must not go past the end.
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
  // SetObject leaves null if the object doesn't fit the field. So the object itself is tried
  // first, then its components in order, until one fits.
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
  // The argument is cut off first, so that a dot in it, as in "Tabs.Select(0.5)", isn't taken for
  // the one before the method. The parts are views: the text has to outlive the call.
  if (size_t open = text.find('('); open != std::string_view::npos && text.ends_with(')')) {
    Argument = text.substr(open + 1, text.size() - open - 2);
    text = text.substr(0, open);
  }
  size_t dot = text.rfind('.');
  HasPath = dot != std::string_view::npos;
  if (HasPath) Path = text.substr(0, dot);
  // Without a dot, npos + 1 wraps to 0 and the whole text is the method.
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
    // Without a path the nearest object upwards that has the method answers. With one, only the
    // object named there is asked.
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

// Events in scenes -----------------------------------------------------------------------------------------

void SceneEvent::AnswerWith(std::span<const Argument::Told> values) const {
  if (_answers.empty()) return;
  // Goes through a copy, because a method called here may change the event's answers or destroy
  // the event.
  std::vector<Answer> answers = _answers;
  for (const Answer& answer : answers) {
    Component* target = answer.Target.Get();
    const Method* method = target ? target->GetType().FindMethod(answer.MethodName) : nullptr;
    if (!method) continue;
    try {
      // An argument written in the scene replaces the event's own values: "Select(2)" is told "2"
      // and no values, "Select" gets the values.
      method->Call(target,
                   {answer.Argument, answer.Argument.empty() ? values : std::span<const Argument::Told>()});
    } catch (...) {
      LogEscaped(answer.MethodName);
    }
  }
}

}  // namespace engine
