#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/inner/JsonValue.h"

// Scene and template data before it becomes objects.

namespace engine {

class SceneObject;

// The members of a JSON object, those of a template among them. They stay where they were read: thousands of
// them are put together for a scene, and few have to be made anew.
class MergedData {
public:
  struct Member {
    std::string_view Name;
    std::shared_ptr<const JsonValue> Value;
  };

  MergedData() = default;
  explicit MergedData(const JsonValue& json) { Merge(json); }

  const JsonValue* Find(std::string_view name) const;
  std::string TextOf(std::string_view name) const;  // empty if there is no such member

  // Its members count; where both have an object, their members do.
  void Merge(const JsonValue& changes);
  void Set(std::string_view name, const JsonValue& value);
  void Erase(std::string_view name);

  auto begin() const { return _members.begin(); }
  auto end() const { return _members.end(); }

private:
  std::vector<Member> _members;  // in their order, from the template on
};

// An object of a scene with all that its templates say. Objects that nothing was changed of are shared.
struct ObjectData {
  using Shared = std::shared_ptr<const ObjectData>;

  MergedData Members;  // but for those below
  std::shared_ptr<const MergedData> Rect;
  std::vector<MergedData> Components;
  std::vector<Shared> Children;  // none for what isn't an object
  bool IsTemplate = false;
};

struct Template {
  JsonValue Data;
  std::string Place;  // its file, for messages
  SceneObject* Prototype = nullptr;
  ObjectData::Shared Expanded;
  bool IsBeingExpanded = false;
};

Template* FindTemplate(std::string_view name);  // none if no file has it
// Builds one of those that Templates::Prepare was told of; false if none is left.
bool PrepareTemplate();

// None if that is built from itself.
const ObjectData::Shared& ExpandTemplate(Template& found);
// `json` has to stay, and so have the templates. None if it isn't an object; `place` is its file, for
// messages.
ObjectData::Shared ExpandTemplates(const JsonValue& json, const std::string& place);

}  // namespace engine
