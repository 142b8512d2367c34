// How scripts use the stage editor: ./play tarnholm scene_tool --do "click Buildings; click Rock; picture
// tool.png"
#include "engine/app/Driver.h"
#include "engine/base/Text.h"
#include "engine/scene/World.h"
#include "hexgame/Tools/ToolGui.h"

namespace Tarnholm {

namespace {

// Waits for the control, as it may show up only after some frames. If it doesn't, the answer tells
// a missing tool from an unknown name.
bool Click(std::string_view wanted, std::string& answer) {
  std::string name(wanted);
  ToolGui* gui = nullptr;
  // Looks for the tool anew at each try, since the scene may change during the wait; the code
  // below uses the last find.
  auto isShown = [&] {
    gui = engine::World::FindFirst<ToolGui>();
    return gui && gui->Places().contains(name);
  };
  engine::Driver driver(*engine::Application::Current());
  if (driver.WaitUntil(isShown, 1)) return driver.TapAt(gui->Places().at(name)), true;
  if (!gui) return answer = "there is no tool here", false;
  std::vector<std::string_view> names;
  for (const auto& [known, place] : gui->Places()) names.push_back(known);
  answer = "the tool shows no such control" + engine::DidYouMean(name, names);
  return false;
}

// Initialising this constant adds the step, so nobody has to call anything.
const bool registered = [] {
  engine::Driver::AddStep("click", "a control of the stage editor by its name: click Save CSV", Click);
  return true;
}();

}  // namespace

}  // namespace Tarnholm
