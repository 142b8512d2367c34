/*
 * Runs steps of a staged scene as tasks: a group starts its actions together, and a pause step
 * waits before it sets the battle's pause flag.
 */
#include "TDFramework/CPI/CPIAction.h"

#include "TDFramework/Core/TDObjectManager.h"

namespace TD {

DESCRIBE(CPIAction) {
  FIELDS(_delay);
  METHODS(Run);
}
DESCRIBE(CPIActionMulti) {
  BASE(CPIAction);
  FIELDS(_lstActions);
}
DESCRIBE(CPIBattlePause) {
  BASE(CPIAction);
  FIELDS(_pause);
}

engine::Task<> CPIActionMulti::Run() {
  std::vector<engine::Task<>> running;
  // Goes over a copy, so an action that changes the list while it starts can't upset the loop.
  for (const engine::Ref<CPIAction>& action : std::vector(_lstActions)) {
    if (action) running.push_back(action->Run());
  }
  co_await engine::WhenAll(std::move(running));
}

void CPIActionMulti::GetActions() {
  _lstActions.clear();
  for (engine::SceneObject* child : Owner()->Children()) {
    if (auto* action = child->GetComponent<CPIAction>()) _lstActions.emplace_back(action);
  }
}

engine::Task<> CPIBattlePause::Run() {
  co_await engine::Delay(_delay);
  // Asked for after the delay, as the battle may have gone meanwhile.
  if (TDObjectManager* battle = TDObjectManager::Instance()) battle->IsPause = _pause;
}

}  // namespace TD
