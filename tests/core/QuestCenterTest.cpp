/*
 * Sends actions to two quest models, Daily and Weekly, and checks what their items count, what the
 * listeners hear and what is saved. SetUp registers each model together with a listener that
 * writes its calls into told, and the tests keep the same shared models so that they can set up an
 * item and read it afterwards. The clock stands at 1000 throughout, which makes start, end and
 * update times exact.
 */
#include "frameworks/core/offered/QuestCenter.h"

#include "CoreTest.h"
#include "frameworks/core/LocalPlayerData/LocalPlayerData.h"

namespace Orvo {

using testing::ElementsAre;

class QuestCenterTest : public CoreTest {
protected:
  void SetUp() override {
    CoreTest::SetUp();
    engine::Time::SetUtcSource([] { return 1000.0; });
    Add("Daily");
    Add("Weekly");
  }
  void TearDown() override {
    engine::Time::SetUtcSource({});
    CoreTest::TearDown();
  }
  void Add(const std::string& key) {
    auto model = std::make_shared<QuestModel>();
    // The operations go by the item's Action, Kill, and not by the key kill it is stored under.
    model->DctItems["kill"] = {.Action = "Kill"};
    QuestCenter::AddModel(key, model);
    QuestCenter::AddCallBack(key, engine::Always, [this, key](const std::string& action, int change) {
      told.push_back(fmt::format("{} {} {}", key, action, change));
    });
    models[key] = model;
  }
  QuestItem& Item(const std::string& key) { return models[key]->DctItems["kill"]; }
  // What the listeners of "Daily" are told when its item is at `before`, and where it is then.
  std::vector<std::string> Report(void (*operation)(const std::string&, int), int before, int point) {
    // With Weekly gone, only Daily's answers are left in the result. Later calls find it already
    // removed.
    QuestCenter::RemoveModel("Weekly");
    Item("Daily").Point = before;
    told.clear();
    operation("Kill", point);
    std::vector<std::string> result = told;
    result.push_back(std::to_string(Item("Daily").Point));
    return result;
  }

  std::map<std::string, std::shared_ptr<QuestModel>> models;
  std::vector<std::string> told;
};

TEST_F(QuestCenterTest, AdvancesSavesAndTells) {
  // The model still advances and its listener is told; only the saving is left out.
  models["Weekly"]->CanSaveAsModel = false;
  QuestCenter::AddQuestPoint("Kill", 3);
  // No item has this action, so nobody is told.
  QuestCenter::AddQuestPoint("Jump", 3);
  EXPECT_THAT(told, ElementsAre("Daily Kill 3", "Weekly Kill 3"));
  EXPECT_EQ(LocalPlayerData::GetPlayerData<QuestModel>("Daily")->DctItems["kill"].Point, 3);
  EXPECT_EQ(Item("Weekly").UpdateTime, 1000);
  EXPECT_FALSE(engine::Store::Exists("Weekly"));
  Add("Daily");
  EXPECT_THAT(log, ElementsAre("Model Daily exist"));
}

TEST_F(QuestCenterTest, CountsOnlyWhileAQuestRuns) {
  Item("Daily").StartTime = 1001;
  Item("Weekly").EndTime = 999;
  QuestCenter::AddQuestPoint("Kill", 1);
  EXPECT_THAT(told, ElementsAre());
  // Both limits belong to the running time: at 1000 a quest that starts or ends at 1000 still
  // counts.
  Item("Daily").StartTime = Item("Weekly").EndTime = 1000;
  QuestCenter::AddQuestPoint("Kill", 1);
  EXPECT_EQ(told.size(), 2u);
}

TEST_F(QuestCenterTest, EachOperationHasItsRule) {
  constexpr int Max = 2147483647;
  using Center = QuestCenter;
  // SetQuestPoint only goes up, so 7 stays and nobody is told. From 2 to 5 the listener hears the
  // difference, 3.
  EXPECT_THAT(Report(&Center::SetQuestPoint, 7, 5), ElementsAre("7"));
  EXPECT_THAT(Report(&Center::SetQuestPoint, 2, 5), ElementsAre("Daily Kill 3", "5"));
  // A new record is told as the record itself, 5, and not as the 3 it grew by.
  EXPECT_THAT(Report(&Center::AddQuestBestRecord, 2, 5), ElementsAre("Daily Kill 5", "5"));
  // A streak can also fall: the 9 gives way to the 1.
  EXPECT_THAT(Report(&Center::AddQuestStreakPoint, 9, 1), ElementsAre("Daily Kill 1", "1"));
  EXPECT_THAT(Report(&Center::AddQuestPoint, Max, 1), ElementsAre("Daily Kill 1", "-2147483648"));
  // Only 7 of the 10 fit, so the count stops at Max, but the listener hears the full 10. Once it
  // is at Max nobody is told.
  EXPECT_THAT(Report(&Center::AddQuestPointHasCheckPointInput, Max - 7, 10),
              ElementsAre("Daily Kill 10", "2147483647"));
  EXPECT_THAT(Report(&Center::AddQuestPointHasCheckPointInput, Max, 10), ElementsAre("2147483647"));
}

}  // namespace Orvo
