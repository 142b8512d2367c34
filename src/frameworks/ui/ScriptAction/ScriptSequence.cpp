/*
 * Runs script actions in order and remembers which scene scripts may reach. Run looks for
 * cancellation before each action and stops at the first that fails; Cancel reaches it through the
 * shared source.
 */
#include "frameworks/ui/ScriptAction/ScriptSequence.h"

#include "engine/base/Log.h"

namespace Sorvani::ScriptAction {

using namespace engine;

DESCRIBE(ScriptConnectWithCurrentScene) {}

void ScriptSequence::AddLstJsons(const std::vector<ScriptActionJson>& lstJsons) {
  for (const ScriptActionJson& json : lstJsons) AddJson(json);
}

Task<ScriptStatus> ScriptSequence::Run(std::any param, CancelSource cancelTokenSource) {
  // Without a source from the caller it makes its own, so that Cancel still has one to use.
  CancelSource watched = cancelTokenSource ? cancelTokenSource : std::make_shared<CancellationSource>();
  _cancelSource = watched;
  // A copy, so that changes to the list during a wait don't disturb this run.
  std::vector<std::shared_ptr<ScriptAction>> actions = ListActions;
  for (const std::shared_ptr<ScriptAction>& action : actions) {
    if (watched->IsCancelled()) throw TaskCancelled();
    if (!action) {
      Log::Error("Has action is null");
      continue;
    }
    co_await action->Run(param, cancelTokenSource);
    if (action->Status() == ScriptStatus::Fail) co_return Status = ScriptStatus::Fail;
  }
  co_return Status = ScriptStatus::Complete;
}

void ScriptSequence::Cancel() {
  if (_cancelSource) _cancelSource->Cancel();
}

namespace {
Ref<ScriptConnectWithCurrentScene> current;
}

ScriptConnectWithCurrentScene* ScriptConnectWithCurrentScene::CurrentConnectWithSceneObj() {
  return current;
}

void ScriptConnectWithCurrentScene::OnWake() {
  current = this;
}

void ScriptConnectWithCurrentScene::OnDestroy() {
  // If another scene's mark has woken meanwhile, it has to stay.
  if (current == this) current = nullptr;
}

}  // namespace Sorvani::ScriptAction
