#pragma once

#include "engine/describe/Describe.h"
#include "engine/scene/SceneEvent.h"
#include "frameworks/core/Utils/DateUtils.h"

// Include this where a record has dates. Their cells read "2024-03-01 18:30:00,250".
template <>
struct engine::TextForm<Orvo::DateTime> {
  static constexpr std::string_view Format = "yyyy-MM-dd HH:mm:ss,fff";

  static bool Read(Orvo::DateTime& value, std::string_view text) {
    value = Orvo::DateUtils::ParseStringToDate(text, Format);
    return value != Orvo::DateUtils::ParseStringToDate("", Format);  // what it gives for no date
  }
  static std::string Write(const Orvo::DateTime& value) {
    return Orvo::DateUtils::DateToString(value, false, Format);
  }
};
