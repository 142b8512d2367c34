/*
 * Fills one row of the dungeon list from a plain Dungeon value and passes a click on to whoever
 * bound it. The row asks no service itself, so it shows what the last Bind gave it until the next
 * one.
 */
#include "game/Runtime/UI/Dungeon/VelmoraDungeonListItemView.h"

#include <algorithm>

#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/UI/CommonIcons.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(VelmoraDungeonListItemView) {
  FIELDS(_imgDungeonBackground, _imgDungeonTypeIcon, _txtDungeonName, _imgKeyIcon, _txtKeyCount,
         _btnOpenDungeon, _objUnlock, _objLock, _txtUnlockStage);
  METHODS(OnBtnOpenClick);
}

// Can be called again on the same row: each control is set for both the open and the locked state,
// so nothing remains of the dungeon shown before.
void VelmoraDungeonListItemView::Bind(const Dungeon& dungeon, Callback<void()> onOpenClicked) {
  const bool isOpen = dungeon.IsUnlockedByMainProgress;
  _onOpenClicked = std::move(onOpenClicked);
  if (_btnOpenDungeon) _btnOpenDungeon->SetInteractable(isOpen);
  if (_objUnlock) _objUnlock->SetActive(isOpen);
  if (_objLock) _objLock->SetActive(!isOpen);
  if (_txtUnlockStage) {
    const UnlockPoint& gate = dungeon.RequiredMainProgress;
    // Chapter and stage start at 1 for the player, so an unset gate of 0-0 reads as 1-1.
    _txtUnlockStage->SetText(
        Orvo::Format("Reach Battle {0}-{1} to unlock", std::max(gate.Chapter, 1), std::max(gate.Stage, 1)));
  }

  ShowSprite(_imgDungeonBackground, CommonIcons::DungeonBanner(dungeon.ModeType));
  ShowSprite(_imgDungeonTypeIcon, CommonIcons::Dungeon(dungeon.ModeType));
  ShowSprite(_imgKeyIcon, CommonIcons::DungeonKey(dungeon.ModeType));
  for (Image* picture : {_imgDungeonBackground.Get(), _imgDungeonTypeIcon.Get()}) {
    if (picture) picture->SetGrey(isOpen ? 0 : 0.8f);
  }
  if (_txtDungeonName) _txtDungeonName->SetText(dungeon.Name.empty() ? "Unknown Dungeon" : dungeon.Name);
  if (_txtKeyCount) {
    _txtKeyCount->SetText(Orvo::Format("{0}/{1}", dungeon.CurrentKeyCount, dungeon.MaxKeyCount));
  }
}

void VelmoraDungeonListItemView::OnBtnOpenClick() {
  // The callback is empty until the first Bind.
  if (_onOpenClicked) _onOpenClicked();
}

}  // namespace Quillora::UI
