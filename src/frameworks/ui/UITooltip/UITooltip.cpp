/*
 * Keeps one frame from _lstPos and one content, instantiated from the database, as the current
 * tooltip. Show() retires the former content and frame before it sets the new ones;
 * OnBtnOverlayClick() tells the frame to hide and clears _isActive. _curPosition stays set after
 * closing, which is why Show() asks _isActive too.
 */
#include "frameworks/ui/UITooltip/UITooltip.h"

#include "engine/base/Log.h"
#include "frameworks/core/Utils/QDUtils/Objects.h"

namespace Sorvani::UI {

using namespace engine;

DESCRIBE(UITooltipDatabase) {
  FIELDS(_lstContents);
}
DESCRIBE(UITooltip) {
  FIELDS(_lstPos, _objOverlay, _database);
  METHODS(OnBtnOverlayClick);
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
  // The position's number picks the frame; at() throws if there is none.
  UITooltipPosition* frame = _lstPos.at(static_cast<size_t>(pos));
  // One that was opened before makes room.
  if (_isActive && _curPosition && _curPosition != frame) _curPosition->Hide();
  _curPosition = frame;
  frame->Show(setting);
  _curContent = GetContent(contentType);
  _objOverlay->SetActive(true);
  _isActive = true;
  // Frame and overlay are already set up here, so the overlay can still close a tooltip without
  // content.
  if (!_curContent) return Log::Error("Not found tooltip content " + contentType, this);
  _curContent->Owner()->SetActive(true);
  _curContent->Show(message);
  frame->AttachContent(_curContent);
}

UITooltipContent* UITooltip::GetContent(const std::string& name) {
  // Being a reference, it writes the new object into the map, where later calls with that name
  // find it.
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
