#include "TDFramework/Renderers/UnitRenderer.h"

#include "TDFramework/Units/Unit.h"

namespace TD {

DESCRIBE_ENUM(Direction, Left, Right)
DESCRIBE(TDRenderer) {}
DESCRIBE(UnitRenderer) {
  BASE(TDRenderer);
  FIELDS(_unit);
}

void UnitRenderer::SetUnit(TD::Unit* unit) {
  _unit = unit;
}

void UnitRenderer::Rotate(int dir) {
  Owner()->SetLocalScale({static_cast<float>(dir), 1, 1});
  _direction = dir > 0 ? TD::Direction::Right : TD::Direction::Left;
}
void UnitRenderer::Rotate(TD::Direction direction) {
  Rotate(direction == TD::Direction::Right ? 1 : -1);
}
void UnitRenderer::Rotate(engine::Vector2 direction) {
  if (direction.x != 0) Rotate(direction.x > 0 ? 1 : -1);
}

}  // namespace TD
