#pragma once

#include "engine/graphics/Renderer.h"

namespace TD {

// Takes the colour out of what is drawn by the renderer beside it, while it is enabled.
class GrayscaleSprite : public engine::Component {
  COMPONENT(GrayscaleSprite)
protected:
  void OnEnable() override { SetGrey(1); }
  void OnDisable() override { SetGrey(0); }

private:
  void SetGrey(float amount);
};

// Shows some things in the scene without colour, so that the others stand out.
class CPIGrayScaleEffect : public engine::Component {
  COMPONENT(CPIGrayScaleEffect)
public:
  void Apply(bool add);

protected:
  void OnStart() override {
    if (_applyOnStart) Apply(true);
  }

private:
  std::vector<engine::Ref<engine::Renderer>> _lstRenderer;
  bool _applyOnStart = true;
};

}  // namespace TD
