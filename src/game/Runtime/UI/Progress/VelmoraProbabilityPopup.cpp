/*
 * Shows the chances of the rarities at this level and the next, and takes the player through an
 * upgrade: start, wait or skip, apply. Refresh reads the game's state anew and derives all texts
 * and buttons from it, after the player's actions as well as on OnStateChanged. Applying is
 * different: a routine takes over, holds Refresh off through _isApplyUpgradeEffectRunning and lets
 * the rows change one after another. StopApplyUpgradeEffectSequence is the way out of that state
 * and also runs when the popup hides. The row view can serve as a tick row or an egg chance row as
 * well.
 */
#include "game/Runtime/UI/Progress/VelmoraProbabilityPopup.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/ui/Fades.h"
#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Data/VelmoraUtils.h"
#include "game/Runtime/Systems/Advice.h"
#include "game/Runtime/Systems/CurrencyWallet.h"
#include "game/Runtime/Systems/VelmoraProbabilitySystem.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(VelmoraProbabilityRarityRowView) {
  FIELDS(_btnRow, _imgRarity, _imgIconRarity, _txtRarityName, _txtCurrentPercent, _txtNextPercent, _imgFlash,
         _riseColor, _fallColor);
}
DESCRIBE(VelmoraProbabilityPopup) {
  BASE(UIPopup);
  FIELDS(_txtGoal, _txtCurrentLevel, _txtNextLevel, _rootNoUpgrade, _rootUpgrading, _rootApplyUpgrade,
         _txtUpgradeCost, _txtUpgradeTime, _btnTierUp, _btnTierUpFree, _txtNoUpgradeMax, _txtSkipCostGem,
         _btnSkip, _btnSkipFree, _btnApplyUpgrade, _sldCooldown, _objCooldownComplete, _txtCooldown,
         _rarityRowsContainer, _rarityRowTemplate, _applyRowEffectDuration, _applyRowStaggerDelay,
         _applyRowScaleMultiplier, _applyRowFlashPeakAlpha);
  METHODS(OnBtnTierUpClick, OnBtnTierUpFreeClick, AskToSkip, OnBtnSkipClick, OnBtnSkipFreeClick,
          OnBtnApplyUpgradeClick);
}

namespace {

// Up to two decimals and none that are zero: 12.50 reads "12.5%". Negative values read as 0%.
std::string Percent(float percent) {
  return Orvo::Format("{0:0.##}%", std::max(0.0f, percent));
}

// Switches the label on as well, since a row that showed egg chances before has its current
// percent hidden.
void ShowText(Label* label, const std::string& text) {
  if (!label) return;
  label->Owner()->SetActive(true);
  label->SetText(text);
}

// A hidden button is never left interactable, whatever the caller passes.
void ShowButton(Button* button, bool isShown, bool isInteractable) {
  if (!button) return;
  button->Owner()->SetActive(isShown);
  button->SetInteractable(isShown && isInteractable);
}

}  // namespace

void VelmoraProbabilityRarityRowView::OnWake() {
  if (!_btnRow) _btnRow = GetComponent<Button>();
  if (!_imgFlash) {
    if (SceneObject* flash = Owner()->Find("ImgFlash")) _imgFlash = flash->GetComponent<Image>();
  }
  // A fresh row starts at its resting size with the flash off, however the template was left.
  ResetApplyUpgradeEffectVisual();
}

void VelmoraProbabilityRarityRowView::BindLook(VelmoraRarity rarity, const Sprite* raritySprite,
                                               const std::string& name) {
  _boundRarity = rarity;
  ShowSprite(_imgRarity, raritySprite);
  ShowSprite(_imgIconRarity, CommonIcons::Get(Orvo::Format("icon_tier_{0}", static_cast<int>(rarity))));
  ShowText(_txtRarityName, name);
}

// The handler goes off in both cases, so binding again neither doubles it nor leaves it on a row
// that is now just for reading.
void VelmoraProbabilityRarityRowView::BindRowButton(bool interactable) {
  if (!_btnRow) return;
  _btnRow->OnClick.Remove(this, &VelmoraProbabilityRarityRowView::OnBtnRowClick);
  if (interactable) _btnRow->OnClick.Add(this, &VelmoraProbabilityRarityRowView::OnBtnRowClick);
  _btnRow->SetInteractable(interactable);
}

