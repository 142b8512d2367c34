/*
 * Runs the stage editor: it selects a stage, shows its board, buildings and shop, saves what was
 * edited and starts a trial of it. Edits live in _editingStage and in the markers on the board,
 * while _files holds the tables. They get into _files only by SaveAllConfigs; to see whether
 * something has changed, they are written into a copy and the texts compared. The tables must be
 * loaded before a stage is selected. _message holds the latest sentence for the user, and Confirm
 * also uses it to know whether its question still stands.
 */
#include "hextools/StageTool/StageToolController.h"

#include <algorithm>

#include "TDFramework/Core/TDObjectManager.h"
#include "engine/app/Application.h"
#include "engine/app/Device.h"
#include "engine/app/Driver.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/World.h"
#include "frameworks/core/Utils/Format.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Shop/BuildingShopUI.h"
#include "hextools/StageTool/ToolGui.h"

namespace Tarnholm {

using Orvo::Format;

DESCRIBE(StageToolController) {
  FIELDS(_gridBehaviour, _buildingManager, _stageManager, _tdObjectManager, _resourceManager, _camera,
         _draggingCamera, _shopRoot, _gui, _panelShield, _initialStageId, _autoLoadOnStart, _windowSize);
  FIELDS(_autoScaleUi, _uiScale, _minUiScale, _maxUiScale, _referenceWidth, _panelWidth,
         _panelContentMinWidth, _dockToBottom, _bottomPanelHeight, _panelPadding, _enableHorizontalScroll,
         _hideShopUi, _baseFontSize, _titleFontSize, _fieldHeight, _buttonHeight);
  PARTS(_files);
}

namespace {

template <class T>
void FindUnlessSet(engine::Ref<T>& reference) {
  // What the scene has assigned stays; only an empty reference is searched for.
  if (!reference) reference = engine::World::FindFirst<T>();
}

}  // namespace

// The beginning --------------------------------------------------------------------------------------------

void StageToolController::OnStart() {
  FillReferences();
  if (ConfigManager::IsInstanceValid()) {
    ConfigManager::Init();
  } else {
    Tell("StageTool: ConfigManager not found in scene.");
  }
  // The board is to stand still for editing: no stage runs and the units are paused.
  if (_stageManager) _stageManager->SetEnabled(false);
  if (_tdObjectManager) _tdObjectManager->IsPause = true;
  if (GamePlayManager* battle = GamePlayManager::Instance()) battle->InitCamera();
  ApplyShopUi();
  CheckReferences();

  // From now on closing the window goes through MayClose, which holds it back once if something
  // isn't saved.
  engine::Application::Current()->SetMayClose({this, [this] { return MayClose(); }});
  engine::Vector2 screen = engine::Device::ScreenSize();
  // Only an upright screen is changed, and only if a size is set. _windowBefore stays empty
  // otherwise, and OnDisable then has nothing to restore.
  if (screen.x < screen.y && _windowSize.x > 0) {
    _windowBefore = screen;
    engine::Application::Current()->SetScreen(_windowSize);
  }
  // After a trial the editor goes on with the stage that was tried. It is taken even if nothing is
  // loaded by itself, so the number already stands in the input.
  _stageIdInput = StageToolTrial::TakeStage().value_or(_initialStageId);
  if (!_autoLoadOnStart) return;
  // Loading comes first, since SelectStage looks for the stage in the loaded tables and would
  // otherwise begin a new one.
  LoadAllConfigs();
  SelectStage(_stageIdInput);
}

void StageToolController::OnDisable() {
  if (_windowBefore) engine::Application::Current()->SetScreen(*_windowBefore);
}

void StageToolController::FillReferences() {
  FindUnlessSet(_gridBehaviour);
  FindUnlessSet(_buildingManager);
  FindUnlessSet(_stageManager);
  FindUnlessSet(_tdObjectManager);
  FindUnlessSet(_resourceManager);
  FindUnlessSet(_gui);
  if (!_camera) _camera = engine::Camera::Main();
}

// Each Tell replaces the message before it, so the user sees the last thing missing while the log
// lists them all.
void StageToolController::CheckReferences() {
  if (!_gridBehaviour) Tell("StageTool: HexGridBehaviour not assigned.");
  if (!_buildingManager) Tell("StageTool: BuildingManager not assigned.");
  if (!_tdObjectManager) Tell("StageTool: TDObjectManager not assigned.");
  if (_resourceManager) return;
  Tell("StageTool: TarnholmResourceManager not assigned.");
  if (_tdObjectManager && !_tdObjectManager->TdResourceManager()) {
    Tell("StageTool: TDResourceManager is null and no TarnholmResourceManager assigned.");
  }
}

void StageToolController::Tell(std::string sentence) {
  // Logged first, because the next line moves the sentence away.
  engine::Log::Warning(sentence, this);
  _message = std::move(sentence);
}

// Stages ---------------------------------------------------------------------------------------------------

void StageToolController::LoadAllConfigs() {
  _files.LoadAllConfigs();
  _message = _files.Message();
  // Comes after loading, as the filter takes the teams from the files.
  RebuildBuildingFilter();
}

ConfigStageRecord StageToolController::NewStage(int stageId) {
  return {.Stage = stageId,
          .Chapter = 1,
          .StageName = Format("Stage {0}", stageId),
          .StartGold = 50,
          .TotalRows = 12,
          .BlueZoneRows = 5,
          .RedZoneRows = 2,
          .MaxTilesPerRow = 6,
          .ClampToBottomRowBounds = true};
}

StageToolFiles::Stages::Row* StageToolController::FindStage(int stageId) {
  return _files.StageRecords().FindIf([&](const auto& row) { return row.Value.Stage == stageId; });
}

// Drops unsaved edits without asking, so a caller who wants them kept has to ask before. Numbers
// below 1 become 1, in the input too.
void StageToolController::SelectStage(int stageId) {
  _selectedMarker = nullptr;
  _selectedStageId = _stageIdInput = std::max(stageId, 1);
  const auto* row = FindStage(_selectedStageId);
  // A stage not yet in the table exists only here until it is saved.
  _editingStage = row ? row->Value : NewStage(_selectedStageId);
  ApplyStageToGrid();
  // Comes after the grid, on whose tiles the buildings are placed.
  LoadStageBuildings();
  ApplyShopUi();
  // Has to be last: it notes what the untouched stage looks like as text, including a new stage's
  // row, so that HasEdits doesn't take the selection itself for an edit.
  _textWhenSelected = TextWithEdits();
}

bool StageToolController::CanShowBoard() {
  constexpr int64_t MostTiles = 10'000;  // more would only hold up editor and game
  // Multiplied in 64 bits, as two large typed numbers would overflow an int: 100,000 rows of
  // 100,000 tiles are refused properly. Exactly 10,000 tiles still pass, as do negative numbers,
  // which ApplyStageToGrid raises to 0.
  if (int64_t{_editingStage.TotalRows} * _editingStage.MaxTilesPerRow <= MostTiles) return true;
  Tell(Format("A board of {0} rows with {1} tiles is too large to be shown.", _editingStage.TotalRows,
              _editingStage.MaxTilesPerRow));
  return false;
}

void StageToolController::ApplyStageToGrid() {
  if (!_gridBehaviour) return Tell("StageTool: HexGridBehaviour not found.");
  // The board shown before stays if the new one is too large.
  if (!CanShowBoard()) return;
  const ConfigStageRecord& stage = _editingStage;
  _gridBehaviour->ShowLand(stage.Chapter, stage.Stage);
  _gridBehaviour->Setup(std::max(0, stage.TotalRows), stage.BlueZoneRows, stage.RedZoneRows,
                        std::max(0, stage.MaxTilesPerRow), stage.ClampToBottomRowBounds);
}

// It is only looked at: what the player will be offered first, and his gold for it.
void StageToolController::ApplyShopUi() {
  if (_shopRoot) _shopRoot->SetActive(!_hideShopUi);
  GamePlayManager* battle = GamePlayManager::Instance();
  auto* shop = _shopRoot ? _shopRoot->GetComponent<BuildingShopUI>() : nullptr;
  if (_hideShopUi || !shop || !battle) return;
  // Stage and gold are set before the shop is set up, so that it opens with those of the selected
  // stage.
  battle->SetCurrentStage(_selectedStageId);
  battle->SetGold(_editingStage.StartGold);
  shop->SetupForStage();
}

// Saving ---------------------------------------------------------------------------------------------------

void StageToolController::SaveStageEdits(StageToolFiles& files, const ConfigStageRecord& stage) {
  // Works on the files it is given, so the same code serves real saving and the trial run on a
  // copy in TextWithEdits.
  auto& stages = files.StageRecords();
  auto* row = stages.FindIf([&](const auto& r) { return r.Value.Stage == stage.Stage; });
  if (row) {
    stages.Change(*row, stage);
  } else {
    stages.Add(stage);
  }
}

void StageToolController::SaveStageBuildings(StageToolFiles& files) const {
  auto& rows = files.StageBuildingRecords();
  // Rows of this stage stay if their building is still on the board or never could be shown. With
  // rows 4, 5 and 6, where 5 was removed and 6 couldn't be spawned, 4 and 6 are kept.
  std::set<int> kept = _unspawnedRows;
  for (const StageToolBuildingMarker* marker : ActiveMarkers()) kept.insert(marker->Row);
  rows.RemoveIf(
      [&](const auto& row) { return row.Value.Stage == _selectedStageId && !kept.contains(row.Number); });

  for (const StageToolBuildingMarker* marker : ActiveMarkers()) {
    const BuildingController* building = marker->Building();
    // A building without a place writes nothing: if it came from the table, its row stays as it
    // was, and a new one isn't saved.
    if (!building || !building->HasCoord() || !building->Id()) continue;
    ConfigStageBuildingRecord record{.Stage = _selectedStageId,
                                     .Id = *building->Id(),
                                     .Star = building->Star(),
                                     .Q = building->Coord().Q,
                                     .R = building->Coord().R,
                                     .GateIndex = marker->GateIndex,
                                     .Locked = marker->Locked};
    auto* row = rows.Find(marker->Row);
    // The table may say 0 where the building has star 1. Writing the 0 back keeps an untouched row
    // from looking edited.
    if (row && std::max(row->Value.Star, 1) == record.Star) record.Star = row->Value.Star;
    if (row) {
      rows.Change(*row, record);
    } else {
      rows.Add(record);
    }
  }
}

std::string StageToolController::TextWithEdits() const {
  // A copy, so asking for changes never alters the loaded tables.
  StageToolFiles edited = _files;
  ConfigStageRecord stage = _editingStage;
  stage.Stage = _selectedStageId;  // another number may be typed already, to select that one
  SaveStageEdits(edited, stage);
  SaveStageBuildings(edited);
  return edited.Text();
}

bool StageToolController::SaveAllConfigs() {
  SaveStageEdits(_files, _editingStage);
  SaveStageBuildings(_files);
  bool isSaved = _files.SaveAllConfigs();
  _message = isSaved ? Format("Saved: {0} stages and their buildings.", _files.StageRecords().Count())
                     : _files.Message();
  // The game reads its own tables, which have to take up what was just written.
  if (isSaved) ConfigManager::ReloadStages();
  _nextSavedCheck = 0;
  return isSaved;
}

bool StageToolController::HasEdits() const {
  std::string edited = TextWithEdits();
  // There are edits only if the text differs from both: from the stage as selected, which covers
  // an untouched new stage, and from the tables, which covers edits already taken over by saving.
  return edited != _textWhenSelected && edited != _files.Text();
}

bool StageToolController::HasUnsaved() const {
  // The second part catches a failed saving: the edits are then in _files already, but not on
  // disk.
  return HasEdits() || !_files.IsSaved(_files.Text());
}

bool StageToolController::HasBuildingEdits() const {
  StageToolFiles edited = _files;
  SaveStageBuildings(edited);
  return edited.Text() != _files.Text();
}

bool StageToolController::MayClose() {
  return !HasUnsaved() ||
         Confirm("the window", _message,
                 "There are changes that aren't saved. Close the window again to drop them.");
}

// Returns true only at the second press of the same button while the question is still shown. The
// first press notes button, typed stage and edited text; if one of them has changed by the second,
// it asks again.
bool StageToolController::Confirm(std::string_view button, std::string_view told, std::string question) {
  std::string now = Format("{0} {1} {2}", button, _stageIdInput, TextWithEdits());
  // The exchange uses up the earlier question in any case. The comparison has to come before
  // _message is set below, since MayClose passes that very string as what was told.
  if (std::exchange(_asked, {}) == now && told == question) return true;
  _asked = std::move(now);
  _message = std::move(question);
  return false;
}

void StageToolController::PlayStage() {
  // The typed number may already be another one; playing would start a stage other than the one
  // asked for.
  if (_stageIdInput != _selectedStageId) {
    _message = Format("The board still shows stage {0}: select {1} first.", _selectedStageId, _stageIdInput);
  } else if (CanShowBoard() && SaveAllConfigs()) {
    // Only after a successful saving, as the change of scene drops the editor with its edits. If
    // saving fails, its message stays.
    StageToolTrial::Begin(_selectedStageId);
  }
}

// Scripts --------------------------------------------------------------------------------------------------

// How scripts use the stage editor: ./play tarnholm scene_tool --do "click Buildings; click Rock; picture
// tool.png"

namespace {

// Waits briefly for the control, as the tool may still be loading or about to draw it, and taps it
// where it was drawn.
bool Click(std::string_view wanted, std::string& answer) {
  std::string name(wanted);
  ToolGui* gui = nullptr;
  auto isShown = [&] {
    // Looked up again at each try, so a tool that appears while waiting is found, and gui
    // afterwards tells whether there was one at all.
    gui = engine::World::FindFirst<ToolGui>();
    return gui && gui->Places().contains(name);
  };
  engine::Driver driver(*engine::Application::Current());
  if (driver.WaitUntil(isShown, 1)) return driver.TapAt(gui->Places().at(name)), true;
  if (!gui) return engine::Refuse(answer, "there is no tool here");
  std::vector<std::string_view> names;
  for (const auto& [known, place] : gui->Places()) names.push_back(known);
  return engine::Refuse(answer, "the tool shows no such control" + engine::DidYouMean(name, names));
}

// The value itself doesn't matter: setting it at program start is what makes the step known to the
// driver.
const bool hasClickStep = [] {
  engine::Driver::AddStep("click", "a control of the stage editor by its name: click Save CSV", Click);
  return true;
}();

}  // namespace

}  // namespace Tarnholm
