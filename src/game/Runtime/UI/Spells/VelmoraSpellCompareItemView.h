#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/Runtime/Data/VelmoraItem.h"
#include "game/Runtime/UI/Spells/VelmoraSpellRarityColorPalette.h"

namespace Quillora {

// The card of a spell: picture, name, what it does and how strong it is. Next to another spell an arrow tells
// which of the two is stronger.
class VelmoraSpellCompareItemView : public engine::Component {
  COMPONENT(VelmoraSpellCompareItemView)
public:
  using Item = std::shared_ptr<VelmoraItem>;

  // Shows the equipped spell if `isEquipped`, else the other one, and compares it with the one that isn't
  // shown. `trendArrow` serves where the card has no arrows of its own.
  void Bind(const Item& equippedItem, const Item& compareItem, bool isEquipped, bool isNew,
            const engine::Sprite* trendArrow = nullptr);

  static std::string NameOf(const VelmoraItem& item);  // "Lucky Match"
  static std::string ResolveConfiguredSpellDescription(const VelmoraItem& item);
  static std::string FormatSubStatLine(const VelmoraSpellSubStat& subStat);

private:
  struct MainStatData {
    std::string StatType;  // "Damage" or "Health"
    double Value = 0;
  };
  static MainStatData BuildMainStatData(const VelmoraItem& item);

  void BindName(const VelmoraItem& item);
  void BindDescription(const VelmoraItem& item);
  void BindMainStat(const MainStatData& shown, const MainStatData& other, const engine::Sprite* trendArrow);
  void BindSubStatRows(VelmoraItem& item);
  const engine::Sprite* ResolveTrendSprite(bool isUp, const engine::Sprite* fallback) const;

  engine::Ref<engine::Image> _imgRarity, _imgSpellIcon, _imgGlow;
  engine::Ref<engine::SceneObject> _newTagRoot, _objEquipped;
  engine::Ref<engine::Label> _txtSpellName, _txtSpellDescription, _txtLevel;
  std::string _spellNameFormat = "[{0}] {1}";                            // the rarity's title and the name
  std::optional<VelmoraSpellRarityColorPalette> _spellNameColorPalette;  // none: the name's own colour
  engine::Ref<engine::SceneObject> _mainStatRoot;
  engine::Ref<engine::Label> _txtMainStatLabel;
  engine::Ref<engine::Image> _imgMainStatTrend;
  engine::Ref<engine::SceneObject> _subStatListRoot;
  std::vector<engine::Ref<engine::Label>> _txtSubStatRows;
  std::vector<const engine::Sprite*> _trendSprites;  // up, down
};

}  // namespace Quillora
