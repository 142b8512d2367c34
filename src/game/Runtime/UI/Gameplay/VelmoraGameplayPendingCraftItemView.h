#pragma once

#include <functional>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"

namespace Quillora::UI {

// A crafted spell that waits for the player, in place of the craft button.
class VelmoraGameplayPendingCraftItemView : public engine::Component {
  COMPONENT(VelmoraGameplayPendingCraftItemView)
public:
  void Bind(const engine::Sprite* raritySprite, const engine::Sprite* iconSprite, bool interactable,
            engine::Callback<void()> onClick);

private:
  engine::Ref<engine::Button> _btnRoot;
  engine::Ref<engine::Image> _imgRarity, _imgIcon;
};

}  // namespace Quillora::UI
