#pragma once

#include "engine/describe/Describe.h"
#include "frameworks/core/ConfigSystem/ConfigTable.h"
#include "frameworks/core/ConfigSystem/RecordList.h"

namespace Orvo {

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
