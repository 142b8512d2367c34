#pragma once

#include <any>
#include <memory>
#include <string>
#include <vector>

#include "engine/describe/Describe.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Task.h"

// Actions in a row, and the data of a dialogue.

namespace Sorvani::Dialogue::Data {
struct DialogueFrame;
struct DialogueMultiChoice;
}  // namespace Sorvani::Dialogue::Data

namespace Sorvani::ScriptAction {

class ScriptAction;

enum class ScriptStatus { Processing, Complete, Fail };

// Cancels a running script; none if nobody wants to.
using CancelSource = std::shared_ptr<engine::CancellationSource>;

// The stored form of an action: its kind, and its fields as JSON.
class ScriptActionJson {
public:
  std::string Type, JsonData;

  // Kinds must be registered before scripts are read. A kind is a described class derived from ScriptAction.
  template <class T>
  static void Register(const std::string& type) {
    Register(type, engine::TypeOf<T>(),
             []() -> std::unique_ptr<ScriptAction> { return std::make_unique<T>(); });
  }

  // None, with the reason in the log, if the kind is unknown or the text can't be read.
  static std::unique_ptr<ScriptAction> Deserialize(const std::string& type, const std::string& json);
  std::unique_ptr<ScriptAction> Deserialize() const { return Deserialize(Type, JsonData); }
  // None unless the stored kind is the full dotted name of T. Throws if something else is registered for it.
  template <class T>
  std::unique_ptr<T> Deserialize() const {
    if (engine::TypeOf<T>().Name != Type) return nullptr;
    std::unique_ptr<ScriptAction> action = Deserialize();
    if (!action) return nullptr;
    T& found = dynamic_cast<T&>(*action);
    action.release();
    return std::unique_ptr<T>(&found);
  }

  DESCRIBED(ScriptActionJson)
private:
  using Maker = std::unique_ptr<ScriptAction> (*)();
  static void Register(const std::string& type, const engine::Type& description, Maker make);
};

// One step of a script. Derive from it, call the base's Run first, and end with Complete or Cancel. A run
// ends with its action.
class ScriptAction : public engine::Object {
public:
  int DelayMs = 0;  // for the kinds that wait

  ScriptStatus Status() const { return _status; }

  virtual engine::Task<> Run(std::any param, CancelSource cancelTokenSource);
  virtual void Complete() { _status = ScriptStatus::Complete; }
  virtual void Cancel() { _status = ScriptStatus::Fail; }
  virtual ScriptActionJson ExportData() const = 0;

  DESCRIBED(ScriptAction)
private:
  ScriptStatus _status = ScriptStatus::Processing;
};

// Runs several at once, and succeeds if all of them do.
class ScriptMultiAction : public ScriptAction {
public:
  std::vector<ScriptActionJson> ListActionJsons;

  engine::Task<> Run(std::any param, CancelSource cancelTokenSource) override;
  ScriptActionJson ExportData() const override;
  DESCRIBED(ScriptMultiAction)
};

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

namespace Sorvani::Dialogue::Data {

// Branching conversations, as their authors write them. Nothing here plays them.

struct DialogueNPC {
  std::string NpcName;
  int SlotIndex = 0;  // place on the screen
  std::string Emo;

  DESCRIBED(DialogueNPC)
};

struct DialogueFrameSequence {
  std::vector<DialogueFrame> LstFrames;

  DESCRIBED(DialogueFrameSequence)
};

struct DialogueListen {
  std::vector<DialogueNPC> LstNpcs;

  DESCRIBED(DialogueListen)
};

struct DialogueInput {
  std::string InputType;

  DESCRIBED(DialogueInput)
};

struct DialogueChoiceItem {
  std::string Message, LocalizationKey;
  std::shared_ptr<DialogueFrameSequence> FrameSequence;  // what this choice leads to
  std::weak_ptr<DialogueMultiChoice> Parent;             // not stored: the choice that holds the item

  DESCRIBED(DialogueChoiceItem)
};

struct DialogueMultiChoice {
  std::vector<DialogueChoiceItem> LstItems;
  bool IsRunning = false;

  DESCRIBED(DialogueMultiChoice)
};

struct DialogueOption {
  std::shared_ptr<DialogueListen> Listen;
  std::shared_ptr<DialogueMultiChoice> MultiChoices;
  std::shared_ptr<DialogueInput> Input;

  DESCRIBED(DialogueOption)
};

// One line of a speaker, and what may follow.
struct DialogueFrame {
  std::shared_ptr<DialogueNPC> NpcTalk;
  std::string NpcDisplayName, MessageType, Message;
  std::string LocalizationKey;  // of the message
  std::vector<DialogueOption> LstOptions;
  std::optional<std::vector<ScriptAction::ScriptActionJson>> ActionSequence;

  DESCRIBED(DialogueFrame)
};

}  // namespace Sorvani::Dialogue::Data
