#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Math.h"
#include "engine/graphics/Bitmap.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/time/Routine.h"
#include "engine/time/Task.h"
#include "frameworks/core/Utils/AssetLoader.h"
#include "frameworks/core/Utils/Singleton.h"

// Files, assets by their folder, and pictures of the screen.

namespace Orvo {

// Whole texts in files, as UTF-16 with a mark, which other programs open without asking.
class FileSaving {
public:
  static void Save(const std::string& path, std::string_view txt);
  // Also UTF-8, with or without a mark, and UTF-32. None if there is no such file.
  static std::optional<std::string> Load(const std::string& path);
};

// What can't be done (missing rights, a file in use) throws std::filesystem::filesystem_error.
class FileIOUtils {
public:
  // The folder itself stays. Nothing if there is none.
  static void ClearDirectory(const std::string& path);
  static void ClearFileInTopDirectory(const std::string& path);
  // The first file of that name in the folder or below that fits the pattern ("*.txt"; ? is any character).
  static std::optional<std::filesystem::path> FindFileInDirectory(const std::string& path,
                                                                  std::string_view searchPattern,
                                                                  std::string_view fileName);
};

// More ways to things that ship with the game, by their names.

// Sprites, sounds, texts and data assets, as tasks.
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

namespace Orvo::QDUtils {

// Pictures of the screen, on the disk and on the net. The routines are for StartRoutine.

using PictureCallback = engine::Callback<void(const engine::Bitmap*)>;  // none if it failed

// As <the user's data folder>/<filename>.png.
void SaveToFile(const engine::Bitmap& tex, const std::string& filename);

// `rect` is in pixels from the lower left. Taken a second later, when that frame has been drawn.
engine::Routine TakeScreenShotToTexture(engine::Rect rect, PictureCallback callback);

// Answers whether the server has taken it.
engine::Routine TakeScreenShotAndUpload(engine::Rect rect, std::string name, std::string serverUrl,
                                        engine::Callback<void(bool)> callback);

engine::Routine UploadToServer(engine::Bitmap texture, std::string name, std::string serverUrl,
                               engine::Callback<void(bool)> callback = {});

// Tries 9 times to reach the server.
engine::Routine LoadImageWWW(std::string url, PictureCallback callback);

}  // namespace Orvo::QDUtils
