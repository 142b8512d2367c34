/*
 * Shows a long list with few objects: it works out which rows the viewport covers, asks the
 * provider for those that are missing and puts the others aside for later use. Setting the count,
 * refreshing and jumping end in Fill, as does OnLateUpdate once the view has moved or changed its
 * size. A row waits in _fresh while the provider runs, then goes to _shown or to _free. Positions
 * follow from one measured row size, so the first filling shows row 0 alone and a second one adds
 * the rest.
 */
#include "engine/ui/RecyclingList.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/base/Log.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ScrollView.h"

namespace engine {

DESCRIBE(RecyclingList) {
  FIELDS(_scrollView, _spacing, _paddingStart, _paddingEnd);
  type.UpdateOrder(1);  // after the scroll view has moved
}

namespace {
// A provider that changes the list each time it is asked would never come to an end.
constexpr int MaxFillings = 4;
}  // namespace

void RecyclingList::OnWake() {
  if (!_scrollView) _scrollView = GetComponent<ScrollView>();
}

void RecyclingList::Init(int count, CallbackOwner owner, Provider provider) {
  OnWake();
  if (!IsReady()) {
    Log::Error(fmt::format("\"{}\" has no scroll view with a content for its list", Name()), this);
    return;
  }
  // What the content holds until now are the templates.
  if (!_provider) {
    // Only before the first provider is set, because later the children also include clones that
    // are in use.
    for (SceneObject* child : _scrollView->Content()->Owner()->Children()) child->SetActive(false);
  }
  _provider = {owner, std::move(provider)};
  SetCount(count, true);
}

void RecyclingList::SetCount(int count, bool resetPosition) {
  _count = std::max(count, 0);
  if (!IsReady()) return;
  if (resetPosition) ReleaseAll();
  FitContent();
  if (resetPosition) _scrollView->SetNormalizedPosition(0);
  Fill();
}

void RecyclingList::RefreshShownRows() {
  ReleaseAll();
  Fill();
}

RecyclingList::Row* RecyclingList::ShownRow(int index) const {
  for (const std::unique_ptr<OwnedRow>& row : _shown) {
    if (row->Index == index) return row.get();
  }
  return nullptr;
}

// Rows -----------------------------------------------------------------------------------------------------

RecyclingList::Row* RecyclingList::NewRow(std::string_view templateName) {
  if (!IsReady()) return nullptr;
  std::erase_if(_free, [](auto& row) { return !row->Object; });

  // Searched from the back, so that the row released last is taken first.
  auto free =
      std::find_if(_free.rbegin(), _free.rend(), [&](auto& row) { return row->Template == templateName; });
  if (free != _free.rend()) {
    _fresh.push_back(std::move(*free));
    _free.erase(std::next(free).base());
  } else {
    SceneObject* content = _scrollView->Content()->Owner();
    const SceneObject* original = content->Find(templateName);
    if (!original) {
      Log::Error(fmt::format("the list \"{}\" has no row template \"{}\"", Name(), templateName), this);
      return nullptr;
    }
    auto row = std::make_unique<OwnedRow>();
    row->Template = templateName;
    row->Object = Clone(original, content);
    _fresh.push_back(std::move(row));
  }

  Row* row = _fresh.back().get();
  row->Object->SetActive(true);
  return row;
}

bool RecyclingList::ShowRow(int index) {
  const Row* given = nullptr;
  try {
    given = _provider(*this, index);
  } catch (...) {
    LogEscaped(fmt::format("row {} of the list \"{}\"", index, Name()));
  }

  std::unique_ptr<OwnedRow> row;
  // The provider may have made several rows. Only the one it returned is shown, the others become
  // free. A pointer that NewRow didn't give out during this call matches none, and the list ends
  // there.
  for (std::unique_ptr<OwnedRow>& fresh : std::exchange(_fresh, {})) {
    if (fresh.get() == given && fresh->Object) {
      row = std::move(fresh);
    } else {
      Release(std::move(fresh));
    }
  }
  if (!row) return false;

  row->Index = index;
  if (_rowSize <= 0) {
    // The first row shown is measured for all later ones. It counts as at least 1, because 0 means
    // not yet measured.
    _rowSize = std::max(Along(row->Object->GetRect()->Size()), 1.0f);
    FitContent();
  }
  PlaceRow(*row);

  auto after = std::find_if(_shown.begin(), _shown.end(), [&](auto& other) { return other->Index > index; });
  // Rows that overlap do so in their order.
  if (after == _shown.end()) {
    row->Object->SetSiblingIndex(std::numeric_limits<int>::max());
  } else if ((*after)->Object) {
    const int place = (*after)->Object->SiblingIndex();
    // Taking the row out from before its neighbour moves that one down by one: from place 2 to
    // just before place 5, the target is 4.
    row->Object->SetSiblingIndex(row->Object->SiblingIndex() < place ? place - 1 : place);
  }
  _shown.insert(after, std::move(row));
  return true;
}

void RecyclingList::PlaceRow(const OwnedRow& row) {
  RectTransform* rect = row.Object->GetRect();
  float start = StartOf(row.Index);
  Vector2 min = rect->AnchorMin(), max = rect->AnchorMax(), place = rect->AnchoredPosition();
  // Read before the anchors change, since the size depends on them. With equal anchors along the
  // list, the size delta is the full length there. For a start of 240, a height of 100 and a pivot
  // of 0.5, y becomes -240 - 50 = -290.
  Vector2 size = rect->Size(), pivot = rect->Pivot();
  if (_scrollView->IsHorizontal()) {
    rect->SetAnchors({0, min.y}, {0, max.y});
    rect->SetSizeDelta({size.x, rect->SizeDelta().y});
    rect->SetAnchoredPosition({start + size.x * pivot.x, place.y});
  } else {
    rect->SetAnchors({min.x, 1}, {max.x, 1});
    rect->SetSizeDelta({rect->SizeDelta().x, size.y});
    rect->SetAnchoredPosition({place.x, -start - size.y * (1 - pivot.y)});
  }
}

// It stays active until the list is filled: a row that is used again at once must not notice.
void RecyclingList::Release(std::unique_ptr<OwnedRow> row) {
  row->Index = -1;
  _free.push_back(std::move(row));
}

void RecyclingList::ReleaseAll() {
  // The first one goes last: it will be the first to be used again, mostly for the same index.
  Rows rows = std::exchange(_shown, {});
  for (size_t i = rows.size(); i-- > 0;) Release(std::move(rows[i]));
}

void RecyclingList::HideFreeRows() {
  for (size_t i = 0; i < _free.size(); ++i) {
    if (_free[i]->Object) _free[i]->Object->SetActive(false);
  }
}

// Filling --------------------------------------------------------------------------------------------------

float RecyclingList::StartOf(int index) const {
  return _paddingStart + static_cast<float>(index) * (_rowSize + _spacing);
}

void RecyclingList::FitContent() {
  RectTransform* content = _scrollView->Content();
  // No spacing follows the last row: 10 rows of 100 with a spacing of 10 and paddings of 20 take
  // 20 + 10 * 110 - 10 + 20 = 1130.
  float length = _count > 0 && _rowSize > 0 ? StartOf(_count) - _spacing + _paddingEnd : 0;
  Vector2 size = content->Size(), offset = _scrollView->Offset();
  if (_scrollView->IsHorizontal()) {
    size.x = length;
  } else {
    size.y = length;
  }
  content->SetSize(size);
  _scrollView->SetOffset(offset);  // wherever the content's pivot is
}

void RecyclingList::Fill() {
  if (!_provider || !IsReady()) return;
  // Set before the check below, so that a call from within the provider makes the running loop go
  // round again instead of nesting.
  _fillAgain = true;
  if (_filling) return;  // the provider itself asks for it
  _filling = true;
  for (int i = 0; i < MaxFillings && _fillAgain; ++i) {
    _fillAgain = false;
    FillOnce();
  }
  HideFreeRows();
  _filling = false;
}

void RecyclingList::FillOnce() {
  _filledFrom = Along(_scrollView->Offset());
  _filledTo = _filledFrom + Along(_scrollView->Viewport()->Size());

  int first = 0, last = 0;
  bool knowsSize = _rowSize > 0;
  if (knowsSize) {
    float pitch = std::max(_rowSize + _spacing, 1.0f);
    // With rows of 100, a spacing of 10 and a padding of 20, a view from 250 to 650 gives
    // floor(230 / 110) = 2 and floor(630 / 110) = 5.
    first = std::max(ToInt32(std::floor((_filledFrom - _paddingStart) / pitch)), 0);
    last = ToInt32(std::floor((_filledTo - _paddingStart) / pitch));
  }
  last = std::min(last, _count - 1);

  // Backwards, so that erasing doesn't shift rows still to be checked. Rows that leave are
  // released before new ones are asked for, which lets NewRow use them at once.
  for (size_t i = _shown.size(); i-- > 0;) {
    if (_shown[i]->Object && _shown[i]->Index >= first && _shown[i]->Index <= last) continue;
    Release(std::move(_shown[i]));
    _shown.erase(_shown.begin() + static_cast<long>(i));
  }

  for (int i = first; i <= last; ++i) {
    if (!ShownRow(i) && !ShowRow(i)) break;
  }
  if (!knowsSize && _rowSize > 0) _fillAgain = true;
}

void RecyclingList::OnLateUpdate() {
  if (!_provider || !IsReady()) return;
  float from = Along(_scrollView->Offset()), to = from + Along(_scrollView->Viewport()->Size());
  if (from != _filledFrom || to != _filledTo) Fill();
}

// Moving ---------------------------------------------------------------------------------------------------

float RecyclingList::OffsetFor(int index, float offset) const {
  index = std::clamp(index, 0, std::max(_count - 1, 0));
  // If row 4 starts at 460, an offset of 50 gives 410, which leaves the row 50 inside the
  // viewport. Near the end the largest offset wins.
  return std::clamp(StartOf(index) - offset, 0.0f, Along(_scrollView->MaxOffset()));
}

void RecyclingList::JumpTo(int index, float offset) {
  if (!IsReady()) return;
  _scrollView->StopMoving();
  float place = OffsetFor(index, offset);
  _scrollView->SetOffset({place, place});
  Fill();
}

void RecyclingList::GlideTo(int index, float seconds) {
  if (!IsReady()) return;
  ScrollView* view = _scrollView;
  view->StopMoving();
  auto place = [view] { return view->IsHorizontal() ? view->Offset().x : view->Offset().y; };
  // The tween belongs to the scroll view, so its StopMoving also ends the glide, for example when
  // a drag begins. The target is worked out once, at the start.
  TweenTo(
      view, place, [view](float to) { view->SetOffset({to, to}); }, OffsetFor(index, 0), seconds)
      .SetUnscaled();
}

}  // namespace engine
