#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/graphics/Renderer.h"

// Characters made of parts on bones: their data, how they move and how they are shown.

namespace engine {

class DrawList;
struct RigData;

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
  std::unique_ptr<RigData> Data;

  const RigClip* FindClip(std::string_view name) const;
  static const Rig* FindAsset(std::string_view name);
  Rig();
  ~Rig();
};

// Plays the clips of one rig. Playing an unknown clip logs nothing, changes nothing and answers false.
// Sprites are only looked up to draw, so rules and tests can play clips without any graphics.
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

  // The looks of several named skins, later ones over earlier ones. Unknown ones are left out.
  void SetSkins(const std::vector<std::string>& names);
  // One part's own sprite, over every skin and clip; an empty name draws nothing.
  void SetPart(std::string_view part, std::string_view sprite);

  float Speed = 1;
  engine::Event<> OnComplete;  // once per playing; never for a clip that was replaced or stopped

  // Where a bone's pivot is now, in the rig's world units, its origin at (0, 0).
  Vector2 BonePosition(std::string_view bone) const;
  // `reach`: by how many world units each part is drawn larger on all sides, for rims.
  void Draw(DrawList& list, const Matrix& place, const Look& look, float reach = 0) const;
  Rect Bounds() const;  // around everything that any clip shows

private:
  int ClipIndex() const;

  const Rig* _rig = nullptr;
  const RigClip* _clip = nullptr;
  float _time = 0;
  bool _loop = false;
  struct Part {
    int Skin = -1, Own = -1;  // indexes of pictures: the skin's, and the one from SetPart
  };
  std::vector<Part> _parts;
};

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
  Color _rim{1, 1, 1, 0};  // the colour of a rim around the character
  float _rimWidth = 0;     // in world units
  bool _isPaused = false;
  RigPlayer _player;
};

}  // namespace engine
