#pragma once

#include <functional>
#include <memory>

#include "engine/tween/Tween.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"

namespace engine {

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
