#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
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
  void SetProcess(float part);  // of the last look's bar

protected:
  void OnInstanceWake() override { Hide(); }

private:
  engine::Ref<Orvo::Utils::QDToggle> _toggleEmpty, _toggleLoadingIcon, _toggleLoadingProcess;
  engine::Ref<engine::Slider> _sliderProcess;
  engine::Ref<engine::Label> _txtProcess;
  Option _opt = Option::Empty;
};

}  // namespace Sorvani::UI
