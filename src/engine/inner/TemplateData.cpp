#include "engine/inner/TemplateData.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace engine {

std::string TextOf(const JsonValue& json, const char* key) {
  auto found = json.find(key);
  return found != json.end() && found->is_string() ? found->get<std::string>() : std::string();
}

bool IsTrue(const JsonValue& json, const char* key) {
  auto found = json.find(key);
  return found != json.end() && found->is_boolean() && found->get<bool>();
}

namespace {

constexpr int DeepestTemplates = 20;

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

}  // namespace

JsonValue ExpandTemplates(JsonValue json, const std::string& place, int depth) {
  if (!json.is_object()) return json;
  if (std::string name = TextOf(json, "template"); !name.empty()) {
    std::string basePlace;
    const JsonValue* base = depth < DeepestTemplates ? FindTemplateData(name, basePlace) : nullptr;
    if (base) {
      JsonValue result = ExpandTemplates(*base, basePlace, depth + 1);
      MergeObject(result, json);
      json = std::move(result);
      json["scope"] = true;
    } else {
      Log::Error(place +
                 (depth < DeepestTemplates ? ": there is no template \"" : ": built from itself: \"") + name +
                 "\"");
      json.erase("template");
    }
  }

  if (auto children = json.find("children"); children != json.end() && children->is_array()) {
    for (JsonValue& child : *children) {
      const int inner = depth + (child.contains("template") ? 1 : 0);
      child = ExpandTemplates(std::move(child), place, inner);
    }
  }
  return json;
}

}  // namespace engine
