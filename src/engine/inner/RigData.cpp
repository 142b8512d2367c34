/*
 * Works out what a rig looks like at a moment of a clip, and how much room it takes. PoseAt
 * evaluates the tracks of a motion into a matrix per bone and an alpha and picture per part, and
 * Bounds samples it over all clips to enclose what shows. Pictures are kept by index and find
 * their sprites on first use; PrepareMore does that work ahead, in small steps.
 */
#include "engine/inner/RigData.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr float PixelsPerUnit = Sprite::DesignPixelsPerUnit;

// Takes the share of the way, 0 to 1. Hold stays at the earlier key's value until the time has
// passed the next key.
float Eased(RigEase ease, float t) {
  switch (ease) {
    case RigEase::Smooth:
      return t * t * (3 - 2 * t);
    case RigEase::Linear:
      return t;
    case RigEase::Hold:
      return 0;
    case RigEase::In:
      return t * t;
    case RigEase::Out:
      return t * (2 - t);
    case RigEase::Back:
      // Shoots past the goal and comes back: 0 gives 0, 0.5 gives about 1.09, and 1 gives 1.
      return 1 + (t - 1) * (t - 1) * (2.7f * (t - 1) + 1.7f);
  }
  return t;
}

// Keys must be in order of time. Before the first and after the last, their values hold; an empty
// track gives `rest`. Between linear keys of 0 at time 1 and 10 at time 3, time 2 gives 5.
Vector2 ValueAt(const RigTrack& track, float time, Vector2 rest) {
  if (track.empty()) return rest;
  if (time <= track.front().Time) return track.front().Value;
  for (size_t i = 1; i < track.size(); ++i) {
    const RigKey &from = track[i - 1], &to = track[i];
    if (time > to.Time) continue;
    return Lerp(from.Value, to.Value,
                Eased(to.Ease, (time - from.Time) / std::max(to.Time - from.Time, 1e-6f)));
  }
  return track.back().Value;
}

template <class T>
int IndexOf(const std::vector<T>& list, std::string_view name) {
  auto found = std::find_if(list.begin(), list.end(), [name](const T& item) { return item.Name == name; });
  return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

}  // namespace

int RigData::FindBone(std::string_view name) const {
  return IndexOf(Bones, name);
}
int RigData::FindPart(std::string_view name) const {
  return IndexOf(Parts, name);
}

int RigData::PictureNamed(std::string_view name) {
  int index = IndexOf(_pictures, name);
  return index >= 0 ? index : AddPicture(std::string(name));
}
// Indices stay valid, but references from Picture and NameOf may not, as the list can move when it
// grows.
int RigData::AddPicture(std::string name) {
  _pictures.push_back({std::move(name)});
  return static_cast<int>(_pictures.size()) - 1;
}

const RigPicture& RigData::Picture(int index) {
  RigPicture& picture = _pictures[static_cast<size_t>(index)];
  if (!picture.IsKnown) {
    // Set before the search, so a sprite that isn't found isn't looked for again.
    picture.IsKnown = true;
    picture.Sprite = Sprite::FindAsset(picture.Name);
    if (picture.Sprite) {
      Vector2 corner = picture.Sprite->Corner - Origin, size = picture.Sprite->Size;
      // Drawings count y downwards, so the lower edge is the corner plus the height, negated. At
      // 100 pixels per unit, a corner at (-50, -200) from the origin and a size of 100 by 200 give
      // x -0.5, y 0, width 1 and height 2.
      picture.Place = {corner.x / PixelsPerUnit, -(corner.y + size.y) / PixelsPerUnit, size.x / PixelsPerUnit,
                       size.y / PixelsPerUnit};
    }
  }
  return picture;
}

// One picture per call, then the bounds, which need them all.
bool RigData::PrepareMore() {
  for (size_t i = 0; i < _pictures.size(); ++i) {
    if (_pictures[i].IsKnown) continue;
    Picture(static_cast<int>(i));
    return true;
  }
  if (_hasBounds) return false;
  Bounds();
  return true;
}

