#include "engine/inner/RestScales.h"

#include <algorithm>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {

namespace {

struct Punch {
  uint32_t Tween = 0;
  Ref<SceneObject> Object;
  Vector3 By;
  Vector3 Rest, Shown;  // the same for all punches of one object
};
std::vector<Punch> punches;  // few run at the same time

auto Find(uint32_t tween) {
  return std::find_if(punches.begin(), punches.end(), [=](const Punch& p) { return p.Tween == tween; });
}

// If somebody has set the scale since the last punch, that is the one to come back to.
Vector3 RestOf(const SceneObject* object, const Punch& punch) {
  return object->LocalScale() == punch.Shown ? punch.Rest : object->LocalScale();
}

}  // namespace

Vector3 RestScales::Get(const SceneObject* object) {
  for (const Punch& punch : punches) {
    if (punch.Object == object) return RestOf(object, punch);
  }
  return object->LocalScale();
}

void RestScales::Set(SceneObject* object, Vector3 scale) {
  Vector3 shown = scale;
  for (const Punch& punch : punches) {
    if (punch.Object == object) shown += punch.By;
  }
  object->SetLocalScale(shown);
  for (Punch& punch : punches) {
    if (punch.Object != object) continue;
    punch.Rest = scale;
    punch.Shown = shown;
  }
}

void RestScales::Swing(SceneObject* object, uint32_t tween, Vector3 by) {
  const Vector3 rest = Get(object);
  auto own = Find(tween);
  if (own == punches.end()) own = punches.insert(own, {tween, object, {}, {}, {}});
  own->By = by;
  Set(object, rest);
}

void RestScales::End(uint32_t tween) {
  auto own = Find(tween);
  if (own == punches.end()) return;
  const Punch ended = *own;
  punches.erase(own);
  if (ended.Object) Set(ended.Object, RestOf(ended.Object, ended));
}

}  // namespace engine
