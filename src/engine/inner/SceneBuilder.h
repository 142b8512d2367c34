#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/inner/TemplateData.h"
#include "engine/scene/SceneEvent.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// "Tabs.Select(2)" taken apart: where, which method, and what it is told.
struct MethodCall {
  explicit MethodCall(std::string_view text);
  // The object's component that has such a method.
  Component* AnswerOn(const SceneObject* object) const;

  std::string_view Path, Method, Argument;
  bool HasPath = false;
};

// Makes trees of objects from scene and template data, and copies of such trees. What it makes stands outside
// the world and sleeps until it is joined to it.
class SceneBuilder {
public:
  // `place` is the file, for messages.
  explicit SceneBuilder(std::string place) : _place(std::move(place)) {}

  SceneObject* Build(const ObjectData::Shared& data);
  // Several objects that may refer to each other: "/Name" finds each of them.
  std::vector<SceneObject*> BuildAll(const JsonValue& objects);

  static SceneObject* Copy(const SceneObject* original);
  static void Join(SceneObject* detached, SceneObject* parent);
  static void JoinScene(const std::vector<SceneObject*>& roots);
  static void Discard(SceneObject* detached);

private:
  struct Part {
    SceneObject* Object;
    Component* Filled;  // none: the object's rectangle
    const MergedData* Data;
  };

  SceneObject* Create(const ObjectData* data, SceneObject* parent, int layer);
  void ReadPlace(SceneObject* object, const MergedData& data);
  void ReadRect(SceneObject* object, const MergedData& data);
  void FillIn();
  void Resolve(SceneObject* from, const Type& type, void* value, const JsonValue& json);
  void ResolveEvent(SceneObject* from, SceneEvent& event, const JsonValue& json);
  SceneObject* FindTarget(SceneObject* from, std::string_view path);
  void Complain(const SceneObject* object, const std::string& reason) const;

  std::string _place;
  std::vector<Part> _parts;
  std::vector<SceneObject*> _roots;
  std::vector<const SceneObject*> _scopes;  // where "/" begins
};

}  // namespace engine
