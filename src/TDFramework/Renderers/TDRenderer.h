/*
 * Base for renderers that play animations by name; by default it ignores them.
 */
#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

namespace TD {

class TDRenderer : public engine::Component {
  COMPONENT(TDRenderer)
public:
  virtual void PlayAnim(const std::string& animName) {}
};

}  // namespace TD
