/*
 * Lists the fields by which the dialogue types are described, from a frame through its options to
 * the frames a choice leads to; a choice item's Parent is left out, so code must set it.
 */
#include "frameworks/ui/offered/DialogueData.h"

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
DESCRIBE(DialogueChoiceItem) {
  FIELDS(Message, LocalizationKey, FrameSequence);
}
DESCRIBE(DialogueMultiChoice) {
  FIELDS(LstItems, IsRunning);
}
DESCRIBE(DialogueOption) {
  FIELDS(Listen, MultiChoices, Input);
}
DESCRIBE(DialogueFrame) {
  FIELDS(NpcTalk, NpcDisplayName, MessageType, Message, LocalizationKey, LstOptions, ActionSequence);
}

}  // namespace Sorvani::Dialogue::Data
