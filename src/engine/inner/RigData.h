#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Text.h"
#include "engine/graphics/Rig.h"
#include "engine/graphics/Sprite.h"
#include "engine/inner/SvgDrawing.h"

namespace engine {

enum class RigEase : uint8_t { Smooth, Linear, Hold, In, Out, Back };

struct RigKey {
  float Time = 0;
  Vector2 Value;
  RigEase Ease = RigEase::Smooth;  // of the way to this key
};
using RigTrack = std::vector<RigKey>;

// A bone's pivot at rest, and those of its moves, are in world units from the rig's origin; y points up.
struct RigBone {
  std::string Name;
  int Parent = -1;  // comes before its children
  Vector2 Pivot;
};

// A picture that some part may show. It is looked up when it is first drawn.
struct RigPicture {
  std::string Name;
  const engine::Sprite* Sprite = nullptr;
  Rect Place;  // around the rig's origin
  bool IsKnown = false;
};

struct RigPart {
  std::string Name;
  int Bone = 0, Picture = 0;
  float Alpha = 1;
  int OfSkin = 0;  // what it shows in the only skin that has it
};

struct RigMotion {
  struct OfBone {
    int Bone = 0;
    RigTrack Turn, Move, Size;
  };
  struct OfPart {
    int Part = 0;
    RigTrack Alpha;
    std::vector<std::pair<float, int>> Pictures;  // from this time on
  };
  std::vector<OfBone> Bones;
  std::vector<OfPart> Parts;
};

// Which parts show other pictures.
using RigSkin = std::vector<std::pair<int, int>>;

// What a rig's players share.
struct RigData {
  Vector2 Origin;  // in the drawings' space
  std::vector<RigBone> Bones;
  std::vector<RigPart> Parts;      // back to front
  std::vector<RigMotion> Motions;  // of the clip with the same index
  std::vector<RigSkin> Skins;
  // New colours, by the skin that has them: "bat_wing@Bat.elite" is the sprite bat_wing in those of the Bat's
  // elite.
  TextMap<std::shared_ptr<const SwappedColors>> Palettes;

  int FindBone(std::string_view name) const;
  int FindPart(std::string_view name) const;
  // The index of a picture by its name; 0 is none.
  int PictureNamed(std::string_view name);
  int AddPicture(std::string name);  // one that isn't there yet
  const std::string& NameOf(int picture) const { return _pictures[static_cast<size_t>(picture)].Name; }
  const RigPicture& Picture(int index);
  // Around everything that shows in any clip.
  const Rect& Bounds();
  // Does a part of the work ahead that its first drawing would need; false once nothing is left.
  bool PrepareMore();
  // The names of what a skin shows at rest, back to front.
  std::vector<std::string> PicturesAtRest(size_t skin) const;

  struct Pose {
    std::vector<Matrix> Bones;
    struct Part {
      float Alpha = 1;
      int Picture = -1;  // -1: the part's own
    };
    std::vector<Part> Parts;
  };
  // The pose at a time of a clip, or at rest. Valid until the next call.
  const Pose& PoseAt(int clip, float time) const;

private:
  std::vector<RigPicture> _pictures{{"", nullptr, {}, true}};
  Rect _bounds;
  bool _hasBounds = false;
};

// The same for all that were read.
bool PrepareRigs();

// Reads a rig. What is broken in it is logged with its place and left out.
std::unique_ptr<Rig> ReadRig(std::string name, std::string_view text, std::string_view file);

}  // namespace engine
