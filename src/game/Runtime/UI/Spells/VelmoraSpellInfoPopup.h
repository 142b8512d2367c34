#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/Data/VelmoraItem.h"

// What the screens tell about a spell.

namespace Quillora {

// The colour in which the name of a spell is written, by its rarity.
struct VelmoraSpellRarityColorPalette {
  engine::Color _fallbackColor{1, 1, 1, 1};
  engine::Color _commonColor{1, 1, 1, 1};
  engine::Color _uncommonColor{0.47f, 0.93f, 0.52f, 1};
  engine::Color _rareColor{0.4f, 0.68f, 1, 1};
  engine::Color _epicColor{0.78f, 0.52f, 1, 1};
  engine::Color _heroicColor{1, 0.66f, 0.33f, 1};
  engine::Color _mythicColor{1, 0.45f, 0.64f, 1};
  engine::Color _ancientColor{1, 0.34f, 0.34f, 1};
  engine::Color _sacredColor{1, 0.86f, 0.37f, 1};
  engine::Color _relicColor{0.38f, 0.9f, 0.88f, 1};
  engine::Color _divineColor{1, 0.8f, 0.96f, 1};

  engine::Color GetColor(VelmoraRarity rarity) const;
  DESCRIBED(VelmoraSpellRarityColorPalette)
};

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

  struct MainStatData {
    std::string StatType;  // "Damage" or "Health"
    double Value = 0;
  };
  static MainStatData BuildMainStatData(const VelmoraItem& item);
  void QuietTrend();  // where the arrow says the opposite of what counts

private:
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

// One spell, to be read. Shown with a spell (Item) or with a VelmoraCraftResult.
class VelmoraSpellInfoPopup : public Orvo::UI::UIPopup {
  COMPONENT(VelmoraSpellInfoPopup)
public:
  using Item = std::shared_ptr<VelmoraItem>;
  static constexpr const char* PopupName = "VelmoraSpellInfo";

protected:
  void OnInit() override;
  void OnShowing() override;

private:
  bool HasReferences() const { return _spellView && _btnClose; }
  Item ResolveItemFromParameter();

  engine::Ref<VelmoraSpellCompareItemView> _spellView;
  engine::Ref<engine::Button> _btnClose;
};

}  // namespace Quillora
