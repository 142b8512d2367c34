/*
 * Runs tweens on scene objects with Step as the clock and compares transforms, live counts and the
 * notes that callbacks leave. The first tests follow the motion itself; the later ones are about
 * ownership: which tweens a target finds, what ends when a target or a callback's owner is
 * destroyed, and what an object's scale returns to when punches and other scalings overlap. The
 * last one lets coroutines wait for a tween's end.
 */
#include "TweenTest.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "engine/time/Task.h"
#include "engine/time/Time.h"
#include "engine/ui/Canvas.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class ObjectTweenTest : public TweenTest {};

TEST_F(ObjectTweenTest, MovesTurnsAndGrowsObjects) {
  SceneObject* parent = SceneObject::Create("Parent");
  parent->SetLocalPosition({10, 0});
  SceneObject* object = SceneObject::Create("Object", parent);
  MoveTo(object, {12, 4, 1}, 1);
  ScaleTo(object, 3, 1).SetEase(Ease::Linear);
  // From 350 to 20 the short way leads through 360, thirty degrees in all, so half the time gives
  // 350 + 15 = 365. The angle isn't wrapped back below 360.
  object->SetLocalRotation(350);
  TurnTo(object, 20, 1).SetEase(Ease::Linear);
  Step(0.5f);
  EXPECT_EQ(object->LocalScale(), Vector3(2, 2, 2));
  EXPECT_FLOAT_EQ(object->LocalRotation(), 365);
  // Without SetEase the move slows down towards its end: after half the time it has covered three
  // quarters of the 4 units.
  EXPECT_FLOAT_EQ(object->Position().y, 3);  // eased out
  Step(0.5f);
  // MoveTo aims in world space: 12 less the parent's 10 leaves a local x of 2.
  EXPECT_EQ(object->LocalPosition(), Vector3(2, 4, 1));

  object->SetLocalRotation(0);
  // Beyond360 keeps both full turns, so a quarter of the time gives 180. Add then counts from
  // where the object stands: 720 + 90 = 810.
  TurnTo(object, 720, 1, TurnMode::Beyond360).SetEase(Ease::Linear);
  Step(0.25f);
  EXPECT_FLOAT_EQ(object->LocalRotation(), 180);
  Step(1);
  TurnTo(object, 90, 1, TurnMode::Add);
  Step(1);
  EXPECT_FLOAT_EQ(object->LocalRotation(), 810);
}

TEST_F(ObjectTweenTest, JumpsAndComesBackFromPunchesAndShakes) {
  SceneObject* object = SceneObject::Create("Object");
  // Two jumps of height 2 share one second and 8 units. At 0.25 the first is at its top, a quarter
  // of the way along; at 0.5 it has landed halfway.
  LocalJumpTo(object, {8, 0}, 2, 2, 1);
  Step(0.25f);
  EXPECT_EQ(object->LocalPosition(), Vector3(2, 2, 0));
  Step(0.25f);
  EXPECT_EQ(object->LocalPosition(), Vector3(4, 0, 0));
  Step(1);
  EXPECT_EQ(object->LocalPosition(), Vector3(8, 0, 0));

  auto from = [&] { object->SetLocalPosition({1, 1}); };
  // The last two numbers of a row are the lowest and highest x expected from a start at 1. A
  // strength of 3 reaches 4; a punch whose last argument is 0 swings back no further than the
  // start, one with 1 goes far below it.
  for (auto& [name, make, low, high] :
       std::initializer_list<std::tuple<const char*, std::function<Tween()>, float, float>>{
           {"punch", [&] { return PunchPosition(object, {3, 0}, 1, 10, 1); }, -1.9f, 4},
           {"stiff punch", [&] { return PunchPosition(object, {3, 0}, 1, 10, 0); }, 1, 4},
           {"shake", [&] { return ShakePosition(object, 1, {3, 0}, 10, 0); }, -1.7f, 4}}) {
    SCOPED_TRACE(name);
    from();
    make();
    float left = 1, right = 1;
    for (int i = 0; i < 100; ++i) {
      Step(0.01f);
      left = std::min(left, object->LocalPosition().x);
      right = std::max(right, object->LocalPosition().x);
      ASSERT_EQ(object->LocalPosition().y, 1);  // no strength that way
    }
    // A hundred float steps of 0.01 may add up to slightly less than a second; this one carries
    // the tween past its end.
    Step(0.1f);
    EXPECT_NEAR(left, low, 0.25f);
    EXPECT_NEAR(right, high, 0.05f);
    EXPECT_EQ(object->LocalPosition(), Vector3(1, 1, 0));
  }
}

