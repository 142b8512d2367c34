#pragma once

#include "game/Runtime/UI/Pets/UIPetItem.h"

namespace Quillora::UI {

// One of the places in the wizard's team.
class UIPetSlot : public engine::Component {
  COMPONENT(UIPetSlot)
public:
  engine::Event<int> Clicked;  // its index, while it holds a pet

  void SetSlotIndex(int slotIndex) { _slotIndex = slotIndex; }
  void BindLocked(int unlockChapter, int unlockStage);  // a tap tells when it opens
  void BindEmpty() { BindPet(nullptr, 1); }
  void BindPet(const Pet& pet, int level);
  void SetNotiVisible(bool isVisible);
  void OnBtnClick();

protected:
  void OnWake() override;

private:
  void Show(const Pet& pet, int level, bool isLocked);

  int _slotIndex = 0;
  engine::Ref<UIPetItem> _petItem;
  engine::Ref<engine::SceneObject> _objLocked, _objUnlock, _objNoti;
  engine::Ref<engine::Label> _txtUnlockStage;

  Pet _pet;
  bool _isLocked = false, _isBound = false;
  int _unlockChapter = 1, _unlockStage = 1;
};

}  // namespace Quillora::UI
