#pragma once

#include <optional>

#include "engine/scene/SceneObject.h"
#include "engine/time/Task.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Label.h"
#include "frameworks/core/Utils/ObjectPool.h"
#include "frameworks/ui/UIAnimation/TweenEffects.h"
#include "frameworks/ui/UIItems/UIItem.h"

// Rewards that fly over the screen to the counters where they belong.

namespace Sorvani::UI {

// Sits on a counter that rewards fly to; it gives a jerk for each.
class UIGlobalDoJumpTarget : public engine::Component {
  COMPONENT(UIGlobalDoJumpTarget)
public:
  engine::SceneObject* Target() const { return _transTarget; }
  engine::Task<> Play();

protected:
  void OnEnable() override { ResetScale(); }
  void OnDisable() override;

private:
  void ResetScale();

  engine::Ref<engine::SceneObject> _transTarget;
  float _originalScale = 1;
  float _punchPower = 0.2f;
  float _dur = 1;
  int _elasticity = 1;  // how often it swings

  engine::Tween _tweener;
};

// Base of the rewards that fly over the screen: an icon and how many there are of it. Each run has an object
// of its own, which goes back to its pool when it is deactivated.
class UIGlobalObjectAnim : public engine::Component {
  COMPONENT(UIGlobalObjectAnim)
public:
  struct Param {
    std::optional<ItemInfo> Info;
    engine::Vector2 FromScreenPoint, ToScreenPoint;  // pixels
    const engine::Sprite* CustomSprite = nullptr;    // in place of the item's own
    std::optional<std::string> CustomTxt;            // in place of the quantity
    bool EnableIcon = true, EnableText = true;
    float Delay = 0;
    float IconScale = 1;
    bool ScaleIconBack = false;
  };

  // Icon and texts.
  virtual void Setup(const Param& param);
  // The flight itself.
  virtual engine::Task<> RunAnim(Param param) = 0;
  // All of it: set up, wait, fly, vanish.
  virtual engine::Task<> Play(Param param);

protected:
  engine::Image* IconImage() const { return _uiIcon ? _uiIcon->ImgIcon() : nullptr; }

private:
  void SetVisible(bool visible);

  engine::Ref<UIIcon> _uiIcon;
  engine::Ref<engine::Label> _txtQuatity, _txtNegativeQuatity;  // more than 0; 0 and less
};

// Starts the effects of one kind, any number at once.
template <class T>
class UIGlobalObjAnimController : public engine::Component {
public:
  // Completes when the effect has ended; at once if there is none to show.
  engine::Task<> Play(UIGlobalObjectAnim::Param p) {
    if (T* item = GetItem()) co_await item->Play(std::move(p));
  }

protected:
  T* GetItem() {
    Orvo::SorvaniObjectPoolItem* item = _pool ? _pool->Get() : nullptr;
    return item ? item->template GetComponent<T>() : nullptr;
  }
  engine::Ref<Orvo::SorvaniObjectPool> _pool;
};

// Which counter the items of a type fly to.
struct JumRegister {
  std::string ItemName;
  engine::Ref<UIGlobalDoJumpTarget> Target;
  DESCRIBED(JumRegister)
};

// What is shown while an item of a type flies.
struct EffectRegister {
  std::string ItemName;
  engine::Ref<engine::SceneObject> Effect;
  DESCRIBED(EffectRegister)
};

// Base of the rewards that jump between a place and a counter.
class UIGlobalTravelItem : public UIGlobalObjectAnim {
  COMPONENT(UIGlobalTravelItem)
public:
  // From the given place to the counter, which jerks when the item has arrived.
  engine::Task<> PlayCollectItem(Param param);
  // From the counter, which jerks at once, to the given place.
  engine::Task<> PlaySpendItem(Param param);
  engine::Task<> Play(Param param) override;

  UIGlobalDoJumpTarget* GetTargetByItemType(const std::string& itemType) const;
  engine::SceneObject* GetEffect(const std::string& itemType) const;

protected:
  // Puts the item at its start, and lets it grow there.
  void Grow(const Param& param);
  engine::Task<> Jump(const Param& param);

  float _scaleTime = 1;

private:
  engine::Ref<Utils::RectTransformDoJump> _jumpComp;
  float _jumpTime = 1;
  int _jumpPower = 3;  // world units
  engine::Ease _jumpEase = engine::Ease::InOutBack;
  engine::Ref<UIGlobalDoJumpTarget> _defaultTarget;
  std::vector<JumRegister> _lstRegisters;
  std::vector<EffectRegister> _lstEffectRegisters;
};

// Starts such rewards.
template <class T>
class UIGlobalTravelController : public UIGlobalObjAnimController<T> {
public:
  engine::Task<> PlayCollectItem(UIGlobalObjectAnim::Param param) {
    if (T* item = this->GetItem()) co_await item->PlayCollectItem(std::move(param));
  }
  engine::Task<> PlaySpendItem(UIGlobalObjectAnim::Param param) {
    if (T* item = this->GetItem()) co_await item->PlaySpendItem(std::move(param));
  }
};

// The four kinds of rewards that fly over the screen, each with the controller that starts it.

// Grows, then jumps.
class UIGlobalDoJumpItem : public UIGlobalTravelItem {
  COMPONENT(UIGlobalDoJumpItem)
public:
  engine::Task<> RunAnim(Param param) override;
};
class UIGlobalDoJump : public UIGlobalTravelController<UIGlobalDoJumpItem> {
  COMPONENT(UIGlobalDoJump)
};

// Grows while it jumps: for many at once.
class UIGlobalFlyMultiItem : public UIGlobalTravelItem {
  COMPONENT(UIGlobalFlyMultiItem)
public:
  engine::Task<> RunAnim(Param param) override;
};
class UIGlobalFlyMulti : public UIGlobalTravelController<UIGlobalFlyMultiItem> {
  COMPONENT(UIGlobalFlyMulti)
};

// Floats up one world unit while its icon fades.
class UIGlobalFlyupItem : public UIGlobalObjectAnim {
  COMPONENT(UIGlobalFlyupItem)
public:
  engine::Task<> RunAnim(Param param) override;

private:
  float _tweenTime = 1;
};
class UIGlobalFlyup : public UIGlobalObjAnimController<UIGlobalFlyupItem> {
  COMPONENT(UIGlobalFlyup)
};

// Pops up in its place.
class UIGlobalScaleUpItem : public UIGlobalObjectAnim {
  COMPONENT(UIGlobalScaleUpItem)
public:
  engine::Task<> RunAnim(Param param) override;

private:
  float _tweenTime = 1;
};
class UIGlobalScaleUp : public UIGlobalObjAnimController<UIGlobalScaleUpItem> {
  COMPONENT(UIGlobalScaleUp)
};

}  // namespace Sorvani::UI
