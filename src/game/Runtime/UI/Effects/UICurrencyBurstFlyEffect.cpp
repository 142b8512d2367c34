/*
 * Turns a request for an item type, an item id or coins into a stream of icons flying to a
 * counter. The public methods narrow down to Play, which settles target and count and starts
 * Spawn; that routine launches the icons one by one through the base class. IsReady has to succeed
 * before Play, because launching needs the container and the pool that it checks or creates.
 */
#include "game/Runtime/UI/Effects/UICurrencyBurstFlyEffect.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "frameworks/core/Utils/QDUtils/Random.h"
#include "game/Runtime/UI/CommonIcons.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(BurstItemSetting) {
  FIELDS(ItemTypeId, TargetAnchor, IconId, OverrideSprite);
}
DESCRIBE(UICurrencyBurstFlyEffect) {
  BASE(UIFlyEffect);
  FIELDS(_defaultTargetAnchor, _burstItemSettings, _defaultSpawnCount, _maxActiveIcons, _spawnInterval,
         _burstRadius, _burstArcHeightRange, _burstDurationRange, _burstStartScaleRange, _delayBeforeFly,
         _flyDurationRange, _flyArcHeightRange, _flyEndScaleRange, _targetRandomRadius);
}

// Goes through the world position, so the element may sit anywhere in the hierarchy. Callers make
// sure that the container exists.
Vector2 UICurrencyBurstFlyEffect::PlaceOf(const RectTransform* element) const {
  return _effectContainer->Owner()->ToLocal(element->Owner()->Position()).XY();
}

void UICurrencyBurstFlyEffect::PlayFromLocal(Vector2 source, int spawnCount) {
  PlayItemFromLocal(source, ItemType::Coin, spawnCount);
}

void UICurrencyBurstFlyEffect::PlayItemFromAnchor(RectTransform* source, int itemTypeId,
                                                  RectTransform* targetOverride, int spawnCount) {
  if (!source || !_effectContainer) return;
  PlayItemFromLocal(PlaceOf(source), itemTypeId, targetOverride, spawnCount);
}

void UICurrencyBurstFlyEffect::PlayItemFromLocal(Vector2 source, int itemTypeId,
                                                 RectTransform* targetOverride, int spawnCount) {
  auto found = std::find_if(_burstItemSettings.begin(), _burstItemSettings.end(),
                            [&](const BurstItemSetting& s) { return s.ItemTypeId == itemTypeId; });
  const BurstItemSetting setting = found != _burstItemSettings.end() ? *found : BurstItemSetting{};
  // The caller's target wins over the type's own; if both are missing, Play takes the default one.
  RectTransform* target = targetOverride ? targetOverride : setting.TargetAnchor.Get();
  if (!IsReady()) return;
  Play(source, target, ResolveSprite(itemTypeId, setting), spawnCount);
}

void UICurrencyBurstFlyEffect::PlayItemIdFromLocal(Vector2 source, const std::string& itemId,
                                                   int spawnCount) {
  // Numbers are tried first, so "3" means item type 3 and not a picture of that name.
  if (auto number = ParseInt(itemId)) return PlayItemFromLocal(source, *number, spawnCount);
  if (auto type = ParseEnum<ItemType>(itemId, true)) return PlayItemFromLocal(source, *type, spawnCount);
  if (IsReady()) Play(source, nullptr, CommonIcons::Get(itemId), spawnCount);
}

void UICurrencyBurstFlyEffect::Play(Vector2 source, RectTransform* target, const Sprite* sprite,
                                    int spawnCount) {
  if (!target) target = _defaultTargetAnchor;
  if (!target) return;
  // A count of 0 gives the default, 12 unless set otherwise, and at least one icon.
  int count = spawnCount >= 1 ? spawnCount : std::max(1, _defaultSpawnCount);
  StartRoutine(Spawn(source, target, sprite, count));
}

Routine UICurrencyBurstFlyEffect::Spawn(Vector2 source, Ref<RectTransform> target, const Sprite* sprite,
                                        int count) {
  const Motion motion{_burstRadius,    _burstArcHeightRange, _burstDurationRange, _burstStartScaleRange,
                      _delayBeforeFly, _flyDurationRange,    _flyArcHeightRange,  _flyEndScaleRange};
  // Taken once, so a counter that moves during the stream is not followed.
  const Vector2 end = PlaceOf(target);
  // The limit covers all streams of this effect. Reaching it ends this stream for good rather than
  // pausing it.
  for (int i = 0; i < count && InFlightCount() < std::max(1, _maxActiveIcons); ++i) {
    const Vector2 scatter = Orvo::QDUtils::rand.InsideUnitCircle() * std::max(0.0f, _targetRandomRadius);
    Launch(sprite, {}, source, end + scatter, target, motion);
    // An interval of 0 launches the whole stream at once; there is no wait after the last icon.
    if (_spawnInterval > 0 && i < count - 1) co_await RealSeconds(_spawnInterval);
  }
}

const Sprite* UICurrencyBurstFlyEffect::ResolveSprite(int itemTypeId, const BurstItemSetting& setting) {
  auto [entry, isNew] = _itemSpriteCache.try_emplace(itemTypeId, setting.OverrideSprite);
  // An entry that already exists is the answer even when it is null, so a type without a picture
  // is looked up only once. A later change of its override has no effect here.
  if (!isNew || entry->second) return entry->second;
  entry->second = CommonIcons::Get(setting.IconId);
  if (!entry->second) entry->second = CommonIcons::GetAnyCase(EnumName(static_cast<ItemType>(itemTypeId)));
  return entry->second;
}

}  // namespace Quillora::UI
