/*
 * Plays one rig clip for each state and remembers its name, so that repeated requests don't
 * restart it. Attacks pass over that check, and a finished one leads back to idle through the
 * rig's completion event.
 */
#include "TDFramework/Renderers/UnitSkeletonRenderer.h"

#include "TDFramework/Units/Unit.h"
#include "engine/graphics/Rig.h"
#include "engine/graphics/RigRenderer.h"

namespace TD {

DESCRIBE(UnitSkeletonRenderer) {
  BASE(UnitRenderer);
  FIELDS(_skeAnim, _appearName, _idleName, _walkName, _attackName, _takeDamageName, _dieName);
}

void UnitSkeletonRenderer::OnWake() {
  if (_skeAnim) _skeAnim->Player().OnComplete.Add(this, &UnitSkeletonRenderer::OnClipComplete);
}

void UnitSkeletonRenderer::Show(const std::string& clip, bool loop) {
  // The name is kept only if the clip started; otherwise the next request tries again.
  if (_currentAnim != clip && _skeAnim && _skeAnim->Play(clip, loop)) _currentAnim = clip;
}

void UnitSkeletonRenderer::Attack(const std::string& animName) {
  if (_skeAnim && _skeAnim->Play(_attackName, false)) _currentAnim = _attackName;
}

void UnitSkeletonRenderer::OnClipComplete() {
  // If another clip has replaced the attack, its end changes nothing.
  if (_currentAnim == _attackName) Idle();
}

void UnitSkeletonRenderer::PlayAnim(const std::string& animName) {
  if (_currentAnim == animName) return;
  // Noted even if the clip can't be played, so the same name isn't tried again.
  _currentAnim = animName;
  if (_skeAnim) _skeAnim->Play(animName, true);
}

void UnitSkeletonRenderer::SetTimeScale(float timeScale) {
  if (_skeAnim) _skeAnim->Player().Speed = timeScale;
}

}  // namespace TD
