/*
 * Sends touches and mouse moves through the UI and compares which components hear of them, and in
 * which order. The Ear components append to the shared list heard, and Heard() returns and empties
 * it, so each comparison covers what happened since the last one. Other tests ask
 * Pointers::ObjectsAt directly, topmost object first, and one of them checks it against a plain
 * walk through the hierarchy after thousands of random changes.
 */
#include "UiTest.h"

#include "engine/base/Random.h"
#include "engine/graphics/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"

using namespace engine;

namespace {

// Shared by the whole file, because the listeners are created from scene text and know nothing of
// the test that loads them.
std::vector<std::string> heard;

// Writes down what it hears. Each kind of listener is a component of its own, as in the games.
template <class Self>
class Ear : public Component {
protected:
  void Note(const char* what) {
    heard.push_back(Name() + "." + what);
    // Has to come last: Then may switch off or destroy this very component, after which no member
    // can be used.
    if (Then) Then();
  }

public:
  std::function<void()> Then;
};

class ClickEar : public Ear<ClickEar>, public ClickListener {
  COMPONENT(ClickEar)
  void OnPointerClick(const PointerEvent&) override { Note("click"); }
};
class PressEar : public Ear<PressEar>, public PressListener {
  COMPONENT(PressEar)
  void OnPointerDown(const PointerEvent&) override { Note("down"); }
  void OnPointerUp(const PointerEvent&) override { Note("up"); }
};
class HoverEar : public Ear<HoverEar>, public HoverListener {
  COMPONENT(HoverEar)
  void OnPointerEnter(const PointerEvent&) override { Note("enter"); }
  void OnPointerExit(const PointerEvent&) override { Note("exit"); }
};
class DragEar : public Ear<DragEar>, public DragListener {
  COMPONENT(DragEar)
public:
  PointerEvent Last;
  void OnBeginDrag(const PointerEvent&) override { Note("begin"); }
  void OnDrag(const PointerEvent& event) override { Last = event; }
  void OnEndDrag(const PointerEvent&) override { Note("end"); }
};
DESCRIBE(ClickEar) {}
DESCRIBE(PressEar) {}
DESCRIBE(HoverEar) {}
DESCRIBE(DragEar) {}

class PointerTest : public UiTest {
protected:
  void SetUp() override {
    UiTest::SetUp();
    heard.clear();
  }
  static std::string Heard() {
    std::string text;
    // The exchange empties the list while the old lines are read. They are joined by spaces, as in
    // "A.down A.up".
    for (const std::string& line : std::exchange(heard, {})) text += (text.empty() ? "" : " ") + line;
    return text;
  }
  static std::string TopAt(Vector2 pixels) {
    std::vector<SceneObject*> objects = Pointers::ObjectsAt(pixels);
    // The dash stands for a point where nothing is hit.
    return objects.empty() ? "-" : objects[0]->Name();
  }
};

// A list whose rows are buttons with an icon each.
constexpr const char* Rows = R"({"name": "Canvas", "components": [{"type": "Canvas"}], "children": [
    {"name": "List", "rect": {"size": [400, 400]}, "components": [{"type": "Image"}, {"type": "DragEar"}], "children": [
      {"name": "A", "rect": {"position": [0, 100], "size": [400, 100]},
       "components": [{"type": "Image"}, {"type": "ClickEar"}, {"type": "PressEar"}, {"type": "HoverEar"}], "children": [
         {"name": "Icon", "rect": {"size": [50, 50]}, "components": [{"type": "Image"}]}]},
      {"name": "B", "rect": {"position": [0, -100], "size": [400, 100]},
       "components": [{"type": "Image"}, {"type": "ClickEar"}, {"type": "ClickEar"}]}]}]})";
// The list is centred on (540, 960), so row A covers y from 1010 to 1110 and row B from 810 to
// 910. OnA is 100 to the right of the middle, clear of the icon, which is 50 wide.
constexpr Vector2 OnA{640, 1060}, OnIcon{540, 1060}, OnB{540, 860}, Outside{540, 200};

TEST_F(PointerTest, ATapGoesToTheNearestListenersInOrder) {
  Load(Rows);
  Tap(OnIcon);
  // The icon has no listener, so its parent A hears the tap. A finger hovers just while it is
  // down, hence the exit at the end.
  EXPECT_EQ(Heard(), "A.enter A.down A.up A.click A.exit");
  Tap(OnB);  // all of its listeners
  EXPECT_EQ(Heard(), "B.click B.click");
  Tap(Outside);
  EXPECT_EQ(Heard(), "");
}

