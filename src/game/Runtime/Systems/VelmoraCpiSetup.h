#pragma once

#include <string>
#include <vector>

#include "engine/describe/Describe.h"

namespace Quillora {

class VelmoraBattleManager;
class VelmoraInventorySystem;

struct CpiSpellSetup {
  int SlotIndex = -1;  // -1: that of its element
  std::string SpellId;
  int Level = 1;
  DESCRIBED(CpiSpellSetup)
};

// How a scene for advertising begins: with these spells, at this stage. In other scenes it changes nothing.
class VelmoraCpiSetup {
  DESCRIBED(VelmoraCpiSetup)
public:
  bool IsCPI() const { return _isCPI; }
  void Apply(VelmoraInventorySystem& inventory, VelmoraBattleManager* battle) const;

private:
  void ApplyCpiInitialSpells(VelmoraInventorySystem& inventory) const;

  bool _isCPI = false;
  int _cpiStartChapter = 1, _cpiStartStage = 1;
  bool _cpiOverrideInitialSpells = false;
  int _cpiEquippedSlotIndex = -1;  // -1: the first that has a spell
  std::vector<CpiSpellSetup> _cpiInitialSpells;
  bool _cpiUseScriptedCraftOrder = false;
  bool _cpiLoopScriptedCraftOrder = false;
  std::vector<std::string> _cpiScriptedCraftSpellIds;
};

}  // namespace Quillora
