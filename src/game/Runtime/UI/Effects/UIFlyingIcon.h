#pragma once

#include <string>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Quillora::UI {

// A small picture, maybe with an amount, that an effect moves by hand. Effects keep them in pools.
class UIFlyingIcon : public engine::Component {
  COMPONENT(UIFlyingIcon)
public:
  // An empty text hides the amount.
  void Bind(const engine::Sprite* icon, const std::string& amountText = {});
  void SetPosition(engine::Vector2 point) { GetRect()->SetAnchoredPosition(point); }
  void SetScale(float scale) { Owner()->SetLocalScale(std::max(0.0f, scale)); }
  void SetVisible(bool visible) { Owner()->SetActive(visible); }
  // Counts its position from the container's centre from now on.
  void Join(engine::RectTransform* container);

private:
  engine::Ref<engine::Image> _imgIcon;
  engine::Ref<engine::Label> _txtAmount;  // may be none
};

}  // namespace Quillora::UI
