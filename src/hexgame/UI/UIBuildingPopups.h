#pragma once

#include <map>
#include <optional>
#include <string>

#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "hexgame/Config/BuildingTables.h"

// What the player can read of a building.

namespace Sorvani::Utils {
class ListItemGenerator;
}

namespace engine {
class Button;
class Image;
class Label;
}  // namespace engine

namespace Tarnholm {

class BuildingController;
struct BuildingUpgradeInfo;

// One value of a building: its picture, the number, and what the next star adds to it, as in "120 [+30]".
class UIBuildingStatsItem : public engine::Component {
  COMPONENT(UIBuildingStatsItem)
public:
  void Setup(BuildingStats stat, double value, double bonus = 0);
  std::string BuildValueText(double value, double bonus) const;

private:
  engine::Ref<engine::Label> _tmpStat;
  engine::Ref<engine::Image> _iconStat;
  engine::Ref<engine::Label> _txtName;  // what it is; none where there is no room
  std::map<BuildingStats, std::string> _names;
  bool _useColor = true;
  engine::Color _positiveColor{0.854902f, 1, 0.415686f, 1}, _negativeColor{1, 0.4f, 0.4f, 1};
};

// A building's picture with its kind. Castle and barracks also show their star.
class UIBuildingCard : public engine::Component {
  COMPONENT(UIBuildingCard)
public:
  void Setup(const std::string& id, int star, const ConfigBuildingRecord* config);

private:
  engine::Ref<engine::Image> _imgIcon;
  engine::Ref<engine::SceneObject> _levelTag;
  engine::Ref<engine::Label> _txtLevel;
  engine::Ref<engine::SceneObject> _tagMilitary, _tagEconomy, _tagWorkshop, _tagCastle;
};

// One way to show a building in the bubble. Derive from it for buildings that need a look of their own.
class UIBuildingInfoPanel : public engine::Component {
  COMPONENT(UIBuildingInfoPanel)
public:
  virtual bool CanShow(const BuildingController& building) const { return true; }
  virtual void Show(BuildingController& building) { Owner()->SetActive(true); }
  virtual void Hide() { Owner()->SetActive(false); }
};

// Its name, what it does, and its values as they are now.
class UIBuildingInfoStatsPanel : public UIBuildingInfoPanel {
  COMPONENT(UIBuildingInfoStatsPanel)
public:
  void Show(BuildingController& building) override;

private:
  engine::Ref<engine::Label> _txtName, _txtDesc;
  engine::Ref<engine::SceneObject> _buffDescPanel;
  engine::Ref<engine::Label> _txtBuffDesc;
  engine::Ref<UIBuildingCard> _card;
  engine::Ref<Sorvani::Utils::ListItemGenerator> _statsGenerator;
  std::string _starFormat = " (Star {0})";
};

// Tells about the building that is being dragged, by the first panel that can.
class UIBuildingInfoBubble : public engine::Component {
  COMPONENT(UIBuildingInfoBubble)
public:
  void Show(BuildingController* building);  // none hides it
  void Hide() { Show(nullptr); }

private:
  engine::Ref<engine::SceneObject> _transContent;  // pops in
  std::vector<engine::Ref<UIBuildingInfoPanel>> _panels;
  engine::Tween _showTween;
};

// What a building does, and buttons to upgrade or sell it. The battle waits until that was read.
class UIBuildingUpgradePopup : public Orvo::UI::UIPopup {
  COMPONENT(UIBuildingUpgradePopup)
public:
  struct Param {
    engine::Ref<BuildingController> Building;  // one that stands on the board
    std::string BuildingId;                    // else one of this id
    int Star = 0;                              // at this star
    bool BaseStatsOnly = false;                // without what neighbours and perks add
    bool HideActionButtons = false;
  };

  void OnUpgradeClick();
  void OnSellClick();

protected:
  void OnShowing() override;
  void OnHidden() override;
  void OnUpdate() override;

private:
  void ApplyData();
  void ApplyPreviewData();
  void ShowTexts(const std::string& id, const std::string& description, const std::string& buff);
  void RefreshUpgrade();
  void ApplyButtons(const std::optional<BuildingUpgradeInfo>& upgrade);
  static void HoldBattle(const std::optional<BuildingUpgradeInfo>& upgrade);
  bool IsReady() const;  // for an upgrade or a sale
  std::optional<BuildingUpgradeInfo> NextUpgrade() const;

  engine::Ref<engine::Label> _txtName, _txtDesc;
  engine::Ref<engine::SceneObject> _buffRoot;
  engine::Ref<engine::Label> _txtBuffDesc;
  engine::Ref<UIBuildingCard> _card;
  engine::Ref<Sorvani::Utils::ListItemGenerator> _statsGenerator;
  engine::Ref<engine::SceneObject> _buttons, _objHint;  // the hint is how to buy it
  engine::Ref<engine::Button> _btnUpgrade, _btnSell;
  engine::Ref<engine::Label> _txtUpgradePrice, _txtSellPrice;

  Param _param;
};

}  // namespace Tarnholm
