/*
 * Moves pooled icons from a point to a counter in three steps: a pop to a scattered landing place,
 * a rest, and a flight that ends with a sound and a jerk of the counter. IsReady builds the pool,
 * Launch takes an icon from it and starts Fly, and Release gives it back. The currency stream and
 * the enemy drops only work out points, pictures and timing, then share this path. The list of
 * flights is what limits both of them and what StopAndReset empties.
 */
#include "game/Runtime/UI/Effects/UIFlyEffect.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/time/Time.h"
#include "frameworks/core/Utils/Random.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"
#include "frameworks/ui/UIHelpers.h"
#include "game/Runtime/Data/VelmoraUtils.h"
#include "game/Runtime/UI/CommonControls.h"
#include "game/Runtime/UI/UIGlobal/VelmoraUIGlobal.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(UIFlyingIcon) {
  FIELDS(_imgIcon, _txtAmount);
}
DESCRIBE(UIFlyEffect) {
  FIELDS(_effectContainer, _iconTemplate, _poolPreloadCount, _arrivalSound);
}
DESCRIBE(BurstItemSetting) {
  FIELDS(ItemTypeId, TargetAnchor, IconId, Sound, OverrideSprite);
}
DESCRIBE(UICurrencyBurstFlyEffect) {
  BASE(UIFlyEffect);
  FIELDS(_defaultTargetAnchor, _burstItemSettings, _defaultSpawnCount, _maxActiveIcons, _spawnInterval,
         _burstRadius, _burstArcHeightRange, _burstDurationRange, _burstStartScaleRange, _delayBeforeFly,
         _flyDurationRange, _flyArcHeightRange, _flyEndScaleRange, _targetRandomRadius);
}
DESCRIBE(VelmoraEnemyKillGoldDropEffect) {
  BASE(UIFlyEffect);
  FIELDS(_targetCurrencyAnchor, _worldCamera, _maxConcurrentDrops, _stage1ScatterRadius,
         _stage1ArcHeightRange, _stage1DurationRange, _stage1StartScaleRange, _stage2GroundHoldDuration,
         _stage3FlyDurationRange, _stage3FlyArcHeightRange, _showAmountLabel);
}

// Sets both parts whether they are used or not, since a pooled icon may still carry the picture or
// amount of its last flight.
void UIFlyingIcon::Bind(const Sprite* icon, const std::string& amountText) {
  if (_imgIcon) {
    _imgIcon->SetSprite(icon);
    _imgIcon->SetEnabled(icon != nullptr);
  }
  if (!_txtAmount) return;
  _txtAmount->SetText(amountText);
  _txtAmount->Owner()->SetActive(!amountText.empty());
}

// Anchors and pivot go to the centre so that the icon's position uses the same origin for each
// flight; rotation and scale are reset for the next one.
void UIFlyingIcon::Join(RectTransform* container) {
  Owner()->SetParent(container->Owner(), false);
  GetRect()->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  GetRect()->SetPivot({0.5f, 0.5f});
  Owner()->SetLocalRotation(0);
  SetScale(1);
}

// A quadratic Bezier curve. The control point lies `height` above the middle, but the curve rises
// only half as far: from (0, 0) to (100, 0) with height 80 it passes (50, 40) at t = 0.5.
Vector2 ArcPoint(Vector2 from, Vector2 to, float height, float t) {
  Vector2 control = (from + to) * 0.5f + Vector2{0, height};
  return from * ((1 - t) * (1 - t)) + control * (2 * t * (1 - t)) + to * (t * t);
}

// The ends are put in order first and clamped after, so {0.3, 0.1} works like {0.1, 0.3}. With a
// lower bound of 0.01, {0, 0.005} gives 0.01.
float PickInRange(FloatRange range, float atLeast, float atMost) {
  auto [low, high] = std::minmax(range.Min, range.Max);
  return Orvo::QDUtils::rand.Range(std::clamp(low, atLeast, atMost), std::clamp(high, atLeast, atMost));
}

