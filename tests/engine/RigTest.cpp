/*
 * Reads rigs from JSON text or from the assets, plays their clips and checks bone positions,
 * skins, pixels and complaints. ReadRig turns text into a Rig, a RigPlayer is given that rig and
 * moves through a clip with Advance, and BonePosition tells where the pose has put a bone. The
 * fixture collects what is logged in lines, so that tests can demand either silence or a certain
 * message. The rig has to outlive the player, which gets only a plain pointer.
 */
#include "engine/graphics/Rig.h"

#include <gmock/gmock.h>

#include "Allocations.h"
#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/data/Assets.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/inner/RigData.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class RigTest : public testing::Test {
protected:
  RigTest() {
    ResetProcessState();
    Log::Listen([this](LogLevel, std::string_view line) { lines.emplace_back(line); });
  }
  // The listener holds this fixture's address, so it must be gone before lines is.
  ~RigTest() override { Log::Listen(nullptr); }

  std::vector<std::string> lines;
};

// A bone may be written before its parent, as the hand is here. Positions are pixels with y
// pointing down; in a track each key is a time, its values and, if wanted, the ease that leads to
// it.
constexpr std::string_view Arm = R"({
  "origin": [100, 300],
  "bones": { "hand": { "parent": "arm", "at": [370, 165] }, "arm": { "at": [235, 165] } },
  "parts": [ { "name": "hand", "bone": "hand", "sprite": "" } ],
  "skins": { "gold": { "hand": "hand_gold" } },
  "clips": { "wave": { "time": 1, "bones": {
               "arm": { "turn": [[0, 0], [1, 90, "linear"]], "move": [[0, 135, -27, "hold"]] },
               "hand": { "size": [[0, 2, 2]], "move": [[0.5, 0, 0], [1, 0, 270, "linear"]] } } },
             "step": { "time": 0.5, "loop": true, "bones": { "arm": { "turn": [[0, 0], [0.25, 8, "hold"], [0.5, 0]] } } } } })";

TEST_F(RigTest, MovesBonesAboutTheirPivots) {
  std::unique_ptr<Rig> rig = ReadRig("Arm", Arm, "Arm.json");
  RigPlayer player;
  player.SetRig(rig.get());
  auto at = [&](std::string_view bone) { return player.BonePosition(bone); };
  // One unit is 135 pixels, y points up, the origin is where it stands.
  EXPECT_EQ(at("arm"), Vector2(1, 1));
  EXPECT_EQ(at("hand"), Vector2(2, 1));

  ASSERT_TRUE(player.Play("wave"));
  // A single key at time 0 holds for the whole clip: 135 and -27 pixels are 1 to the right and 0.2
  // up, so the arm goes from (1, 1) to (2, 1.2).
  EXPECT_NEAR(at("arm").x, 2, 1e-5f);
  EXPECT_NEAR(at("arm").y, 1.2f, 1e-5f);
  player.Advance(1);  // a quarter turn, clockwise; the hand moves on by two units to the arm's own "down"
  EXPECT_NEAR(at("arm").x, 2, 1e-5f);
  EXPECT_NEAR(at("hand").x, 0, 1e-5f);
  // In the arm's space the hand rests at (1, 0) and is moved to (1, -2). A quarter turn clockwise
  // makes that (-2, -1), and added to the arm's (2, 1.2) it gives (0, 0.2). The hand's own size
  // doesn't shift its pivot.
  EXPECT_NEAR(at("hand").y, 0.2f, 1e-5f);
  player.Stop();
  EXPECT_EQ(at("hand"), Vector2(2, 1));
  // A bone that doesn't exist gives the zero vector and no complaint.
  EXPECT_EQ(at("foot"), Vector2());
  EXPECT_THAT(lines, testing::IsEmpty());
}