TEST_F(PointerTest, NoClickWhenReleasedElsewhereOrDragged) {
  Load(Rows);
  // Without a listener for drags, moving between the rows stays a press.
  Find("Canvas/List")->GetComponent<DragEar>()->SetEnabled(false);
  Press(OnA);
  MoveTo(OnB);
  EXPECT_EQ(Heard(), "A.enter A.down A.exit");
  Release(OnB);
  // The release belongs to the row that was pressed, wherever the finger is by then. It is a click
  // for neither row, because press and release differ.
  EXPECT_EQ(Heard(), "A.up");
  Press(OnA);
  MoveTo(OnB);
  MoveTo(OnIcon);  // away and back again: nothing was dragged
  Release(OnIcon);
  EXPECT_EQ(Heard(), "A.enter A.down A.exit A.enter A.up A.click A.exit");

  Find("Canvas/List")->GetComponent<DragEar>()->SetEnabled(true);
  Press(OnA);
  // 3 pixels are still a tap, while the 30 further down begin a drag.
  MoveTo(OnA + Vector2(3, 0));  // a finger is never quite still
  Release(OnA + Vector2(3, 0));
  EXPECT_EQ(Heard(), "A.enter A.down A.up A.click A.exit");
  Press(OnA);
  MoveTo(OnA + Vector2(0, 30));
  // When the list takes over the drag, A is released first and loses its click. The finger is
  // still above A at y = 1090, so the exit waits until it is lifted.
  EXPECT_EQ(Heard(), "A.enter A.down A.up List.begin");
  Release(OnA);
  EXPECT_EQ(Heard(), "List.end A.exit");
  // The event keeps the point of the press and not the one where the drag was recognised.
  EXPECT_EQ(Get<DragEar>("Canvas/List")->Last.PressPosition, OnA);
}

TEST_F(PointerTest, FingersDontMixAndCancelledOnesDontClick) {
  Load(Rows);
  Press(OnA, 1);
  Press(OnB, 2);
  Release(OnB, 2);
  // The second finger clicks B while the first still holds A; neither ends the other's press.
  EXPECT_EQ(Heard(), "A.enter A.down B.click B.click");
  EXPECT_TRUE(Pointers::IsOverUI(1));
  Input::AddTouch(1, TouchPhase::Cancelled, OnA);
  Frame();
  // A cancelled touch still brings up and exit, so a button doesn't stay pressed, but no click.
  EXPECT_EQ(Heard(), "A.up A.exit");
}

TEST_F(PointerTest, ListenersMayTakeEverythingAway) {
  Load(Rows);
  SceneObject* b = Find("Canvas/List/B");
  // GetComponent finds one of B's two ClickEars. Its callback destroys both along with the row, so
  // the second must not be called any more.
  b->GetComponent<ClickEar>()->Then = [b] {
    Destroy(b);
    World::RunDestruction();
  };
  Tap(OnB);
  EXPECT_EQ(Heard(), "B.click");
  SceneObject* a = Find("Canvas/List/A");
  // Switched off while pressed, A hears neither up nor click nor exit.
  a->GetComponent<PressEar>()->Then = [a] { a->SetActive(false); };
  Tap(OnA);
  EXPECT_EQ(Heard(), "A.enter A.down");  // gone before it could be released
}

TEST_F(PointerTest, TheMouseHoversWithoutBeingPressed) {
  Load(Rows);
  Input::AddMouseMove(OnIcon);
  Frame();
  EXPECT_EQ(Heard(), "A.enter");
  EXPECT_TRUE(Pointers::IsOverUI());
  Input::AddMouse(OnA, 0, true);
  Frame();
  Input::AddMouse(OnA, 0, false);
  Frame();
  // One more frame shows that nothing follows the release: unlike a finger, the mouse stays where
  // it is and A gets no exit.
  Frame();
  EXPECT_EQ(Heard(), "A.down A.up A.click");  // and goes on hovering
  Input::AddMouseMove(Outside);
  Frame();
  EXPECT_EQ(Heard(), "A.exit");
  EXPECT_FALSE(Pointers::IsOverUI());
}

