/*
 * Demonstrates the interface's parts: button handlers open message boxes, alerts, tooltips,
 * loading covers, tutorials and popups with fixed sample content. The parts page registers its
 * icon lookup on waking, then fills its lists on start, and keeps the row count and gold amount
 * that later clicks change. Longer shows run as routines that pace themselves with waits. The
 * popups ask through a message box whose callback hides them on acceptance.
 */
#include "frameworks/ui/UIGallery.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/scene/Scenes.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/Transition.h"
#include "frameworks/ui/UIHelpers.h"
#include "frameworks/ui/UIItems/UIGlobalAnimation.h"
#include "frameworks/ui/UINotice.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "frameworks/ui/UITooltip.h"
#include "frameworks/ui/offered/SceneLoading.h"

namespace Orvo::UI {

using namespace engine;
using namespace Sorvani::UI;
using Sorvani::Tutorial::TutorialDialogue;

DESCRIBE(UIGalleryStep) {
  BASE(TutorialStep);
}
DESCRIBE(UIGalleryEffects) {
  FIELDS(_typed, _panel);
  METHODS(TypeText, Slide);
}
DESCRIBE(UIGalleryParts) {
  FIELDS(_views, _rows, _items, _countdown, _gold, _rewardPlace);
  METHODS(ShowView, MoreRows, FewerRows, JumpAll, Reward);
}
DESCRIBE(UIGallery) {
  FIELDS(_tooltipTarget, _loading, _plainAlerts, _talk, _lockable);
  METHODS(Ask, ShowNormalAlert, ShowErrorAlert, ShowPower, ShowPlainAlert, ShowTooltip, ShowTooltipMessage,
          ShowLoading, ShowBusy, ShowTransition, Teach, Talk, ToggleNotice, ToggleLock);
}
DESCRIBE(UIGalleryPopup) {
  BASE(UIPopup);
  FIELDS(_text);
  METHODS(OnBtnAsk);
}
DESCRIBE(UIBasicSample) {
  METHODS(OnOpenPopupClick, OnShowAlertClick);
}
DESCRIBE(UISamplePopup) {
  BASE(UIPopup);
  METHODS(OnHidePopupClick, OnCancelClick);
}
DESCRIBE(UISampleView) {
  BASE(UIView);
}

namespace {

constexpr std::string_view IconNames[] = {"icon_Fire",  "icon_Ice",  "icon_Earth",
                                          "icon_Light", "icon_Dark", "icon_Wind"};
// Must not exceed the number of IconNames, because SetRows takes one name for each row.
constexpr int MostRows = 5;

Task<const engine::Sprite*> FindIcon(std::string id, std::string, std::string) {
  // The id alone picks the sprite, so "gem" gives "icon_gem"; the other two arguments are ignored.
  co_return Sprite::FindAsset("icon_" + id);
}

}  // namespace

void UIGalleryEffects::TypeText() {
  _typed->Play("Once upon a time...", 0, 0, {});
}

void UIGalleryEffects::Slide() {
  // The flag starts true, so the first call turns it false and hides the panel; the next one shows
  // it.
  _isOut = !_isOut;
  if (_isOut) {
    _panel->Show(false);
  } else {
    _panel->Hide(false);
  }
}

void UIGalleryParts::OnWake() {
  UIIcon::RegisterGetSpriteFunc(FindIcon);
}

void UIGalleryParts::OnStart() {
  _views->InitAllViews();
  SetRows(_rowCount);
  const ItemInfo items[] = {{"gold", "Coin", 250}, {"gem", "Coin", 15}, {"essence", "Coin", 1200}};
  _items->Setup(items);
  _countdown->Setup(3725, "Ready!");
  ShowView("Spells");
}

void UIGalleryParts::SetRows(int count) {
  // Clamping keeps the index inside IconNames and makes a further click at 0 or 5 rows leave the
  // count as it is.
  _rowCount = std::clamp(count, 0, MostRows);
  int index = 0;
  for (const Ref<SceneObject>& row : _rows->Setup(_rowCount)) {
    // After this step index counts from 1, so the division below can't be by zero: the rows show
    // 60%, 30%, 20%, 15% and 12%.
    std::string_view icon = IconNames[index++];
    row->Find("Icon")->GetComponent<Image>()->SetSprite(Sprite::FindAsset(icon));
    // Cuts off the five characters of "icon_", which every entry in IconNames must therefore begin
    // with.
    row->Find("Name")->GetComponent<Label>()->SetText(icon.substr(5));
    row->Find("Value")->GetComponent<Label>()->SetText(Format("{0}%", 60 / index));
  }
}

void UIGalleryParts::Earn(int amount) {
  _goldAmount += amount;
  _gold->SetText(Format("{0:N0}", _goldAmount));
}

void UIGalleryParts::Reward(std::string kind) {
  UIGlobal* global = UIGlobal::Instance();
  // Without the shared animations nothing is earned or spent either.
  if (!global) return;
  UIGlobalObjectAnim::Param param;
  param.Info = ItemInfo("gold", "Coin", kind == "Spend" ? -25 : 25);
  param.FromScreenPoint = param.ToScreenPoint = ScreenPointOf(_rewardPlace);

  if (kind == "Jump") global->JumpComp()->PlayCollectItem(param);
  if (kind == "Up") global->FlyupComp()->Play(param);
  if (kind == "Grow") global->ScaleUpComp()->Play(param);
  if (kind == "Spend") global->JumpComp()->PlaySpendItem(param);

  // Eight flights get delays from 0 to 0.42 in steps of 0.06, with their text off.
  for (int i = 0; kind == "Many" && i < 8; ++i) {
    param.EnableText = false;
    param.Delay = 0.06f * static_cast<float>(i);
    global->FlyMultiComp()->PlayCollectItem(param);
  }
  // Counts once after the animations have been started, not when they end, so "Many" adds 25 and
  // not 200.
  Earn(static_cast<int>(param.Info->Quantity));
}

// Windows --------------------------------------------------------------------------------------------------

void UIGallery::Ask(std::string buttons) {
  using Box = UIMessageBox;
  // The text must match a name exactly, case included; otherwise no box opens.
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
                 // The callback uses nothing of this component, so it is bound to Always and not
                 // to this.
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

// Texts and pictures side by side, one after the other.
void UIGallery::ShowPlainAlert() {
  if (!_plainAlerts) return;
  _plainAlerts->ShowAlertMessage(AlertType::Normal, {"Needs 15", Sprite::FindAsset("icon_gem")});
}

void UIGallery::ShowTooltip() {
  constexpr int Sides = 12;
  UITooltip* tooltip = UITooltip::Instance();
  if (!tooltip) return;
  // Twelve calls go through the sides 0 to 11, and the thirteenth begins again at 0.
  auto side = static_cast<UITooltip::Position>(_tooltipSide++ % Sides);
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

void UIGallery::ShowLoading() {
  // The check keeps a second click from starting another routine on the cover while it still
  // shows.
  if (_loading && !_loading->IsShowing()) StartRoutine(Load());
}

Routine UIGallery::Load() {
  constexpr int Steps = 50;
  // Reset before showing, or the cover could appear with the 100 left by the previous run.
  _loading->SetPercent(0);
  _loading->Show(false);
  for (int i = 0; i <= Steps; ++i) {
    // Each step adds 2 percent, so 51 passes run from 0 to 100 and take about 2 seconds.
    _loading->SetPercent(i * 100 / Steps);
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
  co_await Seconds(1.2);
  overlay->Show(UILoadingOverlay::Option::LoadingProcess);
  // 31 passes go from 0 to exactly 1, which takes about 1.24 seconds.
  for (int i = 0; i <= 30; ++i) {
    overlay->SetProcess(static_cast<float>(i) / 30);
    co_await Seconds(0.04);
  }
  overlay->Hide();
}

void UIGallery::ShowTransition() {
  // Loads the scene that is already active, so the transition can be seen without going elsewhere.
  Transition::Load(Scenes::ActiveName());
}

// Parts ----------------------------------------------------------------------------------------------------

void UIGallery::ToggleNotice() {
  _hasNotice = !_hasNotice;
  UINoticeManager<std::string>::Instance().UpdateInfo("GalleryNotice",
                                                      _hasNotice ? NoticeStatus::Red : NoticeStatus::None, 0);
}

void UIGallery::ToggleLock() {
  _isLocked = !_isLocked;
  for (const Ref<Button>& button : _lockable) {
    if (button) button->SetInteractable(!_isLocked);
  }
}

void UIGallery::Teach(std::string firstStep) {
  auto* tutorial = Sorvani::Tutorial::TutorialManager::Instance();
  // A step under way keeps its place: the click is dropped, not queued.
  if (tutorial && !tutorial->CurrentStep()) tutorial->Play(firstStep);
}

void UIGallery::Talk() {
  if (!_talk || !_talk->Dialogue()) return;
  TutorialDialogue* dialogue = _talk->Dialogue();
  // The callback holds the dialogue and is bound to it, not to the gallery; passed twice, it hides
  // the dialogue whichever of the two is called.
  TutorialDialogue::Callback end(dialogue, [dialogue] { dialogue->Hide(false); });
  dialogue->Show(_talk->LstMessages(), end, end);
}

// The popup ------------------------------------------------------------------------------------------------

void UIGalleryPopup::OnShowing() {
  UIPopup::OnShowing();
  // Incremented first, so the first visit reads 1.
  _text->SetText(Format("Visit {0}. A tap outside closes it too.", ++_visits));
}

void UIGalleryPopup::OnBtnAsk() {
  UIManager::ShowMessage("Confirm", "Close both?", UIMessageBox::MessageBoxType::Yes_No,
                         {this, [this](UIMessageBox::MessageBoxAction action) {
                            // Any other answer leaves the popup open. The callback is bound to
                            // this because it calls Hide on it.
                            if (action == UIMessageBox::MessageBoxAction::Accept) Hide(false);
                            return true;
                          }});
}

void UIBasicSample::OnOpenPopupClick() {
  Log::Info("Click open popup", this);
  UIManager::ShowPopup("MessageBox");
}

void UIBasicSample::OnShowAlertClick() {
  Log::Info("Click Show Alert", this);
  UIManager::ShowAlert("Fire in the hole!", AlertType::Error);
}

void UISamplePopup::OnHidePopupClick() {
  auto answer = [this](UIMessageBox::MessageBoxAction action) {
    if (action == UIMessageBox::MessageBoxAction::Accept) Hide(false);
    return true;
  };
  UIManager::ShowMessage("Confirm", "Are you sure to buy this item?", UIMessageBox::MessageBoxType::Yes_No,
                         {this, answer});
}

}  // namespace Orvo::UI
