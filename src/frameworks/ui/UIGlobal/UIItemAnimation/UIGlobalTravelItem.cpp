/*
 * Sends a reward between a screen point and the counter for its item type. PlayCollectItem and
 * PlaySpendItem look up the counter, fill in the end of the path where it stands and call Play,
 * which shows the type's extra effect for as long as the base class's sequence runs.
 */
#include "frameworks/ui/UIGlobal/UIItemAnimation/UIGlobalTravelItem.h"

#include "frameworks/ui/Utils/ScreenPlace.h"

namespace Sorvani::UI {

using namespace engine;
using Orvo::UI::ScreenPointOf;
using Orvo::UI::WorldPointAt;

DESCRIBE(JumRegister) {
  FIELDS(ItemName, Target);
}
DESCRIBE(EffectRegister) {
  FIELDS(ItemName, Effect);
}
DESCRIBE(UIGlobalTravelItem) {
  BASE(UIGlobalObjectAnim);
  FIELDS(_jumpComp, _scaleTime, _jumpTime, _jumpPower, _jumpEase, _defaultTarget, _lstRegisters,
         _lstEffectRegisters);
}

// The first entry of the type wins. Without one the default counter is used, which may be unset,
// so callers check for null.
UIGlobalDoJumpTarget* UIGlobalTravelItem::GetTargetByItemType(const std::string& itemType) const {
  for (const JumRegister& entry : _lstRegisters) {
    if (entry.ItemName == itemType) return entry.Target;
  }
  return _defaultTarget;
}

SceneObject* UIGlobalTravelItem::GetEffect(const std::string& itemType) const {
  for (const EffectRegister& entry : _lstEffectRegisters) {
    if (!itemType.empty() && entry.ItemName == itemType) return entry.Effect;
  }
  return nullptr;
}

Task<> UIGlobalTravelItem::PlayCollectItem(Param param) {
  Ref<UIGlobalDoJumpTarget> counter = GetTargetByItemType(param.Info ? param.Info->ItemType : "");
  if (!counter || !counter->Target()) {
    // The pool has given this object out already, and Play, which would switch it off at the end,
    // isn't reached.
    Owner()->SetActive(false);
    co_return;
  }
  param.ToScreenPoint = ScreenPointOf(counter->Target()->Position());
  co_await Play(std::move(param));
  // Checked again, as the counter may have gone during the flight.
  if (counter) co_await counter->Play();
}

Task<> UIGlobalTravelItem::PlaySpendItem(Param param) {
  Ref<UIGlobalDoJumpTarget> counter = GetTargetByItemType(param.Info ? param.Info->ItemType : "");
  if (!counter || !counter->Target()) {
    Owner()->SetActive(false);
    co_return;
  }
  param.FromScreenPoint = ScreenPointOf(counter->Target()->Position());
  // Both run at the same time, and the task completes with the longer one.
  std::vector<Task<>> both{counter->Play(), Play(std::move(param))};
  co_await WhenAll(std::move(both));
}

Task<> UIGlobalTravelItem::Play(Param param) {
  Ref<SceneObject> extra = param.Info ? GetEffect(param.Info->ItemType) : nullptr;
  if (extra) extra->SetActive(true);
  co_await UIGlobalObjectAnim::Play(std::move(param));
  if (extra) extra->SetActive(false);
}

void UIGlobalTravelItem::Grow(const Param& param) {
  if (IconImage()) IconImage()->SetColor(Color::White);
  // A tween left from an earlier run would fight over the scale.
  Tweens::Kill(Owner());
  Owner()->SetPosition(WorldPointAt(param.FromScreenPoint));
  Owner()->SetLocalScale(0);
  ScaleTo(Owner(), 1, _scaleTime).SetEase(Ease::OutBack);
}

Task<> UIGlobalTravelItem::Jump(const Param& param) {
  // Both points are worked out at the call, so param needn't live as long as the jump.
  return _jumpComp->PlayAsync(WorldPointAt(param.FromScreenPoint).XY(),
                              WorldPointAt(param.ToScreenPoint).XY(),
                              {_jumpTime, 0, _jumpPower, 1, _jumpEase, true});
}

}  // namespace Sorvani::UI
