/*
 * Throws a burst of coins for sold gold and moves them by hand in real time. ThrowCoins takes
 * coins from the pool and settles each one's path and delay; Burst then calls Move for every coin
 * once a frame until they are gone. PlayAsync runs this as its own routine and reports the end,
 * while PlayBlocking lets the caller's routine wait. Both call StopAndReset first, as _coins holds
 * one burst at a time.
 */
#include "game/Runtime/UI/Effects/VelmoraSellGoldBurstEffect.h"

#include <algorithm>
#include <cmath>

#include "engine/time/Time.h"
#include "frameworks/core/Utils/Random.h"
#include "frameworks/ui/UIHelpers.h"
#include "game/Runtime/Data/VelmoraUtils.h"
#include "game/Runtime/UI/CommonControls.h"
#include "game/Runtime/UI/Effects/UIFlyEffect.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(VelmoraSellGoldBurstEffect) {
  FIELDS(_effectContainer, _sourceAnchor, _coinTemplate, _itemCount, _randomDelayAppear, _landingPointOffset,
         _landingSpread, _throwDuration, _throwHeight, _bounceFactor, _bounceCount, _throwStartScaleRange,
         _postBounceDelay, _step3Duration, _step3RiseYRange);
}

namespace {
constexpr int PooledCoins = 10;
constexpr float LongestTail = 0.05f;  // after the last coin should be gone
}  // namespace

float ThrowHeightAt(float from, float to, float progress, float height, float bounceFactor, int bounceCount) {
  // Higher arcs take longer, as they would under gravity.
  auto heightOf = [&](int arc) { return height * std::pow(bounceFactor, static_cast<float>(arc)); };
  // Time shares follow the square root of the height. Height 70, factor 0.1 and two bounces give
  // heights 70, 7 and 0.7, weights of about 8.37, 2.65 and 0.84, and so 71, 22 and 7 percent of
  // the time. The lower bound keeps the total above zero.
  auto weightOf = [&](int arc) { return std::max(0.0001f, std::sqrt(heightOf(arc))); };
  const int last = std::max(0, bounceCount);
  float total = 0;
  for (int arc = 0; arc <= last; ++arc) total += weightOf(arc);

  progress = Clamp01(progress);
  if (total <= 0.0001f) return Lerp(from, to, progress);
  float begin = 0;
  int arc = 0;
  while (arc < last && begin + weightOf(arc) / total < progress) begin += weightOf(arc++) / total;
  // The last arc takes whatever is left, so rounding can't leave a gap before progress 1.
  float share = arc == last ? 1 - begin : weightOf(arc) / total;
  float v = share <= 0.0001f ? 1 : Clamp01((progress - begin) / share);
  float start = arc == 0 ? from : to;
  float peak = std::max(start, to) + heightOf(arc);
  // A quadratic curve whose middle control point is placed so that it passes through the peak at v
  // = 0.5. From 0 to 0 with peak 70 the control is 140, and half of that is 70.
  return (1 - v) * (1 - v) * start + 2 * v * (1 - v) * (2 * peak - (start + to) / 2) + v * v * to;
}

void VelmoraSellGoldBurstEffect::PlayAsync(int soldGold, Callback<void()> onCompleted) {
  if (soldGold <= 0) {
    if (onCompleted) onCompleted();
    return;
  }
  StopAndReset();
  _playing = StartRoutine(BurstThen(soldGold, std::move(onCompleted)));
}

Routine VelmoraSellGoldBurstEffect::BurstThen(int soldGold, Callback<void()> onCompleted) {
  co_await Burst(soldGold);
  // Cleared before the callback, which may start a new burst: StopAndReset would otherwise stop
  // the very routine that is making the call.
  _playing = {};
  if (onCompleted) onCompleted();
}

Routine VelmoraSellGoldBurstEffect::PlayBlocking(int soldGold) {
  if (soldGold <= 0) co_return;
  StopAndReset();
  co_await Burst(soldGold);
}

void VelmoraSellGoldBurstEffect::StopAndReset() {
  StopRoutine(_playing);
  // Still needed after the routine is stopped, since a burst from PlayBlocking isn't held in
  // _playing.
  ReleaseAll();
}

void VelmoraSellGoldBurstEffect::ReleaseAll() {
  _isPlaying = false;
  for (Coin& coin : _coins) Release(coin);
  _coins.clear();
}

// The anchor may lie on another canvas.
Vector2 VelmoraSellGoldBurstEffect::SourcePoint() const {
  Vector2 place;
  if (!_sourceAnchor ||
      !Orvo::UI::LocalPointAt(_effectContainer, Orvo::UI::ScreenPointOf(_sourceAnchor), place)) {
    return {};
  }
  return place;
}

