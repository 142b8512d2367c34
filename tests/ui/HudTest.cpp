/*
 * Checks the elements that lie over the game: counters that slide in and out, rewards that fly to
 * them, item lists, the safe area and a mark that follows an object. The counters obey a shared
 * stack of settings, where the newest decides who is shown and removing it brings back the one
 * before. Movements are checked by waiting for a moment within or after them. The screen tests use
 * a fixture of their own and change the device or the camera to see what adapts.
 */
#include "UiTestBase.h"
#include "frameworks/ui/UIItems/UIGlobalAnimation.h"
#include "frameworks/ui/UIItems/UIItem.h"
#include "frameworks/ui/offered/Items.h"
#include "frameworks/ui/offered/UICanvas.h"

namespace Orvo::UI {

using namespace engine;
using namespace Sorvani::UI;

class HudTest : public UiTestBase {
protected:
  void SetUp() override {
    // Maps an item id to its sprite, "gem" to "icon_gem". The strings are taken by value, so they
    // live in the coroutine itself. It never suspends, and a test can read the sprite right after
    // Setup.
    UIIcon::RegisterGetSpriteFunc([](std::string id, std::string, std::string) -> Task<const Sprite*> {
      co_return Sprite::FindAsset("icon_" + id);
    });
    Load(R"({"name": "UIGlobal", "template": "UIGlobal",
             "components": [{"type": "UIGlobalAnimation", "LstItems": ["Gold", "Tabs"], "Raycaster": "/Screen"}],
             "children": [
               {"name": "Jumps", "children": [{"name": "Item", "components": [{"type": "UIGlobalDoJumpItem", "DefaultTarget": "../../Gold",
                 "ScaleTime": 1, "JumpTime": 1}]}]},
               {"name": "Gold", "rect": {"size": [200, 60], "position": [0, 1200]}, "components": [{"type": "Canvas"},
                 {"type": "UIGlobalDoJumpTarget", "TransTarget": "."},
                 {"type": "UIGlobalAnimationItem", "Name": "Gold", "RTransCanvasRoot": "/Screen", "EnablePos": [0, 900], "DiablePos": [0, 1200]}]},
               {"name": "Tabs", "rect": {"position": [0, -1200]}, "components": [{"type": "Canvas"},
                 {"type": "UIGlobalAnimationItem", "Name": "Tabs", "RTransCanvasRoot": "/Screen", "EnablePos": [0, -900], "DiablePos": [0, -1200]}]}]})");
  }
  static SettingRef Setting(std::vector<SettingItemInfo> items) {
    return std::make_shared<SettingInfo>(SettingInfo{"", std::move(items)});
  }
  static float HeightOf(const char* name) { return Find(name)->GetRect()->AnchoredPosition().y; }
  static UIGlobalAnimationSettingManager& Settings() { return UIGlobalAnimationSettingManager::Instance(); }
};

TEST_F(HudTest, FollowsTheNewestSetting) {
  SettingRef a = Setting({{"Gold", true}}), b = Setting({{"Tabs", true}});
  Settings().Add(a);
  Wait(0.6);
  // An element that the setting names moves to its EnablePos, and the others stay at their
  // DiablePos: Gold at 900, Tabs at -1200.
  EXPECT_EQ(HeightOf("Gold"), 900);
  EXPECT_EQ(HeightOf("Tabs"), -1200);
  EXPECT_TRUE(Get<Canvas>("Gold")->IsDrawn());
  Settings().Add(b);
  // In the middle of the move the screen takes no pointer; it does again once all elements have
  // arrived.
  Wait(0.1);
  EXPECT_FALSE(Get<Canvas>("Screen")->TakesPointer());
  Wait(0.5);
  EXPECT_TRUE(Get<Canvas>("Screen")->TakesPointer());
  // The newer setting does not name Gold, so Gold leaves and its canvas is no longer drawn,
  // although the older setting is still in place.
  EXPECT_EQ(HeightOf("Gold"), 1200);
  EXPECT_FALSE(Get<Canvas>("Gold")->IsDrawn());
  // With the newer one gone the older decides again. When that is removed as well, Gold goes back
  // out.
  Settings().Remove(b);
  Wait(0.6);
  EXPECT_EQ(HeightOf("Gold"), 900);
  Settings().Remove(a);
  Wait(0.6);
  EXPECT_EQ(HeightOf("Gold"), 1200);

  // An element that goes away in the middle of its way leaves the rest alive.
  Settings().Add(b);
  Wait(0.1);
  // The screen is locked while Tabs moves. Its end must not be waited for in vain, or the screen
  // would never take the pointer again.
  Destroy(Find("Tabs"));
  Wait(1);
  EXPECT_TRUE(Get<Canvas>("Screen")->TakesPointer());
}