void VelmoraProbabilityRarityRowView::Bind(VelmoraRarity rarity, const Sprite* raritySprite,
                                           float currentPercent, float nextPercent) {
  // A row that was a tick row before forgets its listener here.
  _onAutoFilterChanged = {};
  BindRowButton(false);
  BindLook(rarity, raritySprite, VelmoraUtils::GetDisplayName(rarity));
  ShowText(_txtCurrentPercent, Percent(currentPercent));
  ShowText(_txtNextPercent, Percent(nextPercent));
  if (!_txtNextPercent) return;
  // Equal chances stay white, which is also what the top level shows, as BindRow passes the same
  // value twice there.
  _txtNextPercent->SetColor(nextPercent > currentPercent   ? _riseColor
                            : nextPercent < currentPercent ? _fallColor
                                                           : Color::White);
}

// Uses the row as a checkbox: the label for the current percent holds the tick, and the one for
// the next percent holds the chance. The owner is stored with the callback.
void VelmoraProbabilityRarityRowView::BindAutoCraftFilter(VelmoraRarity rarity, const Sprite* raritySprite,
                                                          float percent, bool isSelected, CallbackOwner owner,
                                                          FilterChanged onAutoFilterChanged) {
  _onAutoFilterChanged = {owner, std::move(onAutoFilterChanged)};
  _autoFilterSelected = isSelected;
  BindLook(rarity, raritySprite, VelmoraUtils::GetDisplayName(rarity));
  ShowSelection();
  ShowText(_txtNextPercent, Percent(percent));
  BindRowButton(true);
}

void VelmoraProbabilityRarityRowView::BindDungeonEggProbability(const std::string& rarityName,
                                                                const Sprite* raritySprite, float percent) {
  _onAutoFilterChanged = {};
  BindRowButton(false);
  if (_txtCurrentPercent) _txtCurrentPercent->Owner()->SetActive(false);
  ShowSprite(_imgRarity, raritySprite);
  // The rarity comes as text, so its icon is found by comparing the names of the enumerators,
  // ignoring case; the number that matches goes into "icon_tier_{0}".
  for (int r = static_cast<int>(VelmoraRarity::Common); r <= static_cast<int>(VelmoraRarity::Divine); ++r) {
    if (!SameIgnoringCase(EnumName(static_cast<VelmoraRarity>(r)), rarityName)) continue;
    ShowSprite(_imgIconRarity, CommonIcons::Get(Orvo::Format("icon_tier_{0}", r)));
  }
  ShowText(_txtRarityName, IsBlank(rarityName) ? "Unknown" : rarityName);
  ShowText(_txtNextPercent, Percent(percent));
}

// Flips the row's own state first, so the listener gets the new value.
void VelmoraProbabilityRarityRowView::OnBtnRowClick() {
  _autoFilterSelected = !_autoFilterSelected;
  ShowSelection();
  _onAutoFilterChanged(_boundRarity, _autoFilterSelected);
}

void VelmoraProbabilityRarityRowView::ShowSelection() {
  ShowText(_txtCurrentPercent, _autoFilterSelected ? "[x]" : "[ ]");
}

// The effect ---------------------------------------------------------------------------------------------

Tween VelmoraProbabilityRarityRowView::PlayApplyUpgradeEffect(float durationSeconds, float scaleMultiplier,
                                                              float flashPeakAlpha) {
  // Begins from the resting look and kills an effect that is still running, so two of them don't
  // pull at the same scale and alpha.
  ResetApplyUpgradeEffectVisual();
  // At least 0.01 seconds in all, so a duration of 0 gives two halves of 0.005.
  const float half = std::max(durationSeconds, 0.01f) / 2;
  Sequence effect;
  effect.SetUnscaled();
  effect.Append(ScaleTo(Owner(), std::max(scaleMultiplier, 1.0f), half).SetEase(Ease::OutCubic));
  effect.Append(ScaleTo(Owner(), 1, half).SetEase(Ease::InCubic));
  if (_imgFlash) {
    _imgFlash->Owner()->SetActive(true);
    // Inserted by time and not appended, so the flash runs beside the scaling: with 0.4 seconds
    // both rise until 0.2 and fall until 0.4.
    effect.Insert(0, FadeTo(_imgFlash.Get(), Clamp01(flashPeakAlpha), half).SetEase(Ease::OutCubic));
    effect.Insert(half, FadeTo(_imgFlash.Get(), 0, half).SetEase(Ease::InCubic));
  }
  effect.OnComplete(this, [this] { ResetApplyUpgradeEffectVisual(); });
  _applyEffectTween = effect;
  return effect;
}

