#pragma once

#include "TDFramework/Core/TextId.h"
#include "engine/scene/SceneObject.h"

namespace TD {

// Base of what the combat frame loop drives. Objects come from a pool of TDObjectManager and go back there.
class TDObject : public engine::Component {
  COMPONENT(TDObject)
public:
  // Whether it takes part in the simulation.
  bool IsRunning() const { return _isRunning; }
  void SetRunning(bool running) { _isRunning = running; }
  // How often it went back to its pool. Who keeps an object across calls sees by it that it is another one
  // now.
  int PoolReturnCount() const { return _poolReturnCount; }
  void SetPoolReturnCount(int count) { _poolReturnCount = count; }

  virtual void UpdateDt(float dt) = 0;
  virtual TextId GetPoolId() const = 0;

protected:
  void OnDestroy() override;

private:
  friend class TDObjectManager;
  bool _isRunning = false;
  int _poolReturnCount = 0;
  int _frameIndex = -1;  // its place in the frame loop
};

}  // namespace TD
