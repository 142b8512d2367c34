/*
 * Plays an animated rig as a graphic of a canvas: waking gives the player its rig and skin,
 * enabling starts the clip anew, and each update moves it on before it is drawn.
 */
#include "engine/ui/RigGraphic.h"

#include "engine/graphics/DrawData.h"
#include "engine/graphics/DrawList.h"
#include "engine/time/Time.h"
#include "engine/ui/Graphic.h"

namespace engine {

DESCRIBE(RigGraphic) {
  BASE(Graphic);
  FIELDS(_rig, _skin, _startClip, _unscaledTime);
}

namespace {
constexpr float PixelsPerUnit = Sprite::DesignPixelsPerUnit;
}

void RigGraphic::OnWake() {
  Graphic::OnWake();
  if (!_rig) return;
  _player.SetRig(_rig);
  if (!_skin.empty()) _player.SetSkins({_skin});
}

void RigGraphic::OnEnable() {
  _player.Play(_startClip);
}

void RigGraphic::OnUpdate() {
  _player.Advance(_unscaledTime ? Time::RealDelta() : Time::Delta());
}

void RigGraphic::Draw(DrawList& list, const Look& look) {
  // The object's matrix also applies to the scaled rig, so it follows the object.
  _player.Draw(list, Owner()->LocalToWorld() * Matrix{PixelsPerUnit, 0, 0, 0, PixelsPerUnit, 0}, look);
}

}  // namespace engine
