/*
 * Works out the size and place of UI rectangles from anchors, pivot and offsets, and tells others
 * when they change. Setters only mark the pose stale; Place later fills in _size and the owner's
 * local position, or fits a root canvas to its sheet. A change that can affect the size also makes
 * the parent's layout or fitter dirty at once and lists the rectangle. TellResized goes through
 * that list later, compares real sizes and passes changes on to components and children.
 */
#include "engine/ui/RectTransform.h"

#include "engine/base/Callback.h"
#include "engine/base/ProcessState.h"
#include "engine/graphics/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"

namespace engine {

DESCRIBE(RectTransform) {
  FIELDS(_anchorMin, _anchorMax, _pivot, _anchoredPosition, _sizeDelta);
}

namespace {

// Those whose size may have changed since TellResized last looked.
std::vector<Ref<RectTransform>>& MaybeResized() {
  static auto& list = *new std::vector<Ref<RectTransform>>;
  return list;
}
const ProcessState forgetRectTransform([] { MaybeResized().clear(); });

}  // namespace

// Corners count in rows of three, from the top left. Index 5 is column 2 of row 1 and gives (1,
// 0.5).
Vector2 PartOf(AnchorCorner corner) {
  int index = static_cast<int>(corner);
  return {static_cast<float>(index % 3) / 2, 1 - static_cast<float>(index / 3) / 2};
}

void RectTransform::SetAnchors(Vector2 min, Vector2 max) {
  if (_anchorMin == min && _anchorMax == max) return;
  _anchorMin = min;
  _anchorMax = max;
  Refresh();
}

void RectTransform::SetPivot(Vector2 pivot) {
  if (_pivot == pivot) return;
  _pivot = pivot;
  Refresh();
}

void RectTransform::SetSizeDelta(Vector2 size) {
  if (_sizeDelta == size) return;
  _sizeDelta = size;
  Refresh();
}

void RectTransform::SetAnchoredPosition(Vector2 position) {
  if (_anchoredPosition == position) return;
  _anchoredPosition = position;
  // A move can't change the size, so the parent's layout isn't told and nothing is listed.
  Owner()->MarkPoseStale();
}

void RectTransform::SetAnchoredPosition3D(Vector3 position) {
  Vector3 local = Owner()->LocalPosition();
  Owner()->SetLocalPosition({local.x, local.y, position.z});
  SetAnchoredPosition(position.XY());
}

void RectTransform::SetOffsetMin(Vector2 offset) {
  Vector2 way = offset - OffsetMin();
  if (way == Vector2()) return;
  _sizeDelta -= way;
  _anchoredPosition += way * (Vector2(1, 1) - _pivot);
  Refresh();
}

// Moves the upper right corner while the lower left one stays. With a pivot of 0 only the size
// changes.
void RectTransform::SetOffsetMax(Vector2 offset) {
  Vector2 way = offset - OffsetMax();
  if (way == Vector2()) return;
  _sizeDelta += way;
  _anchoredPosition += way * _pivot;
  Refresh();
}

Vector2 RectTransform::Size() const {
  // _size is only what Place last worked out, so a stale pose must be refreshed before it is read.
  Owner()->RefreshPose();
  return _size;
}

Rect RectTransform::LocalRect() const {
  Vector2 size = Size();
  // The pivot is the origin: 100 x 40 with pivot (0.5, 0) reaches from -50 to 50 and from 0 to 40.
  return {-_pivot.x * size.x, -_pivot.y * size.y, size.x, size.y};
}

// Stretched over a parent 300 wide with a delta of -20, the size is 280. Asking for 200 gives a
// delta of 200 - (280 + 20) = -100.
void RectTransform::SetSize(Vector2 size) {
  // What the anchors give is the difference between the whole size and the delta.
  SetSizeDelta(size - (Size() - _sizeDelta));
}

void RectTransform::WorldCorners(Vector2 corners[4]) const {
  Rect rect = LocalRect();
  const Matrix& place = Owner()->LocalToWorld();
  // Clockwise from the lower left, with y pointing up.
  corners[0] = place.Apply({rect.x, rect.y});
  corners[1] = place.Apply({rect.x, rect.Top()});
  corners[2] = place.Apply({rect.Right(), rect.Top()});
  corners[3] = place.Apply({rect.Right(), rect.y});
}

bool RectTransform::ContainsScreenPoint(Vector2 pixels, const Camera* camera) const {
  Vector2 local;
  return ScreenToLocal(pixels, camera, local) && LocalRect().Contains(local);
}

bool RectTransform::ScreenToLocal(Vector2 pixels, const Camera* camera, Vector2& local) const {
  const Matrix& place = Owner()->LocalToWorld();
  // Something scaled to zero has no inverse. It can't be hit, and `local` stays as it was.
  if (place.Determinant() == 0) return false;
  local = place.Inverse().Apply(ScreenToWorld(camera, pixels).XY());
  return true;
}

RectTransform* RectTransform::Of(const Component* component) {
  if (RectTransform* rect = component->GetRect()) return rect;
  SceneObject* owner = component->Owner();
  // Kept and written back, because the new component has an anchored position of its own that
  // could move the object.
  Vector3 place = owner->LocalPosition();
  auto* rect = owner->AddComponent<RectTransform>();
  owner->SetLocalPosition(place);
  return rect;
}

// Where it is ----------------------------------------------------------------------------------------------

void RectTransform::Refresh() {
  SceneObject* owner = Owner();
  owner->MarkPoseStale();
  // Layouts skip inactive children, and OnEnable tells the parent once this one is back.
  if (!owner->IsActiveInHierarchy()) return;
  TellParent();
  // One entry is enough until TellResized has looked at it.
  if (_mayHaveResized) return;
  _mayHaveResized = true;
  MaybeResized().emplace_back(this);
}

void RectTransform::Place() const {
  if (PlaceRootCanvas()) return;
  RestoreScale();
  SceneObject* owner = Owner();
  _size = _sizeDelta;
  Vector2 position = _anchoredPosition;
  if (const RectTransform* above = owner->_parent ? owner->_parent->_rect : nullptr) {
    // Reads the parent's _size as it is, so the parent must have been placed before.
    _size += (_anchorMax - _anchorMin) * above->_size;
    // The anchored position counts from the anchors, the local one from the parent's pivot. With
    // both anchors at 0 in a parent 400 wide with pivot 0.5, this adds (0 - 0.5) * 400 = -200.
    position += (_anchorMin + (_anchorMax - _anchorMin) * _pivot - above->_pivot) * above->_size;
  }
  owner->_localPosition = {position, owner->_localPosition.z};
}

// It fills the screen or its camera's view, wherever it hangs in the hierarchy.
bool RectTransform::PlaceRootCanvas() const {
  if (!_companions.Canvas || !_companions.Canvas->IsRoot()) return false;
  std::optional<CanvasSheet> sheet = _companions.Canvas->Sheet();
  // Without a sheet, Place treats it like any other rectangle.
  if (!sheet) return false;
  SceneObject* owner = Owner();
  _size = sheet->Size;

  // Pivot (0, 0) on a sheet of 800 x 600 with scale 0.5 lies 200 to the left of the center and 150
  // below it.
  Vector2 place = sheet->Center + (_pivot - Vector2(0.5f, 0.5f)) * _size * sheet->Scale;
  Vector2 scale{sheet->Scale, sheet->Scale};
  if (const SceneObject* parent = owner->_parent) {
    // The sheet is given in world space, so the parent's transform is taken out of both place and
    // scale. A parent scale of zero can't be divided out.
    place = parent->_localToWorld.Inverse().Apply(place);
    Vector2 above = parent->WorldScale();
    if (above.x != 0 && above.y != 0) scale = {scale.x / above.x, scale.y / above.y};
  }

  // Saved only the first time; after that _localScale holds the sheet's scale, and saving it would
  // lose the object's own.
  if (!_ownScale) _ownScale = owner->_localScale;
  owner->_localPosition = {place, owner->_localPosition.z};
  owner->_localScale = {scale.x, scale.y, 1};
  return true;
}

// A popup is made as a root of its own before it moves to its canvas.
void RectTransform::RestoreScale() const {
  if (!_ownScale) return;
  Owner()->_localScale = *_ownScale;
  _ownScale.reset();
}

// What others must know ------------------------------------------------------------------------------------

void RectTransform::OnEnable() {
  NoteHierarchyChange();
  TellParent();
}

void RectTransform::OnDisable() {
  NoteHierarchyChange();
  // Otherwise a group would keep the gap of a child that was switched off.
  TellParent();
}

void RectTransform::OnMoved() {
  RestoreScale();
  NoteHierarchyChange();
  Refresh();
}

void RectTransform::TellParent() const {
  SceneObject* parent = Owner()->Parent();
  // Tells only the direct parent. Those above hear of it if that parent gets a new size in turn.
  if (!parent || !parent->_rect) return;
  const RectCompanions& above = parent->_rect->_companions;
  if (above.Layout) above.Layout->SetDirty();
  if (above.Fit) above.Fit->SetDirty();
}

void RectTransform::TellResized() {
  std::vector<Ref<RectTransform>>& list = MaybeResized();
  for (size_t i = 0; i < list.size(); ++i) {  // hooks may resize more
    RectTransform* rect = list[i].Get();
    if (!rect) continue;
    // Cleared before the hooks run, so that a rectangle they resize again is listed anew and
    // checked in this same loop.
    rect->_mayHaveResized = false;
    rect->TellSize();
  }
  list.clear();
}

void RectTransform::TellSize() {
  Vector2 size = Size();
  // With the size unchanged the children get the same share from their anchors, and those changed
  // by a setter have entries of their own.
  if (size == _toldSize) return;
  _toldSize = size;

  SceneObject* owner = Owner();
  // By index, with the size read anew each time, because a hook may add or remove components.
  for (size_t i = 0; i < owner->Components().size(); ++i) {
    Component* component = owner->Components()[i];
    if (!component->IsActiveAndEnabled()) continue;
    try {
      component->OnRectChanged();
    } catch (...) {
      LogEscaped("OnRectChanged");
    }
  }
  for (size_t i = 0; i < owner->Children().size(); ++i) {
    // Anchors can give a child a new size without a call to its setters, so it isn't in the list
    // and has to be checked from here.
    if (RectTransform* child = owner->Children()[i]->GetRect()) child->TellSize();
  }
}

// Without a camera, world units are pixels.
Vector2 WorldToScreen(const Camera* camera, Vector3 world) {
  return camera ? camera->WorldToScreen(world) : world.XY();
}

Vector3 ScreenToWorld(const Camera* camera, Vector2 pixels) {
  return camera ? camera->ScreenToWorld(pixels) : Vector3(pixels);
}

}  // namespace engine
