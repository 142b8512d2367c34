#pragma once

#include <map>
#include <span>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/Config/PerkTables.h"
#include "hexgame/Config/TroopTables.h"

namespace Tarnholm {

// A perk that can still be offered, with its weight.
struct PerkRateData {
  RogueliteChoiceId Id = RogueliteChoiceId::None;
  float Rate = 0;
};

// A perk that the player has taken.
struct PerkBuff {
  RogueliteChoiceId Id = RogueliteChoiceId::None;
  int Star = 0;  // times taken
  float Value = 0;
  int MaxStar = 0;
};

// The perks of one battle: experience from kills raises the level, each level offers three of them, and one
// of these is taken. The getters tell what all taken perks add, as fractions unless said otherwise.
class BuffManager : public engine::Component {
  COMPONENT(BuffManager)
public:
  engine::Event<int> OnRogueliteAddExp;  // how much was added

  static BuffManager* InBattle();  // or none

  void Setup(int stage);              // begins anew; 0 offers the perks of every stage
  void Finish() { _isInit = false; }  // nothing is added any more
  void AddRogueliteExp(int exp);
  int TotalExp() const { return _rogueliteExp; }
  int Level() const { return _rogueliteLevel; }
  void AddToken(int amount);  // battle gold

  // Draws different perks that help the town; fewer if there aren't that many. One that is plainly weaker
  // than another of them only comes if nothing else is left.
  std::vector<RogueliteChoiceId> RandomLstPerk(int count) const;
  // Draws from the first rarity as long as its perks are a real choice, then from the next.
  std::vector<RogueliteChoiceId> RandomLstPerkByRarityPriority(
      int count, std::span<const RogueliteChoiceRarity> priority) const;
  // Whether the town as it stands has any use for it: an army mostly of those troops, a castle that can still
  // grow, gold that is short. Perks that pay little by little only help early, later only those that pay much
  // at once.
  bool HelpsTown(RogueliteChoiceId id) const;
  float GainFrom(RogueliteChoiceId id) const;  // what taking it once more adds
  void AddPerk(RogueliteChoiceId id);
  // Goes on with what an earlier battle had come to: experience, and how often each perk was taken.
  void GoOnFrom(int exp, const std::map<RogueliteChoiceId, int>& perks);

  const std::map<RogueliteChoiceId, PerkBuff>& AllPerks() const { return _dctPerks; }
  const PerkBuff* GetPerkBuff(RogueliteChoiceId id) const;
  float GetPerkBuffValue(RogueliteChoiceId id) const;
  // What the three rarities of a perk give together, beginning with its rare one.
  float SumFrom(RogueliteChoiceId rare) const;

  float GetTroopHpBonus() const;
  float GetTroopHpBonus(UnitClass unitClass) const;  // on top of the one for all
  float GetTroopAttackBonus() const;
  float GetTroopAttackBonus(UnitClass unitClass) const;
  float GetBuildingSpawnSpeedBonus() const;
  float GetBarracksSpawnSpeedBonus(BuildingId id) const;
  float GetBuildingHpBonus() const;
  int GetTokenPerUpgradeBonus() const;  // amounts
  int GetExpPerUpgradeBonus() const;
  int GetTokenPer20sBonus() const;

protected:
  void OnUpdate() override;

private:
  std::vector<PerkRateData> Gifts() const;
  float NextValue(RogueliteChoiceId id) const;  // as its card shows it
  // Whether two perks are a real choice: they do different things, and the rarer one doesn't show a smaller
  // percentage.
  bool IsChoice(RogueliteChoiceId id, RogueliteChoiceId other) const;
  std::vector<RogueliteChoiceId> Draw(int count, const std::vector<std::vector<PerkRateData>>& pools) const;
  const PerkBuff* Take(RogueliteChoiceId id);  // none if there is no more of it

  std::map<RogueliteChoiceId, PerkBuff> _dctPerks;
  std::vector<PerkRateData> _lstPerkRate;
  int _rogueliteExp = 0;
  int _rogueliteLevel = 1;
  bool _isInit = false;
  float _tokenTimer = 0;
};

}  // namespace Tarnholm
