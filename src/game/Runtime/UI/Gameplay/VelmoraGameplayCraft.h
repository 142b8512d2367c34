#pragma once

#include <string>

#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"
#include "game/Runtime/UI/Effects/VelmoraSellGoldBurstEffect.h"
#include "game/Runtime/UI/Gameplay/VelmoraCraftReveal.h"
#include "game/Runtime/UI/Popups.h"

namespace Quillora::UI {

class CraftQuestions;
class UISpellSlot;
struct GameplaySlots;

// The crafting on the gameplay screen: from the tap on the craft button until the spell sits in its slot, or
// waits for the player to decide. Whoever wants to craft asks here what comes first.
//
// A spell that has been paid for is never lost: if the screen goes away in the middle of the animation, the
// spell is in its place at once.
class VelmoraGameplayCraft : public engine::Component {
  COMPONENT(VelmoraGameplayCraft)
public:
  // What the player is to see, or to decide, before the next spell is made.
  enum class Matter { None, Craft, Sale, Choice };

  engine::Event<> OnSaleShown;  // he has chosen, and the gold for the other spell has been seen

  VelmoraPrototypeGame* Game() const { return _game; }  // none before the screen was shown
  Matter Current() const;
  bool IsSellGoldEffectPlaying() const;
  bool HasReferences() const;
  bool CanBePressed() const;  // the craft button is there to be seen

  void OnBtnCraftClick();
  // Shows the craft that the game has to show, and brings the spell to its place. The book opens for one of
  // the player's own, and for the first of a batch.
  void StartCraftResultSequence(bool triggeredByAutoCraft, bool playForgeAnimation);

  // Called when the screen is shown. Spells fly into these slots.
  void Begin(VelmoraPrototypeGame& game, const GameplaySlots& slots);
  void End();
  void Refresh();
  void FinishAtOnce();  // the craft that is being shown

  // Asks about a spell for which the player still has to decide; false if there is none.
  bool HandleCraftBlockedByPendingCraft();

  void ShowResultText(const std::string& text);
  void HandleCraftChoiceResolved(bool equippedCrafted, int soldGold);
  void HandlePendingCraftEquipConfirmed(const VelmoraCraftResult& result);

protected:
  void OnWake() override;
  void OnPause(bool paused) override;
  void OnQuit() override { FinishAtOnce(); }

private:
  static std::string BuildCraftResultText(const VelmoraItem& item);
  static std::string BuildEquippedText(const VelmoraItem& item);
  static std::string BuildChoicePrompt(const VelmoraItem& item);

  engine::Routine PlayCraftResultSequence(bool triggeredByAutoCraft, bool playForgeAnimation);
  engine::Routine SettleConflict(bool triggeredByAutoCraft);
  bool CanAutoSell() const;
  // Sells the crafted spell; false if the player is to decide.
  bool TryResolveAutoCraftConflict(int& soldGold);
  bool Apply();
  void ParkForManualEquip();
  void ShowReveal(const VelmoraCraftResult& result);
  bool ShouldUseManualEquipPopupFlow(const VelmoraCraftResult& result) const;
  UISpellSlot* FindSlot(int index) const;

  void TryPlayCraftButtonHaptic();
  void SetBookMagicIdle();

  engine::Ref<engine::Button> _btnCraft;
  engine::Ref<engine::Label> _txtCraftResult;
  engine::Ref<engine::CanvasGroup> _craftResultGroup;  // fades once the text has been read
  engine::Tween _craftResultFade;
  engine::Ref<engine::RigGraphic> _bookMagic;
  engine::Ref<VelmoraCraftReveal> _craftReveal;
  engine::Ref<VelmoraSellGoldBurstEffect> _sellGoldBurstEffect;
  bool _useManualEquipPopupForNonConflictCraft = false;
  bool _enableCraftButtonHaptic = true;
  float _craftButtonHapticCooldownSeconds = 0.05f;
  int _craftButtonHapticDurationMilliseconds = 20;
  float _craftButtonHapticIntensityNormalized = 0.65f;

  engine::Ref<VelmoraPrototypeGame> _game;
  const GameplaySlots* _slots = nullptr;  // while the screen is shown
  engine::RoutineHandle _sequence;
  double _nextCraftHapticAt = 0;
  engine::Ref<CraftQuestions> _questions;
};

}  // namespace Quillora::UI
