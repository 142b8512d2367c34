#pragma once

#include "frameworks/ui/UIGlobal/UIItemAnimation/UIGlobalDoJumpTarget.h"
#include "frameworks/ui/UIGlobal/UIItemAnimation/UIGlobalObjectAnim.h"
#include "frameworks/ui/Utils/UI/TweenEffect/RectTransformDoJump.h"

namespace Sorvani::UI {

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

}  // namespace Sorvani::UI
