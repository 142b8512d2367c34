#pragma once

#include <vector>

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Config/PerkTables.h"

// The perks on offer, and those that the player has taken.

namespace Sorvani::Utils {
class ListItemGenerator;
}

namespace engine {
class Image;
class Label;
struct Sprite;
}  // namespace engine

namespace Tarnholm {

class PopupStaggerScaleDynamic;
class UIRogueliteChoicePopup;
class UIRogueliteInventory;

// Frame and name of a perk's rarity.
class UIRogueliteRarity : public engine::Component {
  COMPONENT(UIRogueliteRarity)
public:
  void Set(RogueliteChoiceRarity rarity);

private:
  engine::Ref<engine::Image> _imgBg;
  std::vector<const engine::Sprite*> _lstBg;  // by rarity
  engine::Ref<engine::Label> _txtRarity;
  std::vector<engine::Color> _lstColor;  // of the name, by rarity
};

// One of the perks on offer, with the star that it would reach and what it would give then.
class UIRogueliteChoiceItem : public engine::Component {
  COMPONENT(UIRogueliteChoiceItem)
public:
  RogueliteChoiceId Id() const { return _id; }
  RogueliteChoiceRarity GetRarity() const;
  void Setup(RogueliteChoiceId id);
  void OnBtnClick();

private:
  engine::Ref<UIRogueliteChoicePopup> _uiPopup;
  engine::Ref<UIRogueliteRarity> _uiRarity;
  std::vector<engine::Ref<engine::SceneObject>> _lstStars;
  engine::Ref<engine::Image> _imgIcon;
  engine::Ref<engine::Label> _txtDescription, _txtSoFar;

  RogueliteChoiceId _id = RogueliteChoiceId::None;
};

// Offers three perks, of which the player takes one.
class UIRogueliteChoicePopup : public Orvo::UI::UIPopup {
  COMPONENT(UIRogueliteChoicePopup)
public:
  using Source = PerkSource;
  struct Param {
    Source ChoiceSource = Source::LevelUp;
    std::vector<RogueliteChoiceId> Offers;  // none: new ones are drawn
  };

  static engine::Event<> OnPopupClosed;  // it is hidden again

  std::vector<RogueliteChoiceId> Offers() const;
  void ShowToCome(int choices);  // how many more he has earned, or what has brought such a rare one

  const std::vector<engine::Ref<UIRogueliteChoiceItem>>& Items() const { return _lstItems; }
  void Choose(UIRogueliteChoiceItem& item);

protected:
  void OnShowing() override;
  void OnHidden() override;
  // It opens by itself, in the midst of a fight.
  double SecondsToNotice() const override { return engine::TapTimes::ToSeeChange; }

private:
  int SetupNewPerk();  // answers how many there are

  engine::Ref<UIRogueliteInventory> _uiInventory;
  std::vector<engine::Ref<UIRogueliteChoiceItem>> _lstItems;
  engine::Ref<engine::Label> _txtToCome;
  engine::Ref<PopupStaggerScaleDynamic> _popupStaggerScaleDynamic;

  bool _hasChosen = false;
};

// A perk that the player has taken.
class UIRogueliteInfoPopup : public Orvo::UI::UIPopup {
  COMPONENT(UIRogueliteInfoPopup)
public:
  struct Param {
    PerkBuff Buff;
  };

protected:
  void OnShowing() override;

private:
  engine::Ref<UIRogueliteRarity> _uiRarity;
  engine::Ref<engine::Image> _imgIcon;
  engine::Ref<engine::Label> _txtDescription;
};

// A place for a taken perk. A tap tells more about it.
class UIRogueliteInvenItem : public engine::Component {
  COMPONENT(UIRogueliteInvenItem)
public:
  void Setup(const PerkBuff* perkBuff);  // none: an empty place
  void OnBtnClick();

private:
  engine::Ref<engine::SceneObject> _objContent;
  engine::Ref<UIRogueliteRarity> _uiRarity;
  engine::Ref<engine::Image> _imgIcon;

  PerkBuff _perkBuff;
};

// The perks that the player has taken in this battle.
class UIRogueliteInventory : public engine::Component {
  COMPONENT(UIRogueliteInventory)
public:
  void Setup();

private:
  engine::Ref<Sorvani::Utils::ListItemGenerator> _lstItemGenerator;
  int _itemCount = 24;
};

}  // namespace Tarnholm
