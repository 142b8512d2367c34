/*
 * Declares tabs that answer to clicks themselves, without an engine button. A group keeps the
 * subscribed tabs and the current one, a tab carries its own selected flag and events, and an
 * effect holds a normal and a selected value for each thing it can change. The triggerEvent flag
 * is part of ChangeTab, Select and Deselect alike.
 */
#pragma once

#include "engine/scene/SceneEvent.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Pointer.h"

// Tabs, each with its content.

namespace Orvo::UI {

class UITabButton;

class UITabGroup : public engine::Component {
  COMPONENT(UITabGroup)
public:
  // Doesn't look for duplicates: a tab that subscribes twice is listed twice.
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
  // True means selected here, the reverse of UIQDTabBaseEffect::Play, where true means normal.
  void Play(bool selected);

private:
  engine::Ref<engine::Image> img;
  engine::Color normalImgColor = engine::Color::Black, selectedImgColor = engine::Color::Black;
  engine::Ref<engine::Label> text;
  engine::Color normalTextColor = engine::Color::Black, selectedTextColor = engine::Color::Black;
  engine::Ref<engine::RectTransform> moveObj;
  engine::Vector2 normalPos, selectedPos;
  engine::Ref<engine::SceneObject> scaleObj;
  // Starts at 1 on each axis, because a scale of zero would make the object vanish.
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
