#include "engine/tween/Tween.h"

#include <gmock/gmock.h>

#include "Allocations.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "engine/time/Task.h"
#include "engine/time/Time.h"
#include "engine/ui/Canvas.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class TweenTest : public testing::Test {
protected:
  TweenTest() { ResetProcessState(); }

  // A number that tweens change, eased linearly.
  Tween To(float end, float seconds) {
    return TweenTo(
               Always, [this] { return value; }, [this](float v) { value = v; }, end, seconds)
        .SetEase(Ease::Linear);
  }
  void Step(float seconds) { Tweens::Update(seconds, seconds); }
  std::function<void()> Note(std::string what) {
    return [this, what] { notes.push_back(what); };
  }

  float value = 0;
  std::vector<std::string> notes;
};

TEST_F(TweenTest, ReadsItsStartWhenTheDelayHasPassed) {
  Tween tween = To(10, 1).SetDelay(0.5f).OnStart(Always, Note("start"));
  Step(0.25f);
  value = 6;
  EXPECT_THAT(notes, IsEmpty());
  Step(0.75f);
  EXPECT_THAT(notes, ElementsAre("start"));
  EXPECT_FLOAT_EQ(value, 8);
  EXPECT_FLOAT_EQ(tween.Elapsed(), 0.5f);
  Step(0.6f);
  EXPECT_EQ(value, 10);
  EXPECT_FALSE(tween.IsAlive());
  EXPECT_EQ(Tweens::Count(), 0);
}

TEST_F(TweenTest, EndsExactlyAtItsEndWhateverTheSteps) {
  To(0.3f, 0.7f).SetDelay(0.1f).SetLoops(3, LoopType::Incremental);
  for (int i = 0; i < 200; ++i) Step(0.0167f);
  EXPECT_FLOAT_EQ(value, 0.9f);
  value = 0;
  To(1, 0.1f).SetLoops(3);
  for (int i = 0; i < 40; ++i) Step(0.01f);
  EXPECT_EQ(value, 1);
}

TEST_F(TweenTest, CallsBackInOrder) {
  To(1, 1)
      .SetLoops(2)
      .OnStart(Always, Note("start"))
      .OnUpdate(Always, Note("update"))
      .OnStep(Always, Note("step"))
      .OnComplete(Always, Note("complete"))
      .OnKill(Always, Note("kill"));
  Step(0.5f);
  Step(1);
  Step(1);
  Step(1);
  EXPECT_THAT(notes, ElementsAre("start", "update", "update", "step", "update", "step", "complete", "kill"));
}

TEST_F(TweenTest, LoopsAsTold) {
  struct Case {
    LoopType type;
    int count;
    std::vector<float> after;  // each half of a loop
  };
  for (const Case& test :
       {Case{LoopType::Restart, 2, {5, 0, 5, 10, 10}}, Case{LoopType::Yoyo, 2, {5, 10, 5, 0, 0}},
        Case{LoopType::Incremental, -1, {5, 10, 15, 20, 25}}, Case{LoopType::Yoyo, 0, {5, 10, 10}},
        Case{LoopType::Yoyo, 1, {5, 10, 10}}}) {
    SCOPED_TRACE(EnumName(test.type) + " " + std::to_string(test.count));
    value = 0;
    Tween tween = To(10, 1).SetLoops(test.count, test.type);
    for (float expected : test.after) {
      Step(0.5f);
      EXPECT_FLOAT_EQ(value, expected);
    }
    EXPECT_EQ(tween.IsAlive(), test.count < 0);
    tween.Kill();
  }
}

