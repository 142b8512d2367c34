/*
 * Checks how the battle steps its objects each frame and how it files and reuses its units. The
 * frame loop tests put five numbered Probes into the battle, and Step runs one frame and returns
 * the order in which they were stepped. The registry tests spawn units and look them up by team,
 * group, id and distance, then send them through the pool.
 */
#include "CombatTest.h"

namespace TD {

// Records its steps and may do something in them.
class Probe : public TDObject {
  COMPONENT(Probe)
public:
  // Shared by all probes, so that it shows their order among each other. It has to be cleared
  // before each frame that is examined.
  inline static std::vector<int> steps;
  int number = 0;
  std::function<void()> onStep;

  void UpdateDt(float dt) override {
    // Recorded before onStep runs, so a step that throws is still in the list.
    steps.push_back(number);
    if (onStep) onStep();
  }
  TextId GetPoolId() const override { return "Probe"; }
};
DESCRIBE(Probe) {}

class FrameLoopTest : public CombatTest {
protected:
  void SetUp() override {
    CombatTest::SetUp();
    for (int i = 0; i < 5; ++i) {
      probes.push_back(engine::SceneObject::Create("Probe")->AddComponent<Probe>());
      probes[i]->number = i;
      battle->AddObject(probes[i]);
    }
    Probe::steps.clear();
  }
  std::vector<int> Step() {
    Probe::steps.clear();
    Frame();
    return Probe::steps;
  }
  std::vector<Probe*> probes;
};

using testing::ElementsAre;
using testing::IsEmpty;

TEST_F(FrameLoopTest, StepsEachObjectOnceTheNewestFirst) {
  EXPECT_THAT(Step(), ElementsAre(4, 3, 2, 1, 0));
  battle->RemoveObject(probes[2]);
  EXPECT_THAT(Step(), ElementsAre(4, 3, 1, 0));
  // This probe leaves the loop by being destroyed, without a call of RemoveObject.
  engine::Destroy(probes[1]->Owner());
  engine::World::RunDestruction();
  EXPECT_THAT(Step(), ElementsAre(4, 3, 0));
  battle->IsPause = true;
  EXPECT_THAT(Step(), IsEmpty());
}

TEST_F(FrameLoopTest, AStepMayRemoveAndAddAnyObject) {
  // One step clears the field, itself included; what it brings back, or anew, waits for the next frame.
  probes[3]->onStep = [this] {
    for (Probe* probe : probes) battle->RemoveObject(probe);
    battle->AddObject(probes[4]);
    battle->AddObject(probes[0]);
    // This must stay the last statement, as it drops the very function that is running.
    probes[3]->onStep = nullptr;
  };
  // 2, 1 and 0 are removed before their turn, and 4 and 0 don't get a second one in this frame. In
  // the next, 0 comes first because it was added last.
  EXPECT_THAT(Step(), ElementsAre(4, 3));
  EXPECT_THAT(Step(), ElementsAre(0, 4));
  EXPECT_EQ(battle->ObjectCount(), 2);
}

TEST_F(FrameLoopTest, AFailingStepEndsOnlyItself) {
  probes[3]->onStep = [] { throw std::runtime_error("broken"); };
  EXPECT_THAT(Step(), ElementsAre(4, 3, 2, 1, 0));
  EXPECT_EQ(errors.size(), 1u);
  // Accepts the one logged error whatever its text is.
  expectedErrors = errors;
}

class RegistryTest : public CombatTest {};

TEST_F(RegistryTest, FilesPlayingUnitsByTeamGroupAndId) {
  // For a team without units this gives null, while GetUnitsByTeam gives an empty list. Team names
  // are compared with their case.
  EXPECT_FALSE(battle->TryGetUnitsByTeam("Red"));
  EXPECT_THAT(battle->GetUnitsByTeam("Red"), IsEmpty());
  Unit* hero = Spawn("Hero", {0, 0});
  Unit* foe = Spawn("Foe", {3, 0});
  EXPECT_THAT(battle->GetUnitsByTeam("Red"), ElementsAre(foe));
  EXPECT_THAT(battle->GetUnitsByTeam("red"), IsEmpty());
  Unit* hidden = Spawn("Foe", {1, 0});
  hidden->Invisible = true;
  // The hidden unit is nearer, at distance 1 against 3, but is passed over. With foe left out as
  // well, nobody remains.
  EXPECT_EQ(battle->GetNearestUnit("Red", {0, 0}), foe);
  EXPECT_FALSE(battle->GetNearestUnit("Red", {0, 0}, foe));
  hidden->Delete();
  EXPECT_THAT(battle->GetUnitsByUnitGroup("Fighter"), ElementsAre(hero, foe));
  foe->Delete();
  EXPECT_THAT(battle->GetUnitsById("Foe"), IsEmpty());
  EXPECT_THAT(battle->GetUnitsByUnitGroup("Fighter"), ElementsAre(hero));
}

TEST_F(RegistryTest, UnitsComeBackFromThePoolAsNew) {
  Unit* foe = Spawn("Foe", {3, 0});
  int deaths = 0;
  foe->OnDie.Add(engine::Always, [&] { ++deaths; });
  foe->StatBonus().AttackAddValue = 5;
  foe->Invisible = true;
  foe->SetHPRatio(0.5f);
  foe->Delete();
  EXPECT_FALSE(foe->Owner()->IsActive());
  foe->Delete();  // once more changes nothing
  EXPECT_EQ(foe->PoolReturnCount(), 1);

  Unit* next = Spawn("Foe", {4, 0});
  // The same object comes back, so what is checked below is what the pool resets: visibility,
  // health and the listeners of OnDie.
  EXPECT_EQ(next, foe);
  EXPECT_FALSE(next->Invisible);
  EXPECT_EQ(next->GetHpRatio(), 1);
  EXPECT_EQ(next->StatBonus().AttackAddValue, 5);  // the games take it off themselves
  next->Die(nullptr, nullptr, nullptr, nullptr);
  EXPECT_EQ(deaths, 0);
}

TEST_F(RegistryTest, AnUnknownTemplateGivesNothing) {
  EXPECT_FALSE(battle->CreateUnit("Nobody"));
  EXPECT_EQ(battle->ObjectCount(), 0);
  // Without a resource manager even a known name gives null.
  battle->SetTdResourceManager(nullptr);
  EXPECT_FALSE(battle->CreateUnit("Hero"));
}

TEST_F(RegistryTest, PreparedClonesAreUsedBeforeNewOnes) {
  battle->InitUnitPool("Foe", 3);
  int clones = battle->UnitContainer()->ChildCount();
  EXPECT_EQ(clones, 3);
  for (int i = 0; i < 3; ++i) Spawn("Foe", {3, 0});
  // The three spawns used up the prepared clones, so the container has not grown.
  EXPECT_EQ(battle->UnitContainer()->ChildCount(), clones);
}

}  // namespace TD
