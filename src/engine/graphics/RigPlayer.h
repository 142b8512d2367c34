#pragma once

#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/graphics/Look.h"
#include "engine/graphics/Rig.h"

namespace engine {

class DrawList;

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
  void Draw(DrawList& list, const Matrix& place, const Look& look) const;
  Rect Bounds() const;  // around all that shows in any clip

private:
  int ClipIndex() const;

  const Rig* _rig = nullptr;
  const RigClip* _clip = nullptr;
  float _time = 0;
  bool _loop = false;
  struct Part {
    int Skin = -1, Own = -1;  // pictures
  };
  std::vector<Part> _parts;
};

}  // namespace engine
