/*
 * Collects free helpers for colours, geometry, fitting pictures and walking the scene tree,
 * followed by components that act on their own. The helpers keep no state between calls. The
 * components do: AutoDeleteObject runs a timer from each enabling, the resizer remembers what it
 * last fitted, and the sorting group remembers its layer and next order. Colour parsing goes
 * through HexToInt, whose exceptions HexToColor turns into a log entry and white.
 */
#include "frameworks/core/offered/SceneUtils.h"

#include <fmt/format.h>

#include <charconv>
#include <stdexcept>
#include <string>

#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/base/Math.h"
#include "engine/physics/Physics.h"
#include "engine/time/Time.h"
#include "engine/time/Wait.h"
#include "engine/ui/Image.h"
#include "frameworks/core/Utils/RectTransformExtensions.h"

namespace Orvo::QDUtils {

using engine::Vector2;
using engine::Vector3;

namespace {

engine::Task<> WaitATenth() {
  co_await engine::Delay(0.1f);
}

}  // namespace

int HexToInt(std::string_view hex) {
  // Seven characters are taken as a sign and six digits, without a look at the first one:
  // "#FF8000" is read as FF8000 and gives 16744448.
  if (hex.size() == 7) hex.remove_prefix(1);
  uint32_t value = 0;
  auto [end, error] = std::from_chars(hex.data(), hex.data() + hex.size(), value, 16);
  // from_chars stops at the first character that is no digit and calls that success, so the end
  // must be checked too: "12G4" would otherwise pass as 12 hexadecimal. Empty input and numbers
  // beyond 32 bits come back as errors.
  if (error != std::errc() || end != hex.data() + hex.size()) {
    throw std::invalid_argument("no hexadecimal number");
  }
  return static_cast<int>(value);
}

engine::Color HexToColor(std::string_view hex, uint8_t alpha) {
  std::string_view digits = hex.size() == 7 ? hex.substr(1) : hex;
  try {
    if (digits.size() < 6) throw std::invalid_argument("too short for a colour");
    // Only the first six digits count; the alpha comes from the parameter, not from the text.
    // "#FF8000" with alpha 255 becomes FF8000FF.
    auto rgb = static_cast<uint32_t>(HexToInt(digits.substr(0, 6)));
    return engine::Color::FromHex(rgb << 8 | alpha);
  } catch (const std::invalid_argument& error) {
    engine::Log::Error(error.what());
    engine::Log::Error(hex);
    return engine::Color::White;
  }
}

engine::Color IntToColor(int colorValue) {
  // Padding to six digits keeps leading zeros, which HexToColor needs: 255 becomes "#0000FF".
  std::string hex = fmt::format("#{:06X}", static_cast<uint32_t>(colorValue));
  engine::Log::Error(hex);
  return HexToColor(hex);
}

void Assert(bool expression, std::string_view msgLabel, const engine::Component* c) {
  engine::Log::Info(fmt::format("<b><color=#0080ff>[{3}]</color></b> <i><color=#ffff00>{0}</color></i>: "
                                "<b><color={1}>{2}</color></b>",
                                msgLabel, expression ? "#00ff00" : "#ff5655", expression ? "OK" : "FAILED",
                                c ? c->GetType().ShortName() : "ASSERT"),
                    c);
}

bool IsLowPerformanceDevice() {
  return engine::Device::MemoryMegabytes() < 1500;
}
int GetBuildNumber() {
  return engine::Device::VersionCode();
}

// Counts the edges that a ray from p towards larger x crosses; an odd number means inside. In the
// square from (0,0) to (4,4), the point (1,2) has only the edge at x = 4 on its right, so the flag
// flips once. No points give false.
bool PolyContainsPoint(std::span<const Vector2> polyPoints, Vector2 p) {
  bool inside = false;
  for (size_t i = 0; i < polyPoints.size(); ++i) {
    Vector2 a = polyPoints[i], b = polyPoints[i > 0 ? i - 1 : polyPoints.size() - 1];
    // One end counts as below when level with p and the other must be above, so a corner shared by
    // two edges isn't counted twice. Horizontal edges never pass, which keeps the division in the
    // next line from being by zero.
    bool crossesHeight = (a.y <= p.y) != (b.y <= p.y);
    if (crossesHeight && p.x <= a.x + (p.y - a.y) * (b.x - a.x) / (b.y - a.y)) inside = !inside;
  }
  return inside;
}

bool IsInLayerMask(int layer, uint32_t layerMask) {
  // Shifting a 32-bit number by 32 or more is undefined, so the layer is wrapped to 0..31; 33
  // tests the same bit as 1.
  return layerMask >> (layer & 31) & 1;
}

// 0 degrees points along x, 90 along y.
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
  float height = 2 * theCamera->OrthographicSize();
  float width = height / screen.y * screen.x;
  Vector2 full = sr->GetSprite()->SizeInWorld();
  // Starts from 1 and not from the current scale, so a side given 0 ends at scale 1. With a view
  // 10 high, a sprite 4 high and fitToScreenHeight 2, the height's scale is 10 / 4 / 2 = 1.25.
  Vector3 scale{1, 1, 1};
  if (fitToScreenWidth != 0) scale = {width / full.x / static_cast<float>(fitToScreenWidth), scale.y, 0};
  if (fitToScreenHeight != 0) scale = {scale.x, height / full.y / static_cast<float>(fitToScreenHeight), 0};
  sr->Owner()->SetLocalScale(scale);
}

