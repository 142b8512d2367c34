#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"

namespace Orvo::UI {

// The main action of a screen, the other choice, and what can't be had now.
enum class UIButtonKind { Primary, Secondary, Disabled };
DESCRIBED_ENUM(UIButtonKind)

struct UIButtonColors {
  const engine::Sprite* Sprite = nullptr;
  engine::Color OutlineColor;  // of all texts on it
  DESCRIBED(UIButtonColors)
};

// Gives a button the look of its kind; that of a disabled one while it can't be pressed.
class UIButtonLook : public engine::Component {
  COMPONENT(UIButtonLook)
public:
  UIButtonKind Kind = UIButtonKind::Primary;

protected:
  void OnWake() override;
  void OnEnable() override { Refresh(); }
  void OnUpdate() override { Refresh(); }

private:
  void Refresh();

  std::vector<UIButtonColors> _colors;  // by kind

  engine::Ref<engine::Button> _button;
  engine::Ref<engine::Image> _image;
  int _shown = -1;
};

}  // namespace Orvo::UI
