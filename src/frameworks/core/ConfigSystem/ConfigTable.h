#pragma once

#include <cstddef>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "frameworks/core/ConfigSystem/FieldIndex.h"
#include "frameworks/core/ConfigSystem/IQDConfigDataTable.h"

namespace Orvo {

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

  // The records as their description knows them.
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
  // Gives the column of the cell that doesn't fit, or their number.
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

}  // namespace Orvo
