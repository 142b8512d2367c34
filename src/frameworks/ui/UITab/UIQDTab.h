#pragma once

#include "engine/ui/Button.h"
#include "frameworks/ui/UIButton/UIButton.h"

namespace Orvo::UI {

class UIQDTab;

// Switches a tab between its normal look and that of the current tab.
class UIQDTabBaseEffect : public engine::Component {
  COMPONENT(UIQDTabBaseEffect)
public:
  void Play(bool enable) { enable ? Enable() : Disable(); }
  virtual void Enable() {}   // normal
  virtual void Disable() {}  // current
};

class UIQDTabGroup : public engine::Component {
  COMPONENT(UIQDTabGroup)
public:
  UIQDTab* Current() const { return current; }
  void ChangeTab(UIQDTab* tab);

private:
  engine::Ref<UIQDTab> current;
};

// A tab whose button can't be pressed while it is the current one of its group.
class UIQDTab : public engine::Component {
  COMPONENT(UIQDTab)
public:
  // Selects this tab.
  void OnBaseClick();
  bool IsCurrentTab() const { return _button && !_button->Interactable(); }
  bool Interaction() const { return _button && _button->Interactable(); }
  void SetInteraction(bool interaction);

protected:
  void OnWake() override;

private:
  void FindButton(bool listen);

  engine::Ref<UIQDTabGroup> group;
  engine::Ref<UIQDTabBaseEffect> effect;
  bool isDefault = false;  // selected from the beginning
  // A tap selects the tab. A scene that sets `btn` decides itself what a tap does.
  bool autoAddListener = true;
  engine::Ref<engine::Button> btn;
  engine::Ref<UIButton> btnQd;

  engine::Ref<engine::Button> _button;  // `btn`, or the one on the same object
};

// Selects tabs by number.
class UIQDTabController : public engine::Component {
  COMPONENT(UIQDTabController)
public:
  void RegisterTab(UIQDTab* tab);
  void ShowTab(int index);

private:
  std::vector<engine::Ref<UIQDTab>> _lstTabs;
};

}  // namespace Orvo::UI