void VelmoraProbabilityRarityRowView::ResetApplyUpgradeEffectVisual() {
  // Killed first, or the tween would write over the values set below.
  _applyEffectTween.Kill();
  Owner()->SetLocalScale(1);
  if (!_imgFlash) return;
  _imgFlash->SetAlpha(0);
  _imgFlash->Owner()->SetActive(false);
}

// VelmoraProbabilityPopup --------------------------------------------------------------------------------

bool VelmoraProbabilityPopup::HasReferences() const {
  // What Refresh and the rows use unchecked. The free buttons, the goal, the upgrade time, the MAX
  // text and the completion mark are optional.
  return _txtCurrentLevel && _txtNextLevel && _rootNoUpgrade && _rootUpgrading && _rootApplyUpgrade &&
         _txtUpgradeCost && _btnTierUp && _btnApplyUpgrade && _txtSkipCostGem && _btnSkip && _sldCooldown &&
         _txtCooldown && _rarityRowsContainer && _rarityRowTemplate;
}

void VelmoraProbabilityPopup::OnInit() {
  UIPopup::OnInit();
  // Logs and goes on; OnShowing asks again and hides the popup if something is missing.
  if (!HasReferences()) Log::Error("VelmoraProbabilityPopup has missing UI references.", this);
}

void VelmoraProbabilityPopup::OnShowing() {
  UIPopup::OnShowing();
  if (!_game) _game = VelmoraPrototypeGame::Instance();
  if (!_game || !HasReferences()) return Hide(true);
  _game->InitializeRuntime();
  _game->OnStateChanged.Remove(this, &VelmoraProbabilityPopup::Refresh);
  _game->OnStateChanged.Add(this, &VelmoraProbabilityPopup::Refresh);
  EnsureRarityRows();
  Refresh();
}

void VelmoraProbabilityPopup::OnHidden() {
  UIPopup::OnHidden();
  if (_game) _game->OnStateChanged.Remove(this, &VelmoraProbabilityPopup::Refresh);
  // The upgrade itself was applied at the start of the sequence, so hiding halfway loses just the
  // animation; the next opening shows the new chances.
  StopApplyUpgradeEffectSequence();
}

// Rows are cloned at the first opening and kept. Their order carries meaning: index i is rarity i
// + 1.
void VelmoraProbabilityPopup::EnsureRarityRows() {
  if (!_runtimeRarityRows.empty()) return;
  _rarityRowTemplate->Owner()->SetActive(false);
  for (int i = 0; i < RarityCount; ++i) {
    SceneObject* row = Clone(_rarityRowTemplate->Owner(), _rarityRowsContainer);
    row->SetActive(true);
    _runtimeRarityRows.emplace_back(row->GetComponent<VelmoraProbabilityRarityRowView>());
  }
}

// What is shown -------------------------------------------------------------------------------------------

VelmoraProbabilityPopup::ProbabilityDisplayState VelmoraProbabilityPopup::CaptureProbabilityDisplayState(
    const VelmoraProbabilitySystem& probability) {
  ProbabilityDisplayState state;
  state.CurrentLevel = probability.CurrentLevel();
  state.CurrentConfig = probability.CurrentConfig();
  // Having no record for the level above means that this is the top one; the code below tests
  // NextConfig for that.
  state.NextConfig = VelmoraConfigManager::ProbabilityLevel->Get(state.CurrentLevel + 1);
  return state;
}

