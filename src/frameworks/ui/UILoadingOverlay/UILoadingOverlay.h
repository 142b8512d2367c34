#pragma once

#include "frameworks/core/Utils/ManualSingletonMono.h"
#include "frameworks/ui/UITab/QDToggle.h"

namespace Sorvani::UI {

// Keeps the player from tapping while something small loads, in one of three looks.
class UILoadingOverlay : public Orvo::ManualSingletonMono<UILoadingOverlay> {
  COMPONENT(UILoadingOverlay)
public:
  enum class Option { Empty, LoadingIcon, LoadingProcess };

  void Show(Option opt);
  void Hide();

protected:
  void OnInstanceWake() override { Hide(); }

private:
  engine::Ref<Orvo::Utils::QDToggle> _toggleEmpty, _toggleLoadingIcon, _toggleLoadingProcess;
  Option _opt = Option::Empty;
};

}  // namespace Sorvani::UI
