#pragma once

#include <vector>

#include "TDFramework/Radars/QDCircle2DObject.h"
#include "engine/time/Routine.h"

namespace TD {

// Finds out which circles touch each other, at short intervals. One stands in each scene that needs it,
// before all circles. Only circles within its rectangle count.
class SpatialGridCollision : public engine::Component {
  COMPONENT(SpatialGridCollision)
public:
  static SpatialGridCollision* Instance();

  void RegisterObject(QDCircle2DObject* object);
  void UnregisterObject(QDCircle2DObject* object);
  // Lays out the cells between the corners as they stand now.
  void InitGrid(bool force);
  struct Cell {
    int x = 0, y = 0;
    bool operator==(const Cell&) const = default;
  };
  Cell WorldToGridIndex(engine::Vector2 pos) const;

protected:
  void OnWake() override;
  void OnEnable() override;
  void OnDestroy() override;

private:
  engine::Vector2 _gridCellSize{1, 1};
  engine::Ref<engine::SceneObject> _worldMin, _worldMax;
  float _interval = 0.01f;
  bool _initOnCreate = false;
  std::vector<engine::Ref<QDCircle2DObject>> _objects;
  int _gridWidth = 0, _gridHeight = 0;
  bool _isInit = false;
};

}  // namespace TD
