#pragma once

#include "hexgame/Building/BuildingController.h"

namespace Tarnholm {

// Strengthens buildings of its team next door, as long as both stand there. Looks around five times a second.
class BuildingSupportController : public BuildingController {
  COMPONENT(BuildingSupportController)
public:
  void UpdateDT(float dt) override;

protected:
  void OnDisable() override;
  void ForgetWork() override;
  void OnConstructionCompleted() override;

  virtual bool Supports(const BuildingController& neighbor) const = 0;
  virtual void Support(BuildingController& neighbor) = 0;
  virtual void Withdraw(BuildingController& neighbor) = 0;
  void RefreshBuffs();
  void ClearBuffs();

private:
  float _refreshInterval = 0.2f;
  std::vector<engine::Ref<BuildingController>> _buffed;
  float _refreshTimer = 0;
};

}  // namespace Tarnholm
