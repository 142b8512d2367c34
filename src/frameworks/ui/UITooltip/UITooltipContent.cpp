/*
 * Fills the labels of a tooltip content from an untyped parameter. Each Show switches its object
 * on first and then unpacks the std::any: the expected type is written to the labels, an empty one
 * is logged, and another type throws. The two kinds with a button keep their parameter, so that a
 * later click can close the tooltip and run the action.
 */
#include "frameworks/ui/UITooltip/UITooltipContent.h"

#include <stdexcept>

#include "engine/base/Log.h"
#include "frameworks/ui/UITooltip/UITooltip.h"

namespace Sorvani::UI {

using namespace engine;

DESCRIBE(UITooltipContent) {
  FIELDS(_rTrans);
}
DESCRIBE(UITooltipText) {
  BASE(UITooltipContent);
  FIELDS(_txt);
}
DESCRIBE(UITooltipTextButton) {
  BASE(UITooltipContent);
  FIELDS(_lblMessage, _lblButtonText);
  METHODS(OnClick);
}
DESCRIBE(UITooltipMessage) {
  BASE(UITooltipContent);
  FIELDS(_lblTitle, _lblMessage, _lblButtonText);
  METHODS(OnClick);
}

namespace {

void Write(const Ref<Label>& label, const std::string& text) {
  if (label) label->SetText(text);
}

// None, with an error in the log, if nothing was given.
template <class T>
const T* Read(const std::any& param, const Component* content) {
  // The pointer form of any_cast gives null instead of throwing, so an empty value and one of a
  // wrong type can be told apart below.
  if (const T* found = std::any_cast<T>(&param)) return found;
  if (param.has_value())
    throw std::invalid_argument("a tooltip was given what it can't show: " + content->Name());
  Log::Error("Param is null", content);
  return nullptr;
}

void Answer(const Callback<void()>& onClick) {
  // onClick refers into the content's _param, which a new Show overwrites. The copy keeps the
  // action whole if it, or the closing, shows the same content again.
  Callback<void()> action = onClick;
  if (UITooltip* tooltip = UITooltip::Instance()) tooltip->OnBtnOverlayClick();
  if (action) action();
}

}  // namespace

void UITooltipText::Show(const std::any& param) {
  Owner()->SetActive(true);
  // A bare literal lies in the std::any as const char*, which a cast to std::string doesn't find.
  if (auto* literal = std::any_cast<const char*>(&param)) return Write(_txt, *literal);
  if (const std::string* text = Read<std::string>(param, this)) Write(_txt, *text);
}

void UITooltipTextButton::Show(const std::any& param) {
  Owner()->SetActive(true);
  // Cleared before reading, so that after an empty or wrong parameter the button can't run the
  // action of an earlier tooltip.
  _param = {};
  const Param* given = Read<Param>(param, this);
  if (!given) return;
  _param = *given;
  Write(_lblMessage, _param.Message);
  Write(_lblButtonText, _param.ButtonText);
}

void UITooltipTextButton::OnClick() {
  Answer(_param.OnClick);
}

void UITooltipMessage::Show(const std::any& param) {
  Owner()->SetActive(true);
  _param = {};
  const Param* given = Read<Param>(param, this);
  if (!given) return;
  _param = *given;
  Write(_lblTitle, _param.Title);
  Write(_lblMessage, _param.Message);
  Write(_lblButtonText, _param.ButtonText);
}

void UITooltipMessage::OnClick() {
  Answer(_param.OnClick);
}

}  // namespace Sorvani::UI
