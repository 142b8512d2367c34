/*
 * Opens a tooltip from two parts: a frame chosen by Position and a content chosen by name.
 * UITooltip::Show() places the frame, finds or makes the content, fills it from a std::any and
 * attaches it; OnBtnOverlayClick() closes the frame again. Contents are kept by name and refilled
 * on each use, while frames grow and shrink by tweens. A content's button closes the tooltip
 * before its action runs.
 */
#include "frameworks/ui/UITooltip.h"

#include <stdexcept>

#include "engine/base/Log.h"
#include "frameworks/core/Utils/QDUtils.h"
#include "frameworks/core/Utils/RectTransformExtensions.h"
#include "frameworks/ui/UIHelpers.h"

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
DESCRIBE(UITooltipPosition) {
  FIELDS(_qdToggle, _rTrans, _rTransContent, _objBackground, _fromScale, _toScale, _duration);
}
DESCRIBE(UITooltipDatabase) {
  FIELDS(_lstContents);
}
DESCRIBE(UITooltip) {
  FIELDS(_lstPos, _objOverlay, _database);
  METHODS(OnBtnOverlayClick);
}

namespace {

void Write(const Ref<Label>& label, const std::string& text) {
  if (label) label->SetText(text);
}

// None, with an error in the log, if nothing was given.
template <class T>
const T* Read(const std::any& param, const Component* content) {
  // The type must match exactly: another type throws, while an empty std::any is logged and gives
  // null.
  if (const T* found = std::any_cast<T>(&param)) return found;
  if (param.has_value())
    throw std::invalid_argument("a tooltip was given what it can't show: " + content->Name());
  Log::Error("Param is null", content);
  return nullptr;
}

void Answer(const Callback<void()>& onClick) {
  // Copied because the action may open this kind of content again and overwrite the stored Param.
  // Closing comes first, so a tooltip that the action opens stays open.
  Callback<void()> action = onClick;
  if (UITooltip* tooltip = UITooltip::Instance()) tooltip->OnBtnOverlayClick();
  if (action) action();
}

}  // namespace

void UITooltipText::Show(const std::any& param) {
  Owner()->SetActive(true);
  // A string literal put into std::any is held as const char*, which the std::string cast would
  // not find.
  if (auto* literal = std::any_cast<const char*>(&param)) return Write(_txt, *literal);
  if (const std::string* text = Read<std::string>(param, this)) Write(_txt, *text);
}

void UITooltipTextButton::Show(const std::any& param) {
  Owner()->SetActive(true);
  // Cleared first, so the button doesn't run the former action when nothing usable was given.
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

void UITooltipPosition::Show(const PosSetting& setting) {
  // A shrink still running would hide the frame on completion.
  _tweener.Kill();
  Orvo::RectTransformExtensions::SetSize(_rTransContent, setting.Size);
  if (_objBackground) _objBackground->SetActive(setting.EnableBg);
  _rTrans->SetAnchoredPosition(Orvo::UI::AnchoredPointAt(_rTrans, setting.ScreenPoint));
  // Switching the toggle may turn this object off and on again, and OnDisable() kills the tween,
  // so the new one starts afterwards.
  _qdToggle->Show();
  _rTrans->Owner()->SetLocalScale({_fromScale, _fromScale, 1});
  _tweener = ScaleTo(_rTrans->Owner(), _toScale, _duration).SetEase(Ease::OutBack);
}

void UITooltipPosition::AttachContent(UITooltipContent* content) {
  RectTransform* rect = content->RTrans();
  rect->Owner()->SetParent(_rTransContent->Owner(), false);
  rect->Owner()->SetLocalScale(1);
  // Anchors at opposite corners with no offset or extra size stretch the content over
  // _rTransContent.
  rect->SetAnchors({0, 0}, {1, 1});
  rect->SetAnchoredPosition({});
  rect->SetSizeDelta({});
}

void UITooltipPosition::Hide() {
  _tweener.Kill();
  // The frame is hidden once it has shrunk; SetVisible() leaves the group's current toggle
  // unchanged.
  _tweener = ScaleTo(_rTrans->Owner(), _fromScale, _duration).OnComplete(this, [this] {
    _qdToggle->SetVisible(false);
  });
}

UITooltipContent* UITooltipDatabase::GetContent(std::string_view name) const {
  for (const Ref<UITooltipContent>& content : _lstContents) {
    if (content && content->Name() == name) return content;
  }
  return nullptr;
}

void UITooltip::OnInstanceWake() {
  for (const Ref<UITooltipPosition>& frame : _lstPos) {
    if (frame) frame->Owner()->SetActive(false);
  }
}

void UITooltip::Show(Position pos, const PosSetting& setting, const std::string& contentType,
                     const std::any& message) {
  if (_curContent) _curContent->Owner()->SetActive(false);
  // The enum's value is the index, Top being 1; at() throws if the list is too short.
  UITooltipPosition* frame = _lstPos.at(static_cast<size_t>(pos));
  // One that was opened before makes room.
  if (_isActive && _curPosition && _curPosition != frame) _curPosition->Hide();
  _curPosition = frame;
  frame->Show(setting);
  _curContent = GetContent(contentType);
  // Active even if the content isn't found, so that a tap can close the empty frame.
  _objOverlay->SetActive(true);
  _isActive = true;
  if (!_curContent) return Log::Error("Not found tooltip content " + contentType, this);
  _curContent->Owner()->SetActive(true);
  _curContent->Show(message);
  frame->AttachContent(_curContent);
}

UITooltipContent* UITooltip::GetContent(const std::string& name) {
  // A new name gets an empty entry, filled through this reference and reused by later calls.
  Ref<UITooltipContent>& content = _dctContent[name];
  if (!content) content = Orvo::QDUtils::InstantiateObject(_database.GetContent(name), Owner());
  return content;
}

void UITooltip::OnBtnOverlayClick() {
  _objOverlay->SetActive(false);
  if (!_curPosition) return;
  _curPosition->Hide();
  _isActive = false;
}

}  // namespace Sorvani::UI
