/*
 * Answers small questions of geometry and sizes colliders, sprites and images to fit something
 * else. The first functions only calculate from what they are given. The resizing ones read a size
 * from a renderer, the camera and screen, or a sprite, and write the result straight to the
 * object.
 */
#include "frameworks/core/Utils/QDUtils/Geometry.h"

#include "engine/app/Device.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Image.h"
#include "frameworks/core/Utils/RectTransformExtensions.h"

namespace Orvo::QDUtils {

using engine::Vector2;
using engine::Vector3;

// Counts the edges that a ray from p to the right meets: an odd number means inside. In the
// triangle (0,0), (4,0), (0,4) the point (1,1) meets just the slanted edge, at x = 3. No points
// give false.
bool PolyContainsPoint(std::span<const Vector2> polyPoints, Vector2 p) {
  bool inside = false;
  for (size_t i = 0; i < polyPoints.size(); ++i) {
    Vector2 a = polyPoints[i], b = polyPoints[i > 0 ? i - 1 : polyPoints.size() - 1];
    // A corner level with p counts as below, so two edges that meet there aren't both counted by
    // mistake. Level edges drop out, which keeps the division below from dividing by zero.
    bool crossesHeight = (a.y <= p.y) != (b.y <= p.y);
    if (crossesHeight && p.x <= a.x + (p.y - a.y) * (b.x - a.x) / (b.y - a.y)) inside = !inside;
  }
  return inside;
}

bool IsInLayerMask(int layer, uint32_t layerMask) {
  // The shift stays within 0 to 31: layer 33 tests bit 1.
  return layerMask >> (layer & 31) & 1;
}

Vector3 GetVectorFromAngle(float angle) {
  float radians = angle * engine::DegreesToRadians;
  return {std::cos(radians), std::sin(radians)};
}

Vector2 GetPivot(const engine::Sprite* sprite) {
  return sprite->Pivot;
}

void ResizeBoxCollider2dFollowSpriteRenderer(engine::BoxCollider* collider,
                                             engine::SpriteRenderer* renderer) {
  if (!collider || !renderer) return;
  engine::Rect bounds = renderer->WorldBounds();
  Vector2 offset = bounds.Center() - renderer->Owner()->Position().XY();
  collider->SetSize(bounds.Size());
  collider->SetOffset({offset.x * renderer->Owner()->LocalScale().x, offset.y});
}

void ResizeSpriteRendererToScreen(engine::SpriteRenderer* sr, const engine::Camera* theCamera,
                                  int fitToScreenWidth, int fitToScreenHeight) {
  if (!sr || !sr->GetSprite()) return;
  Vector2 screen = engine::Device::ScreenSize();
  // The orthographic size is half the view's height: 5 on a 1920 by 1080 screen gives 10 high and
  // about 17.8 wide.
  float height = 2 * theCamera->OrthographicSize();
  float width = height / screen.y * screen.x;
  Vector2 full = sr->GetSprite()->SizeInWorld();
  // A side whose number is 0 ends up at scale 1, whatever it was before.
  Vector3 scale{1, 1, 1};
  if (fitToScreenWidth != 0) scale = {width / full.x / static_cast<float>(fitToScreenWidth), scale.y, 0};
  if (fitToScreenHeight != 0) scale = {scale.x, height / full.y / static_cast<float>(fitToScreenHeight), 0};
  sr->Owner()->SetLocalScale(scale);
}

void FitImageSprite(engine::Image* img, float maxWidth, float maxHeight) {
  const engine::Sprite* sprite = img->GetSprite();
  // A sprite that just reaches a limit, or none at all, takes the other branch.
  if (sprite && sprite->Size.x < maxWidth && sprite->Size.y < maxHeight) {
    img->SetNativeSize();
  } else {
    RectTransformExtensions::SetSize(img->GetRect(), {maxWidth, maxHeight});
  }
}

}  // namespace Orvo::QDUtils
