#pragma once

#include <functional>
#include <memory>

#include "engine/tween/Tween.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"

namespace engine {

// A list of any length that only has objects for the rows that are visible. They are clones of templates and
// are used again for other rows, so whoever fills a row must set everything anew.
class RecyclingList : public Component {
  COMPONENT(RecyclingList)
public:
  struct Row {
    Ref<SceneObject> Object;
    bool IsInitialized = false;  // for the provider: stays true on this clone once it was set
    int Index = -1;
  };
  // Returns the filled row for an index. Null ends the list there.
  using Provider = std::function<Row*(RecyclingList& list, int index)>;

  void Init(int count, CallbackOwner owner, Provider provider);
  bool IsInitialized() const { return static_cast<bool>(_provider); }
  // For the provider: a row cloned from this template, which is a child of the content.
  Row* NewRow(std::string_view templateName);
  int Count() const { return _count; }
  // Rows that are already shown stay as they are, unless the position is reset.
  void SetCount(int count, bool resetPosition = false);
  void RefreshShownRows();  // asks the provider anew for each
  Row* ShownRow(int index) const;
  void JumpTo(int index, float offset = 0);  // `offset`: where the row begins, from the start of the viewport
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
  float _rowSize = 0;  // length of the first row; all others are assumed to be equal
  Rows _shown;         // by index
  Rows _fresh;         // made by NewRow during the current call of the provider
  Rows _free;
  float _filledFrom = -1, _filledTo = -1;
  bool _filling = false, _fillAgain = false;
};

}  // namespace engine
