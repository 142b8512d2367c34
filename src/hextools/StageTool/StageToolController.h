#pragma once

#include <optional>
#include <set>
#include <string>
#include <vector>

#include "hexgame/Building/BuildingManager.h"
#include "hextools/StageTool/StageToolFiles.h"

namespace TD {
class TDObjectManager;
class TDResourceManager;
}  // namespace TD
namespace engine {
class Camera;
class RectTransform;
}  // namespace engine

namespace Tarnholm {

class StageManager;
class StageToolBuildingMarker;
class ToolGui;
class ToolWidgets;

// The stage editor: a real board with real buildings, which stand still, and beside it a panel with the
// stage's row. What is edited reaches the tables in memory by "Add/Update Stage", and their files by "Save
// CSV". See docs/stages.md.
class StageToolController : public engine::Component {
  COMPONENT(StageToolController)
public:
  void LoadAllConfigs();
  // Without a row in the table it is a new stage.
  void SelectStage(int stageId);
  void ApplyStageToGrid();
  bool SaveAllConfigs();  // with all that was edited; false, and told, if nothing could be written
  void PlayStage();       // saves it and begins its battle

  void LoadStageBuildings();
  void SpawnNewBuilding();
  void ClearStageBuildings();
  void RemoveBuilding(StageToolBuildingMarker* marker);

  const std::string& Message() const { return _message; }  // what the panel tells now

protected:
  void OnStart() override;
  void OnUpdate() override;
  void OnLateUpdate() override;
  void OnDisable() override;

private:
  void FillReferences();
  void ApplyShopUi();
  void CheckReferences();
  void Tell(std::string sentence);  // to the designer, and into the log
  // HasEdits: changes that only this stage's board and row have. HasUnsaved: all that aren't in a file yet.
  bool HasEdits() const;
  bool HasBuildingEdits() const;
  bool HasUnsaved() const;
  bool MayClose();
  // Asks before changes are lost. True if the same button was just pressed before, and nothing was touched
  // since.
  bool Confirm(std::string_view button, std::string_view told, std::string question);
  bool CanShowBoard();  // else it is told why not

  static ConfigStageRecord NewStage(int stageId);
  StageToolFiles::Stages::Row* FindStage(int stageId);  // or none
  static void SaveStageEdits(StageToolFiles& files, const ConfigStageRecord& stage);
  void SaveStageBuildings(StageToolFiles& files) const;
  std::string TextWithEdits() const;  // the tables with what was changed here

  // Buildings.
  bool TrySpawnBuilding(const ConfigStageBuildingRecord& record, int row, bool useCenterFallback);
  BuildingController* CreateBuilding(const ConfigStageBuildingRecord& record);
  void PlaceAt(BuildingController& building, HexCoord coord);
  void PlaceNearCenter(BuildingController& building);
  HexCoord DefaultSpawnCoord() const;
  std::vector<StageToolBuildingMarker*> ActiveMarkers() const;  // of the selected stage, the last first
  void RebuildBuildingFilter();
  void SelectTouchedBuilding();

  // The panel.
  float UiScale() const;
  engine::Rect PanelArea(float scale) const;  // pixels from the upper left
  void FrameBoard(engine::Rect panel);
  void DrawPanel();
  void DrawStageTab(ToolWidgets& ui);
  void DrawBuildingsTab(ToolWidgets& ui);
  void DrawSettingsTab(ToolWidgets& ui);
  void MarkSelectedBuilding(ToolWidgets& ui) const;

  // Whatever is unset is looked for in the scene.
  engine::Ref<HexGridBehaviour> _gridBehaviour;
  engine::Ref<BuildingManager> _buildingManager;
  engine::Ref<StageManager> _stageManager;
  engine::Ref<TD::TDObjectManager> _tdObjectManager;
  engine::Ref<TD::TDResourceManager> _resourceManager;
  engine::Ref<engine::Camera> _camera, _draggingCamera;
  engine::Ref<engine::SceneObject> _shopRoot;
  engine::Ref<ToolGui> _gui;
  engine::Ref<engine::RectTransform> _panelShield;  // keeps what is done in the panel from the board
  StageToolFiles _files;
  int _initialStageId = 1;
  bool _autoLoadOnStart = true;
  engine::Vector2 _windowSize{1600, 900};  // where the window is upright, as the game's is

  bool _autoScaleUi = true;
  float _uiScale = 1.6f, _minUiScale = 1, _maxUiScale = 2.4f;
  float _referenceWidth = 1080;
  float _panelWidth = 520;
  float _panelContentMinWidth = 980;
  bool _dockToBottom = true;
  float _bottomPanelHeight = 280;
  float _panelPadding = 10;
  bool _enableHorizontalScroll = true;
  bool _hideShopUi = true;
  int _baseFontSize = 22, _titleFontSize = 26;
  float _fieldHeight = 34, _buttonHeight = 36;

  ConfigStageRecord _editingStage;  // a copy of the selected stage's row
  int _selectedStageId = 1, _stageIdInput = 1;
  std::set<int> _unspawnedRows;  // of the selected stage, which nobody sees here: they stay in the table
  engine::Ref<StageToolBuildingMarker> _selectedMarker;

  std::vector<std::string> _buildingIdNames;  // those that the filter leaves
  int _buildingIdIndex = 0, _teamFilterIndex = 0;
  int _newStar = 1, _newGateIndex = -1;
  bool _newLocked = false;

  int _tabIndex = 0;
  std::string _message;
  std::string _asked;             // the button that asked last, and the state at that time; empty: none
  std::string _textWhenSelected;  // see TextWithEdits
  bool _isSaved = true;
  double _nextSavedCheck = 0;
  std::optional<engine::Vector2> _windowBefore;
};

// Sits on a building that the stage editor has put on its board, and keeps what only the table knows of it.
class StageToolBuildingMarker : public engine::Component {
  COMPONENT(StageToolBuildingMarker)
public:
  static const std::vector<StageToolBuildingMarker*>& Instances() { return _instances; }  // as enabled

  int StageId = 0;
  int GateIndex = -1;
  bool Locked = false;
  int Row = 0;  // its number in the loaded table; 0: a new building

  BuildingController* Building() const;  // none if the object is something else

protected:
  void OnEnable() override { _instances.push_back(this); }
  void OnDisable() override { std::erase(_instances, this); }

private:
  inline static std::vector<StageToolBuildingMarker*> _instances;
};

// While a stage of the editor is tried in the real game: it leads back to the editor, by a button and after
// the battle. The player's own game doesn't hear of it.
class StageToolTrial : public engine::Component {
  COMPONENT(StageToolTrial)
public:
  static void Begin(int stageId);
  // The stage that was tried last, for the editor to go on with it; once.
  static std::optional<int> TakeStage();

  void Back();

protected:
  void OnUpdate() override;
};

}  // namespace Tarnholm
