#pragma once

#include <span>
#include <vector>

#include "TDFramework/Radars/Radar.h"
#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Routine.h"

namespace TD {

// A circle on the collision grid. It hears of the circles that touch it, once a pass.
class QDCircle2DObject : public engine::Component {
  COMPONENT(QDCircle2DObject)
public:
  engine::Event<QDCircle2DObject*> OnColliderEnter, OnColliderExit, OnColliderStay;

  engine::Vector2 Position() const { return Owner()->Position().XY(); }
  float Radius() const { return _radius; }
  void SetRadius(float radius) { _radius = radius; }
  uint32_t CollisionMask() const { return _collisionMask; }  // a bit for each layer that it reacts to

  // `current`: all that it touches in this pass.
  void HandleCollision(std::span<const engine::Ref<QDCircle2DObject>> current);
  // What it touches next is new to it, even if it has touched it before.
  void ForgetCollisions() { _previousCollisions.clear(); }

protected:
  void OnEnable() override;
  void OnDisable() override;

private:
  friend class SpatialGridCollision;
  float _radius = 1;
  uint32_t _collisionMask = ~0u;
  std::vector<engine::Ref<QDCircle2DObject>> _previousCollisions, _olderCollisions;
  int _gridIndex = -1;         // its place among the registered ones
  uint32_t _registration = 0;  // another one each time that it is registered
};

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

// Sees whose circle touches its own on the collision grid.
class RadarSpatialGrid : public Radar {
  COMPONENT(RadarSpatialGrid)
public:
  void SetRange(float range) override;

protected:
  void OnWake() override;
  void OnDisable() override;

private:
  void OnCircleEnter(QDCircle2DObject* other);
  void OnCircleExit(QDCircle2DObject* other);

  engine::Ref<QDCircle2DObject> _spObject;
};

}  // namespace TD
