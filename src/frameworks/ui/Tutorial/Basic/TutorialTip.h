#pragma once

#include <functional>
#include <string>

#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "frameworks/core/Utils/ManualSingletonMono.h"
#include "frameworks/ui/Utils/NewestWish.h"

namespace Sorvani::Tutorial {

// The speech bubble that points at something. A new show or hide ends the running one quietly.
class TutorialTip : public Orvo::ManualSingletonMono<TutorialTip> {
  COMPONENT(TutorialTip)
public:
  struct Param {
    engine::Vector2 ScreenPoint;
    float FlipX = 1;  // -1 mirrors the bubble; its text stays readable
    std::string Message;
    bool UseLocalization = false;               // the message is a key for the localizer
    engine::Ref<engine::RectTransform> Marker;  // maybe: the bubble stays with it, wherever it goes
  };

  engine::Task<> Show(Param p, float delaySecond = 0);
  engine::Task<> Hide(bool instant);
  static std::string GetMessage(const Param& p);

  using LocalizedFunc = std::function<std::string(const std::string& key)>;
  static void RegisterLocalizer(LocalizedFunc localizer);

protected:
  void OnInstanceWake() override;
  void OnLateUpdate() override;

private:
  engine::Ref<engine::RectTransform> _rTrans;
  engine::Ref<engine::Label> _txtTip;
  engine::Ref<engine::CanvasGroup> _canvasGroup;
  float _durSecond = 0.25f;
  engine::Ref<engine::RectTransform> _marker;

  Orvo::UI::NewestWish _newest;
};

}  // namespace Sorvani::Tutorial
