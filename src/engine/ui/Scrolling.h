#pragma once

#include <functional>
#include <memory>

#include "engine/ui/Controls.h"

namespace engine {

// Moves a content larger than itself under the finger, with momentum and soft ends.
class ScrollView : public Component, public DragListener, public ScrollListener {
  COMPONENT(ScrollView)
public:
  engine::Event<> OnMoved;  // once a frame, whoever moved the content

  RectTransform* Content() const { return _content; }
  RectTransform* Viewport() const;  // its own rectangle if none is set
  bool IsHorizontal() const { return _horizontal; }

  // How far the content has moved from its start (its left and upper edges at those of the viewport).
  Vector2 Offset() const;
  void SetOffset(Vector2 offset);
  Vector2 MaxOffset() const;  // 0 where everything can be seen
  // 0 to 1 from the start (the top, or the left).
  float NormalizedPosition() const;
  void SetNormalizedPosition(float part);
  void StopMoving();
  void SetLocked(bool locked) { _locked = locked; }

  bool OnMayDrag(const PointerEvent& event) override;
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void OnScroll(const PointerEvent& event) override;

protected:
  void OnDisable() override;
  void OnLateUpdate() override;

private:
  Vector2 Beyond(Vector2 offset) const;  // what an offset passes the ends by
  void Glide(float seconds);

  Ref<RectTransform> _content, _viewport;
  bool _horizontal = false, _vertical = true;

  bool _locked = false, _dragging = false;
  int _dragTouch = 0;
  Vector2 _dragStart, _offsetAtStart;  // of the finger in the viewport, of the content
  Vector2 _velocity, _lastOffset;
};

// A list of any length that only has the rows that are seen. Rows are clones of templates, used again for
// others as they leave: whoever fills one must set everything anew.
class RecyclingList : public Component {
  COMPONENT(RecyclingList)
public:
  struct Row {
    Ref<SceneObject> Object;
    bool IsInitialized = false;  // stays once the provider has set it on this clone
    int Index = -1;
  };
  // Gives the filled row for an index; none leaves a gap that ends the list.
  using Provider = std::function<Row*(RecyclingList& list, int index)>;

  void Init(int count, CallbackOwner owner, Provider provider);
  bool IsInitialized() const { return static_cast<bool>(_provider); }
  // For the provider: a row made from this template (a child of the content, by name).
  Row* NewRow(std::string_view templateName);
  int Count() const { return _count; }
  // Rows that are already shown stay as they are, unless the position is reset.
  void SetCount(int count, bool resetPosition = false);
  void RefreshShownRows();  // asks the provider anew for each
  Row* ShownRow(int index) const;
  void JumpTo(int index, float offset = 0);  // `offset`: of the row's start from the viewport's
  void GlideTo(int index, float seconds = 0.5f);

protected:
  void OnWake() override;
  void OnLateUpdate() override;

private:
  struct OwnedRow : Row {
    std::string Template;
  };
  using Rows = std::vector<std::unique_ptr<OwnedRow>>;

  bool IsReady() const { return _scrollView && _scrollView->Content(); }
  float Along(Vector2 v) const { return _scrollView->IsHorizontal() ? v.x : v.y; }
  float StartOf(int index) const;
  float OffsetFor(int index, float offset) const;
  void Fill();
  void FillOnce();
  bool ShowRow(int index);
  void Release(std::unique_ptr<OwnedRow> row);
  void ReleaseAll();
  void HideFreeRows();
  void PlaceRow(const OwnedRow& row);
  void FitContent();

  Ref<ScrollView> _scrollView;  // none: the one on the same object
  float _spacing = 0, _paddingStart = 0, _paddingEnd = 0;

  int _count = 0;
  Callback<Row*(RecyclingList&, int)> _provider;
  float _rowSize = 0;  // the first row's, along the list; all others are taken to be as large
  Rows _shown;         // by index
  Rows _fresh;         // handed to the provider in this moment
  Rows _free;
  float _filledFrom = -1, _filledTo = -1;
  bool _filling = false, _fillAgain = false;
};

}  // namespace engine
