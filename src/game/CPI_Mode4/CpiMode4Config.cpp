/*
 * Reads the five tables of mode 4 into one configuration and answers lookups on it. TryLoad parses
 * all the tables, checks that each has rows, then fills a local snapshot piece by piece and hands
 * it over only when everything was accepted. Slot words and element words go through the same
 * parser, so both share one vocabulary. Projectiles are looked up by the pair of the previous and
 * the current element, with the element's base projectile as the fallback.
 */
#include "game/CPI_Mode4/CpiMode4Config.h"

#include <fmt/format.h>

#include <algorithm>
#include <tuple>
#include <utility>

#include "engine/base/Text.h"

namespace Quillora::CpiMode4 {

using engine::EnumName;
using engine::Refuse;

static std::string Choose(CpiMode4Element element, const std::string& fire, const std::string& lightning,
                          const std::string& ice, const std::string& wind) {
  switch (element) {
    case CpiMode4Element::Fire:
      return fire;
    case CpiMode4Element::Lightning:
      return lightning;
    case CpiMode4Element::Ice:
      return ice;
    case CpiMode4Element::Wind:
      return wind;
  }
  // Reached only by a value outside the four elements.
  return "";
}

std::string CpiMode4StageConfig::GetBaseProjectileId(CpiMode4Element element) const {
  return Choose(element, FireProjectileId, LightningProjectileId, IceProjectileId, WindProjectileId);
}

std::string CpiMode4StageConfig::GetBaseSpellId(CpiMode4Element element) const {
  return Choose(element, FireSpellId, LightningSpellId, IceSpellId, WindSpellId);
}

std::vector<int> CpiMode4WaveConfig::ParseSpawnSlots(std::string_view raw) {
  std::vector<int> slots;
  for (std::string_view piece : engine::Split(raw, ';')) {
    // Zero serves as the mark for an unreadable piece, so it is dropped together with numbers
    // below 1. Duplicates and order are kept: "2;0;5;2" gives 2, 5, 2.
    if (int slot = engine::ParseInt(piece).value_or(0); slot >= 1) slots.push_back(slot);
  }
  // A list without a usable slot becomes the single slot 6, so the result is never empty.
  return slots.empty() ? std::vector{6} : slots;
}

CpiMode4SlotToken CpiMode4SlotBarConfig::GetSlotToken(int slotIndex) const {
  // The index counts from 0, so 0 is Slot1; an index outside 0 to 2 gives Empty.
  return slotIndex == 0 ? Slot1 : slotIndex == 1 ? Slot2 : slotIndex == 2 ? Slot3 : CpiMode4SlotToken::Empty;
}

std::vector<CpiMode4Element> CpiMode4ConfigSnapshot::Elements() const {
  std::vector<CpiMode4SlotToken> tokens{SlotBar.Slot1, SlotBar.Slot2, SlotBar.Slot3};
  // The map is sorted by press, so the elements of the bar come first and those of the crafts
  // follow in the order of the presses. An element that occurs twice is listed twice.
  for (const auto& [press, token] : CraftTokenByPress) tokens.push_back(token);
  std::vector<CpiMode4Element> elements;
  for (CpiMode4SlotToken token : tokens) {
    // The cast relies on both enums giving an element the same number.
    if (IsElement(token)) elements.push_back(static_cast<CpiMode4Element>(token));
  }
  return elements;
}

std::string CpiMode4ConfigSnapshot::ResolveProjectileId(std::optional<CpiMode4Element> before,
                                                        CpiMode4Element element) const {
  // Fire followed by Ice looks for the pair {Fire, Ice}. With no element before it, end() stands
  // for "not found" and leads to the base projectile.
  auto combined = before ? CombineProjectileByPair.find({*before, element}) : CombineProjectileByPair.end();
  return combined == CombineProjectileByPair.end() ? Stage.GetBaseProjectileId(element) : combined->second;
}

// TryReadCombineRules requires a rule for each pairing of these; a new element has to be added
// here to be covered by that check.
static constexpr CpiMode4Element Elements[] = {CpiMode4Element::Fire, CpiMode4Element::Lightning,
                                               CpiMode4Element::Ice, CpiMode4Element::Wind};

std::optional<CpiMode4SlotToken> CpiMode4CsvConfigLoader::TryParseSlotToken(std::string_view raw) {
  // Blank text is a valid word for Empty, while an unknown word gives no token at all. Callers
  // depend on the difference: the slot bar takes a blank cell but refuses a misspelt one.
  static const engine::AnyCaseMap<CpiMode4SlotToken> words = {
      {"", CpiMode4SlotToken::Empty},       {"empty", CpiMode4SlotToken::Empty},
      {"-", CpiMode4SlotToken::Empty},      {"none", CpiMode4SlotToken::Empty},
      {"fire", CpiMode4SlotToken::Fire},    {"lightning", CpiMode4SlotToken::Lightning},
      {"ice", CpiMode4SlotToken::Ice},      {"wind", CpiMode4SlotToken::Wind},
      {"x3", CpiMode4SlotToken::Multiply3}, {"multiply3", CpiMode4SlotToken::Multiply3}};
  auto found = words.find(engine::Trim(raw));
  return found == words.end() ? std::nullopt : std::optional(found->second);
}

std::optional<CpiMode4Element> CpiMode4CsvConfigLoader::TryParseElement(std::string_view raw) {
  std::optional<CpiMode4SlotToken> token = TryParseSlotToken(raw);
  // A known slot word isn't enough; it must also pass IsElement before the cast.
  return token && IsElement(*token) ? std::optional(static_cast<CpiMode4Element>(*token)) : std::nullopt;
}

bool CpiMode4CsvConfigLoader::TryLoad(const Scripts& scripts, CpiMode4ConfigSnapshot& config,
                                      std::string& error) {
  error.clear();
  CsvTable stage, wave, slotBar, craftResult, combine;
  const std::tuple<const Orvo::TextAsset*, const char*, CsvTable*> tables[] = {
      {scripts.Stage, "Stage", &stage},
      {scripts.Wave, "Wave", &wave},
      {scripts.SlotBar, "SlotBar", &slotBar},
      {scripts.CraftResult, "CraftResult", &craftResult},
      {scripts.Combine, "Combine", &combine}};

  // All tables are parsed before any is checked for rows, so a table that can't be parsed is
  // reported ahead of an empty one.
  for (auto [asset, name, table] : tables) {
    if (!CsvTable::TryParse(asset, fmt::format("CpiMode4 {}", name), *table, error)) return false;
  }
  for (auto [asset, name, table] : tables) {
    if (table->RowCount() == 0)
      return Refuse(error, fmt::format("CpiMode4 {} config has no data row.", name));
  }

  // Filled apart from the caller's configuration, which therefore stays untouched when a later
  // table is refused.
  CpiMode4ConfigSnapshot read;
  ReadStage(stage, read.Stage);
  ReadWaves(wave, read.Waves);
  if (!TryReadSlotBar(slotBar, read.SlotBar, error) ||
      !TryReadCraftResults(craftResult, read.CraftTokenByPress, error) ||
      !TryReadCombineRules(combine, read.CombineProjectileByPair, error))
    return false;
  config = std::move(read);
  return true;
}

void CpiMode4CsvConfigLoader::ReadStage(const CsvTable& table, CpiMode4StageConfig& stage) {
  stage.Read(table);
  stage.TriggerIntervalSeconds = table.ReadFloat(0, "TriggerIntervalSeconds", 0.45f, 0.01f);
  stage.NoTargetDistance = table.ReadFloat(0, "NoTargetDistance", 8, 0.1f);
  stage.SplitAngleDeg = table.ReadFloat(0, "SplitAngleDeg", 12, 0.1f);

  const std::pair<const char*, std::string*> texts[] = {
      {"TargetTeamId", &stage.TargetTeamId},
      {"AnchorWeaponId", &stage.AnchorWeaponId},
      {"NoneProjectileId", &stage.NoneProjectileId},
      {"FireProjectileId", &stage.FireProjectileId},
      {"LightningProjectileId", &stage.LightningProjectileId},
      {"IceProjectileId", &stage.IceProjectileId},
      {"WindProjectileId", &stage.WindProjectileId},
      {"FireSpellId", &stage.FireSpellId},
      {"LightningSpellId", &stage.LightningSpellId},
      {"IceSpellId", &stage.IceSpellId},
      {"WindSpellId", &stage.WindSpellId}};
  // The field's present value is the fallback, so a column that is missing leaves the default in
  // place.
  for (auto [column, text] : texts) *text = table.ReadString(0, column, *text);
}

void CpiMode4CsvConfigLoader::ReadWaves(const CsvTable& table, std::vector<CpiMode4WaveConfig>& output) {
  for (int row = 0; row < table.RowCount(); ++row) {
    CpiMode4WaveConfig& wave = output.emplace_back();
    wave.Read(table, row);
    wave.SpawnSlotsRaw = table.ReadString(row, "EnemySpawnSlots", "6");
  }
  // Stable, so rows of the same wave keep their order in the table: waves 2, 1, 2 become 1, 2, 2
  // with the first 2 still ahead of the other.
  std::ranges::stable_sort(output, {}, &CpiMode4WaveConfig::Wave);
}

bool CpiMode4CsvConfigLoader::TryReadSlotBar(const CsvTable& table, CpiMode4SlotBarConfig& slotBar,
                                             std::string& error) {
  const std::pair<const char*, CpiMode4SlotToken*> slots[] = {
      {"Slot1", &slotBar.Slot1}, {"Slot2", &slotBar.Slot2}, {"Slot3", &slotBar.Slot3}};
  for (auto [column, slot] : slots) {
    // Only the first row counts. A missing column reads as blank and leaves the slot empty.
    std::optional<CpiMode4SlotToken> token = TryParseSlotToken(table.ReadString(0, column, ""));
    if (!token) return Refuse(error, fmt::format("CpiMode4 SlotBar {} token is invalid.", column));
    *slot = *token;
  }
  return true;
}

bool CpiMode4CsvConfigLoader::TryReadCraftResults(const CsvTable& table,
                                                  std::map<int, CpiMode4SlotToken>& output,
                                                  std::string& error) {
  for (int row = 0; row < table.RowCount(); ++row) {
    // Without a PressIndex the row's place counts from 1, so the third row is press 3. This can
    // clash: if row 1 says 2 and row 2 says nothing, both are press 2 and the table is refused.
    int press = table.ReadInt(row, "PressIndex", row + 1, 1);
    // Token is read as a second name for the column, used when there is no ResultToken.
    std::string word = table.ReadString(row, "ResultToken", table.ReadString(row, "Token", ""));
    std::optional<CpiMode4SlotToken> token = TryParseSlotToken(word);
    // Unknown words and words for Empty end up in the same case, since a craft has to yield
    // something.
    if (token.value_or(CpiMode4SlotToken::Empty) == CpiMode4SlotToken::Empty)
      return Refuse(error, fmt::format("CpiMode4 CraftResult row {} has invalid token '{}'.", row + 1, word));
    if (!output.emplace(press, *token).second)
      return Refuse(error, fmt::format("CpiMode4 CraftResult has duplicated PressIndex {}.", press));
  }
  return true;
}

bool CpiMode4CsvConfigLoader::TryReadCombineRules(const CsvTable& table,
                                                  std::map<CpiMode4ElementPair, std::string>& output,
                                                  std::string& error) {
  for (int row = 0; row < table.RowCount(); ++row) {
    std::optional<CpiMode4Element> pair[2];
    for (int i = 0; i < 2; ++i) {
      const char* column = i == 0 ? "ElementA" : "ElementB";
      std::string word = table.ReadString(row, column, "");
      pair[i] = TryParseElement(word);
      if (!pair[i])
        return Refuse(error,
                      fmt::format("CpiMode4 Combine row {} has invalid {} '{}'.", row + 1, column, word));
    }
    std::string projectileId = table.ReadString(row, "ProjectileId", "");
    if (projectileId.empty())
      return Refuse(error, fmt::format("CpiMode4 Combine row {} has empty ProjectileId.", row + 1));
    // A later row for the same pair replaces the earlier one, unlike a repeated press, which is an
    // error.
    output[{*pair[0], *pair[1]}] = projectileId;
  }

  // Asks for 4 x 4 = 16 pairs: Fire + Fire is among them, and Fire + Ice as well as Ice + Fire.
  // After a successful load ResolveProjectileId thus needs the base projectile only when no
  // element came before.
  for (CpiMode4Element first : Elements) {
    for (CpiMode4Element second : Elements) {
      if (!output.contains({first, second}))
        return Refuse(error, fmt::format("CpiMode4 Combine config missing pair {} + {}.", EnumName(first),
                                         EnumName(second)));
    }
  }
  return true;
}

}  // namespace Quillora::CpiMode4
