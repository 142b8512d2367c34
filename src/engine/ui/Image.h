#pragma once

#include "engine/graphics/DrawList.h"
#include "engine/graphics/Particles.h"
#include "engine/graphics/Rig.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Graphic.h"

// What is shown on a canvas, besides texts.

namespace engine {

struct Sprite;

enum class ImageType { Simple, Sliced, Tiled, Filled };

class Image : public Graphic {
  COMPONENT(Image)
public:
  const engine::Sprite* GetSprite() const { return _sprite; }
  void SetSprite(const engine::Sprite* sprite);  // none: a plain rectangle of its colour
  ImageType GetImageType() const { return _type; }
  void SetImageType(ImageType type) { _type = type; }
  float FillAmount() const { return _fillAmount; }
  void SetFillAmount(float amount) { _fillAmount = Clamp01(amount); }
  void SetFill(FillMethod method, bool reversed);  // radial ones begin at the top, clockwise
  void SetNativeSize();

  void Draw(DrawList& list, const Look& look) override;
  Vector2 PreferredSize(float maxWidth = 0) const override;

private:
  const engine::Sprite* _sprite = nullptr;
  ImageType _type = ImageType::Simple;
  float _borderScale = 1;  // how large a sliced or tiled sprite is drawn
  FillMethod _fillMethod = FillMethod::Radial360;
  float _fillAmount = 1;
  bool _fillReversed = false, _preserveAspect = false;
};

// Its children are drawn only inside its rectangle, or (inverted) only outside its sprite's shape. Taps
// always go by the rectangle.
class Mask : public Component {
  COMPONENT(Mask)
public:
  bool Inverted() const { return _inverted; }
  const engine::Sprite* Shape() const { return _shape; }  // none: the rectangle

  // For the UI's own classes.
  void Begin(DrawList& list);
  void End(DrawList& list);
  bool Shows(Vector2 worldPoint) const;

protected:
  void OnWake() override;
  void OnDestroy() override;

private:
  const engine::Sprite* _shape = nullptr;
  bool _inverted = false;
};

// A rig on a canvas, standing at its object's position. 135 design pixels are one of its world units.
class RigGraphic : public Graphic {
  COMPONENT(RigGraphic)
public:
  RigPlayer& Player() { return _player; }
  void Draw(DrawList& list, const Look& look) override;

protected:
  void OnWake() override;
  void OnEnable() override;
  void OnUpdate() override;

private:
  const engine::Rig* _rig = nullptr;
  std::string _skin;  // several are combined with "+": "Rider+Horse"
  std::string _startClip = "idle";
  bool _unscaledTime = true;
  RigPlayer _player;
};

class ParticleGraphic : public Graphic {
  COMPONENT(ParticleGraphic)
public:
  ParticleSettings Settings;
  void Play() { _system.Play(Settings); }
  void Stop(bool clear = false) { _system.Stop(clear); }
  bool IsAlive() const { return _system.IsAlive(); }
  void Draw(DrawList& list, const Look& look) override;

protected:
  void OnEnable() override;
  void OnUpdate() override;

private:
  bool _playOnEnable = false;
  ParticleSystem _system;
};

}  // namespace engine
