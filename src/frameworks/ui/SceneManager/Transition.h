#pragma once

#include <string>

#include "engine/ui/Canvas.h"

namespace Orvo::UI {

// Changes to another scene behind a cover, which closes, waits until the new scene was drawn, and opens:
//
//   Transition::Load("scene_main");
//
// Its look is the template "Transition" in templates/ui/transition.json; a game has its own in a file of that
// name. This class fades it in and out.
class Transition : public engine::Component {
  COMPONENT(Transition)
public:
  // Closes `delay` seconds from now. While one runs, further wishes are ignored. A scene that doesn't exist
  // is logged, and nothing happens.
  static void Load(const std::string& scene, float delay = 0);
  static bool IsRunning();

protected:
  virtual float MoveSeconds() const { return _moveSeconds; }  // to close, and to open
  // How it stands that long after it began to.
  virtual void Pose(float seconds, bool closes);

private:
  engine::Routine Run(std::string scene, float delay);
  engine::Routine Move(bool closes);

  float _moveSeconds = 0.3f;
  // Closed for that long before the scenes change: whoever asked may still put away what it had open.
  float _closedSeconds = 0.55f;
};

}  // namespace Orvo::UI
