#pragma once

#include <vector>

#include "TDFramework/Core/TextId.h"
#include "engine/scene/SceneEvent.h"

namespace TD {

// A few numbers by the name of their element. An element without one counts as 0.
template <class Number>
class ElementValues {
public:
  struct Entry {
    TextId Element;
    Number Value = 0;
  };

  Number Get(TextId element) const {
    for (const Entry& entry : _entries) {
      if (entry.Element == element) return entry.Value;
    }
    return 0;
  }
  Number& operator[](TextId element) {
    for (Entry& entry : _entries) {
      if (entry.Element == element) return entry.Value;
    }
    return _entries.emplace_back(Entry{element, 0}).Value;
  }
  const std::vector<Entry>& Entries() const { return _entries; }
  void Clear() { _entries.clear(); }

private:
  std::vector<Entry> _entries;
};

}  // namespace TD

// Written as { "Fire": 0.2 }.
template <class Number>
struct engine::detail::MakeType<TD::ElementValues<Number>> {
  static const Type& Get() {
    static const Type type = [] {
      using Values = TD::ElementValues<Number>;
      Type t = Plain<Values>("ElementValues", Kind::Map);
      t.Key = &TypeOf<std::string>();
      t.Element = &TypeOf<Number>();
      t.Count = [](const void* v) { return static_cast<const Values*>(v)->Entries().size(); };
      t.Each = [](void* v, void (*visit)(void*, const void*, void*), void* context) {
        Values& values = *static_cast<Values*>(v);
        for (const auto& entry : values.Entries())
          visit(context, &entry.Element.Text(), &values[entry.Element]);
      };
      t.Clear = [](void* v) { static_cast<Values*>(v)->Clear(); };
      t.AppendKey = [](void* v, const void* key) -> void* {
        return &(*static_cast<Values*>(v))[*static_cast<const std::string*>(key)];
      };
      return t;
    }();
    return type;
  }
};
