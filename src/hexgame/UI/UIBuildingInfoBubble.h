#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"

namespace engine {
class Label;
}
namespace Sorvani::Utils {
class ListItemGenerator;
}

namespace Tarnholm {

class BuildingController;
class UIBuildingCard;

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

}  // namespace Tarnholm
