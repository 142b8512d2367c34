/*
 * Serves lists of ids read from JSON assets, and lists of sound names taken from the audio
 * database. The id getters differ only in the name they pass to one shared lookup, which keeps
 * each list it could read and hands out references to it. The sound names are gathered anew on
 * each call and returned by value.
 */
#include "TDFramework/offered/IdListHelper.h"

#include <map>

#include "engine/data/Assets.h"
#include "engine/data/Json.h"
#include "frameworks/core/AudioManager.h"

namespace TD {

DESCRIBE(UnitDefaultData) {
  FIELDS(Id, TeamId, GroupId, Stat, StatBonus, EffectScale, Height);
}

namespace {

using Texts = std::vector<std::string>;

// Read when first asked for; one that can't be read is tried again.
const Texts& ListNamed(const std::string& name) {
  static std::map<std::string, Texts> lists;
  // Static because it is returned by reference, and kept out of the map so that a name that failed
  // doesn't count as found.
  static const Texts none{""};
  auto found = lists.find(name);
  if (found != lists.end()) return found->second;
  std::optional<std::string> text = engine::Assets::ReadText("IdList/" + name + ".json");
  Texts list;
  std::string error;
  if (!text || !engine::FromJson(list, *text, error)) return none;
  // References into a std::map stay valid when more names are added, so lists handed out earlier
  // survive this.
  return lists[name] = std::move(list);
}

// The empty text stays first and matching names follow in database order; without the database it
// is the only entry.
Texts SoundNames(bool looping) {
  Texts names{""};
  const Orvo::AudioDatabase* sounds = Orvo::AudioDatabase::FindAsset("AudioDatabase");
  if (!sounds) return names;
  for (const Orvo::AudioData& sound : sounds->database) {
    if (sound.isLooping == looping) names.push_back(sound.audioName);
  }
  return names;
}

}  // namespace

const Texts& IdListHelper::GetTeamIdFromSO() {
  return ListNamed("Team");
}
const Texts& IdListHelper::GetUnitIdFromSO() {
  return ListNamed("Unit");
}
const Texts& IdListHelper::GetUnitGroupIdFromSO() {
  return ListNamed("UnitGroup");
}
const Texts& IdListHelper::GetProjectileIdFromSO() {
  return ListNamed("Projectile");
}
const Texts& IdListHelper::GetExplosionIdFromSO() {
  return ListNamed("Explosion");
}
const Texts& IdListHelper::GetDamageElementIdFromSO() {
  return ListNamed("DamageElement");
}
const Texts& IdListHelper::GetBuffIdFromSO() {
  return ListNamed("Buff");
}
const Texts& IdListHelper::GetVisualEffectIdFromSO() {
  return ListNamed("VisualEffect");
}
const Texts& IdListHelper::GetUnitEffectIdFromSO() {
  return ListNamed("UnitEffect");
}
const Texts& IdListHelper::GetWeaponIdFromSO() {
  return ListNamed("Weapon");
}
const Texts& IdListHelper::GetDotIdFromSO() {
  return ListNamed("DOT");
}
const Texts& IdListHelper::GetStunIdFromSO() {
  return ListNamed("Stun");
}
Texts IdListHelper::GetSFXName() {
  return SoundNames(false);
}
Texts IdListHelper::GetMusicName() {
  return SoundNames(true);
}

}  // namespace TD
