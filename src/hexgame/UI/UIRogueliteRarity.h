#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "hexgame/Config/RogueliteChoiceId.h"

namespace engine {
class Image;
class Label;
struct Sprite;
}  // namespace engine

namespace Tarnholm {

// Frame and name of a perk's rarity.
class UIRogueliteRarity : public engine::Component {
  COMPONENT(UIRogueliteRarity)
public:
  void Set(RogueliteChoiceRarity rarity);

private:
  engine::Ref<engine::Image> _imgBg;
  std::vector<const engine::Sprite*> _lstBg;  // by rarity
  engine::Ref<engine::Label> _txtRarity;
  std::vector<engine::Color> _lstColor;  // of the name, by rarity
};

}  // namespace Tarnholm
