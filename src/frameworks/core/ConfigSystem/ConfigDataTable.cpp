/*
 * Turns TAB-separated text into records of a type known only by its description, and finds them
 * again by the value of a field. The Load functions get the text and drop its header; Read splits
 * the lines into cells, and Fill converts these through ConvertData into a freshly constructed
 * record, which is dropped again if a cell is refused. Read ends with RebuildIndex, where a
 * derived table can call RebuildIndexByField to build a FieldIndex over all records so far. An
 * index points to the records and reads the keys in them, so records must not move, nor their key
 * fields change, while it is in use.
 */
#include "frameworks/core/ConfigSystem/ConfigDataTable.h"

#include <fmt/format.h>

#include <algorithm>
#include <bit>
#include <functional>
#include <optional>
#include <stdexcept>
#include <utility>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Assets.h"
#include "frameworks/core/Utils/AssetLoader.h"

namespace Orvo {

using engine::Kind;
using engine::Log;

// Groups the records in two passes. For the keys A, B, A the first finds the groups A {first 0,
// count 2} and B {1, 1}; the second moves B to {2, 1} and puts _records in the order A, A, B.
FieldIndex::FieldIndex(const engine::Field& field, std::span<void* const> records)
    : _field(field), _kind(field.GetType().What) {
  if (_kind != engine::Kind::Int32 && _kind != engine::Kind::Enum && _kind != engine::Kind::Text) {
    throw std::invalid_argument(fmt::format("Field [{}] can't be a key", field.Name));
  }
  // A power of two, because SlotOf wraps with a mask, and at least twice the records, so that its
  // search always meets a free slot: 3 records get 8 slots, none get 2.
  _slots.resize(std::bit_ceil(records.size() * 2 + 2));
  _records.resize(records.size());

  // Finds the group of each record first, then puts all groups into one array, one after another.
  std::vector<uint32_t> groupOf(records.size());
  for (std::size_t i = 0; i < records.size(); ++i) {
    // Must come before SlotOf is asked about later records: it reads a group's key through
    // _records[group.first], which is still a place in load order during this pass.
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
  if (_repeats.empty()) return;  // one record a group: they stand right already

  uint32_t next = 0;
  // The counts turn into start places and go back to 0, because the next loop uses them as the
  // fill level of each group.
  for (Group& group : _groups) {
    group.first = next;
    next += std::exchange(group.count, 0);
  }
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

// The key of a text field is a view into the record's own string, valid only while that record
// lives unchanged.
FieldKey FieldIndex::KeyOf(const void* record) const {
  const void* value = _field.In(record);
  if (_kind == engine::Kind::Text) return *static_cast<const std::string*>(value);
  FieldKey key(0);
  key.Number =
      _kind == engine::Kind::Int32 ? *static_cast<const int32_t*>(value) : _field.GetType().GetEnum(value);
  return key;
}

std::string FieldIndex::TextOf(const void* record) const {
  FieldKey key = KeyOf(record);
  if (key.IsText) return std::string(key.Text);
  std::string_view name = _field.GetType().EnumName(key.Number);
  return name.empty() ? std::to_string(key.Number) : std::string(name);
}

// Probes from the hashed place onwards, wrapping at the end, until it meets the key or a free
// slot. Full keys are compared, since different ones can share a place.
std::size_t FieldIndex::SlotOf(const FieldKey& key) const {
  std::size_t hash = key.IsText ? std::hash<std::string_view>()(key.Text)
                                : static_cast<uint64_t>(key.Number) * 0x9E3779B97F4A7C15u >> 20;
  for (std::size_t at = hash;; ++at) {
    at &= _slots.size() - 1;
    if (_slots[at] == 0) return at;
    FieldKey there = KeyOf(_records[_groups[_slots[at] - 1].first]);
    if (there.Number == key.Number && there.Text == key.Text) return at;
  }
}

namespace {

constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";

// Cuts the line off the front of `rest`, without its line feed. "a\nb" gives "a" and leaves "b"; a
// last line without a line feed is taken whole, and a final line feed adds no empty line.
std::string_view TakeLine(std::string_view& rest) {
  std::size_t end = std::min(rest.find('\n'), rest.size());
  std::string_view line = rest.substr(0, end);
  rest.remove_prefix(std::min(end + 1, rest.size()));
  return line;
}

std::string WithLineFeeds(std::string_view text) {
  std::string lines;
  lines.reserve(text.size());
  // "\r\n" loses its "\r" and a lone "\r" becomes "\n", so "a\r\nb\rc" ends up as three lines.
  for (std::size_t i = 0; i < text.size(); ++i) {
    if (text[i] != '\r') {
      lines += text[i];
    } else if (i + 1 == text.size() || text[i + 1] != '\n') {
      lines += '\n';
    }
  }
  return lines;
}

// Splits the line and counts all cells, but keeps only those that have a column.
int SplitCells(std::string_view line, std::span<std::string_view> cells) {
  const char* at = line.data();
  const char* end = at + line.size();
  for (std::size_t count = 0;; ++count) {
    const char* cellEnd = at;
    while (cellEnd != end && *cellEnd != '\t') ++cellEnd;
    // The cells are views into the line. Empty ones count too: "a\t\tb" has three, and an empty
    // line has one.
    if (count < cells.size()) cells[count] = {at, cellEnd};
    if (cellEnd == end) return static_cast<int>(count) + 1;
    at = cellEnd + 1;
  }
}

template <class Number>
bool Assign(void* value, std::optional<Number> parsed) {
  if (parsed) *static_cast<Number*>(value) = *parsed;
  return parsed.has_value();
}

// Numbers with a fraction may group their digits: 12,500.5.
std::string WithoutGroups(std::string_view cell) {
  std::string digits(cell);
  // Only commas between the first digit and the point go. One after the point stays, and a comma
  // is no decimal mark: "1,5" becomes "15".
  std::size_t first = digits.find_first_of("0123456789");
  if (first == digits.npos) return digits;
  auto from = digits.begin() + static_cast<std::ptrdiff_t>(first);
  auto to = std::find(from, digits.end(), '.');
  digits.erase(std::remove(from, to, ','), to);
  return digits;
}

}  // namespace

bool ConvertData(std::string_view cell, const engine::Type& type, void* value) {
  cell = engine::Trim(cell);
  switch (type.What) {
    case Kind::Text:
      static_cast<std::string*>(value)->assign(cell);
      return true;
    case Kind::Int32:
      return Assign(value, engine::ParseInt(cell));
    case Kind::Int64:
      return Assign(value, engine::ParseInt64(cell));
    case Kind::Float:
    case Kind::Double: {
      // Declared outside the `if` because `cell` may point into it until the number is parsed.
      std::string ungrouped;
      if (cell.find(',') != cell.npos) cell = ungrouped = WithoutGroups(cell);
      return type.What == Kind::Float ? Assign(value, engine::ParseFloat(cell))
                                      : Assign(value, engine::ParseDouble(cell));
    }
    case Kind::Bool: {
      // An empty cell is neither yes nor no and is refused. The value is set to false even then.
      bool yes = cell == "1" || engine::SameIgnoringCase(cell, "true");
      *static_cast<bool*>(value) = yes;
      return yes || cell == "0" || engine::SameIgnoringCase(cell, "false");
    }
    case Kind::Enum: {
      const engine::Enumerator* found =
          cell.empty() ? &type.Enumerators.front() : type.FindEnumerator(cell, true);
      if (found) type.SetEnum(value, found->Value);
      return found != nullptr;
    }
    default:
      // Other kinds need a FromText in their description; without one their cells are refused.
      return type.FromText && type.FromText(value, cell);
  }
}

// Where a text came from: it decides how lines are counted and how a refusal is logged.
struct ConfigTable::Origin {
  std::string_view name;
  int linesBefore = 0;       // that count
  bool isString = false;     // LoadFromString
  bool namesColumn = false;  // of a cell that doesn't fit
};

ConfigTable::~ConfigTable() {
  // Records were constructed in raw bytes, so freeing the blocks alone wouldn't run their
  // destructors.
  for (void* record : _records) _type.Destruct(record);
}

void ConfigTable::LoadFromString(std::string_view data) {
  if (data.empty() || _type.Fields.empty()) return;
  std::string_view first = TakeLine(data);
  while (first.starts_with(ByteOrderMark)) first.remove_prefix(ByteOrderMark.size());
  Origin origin{.name = _type.Name, .linesBefore = 1, .isString = true};
  if (engine::SameIgnoringCase(engine::Trim(first).substr(0, 4), "sep=")) {
    // The "sep=" line stood in the header's place, so the real header is still to be skipped.
    TakeLine(data);
    ++origin.linesBefore;
  }
  Read(data, origin);
}

void ConfigTable::LoadFromFilePath(const std::string& path) {
  if (_type.Fields.empty()) return;
  std::optional<std::string> text = engine::ReadFile(path);
  if (!text) throw std::runtime_error(fmt::format("{} can't be read", path));
  ReadBelowHeader(*text, {.name = path});
}

void ConfigTable::LoadFromAssetBundle(const TextAsset* textAsset, const std::string& path) {
  if (textAsset && !_type.Fields.empty()) ReadBelowHeader(textAsset->Text, {.name = path});
}

void ConfigTable::LoadFromAssetPath(const std::string& path) {
  if (_type.Fields.empty()) return;
  Origin origin{.name = path, .namesColumn = true};
  std::string file = fmt::format("{}/{}.csv", engine::Assets::DataFolder(), path);
  // A file in the data folder replaces the shipped text entirely; the two are never merged. If
  // neither exists, the records and indexes stay as they were.
  if (std::optional<std::string> text = engine::ReadFile(file)) {
    ReadBelowHeader(*text, origin);
  } else if (const TextAsset* asset = TextAsset::FindAsset(path)) {
    ReadBelowHeader(asset->Text, origin);
  } else {
    Log::Info("not found or not readable");
  }
}

void ConfigTable::ReadBelowHeader(std::string_view text, const Origin& origin) {
  // Has to outlive Read, as the text and its cells may be views into it.
  std::string converted;
  if (text.find('\r') != text.npos) text = converted = WithLineFeeds(text);
  if (TakeLine(text).find("sep=\t") != text.npos) TakeLine(text);
  Read(text, origin);
}

void ConfigTable::Read(std::string_view text, const Origin& origin) {
  // An upper bound, one record a line, which also sizes the block that AddRecord may allocate.
  std::size_t expected = static_cast<std::size_t>(std::count(text.begin(), text.end(), '\n')) + 1;
  _records.reserve(_records.size() + expected);
  std::vector<std::string_view> cells(_type.Fields.size());
  for (int number = origin.linesBefore + 1; !text.empty(); ++number) {
    std::string_view line = TakeLine(text);
    // Blank lines are skipped but still counted in `number`.
    if (engine::IsBlank(line)) continue;

    int count = SplitCells(line, cells);
    // Only missing cells are an error; surplus ones at the end of a line are ignored.
    if (count < static_cast<int>(cells.size())) {
      Log::Error(line);
      Log::Error(fmt::format("Load config {} line {} error {},{}", origin.name, number, count, cells.size()));
      continue;
    }
    std::size_t refused = Fill(AddRecord(expected), cells);
    if (refused == cells.size()) continue;
    // The cells before the refused one are already in the record, so it goes as a whole. `cells`
    // points into the text, not the record, and can still be logged.
    DropLastRecord();
    const engine::Field& field = _type.Fields[refused];
    Log::Error(origin.isString ? fmt::format("Conver Error {}-{}-{}-{}", refused, cells[refused], field.Name,
                                             field.GetType().Name)
               : origin.namesColumn ? fmt::format("{} | {}", refused, cells[refused])
                                    : std::string(cells[refused]));
    Log::Error(fmt::format("Load config {} line {} error text:{}", origin.name, number, line));
    Log::Warning(
        fmt::format("\"{}\" under {} can't be read as {}", cells[refused], field.Name, field.GetType().Name));
  }
  // Runs even if no line was accepted. Indexes don't grow, so they have to be built anew over old
  // and new records.
  RebuildIndex();
}

std::size_t ConfigTable::Fill(void* record, std::span<const std::string_view> cells) const {
  for (std::size_t i = 0; i < cells.size(); ++i) {
    const engine::Field& field = _type.Fields[i];
    if (!ConvertData(cells[i], field.GetType(), field.In(record))) return i;
  }
  return cells.size();
}

void* ConfigTable::AddRecord(std::size_t expected) {
  // Places left over in the last block are used up first. A new block has room for the whole load,
  // so a load adds one at most, and no block is ever resized, which keeps pointers to records
  // valid.
  if (_blocks.empty() || _blocks.back().used == _blocks.back().size) {
    _blocks.push_back({std::make_unique_for_overwrite<std::byte[]>(expected * _type.Size), 0, expected});
  }
  Block& block = _blocks.back();
  void* record = &block.memory[block.used++ * _type.Size];
  _type.Construct(record);
  _records.push_back(record);
  return record;
}

// Works only right after AddRecord, while the last record is also the last one in the last block.
// Its place is given to the next record.
void ConfigTable::DropLastRecord() {
  _type.Destruct(_records.back());
  _records.pop_back();
  --_blocks.back().used;
}

void ConfigTable::RebuildIndexByField(std::string_view fieldName, bool canMulti) {
  const engine::Field* field = _type.FindField(fieldName);
  if (!field) throw std::invalid_argument(fmt::format("Field [{}] not found", fieldName));
  // Replaces the field's earlier index, as this runs again after each load.
  std::erase_if(_rebuildIndexDic, [&](const FieldIndex& index) { return index.FieldName() == fieldName; });
  const FieldIndex& index = _rebuildIndexDic.emplace_back(*field, _records);
  if (canMulti) return;
  // A key on three rows is logged twice, once for each row after the first, and again after each
  // later load, since the index covers all records.
  for (const void* repeat : index.Repeats()) {
    std::string id = index.TextOf(repeat);
    Log::Error(fmt::format("Trung id: {},{}", _type.Name, id));
    Log::Warning(fmt::format("{} appears twice in column {}; the first row counts", id, fieldName));
  }
}

// The pointer is valid until an index is built again, which can move the others in the vector.
const FieldIndex* ConfigTable::GetIndexField(std::string_view fieldName) const {
  for (const FieldIndex& index : _rebuildIndexDic) {
    if (index.FieldName() == fieldName) return &index;
  }
  return nullptr;
}

std::span<void* const> ConfigTable::FindRecords(std::string_view fieldName, const FieldKey& key) const {
  const FieldIndex* index = GetIndexField(fieldName);
  // A field without an index gives an empty list, just like an unknown key; a key of the wrong
  // kind throws in Find.
  return index ? index->Find(key) : std::span<void* const>();
}

}  // namespace Orvo
