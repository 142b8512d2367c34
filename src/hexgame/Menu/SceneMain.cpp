/*
 * Runs the main menu from its opening to the moment the player can look at the map. Begin loads
 * configuration and player data, sets up the tabs and the map, and then shows things one after
 * another: new rewards, unlocked features, a battle that was cut off, a lesson, a greeting and a
 * warning. Each waits for the one before, so that messages don't cover each other, and a return
 * into battle ends the chain early. Later returns from the background come through OnPause, which
 * greets only once Begin has got far enough.
 */
#include "hexgame/Menu/SceneMain.h"

#include "engine/app/Application.h"
#include "engine/app/Device.h"
#include "engine/time/Time.h"
#include "engine/time/Wait.h"
#include "frameworks/core/AudioManager.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/core/Utils/Texts.h"
#include "frameworks/ui/Transition.h"
#include "frameworks/ui/Tutorial/TutorialHand.h"
#include "frameworks/ui/Tutorial/TutorialManager.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Battle/RunningBattle.h"
#include "hexgame/Battle/StagePlan.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/TroopTables.h"
#include "hexgame/Menu/TabBarGlobalManager.h"
#include "hexgame/Menu/UIAdventurePopup.h"
#include "hexgame/PlayerData/FeatureLockingManager.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"
#include "hexgame/PlayerData/StageRewards.h"
#include "hexgame/PlayerData/TholmUtils.h"
#include "hexgame/UI/BuildingInfo.h"
#include "hexgame/UI/CommonControls.h"
#include "hexgame/UI/Popups.h"
#include "hexgame/UI/UIRewardPopup.h"

