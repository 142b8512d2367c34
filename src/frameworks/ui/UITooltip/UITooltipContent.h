#pragma once

#include <any>
#include <string>

#include "engine/base/Callback.h"
#include "engine/ui/Label.h"

namespace Sorvani::UI {

// What stands in a tooltip. Each kind is made once, from a template of its name.
class UITooltipContent : public engine::Component {
  COMPONENT(UITooltipContent)
public:
  engine::RectTransform* RTrans() const { return _rTrans ? _rTrans.Get() : GetRect(); }
  // Throws if `param` is not what this kind shows.
  virtual void Show(const std::any& param) = 0;

private:
  engine::Ref<engine::RectTransform> _rTrans;
};

// A std::string.
class UITooltipText : public UITooltipContent {
  COMPONENT(UITooltipText)
public:
  void Show(const std::any& param) override;

private:
  engine::Ref<engine::Label> _txt;
};

// A text with a button, which closes the tooltip and then does what it is for.
class UITooltipTextButton : public UITooltipContent {
  COMPONENT(UITooltipTextButton)
public:
  struct Param {
    std::string Message, ButtonText;
    engine::Callback<void()> OnClick;
  };
  void Show(const std::any& param) override;
  void OnClick();

private:
  engine::Ref<engine::Label> _lblMessage, _lblButtonText;
  Param _param;
};

// The same with a title.
class UITooltipMessage : public UITooltipContent {
  COMPONENT(UITooltipMessage)
public:
  struct Param {
    std::string Title, Message, ButtonText;
    engine::Callback<void()> OnClick;
  };
  void Show(const std::any& param) override;
  void OnClick();

private:
  engine::Ref<engine::Label> _lblTitle, _lblMessage, _lblButtonText;
  Param _param;
};

}  // namespace Sorvani::UI
