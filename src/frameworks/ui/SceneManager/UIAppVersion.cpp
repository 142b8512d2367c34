/*
 * Writes "prod_" and the device's version text into a label when the component starts.
 */
#include "frameworks/ui/SceneManager/UIAppVersion.h"

#include "engine/app/Device.h"

namespace Sorvani::UI {

DESCRIBE(UIAppVersion) {
  FIELDS(_txt);
}

void UIAppVersion::OnStart() {
  if (_txt) _txt->SetText("prod_" + engine::Device::VersionText());
}

}  // namespace Sorvani::UI