TEST_F(TweenTest, KillLeavesTheValueAndCompleteJumpsToTheEnd) {
  auto noted = [this](Tween tween) {
    return tween.OnComplete(Always, Note("complete")).OnKill(Always, Note("kill"));
  };
  Tween tween = noted(To(10, 1));
  Step(0.5f);
  tween.Kill();
  tween.Kill(true);
  EXPECT_EQ(value, 5);
  EXPECT_THAT(notes, ElementsAre("kill"));

  notes.clear();
  noted(To(10, 1)).Kill(true);  // even before it began
  EXPECT_EQ(value, 10);
  EXPECT_THAT(notes, ElementsAre("complete", "kill"));

  notes.clear();
  value = 0;
  tween = noted(To(10, 1).SetLoops(2, LoopType::Yoyo));
  Step(0.5f);
  tween.Complete();
  EXPECT_EQ(value, 0);
  EXPECT_THAT(notes, ElementsAre("complete", "kill"));

  notes.clear();
  tween = noted(To(10, 1).SetLoops(-1));
  Step(1.5f);
  tween.Kill(true);  // has no end
  EXPECT_EQ(value, 5);
  EXPECT_THAT(notes, ElementsAre("kill"));
}

TEST_F(TweenTest, RewindsWithItsDelayAndWaits) {
  value = 2;
  Tween tween = To(10, 1).SetDelay(1).SetId({5, 1, 2});
  Step(1.5f);
  EXPECT_EQ(value, 6);
  EXPECT_EQ(Tweens::Rewind({5, 1, 3}), 0);
  EXPECT_EQ(Tweens::Rewind({5, 1, 2}), 1);
  EXPECT_EQ(value, 2);
  Step(5);
  EXPECT_EQ(value, 2);
  EXPECT_TRUE(tween.IsAlive());
  EXPECT_FALSE(tween.IsPlaying());
  tween.Play();
  Step(1.25f);
  EXPECT_EQ(value, 4);
  tween.Restart();
  Step(1.5f);
  EXPECT_EQ(value, 6);
}

TEST_F(TweenTest, OneWithoutLengthWaitsForItsDelayEachTime) {
  Tween tween = To(10, 0).SetDelay(1).SetAutoKill(false);
  Step(0.5f);
  EXPECT_EQ(value, 0);
  Step(0.5f);
  EXPECT_EQ(value, 10);
  tween.Restart();
  Step(0.5f);
  EXPECT_EQ(value, 0);
  Step(0.5f);
  EXPECT_EQ(value, 10);
}

TEST_F(TweenTest, StaysAfterItsEndIfTold) {
  Tween tween = To(10, 1).SetAutoKill(false).OnComplete(Always, Note("complete"));
  Step(2);
  Step(2);
  EXPECT_TRUE(tween.IsAlive());
  EXPECT_THAT(notes, ElementsAre("complete"));
  tween.Play();
  EXPECT_EQ(value, 0);
  Step(2);
  EXPECT_THAT(notes, ElementsAre("complete", "complete"));
  tween.Kill();
  EXPECT_EQ(Tweens::Count(), 0);
}

TEST_F(TweenTest, CountsTheClockItIsTold) {
  To(10, 1).SetUnscaled();
  float other = 0;
  TweenTo(
      Always, [&] { return other; }, [&](float v) { other = v; }, 10.0f, 1.0f)
      .OnStart(Always, Note("start"));
  Tweens::Update(0, 0.5f);  // the game stands still
  EXPECT_EQ(value, 5);
  EXPECT_EQ(other, 0);
  EXPECT_THAT(notes, IsEmpty());
}

TEST_F(TweenTest, StartsFromAndCountsFrom) {
  Tween tween = To(10, 1).SetFrom(4).SetDelay(1);
  EXPECT_EQ(value, 4);
  value = 0;
  Step(1.5f);
  EXPECT_EQ(value, 7);
  tween.Kill();
  To(10, 1).SetRelative();
  Step(2);
  EXPECT_EQ(value, 17);
}

