#pragma once

#include "engine/ui/RectTransform.h"

namespace Orvo::UI {

// Scales its element until it covers its parent, whatever shape that has. For pictures that fill the screen.
class CoverParent : public engine::Component {
  COMPONENT(CoverParent)
protected:
  void OnEnable() override { Fit(); }
  void OnUpdate() override { Fit(); }

private:
  void Fit();

  engine::Vector2 _fitted;  // the parent's size then
};

}  // namespace Orvo::UI
