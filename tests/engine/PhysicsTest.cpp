/*
 * Places colliders, runs the contact step by hand and compares who was told of whom. Listeners
 * write into notes, which Step clears and returns, so its answer holds what that one step told.
 * Other tests ask about single points, which works without a contact step.
 */
#include <gmock/gmock.h>

#include "engine/physics/Physics.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

class PhysicsTest : public testing::Test {
protected:
  PhysicsTest() { ResetProcessState(); }

  // With the default radius two circles touch while their centres are less than 1 apart.
  CircleCollider* Circle(const std::string& name, Vector2 at, float radius = 0.5f) {
    auto* collider = SceneObject::Create(name)->AddComponent<CircleCollider>();
    collider->Owner()->SetPosition(at);
    collider->SetRadius(radius);
    Listen(collider);
    return collider;
  }
  void Listen(Collider* collider) {
    collider->OnEnter.Add(Always, [this, collider](Collider* other) { Note(collider, "+", other); });
    collider->OnExit.Add(Always, [this, collider](Collider* other) { Note(collider, "-", other); });
  }
  void Note(Collider* who, const char* what, Collider* other) {
    // The one who hears comes first: "a+b" means that a was told b has entered.
    notes.push_back(who->Name() + what + other->Name());
  }
  std::vector<std::string> Step() {
    notes.clear();
    Physics::UpdateContacts();
    return notes;
  }

  std::vector<std::string> notes;
};

TEST_F(PhysicsTest, TellsBothOfEnterAndExitInTheContactStep) {
  CircleCollider *a = Circle("a", {0, 0}), *b = Circle("b", {0.9f, 0});
  Circle("far", {5, 0});
  EXPECT_THAT(notes, IsEmpty());
  EXPECT_THAT(Step(), ElementsAre("a+b", "b+a"));
  EXPECT_THAT(Step(), IsEmpty());
  EXPECT_THAT(a->Touching(), ElementsAre(b));
  b->Owner()->SetPosition({1.1f, 0});
  EXPECT_THAT(Step(), ElementsAre("a-b", "b-a"));
  // Scale 2 makes the radius 1, and 1 + 0.5 reaches over the distance of 1.1. With a radius of 0.2
  // it is 0.4 + 0.5 = 0.9, too short again.
  a->Owner()->SetLocalScale(2);  // reaches as far as its object is large
  EXPECT_THAT(Step(), ElementsAre("a+b", "b+a"));
  a->SetRadius(0.2f);
  EXPECT_THAT(Step(), ElementsAre("a-b", "b-a"));
}

TEST_F(PhysicsTest, OneThatIsSwitchedOffForgetsAndTheOthersAreTold) {
  CircleCollider *a = Circle("a", {0, 0}), *b = Circle("b", {0, 0});
  Step();
  a->Owner()->SetActive(false);
  // The one switched off loses its contacts at once and is told nothing; the other hears of it in
  // the next step.
  EXPECT_THAT(a->Touching(), IsEmpty());
  EXPECT_THAT(Step(), ElementsAre("b-a"));
  a->Owner()->SetActive(true);
  // Switched on again, a stands behind b in the order, so b is told first.
  EXPECT_THAT(Step(), ElementsAre("b+a", "a+b"));

  // Back from a pool before anybody looked: still an end and a beginning.
  a->SetEnabled(false);
  a->SetEnabled(true);
  EXPECT_THAT(Step(), ElementsAre("b-a", "b+a", "a+b"));

  notes.clear();
  Destroy(a->Owner());
  World::RunDestruction();
  // Destruction tells the other side right away and not in the next step, which is why the notes
  // are read without one.
  EXPECT_THAT(notes, ElementsAre("b-a"));
  EXPECT_THAT(Step(), IsEmpty());
  EXPECT_THAT(b->Touching(), IsEmpty());
}

