/*
 * Reads a JSON file into a value through its type description. Errors in the content are logged
 * and still give true; only a missing file gives false.
 */
#include "frameworks/core/Utils/DataAsset.h"

#include <fmt/format.h>

#include "engine/base/Log.h"
#include "engine/data/Assets.h"
#include "engine/data/Json.h"

namespace Orvo {

bool ReadDataAsset(std::string_view path, const engine::Type& type, void* value) {
  std::string file = fmt::format("{}.json", path);
  std::optional<std::string> text = engine::Assets::ReadText(file);
  if (!text) return false;
  std::string error;
  if (!engine::FromJson(type, value, *text, error)) engine::Log::Error(file + ": " + error);
  return true;
}

}  // namespace Orvo