void FitImageSprite(engine::Image* img, float maxWidth, float maxHeight) {
  const engine::Sprite* sprite = img->GetSprite();
  // Both sides must be strictly smaller. A sprite that equals one limit, or no sprite at all, gets
  // the limits as its size.
  if (sprite && sprite->Size.x < maxWidth && sprite->Size.y < maxHeight) {
    img->SetNativeSize();
  } else {
    RectTransformExtensions::SetSize(img->GetRect(), {maxWidth, maxHeight});
  }
}

SceneObject* AddChild(SceneObject* parent, std::string name) {
  return SceneObject::Create(std::move(name), parent);
}

void DestroyAllChild(SceneObject* parent) {
  // Walks a copy, because detaching a child changes the parent's own list. Detaching comes first
  // since Destroy takes effect later, and until then the child would still be found here.
  for (SceneObject* child : std::vector(parent->Children())) {
    child->SetParent(nullptr);
    engine::Destroy(child);
  }
}

void SetActiveAllChild(SceneObject* parent, bool active) {
  // The copy keeps the loop valid if switching a child on or off changes the list.
  for (SceneObject* child : std::vector(parent->Children())) child->SetActive(active);
}

SceneObject* FindChildWithName(std::string_view name, const SceneObject* parent) {
  // All direct children are compared before any deeper object. After that the subtrees are
  // searched one after the other, so a match deep below the first child wins over a shallower one
  // below the second.
  for (SceneObject* child : parent->Children()) {
    if (child->Name() == name) return child;
  }
  for (const SceneObject* child : parent->Children()) {
    if (SceneObject* found = FindChildWithName(name, child)) return found;
  }
  return nullptr;
}

std::string GetFullPath(const SceneObject* object) {
  return object ? "/" + object->Path() : "";
}

void SetLayerRecursively(SceneObject* object, int layerNumber) {
  if (object) object->SetLayer(layerNumber, true);
}

void SetSpriteLayerRecursively(SceneObject* object, int layerNumber) {
  if (!object) return;
  for (engine::Renderer* renderer : object->GetComponentsInChildren<engine::Renderer>(true)) {
    renderer->Owner()->SetLayer(layerNumber);
  }
}

