#pragma once

#include <string>
#include <vector>

#include "engine/describe/Describe.h"

namespace TD {
class VisualEffectObject;
}

namespace Quillora {

// What is left of those who died in a stage.
class DeathStains {
  DESCRIBED(DeathStains)
public:
  void SpawnDeathStain(engine::Vector3 worldPosition);
  void ClearDeathStainEffects();

private:
  std::string _deathStainVisualEffectId = "DeathBloodStain";
  float _deathStainOffsetY = -0.35f;  // from the unit's place

  std::vector<engine::Ref<TD::VisualEffectObject>> _deathStainEffects;
  bool _missingDeathStainEffectWarningLogged = false;
};

}  // namespace Quillora
