/*
 * Checks the messages that appear over the user interface and the badges that mark news. Alerts
 * are shown through the manager and read back from the labels in the scene, with Wait passing the
 * time after which they may be replaced or vanish. Badges are bound to a key in the layout given
 * to Load, and the notice manager's state for that key shows or hides them.
 */
#include "UiTestBase.h"
#include "frameworks/ui/UINotice.h"

namespace Orvo::UI {

using namespace engine;
using namespace Sorvani::UI;

class AlertTest : public UiTestBase {
protected:
  void SetUp() override { Load(); }
  // Texts of the alerts that are to be seen.
  static std::string Shown(std::string_view container = "UI/Canvas/Messages/Alerts") {
    std::string texts;
    for (const SceneObject* alert : Find(container)->Children()) {
      if (!alert->IsActive()) continue;
      for (const Label* label : alert->GetComponentsInChildren<Label>()) texts += label->Text() + " ";
    }
    return texts;
  }
};

TEST_F(AlertTest, ANewAlertReplacesTheOldButNotTooSoon) {
  UIManager::ShowAlert("one", AlertType::Normal);
  EXPECT_EQ(Shown(), "one ");
  Wait(1);
  UIManager::ShowAlert("two", AlertType::Normal);
  // One second after the first alert the second is refused, while the third, at 1.6 seconds, takes
  // its place.
  EXPECT_EQ(Shown(), "one ");
  Wait(0.6);
  UIManager::ShowAlert("three", AlertType::Error, Sprite::FindAsset("icon_power"));
  EXPECT_EQ(Shown(), "three ");
  SceneObject* alert = Find("UI/Canvas/Messages/Alerts")->Child(0);
  EXPECT_TRUE(alert->Find("Icon")->IsActive());
  EXPECT_EQ(alert->Find("Text")->GetComponent<Label>()->GetColor(), Color::FromHex(0xFF9A8CFF));
  Wait(4);
  EXPECT_EQ(Shown(), "");
  UIManager::ShowAlert("four", AlertType::Normal);
  // The same object is used again, so the icon of the third alert has to be hidden for one without
  // a picture.
  EXPECT_FALSE(alert->Find("Icon")->IsActive());
  EXPECT_EQ(Find("UI/Canvas/Messages/Alerts")->ChildCount(), 1);
}

TEST_F(AlertTest, NoAlertStaysForEver) {
  auto* alerts = Get<UIAlertEffectManager>("UI/Canvas/Messages/Alerts");
  for (const char* text : {"a", "b"}) alerts->ShowAlertMessage(AlertType::Normal, nullptr, {text, ""});
  EXPECT_EQ(Shown(), "a b ");
  Wait(5);
  EXPECT_EQ(Shown(), "");
  UIManager::ShowAlert("c", AlertType::Normal);
  // Switching the container off and on in the middle of an alert must not leave "c" standing
  // beside the next one.
  alerts->Owner()->SetActive(false);
  alerts->Owner()->SetActive(true);
  UIManager::ShowAlert("d", AlertType::Normal);
  EXPECT_EQ(Shown(), "d ");
}

TEST_F(AlertTest, PlainAlertsMixTextsAndPicturesOneAfterTheOther) {
  auto* alerts = Get<UIAlertManager>("UI/Canvas/PlainAlerts");
  const Sprite* coin = Sprite::FindAsset("icon_gold");
  alerts->ShowAlertMessage(AlertType::Normal, {"A", coin, "B", ""});
  alerts->ShowAlertMessage("C", AlertType::Normal);
  std::string parts;
  for (const SceneObject* part : Find("UI/Canvas/PlainAlerts")->Child(0)->Children()) {
    if (!part->IsActive()) continue;
    parts += part->GetComponent<Label>() ? part->GetComponent<Label>()->Text() : "coin";
  }
  EXPECT_EQ(parts, "AcoinB");
  Wait(0.6);
  // Here a new alert doesn't replace the old one. Shown reads labels only, so the coin is missing
  // from the text.
  EXPECT_EQ(Shown("UI/Canvas/PlainAlerts"), "A B C ");
  Wait(2.5);
  EXPECT_EQ(Shown("UI/Canvas/PlainAlerts"), "");
  ExpectedErrors = {"[Show Alert] Wrong data"};
}

class NoticeTest : public UiTestBase {
protected:
  using Notices = UINoticeManager<std::string>;
  static Notices& All() { return Notices::Instance(); }
};

TEST_F(NoticeTest, EveryBadgeOfAKeyFollowsItsState) {
  // Set before any badge exists: C has to take up this state when it is loaded.
  All().UpdateInfo("Late", NoticeStatus::Green, 3);
  Load(
      R"({"name": "A", "template": "NoticeBadge", "components": [{"type": "UINoticeItemString", "Trigger": "Pet"}]},
          {"name": "B", "template": "NoticeBadge", "components": [{"type": "UINoticeItemString", "Trigger": "Pet"}],
           "children": [{"name": "Inner", "template": "NoticeBadge", "components": [{"type": "UINoticeItemString", "Trigger": "Pet"}]}]},
          {"name": "C", "template": "NoticeBadge", "components": [{"type": "UINoticeItemString", "Trigger": "Late", "Txt": "Text"}],
           "children": [{"name": "Text", "rect": {}, "components": [{"type": "Label"}]}]})");
  auto isShown = [](const char* name) { return Find(name)->IsActiveInHierarchy(); };
  EXPECT_FALSE(isShown("A"));
  EXPECT_TRUE(isShown("C"));
  EXPECT_EQ(Get<Label>("C/Text")->Text(), "3");
  All().UpdateInfo("Pet", NoticeStatus::Red, 0);  // wakes the inner one, which joins the list
  EXPECT_TRUE(isShown("A") && isShown("B") && isShown("B/Inner"));
  // A badge that is gone must leave its key's list, or the next update would reach a destroyed
  // object.
  Destroy(Find("A"));
  Frame();
  All().UpdateInfo("Pet", NoticeStatus::None, 0);
  EXPECT_FALSE(isShown("B"));
  Get<UINoticeItemString>("B")->UpdateTrigger("Late");
  // A badge given another key takes on that key's state at once, without waiting for an update.
  EXPECT_TRUE(isShown("B"));
}

TEST_F(NoticeTest, CountsDifferentSources) {
  auto number = [] { return All().GetNotice("Egg")->Number; };
  EXPECT_EQ(All().GetNotice("Egg"), nullptr);
  All().AddInfo("Egg", NoticeStatus::Red, "one");
  All().AddInfo("Egg", NoticeStatus::Red, "two");
  // The second report from "one" changes the status but not the number, which counts sources:
  // still 2.
  All().AddInfo("Egg", NoticeStatus::Yellow, "one");
  EXPECT_EQ(number(), 2);
  EXPECT_EQ(All().GetNotice("Egg")->Status, NoticeStatus::Yellow);
  // Takes "one" away although it was last reported as Yellow. The unknown "three" changes nothing,
  // so 1 is left.
  All().RemoveInfo("Egg", NoticeStatus::Red, "one");
  All().RemoveInfo("Egg", NoticeStatus::Red, "three");
  EXPECT_EQ(number(), 1);
}

}  // namespace Orvo::UI
