/*
 * Draws a badge from a notice: the status picks the sprite, and None or a null notice switches the
 * whole object off.
 */
#include "frameworks/ui/UINotice.h"

namespace Sorvani::UI {

DESCRIBE(UINoticeBadge) {
  FIELDS(_imgIcon, _txt, _sprGreen, _sprYellow, _sprRed, _runInAwake);
}
DESCRIBE(UINoticeItemString) {
  BASE(UINoticeBadge);
  FIELDS(Trigger);
}

void UINoticeBadge::Show(const NoticeInfo* info) {
  NoticeStatus status = info ? info->Status : NoticeStatus::None;
  // Comes before the null check, so that a key without a state hides its badge too.
  Owner()->SetActive(status != NoticeStatus::None);
  if (!info) return;
  if (_txt) _txt->SetText(std::to_string(info->Number));
  if (!_imgIcon) return;
  if (status == NoticeStatus::Green) _imgIcon->SetSprite(_sprGreen);
  if (status == NoticeStatus::Yellow) _imgIcon->SetSprite(_sprYellow);
  if (status == NoticeStatus::Red) _imgIcon->SetSprite(_sprRed);
}

}  // namespace Sorvani::UI
