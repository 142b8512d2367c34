/*
 * Rebuilds script actions from a kind and JSON text, and runs them side by side or in a row. A
 * registry maps each kind to its type description and factory, so kinds have to be registered
 * before anything is deserialized. Actions report their result through a status, which the runners
 * read after waiting for the run. The rest marks the current scene for scripts and describes the
 * stored fields of dialogues.
 */
#include "frameworks/ui/offered/ScriptAction.h"

#include <map>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/data/Json.h"

namespace Sorvani::ScriptAction {

using namespace engine;

DESCRIBE(ScriptActionJson) {
  FIELDS(Type, JsonData);
}
DESCRIBE(ScriptAction) {
  FIELDS(DelayMs);
}
DESCRIBE(ScriptMultiAction) {
  BASE(ScriptAction);
  FIELDS(ListActionJsons);
}
DESCRIBE(ScriptConnectWithCurrentScene) {}

namespace {

struct KindOfAction {
  const engine::Type* Description;
  std::unique_ptr<ScriptAction> (*Make)();
};
std::map<std::string, KindOfAction>& Kinds() {
  // Allocated on first use and never deleted, so registration works during static initialization
  // and no destructor runs at exit.
  static auto& kinds = *new std::map<std::string, KindOfAction>;
  return kinds;
}
const ProcessState forgetScriptAction([] { Kinds().clear(); });

}  // namespace

void ScriptActionJson::Register(const std::string& type, const engine::Type& description, Maker make) {
  // Registering a kind again replaces the earlier entry.
  Kinds()[type] = {&description, make};
}

std::unique_ptr<ScriptAction> ScriptActionJson::Deserialize(const std::string& type,
                                                            const std::string& json) {
  auto kind = Kinds().find(type);
  if (kind == Kinds().end()) {
    Log::Error("No action  type " + type);
    return nullptr;
  }
  std::unique_ptr<ScriptAction> action = kind->second.Make();
  std::string error;
  // The cast to void* yields the address of the complete object, which the description of the
  // derived type needs; the ScriptAction base may lie elsewhere in it.
  if (FromJson(*kind->second.Description, dynamic_cast<void*>(action.get()), json, error)) return action;
  Log::Error(error);
  return nullptr;
}

Task<> ScriptAction::Run(std::any, CancelSource) {
  // Clears the result of an earlier run, so an action that runs again doesn't start out as
  // Complete or Fail.
  _status = ScriptStatus::Processing;
  co_return;
}

namespace {
// Keeps the action while it runs, whatever becomes of those who wait for it.
Task<> RunToItsEnd(std::shared_ptr<ScriptAction> action, std::any param, CancelSource cancelTokenSource) {
  co_await action->Run(std::move(param), std::move(cancelTokenSource));
}
}  // namespace

Task<> ScriptMultiAction::Run(std::any param, CancelSource cancelTokenSource) {
  co_await ScriptAction::Run(param, cancelTokenSource);
  std::vector<std::shared_ptr<ScriptAction>> actions;
  std::vector<Task<>> runs;
  for (const ScriptActionJson& stored : ListActionJsons) {
    std::shared_ptr<ScriptAction> action = stored.Deserialize();
    // An action that can't be read is logged and left out; it doesn't make the whole fail.
    if (!action) continue;
    actions.push_back(action);
    runs.push_back(RunToItsEnd(action, param, cancelTokenSource));
  }
  co_await WhenAll(std::move(runs));
  for (const std::shared_ptr<ScriptAction>& action : actions) {
    // Stricter than a sequence: an action that ended without calling Complete or Cancel is still
    // Processing, and counts as a failure here.
    if (action->Status() != ScriptStatus::Complete) co_return Cancel();
  }
  Complete();
}

ScriptActionJson ScriptMultiAction::ExportData() const {
  ScriptActionJson stored;
  // Deserialize finds this again only if the class is registered under the same name.
  stored.Type = "MultiActions";
  stored.JsonData = ToJson(*this);
  return stored;
}

void ScriptSequence::AddLstJsons(const std::vector<ScriptActionJson>& lstJsons) {
  for (const ScriptActionJson& json : lstJsons) AddJson(json);
}

Task<ScriptStatus> ScriptSequence::Run(std::any param, CancelSource cancelTokenSource) {
  // The local pointer ties this run to its own source, even if a later Run replaces _cancelSource.
  CancelSource watched = cancelTokenSource ? cancelTokenSource : std::make_shared<CancellationSource>();
  _cancelSource = watched;
  // A copy, so that adding actions during the run can't invalidate the loop; they wait for the
  // next run.
  std::vector<std::shared_ptr<ScriptAction>> actions = ListActions;
  for (const std::shared_ptr<ScriptAction>& action : actions) {
    // Cancelling leaves by exception, and Status keeps the value it had.
    if (watched->IsCancelled()) throw TaskCancelled();
    if (!action) {
      Log::Error("Has action is null");
      continue;
    }
    co_await action->Run(param, cancelTokenSource);
    // Only Fail stops the row; an action still at Processing lets the next one start.
    if (action->Status() == ScriptStatus::Fail) co_return Status = ScriptStatus::Fail;
  }
  co_return Status = ScriptStatus::Complete;
}

void ScriptSequence::Cancel() {
  // Before the first run there is no source, and nothing happens.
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
  // Another scene's mark may have woken before this one is destroyed, and must not be cleared.
  if (current == this) current = nullptr;
}

}  // namespace Sorvani::ScriptAction

namespace Sorvani::Dialogue::Data {

DESCRIBE(DialogueNPC) {
  FIELDS(NpcName, SlotIndex, Emo);
}
DESCRIBE(DialogueFrameSequence) {
  FIELDS(LstFrames);
}
DESCRIBE(DialogueListen) {
  FIELDS(LstNpcs);
}
DESCRIBE(DialogueInput) {
  FIELDS(InputType);
}
// Parent isn't listed, so whoever reads an item has to set it.
DESCRIBE(DialogueChoiceItem) {
  FIELDS(Message, LocalizationKey, FrameSequence);
}
DESCRIBE(DialogueMultiChoice) {
  FIELDS(LstItems, IsRunning);
}
DESCRIBE(DialogueOption) {
  FIELDS(Listen, MultiChoices, Input);
}
// Frames nest through their options: a choice's item holds a further sequence of frames.
DESCRIBE(DialogueFrame) {
  FIELDS(NpcTalk, NpcDisplayName, MessageType, Message, LocalizationKey, LstOptions, ActionSequence);
}

}  // namespace Sorvani::Dialogue::Data