TEST_F(RigTest, HoldKeepsTheValueUntilItsKeyHasPassed) {
  std::unique_ptr<Rig> rig = ReadRig("Arm", Arm, "Arm.json");
  auto turnAt = [&](float time) {
    // Clip 1 is "step". The arm is bone 0 although the text names the hand first, as a parent has
    // to be posed before what hangs on it.
    const Matrix& arm = rig->Data->PoseAt(1, time).Bones[0];
    return std::atan2(arm.yx, arm.xx) / DegreesToRadians;
  };
  // At exactly 0.25 the earlier value still stands, and the jump to 8 degrees comes just after.
  // Turns are clockwise in the text, so the angle is negative here; halfway back to 0, at 0.375,
  // it is -4.
  EXPECT_EQ(turnAt(0.25f), 0);
  EXPECT_NEAR(turnAt(0.2501f), -8, 0.01f);
  EXPECT_NEAR(turnAt(0.375f), -4, 0.01f);
}

TEST_F(RigTest, TellsTheEndOfAClipOnce) {
  std::unique_ptr<Rig> rig = ReadRig("Arm", Arm, "Arm.json");
  RigPlayer player;
  int ends = 0;
  player.OnComplete.Add(Always, [&] { ++ends; });
  EXPECT_FALSE(player.Play("wave", false));  // no rig yet
  EXPECT_TRUE(player.IsComplete());
  player.SetRig(rig.get());
  player.Play("wave", false);
  // An unknown clip is refused and the one that is playing goes on undisturbed.
  EXPECT_FALSE(player.Play("walk", true));
  EXPECT_EQ(player.Current()->Name, "wave");
  player.Advance(0.5f);
  // Starting the same clip anew sets the time back to 0 and must not count as an end.
  player.Play("wave", false);  // replaced: no end
  player.Speed = 0.5f;
  // At half speed 1.5 seconds move the clip by 0.75. The next second takes it past its length of 1
  // and reports the end; the one after that must not report it again.
  player.Advance(1.5f);
  EXPECT_EQ(player.TimeInClip(), 0.75f);
  EXPECT_EQ(ends, 0);
  player.Advance(1);
  player.Advance(1);
  EXPECT_TRUE(player.IsComplete());
  EXPECT_EQ(ends, 1);

  player.Speed = 1;
  player.Play("step");  // loops as its rig says
  // Two full loops of 0.5 fit into 1.3 and 0.3 remains. Passing the end of a loop isn't an end.
  player.Advance(1.3f);
  EXPECT_FALSE(player.IsComplete());
  EXPECT_NEAR(player.TimeInClip(), 0.3f, 1e-5f);
  EXPECT_EQ(ends, 1);

  // Here a listener starts the next clip while the end is still being reported. The new clip must
  // survive that and begin at 0: the second left over from Advance(2) isn't carried into it.
  ListenerToken next = player.OnComplete.Add(Always, [&] { player.Play("step", true); });
  player.Play("wave", false);
  player.Advance(2);
  EXPECT_EQ(player.Current()->Name, "step");
  EXPECT_EQ(player.TimeInClip(), 0);
  player.OnComplete.Remove(next);
}

TEST_F(RigTest, SkinsTakeColoursAndPartsOverFromOthers) {
  // A part without a skin belongs to all of them, while "low" and "high" show in one tower each.
  // There is no skin named just "Tower", so "Fire" is made once for each numbered one, as Fire_1
  // and Fire_2.
  std::unique_ptr<Rig> rig =
      ReadRig("Tower", R"({ "origin": [0, 0], "bones": { "b": { "at": [0, 0] } }, "clips": {},
    "parts": [ { "name": "ground", "bone": "b", "sprite": "g" },
               { "name": "low", "bone": "b", "sprite": "l", "skin": "Tower_1" },
               { "name": "high", "bone": "b", "sprite": "h", "skin": "Tower_2" } ],
    "skins": { "Tower_1": { "ground": "small" }, "Tower_2": {},
               "Fire": { "like": "Tower", "colors": { "#000000": "#FF0000" }, "parts": { "ground": "ash" } },
               "Hot": { "like": "Fire_2", "colors": { "#FF0000": "#FFFFFF" } } } })",
              "Tower.json");
  auto shows = [&](std::string_view name) {
    auto skin = std::find(rig->Skins.begin(), rig->Skins.end(), name);
    return rig->Data->PicturesAtRest(static_cast<size_t>(skin - rig->Skins.begin()));
  };
  EXPECT_THAT(rig->Skins, ElementsAre("Tower_1", "Tower_2", "Fire_1", "Fire_2", "Hot"));
  EXPECT_THAT(shows("Tower_1"), ElementsAre("small", "l"));
  EXPECT_THAT(shows("Tower_2"), ElementsAre("g", "h"));
  // Pictures taken over get the recolouring as a suffix, but the skin's own "ash" keeps its
  // colours.
  EXPECT_THAT(shows("Fire_1"), ElementsAre("ash", "l@Tower.Fire"));
  // Hot builds on Fire_2, so "ash" is now taken over as well and gets a suffix, and "h" has gone
  // through two recolourings, named in the order they apply.
  EXPECT_THAT(shows("Hot"), ElementsAre("ash@Tower.Hot", "h@Tower.Fire@Tower.Hot"));
  EXPECT_THAT(lines, testing::IsEmpty());
}

