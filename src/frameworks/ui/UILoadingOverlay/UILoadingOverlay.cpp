/*
 * Shows one of three looks through its toggle, hides them all together, and writes progress to a
 * bar and a percent label; a reference left unset is skipped.
 */
#include "frameworks/ui/UILoadingOverlay/UILoadingOverlay.h"

namespace Sorvani::UI {

DESCRIBE(UILoadingOverlay) {
  FIELDS(_toggleEmpty, _toggleLoadingIcon, _toggleLoadingProcess, _sliderProcess, _txtProcess);
}

void UILoadingOverlay::Show(Option opt) {
  _opt = opt;
  if (opt == Option::Empty && _toggleEmpty) _toggleEmpty->Show();
  if (opt == Option::LoadingIcon && _toggleLoadingIcon) _toggleLoadingIcon->Show();
  if (opt == Option::LoadingProcess && _toggleLoadingProcess) _toggleLoadingProcess->Show();
}

void UILoadingOverlay::Hide() {
  for (Orvo::Utils::QDToggle* look :
       {_toggleLoadingProcess.Get(), _toggleLoadingIcon.Get(), _toggleEmpty.Get()}) {
    if (look) look->SetVisible(false);
  }
}

void UILoadingOverlay::SetProcess(float part) {
  if (_sliderProcess) _sliderProcess->SetValue(part);
  // The cast cuts off the fraction instead of rounding: a part of 0.559 gives 55%.
  if (_txtProcess) _txtProcess->SetText(fmt::format("{}%", static_cast<int>(part * 100)));
}

}  // namespace Sorvani::UI
