/*
 * Shows the chosen text and, after a tap, a list of all of them. Opening clones entries from the
 * template only where earlier openings left too few, then fills in the texts. Picking an entry
 * closes the list and goes through SetValue, where RefreshCaption brings the index into range
 * before OnChanged is raised.
 */
#include "engine/ui/Dropdown.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"

namespace engine {

DESCRIBE(Dropdown) {
  BASE(Selectable);
  FIELDS(_caption, _itemTemplate, _list, _options, _value);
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
  Close();
  _options = std::move(options);
  RefreshCaption();
}

void Dropdown::SetValue(int index, bool notify) {
  int before = _value;
  _value = index;
  // Clamps the new index before the comparison: with three options SetValue(7) stores 2, and if 2
  // was chosen already, no event follows.
  RefreshCaption();
  if (notify && _value != before) OnChanged(_value);
}

void Dropdown::RefreshCaption() {
  int last = static_cast<int>(_options.size()) - 1;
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
  if (!_list || !_itemTemplate) return;
  // Runs to the larger count: with five entries and three options, entries 3 and 4 are switched
  // off.
  for (size_t i = 0; i < std::max(_options.size(), _items.size()); ++i) {
    if (i == _items.size()) {
      SceneObject* item = Clone(_itemTemplate.Get(), _itemTemplate->Parent());
      _items.emplace_back(item);
      if (auto* button = item->GetComponentInChildren<Button>(true)) {
        // The captured index stays right because entries are never removed or reordered.
        button->OnClick.Add(this, [this, i] {
          Close();
          SetValue(static_cast<int>(i));
        });
      }
    }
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
    // Touches on the dropdown or its list are left to the click handlers. Closing here as well
    // would make the click on an open dropdown open it again.
    if (hit.empty() || !(hit[0]->IsChildOf(Owner()) || hit[0]->IsChildOf(_list))) return Close();
  }
}

}  // namespace engine
