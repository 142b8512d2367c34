/*
 * Shows alerts in two styles and queues the messages that the game tells by itself. UIAlertManager
 * starts an item every half second and lets several rise together, while UIAlertEffectManager
 * keeps track of one that fades in, stays and fades out. Either way the item calls back through
 * its Manager when it is done and goes to a pool, from which later alerts are drawn. UIMessages
 * sits above two effect managers, one for alerts and one for speech: Tell waits for its turn and
 * polls until its message is gone, and each late update moves the messages to the right place.
 */
#include "frameworks/ui/UIAlert.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/tween/Ease.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Fades.h"
#include "frameworks/ui/Tutorial/TutorialManager.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"
#include "frameworks/ui/UIPopup/UIManager.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(UIAlertItem) {
  FIELDS(Manager, AlertMessage, AlertIcon, Container, AlertNormalColor, AlertErrorColor);
}
DESCRIBE(UIAlertItemWithEffect) {
  FIELDS(Manager, AlertMessage, AlertNormalColor, AlertErrorColor, _iconImage, _fadeCanvasGroup, MOVE_HEIGHT);
}
DESCRIBE(UIAlertManager) {
  FIELDS(alertContainer, alertTemplate, alertTimeShow);
}
DESCRIBE(UIAlertEffectManager) {
  FIELDS(alertContainer, alertTemplate, _appearYPos, fadeInTime, displayTime, fadeOutTime);
}
DESCRIBE(MessagePlace) {
  FIELDS(_givesWay);
}
DESCRIBE(UIMessages) {
  FIELDS(_alerts, _speech, _belowPopups);
}

namespace {

// How far a UIAlertItem rises. UIAlertItemWithEffect has a field of the same name, which hides
// this one inside its methods.
constexpr float MOVE_HEIGHT = 50;
constexpr float FadeSeconds = 1;
constexpr float ShowDelaySeconds = 0.5f;
constexpr float StartY = 20;
constexpr float AcceptSeconds = 1.5f;

// The element of this number, made if there is none yet.
template <class T>
T* ElementAt(std::vector<Ref<T>>& pool, size_t index, T* original, SceneObject* container) {
  // Callers count up from 0, so index is at most the pool's size and one new element is enough to
  // make it valid.
  if (index == pool.size()) pool.emplace_back(QDUtils::InstantiateObject(original, container));
  if (T* element = pool[index]) element->Owner()->SetActive(true);
  return pool[index];
}

template <class T>
void HideFrom(std::vector<Ref<T>>& pool, size_t first) {
  // An item reused for a shorter alert has elements to spare: with 3 labels in the pool and 1 in
  // use, labels 1 and 2 are switched off.
  for (size_t i = first; i < pool.size(); ++i) pool[i]->Owner()->SetActive(false);
}

void FadeAway(Graphic* element, float alertTimeShow) {
  Tweens::Kill(element);
  element->SetAlpha(1);
  // The fade fills the last second of the rise: with alertTimeShow 2 it waits 1 s, then runs 1 s
  // and ends together with the move.
  FadeTo(element, 0, FadeSeconds).SetDelay(alertTimeShow - FadeSeconds).SetEase(Ease::OutExpo);
}

}  // namespace

void UIAlertItem::OnWake() {
  // The label and the icon are only originals to clone, so they stay hidden themselves.
  if (AlertMessage) AlertMessage->Owner()->SetActive(false);
  if (AlertIcon) AlertIcon->Owner()->SetActive(false);
}

void UIAlertItem::Show(float alertTimeShow, float startPositionY, AlertType type,
                       const std::vector<AlertPart>& data) {
  size_t texts = 0, pictures = 0;
  for (size_t i = 0; i < data.size(); ++i) {
    Graphic* element = nullptr;
    const auto* text = std::get_if<std::string>(&data[i]);
    const auto* picture = std::get_if<const engine::Sprite*>(&data[i]);
    if (text && !text->empty()) {
      // Texts and pictures are counted apart because each kind has its own pool: text, picture,
      // text uses labels 0 and 1 and image 0.
      Label* label = ElementAt(_msgPool, texts++, AlertMessage.Get(), Container);
      label->SetText(*text);
      label->SetColor(type == AlertType::Normal ? AlertNormalColor : AlertErrorColor);
      element = label;
    } else if (picture && *picture) {
      Image* image = ElementAt(_imgPool, pictures++, AlertIcon.Get(), Container);
      image->SetSprite(*picture);
      element = image;
    } else {
      Log::Error("[Show Alert] Wrong data", this);
      continue;
    }

    FadeAway(element, alertTimeShow);
    // The pools are sorted by kind, so the order of the data has to be restored among the
    // siblings.
    element->Owner()->SetSiblingIndex(static_cast<int>(i));
  }

  HideFrom(_msgPool, texts);
  HideFrom(_imgPool, pictures);
  Owner()->SetLocalPosition({0, startPositionY});
  LocalMoveTo(Owner(), {0, startPositionY + MOVE_HEIGHT}, alertTimeShow)
      .SetEase(Ease::Linear)
      .OnComplete(this, [this] { OnShowComplete(); });
}

