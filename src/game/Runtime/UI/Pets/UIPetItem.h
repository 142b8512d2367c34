#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/Runtime/UI/Pets/PetDisplay.h"

namespace Quillora::UI {

// The card of one pet.
class UIPetItem : public engine::Component {
  COMPONENT(UIPetItem)
public:
  engine::Event<Pet> Clicked;

  void BindPet(const Pet& pet, int level);  // none: an empty card
  void BindEmpty() { BindPet(nullptr, 1); }

protected:
  void OnWake() override;

private:
  void OnBtnClick();

  engine::Ref<engine::Button> _button;  // none: its own
  engine::Ref<engine::Image> _imgIcon, _imgRarity;
  engine::Ref<engine::Label> _txtLevel, _txtName;

  Pet _petData;
};

}  // namespace Quillora::UI
