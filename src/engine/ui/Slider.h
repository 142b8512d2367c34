#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointer.h"

// Controls in which the player sets, chooses or writes a value.

namespace engine {

class Label;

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
  bool WholeNumbers() const { return _wholeNumbers; }
  float Part() const;  // 0 to 1
  RectTransform* FillRect() const { return _fillRect; }

  void OnPointerDown(const PointerEvent& event) override { Follow(event); }
  void OnPointerUp(const PointerEvent&) override {}
  void OnBeginDrag(const PointerEvent&) override {}
  void OnDrag(const PointerEvent& event) override { Follow(event); }
  void OnEndDrag(const PointerEvent&) override {}

protected:
  void OnEnable() override;

private:
  void Follow(const PointerEvent& event);
  void ShowValue();

  // Each lies in a parent of its own, whose width is the slider's range. A fill image of type Filled is
  // filled, any other is stretched.
  Ref<RectTransform> _fillRect, _handleRect;
  float _min = 0, _max = 1, _value = 0;
  bool _wholeNumbers = false;
};

// A drop-down: shows the chosen text, and all of them once it is tapped.
class Dropdown : public Selectable, public ClickListener {
  COMPONENT(Dropdown)
public:
  engine::Event<int> OnChanged;

  void SetOptions(std::vector<std::string> options);  // keeps the index within them
  const std::vector<std::string>& Options() const { return _options; }
  int Value() const { return _value; }  // -1 without options
  void SetValue(int index, bool notify = true);
  void RefreshCaption();
  bool IsOpen() const { return _list && _list->IsActive(); }
  void OnPointerClick(const PointerEvent& event) override;  // opens the list, or closes it

protected:
  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override;

private:
  void Open();
  void Close();

  Ref<Label> _caption;
  // Shown while the drop-down is open. The list contains the template of its entries, a button with a text.
  // It is drawn in hierarchy order, so what comes later lies over it.
  Ref<SceneObject> _itemTemplate, _list;
  std::vector<Ref<SceneObject>> _items;
  std::vector<std::string> _options;
  int _value = 0;
};

// A line of text that the player types.
class TextField : public Selectable, public ClickListener {
  COMPONENT(TextField)
public:
  engine::Event<const std::string&> OnChanged, OnSubmitted;

  const std::string& Text() const { return _text; }
  void SetText(std::string text, bool notify = true);
  bool HasFocus() const;
  void SetFocus(bool focus);
  void OnPointerClick(const PointerEvent&) override { SetFocus(IsInteractable()); }

protected:
  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override;

private:
  std::string Accepted(std::string_view text) const;
  void ShowText();

  Ref<Label> _label, _hint;
  std::string _text;
  int _maxLength = 0;  // characters; 0: any
  bool _digitsOnly = false;
  double _nextErase = 0;  // when the next character goes while the erase key is held
  bool _showsCaret = false;
};

}  // namespace engine
