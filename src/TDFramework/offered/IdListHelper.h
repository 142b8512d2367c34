#pragma once

#include "TDFramework/Units/UnitStat.h"

#include <string>
#include <vector>

namespace TD {

// The ids that templates may name, for whoever writes them: lists of texts in
// assets/<...>/IdList/<name>.json. A missing list holds one empty text.
class IdListHelper {
public:
  static const std::vector<std::string>& GetTeamIdFromSO();
  static const std::vector<std::string>& GetUnitIdFromSO();
  static const std::vector<std::string>& GetUnitGroupIdFromSO();
  static const std::vector<std::string>& GetProjectileIdFromSO();
  static const std::vector<std::string>& GetExplosionIdFromSO();
  static const std::vector<std::string>& GetDamageElementIdFromSO();
  static const std::vector<std::string>& GetBuffIdFromSO();
  static const std::vector<std::string>& GetVisualEffectIdFromSO();
  static const std::vector<std::string>& GetUnitEffectIdFromSO();
  static const std::vector<std::string>& GetWeaponIdFromSO();
  static const std::vector<std::string>& GetDotIdFromSO();
  static const std::vector<std::string>& GetStunIdFromSO();
  // Of the audio database, after an empty text that stands for silence.
  static std::vector<std::string> GetSFXName();
  static std::vector<std::string> GetMusicName();
};

// The defaults of a unit kind as data, for tables.
struct UnitDefaultData {
  TextId Id, TeamId, GroupId;
  UnitStat Stat;
  UnitStatBonus StatBonus;
  float EffectScale = 1;
  float Height = 1;
  DESCRIBED(UnitDefaultData)
};

}  // namespace TD