TEST_F(TweenTest, CallbacksMayDoAnythingToAnyTween) {
  Tween victim, self, again;
  float other = 0;
  auto change = [&other](float v) { other = v; };
  To(1, 1).OnComplete(Always, [&] {
    victim.Kill();
    To(5, 1).OnStart(Always, Note("added"));
  });
  victim = TweenTo(Always, [] { return 0.0f; }, change, 10.0f, 1.0f);
  self = TweenTo(
             Always, [] { return 0.0f; }, change, 20.0f, 2.0f)
             .OnUpdate(Always, [&] {
               self.Complete();
               Note("self")();
             });
  int rounds = 0;
  again = TweenTo(
              Always, [] { return 0.0f; }, [](float) {}, 1.0f, 1.0f)
              .OnComplete(Always, [&] {
                if (++rounds < 3) again.Restart();
              });
  Step(1);
  EXPECT_THAT(notes, ElementsAre("self"));  // what was added begins in the next step
  EXPECT_EQ(other, 20);                     // the killed one, younger, never ran
  EXPECT_TRUE(again.IsPlaying());
  Step(1);
  Step(1);
  EXPECT_THAT(notes, ElementsAre("self", "added"));
  EXPECT_EQ(rounds, 3);
  EXPECT_EQ(Tweens::Count(), 0);

  // One that ends in the middle of its own end, while others take its place.
  self = To(1, 1).OnComplete(Always, [&] {
    Tweens::Clear();
    Step(1);
    To(3, 1).OnComplete(Always, Note("next"));
  });
  self.Complete();
  Step(1);
  EXPECT_EQ(notes.back(), "next");
  EXPECT_EQ(value, 3);

  // One that replaces the callback it is in, and one that clears everything.
  To(1, 1).SetLoops(3).OnStep(Always, [&] { Tweens::Clear(); });
  Tween last = To(1, 1);
  Step(1);
  EXPECT_FALSE(last.IsAlive());
  self = To(1, 1).SetLoops(2).OnStep(Always, [&] { self.OnStep(Always, Note("second")); });
  Step(1);
  Step(1);
  EXPECT_EQ(notes.back(), "second");
}

TEST_F(TweenTest, ErrorsEndOnlyTheirOwnTween) {
  int errors = Log::ErrorCount();
  TweenTo(
      Always, [] { return 0.0f; }, [](float) { throw std::runtime_error("broken"); }, 1.0f, 1.0f)
      .OnKill(Always, Note("kill"));
  To(1, 1).OnComplete(Always, [] { throw std::runtime_error("broken"); }).OnKill(Always, Note("kill"));
  Step(0.5f);
  Step(0.5f);
  EXPECT_EQ(value, 1);
  EXPECT_THAT(notes, ElementsAre("kill", "kill"));
  EXPECT_EQ(Log::ErrorCount() - errors, 2);
}

// --- Scene objects

TEST_F(TweenTest, MovesTurnsAndGrowsObjects) {
  SceneObject* parent = SceneObject::Create("Parent");
  parent->SetLocalPosition({10, 0});
  SceneObject* object = SceneObject::Create("Object", parent);
  MoveTo(object, {12, 4, 1}, 1);
  ScaleTo(object, 3, 1).SetEase(Ease::Linear);
  object->SetLocalRotation(350);
  TurnTo(object, 20, 1).SetEase(Ease::Linear);
  Step(0.5f);
  EXPECT_EQ(object->LocalScale(), Vector3(2, 2, 2));
  EXPECT_FLOAT_EQ(object->LocalRotation(), 365);
  EXPECT_FLOAT_EQ(object->Position().y, 3);  // eased out
  Step(0.5f);
  EXPECT_EQ(object->LocalPosition(), Vector3(2, 4, 1));

  object->SetLocalRotation(0);
  TurnTo(object, 720, 1, TurnMode::Beyond360).SetEase(Ease::Linear);
  Step(0.25f);
  EXPECT_FLOAT_EQ(object->LocalRotation(), 180);
  Step(1);
  TurnTo(object, 90, 1, TurnMode::Add);
  Step(1);
  EXPECT_FLOAT_EQ(object->LocalRotation(), 810);
}

TEST_F(TweenTest, JumpsAndComesBackFromPunchesAndShakes) {
  SceneObject* object = SceneObject::Create("Object");
  LocalJumpTo(object, {8, 0}, 2, 2, 1);
  Step(0.25f);
  EXPECT_EQ(object->LocalPosition(), Vector3(2, 2, 0));
  Step(0.25f);
  EXPECT_EQ(object->LocalPosition(), Vector3(4, 0, 0));
  Step(1);
  EXPECT_EQ(object->LocalPosition(), Vector3(8, 0, 0));

  auto from = [&] { object->SetLocalPosition({1, 1}); };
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
    Step(0.1f);
    EXPECT_NEAR(left, low, 0.25f);
    EXPECT_NEAR(right, high, 0.05f);
    EXPECT_EQ(object->LocalPosition(), Vector3(1, 1, 0));
  }
}

