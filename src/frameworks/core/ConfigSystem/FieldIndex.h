#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/describe/Type.h"

namespace Orvo {

// What an index is asked for: a number, an enumerator or a text.
struct FieldKey {
  FieldKey(int number) : Number(number) {}                                 // NOLINT: a key is its value
  FieldKey(std::string_view text) : Text(text), IsText(true) {}            // NOLINT
  FieldKey(const std::string& text) : FieldKey(std::string_view(text)) {}  // NOLINT
  FieldKey(const char* text) : FieldKey(std::string_view(text)) {}         // NOLINT
  template <class E>
    requires std::is_enum_v<E>
  FieldKey(E value) : Number(static_cast<int64_t>(value)) {}  // NOLINT

  int64_t Number = 0;
  std::string_view Text;
  bool IsText = false;
};

// Finds the records of a table by the value of one field. It keeps no keys of its own: they stand in the
// records.
class FieldIndex {
public:
  FieldIndex(const engine::Field& field, std::span<void* const> records);

  std::string_view FieldName() const { return _field.Name; }
  // In load order. Asking a number field for a text, or the reverse, throws.
  std::span<void* const> Find(const FieldKey& key) const;
  // Each record whose key an earlier one had already.
  const std::vector<const void*>& Repeats() const { return _repeats; }
  std::string TextOf(const void* record) const;  // its key, for the log

private:
  struct Group {
    uint32_t first, count;
  };
  FieldKey KeyOf(const void* record) const;
  // Where the group of this key is noted, or would be.
  std::size_t SlotOf(const FieldKey& key) const;

  engine::Field _field;
  engine::Kind _kind;
  std::vector<uint32_t> _slots;  // hashed: 1 + the group's number, 0 where free
  std::vector<Group> _groups;
  std::vector<void*> _records;  // group after group
  std::vector<const void*> _repeats;
};

}  // namespace Orvo
