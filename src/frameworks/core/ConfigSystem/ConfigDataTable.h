#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/describe/Describe.h"
#include "engine/describe/Type.h"

// Tables of records, read from text and searched by their fields.

namespace Orvo {

struct TextAsset;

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
  // Records whose key an earlier record has already.
  const std::vector<const void*>& Repeats() const { return _repeats; }
  std::string TextOf(const void* record) const;  // its key, for the log

private:
  struct Group {
    uint32_t first, count;
  };
  FieldKey KeyOf(const void* record) const;
  // The place in _slots where this key's group is, or would be.
  std::size_t SlotOf(const FieldKey& key) const;

  engine::Field _field;
  engine::Kind _kind;
  std::vector<uint32_t> _slots;  // hashed: 1 + the group's number, 0 where free
  std::vector<Group> _groups;
  std::vector<void*> _records;  // those with the same key side by side
  std::vector<const void*> _repeats;
};

// Some records of a table, in load order; a light view that is passed by value. It is valid until the table
// loads more. "None found" is an empty list.
template <class T>
class RecordList {
public:
  class Iterator {
  public:
    using value_type = T;
    using difference_type = std::ptrdiff_t;
    explicit Iterator(void* const* at = nullptr) : _at(at) {}
    T& operator*() const { return *static_cast<T*>(*_at); }
    T* operator->() const { return static_cast<T*>(*_at); }
    Iterator& operator++() { return ++_at, *this; }
    Iterator operator++(int) { return Iterator(_at++); }
    bool operator==(const Iterator&) const = default;

  private:
    void* const* _at;
  };

  RecordList() = default;
  explicit RecordList(std::span<void* const> records) : _records(records) {}

  bool IsEmpty() const { return _records.empty(); }
  int Count() const { return static_cast<int>(_records.size()); }
  T& operator[](int index) const { return *static_cast<T*>(_records[static_cast<std::size_t>(index)]); }
  T* First() const { return IsEmpty() ? nullptr : &(*this)[0]; }
  T* Last() const { return IsEmpty() ? nullptr : &(*this)[Count() - 1]; }
  Iterator begin() const { return Iterator(_records.data()); }
  Iterator end() const { return Iterator(_records.data() + _records.size()); }

private:
  std::span<void* const> _records;
};

// How a configuration table is filled, whatever its records are. Each load adds to what the table holds.
class IQDConfigDataTable {
public:
  virtual ~IQDConfigDataTable() = default;

  // From <path>.csv in the user's data folder, else from the shipped text of that name.
  virtual void LoadFromAssetPath(const std::string& path) = 0;
  // `path` is the table's name in messages.
  virtual void LoadFromAssetBundle(const TextAsset* textAsset, const std::string& path) = 0;
  virtual void LoadFromString(std::string_view data) = 0;
  // Throws std::runtime_error if the file can't be read.
  virtual void LoadFromFilePath(const std::string& path) = 0;

  virtual bool HasData() const = 0;
};

// Everything a table does that needs no knowledge of its records but their description: it reads lines of
// TAB-separated cells, keeps a record for each and finds them by their fields. ConfigDataTable adds the
// types.
//
// The first line is a header for people (and so is the one after a "sep=" line). Cell i fills field i of the
// record. A line that is too short or has a cell that doesn't fit its field is logged and left out.
class ConfigTable : public IQDConfigDataTable {
public:
  ConfigTable(const ConfigTable&) = delete;
  ConfigTable& operator=(const ConfigTable&) = delete;
  ~ConfigTable() override;

  void LoadFromAssetPath(const std::string& path) override;
  void LoadFromAssetBundle(const TextAsset* textAsset, const std::string& path) override;
  void LoadFromString(std::string_view data) override;
  void LoadFromFilePath(const std::string& path) override;
  bool HasData() const override { return !_records.empty(); }

  // Access to the records without knowing their C++ type.
  const engine::Type& RecordType() const { return _type; }
  std::span<void* const> AllRecords() const { return _records; }

  const FieldIndex* GetIndexField(std::string_view fieldName) const;  // none if the field has no index

protected:
  explicit ConfigTable(const engine::Type& recordType) : _type(recordType) {}

  // Called at the end of every load. Tables build here what they look records up by.
  virtual void RebuildIndex() {}
  // Repeated keys are kept in any case; unless they are meant to be, they are logged.
  void RebuildIndexByField(std::string_view fieldName, bool canMulti = false);

  std::span<void* const> FindRecords(std::string_view fieldName, const FieldKey& key) const;

private:
  struct Origin;
  void ReadBelowHeader(std::string_view text, const Origin& origin);
  void Read(std::string_view text, const Origin& origin);
  // Returns the column of the first cell that doesn't fit its field, or the number of cells if all do.
  std::size_t Fill(void* record, std::span<const std::string_view> cells) const;
  void* AddRecord(std::size_t expected);
  void DropLastRecord();

  // Records stay where they are: each load has a block of its own.
  struct Block {
    std::unique_ptr<std::byte[]> memory;
    std::size_t used, size;
  };

  const engine::Type& _type;
  std::vector<Block> _blocks;
  std::vector<void*> _records;
  std::vector<FieldIndex> _rebuildIndexDic;
};

// Fills `value` from a cell; false if the cell doesn't fit the type. Enumerators go by name in any letter
// case, and an empty cell is the lowest one.
bool ConvertData(std::string_view cell, const engine::Type& type, void* value);

// A table of T records read from TAB-separated text. The described fields of T are its columns.
//
// Derive from it for each record type, build indexes in RebuildIndex and give the lookups names:
//
//   void ConfigPet::RebuildIndex() { RebuildIndexByField("Type"); }
//   const ConfigPetRecord* ConfigPet::Get(PetType type) const { return GetRecordByIndex("Type", type); }
template <class T>
class ConfigDataTable : public ConfigTable {
public:
  ConfigDataTable() : ConfigTable(engine::TypeOf<T>()) {}

  RecordList<const T> Records() const { return RecordList<const T>(AllRecords()); }

  // None or an empty list if the field has no index or no record has that key. Texts compare exactly.
  const T* GetRecordByIndex(std::string_view fieldName, const FieldKey& key) const {
    return GetRecordsByIndex(fieldName, key).First();
  }
  RecordList<const T> GetRecordsByIndex(std::string_view fieldName, const FieldKey& key) const {
    return RecordList<const T>(FindRecords(fieldName, key));
  }

protected:
  // For tables that complete their records after loading.
  RecordList<T> OwnRecords() { return RecordList<T>(AllRecords()); }
};

}  // namespace Orvo