// Must return true before Launch is called, as Launch uses the pool without a check. The pool is
// made on the first call that finds everything in place, and kept from then on.
bool UIFlyEffect::IsReady() {
  if (!IsActiveAndEnabled() || !_effectContainer || !_iconTemplate) return false;
  if (!_pool) {
    _pool = std::make_unique<Orvo::QDObjectPool<UIFlyingIcon>>(_iconTemplate, _effectContainer->Owner());
    _pool->Preload(std::max(1, _poolPreloadCount));
  }
  return true;
}

void UIFlyEffect::Launch(const Sprite* sprite, const std::string& amountText, Vector2 source, Vector2 target,
                         RectTransform* counter, const Motion& motion) {
  UIFlyingIcon* icon = _pool->Get();
  if (!icon) return;
  icon->Join(_effectContainer);
  icon->Bind(sprite, amountText);
  // Listed before the routine starts, so that the limits count it at once and Release can find it.
  _flights.emplace_back(icon);
  StartRoutine(Fly(icon, source, target, counter, motion));
}

// Takes its arguments by value or as Ref because it runs on over many frames, long after the
// caller's Motion is gone. The icon is tested again after each wait, as it may have vanished
// meanwhile.
Routine UIFlyEffect::Fly(Ref<UIFlyingIcon> icon, Vector2 source, Vector2 target, Ref<RectTransform> counter,
                         Motion motion) {
  Vector2 landing = source + Orvo::QDUtils::rand.InsideUnitCircle() * std::max(0.0f, motion.ScatterRadius);
  float height = PickInRange(motion.PopHeight);
  // The lower bound of 0.01 seconds keeps the divisions by duration below valid.
  float duration = PickInRange(motion.PopSeconds, 0.01f, 10);
  float startScale = PickInRange(motion.StartScale, 0, 10);
  for (float elapsed = 0; icon && elapsed < duration; elapsed += Time::RealDelta()) {
    float left = 1 - elapsed / duration;
    // Starts fast and slows down: after half the time the icon has covered 0.75 of the way.
    float t = 1 - left * left;
    icon->SetPosition(ArcPoint(source, landing, height, t));
    icon->SetScale(Lerp(startScale, 1, t));
    co_await NextFrame();
  }
  // The loop stops before t reaches 1, so the last bit is set by hand. The flight then starts from
  // exactly this point.
  if (icon) {
    icon->SetPosition(landing);
    icon->SetScale(1);
  }
  if (motion.RestSeconds > 0) co_await RealSeconds(motion.RestSeconds);

  duration = PickInRange(motion.FlySeconds, 0.01f, 10);
  height = PickInRange(motion.FlyHeight);
  float endScale = PickInRange(motion.EndScale, 0, 10);
  for (float elapsed = 0; icon && elapsed < duration; elapsed += Time::RealDelta()) {
    float u = elapsed / duration;
    // Starts and ends gently: a quarter of the time gives about 0.16 of the way, half the time
    // gives 0.5.
    float t = u * u * (3 - 2 * u);
    icon->SetPosition(ArcPoint(landing, target, height, t));
    icon->SetScale(Lerp(1, endScale, t));
    co_await NextFrame();
  }
  // An icon that vanished on the way makes no sound and moves no counter.
  if (!icon) co_return;
  icon->SetPosition(target);
  icon->SetScale(endScale);
  Release(icon);
  PlayArrival(motion.Sound.empty() ? _arrivalSound : motion.Sound);
  if (!counter) co_return;
  // One jerk is kept for the whole effect. It ends before the next begins, so that icons landing
  // close together don't pull at the same scale at once.
  _counterJerk.Kill();
  _counterJerk = PunchScale(counter->Owner(), {0.3f, 0.3f, 0}, 0.25f, 5, 0.5f).SetUnscaled();
}

// Lets each sound through at most once in half a second, measured from when it was last played,
// not last asked for: arrivals at 0, 0.3 and 0.6 seconds play the first and the third.
void UIFlyEffect::PlayArrival(const std::string& sound) {
  auto [last, isFirst] = _lastArrivals.try_emplace(sound, Time::RealNow());
  // A new entry holds the present moment and would look like a repeat, hence the separate test for
  // the first time.
  if (!isFirst && Time::RealNow() - last->second < 0.5) return;
  last->second = Time::RealNow();
  Orvo::UI::PlaySFX(sound);
}

