#pragma once

#include <optional>

#include "engine/ui/Label.h"
#include "frameworks/core/Utils/ObjectPool/SorvaniObjectPool.h"
#include "frameworks/ui/UIItems/ItemInfo.h"
#include "frameworks/ui/UIItems/UIIcon.h"

namespace Sorvani::UI {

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

}  // namespace Sorvani::UI
