#include "frameworks/ui/UILoadingOverlay/UILoadingOverlay.h"

namespace Sorvani::UI {

DESCRIBE(UILoadingOverlay) {
  FIELDS(_toggleEmpty, _toggleLoadingIcon, _toggleLoadingProcess);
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

}  // namespace Sorvani::UI
