#pragma once

#include <optional>
#include <string>

#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"
#include "game/Runtime/UI/CommonControls.h"
#include "game/Runtime/UI/Effects/VelmoraSellGoldBurstEffect.h"
#include "game/Runtime/UI/Gameplay/VelmoraCraftReveal.h"

namespace Quillora::UI {

class VelmoraAutoCraftPump;
class VelmoraCraftChoicePopup;
class VelmoraCraftPendingEquipPopup;
class VelmoraGameplayPopup;

// The crafting on the gameplay screen: from the tap on the craft button until the spell sits in its slot, or
// waits for the player to decide.
//
// A spell that has been paid for is never lost: if the screen goes away in the middle of the animation, the
// spell is in its place at once.
class VelmoraGameplayCraft : public engine::Component {
  COMPONENT(VelmoraGameplayCraft)
public:
  void OnBtnCraftClick();
  // A craft that has been made already; `isFirst`: of its batch, so the book opens for it.
  void PlayAutoCraftResult(VelmoraCraftResult result, bool isFirst);
  bool IsAnimating() const { return _sequence.IsRunning(); }
  bool IsBusy() const;  // with a craft or a sale
  bool HasReferences() const;
  bool CanBePressed() const;  // the craft button is there to be seen
  bool HasJustSold() const;   // a second tap on "Sell" now meets what was below it

  // With the screen.
  void Begin();
  void End();
  // Shows the spell for which the player has to decide in place of the craft button.
  void Refresh();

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
  VelmoraPrototypeGame* Game() const;
  static std::string BuildCraftResultText(const VelmoraItem& item);
  static std::string BuildEquippedText(const VelmoraItem& item);
  static std::string BuildChoicePrompt(const VelmoraItem& item);

  engine::Routine PlayCraftResultSequence(VelmoraCraftResult result, bool triggeredByAutoCraft,
                                          bool playForgeAnimation);
  engine::Routine SettleConflict(VelmoraCraftResult conflict, bool triggeredByAutoCraft);
  void FinishAtOnce();
  bool Apply();
  void ParkForManualEquip();
  void ShowReveal(const VelmoraCraftResult& result);
  bool ShouldUseManualEquipPopupFlow(const VelmoraCraftResult& result) const;

  // Spells that wait, and the popups that ask about them.
  void OnPendingCraftItemClick();
  void ShowPendingCraftPopup(const VelmoraCraftResult& craft, VelmoraPrototypeGame::PendingCraftType type);
  std::string ManualEquipPopupName() const;
  void BindPopups();
  void UnbindPopups();

  void TryPlayCraftButtonHaptic();
  void SetBookMagicIdle();

  engine::Ref<engine::Button> _btnCraft;
  engine::Ref<engine::SceneObject> _objCraftContainer;  // the button with all around it
  engine::Ref<engine::Label> _txtCraftResult;
  engine::Ref<engine::CanvasGroup> _craftResultGroup;  // fades once the text has been read
  engine::Tween _craftResultFade;
  engine::Ref<engine::RigGraphic> _bookMagic;
  engine::Ref<VelmoraCraftReveal> _craftReveal;
  engine::Ref<VelmoraSellGoldBurstEffect> _sellGoldBurstEffect;
  engine::Ref<VelmoraGameplayPendingCraftItemView> _pendingCraftItem;
  bool _useManualEquipPopupForNonConflictCraft = false;
  PopupName _manualEquipPopup = PopupName::VelmoraCraftPendingEquip;
  bool _enableCraftButtonHaptic = true;
  float _craftButtonHapticCooldownSeconds = 0.05f;
  int _craftButtonHapticDurationMilliseconds = 20;
  float _craftButtonHapticIntensityNormalized = 0.65f;

  engine::Ref<VelmoraGameplayPopup> _screen;
  engine::Ref<VelmoraAutoCraftPump> _autoCraft;
  engine::RoutineHandle _sequence;
  std::optional<VelmoraCraftResult> _unapplied;  // paid for, and in no slot yet
  VelmoraPrototypeGame::Item _shownPendingItem;
  double _nextCraftHapticAt = 0;
  TapGuard _tapGuard;
  engine::Ref<VelmoraCraftChoicePopup> _craftChoicePopup;
  engine::Ref<VelmoraCraftPendingEquipPopup> _craftPendingEquipPopup;
};

}  // namespace Quillora::UI
