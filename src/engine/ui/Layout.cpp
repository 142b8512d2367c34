/*
 * Arranges UI rectangles after a change. Whatever calls SetDirty lands in one shared list, and
 * ArrangeAll works it off in rounds, deepest objects first, so that a parent measures children
 * that have had their turn. A size set in Arrange comes back through RectTransform, which makes
 * the parent's layout or fitter dirty and so fills the next round, until nothing is left or the
 * rounds run out. Groups and fitters enter themselves in the companions of their RectTransform,
 * where those notices find them.
 */
#include "engine/ui/Layout.h"

#include <algorithm>
#include <cmath>

#include "engine/base/ProcessState.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Label.h"

namespace engine {

DESCRIBE(Padding) {
  FIELDS(Left, Right, Top, Bottom);
}
DESCRIBE(Arranger) {}
DESCRIBE(LayoutGroup) {
  FIELDS(_padding, _childAlignment, _fitWidth, _fitHeight);
}
DESCRIBE(StackLayout) {
  BASE(LayoutGroup);
  FIELDS(_vertical, _spacing, _stretchAcross, _stretchAlong, _reversed);
}
DESCRIBE(GridLayout) {
  BASE(LayoutGroup);
  FIELDS(_cellSize, _spacing, _columns);
}
DESCRIBE(FitContent) {
  FIELDS(_width, _height, _padding, _minSize, _maxWidth);
}
DESCRIBE(IgnoreLayout) {}

// When to arrange ------------------------------------------------------------------------------------------

namespace {

// Sizes flow outwards and inwards; more rounds than this mean that two of them can't agree.
constexpr int MaxRounds = 10;

// An arranger destroyed while it waits reads as null through its Ref, and ArrangeAll drops the
// entry.
std::vector<Ref<Arranger>>& Dirty() {
  static auto& list = *new std::vector<Ref<Arranger>>;
  return list;
}
// The one whose Arrange is running. SetDirty ignores it; otherwise a group that resizes its
// children would queue itself again through RectTransform::TellParent.
const Arranger* atWork = nullptr;
const ProcessState forgetLayout([] { Dirty().clear(); });

int DepthOf(const SceneObject* object) {
  int depth = 0;
  while ((object = object->Parent())) ++depth;
  return depth;
}

bool IsOnShownCanvas(const SceneObject* object) {
  for (; object; object = object->Parent()) {
    const RectTransform* rect = object->GetRect();
    if (rect && rect->Companions().Canvas && !rect->Companions().Canvas->IsShown()) return false;
  }
  return true;
}

}  // namespace

void Arranger::SetDirty() {
  // _dirty keeps an arranger from being listed twice. A disabled one needs no entry, because
  // OnEnable calls SetDirty.
  if (_dirty || atWork == this || !IsActiveAndEnabled()) return;
  _dirty = true;
  Dirty().emplace_back(this);
}

void Arranger::OnRectChanged() {
  if (GetRect()->Size() != _arrangedSize) SetDirty();
}

void Arranger::ArrangeDirty() {
  Canvas::Update();
  ArrangeAll(nullptr);
}

void Arranger::ArrangeNow(SceneObject* top) {
  Canvas::Update();
  ArrangeAll(top);
}

// With a top only what is below it, hidden or not.
void Arranger::ArrangeAll(SceneObject* top) {
  struct Job {
    Ref<Arranger> What;
    int Depth;
    size_t Order;
  };
  static auto& jobs = *new std::vector<Job>;
  // What is still dirty after the last round stays listed for the next call.
  for (int round = 0; round < MaxRounds; ++round) {
    // Comes before the list is read, as OnRectChanged can add arrangers to it.
    RectTransform::TellResized();
    jobs.clear();
    std::erase_if(Dirty(), [&](const Ref<Arranger>& entry) {
      Arranger* arranger = entry.Get();
      if (!arranger) return true;
      if (!arranger->IsActiveAndEnabled()) {
        arranger->_dirty = false;  // being enabled makes it dirty again
        return true;
      }
      // Those outside this call's reach stay in the list and stay dirty, until a later call covers
      // them.
      if (top ? !arranger->Owner()->IsChildOf(top) : !IsOnShownCanvas(arranger->Owner())) return false;
      jobs.push_back({entry, DepthOf(arranger->Owner()), jobs.size()});
      return true;
    });

    if (jobs.empty()) return;
    // Deepest first, because a parent's size can depend on its children's. Order settles ties by
    // place in the list, since std::sort alone doesn't keep equal jobs in order.
    std::sort(jobs.begin(), jobs.end(), [](const Job& a, const Job& b) {
      return a.Depth != b.Depth ? a.Depth > b.Depth : a.Order < b.Order;
    });

    for (const Job& job : jobs) {
      Arranger* arranger = job.What.Get();
      // An earlier job's Arrange may have destroyed this one.
      if (!arranger) continue;
      // Cleared only now: notices from deeper jobs in this round need no second entry, as the
      // Arrange below still sees their result.
      arranger->_dirty = false;
      atWork = arranger;
      arranger->Arrange();
      atWork = nullptr;
      // Its own SetSize is reported only in the next round, when atWork no longer shields it.
      // OnRectChanged then finds the size recorded here and leaves it alone.
      arranger->_arrangedSize = arranger->GetRect()->Size();
    }
  }
}

// Groups ---------------------------------------------------------------------------------------------------

void LayoutGroup::OnWake() {
  // Of adds a RectTransform if the object has none, so Arrange can use GetRect() unchecked.
  RectTransform::Of(this)->Companions().Layout = this;
}

void LayoutGroup::OnDestroy() {
  if (GetRect()) GetRect()->Companions().Layout = nullptr;
}

void LayoutGroup::SetChildAlignment(AnchorCorner alignment) {
  if (_childAlignment == alignment) return;
  _childAlignment = alignment;
  SetDirty();
}

std::vector<RectTransform*> LayoutGroup::ActiveChildren() const {
  std::vector<RectTransform*> children;
  for (SceneObject* child : Owner()->Children()) {
    if (child->IsActive() && child->GetRect() && !child->GetComponent<IgnoreLayout>()) {
      children.push_back(child->GetRect());
    }
  }
  return children;
}

// A direction that isn't fitted keeps its size, so the space returned can be larger or smaller
// than the content. With 10 of padding on each side, content 200 wide makes a fitted group 220
// wide and returns 200.
Vector2 LayoutGroup::FitTo(Vector2 content) {
  Vector2 around{_padding.Left + _padding.Right, _padding.Top + _padding.Bottom};
  Vector2 size = GetRect()->Size();
  if (_fitWidth) size.x = content.x + around.x;
  if (_fitHeight) size.y = content.y + around.y;
  GetRect()->SetSize(size);
  return size - around;
}

void LayoutGroup::PlaceChild(RectTransform* child, Vector2 place) const {
  // Read before the anchors change, since their share of the parent is part of the size. With both
  // anchors on one point that share is zero, and the size delta is the whole size.
  Vector2 size = child->Size();
  child->SetAnchors({0, 1}, {0, 1});
  child->SetSizeDelta(size);
  // The position is that of the pivot, with y pointing up. Without padding, a child of 100 x 40
  // with pivot (0.5, 0.5) at place (0, 0) gets (50, -20).
  child->SetAnchoredPosition({_padding.Left + place.x + size.x * child->Pivot().x,
                              -_padding.Top - place.y - size.y * (1 - child->Pivot().y)});
}

void StackLayout::Arrange() {
  std::vector<RectTransform*> children = ActiveChildren();
  if (_reversed) std::reverse(children.begin(), children.end());
  // "Along" is x in a row and y in a column.
  auto along = [&](Vector2& v) -> float& { return _vertical ? v.y : v.x; };
  auto across = [&](Vector2& v) -> float& { return _vertical ? v.x : v.y; };
  // Without max the unsigned count would wrap around when there are no children.
  float gaps = _spacing * static_cast<float>(std::max<size_t>(children.size(), 1) - 1);

  Vector2 content;
  along(content) = gaps;
  for (RectTransform* child : children) {
    Vector2 size = child->Size();
    along(content) += along(size);
    across(content) = std::max(across(content), across(size));
  }
  Vector2 space = FitTo(content);
  Vector2 aligned = PartOf(_childAlignment);
  // PartOf gives 1 for the top, but places count downwards. After the flip a top alignment leaves
  // no free space above the children.
  aligned.y = 1 - aligned.y;  // from the top

  // With 3 children, a spacing of 10 and a space of 320, each gets (320 - 20) / 3 = 100.
  float share = (along(space) - gaps) / static_cast<float>(std::max<size_t>(children.size(), 1));
  Vector2 place;
  if (!_stretchAlong) along(place) = (along(space) - along(content)) * along(aligned);
  for (RectTransform* child : children) {
    Vector2 size = child->Size();
    if (_stretchAlong) along(size) = share;
    if (_stretchAcross) across(size) = across(space);
    // Must come before PlaceChild, which reads the size back and uses it for the pivot.
    child->SetSize(size);
    across(place) = (across(space) - across(size)) * across(aligned);
    PlaceChild(child, place);
    along(place) += along(size) + _spacing;
  }
}

void GridLayout::SetCellSize(Vector2 size) {
  if (_cellSize == size) return;
  _cellSize = size;
  SetDirty();
}

void GridLayout::Arrange() {
  std::vector<RectTransform*> children = ActiveChildren();
  int count = static_cast<int>(children.size());
  float width = GetRect()->Size().x - _padding.Left - _padding.Right;
  int columns = _columns;
  // A group that fits its width has no limit to fill, so all go into one row. Otherwise n cells
  // need only n - 1 gaps, hence the spacing added to the width: 320 with cells of 100 and gaps of
  // 10 gives 330.01 / 110, so 3 columns. The 0.01 keeps an exact fit from losing one to rounding.
  if (columns <= 0)
    columns = _fitWidth ? count : ToInt32((width + _spacing.x + 0.01f) / (_cellSize.x + _spacing.x));
  columns = std::max(columns, 1);
  // Rounds up: 7 children in 3 columns take (7 + 2) / 3 = 3 rows.
  int rows = (count + columns - 1) / columns;

  Vector2 used{static_cast<float>(std::min(columns, count)), static_cast<float>(rows)};
  // Each cell counts with a gap, and the last gap is taken off again: 3 x 2 cells of 100 with gaps
  // of 10 need 320 x 210.
  Vector2 content = used * (_cellSize + _spacing) - (count ? _spacing : Vector2());
  Vector2 rest = FitTo(content) - content;
  Vector2 aligned = PartOf(_childAlignment);
  Vector2 start{rest.x * aligned.x, rest.y * (1 - aligned.y)};
  for (int i = 0; i < count; ++i) {
    Vector2 cell{static_cast<float>(i % columns), static_cast<float>(i / columns)};
    children[static_cast<size_t>(i)]->SetSize(_cellSize);
    PlaceChild(children[static_cast<size_t>(i)], start + cell * (_cellSize + _spacing));
  }
}

// Content --------------------------------------------------------------------------------------------------

void FitContent::OnWake() {
  RectTransform::Of(this)->Companions().Fit = this;
}

void FitContent::OnDestroy() {
  if (GetRect()) GetRect()->Companions().Fit = nullptr;
}

// The first active child with a label decides alone, whatever was measured before it. Without a
// label the largest width and the largest height count, which may come from different children;
// their places don't matter.
Vector2 FitContent::ContentSize(float maxWidth) const {
  if (const auto* label = dynamic_cast<const Label*>(GetRect()->Companions().Graphic)) {
    return label->PreferredSize(maxWidth);
  }
  Vector2 content;
  for (const SceneObject* child : Owner()->Children()) {
    if (!child->IsActive() || !child->GetRect()) continue;
    if (const auto* label = dynamic_cast<const Label*>(child->GetRect()->Companions().Graphic)) {
      return label->PreferredSize(maxWidth);
    }
    Vector2 size = child->GetRect()->Size();
    content = {std::max(content.x, size.x), std::max(content.y, size.y)};
  }
  return content;
}

void FitContent::Arrange() {
  Vector2 size = GetRect()->Size();
  float maxWidth = _width ? _maxWidth : size.x;
  // At least 1 is left after the padding, because 0 would tell the label not to break at all.
  Vector2 content = ContentSize(maxWidth > 0 ? std::max(maxWidth - _padding.x, 1.0f) : 0);
  // Whole numbers: a text must still fit after all the sums on the way to it.
  if (_width) size.x = std::max(std::ceil(content.x) + _padding.x, _minSize.x);
  if (_height) size.y = std::max(std::ceil(content.y) + _padding.y, _minSize.y);
  GetRect()->SetSize(size);
}

}  // namespace engine
