#pragma once

#include "engine/ui/Image.h"

namespace Orvo::UI {

// Silences music and effects, or lets them be heard again; its picture shows which.
class SoundSwitch : public engine::Component {
  COMPONENT(SoundSwitch)
public:
  void OnEnable() override { Refresh(); }
  void Switch();

private:
  void Refresh();

  engine::Ref<engine::Image> _image;
  const engine::Sprite* _on = nullptr;
  const engine::Sprite* _off = nullptr;
};

}  // namespace Orvo::UI
