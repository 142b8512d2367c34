// Read once for all files: what nearly every one of them includes anyway.
#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <any>
#include <array>
#include <cmath>
#include <coroutine>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Log.h"
#include "engine/describe/Describe.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
