/*
 * Loads scenes whose components have odd sizes or lack what they refer to, and steps each a few
 * times. Passing means that they load and that nothing crashes on the way.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "engine/app/Application.h"
#include "engine/scene/Scenes.h"

using namespace engine;

// Scenes that once brought the game down, found by loading many thousands of randomly broken ones.
TEST(BrokenScene, StillPlays) {
  ApplicationSettings settings;
  settings.Headless = true;
  settings.WindowSize = {270, 480};
  Application application(settings);
  for (const char* components : {
           R"({ "type": "Label", "Text": "x", "Style": { "Size": 0, "Outline": 5 } })",
           R"({ "type": "Label", "Text": "x", "Style": { "Size": -40 } })",
           R"({ "type": "MotionPage", "Cell": "." })",
           R"({ "type": "LibraryPage" })",
           R"({ "type": "MagicPage", "Foes": [] })",
           R"({ "type": "RecyclingList" }, { "type": "ScrollView", "Content": "." })",
       }) {
    // fmt turns doubled braces into single ones, so just the bare {} is filled in. The text goes
    // into an array, which is why the last entry can bring two components with a comma between
    // them.
    ASSERT_TRUE(Scenes::LoadText(fmt::format(R"({{ "objects": [
        {{ "name": "Canvas", "rect": {{}}, "components": [ {{ "type": "Canvas" }} ],
           "children": [ {{ "name": "Child", "rect": {{}}, "components": [ {} ] }} ] }},
        {{ "name": "Breathe", "components": [ {{ "type": "Breathe" }}, {{ "type": "Button" }} ] }} ] }})",
                                             components),
                                 "broken"));
    for (int i = 0; i < 3; ++i) application.Step(0.1);
  }
}