TEST_F(TweenTest, AreFoundByTarget) {
  SceneObject* object = SceneObject::Create("Object");
  SceneObject* other = SceneObject::Create("Other");
  ScaleTo(object, 2, 1).OnComplete(Always, Note("scaled"));
  MoveTo(object, {1, 1}, 1).SetDelay(1).OnComplete(Always, Note("moved"));
  ScaleTo(other, 2, 1);
  To(1, 1).SetTarget(object);
  EXPECT_TRUE(Tweens::IsTweening(object));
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
  EXPECT_EQ(Tweens::Count(), 1);
}

TEST_F(TweenTest, EndSilentlyWithTheirTarget) {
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
  EXPECT_EQ(Tweens::Count(), 2);
  Destroy(owner);
  World::RunDestruction();
  Step(0.1f);
  EXPECT_EQ(Tweens::Count(), 0);
  EXPECT_THAT(notes, IsEmpty());
  EXPECT_FALSE(MoveTo(nullptr, {}, 1).IsAlive());
}

TEST_F(TweenTest, PunchesLeaveAnObjectAtItsOwnScale) {
  SceneObject* object = SceneObject::Create("Object");
  auto scale = [&] { return object->LocalScale().x; };
  auto punch = [&] { return PunchScale(object, {0.3f, 0.3f, 0}, 0.4f, 5, 0.5f); };

  // Again and again on top of each other.
  float most = 0;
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
  EXPECT_EQ(RestScale(object), Vector3(1, 1, 1));
  killed.Kill();
  EXPECT_EQ(scale(), 1);

  // Somebody presses it in and lets go meanwhile, or gives it another size.
  punch();
  Step(0.05f);
  ScaleTo(object, 0.9f, 0.1f);
  Step(0.05f);
  EXPECT_EQ(RestScale(object).x, 0.9f);
  Step(0.05f);
  punch();
  Step(0.05f);
  ScaleTo(object, 1, 0.1f);
  Step(1);
  EXPECT_EQ(scale(), 1);
  punch();
  Step(0.05f);
  object->SetLocalScale(2);
  Step(0.05f);
  EXPECT_GT(scale(), 2);
  Step(1);
  EXPECT_EQ(scale(), 2);

  // A throb always comes back.
  ScaleTo(object, 3, 0.5f).SetLoops(-1, LoopType::Yoyo);
  Step(0.25f);
  EXPECT_EQ(RestScale(object).x, 2);
}

