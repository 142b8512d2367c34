#pragma once

#include "engine/ui/RectTransform.h"
#include "frameworks/core/Utils/ManualSingletonMono.h"
#include "game/Runtime/UI/Effects/UICurrencyBurstFlyEffect.h"
#include "game/Runtime/UI/UIGlobal/VelmoraTabBarGlobalManager.h"

namespace Quillora {

// The frame around the game's screens: what the player has at the top, the tabs at the bottom. It lies over
// the screens of the tabs and below all that opens on top of them.
class VelmoraUIGlobal : public Orvo::ManualSingletonMono<VelmoraUIGlobal> {
  COMPONENT(VelmoraUIGlobal)
public:
  engine::Ref<UI::UICurrencyBurstFlyEffect> CurrencyBurstFlyEffect;
  engine::Ref<engine::SceneObject> ObjCurrencyContainer;               // hidden until the game has started
  engine::Ref<engine::RectTransform> ObjCurrencyGold, ObjCurrencyGem;  // where gold and gems fly to

  VelmoraTabBarGlobalManager* MainMenu() const { return _uiMainMenu; }

protected:
  void OnInstanceWake() override;

private:
  engine::Ref<VelmoraTabBarGlobalManager> _uiMainMenu;
};

}  // namespace Quillora
