#pragma once

#include <memory>
#include <optional>

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"
#include "hexgame/Hex/HexGrid.h"

namespace engine {
struct Sprite;
}

namespace Tarnholm {

// The board of a battle: rows of tiles, the player's blue land at the bottom, the enemy's red land at the
// top. Its shape is that of the stage and stays; only the blue land grows during a battle.
class HexGridBehaviour : public engine::Component {
  COMPONENT(HexGridBehaviour)
public:
  engine::Event<> OnGridUpdated;  // the tiles' areas have been assigned anew
  engine::Event<> OnGridRebuilt;  // there is a new grid; comes after OnGridUpdated

  // The grid is another object after each rebuild, so it is asked for and not kept. None before it woke.
  HexGrid* Grid() const { return _grid.get(); }
  const HexLayout* Layout() const { return _grid ? _grid->Layout() : nullptr; }
  int HexRadius() const { return _hexRadius; }
  int BaseBlueZoneRows() const { return _blueZoneRows; }  // of the stage, without what was won since
  int WonBlueZoneRows() const { return _blueZoneRowsRuntime - _blueZoneRows; }
  int RowCount() const { return _rowCount; }
  // None without tiles.
  std::optional<engine::Rect> CenterBounds() const { return _centerBounds; }  // around the tiles' centres
  std::optional<engine::Rect> Bounds() const;                                 // half a tile more on each side

  void Setup(int totalRows, int blueZoneRows, int redZoneRows, int maxTilesPerRow,
             bool clampToBottomRowBounds);
  void Rebuild();
  void ExpandBlueZoneRows(int delta);
  // Each island of the map has a land of its own, with its tile pictures. `stage` decides where things are
  // scattered over it. Call Setup afterwards.
  void ShowLand(int island, int stage = 0);
  int Stage() const { return _stage; }
  std::string LandOf(int island) const;  // its template
  std::string Land() const { return _land ? _land->Name() : std::string(); }
  // The land's version of a picture: hex_tile_blue_Snow for hex_tile_blue. The picture itself if there is
  // none.
  const engine::Sprite* InLand(const engine::Sprite* picture) const;

  int CountTilesInRowRange(int startRowIndex, int endRowIndex) const;  // the end row not included
  int CountTilesInArea(HexArea area) const;
  // The middle tile of a row, of two the right one. Of a row that doesn't exist: the nearest. False without
  // tiles.
  bool TryGetCenterCoordOfRowFromBottom(int rowFromBottom, HexCoord& coord) const;

protected:
  void OnWake() override;

private:
  void BuildShape();
  void CountRows();
  void MeasureCenters();
  void TrimRows();
  void ClampToBottomRow();
  void AssignAreas();
  std::vector<HexCoord> TilesOfRow(int row) const;  // from left to right
  void RemoveTiles(const std::vector<HexCoord>& coords);
  engine::Routine PulseTiles(std::vector<HexCoord> coords);

  HexOrientation _orientation = HexOrientation::PointyTop;
  float _hexSize = 1;
  engine::Vector2 _origin;
  // Without a row shape (TotalRows and MaxTilesPerRow) the board is a hexagon or a rectangle.
  bool _buildHexagon = true;
  int _hexRadius = 6;
  int _minQ = -6, _maxQ = 6, _minR = -6, _maxR = 6;
  int _blueZoneRows = 3, _redZoneRows = 3;
  int _totalRows = 0, _maxTilesPerRow = 0;
  bool _clampToBottomRowBounds = false;
  bool _pulseOnBlueExpand = true;
  float _blueExpandPulseScale = 1.15f;
  float _blueExpandPulseDuration = 0.18f;
  float _blueExpandPulseStagger = 0.03f;
  std::vector<std::string> _lands;  // their templates, the first island's first

  std::unique_ptr<HexGrid> _grid;
  int _rowCount = 0;
  std::optional<engine::Rect> _centerBounds;
  int _blueZoneRowsRuntime = 0;
  engine::Ref<engine::SceneObject> _land;
  int _stage = 0;
  engine::RoutineHandle _bluePulseRoutine;
};

}  // namespace Tarnholm
