#pragma once

#include <map>
#include <vector>

#include "engine/base/Callback.h"
#include "frameworks/core/Utils/Singleton.h"
#include "hexgame/Config/TroopTables.h"

namespace TD {
class Unit;
}
namespace engine {
class Camera;
}

namespace Tarnholm {

class BuffManager;
class BuildingManager;
class BuildingTrashCan;
class ConfigTroop;
class StageManager;
class UIFloatingTextManager;

// Who may want the battle to stand still.
enum class PauseReason { Intro = 1, Settings = 2, RogueliteChoice = 4, Return = 8, Reading = 16 };

// The battle's gold and the player's living troops, and the way from one part of a battle to the others.
class GamePlayManager : public Orvo::ManualSingletonMono<GamePlayManager> {
  COMPONENT(GamePlayManager)
public:
  engine::Event<int> OnGoldChanged;  // the new amount

  // Each may be none.
  Tarnholm::BuildingManager* BuildingManager() const { return _buildingManager; }
  Tarnholm::StageManager* StageManager() const { return _stageManager; }
  Tarnholm::BuffManager* BuffManager() const { return _buffManager; }
  BuildingTrashCan* TrashCan() const { return _trashCan; }
  UIFloatingTextManager* FloatingTextManager() const { return _floatingTextManager; }
  engine::Camera* Camera() const { return _camera; }
  const std::vector<TroopId>& TroopDeck() const { return _troopDeck; }  // what barracks may train
  bool IsCPI() const { return _isCPI; }

  int Gold() const { return _gold; }
  void AddGold(int amount);
  void SetGold(int amount);
  bool TrySpendGold(int amount);  // false, and nothing spent, if there is not that much

  // Living troops. They are forgotten by themselves when they die or leave.
  bool RegisterTroop(TD::Unit* unit);
  void UnregisterTroop(TD::Unit* unit);
  void ClearTroopTracking();
  int ActiveTroopCount() const { return static_cast<int>(_activeTroops.size()); }
  int GetTotalTroopLimit() const;
  int GetAvailableTroopCapacity() const;
  void RefreshActiveTroopStats();
  void CelebrateTroops();
  void RefreshActiveBuildingStats();
  static UnitClass GetTroopClass(const ConfigTroop& table, TroopId id);

  // The battle stands still as long as there is any reason for it.
  void SetPaused(PauseReason reason, bool paused);
  bool IsPaused() const { return _pauseReasons != 0; }
  bool IsPausedBy(PauseReason reason) const { return _pauseReasons & static_cast<int>(reason); }

  int CurrentStageId() const { return _currentStageId; }
  void SetCurrentStage(int stageId);
  void InitCamera();  // the interface is drawn over the board, and a dragged building over both
  void RegisterStageManager(Tarnholm::StageManager* stageManager);
  void UnregisterStageManager(Tarnholm::StageManager* stageManager);
  void RegisterTrashCan(BuildingTrashCan* trashCan);

private:
  template <class Action>
  void ForEachTroop(Action action);

  struct Handlers {
    engine::ListenerToken die, remove;
  };

  engine::Ref<Tarnholm::BuildingManager> _buildingManager;
  engine::Ref<Tarnholm::StageManager> _stageManager;
  engine::Ref<engine::Camera> _camera;
  engine::Ref<engine::Camera> _draggingCamera;
  engine::Ref<BuildingTrashCan> _trashCan;
  engine::Ref<UIFloatingTextManager> _floatingTextManager;
  engine::Ref<Tarnholm::BuffManager> _buffManager;
  std::vector<TroopId> _troopDeck;
  bool _isCPI = false;

  int _gold = 0;
  int _pauseReasons = 0;
  int _currentStageId = 0;
  std::map<TD::Unit*, Handlers> _activeTroops;
};

}  // namespace Tarnholm
