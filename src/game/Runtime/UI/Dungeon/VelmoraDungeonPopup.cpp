/*
 * Lists the dungeons with the player's keys and counts down to the next key refresh. Refresh runs
 * on showing and then once a second, and gives each mode from the service a row through ShowRow,
 * which clones the template when rows run out. The row's Bind fills it and stores the callback
 * that leads back to Open and so to the info window. Rows are kept in _itemViews and used again,
 * whichever mode they showed before.
 */
#include "game/Runtime/UI/Dungeon/VelmoraDungeonPopup.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "engine/base/Log.h"
#include "engine/time/Time.h"
#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/Config/ItemTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/UI/CommonControls.h"
#include "game/Runtime/UI/Dungeon/VelmoraDungeonInfoPopup.h"
#include "game/Runtime/UI/Popups.h"

namespace Quillora::UI {

using namespace engine;
using Orvo::UI::VisibilityState;

DESCRIBE(VelmoraDungeonListItemView) {
  FIELDS(_imgDungeonBackground, _imgDungeonTypeIcon, _txtDungeonName, _txtWhatFor, _imgKeyIcon, _txtKeyCount,
         _btnOpenDungeon, _objUnlock, _objLock, _txtUnlockStage);
  METHODS(OnBtnOpenClick);
}
DESCRIBE(VelmoraDungeonPopup) {
  BASE(TabScreen);
  FIELDS(_txtKeyRefreshTime, _itemTemplate, _dungeonInfoPopup, _dungeonRuntimeService);
}

// Runs again with each refresh, so every control is set for both the open and the locked state.
// The previous callback is replaced as well, because the row may now stand for another mode.
void VelmoraDungeonListItemView::Bind(const Dungeon& dungeon, Callback<void()> onOpenClicked) {
  const bool isOpen = dungeon.IsUnlockedByMainProgress;
  _onOpenClicked = std::move(onOpenClicked);
  if (_btnOpenDungeon) _btnOpenDungeon->SetInteractable(isOpen);
  if (_objUnlock) _objUnlock->SetActive(isOpen);
  if (_objLock) _objLock->SetActive(!isOpen);
  if (_txtUnlockStage) {
    const UnlockPoint& gate = dungeon.RequiredMainProgress;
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
  const auto& texts = VelmoraConfigManager::NameAndDescription;
  // The line about what the dungeon is for is looked up under the mode type with "_hint" added. If
  // the table or the entry is missing, the label is emptied, so no text of another dungeon stays
  // behind.
  const auto* hint = texts ? texts->Get(dungeon.ModeType + "_hint") : nullptr;
  if (_txtWhatFor) _txtWhatFor->SetText(hint ? hint->Description : "");
  if (_txtKeyCount) {
    _txtKeyCount->SetText(Orvo::Format("{0}/{1}", dungeon.CurrentKeyCount, dungeon.MaxKeyCount));
  }
}

void VelmoraDungeonListItemView::OnBtnOpenClick() {
  if (_onOpenClicked) _onOpenClicked();
}

void VelmoraDungeonPopup::OnInit() {
  UIPopup::OnInit();
  if (!HasReferences()) return Log::Error("VelmoraDungeonPopup is missing UI references.", this);
  // The template serves just as a pattern for the copies and must not appear as a row of its own.
  _itemTemplate->Owner()->SetActive(false);
}

void VelmoraDungeonPopup::OnShowing() {
  UIPopup::OnShowing();
  // OnInit has merely logged the gap. Refresh uses the time label unchecked, so the screen must
  // close before it.
  if (!HasReferences()) return Hide(true);
  if (!_dungeonRuntimeService) _dungeonRuntimeService = VelmoraDungeonRuntimeService::Instance();
  Refresh();
}

void VelmoraDungeonPopup::OnHidden() {
  UIPopup::OnHidden();
  auto* param = ParameterAs<VelmoraDungeonListPopupParam>();
  // The callback is taken out of the parameter before it is called, so it runs once at most, even
  // if it shows or hides this screen again.
  if (auto onClosed = param ? std::exchange(param->OnClosed, {}) : nullptr) onClosed();
}

void VelmoraDungeonPopup::OnUpdate() {
  if (VisibilityState() == VisibilityState::Shown && Time::RealNow() >= _nextRefreshUiAt) Refresh();
}

void VelmoraDungeonPopup::Refresh() {
  _nextRefreshUiAt = Time::RealNow() + 1;
  size_t count = 0;
  if (_dungeonRuntimeService) {
    for (const auto& mode : _dungeonRuntimeService->GetDungeonModes()) ShowRow(count++, mode);
  }
  // Surplus rows are hidden and not destroyed. With 5 rows and now 3 modes, rows 3 and 4 (counted
  // from 0) go dark until they are needed again.
  for (size_t i = count; i < _itemViews.size(); ++i) _itemViews[i]->Owner()->SetActive(false);

  const Orvo::DateTime now = Orvo::DateUtils::UTCNow();
  const Orvo::DateTime refresh =
      _dungeonRuntimeService ? _dungeonRuntimeService->GetNextKeyRefreshUtc() : now;
  const auto seconds = std::chrono::duration<double>(refresh - now).count();
  // Never below zero: the refresh time may just have passed. Without a service it equals now,
  // which also gives zero.
  _txtKeyRefreshTime->SetText(Orvo::Format("Keys refresh in {0} (UTC 00:00)",
                                           Orvo::DateUtils::ParseTimeSpanToHHMMSS(std::max(seconds, 0.0))));
}

void VelmoraDungeonPopup::ShowRow(size_t index, const VelmoraDungeonRuntimeService::ModeRow& mode) {
  // Comparing for equality is enough because Refresh counts up from 0 without gaps, so the index
  // is at most one past the last row.
  if (index == _itemViews.size()) {
    _itemViews.emplace_back(Clone(_itemTemplate.Get(), _itemTemplate->Owner()->Parent()));
    // The number starts at 1 and has two digits, so the row at index 0 gets a name ending in
    // "_Clone_01".
    _itemViews.back()->Owner()->SetName(fmt::format("{}_Clone_{:02}", _itemTemplate->Name(), index + 1));
  }
  VelmoraDungeonListItemView::Dungeon dungeon;
  dungeon.ModeType = mode.ModeType;
  dungeon.Name = mode.Name.empty() ? mode.ModeType : mode.Name;
  dungeon.CurrentKeyCount = _dungeonRuntimeService->GetAvailableKeysForMode(mode);
  dungeon.MaxKeyCount = _dungeonRuntimeService->GetMaxKeysPerMode();
  dungeon.IsUnlockedByMainProgress =
      _dungeonRuntimeService->IsModeUnlockedByMainProgress(mode, dungeon.RequiredMainProgress);
  // Needed for new rows too, since they are copied from the hidden template, and for those an
  // earlier refresh has hidden.
  _itemViews[index]->Owner()->SetActive(true);
  // The id is copied into the callback, because the click comes long after the loop's reference to
  // the mode is gone.
  _itemViews[index]->Bind(dungeon, {this, [this, id = mode.ModeType] { Open(id); }});
}

void VelmoraDungeonPopup::Open(const std::string& modeId) {
  // No stage is given, so the info window picks the highest one that is open.
  ShowPopup(_dungeonInfoPopup, VelmoraDungeonInfoPopupParam{modeId});
}

}  // namespace Quillora::UI
