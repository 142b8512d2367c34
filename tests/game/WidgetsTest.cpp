/*
 * Tries single widgets, each loaded from a few lines of JSON instead of the whole game, along with
 * the plain functions behind throws and durations. A test hands a widget its data and then reads
 * labels, sliders and images as a player would see them. Wait and Frame let animation and layout
 * catch up first. The spell card tests also need the config tables, which they load themselves
 * before they make any items.
 */
#include "GameTest.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/Data/VelmoraUtils.h"
#include "game/Runtime/UI/Effects/VelmoraSellGoldBurstEffect.h"
#include "game/Runtime/UI/Gameplay/BattleScreen.h"
#include "game/Runtime/UI/Gameplay/UISpellSlots.h"
#include "game/Runtime/UI/Spells/VelmoraSpellInfoPopup.h"
#include "game/Runtime/UI/UIGlobal/UICurrencyBar.h"
#include "game/Runtime/UI/UIGlobal/VelmoraFeatureLocking.h"
#include "game/Runtime/UI/UIReward.h"
#include "ui/ScreenCheck.h"
#include "ui/UiTestBase.h"

namespace Quillora {

using namespace engine;
using namespace UI;

class WidgetsTest : public Orvo::UI::UiTestBase {
protected:
  template <class T>
  T* Make(std::string_view object) {
    Load(object);
    return World::FindFirst<T>(true);
  }
  static std::string TextOf(std::string_view path) { return Get<Label>(path)->Text(); }
  static bool IsActive(std::string_view path) { return Find(path)->IsActive(); }
};

TEST_F(WidgetsTest, WaveBarGlidesOnlyForward) {
  auto* bar = Make<VelmoraWaveMilestoneProgressUI>(R"({"name": "Bar", "template": "WaveBar"})");
  // Puts text, slider and visible marks into one line, so that a check fails if any of them lags
  // behind the others.
  auto shown = [&] {
    int marks = 0;
    for (SceneObject* mark : Find("Bar/Milestones")->Children()) marks += mark->IsActive();
    return fmt::format("{} {} of {}", TextOf("Bar/TxtProgress"), Get<Slider>("Bar")->Value(), marks);
  };
  // Even without any waves the bar shows 1/1, and a wave beyond the last is held at the last, 9 of
  // 5 at 5.
  bar->SetProgress(0, 0);
  EXPECT_EQ(shown(), "1/1 1 of 1");
  bar->SetProgress(9, 5);
  EXPECT_EQ(shown(), "5/5 5 of 5") << "another count is shown at once";
  bar->SetProgress(2, 5);
  EXPECT_EQ(shown(), "2/5 2 of 5") << "so is an earlier wave";

  // Only a later wave of the same count glides. After 0.3 seconds the slider is on its way from 2
  // to 3, and the text changes only when a wave is reached, so 4 appears after 3.
  bar->SetProgress(4, 5);
  Wait(0.3);
  EXPECT_GT(Get<Slider>("Bar")->Value(), 2.2f);
  EXPECT_LT(Get<Slider>("Bar")->Value(), 2.9f);
  EXPECT_EQ(TextOf("Bar/TxtProgress"), "2/5");
  Wait(0.3);
  EXPECT_EQ(TextOf("Bar/TxtProgress"), "3/5") << "one by one";
  Wait(0.6);
  EXPECT_EQ(shown(), "4/5 4 of 5");

  bar->SetProgress(6, 12);
  EXPECT_EQ(shown(), "6/12 6 of 8") << "there are no more marks";
}

TEST(ThrowHeightTest, ArcsLandAndBounce) {
  // The throw goes from height 0 to 10, rises 70 above its goal and bounces twice, each time to a
  // tenth of the height before.
  auto at = [](float part) { return ThrowHeightAt(0, 10, part, 70, 0.1f, 2); };
  EXPECT_FLOAT_EQ(at(0), 0);
  EXPECT_FLOAT_EQ(at(1), 10);
  // An arc's time goes with the square root of its height, so each share is about 0.316 of the one
  // before: 0.706, 0.223 and the remaining 0.071. The tops are 10 + 70 = 80 and 10 + 7 = 17.
  const float first = 0.70604f, second = 0.22327f;  // the shares of the arcs
  EXPECT_NEAR(at(first / 2), 80, 0.1f);
  EXPECT_NEAR(at(first), 10, 0.1f);
  EXPECT_NEAR(at(first + second / 2), 17, 0.1f);
  EXPECT_FLOAT_EQ(ThrowHeightAt(0, 10, 0.5f, 0, 0, 0), 5) << "without height it still moves on";
}

TEST_F(WidgetsTest, EightSlotsWhateverTheSceneHas) {
  struct Case {
    const char* children;
    int objects;
    const char* last;
  } cases[] = {
      {R"({"name": "A", "template": "SpellSlot"})", 8, "BtnEquipSlot8"},
      {R"({"name": "SpellSlotTemplate", "template": "SpellSlot", "active": false}, {"name": "A", "template": "SpellSlot"})",
       9, "SpellSlotTemplate"},
  };
  // With one slot in the scene, seven are added. With a hidden template besides it there are nine
  // objects, and the template must end up last, or the slots would not have the places 0 to 7.
  for (const Case& c : cases) {
    SCOPED_TRACE(c.children);
    auto* panel = Make<UISpellListPanel>(fmt::format(
        R"({{"name": "Slots", "rect": {{}}, "components": [{{"type": "UISpellListPanel"}}], "children": [{}]}})",
        c.children));
    ASSERT_TRUE(panel->HasValidReferences());
    EXPECT_EQ(panel->Owner()->ChildCount(), c.objects);
    EXPECT_EQ(panel->Owner()->Children().back()->Name(), c.last);
    for (int i = 0; i < 8; ++i) {
      UISpellSlot* slot = panel->SpellSlots()[static_cast<size_t>(i)];
      EXPECT_EQ(slot->SlotIndex(), i);
      EXPECT_EQ(slot->Owner()->SiblingIndex(), i);
      // Slots must be visible even if a hidden template stands among the children.
      EXPECT_TRUE(slot->Owner()->IsActive());
    }
  }
}

TEST_F(WidgetsTest, SlotCountsItsCycleDown) {
  auto* slot = Make<UISpellSlot>(R"({"name": "Slot", "template": "SpellSlot"})");
  const VelmoraItem spell{1, "Fire_1a", 12, false, {}};
  slot->SetItem(&spell, nullptr, nullptr);
  auto* cooldown = Get<Image>("Slot/HasData/ImgCooldownRadial");
  auto* ring = Get<Image>("Slot/HasData/Image_Active");
  EXPECT_EQ(TextOf("Slot/HasData/TxtLevel"), "Lv.12");

  // 0.4 of 0.8 seconds are left, so the ring has made half a turn.
  const SpellStatus active{true, 0.4f, 0.8f};
  slot->SetDefenseRuntimeStatus(&active);
  EXPECT_TRUE(ring->IsEnabled());
  EXPECT_FLOAT_EQ(ring->Owner()->LocalRotation(), 180);
  EXPECT_FALSE(cooldown->IsEnabled());

  // 0.3 of 0.6 seconds are left, hence a fill of 0.5. After 0.15 seconds it is 0.25, and after
  // 0.35 the time is up, without another status from the battle.
  const SpellStatus cooling{false, 0.3f, 0.6f};
  slot->SetDefenseRuntimeStatus(&cooling);
  EXPECT_FALSE(ring->IsEnabled());
  EXPECT_TRUE(cooldown->IsEnabled());
  EXPECT_FLOAT_EQ(cooldown->FillAmount(), 0.5f);
  Wait(0.15);
  EXPECT_NEAR(cooldown->FillAmount(), 0.25f, 0.03f);
  Wait(0.2);
  EXPECT_FALSE(cooldown->IsEnabled()) << "ends without being told";

  // A whole length of zero must not be divided by; it simply shows no cooldown.
  const SpellStatus never{false, 1, 0};
  slot->SetDefenseRuntimeStatus(&never);
  EXPECT_FALSE(cooldown->IsEnabled());
  slot->SetEmpty(nullptr);
  EXPECT_FALSE(Find("Slot/HasData")->IsActive());
  EXPECT_TRUE(Find("Slot/ImgElementIcon")->IsActive());
}

TEST_F(WidgetsTest, SpellCardComparesWhatCanBeCompared) {
  auto* card = Make<VelmoraSpellCompareItemView>(R"({"name": "Card", "template": "SpellCard"})");
  Clone(Templates::Find("VelmoraConfigManager"));
  VelmoraConfigManager::Init();
  auto spell = [](int id, const char* name, int level) {
    return std::make_shared<VelmoraItem>(
        VelmoraItem{id, name, level, true, {{SpellSubStatType::CritChance, -0.1f}}});
  };
  auto weak = spell(1, "Fire_1a", 1), strong = spell(2, "Fire_3a", 1), shield = spell(3, "Earth_3a", 1);
  auto trend = [] {
    auto* arrow = Get<Image>("Card/MainStat/Trend");
    return arrow->Owner()->IsActive() ? arrow->GetSprite()->Name : "";
  };
  // Both spells are always handed over, first the worn one, then the new one. The third argument
  // picks which of them the card shows: the weak one points down against the strong one, and the
  // other way round up.
  card->Bind(weak, strong, true, false);
  EXPECT_EQ(trend(), "trend_down");
  EXPECT_TRUE(IsActive("Card/Tags/Equipped"));
  EXPECT_FALSE(IsActive("Card/Tags/New"));
  card->Bind(weak, strong, false, true);
  EXPECT_EQ(trend(), "trend_up");
  EXPECT_THAT(TextOf("Card/MainStat/Text"), testing::EndsWith(" Damage"));
  EXPECT_EQ(TextOf("Card/SubStats/Row1"), "-10% Crit Rate");
  EXPECT_FALSE(IsActive("Card/SubStats/Row2"));
  card->Bind(weak, shield, false, true);
  EXPECT_EQ(trend(), "") << "damage and health";
  EXPECT_THAT(TextOf("Card/MainStat/Text"), testing::EndsWith(" Health"));
  card->Bind(nullptr, nullptr, false, true);
  EXPECT_FALSE(card->Owner()->IsActive());
}

TEST_F(WidgetsTest, EverySpellsWordsFitItsCard) {
  auto* card = Make<VelmoraSpellCompareItemView>(R"({"name": "Card", "template": "SpellCard"})");
  Clone(Templates::Find("VelmoraConfigManager"));
  VelmoraConfigManager::Init();
  int count = 0;
  for (int rarity = 1; rarity <= 10; ++rarity) {
    for (const ConfigSpellRecord& spell :
         VelmoraConfigManager::Spell->GetByRarity(static_cast<VelmoraRarity>(rarity))) {
      // Level 8000 makes the numbers long, which puts the card to a harder test than a new spell
      // would.
      card->Bind(std::make_shared<VelmoraItem>(VelmoraItem{1, spell.SpellId, 8000, true, {}}), nullptr, true,
                 false);
      Frame();
      EXPECT_EQ(Orvo::UI::ScreenCheck::FindSmallTexts(), "");
      ++count;
    }
  }
  // Without a lower limit the test would also pass if the tables were empty and no card had been
  // looked at.
  EXPECT_GE(count, 80);
}

TEST_F(WidgetsTest, RewardsAreLaidInRows) {
  Load();
  auto show = [this](int count) {
    UIRewardPopup::Param param;
    for (int i = 1; i <= count; ++i) param.LstInfos.push_back({"gold", ItemType::Coin, i + 0.5});
    // Clears the window of the previous call at once, so that only the new rewards are counted.
    Orvo::UI::UIManager::HideAllPopups(true);
    Orvo::UI::UIManager::ShowPopup("RewardPopup", param);
    Wait(0.5);
    std::string amounts;
    for (auto* row :
         World::FindFirst<UIRewardPopup>()->Owner()->GetComponentsInChildren<Orvo::UI::UIRewardRow>()) {
      for (UIQLItem* tile : row->Owner()->GetComponentsInChildren<UIQLItem>()) {
        amounts += tile->Owner()->Find("Normal/Amount")->GetComponent<Label>()->Text() + " ";
      }
      amounts += "| ";
    }
    return amounts;
  };
  // The amounts are 1.5, 2.5 and so on up to 7.5. Halves go to the even neighbour, so 1.5 and 2.5
  // both read 2. Three tiles fill a row, and the seventh stands alone.
  EXPECT_EQ(show(7), "2 2 4 | 4 6 6 | 8 | ") << "halves go to the even number";
  EXPECT_EQ(show(2), "2 2 | ");
  EXPECT_EQ(show(0), "");
}

TEST_F(WidgetsTest, PriceTellsWhetherItCanBePaid) {
  auto* price = Make<UITextCost>(
      R"({"name": "Price", "components": [{"type": "Label"}, {"type": "UITextCost", "TxtCost": ".", "IsShowBalance": true,
                                                              "LstColors": ["#FFFFFF", "#FF0000"]}]})");
  // The cost comes first, then what the player has, but the text shows them the other way round.
  // The first colour is for enough, the second for too little.
  price->Setup(200, 150);
  EXPECT_EQ(TextOf("Price"), "150/200");
  EXPECT_EQ(Get<Label>("Price")->GetColor(), Color::FromHex(0xFF0000FF));
  price->Setup(2.5, 1500);
  EXPECT_EQ(TextOf("Price"), "1500/2.5");
  EXPECT_EQ(Get<Label>("Price")->GetColor(), Color::White);
}

