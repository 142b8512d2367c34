/*
 * Runs scenes, templates, clones, references, poses and events on small hierarchies and checks
 * what their components went through. A Probe writes each hook into the shared list calls and then
 * runs the action a test has given it, so a test can interfere from within a hook and read the
 * order back later. Frame plays one turn of the main loop and ends with the destruction pass, so
 * what was handed to Destroy stays reachable until then. The fixture resets the process state
 * before and after each test.
 */
#include <gtest/gtest.h>

#include "engine/app/Application.h"
#include "engine/base/Callback.h"
#include "engine/base/Log.h"
#include "engine/inner/TemplateData.h"
#include "engine/scene/SceneEvent.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/time/Task.h"
#include "engine/time/Time.h"
#include "engine/ui/RectTransform.h"

using namespace engine;

namespace {

std::vector<std::string> calls;

// A described value inside a component. The tests use it to see whether nested fields are read,
// overridden one by one and copied in depth.
struct Stats {
  int Speed = 0;
  std::vector<float> Steps;
  DESCRIBED(Stats)
};
DESCRIBE(Stats) {
  FIELDS(Speed, Steps);
}

// Writes down which hooks run, and does what a test tells it to do in one of them.
class Caller : public Component {
  COMPONENT(Caller)
public:
  SceneEvent OnTap;
};
DESCRIBE(Caller) {
  FIELDS(OnTap);
}

class Probe : public Component {
  COMPONENT(Probe)
public:
  // Actions to run within the hooks; an empty one is skipped. They aren't among the described
  // fields, so a clone starts without them.
  std::function<void()> InWake, InEnable, InDisable, InUpdate, InDestroy;
  Ref<Probe> Other;
  Ref<SceneObject> Target;
  Stats Values;
  std::shared_ptr<Stats> Shared;
  SceneEvent OnTap;
  // Left out of FIELDS on purpose: it stands for state gathered at run time, which a clone must
  // not take over.
  std::string Told;

  void Tell(std::string what) { Told += what; }
  void Note(const std::string& hook) { calls.push_back(Name() + "." + hook); }

  void OnWake() override { Run("wake", InWake); }
  void OnEnable() override { Run("enable", InEnable); }
  void OnStart() override { Note("start"); }
  void OnUpdate() override { Run("update", InUpdate); }
  void OnDisable() override { Run("disable", InDisable); }
  void OnDestroy() override { Run("destroy", InDestroy); }

private:
  void Run(const char* hook, const std::function<void()>& action) {
    // The note comes before the action, so hooks that the action sets off appear after the one
    // that caused them.
    Note(hook);
    if (action) action();
  }
};
DESCRIBE(Probe) {
  FIELDS(Other, Target, Values, Shared, OnTap);
  // Makes Tell known by name, so that an event in a scene's text can call it as "Tell(hello)".
  METHODS(Tell);
}

// Its update order is below the default, so it runs ahead of a Probe even when it was created
// later.
class Early : public Component {
  COMPONENT(Early)
public:
  void OnUpdate() override { calls.emplace_back("early"); }
};
DESCRIBE(Early) {
  type.UpdateOrder(-7);
}

class SceneTest : public testing::Test {
protected:
  void SetUp() override {
    ResetProcessState();
    // Cleared only after the reset, so that hooks which the reset might set off don't end up in
    // the new test's record.
    calls.clear();
    // Tests compare the error count with this start value through NewErrors, so errors logged
    // earlier don't matter.
    _errors = Log::ErrorCount();
  }
  void TearDown() override { ResetProcessState(); }

  // The order matters: the update comes first, then what waits for the frame's end, then a scene
  // change that was asked for, and destruction last, so that it also takes what the steps before
  // gave up.
  static void Frame() {
    Application::Advance(0.1);
    CoroutineRun::RunFrameEnds();
    Scenes::RunPending();
    World::RunDestruction();
  }
  static Probe* Make(const char* name, SceneObject* parent = nullptr) {
    return SceneObject::Create(name, parent)->AddComponent<Probe>();
  }
  int NewErrors() const { return Log::ErrorCount() - _errors; }

private:
  int _errors = 0;
};

using Calls = std::vector<std::string>;

}  // namespace

