/*
 * Checks which units the different radars list, in what order, and when those lists go out of
 * date. The scanner tests place foes around a radar, call Scan or let time pass, and read the list
 * through TargetsOf. The grid tests first set up a world in which circles report their contacts
 * once a frame, and then watch those reports directly or through a radar fed by them.
 */
#include "CombatTest.h"
#include "TDFramework/Radars/Radar.h"
#include "TDFramework/offered/SpatialGridCollision.h"

namespace TD {

using testing::ElementsAre;
using testing::IsEmpty;

class RadarTest : public CombatTest {
protected:
  template <class T>
  T* NewRadar(float range) {
    T* radar = engine::SceneObject::Create("Radar")->AddComponent<T>();
    radar->SetRange(range);
    return radar;
  }
  // Returns a copy, so later scans do not change what a test has already taken.
  static std::vector<Unit*> TargetsOf(Radar* radar) {
    return {radar->LstTarget().begin(), radar->LstTarget().end()};
  }
};

TEST_F(RadarTest, ScannersListTheNearestFirstAndEachOnce) {
  // Exactly at the range of 3, which still counts as inside.
  Unit* far = Spawn("Foe", {3, 0});
  Unit* near = Spawn("Foe", {0, 1});
  // As far away as the one above it, and expected first although it is spawned later.
  Unit* twin = Spawn("Foe", {1, 0});
  Unit* hidden = Spawn("Foe", {0, 0});
  hidden->Invisible = true;
  RadarScanner* radar = NewRadar<RadarScanner>(3);
  radar->Scan();
  EXPECT_THAT(TargetsOf(radar), IsEmpty());  // it has no lists
  // A foe fits more than one of these lists and must still appear only once.
  radar->Setup({"Red"}, {"Fighter"}, {"Foe"});
  radar->Scan();
  EXPECT_THAT(TargetsOf(radar), ElementsAre(twin, near, far));
  // Neither the death nor the step out of range touches the list by itself. Until the next scan it
  // still holds both units, so users of the list must be ready for dead and distant ones.
  // Switching the radar off, in contrast, empties it at once.
  near->Die(nullptr, nullptr, nullptr, nullptr);
  far->Owner()->SetPosition({3.1f, 0});
  RunFor(0.48);
  EXPECT_EQ(radar->LstTarget().size(), 3u);
  RunFor(0.06);  // by itself, twice a second
  EXPECT_THAT(TargetsOf(radar), ElementsAre(twin));
  radar->SetEnabled(false);
  EXPECT_THAT(TargetsOf(radar), IsEmpty());
}

TEST_F(RadarTest, TheHorizontalOneSeesABand) {
  // Only the distance along x counts: 1 is within 2 in spite of the height of 50, while 2.1 is
  // not.
  Unit* above = Spawn("Foe", {1, 50});
  Spawn("Foe", {2.1f, 0});
  RadarXScanner* radar = NewRadar<RadarXScanner>(2);
  radar->Setup({"Red"});
  radar->Scan();
  EXPECT_THAT(TargetsOf(radar), ElementsAre(above));
}

TEST_F(RadarTest, ARangeOfNothingIsReported) {
  // Setting the range is enough to get the message; the test asks for no scan.
  NewRadar<RadarScanner>(0);
  expectedErrors = {"0 0"};
}

class GridTest : public RadarTest {
protected:
  void SetUp() override {
    RadarTest::SetUp();
    AddTemplates(R"([
      { "name": "Grid", "components": [{ "type": "SpatialGridCollision", "InitOnCreate": true,
          "WorldMin": "Min", "WorldMax": "Max" }],
        "children": [{ "name": "Min", "position": [-10, -10] }, { "name": "Max", "position": [10, 10] }] },
      { "name": "Circle", "components": [{ "type": "QDCircle2DObject" }] },
      { "name": "Spotter", "components": [{ "type": "QDCircle2DObject" },
          { "type": "RadarSpatialGrid", "SpObject": ".", "LstTargetTeam": ["Red"] }] },
      { "name": "RoundFoe", "template": "Foe", "components": [
          { "type": "Unit", "Id": "RoundFoe" }, { "type": "QDCircle2DObject", "Radius": 0.4 }] }
    ])");
    // The grid has to stand before a test makes its first circle. Its world reaches from -10 to 10
    // on both axes, as given by the two child objects.
    engine::Clone(engine::Templates::Find("Grid"));
  }
  // Every circle writes into the same log, so a contact that both sides hear of leaves two
  // letters.
  QDCircle2DObject* Circle(engine::Vector2 position, int layer = 0) {
    auto* circle = engine::Clone(engine::Templates::Find<QDCircle2DObject>("Circle"));
    circle->Owner()->SetPosition(position);
    circle->Owner()->SetLayer(layer);
    circle->OnColliderEnter.Add(engine::Always, [this](QDCircle2DObject*) { events += 'E'; });
    circle->OnColliderStay.Add(engine::Always, [this](QDCircle2DObject*) { events += 'S'; });
    circle->OnColliderExit.Add(engine::Always, [this](QDCircle2DObject*) { events += 'X'; });
    return circle;
  }
  // Runs one frame and returns what it added. The letters are sorted because the order in which
  // circles are told is not part of what is tested.
  std::string Pass() {
    events.clear();
    Frame();
    std::sort(events.begin(), events.end());
    return events;
  }
  std::string events;
};