TEST_F(RigTest, ReadsAllThatShip) {
  for (const std::string& name : Assets::List("rigs", ".json")) {
    SCOPED_TRACE(name);
    const Rig* rig = Rig::FindAsset(name);
    ASSERT_TRUE(rig);
    EXPECT_FALSE(rig->Clips.empty());
    EXPECT_FALSE(rig->Data->Parts.empty());
    // Asking for the bounds here lets a missing sprite leave its complaint in lines, which has to
    // be empty after the loop.
    const Rect& bounds = rig->Data->Bounds();  // looks up the sprites
    EXPECT_GT(bounds.width, 0.3f);
    EXPECT_LT(bounds.height, 10);
  }
  EXPECT_FLOAT_EQ(Rig::FindAsset("wizard")->FindClip("atk")->Duration, 0.4f);
  EXPECT_THAT(lines, testing::IsEmpty());
  EXPECT_EQ(Rig::FindAsset("nobody"), nullptr);
  // The failure is remembered: a second search returns null again but adds no second line.
  EXPECT_EQ(Rig::FindAsset("nobody"), nullptr);
  EXPECT_THAT(lines, ElementsAre("rigs/nobody.json: there is no such rig"));
}

TEST_F(RigTest, DrawsPartsWhereTheirDrawingsLie) {
  Screen::Open({ScreenKind::Picture, "", {300, 300}});  // a pixel for each of the drawings' own
  Device::SetScreen({300, 300});
  auto* camera = SceneObject::Create("Camera")->AddComponent<Camera>();
  // The orthographic size is half the height of the view: 300 pixels at 135 to the unit make 300 /
  // 135 / 2, so one drawn pixel fills one of the screen.
  camera->SetOrthographicSize(300 / 135.0f / 2);
  camera->SetBackgroundColor(Color::Black);
  SceneObject* wizard = SceneObject::Create("Wizard");
  // The middle of the picture is row 150 and the camera looks at it, so this puts the rig's origin
  // on row 290.
  wizard->SetPosition({0, (150 - 290) / 135.0f});
  auto* renderer = wizard->AddComponent<RigRenderer>();
  renderer->Player().SetRig(Rig::FindAsset("wizard"));
  auto colorAt = [](int x, int y) { return Screen::Read().At(x, y - 16); };

  Screen::Draw();
  EXPECT_GT(colorAt(120, 110).b, 0.9f);  // the hat, and on it the star
  EXPECT_GT(colorAt(150, 60).r, 0.9f);
  EXPECT_LT(colorAt(150, 60).b, 0.6f);
  EXPECT_GT(colorAt(231, 80).g, 0.9f);  // the staff's orb
  EXPECT_EQ(colorAt(60, 150), Color::Black);
  renderer->Player().SetPart("head", "");
  // The wizard stands on the middle column, so mirroring sends column 231 to 300 - 231 = 69.
  wizard->SetLocalScale({-1, 1, 1});
  Screen::Draw();
  EXPECT_EQ(colorAt(150, 60), Color::Black);
  EXPECT_GT(colorAt(300 - 231, 80).g, 0.9f);

  // Playing on costs no memory.
  renderer->Play("move", true);
  auto play = [&] {
    renderer->Player().Advance(0.01f);
    renderer->Player().BonePosition("orb");
    return renderer->WorldBounds();
  };
  // One round goes ahead of the count, so that whatever is set up on first use isn't charged to
  // the hundred that follow.
  play();
  const int before = AllocationCount();
  for (int i = 0; i < 100; ++i) play();
  EXPECT_EQ(AllocationCount(), before);
  ResetProcessState();
  Screen::Close();
}

