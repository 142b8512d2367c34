/*
 * Shows a crafted spell as a disc that pops up, flies along an arc and lands on a target, and lets
 * the tutorial press the real craft button. Play sets sprites, colors and sparkles, then starts a
 * single routine that does the moving. A new Play or StopAndReset ends that routine and hides the
 * disc.
 */
#include "game/Runtime/UI/Gameplay/VelmoraCraftReveal.h"

#include "engine/time/Time.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"
#include "game/Runtime/UI/CommonControls.h"
#include "game/Runtime/UI/Effects/UIFlyEffect.h"
#include "game/Runtime/UI/Gameplay/VelmoraGameplayPopup.h"
#include "game/Runtime/UI/Popups.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(VelmoraCraftReveal) {
  FIELDS(_disc, _imgRarity, _imgIcon, _imgGlow, _popSparkles, _arrivalSparkles, _popSparklesPerRarity,
         _glowColors, _appearDelay, _popDuration, _flyDuration, _riseHeight, _flyArcHeight, _endScale,
         _soundsByRarity);
}

void VelmoraCraftReveal::StopAndReset() {
  StopRoutine(_flight);
  if (!_disc) return;
  _disc->SetAnchoredPosition({});
  _disc->Owner()->SetActive(false);
}

void VelmoraCraftReveal::Play(const VelmoraItem& spell, const SceneObject* target,
                              Callback<void()> onArrived) {
  StopAndReset();
  // The earlier flight has been stopped by now. If this one can't start, its callback isn't called
  // either.
  if (!_disc || !target || !IsActiveAndEnabled()) return;
  ShowSprite(_imgRarity, CommonIcons::RarityDisc(&spell));
  ShowSprite(_imgIcon, CommonIcons::SpellIcon(&spell));
  const VelmoraRarity rarity = spell.GetRarity();
  const Color color = _glowColors.GetColor(rarity);
  // Takes the color of the rarity but keeps the opacity that the image has in the scene.
  if (_imgGlow) _imgGlow->SetColor(color.WithAlpha(_imgGlow->GetColor().a));
  if (_popSparkles) {
    _popSparkles->Settings.StartColor = color;
    _popSparkles->Settings.EndColor = color.WithAlpha(0);
    // Rarer spells throw more sparks: 3 per rarity and a rarity of value 4 make 12.
    _popSparkles->Settings.Burst = _popSparklesPerRarity * static_cast<int>(rarity);
  }
  _flight = StartRoutine(Fly(rarity, target, std::move(onArrived)));
}

void VelmoraCraftReveal::PlaySoundOf(VelmoraRarity rarity) const {
  // Rarities count from 1 here, so value 1 plays the first sound. Value 0 wraps around to a huge
  // number, which the check below turns away.
  const auto sound = static_cast<size_t>(rarity) - 1;
  if (sound < _soundsByRarity.size()) Orvo::UI::PlaySFX(_soundsByRarity[sound]);
}

Routine VelmoraCraftReveal::Fly(VelmoraRarity rarity, Ref<const SceneObject> target,
                                Callback<void()> onArrived) {
  co_await RealSeconds(_appearDelay);
  PlaySoundOf(rarity);

  SceneObject* disc = _disc->Owner();
  disc->SetActive(true);
  Sparkle(_popSparkles, disc->Position());
  const Vector2 top{0, _riseHeight};
  for (float elapsed = 0; elapsed < _popDuration; elapsed += Time::RealDelta()) {
    const float t = elapsed / _popDuration;
    // OutBack swings past full size before it settles.
    disc->SetLocalScale(Evaluate(Ease::OutBack, t));
    _disc->SetAnchoredPosition(Lerp({}, top, Evaluate(Ease::OutQuad, t)));
    co_await NextFrame();
  }

  // The target's place is read once, after the pop, in the space of the disc's parent. A target
  // that moves during the flight is not followed.
  const Vector2 end = disc->Parent()->ToLocal(target->Position()).XY();
  for (float elapsed = 0; elapsed < _flyDuration; elapsed += Time::RealDelta()) {
    const float t = Evaluate(Ease::InQuad, elapsed / _flyDuration);
    _disc->SetAnchoredPosition(ArcPoint(top, end, _flyArcHeight, t));
    disc->SetLocalScale(Lerp(1, _endScale, t));
    co_await NextFrame();
  }

  // The disc is hidden and back at its start before the callback runs.
  disc->SetActive(false);
  _disc->SetAnchoredPosition({});
  Sparkle(_arrivalSparkles, target->Position());
  if (onArrived) onArrived();
}

void VelmoraCraftReveal::Sparkle(ParticleGraphic* sparkles, Vector3 place) {
  if (!sparkles) return;
  sparkles->Owner()->SetPosition(place);
  sparkles->Play();
}

}  // namespace Quillora::UI

namespace Quillora::Tutorial {

DESCRIBE(TutorialStepCraft) {
  FIELDS(_step);
  METHODS(OnBtnCraft);
}

void TutorialStepCraft::OnBtnCraft() {
  auto* screen = dynamic_cast<UI::VelmoraGameplayPopup*>(UI::FindVisiblePopup(PopupName::VelmoraGameplay));
  // The lesson doesn't move on while the gameplay screen isn't visible.
  if (!screen) return;
  screen->OnBtnCraftClick();
  if (_step) _step->Next();
}

}  // namespace Quillora::Tutorial
