/*
 * Sends touches through the interface to things in the world and to a camera that is dragged and
 * flown. The cases share one screen and one scene from LoadWorld, where an image covers a patch of
 * the world. A touch on that patch must go no further, and the same touch elsewhere must arrive.
 */
#include "UiTestBase.h"
#include "engine/physics/Physics.h"
#include "frameworks/ui/offered/FingerEvents.h"
#include "frameworks/ui/offered/QDPanZoom.h"

namespace Orvo::UI {

using namespace engine;

class TouchTest : public UiTestBase {
protected:
  // The image is 200 pixels wide and high, and its middle lies 700 below that of the screen: at
  // 540, 260. Size 5 shows 10 units over 1920 pixels, so a circle of radius 1 reaches 192 pixels
  // from 540, 960. A tap at 100, 960 is 440 away and misses both.
  void LoadWorld(std::string_view panZoom = "") {
    Load(
        R"({"name": "Cover", "rect": {"size": [200, 200], "position": [0, -700]}, "components": [{"type": "Image"}]})");
    Find("Camera")->GetComponent<Camera>()->SetOrthographicSize(5);
    for (auto [name, layer] : {std::pair("Low", 8), {"High", 9}}) {
      SceneObject* thing = SceneObject::Create(name);
      thing->SetLayer(layer);
      thing->AddComponent<CircleCollider>()->SetRadius(1);
      thing->AddComponent<FingerEventObjectTrigger>()->onTap.Add(Always,
                                                                 [this, name](Gesture&) { Touched += name; });
    }
    SceneObject::Create("Fingers")->AddComponent<FingerEventSystem>();
  }
  void Drag(Vector2 from, Vector2 way) {
    Press(from);
    // The way is cut into ten moves with a frame for each, so that a finger is seen sliding: 200
    // pixels make steps of 20.
    for (int i = 1; i <= 10; ++i) {
      Input::AddTouch(0, TouchPhase::Moved, from + way * (static_cast<float>(i) / 10));
      Frame();
    }
    Release(from + way);
  }
  // Names of the things tapped. The cases empty it with std::exchange as they read it.
  std::string Touched;
};

TEST_F(TouchTest, TapsReachTheThingsInTheWorld) {
  LoadWorld();
  ASSERT_TRUE(Templates::AddText(R"({"name": "Caster", "components": [{"type": "FingerEventRaycaster2D"}]})",
                                 "test"));
  auto* caster = Clone(Templates::Find<FingerEventRaycaster2D>("Caster"));
  // Its camera is set by the scene; here it is filled in as a scene would.
  const Field* camera = caster->GetType().FindField("_cam");
  // The field is set by its address within the whole object; dynamic_cast to void* gives the start
  // of that object, whichever base the pointer is of.
  camera->GetType().SetObject(camera->In(dynamic_cast<void*>(caster)), Get<Camera>("Camera"));
  Vector2 empty;
  caster->TapNullEvent.Add(Always, [&](Vector2 place) { empty = place; });

  // Both circles lie under this point. With no rule of its own the caster reports Low, then the
  // function prefers layer 9, and then the mask, with one bit for each layer, takes layer 9 out.
  Tap({540, 960});
  EXPECT_EQ(std::exchange(Touched, {}), "Low");
  caster->IsHigherLayerFunc = [](int one, int other) { return one > other; };
  Tap({540, 960});
  EXPECT_EQ(std::exchange(Touched, {}), "High");
  caster->IgnoreLayerMask = 1u << 9;
  Tap({540, 960});
  EXPECT_EQ(std::exchange(Touched, {}), "Low");
  Tap({540, 260});  // on the interface
  // A tap on the image isn't a tap on nothing: the event stays silent.
  EXPECT_EQ(empty, Vector2());
  Tap({100, 960});
  EXPECT_EQ(empty, Vector2(100, 960));
}

TEST_F(TouchTest, AFingerMovesTheCameraWithinItsRoom) {
  LoadWorld();
  Device::SetScreen({1080, 1920}, {0, 0, 1080, 1920}, 258);
  Camera* camera = Get<Camera>("Camera");
  camera->Owner()->SetPosition({0, 0, -10});
  auto* panZoom = camera->Owner()->AddComponent<QDPanZoom>();
  Frame();
  EXPECT_EQ(panZoom->Zoom(), 5);
  Drag({800, 1500}, {0, -200});
  EXPECT_NEAR(camera->Owner()->Position().y, 3, 0.5);  // 200 pixels at 0.015, but for the first few
  EXPECT_EQ(camera->Owner()->Position().z, -10);
  float before = camera->Owner()->Position().y;
  Drag({540, 260}, {0, -20});  // on the interface
  EXPECT_EQ(camera->Owner()->Position().y, before);

  // The camera hasn't moved when the call returns, and the next flight takes this one's place: it
  // ends at 1, 2 and not at 1, 0.
  panZoom->FlyTo({1, 0}, false, 0, 20);
  EXPECT_EQ(camera->Owner()->Position().y, before);
  panZoom->FlyTo({1, 2}, true, 0.5f);
  panZoom->ZoomSmooth(5, 10, 0.5f);
  Wait(0.6);
  // Compared without tolerance: flight and zoom run side by side and must both land on their exact
  // goals.
  EXPECT_EQ(camera->Owner()->Position().XY(), Vector2(1, 2));
  EXPECT_EQ(panZoom->Zoom(), 10);
  // The largest view that fits in 20 x 12: half the height is 6, and the width would allow 10 /
  // 0.5625 = 17.8.
  EXPECT_EQ(QDPanZoom::GetZoomFromBoudSize({20, 12}), 6);

  auto* follow = SceneObject::Create("Follow")->AddComponent<SorvaniLockCameraFollowTransform>();
  follow->PanZoom = panZoom;
  follow->SetTarget(Find("High"));
  Frame();
  EXPECT_EQ(camera->Owner()->Position().XY(), Vector2());
  // Without a target the follower switches itself off.
  follow->SetTarget(nullptr);
  EXPECT_FALSE(follow->IsEnabled());
}

TEST_F(TouchTest, TheViewStaysInTheArea) {
  Load();
  ASSERT_TRUE(Scenes::LoadText(R"({"objects": [
    {"name": "Fingers", "components": [{"type": "FingerEventSystem"}]},
    {"name": "Room", "components": [{"type": "ScreenBounding", "RoomSize": [20, 12]}]},
    {"name": "Camera", "position": [0, 0, -10], "components": [{"type": "Camera"}, {"type": "QDPanZoom", "MoveArea": "/Room"}]}]})",
                               "room"));
  Frame();
  auto* panZoom = Get<QDPanZoom>("Camera");
  EXPECT_EQ(panZoom->ZoomMax(), 6);
  panZoom->SetZoom(4);  // half the view is 2.25 x 4
  // The goal lies far outside and is drawn in until the view touches the edges: 10 - 2.25 = 7.75
  // to the right, and 6 - 4 = 2 down.
  panZoom->FlyTo({50, -50}, false);
  EXPECT_EQ(Find("Camera")->Position(), Vector3(7.75f, -2, 0));
  panZoom->SetZoom(8);  // higher than the room
  panZoom->FlyTo({0, -50}, false);
  EXPECT_EQ(Find("Camera")->Position().y, -2);
}

}  // namespace Orvo::UI
