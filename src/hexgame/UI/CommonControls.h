#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/describe/Describe.h"
#include "engine/scene/SceneEvent.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/RectTransform.h"
#include "frameworks/ui/ExpBar.h"
#include "frameworks/ui/FloatingText.h"

// Small parts that many screens use.

namespace engine {
class Image;
struct Sprite;
}  // namespace engine

namespace Tarnholm {

using Orvo::UI::FloatingTextLook;

// A picture by its name; none if there is no such picture.
const engine::Sprite* FindIcon(std::string_view name);
// An image without a picture is switched off. Answers whether there is one.
bool ShowIcon(engine::Image* image, std::string_view name);
// The same for a building, as it begins, or a fighter, by his id.
bool ShowBuildingOrFace(engine::Image* image, const std::string& id);

// Shakes a price that the player can't pay, with a sound.
void ShowShortage(engine::SceneObject* price);

// Sits on a button that is disabled while its price can't be paid. A tap on it shows the shortage.
class UIShortageTap : public engine::Component, public engine::ClickListener {
  COMPONENT(UIShortageTap)
public:
  void OnPointerClick(const engine::PointerEvent& event) override;

private:
  engine::Ref<engine::SceneObject> _price;
};

// What every button into a battle does. Without a stage it is the next one. False if the way there has begun
// already, or there is no such stage: that would be a battle without a way out.
bool EnterBattle(int stage = 0);

// Plays as long as the land that it belongs to is shown.
class BattleMusic : public engine::Component {
  COMPONENT(BattleMusic)
protected:
  void OnStart() override;
  void OnDisable() override;

private:
  std::string _music;
};

// An image that looks as things do in the land of the battle.
class UILandPicture : public engine::Component {
  COMPONENT(UILandPicture)
protected:
  void OnEnable() override;

private:
  const engine::Sprite* _picture = nullptr;
};

// Without a slider it takes the first below it.
class ExpSliderUI : public Orvo::UI::ExpSlider {
  COMPONENT(ExpSliderUI)
protected:
  void OnWake() override;
};

// The level that the player reaches within one battle.
class LevelProgressor : public Orvo::UI::LevelBar {
  COMPONENT(LevelProgressor)
};

// What a building says above its place on the board: gold earned, a cool-down, a bonus.
class UIFloatingText : public Orvo::UI::FloatingText {
  COMPONENT(UIFloatingText)
};

// The battle's own. It tells in words what buildings say in signs: "+Gold" for "+Token".
class UIFloatingTextManager : public Orvo::UI::FloatingTextManager {
  COMPONENT(UIFloatingTextManager)
public:
  void ShowWorld(engine::Vector3 worldPos, std::string text, float delay = 0, FloatingTextLook look = {});

private:
  struct Said {
    std::string Words;
    engine::Vector2 Place;
    double Time;
  };
  static float KeepInView(float x, const std::string& text, bool hasIcon);
  bool IsSaidNearby(const std::string& words, engine::Vector2 place);  // just now; if not, it is noted

  std::map<std::string, std::string> _words;  // by their signs
  std::vector<Said> _said;
};

// A short text that rises over a point of the board: "+9". Without a battle nothing happens.
void ShowFloatingText(engine::Vector3 worldPosition, std::string text, FloatingTextLook look);

enum class PopupStaggerSort { None, TopToBottom, LeftToRight, CenterOut };

// Lets the parts of a popup pop in one after the other. A screen fills itself and then plays it.
class PopupStaggerScaleDynamic : public engine::Component {
  COMPONENT(PopupStaggerScaleDynamic)
public:
  void AddTarget(engine::RectTransform* target);  // from the next time on
  void Play();                                    // anew, if it still runs

private:
  void Sort();
  engine::Tween ItemAnimation(engine::SceneObject* target) const;

  std::vector<engine::Ref<engine::RectTransform>> _targets;
  PopupStaggerSort _sort = PopupStaggerSort::None;
  float _startScale = 0.6f;
  float _itemDuration = 0.1f;
  float _delay = 0;        // until the first begins
  float _stagger = 0.05f;  // from one beginning to the next
  engine::Ease _ease = engine::Ease::Linear;
  // Afterwards each swings once over and under its size, or is punched.
  bool _useSettle = true, _settleUsePunch = false;
  float _settlePunch = 0.16f;
  float _settleDuration = 0.26f;
  int _settleVibrato = 1;
  float _settleElasticity = 0;
  float _settleOver = 1.2f, _settleUnder = 0.9f;
  engine::SceneEvent _onCompleted;

  engine::Tween _seq;
};

// Lets a part of the interface hang in the air: it rises and sinks, and sways a little.
class AutoFloat : public engine::Component {
  COMPONENT(AutoFloat)
public:
  float amplitude = 10, speed = 1;
  bool useXAxis = false;  // to and fro
  bool enableRotation = true;
  float rotationAmplitude = 5;  // degrees
  float rotationSpeed = 1.2f;
  bool randomOffset = true;  // else all swing together

protected:
  void OnStart() override;
  void OnUpdate() override;

private:
  engine::Vector2 _startAnchoredPos;
  float _startRotation = 0, _offset = 0;
};

}  // namespace Tarnholm
