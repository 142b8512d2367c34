/*
 * Stops a running battle by a pause, a kill or both, and checks what the player finds when he
 * comes back. A pause puts a snapshot of the battle into the Store, and the next start builds the
 * battle from it and holds it still behind the BattleReturn popup until that is closed. The tests
 * compare the snapshot's JSON from before and after. Where the snapshot can't be used, a message
 * box must say so instead.
 */
#include "RunningBattleTest.h"
#include "engine/data/Json.h"
#include "engine/data/Store.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Battle/RunningBattle.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingTouchDrag.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Shop/BuildingShopUI.h"
#include "hexgame/UI/UIPerks.h"
#include "hextools/Players/HumanPlayer.h"
#include "hextools/Players/PlayerMoves.h"

namespace Tarnholm {

using engine::Store;
using Orvo::UI::UIManager;
using Orvo::UI::UIMessageBox;

// The phone ends the game in the middle of a battle.
class CutOffBattleTest : public RunningBattleTest {
protected:
  void SetUp() override {
    application.LoadScene("scene_main");
    application.Step(0.1);
    RunningBattleTest::SetUp();
  }
  // With troops that are fit for it.
  void Begin(int stage) {
    // The order matters: the earlier stages are won and the troops raised before the stage starts.
    // Troops that are open by then get a third of the stage as their level, so 4 in stage 12 and
    // 23 in stage 70.
    PlayerDataManager& player = *PlayerDataManager::Instance();
    player.Profile()->CompleteStage(stage - 1);
    for (const ConfigTroopUnlockRecord& troop : ConfigManager::TroopUnlock->Records()) {
      if (troop.Stage <= stage) player.Troops()->SetTroopLevel(troop.Id, std::max(1, stage / 3));
    }
    PlayStage(stage);
  }
  void LetPlay() { Battle().Owner()->AddComponent<HumanPlayer>(); }
  // Neither side may win before its time.
  static void KeepUp() {
    for (const BuildingController* building : Buildings().Buildings()) {
      TD::Unit& unit = *building->Unit();
      // Castles of either side and the red buildings count as deciding. Below 80 percent they go
      // back to 90, so the battle runs on as long as this is called often enough.
      const bool decides = building->IsCastleBuilding() || building->Team() == BuildingTeam::Red;
      if (decides && unit.GetHpRatio() < 0.8f) unit.SetHPRatio(0.9f);
    }
  }
  // Whatever was on the board is stored, as when the player looks at something else.
  void KillInBackground() {
    // The pause has to come before the kill, since it is what stores the battle. The three seconds
    // afterwards give the game time to start again and bring the battle back.
    application.Pause();
    application.Kill();
    Play(3);
  }
  // The snapshot is optional and is read here without a check, so a battle must be there to be
  // stored.
  static std::string Everything() { return engine::ToJson(*Stage().TakeSnapshot(), true); }
  static std::string Message() {
    // No popup and a popup of another type both end as a null pointer, so an empty text means that
    // no message is shown.
    auto* box = dynamic_cast<UIMessageBox*>(UIManager::GetVisiblePopup("MessageBox"));
    return box ? box->MessageBoxParameter()->MessageBody : "";
  }
  // The stage is written out, so a test that compares with this has to begin stage 12.
  static constexpr const char* CutOff =
      "Your battle in stage 12 was interrupted. Your coins and winning streak are safe.";
};

TEST_F(CutOffBattleTest, GoesOnWhereItWas) {
  for (int stage : {12, 70}) {
    SCOPED_TRACE(stage);
    Begin(stage);
    LetPlay();
    auto isInThirdWave = [] {
      // Without a snapshot an empty one stands in. It has no buildings, so the answer is simply
      // no.
      const BattleSnapshot now = Stage().TakeSnapshot().value_or(BattleSnapshot());
      if (!now.Earned.Choices.empty()) return false;  // the shop is about to turn to the next level's offers
      for (const BuildingSnapshot& building : now.Buildings) {
        // Waves count from 0, so 2 is the third. Some of its enemies must be out already, so that
        // the comparison covers a wave that is half done.
        if (building.Gate && building.Gate->Wave == 2 && !building.Gate->Out.empty()) return true;
      }
      return false;
    };
    // KeepUp has to run between short steps: in one long step a castle could fall before it is
    // mended.
    while (!isInThirdWave() && !Stage().IsEnded()) {
      Play(0.1);
      KeepUp();
    }
    ASSERT_FALSE(Stage().IsEnded());
    const std::string before = Everything();
    KillInBackground();
    ASSERT_TRUE(GamePlayManager::Instance()) << Message();
    EXPECT_EQ(Battle().CurrentStageId(), stage);
    EXPECT_EQ(Everything(), before);
    Play(5);
    EXPECT_EQ(Everything(), before) << "it waits for the player";
    UIManager::GetVisiblePopup("BattleReturn")->OnCloseClick();
    // The player from before the kill went away with the old battle's object, so the new one needs
    // its own.
    LetPlay();
    for (int i = 0; i < 600 && !Stage().IsEnded(); ++i) Play(1);
    EXPECT_TRUE(Stage().IsEnded());
    // There is no pause before this kill: a battle that has ended must neither come back nor be
    // reported as interrupted.
    application.Kill();
    Play(3);
    EXPECT_FALSE(GamePlayManager::Instance()) << "it is decided";
    EXPECT_EQ(Message(), "");
  }
}

TEST_F(CutOffBattleTest, WaitsForWhoWasCalledAway) {
  Begin(12);
  auto answerCall = [this] {
    application.Pause();
    application.Resume();
    Play(5);
  };
  const std::string before = Everything();
  answerCall();
  // The second call comes while BattleReturn is still open and must not set the battle going.
  answerCall();
  EXPECT_EQ(Everything(), before);
  UIManager::GetVisiblePopup("BattleReturn")->OnCloseClick();
  Play(2);
  EXPECT_NE(Everything(), before);

  UIManager::ShowPopup("BattleSetting");
  Play(1);
  answerCall();
  EXPECT_FALSE(UIManager::GetVisiblePopup("BattleReturn")) << "it stands still anyway";
  Stage().EndStage(false);
  UIManager::GetVisiblePopup("BattleSetting")->OnCloseClick();
  Play(1);
  answerCall();
  EXPECT_FALSE(UIManager::GetVisiblePopup("BattleReturn")) << "it is decided";
}

TEST_F(CutOffBattleTest, RestFillsTheStreakOfWhoStoppedInIt) {
  Begin(12);
  const auto streakAfter = [this](double hours, bool isKilled) {
    PlayerDataManager::Instance()->Profile()->SetWinStreak(1);
    application.Pause();
    application.LetTimePass(hours * 3600);
    if (isKilled) {
      application.Kill();
    } else {
      application.Resume();
    }
    Play(3);
    UIManager::GetVisiblePopup("BattleReturn")->OnCloseClick();
    Play(1);
    return PlayerDataManager::Instance()->Profile()->WinStreak();
  };
  // The streaks in the table count from 0, so the highest is one less than the number of rows.
  const int full = ConfigManager::Winstreak->Records().Count() - 1;
  for (bool isKilled : {false, true}) {
    EXPECT_EQ(streakAfter(1, isKilled), 1);
    // One hour away leaves the streak at 1 and fourteen hours fill it, whether the game slept or
    // was killed.
    EXPECT_EQ(streakAfter(14, isKilled), full);
  }
  Stage().EndStage(false);
  application.LoadScene("scene_main");
  Play(2);
  const engine::SceneObject* speech = engine::World::Find("GuideSpeech(Clone)");
  EXPECT_TRUE(speech && speech->IsActive()) << "on the map he hears of it, whatever he saw in the battle";
}

TEST_F(CutOffBattleTest, PutsBackWhatThePlayerHolds) {
  Begin(12);
  const HexCoord home = Buildings().GetCastle(BuildingTeam::Blue)->Coord();
  const engine::Vector2 finger =
      Battle().Camera()->WorldToScreen(Buildings().GridBehaviour()->Layout()->HexToWorld(home));
  // Each touch gets a step of its own, so the game sees the finger go down before it moves. The
  // second touch is 200 pixels away, which is enough to start a drag.
  const auto carry = [&] {
    engine::Input::AddTouch(0, engine::TouchPhase::Began, finger);
    application.Step(0.05);
    engine::Input::AddTouch(0, engine::TouchPhase::Moved, finger + engine::Vector2(0, 200));
    application.Step(0.05);
    ASSERT_TRUE(BuildingTouchDrag::IsAnyDragging());
  };
  carry();
  UIManager::GetVisiblePopup("GamePlay")->OnBackClick();
  application.Step(0.05);
  EXPECT_FALSE(BuildingTouchDrag::IsAnyDragging()) << "it would hang over the settings";
  // The finger is still down although the drag is over. It has to be lifted before carry can put
  // it down again.
  engine::Input::AddTouch(0, engine::TouchPhase::Ended, finger + engine::Vector2(0, 200));
  Play(0.5);
  UIManager::GetVisiblePopup("BattleSetting")->OnCloseClick();
  Play(0.5);

  carry();
  // The gold is changed while the castle is in the air, which shows that the state at the kill is
  // stored and not an older one.
  Battle().SetGold(1234);
  KillInBackground();
  EXPECT_EQ(Battle().Gold(), 1234);
  EXPECT_EQ(Buildings().GetCastle(BuildingTeam::Blue)->Coord(), home);
}

TEST_F(CutOffBattleTest, KeepsThePerksThatThePlayerStillHas) {
  Begin(12);
  Battle().BuffManager()->AddPerk(RogueliteChoiceId::TroopHpRare);
  Battle().BuffManager()->AddRogueliteExp(1000);
  Play(2);  // the bar has still to go up to most of them
  auto offers = [] {
    // This needs the popup to be visible: it is used at once, without a check for null.
    return dynamic_cast<UIRogueliteChoicePopup&>(*UIManager::GetVisiblePopup("RogueliteChoice")).Offers();
  };
  ASSERT_TRUE(UIManager::GetVisiblePopup("RogueliteChoice"));
  const std::vector<RogueliteChoiceId> before = offers();
  const int levels = Battle().BuffManager()->Level();
  ASSERT_GT(levels, 2);
  KillInBackground();
  EXPECT_EQ(Battle().BuffManager()->Level(), levels);
  EXPECT_FALSE(UIManager::GetVisiblePopup("RogueliteChoice")) << "first he comes back";
  UIManager::GetVisiblePopup("BattleReturn")->OnCloseClick();
  Play(2);
  EXPECT_EQ(offers(), before);
  int choices = 0;
  // Closing one choice lets the next one come, and seven seconds are enough for that. The loop
  // ends when none follows.
  for (; auto* choice = UIManager::GetVisiblePopup("RogueliteChoice"); Play(7), ++choices) {
    choice->OnCloseClick();
  }
  // The battle starts at level 1, so there is one choice for each level above it.
  EXPECT_EQ(choices, levels - 1);
  EXPECT_EQ(Battle().BuffManager()->GetPerkBuff(RogueliteChoiceId::TroopHpRare)->Star, 1);
}

TEST_F(CutOffBattleTest, KeepsOnlyPerksThatThePlayerHasSeen) {
  Begin(12);
  Battle().BuffManager()->AddRogueliteExp(1000);
  // True only in the short time when the popup is on its way but still hidden. GetVisiblePopup
  // would not find it then, hence GetPopup.
  auto isAskedFor = [] {
    const auto* choice = UIManager::Instance()->GetPopup("RogueliteChoice");
    return choice && choice->VisibilityState() == Orvo::UI::VisibilityState::Hidden && choice->IsComing();
  };
  for (int choice = 0; choice < 2; ++choice) {
    // Steps of 0.02 seconds are short enough to catch that moment; 300 of them wait six seconds at
    // most.
    for (int frame = 0; frame < 300 && !isAskedFor(); ++frame) application.Step(0.02);
    ASSERT_TRUE(isAskedFor());
    EXPECT_EQ(Stage().TakeSnapshot()->Earned.Offers, std::vector<RogueliteChoiceId>()) << choice;
    Play(1);
    EXPECT_EQ(Stage().TakeSnapshot()->Earned.Offers.size(), 3u) << choice;
    UIManager::GetVisiblePopup("RogueliteChoice")->OnCloseClick();
  }
}

TEST_F(CutOffBattleTest, IsToldIfItCantGoOn) {
  const std::function<void()> mishaps[] = {
      [] { Store::Remove("BattleSnapshot"); },
      [] { Store::Write("BattleSnapshot", Store::Read("BattleSnapshot")->substr(0, 300)); },
      [] {
        std::string text = *Store::Read("BattleSnapshot");
        // Ten characters of key and quotes and two of the value give way to eleven, so the value
        // becomes one shorter and can't match the old one.
        Store::Write("BattleSnapshot", text.replace(text.find("\"Tables\":\""), 12, "\"Tables\":\"0"));
      },
      [] {
        std::string text = *Store::Read("BattleSnapshot");
        Store::Write("BattleSnapshot", text.replace(text.find("\"Q\":"), 4, "\"Q\":9"));  // off the board
      }};
  for (const auto& mishap : mishaps) {
    Begin(12);
    application.Pause();
    // The damage is done after the pause has stored the battle and flushed before the kill, so the
    // next start reads the damaged text.
    mishap();
    Store::Flush();
    application.Kill();
    Play(4);
    EXPECT_EQ(Message(), CutOff);
  }
}

// Else the game could never be started again.
TEST_F(CutOffBattleTest, IsGivenUpWhenItEndsTheGameTimeAndAgain) {
  Begin(12);
  application.Pause();
  // Two starts that die after one second are still forgiven and say nothing. The third gives the
  // battle up and shows the message, and so does the fourth, because nobody has closed it.
  for (int start = 0; start < 2; ++start) {
    application.Kill();
    Play(1);  // it is on the way there
    EXPECT_EQ(Message(), "");
  }
  for (int start = 0; start < 2; ++start) {
    application.Kill();
    Play(2);
    EXPECT_EQ(Message(), CutOff) << "until he has read it";
  }
  UIManager::GetVisiblePopup("MessageBox")->OnCloseClick();
  Play(1);
  application.Kill();
  Play(2);
  EXPECT_EQ(Message(), "");
}

TEST_F(CutOffBattleTest, BeginsAnewUntilTheFirstLessonIsOver) {
  // There is no Begin here, so this is the first battle with its lesson. Killed before anything is
  // built, it starts again; after two buildings from the shop it is restored like any other.
  Play(10);
  KillInBackground();
  EXPECT_EQ(Message(), "Your first battle was interrupted, so it starts again.");
  UIManager::GetVisiblePopup("MessageBox")->OnCloseClick();
  Play(8);
  DragFromShop(*Stage().Shop()->GetSlot(0), {3, -5});
  Play(8);
  DragFromShop(*Stage().Shop()->GetSlot(1), {3, -7});
  Play(8);
  const size_t buildings = Buildings().Buildings().size();
  KillInBackground();
  ASSERT_TRUE(UIManager::GetVisiblePopup("BattleReturn"));
  EXPECT_EQ(Buildings().Buildings().size(), buildings);
}

}  // namespace Tarnholm
