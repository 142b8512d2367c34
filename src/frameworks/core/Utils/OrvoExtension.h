#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace Orvo::OrvoExtension {

// A list of its own: the children may change while it is walked.
inline std::vector<engine::SceneObject*> GetAllChilds(const engine::SceneObject* parent) {
  return parent->Children();
}

}  // namespace Orvo::OrvoExtension