TEST_F(SceneTest, SceneLoadsInPhasesAndTheOldSceneIsGoneFirst) {
  const char* scene = R"({"objects": [
    {"name": "A", "components": [{"type": "Probe"}], "children": [{"name": "B", "components": [{"type": "Probe"}]}]},
    {"name": "C", "active": false, "components": [{"type": "Probe"}]}]})";
  ASSERT_TRUE(Scenes::LoadText(scene, "first"));
  // Each object wakes before the first one is enabled, so an enable hook can rely on its
  // neighbours being awake. C is inactive and runs no hook at all.
  EXPECT_EQ(calls, (Calls{"A.wake", "B.wake", "A.enable", "B.enable"}));
  Frame();
  calls.clear();
  ASSERT_TRUE(Scenes::LoadText(scene, "second"));
  // The old scene is switched off and destroyed as a whole before anything of the new one wakes.
  // The old C never woke, so it has neither a disable nor a destroy to report.
  EXPECT_EQ(calls, (Calls{"A.disable", "B.disable", "A.destroy", "B.destroy", "A.wake", "B.wake", "A.enable",
                          "B.enable"}));
  calls.clear();
  World::Find("C")->SetActive(true);
  EXPECT_EQ(calls, (Calls{"C.wake", "C.enable"}));
  EXPECT_EQ(NewErrors(), 0);
}

TEST_F(SceneTest, HooksMayChangeTheHierarchyThatIsBeingWalked) {
  SceneObject* top = SceneObject::Create("Top");
  // Switched off before the children are made, so that their hooks wait and all run in the single
  // pass that SetActive(true) starts below.
  top->SetActive(false);
  Probe* first = Make("First", top);
  Probe* second = Make("Second", top);
  Probe* third = Make("Third", top);
  // A wake that switches a later sibling off keeps it asleep; one that takes another away must not disturb.
  first->InWake = [&] { second->Owner()->SetActive(false); };
  first->InEnable = [&] { third->Owner()->SetParent(nullptr); };
  top->SetActive(true);
  // Second is off before its turn comes and so never wakes. Third leaves the branch in the midst
  // of the pass and must still be enabled, and only once.
  EXPECT_EQ(calls, (Calls{"First.wake", "Third.wake", "First.enable", "Third.enable"}));

  // A pooled object that leaves its parent while the parent is switched off.
  calls.clear();
  first->InDisable = [&] { first->Owner()->SetParent(nullptr); };
  top->SetActive(false);
  EXPECT_FALSE(first->Owner()->Parent());
  // First is disabled along with Top, but its own hook moves it to the roots, where nothing keeps
  // it off, so it is enabled again at once. Second was off already and Third had left.
  EXPECT_EQ(calls, (Calls{"First.disable", "First.enable"}));

  // Destroying oneself and a later one in the middle of the pass.
  first->InUpdate = [&] {
    Destroy(first->Owner());
    Destroy(third->Owner());
    World::RunDestruction();
  };
  Ref<Probe> gone = third;
  Frame();
  Frame();
  EXPECT_FALSE(gone);
  // First and Third were roots of their own by then and are destroyed, which leaves only Top with
  // Second below it.
  EXPECT_EQ(World::Roots().size(), 1u);
}

TEST_F(SceneTest, EachUpdatesOnceAFrameWhateverJoinsMeanwhile) {
  Probe* probe = Make("Probe");
  probe->InUpdate = [] {
    // Early joins in the middle of the pass although its order would put it ahead of the Probe. It
    // must neither run in this frame nor make the Probe run twice; from the next frame on it goes
    // first.
    if (!World::FindFirst<Early>()) SceneObject::Create("Early")->AddComponent<Early>();
  };
  Frame();
  EXPECT_EQ(calls, (Calls{"Probe.wake", "Probe.enable", "Probe.start", "Probe.update"}));
  calls.clear();
  Frame();
  EXPECT_EQ(calls, (Calls{"early", "Probe.update"}));
}

