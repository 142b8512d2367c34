#pragma once

#include <deque>
#include <string>
#include <variant>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/describe/Describe.h"
#include "engine/graphics/Sprite.h"
#include "engine/time/Task.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/core/Utils/QDUtils.h"

// Short alerts that rise over the screen and fade, and the queue of all messages that a game shows by itself.

namespace Orvo::UI {

class UIAlertEffectManager;
class UIAlertManager;
class UIPopup;

enum class AlertType { Normal, Error };

// A text or a picture in an alert.
using AlertPart = std::variant<std::string, const engine::Sprite*>;

// One alert of the UIAlertManager: texts and pictures side by side, made from one template of each.
class UIAlertItem : public engine::Component {
  COMPONENT(UIAlertItem)
public:
  engine::Ref<UIAlertManager> Manager;

  void Show(float alertTimeShow, float startPositionY, AlertType type, const std::vector<AlertPart>& data);

protected:
  void OnWake() override;

private:
  void OnShowComplete();

  engine::Ref<engine::Label> AlertMessage;
  engine::Ref<engine::Image> AlertIcon;
  engine::Ref<engine::SceneObject> Container;
  engine::Color AlertNormalColor, AlertErrorColor;

  std::vector<engine::Ref<engine::Label>> _msgPool;
  std::vector<engine::Ref<engine::Image>> _imgPool;
};

// One alert of the UIAlertEffectManager.
class UIAlertItemWithEffect : public engine::Component {
  COMPONENT(UIAlertItemWithEffect)
public:
  engine::Ref<UIAlertEffectManager> Manager;

  // Shows the last text that isn't empty.
  void ShowFadeIn(float alertTimeShow, float startPositionY, AlertType type, const engine::Sprite* customIcon,
                  const std::vector<std::string>& data);
  // Fully visible, until it fades.
  engine::Routine Display(float displayTime, float fadeOutTime);
  // Ends it where it is, back to the pool.
  void OnDoneAlert();

protected:
  void OnWake() override;

private:
  void ApplyAlertIcon(const engine::Sprite* customIcon);
  void ShowFadeOut(float alertTimeShow);
  engine::CanvasGroup* FadeCanvasGroup();
  void KillTweens();

  engine::Ref<engine::Label> AlertMessage;
  engine::Color AlertNormalColor, AlertErrorColor;
  engine::Ref<engine::Image> _iconImage;
  engine::Ref<engine::CanvasGroup> _fadeCanvasGroup;
  float MOVE_HEIGHT = 80;

  bool _hasLoggedMissingCanvasGroup = false;
};

// Alerts that are done and wait to be shown again, the longest waiting first.
template <class Item>
class AlertItemPool {
public:
  // Takes an alert that waits, or clones a new one, and activates it. None without a template.
  template <class Manager>
  Item* Get(Manager* manager, Item* alertTemplate, engine::SceneObject* container) {
    Item* item = nullptr;
    while (!item && !_items.empty()) {
      item = _items.front();
      _items.pop_front();
    }
    if (!item) item = QDUtils::InstantiateObject(alertTemplate, container);
    if (!item) return nullptr;
    item->Manager = manager;
    item->Owner()->SetActive(true);
    return item;
  }
  void Put(Item* item) {
    item->Owner()->SetActive(false);
    _items.emplace_back(item);
  }

private:
  std::deque<engine::Ref<Item>> _items;
};

// Shows alerts made of texts and pictures, a new one every half second; each rises and fades on its own.
// Counts game time.
class UIAlertManager : public engine::Component {
  COMPONENT(UIAlertManager)
public:
  void ShowAlertMessage(const std::string& message, AlertType type);
  void ShowAlertMessage(AlertType type, std::vector<AlertPart> data);

  // Called by an alert that is done.
  void EnqueueAlertItem(UIAlertItem* item);

protected:
  void OnEnable() override;

private:
  struct AlertData {
    std::vector<AlertPart> data;
    AlertType type;
  };
  engine::Routine DOShowAlert();

  engine::Ref<engine::SceneObject> alertContainer;
  engine::Ref<UIAlertItem> alertTemplate;
  float alertTimeShow = 2;

