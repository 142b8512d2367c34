#include "game/Runtime/UI/Gameplay/GameplayStatus.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/Data/VelmoraUtils.h"
#include "game/Runtime/Systems/CurrencyWallet.h"
#include "game/Runtime/Systems/IdleRewardSystem.h"
#include "game/Runtime/Systems/VelmoraProbabilitySystem.h"
#include "game/Runtime/UI/UIGlobal/VelmoraFeatureLocking.h"
#include "game/Runtime/UI/UIGlobal/VelmoraPrototypeBootstrap.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(VelmoraWaveMilestoneProgressUI) {
  FIELDS(_slider, _milestoneContainer, _milestones, _txtProgress, _milestonePassedSprite,
         _milestoneCurrentSprite, _milestoneUpcomingSprite, _progressTextFormat, _sliderTweenStepDuration,
         _sliderTweenEase, _milestonePunchDuration, _milestonePunchScale, _milestonePunchVibrato,
         _milestonePunchElasticity);
}
DESCRIBE(GameplayStatus) {
  FIELDS(_txtStageWave, _waveStageProgressUI, _txtProbability, _txtProbabilityCooldown,
         _btnProbabilityUpgrade, _objProbabilityUpgradeNotification, _btnClaimIdle,
         _objIdleRewardNotification, _txtIdleTime, _btnAutoCraft, _objAutoCraftWaitUnlockStage,
         _objAutoCraftStateOff, _objAutoCraftStateOn, _objAutoCraftUnlockNotification);
}

namespace {

constexpr int GemsForOneToSpend = 10;

void SetShown(SceneObject* object, bool shown) {
  if (object) object->SetActive(shown);
}
void SetShown(const Component* component, bool shown) {
  if (component) component->Owner()->SetActive(shown);
}

}  // namespace

void VelmoraWaveMilestoneProgressUI::ResolveReferences() {
  if (!_slider) _slider = GetComponent<Slider>();
  for (SceneObject* child : Owner()->Children()) {
    if (!_milestoneContainer && child->Name() == "Milestones") _milestoneContainer = child->GetRect();
    if (!_txtProgress && child->Name() == "TxtProgress") _txtProgress = child->GetComponent<Label>();
  }
  if (!_milestones.empty() || !_milestoneContainer) return;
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
  const Progress progress{std::clamp(currentWave, 1, count), count};
  if (progress == _wanted) return;
  ResolveReferences();
  _wanted = progress;
  if (!IsActiveAndEnabled()) return ApplyAtOnce(progress);
  if (!_animation) _animation = StartRoutine(Animate());
}

void VelmoraWaveMilestoneProgressUI::ApplyAtOnce(Progress progress) {
  _sliderTween.Kill();
  _milestonePunchTween.Kill();
  if (_slider) {
    _slider->SetLimits(1, static_cast<float>(progress.Count), true);
    _slider->SetValue(static_cast<float>(progress.Wave));
  }
  DrawMilestones(progress.Count, progress.Wave - 1, progress.Wave);
  ShowText(progress);
  _shown = progress;
}

// A step that has begun always ends before newer waves are looked at.
Routine VelmoraWaveMilestoneProgressUI::Animate() {
  while (_shown != _wanted) {
    const bool goesOn = _shown.Wave >= 1 && _shown.Wave < _wanted.Wave && _shown.Count == _wanted.Count;
    if (!goesOn) {
      ApplyAtOnce(_wanted);
      co_return;
    }
    const Progress next{_shown.Wave + 1, _shown.Count};
    DrawMilestones(next.Count, _shown.Wave, 0);
    co_await Slide(next.Wave, next.Count);
    DrawMilestones(next.Count, next.Wave - 1, next.Wave);
    ShowText(next);
    Punch(next.Wave);
    _shown = next;
  }
}

Routine VelmoraWaveMilestoneProgressUI::Slide(int wave, int count) {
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
  _slider->SetValue(target);
}

