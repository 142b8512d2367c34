#pragma once

#include <string>
#include <string_view>

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Quillora::UI {

// Covers the screen with black and one line of text while the battle moves elsewhere, and goes by itself. It
// only catches taps while it is fully shown. Counts real time.
class VelmoraGameplayLoadingOverlay : public engine::Component {
  COMPONENT(VelmoraGameplayLoadingOverlay)
public:
  bool HasValidReferences() const { return _fadeGroup && _imgLoadingBlackLayer && _txtLoadingInfo; }
  float TotalDisplayDuration() const;  // seconds from the show to the end of the fade
  // Again while it is shown: it stays, with the new text. `fromDark`: there was nothing to be seen before.
  // With a tip below it stays longer.
  void Show(std::string_view loadingText, bool fromDark = false, const std::string& tip = {});
  bool IsShown() const { return _running.IsRunning(); }
  void HideImmediate();

protected:
  void OnDisable() override { HideImmediate(); }

private:
  engine::Routine ShowThenHide();
  engine::Routine Fade(bool show);
  void SetBlocking(bool blocks);

  engine::Ref<engine::CanvasGroup> _fadeGroup;
  engine::Ref<engine::Image> _imgLoadingBlackLayer;
  engine::Ref<engine::Label> _txtLoadingInfo, _txtTip;
  float _loadingFadeDuration = 0.2f;
  float _loadingAutoHideDelay = 1, _tipSeconds = 1.5f;

  engine::RoutineHandle _running;
};

}  // namespace Quillora::UI
