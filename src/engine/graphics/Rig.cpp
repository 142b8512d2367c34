/*
 * Loads rigs by name, plays their clips and draws their parts in the current pose. FindAsset reads
 * a rig once and keeps it; a RigPlayer then holds the clip, the time and the pictures chosen for
 * each part. SetRig must precede Play, SetSkins and SetPart, which look names up in the rig.
 * RigRenderer does this on waking, starts its clip on enabling, advances it on update and draws
 * the result in the world.
 */
#include "engine/graphics/Rig.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <mutex>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/base/Text.h"
#include "engine/data/Assets.h"
#include "engine/graphics/DrawList.h"
#include "engine/inner/RigData.h"
#include "engine/time/Time.h"

namespace engine {

DESCRIBE(RigRenderer) {
  BASE(Renderer);
  FIELDS(_rig, _skin, _startClip, _unscaledTime, _rim, _rimWidth);
}

namespace {

TextMap<std::unique_ptr<Rig>> rigs;  // none for those that don't exist
std::mutex rigsLock;  // whoever draws a sprite in a skin's colours looks for its rig, on any thread
// This one destroys the rigs themselves, so pointers from FindAsset end with it. The next one
// drops just the empty entries, so that a rig that was missing is looked for again.
const AssetState forgetRigs([] { rigs.clear(); });
const ProcessState forgetMissingRigs([] {
  std::erase_if(rigs, [](const auto& entry) { return !entry.second; });
});

}  // namespace

Rig::Rig() = default;
Rig::~Rig() = default;

const RigClip* Rig::FindClip(std::string_view name) const {
  auto found =
      std::find_if(Clips.begin(), Clips.end(), [name](const RigClip& clip) { return clip.Name == name; });
  return found == Clips.end() ? nullptr : &*found;
}

const Rig* Rig::FindAsset(std::string_view name) {
  // Held while reading too, so that two threads asking for the same rig don't both load it.
  std::lock_guard lock(rigsLock);
  if (auto known = rigs.find(name); known != rigs.end()) return known->second.get();
  // The entry exists before loading, so a failure is remembered as null: later calls return it
  // without reading or logging again.
  std::unique_ptr<Rig>& rig = rigs[std::string(name)];
  std::string file = fmt::format("rigs/{}.json", name);
  if (std::optional<std::string> text = Assets::ReadText(file)) {
    rig = ReadRig(std::string(name), *text, file);
  } else {
    Log::Error(fmt::format("{}: there is no such rig", file));
  }
  return rig.get();
}

bool PrepareRigs() {
  // Stops at the first rig whose PrepareMore returns true; the rigs after it wait for a later
  // call.
  return std::any_of(rigs.begin(), rigs.end(),
                     [](const auto& entry) { return entry.second && entry.second->Data->PrepareMore(); });
}

void RigPlayer::SetRig(const Rig* rig) {
  // The clip points into the old rig's Clips and must not outlive the change. Skins and single
  // pictures set before are reset as well.
  Stop();
  _rig = rig;
  _parts.assign(rig ? rig->Data->Parts.size() : 0, {});
}

bool RigPlayer::Play(std::string_view clip, bool loop) {
  const RigClip* found = _rig ? _rig->FindClip(clip) : nullptr;
  // An unknown name leaves the current clip running. A known one begins at 0, even if it is
  // already playing.
  if (!found) return false;
  _clip = found;
  _time = 0;
  _loop = loop;
  return true;
}
bool RigPlayer::Play(std::string_view clip) {
  const RigClip* found = _rig ? _rig->FindClip(clip) : nullptr;
  return found && Play(clip, found->Loops);
}
void RigPlayer::Stop() {
  _clip = nullptr;
  _time = 0;
}

void RigPlayer::Advance(float seconds) {
  if (IsComplete()) return;
  // A negative Speed holds the clip still; it doesn't run backwards.
  _time += std::max(seconds * Speed, 0.0f);
  if (_time < _clip->Duration) return;
  if (_loop) {
    // Keeps the overshoot, so loops don't drift: 0.9 in a clip of 0.8 goes on at 0.1.
    _time = std::fmod(_time, _clip->Duration);
  } else {
    _time = _clip->Duration;
    // Comes last, so that a Play from within it isn't overwritten.
    OnComplete();
  }
}

void RigPlayer::SetSkins(const std::vector<std::string>& names) {
  // Names replace the earlier choice instead of adding to it. Where two skins have a picture for
  // the same part, the later name wins; unknown names are skipped.
  for (Part& part : _parts) part.Skin = -1;
  for (const std::string& name : names) {
    if (!_rig) return;
    auto skin = std::find(_rig->Skins.begin(), _rig->Skins.end(), name);
    if (skin == _rig->Skins.end()) continue;
    for (auto [part, picture] : _rig->Data->Skins[static_cast<size_t>(skin - _rig->Skins.begin())]) {
      _parts[static_cast<size_t>(part)].Skin = picture;
    }
  }
}

void RigPlayer::SetPart(std::string_view part, std::string_view sprite) {
  int index = _rig ? _rig->Data->FindPart(part) : -1;
  if (index >= 0) _parts[static_cast<size_t>(index)].Own = _rig->Data->PictureNamed(sprite);
}

int RigPlayer::ClipIndex() const {
  return _clip ? static_cast<int>(_clip - _rig->Clips.data()) : -1;
}

Vector2 RigPlayer::BonePosition(std::string_view bone) const {
  int index = _rig ? _rig->Data->FindBone(bone) : -1;
  if (index < 0) return {};
  const auto i = static_cast<size_t>(index);
  // The result is in the rig's own space; the caller still has to apply the object's matrix. An
  // unknown bone gives the origin.
  return _rig->Data->PoseAt(ClipIndex(), _time).Bones[i].Apply(_rig->Data->Bones[i].Pivot);
}

void RigPlayer::Draw(DrawList& list, const Matrix& place, const Look& look, float reach) const {
  if (!_rig || !list.CanSee(Bounds(), place)) return;
  RigData& data = *_rig->Data;
  const RigData::Pose& pose = data.PoseAt(ClipIndex(), _time);
  for (size_t i = 0; i < _parts.size(); ++i) {
    const auto& [alpha, posed] = pose.Parts[i];
    if (alpha <= 0) continue;
    int index = data.Parts[i].Picture;
    // The last one that isn't negative wins: the part's own picture, then the skin's, the pose's,
    // and the one from SetPart. With 4 by default, 7 from the skin and -1 for the others, 7 is
    // drawn.
    for (int other : {_parts[i].Skin, posed, _parts[i].Own}) index = other >= 0 ? other : index;
    const RigPicture& picture = data.Picture(index);
    if (!picture.Sprite) continue;
    Look partLook = look;
    partLook.Tint.a *= std::min(alpha, 1.0f);
    const Rect& at = picture.Place;
    // The reach widens the rectangle on all sides, which stretches the picture a little beyond its
    // normal outline.
    list.Picture(picture.Sprite, {at.x - reach, at.y - reach, at.width + 2 * reach, at.height + 2 * reach},
                 place * pose.Bones[static_cast<size_t>(data.Parts[i].Bone)], partLook);
  }
}

Rect RigPlayer::Bounds() const {
  // Depends on neither clip nor time, so the bounds stay the same while a clip plays.
  return _rig ? _rig->Data->Bounds() : Rect();
}

void RigRenderer::OnWake() {
  if (!_rig) return;
  _player.SetRig(_rig);
  // After SetRig, which resets the parts. A skin the rig lacks is reported below, and the parts
  // keep their other pictures.
  _player.SetSkins({_skin});
  if (_skin.empty() || std::count(_rig->Skins.begin(), _rig->Skins.end(), _skin) > 0) return;
  Log::Error(fmt::format("{}: the rig {} has no skin \"{}\"{}", Owner()->Path(), _rig->Name, _skin,
                         DidYouMean(_skin, {_rig->Skins.begin(), _rig->Skins.end()})));
}

void RigRenderer::OnEnable() {
  Renderer::OnEnable();
  _player.Play(_startClip);
}

void RigRenderer::OnUpdate() {
  if (!_isPaused) _player.Advance(_unscaledTime ? Time::RealDelta() : Time::Delta());
}

Rect RigRenderer::WorldBounds() const {
  return BoundsOf(_player.Bounds(), Owner()->LocalToWorld());
}

void RigRenderer::Draw(DrawList& list) {
  const Matrix place = Owner()->LocalToWorld();
  if (_rimWidth > 0) {
    // Drawn first, so that the normal picture covers all but the edge. Flash 1 makes it one plain
    // colour, and multiplying the alphas lets the rim fade with the figure: 0.5 and 0.5 give 0.25.
    _player.Draw(list, place, {.Tint = _rim.WithAlpha(_rim.a * _look.Tint.a), .Flash = 1}, _rimWidth);
  }
  _player.Draw(list, place, _look);
}

}  // namespace engine
