#pragma once

#include <map>

#include "game/Runtime/Data/VelmoraEnums.h"
#include "game/Runtime/UI/Effects/UIFlyEffect.h"

namespace Quillora::UI {

// Where the icons of one item type fly to, and how they look.
struct BurstItemSetting {
  int ItemTypeId = 0;
  engine::Ref<engine::RectTransform> TargetAnchor;  // none: the effect's own
  std::string IconId;
  const engine::Sprite* OverrideSprite = nullptr;
  DESCRIBED(BurstItemSetting)
};

// Earned currency as a stream of icons, from a point of a screen to its counter. Several streams may run at
// once; what would be too many is left out.
class UICurrencyBurstFlyEffect : public UIFlyEffect {
  COMPONENT(UICurrencyBurstFlyEffect)
public:
  // The source is a place in the container, or an element. A count below 1 means the usual number.
  void PlayFromLocal(engine::Vector2 source, int spawnCount);  // coins
  void PlayItemFromLocal(engine::Vector2 source, int itemTypeId, int spawnCount) {
    PlayItemFromLocal(source, itemTypeId, nullptr, spawnCount);
  }
  void PlayItemFromLocal(engine::Vector2 source, ItemType itemType, int spawnCount) {
    PlayItemFromLocal(source, static_cast<int>(itemType), spawnCount);
  }
  void PlayItemFromLocal(engine::Vector2 source, int itemTypeId, engine::RectTransform* targetOverride,
                         int spawnCount);
  void PlayItemFromAnchor(engine::RectTransform* source, int itemTypeId, int spawnCount) {
    PlayItemFromAnchor(source, itemTypeId, nullptr, spawnCount);
  }
  void PlayItemFromAnchor(engine::RectTransform* source, int itemTypeId,
                          engine::RectTransform* targetOverride, int spawnCount);
  // A type's number or name; any other id flies under its own picture to the usual counter.
  void PlayItemIdFromLocal(engine::Vector2 source, const std::string& itemId, int spawnCount);

private:
  void Play(engine::Vector2 source, engine::RectTransform* target, const engine::Sprite* sprite,
            int spawnCount);
  engine::Routine Spawn(engine::Vector2 source, engine::Ref<engine::RectTransform> target,
                        const engine::Sprite* sprite, int count);
  const engine::Sprite* ResolveSprite(int itemTypeId, const BurstItemSetting& setting);
  engine::Vector2 PlaceOf(const engine::RectTransform* element) const;

  engine::Ref<engine::RectTransform> _defaultTargetAnchor;
  std::vector<BurstItemSetting> _burstItemSettings;
  int _defaultSpawnCount = 12;
  int _maxActiveIcons = 60;
  float _spawnInterval = 0.02f;
  float _burstRadius = 120;
  engine::FloatRange _burstArcHeightRange{30, 90}, _burstDurationRange{0.14f, 0.22f},
      _burstStartScaleRange{0.65f, 0.9f};
  float _delayBeforeFly = 0.08f;
  engine::FloatRange _flyDurationRange{0.3f, 0.45f}, _flyArcHeightRange{20, 60},
      _flyEndScaleRange{0.45f, 0.65f};
  float _targetRandomRadius = 24;

  std::map<int, const engine::Sprite*> _itemSpriteCache;  // also knows which types have none
};

}  // namespace Quillora::UI
