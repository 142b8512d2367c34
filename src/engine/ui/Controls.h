#pragma once

#include "engine/scene/SceneEvent.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Pointer.h"

namespace engine {

// Base of what answers to taps. It reacts only while it and all groups above it are interactable.
class Selectable : public Component {
  COMPONENT(Selectable)
public:
  bool Interactable() const { return _interactable; }  // its own flag
  void SetInteractable(bool interactable);
  bool IsInteractable() const;  // with all groups above
  Graphic* TargetGraphic() const { return _targetGraphic; }

protected:
  void OnEnable() override;
  // Shows the state by tinting the target graphic.
  virtual void ShowState(bool pressed);

private:
  Ref<Graphic> _targetGraphic;
  Color _normalColor, _pressedColor, _disabledColor{0.78f, 0.78f, 0.78f, 1};
  bool _interactable = true;
};

class Button : public Selectable, public ClickListener, public PressListener {
  COMPONENT(Button)
public:
  SceneEvent OnClick;

  void OnPointerClick(const PointerEvent& event) override;
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
};

class ToggleGroup;

class Toggle : public Selectable, public ClickListener {
  COMPONENT(Toggle)
public:
  engine::Event<bool> OnChanged;

  bool IsOn() const { return _isOn; }
  void SetOn(bool on, bool notify = true);
  void OnPointerClick(const PointerEvent& event) override;

protected:
  void OnEnable() override;

private:
  Ref<Graphic> _checkmark;
  Ref<ToggleGroup> _group;
  bool _isOn = false;
};

// At most one of its toggles is on.
class ToggleGroup : public Component {
  COMPONENT(ToggleGroup)
public:
  bool AllowSwitchOff() const { return _allowSwitchOff; }

private:
  bool _allowSwitchOff = false;
};

class Slider : public Selectable, public PressListener, public DragListener {
  COMPONENT(Slider)
public:
  engine::Event<float> OnChanged;

  float Value() const { return _value; }
  // Clamped to the limits and rounded if it has whole numbers only.
  void SetValue(float value, bool notify = true);
  void SetLimits(float min, float max, bool wholeNumbers);
  float Min() const { return _min; }
  float Max() const { return _max; }
  float Part() const;  // 0 to 1
  RectTransform* FillRect() const { return _fillRect; }

  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent&) override {}
  void OnBeginDrag(const PointerEvent&) override {}
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent&) override {}

protected:
  void OnEnable() override;

private:
  Ref<RectTransform> _fillRect, _handleRect;
  float _min = 0, _max = 1, _value = 0;
  bool _wholeNumbers = false;
};

class Dropdown : public Selectable, public ClickListener {
  COMPONENT(Dropdown)
public:
  engine::Event<int> OnChanged;

  void SetOptions(std::vector<std::string> options);  // keeps the index within them
  const std::vector<std::string>& Options() const { return _options; }
  int Value() const { return _value; }
  void SetValue(int index, bool notify = true);
  void RefreshCaption();
  void OnPointerClick(const PointerEvent& event) override;  // opens the list, or closes it

private:
  Ref<Label> _caption;
  Ref<SceneObject> _itemTemplate, _list;
  std::vector<std::string> _options;
  int _value = 0;
};

class TextField : public Selectable, public ClickListener {
  COMPONENT(TextField)
public:
  engine::Event<const std::string&> OnChanged, OnSubmitted;

  const std::string& Text() const { return _text; }
  void SetText(std::string text, bool notify = true);
  bool HasFocus() const;
  void SetFocus(bool focus);
  void OnPointerClick(const PointerEvent& event) override;

protected:
  void OnUpdate() override;
  void OnDisable() override;

private:
  Ref<Label> _label, _hint;
  std::string _text;
  int _maxLength = 0;  // characters; 0: any
  bool _digitsOnly = false;
};

}  // namespace engine