void VelmoraWaveMilestoneProgressUI::DrawMilestones(int count, int passed, int current) {
  if (_milestones.empty()) {
    if (!std::exchange(_loggedMissingMilestones, true)) {
      Log::Warning("VelmoraWaveMilestoneProgressUI has no milestone images assigned.", this);
    }
    return;
  }
  const int visible = std::min(count, static_cast<int>(_milestones.size()));
  for (int i = 0; i < static_cast<int>(_milestones.size()); ++i) {
    Image* mark = _milestones[static_cast<size_t>(i)];
    if (!mark) continue;
    mark->Owner()->SetActive(i < visible);
    if (i >= visible) continue;
    MilestoneState state = i < passed                                           ? MilestoneState::Passed
                           : current > 0 && i + 1 == std::min(current, visible) ? MilestoneState::Current
                                                                                : MilestoneState::Upcoming;
    if (const Sprite* sprite = SpriteOf(state)) mark->SetSprite(sprite);
    mark->SetColor(Color::White);

    RectTransform* rect = mark->GetRect();
    const float x = visible > 1 ? static_cast<float>(i) / static_cast<float>(visible - 1) : 0;
    rect->SetAnchors({x, rect->AnchorMin().y}, {x, rect->AnchorMax().y});
    rect->SetAnchoredPosition({0, rect->AnchoredPosition().y});
  }
}

const Sprite* VelmoraWaveMilestoneProgressUI::SpriteOf(MilestoneState state) const {
  const Sprite *passed = _milestonePassedSprite, *current = _milestoneCurrentSprite,
               *upcoming = _milestoneUpcomingSprite;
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
  if (wave > static_cast<int>(_milestones.size())) return;
  Image* mark = _milestones[static_cast<size_t>(wave - 1)];
  if (!mark || !mark->Owner()->IsActiveInHierarchy()) return;
  _milestonePunchTween.Kill();
  if (_milestonePunchDuration <= 0) return;
  _milestonePunchTween = PunchScale(mark->Owner(), _milestonePunchScale, _milestonePunchDuration,
                                    _milestonePunchVibrato, _milestonePunchElasticity);
}

void GameplayStatus::FindParts() {
  auto find = [](Ref<SceneObject>& part, const Component* button, std::string_view path) {
    if (!part && button) part = button->Owner()->Find(path);
  };
  if (!_btnClaimIdle && _objIdleRewardNotification) {
    _btnClaimIdle = _objIdleRewardNotification->GetComponentInParent<Button>();
  }
  find(_objProbabilityUpgradeNotification, _btnProbabilityUpgrade, "Image_Noti");
  find(_objAutoCraftWaitUnlockStage, _btnAutoCraft, "WaitUnlockStage");
  if (!_objAutoCraftUnlockNotification && _objAutoCraftStateOff) {
    _objAutoCraftUnlockNotification = _objAutoCraftStateOff->Find("Image_Noti");
  }
  find(_objAutoCraftUnlockNotification, _btnAutoCraft, "AutoStateOff/Image_Noti");
  find(_objAutoCraftUnlockNotification, _btnAutoCraft, "Image_Noti");
}

bool GameplayStatus::IsFeatureReached(const VelmoraPrototypeGame* game, GameplayFeatureType feature) {
  auto gate = VelmoraDefine::GameplayFeatureUnlock.find(feature);
  if (gate == VelmoraDefine::GameplayFeatureUnlock.end()) return true;
  const VelmoraBattleManager* battle = game ? game->BattleManager() : nullptr;
  return gate->second.IsReachedAt(battle ? battle->Chapter() : 1, battle ? battle->Stage() : 1);
}

bool GameplayStatus::CanOpenAutoCraftSetting(const VelmoraPrototypeGame* game) {
  return game &&
         (game->IsAutoCraftFeatureUnlocked() || IsFeatureReached(game, GameplayFeatureType::AutoCraft));
}

