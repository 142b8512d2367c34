/*
 * Compares the parent's size with the one last fitted and rescales only when they differ.
 */
#include "frameworks/ui/Utils/UI/CoverParent.h"

#include <algorithm>

namespace Orvo::UI {

DESCRIBE(CoverParent) {}

void CoverParent::Fit() {
  const engine::SceneObject* parent = Owner()->Parent();
  if (!parent || !parent->GetRect() || parent->GetRect()->Size() == _fitted) return;
  _fitted = parent->GetRect()->Size();
  engine::Vector2 own = GetRect()->Size();
  // The larger ratio covers both sides: a parent of 200x100 over 100x100 gives 2.
  if (own.x > 0 && own.y > 0) Owner()->SetLocalScale(std::max(_fitted.x / own.x, _fitted.y / own.y));
}

}  // namespace Orvo::UI
