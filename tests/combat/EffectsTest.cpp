/*
 * Checks what a fight shows and sounds like: health bars, rigs, effects on units, damage numbers,
 * projectiles, hit flashes and repeated sounds. SetUp adds a set of JSON templates to what
 * CombatTest prepares, and the tests spawn or clone from them, bringing further templates where
 * they need them. A test moves time itself through Frame, RunFor or UpdateDt, then looks at the
 * state reached. The spans in the tests are therefore tied to the durations in the templates, and
 * changing one means checking the other.
 */
#include "CombatTest.h"
#include "TDFramework/Core/VisualEffects.h"
#include "TDFramework/Damage/DamageNumber.h"
#include "TDFramework/Renderers/HitEffects.h"
#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Scene/CombatSounds.h"
#include "TDFramework/Units/HealthBar.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Particles.h"
#include "engine/graphics/Rig.h"
#include "engine/graphics/SpriteRenderer.h"
#include "frameworks/core/AudioManager.h"

namespace TD {

class EffectsTest : public CombatTest {
protected:
  void SetUp() override {
    CombatTest::SetUp();
    // References such as "Bar", "Fill" and "Body" go by the name of a child and "." by the object
    // itself, so a renamed child needs its reference renamed too.
    AddTemplates(R"([
      { "name": "Ghoul", "template": "Foe",
        "components": [
          { "type": "Unit", "Id": "Ghoul", "Appear": ".", "Die": ".", "HealthBar": "Bar", "Height": 2, "EffectScale": 0.5 },
          { "type": "UnitAppear", "AppearTime": 1 }, { "type": "UnitDie", "DieTime": 0.5 } ],
        "children": [{ "name": "Bar", "components": [{ "type": "HealthBar", "AutoHideDur": 1, "TranScale": "Fill" }],
                       "children": [{ "name": "Fill" }] }] },
      { "name": "Walker", "template": "Foe", "components": [{ "type": "Unit", "Id": "Walker", "Renderer": "Look" }],
        "children": [{ "name": "Look", "components": [{ "type": "UnitSkeletonRenderer", "SkeAnim": "Body", "WalkName": "move" }],
                       "children": [{ "name": "Body", "components": [{ "type": "RigRenderer", "Rig": "Slime" }] }] }] },
      { "name": "Aura", "components": [{ "type": "UnitEffectObject", "Id": "Aura" }] },
      { "name": "Bubble", "components": [{ "type": "HPShieldEffectObject", "Id": "Bubble" }] },
      { "name": "Puff", "components": [{ "type": "VisualEffectObject", "Id": "Puff", "Duration": 0.5 }] },
      { "name": "Number", "components": [{ "type": "DamageNumber", "Txt": "Text", "LstColors": ["#FFFFFF", "#FFD92E"] }],
        "children": [{ "name": "Text", "components": [{ "type": "TextRenderer" }] }] },
      { "name": "Flashing", "components": [{ "type": "SpriteRenderer" },
          { "type": "Corvel.FlashOnHit", "SpriteRenderers": ["."] }] }
    ])");
  }
  // An effect that has ended may stay in the container as an inactive child, so the number of
  // children alone would count too many.
  int EffectsLeft() {
    int count = 0;
    for (engine::SceneObject* effect : battle->UnitEffectContainer()->Children()) count += effect->IsActive();
    return count;
  }
};

