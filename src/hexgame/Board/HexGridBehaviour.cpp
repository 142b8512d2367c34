/*
 * Builds the board's tiles, numbers their rows from the bottom up and divides these into a blue, a
 * neutral and a red zone. Rebuild runs the steps in a fixed order, as each needs the one before:
 * shape and rows, centres, areas, and then the event. ExpandBlueZoneRows just moves the border
 * between the zones and leaves the tiles in place. The land around the board is swapped on its
 * own, without a rebuild.
 */
#include "hexgame/Board/HexGridBehaviour.h"

#include <algorithm>

#include "engine/scene/Scenes.h"
#include "hexgame/Board/HexTileObject.h"

namespace Tarnholm {

DESCRIBE(HexGridBehaviour) {
  FIELDS(_orientation, _hexSize, _origin, _buildHexagon, _hexRadius, _minQ, _maxQ, _minR, _maxR,
         _blueZoneRows, _redZoneRows, _totalRows, _maxTilesPerRow, _clampToBottomRowBounds,
         _pulseOnBlueExpand, _blueExpandPulseScale, _blueExpandPulseDuration, _blueExpandPulseStagger,
         _lands);
}

void HexGridBehaviour::OnWake() {
  _blueZoneRowsRuntime = _blueZoneRows;
  Rebuild();
}

std::string HexGridBehaviour::LandOf(int island) const {
  const int last = static_cast<int>(_lands.size());
  // Islands count from 1, and those outside the list get the nearest land: of three lands, island
  // 0 has the first and island 5 the third.
  return _lands.empty() ? "" : _lands[static_cast<std::size_t>(std::clamp(island, 1, last) - 1)];
}

void HexGridBehaviour::ShowLand(int island, int stage) {
  _stage = stage;
  const std::string name = LandOf(island);
  if (name == Land()) return;
  if (_land) {
    // Hidden first, so that it can't be seen beside the new one, however late it is really
    // destroyed.
    _land->SetActive(false);
    engine::Destroy(_land);
  }
  _land = engine::Clone(engine::Templates::Find(name), Owner());
  if (_land) _land->SetName(name);
}

const engine::Sprite* HexGridBehaviour::InLand(const engine::Sprite* picture) const {
  if (!picture) return nullptr;
  // For a picture "Rock" in the land "Snow" this looks for "Rock_Snow", and falls back to the
  // picture itself.
  const std::string name = picture->Name + "_" + Land();
  return engine::Sprite::Exists(name) ? engine::Sprite::FindAsset(name) : picture;
}

void HexGridBehaviour::Setup(int totalRows, int blueZoneRows, int redZoneRows, int maxTilesPerRow,
                             bool clampToBottomRowBounds) {
  _totalRows = std::max(totalRows, 0);
  // A new setup also drops the rows that blue has won since; a mere Rebuild keeps them.
  _blueZoneRows = _blueZoneRowsRuntime = std::max(blueZoneRows, 0);
  _redZoneRows = std::max(redZoneRows, 0);
  _maxTilesPerRow = std::max(maxTilesPerRow, 0);
  _clampToBottomRowBounds = clampToBottomRowBounds;
  Rebuild();
}

void HexGridBehaviour::Rebuild() {
  // The old grid goes with its tiles, so pointers to them must not be kept across a rebuild.
  _grid = std::make_unique<HexGrid>(HexLayout(_orientation, _hexSize, _origin));
  BuildShape();
  MeasureCenters();
  // With 3 rows configured, an expansion to 5 survives the rebuild, while a reduction to 2 goes
  // back to 3.
  _blueZoneRowsRuntime = std::max(_blueZoneRowsRuntime, _blueZoneRows);
  AssignAreas();
  OnGridRebuilt();
}

void HexGridBehaviour::BuildShape() {
  // With both numbers given the shape is already exact, so it is neither trimmed nor clamped.
  if (_totalRows > 0 && _maxTilesPerRow > 0) {
    _grid->BuildRowRect(_totalRows, _maxTilesPerRow);
    return CountRows();
  }
  if (_buildHexagon) {
    _grid->BuildHexagon(_hexRadius);
  } else {
    _grid->BuildAxialRect(_minQ, _maxQ, _minR, _maxR);
  }
  // Trimming and clamping go by row numbers, so rows are counted before. Trimming leaves at least
  // one tile in a row, so the numbers still hold for the clamp; the clamp can empty rows, hence
  // the last count.
  CountRows();
  if (_totalRows == 0 && _maxTilesPerRow > 0) TrimRows();
  if (_clampToBottomRowBounds) ClampToBottomRow();
  CountRows();
}

// Tiles whose centres are nearly level make up a row.
void HexGridBehaviour::CountRows() {
  std::vector<float> heights;
  for (const HexTile& tile : _grid->Tiles()) heights.push_back(Layout()->HexToWorld(tile.Coord).y);
  std::sort(heights.begin(), heights.end());
  std::vector<float> rows;  // the lowest height of each
  for (float y : heights) {
    // Centres of one row may differ by rounding. At hex size 1, the heights 0, 0.001 and 1.5 make
    // two rows.
    if (rows.empty() || y - rows.back() > 0.25f * Layout()->HexSize()) rows.push_back(y);
  }
  _rowCount = static_cast<int>(rows.size());
  for (HexTile& tile : _grid->Tiles()) {
    float y = Layout()->HexToWorld(tile.Coord).y;
    auto above = std::lower_bound(rows.begin(), rows.end(), y);
    // Takes the nearer of the two rows around y. With rows at 0 and 1.5, y = 0.001 finds 1.5 as
    // the next one above, but is nearer to 0 and gets row 0.
    bool isLower = above == rows.end() || (above != rows.begin() && y - above[-1] <= *above - y);
    tile.Row = static_cast<int>(above - rows.begin()) - (isLower ? 1 : 0);
  }
}

void HexGridBehaviour::TrimRows() {
  for (int row = 0; row < _rowCount; ++row) {
    std::vector<HexCoord> tiles = TilesOfRow(row);
    int surplus = static_cast<int>(tiles.size()) - _maxTilesPerRow;
    if (surplus <= 0) continue;
    // What is erased from the list stays on the board, namely the middle of the row. Of 7 tiles
    // with 4 allowed, the surplus is 3, so indexes 1 to 4 stay, and one tile goes on the left and
    // two on the right.
    auto first = tiles.begin() + surplus / 2;
    tiles.erase(first, first + _maxTilesPerRow);
    RemoveTiles(tiles);
  }
}

void HexGridBehaviour::ClampToBottomRow() {
  std::vector<HexCoord> bottom = TilesOfRow(0);
  if (bottom.empty()) return;
  // Tiles straight above the ends of the bottom row must not be lost by rounding.
  float tolerance = 0.1f * Layout()->HexSize();
  float left = Layout()->HexToWorld(bottom.front()).x - tolerance;
  float right = Layout()->HexToWorld(bottom.back()).x + tolerance;
  std::vector<HexCoord> outside;
  for (const HexTile& tile : _grid->Tiles()) {
    float x = Layout()->HexToWorld(tile.Coord).x;
    if (x < left || x > right) outside.push_back(tile.Coord);
  }
  // Removed after the loop, since taking tiles out while walking over them would upset it.
  RemoveTiles(outside);
}

void HexGridBehaviour::RemoveTiles(const std::vector<HexCoord>& coords) {
  for (HexCoord coord : coords) _grid->RemoveTile(coord);
}

void HexGridBehaviour::AssignAreas() {
  int blue = std::clamp(_blueZoneRowsRuntime, 0, _rowCount);
  // Blue goes first and red gets what is left: of 10 rows with 7 blue and 5 red, red has 3 and
  // nothing is neutral.
  int red = std::clamp(_redZoneRows, 0, _rowCount - blue);
  for (HexTile& tile : _grid->Tiles()) {
    tile.Area = tile.Row < blue              ? HexArea::Blue
                : tile.Row < _rowCount - red ? HexArea::Neutral
                                             : HexArea::Red;
  }
  // During a Rebuild this comes before OnGridRebuilt, when rows and areas are already set.
  OnGridUpdated();
}

void HexGridBehaviour::ExpandBlueZoneRows(int delta) {
  if (delta == 0) return;
  // The count may exceed the board: 9 of 10 rows and 3 more make 12, and taking 1 away again still
  // leaves the whole board blue. With a negative delta the loop below finds no rows, and nothing
  // pulses.
  int before = std::exchange(_blueZoneRowsRuntime, std::max(0, _blueZoneRowsRuntime + delta));
  std::vector<HexCoord> joined;  // row by row, from left to right
  for (int row = before; row < std::min(_blueZoneRowsRuntime, _rowCount); ++row) {
    std::vector<HexCoord> tiles = TilesOfRow(row);
    joined.insert(joined.end(), tiles.begin(), tiles.end());
  }
  AssignAreas();
  if (!_pulseOnBlueExpand || joined.empty()) return;
  // Two expansions in quick succession would otherwise pulse side by side.
  _bluePulseRoutine.Stop();
  _bluePulseRoutine = StartRoutine(PulseTiles(std::move(joined)));
}

// The coords are taken by value because the routine goes on after its caller has returned.
engine::Routine HexGridBehaviour::PulseTiles(std::vector<HexCoord> coords) {
  co_await engine::NextFrame();
  auto* shown = Owner()->GetComponentInChildren<HexGridSpriteRenderer>();
  if (!shown) co_return;
  for (HexCoord coord : coords) {
    // Looked up after each wait, since the tile may be gone by then. A missing one still takes its
    // turn, so the rhythm stays.
    if (HexTileObject* tile = shown->TryGetTile(coord))
      tile->PlayPulse(_blueExpandPulseScale, _blueExpandPulseDuration);
    if (_blueExpandPulseStagger > 0) co_await engine::Seconds(_blueExpandPulseStagger);
  }
}

// Queries --------------------------------------------------------------------------------------------------

std::vector<HexCoord> HexGridBehaviour::TilesOfRow(int row) const {
  std::vector<HexCoord> tiles;
  for (const HexTile& tile : _grid->Tiles()) {
    if (tile.Row == row) tiles.push_back(tile.Coord);
  }
  // Trimming, the clamp, the pulse and the search for the centre rely on this order from left to
  // right.
  std::sort(tiles.begin(), tiles.end(),
            [this](HexCoord a, HexCoord b) { return Layout()->HexToWorld(a).x < Layout()->HexToWorld(b).x; });
  return tiles;
}

int HexGridBehaviour::CountTilesInRowRange(int startRowIndex, int endRowIndex) const {
  if (!_grid) return 0;
  return static_cast<int>(std::count_if(
      _grid->Tiles().begin(), _grid->Tiles().end(),
      [&](const HexTile& tile) { return tile.Row >= startRowIndex && tile.Row < endRowIndex; }));
}

int HexGridBehaviour::CountTilesInArea(HexArea area) const {
  if (!_grid) return 0;
  return static_cast<int>(std::count_if(_grid->Tiles().begin(), _grid->Tiles().end(),
                                        [&](const HexTile& tile) { return tile.Area == area; }));
}

bool HexGridBehaviour::TryGetCenterCoordOfRowFromBottom(int rowFromBottom, HexCoord& coord) const {
  coord = {};
  if (!_grid || _rowCount == 0) return false;
  // A row beyond the top means the top row, and a negative one the bottom row. In a row of even
  // length, the tile right of the middle is taken: index 3 of 6.
  std::vector<HexCoord> tiles = TilesOfRow(std::clamp(rowFromBottom, 0, _rowCount - 1));
  if (tiles.empty()) return false;
  coord = tiles[tiles.size() / 2];
  return true;
}

void HexGridBehaviour::MeasureCenters() {
  _centerBounds.reset();
  if (_grid->Tiles().empty()) return;
  // Starts from a real tile, as the board need not contain the point 0, 0.
  engine::Vector2 low = Layout()->HexToWorld(_grid->Tiles().front().Coord), high = low;
  for (const HexTile& tile : _grid->Tiles()) {
    engine::Vector2 center = Layout()->HexToWorld(tile.Coord);
    low = {std::min(low.x, center.x), std::min(low.y, center.y)};
    high = {std::max(high.x, center.x), std::max(high.y, center.y)};
  }
  _centerBounds = engine::Rect{low.x, low.y, high.x - low.x, high.y - low.y};
}

std::optional<engine::Rect> HexGridBehaviour::Bounds() const {
  if (!_centerBounds) return {};
  // The centres lie half a tile inside the outline, so a span of 10 between them with half a tile
  // of 1 gives a width of 12.
  engine::Vector2 half = Layout()->HalfTile();
  return engine::Rect{_centerBounds->x - half.x, _centerBounds->y - half.y, _centerBounds->width + 2 * half.x,
                      _centerBounds->height + 2 * half.y};
}

}  // namespace Tarnholm
