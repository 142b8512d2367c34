/*
 * Checks tweens, which move a value over time, by advancing the clock in chosen steps and
 * comparing the value and the order of callbacks. The callbacks add names to a list, which also
 * shows what was not called. A handle may outlive its tween and then does nothing. Unless told
 * otherwise a tween is gone once it ends, so several tests also look at what is still alive.
 */
#include "TweenTest.h"

#include "Allocations.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST_F(TweenTest, ReadsItsStartWhenTheDelayHasPassed) {
  Tween tween = To(10, 1).SetDelay(0.5f).OnStart(Always, Note("start"));
  Step(0.25f);
  value = 6;
  EXPECT_THAT(notes, IsEmpty());
  Step(0.75f);
  EXPECT_THAT(notes, ElementsAre("start"));
  // One second has passed, 0.5 of it after the delay. Halfway from 6, the value found when the
  // delay ended, to 10 is 8; a start read at creation would give 5.
  EXPECT_FLOAT_EQ(value, 8);
  EXPECT_FLOAT_EQ(tween.Elapsed(), 0.5f);
  Step(0.6f);
  EXPECT_EQ(value, 10);
  EXPECT_FALSE(tween.IsAlive());
  EXPECT_EQ(Tweens::Count(), 0);
}

TEST_F(TweenTest, EndsExactlyAtItsEndWhateverTheSteps) {
  // The steps add up to 3.34 seconds, more than the delay and three loops, 0.1 + 3 * 0.7 = 2.2.
  // Each loop adds 0.3, so it ends at 0.9.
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
  // At 0.5 it starts and updates. At 1.5 the first loop is over, at 2.5 the second, and each notes
  // its update before its step. The fourth Step finds the tween gone and adds nothing.
  EXPECT_THAT(notes, ElementsAre("start", "update", "update", "step", "update", "step", "complete", "kill"));
}

TEST_F(TweenTest, LoopsAsTold) {
  struct Case {
    LoopType type;
    int count;
    std::vector<float> after;  // each half of a loop
  };
  // At the end of a loop that isn't the last, Restart already shows the start of the next one,
  // hence the 0. After the last loop the value stays at the end. A count of 0 plays once like 1,
  // and a negative one goes on until killed.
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
  // The tween is already dead, so this must neither jump to 10 nor note a second kill.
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
  // Two Yoyo loops lead there and back, so the end that Complete jumps to is the start value.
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
  // Rewind brought back the delay as well: of 1.25 seconds 1 is spent waiting, and a quarter of
  // the way from 2 to 10 is 4.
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
  // Play on a finished tween starts it over and puts the start value back at once, before the next
  // Step.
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
  // SetFrom fixed the start at 4, so the 0 written during the delay is ignored: halfway from 4 to
  // 10 is 7. The relative tween then adds its 10 to that.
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
               // At half of its 2 seconds it would be at 10. Completing it inside its own update
               // must bring 20 and must not call the update again.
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
    // All this runs while self is still inside Complete. The new tween may take the place that
    // self had, so the rest of Complete must leave it alone, or it would never reach 3.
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
  // The first loop's callback replaces itself while it runs, and the second loop must call the new
  // one. The running callback has to outlive its replacement.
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
  // The first tween fails while setting its value, the second in its completion callback. Each
  // logs one error and still gets its kill callback, and neither keeps the other from running.
  EXPECT_EQ(Log::ErrorCount() - errors, 2);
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
  // The first 300 rounds let the storage grow to its full size. Every round lasts 0.2 seconds,
  // longer than its tweens, so none pile up and the later rounds can reuse what is there.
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
  // At 1e-9 seconds a loop, 0.3 seconds hold 300 million loops and 5 seconds more than a 32-bit
  // int can count, so they can't be walked through one by one. The endless tween without length
  // must note a single step instead of looping forever.
  Step(0.3f);
  Step(5);
  EXPECT_THAT(notes, ElementsAre("step"));
  EXPECT_EQ(Tweens::Count(), 2);
  EXPECT_GE(value, 0);
  EXPECT_LE(value, 1);
}

}  // namespace
}  // namespace engine
