/*
 * Plays real battles and checks how a stage begins, ends and pays, how a spawn gate times its
 * waves, and how troops are armed and move. The stage tests act on the running battle through
 * Stage(), Battle(), Buildings() and Combat(), and pass time with Play or begin afresh with
 * PlayStage. The gate tests hand the scene's gate their own waves and step it with UpdateDT, so
 * the expected times follow from the steps. The troop tests make units themselves: position, stats
 * and equipment come first, then Play() on the unit, then battle time.
 */
#include "RunningBattleTest.h"
#include "TDFramework/Weapons/Weapon.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingEnemySpawnGateController.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/PerkTables.h"
#include "hexgame/Config/StageTables.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/Units/BoardUnitController.h"
#include "hexgame/Units/TroopController.h"

namespace Tarnholm {

using StageTest = RunningBattleTest;

// Reads the names from the type registry, so an id added to the enum is tested without a change
// here. "None" is left out because it stands for no template.
template <class E>
std::vector<std::string> NamesOf() {
  std::vector<std::string> names;
  for (const engine::Enumerator& member : engine::TypeOf<E>().Enumerators) {
    if (member.Name != "None") names.emplace_back(member.Name);
  }
  return names;
}

// The registry names what is wrong with a template when it first uses it.
TEST_F(StageTest, ThereIsASoundTemplateForEveryId) {
  // The enumerator's name doubles as the template's id, which is why the names can go straight to
  // CreateUnit.
  for (const auto& ids : {NamesOf<EnemyId>(), NamesOf<TroopId>(), NamesOf<BuildingId>()}) {
    for (const std::string& id : ids) {
      TD::Unit* unit = Combat().CreateUnit(id);
      ASSERT_TRUE(unit) << id;
      if (auto* enemy = unit->GetComponent<EnemyController>()) enemy->ApplyStatScale(1, 1);
      for (const auto& weapon : unit->Weapons()) {
        if (weapon->Data().WeaponType != TD::WeaponType::Ranged) continue;
        TD::TextId shot = weapon->Data().RangedData.ProjectileId;
        EXPECT_TRUE(Combat().CreateProjectile(shot)) << id << " shoots " << shot.Text();
      }
    }
  }
  // These ids are listed by hand. "None" belongs to them: an archer without equipment carries a
  // weapon of that id, as a test below shows.
  for (const char* weapon :
       {"None", "Soldier_Sword", "Archer_Bow", "Cavalry_Spear", "DragonKnight_FlameSword"}) {
    EXPECT_TRUE(Combat().CreateWeapon(weapon)) << weapon;
  }
}

// A building that finds no place would be an error, and a red one would leave its stage without an end.
TEST_F(StageTest, EveryStageBegins) {
  for (int stage = 1; stage <= ConfigStage::MaxStage; ++stage) {
    // The stage has to be selected before the scene is loaded, and the short step gives the scene
    // time to begin it.
    PlayerDataManager::Instance()->Profile()->SelectStage(stage);
    application.LoadScene("scene_gameplay");
    application.Step(0.1);
    std::size_t placed = 0;
    // A building without a coordinate is in the list but found no place. Leaving it out of the sum
    // makes the count fall short of the table's.
    for (const BuildingController* building : Buildings().Buildings()) placed += building->HasCoord() ? 1 : 0;
    EXPECT_EQ(placed,
              static_cast<std::size_t>(ConfigManager::StageBuilding->GetStageBuildings(stage).Count()))
        << stage;
    // Only the answer matters here; the time written to it isn't read.
    float seconds;
    EXPECT_TRUE(Stage().TryGetNextEnemyIncomingTime(seconds)) << stage;
    EXPECT_FALSE(Stage().IsEnded()) << stage;
  }
}

TEST_F(StageTest, IsWonWhenNothingRedIsLeft) {
  double coins = PlayerDataManager::Instance()->Coin()->Value();
  int wins = 0;
  Stage().OnWin.Add(engine::Always, [&] { ++wins; });
  // Taken before any enemy is made, so the single entry is the gate and red[0] can be killed
  // later.
  TD::UnitList red = Combat().GetUnitsByTeam("Red");
  ASSERT_EQ(red.size(), 1u) << "the gate";
  // Enemies that die while the gate stands must not win the stage, so the counter is still 0 after
  // three of them.
  for (int i = 0; i < 3; ++i) {
    TD::Unit* enemy = Combat().CreateUnit("Normal1");
    enemy->GetComponent<EnemyController>()->ApplyStatScale(1, 1);
    enemy->Play();
    Kill(*enemy);
  }
  EXPECT_EQ(wins, 0);
  Kill(*red[0]);
  EXPECT_EQ(wins, 1);
  EXPECT_TRUE(Stage().IsEnded());
  EXPECT_GT(PlayerDataManager::Instance()->Coin()->Value(), coins);
  EXPECT_EQ(PlayerDataManager::Instance()->Profile()->GetCompletedStage(), 1);
  // A second end, this time as a loss, must change nothing: the streak from the win stays at 1.
  Stage().EndStage(false);
  EXPECT_EQ(PlayerDataManager::Instance()->Profile()->WinStreak(), 1) << "it has ended already";
}

TEST_F(StageTest, ABetterCastlePaysThePerksForIt) {
  BuffManager& perks = *Battle().BuffManager();
  perks.AddPerk(RogueliteChoiceId::PlayerTokenPerUpgradeLegendary);
  perks.AddPerk(RogueliteChoiceId::PlayerExpPerUpgradeRare);
  // Read after the perks are added, so that only what the castle's upgrade pays is in the
  // difference.
  const int gold = Battle().Gold(), points = perks.TotalExp();
  // Calls the handler itself instead of buying an upgrade, whose price would disturb the
  // comparison of gold.
  Buildings().HandleCastleUpgradeCompleted(Buildings().GetCastle(BuildingTeam::Blue));
  EXPECT_EQ(Battle().Gold(),
            gold + perks.GetPerkBuffValue(RogueliteChoiceId::PlayerTokenPerUpgradeLegendary));
  EXPECT_EQ(perks.TotalExp(), points + perks.GetPerkBuffValue(RogueliteChoiceId::PlayerExpPerUpgradeRare));
}

TEST_F(StageTest, IsLostWithTheCastle) {
  Kill(*Buildings().GetCastle(BuildingTeam::Blue)->Unit());
  EXPECT_TRUE(Stage().IsEnded());
  EXPECT_EQ(PlayerDataManager::Instance()->Profile()->GetCompletedStage(), 0);
  // The frames after the loss have to run without the castle, too.
  Play(1);
}

TEST_F(StageTest, NobodyEarnsOrTrainsAfterItsEnd) {
  for (const bool isWin : {false, true}) {
    // Begins a new battle for each outcome, as the round before has ended its own.
    PlayStage(5);
    BuildingController* barracks = BuildingManager::CreateBuilding(BuildingId::SwordsmanBarracks, 1);
    ASSERT_TRUE(Buildings().TryPlaceAtCoord(barracks, {3, -6}, true));
    barracks->CompleteConstruction(true);
    Battle().BuffManager()->AddPerk(RogueliteChoiceId::PlayerTokenPer20sRare);
    Stage().EndStage(isWin);
    // Gold and enemies are counted after the end, so what the end itself changes doesn't matter,
    // only what the next 45 seconds would add.
    const int gold = Battle().Gold();
    const size_t red = Combat().GetUnitsByTeam("Red").size();
    Play(45);
    EXPECT_EQ(Battle().Gold(), gold);
    EXPECT_EQ(Battle().ActiveTroopCount(), 0);
    EXPECT_EQ(Combat().GetUnitsByTeam("Red").size(), red) << "the horde waits, too";
  }
}

TEST_F(StageTest, WaitingInAWindowDoesntMakeRich) {
  PlayStage(5);
  Battle().BuffManager()->AddPerk(RogueliteChoiceId::PlayerTokenPer20sRare);
  Battle().SetPaused(PauseReason::Settings, true);
  const int gold = Battle().Gold();
  // Long enough for two payments of a 20-second perk, if its clock ran on during the pause.
  Play(45);
  EXPECT_EQ(Battle().Gold(), gold);
  Battle().SetPaused(PauseReason::Settings, false);
  // Just over one interval. A clock that stood still during the pause has to run nearly all of it
  // now, and then pays.
  Play(21);
  EXPECT_GT(Battle().Gold(), gold);
}

TEST_F(StageTest, WhoGivesUpIsPaidForThePerkLevelsThatHeHasGained) {
  // Fights a new battle of stage 12, gains the experience listed for the level, and returns the
  // coins that the end alone brings. The battle ends by the castle's fall if isFought is true,
  // otherwise by EndStage(false), as when the player gives up.
  const auto pay = [this](int level, bool isFought) {
    PlayStage(12);
    Play(20);
    Battle().BuffManager()->AddRogueliteExp(ConfigManager::RogueliteLevel->GetLevel(level)->Exp);
    const double coins = PlayerDataManager::Instance()->Coin()->Value();
    if (isFought) {
      Kill(*Buildings().GetCastle(BuildingTeam::Blue)->Unit());
    } else {
      Stage().EndStage(false);
    }
    return PlayerDataManager::Instance()->Coin()->Value() - coins;
  };
  // Giving up pays one level less than losing the castle: levels 1 and 3 bring 0 and 2 shares,
  // against 1 and 3 shares when fought to the end.
  EXPECT_EQ(pay(1, false), 0);
  const double perLevel = pay(1, true);
  EXPECT_GT(perLevel, 0);
  EXPECT_EQ(pay(3, false), 2 * perLevel);
  EXPECT_EQ(pay(3, true), 3 * perLevel);
}

class GateTest : public RunningBattleTest {
protected:
  void SetUp() override {
    RunningBattleTest::SetUp();
    for (BuildingController* building : Buildings().Buildings()) {
      // The pointer belongs to the scene. If there were several gates, the last one would be
      // taken.
      if (auto* found = dynamic_cast<BuildingEnemySpawnGateController*>(building)) gate = found;
    }
    ASSERT_TRUE(gate);
  }
  void Send(std::vector<StageSpawnWave> waves, std::vector<StageSpawnWave> loop = {}) {
    // The counters are cleared before Setup, not after it, because a gate without waves reports
    // their end during Setup already.
    come = ends = 0;
    gate->Setup({.Waves = std::move(waves)}, {.Waves = std::move(loop)}, 0.4f,
                {engine::Always, [this](TD::Unit*) { ++come; }}, {engine::Always, [this] { ++ends; }});
  }
  // Gives -1 if nothing more will come; 0 means that a spawn is due or late.
  float Remaining() const {
    float seconds;
    return gate->TryGetNextSpawnTime(seconds) ? seconds : -1;
  }

