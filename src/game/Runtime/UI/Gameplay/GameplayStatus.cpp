/*
 * Writes the battle's progress, the probability level, the idle reward and the auto-craft state
 * into labels, buttons and red dots. FindParts looks up references that the scene left empty, and
 * has to run before Refresh if those parts are to follow the game. Refresh sets everything in one
 * pass, while RefreshProbabilityCooldownText can also be called alone to move the countdown on. A
 * part that is still missing is skipped.
 */
#include "game/Runtime/UI/Gameplay/GameplayStatus.h"

#include <algorithm>
#include <map>

#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Data/VelmoraUtils.h"
#include "game/Runtime/UI/UIGlobal/VelmoraUIGlobal.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(GameplayStatus) {
  FIELDS(_txtStageWave, _waveStageProgressUI, _txtProbability, _txtProbabilityCooldown,
         _btnProbabilityUpgrade, _objProbabilityUpgradeNotification, _btnClaimIdle,
         _objIdleRewardNotification, _txtIdleTime, _btnAutoCraft, _objAutoCraftWaitUnlockStage,
         _objAutoCraftStateOff, _objAutoCraftStateOn, _objAutoCraftUnlockNotification);
}

namespace {

void SetShown(SceneObject* object, bool shown) {
  if (object) object->SetActive(shown);
}
void SetShown(const Component* component, bool shown) {
  if (component) component->Owner()->SetActive(shown);
}

}  // namespace

// Keeps the references that are set and looks up the others by their path below a button, so
// calling it again replaces nothing that was found.
void GameplayStatus::FindParts() {
  auto find = [](Ref<SceneObject>& part, const Component* button, std::string_view path) {
    if (!part && button) part = button->Owner()->Find(path);
  };
  // This search goes upwards, from the red dot to the button around it.
  if (!_btnClaimIdle && _objIdleRewardNotification) {
    _btnClaimIdle = _objIdleRewardNotification->GetComponentInParent<Button>();
  }
  find(_objProbabilityUpgradeNotification, _btnProbabilityUpgrade, "Image_Noti");
  find(_objAutoCraftWaitUnlockStage, _btnAutoCraft, "WaitUnlockStage");
  // The dot is tried in three places, and the first hit wins: below the "off" look, at the same
  // place by its path from the button, then directly below the button.
  if (!_objAutoCraftUnlockNotification && _objAutoCraftStateOff) {
    _objAutoCraftUnlockNotification = _objAutoCraftStateOff->Find("Image_Noti");
  }
  find(_objAutoCraftUnlockNotification, _btnAutoCraft, "AutoStateOff/Image_Noti");
  find(_objAutoCraftUnlockNotification, _btnAutoCraft, "Image_Noti");
}

void GameplayStatus::Refresh(VelmoraPrototypeGame& game) {
  const bool hasProbability = game.IsFeatureReached(GameplayFeatureType::Probability);
  const bool hasIdleReward = game.IsFeatureReached(GameplayFeatureType::IdleReward);

  const VelmoraBattleManager* battle = game.BattleManager();
  // Without a battle the label reads "Battle 1-1" and the bar stands at wave 1 of 1.
  const BattleProgress progress = battle ? battle->GetProgress() : BattleProgress{1, 1, 1};
  const BattleProgress named = battle ? battle->GetComingProgress() : progress;  // as the cover does
  if (_txtStageWave) _txtStageWave->SetText(Orvo::Format("Battle {0}-{1}", named.Chapter, named.Stage));
  // The bar follows the running battle, while the label above names the coming one, so the two can
  // differ for a while. The wave count is kept at 1 or more.
  if (_waveStageProgressUI) {
    _waveStageProgressUI->SetProgress(progress.Wave, std::max(1, battle ? battle->GetMaxWaveInStage() : 1));
  }

  if (_btnProbabilityUpgrade) {
    SetShown(_btnProbabilityUpgrade, hasProbability);
  } else if (_txtProbability) {
    // With no button wired, the label's parent is switched in its place, so that whatever
    // surrounds the level goes with it.
    SetShown(_txtProbability->Owner()->Parent(), hasProbability);
  }
  if (_txtProbability)
    _txtProbability->SetText(Orvo::Format("Level {0}", game.Probability()->CurrentLevel()));
  // The dot shows for two answers about the next level, Learned and Affordable; any other answer
  // hides it.
  const Chances::BookLevel next = Chances(game).NextBookLevel();
  SetShown(_objProbabilityUpgradeNotification,
           next == Chances::BookLevel::Learned || next == Chances::BookLevel::Affordable);
  RefreshProbabilityCooldownText(&game);

  const IdleRewardSystem& idle = *game.IdleReward();
  SetShown(_btnClaimIdle, hasIdleReward);
  SetShown(_objIdleRewardNotification, hasIdleReward && idle.CanClaim());
  if (_txtIdleTime) _txtIdleTime->SetText(VelmoraUtils::FormatDuration(idle.PendingCollectionSeconds()));

  // It comes with the probability level; its own gate only changes its look.
  SetShown(_btnAutoCraft, hasProbability);
  const bool canAutoCraft = hasProbability && game.CanAutoCraft();
  // Has to come after the button was shown or hidden above, since it reads the button's active
  // state to choose the look.
  RefreshAutoCraftButtonState(canAutoCraft && game.IsAutoCraftEnabled(), canAutoCraft);
  SetShown(_objAutoCraftUnlockNotification, hasProbability && ShouldShowAutoCraftUnlockNotification(game));
}

