// How scripts use the stage editor: ./play tarnholm scene_tool --do "click Buildings; click Rock; picture
// tool.png"
#include "engine/app/Driver.h"
#include "engine/base/Text.h"
#include "engine/scene/World.h"
#include "hexgame/Tools/ToolGui.h"

namespace Tarnholm {

namespace {

bool Click(std::string_view name, std::string& answer) {
  ToolGui* gui = engine::World::FindFirst<ToolGui>();
  if (!gui) return answer = "there is no tool here", false;
  auto found = gui->Places().find(std::string(name));
  if (found != gui->Places().end()) {
    engine::Driver(*engine::Application::Current()).TapAt(found->second);
    return true;
  }
  std::vector<std::string_view> names;
  for (const auto& [known, place] : gui->Places()) names.push_back(known);
  answer = "the tool shows no such control" + engine::DidYouMean(name, names);
  return false;
}

const bool registered = [] {
  engine::Driver::AddStep("click", "a control of the stage editor by its name: click Save CSV", Click);
  return true;
}();

}  // namespace

}  // namespace Tarnholm
