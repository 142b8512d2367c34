#pragma once

#include <string>

#include "engine/describe/Describe.h"

namespace Sorvani::Tutorial {

// One of the two characters of a dialogue, for one message.
struct DialogueNPCInfo {
  std::string Npc = "Darro";  // key of the character; empty hides this side
  std::string NpcName = "Darro";
  bool UseLocalization = true;
  std::string Emotion;  // a clip; empty: as it was

  DESCRIBED(DialogueNPCInfo)
};

struct DialogueMessage {
  DialogueNPCInfo NpcLeft, NpcRight;
  bool SpeakingSide = false;  // true: the right one speaks
  std::string Content;
  bool UseLocalization = true;
  bool CanQuickSpeak = true;  // a tap completes the text
  bool CanSkip = false;

  DESCRIBED(DialogueMessage)
};

}  // namespace Sorvani::Tutorial