TEST_F(EffectsTest, AUnitAppearsFightsAndLiesDead) {
  Spawn("Hero", {1, 0});
  Unit* ghoul = Spawn("Ghoul", {0, 0});
  Weapon* sword = Arm(ghoul, "Sword");
  sword->Radar()->Setup({"Blue"});
  // The second of appearing comes first, and the sword has still not struck after 1.9 s. Until the
  // first blow the time since the last one reads as very large. The blow falls before 2.3 s.
  RunFor(1.9);
  EXPECT_GT(sword->TimeSinceLastShot(), 100);  // it has just begun
  RunFor(0.4);
  EXPECT_LT(sword->TimeSinceLastShot(), 1);

  auto* bar = ghoul->HealthBar();
  EXPECT_FALSE(bar->IsVisible());
  // The hit has to take health, or there would be nothing for the bar to show.
  ghoul->Invulnerable = false;
  DealDamageData hit;
  hit.effects = DealDamageDataFlags::Impact;
  Hit(ghoul, ghoul, hit);
  EXPECT_TRUE(bar->IsVisible());
  // Child 0 is "Fill", whose x scale is the share of health left: one hit takes a tenth, which
  // leaves 0.9. The bar then hides by itself, as 1.1 s is more than its AutoHideDur of 1.
  EXPECT_FLOAT_EQ(bar->Owner()->Child(0)->LocalScale().x, 0.9f);
  RunFor(1.1);
  EXPECT_FALSE(bar->IsVisible());

  ghoul->Die(nullptr, nullptr, nullptr, nullptr);
  // DieTime is 0.5, so the body still lies there at 0.4 s and is gone at 0.6 s.
  RunFor(0.4);
  EXPECT_TRUE(ghoul->Owner()->IsActive());
  RunFor(0.2);
  EXPECT_FALSE(ghoul->Owner()->IsActive());
}

TEST_F(EffectsTest, ARigWalksInItsNextLifeToo) {
  // Delete gives the unit back to the pool, so the second round walks with a rig that has been
  // used before. One round alone would not show state left over from an earlier life.
  for (int life = 0; life < 2; ++life) {
    Unit* walker = Spawn("Walker", {0, 0});
    walker->Renderer()->Walk();
    Frame();
    EXPECT_EQ(walker->GetComponentInChildren<engine::RigRenderer>()->Player().Current()->Name, "move");
    walker->Delete();
  }
}

TEST_F(EffectsTest, EffectsOnAUnitEndWithTheirTimeTheirShieldOrTheUnit) {
  Unit* hero = Spawn("Hero", {2, 0});
  hero->SetEffectScale(0.5f);
  hero->AddUnitEffect("Aura", 1, false);
  RunFor(0.7);
  // Without the restart the effect would end 1 s after the first call, yet it is still there at
  // 1.4 s. Counted from this call it has had 0.7 s, and the further 0.4 s below bring it to 1.1 s
  // and its end. The call also logs the "already exists" error expected at the end.
  hero->AddUnitEffect("Aura", 1, false);  // its time begins anew
  RunFor(0.7);
  ASSERT_TRUE(hero->GetUnitEffect("Aura"));
  EXPECT_EQ(hero->GetUnitEffect("Aura")->Owner()->Position(), engine::Vector3(2, 0));
  EXPECT_EQ(hero->GetUnitEffect("Aura")->Owner()->WorldScale().x, 0.5f);
  RunFor(0.4);
  EXPECT_FALSE(hero->GetUnitEffect("Aura"));

  hero->StatBonus().HPShield = 5;
  // The 100 s are far more than the test runs, so only the loss of the shield can end this effect.
  // That is noticed in a frame, hence the Frame after each change.
  hero->AddUnitEffect("Bubble", 100, false);
  Frame();
  EXPECT_TRUE(hero->GetUnitEffect("Bubble"));
  hero->StatBonus().HPShield = 0;
  Frame();
  EXPECT_FALSE(hero->GetUnitEffect("Bubble"));

  // With a time of 0 and the last argument true the effect doesn't run out; it stays until its
  // unit goes.
  hero->AddUnitEffect("Aura", 0, true);
  RunFor(1);
  EXPECT_TRUE(hero->GetUnitEffect("Aura"));
  hero->Delete();
  EXPECT_TRUE(hero->VisualEffects().empty());
  EXPECT_EQ(EffectsLeft(), 0);
  hero->AddUnitEffect("Nothing", 1, false);
  // The errors stand in the order in which they were logged: the second Aura first, then the
  // unknown id.
  expectedErrors = {"UnitEffect Aura already exists", "UnitEffect Nothing not found"};
}