// A step without a level leaves the plain title. Otherwise the goal names the level, with the odds
// if OneIn is above 0, as in "1 in 20 from Lv.7!".
static std::string TellOfGoal(const BookStep& step) {
  if (!step.Level) return "Chance to craft";
  const std::string name = VelmoraUtils::GetDisplayName(step.Rarity);
  return step.OneIn > 0 ? Orvo::Format("{0}: 1 in {1} from Lv.{2}!", name, step.OneIn, step.Level->Level)
                        : Orvo::Format("{0} from Lv.{1}!", name, step.Level->Level);
}

void VelmoraProbabilityPopup::ShowLevels(const ProbabilityDisplayState& state) {
  // The exchange stores the level and compares the old one, so the advice is worked out again when
  // the level changes and not at each refresh.
  if (_txtGoal && std::exchange(_shownGoalOf, state.CurrentLevel) != state.CurrentLevel)
    _txtGoal->SetText(TellOfGoal(Advice::NextBookStep(*_game)));
  _txtCurrentLevel->SetText(Orvo::Format("Lv.{0}", state.CurrentLevel));
  _txtNextLevel->SetText(state.NextConfig ? Orvo::Format("Lv.{0}", state.NextConfig->Level) : "MAX");
}

void VelmoraProbabilityPopup::BindRow(size_t index, const ProbabilityDisplayState& state) {
  VelmoraProbabilityRarityRowView* row = _runtimeRarityRows[index];
  if (!row) return;
  const auto rarity = static_cast<VelmoraRarity>(index + 1);
  const float now = state.CurrentConfig ? state.CurrentConfig->ChanceOf(rarity) : 0;
  // At the top level the current chance is passed as the next one too, so the row shows no rise or
  // fall.
  row->Bind(rarity, CommonIcons::Get("bg_rect_" + EnumName(rarity)), now,
            state.NextConfig ? state.NextConfig->ChanceOf(rarity) : now);
  row->ResetApplyUpgradeEffectVisual();
}

void VelmoraProbabilityPopup::Refresh() {
  const VelmoraProbabilitySystem* probability = _game ? _game->Probability() : nullptr;
  // While the effect runs, a refresh would give all rows their new chances at once and cut their
  // effects short. The sequence calls Refresh itself when it is done.
  if (!probability || !_game->Wallet() || _isApplyUpgradeEffectRunning) return;
  const ProbabilityDisplayState state = CaptureProbabilityDisplayState(*probability);
  ShowLevels(state);
  RefreshUpgrade(*probability, state);
  for (size_t i = 0; i < _runtimeRarityRows.size(); ++i) BindRow(i, state);
}

