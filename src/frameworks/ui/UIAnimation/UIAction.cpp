/*
 * Lets an element react with a sound, an event and a callback, which Invoke can switch on
 * separately; an unset callback is skipped.
 */
#include "frameworks/ui/UIAnimation/UIAction.h"

#include "frameworks/core/Audio/AudioManager.h"

namespace Orvo::UI {

DESCRIBE(UIAction) {
  FIELDS(Event, SoundName);
}

void UIAction::InvokeAction(engine::SceneObject* source) const {
  if (Action) Action(source);
}

void UIAction::Invoke(engine::SceneObject* source, bool invokeEvent, bool invokeAction,
                      bool playSound) const {
  if (playSound) PlaySound();
  if (invokeEvent) InvokeEventListeners();
  if (invokeAction) InvokeAction(source);
}

void UIAction::PlaySound() const {
  PlaySFX(SoundName);
}

UIAction& UIAction::SetAction(engine::Callback<void(engine::SceneObject*)> action) {
  Action = std::move(action);
  return *this;
}

void UIAction::Reset() {
  Event.RemoveAll();
  // Clears the answers that EventListenerCount counts, which are kept apart from the callback
  // below.
  Event.SetAnswers({});
  Action = nullptr;
}

void PlaySFX(const std::string& name) {
  if (name.empty()) return;
  if (auto* audio = AudioManager::Instance()) audio->PlaySFX(name);
}

}  // namespace Orvo::UI
