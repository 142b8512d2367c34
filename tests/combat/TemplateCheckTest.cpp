/*
 * Checks that faulty templates are named instead of failing quietly in play. FindMistakes is first
 * asked directly about one template at a time and returns its messages as a list. After that the
 * battle creates some of the same templates and has to report the mistakes on its own, each at the
 * point where it starts to matter.
 */
#include "CombatTest.h"
#include "TDFramework/Core/TDResourceManager.h"

namespace TD {

using testing::ElementsAre;
using testing::HasSubstr;

class TemplateCheckTest : public CombatTest {};

TEST_F(TemplateCheckTest, NamesWhatWouldSilentlyMiss) {
  // Most entries copy a sound template and spoil one thing, so a message can be traced to a single
  // cause. Bomber has two faults: its projectile does not exist, and it wants an explosion without
  // giving an id. Copy changes nothing, and that is its mistake, since it keeps the id of the
  // template it was made from.
  AddTemplates(R"([
    { "name": "Blind", "template": "Sword", "components": [
        { "type": "Weapon", "Id": "Blind" }, { "type": "RadarScanner", "LstTargetTeam": [] }] },
    { "name": "Harmless", "template": "Bow", "components": [{ "type": "Weapon", "Id": "Harmless",
        "Data": { "RangedData": { "ProjectileData": { "DealCollisionDamage": false } } } }] },
    { "name": "Endless", "template": "Bow", "components": [{ "type": "Weapon", "Id": "Endless",
        "Data": { "RangedData": { "ProjectileData": { "FlyConfigure": { "StopAtTarget": false } } } } }] },
    { "name": "Bomber", "template": "Bow", "components": [{ "type": "Weapon", "Id": "Bomber",
        "Data": { "RangedData": { "ProjectileId": "Rock", "ProjectileData": { "CreateExplosion": true } } } }] },
    { "name": "Ghost", "template": "Foe", "components": [
        { "type": "Unit", "Id": "Ghost" }, { "type": "UnitCollider", "remove": true }] },
    { "name": "Copy", "template": "Foe" },
    { "name": "Touch", "components": [{ "type": "Projectile", "Id": "Touch", "TargetStrategy": "ColliderEnter", "Radar": "." },
        { "type": "RadarCollider2D" }, { "type": "CircleCollider" }] },
    { "name": "Sweep", "components": [{ "type": "Projectile", "Id": "Sweep", "TargetStrategy": "ColliderEnter", "Radar": "." },
        { "type": "RadarScanner" }] },
    { "name": "Hail", "components": [{ "type": "Projectile", "Id": "Hail", "TargetStrategy": "FinishAllTarget" }] }
  ])");
  // The second argument is the template's own name, which the check compares with the id inside;
  // for Copy the two differ.
  auto weapon = [](const char* id) { return FindMistakes(*engine::Templates::Find<Weapon>(id), id); };
  auto unit = [](const char* id) { return FindMistakes(*engine::Templates::Find<Unit>(id), id); };
  // The sound originals must give no messages, or the expected lists below would prove nothing
  // about the changes.
  EXPECT_THAT(weapon("Sword"), ElementsAre());
  EXPECT_THAT(weapon("Bow"), ElementsAre());
  EXPECT_THAT(weapon("Blind"), ElementsAre(HasSubstr("targets nobody")));
  EXPECT_THAT(weapon("Harmless"), ElementsAre(HasSubstr("hurt nobody")));
  EXPECT_THAT(weapon("Endless"), ElementsAre(HasSubstr("StopAtTarget")));
  EXPECT_THAT(weapon("Bomber"),
              ElementsAre(HasSubstr("no projectile \"Rock\""), HasSubstr("no explosion \"\"")));
  EXPECT_THAT(unit("Foe"), ElementsAre());
  EXPECT_THAT(unit("Copy"), ElementsAre(HasSubstr("its id is \"Foe\"")));
  EXPECT_THAT(FindMistakes(*engine::Templates::Find<Projectile>("Hail"), "Hail"),
              ElementsAre(HasSubstr("has none")));

  battle->CreateUnit("Copy");
  ASSERT_EQ(errors.size(), 1u);
  EXPECT_THAT(errors[0], HasSubstr("template \"Copy\": its id is \"Foe\""));

  // Without a collider it is safe only from shots whose radar looks for colliders.
  battle->CreateUnit("Ghost");
  battle->CreateProjectile("Sweep");
  EXPECT_EQ(errors.size(), 1u);
  battle->CreateProjectile("Touch");
  ASSERT_EQ(errors.size(), 2u);
  EXPECT_THAT(errors[1], HasSubstr("template \"Ghost\": it has no collider"));
  // Has to stay last, so that it takes in both messages.
  expectedErrors = errors;
}

}  // namespace TD
