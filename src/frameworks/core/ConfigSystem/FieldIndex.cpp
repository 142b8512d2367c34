/*
 * Sorts the records of a table into groups with equal keys and finds a group through a hash table.
 * The constructor does all the work and nothing can be added later, so a changed table needs a new
 * index. SlotOf serves both building and searching, and compares with the key in a group's first
 * record, which therefore has to stay alive and unchanged.
 */
#include "frameworks/core/ConfigSystem/FieldIndex.h"

#include <fmt/format.h>

#include <bit>
#include <functional>
#include <stdexcept>
#include <utility>

namespace Orvo {

FieldIndex::FieldIndex(const engine::Field& field, std::span<void* const> records)
    : _field(field), _kind(field.GetType().What) {
  if (_kind != engine::Kind::Int32 && _kind != engine::Kind::Enum && _kind != engine::Kind::Text) {
    throw std::invalid_argument(fmt::format("Field [{}] can't be a key", field.Name));
  }
  _slots.resize(std::bit_ceil(records.size() * 2 + 2));
  _records.resize(records.size());

  // First who belongs together, then group after group in one array.
  std::vector<uint32_t> groupOf(records.size());
  for (std::size_t i = 0; i < records.size(); ++i) {
    _records[i] = records[i];
    uint32_t& slot = _slots[SlotOf(KeyOf(records[i]))];
    if (slot == 0) {
      _groups.push_back({static_cast<uint32_t>(i), 0});
      slot = static_cast<uint32_t>(_groups.size());
    } else {
      _repeats.push_back(records[i]);
    }
    groupOf[i] = slot - 1;
    ++_groups[slot - 1].count;
  }
  // Each group still has its load position as `first` and a count of 1.
  if (_repeats.empty()) return;  // one record a group: they stand right already

  uint32_t next = 0;
  for (Group& group : _groups) {
    group.first = next;
    next += std::exchange(group.count, 0);
  }
  // Going through the records in load order keeps that order within each group. It reads the
  // parameter, as _records is being overwritten.
  for (std::size_t i = 0; i < records.size(); ++i) {
    Group& group = _groups[groupOf[i]];
    _records[group.first + group.count++] = records[i];
  }
}

std::span<void* const> FieldIndex::Find(const FieldKey& key) const {
  if (key.IsText != (_kind == engine::Kind::Text)) {
    throw std::invalid_argument(fmt::format("Field [{}] has keys of another type", _field.Name));
  }
  uint32_t slot = _slots[SlotOf(key)];
  if (slot == 0) return {};
  const Group& group = _groups[slot - 1];
  return std::span(_records).subspan(group.first, group.count);
}

FieldKey FieldIndex::KeyOf(const void* record) const {
  const void* value = _field.In(record);
  if (_kind == engine::Kind::Text) return *static_cast<const std::string*>(value);
  FieldKey key(0);
  // Set after construction because FieldKey's constructor for numbers takes an int, while Number
  // has 64 bits.
  key.Number =
      _kind == engine::Kind::Int32 ? *static_cast<const int32_t*>(value) : _field.GetType().GetEnum(value);
  return key;
}

std::string FieldIndex::TextOf(const void* record) const {
  FieldKey key = KeyOf(record);
  if (key.IsText) return std::string(key.Text);
  std::string_view name = _field.GetType().EnumName(key.Number);
  // Numbers without an enumerator's name are written in digits.
  return name.empty() ? std::to_string(key.Number) : std::string(name);
}

std::size_t FieldIndex::SlotOf(const FieldKey& key) const {
  std::size_t hash = key.IsText ? std::hash<std::string_view>()(key.Text)
                                : static_cast<uint64_t>(key.Number) * 0x9E3779B97F4A7C15u >> 20;
  for (std::size_t at = hash;; ++at) {
    at &= _slots.size() - 1;
    if (_slots[at] == 0) return at;
    FieldKey there = KeyOf(_records[_groups[_slots[at] - 1].first]);
    // Both parts can be compared for either kind: number keys have an empty Text, and text keys a
    // Number of 0.
    if (there.Number == key.Number && there.Text == key.Text) return at;
  }
}

}  // namespace Orvo
