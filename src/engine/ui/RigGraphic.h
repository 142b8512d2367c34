#pragma once

#include "engine/graphics/RigPlayer.h"
#include "engine/ui/Graphic.h"

namespace engine {

// A rig on a canvas, standing at its object's position. 135 design pixels are one of its world units.
class RigGraphic : public Graphic {
  COMPONENT(RigGraphic)
public:
  RigPlayer& Player() { return _player; }
  void Draw(DrawList& list, const Look& look) override;

protected:
  void OnWake() override;
  void OnEnable() override;
  void OnUpdate() override;

private:
  const engine::Rig* _rig = nullptr;
  std::string _skin;  // one, or several upon each other: "Rider+Horse"
  std::string _startClip = "idle";
  bool _unscaledTime = true;
  RigPlayer _player;
};

}  // namespace engine
