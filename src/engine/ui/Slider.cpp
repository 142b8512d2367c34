/*
 * Runs three controls over one value each: a slider, a drop-down and a line of text. Input from
 * pointer or keys ends in SetValue() or SetText(), which fits the new value to its limits,
 * redraws, and reports it only if it differs from the old one. The value is stored before the
 * report, so listeners can read it back. The drop-down and the text field also watch new touches
 * on each update, to close or to lose the focus when one lands elsewhere. Text fields share one
 * focus, so only one at a time takes the keys.
 */
#include "engine/ui/Slider.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/time/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace engine {

DESCRIBE(Slider) {
  BASE(Selectable);
  FIELDS(_fillRect, _handleRect, _min, _max, _value, _wholeNumbers);
}
DESCRIBE(Dropdown) {
  BASE(Selectable);
  FIELDS(_caption, _itemTemplate, _list, _options, _value);
}
DESCRIBE(TextField) {
  BASE(Selectable);
  FIELDS(_label, _hint, _text, _maxLength, _digitsOnly);
}

namespace {

constexpr double FirstRepeat = 0.4, NextRepeat = 0.04;  // of a held key

Ref<TextField> focused;

// In UTF-8 the bytes after the first one of a character have the form 10xxxxxx. Any other byte
// starts a character.
bool BeginsCharacter(char c) {
  return (c & 0xC0) != 0x80;
}

}  // namespace

void Slider::OnEnable() {
  Selectable::OnEnable();
  // The value may lie outside the limits here, so it is fitted without telling the listeners.
  // SetValue() draws nothing when the value already fits, hence the ShowValue() after it.
  SetValue(_value, false);
  ShowValue();
}

void Slider::SetValue(float value, bool notify) {
  if (_wholeNumbers) value = static_cast<float>(RoundEven(value));
  value = std::max(_min, std::min(value, _max));
  // This also ends the round when a listener sets the same value again.
  if (_value == value) return;
  _value = value;
  ShowValue();
  if (notify) OnChanged(value);
}

void Slider::SetLimits(float min, float max, bool wholeNumbers) {
  if (_min == min && _max == max && _wholeNumbers == wholeNumbers) return;
  _min = min;
  _max = max;
  _wholeNumbers = wholeNumbers;
  SetValue(_value);
  // New limits move the handle even if the value stays, and SetValue() then returns early: 5 is
  // half of 0 to 10, but a quarter of 0 to 20.
  ShowValue();
}

float Slider::Part() const {
  // Equal limits would divide by zero, so the slider then stands at its start.
  return _max > _min ? Clamp01((_value - _min) / (_max - _min)) : 0;
}

namespace {
// The part of the way that a fill needs to show both its round ends. A thinner one would stick out of the
// bar.
float PartOfBothEnds(const RectTransform* fill, const Image* image) {
  const Sprite* sprite = image && image->GetImageType() == ImageType::Sliced ? image->GetSprite() : nullptr;
  const SceneObject* way = fill->Owner()->Parent();
  float length = way && way->GetRect() ? way->GetRect()->Size().x : 0;
  if (!sprite || sprite->Size.y <= 0 || length <= 0) return 0;
  // The side borders are scaled as the sprite's height is to the fill's. Borders of 20 and 20 on a
  // sprite 40 high, in a fill 30 high, take 30 units, which is 0.1 of a way of 300.
  return Clamp01((sprite->Left + sprite->Right) * fill->Size().y / sprite->Size.y / length);
}
}  // namespace

void Slider::ShowValue() {
  float part = Part();
  if (_fillRect) {
    auto* image = dynamic_cast<Image*>(_fillRect->Companions().Graphic);
    if (image && image->GetImageType() == ImageType::Filled) {
      image->SetFillAmount(part);
    } else {
      // A part of 0.03 is drawn as 0.1 if the ends need that much. At 0 the fill gets no width
      // from its anchors.
      float end = part > 0 ? std::max(part, PartOfBothEnds(_fillRect, image)) : 0;
      _fillRect->SetAnchors({0, _fillRect->AnchorMin().y}, {end, _fillRect->AnchorMax().y});
    }
  }
  if (_handleRect) {
    _handleRect->SetAnchors({part, _handleRect->AnchorMin().y}, {part, _handleRect->AnchorMax().y});
  }
}

