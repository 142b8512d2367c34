#pragma once

#include "engine/scene/SceneObject.h"
#include "game/Runtime/Data/VelmoraDefine.h"

namespace Quillora {

class VelmoraPrototypeGame;

// Plays the game as a player does who taps whatever he can: crafts while he has essence, keeps the stronger
// spell, takes the idle reward and improves the spell book. For tests, long runs and pictures.
class SimplePlayer : public engine::Component {
  COMPONENT(SimplePlayer)
public:
  static constexpr float PersonsPace = 5;  // seconds for a craft, with the choice after it
  static SimplePlayer* Begin(float secondsPerCraft = PersonsPace);  // in the running scene; there is one
  static void End();

protected:
  void OnUpdate() override;

private:
  static void Craft(VelmoraPrototypeGame& game);
  static void ImproveBook(VelmoraPrototypeGame& game);

  float _secondsPerCraft = PersonsPace, _sinceCraft = 0;
};

}  // namespace Quillora
