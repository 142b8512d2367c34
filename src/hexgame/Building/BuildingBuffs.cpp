/*
 * Works out which buildings help which, and shows it on the board. BuildingTies::HelpFor matches
 * by building id, and BuildingController::HelpFor adds the demand for the same team; texts and
 * chains both rest on these. BuildingBuffVisualComponent looks for links again at an interval,
 * keeps the drawings of those that remain and plays a spark for new ones. DropPreview asks the
 * same questions for a building that is still being carried, and borrows the other component's
 * DrawChain.
 */
#include "hexgame/Building/BuildingBuffs.h"

#include <algorithm>
#include <cmath>

#include "TDFramework/Radars/Radar.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/scene/Scenes.h"
#include "engine/time/Time.h"
#include "engine/tween/Tween.h"
#include "frameworks/core/Utils/Format.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Board/BoardEffects.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Building/BuildingTouchDrag.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/MenuTables.h"
#include "hexgame/UI/CommonControls.h"

namespace Tarnholm {

using engine::Vector2;

DESCRIBE(BuildingTies) {
  FIELDS(Helps, FreeTiles);
}
DESCRIBE(BuildingBuffVisualComponent) {
  FIELDS(_building, _refreshInterval, _buffFlyPrefab, _buffFlyPoolKey, _buffFlySpeed, _buffArcHeight,
         _buffStartOffset, _buffTargetOffset, _buffSortingLayer, _buffSortingOrder, _useTargetHeight,
         _buffLinePrefab, _freeTilePrefab, _buffTextColor, _buffTextDuration);
}

// What a building does for others -------------------------------------------------------------------------

const BuildingTies& BuildingTies::Of(const ConfigBuildingRecord& row) {
  // Static, because a reference to it is returned when the building has no template.
  static const BuildingTies none;
  const BuildingController* building = BuildingController::TemplateOf(row.Id);
  return building ? building->Ties() : none;
}

std::vector<BuildingHelp> BuildingTies::HelpFor(std::optional<BuildingId> other) const {
  std::vector<BuildingHelp> help;
  for (const auto& [kind, whom] : Helps) {
    // An empty list means that everyone is helped, even when no id is given.
    if (whom.empty() || std::find(whom.begin(), whom.end(), other) != whom.end()) help.push_back(kind);
  }
  return help;
}

std::vector<BuildingHelp> BuildingController::HelpFor(const BuildingController& other) const {
  // Both configs are required, so whoever gets a non-empty list may read the other's config, as
  // NameHelp does.
  const bool isFriend = _config && other._config && _team == other._team;
  return isFriend ? _ties.HelpFor(other._id) : std::vector<BuildingHelp>();
}

bool BuildingController::Helps(const BuildingController& other, BuildingHelp help) const {
  const std::vector<BuildingHelp> all = HelpFor(other);
  return std::find(all.begin(), all.end(), help) != all.end();
}

bool BuildingController::HelpsNextDoor(const BuildingController& other) const {
  const std::vector<BuildingHelp> all = HelpFor(other);
  // Only the kind of help is checked, not the distance. FindLinks and DropPreview make sure
  // themselves that the tiles touch.
  return std::any_of(all.begin(), all.end(),
                     [](BuildingHelp help) { return help != BuildingHelp::SpeedAfar; });
}

std::string BuildingController::BuildBuffText(const BuildingController* source,
                                              const BuildingController* target) const {
  if (!_config || !target) return "";
  std::string text;
  // A building that is its own target stands for the free tiles around it. Kinds without a name
  // are left out, and the others are joined by spaces, as in "+Token +PS".
  for (BuildingHelp help : target == this ? std::vector{_ties.FreeTiles} : HelpFor(*target)) {
    const std::string name = NameHelp(help, *target);
    if (!name.empty()) text += (text.empty() ? "" : " ") + name;
  }
  return text;
}

std::string BuildingController::NameHelp(BuildingHelp help, const BuildingController& target) const {
  const ConfigBuildingRecord& its = *target._config;
  // Gold help is named only for a target that earns gold itself, and speed help only for one with
  // a bonus.
  if (help == BuildingHelp::Gold && its.SpawnValue > 0) return "+Token";
  return help == BuildingHelp::Speed && its.BonusPercent > 0 ? "+PS" : "";
}

std::string BuildingController::BuildBuffTextDescription() const {
  return BuildingBuffDescriptionUtils::Format(BuildingBuffDescriptionUtils::GetTemplate(ID()),
                                              std::max(0.0f, GetHelpValueNow()));
}

float BuildingController::GetHelpValue(const ConfigBuildingRecord& row) const {
  const bool earns = row.Type == BuildingType::Economy || row.Type == BuildingType::Resource;
  // A BonusPercent of 0.25 becomes 25, while earning buildings give their gold as it is.
  return earns ? static_cast<float>(row.SpawnValue) : 100 * row.BonusPercent;
}

// In words ------------------------------------------------------------------------------------------------

std::string BuildingBuffDescriptionUtils::GetTemplate(const std::string& buildingId) {
  const ConfigNameAndDescriptionRecord* row = ConfigManager::NameDescription->GetById(buildingId + "_Buff");
  return row ? row->Description : std::string();
}

float BuildingBuffDescriptionUtils::GetValue(const ConfigBuildingRecord& row) {
  const BuildingController* building = BuildingController::TemplateOf(row.Id);
  return building ? building->GetHelpValue(row) : 0;
}

std::string BuildingBuffDescriptionUtils::Format(const std::string& text, float value) {
  return Orvo::Format(text, FormatNumber(value));
}

std::string BuildingBuffDescriptionUtils::FormatNumber(float value) {
  return Orvo::Format("{0:0.##}", value);
}

float BuildingBuffDescriptionUtils::ResolvePrimaryValue(float valueAtk, float valueHp, float valueSpd,
                                                        float fallback) {
  for (float value : {valueAtk, valueHp, valueSpd}) {
    // The sign doesn't matter: 0, -2 and 7 give -2.
    if (std::abs(value) > 0.0001f) return value;
  }
  return fallback;
}

// On the board --------------------------------------------------------------------------------------------

static const HexLayout* BoardLayout() {
  const BuildingManager* manager = BuildingManager::InBattle();
  // Null outside a battle or without a grid. RefreshVisuals stops on that, so the drawing methods
  // it calls use the layout unchecked.
  return manager && manager->GridBehaviour() ? manager->GridBehaviour()->Layout() : nullptr;
}

void BuildingBuffVisualComponent::OnWake() {
  if (!_building) _building = GetComponentInParent<BuildingController>();
}

void BuildingBuffVisualComponent::EnableVisuals() {
  _active = true;
  // Refreshes at once instead of after the first interval, and starts that interval anew.
  _refreshTimer = 0;
  RefreshVisuals();
}

void BuildingBuffVisualComponent::DisableVisuals() {
  _active = false;
  Clear();
}

void BuildingBuffVisualComponent::OnDisable() {
  // _active stays as it is, so after enabling again the next refresh finds every link new and
  // plays the sparks once more.
  Clear();
}

void BuildingBuffVisualComponent::OnUpdate() {
  if (!_active || !_building) return;
  // With the links gone, a building that is finished or put down again shows all of them as new.
  if (_building->IsUnderConstruction() || !_building->HasCoord()) return Clear();
  // Done in every frame, before the interval is checked, so that the signs follow the dragging
  // without delay.
  ShowKeepFree(BuildingTouchDrag::IsAnyDragging());
  _refreshTimer += engine::Time::Delta();
  if (_refreshTimer < _refreshInterval) return;
  _refreshTimer = 0;
  RefreshVisuals();
}

void BuildingBuffVisualComponent::RefreshVisuals() {
  if (!_building || !_building->Config() || !BoardLayout()) return;

  std::vector<Link> links = FindLinks();
  // Hands each drawing over to the same link in the new list, and destroys those whose link is
  // gone. This must happen before _links is replaced, since afterwards nothing would lead to the
  // old drawings.
  for (Link& old : _links) {
    auto kept =
        std::find_if(links.begin(), links.end(), [&](const Link& link) { return link.IsSameAs(old); });
    if (kept != links.end()) {
      kept->Line = old.Line;
    } else if (old.Line) {
      engine::Destroy(old.Line);
    }
  }

  std::vector<Link> before = std::exchange(_links, std::move(links));
  bool isFirst = true;  // several free tiles say it together
  for (Link& link : _links) {
    // Decided by the old list and not by an empty Line, because a link without a prefab never has
    // a drawing and would play its spark at every refresh.
    bool isNew =
        std::none_of(before.begin(), before.end(), [&](const Link& old) { return old.IsSameAs(link); });
    if (!isNew) continue;
    link.Line = Draw(link);
    // A link to a building always brings its text and leaves isFirst alone. Of three new free
    // tiles, all three send a spark but only the first has the text.
    PlayBuffVisual(link, link.Target || std::exchange(isFirst, false));
  }
}

std::vector<BuildingBuffVisualComponent::Link> BuildingBuffVisualComponent::FindLinks() const {
  std::vector<Link> links;
  const Surroundings& around = _building->Around();

  // From the first of its cells that lies beside the other.
  auto link = [&](HexCoord from, HexCoord to, BuildingController* target) {
    if (from.DistanceTo(to) != 1) return;
    // A building is linked once, however many of its cells touch. Free tiles have no target, so
    // they are told apart by their position. The first pair found wins, and the loops below keep a
    // steady order; if the pair changed between refreshes, IsSameAs would fail and the chain would
    // be drawn again with a new spark.
    bool isKnown = std::any_of(links.begin(), links.end(), [&](const Link& other) {
      return target ? other.Target == target : other.From == from;
    });
    if (!isKnown) links.push_back({target, from, to, {}});
  };

  for (BuildingController* target : around.Buildings) {
    if (!_building->HelpsNextDoor(*target)) continue;
    for (HexCoord from : _building->OccupiedCoords()) {
      for (HexCoord to : target->OccupiedCoords()) link(from, to, target);
    }
  }

  if (_building->Ties().FreeTiles == BuildingHelp::None) return links;
  // The direction is turned round here: the tile is the one that helps, so it is From.
  for (HexCoord from : around.FreeTiles) {
    for (HexCoord to : _building->OccupiedCoords()) link(from, to, nullptr);
  }
  return links;
}

void BuildingBuffVisualComponent::ShowKeepFree(bool isShown) {
  for (const Link& link : _links) {
    // Only links without a target are looked at, and a drawing without a child of that name is
    // passed over.
    engine::SceneObject* sign = !link.Target && link.Line ? link.Line->Find("KeepFree") : nullptr;
    if (sign) sign->SetActive(isShown);
  }
}

void BuildingBuffVisualComponent::Clear() {
  for (const Link& link : _links) {
    if (link.Line) engine::Destroy(link.Line);
  }
  _links.clear();
}

engine::SceneObject* BuildingBuffVisualComponent::Draw(const Link& link) const {
  if (link.Target || !_freeTilePrefab) return DrawChain(link.From, link.To, Owner());
  engine::SceneObject* fence = engine::Clone(_freeTilePrefab.Get(), Owner());
  fence->SetPosition(BoardLayout()->HexToWorld(link.From));
  return fence;
}

engine::SceneObject* BuildingBuffVisualComponent::DrawChain(HexCoord from, HexCoord to,
                                                            engine::SceneObject* parent) const {
  if (!_buffLinePrefab) return nullptr;
  Vector2 start = BoardLayout()->HexToWorld(from), way = BoardLayout()->HexToWorld(to) - start;
  engine::SceneObject* chain = engine::Clone(_buffLinePrefab.Get(), parent);
  chain->SetPosition(start);
  // The picture points upwards, which is 90 degrees. A way straight up gives 90 - 90 = 0, and one
  // to the right gives 0 - 90 = -90.
  chain->SetRotation(std::atan2(way.y, way.x) / engine::DegreesToRadians - 90);
  return chain;
}

void BuildingBuffVisualComponent::PlayBuffVisual(const Link& link, bool withText) {
  // For a free tile the building is its own target, which makes BuildBuffText name the help from
  // free tiles. The spark then flies from the tile to the building.
  const BuildingController* target = link.Target ? link.Target : _building;
  std::string text = withText ? _building->BuildBuffText(_building, target) : "";
  Vector2 start = link.Target ? _building->Owner()->Position().XY() + _buffStartOffset
                              : BoardLayout()->HexToWorld(link.From);
  Vector2 end = target->Owner()->Position().XY() + _buffTargetOffset;
  if (_useTargetHeight && target->Unit()) end.y += std::max(0.0f, target->Unit()->Height());

  // Copies the end point and the text, because it usually runs when the spark lands, long after
  // this method has returned. The default argument lets it be called directly too.
  auto say = [this, end, text](ArcFlySprite* = nullptr) {
    ShowFloatingText(end, text, {.TextColor = _buffTextColor, .Duration = _buffTextDuration});
  };
  ArcFlySprite* spark = ObjectPoolManager::Instance()->Spawn(_buffFlyPoolKey, _buffFlyPrefab.Get());
  // Without a prefab there is no spark, so the text appears at once.
  if (!spark) return say();
  // Added before Setup starts the flight, so that its end can't be missed.
  spark->OnCompleted.Add(this, say);
  spark->Setup(nullptr, {.Start = start,
                         .Target = end,
                         .Speed = _buffFlySpeed,
                         .ArcHeight = _buffArcHeight,
                         .SortingLayer = _buffSortingLayer,
                         .SortingOrder = _buffSortingOrder});
}

void DropPreview::Show(const BuildingManager& buildings, const BuildingController& dragged,
                       const std::vector<HexCoord>& footprint) {
  // Makes repeated calls cheap while the building stays over the same tiles. Otherwise the chains
  // would be rebuilt and the neighbours punched each time.
  if (footprint == _footprint) return;
  // Comes before the footprint is stored, because Clear empties that as well.
  Clear();
  _footprint = footprint;

  std::vector<const BuildingController*> linked;
  auto link = [&](const BuildingController& from, HexCoord fromCell, const BuildingController& to,
                  HexCoord toCell) {
    const BuildingBuffVisualComponent* visual = from.BuffVisual();
    if (!visual || !from.HelpsNextDoor(to)) return false;
    _chains.push_back(visual->DrawChain(fromCell, toCell, buildings.Owner()));
    return true;
  };

  for (HexCoord cell : footprint) {
    for (HexCoord near : cell.GetNeighbors()) {
      const BuildingController* other = buildings.TryGetBuildingAt(near);
      if (!other || std::find(linked.begin(), linked.end(), other) != linked.end()) continue;
      // The carried building's help is tried first, and the neighbour's only if there is none. So
      // each neighbour gets at most one chain, leading from the helper to the helped.
      if (!link(dragged, cell, *other, near) && !link(*other, near, dragged, cell)) continue;
      linked.push_back(other);
      engine::PunchScale(other->Owner(), {0.15f, 0.15f}, 0.3f, 4);
    }
  }
  ShowDanger(buildings);
}

void DropPreview::ShowDanger(const BuildingManager& buildings) {
  for (HexCoord cell : _footprint) {
    for (const TD::Radar* radar :
         buildings.FindThreatsTo(buildings.GridBehaviour()->Layout()->HexToWorld(cell))) {
      if (!radar->RadarRenderer()) continue;
      radar->RadarRenderer()->Visible(true);
      // A radar that reaches two of the cells is stored twice; Clear then merely hides it twice.
      _ranges.emplace_back(radar->RadarRenderer());
    }
  }
}

void DropPreview::Clear() {
  // Forgetting the footprint lets the next Show draw again, even over the same tiles.
  _footprint.clear();
  for (const engine::Ref<engine::SceneObject>& chain : _chains) {
    if (chain) engine::Destroy(chain);
  }
  _chains.clear();
  for (const engine::Ref<TD::RadarRenderer>& range : _ranges) {
    // The ranges belong to their radars, so they are hidden and not destroyed like the chains.
    if (range) range->Visible(false);
  }
  _ranges.clear();
}

}  // namespace Tarnholm
