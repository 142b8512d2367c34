/*
 * Points the assets at the game, collects its unset references and resets the process state even
 * if some are found.
 */
#include <gmock/gmock.h>

#include "UnsetReferences.h"
#include "engine/scene/World.h"

namespace Quillora {

TEST(ReferencesTest, NoSceneOrTemplateForgetsOne) {
  engine::Assets::SetGame("game");
  EXPECT_THAT(engine::UnsetReferences().Forgotten(), testing::IsEmpty())
      << "\nSet them, or add a line to tests/may_be_none.txt.";
  engine::ResetProcessState();
}

}  // namespace Quillora
