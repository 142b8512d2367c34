#pragma once

#include "engine/graphics/DrawList.h"
#include "engine/graphics/Particles.h"
#include "engine/graphics/Rig.h"
#include "engine/graphics/Text.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"

namespace engine {

// Base of what is drawn on a canvas. An object has one at most.
class Graphic : public Component {
  COMPONENT(Graphic)
public:
  Color GetColor() const { return _look.Tint; }
  void SetColor(Color color);
  void SetAlpha(float alpha) { SetColor(_look.Tint.WithAlpha(alpha)); }
  float Grey() const { return _look.Grey; }
  void SetGrey(float amount) { _look.Grey = amount; }
  float Flash() const { return _look.Flash; }
  void SetFlash(float amount) { _look.Flash = amount; }
  // Whether it catches pointers; what lies under it gets none then.
  bool RaycastTarget() const { return _raycastTarget; }
  void SetRaycastTarget(bool target) { _raycastTarget = target; }
  virtual bool IsHit(Vector2 localPoint) const;

  virtual void Draw(DrawList& list, const Look& look) = 0;  // `look`: its own with the groups' alpha
  // The size that would suit what it shows. `maxWidth` matters to texts only; 0 is without limit.
  virtual Vector2 PreferredSize(float maxWidth = 0) const;

  // For the UI's own classes.
  Look LookInGroup(float groupAlpha) const;
  bool IsHitInWorld(Vector2 point) const;
  void SetStateTint(Color tint) { _stateTint = tint; }  // on top of its colour: pressed, disabled

protected:
  void OnWake() override;
  void OnDestroy() override;
  virtual void OnColorChanged() {}
  virtual Color TintForDrawing() const { return _look.Tint; }
  void TellContentChanged() const;  // its preferred size may be another now

  Look _look;
  bool _raycastTarget = true;

private:
  Color _stateTint;
};

enum class ImageType { Simple, Sliced, Tiled, Filled };
DESCRIBED_ENUM(ImageType)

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
  void SetPreserveAspect(bool preserve) { _preserveAspect = preserve; }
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

// A text on a canvas. Its colour and that of its style are one.
class Label : public Graphic {
  COMPONENT(Label)
public:
  const std::string& Text() const { return _text; }
  void SetText(std::string_view text);
  const TextStyle& Style() const { return _style; }
  void SetStyle(const TextStyle& style);
  void SetOutlineColor(Color color);
  // The space that the text would like.
  Vector2 PreferredSize(float maxWidth = 0) const override;
  // For typewriters: how many characters show, tags not counted; -1 all, as of every text that is set.
  int VisibleCharacters() const { return _visibleCharacters; }
  void SetVisibleCharacters(int count) { _visibleCharacters = count; }
  // Raised by each change of text or style.
  uint32_t Version() const { return _version; }
  const TextLayout& Layout();  // of the present text in the present rectangle

  void Draw(DrawList& list, const Look& look) override;

protected:
  void OnWake() override;
  void OnColorChanged() override;
  Color TintForDrawing() const override { return {1, 1, 1, _look.Tint.a}; }  // the glyphs have the rest

private:
  void Change();

  std::string _text;
  TextStyle _style;
  int _visibleCharacters = -1;
  uint32_t _version = 1;

  TextLayout _layout;
  uint32_t _layoutVersion = 0;
  Vector2 _layoutBox;
  struct Measured {
    uint32_t Version = 0;
    float MaxWidth = 0;
    Vector2 Size;
  };
  mutable Measured _measured;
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

// Shows what is below it only inside its own rectangle, or (inverted) only outside its sprite's shape. For
// pointers the shape is the rectangle.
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

// Colour and alpha of the things that a tween or a screen fades, whatever they are.
Tween FadeTo(Graphic* graphic, float alpha, float seconds);
Tween FadeTo(CanvasGroup* group, float alpha, float seconds);
Tween FadeTo(Renderer* renderer, float alpha, float seconds);
Tween ColorTo(Graphic* graphic, Color color, float seconds);
Tween FillTo(Image* image, float amount, float seconds);
Tween RevealText(Label* label, float seconds);

}  // namespace engine
