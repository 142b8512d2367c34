/*
 * Sets its children along a quadratic curve between two points and runs a fading light over them
 * in real time.
 */
#include "game/CPI/StepTrail.h"

#include <algorithm>
#include <cmath>

#include "engine/time/Time.h"
#include "engine/ui/Graphic.h"

namespace Quillora::Cpi {

using engine::Lerp;
using engine::Vector2;

DESCRIBE(StepTrail) {
  FIELDS(_bend, _from, _to, _grow, _secondsPerRound, _restAlpha);
}

void StepTrail::Lead(engine::Vector3 from, engine::Vector3 to) {
  const Vector2 start = Owner()->ToLocal(from).XY(), end = Owner()->ToLocal(to).XY(), way = end - start;
  // The control point lies beside the middle: from (0, 0) to (100, 0) with a bend of 0.25 it is
  // (50, -25).
  const Vector2 middle = Lerp(start, end, 0.5f) + Vector2{way.y, -way.x} * _bend;
  // At least 1, so that a single step doesn't divide by zero; it then sits at _from.
  const int last = std::max(Owner()->ChildCount() - 1, 1);
  for (int i = 0; i < Owner()->ChildCount(); ++i) {
    const float part = static_cast<float>(i) / static_cast<float>(last), at = Lerp(_from, _to, part);
    engine::SceneObject* step = Owner()->Child(i);
    step->SetLocalPosition(Lerp(Lerp(start, middle, at), Lerp(middle, end, at), at));
    step->SetLocalScale(Lerp(1.0f, _grow, part));
  }
  Owner()->SetActive(true);
}

void StepTrail::OnUpdate() {
  const double round = engine::Time::RealNow() / std::max(_secondsPerRound, 0.01f);
  const float count = static_cast<float>(Owner()->ChildCount());
  for (int i = 0; i < Owner()->ChildCount(); ++i) {
    // Bright at its turn, and fading until the next.
    const double since = round - static_cast<float>(i) / count;
    // With 4 steps, at round 2.5, step 1 is 0.25 past its turn and has light 0.75. The floor keeps
    // this within a round for a negative `since` too.
    const float light = static_cast<float>(1 - (since - std::floor(since)));
    if (auto* step = Owner()->Child(i)->GetComponent<engine::Graphic>())
      step->SetAlpha(Lerp(_restAlpha, 1.0f, light));
  }
}

}  // namespace Quillora::Cpi
