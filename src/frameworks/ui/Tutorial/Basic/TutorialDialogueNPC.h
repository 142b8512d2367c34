#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Label.h"
#include "engine/ui/RigGraphic.h"
#include "frameworks/ui/Tutorial/Basic/DialogueMessage.h"

namespace Sorvani::Tutorial {

// A character of a dialogue: large and bright while it speaks, smaller and grey while it listens.
class TutorialDialogueNPC : public engine::Component {
  COMPONENT(TutorialDialogueNPC)
public:
  const std::string& Key() const { return _key; }
  void Show(engine::SceneObject* container, const std::string& emotion, bool isSpeaking);
  void Hide();

private:
  std::string _key;
  engine::Ref<engine::RigGraphic> _animator;  // may be none
  std::vector<engine::Ref<engine::Graphic>> _lstImgs;
  float _talkingScale = 1, _noTalkingScale = 0.7f;
  engine::Color _talkingColor, _noTalkingColor{0.5f, 0.5f, 0.5f, 1};
};

// One side of the dialogue: the characters that may stand there, and a plate with the speaker's name.
class TutorialDialogueNPCPosition : public engine::Component {
  COMPONENT(TutorialDialogueNPCPosition)
public:
  const std::string& NpcKey() const { return _npcKey; }
  void Setup(const std::string& npcKey, const std::string& npcName, const std::string& emotion,
             bool isTalking);
  void Hide();

private:
  engine::Ref<engine::SceneObject> _transContainer;
  std::vector<engine::Ref<TutorialDialogueNPC>> _lstNpcs;
  engine::Ref<engine::SceneObject> _objNpcName;
  engine::Ref<engine::Label> _txtNpcName;
  engine::Ref<TutorialDialogueNPC> _npc;  // who stands there

  std::string _npcKey;
};

class TutorialDialogueNPCManager : public engine::Component {
  COMPONENT(TutorialDialogueNPCManager)
public:
  virtual void Setup(const DialogueNPCInfo& left, const DialogueNPCInfo& right, bool speakingSide);
  void HideAll();

private:
  engine::Ref<TutorialDialogueNPCPosition> _npcLeft, _npcRight;
};

}  // namespace Sorvani::Tutorial