void UIAlertItem::OnShowComplete() {
  if (Manager) Manager->EnqueueAlertItem(this);
}

void UIAlertItemWithEffect::OnWake() {
  FadeCanvasGroup();
}

CanvasGroup* UIAlertItemWithEffect::FadeCanvasGroup() {
  if (!_fadeCanvasGroup) _fadeCanvasGroup = GetComponent<CanvasGroup>();
  // The exchange returns the old flag and sets it, so an item warns once, however often its group
  // is asked for.
  if (!_fadeCanvasGroup && !std::exchange(_hasLoggedMissingCanvasGroup, true)) {
    Log::Warning(
        "[UIAlertItemWithEffect] Missing CanvasGroup on " + Name() + ". Fade effect will be skipped.", this);
  }
  return _fadeCanvasGroup;
}

void UIAlertItemWithEffect::ShowFadeIn(float alertTimeShow, float startPositionY, AlertType type,
                                       const engine::Sprite* customIcon,
                                       const std::vector<std::string>& data) {
  for (const std::string& text : data) {
    if (text.empty() || !AlertMessage) continue;
    AlertMessage->SetText(text);
    AlertMessage->SetColor(type == AlertType::Normal ? AlertNormalColor : AlertErrorColor);
  }

  ApplyAlertIcon(customIcon);
  if (CanvasGroup* group = FadeCanvasGroup()) {
    group->SetAlpha(0);
    FadeTo(group, 1, alertTimeShow).SetEase(Ease::InExpo);
  }

  Owner()->SetLocalPosition({0, startPositionY});
  // The rise, not the fade, leads on to the next stage, so an item without a CanvasGroup gets
  // there too.
  LocalMoveTo(Owner(), {0, startPositionY + MOVE_HEIGHT}, alertTimeShow)
      .SetEase(Ease::Linear)
      .OnComplete(this, [this] {
        if (Manager) Manager->DisplayAlert(this);
      });
}

void UIAlertItemWithEffect::ApplyAlertIcon(const engine::Sprite* customIcon) {
  if (!_iconImage) return;
  // A pooled item may still carry the icon of its last alert, so a null sprite has to clear and
  // hide it.
  _iconImage->SetSprite(customIcon);
  _iconImage->SetEnabled(customIcon != nullptr);
  _iconImage->Owner()->SetActive(customIcon != nullptr);
}

Routine UIAlertItemWithEffect::Display(float displayTime, float fadeOutTime) {
  // FadeShown can call this in the middle of the rise; the alert then stops where it is and
  // becomes fully visible.
  KillTweens();
  if (CanvasGroup* group = FadeCanvasGroup()) group->SetAlpha(1);
  co_await Seconds(displayTime);
  ShowFadeOut(fadeOutTime);
}

void UIAlertItemWithEffect::ShowFadeOut(float alertTimeShow) {
  CanvasGroup* group = FadeCanvasGroup();
  // With nothing to fade, no tween would complete, and the item would never return to the pool.
  if (!group) return OnDoneAlert();
  group->SetAlpha(1);
  FadeTo(group, 0, alertTimeShow).SetEase(Ease::OutExpo).OnComplete(this, [this] { OnDoneAlert(); });
}

void UIAlertItemWithEffect::KillTweens() {
  Tweens::Kill(Owner());
  if (CanvasGroup* group = FadeCanvasGroup()) Tweens::Kill(group);
}

void UIAlertItemWithEffect::OnDoneAlert() {
  // EndShown can end an alert in mid-rise. A tween left running would go on moving or fading the
  // item after it was pooled or reused.
  KillTweens();
  if (Manager) Manager->EnqueueAlertItem(this);
}

