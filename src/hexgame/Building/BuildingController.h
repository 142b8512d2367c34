#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "TDFramework/Units/UnitController.h"
#include "engine/base/Callback.h"
#include "engine/tween/Tween.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/Hex/HexGrid.h"

namespace engine {
struct Sprite;
}

namespace Tarnholm {

class BuildingBuffVisualComponent;
class BuildingController;
class BuildingManager;
class BuildingTouchDrag;
class SpriteFillBar;

// What a building does for another one. Descriptions list them in this order.
enum class BuildingHelp {
  None,
  Gold,        // adds its own yield to each yield of the other
  Equipment,   // the other's troops carry what it makes
  Efficiency,  // what the other makes is worth more
  Speed,       // shortens the other's cooldown by the other's BonusPercent
  SpeedAfar,   // the same, wherever on the board both stand
};

// What buildings of a kind do for others, and free land for them. It stands in their template.
struct BuildingTies {
  std::map<BuildingHelp, std::vector<BuildingId>> Helps;  // whom; nobody named means all
  BuildingHelp FreeTiles = BuildingHelp::None;            // what each free tile next to it does for it
  DESCRIBED(BuildingTies)

  static const BuildingTies& Of(const ConfigBuildingRecord& row);  // also if none was built yet
  std::vector<BuildingHelp> HelpFor(std::optional<BuildingId> other) const;
};

// What stands around a building. A neighbour that covers two cells next to it is there twice.
struct Surroundings {
  std::vector<BuildingController*> Buildings;  // of any team, in the order of the cells
  std::vector<HexCoord> FreeTiles;             // on its team's own land
  int BoardVersion = 0;
};

// How far a building is with what it does.
struct BuildingProgress {
  float Cooldown = 0;       // seconds of its cycle
  float Construction = -1;  // seconds since that began; below 0: nothing is being built
  int NextStar = 0;         // to which it is being upgraded; 0: none
  int Stored = 0;  // a bank's gold, troops that have found no place yet, 1 in a mine that is the player's
  DESCRIBED(BuildingProgress)
};

// Says how a building helps others.
class IBuildingBuffVisualTextProvider {
public:
  virtual ~IBuildingBuffVisualTextProvider() = default;
  // The few letters that are shown when source begins to help target: "+Token". A building that is its own
  // target profits from free land.
  virtual std::string BuildBuffText(const BuildingController* source,
                                    const BuildingController* target) const = 0;
  // A sentence with the value it has now.
  virtual std::string BuildBuffTextDescription() const = 0;
};

// A building on the board. It is a combat unit; its row in ConfigBuilding tells its hit points, cells and
// times. It counts its cooldown, and each time that is full it works: what that means the kinds say.
//
// Fresh from the pool it is set up, then placed by the BuildingManager. While it is built or upgraded it
// can't be hurt or moved, and does nothing else.
class BuildingController : public TD::UnitController, public IBuildingBuffVisualTextProvider {
  COMPONENT(BuildingController)
public:
  engine::Event<BuildingController*> OnStarChanged, OnConstructionChanged;
  // Raised when it was upgraded without building time: its picture drops onto the tile like a new building's.
  engine::Event<BuildingController*> OnDropRequested;

  // The template of this kind of building, or none.
  static const BuildingController* TemplateOf(const std::string& id);

  // What it is.
  std::string ID() const;                               // a BuildingId's name; empty without a unit
  std::optional<BuildingId> Id() const { return _id; }  // none if no such building is known
  int Star() const { return _star; }
  virtual std::string GetSkinName() const;  // Farmland_2
  static std::string Land();                // the land in which the board lies
  const ConfigBuildingRecord* Config() const { return _config; }
  BuildingTeam Team() const { return _team; }
  bool IsCastleBuilding() const { return _id == BuildingId::Castle; }
  bool BlocksMovement() const { return _blocksMovement; }  // troops and enemies walk around it
  BuildingTouchDrag* Drag();
  BuildingBuffVisualComponent* BuffVisual() const { return _buffVisual; }
  const engine::Sprite* AdjacentHighlightSprite() const { return _adjacentHighlightSprite; }

  HexArea GetTeamArea() const;  // where its team is at home
  const Surroundings& Around();
  const BuildingTies& Ties() const { return _ties; }
  // None for buildings of another team.
  std::vector<BuildingHelp> HelpFor(const BuildingController& other) const;
  bool Helps(const BuildingController& other, BuildingHelp help) const;
  bool HelpsNextDoor(const BuildingController& other) const;  // if it stands there
  std::string BuildBuffText(const BuildingController* source,
                            const BuildingController* target) const override;
  std::string BuildBuffTextDescription() const override;
  // The number in the description of what a building with this row does for others.
  virtual float GetHelpValue(const ConfigBuildingRecord& row) const;

  // OwnStats: the values that screens show, if they aren't those usual for its type. GetStatNow: a value's
  // present number, if it differs from the table's.
  virtual std::vector<BuildingStats> OwnStats() const { return {}; }
  virtual std::optional<double> GetStatNow(BuildingStats stat) { return {}; }

