#include "engine/ui/Slider.h"

#include <algorithm>

#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"

namespace engine {

DESCRIBE(Slider) {
  BASE(Selectable);
  FIELDS(_fillRect, _handleRect, _min, _max, _value, _wholeNumbers);
}

void Slider::OnEnable() {
  Selectable::OnEnable();
  SetValue(_value, false);
  ShowValue();
}

void Slider::SetValue(float value, bool notify) {
  if (_wholeNumbers) value = static_cast<float>(RoundEven(value));
  value = std::max(_min, std::min(value, _max));
  if (_value == value) return;
  _value = value;
  ShowValue();
  if (notify) OnChanged(value);
}

void Slider::SetLimits(float min, float max, bool wholeNumbers) {
  if (_min == min && _max == max && _wholeNumbers == wholeNumbers) return;
  _min = min;
  _max = max;
  _wholeNumbers = wholeNumbers;
  SetValue(_value);
  ShowValue();
}

float Slider::Part() const {
  return _max > _min ? Clamp01((_value - _min) / (_max - _min)) : 0;
}

namespace {
// The part of the way that a fill needs to show both its round ends. A thinner one would stick out of the
// bar.
float PartOfBothEnds(const RectTransform* fill, const Image* image) {
  const Sprite* sprite = image && image->GetImageType() == ImageType::Sliced ? image->GetSprite() : nullptr;
  const SceneObject* way = fill->Owner()->Parent();
  float length = way && way->GetRect() ? way->GetRect()->Size().x : 0;
  if (!sprite || sprite->Size.y <= 0 || length <= 0) return 0;
  return Clamp01((sprite->Left + sprite->Right) * fill->Size().y / sprite->Size.y / length);
}
}  // namespace

void Slider::ShowValue() {
  float part = Part();
  if (_fillRect) {
    auto* image = dynamic_cast<Image*>(_fillRect->Companions().Graphic);
    if (image && image->GetImageType() == ImageType::Filled) {
      image->SetFillAmount(part);
    } else {
      float end = part > 0 ? std::max(part, PartOfBothEnds(_fillRect, image)) : 0;
      _fillRect->SetAnchors({0, _fillRect->AnchorMin().y}, {end, _fillRect->AnchorMax().y});
    }
  }
  if (_handleRect) {
    _handleRect->SetAnchors({part, _handleRect->AnchorMin().y}, {part, _handleRect->AnchorMax().y});
  }
}

void Slider::Follow(const PointerEvent& event) {
  if (!IsInteractable()) return;
  const SceneObject* guide = _handleRect ? _handleRect->Owner() : _fillRect ? _fillRect->Owner() : nullptr;
  const RectTransform* way = guide && guide->Parent() ? guide->Parent()->GetRect() : nullptr;
  if (!way) way = GetRect();
  // Events that code makes may lack the camera, so it is the canvas' own.
  const Canvas* canvas = Canvas::Of(Owner());
  Vector2 local;
  if (!canvas || !way->ScreenToLocal(event.Position, canvas->WorldCamera(), local)) return;
  Rect rect = way->LocalRect();
  if (rect.width > 0) SetValue(Lerp(_min, _max, Clamp01((local.x - rect.x) / rect.width)));
}

}  // namespace engine
