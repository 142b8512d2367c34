#pragma once

#include <span>
#include <string>
#include <utility>
#include <vector>

#include "engine/scene/SceneEvent.h"
#include "engine/time/Task.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Slider.h"
#include "frameworks/ui/UIItems/UIItem.h"

// Rows of items, and controls for several things at once.

namespace Sorvani::UI {

// A row of items, made from one template. Items are kept and used again.
class UIItemList : public engine::Component {
  COMPONENT(UIItemList)
public:
  // Small pictures may keep their native size; a forced refresh makes all items anew.
  void Setup(std::span<const ItemInfo> lstItems, bool needNativeSize = false, bool forceRefresh = false);
  void Setup(std::span<const engine::Sprite* const> spriteLst, bool needNativeSize = false,
             bool forceRefresh = false);
  // The items that the last Setup shows.
  const std::vector<engine::Ref<UIItem>>& ListItems() const { return _lstItems; }
  // All of them fly to their counters.
  engine::Task<> PlayJumpEffect();

private:
  template <class SetUp>
  void SetupEach(size_t count, bool needNativeSize, bool forceRefresh, SetUp setUp);
  void DestroyItems();

  engine::Ref<engine::SceneObject> _transContainer;
  engine::Ref<UIItem> _templateItem;  // in the container
  engine::Ref<engine::LayoutGroup> _layoutGroup;

  std::vector<engine::Ref<UIItem>> _lstItems;
};

// Locks and unlocks several controls at once.
class UIListSelectedInteraction : public engine::Component {
  COMPONENT(UIListSelectedInteraction)
public:
  bool Interactable() const { return _interactable; }
  void SetInteractable(bool interactable);
  // It stays as it is until the next change.
  void AddSelectable(engine::Selectable* selectable) { _lstUISelectable.emplace_back(selectable); }
  void RemoveSelectable(engine::Selectable* selectable);

private:
  std::vector<engine::Ref<engine::Selectable>> _lstUISelectable;
  bool _interactable = true;
};

}  // namespace Sorvani::UI

namespace Orvo::UI {

// Tells once when a pointer has been held on its element for a while. Counts game time.
class UILongPressEventTrigger : public engine::Component,
                                public engine::PressListener,
                                public engine::HoverListener {
  COMPONENT(UILongPressEventTrigger)
public:
  float durationThreshold = 1;
  engine::SceneEvent onLongPress;

  void OnPointerDown(const engine::PointerEvent& event) override;
  void OnPointerUp(const engine::PointerEvent&) override { _isPointerDown = false; }
  void OnPointerEnter(const engine::PointerEvent&) override {}
  void OnPointerExit(const engine::PointerEvent&) override { _isPointerDown = false; }

protected:
  void OnUpdate() override;
  void OnDisable() override { _isPointerDown = false; }

private:
  bool _isPointerDown = false;  // and not told yet
  double _timePressStarted = 0;
};

}  // namespace Orvo::UI

namespace Sorvani::Utils {

// Lets a drop-down choose a member of an enumeration. Derive a component from it for the T you need, and
// describe _dropDown and _defaultValue there.
template <class T>
class UIDropDownEnum : public engine::Component {
public:
  // Fills in the members' names, once. From then on the options belong to this component.
  void Init() {
    if (std::exchange(_isInit, true) || !_dropDown) return;
    std::vector<std::string> names;
    for (const engine::Enumerator& member : engine::TypeOf<T>().Enumerators) {
      _lstValues.push_back(static_cast<T>(member.Value));
      names.emplace_back(member.Name);
    }
    _dropDown->SetOptions(std::move(names));
  }

  T Value() {
    Init();
    int index = _dropDown ? _dropDown->Value() : -1;
    return index < 0 ? _defaultValue : _lstValues[static_cast<size_t>(index)];
  }
  void SetValue(T value) {
    Init();
    for (size_t i = 0; i < _lstValues.size(); ++i) {
      if (_lstValues[i] != value) continue;
      _dropDown->SetValue(static_cast<int>(i));
      _dropDown->RefreshCaption();
    }
  }

protected:
  engine::Ref<engine::Dropdown> _dropDown;
  T _defaultValue{};

private:
  std::vector<T> _lstValues;
  bool _isInit = false;
};

}  // namespace Sorvani::Utils