void UIFlyEffect::Release(UIFlyingIcon* icon) {
  // An icon no longer listed is left alone, so it can't enter the pool twice. A null one still
  // clears the null entries from the list, which lets the loop in StopAndReset come to an end.
  if (std::erase(_flights, icon) == 0 || !icon) return;
  icon->SetScale(1);
  _pool->Remove(icon);
}

void UIFlyEffect::StopAndReset() {
  // Routines stop first, so none can move an icon that is already back in the pool. This also cuts
  // off streams that still have icons to launch.
  StopAllRoutines();
  while (!_flights.empty()) Release(_flights.back());
}

Vector2 UICurrencyBurstFlyEffect::PlaceOf(const RectTransform* element) const {
  return _effectContainer->Owner()->ToLocal(element->Owner()->Position()).XY();
}

void UICurrencyBurstFlyEffect::PlayFromLocal(Vector2 source, int spawnCount) {
  PlayItemFromLocal(source, ItemType::Coin, spawnCount);
}

void UICurrencyBurstFlyEffect::PlayItemFromAnchor(RectTransform* source, int itemTypeId,
                                                  RectTransform* targetOverride, int spawnCount) {
  // The container is tested here already because PlaceOf needs it before IsReady gets its turn.
  if (!source || !_effectContainer) return;
  PlayItemFromLocal(PlaceOf(source), itemTypeId, targetOverride, spawnCount);
}

void UICurrencyBurstFlyEffect::PlayItemFromLocal(Vector2 source, int itemTypeId,
                                                 RectTransform* targetOverride, int spawnCount) {
  auto found = std::find_if(_burstItemSettings.begin(), _burstItemSettings.end(),
                            [&](const BurstItemSetting& s) { return s.ItemTypeId == itemTypeId; });
  // A type without a setting gets an empty one: no target, picture or sound of its own, so the
  // defaults and the type's name have to serve.
  const BurstItemSetting setting = found != _burstItemSettings.end() ? *found : BurstItemSetting{};
  RectTransform* target = targetOverride ? targetOverride : setting.TargetAnchor.Get();
  if (!IsReady()) return;
  Play(source, target, ResolveSprite(itemTypeId, setting), setting.Sound, spawnCount);
}

void UICurrencyBurstFlyEffect::PlayItemIdFromLocal(Vector2 source, const std::string& itemId,
                                                   int spawnCount) {
  if (auto number = ParseInt(itemId)) return PlayItemFromLocal(source, *number, spawnCount);
  if (auto type = ParseEnum<ItemType>(itemId, true)) return PlayItemFromLocal(source, *type, spawnCount);
  // Skips settings and cache: the id itself names the picture, and the null target leads to the
  // default counter.
  if (IsReady()) Play(source, nullptr, CommonIcons::Get(itemId), {}, spawnCount);
}

void UICurrencyBurstFlyEffect::Play(Vector2 source, RectTransform* target, const Sprite* sprite,
                                    const std::string& sound, int spawnCount) {
  if (!target) target = _defaultTargetAnchor;
  if (!target) return;
  int count = spawnCount >= 1 ? spawnCount : std::max(1, _defaultSpawnCount);
  StartRoutine(Spawn(source, target, sprite, sound, count));
}

// The sound is a copy, since the routine may outlive the setting it came from.
Routine UICurrencyBurstFlyEffect::Spawn(Vector2 source, Ref<RectTransform> target, const Sprite* sprite,
                                        std::string sound, int count) {
  // Filled by position, so the values must follow the order of Motion's fields.
  const Motion motion{_burstRadius,          _burstArcHeightRange, _burstDurationRange,
                      _burstStartScaleRange, _delayBeforeFly,      _flyDurationRange,
                      _flyArcHeightRange,    _flyEndScaleRange,    std::move(sound)};
  const Vector2 end = PlaceOf(target);
  // With 55 icons in flight, a limit of 60 and no interval, a request for 12 launches 5 and leaves
  // out 7.
  for (int i = 0; i < count && InFlightCount() < std::max(1, _maxActiveIcons); ++i) {
    const Vector2 scatter = Orvo::QDUtils::rand.InsideUnitCircle() * std::max(0.0f, _targetRandomRadius);
    Launch(sprite, {}, source, end + scatter, target, motion);
    if (_spawnInterval > 0 && i < count - 1) co_await RealSeconds(_spawnInterval);
  }
}