TEST_F(WidgetsTest, FeaturesOpenWithTheHighestStageAndStayOpen) {
  using Manager = VelmoraFeatureLockingManager;
  Manager::SetCurrentProgress(0, 0);
  Manager::SetCurrentProgress(2, 9);
  EXPECT_FALSE(Manager::UnlockFeature(VelmoraFeature::Dungeons));
  EXPECT_TRUE(Manager::UnlockFeature(VelmoraFeature::MainGameplay));
  Manager::SetHighestProgress(2, 10);
  EXPECT_TRUE(Manager::UnlockFeature(VelmoraFeature::Dungeons));
  // Going back to an earlier stage closes nothing, because the highest stage counts. Chapters
  // weigh more than stages, so 1-30 does not open what 3-1 opens.
  Manager::SetCurrentProgress(1, 30);
  EXPECT_TRUE(Manager::UnlockFeature(VelmoraFeature::Dungeons));
  EXPECT_FALSE(Manager::UnlockFeature(VelmoraFeature::Pet));
  Manager::SetCurrentProgress(3, 1);
  EXPECT_TRUE(Manager::UnlockFeature(VelmoraFeature::Pet));
}

TEST(GameplayStatusTest, ShortDurationsAreRoundedUp) {
  auto format = VelmoraUtils::FormatDurationShort;
  EXPECT_EQ(format(3725), "1h 2m");
  // Rounds up to 60 seconds first and then splits into units, hence a minute. FormatDuration would
  // cut it down to 59 seconds.
  EXPECT_EQ(format(59.2f), "1m");
  EXPECT_EQ(format(0.4f), "1s");
  EXPECT_EQ(format(86400 + 3600 + 1), "1d 1h");
  EXPECT_EQ(format(-3), "0s");
  // Infinity has no whole seconds and is treated like a negative time.
  EXPECT_EQ(format(INFINITY), "0s");
}

}  // namespace Quillora
