/*
 * Builds an alert from a list of texts and pictures, lets it rise and fade, and hands it back to
 * its manager. Show fills labels and images from two pools that grow as needed and are kept for
 * the item's next use. The move drives the end: its completion returns the item, while the fades
 * only change how it looks.
 */
#include "frameworks/ui/UIAlert/UIAlertItem.h"

#include "engine/base/Log.h"
#include "engine/tween/Ease.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Fades.h"
#include "frameworks/core/Utils/QDUtils/Objects.h"
#include "frameworks/ui/UIAlert/UIAlertManager.h"

namespace Orvo::UI {

using namespace engine;

namespace {

constexpr float MOVE_HEIGHT = 50;
constexpr float FadeSeconds = 1;

// The element of this number, made if there is none yet.
template <class T>
T* ElementAt(std::vector<Ref<T>>& pool, size_t index, T* original, SceneObject* container) {
  // Adds at most one element, which is enough because callers count the index up from 0.
  if (index == pool.size()) pool.emplace_back(QDUtils::InstantiateObject(original, container));
  if (T* element = pool[index]) element->Owner()->SetActive(true);
  return pool[index];
}

template <class T>
void HideFrom(std::vector<Ref<T>>& pool, size_t first) {
  for (size_t i = first; i < pool.size(); ++i) pool[i]->Owner()->SetActive(false);
}

void FadeAway(Graphic* element, float alertTimeShow) {
  // A fade left from the item's last use would work against the new one.
  Tweens::Kill(element);
  element->SetAlpha(1);
  // Timed to end with the rise: for 3 s in all, it waits 2 s and fades for 1 s.
  FadeTo(element, 0, FadeSeconds).SetDelay(alertTimeShow - FadeSeconds).SetEase(Ease::OutExpo);
}

}  // namespace

DESCRIBE(UIAlertItem) {
  FIELDS(Manager, AlertMessage, AlertIcon, Container, AlertNormalColor, AlertErrorColor);
}

void UIAlertItem::OnWake() {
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
      Label* label = ElementAt(_msgPool, texts++, AlertMessage.Get(), Container);
      label->SetText(*text);
      label->SetColor(type == AlertType::Normal ? AlertNormalColor : AlertErrorColor);
      element = label;
    } else if (picture && *picture) {
      Image* image = ElementAt(_imgPool, pictures++, AlertIcon.Get(), Container);
      image->SetSprite(*picture);
      element = image;
    } else {
      // An empty text or a null picture is left out, and the other parts are still shown.
      Log::Error("[Show Alert] Wrong data", this);
      continue;
    }
    FadeAway(element, alertTimeShow);
    // Restores the order of the data, which the separate pools don't keep.
    element->Owner()->SetSiblingIndex(static_cast<int>(i));
  }
  // Switches off what a longer alert used before.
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

}  // namespace Orvo::UI