TEST_F(EffectsTest, AFreeEffectGoesByItselfUnlessTheGameKeepsIt) {
  VisualEffectObject* puff = battle->CreateVisualEffect("Puff");
  VisualEffectObject* kept = battle->CreateVisualEffect("Puff");
  puff->Play();
  kept->Play();
  // Once removed from the battle it is no longer stepped, so its 0.5 s never pass and the test has
  // to return it by hand. The other one is stepped and goes within the 0.6 s.
  battle->RemoveObject(kept);
  RunFor(0.6);
  EXPECT_FALSE(puff->Owner()->IsActive());
  EXPECT_TRUE(kept->Owner()->IsActive());
  battle->ReturnVisualEffect(kept);
  EXPECT_FALSE(kept->Owner()->IsActive());
}

TEST_F(EffectsTest, NumbersRoundHalvesToTheEvenNeighbour) {
  Unit* ghoul = Spawn("Ghoul", {1, 1});
  DamageNumber* number = engine::Clone(engine::Templates::Find<DamageNumber>("Number"));
  auto* text = number->GetComponentInChildren<engine::TextRenderer>();
  // Halves go to the even neighbour: 12.5 gives 12 and 13.5 gives 14, where plain rounding up
  // would give 13 and 14. Large numbers are written out in full, as this template doesn't set
  // IsShort.
  for (auto [damage, shown] : {std::pair{12.5, "12"}, {13.5, "14"}, {0.4, "0"}, {1234567.0, "1234567"}}) {
    number->Setup(ghoul, damage, false, false);
    EXPECT_EQ(text->Text(), shown);
  }
  // The number starts at the head: the ghoul stands at (1, 1) and its Height is 2.
  EXPECT_EQ(number->Owner()->Position(), engine::Vector3(1, 3));
  float small = text->Style.Size;
  number->Setup(ghoul, 1, true, true);
  EXPECT_GT(text->Style.Size, small);
  // Unlike projectiles and clips, a number goes on rising while the battle is paused.
  battle->IsPause = true;
  RunFor(0.4);
  EXPECT_GT(text->Owner()->LocalPosition().y, 0.5f);
}

TEST_F(EffectsTest, NumbersAddUpForAMomentAndGiveWay) {
  AddTemplates(R"([{ "name": "Sum", "template": "Number",
      "components": [{ "type": "DamageNumber", "IsShort": true, "AddUpSeconds": 0.3, "Choices": 20, "Dur": 2 }] }])");
  auto* manager = engine::World::FindFirst<TDResourceManager>();
  // Show takes its number from the template set here, so this must come before the first call.
  manager->SetDamageNumber(engine::Templates::Find<DamageNumber>("Sum"));
  // Gathers the texts from all root objects in their order, which is why the lists below name the
  // older numbers first.
  auto shown = [] {
    std::vector<std::string> texts;
    for (engine::SceneObject* root : engine::World::Roots()) {
      for (auto* text : root->GetComponentsInChildren<engine::TextRenderer>()) texts.push_back(text->Text());
    }
    return texts;
  };
  Unit *one = Spawn("Foe", {0, 0}), *other = Spawn("Foe", {0.3f, 0});
  DamageNumber::Show(*one, 0.4, false, false);
  EXPECT_THAT(shown(), testing::IsEmpty()) << "nothing is no news";
  DamageNumber::Show(*one, 800, false, false);
  // Both hits fall within AddUpSeconds and become one number: 800 + 460 = 1260. The short form
  // cuts it to 1.2K and doesn't round it up to 1.3K. The hit on the other fighter gets a number of
  // its own.
  DamageNumber::Show(*one, 460, false, false);
  DamageNumber::Show(*other, 7, false, false);
  EXPECT_THAT(shown(), testing::ElementsAre("1.2K", "7"));
  // 0.4 s is longer than AddUpSeconds, so the 3 begins a new number and isn't added to the 1260.
  RunFor(0.4);
  DamageNumber::Show(*one, 3, false, false);
  EXPECT_THAT(shown(), testing::ElementsAre("1.2K", "7", "3"));
  // The old number of the first fighter has given way to his newer one after 0.7 s, well before
  // its Dur of 2. The 7 is just as old but stays, as its fighter has no newer one.
  RunFor(0.3);
  EXPECT_THAT(shown(), testing::ElementsAre("7", "3")) << "one for each fighter";
}