void Slider::Follow(const PointerEvent& event) {
  if (!IsInteractable()) return;
  // ShowValue() places handle and fill by anchors within their parents, so the pointer is measured
  // against the same parent. The slider's own rectangle serves if there is none.
  const SceneObject* guide = _handleRect ? _handleRect->Owner() : _fillRect ? _fillRect->Owner() : nullptr;
  const RectTransform* way = guide && guide->Parent() ? guide->Parent()->GetRect() : nullptr;
  if (!way) way = GetRect();
  // Events that code makes may lack the camera, so it is the canvas' own.
  const Canvas* canvas = Canvas::Of(Owner());
  Vector2 local;
  if (!canvas || !way->ScreenToLocal(event.Position, canvas->WorldCamera(), local)) return;
  Rect rect = way->LocalRect();
  // With a left edge at -100 and a width of 200, a touch at 40 is 0.7 of the way, which is 7 for
  // limits of 0 and 10.
  if (rect.width > 0) SetValue(Lerp(_min, _max, Clamp01((local.x - rect.x) / rect.width)));
}

void Dropdown::OnEnable() {
  Selectable::OnEnable();
  if (_itemTemplate) _itemTemplate->SetActive(false);
  Close();
  RefreshCaption();
}

void Dropdown::OnDisable() {
  Selectable::OnDisable();
  Close();
}

void Dropdown::SetOptions(std::vector<std::string> options) {
  if (_options == options) return;
  // Only Open() writes the texts of the entries, so a list left open would go on showing the old
  // ones.
  Close();
  _options = std::move(options);
  RefreshCaption();
}

void Dropdown::SetValue(int index, bool notify) {
  int before = _value;
  _value = index;
  RefreshCaption();
  // Compared after RefreshCaption() has clamped the index: with three options and 2 chosen,
  // SetValue(7) ends at 2 again and reports nothing.
  if (notify && _value != before) OnChanged(_value);
}

void Dropdown::RefreshCaption() {
  int last = static_cast<int>(_options.size()) - 1;
  // std::clamp needs a lower limit that is not above the upper one, so having no options is a case
  // of its own.
  _value = last < 0 ? -1 : std::clamp(_value, 0, last);
  if (_caption) _caption->SetText(_value < 0 ? std::string() : _options[static_cast<size_t>(_value)]);
}

void Dropdown::OnPointerClick(const PointerEvent&) {
  if (IsOpen()) {
    Close();
  } else if (IsInteractable()) {
    Open();
  }
}

void Dropdown::Open() {
  if (!Expect(_list && _itemTemplate)) return;
  // Entries are kept for the next time. With 3 options and 5 entries the loop fills 0 to 2 and
  // hides 3 and 4.
  for (size_t i = 0; i < std::max(_options.size(), _items.size()); ++i) {
    if (i == _items.size()) {
      SceneObject* item = Clone(_itemTemplate.Get(), _itemTemplate->Parent());
      _items.emplace_back(item);
      if (auto* button = item->GetComponentInChildren<Button>(true)) {
        button->OnClick.Add(this, [this, i] {
          // Closed before the report, so that a listener finds IsOpen() false and may set new
          // options.
          Close();
          SetValue(static_cast<int>(i));
        });
      }
    }
    // An empty slot stays in its place, because the position of an entry is the index that its
    // button chooses.
    if (!_items[i]) continue;
    if (i < _options.size()) {
      if (auto* label = _items[i]->GetComponentInChildren<Label>(true)) label->SetText(_options[i]);
    }
    _items[i]->SetActive(i < _options.size());
  }
  _list->SetActive(true);
}

void Dropdown::Close() {
  if (_list) _list->SetActive(false);
}

// A tap anywhere else closes the list.
void Dropdown::OnUpdate() {
  if (!IsOpen()) return;
  for (const Touch& touch : Input::Touches()) {
    if (touch.Phase != TouchPhase::Began) continue;
    std::vector<SceneObject*> hit = Pointers::ObjectsAt(touch.Position);
    // A touch on the drop-down itself is left to OnPointerClick(). If it closed the list here,
    // that click would open it again.
    if (hit.empty() || !(hit[0]->IsChildOf(Owner()) || hit[0]->IsChildOf(_list))) return Close();
  }
}

void TextField::OnEnable() {
  Selectable::OnEnable();
  ShowText();
}

void TextField::OnDisable() {
  Selectable::OnDisable();
  SetFocus(false);
}

// The part of a typed text that the field takes.
std::string TextField::Accepted(std::string_view text) const {
  std::string accepted;
  int length = 0;
  for (char c : text) {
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
  // The old field goes first: its call clears the focus and turns text input off, and the lines
  // below then turn it on for this field.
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
    _nextErase = Time::RealNow() + (pressed ? FirstRepeat : NextRepeat);
    std::string rest = _text;
    while (!rest.empty() && !BeginsCharacter(rest.back())) rest.pop_back();
    if (!rest.empty()) rest.pop_back();
    SetText(std::move(rest));
  }
  if (Input::WasKeyPressed("Return")) {
    SetFocus(false);
    OnSubmitted(_text);
  } else if (Input::WasKeyPressed("Escape")) {
    SetFocus(false);
  } else if (_showsCaret != (std::fmod(Time::RealNow(), 1.0) < 0.5)) {
    ShowText();
  }
}

}  // namespace engine