TEST_F(SceneTest, ASceneFindsWhatEarlierOnesHaveLeft) {
  const char* scene = R"({"objects": [
    {"name": "Global", "components": [{"type": "Probe"}], "children": [{"name": "Child"}]},
    {"name": "Hud", "components": [{"type": "Probe", "Target": "/Global/Child"}]}]})";
  ASSERT_TRUE(Scenes::LoadText(scene, "first"));
  SceneObject* global = World::Find("Global");
  // The second load clears the first scene away except for this object. When that scene brings a
  // Global of the same make, "/Global/Child" has to lead to the child of the one that was kept.
  World::KeepAcrossScenes(global);
  ASSERT_TRUE(Scenes::LoadText(scene, "again"));
  EXPECT_EQ(World::Find("Hud")->GetComponent<Probe>()->Target, global->Child(0));
  // Another object that only has the same name is not meant.
  ASSERT_TRUE(Scenes::LoadText(R"({"objects": [
    {"name": "Global", "components": [{"type": "Caller"}], "children": [{"name": "Child"}]},
    {"name": "Hud", "components": [{"type": "Probe", "Target": "/Global/Child"}]}]})",
                               "other"));
  // This Global carries a Caller instead of a Probe, so it doesn't count as the same object, and
  // the path must not lead to the kept one.
  EXPECT_NE(World::Find("Hud")->GetComponent<Probe>()->Target, global->Child(0));
  EXPECT_EQ(NewErrors(), 0);
}

TEST_F(SceneTest, ResettingTheProcessStartsTheClockAgain) {
  // The scale belongs to the whole process: a test that stops the clock would otherwise stop it
  // for those after it.
  Time::SetScale(0);
  ResetProcessState();
  EXPECT_EQ(Time::Scale(), 1);
}

TEST_F(SceneTest, WhatIsBeingDestroyedCantBeSwitchedOnAgain) {
  Probe* object = Make("Object");
  object->InDestroy = [&] { object->Owner()->SetActive(true); };
  Probe* component = Make("Component");
  component->InDestroy = [&] { component->SetEnabled(true); };
  Destroy(object->Owner());
  Destroy(component);
  Frame();
  Frame();  // with nothing left to update
  EXPECT_EQ(calls.back(), "Object.disable");
}

TEST_F(SceneTest, ReferencesReadAsNoneAfterTheFrameThatDestroys) {
  Probe* probe = Make("Gone");
  Ref<Probe> component = probe;
  Ref<SceneObject> object = probe->Owner();
  // Destroy only marks the object. Both references stay valid until the destruction pass at the
  // end of the frame, and then read as none.
  Destroy(probe->Owner());
  EXPECT_TRUE(component && object);
  Frame();
  EXPECT_FALSE(component || object);
  // A lost reference can still be told apart from one that was never set.
  EXPECT_TRUE(component.IsLost());
  // The slot's next owner is somebody else.
  Make("New");
  EXPECT_FALSE(component);
}

TEST_F(SceneTest, CloneMapsReferencesInsideAndKeepsThoseOutside) {
  Probe* outside = Make("Outside");
  Probe* top = Make("Top");
  Probe* child = Make("Child", top->Owner());
  top->Other = child;
  child->Other = outside;
  // References cover three directions: down to a child, up to the cloned top, and out to an object
  // that isn't cloned. Only the last must still lead to the original.
  child->Target = top->Owner();
  top->Values = {7, {1, 2}};
  top->Shared = std::make_shared<Stats>(Stats{3, {}});
  top->Told = "run-time state";
  // The answer's target lies within the cloned branch, so it has to be mapped like any other
  // reference.
  top->OnTap.SetAnswers({{child, "Tell", "!"}});
  bool wokeInside = false;
  calls.clear();
  // The cast tells the compiler what kind of thing is being cloned; a bare nullptr has no type to
  // go by.
  EXPECT_EQ(Clone(static_cast<SceneObject*>(nullptr)), nullptr);
  // Cloning a component copies its whole object with the children and returns the matching
  // component of the copy.
  Probe* copy = Clone(top);
  // Only the top gets the "(Clone)" suffix, and the copies go through the same phases as a loaded
  // scene.
  wokeInside = calls == Calls{"Top(Clone).wake", "Child.wake", "Top(Clone).enable", "Child.enable"};
  EXPECT_TRUE(wokeInside);

  Probe* childCopy = copy->Owner()->Child(0)->GetComponent<Probe>();
  EXPECT_EQ(copy->Other, childCopy);
  EXPECT_EQ(childCopy->Other, outside);
  EXPECT_EQ(childCopy->Target, copy->Owner());
  EXPECT_EQ(copy->Values.Speed, 7);
  EXPECT_EQ(copy->Values.Steps, (std::vector<float>{1, 2}));
  EXPECT_EQ(copy->Shared->Speed, 3);
  // A shared value is copied in depth: the numbers are equal, but changing the copy doesn't reach
  // the original.
  EXPECT_NE(copy->Shared, top->Shared);
  EXPECT_EQ(copy->Told, "");
  copy->OnTap.Raise();
  // Reads "!" from the copied child and nothing from the original one, which shows that the event
  // now calls into the copy.
  EXPECT_EQ(childCopy->Told + "," + child->Told, "!,");
}

