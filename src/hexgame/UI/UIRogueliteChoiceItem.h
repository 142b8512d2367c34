#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "hexgame/Config/RogueliteChoiceId.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace Tarnholm {

class UIRogueliteChoicePopup;
class UIRogueliteRarity;

// One of the perks on offer, with the star that it would reach and what it would give then.
class UIRogueliteChoiceItem : public engine::Component {
  COMPONENT(UIRogueliteChoiceItem)
public:
  RogueliteChoiceId Id() const { return _id; }
  RogueliteChoiceRarity GetRarity() const;
  void Setup(RogueliteChoiceId id);
  void OnBtnClick();

private:
  engine::Ref<UIRogueliteChoicePopup> _uiPopup;
  engine::Ref<UIRogueliteRarity> _uiRarity;
  std::vector<engine::Ref<engine::SceneObject>> _lstStars;
  engine::Ref<engine::Image> _imgIcon;
  engine::Ref<engine::Label> _txtDescription;

  RogueliteChoiceId _id = RogueliteChoiceId::None;
};

}  // namespace Tarnholm
