#pragma once

#include <string>
#include <vector>

#include "TDFramework/Core/TextId.h"

namespace TD {

class Explosion;
class Projectile;
class UIEffectObject;
class Unit;
class UnitEffectObject;
class VisualEffectObject;
class Weapon;

// What is wrong with a template that would let hits or whole objects silently go missing: another id than the
// one it is found by, a weapon that targets nobody, a shot that can't hurt... The registry logs it when it
// first uses the template.
std::vector<std::string> FindMistakes(const Unit& unit, TextId askedFor);
// Whether it has a collider, by which shots find whom they touch.
bool CanBeTouched(const Unit& unit);
std::vector<std::string> FindMistakes(const Weapon& weapon, TextId askedFor);
std::vector<std::string> FindMistakes(const Projectile& projectile, TextId askedFor);
std::vector<std::string> FindMistakes(const Explosion& explosion, TextId askedFor);
std::vector<std::string> FindMistakes(const UnitEffectObject& effect, TextId askedFor);
std::vector<std::string> FindMistakes(const VisualEffectObject& effect, TextId askedFor);
std::vector<std::string> FindMistakes(const UIEffectObject& effect, TextId askedFor);

}  // namespace TD