TEST_F(EffectsTest, NumbersOverTallHeadsStayBelowTheCounters) {
  AddTemplates(R"([{ "name": "Eye", "components": [{ "type": "Camera" }] },
      { "name": "Low", "template": "Number", "components": [{ "type": "DamageNumber", "TakenTop": 0.25 }] }])");
  const engine::Rect seen = engine::Clone(engine::Templates::Find<engine::Camera>("Eye"))->WorldRect();
  // TakenTop keeps the upper quarter of the view free. For a view 10 high that begins at y = -5
  // the limit would be -5 + 7.5 = 2.5.
  const float counters = seen.y + 0.75f * seen.height;
  DamageNumber* number = engine::Clone(engine::Templates::Find<DamageNumber>("Low"));
  auto* text = number->GetComponentInChildren<engine::TextRenderer>();
  // The feet are on the limit and the head is 2 above it, so the number would start too high if it
  // weren't held down.
  number->Setup(Spawn("Ghoul", {0, counters}), 900, true, false);
  for (int i = 0; i < 30; ++i) {
    Frame();
    // The limit holds for the upper edge of the text, half its size above the centre, and in each
    // frame of its rise.
    EXPECT_LT(text->Owner()->Position().y + text->Style.Size / 2, counters);
  }
}

TEST_F(EffectsTest, APauseStopsWhatFliesToo) {
  AddTemplates(R"([{ "name": "Axe", "components": [ { "type": "Projectile", "Id": "Axe" },
      { "type": "ShotLook", "Projectile": ".", "Body": "Body", "Sparks": "Sparks", "Spin": 360 } ],
    "children": [ { "name": "Body", "components": [{ "type": "SpriteRenderer" }] },
                  { "name": "Sparks", "components": [{ "type": "ParticleRenderer", "Settings": { "PerSecond": 200, "Loop": true } }] } ] }])");
  Unit* hero = Spawn("Hero", {0, 0});
  Weapon* bow = Arm(hero, "Bow");
  bow->Data().RangedData.ProjectileId = "Axe";
  bow->Data().RangedData.ProjectileData.FlyConfigure.Speed = 20;
  Spawn("Foe", {9, 0});
  RunFor(1.5);
  auto* sparks = battle->ProjectileContainer()->GetComponentInChildren<engine::ParticleRenderer>();
  ASSERT_TRUE(sparks);
  const engine::SceneObject* body = sparks->Owner()->Parent()->Find("Body");
  battle->IsPause = true;
  // One frame passes under the pause before the values are taken, so that they are those of the
  // paused state.
  Frame();
  const float turn = body->LocalRotation();
  const engine::Rect cloud = sparks->WorldBounds();
  EXPECT_GT(cloud.width, 0);
  // The same span is used with and without the pause, so the second half proves that it is long
  // enough to see a change.
  RunFor(0.13);
  EXPECT_EQ(body->LocalRotation(), turn);
  EXPECT_EQ(sparks->WorldBounds().width, cloud.width);
  battle->IsPause = false;
  RunFor(0.13);
  EXPECT_NE(body->LocalRotation(), turn);
  EXPECT_NE(sparks->WorldBounds().width, cloud.width);
}