TEST_F(HudTest, PlacesCountFromAnyCornerOfTheScreen) {
  SettingItemInfo custom{"Gold", true, true, AnchorCorner::UpperRight, {-100, -50}};
  // Offsets count from the corner, the result from the middle of the canvas: 540 - 100 = 440 and
  // 960 - 50 = 910.
  EXPECT_EQ(Get<UIGlobalAnimationItem>("Gold")->CalculatePosition(custom), Vector2(440, 910));
}

TEST_F(HudTest, ARewardFliesToItsCounter) {
  UIGlobalObjectAnim::Param param;
  param.Info = ItemInfo("gold", "Coin", 25);
  param.FromScreenPoint = {540, 300};
  param.Delay = 0.5f;
  Task<> first = UIGlobal::Instance()->JumpComp()->PlayCollectItem(param);
  // Child 0 is the template from the scene, and the copy that flies is child 1. It is there at
  // once but invisible until its delay of 0.5 s is over.
  SceneObject* item = Find("Jumps")->Child(1);
  EXPECT_EQ(item->Find("Text")->GetComponent<Label>()->Text(), "+25");
  EXPECT_EQ(item->GetComponent<CanvasGroup>()->Alpha(), 0);
  Wait(0.6);
  EXPECT_EQ(item->GetComponent<CanvasGroup>()->Alpha(), 1);
  // 2.45 s have passed now. Delay, ScaleTime and JumpTime add up to 0.5 + 1 + 1 = 2.5 s, so the
  // item is just short of landing on Gold and is off again 0.2 s later.
  Wait(1.85);
  EXPECT_LT(Vector3::Distance(item->Position(), Find("Gold")->Position()), 2);
  Wait(0.2);
  EXPECT_FALSE(item->IsActive());
  EXPECT_FALSE(first.IsDone());  // the counter still jerks
  Wait(1);
  EXPECT_TRUE(first.IsDone());
  param.Info->Quantity = -3;
  param.Delay = 0;
  UIGlobal::Instance()->JumpComp()->PlaySpendItem(param);
  // Still the template and one copy: the item that has landed is used again for the next flight.
  EXPECT_EQ(Find("Jumps")->ChildCount(), 2);
}

