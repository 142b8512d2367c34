#include "game/Runtime/UI/Gameplay/VelmoraAutoCraftPump.h"

#include <algorithm>

#include "engine/time/Time.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/UI/Gameplay/GameplayStatus.h"
#include "game/Runtime/UI/Gameplay/VelmoraGameplayCraft.h"
#include "game/Runtime/UI/Popups.h"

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
  if (_craft) _craft->OnSaleShown.Add(this, &VelmoraAutoCraftPump::ResumeAutoCraftAfterSellResolution);
}

VelmoraPrototypeGame* VelmoraAutoCraftPump::Game() const {
  return _craft ? _craft->Game() : nullptr;
}

void VelmoraAutoCraftPump::OnBtnAutoCraftClick() {
  if (!Game()) return;
  if (!GameplayStatus::CanOpenAutoCraftSetting(Game())) {
    const UnlockPoint& gate = VelmoraDefine::GameplayFeatureUnlock.at(GameplayFeatureType::AutoCraft);
    return UIManager::ShowAlert(Format("Unlock at Battle {0}-{1}.", gate.Chapter, gate.Stage),
                                Orvo::UI::AlertType::Normal);
  }
  Game()->MarkAutoCraftFeatureUnlocked();
  if (Game()->IsAutoCraftEnabled()) return StopAutoCraft("Auto craft stopped");
  OpenFromScreen(PopupName::VelmoraAutoCraftSetting);
}

void VelmoraAutoCraftPump::StopAutoCraft(const std::string& resultText) {
  TakeBackUnplayed();
  _isNextTheFirstOfItsBatch = false;
  _nextAutoCraftAt = 0;
  if (!Game() || !Game()->IsAutoCraftEnabled()) return;
  Game()->SetAutoCraftEnabled(false);
  if (!resultText.empty()) _craft->ShowResultText(resultText);
}

// It can't begin before the player has decided about a spell of his own.
void VelmoraAutoCraftPump::AskAboutWaitingSpell() {
  if (_hasAskedAboutWaitingSpell || _craft->IsAnotherWindowOpen()) return;
  _hasAskedAboutWaitingSpell = true;
  _craft->HandleCraftBlockedByPendingCraft();
}

void VelmoraAutoCraftPump::TryProgressAutoCraft() {
  if (!Game() || !Game()->IsAutoCraftEnabled()) {
    _hasAskedAboutWaitingSpell = false;
    return;
  }
  AskAboutWaitingSpell();
  const Matter matter = _craft->Current();
  if (matter == Matter::Craft) Rest(AUTO_CRAFT_NEXT_DELAY_SECONDS);
  if (matter != Matter::None || Time::RealNow() < _nextAutoCraftAt) return;
  if (_autoCraftPendingResults.empty() && !TryMakeBatch()) {
    return StopAutoCraft("Auto craft stopped (Need Essence)");
  }
  VelmoraCraftResult result = std::move(_autoCraftPendingResults.front());
  _autoCraftPendingResults.pop_front();
  _craft->StartCraftResultSequence(std::move(result), true, std::exchange(_isNextTheFirstOfItsBatch, false));
}

void VelmoraAutoCraftPump::Rest(float seconds) {
  _nextAutoCraftAt = std::max(_nextAutoCraftAt, Time::RealNow() + static_cast<double>(seconds));
}

bool VelmoraAutoCraftPump::TryMakeBatch() {
  std::vector<VelmoraCraftResult> batch;
  Game()->CraftVelmoraBatch(Game()->GetAutoCraftBatchSize(), batch);
  _autoCraftPendingResults.assign(batch.begin(), batch.end());
  return _isNextTheFirstOfItsBatch = !batch.empty();
}

void VelmoraAutoCraftPump::TakeBackUnplayed() {
  for (const VelmoraCraftResult& craft : _autoCraftPendingResults) Game()->TakeBackCraft(craft);
  _autoCraftPendingResults.clear();
}

// The game may never come back.
void VelmoraAutoCraftPump::OnPause(bool paused) {
  if (paused) TakeBackUnplayed();
}

}  // namespace Quillora::UI
