#pragma once

#include <functional>

#include "engine/base/Callback.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "frameworks/ui/Tutorial/TutorialManager.h"
#include "game/Runtime/Data/VelmoraItem.h"
#include "game/Runtime/UI/Spells/VelmoraSpellInfoPopup.h"

// What a craft has made, and the lesson's step that asks for the first one.

namespace Quillora::UI {

// Shows what a craft has made: while the book's pages still turn, the spell pops out of it and flies to where
// it belongs. Counts real time.
class VelmoraCraftReveal : public engine::Component {
  COMPONENT(VelmoraCraftReveal)
public:
  // `onArrived` is not called if it is stopped on the way.
  void Play(const VelmoraItem& spell, const engine::SceneObject* target, engine::Callback<void()> onArrived);
  void StopAndReset();
  void PlaySoundOf(VelmoraRarity rarity) const;

protected:
  void OnWake() override { StopAndReset(); }
  void OnDisable() override { StopAndReset(); }

private:
  engine::Routine Fly(VelmoraRarity rarity, engine::Ref<const engine::SceneObject> target,
                      engine::Callback<void()> onArrived);
  static void Sparkle(engine::ParticleGraphic* sparkles, engine::Vector3 place);

  engine::Ref<engine::RectTransform> _disc;  // stands where the spell appears
  engine::Ref<engine::Image> _imgRarity, _imgIcon, _imgGlow;
  engine::Ref<engine::ParticleGraphic> _popSparkles, _arrivalSparkles;
  int _popSparklesPerRarity = 3;
  VelmoraSpellRarityColorPalette _glowColors;
  float _appearDelay = 0.68f, _popDuration = 0.16f, _flyDuration = 0.24f;
  float _riseHeight = 110, _flyArcHeight = 70, _endScale = 0.75f;
  std::vector<std::string> _soundsByRarity;

  engine::RoutineHandle _flight;
};

}  // namespace Quillora::UI

namespace Quillora::Tutorial {

// The step in which the player makes his first spell. Its button crafts as the real one does.
class TutorialStepCraft : public engine::Component {
  COMPONENT(TutorialStepCraft)
public:
  void OnBtnCraft();

private:
  engine::Ref<Sorvani::Tutorial::TutorialStep> _step;
};

}  // namespace Quillora::Tutorial
