#pragma once

#include "engine/graphics/Renderer.h"
#include "engine/graphics/RigPlayer.h"

namespace engine {

// Shows a rig in the world; its origin stands at the object's position.
class RigRenderer : public Renderer {
  COMPONENT(RigRenderer)
public:
  RigPlayer& Player() { return _player; }
  bool Play(std::string_view clip, bool loop) { return _player.Play(clip, loop); }
  void SetPaused(bool isPaused) { _isPaused = isPaused; }  // its clip stands still

  Rect WorldBounds() const override;
  void Draw(DrawList& list) override;

protected:
  void OnWake() override;
  void OnEnable() override;  // from its starting clip
  void OnUpdate() override;

private:
  const engine::Rig* _rig = nullptr;
  std::string _skin, _startClip = "idle";
  bool _unscaledTime = false;
  bool _isPaused = false;
  RigPlayer _player;
};

}  // namespace engine