const RigData::Pose& RigData::PoseAt(int clip, float time) const {
  // Shared by all rigs, so posing another one overwrites it too.
  static Pose pose;
  static std::vector<const RigMotion::OfBone*> motionOf;
  motionOf.assign(Bones.size(), nullptr);
  pose.Bones.resize(Bones.size());
  pose.Parts.resize(Parts.size());
  for (size_t i = 0; i < Parts.size(); ++i) pose.Parts[i] = {Parts[i].Alpha, -1};

  if (clip >= 0) {
    const RigMotion& motion = Motions[static_cast<size_t>(clip)];
    for (const RigMotion::OfBone& bone : motion.Bones) motionOf[static_cast<size_t>(bone.Bone)] = &bone;
    for (const RigMotion::OfPart& part : motion.Parts) {
      Pose::Part& posed = pose.Parts[static_cast<size_t>(part.Part)];
      posed.Alpha = ValueAt(part.Alpha, time, {posed.Alpha, 0}).x;
      // The last entry that has begun wins, so they must be in order of time.
      for (auto [from, picture] : part.Pictures) {
        if (from <= time + 1e-6f) posed.Picture = picture;
      }
    }
  }
  for (size_t i = 0; i < Bones.size(); ++i) {
    const RigBone& bone = Bones[i];
    Matrix own;
    if (const RigMotion::OfBone* motion = motionOf[i]) {
      own = Matrix::FromTransform({}, ValueAt(motion->Turn, time, {}).x, ValueAt(motion->Size, time, {1, 1}));
      // Keeps the pivot in place while the bone turns and scales. With the pivot at (0, 2), half
      // size and no move, the offset is (0, 1), and the pivot lands on (0, 2) again.
      Vector2 place = bone.Pivot + ValueAt(motion->Move, time, {}) - own.Turn(bone.Pivot);
      own.x0 = place.x;
      own.y0 = place.y;
    }
    // Relies on parents coming first: theirs is already finished in this pass.
    pose.Bones[i] = bone.Parent < 0 ? own : pose.Bones[static_cast<size_t>(bone.Parent)] * own;
  }
  return pose;
}

const Rect& RigData::Bounds() {
  if (_hasBounds) return _bounds;
  _hasBounds = true;

  constexpr int Samples = 8;
  constexpr float Margin = 0.25f;  // for skins, and for what happens between the samples
  Vector2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
  // Without clips it runs once with -1, the pose at rest.
  for (int clip = Motions.empty() ? -1 : 0; clip < static_cast<int>(Motions.size()); ++clip) {
    float end = 0;
    if (clip >= 0) {
      for (const auto& bone : Motions[static_cast<size_t>(clip)].Bones) {
        for (const RigTrack* track : {&bone.Turn, &bone.Move, &bone.Size}) {
          if (!track->empty()) end = std::max(end, track->back().Time);
        }
      }
    }

    for (int sample = 0; sample <= Samples; ++sample) {
      const Pose& pose = PoseAt(clip, end * static_cast<float>(sample) / Samples);
      for (size_t i = 0; i < Parts.size(); ++i) {
        // The clip's picture goes first, then the skin's, then the part's own.
        const int posed = pose.Parts[i].Picture, own = Parts[i].OfSkin ? Parts[i].OfSkin : Parts[i].Picture;
        const RigPicture& picture = Picture(posed >= 0 ? posed : own);
        if (!picture.Sprite || pose.Parts[i].Alpha <= 0) continue;
        const Rect& place = picture.Place;
        for (Vector2 corner : {Vector2{place.x, place.y},
                               {place.Right(), place.y},
                               {place.x, place.Top()},
                               {place.Right(), place.Top()}}) {
          corner = pose.Bones[static_cast<size_t>(Parts[i].Bone)].Apply(corner);
          low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
          high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
        }
      }
    }
  }

  // If nothing showed, low is still above high and the bounds stay as they were.
  if (low.x <= high.x) {
    _bounds = {low.x - Margin, low.y - Margin, high.x - low.x + 2 * Margin, high.y - low.y + 2 * Margin};
  }
  return _bounds;
}

// `skin` must be a valid index. Its pictures replace the parts' own before hidden and nameless
// ones are dropped.
std::vector<std::string> RigData::PicturesAtRest(size_t skin) const {
  std::vector<int> pictures;
  for (const RigPart& part : Parts) pictures.push_back(part.Picture);
  for (auto [part, picture] : Skins[skin]) pictures[static_cast<size_t>(part)] = picture;

  std::vector<std::string> names;
  for (size_t i = 0; i < Parts.size(); ++i) {
    const std::string& name = NameOf(pictures[i]);
    if (Parts[i].Alpha > 0 && !name.empty()) names.push_back(name);
  }
  return names;
}

}  // namespace engine
