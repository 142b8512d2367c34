/*
 * Drives one team slot through three states: locked, empty or holding a pet. The bind methods all
 * end in Show, which stores the state that OnBtnClick later reads.
 */
#include "game/Runtime/UI/Pets/UIPetSlot.h"

#include <algorithm>

#include "engine/tween/Tween.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIPopup/UIManager.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(UIPetSlot) {
  FIELDS(_slotIndex, _petItem, _objLocked, _objUnlock, _objNoti, _txtUnlockStage);
  METHODS(OnBtnClick);
}

void UIPetSlot::OnWake() {
  if (_petItem) _petItem->Clicked.Add(this, &UIPetSlot::OnBtnClick);
}

void UIPetSlot::Show(const Pet& pet, int level, bool isLocked) {
  // An earlier bind must exist, so the first fill of a slot stays still; going from empty or from
  // pet A to pet B punches, binding B again doesn't.
  const bool isNew = _isBound && pet && pet != _pet;
  _isBound = true;
  _pet = pet;
  _isLocked = isLocked;
  if (_objLocked) _objLocked->SetActive(isLocked);
  if (_objUnlock) _objUnlock->SetActive(!isLocked);
  // A bind puts the notification out, so SetNotiVisible(true) has to follow it.
  SetNotiVisible(false);
  if (!_petItem) return;
  _petItem->BindPet(pet, level);
  _petItem->Owner()->SetActive(pet != nullptr);
  if (isNew) PunchScale(_petItem->Owner(), {0.16f, 0.16f, 0}, 0.4f, 5, 0.6f).SetUnscaled();
}

void UIPetSlot::BindLocked(int unlockChapter, int unlockStage) {
  _unlockChapter = std::max(1, unlockChapter);
  _unlockStage = std::max(1, unlockStage);
  if (_txtUnlockStage) _txtUnlockStage->SetText(Orvo::Format("Battle {0}-{1}", _unlockChapter, _unlockStage));
  Show(nullptr, 1, true);
}

void UIPetSlot::BindPet(const Pet& pet, int level) {
  Show(pet, level, false);
}

void UIPetSlot::SetNotiVisible(bool isVisible) {
  if (_objNoti) _objNoti->SetActive(isVisible);
}

// Locked comes first and tells the stage; a pet reports its index; an empty slot gives its hint
// just while the notification shows.
void UIPetSlot::OnBtnClick() {
  if (_isLocked) {
    Orvo::UI::UIManager::ShowAlert(Orvo::Format("Unlock at stage {0}-{1}", _unlockChapter, _unlockStage),
                                   Orvo::UI::AlertType::Normal);
  } else if (_pet && _slotIndex >= 0) {
    Clicked(_slotIndex);
  } else if (_objNoti && _objNoti->IsActive()) {
    Orvo::UI::UIManager::ShowAlert("Tap a pet below to equip it.", Orvo::UI::AlertType::Normal);
  }
}

}  // namespace Quillora::UI
