/*
 * Checks how a level bar turns experience into steps, messages and a moving slider. Listeners on
 * both bars of the scene write to one string, which records level-ups and the reaching of the last
 * level in order. Level has a visible bar and needs time to arrive, so its tests wait between
 * checks; Bare has none and finishes within the call.
 */
#include "UiTestBase.h"
#include "frameworks/ui/ExpBar.h"

namespace Orvo::UI {

using namespace engine;

class ExpBarTest : public UiTestBase {
protected:
  void SetUp() override {
    Load(R"({"name": "Level", "rect": {}, "components": [{"type": "LevelBar", "ExpUI": "Bar"}], "children": [
      {"name": "Bar", "template": "ProgressBar", "components": [{"type": "ExpSlider", "Slider": ".", "Label": "Text"}]}]},
      {"name": "Bare", "rect": {}, "components": [{"type": "LevelBar"}]})");
    Level = Get<LevelBar>("Level");
    for (LevelBar* bar : {Level, Get<LevelBar>("Bare")}) {
      bar->OnLevelUp().Add(Always, [this](int level) { Told += std::to_string(level) + " "; });
      bar->OnReachMaxLevel().Add(Always, [this] { Told += "max "; });
    }
  }
  static std::string Text() { return Get<Label>("Level/Bar/Text")->Text(); }
  LevelBar* Level = nullptr;
  std::string Told;
};

TEST_F(ExpBarTest, AddedExperienceGoesUpLevelByLevel) {
  // Levels are 100 apart here, so 250 is level 3 with 50 on top. Setting the total tells no
  // level-up, although two levels are passed.
  Level->SetTotalExp(250);
  EXPECT_EQ(Text(), "50/100");
  Time::SetScale(0);  // it goes on while the game stands still
  Level->AddExp(200);
  // The label already shows the end of the first step, while the level-up is told only when the
  // slider gets there. 250 + 200 goes by way of 300 and 400 to 450, hence the messages 4 and 5.
  EXPECT_EQ(Text(), "100/100");
  EXPECT_EQ(Told, "");
  Wait(0.5);
  EXPECT_EQ(Told, "4 ");
  EXPECT_EQ(Text(), "0/100");
  Wait(2);
  EXPECT_EQ(Told, "4 5 ");
  EXPECT_EQ(Text(), "50/100");
  EXPECT_NEAR(Get<Slider>("Level/Bar")->Value(), 0.5, 0.001);
  EXPECT_EQ(Find("Level/Bar/Way/Fill")->LocalScale(), Vector3(1, 1, 1));

  // What is still on its way is dropped for the next amount.
  Level->AddExp(200);
  Level->AddExp(10);
  Wait(2);
  EXPECT_EQ(Level->GetTotalExp(), 510);
  EXPECT_EQ(Level->GetLevel(), 6);
  Time::SetScale(1);
}

TEST_F(ExpBarTest, HiddenOnItsWayItHasArrived) {
  Level->AddExp(50);
  Wait(0.05);
  EXPECT_LT(Get<Slider>("Level/Bar")->Value(), 0.4);
  // The slider is still below 0.4 on its way to 50/100. Switching the bar off puts it at its goal
  // in the same call.
  Find("Level/Bar")->SetActive(false);
  EXPECT_EQ(Get<Slider>("Level/Bar")->Value(), 0.5);
  EXPECT_EQ(Find("Level/Bar/Way/Fill")->LocalScale(), Vector3(1, 1, 1));
}

TEST_F(ExpBarTest, TheLastLevelIsFullForEver) {
  auto* bare = Get<LevelBar>("Bare");  // without a bar all happens at once
  // The functions give the start of a level, the level for a total, and whether a level is the
  // last. Level 3 starts at 10 * (3 - 1) = 20.
  bare->Bind({Always, [](int level) { return 10 * (level - 1); }},
             {Always, [](int total) { return std::min(total / 10 + 1, 3); }},
             {Always, [](int level) { return level == 3; }});
  bare->AddExp(-5);
  // The first 100 passes 10 and 20 and stops there, dropping the rest. The second changes nothing
  // and does not tell "max" again.
  for (int i = 0; i < 2; ++i) bare->AddExp(100);
  EXPECT_EQ(Told, "2 3 max ");
  EXPECT_EQ(bare->GetTotalExp(), 20);
  Level->SetTotalExp(1000000);
  EXPECT_EQ(Text(), "1/1");
}

}  // namespace Orvo::UI