TEST_F(SceneTest, TemplatesAreBuiltFromOthersWithOverrides) {
  const char* templates = R"([
    {"name": "Base", "layer": 5, "scale": 2, // comments are allowed
     "components": [{"type": "Probe", "Values": {"Speed": 1, "Steps": [1]}, "Other": "Inner/Deep"}],
     "children": [{"name": "Inner", "children": [{"name": "Deep", "components": [{"type": "Probe", "Target": "/Extra"}]}]},
                  {"name": "Extra"}]},
    {"name": "Derived", "template": "Base", "components": [{"type": "Probe", "Values": {"Speed": 9}}],
     "children": [{"name": "Inner", "position": [3, 4]}, {"name": "More"}]}])";
  ASSERT_TRUE(Templates::AddText(templates, "test"));
  Probe* probe = Clone(Templates::Find<Probe>("Derived"));
  EXPECT_EQ(probe->Values.Speed, 9);
  // Overrides work field by field: Derived names only Speed, so Steps keeps the single entry from
  // Base.
  EXPECT_EQ(probe->Values.Steps.size(), 1u);
  EXPECT_EQ(probe->Other->Name(), "Deep");
  // A path with a leading slash starts at the template's top, not at the object that carries it.
  EXPECT_EQ(probe->Other->Target->Name(), "Extra");
  EXPECT_EQ(probe->Owner()->Layer(), 5);
  // Base is scaled by 2, and Derived inherits that, so the local (3, 4) ends up at (6, 8) in the
  // world.
  EXPECT_EQ(probe->Owner()->Find("Inner")->Position(), Vector3(6, 8));
  // Inner is matched by its name and merged; only More is new, next to the inherited Extra.
  EXPECT_EQ(probe->Owner()->ChildCount(), 3);
  EXPECT_EQ(NewErrors(), 0);
}

TEST_F(SceneTest, ASkinReachesTheFirstRigOfATemplate) {
  const char* templates = R"([
    {"name": "Guest", "children": [{"name": "Shadow"}, {"name": "Look", "children": [
      {"name": "Body", "components": [{"type": "RigRenderer", "Rig": "Bat"}]},
      {"name": "Hat", "components": [{"type": "RigRenderer", "Rig": "Slime"}]}]}]},
    {"name": "EliteGuest", "template": "Guest", "skin": "elite"},
    {"name": "KingGuest", "template": "EliteGuest", "skin": "kong"},
    {"name": "Lonely", "skin": "elite"}])";
  ASSERT_TRUE(Templates::AddText(templates, "test"));
  auto skins = [](const char* name) {
    // Child 1 is Look, whose children are Body and Hat. The search for a rig has to pass Shadow,
    // go down into Look and stop at Body, which is why Hat's skin stays empty.
    const ObjectData::Shared look = ExpandTemplate(*FindTemplate(name))->Children[1];
    return look->Children[0]->Components[0].TextOf("Skin") + "," +
           look->Children[1]->Components[0].TextOf("Skin");
  };
  // The nearest template's word wins, so "kong" replaces "elite". Expanding doesn't ask the rig
  // whether it knows the name; that complaint comes further down.
  EXPECT_EQ(skins("KingGuest"), "kong,");
  EXPECT_EQ(skins("EliteGuest"), "elite,");
  EXPECT_EQ(skins("Guest"), ",");
  EXPECT_EQ(NewErrors(), 0);
  Clone(Templates::Find("EliteGuest"));
  EXPECT_EQ(NewErrors(), 0);
  Clone(Templates::Find("KingGuest"));
  EXPECT_EQ(NewErrors(), 1);  // the rig has no such skin
  Templates::Find("Lonely");
  EXPECT_EQ(NewErrors(), 2);  // nothing here could wear it
}

