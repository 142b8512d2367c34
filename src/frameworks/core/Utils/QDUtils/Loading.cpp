/*
 * Finds templates, textures, texts and sprites by path, and turns bitmaps into sprites.
 * LoadSceneObject clones what LoadTemplate finds, and a missing template passes through as null.
 * Sprites made from bitmaps are kept here, so callers get pointers that they don't own.
 */
#include "frameworks/core/Utils/QDUtils/Loading.h"

#include <deque>

#include "engine/base/Log.h"
#include "engine/data/Assets.h"
#include "engine/scene/Scenes.h"
#include "frameworks/core/Utils/QDUtils/Objects.h"

namespace Orvo::QDUtils {

engine::SceneObject* LoadTemplate(const std::string& path) {
  if (engine::Templates::Exists(path)) return engine::Templates::Find(path);
  engine::Log::Error("Cannot load prefab " + path);
  return nullptr;
}

engine::SceneObject* LoadSceneObject(const std::string& path, engine::SceneObject* parent) {
  return InstantiateObject(LoadTemplate(path), parent);
}

std::optional<engine::Bitmap> LoadTexture(const std::string& path) {
  std::optional<std::string> bytes = engine::Assets::ReadText(path + ".png");
  return bytes ? engine::Bitmap::FromImage(*bytes) : std::nullopt;
}

const TextAsset* LoadTextAsset(const std::string& path) {
  return TextAsset::FindAsset(path);
}

const engine::Sprite* GetSkillIcon(int id) {
  return engine::Sprite::FindAsset("UI/SkillIcon/" + std::to_string(id));
}

const engine::Sprite* ConvertToSprite(const engine::Bitmap& texture) {
  // A deque leaves its elements in place when it grows at the end; in a vector, pointers given out
  // earlier would dangle.
  static std::deque<engine::Sprite> converted;  // sprites live as long as the process
  // Numbered by what is kept so far, from "texture 0"; a failed conversion uses up no number.
  std::string name = "texture " + std::to_string(converted.size());
  const engine::Sprite* sprite = engine::Sprite::FromImage(texture.ToPng(), name);
  if (!sprite) return nullptr;
  converted.push_back(*sprite);
  // Set on the copy kept here, not on the sprite that FromImage gave.
  converted.back().Pivot = {0, 0};
  return &converted.back();
}

}  // namespace Orvo::QDUtils
