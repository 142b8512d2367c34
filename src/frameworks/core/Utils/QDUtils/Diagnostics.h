#pragma once

#include <string_view>

#include "engine/scene/Component.h"

namespace Orvo::QDUtils {

// Logs whether something holds that should; the game goes on.
void Assert(bool expression, std::string_view msgLabel = {}, const engine::Component* c = nullptr);
// Switched off: they compare nothing and log nothing.
template <class T>
void AssertEquals(const T& a, const T& b, std::string_view msgLabel = {},
                  const engine::Component* c = nullptr) {}
template <class T>
void AssertNotEquals(const T& a, const T& b, std::string_view msgLabel = {},
                     const engine::Component* c = nullptr) {}

// The device and the build.
bool IsLowPerformanceDevice();
int GetBuildNumber();

}  // namespace Orvo::QDUtils
