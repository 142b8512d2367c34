#pragma once

#include <vector>

#include "TDFramework/Core/TDObject.h"
#include "TDFramework/Core/TextId.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"

namespace engine {
class Camera;
class TextRenderer;
}  // namespace engine

namespace TD {

class Unit;

struct TeamColor {
  TextId TeamId;
  engine::Color Color;
  DESCRIBED(TeamColor)
};

// An area that damage numbers avoid, since other texts appear there: relative to the feet of each unit of
// this team.
struct TeamPlace {
  TextId TeamId;
  engine::Vector2 Low, High;
  DESCRIBED(TeamPlace)
};

// The number that pops out of a unit when an impact takes hit points. It runs on tweens and returns to its
// pool by itself.
class DamageNumber : public engine::Component {
  COMPONENT(DamageNumber)
public:
  // Shows a hit: adds it to the number that has just popped out of this unit, or takes a new one from the
  // pool. Damage that rounds to 0 isn't shown.
  static void Show(Unit& target, double damage, bool isCrit, bool isCounter);
  void Setup(Unit* target, double damage, bool isCrit, bool isCounter);
  // Quadratic, `t` kept between 0 and 1.
  static engine::Vector3 Bezier(engine::Vector3 a, engine::Vector3 b, engine::Vector3 c, float t);

protected:
  void OnDisable() override;

private:
  void FindText();
  bool TryAdd(const Unit& target, double damage, bool isCrit);
  void Write();
  engine::Rect RectAt(engine::Vector2 place) const;
  engine::Rect FreeRect(const engine::Camera& camera) const;
  float HighestPlace() const;
  struct Seen {
    engine::Rect Place;
    float Cost = 0;  // penalty for each square unit that a number covers
  };
  std::vector<Seen> FindSeen() const;
  void AddSeenOf(const Unit& unit, std::vector<Seen>& seen) const;
  engine::Vector2 ChooseEnd();
  void StopMoving();
  void Move(bool hasCome);
  void GiveWay();
  void Return();

  engine::Ref<engine::TextRenderer> _txt;
  std::vector<engine::Color> _lstColors;  // normal, critical, counter
  std::vector<TeamColor> _lstTeamColors;  // for all hits on these teams
  float _dur = 0.5f, _critDur = 0.8f;
  float _normalSize = 8, _critSize = 12;
  float _popScale = 1.15f, _critPopScale = 1.3f;
  engine::Vector2 _moveX{-2, 2}, _moveY{1.5f, 3};
  engine::Vector2 _moveCritX{-2.5f, 2.5f}, _moveCritY{2, 3.5f};
  float _fadeStart = 0.4f;          // part of the duration
  bool _independentUpdate = false;  // runs on real time
  bool _critSpin = false;
  bool _isShort = false;    // 4.8K for 4813
  float _addUpSeconds = 0;  // seconds in which further hits on the same unit are added to it
  int _choices = 1;         // how many places it tries, to take the one that covers least
  float _takenTop = 0;      // the part of the picture's height that the HUD covers at the top
  std::vector<TeamPlace> _lstKeptFree;

  engine::Tween _tween;
  engine::Ref<engine::SceneObject> _txtTrans;
  engine::Vector3 _pathControl, _pathEnd;  // from where the number pops out
  float _pathProgress = 0;

  LifeRef<Unit> _target;
  double _damage = 0, _critDamage = 0;  // the second is a part of the first
  bool _isCounter = false;
  double _begin = 0;  // game time
};

}  // namespace TD
