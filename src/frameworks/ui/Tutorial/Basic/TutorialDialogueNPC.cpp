/*
 * Puts the characters of a dialogue on stage. The manager gives each side its character and marks
 * one side as talking. That side looks the character up by key, hides whoever stood there before
 * and lets the new one take its pose, size and tint. Each side remembers its character between
 * calls, so a later line can swap it or just change its look.
 */
#include "frameworks/ui/Tutorial/Basic/TutorialDialogueNPC.h"

namespace Sorvani::Tutorial {

using namespace engine;

DESCRIBE(TutorialDialogueNPC) {
  FIELDS(_key, _animator, _lstImgs, _talkingScale, _talkingColor, _noTalkingScale, _noTalkingColor);
}
DESCRIBE(TutorialDialogueNPCPosition) {
  FIELDS(_transContainer, _lstNpcs, _objNpcName, _txtNpcName, _npc);
}
DESCRIBE(TutorialDialogueNPCManager) {
  FIELDS(_npcLeft, _npcRight);
}

void TutorialDialogueNPC::Show(SceneObject* container, const std::string& emotion, bool isSpeaking) {
  Owner()->SetActive(true);
  Owner()->SetParent(container);
  Owner()->SetLocalPosition({});
  // An empty emotion leaves the running animation alone.
  if (_animator && !emotion.empty()) _animator->Player().Play(emotion);
  float scale = isSpeaking ? _talkingScale : _noTalkingScale;
  Owner()->SetLocalScale({scale, scale, 1});
  for (const Ref<Graphic>& image : _lstImgs) {
    if (image) image->SetColor(isSpeaking ? _talkingColor : _noTalkingColor);
  }
}

void TutorialDialogueNPC::Hide() {
  Owner()->SetActive(false);
}

void TutorialDialogueNPCPosition::Setup(const std::string& npcKey, const std::string& npcName,
                                        const std::string& emotion, bool isTalking) {
  Owner()->SetActive(true);
  _npcKey = npcKey;
  if (_txtNpcName) _txtNpcName->SetText(npcName);
  TutorialDialogueNPC* next = nullptr;
  for (const Ref<TutorialDialogueNPC>& npc : _lstNpcs) {
    // The first match wins. If no key fits, next stays null and the side stands empty.
    if (!next && npc && npc->Key() == npcKey) next = npc;
  }
  // A character that stays is not switched off in between; it only gets its new emotion and size.
  if (_npc && _npc != next) _npc->Hide();
  _npc = next;
  if (next) next->Show(_transContainer, emotion, isTalking);
  if (_objNpcName) _objNpcName->SetActive(isTalking);
}

void TutorialDialogueNPCPosition::Hide() {
  if (_npc) _npc->Hide();
  if (_objNpcName) _objNpcName->SetActive(false);
  Owner()->SetActive(false);
}

void TutorialDialogueNPCManager::Setup(const DialogueNPCInfo& left, const DialogueNPCInfo& right,
                                       bool speakingSide) {
  auto setUp = [](TutorialDialogueNPCPosition* side, const DialogueNPCInfo& info, bool isTalking) {
    if (!side) return;
    // Hides the whole side, so a name from an earlier line can't linger.
    if (info.Npc.empty()) return side->Hide();
    side->Setup(info.Npc, info.NpcName, info.Emotion, isTalking);
  };
  // False lets the left side talk, true the right; the other one listens.
  setUp(_npcLeft, left, !speakingSide);
  setUp(_npcRight, right, speakingSide);
}

void TutorialDialogueNPCManager::HideAll() {
  if (_npcLeft) _npcLeft->Hide();
  if (_npcRight) _npcRight->Hide();
}

}  // namespace Sorvani::Tutorial
