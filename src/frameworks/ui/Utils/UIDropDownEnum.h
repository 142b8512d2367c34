#pragma once

#include "engine/ui/Dropdown.h"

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
