/*
 * Turns each animation call into a state and its sprite and hands both to Show(), which alone
 * changes the picture. The sprites are plain pointers and may be null; then picture and state both
 * stay as they were.
 */
#pragma once

#include "TDFramework/Renderers/UnitRenderer.h"

namespace engine {
class SpriteRenderer;
struct Sprite;
}  // namespace engine

namespace TD {

// A unit with one picture for each state. A state without one keeps the last.
class UnitSpriteRenderer : public UnitRenderer {
  COMPONENT(UnitSpriteRenderer)
public:
  enum class State { Appear, Idle, Walk, Attack, TakeDamage, Die };

  void Appear() override { Show(State::Appear, _sprAppear); }
  void Idle() override { Show(State::Idle, _sprIdle); }
  void Walk() override { Show(State::Walk, _sprWalk); }
  // animName plays no part: one sprite serves every attack, and a further attack in the Attack
  // state changes nothing.
  void Attack(const std::string& animName) override { Show(State::Attack, _sprAttack); }
  void TakeDamage() override { Show(State::TakeDamage, _sprTakeDamage); }
  void Die() override { Show(State::Die, _sprDie); }

private:
  void Show(State state, const engine::Sprite* sprite);

  engine::Ref<engine::SpriteRenderer> _spriteRenderer;
  const engine::Sprite* _sprAppear = nullptr;
  const engine::Sprite* _sprIdle = nullptr;
  const engine::Sprite* _sprWalk = nullptr;
  const engine::Sprite* _sprAttack = nullptr;
  const engine::Sprite* _sprDie = nullptr;
  const engine::Sprite* _sprTakeDamage = nullptr;
  State _state = State::Appear;
};

}  // namespace TD
