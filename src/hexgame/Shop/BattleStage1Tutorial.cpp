/*
 * Runs the lesson as a chain of coroutines: Play waits until shop and board are there, holds the
 * camera still and goes through the steps one after another. PlayStep narrows shop and board to
 * one card and one tile, then repeats the hand's move until IsWaitingFor says stop. The
 * restrictions belong to local objects, Lesson and StillCamera, whose destructors lift them, so
 * each way out of a coroutine restores play.
 */
#include "hexgame/Shop/BattleStage1Tutorial.h"

#include <algorithm>

#include "engine/graphics/Camera.h"
#include "engine/time/Time.h"
#include "frameworks/ui/UIHelpers.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Board/CameraDragVertical.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Shop/BuildingShopSlotUI.h"
#include "hexgame/Shop/BuildingShopUI.h"

namespace Tarnholm {

using Sorvani::Tutorial::TutorialHand;

DESCRIBE(StepConfig) {
  FIELDS(ShopIndex, TargetCoord, DelaySecond);
}
DESCRIBE(BattleStage1Tutorial) {
  FIELDS(_steps, _shopUi, _cameraDrag, _hand, _targetMark, _moveDurSecond, _repeatDelaySecond, _handEulerZ,
         _handScale, _readyTimeoutSecond);
}

namespace {

// Until a building stands there, or the battle is over.
bool IsWaitingFor(HexCoord target) {
  const BuildingManager* buildings = BuildingManager::InBattle();
  if (!buildings || buildings->TryGetBuildingAt(target)) return false;
  const StageManager* stage = StageManager::InBattle();
  // Without a stage manager the battle counts as still running.
  return !stage || !stage->IsEnded();
}

// However a lesson ends, everything is as it was.
struct Lesson {
  // A lesson lasts over many waits, in which these objects may go; the destructor therefore tests
  // each one before using it.
  engine::Ref<BuildingShopUI> Shop;
  engine::Ref<TutorialHand> Hand;
  engine::Ref<engine::SceneObject> Mark;

  Lesson(BuildingShopUI* shop, TutorialHand* hand, engine::SceneObject* mark, int slotIndex, HexCoord target)
      : Shop(shop), Hand(hand), Mark(mark) {
    Shop->SetTutorialFocusSlot(slotIndex);
    // Both must match: the right card on a wrong tile is refused, and so is another card on the
    // right tile.
    Shop->SetTutorialDropValidator(
        [=](int index, HexCoord coord) { return index == slotIndex && coord == target; });
    // Restricts the board itself as well as the shop. The destructor passes an empty value to lift
    // this.
    BuildingManager::InBattle()->SetOnlyPlace(target);
    if (!Mark) return;
    Mark->SetPosition(
        engine::Vector3(BuildingManager::InBattle()->GridBehaviour()->Layout()->HexToWorld(target), 0));
    Mark->SetActive(true);
  }
  // A copy would lift the restrictions at its own end, while the lesson is still going on.
  Lesson(const Lesson&) = delete;
  ~Lesson() {
    if (Shop) Shop->ClearTutorialDropValidator();
    if (Shop) Shop->ClearTutorialFocus();
    if (BuildingManager::InBattle()) BuildingManager::InBattle()->SetOnlyPlace({});
    if (Hand) Hand->Hide();
    if (Mark) Mark->SetActive(false);
  }
};

// Camera dragging is off while this object lives. Its end switches dragging on, whatever the state
// was before.
struct StillCamera {
  engine::Ref<CameraDragVertical> Drag;

  explicit StillCamera(CameraDragVertical* drag) : Drag(drag) { Set(false); }
  StillCamera(const StillCamera&) = delete;
  ~StillCamera() { Set(true); }
  void Set(bool enabled) {
    if (Drag) Drag->SetInputEnabled(enabled);
  }
};

}  // namespace

engine::Task<> BattleStage1Tutorial::Play(float delaySecond) {
  co_await engine::Delay(delaySecond);
  // If shop or board don't get ready in time, the lesson is dropped before anything is restricted.
  if (!co_await WaitForReady()) co_return;
  StillCamera still(_cameraDrag);
  for (const StepConfig& step : _steps) co_await PlayStep(step);
}

engine::Task<bool> BattleStage1Tutorial::WaitForReady() {
  // Waits at least half a second, even if the field says less. With 8 seconds and a look every
  // 0.1, that makes about 80 tries.
  const double end = engine::Time::RealNow() + std::max(0.5f, _readyTimeoutSecond);
  while (engine::Time::RealNow() < end) {
    const BuildingManager* buildings = BuildingManager::InBattle();
    const HexGrid* grid = buildings ? buildings->GridBehaviour()->Grid() : nullptr;
    bool isReady = _hand && _shopUi && _shopUi->Owner()->IsActiveInHierarchy();
    if (isReady && grid && !grid->Tiles().empty()) co_return true;
    co_await engine::Delay(0.1f);
  }
  co_return false;
}

// The step is taken by value, so the coroutine has its own copy across all waits.
engine::Task<> BattleStage1Tutorial::PlayStep(StepConfig step) {
  const HexCoord target(step.TargetCoord.Q, step.TargetCoord.R);
  const BuildingShopSlotUI* card = _shopUi->GetSlot(step.ShopIndex);
  // A step that can't be played is left out, and Play goes on with the next.
  if (!BuildingManager::InBattle()->TryGetTile(target) || !card) co_return;
  if (!card->Item()) co_return;  // bought before the lesson began
  // Created only after the checks, so a skipped step restricts nothing. It lives to the end of the
  // coroutine, also if the battle ends first.
  Lesson lesson(_shopUi, _hand, _targetMark, step.ShopIndex, target);
  while (IsWaitingFor(target)) {
    // The move is built anew each round, since card or camera may have shifted meanwhile. It plays
    // once per round, not as a loop, so the condition is checked in between.
    co_await _hand->ShowMove(BuildMoveParam(step), step.DelaySecond);
    // Checked again after the move, so that no pause follows once the building stands.
    if (IsWaitingFor(target)) co_await engine::Delay(_repeatDelaySecond);
  }
}

TutorialHand::MoveParam BattleStage1Tutorial::BuildMoveParam(const StepConfig& step) const {
  const GamePlayManager* battle = GamePlayManager::Instance();
  const HexLayout* layout = battle->BuildingManager()->GridBehaviour()->Layout();
  engine::Vector2 tile = layout->HexToWorld({step.TargetCoord.Q, step.TargetCoord.R});
  TutorialHand::MoveParam param{.DurSecond = _moveDurSecond, .IsLoop = false};
  // The order gives the direction: from the card to the tile. Both points are in screen
  // coordinates, so the tile's world position goes through the camera first.
  for (engine::Vector2 point :
       {Orvo::UI::ScreenPointOf(_shopUi->GetSlot(step.ShopIndex)), battle->Camera()->WorldToScreen(tile)}) {
    param.LstPoints.push_back({point, _handEulerZ, _handScale});
  }
  return param;
}

}  // namespace Tarnholm