namespace Tarnholm {

using namespace engine;
using Orvo::AudioManager;
using Orvo::UI::UIManager;
using Orvo::UI::UIPopup;
using Orvo::UI::VisibilityState;
using Sorvani::Tutorial::TutorialManager;

namespace {

// Nothing covers it.
bool IsMapInSight() {
  const UIPopup* top = UIManager::GetTopVisiblePopup();
  // Being visible isn't enough: another popup on top of the map makes this false. So does having
  // no popup at all.
  return top && top == UIManager::GetVisiblePopup("Adventure");
}

// What he can do now, else after his next win.
std::string FindWhatWaits() {
  const PlayerDataManager& player = *PlayerDataManager::Instance();
  const StageChest chest = FindNextChest();
  const double coins = GetCoinsOfNextWin();
  // What can be done at once comes before what needs another win, and troops come before skills.
  // The first match is the only one told.
  if (player.Troops()->HasUpgrade()) return "You can upgrade your troops.";
  if (player.SkillTree()->CanBuyNext()) return "A new skill is waiting in the Skill Tree.";
  // The chest must belong to the very next stage: with 4 stages completed, only a chest at stage 5
  // is promised.
  if (chest.Stage == player.Profile()->GetCompletedStage() + 1)
    return Orvo::Format("Win stage {0} to open a chest!", chest.Stage);
  if (player.Troops()->HasUpgrade(coins)) return "One more win buys an upgrade.";
  if (player.SkillTree()->CanBuyNext(coins)) return "One more win buys a new skill.";
  return "Your troops are ready!";
}

// The name of those who fight for the first time in that stage and were never upgraded, or "".
std::string FindRecruits(int stage) {
  const PlayerTroops& troops = *PlayerDataManager::Instance()->Troops();
  for (const ConfigTroopUnlockRecord& troop : ConfigManager::TroopUnlock->Records()) {
    // Stage 1 is left out, as its troops aren't newcomers to an army. If several troops match, the
    // first in table order is named.
    if (stage > 1 && troop.Stage == stage && troops.GetTroopLevel(troop.Id) == 1)
      return BuildingInfo::GetName(EnumName(troop.Id));
  }
  return "";
}

// The lessons come when the player can do what they show, and never to whom has found it out by himself.
bool WaitsForTroops(const PlayerDataManager& player) {
  const int first = FeatureLockingManager::GetLevelRequired(TholmFeature::Troops);
  // A best level of 1 means that no troop was ever upgraded. The Soldier must be affordable
  // because the lesson shows that troop's price.
  return player.Profile()->GetCurrentStage() >= first && !player.Tutorial()->IsCompleteTroops() &&
         player.Troops()->GetBestLevel() == 1 && player.Troops()->CanUpgradeTroop(TroopId::Soldier);
}
bool WaitsForSkills(const PlayerDataManager& player) {
  const int first = FeatureLockingManager::GetLevelRequired(TholmFeature::SkillTree);
  // Even one unlocked skill rules the lesson out, whether or not it was ever played.
  return player.Profile()->GetCurrentStage() >= first && !player.Tutorial()->IsCompleteSkillTree() &&
         player.SkillTree()->GetUnlockedSkillNumber() == 0 && player.SkillTree()->CanBuyNext();
}

}  // namespace

DESCRIBE(SceneMain) {
  FIELDS(_uiGlobalAnimSetting, _worldCamera, _uiMapSaga, _bgMusic);
  METHODS(CheatCurrency);
}

void SceneMain::OnWake() {
  Application::SetTargetFrameRate(120);
  Orvo::QDUtils::InitSystemCulture();
}

void SceneMain::OnDisable() {
  if (AudioManager* audio = AudioManager::Instance()) audio->FadeOut(_bgMusic, 0.4f);
}

Task<> SceneMain::Begin() {
  if (_worldCamera && UIManager::Instance()) {
    // Cleared first, so that the UI camera is the only overlay afterwards.
    _worldCamera->ClearOverlays();
    _worldCamera->AddOverlay(UIManager::Instance()->UICamera);
  }

  ConfigManager::Init();
  PlayerDataManager* player = PlayerDataManager::Instance();
  player->Setup(false);
  player->Profile()->SelectStage(0);

  UITholmGlobal* frame = UITholmGlobal::Instance();
  frame->MainMenu()->OnTabChange(TabBarState::Adventure);
  frame->ObjCurrencyContainer->SetActive(true);
  if (_uiGlobalAnimSetting) _uiGlobalAnimSetting->Show();
  if (AudioManager* audio = AudioManager::Instance()) audio->PlayMusic(_bgMusic);
  _uiMapSaga->Setup();
  PrepareStage(player->Profile()->GetCurrentStage());

  if (std::vector<TholmItemInfo> rewards = player->Profile()->NewRewards(); !rewards.empty()) {
    // The list is emptied before the popup opens, while the local copy is still to be shown.
    // Another run of Begin then doesn't find the same rewards again.
    player->Profile()->SetNewRewards({});
    const int stages = player->Profile()->GetCompletedStage();
    const bool isLast = stages >= ConfigStage::MaxStage;
    // A gem reward as large as the whole balance means that he had none before: 5 won with 5 owned
    // counts, 5 won with 12 owned doesn't. This has to be worked out here, since the rewards are
    // moved into the popup below.
    const bool hasFirstGems = std::ranges::any_of(rewards, [player](const TholmItemInfo& reward) {
      return reward.Type == ItemType::Gem && reward.Quantity == player->Gem()->Value();
    });
    co_await UIManager::ShowPopupWaitToHide(isLast ? "Finale" : EnumName(PopupName::Reward),
                                            UIRewardPopup::Param{.LstInfos = std::move(rewards)});
    // An island is ten stages long: 20 completed stages celebrate island 2, while 21 celebrate
    // nothing.
    if (stages % 10 == 0) CelebrateIsland(stages / 10);
    if (hasFirstGems)
      UIManager::Tell(
          {.Text = "You have won gems!\nSpend them in Quillora, our other game.", .IsSpeech = true});
  }

  co_await player->Profile()->FireFeatureRewardSequence();
  // On the way into a battle the rest is skipped, and as _hasBegun stays false, OnPause doesn't
  // greet either.
  if (co_await ReturnToBattle()) co_return;
  co_await CheckTutorial();
  SetupNoti();
  _hasBegun = true;
  while (!UIManager::GetTopVisiblePopup()) co_await NextFrame();  // after a slow start
  // From here on each step asks again whether the map is in sight, because the player can open
  // something else while the one before is waiting.
  _uiMapSaga->ShowAdvance();
  if (IsMapInSight()) co_await Greet();
  if (IsMapInSight()) WarnOfNextStage();
}

void SceneMain::CelebrateIsland(int island) {
  _uiMapSaga->Celebrate();
  // Compares the island's last stage with the highest one there is, so the final island gets its
  // own text instead of a call to the next.
  const bool isLast = island * 10 >= ConfigStage::MaxStage;
  UIManager::Tell({.Text = isLast
                               ? "All islands are free! Hurray!\nThe sign in the sky shows the crowns to win."
                               : Orvo::Format("Island {0} is free! Hurray!\nOn to the next one!", island),
                   .IsSpeech = true});
}

// Phones keep the game in the background for days. Who comes back to another screen is greeted on the next
// map.
void SceneMain::OnPause(bool paused) {
  if (!paused && _hasBegun && IsMapInSight()) Greet();
}

Task<bool> SceneMain::ReturnToBattle() {
  co_await Delay(PlayerDataManager::Instance()->Profile()->GetCurrentStage() == 1 ? 0.5f : 0.1f);

  // What there is to tell of the saved game is read first.
  const Ref<UIPopup> message = UIManager::Instance()->GetPopup("MessageBox");
  // Waits both for a message that is about to come and for one still on screen. If there is no
  // such popup, it goes on at once.
  while (message && (message->IsComing() || message->VisibilityState() != VisibilityState::Hidden)) {
    co_await NextFrame();
  }

  const int stage = RunningBattle::CutOffStage();
  // 0 stands for no battle to return to; Begin then carries on with the menu.
  if (stage == 0) co_return false;
  if (RunningBattle::TryToGoOn()) {
    Orvo::UI::Transition::Load("scene_gameplay");
    // The popups are hidden only after the change of scene has been started and given half a
    // second.
    co_await Delay(0.5f);
    UIManager::HideAllPopups(true);  // the battle's own come later
    co_return true;
  }

  Orvo::UI::UIMessageBox::MessageBoxParam loss;
  loss.MessageTitle = "Welcome back!";
  const bool isFirst = PlayerDataManager::Instance()->Profile()->GetCompletedStage() == 0;
  loss.MessageBody =
      isFirst
          ? "Your first battle was interrupted, so it starts again."
          : Orvo::Format("Your battle in stage {0} was interrupted. Your coins and winning streak are safe.",
                         stage);
  co_await UIManager::ShowPopupWaitToHide("MessageBox", std::move(loss));
  // Asked again, because the state may have changed while the message was open.
  if (RunningBattle::CutOffStage() > 0) RunningBattle::Forget();  // else he is in another one
  co_return false;
}

Task<> SceneMain::CheckTutorial() {
  PlayerDataManager* player = PlayerDataManager::Instance();
  const int stage = player->Profile()->GetCurrentStage();

  std::string step;
  if (stage == 1) {
    // A new player goes straight into his first battle. After a slow start the screen is only about to come.
    const Ref<UIPopup> screen = UIManager::Instance()->GetPopup("Adventure");
    while (screen && screen->IsComing()) co_await NextFrame();
    auto* adventure = dynamic_cast<UIAdventurePopup*>(UIManager::GetVisiblePopup("Adventure"));
    // Presses the start button for him, so stage 1 needs no lesson step. If the map isn't visible,
    // he stays in the menu.
    if (adventure) adventure->OnBtnStartClick();
    co_return;
  }
  // At most one lesson is played for each opening of the menu. Stage 2 goes first, then troops,
  // then skills; if both of the last two are due, the skills have to wait for a later visit.
  if (stage == 2) {
    step = "Tut_TapBattle";
  } else if (WaitsForTroops(*player)) {
    step = "Troop_TapMenu";
  } else if (WaitsForSkills(*player)) {
    step = "Skill_TapMenu";
  }

  TutorialManager* tutorial = TutorialManager::Instance();
  // A step that the tutorial manager doesn't know is passed over, and the menu goes on without it.
  if (!step.empty() && tutorial && tutorial->GetStep(step)) co_await tutorial->Play(step);
}

Task<> SceneMain::Greet() {
  PlayerDataManager& player = *PlayerDataManager::Instance();
  ComeBack();
  // Reads the flag and clears it in one go, before anything is waited for. If OnPause calls Greet
  // while an earlier greeting is still being spoken, the second call ends here.
  if (!std::exchange(player.AwaitsGreeting, false)) co_return;
  auto* map = dynamic_cast<UIAdventurePopup*>(UIManager::GetVisiblePopup("Adventure"));
  if (map) map->ShowStreak();
  // Who came back into a battle may have won with it already.
  const char* promise = player.Profile()->IsRested() ? "Rest has filled your streak: {0} coins for a win!"
                                                     : "Your next win brings {0} coins!";
  // Two texts are joined: what he can do, and the coins of his next win. With 150 coins to come
  // and no rest, the second reads "Your next win brings 150 coins!".
  co_await UIManager::Tell({.Text = Orvo::Format("Welcome back! {0}\n", FindWhatWaits()) +
                                    Orvo::Format(promise, GetCoinsOfNextWin()),
                            .IsSpeech = true});
}

// Warns of a hard stage, of new troops, or that the player's own are too weak. Not after a defeat there: then
// he knows.
void SceneMain::WarnOfNextStage() {
  const PlayerDataManager& player = *PlayerDataManager::Instance();
  const int stage = player.Profile()->GetCurrentStage();
  const ConfigStageRecord* row = ConfigManager::Stage->GetStage(stage);
  // Silent also where the stage has no record or was completed before, as when he plays an old one
  // again.
  if (!row || player.Profile()->GetCompletedStage() >= stage || player.Profile()->DefeatsInARow() > 0) return;

  const bool canUpgrade = player.Troops()->HasUpgrade();
  std::string text;
  // Only one warning is given, the most pressing first. A hard stage that also brings recruits
  // speaks of the recruits, and weak troops outrank both.
  if (player.Troops()->AreWeakFor(stage)) {
    // The advice depends on his means: if no upgrade is within reach, he is sent back to an old
    // stage to earn coins.
    text = Orvo::Format("Your troops are only level {0}.\n{1}", player.Troops()->GetBestLevel(),
                        canUpgrade ? Orvo::Format("Upgrade them before stage {0}!", stage)
                                   : "Win an old stage again for coins!");
  } else if (const std::string recruits = FindRecruits(stage); !recruits.empty()) {
    // The plural is made by adding an s to the name, so a name that forms it differently needs
    // another text.
    text = Orvo::Format("{0}s join you, at level 1.\nUpgrade them in Troops!", recruits);
  } else if (row->Mode == StageMode::Hard) {
    text = Orvo::Format("Stage {0} is harder than the others!\n{1}", stage,
                        canUpgrade ? "Upgrade your troops first." : "Are you ready?");
  }
  if (!text.empty()) UIManager::Tell({.Text = text, .IsSpeech = true});
}

void SceneMain::SetupNoti() {
  PlayerDataManager* player = PlayerDataManager::Instance();
  if (!player || !player->Troops()) return;
  // Comes before the two updates, so that they work on the state it leaves.
  player->Troops()->MeetOpened();
  player->Troops()->UpdateNotiTroop();
  player->SkillTree()->UpdateNoti();
}

void SceneMain::CheatCurrency() {
  // Entries are parted by semicolons, each with an item and its amount on either side of a colon.
  PlayerDataManager::Instance()->AddListItem("unit_Soldier:100;TroopMaterial:200;Coin:50000;Gem:2000",
                                             SourceReason::None, false, false);
}

}  // namespace Tarnholm