// Not a pure query: the dot stays until auto-craft is seen switched on, and that moment is then
// marked in the game, so later calls return false even if it is switched off again. Without a dot
// nothing is marked.
bool GameplayStatus::ShouldShowAutoCraftUnlockNotification(VelmoraPrototypeGame& game) const {
  if (!_objAutoCraftUnlockNotification) return false;
  if (game.IsGameplayFeatureUnlockNotified(GameplayFeatureType::AutoCraft)) return false;
  if (!game.IsAutoCraftEnabled()) return true;
  game.MarkGameplayFeatureUnlockNotified(GameplayFeatureType::AutoCraft);
  return false;
}

void GameplayStatus::RefreshAutoCraftButtonState(bool isOn, bool canOpen) {
  // At most one of the three looks is on, and none while the button is hidden. With canOpen false
  // the waiting look wins, whatever isOn says. A missing button counts as shown, so the looks work
  // without it.
  const bool isShown = !_btnAutoCraft || _btnAutoCraft->Owner()->IsActive();
  if (_btnAutoCraft) _btnAutoCraft->SetInteractable(isShown);
  SetShown(_objAutoCraftWaitUnlockStage, isShown && !canOpen);
  SetShown(_objAutoCraftStateOff, isShown && canOpen && !isOn);
  SetShown(_objAutoCraftStateOn, isShown && canOpen && isOn);
}

// Shows the label only while an upgrade has time left; a null game hides it. The text is written
// before the label appears, so an old time doesn't flash up.
void GameplayStatus::RefreshProbabilityCooldownText(const VelmoraPrototypeGame* game) {
  if (!_txtProbabilityCooldown) return;
  const VelmoraProbabilitySystem* probability = game ? game->Probability() : nullptr;
  const bool runs = probability && probability->IsUpgrading() && probability->UpgradeRemainSeconds() > 0;
  if (runs)
    _txtProbabilityCooldown->SetText(VelmoraUtils::FormatDurationShort(probability->UpgradeRemainSeconds()));
  SetShown(_txtProbabilityCooldown, runs);
}

// Lasts only until the next Refresh, which decides on all three again.
void GameplayStatus::HideNotifications() {
  SetShown(_txtProbabilityCooldown, false);
  SetShown(_objProbabilityUpgradeNotification, false);
  SetShown(_objAutoCraftUnlockNotification, false);
}

// Finds the object for a place, either a button here or the icon of a main menu tab. Where the
// button, the menu, the tab or the icon is missing the entry is null, and nothing jumps.
void GameplayStatus::PointAt(AdvicePlace place) const {
  const VelmoraUIGlobal* frame = VelmoraUIGlobal::Instance();
  auto iconOf = [frame](TabBarState state) {
    VelmoraTabBarItem* tab = frame && frame->MainMenu() ? frame->MainMenu()->GetTab(state) : nullptr;
    return tab ? tab->Owner()->Find("Icon") : nullptr;
  };
  const std::map<AdvicePlace, SceneObject*> places = {
      {AdvicePlace::Chest, _btnClaimIdle ? _btnClaimIdle->Owner() : nullptr},
      {AdvicePlace::Book, _btnProbabilityUpgrade ? _btnProbabilityUpgrade->Owner() : nullptr},
      {AdvicePlace::Auto, _btnAutoCraft ? _btnAutoCraft->Owner() : nullptr},
      {AdvicePlace::Dungeons, iconOf(TabBarState::Dungeons)},
      {AdvicePlace::Pets, iconOf(TabBarState::Pet)}};
  const auto found = places.find(place);
  if (found == places.end() || !found->second) return;
  // Runs on unscaled time, so it also jumps while the game's time is stopped.
  PunchScale(found->second, {0.1f, 0.1f, 0}, 0.7f, 4, 0.5f).SetDelay(0.4f).SetLoops(3).SetUnscaled();
}

}  // namespace Quillora::UI
