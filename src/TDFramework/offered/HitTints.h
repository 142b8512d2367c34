#pragma once

#include <vector>

#include "TDFramework/Renderers/HitEffects.h"

// More ways to show a hit, by the renderer that a unit or weapon has.

namespace engine {
class SpriteRenderer;
}

namespace TD {

// Tints rigs.
class ColorOnHitSkeleton : public TimedEffectOnHit {
  COMPONENT(ColorOnHitSkeleton)
public:
  ColorOnHitSkeleton() : TimedEffectOnHit(0.25f) {}

protected:
  void Show(bool lit) override;

private:
  std::vector<engine::Ref<engine::RigRenderer>> _skeletons;
  engine::Color _color{1, 0, 0, 1};
};

// Tints sprites.
class ColorOnHitSpr : public TimedEffectOnHit {
  COMPONENT(ColorOnHitSpr)
public:
  ColorOnHitSpr() : TimedEffectOnHit(0.25f) {}

protected:
  void Show(bool lit) override;

private:
  std::vector<engine::Ref<engine::SpriteRenderer>> _sprs;
  engine::Color _color{1, 0, 0, 1};
};

// Lets a rig flash white.
class FlashOnHitSkeleton : public TimedEffectOnHit {
  COMPONENT(FlashOnHitSkeleton)
public:
  FlashOnHitSkeleton() : TimedEffectOnHit(0.2f) {}

protected:
  void Show(bool lit) override;
  void OnDisable() override { Reset(); }

private:
  engine::Ref<engine::RigRenderer> _meshRenderer;
};

// Switches extra sprites on that are drawn over the others.
class FlashOnHitEnableSpr : public TimedEffectOnHit {
  COMPONENT(FlashOnHitEnableSpr)
public:
  FlashOnHitEnableSpr() : TimedEffectOnHit(0.2f) {}

  void GetLstSpriteRenderer();  // takes all below whose names contain "_Flash"
  void EnableFlash() { Show(true); }
  void DisableFlash() { Show(false); }

protected:
  void Show(bool lit) override;
  void OnDisable() override { Reset(); }

private:
  std::vector<engine::Ref<engine::SpriteRenderer>> _spriteRenderers;
};

}  // namespace TD

namespace Corvel {

// Lets sprites flash white.
class FlashOnHit : public TD::TimedEffectOnHit {
  COMPONENT(FlashOnHit)
public:
  FlashOnHit() : TimedEffectOnHit(0.2f) {}

  void GetLstSpriteRenderer();  // takes all below

protected:
  void Show(bool lit) override;
  void OnDisable() override { Reset(); }

private:
  std::vector<engine::Ref<engine::SpriteRenderer>> _spriteRenderers;
};

}  // namespace Corvel
