/*
 * Builds object trees from JSON in which an object can name a template and change parts of it.
 * ExpandTemplates copies the finished template, and MergeObject lays the object's own members over
 * that copy. Children and rects are shared between copies, so code that changes one makes its own
 * first and swaps the pointer. Values are mostly borrowed, so the JSON has to outlive the trees
 * made from it.
 */
#include "engine/inner/TemplateData.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace engine {

namespace {

std::string TextIn(const JsonValue* json) {
  return json && json->is_string() ? json->get<std::string>() : std::string();
}
const JsonValue* FindIn(const JsonValue& json, std::string_view name) {
  auto found = json.find(name);
  return found == json.end() ? nullptr : &*found;
}
bool IsRemoval(const JsonValue& change) {
  const JsonValue* remove = FindIn(change, "remove");
  return remove && remove->is_boolean() && remove->get<bool>();
}

// Points to JSON that lives longer than the pointer, so it isn't copied.
std::shared_ptr<const JsonValue> Borrow(const JsonValue& value) {
  return {std::shared_ptr<void>(), &value};
}

void MergeMembers(JsonValue& base, const JsonValue& changes) {
  for (const auto& [name, value] : changes.items()) {
    // A name that is missing is added here and then takes the value. Objects are merged in depth,
    // while lists are replaced whole: {x: 1, y: 2} changed by {y: 3} gives {x: 1, y: 3}.
    JsonValue& member = base[name];
    if (value.is_object() && member.is_object()) {
      MergeMembers(member, value);
    } else {
      member = value;
    }
  }
}

// Margins say what size and position do: the newer words count.
void MergeRect(MergedData& base, const JsonValue& changes) {
  const JsonValue* anchors = FindIn(changes, "anchors");
  const bool stretches = anchors && *anchors == "stretch";
  // Erased before the merge, so what the change itself says stays. With a stretch the old margins
  // go too, and new ones don't mix with them.
  if (changes.contains("margins") || stretches) {
    base.Erase("size");
    base.Erase("position");
  }
  if (changes.contains("size") || stretches) base.Erase("margins");
  base.Merge(changes);
}

// Entries of the same name are merged one by one, in order; others are added.
template <class Entry, class NameOf, class Merge, class Add>
void MergeLists(std::vector<Entry>& base, const JsonValue& changes, const char* key, NameOf nameOf,
                Merge merge, Add add) {
  // These cover the entries that were there at first, and each can be taken once: of three changes
  // with one name, two go to the two entries that bear it and the third is added.
  std::vector<bool> taken(base.size(), false), removed(base.size(), false);
  for (const JsonValue& change : changes) {
    const std::string name = TextIn(FindIn(change, key));
    std::size_t at = 0;
    while (at < taken.size() && (taken[at] || nameOf(base[at]) != name)) ++at;
    if (at == taken.size()) {
      base.push_back(add(change));
      continue;
    }
    taken[at] = true;
    removed[at] = IsRemoval(change);
    if (!removed[at]) merge(base[at], change);
  }
  // Left until all changes are matched, and done from the back, so that the places in `removed`
  // still fit.
  for (std::size_t at = removed.size(); at-- > 0;) {
    if (removed[at]) base.erase(base.begin() + static_cast<std::ptrdiff_t>(at));
  }
}

void MergeObject(ObjectData& base, const JsonValue& changes, const std::string& place);

void MergeComponents(std::vector<MergedData>& base, const JsonValue& changes) {
  MergeLists(
      base, changes, "type", [](const MergedData& component) { return component.TextOf("type"); },
      [](MergedData& component, const JsonValue& change) { component.Merge(change); },
      [](const JsonValue& added) { return MergedData(added); });
}

void MergeChildren(std::vector<ObjectData::Shared>& base, const JsonValue& changes,
                   const std::string& place) {
  MergeLists(
      base, changes, "name",
      [](const ObjectData::Shared& child) { return child ? child->Members.TextOf("name") : std::string(); },
      [&](ObjectData::Shared& child, const JsonValue& change) {
        // The child may belong to a template as well, so a copy is changed and takes its place. It
        // is null if its JSON was no object.
        auto changed = child ? std::make_shared<ObjectData>(*child) : std::make_shared<ObjectData>();
        MergeObject(*changed, change, place);
        child = std::move(changed);
      },
      [&](const JsonValue& added) { return ExpandTemplates(added, place); });
}

// Gives the first rig in it or below it that skin; false if it has none.
bool Dress(ObjectData& object, const JsonValue& skin) {
  for (MergedData& component : object.Components) {
    if (component.TextOf("type") != "RigRenderer") continue;
    component.Set("Skin", skin);
    return true;
  }
  for (ObjectData::Shared& child : object.Children) {
    auto changed = child ? std::make_shared<ObjectData>(*child) : nullptr;
    // The copy is dropped if no rig was found in it, so children without one stay shared.
    if (!changed || !Dress(*changed, skin)) continue;
    child = std::move(changed);
    return true;
  }
  return false;
}

void MergeObject(ObjectData& base, const JsonValue& changes, const std::string& place) {
  for (const auto& [name, value] : changes.items()) {
    // ExpandTemplates has dealt with the template before this call. The skin waits for the end,
    // since its rig may come with the components or children of these same changes.
    if (name == "template" || name == "skin") continue;
    if (name == "components") {
      // Anything but a list drops what was inherited, so null leaves no components.
      if (!value.is_array()) base.Components.clear();
      MergeComponents(base.Components, value);
    } else if (name == "children") {
      if (!value.is_array()) base.Children.clear();
      MergeChildren(base.Children, value, place);
    } else if (name == "rect" && value.is_object()) {
      auto rect = base.Rect ? std::make_shared<MergedData>(*base.Rect) : std::make_shared<MergedData>();
      MergeRect(*rect, value);
      base.Rect = std::move(rect);
    } else {
      base.Members.Set(name, value);
    }
  }
  if (const JsonValue* skin = FindIn(changes, "skin"); skin && !Dress(base, *skin)) {
    Log::Error(fmt::format("{}: {}: has no rig that could wear the skin {}", place,
                           base.Members.TextOf("name"), skin->dump()));
  }
}

}  // namespace

