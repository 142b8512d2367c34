/*
 * Shows short texts that move and fade over a point of the world. The manager takes a text from
 * its pool, tells it whom to go back to and has it placed and animated; when the animation ends,
 * or is cut off, the text hands itself to the manager's Return. A text without a manager just
 * switches itself off. Since texts are used again, showing one has to reset what the last use left
 * behind.
 */
#include "frameworks/ui/FloatingText.h"

#include "engine/base/Log.h"
#include "engine/ui/Fades.h"

namespace Orvo::UI {

using engine::Vector2;

DESCRIBE(FloatingText) {
  FIELDS(_root, _labelText, _iconImage, _moveOffset, _moveCurve, _duration, _fadeCurve, _useUnscaledTime);
}
DESCRIBE(FloatingTextManager) {
  FIELDS(_textTemplate, _container, _canvas, _worldCamera);
}

void FloatingText::OnWake() {
  if (!_root) _root = GetRect();
  _canvasGroup = Owner()->GetOrAddComponent<engine::CanvasGroup>();
  if (_iconImage) _iconImage->SetEnabled(false);
}

void FloatingText::OnDisable() {
  // Hidden with its screen it is over, or it would stand still there when the screen comes back.
  const bool isCutOff = _sequence.IsAlive() && Owner()->IsActive();
  // Comes after the test above, which asks whether the sequence is still running.
  _sequence.Kill();
  if (isCutOff) OnTweenComplete();
}

void FloatingText::SetManager(FloatingTextManager* manager) {
  _manager = manager;
}

bool FloatingText::ShowWorld(const engine::Canvas* canvas, const engine::Camera* worldCamera,
                             engine::Vector3 worldPos, const std::string& text,
                             const FloatingTextLook& look) {
  engine::RectTransform* sheet = canvas ? canvas->GetRect() : nullptr;
  if (!sheet) return false;
  Vector2 place;
  // Two cameras take part: the world's turns the point into a place on the screen, the canvas's
  // turns that into a place on the canvas. This is done once, so the text doesn't follow the point
  // if the view moves later.
  sheet->ScreenToLocal(engine::WorldToScreen(worldCamera, worldPos), canvas->WorldCamera(), place);
  return ShowUI(place, text, look);
}

bool FloatingText::ShowUI(Vector2 anchoredPos, const std::string& text, const FloatingTextLook& look) {
  if (!_root || !_labelText) {
    engine::Log::Error("[UIFloatingText] Missing references.", this);
    Owner()->SetActive(false);
    return false;
  }
  // An earlier run must end before the text is placed anew, or it would go on moving and fading
  // it.
  _sequence.Kill();
  Owner()->SetActive(true);
  // The fade of the last use ended at 0 here.
  _canvasGroup->SetAlpha(1);
  _root->SetAnchoredPosition(anchoredPos);
  _labelText->SetText(text);
  // Full alpha for the colour itself, because fading is left to the canvas group, which covers
  // text and icon together.
  _labelText->SetColor(look.TextColor.value_or(_labelText->GetColor()).WithAlpha(1));
  ApplyIcon(look);
  PlayTween(look.Duration.value_or(_duration));
  return true;
}

void FloatingText::ApplyIcon(const FloatingTextLook& look) {
  if (!_iconImage) return;
  // Without an icon the image is switched off, so the one from an earlier use doesn't show.
  _iconImage->SetEnabled(look.Icon);
  _iconImage->SetSprite(look.Icon);
  if (look.Icon) _iconImage->SetColor(look.IconColor.value_or(_iconImage->GetColor()).WithAlpha(1));
}

void FloatingText::PlayTween(float duration) {
  engine::Sequence sequence;
  // The goal is counted from where the text stands now, so the position has to be set before: from
  // (10, 20) the default offset leads to (10, 100).
  sequence.Append(AnchorMoveTo(_root, _root->AnchoredPosition() + _moveOffset, duration).SetEase(_moveCurve));
  // Joined, not appended, so it fades while it moves.
  sequence.Join(FadeTo(_canvasGroup, 0, duration).SetEase(_fadeCurve));
  sequence.SetUnscaled(_useUnscaledTime).OnComplete(this, [this] { OnTweenComplete(); });
  _sequence = sequence;
}

void FloatingText::OnTweenComplete() {
  if (_manager) {
    _manager->Return(this);
  } else {
    Owner()->SetActive(false);
  }
}

void FloatingTextManager::OnWake() {
  if (_textTemplate && _container && _canvas) {
    // Only made when nothing is missing; ShowWorld and Return take a missing pool as a sign to do
    // nothing.
    _pool = std::make_unique<QDObjectPool<FloatingText>>(_textTemplate.Get(), _container.Get());
  } else {
    engine::Log::Error("[UIFloatingTextManager] Missing references.", this);
    SetEnabled(false);
  }
}

void FloatingTextManager::ShowWorld(engine::Vector3 worldPos, std::string text, float delay,
                                    FloatingTextLook look) {
  if (_pool) ShowLater(worldPos, std::move(text), delay, look);
}

// The point, text and look are taken by value, as they have to last through the delay, when the
// caller's own may be gone.
engine::Task<> FloatingTextManager::ShowLater(engine::Vector3 worldPos, std::string text, float delay,
                                              FloatingTextLook look) {
  if (delay > 0) co_await engine::Delay(delay);
  // Taken after the delay, so that a waiting text doesn't hold a pooled object.
  FloatingText* shown = _pool->Get();
  if (!shown) co_return;
  shown->SetManager(this);
  // A text that couldn't be shown has no animation to bring it back, so it is returned here.
  if (!shown->ShowWorld(_canvas, _worldCamera, worldPos, text, look)) Return(shown);
}

void FloatingTextManager::Return(FloatingText* text) {
  if (_pool) _pool->Remove(text);
}

}  // namespace Orvo::UI