TEST_F(ObjectTweenTest, AreFoundByTarget) {
  SceneObject* object = SceneObject::Create("Object");
  SceneObject* other = SceneObject::Create("Other");
  ScaleTo(object, 2, 1).OnComplete(Always, Note("scaled"));
  MoveTo(object, {1, 1}, 1).SetDelay(1).OnComplete(Always, Note("moved"));
  ScaleTo(other, 2, 1);
  To(1, 1).SetTarget(object);
  EXPECT_TRUE(Tweens::IsTweening(object));
  // The three are the scaling, the move that still waits for its delay, and the plain To that was
  // given the object by SetTarget. With true they jump to their ends and tell OnComplete, so the
  // object arrives at (1, 1).
  EXPECT_EQ(Tweens::Kill(object, true), 3);
  EXPECT_THAT(notes, ElementsAre("scaled", "moved"));
  EXPECT_EQ(object->Position(), Vector3(1, 1));
  EXPECT_FALSE(Tweens::IsTweening(object));
  EXPECT_EQ(Tweens::Kill(static_cast<Object*>(nullptr)), 0);

  // An object and its rectangle are one target; another component is one of its own.
  auto* rect = object->AddComponent<RectTransform>();
  AnchorMoveXTo(rect, 5, 1);
  ScaleTo(object, 2, 1);
  EXPECT_EQ(Tweens::Kill(rect, true), 2);
  EXPECT_EQ(rect->AnchoredPosition().x, 5);
  EXPECT_EQ(Tweens::Kill(object->AddComponent<CanvasGroup>()), 0);
  // The scaling of the other object has been running all along.
  EXPECT_EQ(Tweens::Count(), 1);
}

TEST_F(ObjectTweenTest, EndSilentlyWithTheirTarget) {
  SceneObject* object = SceneObject::Create("Object");
  SceneObject* owner = SceneObject::Create("Owner");
  MoveTo(object, {1, 1}, 1).OnComplete(Always, Note("complete")).OnKill(Always, Note("kill"));
  To(1, 1).SetTarget(owner).OnKill(Always, Note("kill"));
  Sequence both;
  both.Append(ScaleTo(object, 2, 1)).Join(MoveTo(owner, {1, 1}, 1)).OnComplete(Always, Note("both"));
  Step(0.1f);
  Destroy(object);
  World::RunDestruction();
  Step(0.1f);
  // What is left hangs on the owner, the sequence included: losing the object of one part didn't
  // end the rest.
  EXPECT_EQ(Tweens::Count(), 2);
  Destroy(owner);
  World::RunDestruction();
  Step(0.1f);
  EXPECT_EQ(Tweens::Count(), 0);
  // A lost target runs neither OnComplete nor OnKill, since whatever they would work on may be
  // gone too.
  EXPECT_THAT(notes, IsEmpty());
  EXPECT_FALSE(MoveTo(nullptr, {}, 1).IsAlive());
}