TEST_F(PointerTest, TheTopmostIsHit) {
  Load(R"({"name": "Low", "components": [{"type": "Canvas", "SortingOrder": 1}], "children": [
              {"name": "LowImage", "rect": {"anchors": "stretch"}, "components": [{"type": "Image"}]}]},
          {"name": "High", "components": [{"type": "Canvas", "SortingOrder": 2}], "children": [
              {"name": "First", "rect": {"size": [100, 100]}, "components": [{"type": "Image"}]},
              {"name": "Second", "rect": {"size": [100, 100]}, "components": [{"type": "Image"}]},
              {"name": "Text", "rect": {"size": [100, 100]}, "components": [{"type": "Image", "RaycastTarget": false}]}]})");
  constexpr Vector2 Middle{540, 960};
  EXPECT_EQ(TopAt(Middle), "Second");
  // Second, First and LowImage. Text lies on top but isn't a target.
  EXPECT_EQ(Pointers::ObjectsAt(Middle).size(), 3u);
  // An index beyond the last child puts it at the end, which is on top.
  Find("High/First")->SetSiblingIndex(9);
  EXPECT_EQ(TopAt(Middle), "First");
  Find("High/First")->SetActive(false);
  EXPECT_EQ(TopAt(Middle), "Second");
  Get<Image>("High/Second")->SetEnabled(false);
  EXPECT_EQ(TopAt(Middle), "LowImage");
  Get<Image>("High/Second")->SetEnabled(true);
  Get<Canvas>("Low")->SetSortingOrder(3);
  // The canvas order outweighs any order inside a canvas: with 3 Low now lies above High's 2.
  EXPECT_EQ(TopAt(Middle), "LowImage");
}

TEST_F(PointerTest, CanvasesGroupsAndMasksLetPointersThrough) {
  Load(R"({"name": "Canvas", "components": [{"type": "Canvas"}], "children": [
      {"name": "Back", "rect": {"anchors": "stretch"}, "components": [{"type": "Image"}]},
      {"name": "Popup", "rect": {"size": [400, 400]}, "components": [{"type": "Canvas"}, {"type": "CanvasGroup"}, {"type": "Mask"}],
       "children": [
         {"name": "Card", "rect": {"position": [150, 0], "size": [400, 100]}, "components": [{"type": "Image"}, {"type": "CanvasGroup"}]}]}]})");
  // The popup covers x from 340 to 740, the card from 490 to 890. Both points are on the card, but
  // 800 lies outside the mask.
  constexpr Vector2 OnCard{600, 960}, CutOff{800, 960};
  auto* popup = Get<Canvas>("Canvas/Popup");
  auto* group = Get<CanvasGroup>("Canvas/Popup");
  auto* card = Get<CanvasGroup>("Canvas/Popup/Card");
  EXPECT_EQ(TopAt(OnCard), "Card");
  EXPECT_EQ(TopAt(CutOff), "Back");
  Get<Mask>("Canvas/Popup")->SetEnabled(false);
  EXPECT_EQ(TopAt(CutOff), "Card");

  // Each switch goes back before the next one is tried, so that a check depends on a single one of
  // them. A flag on the popup has to count for the card inside it too.
  popup->SetDrawn(false);
  EXPECT_EQ(TopAt(OnCard), "Back");
  popup->SetDrawn(true);
  popup->SetTakesPointer(false);
  EXPECT_EQ(TopAt(OnCard), "Back");
  popup->SetTakesPointer(true);
  card->SetBlocksRaycasts(false);  // while it is dragged
  EXPECT_EQ(TopAt(OnCard), "Back");
  card->SetBlocksRaycasts(true);
  group->SetBlocksRaycasts(false);
  EXPECT_EQ(TopAt(OnCard), "Back");
  group->SetBlocksRaycasts(true);
  group->SetAlpha(0);  // faded out it still covers
  EXPECT_EQ(TopAt(OnCard), "Card");
}

// What the flat list of elements must agree with, whatever happened to the hierarchy.
void FindByWalking(const SceneObject* object, std::vector<SceneObject*>& found) {
  auto* canvas = object->GetComponent<Canvas>();
  // Returning here leaves out the whole subtree: a canvas that isn't drawn or takes no pointer
  // hides all that is below it, nested canvases included.
  if (!object->IsActive() || (canvas && !(canvas->IsDrawn() && canvas->TakesPointer()))) return;
  auto* image = object->GetComponent<Image>();
  // The walk meets parents before children and earlier siblings before later ones, from the bottom
  // up. Inserting at the front turns this round, as ObjectsAt answers with the topmost first.
  if (image && image->IsEnabled()) found.insert(found.begin(), image->Owner());
  for (const SceneObject* child : object->Children()) FindByWalking(child, found);
}