// Splits the state into four cases of which exactly one holds: top level, upgrading, completed or
// idle. The roots, buttons, costs and the bar all follow from these, so a new case has to be kept
// apart from the others here first.
void VelmoraProbabilityPopup::RefreshUpgrade(const VelmoraProbabilitySystem& probability,
                                             const ProbabilityDisplayState& state) {
  const ConfigProbabilityLevelRecord* current = probability.CurrentConfig();
  const bool isMax = !state.NextConfig;
  const bool isUpgrading = probability.IsUpgrading() && !isMax;
  const bool isCompleted = probability.IsUpgradeCompleted() && !probability.IsUpgrading() && !isMax;
  const bool isIdle = !isMax && !isUpgrading && !isCompleted;
  _rootNoUpgrade->SetActive(isMax || isIdle);
  _rootUpgrading->SetActive(isUpgrading);
  _rootApplyUpgrade->SetActive(isCompleted);
  ShowButton(_btnApplyUpgrade, isCompleted, true);
  if (_txtNoUpgradeMax) _txtNoUpgradeMax->Owner()->SetActive(isMax);

  const int64_t goldCost = current && !isMax ? current->UpgradeGoldCost : 0;
  const int64_t gold = _game->Wallet()->Get(CurrencyType::Gold);
  // Without a free button in the scene the usual one stays and merely loses its cost.
  const bool isFree = isIdle && goldCost <= 0 && _btnTierUpFree;
  ShowButton(_btnTierUpFree, isFree, true);
  ShowButton(_btnTierUp, isIdle && !isFree, goldCost <= gold);
  _txtUpgradeCost->Owner()->SetActive(isIdle && !isFree && goldCost > 0);
  _txtUpgradeCost->Setup(static_cast<double>(goldCost), static_cast<double>(gold));
  if (auto* label = _txtUpgradeCost->GetComponent<Label>()) {
    // Replaces the label's text by the cost alone, after Setup had both the cost and the gold at
    // hand.
    label->SetText(VelmoraUtils::FormatNumber(static_cast<double>(goldCost)));
  }

  if (_txtUpgradeTime) {
    _txtUpgradeTime->Owner()->SetActive(isIdle);
    _txtUpgradeTime->SetText("Takes " + VelmoraUtils::FormatDuration(current ? current->UpgradeSeconds : 0));
  }

  const int gemCost = probability.GetSpeedUpGemCost();
  const int64_t gems = _game->Wallet()->Get(CurrencyType::Gem);
  const bool isSkipFree = isUpgrading && probability.IsSpeedUpFree() && _btnSkipFree;
  ShowButton(_btnSkipFree, isSkipFree, true);
  ShowButton(_btnSkip, isUpgrading && !isSkipFree,
             probability.IsSpeedUpFree() || (gemCost > 0 && gemCost <= gems));
  // The skip button is made the main one when the advice calls the next level skippable.
  SetMain(_btnSkip, Chances(*_game).NextBookLevel() == Chances::BookLevel::Skippable);
  _txtSkipCostGem->Owner()->SetActive(isUpgrading && !probability.IsSpeedUpFree());
  _txtSkipCostGem->Setup(gemCost, static_cast<double>(gems));

  const float whole = current ? current->UpgradeSeconds : 0;
  const float remain = std::max(probability.UpgradeRemainSeconds(), 0.0f);
  // Guards the division below: an upgrade without a length shows an empty bar and "Ready".
  const bool isCounting = isUpgrading && whole > 0;
  _sldCooldown->Owner()->SetActive(isUpgrading || isCompleted);
  // The bar changes sides when speeding up costs gems: the button for that is then not where a free one was
  // tapped.
  const Vector2 place = _sldCooldown->GetRect()->AnchoredPosition();
  const bool costsGems = isUpgrading && !isSkipFree;
  // The sign is put on the absolute value, so repeated refreshes don't throw the bar back and
  // forth: 120 becomes -120 while gems are due, stays there at the next refresh and returns to 120
  // afterwards.
  _sldCooldown->GetRect()->SetAnchoredPosition({std::abs(place.x) * (costsGems ? -1 : 1), place.y});
  _sldCooldown->SetLimits(0, 1, false);
  // The filled part is the time gone by: with 150 of 600 seconds left it is 1 - 0.25 = 0.75. The
  // min keeps it from going below 0 if more remains than the whole.
  _sldCooldown->SetValue(isCompleted ? 1 : isCounting ? 1 - std::min(remain / whole, 1.0f) : 0);
  if (_objCooldownComplete) _objCooldownComplete->SetActive(isCompleted);
  _txtCooldown->SetText(isCompleted  ? "COMPLETE"
                        : isCounting ? VelmoraUtils::FormatDuration(remain)
                                     : "Ready");
}

// What the player does --------------------------------------------------------------------------------------

void VelmoraProbabilityPopup::OnBtnTierUpClick() {
  const VelmoraProbabilitySystem* probability = _game ? _game->Probability() : nullptr;
  // A finished upgrade has to be applied before another one can start.
  if (!probability || probability->IsUpgrading() || probability->IsUpgradeCompleted()) return;
  _game->StartProbabilityUpgrade();
  Refresh();
}

void VelmoraProbabilityPopup::AskToSkip() {
  if (!_game || !_game->Probability()) return;
  // The skip itself is handed over as a callback, so OnBtnSkipClick checks the game again when it
  // runs.
  SpendGems(_game->Probability()->GetSpeedUpGemCost(), {this, [this] { OnBtnSkipClick(); }},
            TellOfGoldToCome());
}

// Whoever pays to go on at once should know that he can't.
std::string VelmoraProbabilityPopup::TellOfGoldToCome() const {
  // Looks at the cost kept with the next level, which is the price of the level after it: going
  // from 4 to 5, it compares the gold with the cost of 5 to 6. Empty if the gold is enough or
  // there is no next level.
  const ConfigProbabilityLevelRecord* next = CaptureProbabilityDisplayState(*_game->Probability()).NextConfig;
  const int64_t gold = _game->Wallet()->Get(CurrencyType::Gold);
  if (!next || next->UpgradeGoldCost <= gold) return {};
  return Orvo::Format("For the level after this one you have {0} of {1} gold.",
                      VelmoraUtils::FormatNumber(static_cast<double>(gold)),
                      VelmoraUtils::FormatNumber(static_cast<double>(next->UpgradeGoldCost)));
}

