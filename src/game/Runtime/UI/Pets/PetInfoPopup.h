#pragma once

#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/UI/Pets/UIPetItem.h"

namespace Quillora::UI {

struct PetInfoPopupParam {
  UI::Pet Pet;
};

// One pet, "PetInfo": what it can do, into the team and out of it, and on to its food.
class PetInfoPopup : public Orvo::UI::UIPopup {
  COMPONENT(PetInfoPopup)
public:
  void OnBtnUpgradeClick();
  void OnBtnEquipClick();
  void OnBtnRemoveClick();

protected:
  void OnInit() override;
  void OnShowing() override;

private:
  bool HasReferences() const;
  void RefreshView();
  int FindEquipSlotForNewPet() const;

  engine::Ref<UIPetItem> _petItem;
  engine::Ref<engine::Label> _txtName;
  std::vector<engine::Color> _rarityNameColors;  // from Common on
  engine::Ref<engine::SceneObject> _equipped;
  engine::Ref<engine::Label> _txtDamage, _txtHealth, _txtPassiveDesc;
  engine::Ref<engine::Button> _btnUpgrade, _btnEquip, _btnRemove;

  VelmoraPlayerPet* _petData = nullptr;
  Pet _pet;
  engine::Color _defaultNameColor;
};

}  // namespace Quillora::UI
