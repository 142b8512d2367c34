/*
 * Runs sequences of stored actions and checks how each outcome of an action bears on the whole.
 * Say is the probe: its JSON tells it what to say, when, and whether to complete, fail, throw or
 * do neither. The words gather in the static Said, in the order in which actions get to speak, so
 * one string shows what ran and when.
 */
#include "UiTestBase.h"
#include "frameworks/ui/offered/ScriptAction.h"

namespace Sorvani::ScriptAction {

using namespace engine;

// Says a word after some time, and ends as it is told.
class Say : public ScriptAction {
public:
  static inline std::string Said;
  // Another word for End than the three known to Run, such as "Neither", lets the action return
  // without completing or cancelling. A sequence goes on after that, but a group of several at
  // once counts it as a failure.
  std::string Word, End = "Complete";

  Task<> Run(std::any param, CancelSource source) override {
    co_await ScriptAction::Run(param, source);
    co_await Seconds(DelayMs / 1000.0);
    // Spoken only after the delay, so Said keeps the order of finishing and not that of starting.
    Said += Word;
    if (End == "Complete") Complete();
    if (End == "Fail") Cancel();
    if (End == "Throw") throw std::runtime_error("broken");
  }
  ScriptActionJson ExportData() const override { return {}; }
  DESCRIBED(Say)
};
// Word and End can be filled from JSON by these names; DelayMs comes in through the base.
DESCRIBE(Say) {
  BASE(ScriptAction);
  FIELDS(Word, End);
}

class ScriptActionTest : public Orvo::UI::UiTestBase {
protected:
  void SetUp() override {
    Say::Said.clear();
    ScriptActionJson::Register<Say>("Say");
    ScriptActionJson::Register<ScriptMultiAction>("MultiActions");
  }
  // Stored("c", "Fail") becomes {"Word": "c", "End": "Fail", "DelayMs": 0, "Unknown": 1}. Unknown
  // has no field in Say and must do no harm. Words are pasted in as they are, so they can't hold
  // quotes.
  static ScriptActionJson Stored(const std::string& word, const std::string& end = "Complete",
                                 int delay = 0) {
    ScriptActionJson json;
    json.Type = "Say";
    json.JsonData =
        fmt::format(R"({{"Word": "{}", "End": "{}", "DelayMs": {}, "Unknown": 1}})", word, end, delay);
    return json;
  }
  // The group is exported and read back by the sequence, so its own storing is tested along the
  // way.
  static ScriptActionJson AtOnce(std::vector<ScriptActionJson> actions) {
    ScriptMultiAction multi;
    multi.ListActionJsons = std::move(actions);
    return multi.ExportData();
  }
  ScriptStatus Run(ScriptSequence& sequence) {
    // What is run has to end within these 0.5 seconds, delays included, for Result to have
    // something to give.
    Task<ScriptStatus> run = sequence.Run({});
    Wait(0.5);
    return run.Result();
  }
};

TEST_F(ScriptActionTest, ASequenceStopsAtTheFirstFailure) {
  ScriptActionJson unknown;
  unknown.Type = "Sing";
  // a speaks after 0.1 seconds, the unknown type is logged and passed over, b does neither and c
  // fails, so d never gets its turn.
  ScriptSequence sequence(
      {Stored("a", "Complete", 100), unknown, Stored("b", "Neither"), Stored("c", "Fail"), Stored("d")});
  EXPECT_EQ(Run(sequence), ScriptStatus::Fail);
  EXPECT_EQ(Say::Said, "abc");
  ExpectedErrors = {"No action  type Sing", "Has action is null"};
}

TEST_F(ScriptActionTest, SeveralAtOnceSucceedTogether) {
  // Both start together: b has no delay and speaks first, a follows after 0.2 seconds.
  ScriptSequence good({AtOnce({Stored("a", "Complete", 200), Stored("b")})});
  EXPECT_EQ(Run(good), ScriptStatus::Complete);
  EXPECT_EQ(Say::Said, "ba");
  ScriptSequence bad({AtOnce({Stored("a"), Stored("b", "Neither")})});
  EXPECT_EQ(Run(bad), ScriptStatus::Fail);
}

TEST_F(ScriptActionTest, CancellingStopsBeforeTheNextAction) {
  ScriptSequence sequence({Stored("a", "Complete", 200), Stored("b")});
  Task<ScriptStatus> run = sequence.Run({});
  Wait(0.1);
  // a is still waiting at 0.1 seconds. It may finish and speak, but b isn't begun.
  sequence.Cancel();
  Wait(0.5);
  EXPECT_EQ(run.Status(), TaskStatus::Cancelled);
  EXPECT_EQ(Say::Said, "a");
}

TEST_F(ScriptActionTest, OneThatBreaksStopsNoOther) {
  // b throws at 0.1 seconds and the group's result is known, while a waits until 0.3. The sequence
  // is destroyed in between, so a must stay alive without it. Its word is too long to be stored
  // inside the string object, so reading it after its memory was freed would be likely to show.
  auto sequence = std::make_unique<ScriptSequence>(std::vector{AtOnce(
      {Stored("a long word that needs memory of its own", "Complete", 300), Stored("b", "Throw", 100)})});
  Task<ScriptStatus> run = sequence->Run({});
  Wait(0.2);
  EXPECT_THROW(run.Result(), std::runtime_error);
  sequence = nullptr;
  Wait(0.5);
  EXPECT_EQ(Say::Said, "ba long word that needs memory of its own");

  // A run ends with its sequence.
  sequence = std::make_unique<ScriptSequence>(std::vector{Stored("c", "Complete", 100)});
  run = sequence->Run({});
  sequence = nullptr;
  Wait(0.2);
  EXPECT_EQ(run.Status(), TaskStatus::Cancelled);
}

TEST_F(ScriptActionTest, ATypedReaderWantsTheFullName) {
  // The short name is registered and runs in sequences, yet the typed reader gives null for it.
  EXPECT_EQ(Stored("a").Deserialize<Say>(), nullptr);
  ScriptActionJson::Register<Say>("Sorvani.ScriptAction.Say");
  ScriptActionJson full = Stored("a");
  full.Type = "Sorvani.ScriptAction.Say";
  EXPECT_EQ(full.Deserialize<Say>()->Word, "a");
  full.JsonData = "{";
  EXPECT_EQ(full.Deserialize<Say>(), nullptr);
  // Only the broken JSON was logged, not the short name before it. The list is cleared because
  // TearDown expects none.
  EXPECT_EQ(Errors.size(), 1u);
  Errors.clear();
}

}  // namespace Sorvani::ScriptAction
