#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/describe/Describe.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/TextEffects.h"
#include "frameworks/ui/UIAnimation/UIAnimationComponent.h"

// The dialogue box, and the characters who speak in it.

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

// The parts of the dialogue box that come and go with it.
class TutorialDialogueAnim : public engine::Component {
  COMPONENT(TutorialDialogueAnim)
public:
  void Show();
  void Hide(bool instant);

private:
  std::vector<engine::Ref<Orvo::UI::UIAnimationComponent>> _lstAnimComps;
};

// A talk between two characters, one message at a time. At its end, or when the player skips it, it tells its
// caller, who decides when to hide it.
class TutorialDialogue : public engine::Component {
  COMPONENT(TutorialDialogue)
public:
  using Callback = engine::Callback<void()>;

  // An empty list is complete at once.
  void Show(std::vector<DialogueMessage> messages, Callback onComplete = {}, Callback onSkip = {});
  // Gone half a second later, also at once.
  void Hide(bool instant);

  void OnBtnQuickSpeakClick();
  void OnBtnNextClick();
  void OnBtnSkipClick();

private:
  void PlayAMessage(const DialogueMessage& message);
  void CompleteAMessage();
  engine::Routine HideCorountine(bool instant);

  engine::Ref<Utils::TweenDoText> _doTextMessage;
  engine::Ref<engine::SceneObject> _objBtnQuickSpeak, _objBtnNext, _objBtnSkip;
  engine::Ref<Orvo::UI::UIAnimationComponent> _uiAnimArrowNext;
  engine::Ref<TutorialDialogueNPCManager> _npcComp;
  engine::Ref<TutorialDialogueAnim> _animComp;

  std::vector<DialogueMessage> _lstMessages;
  Callback _onComplete, _onSkip;
  size_t _index = 0;
  engine::RoutineHandle _hide;
};

}  // namespace Sorvani::Tutorial
