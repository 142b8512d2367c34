/*
 * Checks pools that hand out scene objects, take them back switched off and hand them out again.
 * QDObjectPool is built in code and gets its objects back through Remove or RemoveAll;
 * SorvaniObjectPool comes from scene text, and its items also return when they are switched off.
 * Parked objects lie under a container, and several tests move one elsewhere first to see that it
 * is brought back. Many checks rest on the order of the stock, where the object given back last
 * goes out first. AutoDeleteObject adds a time after which an object ends by itself.
 */
#include "CoreTest.h"
#include "engine/scene/Scenes.h"
#include "frameworks/core/Utils/ObjectPool.h"
#include "frameworks/core/offered/SceneUtils.h"

namespace Orvo {

using engine::SceneObject;
using engine::Vector3;

class Spark : public AutoDeleteObject {
  COMPONENT(Spark)
public:
  void SetTimeLife(float seconds) { _timeLife = seconds; }
};
DESCRIBE(Spark) {
  BASE(AutoDeleteObject);
}

struct ObjectPoolTest : CoreTest {
  template <class T>
  T* Template(const char* name) {
    SceneObject* object = SceneObject::Create(name);
    // Switched off before T is added, so that the template itself does not start to run.
    object->SetActive(false);
    return object->AddComponent<T>();
  }
  SceneObject* container = SceneObject::Create("Container");
};

TEST_F(ObjectPoolTest, ReusesWhatCameBackLast) {
  QDObjectPool<Spark> pool(Template<Spark>("Spark"), container);
  pool.Preload(5);
  ASSERT_EQ(container->ChildCount(), 5);
  for (SceneObject* child : container->Children()) EXPECT_FALSE(child->IsActive());

  Spark* a = pool.Get();
  Spark* b = pool.Get();
  Spark* c = pool.Get();
  EXPECT_TRUE(b->IsActiveAndEnabled());
  a->Owner()->SetParent(nullptr);
  b->Owner()->SetLocalPosition({1, 2});
  pool.Remove(a);
  EXPECT_EQ(a->Owner()->Parent(), container);
  EXPECT_EQ(pool.Get(), a);
  // RemoveAll gives back in an order that lets a and then b come out first again, just as they did
  // at the start.
  pool.RemoveAll();
  EXPECT_FALSE(c->Owner()->IsActive());
  EXPECT_EQ(pool.Get(), a);
  EXPECT_EQ(pool.Get(), b);
  // The position set above is gone: parked objects stand at 1000, 1000, so whoever takes one has
  // to place it.
  EXPECT_EQ(b->Owner()->LocalPosition(), Vector3(1000, 1000, 0));
  EXPECT_EQ(container->ChildCount(), 5);
}

TEST_F(ObjectPoolTest, WhatComesBackAfterItsSceneIsGoneGoesToo) {
  QDObjectPool<Spark> pool(Template<Spark>("Spark"), container);
  Spark* late = pool.Get();
  late->Owner()->SetParent(nullptr);
  // The object outlives the scene but the container does not. Remove then has nowhere to park it
  // and destroys it, which takes effect with the next frame.
  engine::World::KeepAcrossScenes(late->Owner());
  engine::World::DestroyScene();
  pool.Remove(late);
  RunFrame();
  EXPECT_TRUE(engine::World::Roots().empty());
}

TEST_F(ObjectPoolTest, TakesObjectsThatAreAlreadyThere) {
  std::vector<Spark*> there;
  for (int i = 0; i < 3; ++i) there.push_back(SceneObject::Create("Placed")->AddComponent<Spark>());
  // Objects passed in are switched off and form the stock. Without a template the pool cannot
  // grow, so Get gives null once they are used up.
  QDObjectPool<Spark> pool(nullptr, container, there);
  EXPECT_FALSE(there[0]->Owner()->IsActive());
  EXPECT_EQ(pool.Get(), there[2]);
  // A destroyed object in the stock is passed over: after the third comes the first.
  engine::Destroy(there[1]->Owner());
  engine::World::RunDestruction();
  EXPECT_EQ(pool.Get(), there[0]);
  EXPECT_EQ(pool.Get(), nullptr);  // no template
  pool.Remove(nullptr);
}

struct SorvaniObjectPoolTest : ObjectPoolTest {
  SorvaniObjectPool* pool = nullptr;
  void SetUp() override {
    ObjectPoolTest::SetUp();
    // The container lies under Shown, so a test can hide it together with everything in it by
    // switching off its parent.
    engine::Scenes::LoadText(R"({ "objects": [
      { "name": "Coin", "active": false, "components": [{ "type": "SorvaniObjectPoolItem" }] },
      { "name": "Shown", "children": [{ "name": "Coins" }] },
      { "name": "Pool", "components": [
        { "type": "SorvaniObjectPool", "TemplateItem": "/Coin", "TransContainer": "/Shown/Coins" }] }] })",
                             "pools");
    pool = engine::World::FindFirst<SorvaniObjectPool>();
  }
};