void UIAlertManager::OnEnable() {
  // If the routine is cut off before its end, the flag stays true and no later alert would start
  // it again.
  _showingAlert = false;
}

void UIAlertManager::ShowAlertMessage(const std::string& message, AlertType type) {
  ShowAlertMessage(type, {message});
}

void UIAlertManager::ShowAlertMessage(AlertType type, std::vector<AlertPart> data) {
  _pendingAlerts.push_back({std::move(data), type});
  // A running routine finds the new alert in the queue by itself. A second one would break the
  // half-second spacing.
  if (!_showingAlert) StartRoutine(DOShowAlert());
}

Routine UIAlertManager::DOShowAlert() {
  _showingAlert = true;
  while (!_pendingAlerts.empty()) {
    AlertData alert = std::move(_pendingAlerts.front());
    _pendingAlerts.pop_front();
    UIAlertItem* item = _alertItemPool.Get(this, alertTemplate.Get(), alertContainer.Get());
    if (!item) break;
    item->Show(alertTimeShow, StartY, alert.type, alert.data);
    // This is shorter than an alert's life: with alertTimeShow 2, about four are on the screen at
    // once.
    co_await Seconds(ShowDelaySeconds);
  }
  _showingAlert = false;
}

void UIAlertManager::EnqueueAlertItem(UIAlertItem* item) {
  _alertItemPool.Put(item);
}

void UIAlertEffectManager::ShowAlertMessage(const std::string& message, AlertType type,
                                            const Sprite* customIcon) {
  if (!_canShowAlert || !IsActiveAndEnabled()) return;
  _canShowAlert = false;
  // Empties the slot and returns the item to the pool, where the new alert may pick it up again.
  EndShown();
  CallLater(AcceptSeconds, [this] { _canShowAlert = true; });
  ShowAlertMessage(type, customIcon, {message});
}

void UIAlertEffectManager::EndShown() {
  if (!_currentAlertShowing) return;
  _showRoutine.Stop();
  // This calls back into EnqueueAlertItem, which clears _currentAlertShowing.
  _currentAlertShowing->OnDoneAlert();
}

void UIAlertEffectManager::FadeShown() {
  if (!_currentAlertShowing) return;
  _showRoutine.Stop();
  // A stay of 0 s leads straight to the fade. The alert still counts as shown until that is over.
  _currentAlertShowing->StartRoutine(_currentAlertShowing->Display(0, fadeOutTime));
}

void UIAlertEffectManager::FitInto(float width) {
  if (!_currentAlertShowing) return;
  const float wanted = _currentAlertShowing->GetRect()->Size().x;
  // An alert 800 wide in a place of 600 is scaled to 0.75, one of 400 keeps its size. The lower
  // bound of 1 prevents a division by zero.
  Owner()->SetLocalScale(std::min(1.0f, width / std::max(wanted, 1.0f)));
}

void UIAlertEffectManager::ShowAlertMessage(AlertType type, const Sprite* customIcon,
                                            std::vector<std::string> data) {
  _pendingAlerts.push_back({std::move(data), type, customIcon});
  _showRoutine = StartRoutine(DOShowAlert());
}

Routine UIAlertEffectManager::DOShowAlert() {
  while (!_pendingAlerts.empty()) {
    AlertData alert = std::move(_pendingAlerts.front());
    _pendingAlerts.pop_front();
    _currentAlertShowing = _alertItemPool.Get(this, alertTemplate.Get(), alertContainer.Get());
    if (!_currentAlertShowing) co_return;
    _currentAlertShowing->ShowFadeIn(fadeInTime, _appearYPos, alert.type, alert.customIcon, alert.data);
    // DisplayAlert stops this loop once an alert has risen. With fadeInTime 2, those started at 0,
    // 0.5, 1 and 1.5 s come before that.
    co_await Seconds(ShowDelaySeconds);
  }
}

// Others that still wait stay so until the next alert is asked for.
void UIAlertEffectManager::DisplayAlert(UIAlertItemWithEffect* alert) {
  _showRoutine.Stop();
  alert->StartRoutine(alert->Display(displayTime, fadeOutTime));
}

void UIAlertEffectManager::EnqueueAlertItem(UIAlertItemWithEffect* item) {
  // An older alert may finish while a newer one holds the slot, which must then stay taken.
  if (_currentAlertShowing == item) _currentAlertShowing = nullptr;
  _alertItemPool.Put(item);
}

