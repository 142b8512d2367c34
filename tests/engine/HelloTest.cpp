/*
 * Runs a whole headless application with one component of its own, from the JSON scene to the
 * turned object.
 */
#include <gtest/gtest.h>

#include "engine/app/Application.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/time/Time.h"

// A first program, quoted in docs/architecture.md.

namespace engine {

class Spinner : public Component {
  COMPONENT(Spinner)
protected:
  void OnUpdate() override { Owner()->SetRotation(Owner()->Rotation() + _speed * Time::Delta()); }

private:
  float _speed = 90;  // degrees a second
};
DESCRIBE(Spinner) {
  // The scene gives this field as "Speed", without the underscore.
  FIELDS(_speed);
}

TEST(HelloTest, AStarTurns) {
  Application application({.Headless = true, .Draws = false});
  ASSERT_TRUE(Scenes::LoadText(R"({ "objects": [
    { "name": "Star", "components": [ { "type": "Spinner", "Speed": 45 } ] }
  ] })",
                               "hello"));
  application.StepFor(2);
  // 45 degrees a second for 2 seconds make 90; the tolerance allows for a frame more or less.
  EXPECT_NEAR(World::Find("Star")->Rotation(), 90, 1);
}

}  // namespace engine
