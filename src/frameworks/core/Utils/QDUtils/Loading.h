#pragma once

#include <string>

#include "engine/graphics/Bitmap.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "frameworks/core/ConfigSystem/TextAsset.h"

// Things that ship with the game, by their names. None if there is nothing of that name.
namespace Orvo::QDUtils {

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
