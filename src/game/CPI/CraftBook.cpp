/*
 * Fades and scales the craft button and plays the clips of the spell book beside it. Both button
 * paths share one tween, which is killed before a new state is set, and look and input are
 * switched separately. PlayForge is a routine that its caller awaits; going back to idle
 * afterwards is up to the caller.
 */
#include "game/CPI/CraftBook.h"

#include <algorithm>

#include "engine/ui/Fades.h"
#include "frameworks/ui/UIAnimation/UIAction.h"

namespace Quillora::Cpi {

using engine::Ease;

DESCRIBE(CraftBook) {
  FIELDS(_btnCraft, _bookMagic, _bookForgeAnimation, _bookIdleAnimation, _bookAnimationTimeScale,
         _bookForgeFallbackSeconds, _craftButtonShowDurationSeconds, _craftButtonHideDurationSeconds,
         _craftButtonHiddenScale);
}

// Adds the group to the button at first use, so the layout needn't have one. None without a
// button.
engine::CanvasGroup* CraftBook::Group() const {
  return _btnCraft ? _btnCraft->Owner()->GetOrAddComponent<engine::CanvasGroup>() : nullptr;
}

void CraftBook::SetButtonShown(bool shown) {
  engine::CanvasGroup* group = Group();
  if (!group) return;
  // A running tween would go on writing alpha and scale over the values set here.
  _craftButtonTween.Kill();
  group->SetAlpha(shown ? 1 : 0);
  _btnCraft->Owner()->SetLocalScale(shown ? 1 : std::max(_craftButtonHiddenScale, 0.1f));
}

engine::Tween CraftBook::PlayButton(bool show) {
  engine::CanvasGroup* group = Group();
  if (!group) return {};
  _craftButtonTween.Kill();
  // Showing starts from the hidden look, while hiding starts from the present one and can take
  // over a half-shown button.
  if (show) SetButtonShown(false);
  const float hidden = std::max(_craftButtonHiddenScale, 0.1f);
  const float duration =
      std::max(show ? _craftButtonShowDurationSeconds : _craftButtonHideDurationSeconds, 0.01f);
  engine::Sequence both;
  both.Append(FadeTo(group, show ? 1 : 0, duration).SetEase(show ? Ease::OutCubic : Ease::InCubic));
  both.Join(
      ScaleTo(_btnCraft->Owner(), show ? 1 : hidden, duration).SetEase(show ? Ease::OutBack : Ease::InBack));
  both.SetUnscaled();
  return _craftButtonTween = both;
}

bool CraftBook::IsButtonShown() const {
  const engine::CanvasGroup* group = Group();
  return group && group->Alpha() > 0.99f;
}

// Blocking raycasts goes along with the rest, so that a button without input doesn't catch touches
// meant for what lies beneath.
void CraftBook::SetInteractable(bool interactable) {
  engine::CanvasGroup* group = Group();
  if (!group) return;
  _btnCraft->SetInteractable(interactable);
  group->SetInteractable(interactable);
  group->SetBlocksRaycasts(interactable);
}

bool CraftBook::Play(const std::string& clip, bool loop) {
  return _bookMagic && !clip.empty() && _bookMagic->Player().Play(clip, loop);
}

void CraftBook::SetIdle() {
  Play(_bookIdleAnimation, true);
}

engine::Routine CraftBook::PlayForge() {
  if (!_bookMagic || _bookForgeAnimation.empty()) co_return;
  Orvo::UI::PlaySFX("craft_start");
  // False for a clip that can't be played; the fixed wait then takes its place, and with 0 seconds
  // the closing sound follows at once.
  if (Play(_bookForgeAnimation, false)) {
    co_await Until(_bookMagic.Get(), [book = _bookMagic] { return book->Player().IsComplete(); });
  } else if (_bookForgeFallbackSeconds > 0) {
    co_await engine::RealSeconds(_bookForgeFallbackSeconds);
  }
  Orvo::UI::PlaySFX("craft_epic");
}

void CraftBook::SetFrozen(bool frozen) {
  // The configured speed is applied here, so it takes effect with the first call with false.
  if (_bookMagic) _bookMagic->Player().Speed = frozen ? 0 : std::max(_bookAnimationTimeScale, 0.01f);
}

}  // namespace Quillora::Cpi