  BuildingEnemySpawnGateController* gate = nullptr;
  int come = 0, ends = 0;
};

TEST_F(GateTest, WavesComeByTheirOwnClock) {
  StageSpawnEntry crowd{.EnemyId = "Normal1", .Count = 3},
      line{.EnemyId = "Range1;;Normal1", .Count = 2, .SpawnInterval = 1, .DelayOffset = 0.5f};
  Send({{.Delay = 2, .Spawns = {crowd}}, {.Delay = -4}, {.Delay = 3, .Spawns = {line}}});
  gate->UpdateDT(0.5f);
  EXPECT_EQ(Remaining(), 1.5f);
  gate->UpdateDT(1.5f);
  EXPECT_EQ(come, 3) << "without an interval all at once";
  for (int i = 0; i < 4; ++i) gate->UpdateDT(0.1f);  // passes the first two waves
  // The third wave's delay of 3 less four steps of 0.1. The empty wave's delay of -4 takes nothing
  // off it.
  EXPECT_FLOAT_EQ(Remaining(), 2.6f);
  gate->UpdateDT(10);
  // Both enemies of the line are overdue after 10 seconds, but one update sends only one, and the
  // time left for the other is 0.
  EXPECT_EQ(come, 4) << "one a frame, even if it is late";
  EXPECT_EQ(Remaining(), 0);
  for (int i = 0; i < 4; ++i) gate->UpdateDT(0.1f);
  EXPECT_EQ(come, 5);
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(Remaining(), -1);
}

TEST_F(GateTest, TheLoopGoesOnForEver) {
  StageSpawnEntry one{.EnemyId = "Wolf"};
  Send({}, {{.Delay = 1, .Spawns = {one}}});
  EXPECT_EQ(ends, 1) << "there were no others to wait for";
  for (int i = 0; i < 100; ++i) gate->UpdateDT(0.1f);
  // The steps add up to 10 seconds, with a wave about every second. The bound is loose because
  // passing from one wave to the next may cost frames.
  EXPECT_GE(come, 7);
  EXPECT_EQ(ends, 1);
  // With neither waves nor a loop the end is reported at once, and no next spawn is left.
  Send({});
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(Remaining(), -1);
}

class TroopTest : public RunningBattleTest {
protected:
  // Leaves the unit not yet playing, so that a test can still change it; the caller has to call
  // Play().
  TD::Unit& Create(const char* id, engine::Vector2 place) {
    TD::Unit* unit = Combat().CreateUnit(id);
    unit->Owner()->SetPosition(place);
    if (auto* enemy = unit->GetComponent<EnemyController>()) enemy->ApplyStatScale(1, 1);
    return *unit;
  }
  TD::Unit& Train(TroopId id, std::vector<EquipmentInfo> items = {}, engine::Vector2 place = {0, -6}) {
    TD::Unit& unit = Create(engine::EnumName(id).c_str(), place);
    // Equipment has to be given before Play, and the unit is in its place by then.
    unit.GetComponent<TroopController>()->Setup(id, 1, items, {});
    unit.Play();
    return unit;
  }
};

TEST_F(TroopTest, TheLastBlacksmithsItemIsTheWeapon) {
  TD::Unit& soldier = Train(TroopId::Soldier, {{EquipmentId::Soldier_Sword, 1, 0.5f, 0.25f, 2},
                                               {EquipmentId::Soldier_SmallShield, 1, 0.5f, 0, 0},
                                               {EquipmentId::Soldier_Sword, 3},
                                               {EquipmentId::Soldier_Sword, 9, 100}});
  // The first sword and the shield each add 0.5 to the health: 120 * (1 + 0.5 + 0.5). The attack
  // is 18 * (1 + 0.25). The 100 of the last sword doesn't show in either.
  EXPECT_FLOAT_EQ(static_cast<float>(soldier.GetMaxHP()), 120 * 2);
  EXPECT_FLOAT_EQ(static_cast<float>(soldier.GetAttack()), 18 * 1.25f);
  EXPECT_EQ(soldier.GetSpeed(), 20);
  ASSERT_EQ(soldier.Weapons().size(), 1u);
  EXPECT_EQ(soldier.Weapons()[0]->Data().AttackSpeed, 1.44f);
}

TEST_F(TroopTest, NobodyFromThePoolComesUnarmed) {
  // Only the second life has a bow. The third would show it if a deleted archer came back with his
  // old weapon.
  for (int life = 0; life < 3; ++life) {
    TD::Unit& archer =
        Train(TroopId::Archer, life == 1 ? std::vector<EquipmentInfo>{{EquipmentId::Archer_Bow}}
                                         : std::vector<EquipmentInfo>{});
    ASSERT_EQ(archer.Weapons().size(), 1u);
    EXPECT_EQ(archer.Weapons()[0]->Id().Text(), life == 1 ? "Archer_Bow" : "None");
    archer.Delete();
  }
}

TEST_F(TroopTest, ABowPointsAtItsTarget) {
  TD::Unit& archer = Train(TroopId::Archer, {{EquipmentId::Archer_Bow}});
  TD::Unit& enemy = Create("Normal1", {0, -4});
  // Keeps the enemy where it is, so that the direction to it stays the same while the bow turns.
  enemy.Stat().Speed = 0;
  enemy.Play();
  Play(0.5);
  const engine::SceneObject* bow = archer.Weapons()[0]->Owner();
  const engine::Vector2 way = enemy.GetPosition() - bow->Position().XY();
  const engine::Vector2 ahead = bow->Find("Body")->ToWorld({1, 0}).XY() - bow->Position().XY();
  // The dot product of two unit vectors is the cosine of their angle, so the bow may be off by
  // about 11 degrees.
  EXPECT_GT(engine::Vector2::Dot(way.Normalized(), ahead.Normalized()), 0.98f);
}

TEST_F(TroopTest, PerksReachThoseWhoFightAlready) {
  TD::Unit& soldier = Train(TroopId::Soldier);
  // Train makes a soldier without barracks, so the battle has to be told of him.
  Battle().RegisterTroop(&soldier);
  TD::Weapon* weapon = soldier.Weapons()[0];
  double hp = soldier.GetMaxHP();
  Battle().BuffManager()->AddPerk(RogueliteChoiceId::SwordsmanHpRare);
  EXPECT_GT(soldier.GetMaxHP(), hp);
  // The same weapon as before: the perk raises his stats without arming him anew.
  EXPECT_EQ(soldier.Weapons()[0].Get(), weapon);
}

TEST_F(TroopTest, AThrongStaysOnTheBoard) {
  for (TD::Unit* red : Combat().GetUnitsByTeam("Red")) red->Invisible = true;  // nobody to go to
  const engine::Rect board = *Buildings().GridBehaviour()->Bounds();
  // All start at one point, half a unit from the right edge, so pushing each other apart drives
  // some of them towards it.
  for (int i = 0; i < 40; ++i) Train(TroopId::Soldier, {}, {board.Right() - 0.5f, board.Center().y});
  Play(5);
  for (const TD::Unit* soldier : Combat().GetUnitsById("Soldier")) {
    EXPECT_LE(soldier->Owner()->Position().x, board.Right());
  }
}

TEST_F(TroopTest, BothSidesMeetAndOneFalls) {
  TD::Unit& soldier = Train(TroopId::Soldier);
  TD::Unit& enemy = Create("Normal1", {0, -2});
  enemy.Play();
  // Gives them 30 seconds at most. If both still stand then, or both have fallen, the check below
  // fails.
  for (int i = 0; i < 60 && soldier.IsAlive() && enemy.IsAlive(); ++i) Play(0.5);
  EXPECT_NE(soldier.IsAlive(), enemy.IsAlive());
}

}  // namespace Tarnholm
