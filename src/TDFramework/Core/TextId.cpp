#include "TDFramework/Core/TextId.h"

#include <algorithm>
#include <deque>
#include <map>
#include <unordered_map>

#include "engine/data/Assets.h"
#include "engine/data/Json.h"
#include "frameworks/core/AudioManager.h"

namespace TD {

DESCRIBE(TextId) {
  FIELDS(_number);
  type.Text(
      [](void* id, std::string_view text) {
        *static_cast<TextId*>(id) = text;
        return true;
      },
      [](const void* id) { return static_cast<const TextId*>(id)->Text(); });
}

namespace {

// Ids outlive everything: constants hold them.
struct KnownTexts {
  std::deque<std::string> byNumber{""};
  std::unordered_map<std::string_view, int> numbers{{"", 0}};
};
KnownTexts& All() {
  static KnownTexts& texts = *new KnownTexts;
  return texts;
}

using Texts = std::vector<std::string>;

// Read when first asked for; one that can't be read is tried again.
const Texts& ListNamed(const std::string& name) {
  static std::map<std::string, Texts> lists;
  static const Texts none{""};
  auto found = lists.find(name);
  if (found != lists.end()) return found->second;
  std::optional<std::string> text = engine::Assets::ReadText("IdList/" + name + ".json");
  Texts list;
  std::string error;
  if (!text || !engine::FromJson(list, *text, error)) return none;
  return lists[name] = std::move(list);
}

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

TextId::TextId(std::string_view text) {
  KnownTexts& all = All();
  auto found = all.numbers.find(text);
  if (found == all.numbers.end()) {
    const std::string& kept = all.byNumber.emplace_back(text);
    found = all.numbers.emplace(kept, static_cast<int>(all.byNumber.size()) - 1).first;
  }
  _number = found->second;
}

const std::string& TextId::Text() const {
  return All().byNumber[static_cast<size_t>(_number)];
}

bool TextId::IsBlank() const {
  return Text().find_first_not_of(" \t\r\n") == std::string::npos;
}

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
