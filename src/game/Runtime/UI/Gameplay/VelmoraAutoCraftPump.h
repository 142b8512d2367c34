#pragma once

#include <deque>
#include <string>

#include "engine/scene/SceneObject.h"
#include "game/Runtime/Data/VelmoraItem.h"

namespace Quillora {
class VelmoraPrototypeGame;
}

namespace Quillora::UI {

class VelmoraGameplayCraft;
class VelmoraGameplayPopup;

// Crafts on its own while the gameplay screen is shown: a batch at once, whose results are then played one by
// one. Where a spell collides with another one the new one is sold, unless the player wants to choose
// himself: for the rarities of his filter auto-craft waits until he has.
class VelmoraAutoCraftPump : public engine::Component {
  COMPONENT(VelmoraAutoCraftPump)
public:
  // What its button does: opens the settings, or stops it.
  void OnBtnAutoCraftClick();
  // Drops what has not been played yet. The text tells why.
  void StopAutoCraft(const std::string& resultText);

  // For the craft that is being played.
  bool ShouldDelayAutoSellPendingConflict(const VelmoraCraftResult& conflict) const;
  // Sells the crafted spell; false if the player is to decide.
  bool TryResolveAutoCraftConflict(const VelmoraCraftResult& conflict, int& soldGold);
  void HandleResultPlayed();

protected:
  void OnWake() override;
  void OnUpdate() override { TryProgressAutoCraft(); }
  void OnPause(bool paused) override;
  void OnQuit() override { TakeBackUnplayed(); }

private:
  VelmoraPrototypeGame* Game() const;
  void TryProgressAutoCraft();
  void AskAboutWaitingSpell();
  bool TryMakeBatch();
  void TakeBackUnplayed();

  engine::Ref<VelmoraGameplayPopup> _screen;
  engine::Ref<VelmoraGameplayCraft> _craft;
  std::deque<VelmoraCraftResult> _autoCraftPendingResults;
  bool _isNextTheFirstOfItsBatch = false;
  bool _hasBegun = false;
  double _nextAutoCraftAt = 0;  // real time
};

}  // namespace Quillora::UI
