#pragma once

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIAlert/AlertType.h"

namespace Orvo::UI {

class UIAlertEffectManager;

// One alert of the UIAlertEffectManager.
class UIAlertItemWithEffect : public engine::Component {
  COMPONENT(UIAlertItemWithEffect)
public:
  engine::Ref<UIAlertEffectManager> Manager;

  // The last text that isn't empty counts.
  void ShowFadeIn(float alertTimeShow, float startPositionY, AlertType type, const engine::Sprite* customIcon,
                  const std::vector<std::string>& data);
  // Fully visible, until it fades.
  engine::Routine Display(float displayTime, float fadeOutTime);
  // Ends it where it is, back to the pool.
  void OnDoneAlert();

protected:
  void OnWake() override;

private:
  void ApplyAlertIcon(const engine::Sprite* customIcon);
  void ShowFadeOut(float alertTimeShow);
  engine::CanvasGroup* FadeCanvasGroup();
  void KillTweens();

  engine::Ref<engine::Label> AlertMessage;
  engine::Color AlertNormalColor, AlertErrorColor;
  engine::Ref<engine::Image> _iconImage;
  engine::Ref<engine::CanvasGroup> _fadeCanvasGroup;
  float MOVE_HEIGHT = 80;

  bool _hasLoggedMissingCanvasGroup = false;
};

}  // namespace Orvo::UI
