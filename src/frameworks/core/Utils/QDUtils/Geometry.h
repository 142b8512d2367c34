#pragma once

#include <cmath>
#include <span>

#include "engine/base/Math.h"

namespace engine {
class BoxCollider;
class Camera;
class Image;
class SpriteRenderer;
struct Sprite;
}  // namespace engine

namespace Orvo::QDUtils {

inline bool IsEqualFloat(float a, float b, float diff = 0.01f) {
  return std::abs(a - b) < diff;
}
bool PolyContainsPoint(std::span<const engine::Vector2> polyPoints, engine::Vector2 p);
bool IsInLayerMask(int layer, uint32_t layerMask);
engine::Vector3 GetVectorFromAngle(float angle);  // degrees
engine::Vector2 GetPivot(const engine::Sprite* sprite);

// Pictures that fit something else.
void ResizeBoxCollider2dFollowSpriteRenderer(engine::BoxCollider* collider, engine::SpriteRenderer* renderer);
// The numbers say by which part of the view: 1 all of it, 2 half of it, 0 leaves that side alone.
void ResizeSpriteRendererToScreen(engine::SpriteRenderer* sr, const engine::Camera* theCamera,
                                  int fitToScreenWidth, int fitToScreenHeight);
// The picture's own size if that is smaller than both limits, else exactly the limits.
void FitImageSprite(engine::Image* img, float maxWidth, float maxHeight);

}  // namespace Orvo::QDUtils
