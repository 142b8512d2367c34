/*
 * Adds a victory to the battle skeleton; with an empty _winName, PlayVictory does nothing.
 */
#pragma once

#include "TDFramework/Looks/BattleSkeletonRenderer.h"

namespace Quillora {

class VelmoraCharacterSkeletonRenderer : public TD::BattleSkeletonRenderer {
  COMPONENT(VelmoraCharacterSkeletonRenderer)
public:
  void PlayVictory();

protected:
  void OnDisable() override;

private:
  std::string _winName = "win";
};

}  // namespace Quillora
