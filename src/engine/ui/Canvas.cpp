/*
 * Fits canvases to the screen or a camera, shows them as layers and finds the graphics under a
 * point. Enabled canvases stand in one shared list. When the hierarchy version has changed, Update
 * gives each root canvas in it an element list and takes it from the nested ones. Drawing and
 * searching work on that element list, so DrawLayer needs a canvas that is shown as a root.
 * CanvasGroup answers whether an object may be used, and SafeArea sets its rectangle's anchors to
 * the usable part of the screen.
 */
#include "engine/ui/Canvas.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "engine/app/Device.h"
#include "engine/graphics/Camera.h"
#include "engine/inner/ElementList.h"

namespace engine {

DESCRIBE(Canvas) {
  FIELDS(_mode, _worldCamera, _referenceResolution, _matchWidthOrHeight, _drawn, _takesPointer,
         _sortingOrder);
}
DESCRIBE(CanvasGroup) {
  FIELDS(_alpha, _interactable, _blocksRaycasts, _ignoreParentGroups);
}
DESCRIBE(SafeArea) {}

namespace {

struct CanvasState {
  std::vector<Canvas*> canvases;  // enabled ones
  uint32_t hierarchyVersion = 0;
  uint32_t shown = 0;
};
CanvasState& TheCanvas() {
  // Never deleted, so it can still be used while other static objects are destroyed at exit.
  static CanvasState& state = *new CanvasState;
  return state;
}

}  // namespace

// Defined here, where ElementList is a complete type, as destroying `_elements` requires.
Canvas::Canvas() = default;
Canvas::~Canvas() = default;

// Settings -------------------------------------------------------------------------------------------------

void Canvas::SetWorldCamera(Camera* camera) {
  if (_worldCamera.Get() == camera) return;
  _worldCamera = camera;
  if (GetRect()) GetRect()->Refresh();
}

void Canvas::SetReferenceResolution(Vector2 size) {
  // ScaleFactor divides by both sides, so neither may be 0.
  size = {std::max(size.x, 1.0f), std::max(size.y, 1.0f)};
  if (_referenceResolution == size) return;
  _referenceResolution = size;
  if (GetRect()) GetRect()->Refresh();
}

void Canvas::SetMatchWidthOrHeight(float match) {
  if (_matchWidthOrHeight == match) return;
  _matchWidthOrHeight = match;
  if (GetRect()) GetRect()->Refresh();
}

// Place ----------------------------------------------------------------------------------------------------

Canvas* Canvas::Of(const SceneObject* object) {
  for (; object; object = object->Parent()) {
    if (object->GetRect() && object->GetRect()->Companions().Canvas)
      return object->GetRect()->Companions().Canvas;
  }
  return nullptr;
}

const Canvas* Canvas::Root() const {
  // Climbs to the top and keeps the last canvas found. A disabled one counts too, because the link
  // is set in OnWake and cleared in OnDestroy, not by enabling.
  const Canvas* root = this;
  for (const SceneObject* above = Owner()->Parent(); above; above = above->Parent()) {
    const RectTransform* rect = above->GetRect();
    if (rect && rect->Companions().Canvas) root = rect->Companions().Canvas;
  }
  return root;
}

Canvas* Canvas::Root() {
  // Without as_const this would pick the non-const overload and call itself for ever.
  return const_cast<Canvas*>(std::as_const(*this).Root());
}

bool Canvas::IsRoot() const {
  return Root() == this;
}

Camera* Canvas::WorldCamera() const {
  const Canvas* root = Root();
  if (root->_mode == CanvasMode::Overlay) return nullptr;
  Camera* camera = root->_worldCamera;
  // In Camera mode a missing camera gives null, and the canvas is then laid out on the whole
  // screen like an overlay. World mode falls back to the main camera.
  return camera || root->_mode == CanvasMode::Camera ? camera : Camera::Main();
}

Rect Canvas::PixelRect() const {
  if (const Camera* camera = WorldCamera()) return camera->PixelRect();
  Vector2 screen = Device::ScreenSize();
  return {0, 0, screen.x, screen.y};
}

float Canvas::ScaleFactor() const {
  const Canvas* root = Root();
  Rect pixels = PixelRect();
  if (pixels.width <= 0 || pixels.height <= 0) return 1;
  if (root->_mode == CanvasMode::World) {
    const Camera* camera = WorldCamera();
    // Pixels per world unit: 1080 pixels showing 10 units give 108.
    return camera ? pixels.height / camera->WorldRect().height : 1;
  }
  float byWidth = pixels.width / root->_referenceResolution.x;
  float byHeight = pixels.height / root->_referenceResolution.y;
  // A negative match takes the smaller factor, so the whole reference area fits. Otherwise 0 gives
  // byWidth, 1 gives byHeight, and 0.5 with factors 2 and 0.5 gives 2 * 0.25^0.5 = 1.
  if (root->_matchWidthOrHeight < 0) return std::min(byWidth, byHeight);
  // Halfway means as much larger than the one as smaller than the other.
  return byWidth * std::pow(byHeight / byWidth, root->_matchWidthOrHeight);
}

std::optional<CanvasSheet> Canvas::Sheet() const {
  if (_mode == CanvasMode::World) return std::nullopt;
  Rect pixels = PixelRect();
  // Without pixels the height could not be divided by below, so the reference size stands in at
  // scale 1.
  if (pixels.width <= 0 || pixels.height <= 0) return CanvasSheet{_referenceResolution, {}, 1};
  float scale = ScaleFactor();
  CanvasSheet sheet{pixels.Size() / scale, pixels.Center(), scale};
  if (const Camera* camera = WorldCamera()) {
    Rect world = camera->WorldRect();
    sheet.Center = world.Center();
    // From pixels to world units. A view 1080 pixels and 10 units high at scale 2 has a sheet 540
    // high; its scale becomes 2 * 10 / 1080, and 540 times that is 10 again.
    sheet.Scale *= world.height / pixels.height;
  }
  return sheet;
}

// Showing --------------------------------------------------------------------------------------------------

void Canvas::OnWake() {
  RectTransform* rect = RectTransform::Of(this);
  rect->Companions().Canvas = this;
  rect->Refresh();
  RectTransform::NoteHierarchyChange();
}

void Canvas::OnDestroy() {
  if (GetRect()) GetRect()->Companions().Canvas = nullptr;
  RectTransform::NoteHierarchyChange();
}

void Canvas::OnEnable() {
  TheCanvas().canvases.push_back(this);
  // Shows nothing yet: the next Update sees the new version and decides whether this is a root.
  RectTransform::NoteHierarchyChange();
}

void Canvas::OnDisable() {
  std::erase(TheCanvas().canvases, this);
  // Off the list, Update no longer reaches this canvas, so its layer must go now.
  ShowAsRoot(false);
}

void Canvas::ShowAsRoot(bool show) {
  // Whether `_elements` exists is also the record of being shown, so repeated calls change
  // nothing.
  if (show == static_cast<bool>(_elements)) return;
  if (show) {
    _elements = std::make_unique<ElementList>();
    // A rising number, which FindAt uses last to order canvases that are otherwise equal.
    _shownAs = ++TheCanvas().shown;
    ShowLayer();
  } else {
    HideLayer();
    _elements.reset();
  }
}

void Canvas::Update() {
  CanvasState& state = TheCanvas();
  bool changed = state.hierarchyVersion != RectTransform::HierarchyVersion();
  // Stored before the loop, so a change made during it is noticed by the next Update.
  state.hierarchyVersion = RectTransform::HierarchyVersion();
  for (Canvas* canvas : state.canvases) {
    if (changed) canvas->ShowAsRoot(canvas->IsRoot());
    if (!canvas->_elements) continue;
    // A world canvas has no sheet and gets the default one, which stays equal from call to call
    // and so causes no repeated refresh.
    CanvasSheet sheet = canvas->Sheet().value_or(CanvasSheet());
    if (sheet == canvas->_sheet) continue;
    canvas->_sheet = sheet;
    canvas->GetRect()->Refresh();
  }
}

void Canvas::DrawLayer(DrawList& list) {
  if (!_drawn) return;
  _elements->Refresh(Owner());
  _elements->Draw(list);
}

void Canvas::FindAt(Vector2 pixels, std::vector<Graphic*>& found) {
  // Brings roots and sheets up to date first, as the hierarchy may have changed since the last
  // update.
  Update();
  // Kept between calls to reuse its memory.
  static auto& roots = *new std::vector<Canvas*>;
  roots.clear();
  for (Canvas* canvas : TheCanvas().canvases) {
    if (canvas->_elements) roots.push_back(canvas);
  }

  // As they are drawn, the lowest first.
  auto order = [](const Canvas* canvas) {
    const Camera* camera = canvas->WorldCamera();
    // Compared from left to right: canvases with a camera come before those without, overlay
    // cameras after the others, then depth, sorting order and the order of showing decide.
    return std::tuple(!camera, camera && camera->IsOverlay(), camera ? camera->Depth() : 0,
                      canvas->_sortingOrder, canvas->_shownAs);
  };
  std::sort(roots.begin(), roots.end(), [&](Canvas* a, Canvas* b) { return order(a) < order(b); });

  for (Canvas* canvas : roots) {
    const Camera* camera = canvas->WorldCamera();
    if (camera && !camera->PixelRect().Contains(pixels)) continue;
    canvas->_elements->Refresh(canvas->Owner());
    canvas->_elements->FindAt(ScreenToWorld(camera, pixels).XY(), found);
  }
  // Puts the topmost first. This turns the whole vector round, including anything the caller had
  // in it.
  std::reverse(found.begin(), found.end());
}

// Groups ---------------------------------------------------------------------------------------------------

void CanvasGroup::OnWake() {
  RectTransform::Of(this)->Companions().Group = this;
  RectTransform::NoteHierarchyChange();
}

void CanvasGroup::OnDestroy() {
  if (GetRect()) GetRect()->Companions().Group = nullptr;
  RectTransform::NoteHierarchyChange();
}

bool CanvasGroup::IsInteractable(const SceneObject* object) {
  for (; object; object = object->Parent()) {
    const CanvasGroup* group = object->GetRect() ? object->GetRect()->Companions().Group : nullptr;
    if (!group || !group->IsEnabled()) continue;
    // Checked before `_ignoreParentGroups`, so a group that ignores its parents can still block by
    // its own flag. With that flag set, it ends the climb and a blocking group further up has no
    // effect.
    if (!group->_interactable) return false;
    if (group->_ignoreParentGroups) return true;
  }
  return true;
}

// Safe area ------------------------------------------------------------------------------------------------

void SafeArea::OnEnable() {
  Vector2 screen = Device::ScreenSize();
  if (screen.x <= 0 || screen.y <= 0) return;
  Rect safe = Device::SafeArea();
  RectTransform* rect = RectTransform::Of(this);
  // Edges as fractions of the screen: on a height of 2000, a safe area from 100 to 1900 gives
  // anchors 0.05 and 0.95.
  rect->SetAnchors({safe.x / screen.x, safe.y / screen.y}, {safe.Right() / screen.x, safe.Top() / screen.y});
  // Zero offset and size leave the edges exactly on the anchors.
  rect->SetAnchoredPosition({});
  rect->SetSizeDelta({});
}

}  // namespace engine
