/*
 * Times the UI's work per frame on a popup with 50 rows, and on a recycling list with 100,000.
 * LoadScreen builds the popup from JSON, and most benchmarks then change one thing per frame
 * before calling Frame: nothing at all, the column's position, the rows' sizes, or a whole copy of
 * the popup. Only ComposedScreen also builds the vertices. Each starts from a reset process and
 * resets it again at the end, so that no screen is left for the next one.
 */
#include <benchmark/benchmark.h>

#include "engine/app/Application.h"
#include "engine/app/Device.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Screen.h"
#include "engine/inner/Composer.h"
#include "engine/inner/DrawData.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/time/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RecyclingList.h"
#include "engine/ui/ScrollView.h"

using namespace engine;

namespace {

// Six elements per row: the row itself, Icon, Frame, Name, Level and Chance. The two numbers give
// 300 elements for the counter and must follow the JSON below.
constexpr int Rows = 50, PerRow = 6;

// A popup's list: 50 rows in a column, each a button with a picture, an icon and three texts.
void LoadScreen() {
  ResetProcessState();
  Device::SetScreen({1080, 1920}, {0, 0, 1080, 1920}, 258);
  std::string rows;
  for (int i = 0; i < Rows; ++i) {
    // A comma goes before each row but the first, as JSON allows none after the last.
    rows += i ? "," : "";
    rows +=
        R"({"name": "Row", "rect": {"size": [1000, 34]}, "components": [{"type": "Image", "Sprite": "ui_row", "Type": "Sliced"}, {"type": "Button"}],
      "children": [
        {"name": "Icon", "rect": {"anchors": "MiddleLeft", "size": [30, 30]}, "components": [{"type": "Image", "Sprite": "icon_gem"}]},
        {"name": "Frame", "rect": {"anchors": "stretch"}, "components": [{"type": "Image", "Color": "#FFFFFF20", "RaycastTarget": false}]},
        {"name": "Name", "rect": {"size": [400, 34]}, "components": [{"type": "Label", "Text": "Ember Bolt", "Style": {"Size": 24, "Outline": 3}}]},
        {"name": "Level", "rect": {"anchors": "MiddleRight", "size": [100, 34]}, "components": [{"type": "Label", "Text": "Lv.12", "Style": {"Size": 24}}]},
        {"name": "Chance", "rect": {"anchors": "MiddleRight", "size": [100, 34]}, "components": [{"type": "Label", "Text": "1.25%", "Style": {"Size": 24}}]}]})";
  }
  Scenes::LoadText(R"({"objects": [{"name": "Canvas", "components": [{"type": "Canvas"}], "children": [
      {"name": "Popup", "rect": {"anchors": "stretch"}, "components": [{"type": "Canvas"}, {"type": "CanvasGroup"}], "children": [
        {"name": "List", "rect": {"size": [1000, 1800]}, "components": [{"type": "StackLayout"}], "children": [)" +
                       rows + "]}]}]}]}",
                   "benchmark");
}

// All that the UI does in a frame besides drawing.
void Frame() {
  Application::Advance(0.016);
}

void UnchangedScreen(benchmark::State& state) {
  LoadScreen();
  // One frame ahead of the loop, so the first layout of the new screen isn't timed.
  Frame();
  Input::AddMouseMove({540, 960});  // a mouse is over it
  for (auto _ : state) Frame();
  state.counters["elements"] = Rows * PerRow;
  ResetProcessState();
}
BENCHMARK(UnchangedScreen)->Unit(benchmark::kMicrosecond);

// The same with all vertices laid ready for the graphics driver.
void ComposedScreen(benchmark::State& state) {
  constexpr Vector2 size{1080, 1920};
  LoadScreen();
  Screen::Open({ScreenKind::Picture, "", size});
  Frame();
  auto atlas = std::make_unique<Atlas>();
  // The list works on this atlas and not on the screen's own, so the loop below has to fill it.
  DrawList list(*atlas);
  // Composes at least once and repeats for as long as LoadMissing reports true, which keeps that
  // loading out of the timed loop.
  do {
    atlas->BeginFrame(1);
    ComposeFrame(list, size);
  } while (atlas->LoadMissing());
  for (auto _ : state) {
    Frame();
    ComposeFrame(list, size);
  }
  state.counters["quads"] = list.GetParts().QuadCount;
  ResetProcessState();
  atlas.reset();
  Screen::Close();
}
BENCHMARK(ComposedScreen)->Unit(benchmark::kMicrosecond);

void HiddenScreen(benchmark::State& state) {
  LoadScreen();
  // Switches off only the drawing of the popup's canvas; its objects stay active, and Frame still
  // runs over them.
  World::Find("Canvas/Popup")->GetComponent<Canvas>()->SetDrawn(false);
  for (auto _ : state) Frame();
  ResetProcessState();
}
BENCHMARK(HiddenScreen)->Unit(benchmark::kMicrosecond);

// The whole column moves, as while a popup slides in.
void MovingScreen(benchmark::State& state) {
  LoadScreen();
  RectTransform* list = World::Find("Canvas/Popup/List")->GetRect();
  float x = 0;
  for (auto _ : state) {
    // A slightly different position in each frame, so there is a real change to handle.
    list->SetAnchoredPosition({x += 0.01f, 0});
    Frame();
  }
  ResetProcessState();
}
BENCHMARK(MovingScreen)->Unit(benchmark::kMicrosecond);

// Every row is switched off and on again and gets another size, as when a list is filled.
void RefilledScreen(benchmark::State& state) {
  LoadScreen();
  SceneObject* list = World::Find("Canvas/Popup/List");
  float height = 34;
  for (auto _ : state) {
    // Alternates between 34 and 35, because setting the same height again would be no change.
    height = height == 34 ? 35 : 34;
    for (SceneObject* row : list->Children()) {
      row->SetActive(false);
      row->SetActive(true);
      row->GetRect()->SetSizeDelta({1000, height});
    }
    Frame();
  }
  ResetProcessState();
}
BENCHMARK(RefilledScreen)->Unit(benchmark::kMicrosecond);

void OpeningScreen(benchmark::State& state) {
  LoadScreen();
  SceneObject* popup = World::Find("Canvas/Popup");
  SceneObject* canvas = World::Find("Canvas");
  for (auto _ : state) {
    SceneObject* copy = Clone(popup, canvas);
    Frame();
    Destroy(copy);
    // Carries out the destruction within the same pass, so that copies don't pile up under the
    // canvas. Cloning, one frame and removal are thus timed together.
    World::RunDestruction();
  }
  ResetProcessState();
}
BENCHMARK(OpeningScreen)->Unit(benchmark::kMicrosecond);

void ScrollingFarInALongList(benchmark::State& state) {
  ResetProcessState();
  Scenes::LoadText(R"({"objects": [{"name": "Canvas", "components": [{"type": "Canvas"}], "children": [
      {"name": "List", "rect": {"size": [1000, 1500]}, "components": [{"type": "Image"}, {"type": "ScrollView", "Content": "Content"}, {"type": "RecyclingList"}],
       "children": [{"name": "Content", "rect": {"anchors": [0, 1, 1, 1], "pivot": [0.5, 1]}, "children": [
         {"name": "Row", "rect": {"anchors": [0, 1, 1, 1], "size": [0, 100]}, "components": [{"type": "Image"}], "children": [
           {"name": "Name", "rect": {"size": [400, 34]}, "components": [{"type": "Label"}]}]}]}]}]}]})",
                   "benchmark");
  auto* list = World::Find("Canvas/List")->GetComponent<RecyclingList>();
  auto* view = World::Find("Canvas/List")->GetComponent<ScrollView>();
  // Fills a row for the index it is given. Child(0) is the Name object in the JSON above, so the
  // order of the row's children matters here.
  list->Init(100000, Always, [](RecyclingList& owner, int index) {
    RecyclingList::Row* row = owner.NewRow("Row");
    row->Object->Child(0)->GetComponent<Label>()->SetText(std::to_string(index));
    return row;
  });
  float offset = 0;
  for (auto _ : state) {
    // Rows are 100 high, so 100,000 of them take up 10 million; going back to 0 after 9 million
    // stays within that. It takes about 69,000 frames to get there.
    offset = offset > 9e6f ? 0 : offset + 130;  // one or two new rows a frame
    view->SetOffset({0, offset});
    Frame();
  }
  // The row that serves as the pattern is a child of Content as well and isn't a clone.
  state.counters["clones"] = view->Content()->Owner()->ChildCount() - 1;
  ResetProcessState();
}
BENCHMARK(ScrollingFarInALongList)->Unit(benchmark::kMicrosecond);

}  // namespace
