/*
 * Declares the troops screen and its cards. A card knows its config record and whether the troop
 * is open, and passes clicks to the screen. The screen alone holds the selection, so marking and
 * unmarking cards goes through ChangeSelectedTroop.
 */
#pragma once

#include <vector>

#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIButton/UIQDTab.h"
#include "frameworks/ui/UIHelpers.h"
#include "hexgame/Config/TroopTables.h"
#include "hexgame/Menu/TabBarGlobalManager.h"

namespace Tarnholm {

class UITroopsPopup;

// A troop's card: its level, or the stage that brings it.
class UITroopsItem : public engine::Component {
  COMPONENT(UITroopsItem)
public:
  bool IsUnlocked() const { return _isUnlocked; }
  // Valid only after Setup, as there is no record before.
  const ConfigTroopUnlockRecord& Record() const { return *_record; }
  void Setup(const ConfigTroopUnlockRecord& record);
  // The part of Setup that hangs on coins, kept apart so that a coin change needn't set up the
  // whole card and lose its selection.
  void RefreshUpgradeNoti();
  void SetSelected(bool selected) { _objSelected->SetActive(selected); }
  void OnClick();

private:
  engine::Ref<UITroopsPopup> _popup;
  engine::Ref<engine::Image> _icon, _card;
  const engine::Sprite* _spriteCard = nullptr;
  const engine::Sprite* _spriteCardLocked = nullptr;
  engine::Ref<engine::SceneObject> _objUnlock, _objLock, _objSelected, _objNoti;
  engine::Ref<engine::Label> _txtStageUnlock, _txtLevel;
  engine::Color _colorLevel{1, 1, 1, 1}, _colorMaxLevel{1, 0.886f, 0.478f, 1};

  // Points into the config table and isn't owned.
  const ConfigTroopUnlockRecord* _record = nullptr;
  // Taken at Setup and not updated by itself; a new stage shows at the next Setup.
  bool _isUnlocked = false;
};

// The player's troops, "Troops": each gets stronger for coins.
class UITroopsPopup : public TabScreen {
  COMPONENT(UITroopsPopup)
public:
  // Ignores null and locked cards. Choosing the selected card again is allowed and redraws its
  // panel.
  void ChangeSelectedTroop(UITroopsItem* troopItem);
  void OnBtnUpgrade();

protected:
  void OnInit() override;
  void OnShowing() override;
  void OnEnable() override;
  void OnDisable() override;

private:
  void OnCurrencyChange(double oldValue, double newValue);
  void DisplayTroopInfo();
  void ShowStats(TroopId id, int level);
  // Loads the figure and restarts its animation, so it is called only when the troop changes or no
  // rig is there.
  void ShowTroop(TroopId id);
  void RefreshBonusTextAnim(bool isEnoughCost);

  engine::Ref<Sorvani::Utils::ListItemGenerator> _troopGenerator;
  engine::Ref<Orvo::Utils::QDToggle> _stgUpgrade, _stgMax;  // the button, or why there is none
  engine::Ref<engine::Image> _imgMax;
  engine::Ref<engine::SceneObject> _objMaxLevel;
  engine::Ref<engine::ParticleGraphic> _upgradeParticle;
  engine::Ref<engine::RigGraphic> _unitRenderer;
  engine::Ref<engine::Label> _txtName, _txtLevel, _txtHp, _txtHpBonus, _txtAttack, _txtAttackBonus, _txtMax,
      _txtCost, _txtFromStage;
  engine::Ref<engine::Button> _upgradeButton;
  engine::Color _colorEnoughCost{1, 1, 1, 1}, _colorNotEnoughCost{1, 0.35f, 0.35f, 1};

  // Filled anew on each showing; the cards come from the generator.
  std::vector<UITroopsItem*> _troopsItems;
  // Stays empty until an open card is chosen, so its users test it first.
  engine::Ref<UITroopsItem> _currentSelectedTroop;
};

}  // namespace Tarnholm
