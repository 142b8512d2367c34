#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/base/ProcessState.h"
#include "engine/describe/Describe.h"

namespace Orvo {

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

}  // namespace Orvo
