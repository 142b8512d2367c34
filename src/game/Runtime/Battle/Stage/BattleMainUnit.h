#pragma once

#include <memory>
#include <string>
#include <vector>

#include "frameworks/ui/FloatingText.h"
#include "game/Runtime/Battle/SpellLoadout.h"
#include "game/Runtime/Battle/Stage/BattlePets.h"

namespace TD {
class Unit;
}

namespace Quillora {

class BattleSides;
class VelmoraCharacterController;

// What the battle says above its fighters: healed, blocked, cast twice.
class UIFloatingText : public Orvo::UI::FloatingText {
  COMPONENT(UIFloatingText)
};

// The gameplay screen lends its own to the battle: VelmoraBattleManager::SetFloatingTextManager.
class UIFloatingTextManager : public Orvo::UI::FloatingTextManager {
  COMPONENT(UIFloatingTextManager)
};

// The texts over the wizard when he is healed, blocks a hit or casts twice. One of a kind shows at a time;
// what happens meanwhile is added up and shown next: "+1,300", "Block x3".
class MainUnitTexts {
  DESCRIBED(MainUnitTexts)
public:
  UIFloatingTextManager* Manager() const { return _floatingTextManager; }
  void SetManager(UIFloatingTextManager* manager);  // none: texts are dropped

  void AddHeal(const TD::Unit* mainUnit, double amount);
  void AddBlock(const TD::Unit* mainUnit);
  void AddDoubleCast(const TD::Unit* mainUnit);
  void Flush(const TD::Unit* mainUnit);  // shows what is due
  void Clear();

private:
  struct Pending {
    int64_t Amount = 0;
    double NextAllowedAt = 0;  // in real time
  };
  bool CanShow(const TD::Unit* mainUnit) const { return mainUnit && _floatingTextManager; }
  void FlushHeal(const TD::Unit& mainUnit);
  void FlushBlock(const TD::Unit& mainUnit);
  void FlushDoubleCast(const TD::Unit& mainUnit);
  static int64_t Take(Pending& pending, float interval);  // 0 if nothing may show now
  std::string Repeated(const std::string& text, int64_t count) const;
  void Show(const TD::Unit& mainUnit, std::string text, engine::Vector3 offset, engine::Color color);

  engine::Ref<UIFloatingTextManager> _floatingTextManager;
  engine::Vector3 _mainHealTextWorldOffset{0, 0.9f};
  engine::Color _mainHealTextColor{0.32941177f, 0.90588236f, 0.43529412f, 1};
  std::string _mainHealTextPrefix = "+";
  std::string _mainBlockText = "Block";
  engine::Vector3 _mainBlockTextWorldOffset{0, 0.9f};
  engine::Color _mainBlockTextColor;
  std::string _mainDoubleCastText = "Double Cast";
  engine::Vector3 _mainDoubleCastTextWorldOffset{0, 1.1f};
  engine::Color _mainDoubleCastTextColor{1, 0.92156863f, 0.23137255f, 1};
  float _mainHealTextMinIntervalSeconds = 0.1f;
  float _mainBlockTextMinIntervalSeconds = 0.28f;
  float _mainDoubleCastTextMinIntervalSeconds = 0.2f;
  std::string _mainFloatingRepeatCountPrefix = " x";

  Pending _heal, _block, _doubleCast;
};

// The wizard's unit, which is made anew after each of his deaths, and what it carries.
//
// New spells or pets never kill him, even if they lower his hit points.
class BattleMainUnit {
  DESCRIBED(BattleMainUnit)
public:
  using Pets = std::vector<std::shared_ptr<PetData>>;

  TD::Unit* Get() const { return _mainUnit; }
  VelmoraCharacterController* Controller() const;  // none if something else moves him

  // False, logged, if there is no unit to make him of. The caller places and starts him.
  bool Spawn(const BattleSides& sides, float laneY);
  void Delete();

  void SetLoadout(const VelmoraItems& spells, const Pets& pets, TD::TextId enemyTeamId, bool resetHp);
  void SetPets(const Pets& pets);
  void TakeOffPets() { _petBonus.TakeOff(); }
  void Celebrate();             // until his next stage begins
  void ClearBuffsAndDebuffs();  // that hits and spells have left on him

private:
  template <class Change>
  void KeepAlive(Change change);

  std::string _mainUnitId = "Character";

  engine::Ref<TD::Unit> _mainUnit;
  VelmoraItems _mainSetupSpells;  // the spells that he has now
  VelmoraUnitLoadoutApplier _loadoutApplier;
  MainUnitPetBonus _petBonus;
};

}  // namespace Quillora