  bool _showingAlert = false;
  AlertItemPool<UIAlertItem> _alertItemPool;
  std::deque<AlertData> _pendingAlerts;
};

// Shows one alert at a time: it rises while it fades in, stays, fades out. A new one takes the place of the
// old, but within 1.5 s of the last one it is dropped. Counts game time.
class UIAlertEffectManager : public engine::Component {
  COMPONENT(UIAlertEffectManager)
public:
  void ShowAlertMessage(const std::string& message, AlertType type,
                        const engine::Sprite* customIcon = nullptr);
  // Never dropped: shown half a second after those that wait, whatever is on the screen.
  void ShowAlertMessage(AlertType type, const engine::Sprite* customIcon, std::vector<std::string> data);

  // While it is false, the first ShowAlertMessage drops its alert.
  bool CanShowAlert() const { return _canShowAlert && IsActiveAndEnabled(); }

  bool IsShowing() const { return _currentAlertShowing || !_pendingAlerts.empty(); }
  void EndShown();  // at once
  void FadeShown();
  void FitInto(float width);  // smaller, where the shown one is wider

  float DisplayTime() const { return displayTime; }
  float FadeOutTime() const { return fadeOutTime; }

  // Called by alerts: the first when one has risen, the second when it is done.
  void DisplayAlert(UIAlertItemWithEffect* alert);
  void EnqueueAlertItem(UIAlertItemWithEffect* item);

protected:
  void OnEnable() override;

private:
  struct AlertData {
    std::vector<std::string> data;
    AlertType type;
    const engine::Sprite* customIcon;
  };
  engine::Routine DOShowAlert();

  engine::Ref<engine::SceneObject> alertContainer;
  engine::Ref<UIAlertItemWithEffect> alertTemplate;
  float _appearYPos = 320;
  float fadeInTime = 2, displayTime = 3, fadeOutTime = 2;

  engine::RoutineHandle _showRoutine;
  AlertItemPool<UIAlertItemWithEffect> _alertItemPool;
  std::deque<AlertData> _pendingAlerts;
  engine::Ref<UIAlertItemWithEffect> _currentAlertShowing;  // none once it is back in the pool
  bool _canShowAlert = true;
};

// The rectangle where a screen shows messages. _givesWay, which is normally shown there, is hidden meanwhile.
class MessagePlace : public engine::Component {
  COMPONENT(MessagePlace)
public:
  engine::CanvasGroup* GivesWay() const { return _givesWay; }

private:
  engine::Ref<engine::CanvasGroup> _givesWay;
};

// Something that the game tells without being asked.
struct Message {
  std::string Text;
  const engine::Sprite* Icon = nullptr;
  AlertType Type = AlertType::Normal;
  bool IsSpeech = false;  // the game's guide says it in his bubble: a few lines, with time to read them
  std::string Sound;      // when it is shown
  engine::Callback<bool()> IsPast;  // if it returns true, the message is out of date and isn't shown
};

// Shows one message at a time, an alert or the guide's speech bubble, at the MessagePlace of the screen on
// top. If that changes, the message moves there. Below a popup it lies over the dark cover, so that it stays
// readable.
class UIMessages : public engine::Component {
  COMPONENT(UIMessages)
public:
  // Shows the message after all earlier ones, and never during a lesson. Completes when it has been shown.
  engine::Task<> Tell(Message message);
  bool IsQuiet() const;     // nothing is shown or waits
  void MakeWayForAnswer();  // hides the guide's bubble for an alert that answers a tap; it comes again

protected:
  void OnLateUpdate() override;

private:
  const MessagePlace* FindPlace();
  void GoTo(const MessagePlace* place);
  bool IsShowing() const;

  engine::Ref<UIAlertEffectManager> _alerts, _speech;
  engine::Ref<MessagePlace> _belowPopups;

  int _nextTurn = 0, _turn = 0;
  bool _isCutOff = false;
  engine::Ref<const MessagePlace> _place;  // where the message is shown; none if nothing is
  engine::Ref<const UIPopup> _top;         // the popup that _place belongs to
};

}  // namespace Orvo::UI
