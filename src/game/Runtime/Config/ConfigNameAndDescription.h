#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"

namespace Quillora {

struct ConfigNameAndDescriptionRecord {
  std::string Id;  // of a spell, pet, egg, passive or reward; Fire_1a_desc has what Fire_1a does
  std::string Name;
  std::string Description;  // may hold {0}
  DESCRIBED(ConfigNameAndDescriptionRecord)
};

// The texts that players read about things.
class ConfigNameAndDescription : public Orvo::ConfigDataTable<ConfigNameAndDescriptionRecord> {
public:
  // Letter case counts.
  const ConfigNameAndDescriptionRecord* Get(std::string_view id) const;

protected:
  void RebuildIndex() override;
};

}  // namespace Quillora
