/*
 * Builds whatever the tables name, so that a missing template or picture shows up here and not in
 * the middle of a battle. The first test gathers the ids of units, weapons and effects in sets,
 * which drops repetitions, and creates each once through the battle's manager. Another looks up
 * the pictures of every chapter's map. The last plays the sandbox scene from a script and watches
 * errors, the joystick and the number of objects.
 */
#include <set>

#include "GameTest.h"
#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/app/Application.h"
#include "engine/app/Driver.h"
#include "engine/graphics/Sprite.h"
#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Config/SpellTables.h"

namespace Quillora {

// Whatever a table names stands ready for the battle, and nothing about it would silently miss.
TEST_F(GameTest, EveryFighterWeaponAndEffectHasItsTemplate) {
  LoadTables();
  // The battle has to be cloned first: its manager is what creates everything below.
  engine::Clone(engine::Templates::Find("VelmoraBattle"));
  TD::TDObjectManager* battle = TD::TDObjectManager::Instance();
  ASSERT_TRUE(battle);

  std::set<std::string> weapons{"None"}, effects;
  for (const ConfigSpellRecord& spell : VelmoraConfigManager::Spell->Records()) {
    if (spell.SpellType == SpellType::Attack) weapons.insert(spell.WeaponId);
    // The effect of a dark spell stands in no column but follows from the id: "Dark_3a" needs
    // "Dark_3a_Debuff".
    if (spell.SpellId.starts_with("Dark")) effects.insert(spell.SpellId + "_Debuff");
  }
  for (const ConfigDefenseSpellEffectRecord& spell : VelmoraConfigManager::DefenseSpellEffect->Records()) {
    if (!spell.UnitEffectId.empty()) effects.insert(spell.UnitEffectId);
  }
  std::set<std::string> units{"Character"};
  for (const ConfigEnemyRecord& enemy : VelmoraConfigManager::Enemy->Records()) units.insert(enemy.Id);

  // Were the tables empty, the loops below would pass without having checked anything.
  EXPECT_GT(units.size(), 30u);
  EXPECT_GT(effects.size(), 3u);
  for (const std::string& id : units) {
    TD::Unit* unit = battle->CreateUnit(id);
    ASSERT_TRUE(unit) << id;
    // One comparison for two rules: the character starts without a weapon, and every enemy has at
    // least one.
    EXPECT_EQ(unit->Weapons().empty(), id == "Character") << id;
    for (TD::Weapon* weapon : unit->Weapons()) {
      TD::TextId shot = weapon->Data().RangedData.ProjectileId;
      // An enemy's weapon may do without a projectile, but if it names one, that must exist. The
      // weapons of attack spells, further down, need one in any case.
      if (!shot.IsEmpty()) EXPECT_TRUE(battle->CreateProjectile(shot)) << id;
    }
  }
  for (const std::string& id : weapons) {
    TD::Weapon* weapon = battle->CreateWeapon(id);
    ASSERT_TRUE(weapon) << id;
    EXPECT_TRUE(battle->CreateProjectile(weapon->Data().RangedData.ProjectileId)) << id;
  }
  for (const std::string& id : effects) EXPECT_TRUE(battle->CreateUnitEffect(id)) << id;
  EXPECT_TRUE(battle->CreateVisualEffect("DeathBloodStain"));
  EXPECT_TRUE(battle->GetDamageNumber());
  EXPECT_THAT(log, testing::IsEmpty());
}

TEST_F(GameTest, EveryChapterIsALandOfItsOwn) {
  LoadTables();
  std::set<int> maps;
  for (const ConfigBattleStageMapRecord& chapter : VelmoraConfigManager::BattleStageMap->Records()) {
    // insert tells whether the id was new, so a map used by two chapters fails here. For map 3 the
    // pictures are map_3_env, map_3_line and map_3_i01.
    EXPECT_TRUE(maps.insert(chapter.MapId).second) << chapter.Chapter << " looks like another one";
    for (const char* part : {"env", "line", "i01"}) {
      std::string name = fmt::format("map_{}_{}", chapter.MapId, part);
      EXPECT_TRUE(engine::Sprite::Exists(name)) << name;
    }
  }
}

TEST(CombatSandbox, EveryButtonDoesItsPart) {
  engine::ApplicationSettings settings;
  settings.Headless = true;
  settings.Draws = false;
  engine::Application application(settings);
  int errors = engine::Log::ErrorCount();
  ASSERT_TRUE(application.LoadScene("sandbox"));
  engine::Driver driver(application);
  std::string keys = "seed 1; wait 4; key Space";
  for (std::string_view key : {"1", "2", "3", "4", "5", "6", "7", "8", "Q", "W", "E", "R", "A",
                               "S", "D", "F", "X", "C", "V", "B", "P", "P", "O", "O", "Z"}) {
    // The 25 keys take 15 seconds at 0.6 each; the 20 seconds at the end let their effects play
    // out before the errors are counted.
    keys += fmt::format("; key {}; wait 0.6", key);
  }
  EXPECT_TRUE(driver.Run(keys + "; wait 20"));
  EXPECT_EQ(engine::Log::ErrorCount(), errors);

  // The wizard walks as the joystick says, and stands when it is let go.
  auto wizardX = [] {
    return TD::TDObjectManager::Instance()->GetUnitsByTeam("Blue").front()->GetPosition().x;
  };
  const float start = wizardX();
  // The joystick is held for half a second and then let go. From there on the position must stay
  // exactly the same, so even a slow glide would fail.
  EXPECT_TRUE(driver.Run("carry Joystick to 500,1030 0.2; wait 0.5; drop"));
  const float end = wizardX();
  EXPECT_GT(end, start + 0.5f);
  EXPECT_TRUE(driver.Run("wait 0.5"));
  EXPECT_EQ(wizardX(), end);

  // After a long fight everything comes from the pools.
  TD::TDObjectManager* battle = TD::TDObjectManager::Instance();
  // Counts the objects in every container below the battle, whether in use or at rest, so the
  // number grows only when something new had to be made.
  auto clones = [battle] {
    int count = 0;
    for (const engine::SceneObject* container : battle->Owner()->Children()) count += container->ChildCount();
    return count;
  };
  // The first minute fills the pools. In the second, as long a fight may add three objects at
  // most; a pool that isn't used again would add far more.
  application.StepFor(60);
  int before = clones();
  application.StepFor(60);
  EXPECT_LE(clones(), before + 3);
}

}  // namespace Quillora
