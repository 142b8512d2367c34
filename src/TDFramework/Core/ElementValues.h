/*
 * Keeps a short list of element and number pairs, searched from the front, and describes itself to
 * the engine as a map from text to number. Loading and saving can thus go through the
 * description's callbacks, which work on the same list as Get and operator[].
 */
#pragma once

#include <vector>

#include "TDFramework/Core/TextId.h"
#include "engine/scene/SceneEvent.h"

namespace TD {

// A few numbers by the name of their element, written as { "Fire": 0.2 }. An element without one counts as 0.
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
  // Adds an entry of 0 for a new element, so use Get just to look. The reference holds until
  // another element is added or the list is cleared, as the vector may move its entries.
  Number& operator[](TextId element) {
    for (Entry& entry : _entries) {
      if (entry.Element == element) return entry.Value;
    }
    return _entries.emplace_back(Entry{element, 0}).Value;
  }
  const std::vector<Entry>& Entries() const { return _entries; }
  void Clear() { _entries.clear(); }

  friend const engine::Type& DescribeType(ElementValues*) {
    static const engine::Type type = [] {
      engine::Type t = engine::NewType<ElementValues>("ElementValues", engine::Kind::Map);
      t.Key = &engine::TypeOf<std::string>();
      t.Element = &engine::TypeOf<Number>();
      t.Count = [](const void* v) { return static_cast<const ElementValues*>(v)->_entries.size(); };
      t.Each = [](void* v, void (*visit)(void*, const void*, void*), void* context) {
        for (Entry& entry : static_cast<ElementValues*>(v)->_entries) {
          visit(context, &entry.Element.Text(), &entry.Value);
        }
      };
      t.Clear = [](void* v) { static_cast<ElementValues*>(v)->Clear(); };
      // A key that is already there gets its existing slot, not a second entry.
      t.AppendKey = [](void* v, const void* key) -> void* {
        return &(*static_cast<ElementValues*>(v))[*static_cast<const std::string*>(key)];
      };
      return t;
    }();
    return type;
  }

private:
  std::vector<Entry> _entries;
};

}  // namespace TD
