#include "RunningBattleTest.h"
#include "frameworks/ui/UIPopup/UIManager.h"

namespace Tarnholm {

using Orvo::UI::UIManager;
using Orvo::UI::UIMessageBox;

// The phone ends the game in the middle of a battle.
class CutOffBattleTest : public RunningBattleTest {
protected:
  void SetUp() override {
    application.LoadScene("scene_main");
    application.Step(0.1);
    PlayerDataManager::Instance()->Profile()->CompleteStage(11);
    RunningBattleTest::SetUp();
    PlayStage(12);
  }
  static std::string Message() {
    auto* box = dynamic_cast<UIMessageBox*>(UIManager::GetVisiblePopup("MessageBox"));
    return box ? box->MessageBoxParameter()->MessageBody : "";
  }
};

TEST_F(CutOffBattleTest, IsToldUntilItIsRead) {
  for (int start = 0; start < 2; ++start) {
    application.Kill();
    Play(2);
    EXPECT_EQ(Message(),
              "Your battle in stage 12 was cut off, but coins and winning streak are safe.");
  }
  UIManager::GetVisiblePopup("MessageBox")->OnCloseClick();
  Play(1);
  application.Kill();
  Play(2);
  EXPECT_EQ(Message(), "");
}

TEST_F(CutOffBattleTest, IsForgottenWhenItIsDecided) {
  Stage().EndStage(false);
  application.Step(0.1);
  application.Kill();
  Play(2);
  EXPECT_EQ(Message(), "");
}

}  // namespace Tarnholm
