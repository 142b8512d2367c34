#pragma once

#include <functional>

#include "engine/ui/Controls.h"

namespace engine {

// Moves a content larger than itself under the finger, with momentum and soft ends.
class ScrollView : public Component, public DragListener, public ScrollListener, public PressListener {
  COMPONENT(ScrollView)
public:
  engine::Event<> OnMoved;

  RectTransform* Content() const { return _content; }
  RectTransform* Viewport() const;  // its own rectangle if none is set
  // 0 to 1 from the start (the top, or the left).
  float NormalizedPosition() const;
  void SetNormalizedPosition(float part);
  void StopMoving() { _velocity = {}; }
  void SetLocked(bool locked) { _locked = locked; }

  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void OnScroll(const PointerEvent& event) override;
  void OnPointerDown(const PointerEvent&) override { StopMoving(); }
  void OnPointerUp(const PointerEvent&) override {}

protected:
  void OnLateUpdate() override;

private:
  Ref<RectTransform> _content, _viewport;
  bool _horizontal = false, _vertical = true;
  bool _locked = false, _dragging = false;
  Vector2 _velocity;
};

// A list of any length that only has the rows that are seen. Rows are clones of templates, used again for
// others as they leave: whoever fills one must set everything anew.
class RecyclingList : public Component {
  COMPONENT(RecyclingList)
public:
  struct Row {
    SceneObject* Object = nullptr;
    bool IsInitialized = false;  // stays once the provider has set it on this clone
    int Index = -1;
  };
  // Gives the filled row for an index; none leaves a gap that ends the list.
  using Provider = std::function<Row*(RecyclingList& list, int index)>;

  void Init(int count, Provider provider);
  bool IsInitialized() const { return static_cast<bool>(_provider); }
  // For the provider: a row made from this template (a child of the content, by name).
  Row* NewRow(std::string_view templateName);
  int Count() const { return _count; }
  void SetCount(int count, bool resetPosition = false);
  void RefreshShownRows();
  Row* ShownRow(int index) const;
  void JumpTo(int index, float offset = 0);
  void GlideTo(int index, float seconds = 0.5f);

protected:
  void OnLateUpdate() override;

private:
  struct Pool {
    std::string Template;
    std::vector<std::unique_ptr<Row>> Free;
  };
  Ref<ScrollView> _scrollView;
  float _spacing = 0, _paddingStart = 0, _paddingEnd = 0;
  int _count = 0;
  Provider _provider;
  std::vector<Pool> _pools;
  std::vector<std::unique_ptr<Row>> _shown;
};

}  // namespace engine