TEST_F(SceneTest, ATemplateStaysAsItIsWhereAnotherChangesIt) {
  const char* templates = R"([
    {"name": "Base", "components": [{"type": "Probe", "Values": {"Speed": 1, "Steps": [1]}}],
     "children": [{"name": "Inner", "rect": {"size": [2, 2]}, "children": [{"name": "Deep"}]}, {"name": "Extra"}]},
    {"name": "Derived", "template": "Base", "components": [{"type": "Probe", "Values": {"Speed": 9}}],
     "children": [{"name": "Inner", "rect": {"size": [3, 3]}, "children": [{"name": "Deep", "layer": 3}]},
                  {"name": "Extra", "remove": true}]},
    {"name": "Endless", "children": [{"name": "Again", "template": "Endless"}]}])";
  ASSERT_TRUE(Templates::AddText(templates, "test"));
  auto looks = [](const char* name) {
    const SceneObject* object = Templates::Find(name);
    return fmt::format("{} children, speed {}, size {}, layer {}", object->ChildCount(),
                       object->GetComponent<Probe>()->Values.Speed,
                       object->Find("Inner")->GetRect()->SizeDelta().x, object->Find("Inner/Deep")->Layer());
  };
  // Derived is built before Base is looked at, so a change that leaked into the shared data would
  // show in the next line.
  EXPECT_EQ(looks("Derived"), "1 children, speed 9, size 3, layer 3");
  EXPECT_EQ(looks("Base"), "2 children, speed 1, size 2, layer 0");
  EXPECT_EQ(NewErrors(), 0);
  // The template contains itself. Expanding has to stop there with one error and keep the child,
  // rather than go on for ever.
  EXPECT_EQ(Templates::Find("Endless")->ChildCount(), 1);
  EXPECT_EQ(NewErrors(), 1);
}

TEST_F(SceneTest, NewerWordsOfARectangleReplaceOlderOnes) {
  const char* templates = R"([
    {"name": "Sized", "rect": {"size": [300, 100], "position": [5, 5]}},
    {"name": "Stretched", "template": "Sized", "rect": {"anchors": "stretch", "margins": [10, 20, 0, 0]}},
    {"name": "SizedAgain", "template": "Stretched", "rect": {"anchors": "MiddleCenter", "size": [40, 30]}}])";
  ASSERT_TRUE(Templates::AddText(templates, "test"));
  RectTransform* stretched = Templates::Find("Stretched")->GetRect();
  // The margins leave 10 on the left and 20 on the right. The inherited size and position must be
  // dropped, or they would shift these offsets; in the same way SizedAgain must lose the margins.
  EXPECT_EQ(stretched->OffsetMin(), Vector2(10, 0));
  EXPECT_EQ(stretched->OffsetMax(), Vector2(-20, 0));
  EXPECT_EQ(Templates::Find("SizedAgain")->GetRect()->SizeDelta(), Vector2(40, 30));
}

TEST_F(SceneTest, AnEventWithoutAPathFindsTheNearestAnswer) {
  // The raw string needs a delimiter of its own, because the text contains a closing bracket
  // followed by a quote, which would end a plain one.
  const char* scene = R"~({"objects": [{"name": "Screen", "components": [{"type": "Probe"}], "children": [
    {"name": "Panel", "children": [{"name": "Button", "components": [{"type": "Caller", "OnTap": "Tell(hello)"}]}]}]}]})~";
  ASSERT_TRUE(Scenes::LoadText(scene, "test"));
  // The search goes upwards from the Button: Panel has nothing that answers to Tell, so the Probe
  // on Screen gets the call.
  World::Find("Button")->GetComponent<Caller>()->OnTap.Raise();
  EXPECT_EQ(World::Find("Screen")->GetComponent<Probe>()->Told, "hello");
}

TEST_F(SceneTest, FaultsInDataNameTheirPlaceAndTheNearestName) {
  std::vector<std::string> lines;
  Log::Listen([&](LogLevel, std::string_view line) { lines.emplace_back(line); });
  // Text that can't be parsed fails the load as a whole, while the mistakes in the second text are
  // only reported and the rest of that scene is built.
  EXPECT_FALSE(Scenes::LoadText("{\"objects\": [\n{]}", "broken"));
  const char* faulty = R"~({"objects": [{"name": "A", "positon": [1, 2], "components": [
    {"type": "Prob"}, {"type": "Probe", "Valuse": {}, "Values": {"Speed": "fast"}, "Other": "Nobody"},
    {"type": "Probe", "Values": {"Speed": 5}, "OnTap": "Tel(1)"}]}]})~";
  EXPECT_TRUE(Scenes::LoadText(faulty, "faulty"));
  // The listener writes into a local vector, so it is taken off before the assertion below can
  // leave the function.
  Log::Listen({});
  ASSERT_EQ(lines.size(), 7u);
  const char* expected[] = {"line 2",
                            "\"position\"",
                            "\"Probe\"",
                            "\"Values\"",
                            "Values.Speed: expected a number",
                            "no object \"Nobody\"",
                            "nothing there answers to \"Tel(1)\""};
  for (size_t i = 0; i < lines.size(); ++i)
    EXPECT_NE(lines[i].find(expected[i]), std::string::npos) << lines[i];
  // The unknown "Prob" is left out, and the two Probes remain in spite of their faulty fields.
  EXPECT_EQ(World::Find("A")->Components().size(), 2u);
}

