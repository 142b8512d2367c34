#pragma once

#include "frameworks/ui/FloatingText/FloatingTextManager.h"
#include "game/Runtime/UI/UIFloatingText.h"

namespace Quillora {

// The gameplay screen lends its own to the battle: VelmoraBattleManager::SetFloatingTextManager.
class UIFloatingTextManager : public Orvo::UI::FloatingTextManager {
  COMPONENT(UIFloatingTextManager)
};

}  // namespace Quillora
