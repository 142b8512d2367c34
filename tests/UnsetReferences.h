/*
 * Collects the reference fields that the scenes and templates of a game leave without a value, and
 * holds them against a list of allowed gaps. The constructor does the whole scan: it expands each
 * object and walks it together with its children. Forgotten() then reads only the finished counts
 * and the list, so it can be called repeatedly.
 */
#pragma once

#include <fmt/format.h>

#include <fstream>
#include <map>
#include <set>
#include <sstream>
#include <string>
#include <vector>

#include "engine/data/Assets.h"
#include "engine/inner/JsonValue.h"
#include "engine/inner/TemplateData.h"
#include "engine/scene/Component.h"

namespace engine {

// Which references the scenes and templates of the running game leave out: "Hud._bar", and how often in which
// of them.
class UnsetReferences {
public:
  UnsetReferences() {
    for (const std::string& scene : Assets::List("scenes", ".json")) {
      const JsonValue json = Read("scenes/" + scene);
      for (const JsonValue& object : json.at("objects")) LookAt(*ExpandTemplates(object, scene), scene);
    }
    for (const std::string& file : Assets::List("templates", ".json")) {
      JsonValue json = Read("templates/" + file);
      // A file may hold one template or an array of them; wrapping the single one lets one loop
      // serve both.
      if (!json.is_array()) json = JsonValue::array({std::move(json)});
      for (const JsonValue& object : json) {
        const auto name = object.at("name").get<std::string>();
        LookAt(*ExpandTemplate(*FindTemplate(name)), name);
      }
    }
  }

  // Those that tests/may_be_none.txt doesn't know. A line is "Hud._bar", or "Hud._bar: scene Template*2"
  // where it is missing there alone, and twice in the template.
  std::vector<std::string> Forgotten() const {
    std::map<std::string, std::set<std::string>> known;
    std::ifstream file("tests/may_be_none.txt");
    for (std::string line; std::getline(file, line);) {
      std::istringstream words(line);
      std::string field;
      words >> field;
      // "Hud._bar:" and "Hud._bar" must end up under the same key.
      if (field.ends_with(':')) field.pop_back();
      std::set<std::string>& places = known[field];
      for (std::string place; words >> place;) places.insert(place);
    }

    std::vector<std::string> forgotten;
    for (const auto& [field, places] : _places) {
      const auto found = known.find(field);
      // A field listed without places may be missing anywhere, however often.
      if (found != known.end() && found->second.empty()) continue;
      std::string line;
      for (const auto& [place, count] : places) {
        // The count is part of the compared word: where "Menu*2" is allowed, a third gap makes it
        // "Menu*3", which is reported.
        const std::string here = count == 1 ? place : fmt::format("{}*{}", place, count);
        if (found == known.end() || !found->second.contains(here)) line += " " + here;
      }
      if (!line.empty()) forgotten.push_back(field + ":" + line);
    }
    return forgotten;
  }

private:
  static JsonValue Read(const std::string& file) {
    JsonValue json;
    std::string error;
    ParseJson(Assets::ReadText(file + ".json").value_or(""), json, error);
    return json;
  }

  void LookAt(const ObjectData& object, const std::string& place) {
    for (const MergedData& component : object.Components) {
      const Type* type = Type::Find(component.TextOf("type"));
      if (!type) continue;
      std::set<std::string_view> given;
      for (const MergedData::Member& member : component) {
        const Field* field = FindSceneField(*type, member.Name);
        // An empty value counts as left out. The field's own name is stored, because the loop
        // below looks for that and not for the spelling in the scene.
        if (field && !member.Value->empty() && *member.Value != "") given.insert(field->Name);
      }
      for (const Field& field : type->Fields) {
        const Type& kind = field.GetType();
        // A list is judged by its elements, so an empty list of references counts as a gap too.
        const bool isReference = (kind.What == Kind::List ? *kind.Element : kind).What == Kind::Reference;
        if (isReference && !given.contains(field.Name))
          ++_places[fmt::format("{}.{}", type->ShortName(), field.Name)][place];
      }
    }
    for (const ObjectData::Shared& child : object.Children) {
      if (child) LookAt(*child, place);
    }
  }

  // "Type.field", then the scene or template, then the number of gaps there.
  std::map<std::string, std::map<std::string, int>> _places;
};

}  // namespace engine
