/*
 * Measures what the interface costs without drawing: a frame with a long list on the screen, and
 * opening such a popup again. Both start a headless application, register the popup as a template,
 * load a small scene with a camera and the UIManager, and show the popup once for a second before
 * the clock counts.
 */
#include <benchmark/benchmark.h>

#include "engine/app/Application.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "frameworks/ui/UIPopup/UIManager.h"

using namespace engine;
using Orvo::UI::UIManager;

namespace {

constexpr double FrameTime = 1.0 / 60;

ApplicationSettings WithoutPicture() {
  ApplicationSettings settings;
  settings.Headless = true;
  settings.Draws = false;
  settings.WindowSize = {1080, 1920};
  return settings;
}

// An interface whose popup "List" holds so many rows of five elements, built from the shared templates.
void LoadInterface(int rows) {
  std::string list;
  for (int i = 0; i < rows; ++i) {
    // Doubled braces are single ones in the result, as fmt takes a lone brace for a placeholder.
    // The comma stands before each row but the first, because JSON allows none after the last.
    list += fmt::format(R"({}{{"name": "Row{}", "template": "Row",
        "children": [{{"name": "BtnSell", "template": "Button", "rect": {{"size": [200, 80]}}}}]}})",
                        i ? "," : "", i);
  }
  Templates::AddText(
      R"({"name": "List", "template": "Popup", "components": [{"type": "UIPopup"}], "children": [
        {"name": "Container", "children": [
          {"name": "List", "rect": {"size": [900, 1400]}, "components": [{"type": "StackLayout"}], "children": [)" +
          list + "]}]}]}",
      "benchmark");
  Scenes::LoadText(R"({"objects": [{"name": "Camera", "components": [{"type": "Camera"}]},
                                   {"name": "UI", "template": "UIManager"}]})",
                   "benchmark");
}

// Looks beneath the popup itself and doesn't check that it is there, so it has to be shown first.
int CountGraphics() {
  return static_cast<int>(
      UIManager::Instance()->GetPopup("List")->Owner()->GetComponentsInChildren<Graphic>().size());
}

void ShownScreen(benchmark::State& state) {
  Application application(WithoutPicture());
  LoadInterface(60);
  application.Step(FrameTime);
  UIManager::ShowPopup("List");
  application.StepFor(1);
  // The middle of the 1080 x 1920 window, so the pointer rests over the interface in each measured
  // frame.
  Input::AddMouseMove({540, 960});
  for (auto _ : state) application.Step(FrameTime);
  state.counters["elements"] = CountGraphics();
}
BENCHMARK(ShownScreen)->Unit(benchmark::kMicrosecond);

// From the wish to the first frame in which the popup is to be seen.
void OpeningAPopupAgain(benchmark::State& state) {
  Application application(WithoutPicture());
  LoadInterface(20);
  application.Step(FrameTime);
  UIManager::ShowPopup("List");
  application.StepFor(1);
  for (auto _ : state) {
    // Hiding the popup and the time it gets to go away are not part of the opening.
    state.PauseTiming();
    UIManager::HideAllPopups(true);
    application.StepFor(0.1);
    state.ResumeTiming();
    UIManager::ShowPopup("List");
    application.Step(FrameTime);
    application.Step(FrameTime);
    // The rest of the opening runs uncounted, so the next round hides a popup that has settled.
    // The timer must run again when the round ends.
    state.PauseTiming();
    application.StepFor(1);
    state.ResumeTiming();
  }
  state.counters["elements"] = CountGraphics();
}
BENCHMARK(OpeningAPopupAgain)->Unit(benchmark::kMicrosecond);

}  // namespace
