#include "hexgame/Board/HexTileObject.h"

#include <algorithm>

#include "hexgame/Board/HexGridBehaviour.h"

namespace Tarnholm {

using engine::Color;
using engine::Sprite;

DESCRIBE(HexTileObject) {
  FIELDS(_renderer);
}

void HexTileObject::Setup(HexGridBehaviour* gridBehaviour, const HexTile& tile, const Sprite* sprite,
                          engine::Vector3 position, engine::Vector3 scale, int sortingOrder) {
  if (_gridBehaviour) {  // shown before
    StopFadePulse();
    _pulseTween.Kill();
    ResetTint();
  }
  _gridBehaviour = gridBehaviour;
  _coord = tile.Coord;
  _area = tile.Area;
  if (!_renderer) _renderer = Owner()->GetOrAddComponent<engine::SpriteRenderer>();
  _renderer->SetSprite(sprite);
  _renderer->SetSortingOrder(sortingOrder);
  _baseSortingOrder = sortingOrder;
  _sortingOverrideActive = _spriteOverrideActive = false;
  _baseColor = _renderer->GetColor();
  _baseSprite = sprite;
  _ground = nullptr;
  _baseScale = scale;
  Owner()->SetPosition(position);
  Owner()->SetLocalScale(scale);
}

void HexTileObject::UpdateArea(HexArea area, const Sprite* sprite) {
  _area = area;
  if (!_renderer) return;
  _renderer->SetSprite(sprite);
  _baseSprite = sprite;
  _ground = nullptr;
  _spriteOverrideActive = false;
}

void HexTileObject::SetSpriteOverride(const Sprite* sprite) {
  if (!_renderer || !sprite) return;
  _renderer->SetSprite(sprite);
  _spriteOverrideActive = true;
}

void HexTileObject::ResetSprite() {
  if (_renderer) _renderer->SetSprite(_ground ? _ground : _baseSprite);
  _spriteOverrideActive = false;
}

void HexTileObject::SetGround(const Sprite* sprite) {
  _ground = sprite;
  if (!_spriteOverrideActive) ResetSprite();
}

void HexTileObject::SetSortingOrderOverride(int order) {
  if (!_renderer) return;
  _renderer->SetSortingOrder(order);
  _sortingOverrideActive = true;
}

void HexTileObject::ResetSortingOrder() {
  if (_renderer && _sortingOverrideActive) _renderer->SetSortingOrder(_baseSortingOrder);
  _sortingOverrideActive = false;
}

void HexTileObject::SetTint(Color color) {
  if (_renderer) _renderer->SetColor(color);
}
void HexTileObject::SetTintAlpha(float alpha) {
  SetTint(_baseColor.WithAlpha(engine::Clamp01(alpha)));
}
void HexTileObject::ResetTint() {
  SetTint(_baseColor);
}

void HexTileObject::StartFadePulse(float targetAlpha, float duration) {
  if (!_renderer) return;
  _fadeTween.Kill();
  ResetTint();
  _fadeTween = engine::TweenTo(
                   this, [this] { return _renderer->GetColor().a; },
                   [this](float alpha) { _renderer->SetAlpha(alpha); }, engine::Clamp01(targetAlpha),
                   std::max(duration, 0.01f))
                   .SetTarget(_renderer)
                   .SetEase(engine::Ease::InOutSine)
                   .SetLoops(-1, engine::LoopType::Yoyo);
}

void HexTileObject::StopFadePulse() {
  _fadeTween.Kill();
}

void HexTileObject::PlayPulse(float scaleMultiplier, float duration) {
  if (scaleMultiplier <= 0 || duration <= 0) return;
  _pulseTween.Kill();
  Owner()->SetLocalScale(_baseScale);
  _pulseTween = ScaleTo(Owner(), _baseScale * scaleMultiplier, duration)
                    .SetEase(engine::Ease::OutQuad)
                    .SetLoops(2, engine::LoopType::Yoyo)
                    .OnComplete(this, [this] { Owner()->SetLocalScale(_baseScale); });
}

}  // namespace Tarnholm
