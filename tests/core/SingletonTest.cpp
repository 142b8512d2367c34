/*
 * Checks the three kinds of single instance over the life of scenes and of the process. A
 * ManualSingletonMono has to be placed in a scene and gives null until then, a SingletonMono makes
 * its own object on first use, and a Singleton is a plain object without a scene. RunFrame or
 * RunDestruction carries out removals that were only asked for, and ResetProcessState stands for a
 * new start of the application.
 */
#include "frameworks/core/Utils/Singleton.h"

#include "CoreTest.h"
#include "frameworks/core/offered/SceneUtils.h"

namespace Orvo {

using engine::SceneObject;

class Director : public ManualSingletonMono<Director> {
  COMPONENT(Director)
public:
  // These count the hooks that ran, so that a refused second instance can be shown to have run
  // none.
  int Wakes = 0, Enables = 0;

protected:
  void OnInstanceWake() override { ++Wakes; }
  void OnEnable() override { ++Enables; }
};
DESCRIBE(Director) {}

class Weather : public SingletonMono<Weather> {
  COMPONENT(Weather)
};
DESCRIBE(Weather) {}

struct Counter : Singleton<Counter> {
  int Value = 0;
};

using SingletonTest = CoreTest;

TEST_F(SingletonTest, SecondManagerRemovesOnlyItself) {
  EXPECT_EQ(Director::Instance(), nullptr);
  auto* first = SceneObject::Create("First")->AddComponent<Director>();
  // References are used because the component will be destroyed while its object stays: only the
  // first must turn empty.
  engine::Ref<SceneObject> otherObject = SceneObject::Create("Second");
  engine::Ref<Director> second = otherObject->AddComponent<Director>();
  EXPECT_THAT(log, testing::ElementsAre("Already has intsance of Orvo.Director",
                                        "There may be one in a scene: this one removes itself"));
  EXPECT_EQ(second->Wakes + second->Enables, 0);
  RunFrame();
  EXPECT_FALSE(second);
  EXPECT_TRUE(otherObject);
  EXPECT_EQ(Director::Instance(), first);
  EXPECT_EQ(first->Wakes, 1);

  engine::Destroy(first->Owner());
  engine::World::RunDestruction();
  EXPECT_EQ(Director::Instance(), nullptr);
  EXPECT_FALSE(Director::IsInstanceValid());
}

TEST_F(SingletonTest, ManagersOfTenScenesFollowEachOther) {
  for (int i = 0; i < 10; ++i) {
    // The old manager must give up its place before the next one arrives, or the new one would
    // remove itself and log it.
    engine::World::DestroyScene();
    SceneObject::Create("Managers")->AddComponent<Director>();
    RunFrame();
    ASSERT_TRUE(Director::Instance());
  }
  EXPECT_THAT(log, testing::IsEmpty());
}

TEST_F(SingletonTest, NoInstanceOnceTheApplicationQuits) {
  SceneObject::Create("Managers")->AddComponent<Director>();
  engine::World::Quit();
  SceneObject::Create("Too late")->AddComponent<Director>();
  // After Quit no instance is given out, although IsInstanceValid still answers true, so the two
  // cannot stand in for each other.
  EXPECT_EQ(Director::Instance(), nullptr);
  EXPECT_TRUE(Director::IsInstanceValid());
  // Quitting is remembered for the whole process, so without this the next manager would stay
  // hidden too.
  engine::ResetProcessState();
  SceneObject::Create("Next run")->AddComponent<Director>();
  EXPECT_TRUE(Director::Instance());
}

TEST_F(SingletonTest, OthersAreMadeOnFirstUse) {
  Weather* weather = Weather::Instance();
  EXPECT_EQ(weather->Name(), "[@Weather]");
  EXPECT_EQ(Weather::Instance(), weather);
  EXPECT_EQ(engine::World::Roots().size(), 1u);
  engine::Destroy(weather->Owner());
  engine::World::RunDestruction();
  // With the made one gone, an instance placed in the scene is taken instead of making another.
  auto* placed = SceneObject::Create("Sky")->AddComponent<Weather>();
  EXPECT_EQ(Weather::Instance(), placed);

  Counter::Instance().Value = 5;
  EXPECT_EQ(Counter::Instance().Value, 5);
  // Plain singletons are dropped too, so the 5 is lost and the next use starts with a new object.
  engine::ResetProcessState();
  EXPECT_EQ(Counter::Instance().Value, 0);
}

}  // namespace Orvo
