/*
 * Tests how a Sequence lines up tweens, pauses and calls on one time line and plays them as a
 * single tween. The tests build a sequence, move time on with Step, and compare the fixture's
 * value and the notes left by callbacks with what the time line gives at that moment. Steps are
 * often chosen to land in the middle of a part, where a wrong start or a wrong loop shows in the
 * value.
 */
#include "TweenTest.h"
#include "engine/base/Log.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class SequenceTest : public TweenTest {};

TEST_F(SequenceTest, PlaysItsPartsInOrder) {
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
  // The first part and the joined one both start at 0, and the longer ends at 2. The interval
  // lasts until 3, the delay until 3.5 and the last part until 4.5.
  EXPECT_FLOAT_EQ(sequence.Duration(), 4.5f);
  EXPECT_EQ(Tweens::Count(), 1);
  Step(1.5f);
  EXPECT_EQ(value, 10);
  EXPECT_FLOAT_EQ(other, 4.5f);
  // Both moments, 1 and 0.5, lie within this one step, and the part added first is noted first
  // although its moment is the later one.
  EXPECT_THAT(notes, ElementsAre("first", "early"));
  Step(2.5f);
  EXPECT_EQ(value, 15);
  Step(1);
  EXPECT_EQ(value, 20);
  EXPECT_THAT(notes, ElementsAre("first", "early", "call", "complete"));
  EXPECT_EQ(Tweens::Count(), 0);
}

TEST_F(SequenceTest, LoopsGoBackToTheStart) {
  // Time passes the end of the two parts at 2 seconds, the fourth value. Restart is then back at
  // 0, while Yoyo stands at 4 and runs the same way backwards: 6, 8, 4.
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
    // An endless sequence would go on writing to value during the next round.
    sequence.Kill();
  }

  Sequence further;
  further.Append(To(8, 1)).SetLoops(3, LoopType::Incremental);
  Step(1.5f);
  // Each loop starts where the last one ended: 8 after one second and half of the next 8 makes 12.
  // After three loops it stays at 24.
  EXPECT_FLOAT_EQ(value, 12);
  Step(2);
  EXPECT_FLOAT_EQ(value, 24);
}

TEST_F(SequenceTest, CanBeNestedPausedAndPlayedLater) {
  Sequence inner, outer;
  inner.Append(To(10, 1)).AppendCallback(Always, Note("inner")).SetLoops(2);
  outer.AppendInterval(1).Append(inner).OnComplete(Always, Note("outer"));
  outer.Pause();
  Step(5);
  EXPECT_EQ(value, 0);
  outer.Play();
  Step(1.5f);
  // The interval ends at 1, so inner is half through its first loop here, and a second later half
  // through its second.
  EXPECT_EQ(value, 5);
  Step(1);
  EXPECT_EQ(value, 5);
  Step(1);
  EXPECT_THAT(notes, ElementsAre("inner", "inner", "outer"));
  EXPECT_FALSE(inner.IsAlive());
}

TEST_F(SequenceTest, ItsLastPartMayGoOnForEver) {
  value = 0.75f;
  Sequence ring;
  // The last part reads its start only when it begins, after the call has set value to 0. It then
  // repeats every second, so each full step finds it at 0.875 again.
  ring.Append(To(1, 0.25f)).AppendCallback(Always, [this] { value = 0; }).Append(To(1, 1).SetLoops(-1));
  Step(0.125f);
  EXPECT_FLOAT_EQ(value, 0.875f);
  for (int i = 0; i < 5; ++i) {
    Step(1);
    EXPECT_NEAR(value, 0.875f, 1e-5f);
  }
  // An endless part has no end to jump to, so completing leaves the value where it is.
  ring.Kill(true);
  EXPECT_NEAR(value, 0.875f, 1e-5f);
  EXPECT_EQ(Tweens::Count(), 0);
}

// How a screen's element swings for ever: it goes to one end, and from its arrival on back and forth.
TEST_F(SequenceTest, AnEndlessSwingWaitsForItsLeadIn) {
  const TweenId id{7, 3, 1};
  Sequence swing, leadIn;
  swing.Append(To(2, 1).SetLoops(-1, LoopType::Yoyo))
      .SetLoops(-1, LoopType::Yoyo)
      .SetId(id)
      .OnKill(Always, Note("swing"));
  swing.Pause();
  // The swing has to stay paused until here: it takes its start from the value it finds when it
  // begins, which is then -2, and so swings between -2 and 2.
  leadIn.Append(To(-2, 0.5f).SetDelay(0.5f)).SetId(id).OnComplete(Always, [&] { swing.Play(); });
  Step(0.75f);
  EXPECT_EQ(value, -1);
  Step(0.25f);
  for (float expected : {0, 2, 0, -2, 0, 2}) {
    Step(0.5f);
    EXPECT_FLOAT_EQ(value, expected);
  }
  // Both sequences carry the id, but leadIn is already over, so one is left to kill.
  EXPECT_EQ(Tweens::Kill(id, true), 1);
  EXPECT_EQ(value, 2);
  EXPECT_THAT(notes, ElementsAre("swing"));
}

TEST_F(SequenceTest, MayGrowInItsOwnCallbacks) {
  Sequence sequence;
  sequence.AppendInterval(1)
      .AppendCallback(Always,
                      [&, first = std::string("a text too long for the place of the call")] {
                        // Twenty more parts make the sequence grow while this call is running. The
                        // text is read after that, so the call and what it captured must outlive
                        // the growth.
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

TEST_F(SequenceTest, StopsWithWhatIsKilled) {
  SceneObject* object = SceneObject::Create("Object");
  Sequence sequence;
  sequence.Append(ScaleTo(object, 2, 1).OnKill(Always, Note("part")))
      .Append(To(10, 1))
      .OnComplete(Always, Note("complete"));
  EXPECT_EQ(Tweens::Kill(object), 1);
  EXPECT_THAT(notes, ElementsAre("part"));
  Step(1.5f);
  EXPECT_EQ(object->LocalScale().x, 1);
  // The killed part leaves its second on the time line empty, so after 1.5 seconds the next part
  // is half done.
  EXPECT_EQ(value, 5);
  sequence.Kill(true);
  EXPECT_EQ(value, 10);
  EXPECT_THAT(notes, ElementsAre("part", "complete"));

  // Nothing can be inside itself.
  Sequence outer, inner;
  outer.Append(inner);
  // This is refused: inner stays a part of outer, and one tween is left to count.
  inner.Append(outer);
  EXPECT_EQ(Tweens::Count(), 1);
  outer.Kill();
  EXPECT_EQ(Tweens::Count(), 0);

  // A call that kills the sequence it is in.
  notes.clear();
  Sequence doomed;
  // All the calls are due at 0, so the step reaches the first one and must not go on to the
  // others.
  doomed.AppendCallback(Always, [&] { doomed.Kill(); })
      .AppendCallback(Always, Note("never"))
      .Append(To(0, 1));
  Step(1);
  EXPECT_EQ(value, 10);
  EXPECT_THAT(notes, IsEmpty());
}

}  // namespace
}  // namespace engine
