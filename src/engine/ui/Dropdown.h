#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Selectable.h"

namespace engine {

class Label;

// Shows one of several texts, and all of them to choose from once it is tapped.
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
  // The list is shown while it is open, in its place in the hierarchy: what follows lies over it. Somewhere
  // in it stands the template of its entries, a button with a text.
  Ref<SceneObject> _itemTemplate, _list;
  std::vector<Ref<SceneObject>> _items;
  std::vector<std::string> _options;
  int _value = 0;
};

}  // namespace engine
