/*
 * Runs the pooled rewards that fly, float or pop up on the screen, and the jerk of the counters
 * they belong to. Play fills icon and texts, waits out the delay unseen, runs the kind's own
 * RunAnim and then deactivates the object, which gives it back to its pool. Travelling kinds first
 * look up a counter by item type and take its place as the start or end of the flight. Since
 * objects are used again, each run has to set what an earlier one may have changed, such as texts,
 * scale and colour.
 */
#include "frameworks/ui/UIItems/UIItemAnimation.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Fades.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIHelpers.h"

namespace Sorvani::UI {

using namespace engine;
using Orvo::UI::ScreenPointOf;
using Orvo::UI::WorldPointAt;

DESCRIBE(UIGlobalDoJumpTarget) {
  FIELDS(_transTarget, _originalScale, _punchPower, _dur, _elasticity);
}
DESCRIBE(UIGlobalObjectAnim) {
  FIELDS(_uiIcon, _txtQuatity, _txtNegativeQuatity);
}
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
DESCRIBE(UIGlobalDoJumpItem) {
  BASE(UIGlobalTravelItem);
}
DESCRIBE(UIGlobalDoJump) {
  FIELDS(_pool);
}
DESCRIBE(UIGlobalFlyMultiItem) {
  BASE(UIGlobalTravelItem);
}
DESCRIBE(UIGlobalFlyMulti) {
  FIELDS(_pool);
}
DESCRIBE(UIGlobalFlyupItem) {
  BASE(UIGlobalObjectAnim);
  FIELDS(_tweenTime);
}
DESCRIBE(UIGlobalFlyup) {
  FIELDS(_pool);
}
DESCRIBE(UIGlobalScaleUpItem) {
  BASE(UIGlobalObjectAnim);
  FIELDS(_tweenTime);
}
DESCRIBE(UIGlobalScaleUp) {
  FIELDS(_pool);
}

void UIGlobalDoJumpTarget::ResetScale() {
  if (_transTarget) _transTarget->SetLocalScale({_originalScale, _originalScale, 1});
}

Task<> UIGlobalDoJumpTarget::Play() {
  if (!_transTarget) co_return;
  // A punch that is still running is stopped and its scale undone first, or the new one would
  // start from a swollen size.
  _tweener.Kill();
  ResetScale();
  _tweener = PunchScale(_transTarget, {_punchPower, _punchPower, 0}, _dur, _elasticity, 1);
  co_await Delay(_dur);
  ResetScale();
}

// A counter hidden in the middle of a punch would otherwise keep the scale it had at that moment.
void UIGlobalDoJumpTarget::OnDisable() {
  _tweener.Kill();
  ResetScale();
}

void UIGlobalObjectAnim::Setup(const Param& param) {
  if (_uiIcon) {
    // A custom sprite wins over the item's own. With neither, the icon keeps its earlier picture
    // but still gets scale and visibility.
    if (param.EnableIcon && param.CustomSprite) {
      _uiIcon->Setup(param.CustomSprite);
    } else if (param.EnableIcon && param.Info) {
      _uiIcon->Setup(param.Info->Id, param.Info->ItemType);
    }
    if (param.EnableIcon) IconImage()->Owner()->SetLocalScale({param.IconScale, param.IconScale, 1});
    _uiIcon->Owner()->SetActive(param.EnableIcon);
  }

  // Both labels are written each time, an empty one too, to clear what the last run left. 5 gives
  // "+5" in the first, 0 and -3 go to the second as "0" and "-3", and a custom text goes to the
  // first.
  std::string positive, negative;
  if (param.EnableText && param.CustomTxt) {
    positive = *param.CustomTxt;
  } else if (param.EnableText && param.Info) {
    double quantity = param.Info->Quantity;
    if (quantity > 0) {
      positive = Orvo::Format("+{0}", quantity);
    } else {
      negative = Orvo::Format("{0}", quantity);
    }
  }

  if (_txtQuatity) _txtQuatity->SetText(positive);
  if (_txtNegativeQuatity) _txtNegativeQuatity->SetText(negative);
}

// It is active from the moment its pool gave it out, so that the pool knows it is in use.
void UIGlobalObjectAnim::SetVisible(bool visible) {
  Owner()->GetOrAddComponent<CanvasGroup>()->SetAlpha(visible ? 1 : 0);
}

Task<> UIGlobalObjectAnim::Play(Param param) {
  Setup(param);
  // Hidden by alpha, as the object has to stay active during the delay.
  SetVisible(false);
  if (param.Delay > 0) co_await Delay(param.Delay);
  Owner()->SetActive(true);
  SetVisible(true);
  co_await RunAnim(std::move(param));
  Owner()->SetActive(false);
}

UIGlobalDoJumpTarget* UIGlobalTravelItem::GetTargetByItemType(const std::string& itemType) const {
  // The first entry that matches wins. An unlisted type gets the default counter, which may be
  // none.
  for (const JumRegister& entry : _lstRegisters) {
    if (entry.ItemName == itemType) return entry.Target;
  }
  return _defaultTarget;
}

SceneObject* UIGlobalTravelItem::GetEffect(const std::string& itemType) const {
  for (const EffectRegister& entry : _lstEffectRegisters) {
    // An empty type matches nothing, so a reward without an item has no effect even if an entry's
    // name is blank.
    if (!itemType.empty() && entry.ItemName == itemType) return entry.Effect;
  }
  return nullptr;
}

Task<> UIGlobalTravelItem::PlayCollectItem(Param param) {
  Ref<UIGlobalDoJumpTarget> counter = GetTargetByItemType(param.Info ? param.Info->ItemType : "");
  if (!counter || !counter->Target()) {
    // Nowhere to fly to: deactivating gives the object back to the pool, which Play would
    // otherwise do at its end.
    Owner()->SetActive(false);
    co_return;
  }
  // Read once before the flight, so a counter that moves meanwhile isn't followed.
  param.ToScreenPoint = ScreenPointOf(counter->Target()->Position());
  co_await Play(std::move(param));
  // Checked again, since the counter may have gone during the flight.
  if (counter) co_await counter->Play();
}

Task<> UIGlobalTravelItem::PlaySpendItem(Param param) {
  Ref<UIGlobalDoJumpTarget> counter = GetTargetByItemType(param.Info ? param.Info->ItemType : "");
  if (!counter || !counter->Target()) {
    Owner()->SetActive(false);
    co_return;
  }
  param.FromScreenPoint = ScreenPointOf(counter->Target()->Position());
  // Jerk and flight run side by side, and the task completes when the longer of them has ended.
  std::vector<Task<>> both{counter->Play(), Play(std::move(param))};
  co_await WhenAll(std::move(both));
}

Task<> UIGlobalTravelItem::Play(Param param) {
  Ref<SceneObject> extra = param.Info ? GetEffect(param.Info->ItemType) : nullptr;
  // Switched on before the base Play, so the effect also shows during the delay.
  if (extra) extra->SetActive(true);
  co_await UIGlobalObjectAnim::Play(std::move(param));
  if (extra) extra->SetActive(false);
}

void UIGlobalTravelItem::Grow(const Param& param) {
  if (IconImage()) IconImage()->SetColor(Color::White);
  // Tweens left on the object would work against the new position and scale.
  Tweens::Kill(Owner());
  Owner()->SetPosition(WorldPointAt(param.FromScreenPoint));
  Owner()->SetLocalScale(0);
  ScaleTo(Owner(), 1, _scaleTime).SetEase(Ease::OutBack);
}

// Both points are worked out before the task is returned, so it doesn't depend on param
// afterwards.
Task<> UIGlobalTravelItem::Jump(const Param& param) {
  return _jumpComp->PlayAsync(WorldPointAt(param.FromScreenPoint).XY(),
                              WorldPointAt(param.ToScreenPoint).XY(),
                              {_jumpTime, 0, _jumpPower, 1, _jumpEase, true});
}

Task<> UIGlobalDoJumpItem::RunAnim(Param param) {
  Grow(param);
  // The jump waits for the growth, so the whole takes the scale time plus the jump. Meanwhile an
  // icon set to scale 2 shrinks back to 1 if ScaleIconBack is set.
  co_await Delay(_scaleTime);
  if (param.ScaleIconBack && IconImage()) {
    ScaleTo(IconImage()->Owner(), 1, _scaleTime).SetEase(Ease::OutBack);
  }
  co_await Jump(param);
}

Task<> UIGlobalFlyMultiItem::RunAnim(Param param) {
  // The growth isn't awaited, so it overlaps the jump.
  Grow(param);
  co_await Jump(param);
}

Task<> UIGlobalFlyupItem::RunAnim(Param param) {
  Vector3 place = WorldPointAt(param.FromScreenPoint);
  Owner()->SetPosition(place);
  if (IconImage()) {
    // The last run left the icon faded to 0.1, so it has to be made opaque again.
    IconImage()->SetColor(Color::White);
    FadeTo(IconImage(), 0.1f, _tweenTime);
  }
  MoveTo(Owner(), place + Vector3(0, 1), _tweenTime);
  // The tweens aren't awaited themselves; the delay lasts as long as they do, so that Play doesn't
  // deactivate the object early.
  co_await Delay(_tweenTime);
}

Task<> UIGlobalScaleUpItem::RunAnim(Param param) {
  Owner()->SetPosition(WorldPointAt(param.FromScreenPoint));
  Owner()->SetLocalScale(0);
  ScaleTo(Owner(), 1, _tweenTime).SetEase(Ease::OutBack);
  co_await Delay(_tweenTime);
}

}  // namespace Sorvani::UI
