#pragma once

#include "engine/base/Random.h"
#include "engine/scene/SceneObject.h"

namespace engine {
struct Sprite;
}

namespace Tarnholm {

class HexGridBehaviour;

// Strews pictures around or over the board. It has a random generator of its own, so that it never changes
// what happens in the battle.
class MapScatter : public engine::Component {
  COMPONENT(MapScatter)
public:
  void Scatter();

protected:
  void OnEnable() override;
  void OnDisable() override;

  // `board` is the rectangle around all tiles.
  virtual void Place(const engine::Rect& board) = 0;
  void PlaceSprite(const char* name, engine::Vector2 position);

  engine::Ref<HexGridBehaviour> _gridBehaviour;  // none: the one above
  std::vector<const engine::Sprite*> _sprites;   // one that stands there twice comes twice as often
  std::string _resourcesPath;                    // if used: all sprites whose names begin like this
  bool _useResourcesPath = false;
  engine::Vector2 _padding;
  engine::Vector2 _scaleRange{0.9f, 1.2f};
  engine::Vector2 _rotationRange{-5, 5};
  int _seed = 0;
  bool _randomizeSeed = true;  // else always the same in a stage
  float _z = 0.2f;
  int _sortingOrder = -4;
  bool _clearBeforeScatter = true;
  bool _scatterOnEnable = true;
  engine::RandomGenerator _random;

private:
  std::vector<engine::Ref<engine::SceneObject>> _spawned;
};

// Along the four sides, from corner to corner.
class MapBorderScatter : public MapScatter {
  COMPONENT(MapBorderScatter)
protected:
  void Place(const engine::Rect& board) override;

private:
  void PlaceSide(engine::Vector2 start, engine::Vector2 end, engine::Vector2 inward, float offset);

  float _spacing = 0.6f;
  float _edgeInset = 0.25f;  // outside the board
  bool _randomizeStartOffset = true;
  engine::Vector2 _jitter{0.05f, 0.05f};
};

// All over the board.
class MapPatternScatter : public MapScatter {
  COMPONENT(MapPatternScatter)
public:
  MapPatternScatter();

protected:
  void Place(const engine::Rect& board) override;

private:
  float _spritesPer3Rows = 5;
};

}  // namespace Tarnholm
