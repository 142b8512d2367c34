/*
 * Tries helpers for sprites, templates and assets on a plain picture and a few names registered on
 * the spot. The first test carries one sprite through collider and screen fitting, so each step
 * uses the object left by the step before. The second looks things up by name, and for a missing
 * template or atlas it expects a null result and a line in the log.
 */
#include <gmock/gmock.h>

#include "CoreTest.h"
#include "engine/app/Device.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scenes.h"
#include "frameworks/core/offered/FilesAndAssets.h"
#include "frameworks/core/offered/SceneUtils.h"

namespace Orvo {

// What no game uses yet.
class OfferedTest : public CoreTest {};

TEST_F(OfferedTest, APictureBecomesASpriteThatFitsOthers) {
  // Four bytes for each pixel, and 135 pixels to a unit: 270 / 135 = 2 and 540 / 135 = 4.
  engine::Bitmap picture{270, 540, std::vector<uint8_t>(270 * 540 * 4, 200)};  // 2 x 4 units
  const engine::Sprite* sprite = QDUtils::ConvertToSprite(picture);
  ASSERT_TRUE(sprite);
  EXPECT_EQ(sprite->InWorld.x, 0) << "from its lower left corner";
  EXPECT_EQ(sprite->InWorld.y, 0);
  EXPECT_EQ(sprite->InWorld.width, 2);

  auto* object = engine::SceneObject::Create("Picture");
  auto* renderer = object->AddComponent<engine::SpriteRenderer>();
  renderer->SetSprite(sprite);
  // The collider's offset is measured from the object, so it must stay at 1, 2, the middle of the
  // sprite, wherever the object stands.
  object->SetPosition({3, 1, 0});
  auto* box = object->AddComponent<engine::BoxCollider>();
  QDUtils::ResizeBoxCollider2dFollowSpriteRenderer(box, renderer);
  EXPECT_EQ(box->Size().x, 2);
  EXPECT_EQ(box->Size().y, 4);
  EXPECT_EQ(box->Offset().x, 1);
  EXPECT_EQ(box->Offset().y, 2);

  auto* camera = engine::SceneObject::Create("Camera")->AddComponent<engine::Camera>();
  engine::Device::SetScreen({1080, 1920});
  // The camera shows 10 units of height, so the scale is 10 / 4 = 2.5. The width is 10 * 1080 /
  // 1920 = 5.625, and 5.625 / 2 = 2.8125.
  QDUtils::ResizeSpriteRendererToScreen(renderer, camera, 1, 1);
  EXPECT_NEAR(object->LocalScale().x, 2.8125, 1e-4);
  EXPECT_NEAR(object->LocalScale().y, 2.5, 1e-4);
  // The numbers divide the screen: 2 fits the picture to half the width, and 0 leaves that side at
  // scale 1.
  QDUtils::ResizeSpriteRendererToScreen(renderer, camera, 2, 0);
  EXPECT_NEAR(object->LocalScale().x, 1.40625, 1e-4);
  EXPECT_EQ(object->LocalScale().y, 1);
}

TEST_F(OfferedTest, ThingsAreFoundByTheirNames) {
  ASSERT_TRUE(engine::Templates::AddText(R"([{ "name": "Thing", "position": [3, 4], "scale": 2 }])", "test"));
  // The template's own position and scale are replaced by 0 and 1 under the new parent.
  auto* thing = QDUtils::LoadSceneObject("Thing", engine::SceneObject::Create("Parent"));
  ASSERT_TRUE(thing);
  EXPECT_EQ(thing->LocalPosition().x, 0);
  EXPECT_EQ(thing->LocalScale().x, 1);
  EXPECT_FALSE(QDUtils::LoadSceneObject("Nothing"));
  EXPECT_THAT(log, testing::Contains("Cannot load prefab Nothing"));

  TextAsset::SetSource([](std::string_view name) {
    return name == "words" ? std::optional<std::string>("hi") : std::nullopt;
  });
  std::string order;
  // Both callbacks run before the call returns, the one for the asset first, and the handle is
  // already done when the second sees it.
  auto task = SorvaniAssetLoader::LoadAssetAsync<TextAsset>(
      "words",
      {engine::Always, [&](const TextAsset* asset) { order += asset ? "asset " + asset->Text : "none"; }},
      {engine::Always,
       [&](engine::Task<const TextAsset*> handle) { order += handle.IsDone() ? " handle" : " early"; }});
  EXPECT_EQ(order, "asset hi handle");
  EXPECT_TRUE(task.IsDone());

  auto* manager = engine::SceneObject::Create("Manager")->AddComponent<Utils::ResourceManager>();
  EXPECT_FALSE(manager->GetSpriteByName("A", "b"));
  EXPECT_THAT(log, testing::Contains("Cannot find atlas A"));
}

}  // namespace Orvo
