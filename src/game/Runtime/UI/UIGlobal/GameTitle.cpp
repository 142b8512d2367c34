/*
 * Shows the title for a while, fades it out and destroys its object, all in one routine begun at
 * start. By default that takes 1.3 + 0.3 = 1.6 seconds.
 */
#include "game/Runtime/UI/UIGlobal/GameTitle.h"

#include "engine/ui/Fades.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(GameTitle) {
  FIELDS(_group, _staySeconds, _fadeSeconds);
}

void GameTitle::OnStart() {
  StartRoutine(ShowThenGo());
}

Routine GameTitle::ShowThenGo() {
  co_await RealSeconds(_staySeconds);
  if (_group) {
    // Taps reach the screen below as soon as the fade begins.
    _group->SetBlocksRaycasts(false);
    FadeTo(_group, 0, _fadeSeconds).SetUnscaled();
  }
  co_await RealSeconds(_fadeSeconds);
  Destroy(Owner());
}

}  // namespace Quillora::UI
