/*
 * Tests a scrolled window whose list reuses a handful of row objects for however many rows it has.
 * Each test calls LoadList for the scene, then Init or List->Init with a provider, and then, where
 * needed, moves the view by offset, finger or wheel. Offsets grow towards the list's end, and
 * Frame lets glides and refills go on. Fill makes the rows, directly or wrapped in a test's own
 * provider, and its counters run on through the whole test unless the test resets them.
 */
#include "UiTest.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RecyclingList.h"
#include "engine/ui/ScrollView.h"

using namespace engine;

namespace {

class ScrollingTest : public UiTest {
protected:
  static constexpr Vector2 Middle{540, 960};

  // A window of 400 x 500 with rows of 100 every 110.
  void LoadList() {
    Load(R"({"name": "Canvas", "components": [{"type": "Canvas"}], "children": [
        {"name": "List", "rect": {"size": [400, 500]},
         "components": [{"type": "Image"}, {"type": "Mask"}, {"type": "ScrollView", "Content": "Content"}, {"type": "RecyclingList", "Spacing": 10}],
         "children": [{"name": "Content", "rect": {"anchors": [0, 1, 1, 1], "pivot": [0.5, 1], "size": [0, 0]}, "children": [
           {"name": "Row", "rect": {"anchors": [0, 0.5, 1, 0.5], "size": [0, 100]}, "components": [{"type": "Image"}, {"type": "Button"}]}]}]}]})");
    View = Get<ScrollView>("Canvas/List");
    List = Get<RecyclingList>("Canvas/List");
  }
  RecyclingList::Row* Fill(RecyclingList& list, int index) {
    ++Asked;
    RecyclingList::Row* row = list.NewRow("Row");
    // A reused row comes back already initialized, so its click handler is added once per object.
    // The handler reads row->Index at the moment of the click: an object that served row 3 and now
    // shows row 4997 reports 4997.
    if (!row->IsInitialized) {
      row->IsInitialized = true;
      ++Made;
      row->Object->GetComponent<Button>()->OnClick.Add(Always,
                                                       [this, row] { Clicked.push_back(row->Index); });
    }
    return row;
  }
  void Init(int count) {
    List->Init(count, Always, [this](RecyclingList& list, int index) { return Fill(list, index); });
  }
  std::string Shown() {
    std::string text;
    for (int i = 0; i < List->Count(); ++i) {
      if (List->ShownRow(i)) text += fmt::format("{} ", i);
    }
    return text;
  }
  // The Row that LoadList puts into the content is a child as well, hence the one less.
  int RowObjects() { return View->Content()->Owner()->ChildCount() - 1; }
  float Offset() { return View->Offset().y; }

  ScrollView* View = nullptr;
  RecyclingList* List = nullptr;
  int Asked = 0, Made = 0;
  std::vector<int> Clicked;
};

TEST_F(ScrollingTest, ALongListHasOnlyTheRowsThatAreSeen) {
  LoadList();
  Init(5000);
  EXPECT_EQ(Shown(), "0 1 2 3 4 ");
  // 5000 rows take 110 each, less the gap after the last and the window itself: 550000 - 10 - 500
  // = 549490.
  EXPECT_EQ(View->MaxOffset().y, 5000 * 110 - 10 - 500);
  for (int i = 0; i < 600; ++i) {
    // A step of 913 is longer than the window, so no row stays in sight from one step to the next.
    // The last offset, 599 * 913 = 546887, is still short of the end.
    View->SetOffset({0, static_cast<float>(i) * 913});
    Frame();
  }
  // At an offset of 99 the window reaches to 599 and touches rows 0 to 5, which is the most it
  // can.
  EXPECT_LE(Made, 6);
  EXPECT_EQ(RowObjects(), Made);
  List->JumpTo(4999);
  EXPECT_EQ(Shown(), "4995 4996 4997 4998 4999 ");
  EXPECT_EQ(Box(List->ShownRow(4999)->Object).y, 710);  // at the window's lower edge

  // However often a row was used, its button answers once.
  Tap(Box(List->ShownRow(4997)->Object).Center());
  EXPECT_EQ(Clicked, std::vector<int>{4997});
}

class LifeProbe : public Component {
  COMPONENT(LifeProbe)
public:
  inline static int Switched = 0;
  void OnEnable() override { ++Switched; }
  void OnDisable() override { ++Switched; }
};
DESCRIBE(LifeProbe) {}