TEST_F(TweenTest, SkipTheCallbacksOfWhoIsGone) {
  SceneObject* icon = SceneObject::Create("Icon");
  SceneObject* popup = SceneObject::Create("Popup");
  MoveTo(icon, {1, 1}, 1).OnComplete(popup, Note("popup")).OnKill(icon, Note("icon"));
  Sequence sequence;
  sequence.AppendInterval(1)
      .AppendCallback(popup, Note("in sequence"))
      .AppendCallback(icon, Note("after it"));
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

TEST_F(TweenTest, CanBeAwaited) {
  Tween killed = To(1, 100), completed = To(1, 1);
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
  for (int i = 0; i < 3; ++i) frame();
  EXPECT_THAT(notes, ElementsAre("completed"));
  killed.Kill();
  frame();
  EXPECT_THAT(notes, ElementsAre("completed", "killed"));
}

// --- Sequences

TEST_F(TweenTest, SequencePlaysItsPartsInOrder) {
  float other = 0;
  Sequence sequence;
  sequence.Append(To(10, 1).OnComplete(Always, Note("first")))
      .Join(TweenTo(
                Always, [&] { return other; }, [&](float v) { other = v; }, 6.0f, 2.0f)
                .SetEase(Ease::Linear))
      .AppendCallback(Always, Note("call"))
      .AppendInterval(1)
      .Append(To(20, 1).SetDelay(0.5f))
      .InsertCallback(0.5f, Always, Note("early"))
      .OnComplete(Always, Note("complete"));
  EXPECT_FLOAT_EQ(sequence.Duration(), 4.5f);
  EXPECT_EQ(Tweens::Count(), 1);
  Step(1.5f);
  EXPECT_EQ(value, 10);
  EXPECT_FLOAT_EQ(other, 4.5f);
  EXPECT_THAT(notes, ElementsAre("first", "early"));
  Step(2.5f);
  EXPECT_EQ(value, 15);
  Step(1);
  EXPECT_EQ(value, 20);
  EXPECT_THAT(notes, ElementsAre("first", "early", "call", "complete"));
  EXPECT_EQ(Tweens::Count(), 0);
}

TEST_F(TweenTest, SequenceLoopsGoBackToTheStart) {
  for (auto [type, expected] : {std::pair{LoopType::Restart, std::vector<float>{4, 8, 6, 0, 4, 8, 6}},
                                std::pair{LoopType::Yoyo, std::vector<float>{4, 8, 6, 4, 6, 8, 4}}}) {
    SCOPED_TRACE(EnumName(type));
    value = 0;
    Sequence sequence;
    sequence.Append(To(8, 1)).Append(To(4, 1).SetEase(Ease::Linear)).SetLoops(-1, type);
    for (float at : expected) {
      Step(0.5f);
      EXPECT_FLOAT_EQ(value, at);
    }
    sequence.Rewind();
    EXPECT_FLOAT_EQ(value, 0);
    sequence.Kill();
  }

  Sequence further;
  further.Append(To(8, 1)).SetLoops(3, LoopType::Incremental);
  Step(1.5f);
  EXPECT_FLOAT_EQ(value, 12);
  Step(2);
  EXPECT_FLOAT_EQ(value, 24);
}

TEST_F(TweenTest, SequencesCanBeNestedPausedAndPlayedLater) {
  Sequence inner, outer;
  inner.Append(To(10, 1)).AppendCallback(Always, Note("inner")).SetLoops(2);
  outer.AppendInterval(1).Append(inner).OnComplete(Always, Note("outer"));
  outer.Pause();
  Step(5);
  EXPECT_EQ(value, 0);
  outer.Play();
  Step(1.5f);
  EXPECT_EQ(value, 5);
  Step(1);
  EXPECT_EQ(value, 5);
  Step(1);
  EXPECT_THAT(notes, ElementsAre("inner", "inner", "outer"));
  EXPECT_FALSE(inner.IsAlive());
}

TEST_F(TweenTest, LastPartOfASequenceMayGoOnForEver) {
  value = 0.75f;
  Sequence ring;
  ring.Append(To(1, 0.25f)).AppendCallback(Always, [this] { value = 0; }).Append(To(1, 1).SetLoops(-1));
  Step(0.125f);
  EXPECT_FLOAT_EQ(value, 0.875f);
  for (int i = 0; i < 5; ++i) {
    Step(1);
    EXPECT_NEAR(value, 0.875f, 1e-5f);
  }
  ring.Kill(true);
  EXPECT_NEAR(value, 0.875f, 1e-5f);
  EXPECT_EQ(Tweens::Count(), 0);
}

// How a screen's element swings for ever: it goes to one end, and from its arrival on back and forth.
TEST_F(TweenTest, AnEndlessSwingWaitsForItsLeadIn) {
  const TweenId id{7, 3, 1};
  Sequence swing, leadIn;
  swing.Append(To(2, 1).SetLoops(-1, LoopType::Yoyo))
      .SetLoops(-1, LoopType::Yoyo)
      .SetId(id)
      .OnKill(Always, Note("swing"));
  swing.Pause();
  leadIn.Append(To(-2, 0.5f).SetDelay(0.5f)).SetId(id).OnComplete(Always, [&] { swing.Play(); });
  Step(0.75f);
  EXPECT_EQ(value, -1);
  Step(0.25f);
  for (float expected : {0, 2, 0, -2, 0, 2}) {
    Step(0.5f);
    EXPECT_FLOAT_EQ(value, expected);
  }
  EXPECT_EQ(Tweens::Kill(id, true), 1);
  EXPECT_EQ(value, 2);
  EXPECT_THAT(notes, ElementsAre("swing"));
}

TEST_F(TweenTest, SequencesMayGrowInTheirOwnCallbacks) {
  Sequence sequence;
  sequence.AppendInterval(1)
      .AppendCallback(Always,
                      [&, first = std::string("a text too long for the place of the call")] {
                        for (int i = 0; i < 20; ++i) sequence.AppendCallback(Always, Note("added"));
                        notes.push_back(first.substr(0, 6));
                      })
      .Append(To(10, 1).OnComplete(Always, [&] { sequence.InsertCallback(0.5f, Always, Note("early")); }))
      .OnComplete(Always, Note("complete"));
  for (int i = 0; i < 12; ++i) Step(0.25f);
  EXPECT_EQ(notes.front(), "a text");
  EXPECT_EQ(std::count(notes.begin(), notes.end(), "added"), 20);
  EXPECT_EQ(std::count(notes.begin(), notes.end(), "complete"), 1);
  EXPECT_EQ(value, 10);
  EXPECT_EQ(Tweens::Count(), 0);
}

TEST_F(TweenTest, KilledSequencesAndPartsStop) {
  SceneObject* object = SceneObject::Create("Object");
  Sequence sequence;
  sequence.Append(ScaleTo(object, 2, 1).OnKill(Always, Note("part")))
      .Append(To(10, 1))
      .OnComplete(Always, Note("complete"));
  EXPECT_EQ(Tweens::Kill(object), 1);
  EXPECT_THAT(notes, ElementsAre("part"));
  Step(1.5f);
  EXPECT_EQ(object->LocalScale().x, 1);
  EXPECT_EQ(value, 5);
  sequence.Kill(true);
  EXPECT_EQ(value, 10);
  EXPECT_THAT(notes, ElementsAre("part", "complete"));

  // Nothing can be inside itself.
  Sequence outer, inner;
  outer.Append(inner);
  inner.Append(outer);
  EXPECT_EQ(Tweens::Count(), 1);
  outer.Kill();
  EXPECT_EQ(Tweens::Count(), 0);

  // A call that kills the sequence it is in.
  notes.clear();
  Sequence doomed;
  doomed.AppendCallback(Always, [&] { doomed.Kill(); })
      .AppendCallback(Always, Note("never"))
      .Append(To(0, 1));
  Step(1);
  EXPECT_EQ(value, 10);
  EXPECT_THAT(notes, IsEmpty());
}

TEST_F(TweenTest, PlayingAndMakingThemAgainCostsNoMemory) {
  SceneObject* object = SceneObject::Create("Object");
  auto play = [&] {
    Sequence sequence;
    sequence.Append(ScaleTo(object, 2, 0.05f)).Join(TurnTo(object, 90, 0.1f)).OnComplete(Always, [this] {
      ++value;
    });
    LocalMoveTo(object, {1, 2}, 0.1f);
    for (int i = 0; i < 20; ++i) Step(0.01f);
  };
  for (int i = 0; i < 300; ++i) play();
  const int before = AllocationCount();
  for (int i = 0; i < 10; ++i) play();
  EXPECT_EQ(AllocationCount(), before);
  EXPECT_EQ(value, 310);
}

TEST_F(TweenTest, TinyEndlessLoopsDontHang) {
  Sequence sequence;
  sequence.Append(To(1, 1e-9f)).SetLoops(-1);
  To(1, 0).SetLoops(-1).OnStep(Always, Note("step"));
  Sequence().SetLoops(-1);
  To(1, 1e-9f).SetLoops(-1, LoopType::Yoyo).OnStep(Always, [] {});
  Step(0.3f);
  Step(5);
  EXPECT_THAT(notes, ElementsAre("step"));
  EXPECT_EQ(Tweens::Count(), 2);
  EXPECT_GE(value, 0);
  EXPECT_LE(value, 1);
}

}  // namespace
}  // namespace engine