TEST_F(GridTest, TellsWhoTouches) {
  QDCircle2DObject* one = Circle({0, 0});  // on a corner of four cells
  // Two circles touch when their centres are 2 apart, so 2.001 is just too far and exactly 2 is
  // enough.
  QDCircle2DObject* other = Circle({2.001f, 0});
  EXPECT_EQ(Pass(), "");
  other->Owner()->SetPosition({2, 0});
  EXPECT_EQ(Pass(), "EE");
  EXPECT_EQ(Pass(), "SS");
  one->Owner()->SetPosition({-30, 0});  // off the grid
  EXPECT_EQ(Pass(), "XX");
  one->Owner()->SetPosition({1, 0});
  EXPECT_EQ(Pass(), "EE");
  // One letter instead of two: when a circle is switched off, not both sides are told.
  one->SetEnabled(false);
  EXPECT_EQ(Pass(), "X");
}

TEST_F(GridTest, ListenersMayTakeCirclesAway) {
  std::vector<QDCircle2DObject*> circles;
  for (int i = 0; i < 6; ++i) circles.push_back(Circle({0.1f * static_cast<float>(i), 0}));
  // The logging listener was added first, so a circle notes its contact before it switches off
  // both itself and the other. That gives one letter for a pair, and six circles make three pairs.
  // The next pass is silent, without stays or exits.
  for (QDCircle2DObject* circle : circles) {
    circle->OnColliderEnter.Add(engine::Always, [circle](QDCircle2DObject* other) {
      other->SetEnabled(false);
      circle->SetEnabled(false);
    });
  }
  EXPECT_EQ(Pass(), "EEE");  // each meets one, and both are gone
  EXPECT_EQ(Pass(), "");
}

TEST_F(GridTest, ARadarUsedAgainSeesItsNeighbourAnew) {
  Unit* foe = Spawn("RoundFoe", {1, 0});
  auto* radar = engine::Clone(engine::Templates::Find<RadarSpatialGrid>("Spotter"));
  radar->SetRange(2);
  // No frame runs between switching off and on again, so the grid gets no pass in which the radar
  // is absent. A contact kept from the former use would look like an old one, and the foe would be
  // missing from the list.
  for (int use = 0; use < 3; ++use) {
    RunFor(0.1);
    EXPECT_THAT(TargetsOf(radar), ElementsAre(foe));
    radar->Owner()->SetActive(false);
    EXPECT_THAT(TargetsOf(radar), IsEmpty());
    radar->Owner()->SetActive(true);
  }
  RunFor(0.1);
  foe->Owner()->SetPosition({5, 0});
  RunFor(0.1);
  EXPECT_THAT(TargetsOf(radar), IsEmpty());
}

}  // namespace TD