TEST_F(ObjectTweenTest, PunchesLeaveAnObjectAtItsOwnScale) {
  SceneObject* object = SceneObject::Create("Object");
  auto scale = [&] { return object->LocalScale().x; };
  auto punch = [&] { return PunchScale(object, {0.3f, 0.3f, 0}, 0.4f, 5, 0.5f); };

  // Again and again on top of each other.
  float most = 0;
  // A punch lasts 0.4 seconds and a new one starts every 0.15, so up to three overlap. If one took
  // the swollen scale for its starting point, the object would end up larger than 1.
  for (int i = 0; i < 40; ++i) {
    if (i % 3 == 0) punch();
    Step(0.05f);
    most = std::max(most, scale());
  }
  EXPECT_GT(most, 1.1f);
  Step(1);
  EXPECT_EQ(scale(), 1);

  // Killed on its way.
  Tween killed = punch();
  Step(0.05f);
  EXPECT_GT(scale(), 1);
  // RestScale leaves the punch out of account, and a killed punch goes back to it at once instead
  // of staying where it was.
  EXPECT_EQ(RestScale(object), Vector3(1, 1, 1));
  killed.Kill();
  EXPECT_EQ(scale(), 1);

  // Somebody presses it in and lets go meanwhile, or gives it another size.
  punch();
  Step(0.05f);
  ScaleTo(object, 0.9f, 0.1f);
  Step(0.05f);
  // Halfway through a plain ScaleTo the rest scale is already its goal, 0.9, not the value passed
  // on the way.
  EXPECT_EQ(RestScale(object).x, 0.9f);
  Step(0.05f);
  punch();
  Step(0.05f);
  ScaleTo(object, 1, 0.1f);
  Step(1);
  EXPECT_EQ(scale(), 1);
  punch();
  Step(0.05f);
  // A scale set by hand in the middle of a punch becomes the new rest: the swing goes on around 2
  // and ends there.
  object->SetLocalScale(2);
  Step(0.05f);
  EXPECT_GT(scale(), 2);
  Step(1);
  EXPECT_EQ(scale(), 2);

  // A throb always comes back.
  ScaleTo(object, 3, 0.5f).SetLoops(-1, LoopType::Yoyo);
  Step(0.25f);
  // An endless yoyo has no goal to stay at, so its rest is the start, 2, and not the 3 it swings
  // to.
  EXPECT_EQ(RestScale(object).x, 2);
}

TEST_F(ObjectTweenTest, SkipTheCallbacksOfWhoIsGone) {
  SceneObject* icon = SceneObject::Create("Icon");
  SceneObject* popup = SceneObject::Create("Popup");
  // The first argument of a callback is its owner. With the popup gone the move still runs to its
  // end, but OnComplete stays silent while OnKill, owned by the icon, is told.
  MoveTo(icon, {1, 1}, 1).OnComplete(popup, Note("popup")).OnKill(icon, Note("icon"));
  Sequence sequence;
  sequence.AppendInterval(1)
      .AppendCallback(popup, Note("in sequence"))
      .AppendCallback(icon, Note("after it"));
  // Here the popup owns the tween itself, which therefore ends before it ever sets the value.
  TweenTo(popup, [this] { return value; }, [this](float v) { value = v; }, 10, 1);
  EXPECT_TRUE(Tweens::IsTweening(popup));
  Destroy(popup);
  World::RunDestruction();
  Step(1);
  EXPECT_THAT(notes, ElementsAre("icon", "after it"));
  EXPECT_EQ(value, 0);
  EXPECT_EQ(Tweens::Count(), 0);
  EXPECT_FALSE(
      TweenTo(static_cast<SceneObject*>(nullptr), [] { return 0.0f; }, [](float) {}, 1, 1).IsAlive());
}

TEST_F(ObjectTweenTest, CanBeAwaited) {
  Tween killed = To(1, 100), completed = To(1, 1);
  // A coroutine reaches its captures through the lambda object, so wait has to outlive the runs it
  // starts. The tween and the name are parameters and are copied into the coroutine's frame.
  auto wait = [&](Tween tween, std::string name) -> Task<> {
    co_await tween.Finished();
    notes.push_back(name);
  };
  wait(killed, "killed");
  wait(completed, "completed");
  auto frame = [&] {
    Time::Advance(0.5);
    CoroutineRun::RunDue();
    Step(0.5f);
  };
  // The one-second tween ends in the Step of the second frame, after that frame's RunDue; a waiter
  // resumed from there gets its turn in the third.
  for (int i = 0; i < 3; ++i) frame();
  EXPECT_THAT(notes, ElementsAre("completed"));
  // Being killed finishes the wait as well; otherwise the coroutine would hang for good.
  killed.Kill();
  frame();
  EXPECT_THAT(notes, ElementsAre("completed", "killed"));
}

}  // namespace
}  // namespace engine
