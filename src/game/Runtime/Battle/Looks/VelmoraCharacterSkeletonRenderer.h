#pragma once

#include "TDFramework/Looks/BattleSkeletonRenderer.h"

namespace Quillora {

class VelmoraCharacterSkeletonRenderer : public TD::BattleSkeletonRenderer {
  COMPONENT(VelmoraCharacterSkeletonRenderer)
public:
  void PlayVictory();

private:
  std::string _winName = "win";
};

}  // namespace Quillora
