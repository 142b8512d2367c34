#pragma once

#include <deque>
#include <optional>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "hexgame/Config/PerkTables.h"

namespace Tarnholm {

// The perk choices that the player has earned and not yet made, as they are kept with his battle.
struct EarnedPerkChoices {
  std::vector<PerkSource> Choices;
  std::vector<RogueliteChoiceId> Offers;  // the perks that are on offer for the first choice
  DESCRIBED(EarnedPerkChoices)
};

// Shows the earned choices one after the other. The battle stands still for each, and goes on for a while in
// between. They wait for announcements and while a gate is about to fall.
class PerkChoices : public engine::Component {
  COMPONENT(PerkChoices)
public:
  void Begin(const EarnedPerkChoices& earned = {});
  void Add(PerkSource source);
  void WaitFor(float seconds);  // while something is being announced
  void Finish();                // drops all choices that are left

  // None in the moment in which a choice is being made.
  std::optional<EarnedPerkChoices> Earned() const;

protected:
  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override;

private:
  void TryShowNext();
  void HandleClosed();
  int CountLevelsToCome() const;  // that the experience bar is still gliding to
  bool IsGateFalling() const;     // any moment now

  std::deque<PerkSource> _pending;
  std::vector<RogueliteChoiceId> _offers;  // from an earlier run, for the first choice
  std::optional<PerkSource> _shown;
  double _touchedAt = -1;             // real time, while the battle was going on
  int _levels = 0;                    // perk levels whose choices have come so far
  float _untilNext = 0, _waited = 0;  // seconds of battle
};

}  // namespace Tarnholm
