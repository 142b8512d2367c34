#pragma once

#include <string>
#include <vector>

#include "engine/graphics/Camera.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/SpriteRenderer.h"

// Components that size and order pictures of the world.

namespace Orvo {

// Scales a sprite so that it fills the camera's view, in width, height or both.
class AutoResizeSpriteRendererToScreen : public engine::Component {
  COMPONENT(AutoResizeSpriteRendererToScreen)
public:
  // Nothing if neither the view's size nor the sprite has changed since the last time.
  void Fit();
  // In place of fitting in every frame: StartRoutine(resizer->AutoFit()).
  engine::Routine AutoFit();

protected:
  void OnUpdate() override;

private:
  engine::Ref<engine::Camera> _cam;
  engine::Ref<engine::SpriteRenderer> _sprRenderer;
  bool _fitWidth = false;
  bool _fitHeight = true;
  float _loopTime = 0.1f;  // seconds, for AutoFit
  bool _followCamera = false;
  bool _autoFit = true;

  float _lastOrthographicSize = 0;
  const engine::Sprite* _lastSprite = nullptr;
};

// Gives several renderers one layer and orders that follow each other.
class GroupRendererSortingByZ : public engine::Component {
  COMPONENT(GroupRendererSortingByZ)
public:
  // After setting it reads as the first number behind the last renderer's.
  int SortingOrder() const { return _sortingOrder; }
  void SetSortingOrder(int value);
  const std::string& SortingLayerName() const { return _sortingLayerName; }
  void SetSortingLayerName(const std::string& value);

private:
  std::vector<engine::Ref<engine::Renderer>> _lstRenderers;
  std::string _sortingLayerName = "Default";
  int _sortingOrder = 0;
};

}  // namespace Orvo
