#pragma once

#include "frameworks/ui/Utils/UI/TweenEffect/TweenDoText.h"
#include "frameworks/ui/Utils/UI/TweenEffect/UITweenAnchor.h"

namespace Orvo::UI {

// Plays those of the gallery's effects that don't run by themselves.
class UIGalleryEffects : public engine::Component {
  COMPONENT(UIGalleryEffects)
public:
  void TypeText();
  void Slide();

protected:
  void OnEnable() override { TypeText(); }

private:
  engine::Ref<Sorvani::Utils::TweenDoText> _typed;
  engine::Ref<Sorvani::UI::UITweenAnchor> _panel;
  bool _isOut = true;
};

}  // namespace Orvo::UI