TEST_F(HudTest, ItemsWriteTheirQuantities) {
  Load(
      R"({"name": "List", "rect": {}, "components": [{"type": "UIItemList", "TransContainer": ".", "TemplateItem": "Item"}],
    "children": [{"name": "Item", "rect": {}, "components": [{"type": "UIItem", "UIIcon": "Icon", "TxtQuantity": "Text"}],
      "children": [{"name": "Icon", "rect": {}, "components": [{"type": "Image"}, {"type": "UIIcon", "ImgIcon": "."}]},
                   {"name": "Text", "rect": {}, "components": [{"type": "Label"}]}]},
      {"name": "Line", "rect": {}}]})");
  auto* list = Get<UIItemList>("List");
  std::vector<ItemInfo> items;
  for (double quantity : {5.0, -2.0, 0.5, 2.5}) items.emplace_back("gold", "Coin", quantity);
  items.emplace_back("gem", "Gem", -7);
  items.back().QuantityStr = "free";
  list->Setup(items);
  std::string texts;
  for (const Ref<UIItem>& item : list->ListItems()) {
    // A dash stands for a label that is switched off, as for 0.5. Gains get a plus sign, and a
    // text of its own replaces the number, so the -7 reads "free".
    texts += item->TxtQuantity()->Owner()->IsActive() ? item->TxtQuantity()->Text() + " " : "- ";
  }
  EXPECT_EQ(texts, "+5 -2 - +2.5 free ");
  EXPECT_EQ(list->ListItems()[4]->Icon()->ImgIcon()->GetSprite(), Sprite::FindAsset("icon_gem"));
  list->Setup(std::span(items).first(1));
  int active = 0;
  for (const SceneObject* child : Find("List")->Children()) active += child->IsActive();
  // The only active child is the one item. The unused items are off, and so is Line, which is no
  // item at all.
  EXPECT_EQ(active, 1);
  // With the last flag set the surplus is destroyed, not just switched off. A frame later only the
  // two items are left in the container.
  list->Setup(std::span(items).first(2), false, true);
  Frame();
  EXPECT_EQ(Find("List")->ChildCount(), 2);
}

class ScreenTest : public UiTestBase {};

TEST_F(ScreenTest, KeepsClearOfTheNotch) {
  Device::SetScreen({1080, 2400}, {0, 100, 1080, 2200}, 400);
  Load(R"({"name": "Safe", "rect": {"anchors": "stretch"}}, {"name": "Fit", "rect": {"anchors": "stretch"},
           "components": [{"type": "Canvas"}, {"type": "UICanvas", "SafeAreaTransform": "../Safe"}]})");
  // The safe area runs from 100 to 100 + 2200 = 2300 of 2400, and as fractions these are the
  // anchors 0.0417 and 0.9583.
  EXPECT_NEAR(Find("Safe")->GetRect()->AnchorMin().y, 0.0417, 0.0001);
  EXPECT_NEAR(Find("Safe")->GetRect()->AnchorMax().y, 0.9583, 0.0001);
  Device::SetScreen({1080, 2400}, {0, 0, 1080, 2400}, 400);
  // A change of the screen while the scene is running is picked up with the next frame.
  Frame();
  EXPECT_EQ(Find("Safe")->GetRect()->AnchorMax().y, 1);
}

TEST_F(ScreenTest, AnElementFollowsAThingInTheWorld) {
  Load(
      R"({"name": "Mark", "rect": {}, "components": [{"type": "UIFollowTarget", "Cam": "/Camera", "Offset": [0, 1]}]})");
  SceneObject* thing = SceneObject::Create("Thing");
  thing->SetPosition({2, 1});
  Get<UIFollowTarget>("Mark")->SetFollowTarget(thing);
  Camera* camera = Get<Camera>("Camera");
  // The mark is moved during a frame, so one has to pass before its place is compared. The offset
  // is one unit up in the world: a thing at {2, 1} is marked at {2, 2}.
  auto expectOn = [&](Vector3 world) {
    Frame();
    EXPECT_LT(Vector2::Distance(PlaceOf("Mark"), camera->WorldToScreen(world)), 1);
  };
  expectOn({2, 2});
  thing->SetPosition({-1, 0});
  expectOn({-1, 1});
  // Only the camera changes here. The same point in the world now lies elsewhere on the screen,
  // and the mark has to follow that too.
  camera->SetOrthographicSize(8);
  expectOn({-1, 1});
  Find("Mark")->SetLocalPosition({7, 7});  // nothing has moved: it is left alone
  Frame();
  EXPECT_EQ(Find("Mark")->LocalPosition().x, 7);
}

}  // namespace Orvo::UI
