#pragma once

#include <vector>

#include "TDFramework/Radars/QDCircle2DObject.h"
#include "engine/time/Routine.h"

namespace TD {

// Finds out which circles touch each other, once a frame or less often. One stands in each scene that needs
// it, before all circles. Only circles within its rectangle count.
class SpatialGridCollision : public engine::Component {
  COMPONENT(SpatialGridCollision)
public:
  static SpatialGridCollision* Instance() { return _instance; }

  void RegisterObject(QDCircle2DObject* object);
  void UnregisterObject(QDCircle2DObject* object);
  // Lays out the cells between the corners as they stand now.
  void InitGrid(bool force);
  struct Cell {
    int x = 0, y = 0;
    bool operator==(const Cell&) const = default;
  };
  Cell WorldToGridIndex(engine::Vector2 pos) const;
  void RunPass();

protected:
  void OnWake() override;
  void OnEnable() override;

private:
  // A registered circle as it stands in this pass.
  struct Circle {
    engine::Ref<QDCircle2DObject> Object;
    uint32_t Registration;
    engine::Vector2 Position;
    float Radius;
    uint32_t Mask, Layer;
  };
  struct Contact {
    int Listener, Other;
    auto operator<=>(const Contact&) const = default;
  };

  engine::Routine PassLoop();
  void CollectCircles();
  void FillCells();
  void FindContacts();
  void TestPair(int first, int second);
  void TellCircles();
  std::span<const int> CirclesIn(int x, int y) const;

  inline static engine::Ref<SpatialGridCollision> _instance;

  engine::Vector2 _gridCellSize{1, 1};
  engine::Ref<engine::SceneObject> _worldMin, _worldMax;
  float _interval = 0.01f;
  bool _initOnCreate = false;
  int _gridWidth = 0, _gridHeight = 0;
  bool _isInit = false;

  std::vector<QDCircle2DObject*> _objects;  // with holes until the next pass
  std::vector<Circle> _circles;
  std::vector<int> _cellStarts;  // where each cell's circles begin in _cellCircles; one more at the end
  std::vector<int> _cellCircles;
  std::vector<Contact> _contacts;
  std::vector<engine::Ref<QDCircle2DObject>> _current;
};

}  // namespace TD