void UIAlertEffectManager::OnEnable() {
  _canShowAlert = true;
  if (_currentAlertShowing) _currentAlertShowing->OnDoneAlert();
}

// Messages -------------------------------------------------------------------------------------------------

Task<> UIMessages::Tell(Message message) {
  // Works like numbered tickets: a message with turn 3 waits until _turn is 3, which keeps the
  // order of the calls.
  const int turn = _nextTurn++;
  const auto* lessons = Sorvani::Tutorial::TutorialManager::Instance();
  // Speech cut off by MakeWayForAnswer goes round again and is shown from the start. It keeps its
  // turn meanwhile, so no later message slips in.
  do {
    // CanShowAlert matters because _alerts would otherwise drop the text, and Tell would count it
    // as told.
    while (turn != _turn || IsShowing() || !_alerts->CanShowAlert() || (lessons && lessons->CurrentStep())) {
      co_await NextFrame();
    }
    _isCutOff = false;
    // A message can go out of date while it waits. Leaving by break still reaches ++_turn, without
    // which all later messages would wait forever.
    if (message.IsPast()) break;
    if (message.IsSpeech) {
      _speech->ShowAlertMessage(message.Type, message.Icon, {message.Text});
    } else {
      _alerts->ShowAlertMessage(message.Text, message.Type, message.Icon);
    }
    if (!message.Sound.empty()) PlaySFX(message.Sound);
    while (IsShowing() && !message.IsPast()) co_await NextFrame();
    if (IsShowing()) (message.IsSpeech ? _speech : _alerts)->FadeShown();
    while (IsShowing()) co_await NextFrame();
  } while (message.IsSpeech && _isCutOff);
  ++_turn;
}

bool UIMessages::IsShowing() const {
  return _alerts->IsShowing() || _speech->IsShowing();
}

bool UIMessages::IsQuiet() const {
  // Equal numbers mean that every Tell has finished. IsShowing adds alerts that were given to the
  // managers directly.
  return _turn == _nextTurn && !IsShowing();
}

void UIMessages::MakeWayForAnswer() {
  if (!_speech->IsShowing()) return;
  // Tell only sees that the bubble is gone. This flag tells it that the speech was cut short and
  // must be repeated.
  _isCutOff = true;
  _speech->EndShown();
}

const MessagePlace* UIMessages::FindPlace() {
  const UIPopup* top = UIManager::GetComingPopup();
  // A popup that begins to close no longer counts.
  const UIManager* manager = UIManager::Instance();
  if (!top && manager && manager->PopupManager()) top = manager->PopupManager()->GetTopPopup();
  // This runs every frame while a message is shown, so the popup's children are searched again
  // only when the top popup has changed.
  if (_place && top == _top) return _place;
  _top = top;
  const MessagePlace* place = top ? top->GetComponentInChildren<MessagePlace>(true) : nullptr;
  return place ? place : _belowPopups.Get();
}

void UIMessages::OnLateUpdate() {
  // Once nothing is shown, the null place makes GoTo bring back what gave way.
  GoTo(IsShowing() ? FindPlace() : nullptr);
}

void UIMessages::GoTo(const MessagePlace* place) {
  constexpr float Seconds = 0.2f;
  auto fade = [](CanvasGroup* group, float from, float to, float delay = 0) {
    if (!group) return;
    Tweens::Kill(group);
    group->SetAlpha(from);
    FadeTo(group, to, Seconds).SetDelay(delay).SetUnscaled();
  };
  if (place != _place) {
    // The first message only hides what is at its place, the end only restores it, and a move does
    // both.
    if (_place) fade(_place->GivesWay(), 0, 1);
    if (place) fade(place->GivesWay(), 1, 0);
    // A message that moves appears only once the popup has come or gone.
    if (_place && place) fade(GetComponent<CanvasGroup>(), 0, 1, Seconds);
    _place = place;
  }
  if (!place) return;
  // Done on every call, not just on a change, so that the message follows a place that moves or is
  // resized.
  GetRect()->SetSize(place->GetRect()->Size());
  _alerts->FitInto(place->GetRect()->Size().x);
  Owner()->SetPosition(place->Owner()->LocalToWorld().Apply(place->GetRect()->LocalRect().Center()));
}

}  // namespace Orvo::UI
