/*
 * Lets two armies fight to the end and checks that the same seed gives the same fight. Fight seeds
 * the random numbers, places the units, runs frames until one team is gone and sums up the outcome
 * in a Result. The test runs it twice in fresh worlds, compares the two and then compares the
 * first with a recorded text.
 */
#include "CombatTest.h"

namespace TD {

// Two small armies with all that random numbers decide: critical hits, blocks, bounces, rain.
class FightTest : public CombatTest {
protected:
  struct Result {
    int Blue = 0, Red = 0, Frames = 0;
    double Health = 0;
    uint64_t Random = 0;
    bool operator==(const Result&) const = default;
  };
  // GoogleTest prints a Result through this. The random state is left out of the text, but the
  // comparison of two Results includes it.
  friend void PrintTo(const Result& r, std::ostream* out) {
    *out << "blue " << r.Blue << ", red " << r.Red << ", frames " << r.Frames << ", health " << r.Health;
  }

  // Each side seeks the other through LstSortingTarget, so the group ids there must match the
  // UnitGroup of the enemy.
  static constexpr const char* armies = R"([
    { "name": "Soldier", "template": "Combatant", "components": [
        { "type": "Unit", "Controller": ".", "Stat": { "CritRate": 0.3, "BlockRate": 0.2, "Speed": 25 } },
        { "type": "FollowTargetController", "Unit": "." }] },
    { "name": "Knight", "template": "Soldier", "components": [
        { "type": "Unit", "Id": "Knight", "TeamId": "Blue", "UnitGroup": "Knight" },
        { "type": "FollowTargetController", "LstSortingTarget": [{ "GroupIds": ["Orc"] }] }] },
    { "name": "Orc", "template": "Soldier", "components": [
        { "type": "Unit", "Id": "Orc", "TeamId": "Red", "UnitGroup": "Orc" },
        { "type": "FollowTargetController", "LstSortingTarget": [{ "GroupIds": ["Knight"] }] }] },
    { "name": "Club", "template": "Sword", "components": [{ "type": "Weapon", "Id": "Club", "Data": { "MeleeData": {
        "DamageData": { "effects": 9 } } } }] },
    { "name": "Javelin", "template": "Bow", "components": [{ "type": "Weapon", "Id": "Javelin", "Data": {
        "AttackRange": 6, "AttackSpeed": 0.7, "RangedData": { "ProjectileNumber": 2, "ProjectileData": {
          "FlyConfigure": { "Type": "Arc", "Speed": 30 },
          "Bounce": { "Enable": true, "MaxBounceCount": 2, "SearchRange": 3, "FindTargetStrategy": "Random" } } } } }] }
  ])";

  Result Fight(uint64_t seed) {
    engine::Random::Seed(seed);
    // Even numbers are blue and every third has a Javelin, so each army has 15 units, 5 of them
    // with Javelins. Number 3, for example, is an Orc with a Javelin at (4, -4.8).
    for (int i = 0; i < 30; ++i) {
      bool isBlue = i % 2 == 0;
      Unit* unit =
          Spawn(isBlue ? "Knight" : "Orc", {isBlue ? -4.0f : 4.0f, static_cast<float>(i) * 0.4f - 6});
      Weapon* weapon = Arm(unit, i % 3 == 0 ? "Javelin" : "Club");
      weapon->Radar()->Setup({isBlue ? "Red" : "Blue"});
    }
    // These must be references: the loop waits for the battle's own lists to shrink.
    const UnitList &blue = battle->GetUnitsByTeam("Blue"), &red = battle->GetUnitsByTeam("Red");
    Result result;
    // The limit ends a fight that nobody wins.
    for (; !blue.empty() && !red.empty() && result.Frames < 10000; ++result.Frames) Frame();
    result.Blue = static_cast<int>(blue.size());
    result.Red = static_cast<int>(red.size());
    for (const UnitList* army : {&blue, &red}) {
      for (Unit* unit : *army) result.Health += unit->GetRemainHp();
    }
    // The state also reveals a fight that ended alike but drew other random numbers on the way.
    result.Random = engine::Random::Shared().State;
    return result;
  }
};

TEST_F(FightTest, ASeedDecidesTheFight) {
  AddTemplates(armies);
  Result first = Fight(7);
  // A new world for the second fight, so that nothing of the first can influence it. The templates
  // are added again after it.
  TearDown();
  SetUp();
  AddTemplates(armies);
  EXPECT_EQ(Fight(7), first);
  // The recorded result: if this changes, the rules of combat have changed.
  EXPECT_EQ(testing::PrintToString(first), "blue 2, red 0, frames 610, health 70");
}

}  // namespace TD
