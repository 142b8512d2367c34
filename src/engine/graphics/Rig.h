#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Sprite.h"

namespace engine {

struct RigClip {
  std::string Name;
  float Duration = 0;
  bool Loops = false;
};

// A character's bones, parts, skins and clips, shared by all who show it: assets/<...>/rigs/<name>.json.
struct Rig {
  std::string Name;
  std::vector<RigClip> Clips;
  std::vector<std::string> Skins;
  std::unique_ptr<struct RigData> Data;

  const RigClip* FindClip(std::string_view name) const;
  static const Rig* FindAsset(std::string_view name);
  Rig();
  ~Rig();
};

// Plays the clips of one rig. Playing an unknown clip logs nothing, changes nothing and answers false.
class RigPlayer {
public:
  void SetRig(const Rig* rig);  // also starts afresh
  const Rig* GetRig() const { return _rig; }

  bool Play(std::string_view clip, bool loop);  // from its beginning
  bool Play(std::string_view clip);             // looping as the rig says
  void Stop();                                  // back to the pose at rest
  const RigClip* Current() const { return _clip; }
  bool IsComplete() const { return !_clip || (!_loop && _time >= _clip->Duration); }
  float TimeInClip() const { return _time; }
  void Advance(float seconds);  // raises OnComplete at the end of a clip that isn't looping

  // The looks of several named skins, later ones over earlier ones.
  void SetSkins(std::vector<std::string> names);
  // One part's own sprite, over every skin; an empty name draws nothing.
  void SetPart(std::string_view part, std::string sprite);

  float Speed = 1;
  engine::Event<> OnComplete;  // once per playing; never for a clip that was replaced or stopped

  // Where a bone's pivot is now, in the rig's world units, its origin at (0, 0).
  Vector2 BonePosition(std::string_view bone) const;
  void Draw(DrawList& list, const Matrix& place, const Look& look) const;
  Rect Bounds() const;  // of the pose at rest

private:
  const Rig* _rig = nullptr;
  const RigClip* _clip = nullptr;
  float _time = 0;
  bool _loop = false;
  std::vector<std::string> _skins;
  std::vector<const Sprite*> _partSprites;
};

// Shows a rig in the world; its origin stands at the object's position.
class RigRenderer : public Renderer {
  COMPONENT(RigRenderer)
public:
  RigPlayer& Player() { return _player; }
  bool Play(std::string_view clip, bool loop) { return _player.Play(clip, loop); }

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
  RigPlayer _player;
};

}  // namespace engine
