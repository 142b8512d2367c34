#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace Tarnholm {

struct ConfigBuildingRecord;

// A building's picture with its kind. Castle and barracks also show their star.
class UIBuildingCard : public engine::Component {
  COMPONENT(UIBuildingCard)
public:
  void Setup(const std::string& id, int star, const ConfigBuildingRecord* config);

private:
  engine::Ref<engine::Image> _imgIcon;
  engine::Ref<engine::SceneObject> _levelTag;
  engine::Ref<engine::Label> _txtLevel;
  engine::Ref<engine::SceneObject> _tagMilitary, _tagEconomy, _tagWorkshop, _tagCastle;
};

}  // namespace Tarnholm