TEST_F(PhysicsTest, ListenersMaySwitchOffAndDestroyAnything) {
  CircleCollider* shot = Circle("shot", {0, 0});
  Circle("b", {0, 0});
  Circle("c", {0, 0});
  shot->OnEnter.Add(Always, [&](Collider*) { shot->Owner()->SetActive(false); });  // it hits the first only
  // After its first hit the shot is off: c never meets it, and b isn't told of it either. That is
  // why the next step has no exit to report.
  EXPECT_THAT(Step(), ElementsAre("shot+b", "b+c", "c+b"));
  EXPECT_THAT(Step(), IsEmpty());  // who never heard of it doesn't hear that it has gone

  // This listener destroys colliders while the step is still going through its pairs. Nothing is
  // compared; both steps just have to get through.
  Circle("bomb", {0, 0})->OnEnter.Add(Always, [&](Collider* other) {
    Destroy(other->Owner());
    World::RunDestruction();
  });
  Step();
  Step();
}

TEST_F(PhysicsTest, LayersMayIgnoreEachOther) {
  Circle("a", {0, 0})->Owner()->SetLayer(3);
  Circle("b", {0, 0})->Owner()->SetLayer(31);
  // The pair counts in either order: switched off as 31 and 3, on again as 3 and 31.
  Physics::SetLayersCollide(31, 3, false);
  EXPECT_THAT(Step(), IsEmpty());
  Physics::SetLayersCollide(3, 31, true);
  World::Find("a")->SetPosition({0.1f, 0});
  EXPECT_THAT(Step(), ElementsAre("a+b", "b+a"));
}

TEST_F(PhysicsTest, BoxesTurnAndMirror) {
  auto* box = SceneObject::Create("box")->AddComponent<BoxCollider>();
  box->SetSize({4, 1});
  box->SetOffset({2, 0});
  struct Case {
    float degrees, scale;
    Vector2 inside, outside;
  };
  // Unturned, the box covers x from 0 to 4 and y from -0.5 to 0.5, and it turns and mirrors about
  // its object, not its own middle. At 45 degrees (2.5, 1) lies about 2.5 along it but 1.06 to the
  // side, more than the 0.5 allowed.
  for (const Case& test : {Case{0, 1, {3.9f, 0.4f}, {-0.1f, 0}}, Case{90, 1, {0.4f, 3.9f}, {3, 0}},
                           Case{0, -1, {-3.9f, 0.4f}, {1, 0}}, Case{45, 1, {2.5f, 2.5f}, {2.5f, 1}}}) {
    box->Owner()->SetRotation(test.degrees);
    box->Owner()->SetLocalScale({test.scale, 1, 1});
    EXPECT_TRUE(box->Contains(test.inside));
    EXPECT_FALSE(box->Contains(test.outside));
    EXPECT_THAT(Physics::OverlapPoint(test.inside), ElementsAre(box));
    EXPECT_THAT(Physics::OverlapPoint(test.outside), IsEmpty());
  }
}

TEST_F(PhysicsTest, PointQueriesAnswerInOrderOfEnabling) {
  CircleCollider *a = Circle("a", {0, 0}), *b = Circle("b", {0, 0}), *c = Circle("c", {0, 0});
  c->Owner()->SetLayer(4);
  a->SetEnabled(false);
  a->SetEnabled(true);
  // Off and on again puts a at the end.
  EXPECT_THAT(Physics::OverlapPoint({0.4f, 0}), ElementsAre(b, c, a));
  // The mask has a bit for each layer; without bit 4 the circle c is left out.
  EXPECT_THAT(Physics::OverlapPoint({0, 0}, ~(1u << 4)), ElementsAre(b, a));
  b->Owner()->SetPosition({3, 0});
  // The point is checked against where b stands now, though no step has run since it moved.
  EXPECT_THAT(Physics::OverlapPoint({3.2f, 0}), ElementsAre(b));
  EXPECT_THAT(Step(), UnorderedElementsAre("a+c", "c+a"));  // a query is no contact step
}

}  // namespace
}  // namespace engine
