#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace Tarnholm {

// Stands for a feature of the menu, by the id of its row in ConfigFeatureReward.
class UIFeatureIcon : public engine::Component {
  COMPONENT(UIFeatureIcon)
public:
  void Setup(const std::string& id);

private:
  engine::Ref<engine::Image> _icon;
  engine::Ref<engine::Label> _tmpName;  // may be none
};

}  // namespace Tarnholm