TEST_F(SorvaniObjectPoolTest, ItemsComeBackByThemselves) {
  SceneObject* coins = engine::World::Find("Shown/Coins");
  SorvaniObjectPoolItem* item = pool->Get();
  item->Owner()->SetParent(nullptr);
  // Switching off is enough to give the item back: it is under the container again at once,
  // without a frame in between.
  item->Owner()->SetActive(false);
  EXPECT_EQ(item->Owner()->Parent(), coins);
  EXPECT_EQ(pool->Get(), item);
  SorvaniObjectPoolItem* other = pool->Get();
  EXPECT_NE(other, item);
  pool->RemoveAll();
  EXPECT_EQ(pool->Get(), other);
  EXPECT_EQ(coins->ChildCount(), 2);
}

// Switching off a whole screen parks what flies over it; the screen comes back without it.
TEST_F(SorvaniObjectPoolTest, ItemsUnderAHiddenParentAreParkedOnce) {
  SceneObject* shown = engine::World::Find("Shown");
  SorvaniObjectPoolItem* a = pool->Get();
  SorvaniObjectPoolItem* b = pool->Get();
  shown->SetActive(false);
  shown->SetActive(true);
  EXPECT_FALSE(a->Owner()->IsActive());
  EXPECT_FALSE(b->Owner()->IsActive());
  // This item is already parked. Parking it again, here or in RemoveAll, would put it into the
  // stock twice and hand it to two users, which the three Gets below would show.
  a->Owner()->SetActive(false);
  pool->RemoveAll();
  SorvaniObjectPoolItem* first = pool->Get();
  SorvaniObjectPoolItem* second = pool->Get();
  EXPECT_NE(first, second);
  EXPECT_NE(pool->Get(), first);

  shown->SetActive(false);
  // Under a hidden parent the item does not become active, so RemoveAll has to bring it back
  // without relying on its being switched off.
  SorvaniObjectPoolItem* unseen = pool->Get();
  pool->RemoveAll();
  EXPECT_EQ(pool->Get(), unseen);
}

TEST_F(ObjectPoolTest, AutoDeleteObjectsEndAfterTheirTime) {
  Spark* original = Template<Spark>("Spark");
  original->SetTimeLife(2);
  QDObjectPool<AutoDeleteObject> pool(original, container);
  AutoDeleteObject* spark = pool.Get();
  // With a pool set, the object goes back to it when its time is over; without one, like Free
  // below, it is destroyed.
  spark->ObjectPool = &pool;
  RunFor(1.9);
  EXPECT_TRUE(spark->Owner()->IsActive());
  RunFor(0.2);
  EXPECT_FALSE(spark->Owner()->IsActive());

  // Back before its time: the next use has all of its own.
  EXPECT_EQ(pool.Get(), spark);
  RunFor(1);
  spark->ForceDelete();
  EXPECT_EQ(pool.Get(), spark);
  // This is 2.5 seconds after the previous use began but only 1.5 into the new one, so time left
  // over from before must not end it.
  RunFor(1.5);
  EXPECT_TRUE(spark->Owner()->IsActive());
  EXPECT_NE(pool.Get(), spark);

  SceneObject* free = SceneObject::Create("Free");
  engine::Ref<SceneObject> object = free;
  // Switched off while the component is added, so the time is set before it begins to count.
  free->SetActive(false);
  free->AddComponent<Spark>()->SetTimeLife(0.5f);
  free->SetActive(true);
  RunFor(0.6);
  EXPECT_FALSE(object);
}

}  // namespace Orvo
