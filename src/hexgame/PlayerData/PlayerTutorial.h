/*
 * Keeps two flags, for the troops lesson and the skill tree lesson, in the model behind the
 * section "Tutorial". Each setter calls Save right after the change, so callers needn't.
 */
#pragma once

#include "frameworks/core/LocalPlayerData/PlayerBase.h"
#include "hexgame/PlayerData/PlayerModels.h"

namespace Tarnholm {

// Which lessons of the menu are over.
class PlayerTutorial : public Orvo::PlayerBase<TutorialModel> {
public:
  PlayerTutorial() : PlayerBase("Tutorial") {}

  bool IsCompleteTroops() const { return _model.Troops; }
  bool IsCompleteSkillTree() const { return _model.SkillTree; }
  void SetTroopsComplete(bool complete) {
    _model.Troops = complete;
    Save();
  }
  void SetSkillTreeComplete(bool complete) {
    _model.SkillTree = complete;
    Save();
  }
};

}  // namespace Tarnholm
