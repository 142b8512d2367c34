/*
 * Shows the gems won and one row for each goal still open, with its progress, and pays out when
 * the player takes the treasure. The goals are read anew at each showing.
 */
#include "game/Runtime/UI/Progress/VictoryPopup.h"

#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/Systems/Advice.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"
#include "game/Runtime/UI/UIGlobal/VelmoraUIGlobal.h"

namespace Quillora::UI {

DESCRIBE(GoalRow) {
  FIELDS(Text, Next, Bar);
}
DESCRIBE(VictoryPopup) {
  BASE(UIPopup);
  FIELDS(_treasure, _txtTreasure, _txtLeft, _goals);
  METHODS(OnBtnTakeClick);
}

void VictoryPopup::OnShowing() {
  UIPopup::OnShowing();
  PlaySound("sfx_victory");
  _txtTreasure->SetText(Orvo::Format("+{0}", VelmoraDefine::VictoryGems));
  const std::vector<Goal> goals = Goal::AllOpen(*VelmoraPrototypeGame::Instance());
  _txtLeft->SetText(goals.empty() ? "There is nothing left to win. What a wizard!" : "Still to win:");
  auto goal = goals.begin();
  // The iterator moves in step with the rows, which relies on Setup giving one row per goal in the
  // same order.
  for (GoalRow* row : _goals->Setup<GoalRow>(static_cast<int>(goals.size()))) {
    row->Text->SetText(goal->Text());
    row->Next->SetText("Next: " + goal->Next);
    row->Bar->SetLimits(0, static_cast<float>(goal->All), false);
    row->Bar->SetValue(static_cast<float>(goal->Done));
    ++goal;
  }
}

void VictoryPopup::OnBtnTakeClick() {
  VelmoraPrototypeGame::Instance()->ClaimVictory();
  const VelmoraUIGlobal* frame = VelmoraUIGlobal::Instance();
  // The flying gems are only for show: the claim is already made, and without the effect the popup
  // just closes.
  if (frame && frame->CurrencyBurstFlyEffect)
    frame->CurrencyBurstFlyEffect->PlayItemFromAnchor(_treasure, static_cast<int>(ItemType::Gem), 20);
  Hide(false);
}

}  // namespace Quillora::UI
