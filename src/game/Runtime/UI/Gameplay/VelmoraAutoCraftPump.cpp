/*
 * Keeps auto-craft going from the screen's call in each frame. When no unseen craft is left it
 * makes a new batch, then hands one craft after another to the craft component on the same object,
 * which plays the result. A running craft, a sale or an open choice holds it back, and so does the
 * rest time. When no next craft can be shown, it stops itself.
 */
#include "game/Runtime/UI/Gameplay/VelmoraAutoCraftPump.h"

#include <algorithm>

#include "engine/time/Time.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/UI/Gameplay/VelmoraGameplayCraft.h"
#include "game/Runtime/UI/Popups.h"
#include "game/Runtime/UI/Spells/VelmoraCraftChoicePopup.h"

namespace Quillora::UI {

using namespace engine;
using Orvo::Format;
using Orvo::UI::UIManager;
using Matter = VelmoraGameplayCraft::Matter;

DESCRIBE(VelmoraAutoCraftPump) {}

namespace {
constexpr float AUTO_CRAFT_NEXT_DELAY_SECONDS = 0.05;
}

void VelmoraAutoCraftPump::OnWake() {
  _craft = GetComponent<VelmoraGameplayCraft>();
  _questions = GetComponent<CraftQuestions>();
  if (_craft) _craft->OnSaleShown.Add(this, &VelmoraAutoCraftPump::ResumeAutoCraftAfterSellResolution);
}

VelmoraPrototypeGame* VelmoraAutoCraftPump::Game() const {
  return _craft ? _craft->Game() : nullptr;
}

void VelmoraAutoCraftPump::OnBtnAutoCraftClick() {
  if (!Game()) return;
  if (!Game()->CanAutoCraft()) {
    const UnlockPoint& gate = VelmoraDefine::GameplayFeatureUnlock.at(GameplayFeatureType::AutoCraft);
    return UIManager::ShowAlert(Format("Unlock at Battle {0}-{1}.", gate.Chapter, gate.Stage),
                                Orvo::UI::AlertType::Normal);
  }
  Game()->MarkAutoCraftFeatureUnlocked();
  if (Game()->IsAutoCraftEnabled()) return StopAutoCraft("Auto craft stopped");
  OpenFromScreen(PopupName::VelmoraAutoCraftSetting);
}

void VelmoraAutoCraftPump::StopAutoCraft(const std::string& resultText) {
  _nextAutoCraftAt = 0;
  if (!Game()) return;
  // Comes before the check below, so unseen spells are taken back even if auto-craft is off
  // already.
  Game()->TakeBackUnseenCrafts();
  if (!Game()->IsAutoCraftEnabled()) return;
  _craft->FinishAtOnce();  // as long as its filter holds
  if (_questions) _questions->Leave();
  Game()->SetAutoCraftEnabled(false);
  if (!resultText.empty()) _craft->ShowResultText(resultText);
}

void VelmoraAutoCraftPump::TryProgressAutoCraft() {
  // The exchange yields the state of the last call, so `begins` is true only in the first one
  // after auto-craft was switched on.
  const bool runs = Game() && Game()->IsAutoCraftEnabled(), begins = !std::exchange(_runs, runs);
  if (!runs) return;
  if (begins && _questions)
    _questions->Ask();  // it can't go on before the player has decided about a spell of his own
  const Matter matter = _craft->Current();
  // Pushed on in every frame of a running craft, so the pause counts from its end.
  if (matter == Matter::Craft) Rest(AUTO_CRAFT_NEXT_DELAY_SECONDS);
  if (matter != Matter::None || Time::RealNow() < _nextAutoCraftAt) return;
  // Only the first craft of a batch plays the forge animation. In a batch of three the other two
  // go straight to their results.
  const bool isNewBatch = !Game()->HasUnseenCrafts();
  std::vector<VelmoraCraftResult> batch;
  if (isNewBatch) Game()->CraftVelmoraBatch(Game()->GetAutoCraftBatchSize(), batch);
  if (!Game()->ShowNextCraft()) return StopAutoCraft("Auto craft stopped (Need Essence)");
  _craft->StartCraftResultSequence(true, isNewBatch);
}

void VelmoraAutoCraftPump::Rest(float seconds) {
  // The later time wins: a rest of 2 seconds isn't cut short by one of 0.05.
  _nextAutoCraftAt = std::max(_nextAutoCraftAt, Time::RealNow() + static_cast<double>(seconds));
}

}  // namespace Quillora::UI
