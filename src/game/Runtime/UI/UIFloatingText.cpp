#include "game/Runtime/UI/UIFloatingText.h"

#include "engine/base/Log.h"
#include "game/Runtime/UI/UIFloatingTextManager.h"

namespace Quillora {

using engine::Vector2;

DESCRIBE(UIFloatingText) {
  FIELDS(_root, _labelText, _iconImage, _moveOffset, _moveCurve, _duration, _fadeCurve, _useUnscaledTime);
}

void UIFloatingText::OnWake() {
  if (_iconImage) _iconImage->SetEnabled(false);
}

bool UIFloatingText::ShowWorld(const engine::Canvas* canvas, const engine::Camera* worldCamera,
                               engine::Vector3 worldPos, const std::string& text,
                               const FloatingTextLook& look) {
  engine::RectTransform* sheet = canvas ? canvas->GetRect() : nullptr;
  if (!sheet) return false;
  Vector2 place;
  sheet->ScreenToLocal(engine::WorldToScreen(worldCamera, worldPos), canvas->WorldCamera(), place);
  return ShowUI(place, text, look);
}

bool UIFloatingText::ShowUI(Vector2 anchoredPos, const std::string& text, const FloatingTextLook& look) {
  if (!_root || !_labelText) {
    engine::Log::Error("[UIFloatingText] Missing references.", this);
    Owner()->SetActive(false);
    return false;
  }
  _sequence.Kill();
  Owner()->SetActive(true);
  _root->SetAnchoredPosition(anchoredPos);
  _labelText->SetText(text);
  if (look.TextColor) _labelText->SetColor(*look.TextColor);
  ApplyIcon(look);
  SetAlpha(1);
  PlayTween(look.Duration.value_or(_duration));
  return true;
}

void UIFloatingText::ApplyIcon(const FloatingTextLook& look) {
  if (!_iconImage) return;
  _iconImage->SetEnabled(look.Icon);
  _iconImage->SetSprite(look.Icon);
  if (look.Icon && look.IconColor) _iconImage->SetColor(*look.IconColor);
}

void UIFloatingText::PlayTween(float duration) {
  engine::Sequence sequence;
  sequence.Append(AnchorMoveTo(_root, _root->AnchoredPosition() + _moveOffset, duration).SetEase(_moveCurve));
  sequence.Join(engine::TweenTo(
                    this, [this] { return _alpha; }, [this](float alpha) { SetAlpha(alpha); }, 0, duration)
                    .SetEase(_fadeCurve));
  sequence.SetUnscaled(_useUnscaledTime).OnComplete(this, [this] { OnTweenComplete(); });
  _sequence = sequence;
}

void UIFloatingText::SetAlpha(float alpha) {
  _alpha = engine::Clamp01(alpha);
  _labelText->SetAlpha(_alpha);
  if (_iconImage && _iconImage->IsEnabled()) _iconImage->SetAlpha(_alpha);
}

void UIFloatingText::OnTweenComplete() {
  if (_manager) {
    _manager->Return(this);
  } else {
    Owner()->SetActive(false);
  }
}

}  // namespace Quillora