bool VelmoraSellGoldBurstEffect::ThrowCoins(int soldGold) {
  if (soldGold <= 0 || !_effectContainer || !_coinTemplate) return false;
  if (!_pool) {
    _pool = std::make_unique<Orvo::QDObjectPool<UIFlyingIcon>>(_coinTemplate, _effectContainer->Owner());
    _pool->Preload(PooledCoins);
  }
  const int count = std::max(1, _itemCount);
  const Vector2 source = SourcePoint();
  // Half the area to each side: 260 by 180 lands coins within 130 and 90 of the landing point.
  const Vector2 spread{std::max(0.0f, _landingSpread.x / 2), std::max(0.0f, _landingSpread.y / 2)};
  const float share = static_cast<float>(soldGold) / static_cast<float>(count);
  // 4 gold over 10 coins is 0.4 each and rounds to 0, so the text stays empty and the amount is
  // hidden.
  const double amount = std::max(0.0, RoundEven(share));
  const std::string text = amount > 0 ? VelmoraUtils::FormatNumber(amount) : "";
  const Sprite* icon = CommonIcons::Gold();

  RandomGenerator& random = Orvo::QDUtils::rand;
  for (int i = 0; i < count; ++i) {
    Coin coin;
    float x = random.Range(-spread.x, spread.x), y = random.Range(-spread.y, spread.y);
    float rise = PickInRange(_step3RiseYRange);
    coin.Start = source;
    coin.Target = source + _landingPointOffset + Vector2{x, y};
    coin.RiseTarget = coin.Target + Vector2{0, rise};
    coin.SpawnDelay = random.Range(0.0f, std::max(0.0f, _randomDelayAppear));
    coin.StartScale = PickInRange(_throwStartScaleRange, 0);
    coin.View = _pool->Get();
    if (!coin.View) continue;
    coin.View->Join(_effectContainer);
    coin.View->Bind(icon, text);
    // Stays hidden until its delay has passed and Move shows it.
    coin.View->SetVisible(false);
    _coins.push_back(coin);
  }
  return !_coins.empty();
}

Routine VelmoraSellGoldBurstEffect::Burst(int soldGold) {
  if (!ThrowCoins(soldGold)) co_return;
  struct AtEnd {  // also when the routine that waits for it is stopped
    VelmoraSellGoldBurstEffect& Effect;
    ~AtEnd() { Effect.ReleaseAll(); }
  } atEnd{*this};
  float latest = 0;
  for (const Coin& coin : _coins) latest = std::max(latest, coin.SpawnDelay);
  // Long enough for the coin that starts last: with the default times at most 0.2 + 0.45 + 0.1 +
  // 0.2 = 0.95 s, and LongestTail makes it 1 s.
  latest +=
      std::max(0.0f, _throwDuration) + std::max(0.0f, _postBounceDelay) + std::max(0.0f, _step3Duration);

  _isPlaying = true;
  for (float elapsed = 0; elapsed <= latest + LongestTail; elapsed += Time::RealDelta()) {
    for (Coin& coin : _coins) Move(coin, elapsed - coin.SpawnDelay);
    // Also true for an empty list, so a burst whose coins were cleared from outside ends here.
    if (std::none_of(_coins.begin(), _coins.end(), [](const Coin& coin) { return bool(coin.View); })) break;
    co_await NextFrame();
  }
}

void VelmoraSellGoldBurstEffect::Move(Coin& coin, float time) {
  // Negative time means the coin's delay isn't over. With the default times it is thrown until
  // 0.45 s, rests until 0.55 s, rises until 0.75 s and is then released.
  if (!coin.View || time < 0) return;
  coin.View->SetVisible(true);
  if (_throwDuration > 0 && time <= _throwDuration) {
    float u = time / _throwDuration;
    float y = ThrowHeightAt(coin.Start.y, coin.Target.y, u, std::max(0.0f, _throwHeight),
                            Clamp01(_bounceFactor), _bounceCount);
    coin.View->SetPosition({Lerp(coin.Start.x, coin.Target.x, u), y});
    // Grows fast at first: halfway through the throw, three quarters of the growth is done.
    coin.View->SetScale(Lerp(coin.StartScale, 1, 1 - (1 - u) * (1 - u)));
    return;
  }

  coin.View->SetScale(1);
  float rising = time - std::max(0.0f, _throwDuration) - std::max(0.0f, _postBounceDelay);
  if (rising <= 0) return coin.View->SetPosition(coin.Target);
  // Checked before the division below, so a duration of zero releases the coin and is never
  // divided by.
  if (rising > _step3Duration) return Release(coin);
  float v = Clamp01(rising / _step3Duration);
  coin.View->SetPosition(Lerp(coin.Target, coin.RiseTarget, v * v * (3 - 2 * v)));
}

void VelmoraSellGoldBurstEffect::Release(Coin& coin) {
  if (!coin.View) return;
  coin.View->SetScale(1);
  _pool->Remove(coin.View);
  // Marks the coin as gone, so Move skips it and a second Release doesn't return it to the pool
  // again.
  coin.View = nullptr;
}

}  // namespace Quillora::UI
