/*
 * Runs a timed loading cover, a wave bar with milestone marks, and the battle screen that ties its
 * slots and cover to the game. The cover fades in, holds and fades out in one routine, with _shown
 * as its single measure of visibility. The wave bar keeps the progress asked for in _wanted and
 * the progress drawn in _shown, and a routine walks from one to the other wave by wave. The screen
 * connects to the game in OnShowing and undoes that in OnHidden.
 */
#include "game/Runtime/UI/Gameplay/BattleScreen.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/time/Time.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"

namespace Quillora::UI {

using namespace engine;
using Orvo::UI::UIManager;
using Orvo::UI::UIPopup;
using Orvo::UI::VisibilityState;

DESCRIBE(VelmoraGameplayLoadingOverlay) {
  FIELDS(_fadeGroup, _sceneGroup, _imgLoadingBlackLayer, _txtLoadingInfo, _txtTip, _objTip, _objOnHisWay,
         _objCelebration, _objDefeat, _objDark, _loadingFadeDuration, _loadingAutoHideDelay, _tipSeconds);
}
DESCRIBE(VelmoraWaveMilestoneProgressUI) {
  FIELDS(_slider, _milestoneContainer, _milestones, _txtProgress, _milestonePassedSprite,
         _milestoneCurrentSprite, _milestoneUpcomingSprite, _progressTextFormat, _sliderTweenStepDuration,
         _sliderTweenEase, _milestonePunchDuration, _milestonePunchScale, _milestonePunchVibrato,
         _milestonePunchElasticity);
}
DESCRIBE(BattleScreen) {
  BASE(UIPopup);
  PARTS(_slots);
  FIELDS(_game, _loadingOverlay, _healFloatingTextManager);
  METHODS(OnBtnEquipSlot0, OnBtnEquipSlot1, OnBtnEquipSlot2, OnBtnEquipSlot3, OnBtnEquipSlot4,
          OnBtnEquipSlot5, OnBtnEquipSlot6, OnBtnEquipSlot7);
}

float VelmoraGameplayLoadingOverlay::TotalDisplayDuration() const {
  // The whole run of ShowThenHide: the delay, both fades, the hold and the time for a new tip.
  // With a delay of 1, fades of 0.5, a hold of 2 and a new tip of 3 seconds that is 7. Ask after
  // Show, which sets the delay and whether the tip is new.
  return _after + 2 * std::max(0.0f, _loadingFadeDuration) + std::max(0.0f, _loadingAutoHideDelay) +
         SecondsForTip();
}

float VelmoraGameplayLoadingOverlay::SecondsForTip() const {
  return _isTipNew ? std::max(0.0f, _tipSeconds) : 0;
}

void VelmoraGameplayLoadingOverlay::Show(std::string_view loadingText, bool fromDark, const std::string& tip,
                                         float after) {
  if (!HasValidReferences()) return;
  Owner()->SetActive(true);
  SetEnabled(true);
  for (SceneObject* part : {_fadeGroup->Owner(), _imgLoadingBlackLayer->Owner(), _txtLoadingInfo->Owner()}) {
    part->SetActive(true);
  }
  _txtLoadingInfo->SetText(IsBlank(loadingText) ? "Loading..." : Trim(loadingText));
  if (_txtTip) _txtTip->SetText(tip);
  if (_objTip) _objTip->SetActive(!tip.empty());
  ShowOnly(_objOnHisWay);
  _stays = false;
  _after = after;
  if (_objDark) _objDark->SetActive(false);
  // The insert succeeds only the first time a tip is given, so a repeated tip adds no reading
  // time. Without a label the tip isn't recorded as read.
  _isTipNew = _txtTip && !tip.empty() && _readTips.insert(tip).second;
  // An earlier run has to end first, or two routines would both write _shown.
  StopRoutine(_running);
  // The cover is full at once. The fade in then goes from 1 to 1, so it changes nothing but still
  // takes its time.
  if (fromDark) SetShown(1);
  _running = StartRoutine(ShowThenHide());
}

void VelmoraGameplayLoadingOverlay::Celebrate(const char* sound) {
  ShowOnly(_objCelebration);
  Orvo::UI::PlaySFX(sound);
}

void VelmoraGameplayLoadingOverlay::GoDark() {
  if (_objDark) _objDark->SetActive(true);
}

void VelmoraGameplayLoadingOverlay::ShowOnly(SceneObject* mood) {
  // With a null mood all of them are switched off.
  for (SceneObject* each : {_objOnHisWay.Get(), _objCelebration.Get(), _objDefeat.Get()}) {
    if (each) each->SetActive(each == mood);
  }
}

Routine VelmoraGameplayLoadingOverlay::ShowThenHide() {
  if (_after > 0) co_await RealSeconds(_after);
  co_await Fade(true);
  co_await RealSeconds(std::max(0.0f, _loadingAutoHideDelay) + SecondsForTip());
  // Read only after the hold, so _stays can still be set while the cover is up. The routine then
  // ends with the cover showing, until HideImmediate or another Show.
  if (!_stays) co_await Fade(false);
}

Routine VelmoraGameplayLoadingOverlay::Fade(bool show) {
  // Starts from what is visible now, so a fade that replaces a broken-off one doesn't jump.
  const float start = _shown, end = show ? 1 : 0;
  for (float elapsed = 0; elapsed < _loadingFadeDuration;) {
    elapsed += Time::RealDelta();
    SetShown(Lerp(start, end, std::min(1.0f, elapsed / _loadingFadeDuration)));
    co_await NextFrame();
  }
  SetShown(end);
  // Switched only at the end: a cover that fades out blocks input until it is gone, and one that
  // fades in doesn't block before it is full. A duration of zero skips the loop and comes straight
  // here.
  SetBlocking(show);
}

// The night falls first and goes last: the wizard of the cover is never seen beside the one who fights.
void VelmoraGameplayLoadingOverlay::SetShown(float shown) {
  _shown = shown;
  // At 0.25 the night is half there and the scene is absent; at 0.5 the night is full and the
  // scene begins; at 0.75 the scene is half there.
  _fadeGroup->SetAlpha(std::min(1.0f, 2 * shown));
  if (_sceneGroup) _sceneGroup->SetAlpha(std::max(0.0f, 2 * shown - 1));
}

void VelmoraGameplayLoadingOverlay::SetBlocking(bool blocks) {
  _fadeGroup->SetInteractable(blocks);
  _fadeGroup->SetBlocksRaycasts(blocks);
}

void VelmoraGameplayLoadingOverlay::HideImmediate() {
  // Comes first, as a running fade would bring the cover back in the next frame.
  StopRoutine(_running);
  if (!_fadeGroup) return;
  SetShown(0);
  SetBlocking(false);
}

// Waves ----------------------------------------------------------------------------------------------------

void VelmoraWaveMilestoneProgressUI::ResolveReferences() {
  // Fills in only what is unset, so references given by the scene or SetupReferences win.
  if (!_slider) _slider = GetComponent<Slider>();
  for (SceneObject* child : Owner()->Children()) {
    if (!_milestoneContainer && child->Name() == "Milestones") _milestoneContainer = child->GetRect();
    if (!_txtProgress && child->Name() == "TxtProgress") _txtProgress = child->GetComponent<Label>();
  }
  if (!_milestones.empty() || !_milestoneContainer) return;
  // The order of the children is the order of the waves: the first image stands for wave 1.
  for (SceneObject* child : _milestoneContainer->Owner()->Children()) {
    if (auto* image = child->GetComponent<Image>()) _milestones.emplace_back(image);
  }
}

void VelmoraWaveMilestoneProgressUI::SetupReferences(Slider* slider, RectTransform* milestoneContainer,
                                                     std::vector<Ref<Image>> milestones, Label* txtProgress) {
  _slider = slider;
  _milestoneContainer = milestoneContainer;
  _milestones = std::move(milestones);
  _txtProgress = txtProgress;
  _loggedMissingMilestones = false;
  // What was drawn belonged to the old references, so the next SetProgress has to draw afresh.
  Forget();
}

void VelmoraWaveMilestoneProgressUI::Forget() {
  StopRoutine(_animation);
  _sliderTween.Kill();
  _milestonePunchTween.Kill();
  _wanted = _shown = {};
}

void VelmoraWaveMilestoneProgressUI::SetProgress(int currentWave, int maxWave) {
  const int count = std::max(1, maxWave);
  // Wave 0 becomes 1, and wave 12 of 10 becomes 10. A maximum of zero or less counts as one wave.
  const Progress progress{std::clamp(currentWave, 1, count), count};
  if (progress == _wanted) return;
  ResolveReferences();
  _wanted = progress;
  if (!IsActiveAndEnabled()) return ApplyAtOnce(progress);
  // A running Animate reads _wanted again after each step, so a newer wave needs no second
  // routine.
  if (!_animation) _animation = StartRoutine(Animate());
}

void VelmoraWaveMilestoneProgressUI::ApplyAtOnce(Progress progress) {
  _sliderTween.Kill();
  _milestonePunchTween.Kill();
  if (_slider) {
    _slider->SetLimits(1, static_cast<float>(progress.Count), true);
    _slider->SetValue(static_cast<float>(progress.Wave));
  }
  // The waves before the current one are passed: at wave 4 marks 1 to 3 are, and mark 4 is
  // current.
  DrawMilestones(progress.Count, progress.Wave - 1, progress.Wave);
  ShowText(progress);
  _shown = progress;
}

// A step that has begun always ends before newer waves are looked at.
Routine VelmoraWaveMilestoneProgressUI::Animate() {
  while (_shown != _wanted) {
    // Only a move forward within the same count is played step by step: from 3 to 6 it goes
    // through 4, 5 and 6. A first draw, a step back or another count is applied at once.
    const bool goesOn = _shown.Wave >= 1 && _shown.Wave < _wanted.Wave && _shown.Count == _wanted.Count;
    if (!goesOn) {
      ApplyAtOnce(_wanted);
      co_return;
    }
    const Progress next{_shown.Wave + 1, _shown.Count};
    // A current wave of 0 marks none, so the mark ahead still looks upcoming while the slider
    // moves towards it. It becomes current once the slider has arrived.
    DrawMilestones(next.Count, _shown.Wave, 0);
    co_await Slide(next.Wave, next.Count);
    DrawMilestones(next.Count, next.Wave - 1, next.Wave);
    ShowText(next);
    Punch(next.Wave);
    _shown = next;
  }
}

Routine VelmoraWaveMilestoneProgressUI::Slide(int wave, int count) {
  // Without a slider there is nothing to wait for, and the marks and text change at once.
  if (!_slider) co_return;
  const auto last = static_cast<float>(count), target = static_cast<float>(wave);
  if (_sliderTweenStepDuration > 0) {
    _slider->SetLimits(1, last, false);
    _sliderTween.Kill();
    _sliderTween = TweenTo(
        _slider, [this] { return _slider->Value(); }, [this](float v) { _slider->SetValue(v); }, target,
        _sliderTweenStepDuration);
    _sliderTween.SetEase(_sliderTweenEase);
    co_await _sliderTween.Finished();
  }
  _slider->SetLimits(1, last, true);
  // Sets the exact end value, which is also the only move when the step duration is zero.
  _slider->SetValue(target);
}

void VelmoraWaveMilestoneProgressUI::DrawMilestones(int count, int passed, int current) {
  if (_milestones.empty()) {
    // Warns once, not at every draw; SetupReferences allows the warning again.
    if (!std::exchange(_loggedMissingMilestones, true)) {
      Log::Warning("VelmoraWaveMilestoneProgressUI has no milestone images assigned.", this);
    }
    return;
  }
  // With 3 waves and 5 marks the last two are hidden; with more waves than marks all marks are
  // used.
  const int visible = std::min(count, static_cast<int>(_milestones.size()));
  for (int i = 0; i < static_cast<int>(_milestones.size()); ++i) {
    Image* mark = _milestones[static_cast<size_t>(i)];
    if (!mark) continue;
    mark->Owner()->SetActive(i < visible);
    if (i >= visible) continue;
    MilestoneState state = i < passed                                           ? MilestoneState::Passed
                           : current > 0 && i + 1 == std::min(current, visible) ? MilestoneState::Current
                                                                                : MilestoneState::Upcoming;
    // With no sprite at all the mark keeps the one it has.
    if (const Sprite* sprite = SpriteOf(state)) mark->SetSprite(sprite);
    mark->SetColor(Color::White);

    RectTransform* rect = mark->GetRect();
    // Spreads the visible marks evenly: five stand at 0, 0.25, 0.5, 0.75 and 1. A single mark
    // stands at 0, which also avoids dividing by zero.
    const float x = visible > 1 ? static_cast<float>(i) / static_cast<float>(visible - 1) : 0;
    rect->SetAnchors({x, rect->AnchorMin().y}, {x, rect->AnchorMax().y});
    // The anchor alone places the mark sideways, so it keeps its share of the container's width;
    // its height is left as it was.
    rect->SetAnchoredPosition({0, rect->AnchoredPosition().y});
  }
}

const Sprite* VelmoraWaveMilestoneProgressUI::SpriteOf(MilestoneState state) const {
  const Sprite *passed = _milestonePassedSprite, *current = _milestoneCurrentSprite,
               *upcoming = _milestoneUpcomingSprite;
  // A missing sprite is replaced by the next one in the list, so one assigned sprite is enough for
  // all three states.
  auto firstOf = [](std::initializer_list<const Sprite*> sprites) {
    for (const Sprite* sprite : sprites) {
      if (sprite) return sprite;
    }
    return static_cast<const Sprite*>(nullptr);
  };
  if (state == MilestoneState::Passed) return firstOf({passed, current, upcoming});
  if (state == MilestoneState::Current) return firstOf({current, passed, upcoming});
  return firstOf({upcoming, passed, current});
}

void VelmoraWaveMilestoneProgressUI::ShowText(Progress progress) {
  if (!_txtProgress) return;
  const std::string& format = _progressTextFormat;
  _txtProgress->SetText(Orvo::Format(format.empty() ? "{0}/{1}" : format, progress.Wave, progress.Count));
}

void VelmoraWaveMilestoneProgressUI::Punch(int wave) {
  // Waves count from 1 and marks from 0, so wave 4 punches mark 3. The wave must be at least 1,
  // and one beyond the marks has nothing to punch.
  if (wave > static_cast<int>(_milestones.size())) return;
  Image* mark = _milestones[static_cast<size_t>(wave - 1)];
  if (!mark || !mark->Owner()->IsActiveInHierarchy()) return;
  _milestonePunchTween.Kill();
  if (_milestonePunchDuration <= 0) return;
  _milestonePunchTween = PunchScale(mark->Owner(), _milestonePunchScale, _milestonePunchDuration,
                                    _milestonePunchVibrato, _milestonePunchElasticity);
}

// BattleScreen ---------------------------------------------------------------------------------------------

bool BattleScreen::HasSlotsAndCover() {
  return _slots.HasReferences() && _loadingOverlay && _loadingOverlay->HasValidReferences();
}

void BattleScreen::OnShowing() {
  UIPopup::OnShowing();
  // Removes a cover that may be left from an earlier showing.
  if (_loadingOverlay) _loadingOverlay->HideImmediate();
  if (!_game) _game = VelmoraPrototypeGame::Instance();
  if (!_game) return;
  _game->InitializeRuntime();
  // Must be matched by the Remove in OnHidden, or the game would go on calling a hidden screen.
  _game->OnStateChanged.Add(this, &BattleScreen::Refresh);
  _slots.Begin(*_game);
  if (VelmoraBattleManager* battle = _game->BattleManager()) {
    battle->SetFloatingTextManager(_healFloatingTextManager);
  }
}

void BattleScreen::OnHidden() {
  UIPopup::OnHidden();
  _slots.End();
  if (_loadingOverlay) _loadingOverlay->HideImmediate();
  if (!_game) return;
  _game->OnStateChanged.Remove(this, &BattleScreen::Refresh);
  // The battle must not go on using this screen's text manager once it is hidden.
  if (VelmoraBattleManager* battle = _game->BattleManager()) battle->SetFloatingTextManager(nullptr);
}

bool BattleScreen::IsWindowOpen() const {
  // This screen is a popup itself and doesn't count; one that is still on its way does.
  auto isOther = [this](const UIPopup* popup) { return popup && popup != this; };
  return isOther(UIManager::GetTopVisiblePopup()) || isOther(UIManager::GetComingPopup());
}

void BattleScreen::OnLateUpdate() {
  const auto state = VisibilityState();
  if (state != VisibilityState::Shown && state != VisibilityState::Showing) return;
  // However often the flag was set in a frame, there is one redraw. The state is checked first, so
  // a flag set while hidden is kept until the screen shows.
  if (std::exchange(_isStale, false)) RefreshNow();
}

}  // namespace Quillora::UI
