#pragma once

#include "engine/ui/Label.h"

namespace Sorvani::UI {

// Writes the game's version: prod_1.2.3.
class UIAppVersion : public engine::Component {
  COMPONENT(UIAppVersion)
protected:
  void OnStart() override;

private:
  engine::Ref<engine::Label> _txt;
};

}  // namespace Sorvani::UI
