/*
 * Checks the game's config tables for values that can be loaded but would break or block play, and
 * returns the findings as text. Run first compares the raw text of each table with its columns,
 * and only if that brings no findings does it go on to what the rows mean and how tables refer to
 * each other. CheckCells also records in _places which line each record came from, keyed by the
 * record's address. Fail takes the row that is wrong, Miss the name of a table when there is no
 * row at hand to point to. All checks add to the same _findings, so one run reports as many
 * problems as it can.
 */
#include "DataCheck.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "TDFramework/Core/CombatMath.h"
#include "TDFramework/Radars/Radar.h"
#include "engine/base/Text.h"
#include "engine/scene/Scenes.h"
#include "frameworks/core/Utils/AssetLoader.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Config/DungeonTables.h"
#include "game/Runtime/Config/ItemTables.h"
#include "game/Runtime/Config/PetTables.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Data/VelmoraDefine.h"

namespace Quillora {

using Tables = VelmoraConfigManager;
using engine::EnumName;

namespace {

// The campaign's own field.
const EnemySpawnGrid& SpawnGrid() {
  // The template and its battle manager have to exist already; the result is used without a null
  // test.
  return engine::Templates::Find<VelmoraBattleManager>("VelmoraCampaign")->SpawnGrid();
}

// Slots are numbered from 1, row after row. With 12 slots in 3 rows a row has 4, so slot 5 begins
// the second one, and the difference in y between slots 1 and 5 is the distance. The callers
// square it, so its sign doesn't matter.
float SpawnRowDistance() {
  const int firstOfNextRow = SpawnGrid().MaxSlot() / SpawnGrid().Rows() + 1;
  return SpawnGrid().ResolveEnemySpawnPosition(1, 0, 0).y -
         SpawnGrid().ResolveEnemySpawnPosition(firstOfNextRow, 0, 0).y;
}

// The scan time of MeleeEnemy's weapon stands for all enemies in CheckEnemies.
float SecondsBetweenScans() {
  return engine::Templates::Find("MeleeEnemy")->Find("Weapon")->GetComponent<TD::RadarScanner>()->TimeScan();
}

bool IsMap(int id) {
  // The underscore after the number matters: without it, map 1 would be found as soon as there is
  // a map 10.
  return !engine::Sprite::WithPrefix(fmt::format("map_{}_", id)).empty();
}

}  // namespace

std::vector<std::string> DataCheck::Run() {
  DataCheck check;
  // This has to come first, as the later checks rely on rows that were all read and on the places
  // noted here.
  for (auto [name, table] : Tables::Tables()) check.CheckCells(name, *table);
  // What follows asks the tables as the game does; broken cells would only repeat themselves there.
  if (!check._findings.empty()) return check._findings;
  check.CheckCampaign();
  check.CheckEnemies();
  check.CheckSpells();
  check.CheckSpellEffects();
  check.CheckSpellBook();
  check.CheckDungeons();
  check.CheckPets();
  check.CheckNames();
  return check._findings;
}

// The loader leaves out lines with a wrong cell, reads an empty enumerator as the lowest one and never looks
// at the header. Here nothing of that passes.
void DataCheck::CheckCells(std::string_view tableName, const Orvo::ConfigTable& table) {
  const Orvo::TextAsset* asset = Orvo::TextAsset::FindAsset(tableName);
  // Without text or records there is nothing to compare, so one finding stands for the whole
  // table.
  if (!asset || !table.HasData()) return Miss(tableName, "has no rows");
  const std::vector<engine::Field>& columns = table.RecordType().Fields;
  std::vector<std::string_view> lines = engine::Split(asset->Text, '\n');
  // A line break at the end of the text leaves one blank piece. Only that one is dropped; blank
  // lines further up are checked like the others.
  if (engine::IsBlank(lines.back())) lines.pop_back();
  // Counts only lines that could be read, because the loader skips the rest, and so pairs each
  // line with its record. If the two ever got out of step over a bad line, that line has also left
  // a finding, and Run stops before the places matter.
  std::size_t record = 0;
  for (std::size_t i = 0; i < lines.size(); ++i) {
    std::string place = fmt::format("{} line {}", tableName, i + 1);
    auto fail = [&](std::string_view column, std::string_view text) {
      _findings.push_back(fmt::format("{}, {}: {}", place, column, text));
    };
    std::vector<std::string_view> cells = engine::Split(lines[i], '\t');
    // Cells and columns are paired by position below, so a line with another number of cells can't
    // be examined further.
    if (cells.size() != columns.size()) {
      _findings.push_back(fmt::format("{}: {} cells in place of {}; empty cells need their TABs too", place,
                                      cells.size(), columns.size()));
      continue;
    }
    bool isGood = true;
    for (std::size_t c = 0; c < columns.size(); ++c) {
      const engine::Type& type = columns[c].GetType();
      // The column type is known only at run time, so the value is built in raw bytes. It is
      // destroyed even if the conversion failed, since a text value may own memory. Only the
      // success of the conversion is of interest.
      std::vector<std::byte> value(type.Size);
      type.Construct(value.data());
      bool fits = Orvo::ConvertData(cells[c], type, value.data());
      type.Destruct(value.data());
      // The first line holds the column names. It passes through the conversion like the others,
      // but the outcome is ignored.
      if (i == 0) {
        if (cells[c] != columns[c].Name)
          fail(columns[c].Name, fmt::format("the header says \"{}\"", cells[c]));
      } else if (!fits) {
        fail(columns[c].Name, fmt::format("\"{}\" can't be read as {}", cells[c], type.Name));
        // Only an unreadable cell makes the loader leave out the line. An empty enumerator or a
        // comma is reported too, but such a line still has a record and must be counted.
        isGood = false;
      } else if (type.What == engine::Kind::Enum && cells[c].empty()) {
        fail(columns[c].Name, fmt::format("is empty and would be {}", type.Enumerators.front().Name));
      } else if (type.What != engine::Kind::Text && cells[c].find(',') != cells[c].npos) {
        fail(columns[c].Name, fmt::format("\"{}\": the comma would be skipped", cells[c]));
      }
    }
    if (i > 0 && isGood) _places[table.AllRecords()[record++]] = place;
  }
}

// Serves campaign and dungeon rows alike. The two tables name the enemy column differently, so the
// caller passes that name along for the finding.
void DataCheck::CheckEnemyGroup(const void* record, std::string_view enemyColumn, const std::string& enemy,
                                const std::string& slots, float hpScale, float attackScale) {
  if (!Tables::Enemy->Get(enemy)) Fail(record, enemyColumn, "there is no enemy \"{}\"", enemy);
  std::set<int> places;
  for (std::string_view piece : engine::Split(slots, ';')) {
    // A piece that isn't a number becomes 0, which is below the first place and so is reported by
    // the range check.
    int slot = engine::ParseInt(piece).value_or(0);
    if (slot < 1 || slot > SpawnGrid().MaxSlot())
      Fail(record, "EnemySpawnSlots", "\"{}\" is no place from 1 to {}", piece, SpawnGrid().MaxSlot());
    if (!places.insert(slot).second) Fail(record, "EnemySpawnSlots", "place {} twice gives one enemy", slot);
  }
  if (hpScale <= 0) Fail(record, "EnemyHpScale", "{} would count as 1", hpScale);
  if (attackScale <= 0) Fail(record, "EnemyAtkScale", "{} would count as 1", attackScale);
}

void DataCheck::CheckCampaign() {
  const ConfigBattleStageWave& waves = *Tables::BattleStageWave;
  constexpr const char* name = "QL_ConfigBattleStageWave";
  // A room may have several rows, one for each group of enemies. This gathers the places taken in
  // each room, so a place may be used again in the next room but not by a second group in the same
  // one.
  std::map<WaveKey, std::set<std::string>> slots;
  for (const ConfigBattleStageWaveRecord& row : waves.Records()) {
    CheckEnemyGroup(&row, "EnemyUnitId", row.EnemyUnitId, row.EnemySpawnSlots, row.EnemyHpScale,
                    row.EnemyAtkScale);
    // Get returns the row that the game takes the rewards from. Other rows of the room must repeat
    // its numbers, or what they say would have no effect; the first row is compared with itself
    // and passes.
    const ConfigBattleStageWaveRecord& first = *waves.Get(row.Chapter, row.Stage, row.Wave);
    if (row.RewardGold != first.RewardGold)
      Fail(&row, "RewardGold", "only the room's first row pays: {}", first.RewardGold);
    if (row.RewardGem != first.RewardGem)
      Fail(&row, "RewardGem", "only the room's first row pays: {}", first.RewardGem);
    if (row.RewardGold < 1 || row.RewardGem < 0) Fail(&row, "RewardGold", "a kill pays nothing");
    if (std::min({row.Chapter, row.Stage, row.Wave}) < 1)
      Fail(&row, "Chapter", "chapters, stages and rooms begin with 1");
    for (std::string_view slot : engine::Split(row.EnemySpawnSlots, ';')) {
      if (!slots[{row.Chapter, row.Stage, row.Wave}].insert(std::string(slot)).second) {
        Fail(&row, "EnemySpawnSlots", "place {} is taken by another group", slot);
      }
    }
  }
  // The highest number found sets the end of each loop, so this finds gaps but not a missing end.
  // With rows for chapters 1 and 3 the loop runs to 3, and chapter 2 shows up by having no stages.
  for (int chapter = 1; chapter <= waves.GetMaxChapter(); ++chapter) {
    if (waves.GetMaxStage(chapter) == 0) Miss(name, "chapter {} is missing", chapter);
    for (int stage = 1; stage <= waves.GetMaxStage(chapter); ++stage) {
      if (waves.GetMaxWave(chapter, stage) == 0) Miss(name, "stage {}-{} is missing", chapter, stage);
      for (int wave = 1; wave <= waves.GetMaxWave(chapter, stage); ++wave) {
        if (!waves.Get(chapter, stage, wave))
          Miss(name, "room {} of stage {}-{} is missing", wave, chapter, stage);
      }
    }
    if (!Tables::BattleStageMap->Get(chapter))
      Miss("QL_ConfigBattleStageMap", "chapter {} has no map", chapter);
  }
  // Unlock points are set in code, not in a table, so a shortened campaign could leave a feature
  // locked for good. A chapter of 0 means that no stage is needed, and a wave of 0 stands for the
  // first.
  auto gate = [&](const UnlockPoint& point, std::string_view what) {
    if (point.Chapter > 0 && !waves.Get(point.Chapter, point.Stage, std::max(1, point.Wave))) {
      Miss(name, "stage {}-{} is missing, it opens {}", point.Chapter, point.Stage, what);
    }
  };
  for (auto& [feature, point] : VelmoraDefine::GameplayFeatureUnlock) gate(point, EnumName(feature));
  for (auto& [mode, point] : VelmoraDefine::DungeonModeUnlock) gate(point, EnumName(mode));
  for (auto& [slot, point] : VelmoraDefine::PetSlotUnlock) gate(point, "a place for pets");
  for (const ConfigBattleStageMapRecord& row : Tables::BattleStageMap->Records()) {
    if (!IsMap(row.MapId)) Fail(&row, "MapId", "there is no map {}", row.MapId);
  }
  for (CurrencyType currency : MembersOf<CurrencyType>()) {
    const ConfigCurrencyRecord* row = Tables::Currency->Get(currency);
    if (!row) Miss("QL_ConfigCurrency", "{} is missing", EnumName(currency));
    int64_t least = currency == CurrencyType::Essence ? 8 : 0;  // the first crafts fill the book
    if (row && row->StartValue < least) Fail(row, "StartValue", "a new player needs at least {}", least);
  }
}

void DataCheck::CheckEnemies() {
  const float rowDistance = SpawnRowDistance(), secondsBetweenScans = SecondsBetweenScans();
  // The player may hold any weapon, so the shortest range decides. Weapons with a range of 0 or
  // less are passed over; they would pull the minimum down and make every enemy fail.
  float shortestShot = VelmoraCharacterDefaultsSnapshot::CreateFallback().WeaponAttackRange;
  for (const ConfigAttackSpellWeaponRecord& weapon : Tables::AttackSpellWeapon->Records()) {
    if (weapon.AttackRange > 0) shortestShot = std::min(shortestShot, weapon.AttackRange);
  }
  for (const ConfigEnemyRecord& enemy : Tables::Enemy->Records()) {
    if (enemy.HP <= 0) Fail(&enemy, "HP", "{} is dead from the beginning", enemy.Id);
    if (enemy.Attack <= 0) Fail(&enemy, "Attack", "{} can't hurt anyone", enemy.Id);
    if (enemy.AttackSpeed <= 0) Fail(&enemy, "AttackSpeed", "must be above 0");
    if (enemy.Speed <= 0) Fail(&enemy, "Speed", "{} would never come near and block the stage", enemy.Id);
    // An enemy that halts at its attack range in the next row is further away than that range.
    // With a range of 3 and rows 4 apart the distance is 5, so the shortest shot must be longer
    // than 5.
    if (std::hypot(enemy.AttackRange, rowDistance) >= shortestShot) {
      Fail(&enemy, "AttackRange", "{} would stand out of the wizard's reach, {}, and block the stage",
           enemy.Id, shortestShot);
    }
    // How far the enemy walks within reach of the wizard, when it comes along the row above or below him.
    float reach = enemy.AttackRange * enemy.AttackRange - rowDistance * rowDistance;
    // With a range of 5 and rows 4 apart, reach is 9 and the stretch within range is 2 * 3 = 6. An
    // enemy that covers 6 or more between two scans could cross it unnoticed. Testing reach first
    // keeps the root from getting a negative number.
    if (reach <= 0 ||
        2 * std::sqrt(reach) <= enemy.Speed * TD::Define::GlobalSpeedScale * secondsBetweenScans) {
      Fail(&enemy, "AttackRange", "{} would walk past the wizard and block the stage", enemy.Id);
    }
  }
  if (!Tables::Enemy->Get("Slime")) Miss("QL_ConfigEnemy", "Slime is missing, it stands in for others");
}

void DataCheck::CheckDungeons() {
  const ConfigDungeonStageWave& waves = *Tables::DungeonStageWave;
  constexpr const char* name = "QL_DungeonStageWave";
  for (DungeonModeType type : MembersOf<DungeonModeType>()) {
    // Dungeon tables refer to a mode by the name of its enumerator, so a renamed enumerator needs
    // new cells as well.
    std::string id = EnumName(type);
    const ConfigDungeonModeRecord* mode = Tables::DungeonMode->Get(id);
    if (!mode) Miss("QL_DungeonMode", "{} is missing", id);
    // The checks below read from the mode's row, so a missing mode gets just this one finding.
    if (!mode) continue;
    if (!Tables::DungeonEntryCost->Get(mode->EntryCostId)) {
      Fail(mode, "EntryCostId", "there is no entry cost \"{}\"", mode->EntryCostId);
    }
    if (!IsMap(mode->GameplayMapId)) {
      Fail(mode, "GameplayMapId", "there is no map {}", mode->GameplayMapId);
    }
    // Collects the stages that have a reward. It catches repeated rows at once and is asked again
    // further down for stages without any.
    std::set<std::pair<int, int>> rewarded;
    for (const ConfigDungeonStageRewardRecord& reward : Tables::DungeonStageReward->GetByMode(id)) {
      if (!rewarded.insert({reward.Chapter, reward.Stage}).second) Fail(&reward, "Stage", "comes again");
      if (!waves.Get(id, reward.Chapter, reward.Stage, 1)) Fail(&reward, "Stage", "there is no such stage");
    }
    if (waves.GetMaxChapter(id) == 0) Miss(name, "{} has no stages", id);
    for (int chapter = 1; chapter <= waves.GetMaxChapter(id); ++chapter) {
      if (waves.GetMaxStage(id, chapter) == 0) Miss(name, "{} lacks chapter {}", id, chapter);
      for (int stage = 1; stage <= waves.GetMaxStage(id, chapter); ++stage) {
        // A stage missing in between has no waves, and without the lower bound of 1 the loop would
        // pass over it in silence. This way its first wave is reported.
        for (int wave = 1; wave <= std::max(1, waves.GetMaxWave(id, chapter, stage)); ++wave) {
          if (!waves.Get(id, chapter, stage, wave))
            Miss(name, "{} {}-{} lacks wave {}", id, chapter, stage, wave);
        }
        if (type == DungeonModeType::HammerThief && !rewarded.contains({chapter, stage})) {
          Miss("QL_DungeonStageReward", "{} {}-{} pays nothing", id, chapter, stage);
        }
      }
    }
  }
  // The loop above starts from the modes and never meets rows with an unknown mode, so those are
  // looked for from the side of the rows.
  auto isMode = [](const std::string& id) { return Tables::DungeonMode->Get(id) != nullptr; };
  for (const ConfigDungeonStageWaveRecord& row : waves.Records()) {
    if (!isMode(row.ModeId)) Fail(&row, "ModeId", "there is no dungeon \"{}\"", row.ModeId);
    CheckEnemyGroup(&row, "EnemyId", row.EnemyId, row.EnemySpawnSlots, row.EnemyHpScale, row.EnemyAtkScale);
    for (const char* slime : {"thief", "boss1"}) {
      if (engine::SameIgnoringCase(row.EnemyId, slime))
        Fail(&row, "EnemyId", "{} looks like a Slime", row.EnemyId);
    }
  }
  for (const ConfigDungeonStageRewardRecord& row : Tables::DungeonStageReward->Records()) {
    if (!isMode(row.ModeId)) Fail(&row, "ModeId", "there is no dungeon \"{}\"", row.ModeId);
  }
  for (const ConfigDungeonEntryCostRecord& cost : Tables::DungeonEntryCost->Records()) {
    if (cost.KeyItemId.empty()) Fail(&cost, "KeyItemId", "without it the keys don't count");
    if (cost.KeyAmount < 1 || cost.KeyAmount > 3)
      Fail(&cost, "KeyAmount", "a day brings 3 keys, and 0 would be endless");
  }
  if (Tables::DungeonBossEggProbability->GetByMode("BossRush").IsEmpty()) {
    Miss("QL_DungeonBossEggProbability", "BossRush is missing");
  }
  for (const ConfigDungeonBossEggProbabilityRecord& row : Tables::DungeonBossEggProbability->Records()) {
    float sum = 0;
    for (auto [rarity, weight] : row.ParseRarityWeights()) sum += weight;
    // Whole numbers of this size add up exactly in a float, so 70 and 30 give 100 and no tolerance
    // is needed.
    if (sum != 100) Fail(&row, "RarityWeights", "add up to {}, but are shown as percent", sum);
    if (!waves.Get(row.ModeId, row.UnlockChapter, row.UnlockStage, 1)) {
      Fail(&row, "UnlockStage", "{} has no stage {}-{}", row.ModeId, row.UnlockChapter, row.UnlockStage);
    }
  }
}

void DataCheck::CheckPets() {
  for (PetType type : MembersOf<PetType>()) {
    const ConfigPetRecord* pet = Tables::Pet->Get(type);
    if (!pet) Miss("QL_ConfigPet", "{} is missing", EnumName(type));
    // Three spirits a rarity.
    if (pet && static_cast<int>(pet->Rarity) != (static_cast<int>(type) + 2) / 3) {
      Fail(pet, "Rarity", "{} isn't {}", EnumName(type), EnumName(pet->Rarity));
    }
    if (pet && (pet->BaseHP <= 0 || pet->BaseDMG <= 0))
      Fail(pet, "BaseDMG", "{} helps nobody", EnumName(type));
    // Quick Equip goes by rarity.
    const ConfigPetRecord* commoner = Tables::Pet->Get(static_cast<PetType>(static_cast<int>(type) - 3));
    // A new pet must be at least as strong as its counterpart one rarity lower, three numbers
    // before it, at level 12. If that one has a BaseDMG of 10 and a factor of 1.5, this one needs
    // 15. The first three pets have no such counterpart, and the null tests below skip them.
    const ConfigPetLevelUpRecord* fed = Tables::PetLevelUp->Get(12);
    if (pet && commoner && fed && pet->BaseDMG < commoner->BaseDMG * fed->GetDmgFactor(commoner->Rarity))
      Fail(pet, "BaseDMG", "{} is weaker than a commoner one of level 12", EnumName(type));
    CheckName(EnumName(type));
  }
  for (PetRarity rarity : MembersOf<PetRarity>()) {
    std::string name = EnumName(rarity);
    std::string eggId = "egg_" + name;
    // Egg ids are lower case, so Common is looked up as egg_common. The parameter is an unsigned
    // char because tolower is undefined for negative values other than EOF.
    std::transform(eggId.begin(), eggId.end(), eggId.begin(),
                   [](unsigned char c) { return std::tolower(c); });
    const ConfigPetEggRecord* egg = Tables::PetEgg->Get(eggId);
    if (!egg) Miss("QL_ConfigPetEgg", "{} is missing", eggId);
    if (egg && static_cast<int>(egg->Rarity) != static_cast<int>(rarity))
      Fail(egg, "Rarity", "{} isn't {}", eggId, EnumName(egg->Rarity));
    if (Tables::ItemType->GetItemType(eggId) != ItemType::Egg)
      Miss("QL_ConfigItemType", "{} is no Egg", eggId);
    CheckName(eggId, true);

    bool hasPassive = false;
    for (const ConfigPetPassiveRecord& passive : Tables::PetPassive->Records())
      hasPassive |= passive.Rarity == rarity;
    if (!hasPassive) Miss("QL_ConfigPetPassive", "{} pets would have no passive", name);
    // Starting at -1 lets the first level have 0, which is required of it, while each later level
    // needs more than the one before. The sequence 0, 10, 10 fails at its third row. The rows are
    // taken in table order, so they have to be sorted by level.
    int before = -1;
    for (const ConfigPetLevelUpRecord& level : Tables::PetLevelUp->Records()) {
      if (level.GetExp(rarity) <= before) Fail(&level, "Exp" + name, "doesn't rise");
      if (before < 0 && level.GetExp(rarity) != 0)
        Fail(&level, "Exp" + name, "the first level costs nothing");
      if (level.GetDmgFactor(rarity) < 1) Fail(&level, name + "DMG", "makes pets weaker");
      if (level.GetHpFactor(rarity) < 1) Fail(&level, name + "HP", "makes pets weaker");
      before = level.GetExp(rarity);
    }
  }
  for (const ConfigPetEggRecord& egg : Tables::PetEgg->Records()) {
    float sum = 0;
    for (auto [rarity, rate] : egg.ParsePetRates()) {
      sum += rate;
      // A rarity may be listed with a rate of 0 even if it has no pets, since it can't be drawn.
      if (rate > 0 && Tables::Pet->GetByRarity(rarity).IsEmpty())
        Fail(&egg, "PetRate", "no pet is {}", EnumName(rarity));
    }
    if (sum != 100) Fail(&egg, "PetRate", "adds up to {}; write Common:70;Rare:30", sum);
  }
  for (const ConfigPetPassiveRecord& passive : Tables::PetPassive->Records()) {
    // The lookup returns one row for each pair of id and rarity. A row that isn't found under its
    // own key is hidden behind another with the same key.
    if (Tables::PetPassive->Get(passive.Id, passive.Rarity) != &passive)
      Fail(&passive, "Rarity", "comes again");
    if (passive.Min < 0.01f || passive.Max < passive.Min || passive.Max > 1) {
      Fail(&passive, "Max", "must be a range of fractions from 0.01 up, which is 1 %");
    }
  }
}

void DataCheck::CheckNames() {
  // Texts for passives, like those for eggs, show a number and so need the placeholder; names of
  // pets and currencies don't.
  for (PetPassiveId passive : MembersOf<PetPassiveId>()) CheckName(EnumName(passive), true);
  const std::pair<const char*, ItemType> rewards[] = {
      {"gold", ItemType::Coin}, {"gem", ItemType::Gem}, {"essence", ItemType::Essence}};
  for (auto [id, type] : rewards) {
    CheckName(id);
    if (Tables::ItemType->GetItemType(id) != type)
      Miss("QL_ConfigItemType", "{} is no {}", id, EnumName(type));
  }
  for (const ConfigNameAndDescriptionRecord& text : Tables::NameAndDescription->Records()) {
    // As with the passives, comparing addresses finds rows that a lookup by their own id never
    // reaches.
    if (Tables::NameAndDescription->Get(text.Id) != &text) Fail(&text, "Id", "{} comes again", text.Id);
  }
}

// A missing row and an empty name give the same finding, and the return keeps the test of the
// description away from a null pointer.
void DataCheck::CheckName(std::string_view id, bool hasPlaceholder) {
  const ConfigNameAndDescriptionRecord* text = Tables::NameAndDescription->Get(id);
  if (!text || text->Name.empty()) return Miss("QL_ConfigNameAndDescription", "{} has no name", id);
  if (hasPlaceholder && text->Description.find("{0}") == std::string::npos) {
    // The doubled braces are how fmt writes a single one, so the finding reads {0}.
    Fail(text, "Description", "lacks the {{0}} that becomes a number");
  }
}

}  // namespace Quillora