TEST_F(SceneTest, PosesFollowParentsAndSurviveZeroScale) {
  SceneObject* parent = SceneObject::Create("Parent");
  parent->SetPosition({10, 0, 1});
  parent->SetLocalScale({-2, 2, 1});
  parent->SetLocalRotation(90);
  SceneObject* child = SceneObject::Create("Child");
  // Joining a parent keeps the world position. Undoing the turn and the mirrored scale, the offset
  // (0, 4) becomes (-2, 0) in the parent's space, which leads back to (0, 4) once the parent
  // stands at the origin.
  child->SetPosition({10, 4});
  child->SetParent(parent);
  EXPECT_NEAR(child->Position().x, 10, 1e-4);
  EXPECT_NEAR(child->Position().y, 4, 1e-4);
  EXPECT_EQ(child->Rotation(), 0);
  uint32_t version = child->PoseVersion();
  parent->SetPosition({0, 0});
  // Moving the parent has to change the child's version too, or whoever compares versions would go
  // on using an outdated pose.
  EXPECT_NE(child->PoseVersion(), version);
  EXPECT_NEAR(child->Position().x, 0, 1e-4);
  EXPECT_NEAR(child->Position().y, 4, 1e-4);
  parent->SetLocalScale(0);
  // A parent scaled to zero can't be inverted, so no exact place can be demanded here; the result
  // only has to stay finite once the child is free again.
  child->SetPosition({5, 5});
  child->SetParent(nullptr);
  EXPECT_TRUE(std::isfinite(child->Position().x));
}

// Events ---------------------------------------------------------------------------------------------------

TEST_F(SceneTest, EventsWalkASnapshotAndForgetTheDead) {
  Event<int> event;
  std::string heard;
  ListenerToken second;
  event.Add(Always, [&](int) {
    heard += "a";
    event.Remove(second);
    event.Add(Always, [&](int) { heard += "late"; });
  });
  second = event.Add(Always, [&](int n) { heard += std::to_string(n); });
  event.Add(Always, [&](int) { throw std::runtime_error("only this one ends"); });
  Probe* probe = Make("Listener");
  event.Add(probe, [&](int) { heard += "dead"; });
  Destroy(probe->Owner());
  World::RunDestruction();
  event.Add(Always, [&](int) { heard += "z"; });
  event(5);
  // The removed listener is still called and the one added meanwhile isn't, since the call walks
  // the list as it was at the start. The exception ends only its own listener, and the dead
  // probe's is passed over.
  EXPECT_EQ(heard, "a5z");

  // The same method twice, removed once: one call stays.
  struct Counter : Object {
    int Count = 0;
    void Add(int by) { Count += by; }
  } counter;
  Event<int> other;
  other.Add(&counter, &Counter::Add);
  other.Add(&counter, &Counter::Add);
  other.Remove(&counter, &Counter::Add);
  other(3);
  EXPECT_EQ(counter.Count, 3);
}

TEST_F(SceneTest, ListenersStayWhenTheirListGrows) {
  struct Slot {
    Event<> OnTap;
  };
  std::vector<Slot> slots(3);
  std::string heard;
  for (size_t i = 0; i < slots.size(); ++i)
    slots[i].OnTap.Add(Always, [&heard, i] { heard += std::to_string(i); });
  // Growing moves the slots to new memory. std::vector copies instead if moving might throw, and a
  // copied event has no listeners, so this also relies on a move that is declared not to throw.
  slots.resize(100);
  slots.erase(slots.begin() + 1);
  for (Slot& slot : slots) slot.OnTap();
  // Slot 1 was erased and the 97 added ones have no listeners, so only the first and the third
  // speak, in their old order.
  EXPECT_EQ(heard, "02");
  Slot copy = slots[0];
  EXPECT_TRUE(copy.OnTap.IsEmpty());
}
