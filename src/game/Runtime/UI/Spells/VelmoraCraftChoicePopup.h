#pragma once

#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"
#include "game/Runtime/UI/CommonControls.h"
#include "game/Runtime/UI/Spells/VelmoraSpellInfoPopup.h"

// Where the player decides about a new spell.

namespace Quillora::UI {

// Two spells for one slot: the player tries them as often as he likes, and sells the one that isn't equipped.
// Closed without a sale the choice stays open, also across restarts.
//
// Which two is the game's to say. The window goes once that is decided, by whomever.
class VelmoraCraftChoicePopup : public Orvo::UI::UIPopup {
  COMPONENT(VelmoraCraftChoicePopup)
public:
  // After a sale: whether the crafted spell was kept, and the gold for the other.
  engine::Event<bool, int> OnChoiceResolved;

  void OnBtnEquipClick();  // equips the other one
  void OnBtnSellClick();   // asks before a rarer spell goes
  bool TakesTaps() const override;

protected:
  void OnInit() override;
  void OnShowing() override;
  void OnHidden() override;

private:
  using Item = std::shared_ptr<VelmoraItem>;
  struct Choice {
    Item Equipped, Other;  // the other one would be sold
    int Slot = -1;
    bool KeepsCrafted = false;
  };

  bool HasReferences() const;
  Choice Current() const;
  bool IsStillOpen() const;
  void CloseOnceDecided();
  void Bind();
  int GainBySwap() const;  // of power
  void GiveHint(const VelmoraItem& crafted);
  bool AutoCouldSell(VelmoraRarity rarity) const;
  bool IsFirstOfItsRarity() const;  // rarer than all that he wears
  void SwapPlaces();
  void ResolvePendingCraftSell();

  engine::Ref<engine::Label> _txtTitle, _txtSellValue;
  engine::Ref<engine::Label> _txtPowerChange;  // what a tap on Equip would do
  engine::Color _gainColor, _lossColor;        // of that
  engine::Ref<engine::Label> _txtHint;
  std::string _firstHint;                           // what the buttons do
  engine::Ref<engine::SceneObject> _objWillBeSold;  // on the card of a spell that was equipped before
  engine::Ref<engine::SceneObject> _objRays;        // on the right card, if that is the rarer spell
  engine::Ref<engine::SceneObject> _objConfetti;    // for the first one of a rarity
  engine::Ref<engine::Button> _btnEquip, _btnSell;
  engine::Ref<VelmoraSpellCompareItemView> _equippedView, _craftedView;
  engine::Ref<VelmoraPrototypeGame> _game;

  int _askedAbout = 0;  // the crafted spell's number: an opened choice isn't celebrated again
  int _timesAskedInVain = 0;
  engine::Vector2 _equippedPlace, _craftedPlace;
  engine::Tween _equippedFlight, _craftedFlight;
  TapGuard _equipGuard, _arrivalGuard;
};

// A new spell for an empty slot, in scenes where the player equips by hand. Shown with its
// VelmoraCraftResult.
class VelmoraCraftPendingEquipPopup : public Orvo::UI::UIPopup {
  COMPONENT(VelmoraCraftPendingEquipPopup)
public:
  engine::Event<const VelmoraCraftResult&> OnEquipConfirmed;

  void OnBtnEquipClick();

protected:
  void OnInit() override;
  void OnShowing() override;
  void OnHidden() override;

private:
  bool HasCraft() const {
    return _pendingCraftResult.Success && !_pendingCraftResult.RequiresChoice &&
           _pendingCraftResult.CraftedItem;
  }

  engine::Ref<engine::Label> _txtTitle;
  engine::Ref<engine::Button> _btnEquip;
  engine::Ref<VelmoraSpellCompareItemView> _itemView;

  VelmoraCraftResult _pendingCraftResult = VelmoraCraftResult::Failed;
};

}  // namespace Quillora::UI
