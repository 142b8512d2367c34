#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/ProcessState.h"
#include "engine/describe/Describe.h"
#include "engine/graphics/Bitmap.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/time/Task.h"
#include "frameworks/core/Utils/Singleton.h"

// Things that ship with the game, by their names.

namespace Orvo {

class IQDConfigDataTable;

// A text that ships with the game, such as the rows of a table. Scene files name the ones a component needs.
struct TextAsset {
  std::string Name;  // that of its file, without folder and extension
  std::string Text;

  // None if there is no text of that name. What was found once stays.
  static const TextAsset* FindAsset(std::string_view name);
  // Its file has changed: whoever has the text sees the new one.
  static void Refresh(std::string_view name);

  // Where texts come from: gives the one of that name or none. Without a source,
  // assets/<game>/tables/<name>.tsv.
  using Source = std::function<std::optional<std::string>(std::string_view name)>;
  // Also forgets the texts found so far.
  static void SetSource(Source source);
};

// Loads the text into the table. False with a sentence for the log if there is none or the table refuses it;
// rows that don't fit are only logged.
bool TryLoadTable(IQDConfigDataTable& table, const TextAsset* csvAsset, std::string_view tableName,
                  std::string& error);

// False if there is no such file. What is wrong in it is logged, the rest is read.
bool ReadDataAsset(std::string_view path, const engine::Type& type, void* value);

// Settings that ship with the game as assets/<the game's folder or common>/<path>.json; `T` is described.
// Read when first asked for, and kept. None if there is no such file.
template <class T>
const T* FindDataAsset(std::string_view path) {
  static std::map<std::string, T, std::less<>> assets;
  static const engine::ProcessState reset([] { assets.clear(); });
  auto known = assets.find(path);
  if (known != assets.end()) return &known->second;
  T asset;
  if (!ReadDataAsset(path, engine::TypeOf<T>(), &asset)) return nullptr;
  return &assets.emplace(path, std::move(asset)).first->second;
}

// Loads things that ship with the game by their name: sprites, sounds, texts, data assets.
class SorvaniAssetLoader {
public:
  // None if there is nothing of that name.
  template <class T>
  static engine::Task<const T*> LoadAssetAsync(std::string address) {
    co_return T::FindAsset(address);
  }
  // Both may be left out; the second is given the finished task.
  template <class T>
  static engine::Task<> LoadAssetAsync(std::string address, engine::Callback<void(const T*)> cb,
                                       engine::Callback<void(engine::Task<const T*>)> onHandleCb = {}) {
    engine::Task<const T*> handle = LoadAssetAsync<T>(std::move(address));
    const T* asset = co_await handle;
    if (cb) cb(asset);
    if (onHandleCb) onHandleCb(handle);
  }
};

}  // namespace Orvo

namespace Orvo::QDUtils {

// Things that ship with the game, by their names. None if there is nothing of that name.

engine::SceneObject* LoadTemplate(const std::string& path);
// A clone of the template.
engine::SceneObject* LoadSceneObject(const std::string& path, engine::SceneObject* parent = nullptr);
std::optional<engine::Bitmap> LoadTexture(const std::string& path);
const TextAsset* LoadTextAsset(const std::string& path);
const engine::Sprite* GetSkillIcon(int id);
// With its pivot in the lower left corner.
const engine::Sprite* ConvertToSprite(const engine::Bitmap& texture);

// For StartRoutine. T is a kind of asset, or SceneObject for templates.
template <class T, class Callback>
engine::Routine LoadTemplateAsync(std::string path, Callback cb) {
  if constexpr (std::is_same_v<T, engine::SceneObject>) {
    cb(engine::Templates::Exists(path) ? engine::Templates::Find(path) : nullptr);
  } else {
    cb(T::FindAsset(path));
  }
  co_return;
}

}  // namespace Orvo::QDUtils

namespace Orvo::Utils {

// Pictures that belong together.
struct SpriteAtlasData {
  std::string name;
  std::vector<const engine::Sprite*> atlas;
  DESCRIBED(SpriteAtlasData)
};

// A list of them: assets/<...>/<name>.json.
struct AtlasDatabase {
  std::string Name;
  std::vector<SpriteAtlasData> database;

  static const AtlasDatabase* FindAsset(std::string_view name);
  DESCRIBED(AtlasDatabase)
};

// Finds pictures by the atlas that they are in.
class ResourceManager : public ManualSingletonMono<ResourceManager> {
  COMPONENT(ResourceManager)
public:
  // None, with an error in the log, if there is no such atlas or no such picture in it.
  const engine::Sprite* GetSpriteByName(std::string_view atlasName, std::string_view spriteName) const;

private:
  const Utils::AtlasDatabase* AtlasDatabase = nullptr;
};

}  // namespace Orvo::Utils
