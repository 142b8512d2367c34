/*
 * Draws the hex board and its buildings, and works out sets of hexes such as rings, ranges and
 * lines. The tilemap renderer copies the grid into a sorted list of cells when it is rebuilt, and
 * Draw reads just that list. The gizmos instead read the grid at each draw and colour it by the
 * hexes picked with the mouse. The hex functions keep no state and return new lists.
 */
#include "hexgame/offered/Looks.h"

#include <algorithm>
#include <cmath>

#include "TDFramework/Renderers/UnitRenderer.h"
#include "engine/graphics/LineRenderer.h"
#include "engine/input/Input.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"

namespace Tarnholm {

using namespace engine;

DESCRIBE(HexGridTilemapRenderer) {
  BASE(engine::Renderer);
  FIELDS(_gridBehaviour, _tileNeutral, _tileBlue, _tileRed, _clearBeforeRender, _renderOnStart);
}
DESCRIBE(HexGridGizmos) {
  BASE(engine::Renderer);
  FIELDS(_gridBehaviour, _mainCamera, _highlightRange);
}
DESCRIBE(BuildingSpriteRenderer) {
  BASE(BuildingRenderer);
  FIELDS(_spriteRenderer);
}

void HexGridTilemapRenderer::OnEnable() {
  Renderer::OnEnable();
  // Paired with the Remove in OnDisable, so a disabled renderer doesn't hear of rebuilds.
  if (_gridBehaviour) _gridBehaviour->OnGridRebuilt.Add(this, &HexGridTilemapRenderer::Render);
}

void HexGridTilemapRenderer::OnStart() {
  if (_renderOnStart) Render();
}

void HexGridTilemapRenderer::OnDisable() {
  Renderer::OnDisable();
  if (_gridBehaviour) _gridBehaviour->OnGridRebuilt.Remove(this, &HexGridTilemapRenderer::Render);
}

void HexGridTilemapRenderer::Render() {
  const HexGrid* grid = _gridBehaviour ? _gridBehaviour->Grid() : nullptr;
  if (!grid) return;
  // Without clearing, the new cells join those of earlier calls.
  if (_clearBeforeRender) _cells.clear();
  for (const HexTile& tile : grid->Tiles())
    _cells.push_back({grid->Layout()->HexToWorld(tile.Coord), TileOf(tile.Area)});
  // From high y to low, and from left to right within a row. Draw keeps this order, so lower tiles
  // come later and lie over those behind them.
  std::sort(_cells.begin(), _cells.end(), [](const Cell& a, const Cell& b) {
    return a.Center.y != b.Center.y ? a.Center.y > b.Center.y : a.Center.x < b.Center.x;
  });
  _bounds = _gridBehaviour->Bounds().value_or(engine::Rect());
}

const engine::Sprite* HexGridTilemapRenderer::TileOf(HexArea area) const {
  const engine::Sprite* tile = area == HexArea::Red ? _tileRed : area == HexArea::Blue ? _tileBlue : nullptr;
  // An area without a tile of its own falls back to the neutral one, which may be null too; Draw
  // skips such cells.
  return tile ? tile : _tileNeutral;
}

void HexGridTilemapRenderer::Draw(engine::DrawList& list) {
  for (const Cell& cell : _cells) {
    if (cell.Tile)
      list.Picture(cell.Tile, cell.Tile->InWorld, {1, 0, cell.Center.x, 0, 1, cell.Center.y}, _look);
  }
}

void HexGridGizmos::OnUpdate() {
  const HexGrid* grid = _gridBehaviour ? _gridBehaviour->Grid() : nullptr;
  if (!grid || !_mainCamera) return;
  HexCoord pointed =
      grid->Layout()->WorldToHex(_mainCamera->ScreenToWorld(engine::Input::MousePosition()).XY());
  if (!grid->Contains(pointed)) return;
  // The left button picks a hex, lights up its surroundings and drops the old path. The right
  // button then looks for a path from the picked hex to the one pointed at.
  if (engine::Input::WasMousePressed(0)) {
    _selected = pointed;
    _highlighted = HexAlgorithms::GetWithinRange(pointed, _highlightRange);
    _path.clear();
  } else if (engine::Input::WasMousePressed(1) && _selected) {
    _path = HexPathfinder(*grid).TryFindPath(*_selected, pointed);
  }
}

engine::Color HexGridGizmos::ColorOf(const HexTile& tile) const {
  // The order decides when several hold: a hex on the path shows the path's colour even if it is
  // selected or can't be walked on.
  if (tile.Coord.IsIn(_path)) return {0, 1, 1};
  if (tile.Coord == _selected) return {1, 0.92f, 0.016f};
  if (tile.Coord.IsIn(_highlighted)) return {1, 0.6f, 0.1f};
  if (!tile.Walkable) return {1, 0, 0};
  return tile.Area == HexArea::Red    ? engine::Color{1, 0.3f, 0.3f}
         : tile.Area == HexArea::Blue ? engine::Color{0.2f, 0.6f, 1}
                                      : engine::Color::White;
}

engine::Rect HexGridGizmos::WorldBounds() const {
  return _gridBehaviour ? _gridBehaviour->Bounds().value_or(engine::Rect()) : engine::Rect();
}

void HexGridGizmos::Draw(engine::DrawList& list) {
  const HexGrid* grid = _gridBehaviour ? _gridBehaviour->Grid() : nullptr;
  if (!grid) return;
  // Slightly less than the full size, so that the outlines of neighbours don't coincide.
  float radius = 0.98f * grid->Layout()->HexSize();
  // Pointy hexes have corners at 30, 90, 150 degrees and so on, flat ones at 0, 60, 120.
  float turn = grid->Layout()->Orientation() == HexOrientation::PointyTop ? 30 : 0;
  for (const HexTile& tile : grid->Tiles()) {
    engine::Vector2 center = grid->Layout()->HexToWorld(tile.Coord);
    std::vector<engine::RibbonPoint> corners;
    for (int k = 0; k < 6; ++k) {
      float angle = (60 * static_cast<float>(k) + turn) * engine::DegreesToRadians;
      corners.push_back({center + engine::Vector2(std::cos(angle), std::sin(angle)) * radius, 0.05f, {}});
    }
    engine::DrawRibbon(list, corners, true, nullptr, {}, {.Tint = ColorOf(tile)});
  }
}

void BuildingSpriteRenderer::ApplyStar() {
  std::string id = _building->ID();
  if (!_spriteRenderer || id.empty()) return;
  // An id of "Farm" with star 2 asks for "Farm_2", or for "Farm_build" during construction if that
  // sprite exists. If the chosen name has no sprite, the renderer gets null.
  std::string name = id + "_" + std::to_string(_building->Star()), site = id + "_build";
  if (_building->IsUnderConstruction() && engine::Sprite::Exists(site)) name = site;
  _spriteRenderer->SetSprite(engine::Sprite::Exists(name) ? engine::Sprite::FindAsset(name) : nullptr);
}

namespace {

std::size_t TilesWithin(int range) {
  // The centre plus rings of 6, 12, 18 and so on: range 2 gives 3 * 2 * 3 + 1 = 19.
  return 3 * static_cast<std::size_t>(range) * static_cast<std::size_t>(range + 1) + 1;
}

HexCoord CubeRound(engine::Vector3 cube) {
  auto x = static_cast<float>(engine::RoundEven(cube.x));
  auto y = static_cast<float>(engine::RoundEven(cube.y));
  auto z = static_cast<float>(engine::RoundEven(cube.z));
  float dx = std::abs(x - cube.x), dy = std::abs(y - cube.y), dz = std::abs(z - cube.z);
  // Rounding each part alone can break x + y + z = 0, so the part with the largest error is worked
  // out from the others. For (0.3, 0.3, -0.6) rounding gives (0, 0, -1); z is furthest off and
  // becomes 0. If y is furthest off nothing needs mending, as just x and z are returned.
  if (dx > dy && dx > dz) {
    x = -y - z;
  } else if (dy <= dz) {
    z = -x - y;
  }
  return {engine::ToInt32(x), engine::ToInt32(z)};
}

HexCoord CubeLerpRound(HexCoord a, HexCoord b, float t) {
  auto cube = [](HexCoord c) {
    return engine::Vector3(static_cast<float>(c.X()), static_cast<float>(c.Y()), static_cast<float>(c.Z()));
  };
  return CubeRound(engine::Lerp(cube(a), cube(b), engine::Clamp01(t)));
}

}  // namespace

std::vector<HexCoord> HexAlgorithms::GetRing(HexCoord center, int radius) {
  if (radius <= 0) return {center};
  std::vector<HexCoord> ring;
  ring.reserve(static_cast<std::size_t>(radius) * 6);
  // Starts at the corner in direction 4 and takes radius steps along each of the six directions,
  // so radius 2 gives 12 hexes. The start and the order of Directions belong together: change one
  // alone and the walk no longer circles the centre.
  HexCoord current = center + HexCoord::Scale(HexCoord::Direction(4), radius);
  for (HexCoord direction : HexCoord::Directions) {
    for (int step = 0; step < radius; ++step) {
      ring.push_back(current);
      current = current + direction;
    }
  }
  return ring;
}

std::vector<HexCoord> HexAlgorithms::GetSpiral(HexCoord center, int radius) {
  std::vector<HexCoord> spiral;
  spiral.reserve(TilesWithin(std::max(radius, 0)));
  spiral.push_back(center);
  // Rings are added from the inside out, so nearer hexes come first. A radius of 0 or less leaves
  // just the centre.
  for (int k = 1; k <= radius; ++k) {
    std::vector<HexCoord> ring = GetRing(center, k);
    spiral.insert(spiral.end(), ring.begin(), ring.end());
  }
  return spiral;
}

std::vector<HexCoord> HexAlgorithms::GetWithinRange(HexCoord center, int range) {
  range = std::max(range, 0);
  std::vector<HexCoord> tiles;
  tiles.reserve(TilesWithin(range));
  for (int dq = -range; dq <= range; ++dq) {
    // The limits on dr also keep the third coordinate, -dq - dr, within the range. For range 1 the
    // columns hold 2, 3 and 2 hexes, 7 in all.
    for (int dr = std::max(-range, -dq - range); dr <= std::min(range, -dq + range); ++dr) {
      tiles.push_back(center + HexCoord{dq, dr});
    }
  }
  return tiles;
}

std::vector<HexCoord> HexAlgorithms::GetLine(HexCoord a, HexCoord b) {
  int steps = a.DistanceTo(b);
  std::vector<HexCoord> line;
  line.reserve(static_cast<std::size_t>(steps) + 1);
  for (int i = 0; i <= steps; ++i) {
    // Both ends are included, so a distance of 3 gives 4 samples, at 0, 1/3, 2/3 and 1. If a and b
    // are the same, the check avoids 0 / 0 and the line is that one hex.
    line.push_back(CubeLerpRound(a, b, steps == 0 ? 0 : static_cast<float>(i) / static_cast<float>(steps)));
  }
  return line;
}

}  // namespace Tarnholm