TEST_F(EffectsTest, APauseStopsClipsToo) {
  AddTemplates(R"([{ "name": "Sign", "components": [{ "type": "UIEffectObject", "Id": "Sign", "Duration": 9 },
                                                    { "type": "RigRenderer", "Rig": "Slime" }] }])");
  Unit* walker = Spawn("Walker", {0, 0});
  // These are references to the players, so each later TimeInClip reads the current time.
  auto& clip = walker->GetComponentInChildren<engine::RigRenderer>()->Player();
  battle->IsPause = true;
  Frame();
  // This walker and the sign are made while the pause already holds, so they must start out
  // stopped.
  auto& late = Spawn("Walker", {1, 0})->GetComponentInChildren<engine::RigRenderer>()->Player();
  auto& sign = battle->CreateUIEffect("Sign")->GetComponent<engine::RigRenderer>()->Player();
  float time = clip.TimeInClip(), begins = late.TimeInClip(), signBegins = sign.TimeInClip();
  RunFor(0.2);
  EXPECT_EQ(clip.TimeInClip(), time);
  EXPECT_EQ(late.TimeInClip(), begins) << "he came during the pause";
  EXPECT_EQ(sign.TimeInClip(), signBegins);
  battle->IsPause = false;
  RunFor(0.2);
  EXPECT_NE(clip.TimeInClip(), time);
  EXPECT_NE(late.TimeInClip(), begins);
  EXPECT_NE(sign.TimeInClip(), signBegins);
}

TEST_F(EffectsTest, AFlashLastsFromTheLastHit) {
  auto* sprite = engine::Clone(engine::Templates::Find<engine::SpriteRenderer>("Flashing"));
  auto* flash = sprite->GetComponent<EffectOnHit>();
  flash->PlayEffect(nullptr, nullptr, nullptr);
  flash->UpdateDt(0.1f);
  flash->PlayEffect(nullptr, nullptr, nullptr);
  // 0.25 s have passed since the first hit but only 0.15 s since the second, and the flash is
  // still on. At 0.21 s after the second it is over.
  flash->UpdateDt(0.15f);
  EXPECT_EQ(sprite->Flash(), 1);
  flash->UpdateDt(0.06f);
  EXPECT_EQ(sprite->Flash(), 0);
  flash->PlayEffect(nullptr, nullptr, nullptr);
  // Switching the object off ends the flash at once, without another UpdateDt, so it can't come
  // back still lit.
  sprite->Owner()->SetActive(false);
  EXPECT_EQ(sprite->Flash(), 0);
}

TEST_F(EffectsTest, ManyEqualSoundsAreHeardOnce) {
  engine::Assets::SetGame("game");  // the audio manager looks for its lists
  AddTemplates(R"({ "name": "Sounds", "components": [{ "type": "AudioManager" },
      { "type": "SoundEffectManager", "SoundGroups": [{ "soundName": "Clang" }] }] })");
  engine::Clone(engine::Templates::Find("Sounds"));
  Frame();
  // A sound that doesn't exist tells each time that it is asked for.
  int heard = 0;
  // The "not found" messages therefore count how often a sound really got through.
  engine::Log::Listen(
      [&](engine::LogLevel, std::string_view text) { heard += text.find("not found") != text.npos; });
  auto play = [&](const char* name, int frames) {
    heard = 0;
    for (int i = 0; i < frames; ++i) {
      SoundEffectManager::Play(name);
      Frame();
    }
    return heard;
  };
  // "Clang" has a sound group, so its repeats are held back for some frames, though not for good:
  // ten more frames let two through. "Bang" has no group and gets through each time.
  EXPECT_EQ(play("Clang", 5), 1);
  EXPECT_EQ(play("Clang", 10), 2);
  EXPECT_EQ(play("Bang", 5), 5);
  EXPECT_EQ(play("", 5), 0);
}

}  // namespace TD