void VelmoraProbabilityPopup::OnBtnSkipClick() {
  if (!_game || !_game->Probability()) return;
  _game->SpeedUpProbabilityUpgrade();
  Refresh();
}

void VelmoraProbabilityPopup::OnBtnApplyUpgradeClick() {
  const VelmoraProbabilitySystem* probability = _game ? _game->Probability() : nullptr;
  if (!probability || !probability->IsUpgradeCompleted() || _isApplyUpgradeEffectRunning) return;
  // Hidden at once, as Refresh won't do it while the effect runs.
  ShowButton(_btnApplyUpgrade, false, false);
  // Must come before the start, since it stops whatever _applySequence holds and clears the count
  // and the flag.
  StopApplyUpgradeEffectSequence();
  _applySequence = StartRoutine(PlayApplyUpgradeEffectSequence());
}

// From the rarest row down to the first each takes its new chance.
Routine VelmoraProbabilityPopup::PlayApplyUpgradeEffectSequence() {
  // Set before the upgrade is applied, so a state change that this causes finds Refresh already
  // held off.
  _isApplyUpgradeEffectRunning = true;
  PlaySound("level_up");
  _game->ApplyProbabilityUpgrade();
  // Taken after applying, so the current level in it is the new one.
  const ProbabilityDisplayState state = CaptureProbabilityDisplayState(*_game->Probability());
  // The index is unsigned, so it is tested before it is lowered: the body sees size - 1 down to 0
  // and the loop ends without wrapping.
  for (size_t i = _runtimeRarityRows.size(); i-- > 0;) {
    // Raised here and lowered at the end of the row's routine; the wait after the loop lasts until
    // it is back at 0.
    ++_pendingRows;
    _rowRoutines.push_back(StartRoutine(PlayApplyUpgradeEffectForRow(i, state)));
    // No pause after row 0, which is the last to start.
    if (i > 0 && _applyRowStaggerDelay > 0) co_await RealSeconds(_applyRowStaggerDelay);
  }
  while (_pendingRows > 0) co_await NextFrame();
  _rowRoutines.clear();
  // Cleared before the call below, which would otherwise return without doing anything.
  _isApplyUpgradeEffectRunning = false;
  Refresh();
}

// Takes the state by value: the coroutine keeps its own copy through the wait and doesn't depend
// on the sequence that started it.
Routine VelmoraProbabilityPopup::PlayApplyUpgradeEffectForRow(size_t index, ProbabilityDisplayState state) {
  if (VelmoraProbabilityRarityRowView* row = _runtimeRarityRows[index]) {
    co_await row
        ->PlayApplyUpgradeEffect(_applyRowEffectDuration, _applyRowScaleMultiplier, _applyRowFlashPeakAlpha)
        .Finished();
    // Until its pulse is over the row keeps the old numbers; then it gets the new ones and its
    // resting look.
    BindRow(index, state);
  }
  // The level texts change with the first row that finishes; the later rows set the same again.
  ShowLevels(state);
  // Outside the condition, so a row that is null counts as done too and the sequence doesn't wait
  // for it.
  --_pendingRows;
}

void VelmoraProbabilityPopup::StopApplyUpgradeEffectSequence() {
  StopRoutine(_applySequence);
  for (RoutineHandle& routine : _rowRoutines) StopRoutine(routine);
  _rowRoutines.clear();
  // Stopped rows never reach their own countdown. Left above 0, the count would keep the next
  // sequence waiting for good.
  _pendingRows = 0;
  _isApplyUpgradeEffectRunning = false;
  for (VelmoraProbabilityRarityRowView* row : _runtimeRarityRows) {
    // A row stopped in the middle of its pulse would stay enlarged with its flash on.
    if (row) row->ResetApplyUpgradeEffectVisual();
  }
}

}  // namespace Quillora::UI
