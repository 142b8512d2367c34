/*
 * A text field that keeps its text as UTF-8 bytes but limits it by characters. Text from code and
 * from keys goes through SetText() and is filtered there.
 */
#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Selectable.h"

namespace engine {

class Label;

// A line of text that the player types.
class TextField : public Selectable, public ClickListener {
  COMPONENT(TextField)
public:
  engine::Event<const std::string&> OnChanged, OnSubmitted;

  const std::string& Text() const { return _text; }
  void SetText(std::string text, bool notify = true);
  bool HasFocus() const;
  void SetFocus(bool focus);
  // A tap on a field that is not interactable takes the focus away if it had it.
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
  double _nextErase = 0;  // while the key is held
  bool _showsCaret = false;
};

}  // namespace engine
