/*
 * Names the fields of a dialogue message and of its two characters for the engine's descriptions.
 */
#include "frameworks/ui/Tutorial/Basic/DialogueMessage.h"

namespace Sorvani::Tutorial {

DESCRIBE(DialogueNPCInfo) {
  FIELDS(Npc, NpcName, UseLocalization, Emotion);
}
DESCRIBE(DialogueMessage) {
  FIELDS(NpcLeft, NpcRight, SpeakingSide, Content, UseLocalization, CanQuickSpeak, CanSkip);
}

}  // namespace Sorvani::Tutorial
