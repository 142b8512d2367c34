#pragma once

#include <string>
#include <vector>

#include "engine/describe/Describe.h"

namespace Sorvani::UI {

enum class NoticeStatus { None, Green, Yellow, Red };
DESCRIBED_ENUM(NoticeStatus)

// What the badges of one key show.
struct NoticeInfo {
  NoticeStatus Status = NoticeStatus::None;  // None hides them
  int Number = 0;
  std::vector<std::string> Source;  // what AddInfo has counted
};

}  // namespace Sorvani::UI
