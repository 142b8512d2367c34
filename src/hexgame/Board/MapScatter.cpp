/*
 * Strews randomly chosen sprites over or around the board, as children of the component's owner.
 * Scatter runs on enable and after each grid rebuild: it settles the sprite list, removes the old
 * objects, seeds the generator and hands the board's rectangle to Place. Each subclass picks
 * positions there and calls PlaceSprite for them. They all draw from the one generator, so for a
 * fixed seed the order of the draws is part of the result.
 */
#include "hexgame/Board/MapScatter.h"

#include <algorithm>
#include <cmath>

#include "engine/graphics/SpriteRenderer.h"
#include "engine/time/Time.h"
#include "hexgame/Board/HexGridBehaviour.h"

namespace Tarnholm {

using engine::Vector2;

DESCRIBE(MapScatter) {
  FIELDS(_gridBehaviour, _sprites, _resourcesPath, _useResourcesPath, _padding, _scaleRange, _rotationRange,
         _seed, _randomizeSeed, _z, _sortingOrder, _clearBeforeScatter, _scatterOnEnable);
}
DESCRIBE(MapBorderScatter) {
  BASE(MapScatter);
  FIELDS(_spacing, _edgeInset, _randomizeStartOffset, _jitter);
}
DESCRIBE(MapPatternScatter) {
  BASE(MapScatter);
  FIELDS(_spritesPer3Rows);
}

void MapScatter::OnEnable() {
  if (!_gridBehaviour) _gridBehaviour = GetComponentInParent<HexGridBehaviour>();
  if (_gridBehaviour) _gridBehaviour->OnGridRebuilt.Add(this, &MapScatter::Scatter);
  if (_scatterOnEnable) Scatter();
}

void MapScatter::OnDisable() {
  if (_gridBehaviour) _gridBehaviour->OnGridRebuilt.Remove(this, &MapScatter::Scatter);
}

void MapScatter::Scatter() {
  // If there is no grid yet on enable, nothing happens here, and the rebuild event calls again
  // later.
  if (!_gridBehaviour || !_gridBehaviour->Grid()) return;
  if (_useResourcesPath && !_resourcesPath.empty()) {
    auto found = engine::Sprite::InFolder(_resourcesPath);
    // A search that finds nothing keeps the sprites that were already set.
    if (!found.empty()) _sprites = std::move(found);
  }
  if (_sprites.empty()) return;

  if (_clearBeforeScatter) {
    for (engine::SceneObject* object : std::exchange(_spawned, {})) {
      if (object) engine::Destroy(object);
    }
  }

  std::optional<engine::Rect> board = _gridBehaviour->Bounds();
  if (!board) return;
  static uint64_t times = 0;
  // The counter is shared by all scatters, so two that run in the same tick still get different
  // seeds.
  _random.Seed(_randomizeSeed ? static_cast<uint64_t>(engine::Time::UtcTicks()) + ++times
                              : static_cast<uint64_t>(_seed + _gridBehaviour->Stage()));
  Place(*board);

  // What stands lower on the screen is drawn in front.
  std::sort(_spawned.begin(), _spawned.end(),
            [](const auto& a, const auto& b) { return a->Position().y > b->Position().y; });
  for (engine::SceneObject* object : _spawned) object->SetSiblingIndex(Owner()->ChildCount());
}

void MapScatter::PlaceSprite(const char* name, Vector2 position) {
  const engine::Sprite* sprite =
      _sprites[static_cast<std::size_t>(_random.Range(0, static_cast<int>(_sprites.size())))];
  // An empty entry leaves a gap and skips the draws for scale and rotation, which shifts all later
  // draws.
  if (!sprite) return;
  engine::SceneObject* object = engine::SceneObject::Create(name, Owner());
  object->SetPosition({position, _z});
  object->SetLocalScale(_random.Range(_scaleRange.x, _scaleRange.y));
  object->SetLocalRotation(_random.Range(_rotationRange.x, _rotationRange.y));
  auto* shown = object->AddComponent<engine::SpriteRenderer>();
  shown->SetSprite(sprite);
  shown->SetSortingOrder(_sortingOrder);
  _spawned.push_back(object);
}

void MapBorderScatter::Place(const engine::Rect& board) {
  Vector2 out = _padding + Vector2(_edgeInset, _edgeInset);
  float left = board.x - out.x, right = board.Right() + out.x, bottom = board.y - out.y,
        top = board.Top() + out.y;
  float offset = _randomizeStartOffset ? _random.Range(0.0f, _spacing) : 0;
  PlaceSide({left, bottom}, {right, bottom}, {0, 1}, offset);
  PlaceSide({left, top}, {right, top}, {0, -1}, offset);
  PlaceSide({left, bottom}, {left, top}, {1, 0}, offset);
  PlaceSide({right, bottom}, {right, top}, {-1, 0}, offset);
}

void MapBorderScatter::PlaceSide(Vector2 start, Vector2 end, Vector2 inward, float offset) {
  float length = (end - start).Length();
  if (length <= 0 || _spacing <= 0) return;
  // With length 10.5, offset 0.5 and spacing 0.6, 16.67 becomes 16, which gives 17 sprites, the
  // last at 10.1. Even a very short side gets two.
  int count = std::max(1, engine::ToInt32(std::floor((length - offset) / _spacing)));
  for (int i = 0; i <= count; ++i) {
    Vector2 shift{_random.Range(-_jitter.x, _jitter.x), _random.Range(-_jitter.y, _jitter.y)};
    // With the default inset of 0.25 the depth stays below about 0.15, so even with jitter the
    // sprite's centre remains outside the board.
    float depth = _random.Range(0.0f, 0.6f * _edgeInset);
    float along = _spacing * static_cast<float>(i) + offset;
    PlaceSprite("MapBorderSprite", start + (end - start).Normalized() * along + shift + inward * depth);
  }
}

MapPatternScatter::MapPatternScatter() {
  _scaleRange = {0.7f, 1.2f};
  _rotationRange = {0, 360};
  _z = 0.1f;
  _sortingOrder = -5;
}

void MapPatternScatter::Place(const engine::Rect& board) {
  // 5 sprites per 3 rows on 7 rows make 11.67, so 12.
  int count = engine::ToInt32(
      engine::RoundEven(_spritesPer3Rows / 3 * static_cast<float>(_gridBehaviour->RowCount())));
  for (int i = 0; i < std::max(1, count); ++i) {
    // Padding narrows the area here, while the border scatter adds it outside.
    float x = _random.Range(board.x + _padding.x, board.Right() - _padding.x);
    float y = _random.Range(board.y + _padding.y, board.Top() - _padding.y);
    PlaceSprite("MapPatternSprite", {x, y});
  }
}

}  // namespace Tarnholm