  // Its work.
  void UpdateDT(float dt) override;
  virtual float GetEffectiveCooldown();  // seconds, with all that makes it faster; 0 or below: it never works
  int GetGoldPerCycle();                 // with what its neighbours and free land give
  BuildingProgress Progress() const;
  void GoOnFrom(const BuildingProgress& progress);

  // Where it stands.
  bool HasCoord() const { return _hasCoord; }
  HexCoord Coord() const { return _coord; }
  const std::vector<HexArea>& AllowedZones() const { return _allowedZones; }
  bool CanPlaceOn(HexArea area) const;  // anywhere without any zone
  const std::vector<HexCoord>& FootprintOffsets() const { return _footprintOffsets; }
  const std::vector<HexCoord>& OccupiedCoords() const { return _occupiedCoords; }
  void GetFootprintCoords(HexCoord origin, std::vector<HexCoord>& results) const;
  // The cells around it, also those off the board.
  void GetNeighborCoords(std::vector<HexCoord>& results) const;
  void SetCoord(HexCoord coord);  // for the BuildingManager, which knows who stands where
  void ClearCoord();

  // Its life.
  void Setup(const ConfigBuildingRecord* config, BuildingTeam team, int star);
  void ApplyStar(int star);
  void SetLocked(bool locked);  // a locked building can't be dragged
  bool IsLocked() const { return _isLocked; }
  bool IsUnderConstruction() const { return _isUnderConstruction; }
  void BeginBuild();
  void BeginUpgrade(int targetStar, const ConfigBuildingRecord* targetConfig);
  void UpgradeInstant(int targetStar);
  void CompleteConstruction(bool forceComplete);  // forced: also if nothing is being built
  void Sell();                                    // never the castle
  virtual int GetSellRefundAmount() const;
  void RefreshRogueliteBonus();
  void Reset() override;
  static bool IsInStageEditor();  // there nothing takes time

  // Shows the building's state by signs, such as what it has stored or how fast it works. Called when
  // something on the board has changed, also while the battle stands still.
  virtual void ShowSigns() {}
  void SetUpgradeIndicatorVisible(bool visible);
  void SetUpgradeAttention(bool enabled);

protected:
  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;

  virtual bool CanWork() const { return true; }  // else it rests
  // Called when the cooldown is full. If it returns false it is called again until the work is done.
  virtual bool Work() { return true; }
  // Drops whatever it has begun or stored: it is being built or upgraded, or goes back to its pool.
  virtual void ForgetWork() { _cooldownTimer = 0; }
  virtual int Stored() const { return 0; }
  virtual void SetStored(int stored) {}
  virtual void OnSold() {}
  virtual void ApplySellRefund(int amount);
  virtual void OnConstructionStarted();
  virtual void OnConstructionCompleted();

  static BuildingManager* Manager();  // the battle's, or none
  // True while it is built or upgraded: then it does nothing else.
  bool UpdateConstruction(float dt);
  bool CanProduce() const;  // it stands on the board and the battle is on
  float GetCycle();         // seconds from one work to the next, 0 while it rests
  bool IsCooldownFull();
  void WorkWhileFull();
  void ForgetDelay();  // the next cycle begins with its work, however late that was

  // What it does for the other, in a few letters; and the number in the sentence about it, as it is now.
  virtual std::string NameHelp(BuildingHelp help, const BuildingController& target) const;
  virtual float GetHelpValueNow() const { return _config ? GetHelpValue(*_config) : 0; }

private:
  void ApplyConfig();
  void StartConstruction(float duration, int upgradeTo);  // 0: a new building
  void SetWorking(bool working);
  void ShowTies();                    // chains to whom it helps, once it is built
  void ShowConstruction();            // how far it is
  void ShowCooldown(float progress);  // 0 to 1
  void HideCooldown();
  void ListenToDeath();
  void HandleUnitDie();

  int _star = 1;
  bool _blocksMovement = false;
  BuildingTies _ties;
  std::vector<HexArea> _allowedZones;
  engine::Ref<BuildingTouchDrag> _drag;
  engine::Ref<SpriteFillBar> _cooldownSlider;
  engine::Ref<SpriteFillBar> _constructionSlider;  // none: the other one
  engine::Ref<BuildingBuffVisualComponent> _buffVisual;
  const engine::Sprite* _adjacentHighlightSprite = nullptr;
  engine::Ref<engine::SceneObject> _upgradeIndicator;
  float _upgradeAttentionScale = 0.9f;
  float _upgradeAttentionDuration = 0.25f;

  std::optional<BuildingId> _id;
  const ConfigBuildingRecord* _config = nullptr;
  BuildingTeam _team = BuildingTeam::Blue;
  engine::Vector3 _baseScale{1, 1, 1};
  engine::Tween _upgradeAttentionTween;
  std::vector<HexCoord> _footprintOffsets, _occupiedCoords;
  Surroundings _around;
  float _cooldownTimer = 0;
  bool _hasCoord = false;
  HexCoord _coord;
  bool _isLocked = false;
  bool _isUnderConstruction = false, _isBuilt = false;
  float _constructionTimer = 0, _constructionDuration = 0;
  int _pendingStar = 0;  // 0: no upgrade
};

}  // namespace Tarnholm
