/*
 * Scales a picture to the board's outer bounds plus padding, and centres it there if wanted. It
 * does so when enabled, if set to, and again after each rebuild of the grid it listens to. The
 * scale is worked out from the sprite's own size and not from the present scale, so repeated calls
 * don't add up.
 */
#include "hexgame/Board/HexGridBackgroundScaler.h"

#include <algorithm>

#include "engine/graphics/SpriteRenderer.h"
#include "hexgame/Board/HexGridBehaviour.h"

namespace Tarnholm {

using engine::Vector2;

DESCRIBE(HexGridBackgroundScaler) {
  FIELDS(_gridBehaviour, _background, _padding, _keepAspect, _fitWidth, _fitHeight, _centerToGrid,
         _autoScaleOnEnable, _centerOffset);
}

void HexGridBackgroundScaler::OnWake() {
  if (!_background) _background = GetComponent<engine::SpriteRenderer>();
}

// Its shape never changes without this, and areas don't matter here.
void HexGridBackgroundScaler::OnEnable() {
  if (!_gridBehaviour) _gridBehaviour = GetComponentInParent<HexGridBehaviour>();
  if (_gridBehaviour) _gridBehaviour->OnGridRebuilt.Add(this, &HexGridBackgroundScaler::ScaleToGrid);
  if (_autoScaleOnEnable) ScaleToGrid();
}

void HexGridBackgroundScaler::OnDisable() {
  if (_gridBehaviour) _gridBehaviour->OnGridRebuilt.Remove(this, &HexGridBackgroundScaler::ScaleToGrid);
}

void HexGridBackgroundScaler::ScaleToGrid() {
  std::optional<engine::Rect> board = _gridBehaviour ? _gridBehaviour->Bounds() : std::nullopt;
  const engine::Sprite* sprite = _background ? _background->GetSprite() : nullptr;
  // Without a board or a picture, the object stays as it is until the next rebuild.
  if (!board || !sprite) return;
  Vector2 target = board->Size() + _padding * 2, size = sprite->SizeInWorld();
  if (size.x <= 0 || size.y <= 0) return;
  engine::SceneObject* object = _background->Owner();
  // Depth is kept here and in the position, so the picture stays at its distance behind or before
  // other things.
  object->SetLocalScale({FindScale({target.x / size.x, target.y / size.y}), object->LocalScale().z});
  if (_centerToGrid) object->SetPosition({board->Center() + _centerOffset, object->Position().z});
}

Vector2 HexGridBackgroundScaler::FindScale(Vector2 ratio) const {
  if (!_keepAspect) {
    engine::Vector3 scale = _background->Owner()->LocalScale();
    return {_fitWidth ? ratio.x : scale.x, _fitHeight ? ratio.y : scale.y};
  }
  // The larger ratio covers both sides: a picture of 10 by 10 on a board of 20 by 30 is scaled by
  // 3 and sticks out by 5 on the left and right. The smaller one would leave gaps above and below.
  float both = _fitWidth && _fitHeight ? std::max(ratio.x, ratio.y)
               : _fitWidth             ? ratio.x
               : _fitHeight            ? ratio.y
                                       : 1;
  return {both, both};
}

}  // namespace Tarnholm
