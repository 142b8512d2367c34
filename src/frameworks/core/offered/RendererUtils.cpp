/*
 * Fits a sprite to the view of an orthographic camera and numbers a group of renderers in
 * sequence. Fit is driven by OnUpdate or by the AutoFit routine, and it remembers the last view
 * size and sprite so that unchanged frames cost little.
 */
#include "frameworks/core/offered/RendererUtils.h"

#include "engine/app/Device.h"
#include "frameworks/core/offered/SceneUtils.h"

namespace Orvo {

DESCRIBE(AutoResizeSpriteRendererToScreen) {
  FIELDS(_cam, _sprRenderer, _fitWidth, _fitHeight, _loopTime, _followCamera, _autoFit);
}
DESCRIBE(GroupRendererSortingByZ) {
  FIELDS(_lstRenderers, _sortingLayerName, _sortingOrder);
}

void AutoResizeSpriteRendererToScreen::OnUpdate() {
  if (_autoFit) Fit();
}

engine::Routine AutoResizeSpriteRendererToScreen::AutoFit() {
  // Has no end of its own and doesn't look at _autoFit; clear that flag to stop the fitting in
  // every frame.
  while (true) {
    co_await engine::Seconds(_loopTime);
    Fit();
  }
}

void AutoResizeSpriteRendererToScreen::Fit() {
  if (!_cam || !_sprRenderer) return;
  engine::SceneObject* picture = _sprRenderer->Owner();
  // Done before the early return below, so the picture follows the camera even when its scale
  // needs no change.
  if (_followCamera) picture->SetPosition(_cam->Owner()->Position());

  const engine::Sprite* sprite = _sprRenderer->GetSprite();
  float size = _cam->OrthographicSize();
  if (!sprite || (QDUtils::IsEqualFloat(size, _lastOrthographicSize) && sprite == _lastSprite)) return;
  _lastOrthographicSize = size;
  _lastSprite = sprite;

  engine::Vector2 screen = engine::Device::ScreenSize();
  engine::Vector2 view{2 * size / screen.y * screen.x, 2 * size};
  engine::Vector2 full = sprite->SizeInWorld();
  engine::Vector3 scale = picture->LocalScale();
  if (_fitWidth) scale = {view.x / full.x, scale.y, 0};
  if (_fitHeight) scale = {scale.x, view.y / full.y, 0};
  picture->SetLocalScale(scale);
}

void GroupRendererSortingByZ::SetSortingOrder(int value) {
  _sortingOrder = value;
  for (engine::Renderer* renderer : _lstRenderers) {
    if (renderer) renderer->SetSortingOrder(_sortingOrder);
    // Starting at 5, three renderers get 5, 6 and 7, and the field ends at 8.
    ++_sortingOrder;
  }
}

void GroupRendererSortingByZ::SetSortingLayerName(const std::string& value) {
  _sortingLayerName = value;
  for (engine::Renderer* renderer : _lstRenderers) {
    if (renderer) renderer->SetSortingLayer(value);
  }
}

}  // namespace Orvo
