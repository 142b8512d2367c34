#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/graphics/Camera.h"
#include "engine/graphics/Particles.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/core/Utils/ObjectPool.h"
#include "game/Runtime/Data/VelmoraDefine.h"

// Icons that fly to the counter where they belong.

namespace Quillora::UI {

// A small picture, maybe with an amount, that an effect moves by hand. Effects keep them in pools.
class UIFlyingIcon : public engine::Component {
  COMPONENT(UIFlyingIcon)
public:
  // An empty text hides the amount.
  void Bind(const engine::Sprite* icon, const std::string& amountText = {});
  void SetPosition(engine::Vector2 point) { GetRect()->SetAnchoredPosition(point); }
  void SetScale(float scale) { Owner()->SetLocalScale(std::max(0.0f, scale)); }
  void SetVisible(bool visible) { Owner()->SetActive(visible); }
  // Counts its position from the container's centre from now on.
  void Join(engine::RectTransform* container);

private:
  engine::Ref<engine::Image> _imgIcon;
  engine::Ref<engine::Label> _txtAmount;  // may be none
};

// Base of effects whose icons pop out of a point, rest for a moment where they land, and fly into a counter.
// They only show what has happened already: no counter changes by them. They count real time.
class UIFlyEffect : public engine::Component {
  COMPONENT(UIFlyEffect)
public:
  // Ends all flights where they are.
  void StopAndReset();
  int InFlightCount() const { return static_cast<int>(_flights.size()); }

protected:
  struct Motion {
    float ScatterRadius = 0;
    engine::FloatRange PopHeight, PopSeconds, StartScale;
    float RestSeconds = 0;
    engine::FloatRange FlySeconds, FlyHeight, EndScale;
    std::string Sound;  // of many icons that arrive together it's heard once; none: the effect's own
  };

  // Whether it is active and has all it needs.
  bool IsReady();
  // Both points are places in the container. The counter jerks when the icon has arrived.
  void Launch(const engine::Sprite* sprite, const std::string& amountText, engine::Vector2 source,
              engine::Vector2 target, engine::RectTransform* counter, const Motion& motion);
  void OnDisable() override { StopAndReset(); }

  engine::Ref<engine::RectTransform> _effectContainer;
  engine::Ref<UIFlyingIcon> _iconTemplate;
  int _poolPreloadCount = 24;
  std::string _arrivalSound;

private:
  void PlayArrival(const std::string& sound);
  engine::Routine Fly(engine::Ref<UIFlyingIcon> icon, engine::Vector2 source, engine::Vector2 target,
                      engine::Ref<engine::RectTransform> counter, Motion motion);
  void Release(UIFlyingIcon* icon);

  std::map<std::string, double> _lastArrivals;

  std::vector<engine::Ref<UIFlyingIcon>> _flights;
  engine::Tween _counterJerk;
  std::unique_ptr<Orvo::QDObjectPool<UIFlyingIcon>> _pool;
};

// The curve from `from` to `to` that is drawn towards a point `height` above the middle.
engine::Vector2 ArcPoint(engine::Vector2 from, engine::Vector2 to, float height, float t);
// Its ends may stand in any order. Drawn apart from the numbers on which battles and replays count.
float PickInRange(engine::FloatRange range, float atLeast = -10000, float atMost = 10000);

// Where the icons of one item type fly to, and how they look.
struct BurstItemSetting {
  int ItemTypeId = 0;
  engine::Ref<engine::RectTransform> TargetAnchor;  // none: the effect's own
  std::string IconId;
  std::string Sound;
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
            const std::string& sound, int spawnCount);
  engine::Routine Spawn(engine::Vector2 source, engine::Ref<engine::RectTransform> target,
                        const engine::Sprite* sprite, std::string sound, int count);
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

// A coin for each enemy that died and paid gold: from where it stood to the gold counter. Gems of a cleared
// wave fly the same way.
class VelmoraEnemyKillGoldDropEffect : public UIFlyEffect {
  COMPONENT(VelmoraEnemyKillGoldDropEffect)
public:
  VelmoraEnemyKillGoldDropEffect() { _poolPreloadCount = 20; }
  // A coin too many is left out.
  void PlayDrop(engine::Vector3 enemyWorldPosition, int64_t amount);
  void PlayGems(engine::Vector3 worldPosition, int64_t amount);
  void SetWorldCamera(engine::Camera* camera) { _worldCamera = camera; }

private:
  engine::RectTransform* ResolveTarget();
  void Drop(engine::Vector3 worldPosition, const std::string& amountText, const engine::Sprite* icon,
            engine::RectTransform* target);

  engine::Ref<engine::RectTransform> _targetCurrencyAnchor;  // none: the counter of the top bar
  engine::Ref<engine::Camera> _worldCamera;
  int _maxConcurrentDrops = 20;
  float _stage1ScatterRadius = 80;
  engine::FloatRange _stage1ArcHeightRange{40, 90}, _stage1DurationRange{0.16f, 0.24f},
      _stage1StartScaleRange{0.7f, 0.95f};
  float _stage2GroundHoldDuration = 0.08f;
  engine::FloatRange _stage3FlyDurationRange{0.28f, 0.4f}, _stage3FlyArcHeightRange{20, 60};
  bool _showAmountLabel = false;

  const engine::Sprite* _cachedGoldIcon = nullptr;
  const engine::Sprite* _cachedGemIcon = nullptr;
};

}  // namespace Quillora::UI
