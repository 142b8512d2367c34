/*
 * Lets the player edit one line of text while the field has the focus, which is a single reference
 * shared by all fields. Typed text and erasing both build a whole new text and pass it to
 * SetText(), so the filter and the length limit apply to the result. OnUpdate() does this only for
 * the focused field, and gives the focus up on an outside touch, Return or Escape.
 */
#include "engine/ui/TextField.h"

#include <cmath>

#include "engine/input/Input.h"
#include "engine/time/Time.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"

namespace engine {

DESCRIBE(TextField) {
  BASE(Selectable);
  FIELDS(_label, _hint, _text, _maxLength, _digitsOnly);
}

namespace {

constexpr double FirstRepeat = 0.4, NextRepeat = 0.04;  // of a held key

Ref<TextField> focused;

bool BeginsCharacter(char c) {
  return (c & 0xC0) != 0x80;
}

}  // namespace

void TextField::OnEnable() {
  Selectable::OnEnable();
  ShowText();
}

void TextField::OnDisable() {
  Selectable::OnDisable();
  // Does nothing if another field has the focus, so disabling this one does not take it away.
  SetFocus(false);
}

// What of it may stand in the field.
std::string TextField::Accepted(std::string_view text) const {
  std::string accepted;
  int length = 0;
  for (char c : text) {
    // The cast keeps bytes above 127, which may be negative as char, from passing for control
    // characters.
    if (static_cast<unsigned char>(c) < ' ' || c == 127) continue;
    if (_digitsOnly && (c < '0' || c > '9')) continue;
    if (BeginsCharacter(c) && ++length > _maxLength && _maxLength > 0) break;
    accepted += c;
  }
  return accepted;
}

void TextField::SetText(std::string text, bool notify) {
  text = Accepted(text);
  if (_text == text) return;
  _text = std::move(text);
  ShowText();
  if (notify) OnChanged(_text);
}

bool TextField::HasFocus() const {
  return focused.Get() == this;
}

void TextField::SetFocus(bool focus) {
  if (HasFocus() == focus) return;
  if (focus && focused) focused->SetFocus(false);
  focused = focus ? this : nullptr;
  Input::SetWantsText(focus);
  ShowText();
}

void TextField::ShowText() {
  _showsCaret = HasFocus() && std::fmod(Time::RealNow(), 1.0) < 0.5;
  if (_label) _label->SetText(_showsCaret ? _text + "|" : _text);
  if (_hint) _hint->SetEnabled(_text.empty() && !HasFocus());
}

void TextField::OnUpdate() {
  if (!HasFocus()) return;
  for (const Touch& touch : Input::Touches()) {
    if (touch.Phase != TouchPhase::Began) continue;
    std::vector<SceneObject*> hit = Pointers::ObjectsAt(touch.Position);
    if (hit.empty() || !hit[0]->IsChildOf(Owner())) return SetFocus(false);
  }
  if (!Input::TypedText().empty()) SetText(_text + Input::TypedText());

  bool pressed = Input::WasKeyPressed("Backspace");
  if (pressed || (Input::IsKeyDown("Backspace") && Time::RealNow() >= _nextErase)) {
    // The first character goes at once, the second after 0.4 seconds, and further ones 0.04
    // seconds apart.
    _nextErase = Time::RealNow() + (pressed ? FirstRepeat : NextRepeat);
    std::string rest = _text;
    while (!rest.empty() && !BeginsCharacter(rest.back())) rest.pop_back();
    if (!rest.empty()) rest.pop_back();
    SetText(std::move(rest));
  }
  if (Input::WasKeyPressed("Return")) {
    // The focus goes before the report, so a listener can give it to this or another field and it
    // stays there.
    SetFocus(false);
    OnSubmitted(_text);
  } else if (Input::WasKeyPressed("Escape")) {
    SetFocus(false);
  } else if (_showsCaret != (std::fmod(Time::RealNow(), 1.0) < 0.5)) {
    // Reached when the caret has to change, twice a second, so the label is not set anew on each
    // update.
    ShowText();
  }
}

}  // namespace engine
