#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

namespace Quillora {
class VelmoraPrototypeGame;
}

namespace Quillora::UI {

class CraftQuestions;
class VelmoraGameplayCraft;

// Crafts on its own while the gameplay screen is shown: a batch at once, whose results are then shown one by
// one. It waits for whatever the player has to see or to decide meanwhile.
//
// A batch is paid for when it is made. If the player stops it, or leaves the screen, the spells that he
// hasn't seen are refunded.
class VelmoraAutoCraftPump : public engine::Component {
  COMPONENT(VelmoraAutoCraftPump)
public:
  // What its button does: opens the settings, or stops it.
  void OnBtnAutoCraftClick();
  // Called by the screen, in each frame in which it is shown.
  void TryProgressAutoCraft();
  void Rest(float seconds);  // so that no window comes meanwhile
  void ResumeAutoCraftAfterSellResolution() { TryProgressAutoCraft(); }
  // `resultText` tells the player why.
  void StopAutoCraft(const std::string& resultText);

protected:
  void OnWake() override;

private:
  VelmoraPrototypeGame* Game() const;

  engine::Ref<VelmoraGameplayCraft> _craft;
  engine::Ref<CraftQuestions> _questions;
  bool _runs = false;
  double _nextAutoCraftAt = 0;  // real time
};

}  // namespace Quillora::UI
