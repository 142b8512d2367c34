#pragma once

#include "engine/describe/Describe.h"
#include "engine/scene/SceneEvent.h"
#include "frameworks/core/Utils/DateUtils.h"

// Include this where a record has dates. Their cells read "2024-03-01 18:30:00,250".
namespace engine::detail {

template <>
struct MakeType<Orvo::DateTime> {
  static const Type& Get();
};

}  // namespace engine::detail
