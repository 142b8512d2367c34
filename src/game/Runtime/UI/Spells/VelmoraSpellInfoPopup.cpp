/*
 * Fills a spell card and hosts it in a popup for reading a single spell. The popup turns its
 * parameter into an item, or hides itself if there is none, and passes that item to the card's
 * Bind with nothing equipped beside it. Bind picks which of two items to show, then hands it to
 * one helper each for name, description, main stat and sub stats. Most UI references on the card
 * are optional, so a card without one leaves out that part. Texts come from the name and
 * description table, looked up by the spell's id.
 */
#include "game/Runtime/UI/Spells/VelmoraSpellInfoPopup.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/Config/ItemTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Data/VelmoraUtils.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"
#include "game/Runtime/UI/CommonControls.h"

namespace Quillora {

using namespace engine;
using UI::CommonIcons;

DESCRIBE(VelmoraSpellRarityColorPalette) {
  FIELDS(_fallbackColor, _commonColor, _uncommonColor, _rareColor, _epicColor, _heroicColor, _mythicColor,
         _ancientColor, _sacredColor, _relicColor, _divineColor);
}
DESCRIBE(VelmoraSpellCompareItemView) {
  FIELDS(_imgRarity, _imgSpellIcon, _imgGlow, _newTagRoot, _objEquipped, _txtSpellName, _txtSpellDescription,
         _txtLevel, _spellNameFormat, _spellNameColorPalette, _mainStatRoot, _txtMainStatLabel,
         _imgMainStatTrend, _subStatListRoot, _txtSubStatRows, _trendSprites);
}
DESCRIBE(VelmoraSpellInfoPopup) {
  BASE(UIPopup);
  FIELDS(_spellView, _btnClose);
}

namespace {

// Null if the table isn't loaded, the id is empty or the lookup finds nothing, so callers must
// check before reading a record.
const ConfigNameAndDescriptionRecord* FindTexts(const std::string& id) {
  const ConfigNameAndDescription* table = VelmoraConfigManager::NameAndDescription.get();
  return table && !id.empty() ? table->Get(id) : nullptr;
}

// The names start with a space because FormatSubStatLine puts them straight after the percent
// sign. A type without a case gives an empty name, and the line then ends at the percent sign.
std::string_view StatNameOf(SpellSubStatType type) {
  switch (type) {
    case SpellSubStatType::MaxHPPercent:
      return " Health";
    case SpellSubStatType::AttackPercent:
      return " Damage";
    case SpellSubStatType::AttackSpeedPercent:
      return " Attack Speed";
    case SpellSubStatType::CritChance:
      return " Crit Rate";
    case SpellSubStatType::CritDamage:
      return " Crit Damage";
    case SpellSubStatType::HealRegenPercent:
      return " Heal Regen";
    case SpellSubStatType::LifestealPercent:
      return " Lifesteal";
    case SpellSubStatType::BlockChance:
      return " Block Chance";
    case SpellSubStatType::DoubleChance:
      return " Double Cast Chance";
  }
  return "";
}

constexpr float QuietAlpha = 0.3f;

void SetShown(SceneObject* object, bool shown) {
  if (object) object->SetActive(shown);
}

}  // namespace

Color VelmoraSpellRarityColorPalette::GetColor(VelmoraRarity rarity) const {
  switch (rarity) {
    case VelmoraRarity::Common:
      return _commonColor;
    case VelmoraRarity::Uncommon:
      return _uncommonColor;
    case VelmoraRarity::Rare:
      return _rareColor;
    case VelmoraRarity::Epic:
      return _epicColor;
    case VelmoraRarity::Heroic:
      return _heroicColor;
    case VelmoraRarity::Mythic:
      return _mythicColor;
    case VelmoraRarity::Ancient:
      return _ancientColor;
    case VelmoraRarity::Sacred:
      return _sacredColor;
    case VelmoraRarity::Relic:
      return _relicColor;
    case VelmoraRarity::Divine:
      return _divineColor;
  }
  return _fallbackColor;
}

// The owner is switched on or off first. With no item to show the card is hidden and keeps its old
// texts, which the next Bind with an item replaces.
void VelmoraSpellCompareItemView::Bind(const Item& equippedItem, const Item& compareItem, bool isEquipped,
                                       bool isNew, const Sprite* trendArrow) {
  const Item& shown = isEquipped ? equippedItem : compareItem;
  const Item& other = isEquipped ? compareItem : equippedItem;
  Owner()->SetActive(shown != nullptr);
  if (!shown) return;

  UI::ShowSprite(_imgRarity, CommonIcons::RarityDisc(shown.get()));
  UI::ShowSprite(_imgSpellIcon, CommonIcons::SpellIcon(shown.get()));
  SetShown(_newTagRoot, isNew);
  SetShown(_objEquipped, isEquipped);
  BindName(*shown);
  BindDescription(*shown);
  if (_txtLevel) _txtLevel->SetText(Orvo::Format("Lv.{0}", shown->Level));

  // Damage and health can't be compared.
  const bool isComparable = other && other->GetSpellType() == shown->GetSpellType();
  // Without a comparable spell the shown one is compared with itself: the values are equal, so no
  // arrow appears. The same happens when the other item is null, as in the info popup.
  BindMainStat(BuildMainStatData(*shown), BuildMainStatData(isComparable ? *other : *shown), trendArrow);
  BindSubStatRows(*shown);
}

// Texts ----------------------------------------------------------------------------------------------------

std::string VelmoraSpellCompareItemView::NameOf(const VelmoraItem& item) {
  const ConfigNameAndDescriptionRecord* texts = FindTexts(item.SpellId);
  return texts && !IsBlank(texts->Name) ? texts->Name : item.SpellId;
}

// Descriptions have records of their own under the id plus "_desc": for "spark" the key is
// "spark_desc". If that record's Description is blank, its Name serves as the description; without
// a record the result is empty and BindDescription hides the label.
std::string VelmoraSpellCompareItemView::ResolveConfiguredSpellDescription(const VelmoraItem& item) {
  const ConfigNameAndDescriptionRecord* texts = FindTexts(item.SpellId + "_desc");
  if (!texts) return {};
  return IsBlank(texts->Description) ? texts->Name : texts->Description;
}

void VelmoraSpellCompareItemView::BindName(const VelmoraItem& item) {
  if (!_txtSpellName) return;
  _txtSpellName->SetText(
      Orvo::Format(_spellNameFormat, VelmoraUtils::GetDisplayName(item.GetRarity()), NameOf(item)));
  // Without a palette both the label and the glow keep the colours they have.
  if (!_spellNameColorPalette) return;
  const Color color = _spellNameColorPalette->GetColor(item.GetRarity());
  _txtSpellName->SetColor(color);
  // The glow takes the hue of the rarity but keeps its own alpha, so its strength stays as it was
  // set.
  if (_imgGlow) _imgGlow->SetColor(color.WithAlpha(_imgGlow->GetColor().a));
}

void VelmoraSpellCompareItemView::BindDescription(const VelmoraItem& item) {
  if (!_txtSpellDescription) return;
  const std::string text = ResolveConfiguredSpellDescription(item);
  _txtSpellDescription->SetText(text);
  // Switched both ways, because a card bound first to a spell without a description may be bound
  // to one with a description later.
  _txtSpellDescription->Owner()->SetActive(!IsBlank(text));
}

// Strength -------------------------------------------------------------------------------------------------

VelmoraSpellCompareItemView::MainStatData VelmoraSpellCompareItemView::BuildMainStatData(
    const VelmoraItem& item) {
  if (item.GetSpellType() == SpellType::Defense) return {"Health", item.GetHpBonus()};
  return {"Damage", item.GetAttackBonus()};
}

void VelmoraSpellCompareItemView::BindMainStat(const MainStatData& shown, const MainStatData& other,
                                               const Sprite* trendArrow) {
  if (!_mainStatRoot || !_txtMainStatLabel) return;
  // A value within a millionth of zero counts as no stat, and the whole block is hidden instead of
  // showing a zero.
  const bool hasStat = std::fabs(shown.Value) > 1e-6;
  _mainStatRoot->SetActive(hasStat);
  if (!hasStat) return;
  _txtMainStatLabel->SetText(VelmoraUtils::FormatNumber(shown.Value) + " " + shown.StatType);

  if (!_imgMainStatTrend) return;
  // Equal values give no arrow. Shown 120 against 100 asks for the up sprite, 100 against 120 for
  // the down sprite.
  const Sprite* arrow =
      shown.Value == other.Value ? nullptr : ResolveTrendSprite(shown.Value > other.Value, trendArrow);
  _imgMainStatTrend->Owner()->SetActive(arrow != nullptr);
  _imgMainStatTrend->Owner()->SetLocalRotation(0);
  UI::ShowSprite(_imgMainStatTrend, arrow);
}

// Changes only the alpha of the arrow; sprite and direction stay as BindMainStat left them.
void VelmoraSpellCompareItemView::QuietTrend() {
  if (_imgMainStatTrend) _imgMainStatTrend->SetAlpha(QuietAlpha);
}

// Looks in the slot for the direction first (0 up, 1 down), then takes the first sprite that is
// set in the list, then the caller's fallback, which may be null. BindMainStat hides the arrow on
// null.
const Sprite* VelmoraSpellCompareItemView::ResolveTrendSprite(bool isUp, const Sprite* fallback) const {
  const size_t index = isUp ? 0 : 1;
  if (index < _trendSprites.size() && _trendSprites[index]) return _trendSprites[index];
  auto any = std::find_if(_trendSprites.begin(), _trendSprites.end(), [](const Sprite* s) { return s; });
  return any != _trendSprites.end() ? *any : fallback;
}

// Values are stored as fractions: 0.15 becomes 15 and is written with a plus sign and the stat's
// name. Zero gets a plus too; for a negative value no sign is added here.
std::string VelmoraSpellCompareItemView::FormatSubStatLine(const VelmoraSpellSubStat& subStat) {
  const double percent = static_cast<double>(subStat.Value * 100);
  return (percent >= 0 ? "+" : "") + VelmoraUtils::FormatNumber(percent) + "%" +
         std::string(StatNameOf(subStat.Type));
}

void VelmoraSpellCompareItemView::BindSubStatRows(VelmoraItem& item) {
  if (!_subStatListRoot) return;
  _subStatListRoot->SetActive(true);
  // Has to come before SubStats is read, since the rows and the count below rely on the list as
  // this call leaves it. It gets the item itself and not a copy, hence the non-const parameter.
  VelmoraSpellSubStatService::EnsureInitialized(item);
  const std::vector<VelmoraSpellSubStat>& stats = item.SubStats;
  for (size_t i = 0; i < _txtSubStatRows.size(); ++i) {
    Label* row = _txtSubStatRows[i];
    if (!row) continue;
    // With three rows and two stats the third row is switched off, so nothing from an earlier
    // spell stays visible. An empty slot is skipped but still uses up its index.
    row->Owner()->SetActive(i < stats.size());
    if (i < stats.size()) row->SetText(FormatSubStatLine(stats[i]));
  }
  // Stats beyond the last row aren't shown; the warning tells that the card needs more rows.
  if (stats.size() <= _txtSubStatRows.size()) return;
  Log::Warning(Orvo::Format("VelmoraSpellCompareItemView only has {0} sub stat rows but spell {1} needs {2}.",
                            _txtSubStatRows.size(), item.SpellId, stats.size()),
               this);
}

// VelmoraSpellInfoPopup ------------------------------------------------------------------------------------

void VelmoraSpellInfoPopup::OnInit() {
  UIPopup::OnInit();
  // With a reference missing the close button isn't wired, and OnShowing later hides the popup
  // because it makes the same check.
  if (!HasReferences()) return Log::Error("VelmoraSpellInfoPopup is missing UI references.", this);
  _btnClose->OnClick.Add(static_cast<UIPopup*>(this), &UIPopup::OnCloseClick);
}

// The runtime is initialised before the item is resolved and bound. A null item, for whatever
// reason, ends in Hide and never reaches the card.
void VelmoraSpellInfoPopup::OnShowing() {
  UIPopup::OnShowing();
  if (VelmoraPrototypeGame* game = VelmoraPrototypeGame::Instance()) game->InitializeRuntime();
  Item item = HasReferences() ? ResolveItemFromParameter() : nullptr;
  if (!item) return Hide(true);
  _spellView->Bind(nullptr, item, false, false);
}

// A plain item is tried first, then a craft result, of which the crafted item goes before the
// existing one. The result is null if the parameter is neither, or if it holds no item.
VelmoraSpellInfoPopup::Item VelmoraSpellInfoPopup::ResolveItemFromParameter() {
  if (auto* item = ParameterAs<Item>()) return *item;
  auto* craft = ParameterAs<VelmoraCraftResult>();
  if (!craft) return nullptr;
  return craft->CraftedItem ? craft->CraftedItem : craft->ExistingItem;
}

}  // namespace Quillora
