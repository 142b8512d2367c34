/*
 * Pops the damage of hits out of units as moving, fading numbers. Show offers a hit to the numbers
 * in the shared list Shown; if none takes it, older collecting ones of that unit give way and a
 * pooled one is set up. Setup writes the text first, because its size and length decide how high
 * the number may go and which place ChooseEnd picks. Move then runs everything on one tween
 * sequence, whose end hands the number back to the pool, and OnDisable takes it off the list.
 */
#include "TDFramework/Damage/DamageNumber.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/HealthBar.h"
#include "TDFramework/Units/Unit.h"
#include "engine/base/Random.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/time/Time.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Fades.h"
#include "frameworks/core/Utils/Format.h"

namespace TD {

using engine::Ease;
using engine::Rect;
using engine::Vector2;
using engine::Vector3;

DESCRIBE(TeamColor) {
  FIELDS(TeamId, Color);
}
DESCRIBE(TeamPlace) {
  FIELDS(TeamId, Low, High);
}
DESCRIBE(DamageNumber) {
  FIELDS(_txt, _lstColors, _lstTeamColors, _dur, _critDur, _normalSize, _critSize, _popScale, _critPopScale,
         _moveX, _moveY, _moveCritX, _moveCritY, _fadeStart, _independentUpdate, _critSpin, _isShort,
         _addUpSeconds, _choices, _takenTop, _lstKeptFree);
}

namespace {

// Font sizes count like those of a text that is 0.6 units high at 8.
constexpr float UnitsPerFontSize = 0.075f;

// What it costs to cover a unit of area. Other numbers and bars have to be read; of a fighter one looks at
// the head, and there at the eyes.
constexpr float CostOfWords = 64, CostOfKeptFree = 16, CostOfEyes = 8, CostOfHead = 4;
constexpr float CostOutside = 8;   // the same for what lies beyond the free part of the screen
constexpr float CostOfWay = 0.2f;  // of each unit: the nearest free place is best

// Allocated and never freed, so OnDisable can still erase from it while other statics are
// destroyed at exit.
std::vector<DamageNumber*>& Shown() {
  static std::vector<DamageNumber*>& shown = *new std::vector<DamageNumber*>;
  return shown;
}

float Overlap(const Rect& a, const Rect& b) {
  float width = std::min(a.Right(), b.Right()) - std::max(a.x, b.x);
  float height = std::min(a.Top(), b.Top()) - std::max(a.y, b.y);
  return width > 0 && height > 0 ? width * height : 0;
}

}  // namespace

void DamageNumber::Show(Unit& target, double damage, bool isCrit, bool isCounter) {
  // Adding comes before the rounding test: a hit of 0.4 gets no number of its own, but still
  // counts in one that is collecting.
  for (DamageNumber* number : Shown()) {
    if (number->TryAdd(target, damage, isCrit)) return;
  }
  TDObjectManager* manager = TDObjectManager::Instance();
  if (!manager || engine::RoundEven(damage) < 1) return;
  for (DamageNumber* number : Shown()) {
    if (number->_target == &target && number->_addUpSeconds > 0) number->GiveWay();
  }
  if (DamageNumber* number = manager->GetDamageNumber()) number->Setup(&target, damage, isCrit, isCounter);
}

void DamageNumber::FindText() {
  if (!_txt) _txt = GetComponentInChildren<engine::TextRenderer>(true);
  if (!_txtTrans && _txt) _txtTrans = _txt->Owner();
}

void DamageNumber::Setup(Unit* target, double damage, bool isCrit, bool isCounter) {
  FindText();
  if (!_txt) return;
  _target = target;
  _damage = damage;
  _critDamage = isCrit ? damage : 0;
  _isCounter = isCounter;
  _begin = engine::Time::Now();
  Write();
  Vector3 place = target->Owner()->Position() + Vector3(0, target->Height());
  place.y = std::min(place.y, HighestPlace());
  Owner()->SetPosition(place);

  StopMoving();
  _txtTrans->SetLocalPosition({});
  _txtTrans->SetLocalRotation(0);
  _txtTrans->SetLocalScale(0);
  _pathEnd = ChooseEnd();
  // The control point is straight above the start, so the number rises before it drifts sideways.
  // An end 3 units up puts it at 1.05, one at 2 gives 0.7, raised to 1; the limit below the HUD
  // comes last and wins.
  _pathControl = {0, std::min(std::max(1.0f, 0.35f * _pathEnd.y), HighestPlace() - place.y)};
  if (std::find(Shown().begin(), Shown().end(), this) == Shown().end()) Shown().push_back(this);
  Move(false);
}

bool DamageNumber::TryAdd(const Unit& target, double damage, bool isCrit) {
  // The time counts from the first hit and isn't renewed: with 0.5 seconds, hits at 0.2 and 0.4
  // are added, while one at 0.6 gets a new number. At 0 seconds nothing is ever added.
  if (_target != &target || engine::Time::Now() - _begin >= _addUpSeconds) return false;
  _damage += damage;
  if (isCrit) _critDamage += damage;
  Write();
  StopMoving();
  Move(true);
  return true;
}

// Several hits together look critical if most of their damage is.
void DamageNumber::Write() {
  double whole = engine::RoundEven(_damage);
  if (_isShort && whole >= 1000) {
    // Keeps two leading digits and rounds down: 4813 has a log10 of about 3.68, so the step is 100
    // and 4800 is left.
    double step = std::pow(10, std::floor(std::log10(whole)) - 1);
    _txt->SetText(Orvo::FormatShort(std::floor(whole / step) * step));
  } else {
    _txt->SetText(fmt::format("{}", engine::ToInt64(whole)));
  }

  bool isCrit = _critDamage * 2 > _damage;
  // A critical look wins over a counter one. White stands in for a colour missing from the list,
  // and a matching team colour overrides either, the last match winning.
  size_t look = isCrit ? 1 : _isCounter ? 2 : 0;
  _txt->Style.Size = (isCrit ? _critSize : _normalSize) * UnitsPerFontSize;
  engine::Color color = look < _lstColors.size() ? _lstColors[look] : engine::Color::White;
  for (const TeamColor& team : _lstTeamColors) {
    if (_target && team.TeamId == _target->TeamId()) color = team.Color;
  }
  // A further hit may have cut a fade short, so the text must become opaque again.
  _txt->SetColor(color.WithAlpha(1));
}

// Its place ------------------------------------------------------------------------------------------------

// Further hits may make it longer.
Rect DamageNumber::RectAt(Vector2 place) const {
  // At least four characters are reckoned while hits may be added. At size 0.6 the height is 0.66,
  // so "25" gets a width of 0.7 * 0.66 * 4 = 1.85, otherwise 0.92.
  const size_t letters = std::max<size_t>(_txt->Text().size(), _addUpSeconds > 0 ? 4 : 1);
  float height = 1.1f * _txt->Style.Size, width = 0.7f * height * static_cast<float>(letters);
  return {place.x - width / 2, place.y - height / 2, width, height};
}

Rect DamageNumber::FreeRect(const engine::Camera& camera) const {
  Rect free = camera.WorldRect();
  free.height *= 1 - _takenTop;
  return free;
}

// So high that it stays below the HUD at the top even while it pops.
float DamageNumber::HighestPlace() const {
  const engine::Camera* camera = engine::Camera::Main();
  if (!camera) return std::numeric_limits<float>::max();
  return FreeRect(*camera).Top() - std::max(_popScale, _critPopScale) * _txt->Style.Size / 2;
}

std::vector<DamageNumber::Seen> DamageNumber::FindSeen() const {
  std::vector<Seen> seen;
  for (const DamageNumber* other : Shown()) {
    if (other == this) continue;
    // Others count where their path ends, not where they are now, since that is where they will
    // rest.
    seen.push_back({other->RectAt(other->Owner()->Position().XY() + other->_pathEnd.XY()), CostOfWords});
  }
  if (TDObjectManager* manager = TDObjectManager::Instance())
    manager->ForEachUnit([&](const Unit& unit) { AddSeenOf(unit, seen); });
  return seen;
}

void DamageNumber::AddSeenOf(const Unit& unit, std::vector<Seen>& seen) const {
  const Vector2 feet = unit.Owner()->Position().XY();
  const float height = unit.Height();
  seen.push_back(
      {{feet.x - 0.35f * height, feet.y + 0.4f * height, 0.7f * height, 0.8f * height}, CostOfHead});
  // The eyes lie mostly inside the head area and costs add up, so covering both costs 8 + 4 = 12
  // per square unit.
  seen.push_back(
      {{feet.x - 0.25f * height, feet.y + 0.35f * height, 0.5f * height, 0.4f * height}, CostOfEyes});

  const engine::SceneObject* bar = unit.HealthBar() ? unit.HealthBar()->Owner() : nullptr;
  const auto* back = bar ? bar->GetComponentInChildren<engine::SpriteRenderer>(true) : nullptr;
  if (back) seen.push_back({back->WorldBounds(), CostOfWords});
  for (const TeamPlace& place : _lstKeptFree) {
    if (place.TeamId != unit.TeamId()) continue;
    const Vector2 low = feet + place.Low, size = place.High - place.Low;
    seen.push_back({{low.x, low.y, size.x, size.y}, CostOfKeptFree});
  }
}

Vector2 DamageNumber::ChooseEnd() {
  static engine::RandomGenerator random(1);  // its own, so that looks change nothing in the fight
  bool isCrit = _critDamage > 0;
  Vector2 x = isCrit ? _moveCritX : _moveX, y = isCrit ? _moveCritY : _moveY, best;
  float least = std::numeric_limits<float>::max();
  const float highest = HighestPlace() - Owner()->Position().y;
  const bool mayChoose = _choices > 1 && engine::Screen::Draws();
  const std::vector<Seen> seen = mayChoose ? FindSeen() : std::vector<Seen>();
  const engine::Camera* camera = engine::Camera::Main();
  for (int i = 0; i < std::max(_choices, 1); ++i) {
    Vector2 end;
    end.x = random.Range(x.x, x.y);
    end.y = std::min(random.Range(y.x, y.y), highest);
    // With one choice, or when nothing is drawn, the first random end is taken unweighed.
    if (!mayChoose) return end;

    const Rect rect = RectAt(Owner()->Position().XY() + end);
    // The way weighs little beside what is covered: an end at (1, 2) costs 0.2 * 2.24 = 0.45,
    // while 0.1 square units of another number cost 6.4.
    float cost = CostOfWay * end.Length();
    for (const Seen& each : seen) cost += each.Cost * Overlap(rect, each.Place);
    if (camera) cost += CostOutside * (rect.width * rect.height - Overlap(rect, FreeRect(*camera)));
    if (cost >= least) continue;
    least = cost;
    best = end;
  }
  return best;
}

// How it moves ---------------------------------------------------------------------------------------------

// A number that is there already only pops again in its place.
void DamageNumber::Move(bool hasCome) {
  bool isCrit = _critDamage * 2 > _damage;
  float seconds = isCrit ? _critDur : _dur, popScale = isCrit ? _critPopScale : _popScale;
  // A fifth of the duration, within limits: 0.5 seconds give a pop of 0.1, while 2 seconds would
  // give 0.4 and are held to 0.25.
  float pop = std::clamp(0.2f * seconds, 0.06f, 0.25f);
  float fadeStart = engine::Clamp01(_fadeStart);
  constexpr float WayPart = 0.4f;  // then it rests where it can be read
  auto place = [this](float progress) {
    _pathProgress = progress;
    _txtTrans->SetLocalPosition(Bezier({}, _pathControl, _pathEnd, progress));
  };

  // Otherwise the progress stays: a number that is hit halfway goes on from there instead of
  // jumping back to the unit.
  if (!hasCome) _pathProgress = 0;
  engine::Sequence sequence;
  sequence.Insert(0, engine::TweenTo(
                         this, [this] { return _pathProgress; }, place, 1, WayPart * seconds)
                         .SetEase(Ease::OutQuad));
  sequence.Insert(0, ScaleTo(_txtTrans, popScale, pop).SetEase(Ease::OutBack));
  sequence.Insert(pop, ScaleTo(_txtTrans, 1.0f, seconds - pop).SetEase(Ease::OutSine));
  if (isCrit && _critSpin) {
    sequence.Insert(pop,
                    TurnTo(_txtTrans, 720, seconds, engine::TurnMode::Beyond360).SetEase(Ease::OutCubic));
  }
  sequence.Insert(seconds * fadeStart,
                  FadeTo(_txt, 0, std::max(0.05f, seconds * (1 - fadeStart))).SetEase(Ease::InCubic));

  sequence.SetUnscaled(_independentUpdate).OnComplete(this, [this] { Return(); });
  _tween = sequence;
}

// Fades out at once, since the next number has popped out of the same unit.
void DamageNumber::GiveWay() {
  constexpr float Seconds = 0.12f;
  // Without a target it neither takes further hits nor is sent away a second time. It stays in the
  // list until it is disabled, so new numbers still avoid it.
  _target = nullptr;
  StopMoving();
  engine::Sequence sequence;
  sequence.Insert(0, FadeTo(_txt, 0, Seconds));
  sequence.SetUnscaled(_independentUpdate).OnComplete(this, [this] { Return(); });
  _tween = sequence;
}

void DamageNumber::Return() {
  if (TDObjectManager* manager = TDObjectManager::Instance()) manager->ReturnDamageNumber(this);
}

// A tween that went on would call Return again, and a pointer left in the list would be used by
// the next Show.
void DamageNumber::OnDisable() {
  StopMoving();
  std::erase(Shown(), this);
  _target = nullptr;
}

void DamageNumber::StopMoving() {
  _tween.Kill();
  if (_txtTrans) engine::Tweens::Kill(_txtTrans.Get());
}

// Two rounds of linear steps: from (0, 0) over (0, 1) to (2, 3), t = 0.5 first gives (0, 0.5) and
// (1, 2), then (0.5, 1.25).
Vector3 DamageNumber::Bezier(Vector3 a, Vector3 b, Vector3 c, float t) {
  t = engine::Clamp01(t);
  return engine::Lerp(engine::Lerp(a, b, t), engine::Lerp(b, c, t), t);
}

}  // namespace TD