TEST_F(RigTest, LeavesOutWhatIsBrokenAndSaysWhere) {
  struct Case {
    std::string text;
    const char* complaint;
  };
  // Wraps the tracks into a clip "idle" of a rig with one bone, "head", so that a case has to
  // spell out only the faulty part.
  auto clip = [](const std::string& tracks) {
    return R"({"origin": [0, 0], "bones": {"head": {"at": [0, 0]}}, "parts": [], "clips": {"idle": {"time": 1, "bones": {)" +
           tracks + "}}}}";
  };
  // The braces are left open here; each case adds its bones and closes the object itself.
  const std::string start = R"({"origin": [0, 0], "parts": [], "clips": {}, "bones": )";
  for (
      const Case& test : {
          Case{"", "x.json: "},
          Case{"[1]", "x.json: is not an object"},
          Case{"{}", "\"origin\" must be two numbers"},
          Case{start + R"({"a": {"at": [0, 1e300]}}})", "x.json: bones.a: \"at\" must be two numbers"},
          Case{start + R"({"a": {"at": [0, 0], "parent": "b"}, "b": {"at": [0, 0], "parent": "a"}}})",
               "x.json: bones.a: hangs on \"b\", which leads to no end"},
          Case{clip(R"("haed": {})"),
               "x.json: clips.idle: there is no bone \"haed\"; did you mean \"head\"?"},
          Case{clip(R"("head": {"turn": [[0, 1, 2]]})"), "clips.idle.head.turn: a key is [time, value]"},
          Case{clip(R"("head": {"turn": [[1, 0], [0, 0]]})"), "the times of its keys must rise"},
          Case{clip(R"("head": {"move": [[1, 0, 0, "jumpy"]]})"), "an ease is smooth"},
          Case{start + R"({"a": {"at": [0, 0]}}, "skins": {"red": {"colors": {"#FF0000": "red"}}}})",
               "skins.red: \"colors\" go from old to new"},
          Case{start + R"({"a": {"at": [0, 0]}}, "skins": {"red": {}, "dark": {"like": "rad"}}})",
               "skins.dark: there is no skin \"rad\"; did you mean \"red\"?"},
          Case{start + R"({"a": {"at": [0, 0]}}, "skins": {"red": {"parts": {"hat": "x"}}}})",
               "skins.red: there is no part \"hat\""},
          Case{R"({"origin": [0, 0], "bones": {"a": {"at": [0, 0]}}, "clips": {}, "skins": {"red": {}},
                   "parts": [{"name": "x", "bone": "a", "skin": "rad"}]})",
               "parts.x: there is no skin \"rad\"; did you mean \"red\"?"},
          Case{
              R"({"origin": [0, 0], "bones": {}, "parts": [{"name": "x", "bone": "y"}], "clips": {"a": {"time": 0}}})",
              "parts.x: there is no bone \"y\""},
      }) {
    SCOPED_TRACE(test.text);
    lines.clear();
    std::unique_ptr<Rig> rig = ReadRig("x", test.text, "x.json");
    ASSERT_FALSE(lines.empty());
    // Only the first complaint is compared, as one fault may bring further ones after it.
    EXPECT_THAT(lines[0], HasSubstr(test.complaint));
    RigPlayer player;  // what is left can be played
    player.SetRig(rig.get());
    player.Play("idle", true);
    player.Advance(0.5f);
    player.BonePosition("head");
  }
}

}  // namespace
}  // namespace engine
