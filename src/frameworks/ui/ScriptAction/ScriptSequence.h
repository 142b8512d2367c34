#pragma once

#include "engine/scene/SceneObject.h"
#include "frameworks/ui/ScriptAction/ScriptAction.h"

namespace Sorvani::ScriptAction {

// Runs actions one after another, until one fails. Its run ends with it.
class ScriptSequence : public engine::Object {
public:
  std::vector<std::shared_ptr<ScriptAction>> ListActions;  // some may be none
  ScriptStatus Status = ScriptStatus::Processing;          // of the last run

  ScriptSequence() = default;
  explicit ScriptSequence(const std::vector<ScriptActionJson>& lstJsons) { AddLstJsons(lstJsons); }
  void AddLstJsons(const std::vector<ScriptActionJson>& lstJsons);
  void AddJson(const ScriptActionJson& json) { ListActions.push_back(json.Deserialize()); }

  engine::Task<ScriptStatus> Run(std::any param, CancelSource cancelTokenSource = nullptr);
  // It stops before the next action. The running one notices only if the caller gave the source.
  void Cancel();

private:
  CancelSource _cancelSource;
};

// Marks the scene that scripts may reach.
class ScriptConnectWithCurrentScene : public engine::Component {
  COMPONENT(ScriptConnectWithCurrentScene)
public:
  static ScriptConnectWithCurrentScene* CurrentConnectWithSceneObj();

protected:
  void OnWake() override;
  void OnDestroy() override;
};

}  // namespace Sorvani::ScriptAction
