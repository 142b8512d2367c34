#pragma once

#include "engine/graphics/DrawList.h"
#include "engine/graphics/Particles.h"
#include "engine/graphics/Rig.h"
#include "engine/graphics/Text.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"

namespace engine {

// Base of what is drawn on a canvas.
class Graphic : public Component {
  COMPONENT(Graphic)
public:
  Color GetColor() const { return _look.Tint; }
  void SetColor(Color color);
  void SetAlpha(float alpha) { SetColor(_look.Tint.WithAlpha(alpha)); }
  float Grey() const { return _look.Grey; }
  void SetGrey(float amount);
  float Flash() const { return _look.Flash; }
  void SetFlash(float amount);
  // Whether it catches pointers; what lies under it gets none then.
  bool RaycastTarget() const { return _raycastTarget; }
  void SetRaycastTarget(bool target) { _raycastTarget = target; }
  virtual bool IsHit(Vector2 localPoint) const;

  virtual void Draw(DrawList& list, const Look& look) = 0;  // `look`: its own with the groups' alpha

protected:
  Look _look;
  bool _raycastTarget = true;
};

enum class ImageType { Simple, Sliced, Tiled, Filled };
DESCRIBED_ENUM(ImageType)

class Image : public Graphic {
  COMPONENT(Image)
public:
  const engine::Sprite* GetSprite() const { return _sprite; }
  void SetSprite(const engine::Sprite* sprite);  // none: a plain rectangle of its colour
  ImageType GetImageType() const { return _type; }
  void SetImageType(ImageType type);
  float FillAmount() const { return _fillAmount; }
  void SetFillAmount(float amount);
  void SetFill(FillMethod method, bool reversed);  // radial ones begin at the top, clockwise
  void SetPreserveAspect(bool preserve);
  void SetNativeSize();

  void Draw(DrawList& list, const Look& look) override;

private:
  const engine::Sprite* _sprite = nullptr;
  ImageType _type = ImageType::Simple;
  FillMethod _fillMethod = FillMethod::Radial360;
  float _fillAmount = 1;
  bool _fillReversed = false, _preserveAspect = false;
};

class Label : public Graphic {
  COMPONENT(Label)
public:
  const std::string& Text() const { return _text; }
  void SetText(std::string_view text);
  const TextStyle& Style() const { return _style; }
  void SetStyle(const TextStyle& style);
  void SetOutlineColor(Color color);
  // The space that the text would like.
  Vector2 PreferredSize(float maxWidth = 0) const;
  // For typewriters: how many characters show, tags not counted; -1 all.
  int VisibleCharacters() const { return _visibleCharacters; }
  void SetVisibleCharacters(int count);
  // Raised by each change of text or style.
  uint32_t Version() const { return _version; }
  const TextLayout& Layout() const { return _layout; }

  void Draw(DrawList& list, const Look& look) override;

private:
  std::string _text;
  TextStyle _style;
  int _visibleCharacters = -1;
  uint32_t _version = 0;
  TextLayout _layout;
};

// A rig on a canvas. 135 design pixels are one of its world units.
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
  std::string _skin, _startClip = "idle";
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

// Shows what is below it only inside its own rectangle, or (inverted) only outside its sprite's shape.
class Mask : public Component {
  COMPONENT(Mask)
public:
  bool Inverted() const { return _inverted; }
  const engine::Sprite* Shape() const { return _shape; }  // none: the rectangle

private:
  const engine::Sprite* _shape = nullptr;
  bool _inverted = false;
};

// Colour and alpha of the things that a tween or a screen fades, whatever they are.
Tween FadeTo(Graphic* graphic, float alpha, float seconds);
Tween FadeTo(CanvasGroup* group, float alpha, float seconds);
Tween FadeTo(Renderer* renderer, float alpha, float seconds);
Tween ColorTo(Graphic* graphic, Color color, float seconds);
Tween FillTo(Image* image, float amount, float seconds);
Tween RevealText(Label* label, float seconds);

}  // namespace engine
