#pragma once

#include "frameworks/ui/UINotice/UINoticeManager.h"

namespace Sorvani::UI {

// A badge for a key that is a text.
class UINoticeItemString : public UINoticeItem<std::string> {
  COMPONENT(UINoticeItemString)
};

}  // namespace Sorvani::UI
