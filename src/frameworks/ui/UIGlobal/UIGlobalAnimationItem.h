#pragma once

#include "engine/scene/SceneEvent.h"
#include "engine/tween/Tween.h"
#include "frameworks/ui/UIGlobal/UIGlobalAnimation.h"

namespace Sorvani::UI {

// An element of the HUD, with its place on the screen and one outside it.
class UIGlobalAnimationItem : public engine::Component {
  COMPONENT(UIGlobalAnimationItem)
public:
  const std::string& Name() const { return _name; }
  // They complete when the element has arrived; at once if it is there.
  engine::Task<> Show(SettingItemInfo setting = {});
  engine::Task<> Hide(bool instant);
  engine::Vector2 CalculatePosition(const SettingItemInfo& setting) const;

protected:
  void OnWake() override;

private:
  bool IsAt(engine::Vector2 place) const;

  std::string _name;
  engine::Ref<engine::Canvas> _canvas;
  engine::Ref<engine::RectTransform> _rTransCanvasRoot, _rTrans;
  engine::AnchorCorner _originalAnchor = engine::AnchorCorner::MiddleCenter;  // the one that _rTrans has
  engine::Vector2 _diablePos, _enablePos;
  float _durationSecond = 0.5f, _delaySecond = 0;
  engine::Ease _ease = engine::Ease::OutBack;
  float _easeOverShoot = 1;
  float _hideDurationSecond = 0.5f, _hideDelaySecond = 0;
  engine::Ease _hideEase = engine::Ease::InBack;
  float _hideEaseOverShoot = 1;
  engine::SceneEvent _onShown, _onHidden;
};

}  // namespace Sorvani::UI