const Sprite* UICurrencyBurstFlyEffect::ResolveSprite(int itemTypeId, const BurstItemSetting& setting) {
  // The override goes in first; only if it is null are the setting's icon and then the type's name
  // tried. The result is kept even when null, so later calls don't search again.
  auto [entry, isNew] = _itemSpriteCache.try_emplace(itemTypeId, setting.OverrideSprite);
  if (!isNew || entry->second) return entry->second;
  entry->second = CommonIcons::Get(setting.IconId);
  if (!entry->second) entry->second = CommonIcons::GetAnyCase(EnumName(static_cast<ItemType>(itemTypeId)));
  return entry->second;
}

// One icon stands for the whole amount, which shows only if the label is switched on.
void VelmoraEnemyKillGoldDropEffect::PlayDrop(Vector3 enemyWorldPosition, int64_t amount) {
  if (amount <= 0) return;
  if (!_cachedGoldIcon) _cachedGoldIcon = CommonIcons::Gold();
  Drop(enemyWorldPosition, _showAmountLabel ? VelmoraUtils::FormatNumber(static_cast<double>(amount)) : "",
       _cachedGoldIcon, ResolveTarget());
}

void VelmoraEnemyKillGoldDropEffect::PlayGems(Vector3 worldPosition, int64_t amount) {
  // One icon for each gem up to five: 3 gems send 3, 200 send 5, and none or fewer send nothing.
  constexpr int64_t Most = 5;
  if (!_cachedGemIcon) _cachedGemIcon = CommonIcons::GetAnyCase("Gem");
  VelmoraUIGlobal* frame = VelmoraUIGlobal::Instance();
  for (int64_t i = 0; frame && i < std::min(amount, Most); ++i) {
    Drop(worldPosition, "", _cachedGemIcon, frame->ObjCurrencyGem);
  }
}

void VelmoraEnemyKillGoldDropEffect::Drop(Vector3 worldPosition, const std::string& amountText,
                                          const Sprite* icon, RectTransform* target) {
  // Gold and gems share this limit, so gems may be left out while many coins are flying.
  if (!IsReady() || !_worldCamera || InFlightCount() >= std::max(1, _maxConcurrentDrops)) return;
  Vector2 from, to;
  // Both points pass through screen space into the container's own coordinates, which Launch
  // expects: the start from the world through its camera, the end from the counter. If either
  // fails, nothing flies.
  if (!target ||
      !Orvo::UI::LocalPointAt(_effectContainer, WorldToScreen(_worldCamera, worldPosition), from) ||
      !Orvo::UI::LocalPointAt(_effectContainer, Orvo::UI::ScreenPointOf(target), to)) {
    return;
  }
  // Equal ends leave nothing to chance: each drop shrinks to 0.75.
  constexpr FloatRange EndScale{0.75f, 0.75f};
  // Motion's sound is left empty, so the effect's own arrival sound plays.
  Launch(icon, amountText, from, to, target,
         {_stage1ScatterRadius, _stage1ArcHeightRange, _stage1DurationRange, _stage1StartScaleRange,
          _stage2GroundHoldDuration, _stage3FlyDurationRange, _stage3FlyArcHeightRange, EndScale});
}

RectTransform* VelmoraEnemyKillGoldDropEffect::ResolveTarget() {
  // Found on first need and kept. While the top bar doesn't exist the result is null and Drop
  // gives up, but the next drop looks again.
  if (!_targetCurrencyAnchor && VelmoraUIGlobal::Instance()) {
    _targetCurrencyAnchor = VelmoraUIGlobal::Instance()->ObjCurrencyGold;
  }
  return _targetCurrencyAnchor;
}

}  // namespace Quillora::UI
