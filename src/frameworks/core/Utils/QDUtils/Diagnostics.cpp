/*
 * Writes the outcome of a check to the log as coloured text, and answers questions about the
 * device's memory and the build's number.
 */
#include "frameworks/core/Utils/QDUtils/Diagnostics.h"

#include "engine/app/Device.h"
#include "engine/base/Log.h"

namespace Orvo::QDUtils {

void Assert(bool expression, std::string_view msgLabel, const engine::Component* c) {
  // The placeholders are numbered because the fourth argument is printed first: the component's
  // type, or ASSERT without one.
  engine::Log::Info(fmt::format("<b><color=#0080ff>[{3}]</color></b> <i><color=#ffff00>{0}</color></i>: "
                                "<b><color={1}>{2}</color></b>",
                                msgLabel, expression ? "#00ff00" : "#ff5655", expression ? "OK" : "FAILED",
                                c ? c->GetType().ShortName() : "ASSERT"),
                    c);
}

bool IsLowPerformanceDevice() {
  // Exactly 1500 no longer counts as low.
  return engine::Device::MemoryMegabytes() < 1500;
}
int GetBuildNumber() {
  return engine::Device::VersionCode();
}

}  // namespace Orvo::QDUtils
