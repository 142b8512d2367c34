/*
 * Runs the battle scene and the camera pan before a fight. At its start SceneGameplay takes up a
 * battle that was cut off or begins the current stage, and from then on it stores a snapshot every
 * few seconds and when the game is paused, as long as _isKept allows it. BattleIntroSequence waits
 * for the shop's fight request, takes shop and camera drag away from the player, moves the camera
 * across the board and gives both back. The two use separate pause reasons in GamePlayManager, so
 * one ending doesn't end the other's pause.
 */
#include "hexgame/Battle/SceneGameplay.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/time/Time.h"
#include "engine/tween/Tween.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/Transition.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/RunningBattle.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Board/CameraDragVertical.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingTouchDrag.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"
#include "hexgame/PlayerData/StageRewards.h"
#include "hexgame/Shop/BattleStage1Tutorial.h"
#include "hexgame/Shop/BuildingShopUI.h"
#include "hexgame/UI/CommonControls.h"
#include "hexgame/UI/Popups.h"

namespace Tarnholm {

using engine::Vector3;

DESCRIBE(BattleIntroSequence) {
  FIELDS(_shop, _camera, _cameraDrag, _gridBehaviour, _panDuration, _startDelay, _endDelay, _minPanDistance,
         _pauseDuringIntro);
  METHODS(PlayIntro);
}
DESCRIBE(SceneGameplay) {
  FIELDS(_tutStage1);
}

void BattleIntroSequence::OnWake() {
  GamePlayManager* battle = GamePlayManager::Instance();
  // A camera that was set in the scene has precedence over the battle's.
  if (!_camera && battle) _camera = battle->Camera();
}

void BattleIntroSequence::OnEnable() {
  if (_shop) _shop->OnFightRequested.Add(this, &BattleIntroSequence::PlayIntro);
}

void BattleIntroSequence::OnDisable() {
  if (_shop) _shop->OnFightRequested.Remove(this, &BattleIntroSequence::PlayIntro);
  // Disabled halfway through, the intro still has to return shop, drag and pause, or the battle
  // would stand still for good.
  if (_running) GiveBack();
}

void BattleIntroSequence::PlayIntro() {
  // A second request during the intro is ignored. TakeOver would find the shop hidden already and
  // remember that it needn't come back.
  if (!_running) StartRoutine(Play());
}

// Goes through the same TakeOver and GiveBack as the full intro, but puts the camera straight on
// the blue end and doesn't raise OnIntroFinished.
void BattleIntroSequence::SkipIntro() {
  TakeOver();
  Vector3 red, blue;
  if (TryGetZoneCenters(red, blue)) _camera->Owner()->SetPosition(blue);
  GiveBack();
}

engine::Routine BattleIntroSequence::Play() {
  TakeOver();
  bool hasPanned = false;
  Vector3 red, blue;
  if (TryGetZoneCenters(red, blue)) {
    _camera->Owner()->SetPosition(red);
    if (_cameraDrag) _cameraDrag->SyncToCamera();
    if (std::abs(red.y - blue.y) > _minPanDistance) {
      while (Orvo::UI::Transition::IsRunning()) co_await engine::NextFrame();  // it would hide that
      if (_startDelay > 0) co_await engine::Seconds(_startDelay);
      // The lower bound gives the tween a length above zero even if the duration is set to 0.
      engine::Tween pan =
          MoveTo(_camera->Owner(), blue, std::max(_panDuration, 0.01f)).SetEase(engine::Ease::InOutSine);
      co_await pan.Finished();
      hasPanned = true;
      if (_endDelay > 0) co_await engine::Seconds(_endDelay);
    }
  }
  GiveBack();
  // Done after GiveBack, which makes the shop active again. Without a pan the shop simply
  // reappears in its place, with no slide from 500 below.
  if (engine::RectTransform* shop = hasPanned && _shop ? _shop->GetRect() : nullptr) {
    constexpr float Height = 500;
    shop->SetAnchoredPosition({0, -Height});
    AnchorMoveTo(shop, {}, 0.3f).SetEase(engine::Ease::OutCubic);
  }
  OnIntroFinished();
}

// Red is the top edge of the board and blue the opposite one. With a drag component both are
// limited to where it lets the camera go. On false neither has been set, so callers must not use
// them.
bool BattleIntroSequence::TryGetZoneCenters(Vector3& red, Vector3& blue) const {
  std::optional<engine::Rect> board = _gridBehaviour ? _gridBehaviour->CenterBounds() : std::nullopt;
  if (!board || !_camera) return false;
  float x = board->Center().x, z = _camera->Owner()->Position().z;
  red = _cameraDrag ? _cameraDrag->GetBoundedPosition(board->Top()) : Vector3(x, board->Top(), z);
  blue = _cameraDrag ? _cameraDrag->GetBoundedPosition(board->y) : Vector3(x, board->y, z);
  return true;
}

void BattleIntroSequence::TakeOver() {
  _running = true;
  GamePlayManager* battle = GamePlayManager::Instance();
  if (_pauseDuringIntro && battle) battle->SetPaused(PauseReason::Intro, true);
  // Read before the shop is hidden, so that GiveBack doesn't open one that was closed before the
  // intro.
  _restoreShopActive = _shop && _shop->Owner()->IsActive();
  if (_shop) _shop->Owner()->SetActive(false);
  if (_cameraDrag) _cameraDrag->SetEnabled(false);
}

void BattleIntroSequence::GiveBack() {
  _running = false;
  if (_restoreShopActive && _shop) _shop->Owner()->SetActive(true);
  if (_cameraDrag) {
    // The drag takes over the camera's present place before it is enabled, so that it doesn't go
    // on from where it was before the pan.
    _cameraDrag->SyncToCamera();
    _cameraDrag->SetEnabled(true);
  }
  GamePlayManager* battle = GamePlayManager::Instance();
  if (_pauseDuringIntro && battle) battle->SetPaused(PauseReason::Intro, false);
}

void SceneGameplay::OnStart() {
  ConfigManager::Init();
  PlayerDataManager* player = PlayerDataManager::Instance();
  GamePlayManager* battle = GamePlayManager::Instance();
  if (!engine::Expect(player && battle && battle->StageManager())) return;
  player->Setup();  // for those who start here and not in the menu
  // Has to be read before TakeCutOff, which makes the battle ours and this number 0.
  const int cutOff = RunningBattle::CutOffStage();
  if (const auto snapshot = RunningBattle::TakeCutOff()) {
    player->Profile()->SelectStage(cutOff);
    // Paused before the units are put back, so that nothing fights until the player has answered
    // the popup.
    battle->SetPaused(PauseReason::Return, true);
    _isKept = battle->StageManager()->GoOnFrom(cutOff, *snapshot);
    if (_isKept) {
      WaitForPlayer();
    } else {
      // Removes the snapshot and keeps the stage, which the main scene can then still find with
      // CutOffStage.
      RunningBattle::Drop();
      engine::Scenes::Load("scene_main");  // which tells it
    }
    return;
  }
  int stage = player->Profile()->GetCurrentStage();
  const bool isFirstBattle = stage == 1 && player->Profile()->GetCompletedStage() < 1;
  // Also reached if a battle was cut off but its snapshot can't be read: the old record is
  // replaced by the new stage.
  RunningBattle::Begin(stage);
  battle->StageManager()->StartStage(stage);
  // With stage 1 current, none completed and a tutorial set, nothing is stored until PlayLesson is
  // through, so no snapshot shows a half-finished lesson.
  _isKept = !isFirstBattle || !_tutStage1;
  if (!_isKept) PlayLesson();
  Store();
}

engine::Task<> SceneGameplay::PlayLesson() {
  // The scene may be gone when the lesson ends, so the reference is tested before _isKept is set.
  const engine::Ref<SceneGameplay> self = this;
  co_await _tutStage1->Play(2);
  if (self) _isKept = true;
}

engine::Task<> SceneGameplay::WaitForPlayer() {
  const engine::Ref<GamePlayManager> battle = GamePlayManager::Instance();
  co_await Orvo::UI::UIManager::ShowPopupWaitToHide(engine::EnumName(PopupName::BattleReturn));
  if (!battle) co_return;
  battle->SetPaused(PauseReason::Return, false);
  TellOfRest();
}

void SceneGameplay::OnUpdate() {
  const BuildingManager* buildings = BuildingManager::InBattle();
  const bool hasBuilt = buildings && buildings->BoardVersion() != _storedBoard;
  _storeTimer += engine::Time::RealDelta();
  // Counts real time, so it runs on during a pause. A changed board is stored after 1 second,
  // other changes after 3.
  if (_storeTimer >= (hasBuilt ? 1 : 3)) Store();
}

void SceneGameplay::OnPause(bool paused) {
  GamePlayManager* battle = GamePlayManager::Instance();
  if (paused) {
    // Whoever answers a call didn't mean to build: what he holds goes back, and is stored there.
    BuildingTouchDrag::PutBackHeld();
    Store();
  } else if (battle && battle->StageManager() && !battle->StageManager()->IsEnded()) {
    // If the battle stands still for another reason already, it needs no return popup, and the
    // player is just told of his rest.
    if (battle->IsPaused()) return TellOfRest();
    battle->SetPaused(PauseReason::Return, true);
    WaitForPlayer();
  }
}

// If this battle doesn't count for the streak, the player is told on the map instead.
void SceneGameplay::TellOfRest() {
  // ComeBack() is called only for a stage that counts for the streak; otherwise the test ends
  // before it.
  if (!IsForStreak(GamePlayManager::Instance()->CurrentStageId()) || !ComeBack()) return;
  StageManager::InBattle()->Tell(
      Orvo::Format("Rest has filled your streak: {0} coins for a win!", GetCoinsOfNextWin()));
}

void SceneGameplay::Store() {
  // Reset even if no snapshot comes of it, so a refused one is tried again after the usual
  // interval and not in each frame.
  _storeTimer = 0;
  const StageManager* stage = StageManager::InBattle();
  auto snapshot = stage && _isKept ? stage->TakeSnapshot() : std::nullopt;
  if (!snapshot) return;
  // Set only when there is a snapshot, so a board change that couldn't be stored still counts as
  // new next time.
  _storedBoard = BuildingManager::InBattle()->BoardVersion();
  RunningBattle::Keep(std::move(*snapshot));
}

}  // namespace Tarnholm