void GameplayStatus::Refresh(VelmoraPrototypeGame& game) {
  const bool hasProbability = IsFeatureReached(&game, GameplayFeatureType::Probability);
  const bool hasIdleReward = IsFeatureReached(&game, GameplayFeatureType::IdleReward);

  const VelmoraBattleManager* battle = game.BattleManager();
  const BattleProgress progress = battle ? battle->GetProgress() : BattleProgress{1, 1, 1};
  const BattleProgress named = battle ? battle->GetComingProgress() : progress;  // as the cover does
  if (_txtStageWave) _txtStageWave->SetText(Orvo::Format("Battle {0}-{1}", named.Chapter, named.Stage));
  if (_waveStageProgressUI) {
    _waveStageProgressUI->SetProgress(progress.Wave, std::max(1, battle ? battle->GetMaxWaveInStage() : 1));
  }

  if (_btnProbabilityUpgrade) {
    SetShown(_btnProbabilityUpgrade, hasProbability);
  } else if (_txtProbability) {
    SetShown(_txtProbability->Owner()->Parent(), hasProbability);
  }
  if (_txtProbability)
    _txtProbability->SetText(Orvo::Format("Level {0}", game.Probability()->CurrentLevel()));
  SetShown(_objProbabilityUpgradeNotification,
           hasProbability && ShouldShowProbabilityUpgradeNotification(game));
  RefreshProbabilityCooldownText(&game);

  const IdleRewardSystem& idle = *game.IdleReward();
  SetShown(_btnClaimIdle, hasIdleReward);
  SetShown(_objIdleRewardNotification, hasIdleReward && idle.CanClaim());
  if (_txtIdleTime) _txtIdleTime->SetText(VelmoraUtils::FormatDuration(idle.PendingCollectionSeconds()));

  // It comes with the probability level; its own gate only changes its look.
  SetShown(_btnAutoCraft, hasProbability);
  const bool canAutoCraft = hasProbability && CanOpenAutoCraftSetting(&game);
  RefreshAutoCraftButtonState(canAutoCraft && game.IsAutoCraftEnabled(), canAutoCraft);
  SetShown(_objAutoCraftUnlockNotification, hasProbability && ShouldShowAutoCraftUnlockNotification(game));
}

bool GameplayStatus::ShouldShowProbabilityUpgradeNotification(const VelmoraPrototypeGame& game) const {
  const VelmoraProbabilitySystem& probability = *game.Probability();
  if (probability.IsUpgradeCompleted()) return true;
  const ConfigProbabilityLevelRecord* level = probability.CurrentConfig();
  if (probability.IsUpgrading() || !level) return false;
  return VelmoraConfigManager::ProbabilityLevel->Get(probability.CurrentLevel() + 1) &&
         game.Wallet()->Get(CurrencyType::Gold) >= level->UpgradeGoldCost;
}

bool GameplayStatus::ShouldShowAutoCraftUnlockNotification(VelmoraPrototypeGame& game) const {
  if (!_objAutoCraftUnlockNotification) return false;
  if (game.IsGameplayFeatureUnlockNotified(GameplayFeatureType::AutoCraft)) return false;
  if (!game.IsAutoCraftEnabled()) return true;
  game.MarkGameplayFeatureUnlockNotified(GameplayFeatureType::AutoCraft);
  return false;
}

void GameplayStatus::RefreshAutoCraftButtonState(bool isOn, bool canOpen) {
  const bool isShown = !_btnAutoCraft || _btnAutoCraft->Owner()->IsActive();
  if (_btnAutoCraft) _btnAutoCraft->SetInteractable(isShown);
  SetShown(_objAutoCraftWaitUnlockStage, isShown && !canOpen);
  SetShown(_objAutoCraftStateOff, isShown && canOpen && !isOn);
  SetShown(_objAutoCraftStateOn, isShown && canOpen && isOn);
}

void GameplayStatus::RefreshProbabilityCooldownText(const VelmoraPrototypeGame* game) {
  if (!_txtProbabilityCooldown) return;
  const VelmoraProbabilitySystem* probability = game ? game->Probability() : nullptr;
  const bool runs = probability && probability->IsUpgrading() && probability->UpgradeRemainSeconds() > 0;
  if (runs) _txtProbabilityCooldown->SetText(FormatDurationShort(probability->UpgradeRemainSeconds()));
  SetShown(_txtProbabilityCooldown, runs);
}

void GameplayStatus::HideNotifications() {
  SetShown(_txtProbabilityCooldown, false);
  SetShown(_objProbabilityUpgradeNotification, false);
  SetShown(_objAutoCraftUnlockNotification, false);
}

void GameplayStatus::PointAt(SceneObject* place) {
  if (!place) return;
  PunchScale(place, {0.3f, 0.3f, 0}, 0.7f, 4, 0.5f).SetDelay(0.4f).SetLoops(3).SetUnscaled();
}

