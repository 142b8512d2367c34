#pragma once

#include <vector>

#include "TDFramework/Core/TextId.h"
#include "engine/base/Math.h"
#include "engine/describe/Describe.h"
#include "engine/scene/SceneEvent.h"

// Small helpers for the numbers of a battle.

namespace TD {

struct Define {
  // Configured speeds times this are world units a second.
  static constexpr float GlobalSpeedScale = 0.05f;
};

struct Utils {
  // The rotation, in degrees, that points a picture along `direction`. The picture is drawn facing right; if
  // it is mirrored (negative scale), it needs half a turn more.
  static float RotateToDirection(engine::Vector2 direction, float scaleX);
  static float RotateTowards(engine::Vector2 direction) { return RotateToDirection(direction, 1); }
  // A point of the arc from start (0) to end (1), `height` above the straight way at its middle.
  static engine::Vector2 CalculateParabola(engine::Vector2 start, engine::Vector2 end, float height, float t);
};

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
  Number& operator[](TextId element) {
    for (Entry& entry : _entries) {
      if (entry.Element == element) return entry.Value;
    }
    return _entries.emplace_back(Entry{element, 0}).Value;
  }
  const std::vector<Entry>& Entries() const { return _entries; }
  void Clear() { _entries.clear(); }

  friend const engine::Type& DescribeType(ElementValues*) {
    static const engine::Type& type = []() -> engine::Type& {
      engine::Type& t = engine::NewType<ElementValues>("ElementValues", engine::Kind::Map);
      t.Key = &engine::TypeOf<std::string>();
      t.Element = &engine::TypeOf<Number>();
      t.Count = [](const void* v) { return static_cast<const ElementValues*>(v)->_entries.size(); };
      t.Each = [](void* v, void (*visit)(void*, const void*, void*), void* context) {
        for (Entry& entry : static_cast<ElementValues*>(v)->_entries) {
          visit(context, &entry.Element.Text(), &entry.Value);
        }
      };
      t.Clear = [](void* v) { static_cast<ElementValues*>(v)->Clear(); };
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

// Adds each number of `from` to the same one in `to`, `sign` times: for records of bonuses.
void AddFields(const engine::Type& type, void* to, const void* from, int sign);

template <class Record>
void AddFields(Record& to, const Record& from, int sign = 1) {
  AddFields(engine::TypeOf<Record>(), &to, &from, sign);
}

}  // namespace TD
