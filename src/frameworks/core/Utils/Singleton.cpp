#include "frameworks/core/Utils/Singleton.h"

#include <set>

namespace Orvo {

DESCRIBE(GlobalData) {}

namespace {

std::set<std::string> cache;
const engine::ProcessState forgetSingleton([] { cache.clear(); });

}  // namespace

void GlobalData::OnWake() {
  if (cache.insert(Name()).second) {
    engine::World::KeepAcrossScenes(Owner());
    return;
  }
  // Switched off at once, so that the components behind this one never wake.
  Owner()->SetActive(false);
  engine::Destroy(Owner());
}

}  // namespace Orvo
