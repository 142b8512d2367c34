/*
 * Loads scenes and templates from JSON text and hands them to the builder. A requested scene waits
 * as a name until the application runs it; its text is then checked, the old scene destroyed, the
 * new one built and joined, and the listeners told. Templates are indexed from the assets at the
 * first lookup, and each prototype is built when it is first asked for. Both halves keep their
 * state in lazily made singletons, which the two reset hooks clear.
 */
#include "engine/scene/Scenes.h"

#include <algorithm>
#include <map>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/data/Assets.h"
#include "engine/inner/JsonValue.h"
#include "engine/inner/Page.h"
#include "engine/inner/SceneBuilder.h"
#include "engine/inner/TemplateData.h"
#include "engine/scene/World.h"

namespace engine {

namespace {

struct ScenesState {
  std::string active, next;
  Event<std::string_view> onLoaded;
  std::vector<std::string> wanted;  // templates, the first ones last
};

ScenesState& TheScenes() {
  static ScenesState& state = *new ScenesState;
  return state;
}

struct TemplatesState {
  std::map<std::string, Template, std::less<>> all;
  bool indexed = false;
  bool onlyAssets = true;  // and all of them are sound
};

TemplatesState& TheTemplates() {
  static TemplatesState& state = *new TemplatesState;
  return state;
}

// The pointer is taken out of the entry before the object is discarded, so the entry stays usable
// and the next Find builds a new prototype.
void DiscardPrototypes() {
  for (auto& [name, entry] : TheTemplates().all) {
    if (SceneObject* prototype = std::exchange(entry.Prototype, nullptr)) SceneBuilder::Discard(prototype);
  }
}
void ForgetTemplates() {
  DiscardPrototypes();
  TheTemplates() = {};
}

const AssetState forgetTemplates(&ForgetTemplates);
// If the table came from sound asset files alone, the parsed text stays and only the prototypes
// go. Otherwise everything is forgotten, so added texts vanish and a bad file is logged again at
// the next indexing.
const ProcessState forgetScenes([] {
  if (TheTemplates().onlyAssets) {
    DiscardPrototypes();
  } else {
    ForgetTemplates();
  }
  TheScenes() = {};
});

// Takes one template object or a list of them. A bad entry is logged and skipped while the others
// are still added; of two with the same name the first stays. False if anything was logged.
bool AddTemplates(std::string_view text, const std::string& place) {
  JsonValue json;
  std::string error;
  if (!ParseJson(text, json, error)) {
    Log::Error(fmt::format("{}: {}", place, error));
    return false;
  }

  bool clean = true;
  if (!json.is_array()) json = JsonValue::array({std::move(json)});
  for (JsonValue& object : json) {
    auto name = object.find("name");
    if (!object.is_object() || name == object.end() || !name->is_string()) {
      Log::Error(fmt::format("{}: a template needs a name", place));
      clean = false;
      continue;
    }

    // `name` points into `object`, so the key is copied before the object is moved away.
    const auto key = name->get<std::string>();
    Template entry{std::move(object), place};
    auto [at, isNew] = TheTemplates().all.try_emplace(key, std::move(entry));
    if (!isNew) {
      Log::Error(
          fmt::format("{}: template \"{}\" is already defined in {}", place, at->first, at->second.Place));
      clean = false;
    }
  }
  return clean;
}

void Index() {
  if (TheTemplates().indexed) return;
  TheTemplates().indexed = true;
  for (const std::string& file : Assets::List("templates", ".json")) {
    std::string path = "templates/" + file + ".json";
    std::optional<std::string> text = Assets::ReadText(path);
    if (text && !AddTemplates(*text, path)) TheTemplates().onlyAssets = false;
  }
}

}  // namespace

// The pointer stays valid while more templates are added, because a std::map doesn't move its
// entries.
Template* FindTemplate(std::string_view name) {
  Index();
  auto found = TheTemplates().all.find(name);
  return found == TheTemplates().all.end() ? nullptr : &found->second;
}

// Handles one name per call and answers whether there was one, even if no such template exists.
// Checking Exists first avoids the error that Find would log.
bool PrepareTemplate() {
  std::vector<std::string>& wanted = TheScenes().wanted;
  if (wanted.empty()) return false;
  const std::string name = std::move(wanted.back());
  wanted.pop_back();
  if (Templates::Exists(name)) Templates::Find(name);
  return true;
}

// Scenes ---------------------------------------------------------------------------------------------------

const std::string& Scenes::ActiveName() {
  return TheScenes().active;
}
Event<std::string_view>& Scenes::OnLoaded() {
  return TheScenes().onLoaded;
}

bool Scenes::Exists(std::string_view name) {
  return !Assets::Find(fmt::format("scenes/{}.json", name)).empty();
}

void Scenes::Load(std::string_view name) {
  if (Exists(name)) {
    TheScenes().next = name;
  } else {
    Log::Error(fmt::format("there is no scene \"{}\"", name));
  }
}

bool Scenes::IsPending() {
  return !TheScenes().next.empty();
}

void Scenes::RunPending() {
  if (TheScenes().next.empty()) return;
  // The name is taken out first, so a Load called by a hook during loading stays pending for the
  // next run.
  std::string name = std::exchange(TheScenes().next, {});
  LoadNow(name);
}

bool Scenes::LoadNow(std::string_view name) {
  std::optional<std::string> text = Assets::ReadText(fmt::format("scenes/{}.json", name));
  if (text) return LoadText(*text, name);
  Log::Error(fmt::format("there is no scene \"{}\"", name));
  return false;
}

bool Scenes::LoadText(std::string_view text, std::string_view name) {
  std::string place = fmt::format("scenes/{}.json", name), error;
  JsonValue json;
  if (!ParseJson(text, json, error)) {
    Log::Error(fmt::format("{}: {}", place, error));
    return false;
  }
  auto objects = json.find("objects");
  if (!json.is_object() || objects == json.end() || !objects->is_array()) {
    Log::Error(fmt::format("{}: a scene needs a list \"objects\"", place));
    return false;
  }
  // Reached only after the text has passed its checks: a broken scene file leaves the old scene
  // standing and its name active.
  World::DestroyScene();
  TheScenes().active = name;
  SceneBuilder builder(place);
  SceneBuilder::JoinScene(builder.BuildAll(*objects));
  TheScenes().onLoaded.Raise(name);
  return true;
}

// Templates ------------------------------------------------------------------------------------------------

SceneObject* Templates::Find(std::string_view name) {
  Template* entry = FindTemplate(name);
  if (!entry) {
    Log::Error(fmt::format("there is no template \"{}\"", name));
    return nullptr;
  }
  if (!entry->Prototype) entry->Prototype = SceneBuilder(entry->Place).Build(ExpandTemplate(*entry));
  return entry->Prototype;
}

bool Templates::Exists(std::string_view name) {
  return FindTemplate(name) != nullptr;
}

void Templates::Prepare(const std::vector<std::string>& names) {
  // Stored backwards so that pop_back gives the first name cheaply: A, B, C is kept as C, B, A. A
  // new list replaces what was left of the old one.
  if constexpr (Page::IsHere) TheScenes().wanted.assign(names.rbegin(), names.rend());
}

bool Templates::AddText(std::string_view text, std::string_view place) {
  // The files are indexed first, so a file's template wins over an added one of the same name.
  Index();
  TheTemplates().onlyAssets = false;
  return AddTemplates(text, std::string(place));
}

}  // namespace engine
