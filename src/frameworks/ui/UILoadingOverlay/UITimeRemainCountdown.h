#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/ui/Label.h"

namespace Sorvani::UI {

// A label that counts down, second by second, and tells once when the time is over.
class UITimeRemainCountdown : public engine::Component {
  COMPONENT(UITimeRemainCountdown)
public:
  engine::Callback<void()> OnTimeOutCallback;

  void Setup(double second, std::string customTimeoutText = {}, engine::Callback<void()> cb = {});
  void SetText();

protected:
  void OnEnable() override { StartRoutine(Tick()); }

private:
  engine::Routine Tick();

  engine::Ref<engine::Label> _txtTime;
  bool _canTextTimeOutEmpty = false;         // else 00:00:00 without a text of its own
  bool _onlyShowDayForMoreThan1Day = false;  // 2d in place of 02d05h

  double _second = 0;
  std::string _customTimeoutText;
  bool _hasCalledCallback = false;
};

}  // namespace Sorvani::UI
