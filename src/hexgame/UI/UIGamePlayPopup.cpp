/*
 * Drives what the player reads during a battle: the balance bar, the countdown to the next
 * enemies, the perk level and the bubble of a dragged building. UIBattleBalance measures both
 * teams at intervals, sets a target share and lets the slider glide towards it every frame.
 * UIGamePlayPopup polls StageManager for the countdown, but hears of perk experience and dragging
 * through events, which it takes on when shown and gives up when hidden. The battle's managers may
 * be absent, so most uses check for null first.
 */
#include "hexgame/UI/UIGamePlayPopup.h"

#include <algorithm>
#include <cmath>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/time/Time.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/core/Utils/QDUtils.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/PerkTables.h"
#include "hexgame/UI/CommonControls.h"
#include "hexgame/UI/Popups.h"
#include "hexgame/UI/UIBattleEndPopup.h"
#include "hexgame/UI/UIBuildingPopups.h"
#include "hexgame/Units/BoardUnitController.h"

namespace Tarnholm {

using Orvo::Format;

DESCRIBE(UIGamePlayPopup) {
  BASE(UIPopup);
  FIELDS(_txtIncoming, _incomingRoot, _incomingRefreshInterval, _incomingFormat, _incomingNowText,
         _incomingNoneText, _incomingTimeNormalColor, _incomingTimeWarningColor, _sliderRoguelite,
         _uiBuildingInfoBubble, _messages, _messagesY, _messagesYBelowBubble);
  METHODS(OnBtnSettingClick, OnRogueliteLevelUp);
}

DESCRIBE(UIBattleBalance) {
  FIELDS(_slider, _shown, _crumbling, _txtCrumbling, _crumblingFormat);
}

namespace {

// Serves as a radius around the origin, so fighters 1000 or more away from it aren't counted.
constexpr float Everywhere = 1000;

// How strong fighters are together: what they can take, times what they deal out.
struct Force {
  double Health = 0, Damage = 0;
  // The root keeps strength in proportion to numbers: health 400 and damage 100 give 200, and
  // twice as many such fighters give 800 and 200, so 400. A side without health or without damage
  // has strength 0.
  double Strength() const { return std::sqrt(Health * Damage); }
};

// The fighters of a team around there; buildings don't count.
Force MeasureForce(const char* team, engine::Vector2 place, float radius) {
  Force force;
  for (const TD::Unit* unit : TD::TDObjectManager::Instance()->GetUnitsByTeam(team)) {
    // The controller's type tells fighters from buildings, so a unit with another kind of
    // controller is left out even if it has weapons.
    const bool isFighter = dynamic_cast<const BoardUnitController*>(unit->Controller());
    const float distance = engine::Vector2::Distance(unit->GetPosition(), place);
    if (!isFighter || !unit->IsAlive() || distance >= radius) continue;
    force.Health += unit->GetRemainHp();
    for (const TD::Weapon* weapon : unit->Weapons()) {
      if (weapon) force.Damage += weapon->GetDamagePerSecond();
    }
  }
  return force;
}

// The blue share from 0 to 1: strengths of 300 and 100 give 0.75. Two strengths of zero would
// divide zero by zero, so OnUpdate checks their sum before it asks.
float PartOf(const Force& blue, const Force& red) {
  return static_cast<float>(blue.Strength() / (blue.Strength() + red.Strength()));
}

}  // namespace

void UIBattleBalance::OnEnable() {
  // Starts every battle view from an even split with the bar hidden, and with both timers run out
  // so that the first frame already measures.
  _untilLook = _untilWarning = 0;
  _part = 0.5f;
  _slider->SetValue(_part);
  _shown->SetActive(false);
  _crumbling->SetActive(false);
}

void UIBattleBalance::OnUpdate() {
  constexpr float Interval = 0.3f, Pace = 3;
  const float dt = engine::Time::Delta();
  // Closes a part of the gap each frame: at 60 frames a second that is 3/60, or 5%. The limit of 1
  // keeps a frame longer than a third of a second from overshooting.
  _slider->SetValue(_slider->Value() + (_part - _slider->Value()) * std::min(1.0f, Pace * dt));
  // The glide above runs every frame, while the measuring below, which walks through all units,
  // waits for its interval.
  if ((_untilLook -= dt) > 0 || !TD::TDObjectManager::Instance()) return;
  _untilLook = Interval;
  const int secondsLeft = StageManager::SecondsUntilCrumbled();
  _crumbling->SetActive(secondsLeft > 0);
  _txtCrumbling->SetText(Format(_crumblingFormat, secondsLeft));
  // During the countdown the bar is hidden and the castle isn't watched, so WatchCastle can't
  // bring it back.
  if (secondsLeft > 0) return _shown->SetActive(false);
  const Force blue = MeasureForce("Blue", {}, Everywhere), red = MeasureForce("Red", {}, Everywhere);
  // The bar first needs strength on both sides, but then stays when one side falls to nothing. Its
  // share goes to 1 or 0 in that case, and keeps its last value if neither side has any.
  if (blue.Strength() > 0 && red.Strength() > 0) _shown->SetActive(true);
  if (blue.Strength() + red.Strength() > 0) _part = PartOf(blue, red);
  // Runs once per look and not per frame, so it takes off a whole interval.
  _untilWarning -= Interval;
  WatchCastle();
}

// Must come after _part has been set for this look, since it can only lower it.
void UIBattleBalance::WatchCastle() {
  constexpr float Near = 5, Soon = 20, Few = 0.3f, Pause = 25;
  const BuildingManager* buildings = BuildingManager::InBattle();
  const BuildingController* castle = buildings ? buildings->GetCastle(BuildingTeam::Blue) : nullptr;
  if (!castle) return;
  const engine::Vector2 place = castle->Unit()->GetPosition();
  const Force red = MeasureForce("Red", place, Near);
  // Goes on only if the red fighters near the castle could bring it down within 20 seconds: at 50
  // damage a second that means 1000 health or less.
  if (red.Damage * Soon < castle->Unit()->GetRemainHp()) return;
  const float defended = PartOf(MeasureForce("Blue", place, Near), red);
  _part = std::min(_part, defended);
  _shown->SetActive(true);
  // Blue strength 100 against 300 near the castle gives 0.25 and warns; 200 against 300 gives 0.4
  // and only moves the bar. After a warning the next waits 25 seconds.
  if (defended > Few || _untilWarning > 0) return;
  _untilWarning = Pause;
  StageManager::InBattle()->Announce(place + engine::Vector2(0, castle->Unit()->Height()),
                                     "Defend the castle!", 2.5f);
}

void UIGamePlayPopup::OnInit() {
  UIPopup::OnInit();
  ConfigManager::Init();
  const ConfigRogueliteLevel& levels = *ConfigManager::RogueliteLevel;
  // Without a first level in the table the slider stays unbound.
  if (!_sliderRoguelite || !levels.GetLevel(1)) return;
  _sliderRoguelite->Bind({this,
                          [&levels](int level) {
                            const ConfigRogueliteLevelRecord* row = levels.GetLevel(level);
                            // Levels without a row go up by 100 each: level 1 needs 0, level 3
                            // needs 200.
                            return row ? row->Exp : std::max(0, 100 * level - 100);
                          }},
                         {this, [&levels](int exp) { return levels.GetLevelByExp(exp); }},
                         {this, [&levels](int level) { return !levels.GetLevel(level + 1); }});
}

void UIGamePlayPopup::OnShowing() {
  UIPopup::OnShowing();
  const BuffManager* perks = BuffManager::InBattle();
  // Experience gained while the popup wasn't listening raised no event here, so the bar is set to
  // the full total first.
  if (_sliderRoguelite && perks) _sliderRoguelite->SetTotalExp(perks->TotalExp());
  SubscribeEvents();
  RefreshIncoming();
  HideBuildingInfoBubble();
}

void UIGamePlayPopup::OnHidden() {
  UIPopup::OnHidden();
  UnsubscribeEvents();
  HideBuildingInfoBubble();
}

void UIGamePlayPopup::SubscribeEvents() {
  // Removing first keeps a second showing from adding the same handlers twice.
  UnsubscribeEvents();
  if (BuffManager* perks = BuffManager::InBattle()) {
    perks->OnRogueliteAddExp.Add(this, &UIGamePlayPopup::OnRogueliteAddExp);
  }
  if (BuildingManager* buildings = BuildingManager::InBattle()) {
    buildings->OnDraggingChanged.Add(this, &UIGamePlayPopup::ShowBuildingInfoBubble);
  }
}

void UIGamePlayPopup::UnsubscribeEvents() {
  if (BuffManager* perks = BuffManager::InBattle()) {
    perks->OnRogueliteAddExp.Remove(this, &UIGamePlayPopup::OnRogueliteAddExp);
  }
  if (BuildingManager* buildings = BuildingManager::InBattle()) {
    buildings->OnDraggingChanged.Remove(this, &UIGamePlayPopup::ShowBuildingInfoBubble);
  }
}

void UIGamePlayPopup::OnBtnSettingClick() {
  ShowPopup(PopupName::BattleSetting, UIBattleSettingPopup::Param{this});
}

bool UIGamePlayPopup::OnBackClick() {
  ShowPopup(PopupName::BattleSetting, UIBattleSettingPopup::Param{this, true});
  return true;
}

void UIGamePlayPopup::ShowBuildingInfoBubble(BuildingController* building) {
  const GamePlayManager* battle = GamePlayManager::Instance();
  if (battle && battle->IsCPI()) building = nullptr;  // it is filmed
  if (_uiBuildingInfoBubble) _uiBuildingInfoBubble->Show(building);
  // The messages move down or back together with the bubble, and a null building puts them at
  // their usual height.
  if (_messages)
    _messages->GetRect()->SetAnchoredPosition({0, building ? _messagesYBelowBubble : _messagesY});
}

// The perk level -------------------------------------------------------------------------------------------

// The bar drops what it was still adding, so it always gets all that it lacks.
void UIGamePlayPopup::OnRogueliteAddExp(int) {
  const BuffManager* perks = BuffManager::InBattle();
  if (_sliderRoguelite) _sliderRoguelite->AddExp(perks->TotalExp() - _sliderRoguelite->GetTotalExp());
}

void UIGamePlayPopup::OnRogueliteLevelUp() {
  if (StageManager* stage = StageManager::InBattle()) stage->EnqueueLevelUpRogueliteChoice();
}

// The next enemies -----------------------------------------------------------------------------------------

void UIGamePlayPopup::OnUpdate() {
  if (VisibilityState() != Orvo::UI::VisibilityState::Showing &&
      VisibilityState() != Orvo::UI::VisibilityState::Shown) {
    return;
  }
  // Time gathers only while the popup is showing or shown.
  _incomingTimer += engine::Time::Delta();
  if (_incomingTimer < _incomingRefreshInterval) return;
  _incomingTimer = 0;
  RefreshIncoming();
}

void UIGamePlayPopup::RefreshIncoming() {
  if (!_txtIncoming) return;
  std::string text = GetIncomingText();
  if (_incomingRoot) _incomingRoot->SetActive(!text.empty());
  _txtIncoming->SetText(text);
}

std::string UIGamePlayPopup::GetIncomingText() const {
  const StageManager* stage = StageManager::InBattle();
  float remaining;
  // The time is filled in only when the call succeeds, so it isn't read on this path.
  if (!stage || !stage->TryGetNextEnemyIncomingTime(remaining)) return _incomingNoneText;
  if (remaining <= 0.01f) return _incomingNowText;
  // Rounding up means 4.2 seconds read "05" and the count never shows "00". It also comes before
  // the choice of format, so 59.5 becomes 60 and reads "01:00".
  int seconds = static_cast<int>(std::ceil(remaining));
  std::string time =
      seconds < 60 ? Format("{0:00}", seconds) : Format("{0:00}:{1:00}", seconds / 60, seconds % 60);
  // Judged by the time before rounding: 5.2 seconds read "06" in the normal colour, and 5 read
  // "05" in the warning one.
  engine::Color color = remaining > 5 ? _incomingTimeNormalColor : _incomingTimeWarningColor;
  time = Format("<color={0}>{1}</color>", Orvo::QDUtils::ColorToHex(color), time);
  return _incomingFormat.empty() ? time : Format(_incomingFormat, time);
}

}  // namespace Tarnholm
