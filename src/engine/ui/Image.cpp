/*
 * Draws sprites, rigs and particles as graphics on a canvas. An image has no state that runs with
 * time: it passes its rectangle and settings to the draw list at each Draw. Rigs and particles
 * keep a player or system of their own, which OnUpdate advances and Draw only shows, placed by the
 * object's matrix.
 */
#include "engine/ui/Image.h"

#include "engine/base/Text.h"
#include "engine/time/Time.h"

namespace engine {

DESCRIBE(Image) {
  BASE(Graphic);
  FIELDS(_sprite, _type, _borderScale, _fillMethod, _fillAmount, _fillReversed, _preserveAspect);
}
DESCRIBE(RigGraphic) {
  BASE(Graphic);
  FIELDS(_rig, _skin, _startClip, _unscaledTime);
}
DESCRIBE(ParticleGraphic) {
  BASE(Graphic);
  FIELDS(Settings, _playOnEnable);
}

namespace {

constexpr float PixelsPerUnit = Sprite::DesignPixelsPerUnit;

}  // namespace

void Image::SetSprite(const engine::Sprite* sprite) {
  if (_sprite == sprite) return;
  _sprite = sprite;
  // The preferred size is that of the sprite, so fitters have to hear of a new one.
  TellContentChanged();
}

void Image::SetFill(FillMethod method, bool reversed) {
  _fillMethod = method;
  _fillReversed = reversed;
}

void Image::SetNativeSize() {
  if (_sprite) GetRect()->SetSize(_sprite->Size);
}

Vector2 Image::PreferredSize(float maxWidth) const {
  // Without a sprite it asks for the size it already has.
  return _sprite ? _sprite->Size : Graphic::PreferredSize(maxWidth);
}

void Image::Draw(DrawList& list, const Look& look) {
  Rect rect = GetRect()->LocalRect();
  const Matrix& place = Owner()->LocalToWorld();
  bool keepsShape = _type == ImageType::Simple || _type == ImageType::Filled;
  // Sliced and tiled images fill the whole rectangle regardless of this flag. The size checks keep
  // the divisions below from dividing by zero.
  if (_preserveAspect && keepsShape && _sprite && _sprite->Size.x > 0 && _sprite->Size.y > 0) {
    // The smaller ratio makes the sprite fit both ways: 200 by 100 in a square of 100 gives 0.5,
    // so it is drawn 100 by 50, centred with 25 free above and below.
    float scale = std::min(rect.width / _sprite->Size.x, rect.height / _sprite->Size.y);
    Vector2 size = _sprite->Size * scale, center = rect.Center();
    rect = {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
  }
  switch (_type) {
    case ImageType::Simple:
      return list.Picture(_sprite, rect, place, look);
    case ImageType::Sliced:
      return list.Sliced(_sprite, rect, place, look, _borderScale);
    case ImageType::Tiled:
      return list.Tiled(_sprite, rect, place, look, _borderScale);
    case ImageType::Filled:
      return list.Filled(_sprite, rect, place, look, _fillMethod, _fillAmount, _fillReversed);
  }
}

void RigGraphic::OnWake() {
  Graphic::OnWake();
  if (!_rig) return;
  _player.SetRig(_rig);
  if (_skin.empty()) return;
  // "Rider+Horse" becomes the two skins "Rider" and "Horse". An empty string leaves the player's
  // skins untouched.
  const std::vector<std::string_view> skins = Split(_skin, '+');
  _player.SetSkins({skins.begin(), skins.end()});
}

void RigGraphic::OnEnable() {
  // Each enabling asks for the start clip, whatever clip was chosen before.
  _player.Play(_startClip);
}

void RigGraphic::OnUpdate() {
  _player.Advance(_unscaledTime ? Time::RealDelta() : Time::Delta());
}

void RigGraphic::Draw(DrawList& list, const Look& look) {
  // The scale applies before the object's matrix, so it enlarges the rig but not the object's
  // position.
  _player.Draw(list, Owner()->LocalToWorld() * Matrix{PixelsPerUnit, 0, 0, 0, PixelsPerUnit, 0}, look);
}

void ParticleGraphic::OnEnable() {
  Stop(true);  // nothing hangs in the air from the last time
  if (_playOnEnable) Play();
}

// They fly in the object's own space: what moves on a screen takes its sparks along.
void ParticleGraphic::OnUpdate() {
  if (IsAlive())
    _system.Advance(Settings, Settings.UnscaledTime ? Time::RealDelta() : Time::Delta(), Matrix());
}

void ParticleGraphic::Draw(DrawList& list, const Look& look) {
  // The object's matrix comes in only here, as OnUpdate advances with the identity.
  if (IsAlive()) _system.Draw(Settings, list, Owner()->LocalToWorld(), look);
}

}  // namespace engine