TEST_F(ScrollingTest, RefreshingAsksAnewButDisturbsNoRow) {
  LoadList();
  Init(3);
  for (int i = 0; i < 3; ++i) List->ShownRow(i)->Object->AddComponent<LifeProbe>();
  SceneObject* second = List->ShownRow(1)->Object;
  // Reset only after the probes are added, so that whatever adding them counts is left out.
  LifeProbe::Switched = Asked = 0;
  List->RefreshShownRows();
  EXPECT_EQ(Asked, 3);
  EXPECT_EQ(List->ShownRow(1)->Object.Get(), second);
  EXPECT_EQ(LifeProbe::Switched, 0);
  Frame();
  EXPECT_EQ(Asked, 3);  // an unchanged list asks nothing

  List->SetCount(2);
  EXPECT_EQ(Shown(), "0 1 ");
  // Row 2 alone is switched off; the two that stay are not touched.
  EXPECT_EQ(LifeProbe::Switched, 1);
  List->SetCount(0);
  EXPECT_EQ(Shown(), "");
  List->SetCount(3);
  EXPECT_EQ(Shown(), "0 1 2 ");
  EXPECT_EQ(Made, 3);
}

TEST_F(ScrollingTest, AProviderMayEndOrChangeTheList) {
  LoadList();
  List->Init(100, Always,
             [&](RecyclingList& list, int index) { return index < 2 ? Fill(list, index) : nullptr; });
  EXPECT_EQ(Shown(), "0 1 ");
  List->Init(100, Always, [&](RecyclingList& list, int index) {
    // The provider is asked again for rows 1 and 2, when the count is already 3, so the count
    // changes once.
    if (list.Count() == 100) list.SetCount(3);  // while the list is being filled
    return Fill(list, index);
  });
  EXPECT_EQ(Shown(), "0 1 2 ");
  List->Init(3, Always, [&](RecyclingList& list, int index) -> RecyclingList::Row* {
    if (index == 1) throw std::runtime_error("no data");
    return Fill(list, index);
  });
  // The exception ends the filling but doesn't leave Init: the row before it stays, and the next
  // Init works as usual.
  EXPECT_EQ(Shown(), "0 ");
  ExpectedErrors = 1;
  Init(3);
  EXPECT_EQ(Shown(), "0 1 2 ");
}

TEST_F(ScrollingTest, TheContentFollowsTheFingerAndGlidesOn) {
  LoadList();
  Init(100);
  int moved = 0;
  View->OnMoved.Add(Always, [&] { ++moved; });
  auto drag = [](float from, float to) {
    for (int i = 0; i <= 10; ++i) MoveTo(Middle + Vector2(0, Lerp(from, to, static_cast<float>(i) / 10)));
  };
  Press(Middle);
  drag(0, -200);
  EXPECT_NEAR(Offset(), -110, 50);  // beyond the start it follows less and less
  Release(Middle - Vector2(0, 200));
  for (int i = 0; i < 100; ++i) Frame();
  EXPECT_EQ(Offset(), 0);  // and comes back

  Press(Middle);
  drag(0, -200);
  // The finger ends 200 above where it was pressed and the offset is 200, so nothing of the slower
  // way beyond the start is left over.
  drag(-200, 200);
  float released = Offset();
  EXPECT_NEAR(released, 200, 1);
  Release(Middle + Vector2(0, 200));
  EXPECT_TRUE(Clicked.empty());
  Frame();
  EXPECT_GT(Offset(), released + 5);
  Press(Middle);  // on a row: the list stops, and the row isn't meant
  float stopped = Offset();
  Frame();
  EXPECT_EQ(Offset(), stopped);
  Release(Middle);
  EXPECT_TRUE(Clicked.empty());
  Tap(Middle);
  EXPECT_EQ(Clicked.size(), 1u);
  for (int i = 0; i < 10; ++i) Frame();
  moved = 0;
  Frame();
  EXPECT_EQ(moved, 0);
}

TEST_F(ScrollingTest, ItGlidesToARowUntilAFingerTakesOver) {
  LoadList();
  Init(100);
  List->GlideTo(50);
  for (int i = 0; i < 30; ++i) Frame();
  EXPECT_EQ(Offset(), 50 * 110);
  EXPECT_TRUE(List->ShownRow(50));
  List->GlideTo(0);
  for (int i = 0; i < 10; ++i) Frame();
  Press(Middle);
  float stopped = Offset();
  for (int i = 0; i < 10; ++i) Frame();
  EXPECT_EQ(Offset(), stopped);
  Release(Middle);
  View->SetLocked(true);
  Press(Middle);
  MoveTo(Middle + Vector2(0, 300));
  Release(Middle + Vector2(0, 300));
  EXPECT_EQ(Offset(), stopped);
}

TEST_F(ScrollingTest, TheWheelStaysWithinTheEnds) {
  LoadList();
  Init(10);
  Input::AddMouseMove(Middle);
  Input::AddScroll({0, -1});
  Frame();
  EXPECT_GT(Offset(), 50);
  for (int i = 0; i < 20; ++i) Input::AddScroll({0, -1});
  Frame();
  // The range is 10 * 110 - 10 - 500 = 590, which twenty more notches of over 50 each would pass
  // by far.
  EXPECT_EQ(Offset(), View->MaxOffset().y);
  EXPECT_EQ(View->NormalizedPosition(), 1);
  Init(2);  // shorter than the window
  EXPECT_EQ(View->MaxOffset().y, 0);
  Frame();
  EXPECT_EQ(Offset(), 0);
}

}  // namespace
