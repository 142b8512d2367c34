#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/core/Utils/Singleton.h"
#include "frameworks/ui/UIHelpers.h"

// The hand and the speech bubble that point at something.

namespace Sorvani::Tutorial {

// The hand that taps on a point of the screen, or glides along a path to show a drag.
class TutorialHand : public Orvo::ManualSingletonMono<TutorialHand> {
  COMPONENT(TutorialHand)
public:
  struct TouchParam {
    engine::Vector2 ScreenPoint;
    float EulerAngleZ = 0;
    engine::Vector2 LocalScale{1, 1};  // a negative x mirrors the hand
    bool ShowCircle = false;
    engine::Ref<engine::RectTransform> Marker;  // maybe: the hand stays with it, wherever it goes
  };
  struct MovePoint {
    engine::Vector2 ScreenPoint;
    float EulerAngleZ = 0;
    engine::Vector2 LocalScale{1, 1};
  };
  struct MoveParam {
    std::vector<MovePoint> LstPoints;
    float DurSecond = 0.5f;  // from point to point
    bool IsLoop = true;      // ignored: the path is run once; show it again to repeat it
  };

  // Complete when the hand is there. A new show takes the place of one that still runs, which ends as
  // cancelled.
  engine::Task<> ShowTouch(TouchParam p, float delaySecond = 0);
  // Complete at the last point, where the hand stays until it is hidden. It turns as the first point says.
  engine::Task<> ShowMove(MoveParam p, float delaySecond = 0);
  void Hide();

protected:
  void OnInstanceWake() override;
  void OnLateUpdate() override;

private:
  void Begin(engine::Vector2 screenPoint, float degrees, engine::Vector2 scale, bool taps, bool circles);

  engine::Ref<engine::RectTransform> _rTrans;
  std::vector<engine::Ref<engine::SceneObject>> _lstObjCircles;
  engine::Ref<engine::RigGraphic> _animator;
  engine::Ref<engine::RectTransform> _marker;

  Orvo::UI::NewestWish _newest;
};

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
