#include "game/Runtime/UI/Gameplay/VelmoraCraftReveal.h"

#include "engine/time/Time.h"
#include "frameworks/ui/UIAnimation/UIAction.h"
#include "game/Runtime/UI/CommonIcons.h"
#include "game/Runtime/UI/Effects/UIFlyEffect.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(VelmoraCraftReveal) {
  FIELDS(_disc, _imgRarity, _imgIcon, _imgGlow, _sparkles, _glowColors, _appearDelay, _popDuration,
         _flyDuration, _flyArcHeight, _endScale, _soundsByRarity);
}

void VelmoraCraftReveal::StopAndReset() {
  StopRoutine(_flight);
  if (_disc) _disc->Owner()->SetActive(false);
}

void VelmoraCraftReveal::Play(const VelmoraItem& spell, const SceneObject* target,
                              std::function<void()> onArrived) {
  StopAndReset();
  if (!_disc || !target || !IsActiveAndEnabled()) return;
  ShowSprite(_imgRarity, CommonIcons::RarityDisc(&spell));
  ShowSprite(_imgIcon, CommonIcons::SpellIcon(&spell));
  if (_imgGlow) {
    _imgGlow->SetColor(_glowColors.GetColor(spell.GetRarity()).WithAlpha(_imgGlow->GetColor().a));
  }
  _flight = StartRoutine(Fly(spell.GetRarity(), target, std::move(onArrived)));
}

Routine VelmoraCraftReveal::Fly(VelmoraRarity rarity, Ref<const SceneObject> target,
                                std::function<void()> onArrived) {
  co_await RealSeconds(_appearDelay);
  const auto sound = static_cast<size_t>(rarity) - 1;
  if (sound < _soundsByRarity.size()) Orvo::UI::PlaySFX(_soundsByRarity[sound]);
  SceneObject* disc = _disc->Owner();
  const Vector2 start = _disc->AnchoredPosition();
  struct AtEnd {  // it waits where it appeared
    VelmoraCraftReveal& Reveal;
    Vector2 Start;
    ~AtEnd() {
      if (!Reveal._disc) return;
      Reveal._disc->SetAnchoredPosition(Start);
      Reveal._disc->Owner()->SetActive(false);
    }
  };
  {
    AtEnd atEnd{*this, start};
    disc->SetActive(true);
    for (float elapsed = 0; elapsed < _popDuration; elapsed += Time::RealDelta()) {
      disc->SetLocalScale(Evaluate(Ease::OutBack, elapsed / _popDuration));
      co_await NextFrame();
    }
    const Vector2 end = start + (disc->Parent()->ToLocal(target->Position()) - disc->LocalPosition()).XY();
    for (float elapsed = 0; elapsed < _flyDuration; elapsed += Time::RealDelta()) {
      const float t = Evaluate(Ease::InQuad, elapsed / _flyDuration);
      _disc->SetAnchoredPosition(ArcPoint(start, end, _flyArcHeight, t));
      disc->SetLocalScale(Lerp(1, _endScale, t));
      co_await NextFrame();
    }
    if (_sparkles) {
      _sparkles->Owner()->SetPosition(target->Position());
      _sparkles->Play();
    }
  }
  if (onArrived) onArrived();
}

}  // namespace Quillora::UI
