#pragma once

#include <memory>
#include <string>
#include <vector>

#include "frameworks/ui/offered/ScriptAction.h"

// Branching conversations, as their authors write them. Nothing here plays them.

namespace Sorvani::Dialogue::Data {

struct DialogueFrame;
struct DialogueMultiChoice;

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
