#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/scene/SceneEvent.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Pointer.h"
#include "frameworks/ui/UIButton/UIQDTab.h"
#include "frameworks/ui/UIHelpers.h"

// Tabs, each with its content, and toggles that are buttons.

namespace Orvo::UI {

class UITabButton;

class UITabGroup : public engine::Component {
  COMPONENT(UITabGroup)
public:
  void Subcribe(UITabButton* tab) { _listTabs.emplace_back(tab); }
  void ChangeTab(UITabButton* tab, bool triggerEvent);
  UITabButton* Current() const { return _current; }

private:
  std::vector<engine::Ref<UITabButton>> _listTabs;
  engine::Ref<UITabButton> _current;
};

// Gives a tab its normal or its selected look, all at once.
class UITabEffect : public engine::Component {
  COMPONENT(UITabEffect)
public:
  void Play(bool selected);

private:
  engine::Ref<engine::Image> img;
  engine::Color normalImgColor = engine::Color::Black, selectedImgColor = engine::Color::Black;
  engine::Ref<engine::Label> text;
  engine::Color normalTextColor = engine::Color::Black, selectedTextColor = engine::Color::Black;
  engine::Ref<engine::RectTransform> moveObj;
  engine::Vector2 normalPos, selectedPos;
  engine::Ref<engine::SceneObject> scaleObj;
  engine::Vector3 normalScale{1, 1, 1}, selectedScale{1, 1, 1};
  engine::Ref<engine::Image> imgSpr;
  const engine::Sprite* normalSprite = nullptr;
  const engine::Sprite* selectedSprite = nullptr;
};

// A tab that is selected by a tap, with events and a sound.
class UITabButton : public engine::Component, public engine::ClickListener {
  COMPONENT(UITabButton)
public:
  engine::SceneEvent onTabSelected, onTabDeselected;

  void OnPointerClick(const engine::PointerEvent& event) override;
  void Select(bool triggerEvent);
  void Deselect(bool triggerEvent);
  void ActiveMe();  // selects it without events
  bool IsSelected() const { return _isSelected; }

protected:
  void OnWake() override;
  void OnStart() override;

private:
  engine::Ref<UITabGroup> group;
  bool isDefault = false;
  std::string soundSelected = "Tap";

  engine::Ref<UITabEffect> _effect;
  bool _isSelected = false;
};

}  // namespace Orvo::UI

namespace Sorvani::UI {

// Ties tabs to their contents, and names the shown one by a member of T: the one whose number is its index.
// Derive a component from it for the T you need, and describe _tabs and _qdTglTabContents there.
template <class T>
class UITabController : public engine::Component {
public:
  engine::Event<T> OnTabShow;

  T CurTab() const { return _curTab; }
  void ShowTab(int tabIndex) {
    _tabs.at(static_cast<size_t>(tabIndex))->OnBaseClick();
    ShowTabContent(tabIndex);
  }
  void ShowTabContent(int tabIndex) {
    _curTab = static_cast<T>(tabIndex);
    _qdTglTabContents.at(static_cast<size_t>(tabIndex))->Show();
    OnTabShow(_curTab);
  }

protected:
  std::vector<engine::Ref<Orvo::UI::UIQDTab>> _tabs;
  std::vector<engine::Ref<Orvo::Utils::QDToggle>> _qdTglTabContents;

private:
  T _curTab{};
};

// A button that switches a toggle.
class UIToggleButton : public engine::Component {
  COMPONENT(UIToggleButton)
public:
  Orvo::UI::SceneValueEvent<bool>& OnClickChange() { return _onClickChangeEvent; }  // with the new value

  void OnButtonClick();
  bool Interaction() const { return _interaction; }
  void SetInteraction(bool interaction) { _interaction = interaction; }
  bool Value() const { return _toggle && _toggle->IsOn(); }
  void SetValue(bool value);  // only the toggle's own listeners hear of it

private:
  engine::Ref<engine::Toggle> _toggle;
  Orvo::UI::SceneValueEvent<bool> _onClickChangeEvent;
  bool _interaction = true;
};

}  // namespace Sorvani::UI
