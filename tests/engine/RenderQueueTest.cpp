/*
 * Compares the order in which RenderQueue draws with the order that a simple recursive sort of the
 * hierarchy gives. NamedRenderer paints nothing but appends its name to the shared string drawn,
 * which a test clears before each pass and reads afterwards. One test spells out the expected
 * names; the other changes a random hierarchy for 600 rounds and asks InOrder for the answer each
 * time.
 */
#include "engine/inner/Composer.h"

#include <algorithm>

#include "PictureTest.h"
#include "engine/base/Random.h"
#include "engine/graphics/Renderer.h"
#include "engine/scene/Scenes.h"

namespace engine {
namespace {

std::string drawn;

class NamedRenderer : public Renderer {
  COMPONENT(NamedRenderer)
public:
  Rect WorldBounds() const override { return {}; }
  void Draw(DrawList&) override { drawn += Name() + " "; }
};
DESCRIBE(NamedRenderer) {
  BASE(Renderer);
}

// The plain way to say it: what a group holds is sorted by itself and stands where the group does.
std::string InOrder(const std::vector<SceneObject*>& tops) {
  struct Item {
    int Order;
    std::string Drawn;
  };
  std::vector<Item> items;
  auto collect = [&](auto& self, const SceneObject* object, bool isInside) -> void {
    if (!object->IsActiveInHierarchy()) return;
    auto* group = object->GetComponent<SortingGroup>();
    if (group && !isInside) {
      // A group becomes a single item: its content is sorted by a call of its own and enters here
      // as finished text. In that call the group is the only top, so isInside is true and it isn't
      // taken for an item again, which would never end. Its children are visited with false, so
      // groups within it become items of their own.
      items.push_back({group->SortingOrder(), InOrder({const_cast<SceneObject*>(object)})});
      return;
    }
    if (auto* one = object->GetComponent<NamedRenderer>()) {
      items.push_back({one->SortingOrder(), object->Name() + " "});
    }
    for (const SceneObject* child : object->Children()) self(self, child, false);
  };
  bool isGroup = tops.size() == 1 && tops[0]->GetComponent<SortingGroup>();
  for (const SceneObject* top : tops) collect(collect, top, isGroup);
  // The sort must be stable: with equal orders, parents stay before their children and siblings
  // keep their sequence.
  std::stable_sort(items.begin(), items.end(),
                   [](const Item& a, const Item& b) { return a.Order < b.Order; });
  std::string all;
  for (const Item& item : items) all += item.Drawn;
  return all;
}

using RenderQueueTest = PictureTest;

TEST_F(RenderQueueTest, ABarCanStandAboveThoseInFrontOfItsFighter) {
  // Body's 9 counts only within Fighter, so Nearer with 1 comes after the whole group. Bar stands
  // by itself and is compared with Nearer instead, 5 against 1. Without that flag it would be
  // sorted against Body and come out first.
  ASSERT_TRUE(Scenes::LoadText(R"({"objects": [
      {"name": "Fighter", "components": [{"type": "SortingGroup"}], "children": [
        {"name": "Bar", "components": [{"type": "SortingGroup", "SortingOrder": 5, "StandsByItself": true}],
         "children": [{"name": "Filling", "components": [{"type": "NamedRenderer"}]}]},
        {"name": "Body", "components": [{"type": "NamedRenderer", "SortingOrder": 9}]}]},
      {"name": "Nearer", "components": [{"type": "NamedRenderer", "SortingOrder": 1}]}]})",
                               "bar"));
  drawn.clear();
  DrawList list(Screen::GetAtlas());
  RenderQueue::Draw(list, ~0u);
  EXPECT_EQ(drawn, "Body Nearer Filling ");
}

TEST_F(RenderQueueTest, StaysInOrderWhateverChanges) {
  // A fixed seed repeats the same changes on each run, so a round named in a failure can be
  // reached again.
  Random::Seed(3);
  SceneObject* world = SceneObject::Create("World");
  std::vector<SceneObject*> objects{world};
  auto any = [&] {
    return objects[static_cast<std::size_t>(Random::Range(0, static_cast<int>(objects.size())))];
  };
  DrawList list(Screen::GetAtlas());
  for (int round = 0; round < 600; ++round) {
    for (int change = Random::Range(0, 4); change > 0; --change) {
      SceneObject* one = any();
      int what = Random::Range(0, 8);
      if (what < 3 && objects.size() < 60) {
        // The names must differ for the comparison to mean anything; change stays below 4, so
        // round * 4 + change doesn't repeat.
        objects.push_back(SceneObject::Create(std::to_string(round * 4 + change), one));
        what == 0 ? static_cast<Sorted*>(objects.back()->AddComponent<SortingGroup>())
                  : objects.back()->AddComponent<NamedRenderer>();
      } else if (what < 5) {
        if (auto* sorted = one->GetComponent<Sorted>()) sorted->SetSortingOrder(Random::Range(-2, 3));
      } else if (one == world) {
        continue;
      } else if (what == 5) {
        one->SetActive(!one->IsActive());
      } else if (what == 6) {
        one->SetSiblingIndex(Random::Range(0, 5));
        SceneObject* parent = any();
        // An object can't hang below itself, so a parent from its own branch is passed over.
        if (!parent->IsChildOf(one)) one->SetParent(parent);
      } else {
        // The whole branch leaves the list while its objects can still be asked; after the
        // destruction these pointers would dangle.
        std::erase_if(objects, [&](const SceneObject* object) { return object->IsChildOf(one); });
        Destroy(one);
        World::RunDestruction();
      }
    }
    drawn.clear();
    RenderQueue::Draw(list, ~0u);
    ASSERT_EQ(drawn, InOrder({world})) << "round " << round;
  }
}

}  // namespace
}  // namespace engine
