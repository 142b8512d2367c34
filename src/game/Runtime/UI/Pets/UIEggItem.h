/*
 * A card that shows an optional egg and hands that egg, not an index, to whoever listens for taps.
 */
#pragma once

#include <optional>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/Runtime/PlayerData/Model/VelmoraPetModel.h"

namespace Quillora::UI {

// The card of one egg.
class UIEggItem : public engine::Component {
  COMPONENT(UIEggItem)
public:
  engine::Event<EggData> Clicked;

  void BindEgg(const std::optional<EggData>& egg, const std::string& nameText);
  void BindEmpty() { BindEgg({}, ""); }

protected:
  void OnWake() override;

private:
  void OnBtnClick();

  engine::Ref<engine::Button> _button;  // none: its own
  engine::Ref<engine::Image> _imgIcon;
  engine::Ref<engine::Label> _txtName;

  // What the last bind gave; empty means that a tap does nothing.
  std::optional<EggData> _eggData;
};

}  // namespace Quillora::UI
