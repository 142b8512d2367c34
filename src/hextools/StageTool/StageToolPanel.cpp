// The stage editor's panel.
#include <algorithm>
#include <cmath>

#include "engine/app/Device.h"
#include "engine/graphics/Camera.h"
#include "engine/time/Time.h"
#include "engine/ui/RectTransform.h"
#include "frameworks/core/Utils/Format.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hextools/StageTool/StageToolController.h"
#include "hextools/StageTool/ToolGui.h"

namespace Tarnholm {

using engine::Rect;
using engine::Vector2;
using Orvo::Format;

namespace {

// Lists the enumerators in the order that TypeOf gives them. DrawStageTab casts a position in this
// list straight to StageMode, which fits as long as the enumerators count from 0 without gaps.
template <class E>
std::vector<std::string> NamesOf() {
  std::vector<std::string> names;
  for (const engine::Enumerator& one : engine::TypeOf<E>().Enumerators) names.emplace_back(one.Name);
  return names;
}

// A setting with a fraction, edited as a whole number that is so many times as large.
void WholeField(ToolWidgets& ui, const char* name, float& value, float times = 1) {
  // Rounds to the nearest whole number, with halves going to the even one: 1.25 times 10 is 12.5
  // and shows as 12.
  int whole = engine::ToInt32(engine::RoundEven(value * times));
  int before = whole;
  ui.Field(name, whole);
  // Written back only after an edit. Otherwise just showing 1.25 as 12 would turn it into 1.2.
  if (whole != before) value = static_cast<float>(whole) / times;
}

}  // namespace

// Its place ------------------------------------------------------------------------------------------------

// Whatever the settings say, the panel stays where they can be changed back.
constexpr Vector2 SmallestPanel{320, 180};

// Pixels for one unit of the panel's lengths. By itself it follows the width of the screen: 1920
// pixels with a reference width of 960 give 2. The max calls keep a width of zero from being
// divided by or from giving zero.
float StageToolController::UiScale() const {
  Vector2 screen = engine::Device::ScreenSize();
  float scale = _autoScaleUi ? std::max(screen.x, 1.0f) / std::max(_referenceWidth, 1.0f) : _uiScale;
  // With a minimum above the maximum the maximum wins. std::clamp must not be given such a pair,
  // and both numbers come from the settings.
  scale = std::min(std::max(scale, _minUiScale), _maxUiScale);
  // The largest scale at which the smallest panel still fits: a screen of 1280 by 720 allows 4. It
  // is at least 1, so the bounds of the clamp below stay in order.
  float largest = std::max(std::min(screen.x / SmallestPanel.x, screen.y / SmallestPanel.y), 1.0f);
  return std::clamp(scale, 0.5f, largest);
}

// Works in lengths of the panel and multiplies by the scale at the end; y counts from the top.
// With a screen of 1000 by 800, scale 2 and padding 10, a docked panel 200 high lies at 10, 190
// with 480 by 200, which returns as 20, 380, 960, 400.
Rect StageToolController::PanelArea(float scale) const {
  Vector2 screen = engine::Device::ScreenSize() / scale;
  float gap = std::clamp(_panelPadding, 0.0f, std::min(screen.x, screen.y) / 10);
  // The set width gives way to the screen, and both give way to the smallest panel. 20 / scale
  // comes out as 20 pixels after the multiplication, whatever the scale is.
  Rect area{gap, gap, std::max(std::min(_panelWidth, screen.x - 2 * gap), SmallestPanel.x),
            screen.y - std::max(20 / scale, gap)};
  if (_dockToBottom) {
    area.width = screen.x - 2 * gap;
    area.height = std::max(std::min(_bottomPanelHeight, screen.y - 2 * gap), SmallestPanel.y);
    area.y = screen.y - area.height - gap;
  }
  return {area.x * scale, area.y * scale, area.width * scale, area.height * scale};
}

// The whole board, in the part of the screen that the panel leaves.
void StageToolController::FrameBoard(Rect panel) {
  // Anchors are fractions of the screen from the lower left, while the panel counts from the upper
  // left. So y is turned over, and panel.Top(), the larger y, becomes the lower anchor.
  Vector2 screen = engine::Device::ScreenSize();
  if (_panelShield) {
    _panelShield->SetAnchors({panel.x / screen.x, 1 - panel.Top() / screen.y},
                             {panel.Right() / screen.x, 1 - panel.y / screen.y});
  }

  std::optional<Rect> board = _gridBehaviour ? _gridBehaviour->Bounds() : std::nullopt;
  // The shield already has its place by now. Without a camera or without bounds the views and the
  // shop stay as they were.
  if (!_camera || !board) return;
  constexpr float Least = 0.1f;  // however large the panel is
  Rect view{0, 0, 1, 1};
  if (_dockToBottom) {
    // The view starts where the panel's upper edge is: a panel from y 380 on a screen 800 high
    // gives 0.525, which leaves 0.475 for the board.
    view.y = std::min(1 - panel.y / screen.y, 1 - Least);
    view.height = 1 - view.y;
  } else {
    view.x = std::min(panel.Right() / screen.x, 1 - Least);
    view.width = 1 - view.x;
  }

  if (engine::RectTransform* shop = _shopRoot ? _shopRoot->GetRect() : nullptr) {
    shop->SetAnchors({view.x, view.y}, {view.Right(), view.Top()});
  }

  board->height += 0.9f;  // what stands in the top row is higher than its tile
  constexpr float Margin = 0.2f;
  for (engine::Camera* camera : {_camera.Get(), _draggingCamera.Get()}) {
    if (!camera) continue;
    camera->SetViewport(view);
    // The orthographic size is half the visible height, so the larger need decides. A board 12
    // wide and 8.9 high at an aspect of 1.5 needs max(8.9, 8) / 2 + 0.2 = 4.65.
    camera->SetOrthographicSize(std::max(board->height, board->width / camera->Aspect()) / 2 + Margin);
  }
  // The height added above also raises this centre, by half as much. The depth of the camera
  // stays.
  _camera->Owner()->SetPosition({board->Center(), _camera->Owner()->Position().z});
}

void StageToolController::OnUpdate() {
  SelectTouchedBuilding();
}

// Without a _gui the board isn't framed either, since DrawPanel does both.
void StageToolController::OnLateUpdate() {
  if (_gui) DrawPanel();
}

void StageToolController::DrawPanel() {
  // The comparison runs at most four times a second, so the note in the title may lag a little.
  // The questions before dropping changes call HasUnsaved themselves and don't rely on _isSaved.
  if (engine::Time::RealNow() >= _nextSavedCheck) {
    _nextSavedCheck = engine::Time::RealNow() + 0.25;
    _isSaved = !HasUnsaved();
  }
  ToolWidgets ui(*_gui, _message);
  ui.Scale = UiScale();
  // At most 40, which keeps it below the upper bounds of 60 and 80 in the clamps that use it as
  // their lower bound.
  ui.FontSize = static_cast<float>(std::clamp(_baseFontSize, 12, 40));
  ui.TitleSize = std::clamp(static_cast<float>(_titleFontSize), ui.FontSize, 60.0f);
  ui.FieldHeight = std::clamp(_fieldHeight, ui.FontSize, 80.0f);
  ui.ButtonHeight = std::clamp(_buttonHeight, ui.FontSize, 80.0f);
  Rect area = PanelArea(ui.Scale);
  // Comes before the marks, which are projected through the camera that is set here.
  FrameBoard(area);

  ui.BeginPanel(area);
  // Needs the frame that BeginPanel has opened, because the hexagons go to a draw list of that
  // frame.
  MarkSelectedBuilding(ui);
  ui.Title("Stage Tool", _isSaved ? "" : "not saved");
  const std::vector<std::string> tabs{"Stage", "Buildings", "Settings"};
  ui.Bar("", tabs, _tabIndex);
  ui.Gap(4);
  // Named after the tab, so each tab keeps a scroll position of its own. The bar has already
  // changed the index, so a new tab shows in the same frame.
  ui.BeginScroll(tabs[static_cast<std::size_t>(_tabIndex)].c_str(),
                 _enableHorizontalScroll ? _panelContentMinWidth : 0);
  if (_tabIndex == 0) DrawStageTab(ui);
  if (_tabIndex == 1) DrawBuildingsTab(ui);
  if (_tabIndex == 2) DrawSettingsTab(ui);
  ui.EndScroll();
  ui.EndPanel();
}

void StageToolController::MarkSelectedBuilding(ToolWidgets& ui) const {
  const BuildingController* building = _selectedMarker ? _selectedMarker->Building() : nullptr;
  const HexLayout* layout = _gridBehaviour ? _gridBehaviour->Layout() : nullptr;
  if (!building || !building->HasCoord() || !layout || !_camera) return;
  // Pixels per world unit, measured as the distance on the screen between x 0 and x 1, times the
  // size of a tile. At 80 pixels per unit a size of 0.5 gives a radius of 40.
  float radius = layout->HexSize() * (_camera->WorldToScreen({1, 0, 0}) - _camera->WorldToScreen({})).x;
  for (HexCoord cell : building->OccupiedCoords()) {
    ui.MarkHexagon(_camera->WorldToScreen(layout->HexToWorld(cell)), radius);
  }
}

// Its tabs -------------------------------------------------------------------------------------------------

void StageToolController::DrawStageTab(ToolWidgets& ui) {
  // Asked after the button in each condition, so only a press gets here. That press has cleared
  // the message, which is why Confirm gets the one from before it.
  auto mayDrop = [&](const char* button, bool hasChanges) {
    return !hasChanges || Confirm(button, ui.MessageBefore(),
                                  "There are changes that aren't saved. Press again to drop them.");
  };
  // Another number renames the row, which may hit one that was meant to be selected.
  auto mayStore = [&](const char* button) {
    // An unchanged number needs no question, as the row then replaces itself.
    const auto* other = _stageIdInput == _selectedStageId ? nullptr : FindStage(_stageIdInput);
    return !other ||
           Confirm(button, ui.MessageBefore(),
                   Format("There is a stage {0} already. Press again to put stage {1} in its place.",
                          _stageIdInput, _selectedStageId));
  };
  ui.Heading("ConfigStage");
  bool isChosen = ui.Field("Stage Id", _stageIdInput);
  _stageIdInput = std::max(_stageIdInput, 1);
  if (ui.Button("Load CSV", ToolWidgets::Kind::Plain, 2) && mayDrop("Load CSV", HasUnsaved())) {
    LoadAllConfigs();
    SelectStage(_stageIdInput);
  }
  ui.Beside();
  if (ui.Button("Save CSV", ToolWidgets::Kind::Main, 2) && mayStore("Save CSV")) SaveAllConfigs();
  // The button stands before isChosen, so that it is drawn even in the frame in which Return was
  // pressed in the number's field.
  if ((ui.Button("Select Stage", ToolWidgets::Kind::Plain, 2) || isChosen) &&
      mayDrop("Select Stage", HasEdits())) {
    SelectStage(_stageIdInput);
  }
  ui.Beside();
  if (ui.Button("Apply Grid", ToolWidgets::Kind::Plain, 2)) ApplyStageToGrid();

  ConfigStageRecord& stage = _editingStage;
  // The row takes the number in the field in every frame, while _selectedStageId still tells which
  // stage it came from. mayStore compares the two.
  stage.Stage = _stageIdInput;
  ui.Field("Stage Name", stage.StageName);
  ui.Field("Chapter", stage.Chapter);
  ui.Field("Start Gold", stage.StartGold);
  ui.Field("Total Rows", stage.TotalRows);
  ui.Field("Blue Zone Rows", stage.BlueZoneRows);
  ui.Field("Red Zone Rows", stage.RedZoneRows);
  ui.Field("Max Tiles Per Row", stage.MaxTilesPerRow);
  ui.Toggle("Clamp Bottom Row", stage.ClampToBottomRowBounds);
  ui.Field("First Reward", stage.FirstReward);
  ui.Field("Progression Reward", stage.ProgressionReward);
  ui.Field("Complete Reward", stage.CompleteReward);
  ui.Field("Red HP Scale", stage.RedBuildingHpScale);
  ui.Field("Red ATK Scale", stage.RedBuildingAtkScale);
  ui.Toggle("Repeatable", stage.Repeatable);
  int mode = static_cast<int>(stage.Mode);
  // Written back only on a change, so a mode that isn't among the names survives being shown.
  if (ui.Bar("Mode", NamesOf<StageMode>(), mode)) stage.Mode = static_cast<StageMode>(mode);
  ui.Field("Note", stage.Note);
  if (ui.Button("Add/Update Stage", ToolWidgets::Kind::Main, 2) && mayStore("Add/Update Stage")) {
    SaveStageEdits(_files, _editingStage);
    ApplyStageToGrid();
  }
  ui.Beside();
  if (ui.Button("Reload Buildings", ToolWidgets::Kind::Plain, 2) &&
      mayDrop("Reload Buildings", HasBuildingEdits())) {
    LoadStageBuildings();
  }
  if (ui.Button("Save and Play")) PlayStage();
}

void StageToolController::DrawBuildingsTab(ToolWidgets& ui) {
  ui.Heading("ConfigStageBuilding");
  ui.Heading("New Building");
  ui.Field("Star", _newStar);
  _newStar = std::max(_newStar, 1);
  ui.Field("Gate Index", _newGateIndex);
  ui.Toggle("Locked", _newLocked);
  std::vector<std::string> teams = NamesOf<BuildingTeam>();
  // Shifts the teams by one: 0 stands for all of them, and the first enumerator is 1.
  teams.insert(teams.begin(), "All");
  // Rebuilt before the grid below draws its names, so a new filter shows at once.
  if (ui.Bar("Team Filter", teams, _teamFilterIndex)) RebuildBuildingFilter();
  ui.Grid("Building Id", _buildingIdNames, _buildingIdIndex, 110);
  if (ui.Button("Spawn Building", ToolWidgets::Kind::Plain, 2)) SpawnNewBuilding();
  ui.Beside();
  if (ui.Button("Clear Stage Buildings", ToolWidgets::Kind::Danger, 2)) ClearStageBuildings();
  ui.Gap(6);

  ui.Heading("Placed Buildings");
  int line = 0;
  for (StageToolBuildingMarker* marker : ActiveMarkers()) {
    const BuildingController* building = marker->Building();
    // A marker without a building still gets a line, so that it can be selected and removed.
    std::string place = "unset", text = "Unknown Building";
    if (building) {
      if (building->HasCoord()) place = Format("{0},{1}", building->Coord().Q, building->Coord().R);
      text = Format("{0} | {1} | Star {2} | {3}", building->ID(), building->Team(), building->Star(), place);
    }
    // The running number tells the lines apart for the interface, even when several are "unset".
    // Scripts find the buttons by the place, as in "Select 2,3".
    ToolWidgets::Press press = ui.Item(++line, text, place, _selectedMarker == marker);
    if (press == ToolWidgets::Press::Select) _selectedMarker = marker;
    if (press == ToolWidgets::Press::Remove) RemoveBuilding(marker);
  }
  // Checked after the list, because a press in it may have changed the selection.
  if (!_selectedMarker) return;
  ui.Gap(6);
  ui.Heading("Selected Building");
  // The ending keeps this field apart from the one of the new building, which is in the same
  // scroll area. Name doesn't show it.
  ui.Field("Gate Index##selected", _selectedMarker->GateIndex);
  ui.Toggle("Locked##selected", _selectedMarker->Locked);
}

// The values are stored as typed. UiScale, PanelArea and DrawPanel limit them where they read
// them, which lets a number be typed digit by digit. DrawPanel has read them before this tab is
// drawn, so a change shows in the next frame.
void StageToolController::DrawSettingsTab(ToolWidgets& ui) {
  ui.Heading("Layout");
  ui.Toggle("Dock To Bottom", _dockToBottom);
  WholeField(ui, "Bottom Height", _bottomPanelHeight);
  WholeField(ui, "Panel Padding", _panelPadding);
  ui.Toggle("Horizontal Scroll", _enableHorizontalScroll);
  WholeField(ui, "Content Min Width", _panelContentMinWidth);

  ui.Gap(6);
  ui.Heading("UI Scale");
  ui.Toggle("Auto Scale", _autoScaleUi);
  // Edited in tenths: 15 stands for a scale of 1.5.
  WholeField(ui, "UI Scale (x10)", _uiScale, 10);
  WholeField(ui, "Min Scale (x10)", _minUiScale, 10);
  WholeField(ui, "Max Scale (x10)", _maxUiScale, 10);
  WholeField(ui, "Reference Width", _referenceWidth);
  WholeField(ui, "Panel Width", _panelWidth);

  ui.Gap(6);
  ui.Heading("Text & Fields");
  ui.Field("Base Font", _baseFontSize);
  ui.Field("Title Font", _titleFontSize);
  WholeField(ui, "Field Height", _fieldHeight);
  WholeField(ui, "Button Height", _buttonHeight);

  ui.Gap(6);
  ui.Heading("Scene");
  ui.Toggle("Hide Shop UI", _hideShopUi);
  if (ui.Button("Apply Shop UI")) ApplyShopUi();
}

}  // namespace Tarnholm
