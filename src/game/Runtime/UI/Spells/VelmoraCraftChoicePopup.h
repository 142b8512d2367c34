#pragma once

#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"
#include "game/Runtime/UI/CommonControls.h"
#include "game/Runtime/UI/Popups.h"
#include "game/Runtime/UI/Spells/VelmoraSpellInfoPopup.h"

// Where the player decides about a new spell.

namespace Quillora::UI {

// Two spells for one slot: the player tries them as often as he likes, and sells the one that isn't equipped.
// Closed without a sale the choice stays open, also across restarts.
//
// The game knows which two. The window closes once the choice is made, even if that happens elsewhere.
class VelmoraCraftChoicePopup : public Orvo::UI::UIPopup {
  COMPONENT(VelmoraCraftChoicePopup)
public:
  // After a sale: whether the crafted spell was kept, and the gold for the other.
  engine::Event<bool, int> OnChoiceResolved;

  void OnBtnEquipClick();  // equips the other one
  void OnBtnSellClick();   // asks before a rarer spell goes
  void OnBtnAutoClick();   // lets auto-craft ask less: opens its settings, or unticks this rarity

protected:
  double SecondsToNotice() const override;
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
  void OnGameChanged();
  void Bind();
  using Gain = VelmoraSpellCompareItemView::MainStatData;
  Gain GainBySwap() const;  // of power; if that stays the same, of damage or health
  std::vector<std::string> ChangesBySwap() const;
  bool IsMisleading() const;  // the spell with more damage or health is the weaker one, by its extra stats
  void GiveHint(const VelmoraItem& crafted);
  void OfferAuto(bool isOffered);
  std::string TellOfNewRarity(const VelmoraItem& crafted) const;
  std::string ExplainStat() const;
  bool IsUnclear() const;  // which one to keep: the rarer one is the weaker one
  bool AutoCouldSell(VelmoraRarity rarity) const;
  bool IsFirstOfItsRarity() const;  // rarer than all that he wears
  bool HasCompletedRarity() const;
  void Celebrate();
  void SwapPlaces();
  void ResolvePendingCraftSell();

  engine::Ref<engine::Label> _txtTitle, _txtSellValue;
  engine::Ref<engine::Label> _txtPowerChange;  // what a tap on Equip would do
  engine::Color _gainColor, _lossColor;        // of that
  engine::Ref<engine::Label> _txtHint;
  std::string _firstHint;                           // what the buttons do
  engine::Ref<engine::Button> _btnAuto;             // beside a hint that speaks of auto-craft
  engine::Ref<engine::SceneObject> _objWillBeSold;  // on the card of a spell that was equipped before
  engine::Ref<engine::SceneObject> _objRays;        // on the right card, if that is the rarer spell
  engine::Ref<engine::SceneObject> _objConfetti;    // for the first one of a rarity
  engine::Ref<engine::Button> _btnEquip, _btnSell;
  engine::Ref<VelmoraSpellCompareItemView> _equippedView, _craftedView;
  engine::Ref<VelmoraPrototypeGame> _game;

  int _askedAbout = 0;  // the crafted spell's number: an opened choice isn't celebrated again
  VelmoraRarity _completed = VelmoraRarity::Common;  // the last rarity that was celebrated in all slots
  engine::Vector2 _equippedPlace, _craftedPlace, _hintEnd;
  engine::Tween _equippedFlight, _craftedFlight;
  engine::TapGuard _equipGuard;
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

// A crafted spell that waits for the player, in place of the craft button.
class VelmoraGameplayPendingCraftItemView : public engine::Component {
  COMPONENT(VelmoraGameplayPendingCraftItemView)
public:
  void Bind(const engine::Sprite* raritySprite, const engine::Sprite* iconSprite, bool interactable,
            engine::Callback<void()> onClick);

private:
  engine::Ref<engine::Button> _btnRoot;
  engine::Ref<engine::Image> _imgRarity, _imgIcon;
};

// On the gameplay screen: a spell for which the player still has to decide stands in the craft button's
// place, and one of the windows above asks about it.
class CraftQuestions : public engine::Component {
  COMPONENT(CraftQuestions)
public:
  // Passed on from the windows.
  engine::Event<bool, int> OnChoiceResolved;
  engine::Event<const VelmoraCraftResult&> OnEquipConfirmed;

  bool HasReferences() const { return _pendingCraftItem; }
  const engine::SceneObject* Place() const {
    return _pendingCraftItem ? _pendingCraftItem->Owner() : nullptr;
  }

  void Begin(VelmoraPrototypeGame& game);  // when the screen is shown
  void End();
  void Refresh(bool isOpen);  // false while the waiting spell isn't the player's to decide

  bool IsAsking() const;
  void AskNow();
  void Ask();                          // as soon as no window is open
  void Leave() { _hasToAsk = false; }  // until he taps the spell
  // Called in each frame in which the screen is shown. `hasNews`: a message covers it.
  void Update(bool isWindowOpen, bool hasNews);

protected:
  void OnPause(bool paused) override;

private:
  void FindPopups();

  engine::Ref<engine::SceneObject> _objCraftContainer;  // the button with all around it
  engine::Ref<VelmoraGameplayPendingCraftItemView> _pendingCraftItem;
  PopupName _manualEquipPopup = PopupName::VelmoraCraftPendingEquip;

  engine::Ref<VelmoraPrototypeGame> _game;
  std::shared_ptr<VelmoraItem> _shownItem;
  bool _hasToAsk = false;
  double _nextQuestionAt = 0;  // real time
  engine::Ref<VelmoraCraftChoicePopup> _choice;
  engine::Ref<VelmoraCraftPendingEquipPopup> _pendingEquip;
};

}  // namespace Quillora::UI