// The pointer is good until this member is set, erased or merged again, as that may free a merged
// value.
const JsonValue* MergedData::Find(std::string_view name) const {
  for (const Member& member : _members) {
    if (member.Name == name) return member.Value.get();
  }
  return nullptr;
}

std::string MergedData::TextOf(std::string_view name) const {
  return TextIn(Find(name));
}

void MergedData::Set(std::string_view name, const JsonValue& value) {
  auto known =
      std::find_if(_members.begin(), _members.end(), [&](const Member& m) { return m.Name == name; });
  if (known == _members.end()) {
    _members.push_back({name, Borrow(value)});
  } else {
    known->Value = Borrow(value);
  }
}

void MergedData::Erase(std::string_view name) {
  std::erase_if(_members, [&](const Member& member) { return member.Name == name; });
}

void MergedData::Merge(const JsonValue& changes) {
  if (!changes.is_object()) return;
  for (const auto& [name, value] : changes.items()) {
    const JsonValue* own = value.is_object() ? Find(name) : nullptr;
    if (!own || !own->is_object()) {
      Set(name, value);
      continue;
    }
    // The old value may be borrowed or shared with a template, so the merge goes into a copy. Find
    // has just met the name, so the search below finds it too.
    auto merged = std::make_shared<JsonValue>(*own);
    MergeMembers(*merged, value);
    std::find_if(_members.begin(), _members.end(), [&](const Member& m) { return m.Name == name; })->Value =
        std::move(merged);
  }
}

const ObjectData::Shared& ExpandTemplate(Template& found) {
  // Keeps templates that name each other from expanding without end. If A is built from B and B
  // from A, expanding A expands B, which asks for A again and gets null. B is then logged and made
  // from its own members alone, and A is built on that.
  if (!found.Expanded && !found.IsBeingExpanded) {
    found.IsBeingExpanded = true;
    found.Expanded = ExpandTemplates(found.Data, found.Place);
    found.IsBeingExpanded = false;
  }
  return found.Expanded;
}

ObjectData::Shared ExpandTemplates(const JsonValue& json, const std::string& place) {
  if (!json.is_object()) return nullptr;
  auto object = std::make_shared<ObjectData>();
  if (const std::string name = TextIn(FindIn(json, "template")); !name.empty()) {
    Template* found = FindTemplate(name);
    if (const ObjectData::Shared base = found ? ExpandTemplate(*found) : nullptr) {
      *object = *base;
      object->IsTemplate = true;
    } else {
      const char* reason = found ? "built from itself:" : "there is no template";
      Log::Error(fmt::format("{}: {} \"{}\"", place, reason, name));
    }
  }
  // Comes after the copy, so the object's own words win over the template's. If the template
  // wasn't found, they are all it has.
  MergeObject(*object, json, place);
  return object;
}

}  // namespace engine