std::vector<DefeatAdvice> GameplayStatus::AdviseAfterDefeat(const VelmoraPrototypeGame& game) const {
  std::vector<DefeatAdvice> advice;
  auto add = [&advice](std::string text, SceneObject* place) { advice.push_back({std::move(text), place}); };
  auto addForTab = [&add](std::string text, TabBarState state) {
    const VelmoraUIGlobal* frame = VelmoraUIGlobal::Instance();
    VelmoraTabBarItem* tab = frame && frame->MainMenu() ? frame->MainMenu()->GetTab(state) : nullptr;
    add(std::move(text), tab ? tab->Owner()->Find("Icon") : nullptr);
  };
  auto waits = &VelmoraTabBarGlobalManager::HasNotice;

  const bool canCraft = game.Wallet()->Get(CurrencyType::Essence) > 0;
  if (!canCraft) {
    add("The chest and the Hammer Thief have essence for new spells.",
        _btnClaimIdle ? _btnClaimIdle->Owner() : nullptr);
  }
  if (VelmoraFeatureLockingManager::UnlockFeature(VelmoraFeature::Pet)) {
    if (waits(NoticeKey::EquipPetNotice))
      addForTab("There is room for another pet. Tap Pets!", TabBarState::Pet);
    if (waits(NoticeKey::IncubateEggNotice))
      addForTab("An egg is waiting in Pets. Hatch it for a stronger team!", TabBarState::Pet);
  }
  if (_objProbabilityUpgradeNotification && _objProbabilityUpgradeNotification->IsActiveInHierarchy()) {
    add("Level up your book: it brings rarer spells!", _btnProbabilityUpgrade->Owner());
  }
  const bool isSkipCheap = IsSkipCheap(game);
  if (isSkipCheap) {
    add(game.Probability()->IsSpeedUpFree() ? "Finish your book's upgrade now, for free!"
                                            : "Finish your book's upgrade with a few gems!",
        _btnProbabilityUpgrade->Owner());
  }
  VelmoraDungeonRuntimeService* dungeons = VelmoraDungeonRuntimeService::Instance();
  auto canEnter = [dungeons](DungeonModeType type) {
    const auto* mode =
        dungeons ? dungeons->TryGetMode(DungeonModeTypeExtensions::ToConfigValue(type)) : nullptr;
    UnlockPoint required;
    return mode && dungeons->IsModeUnlockedByMainProgress(*mode, required) && dungeons->HasKeysForMode(*mode);
  };
  if (canEnter(DungeonModeType::BossRush))
    addForTab("Win eggs in Boss Rush: pets make you stronger!", TabBarState::Dungeons);
  if (canCraft && CanOpenAutoCraftSetting(&game) && !game.IsAutoCraftEnabled() && _btnAutoCraft) {
    add("Auto finds stronger spells faster!", _btnAutoCraft->Owner());
  }
  if (canEnter(DungeonModeType::HammerThief))
    addForTab("The Hammer Thief has gold and essence for you!", TabBarState::Dungeons);
  if (game.Probability()->IsUpgrading() && !isSkipCheap)
    add("Your book is learning. Its next level brings rarer spells!", _btnProbabilityUpgrade->Owner());
  if (advice.empty()) add("Craft stronger spells and try again!", nullptr);
  return advice;
}

bool GameplayStatus::IsSkipCheap(const VelmoraPrototypeGame& game) {
  const VelmoraProbabilitySystem& book = *game.Probability();
  return book.IsUpgrading() &&
         book.GetSpeedUpGemCost() * GemsForOneToSpend <= game.Wallet()->Get(CurrencyType::Gem);
}

bool GameplayStatus::IsKingsBattle(int chapter, int stage) {
  const auto& stages = VelmoraConfigManager::BattleStageWave;
  return stages && stage == stages->GetMaxStage(chapter);
}

std::string GameplayStatus::TellOfKing(const VelmoraBattleManager& battle, int chapter, int stage) {
  const std::string land = battle.GetLandName(chapter);
  if (land.empty()) return {};
  if (IsKingsBattle(chapter, stage)) return Orvo::Format("The king of {0} awaits you!", land);
  return Orvo::Format("The king of {0} waits at Battle {1}-{2}.", land, chapter,
                      VelmoraConfigManager::BattleStageWave->GetMaxStage(chapter));
}

std::string GameplayStatus::FormatDurationShort(float seconds) {
  return VelmoraUtils::FormatDuration(std::isfinite(seconds) ? std::ceil(seconds) : 0);
}

}  // namespace Quillora::UI
