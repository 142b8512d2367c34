#pragma once

#include <string_view>

#include "game/Runtime/Dungeon/Core/DungeonEndReason.h"
#include "game/Runtime/Dungeon/Core/DungeonRunContext.h"

namespace Quillora::Dungeon::Core {

// The rules of one run. The manager makes a new one for each, ticks it until it is completed, and reads it
// once more then.
class IDungeonMode {
public:
  virtual ~IDungeonMode() = default;

  virtual std::string_view ModeType() const = 0;

  // What the run shows now; 0 once it is completed.
  virtual int CurrentChapter() const = 0;
  virtual int CurrentStage() const = 0;
  virtual int CurrentWave() const = 0;

  // For the result.
  virtual int ChapterReached() const = 0;
  virtual int StageReached() const = 0;
  virtual int WaveReached() const = 0;
  virtual int KillCount() const = 0;

  virtual bool IsCompleted() const = 0;
  virtual DungeonEndReason EndReason() const = 0;  // None while it runs

  virtual void Initialize(const DungeonRunContext& context) = 0;
  virtual void StartRun() = 0;  // may complete the run at once
  virtual void Tick(float deltaTime) = 0;
  virtual void OnEnemyKilled(std::string_view enemyId) = 0;
  virtual void OnPlayerDefeated() = 0;
  virtual void ForceEnd(DungeonEndReason reason) = 0;  // unless it has ended
};

}  // namespace Quillora::Dungeon::Core
