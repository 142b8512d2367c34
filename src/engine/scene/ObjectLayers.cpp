/*
 * Turns an object layer's name into its number, which is its position in the list from
 * object_layers.json. The list is read by the first Find that meets it empty and then kept.
 */
#include "engine/scene/ObjectLayers.h"

#include <fmt/format.h>

#include <algorithm>
#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/data/Assets.h"
#include "engine/data/Json.h"
#include "engine/scene/World.h"

namespace engine {

namespace {
std::vector<std::string>& Names() {
  static std::vector<std::string>& names = *new std::vector<std::string>;
  return names;
}
const ProcessState forget([] { Names().clear(); });
}  // namespace

int ObjectLayers::Find(std::string_view name) {
  std::vector<std::string>& names = Names();
  if (names.empty()) {
    std::string error;
    if (!FromJson(names, Assets::ReadText("object_layers.json").value_or("[]"), error)) {
      Log::Error(fmt::format("object_layers.json: {}", error));
    }
    // If nothing was read, "Default" becomes layer 0, and the filled list keeps later calls from
    // reading the file again.
    if (names.empty()) names.push_back("Default");
  }
  auto found = name.empty() ? names.end() : std::find(names.begin(), names.end(), name);
  return found == names.end() ? -1 : static_cast<int>(found - names.begin());
}

}  // namespace engine
