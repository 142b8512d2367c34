/*
 * A showcase of the interface's parts, in which the methods set off a window, an overlay or an
 * effect with sample content. Most of them hand over to a shared manager and keep nothing; the few
 * that toggle or count keep their state in the gallery, so that the next call goes on from there.
 * Longer shows, such as the loading screen, run as routines over several frames. The popup at the
 * end counts its showings and can be closed through a question asked on top of it.
 */
#include "frameworks/ui/Gallery/UIGallery.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Scenes.h"
#include "engine/time/Time.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/SceneManager/Transition.h"
#include "frameworks/ui/Tutorial/Basic/TutorialManager.h"
#include "frameworks/ui/UIGlobal/UIGlobal.h"
#include "frameworks/ui/UILoadingOverlay/UILoadingOverlay.h"
#include "frameworks/ui/UINotice/UINoticeItemString.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "frameworks/ui/UITooltip/UITooltip.h"
#include "frameworks/ui/Utils/ScreenPlace.h"

namespace Orvo::UI {

using namespace engine;
using namespace Sorvani::UI;

DESCRIBE(UIGallery) {
  FIELDS(_tooltipTarget, _coin, _loading, _rows, _countdown, _bar, _barText, _gold, _lockable);
  METHODS(ShowPopup, Ask, ShowNormalAlert, ShowErrorAlert, ShowPower, ShowTooltip, ShowTooltipMessage,
          ShowTutorial, ShowLoading, ShowBusy, ShowTransition, ToggleNotice, ToggleLock, CollectGold,
          MoreRows, FewerRows);
}
DESCRIBE(UIGalleryPopup) {
  BASE(UIPopup);
  FIELDS(_text);
  METHODS(OnBtnAsk);
}

namespace {
constexpr std::string_view IconNames[] = {"icon_Fire",  "icon_Ice",  "icon_Earth",
                                          "icon_Light", "icon_Dark", "icon_Wind"};
// Must not be more than there are names in IconNames, since SetRows uses up one name for each row.
constexpr int MostRows = 6;

// Has nothing to wait for, but is a task because it is registered as the icon lookup. The id
// \"Fire\" finds the asset icon_Fire.
Task<const engine::Sprite*> FindIcon(std::string id, std::string, std::string) {
  co_return Sprite::FindAsset("icon_" + id);
}
}  // namespace

void UIGallery::OnWake() {
  UIIcon::RegisterGetSpriteFunc(FindIcon);
}

void UIGallery::OnStart() {
  SetRows(_rowCount);
  if (_countdown) _countdown->Setup(3725, "Ready!");
}

void UIGallery::OnUpdate() {
  if (!_bar) return;
  // Climbs from 0 towards 1 and starts again every 4 seconds: at 5 seconds it is 0.25, shown as
  // 25%.
  float part = static_cast<float>(std::fmod(Time::Now(), 4) / 4);
  _bar->SetValue(part);
  _barText->SetText(Format("{0}%", static_cast<int>(part * 100)));
}

// Windows --------------------------------------------------------------------------------------------------

void UIGallery::ShowPopup(std::string name) {
  UIManager::ShowPopup(name);
}

void UIGallery::Ask(std::string buttons) {
  using Box = UIMessageBox;
  // Turns the given name into a type of box. The spelling must match exactly; an unknown name
  // opens nothing.
  const std::pair<std::string_view, Box::MessageBoxType> types[] = {
      {"OK", Box::MessageBoxType::OK},
      {"OK_Cancel", Box::MessageBoxType::OK_Cancel},
      {"Yes_No", Box::MessageBoxType::Yes_No},
      {"Confirm_Cancel", Box::MessageBoxType::Confirm_Cancel}};
  for (auto [name, type] : types) {
    if (name != buttons) continue;
    UIManager::ShowMessage(
        "Confirm",
        "This item is more powerful than the item that you have equipped. Are you sure you want to sell?",
        type, {Always, [](Box::MessageBoxAction action) {
                 // Whatever isn't Accept counts as a refusal.
                 bool accepted = action == Box::MessageBoxAction::Accept;
                 UIManager::ShowAlert(accepted ? "Accepted" : "Refused",
                                      accepted ? AlertType::Normal : AlertType::Error);
                 return true;
               }});
  }
}

void UIGallery::ShowNormalAlert() {
  UIManager::ShowAlert("Unlocked incubate slot 2.", AlertType::Normal);
}
void UIGallery::ShowErrorAlert() {
  UIManager::ShowAlert("Unlock at Battle 2-15.", AlertType::Error);
}
void UIGallery::ShowPower() {
  UIManager::ShowAlert("13.1K", AlertType::Normal, Sprite::FindAsset("icon_power"));
}

void UIGallery::ShowTooltip() {
  constexpr int sides = 12;
  UITooltip* tooltip = UITooltip::Instance();
  if (!tooltip) return;
  // Goes one position further with each call and from the twelfth back to the first. It is counted
  // only once a tooltip was found, so no position is skipped. The cast needs the positions to be
  // numbered from 0 to 11.
  auto side = static_cast<UITooltip::Position>(_tooltipSide++ % sides);
  tooltip->Show(side, {ScreenPointOf(_tooltipTarget), true, {380, 130}}, "TooltipText",
                std::string("Crafts spell after spell"));
}

void UIGallery::ShowTooltipMessage() {
  UITooltip* tooltip = UITooltip::Instance();
  if (!tooltip) return;
  UITooltipMessage::Param param{
      "Auto Craft", "Crafts spell after spell until the Essence runs out.", "Got it", {}};
  tooltip->Show(UITooltip::Position::Top, {ScreenPointOf(_tooltipTarget), true, {620, 340}}, "TooltipMessage",
                param);
}

void UIGallery::ShowTutorial() {
  auto* tutorial = Sorvani::Tutorial::TutorialManager::Instance();
  // A tutorial that is under way is left alone, not started over.
  if (tutorial && !tutorial->CurrentStep()) tutorial->Play("First");
}

void UIGallery::ShowLoading() {
  // A call while the screen is showing is ignored, as two routines would write their own
  // percentages in turn.
  if (_loading && !_loading->IsShowing()) StartRoutine(Load());
}

Routine UIGallery::Load() {
  constexpr int steps = 50;
  // Set before the screen appears, so that it doesn't open with the number of the last run.
  _loading->SetPercent(0);
  _loading->Show(false);
  for (int i = 0; i <= steps; ++i) {
    // Multiplied before dividing, because these are whole numbers: 1 * 100 / 50 is 2, but 1 / 50 *
    // 100 would be 0. The 51 passes go from 0 to 100 in steps of 2 and take about two seconds.
    _loading->SetPercent(i * 100 / steps);
    co_await Seconds(0.04);
  }
  _loading->Hide(false);
}

void UIGallery::ShowBusy() {
  StartRoutine(BeBusy());
}

Routine UIGallery::BeBusy() {
  UILoadingOverlay* overlay = UILoadingOverlay::Instance();
  if (!overlay) co_return;
  overlay->Show(UILoadingOverlay::Option::LoadingIcon);
  // The routine waits, not the game, so the gallery goes on running under the overlay.
  co_await Seconds(1.5);
  overlay->Hide();
}

void UIGallery::ShowTransition() {
  // Loads the scene that is already active, so the transition can be seen without going elsewhere.
  Transition::Load(Scenes::ActiveName());
}

// Parts ----------------------------------------------------------------------------------------------------

void UIGallery::ToggleNotice() {
  _hasNotice = !_hasNotice;
  // The notice is set to None, not left out, so that the next call takes back what this one
  // showed.
  UINoticeManager<std::string>::Instance().UpdateInfo("GalleryNotice",
                                                      _hasNotice ? NoticeStatus::Red : NoticeStatus::None, 0);
}

void UIGallery::ToggleLock() {
  _isLocked = !_isLocked;
  for (const Ref<Button>& button : _lockable) {
    if (button) button->SetInteractable(!_isLocked);
  }
}

// The amount in the effect and the one added to the total must stay the same. The total goes up at
// once, without waiting for the effect to end.
void UIGallery::CollectGold() {
  UIGlobal* global = UIGlobal::Instance();
  if (!global) return;
  UIGlobalObjectAnim::Param param;
  param.Info = ItemInfo("gold", "Coin", 25);
  param.FromScreenPoint = ScreenPointOf(_coin);
  global->JumpComp()->PlayCollectItem(param);
  _goldAmount += 25;
  _gold->SetText(Format("{0:N0}", _goldAmount));
}

void UIGallery::SetRows(int count) {
  // The clamped count is what is kept, so steps beyond either end don't add up.
  _rowCount = std::clamp(count, 0, MostRows);
  int index = 0;
  for (const Ref<SceneObject>& row : _rows->Setup(_rowCount)) {
    // Raised here already, so the index is 1 for the first row when it divides below: the values
    // are 60, 30, 20, 15, 12 and 10.
    std::string_view icon = IconNames[index++];
    row->Find("Icon")->GetComponent<Image>()->SetSprite(Sprite::FindAsset(icon));
    // Cuts off the five characters of \"icon_\", leaving \"Fire\" or \"Ice\" as the name.
    row->Find("Name")->GetComponent<Label>()->SetText(icon.substr(5));
    row->Find("Value")->GetComponent<Label>()->SetText(Format("{0}%", 60 / index));
  }
}

// The popup ------------------------------------------------------------------------------------------------

void UIGalleryPopup::OnShowing() {
  UIPopup::OnShowing();
  // Counted up before it is shown, and kept between showings of the same popup object.
  _text->SetText(Format("Visit {0}. A tap outside closes it too.", ++_visits));
}

void UIGalleryPopup::OnBtnAsk() {
  UIManager::ShowMessage("Confirm", "Close both?", UIMessageBox::MessageBoxType::Yes_No,
                         {this, [this](UIMessageBox::MessageBoxAction action) {
                            // Only a yes closes the popup; after another answer it stays open. The
                            // callback uses this popup and is therefore given `this`, while the
                            // one in Ask captures nothing and passes Always.
                            if (action == UIMessageBox::MessageBoxAction::Accept) Hide(false);
                            return true;
                          }});
}

}  // namespace Orvo::UI