engine::Task<> WhenAllEx(std::vector<engine::Task<>> tasks,
                         engine::Callback<void(const std::vector<engine::Task<>>&)> reportProgressAction) {
  engine::Task<> all = engine::WhenAll(tasks);
  while (true) {
    // Wakes when everything is done or a tenth of a second has passed, whichever is first. Tasks
    // that finish within the first tenth are never reported, and there is no last report at the
    // end, so a progress bar must be completed by the caller.
    co_await engine::WhenAny({all, WaitATenth()});
    if (all.IsDone()) break;
    reportProgressAction(tasks);
  }
  // Already done at this point; awaiting it hands an error from the tasks on to the caller.
  co_await all;
}

}  // namespace Orvo::QDUtils

namespace Orvo {

DESCRIBE(AutoDeleteObject) {
  FIELDS(_timeLife);
}
DESCRIBE(AutoResizeSpriteRendererToScreen) {
  FIELDS(_cam, _sprRenderer, _fitWidth, _fitHeight, _loopTime, _followCamera, _autoFit);
}
DESCRIBE(GroupRendererSortingByZ) {
  FIELDS(_lstRenderers, _sortingLayerName, _sortingOrder);
}

void AutoDeleteObject::OnEnable() {
  // Disabling it forgets the call.
  if (_timeLife > 0) CallLater(_timeLife, [this] { Delete(); });
}

// The timer and ForceDelete both end here, so an override changes both ways of removal.
void AutoDeleteObject::Delete() {
  if (ObjectPool) {
    ObjectPool->Remove(this);
  } else {
    engine::Destroy(Owner());
  }
}

void AutoDeleteObject::ForceDelete() {
  // Forgotten first, so that the timer can't call Delete a second time.
  ForgetLaterCalls();
  Delete();
}

void AutoResizeSpriteRendererToScreen::OnUpdate() {
  if (_autoFit) Fit();
}

engine::Routine AutoResizeSpriteRendererToScreen::AutoFit() {
  while (true) {
    co_await engine::Seconds(_loopTime);
    Fit();
  }
}

void AutoResizeSpriteRendererToScreen::Fit() {
  if (!_cam || !_sprRenderer) return;
  engine::SceneObject* picture = _sprRenderer->Owner();
  if (_followCamera) picture->SetPosition(_cam->Owner()->Position());

  const engine::Sprite* sprite = _sprRenderer->GetSprite();
  float size = _cam->OrthographicSize();
  // The first fit with a sprite always goes on, because _lastSprite starts as null. The old
  // pointer is only compared, never followed, so it doesn't matter whether that sprite still
  // exists.
  if (!sprite || (QDUtils::IsEqualFloat(size, _lastOrthographicSize) && sprite == _lastSprite)) return;
  _lastOrthographicSize = size;
  _lastSprite = sprite;

  engine::Vector2 screen = engine::Device::ScreenSize();
  // The orthographic size is half the view's height: 5 on a 1920x1080 screen gives a view 10 high
  // and about 17.8 wide.
  engine::Vector2 view{2 * size / screen.y * screen.x, 2 * size};
  engine::Vector2 full = sprite->SizeInWorld();
  engine::Vector3 scale = picture->LocalScale();
  // Each side is scaled by itself, so fitting only one leaves the other's factor as it was and may
  // change the proportions. The result replaces the old factor: a sprite 4 high in a view 10 high
  // gets 2.5, whatever it had.
  if (_fitWidth) scale = {view.x / full.x, scale.y, 0};
  if (_fitHeight) scale = {scale.x, view.y / full.y, 0};
  picture->SetLocalScale(scale);
}

void GroupRendererSortingByZ::SetSortingOrder(int value) {
  _sortingOrder = value;
  for (engine::Renderer* renderer : _lstRenderers) {
    if (renderer) renderer->SetSortingOrder(_sortingOrder);
    // Counts empty slots too, so a missing renderer leaves a gap and the others keep their
    // numbers.
    ++_sortingOrder;
  }
}

// Reaches only the renderers in the list at the time of the call; empty slots are skipped.
void GroupRendererSortingByZ::SetSortingLayerName(const std::string& value) {
  _sortingLayerName = value;
  for (engine::Renderer* renderer : _lstRenderers) {
    if (renderer) renderer->SetSortingLayer(value);
  }
}

}  // namespace Orvo
