/*
 * Fails if a scene or template of hexgame leaves a reference unset without an entry in
 * tests/may_be_none.txt.
 */
#include <gmock/gmock.h>

#include "UnsetReferences.h"
#include "engine/scene/World.h"

namespace Tarnholm {

TEST(ReferencesTest, NoSceneOrTemplateForgetsOne) {
  engine::Assets::SetGame("hexgame");
  EXPECT_THAT(engine::UnsetReferences().Forgotten(), testing::IsEmpty())
      << "\nSet them, or add a line to tests/may_be_none.txt.";
  engine::ResetProcessState();
}

}  // namespace Tarnholm