TEST_F(PointerTest, NoChangeOfTheHierarchyIsMissed) {
  Load(R"({"name": "Canvas", "components": [{"type": "Canvas"}]})");
  SceneObject* canvas = Find("Canvas");
  // A fixed seed makes a failure come back at the same step.
  RandomGenerator random(5);
  std::vector<SceneObject*> objects;
  // Needs a list that isn't empty. The loop adds an object whenever there are fewer than 30, so
  // there is one even after a step that destroyed them all.
  auto any = [&] { return objects[static_cast<size_t>(random.Range(0, static_cast<int>(objects.size())))]; };
  for (int step = 0; step < 3000; ++step) {
    if (objects.size() < 30) {
      // The first five hang directly on the canvas, later ones anywhere, which makes deep trees
      // with canvases inside canvases.
      SceneObject* fresh = SceneObject::Create("Image", objects.size() < 5 ? canvas : any());
      fresh->AddComponent<Image>();
      if (random.Range(0, 3) == 0) fresh->AddComponent<Canvas>();
      objects.push_back(fresh);
    }
    SceneObject *one = any(), *other = any();
    // The upper end of Range is left out, so this gives 0 to 7, one for each case.
    switch (random.Range(0, 8)) {
      case 0:
        one->SetActive(!one->IsActive());
        break;
      case 1:
        one->SetSiblingIndex(random.Range(0, 6));
        break;
      case 2:
        one->GetComponent<Image>()->SetEnabled(random.Range(0, 2));
        break;
      // An object must not end up below itself or its own descendants, which would close the tree
      // into a ring.
      case 3:
        if (!other->IsChildOf(one)) one->SetParent(other);
        break;
      case 4:
        one->SetParent(canvas, false);
        break;
      case 5:
        if (auto* own = one->GetComponent<Canvas>()) own->SetDrawn(!own->IsDrawn());
        break;
      case 6:
        if (auto* own = one->GetComponent<Canvas>()) own->SetTakesPointer(!own->TakesPointer());
        break;
      case 7:
        // Drops the pointers to the whole subtree before it is destroyed. This relies on IsChildOf
        // being true for the object itself; otherwise one would stay in the list and dangle.
        std::erase_if(objects, [&](SceneObject* object) { return object->IsChildOf(one); });
        Destroy(one);
        World::RunDestruction();
        break;
    }
    std::vector<SceneObject*> expected;
    FindByWalking(canvas, expected);
    // Compared after each single change and in order, so the step named here is the one that broke
    // it.
    ASSERT_EQ(Pointers::ObjectsAt({540, 960}), expected) << "step " << step;
  }
}

TEST_F(PointerTest, ADraggedCardMayChangeItsParent) {
  Load(R"({"name": "Canvas", "components": [{"type": "Canvas"}], "children": [
      {"name": "Hand", "rect": {"size": [100, 100]}, "children": [
        {"name": "Card", "rect": {"size": [100, 100]}, "components": [{"type": "Image"}, {"type": "DragEar"}, {"type": "ClickEar"}]}]}]})");
  SceneObject* card = Find("Canvas/Hand/Card");
  // Then runs from begin and end alike, so the card changes its parent in the middle of the first
  // drag event. The drag has to stay with the card all the same.
  card->GetComponent<DragEar>()->Then = [card] { card->SetParent(World::Find("Canvas")); };
  Press({540, 960});
  MoveTo({540, 1200});
  MoveTo({540, 1400});
  EXPECT_EQ(card->GetComponent<DragEar>()->Last.Position, Vector2(540, 1400));
  Release({540, 960});  // back over itself: still no click
  EXPECT_EQ(Heard(), "Card.begin Card.end");
}

TEST_F(PointerTest, EventsTellTheCameraOfTheirCanvas) {
  Load(R"({"name": "Eye", "components": [{"type": "Camera"}]},
          {"name": "Canvas", "components": [{"type": "Canvas", "Mode": "Camera", "WorldCamera": "/Eye"}], "children": [
            {"name": "Card", "rect": {"size": [100, 100]}, "components": [{"type": "Image"}, {"type": "DragEar"}]}]})");
  Press({540, 960});
  MoveTo({540, 1400});
  const PointerEvent& event = Get<DragEar>("Canvas/Card")->Last;
  EXPECT_EQ(event.PressCamera.Get(), Get<Camera>("Eye"));
  // At y = 1400 the pointer is over nothing, as the card ends at 1010, so there is no camera to
  // enter by. The camera of the press stays known throughout the drag.
  EXPECT_EQ(event.EnterCamera.Get(), nullptr);
}

}  // namespace
