// The format of rigs/*.json. The drawings of a character's parts share one space, in design pixels with y
// pointing down; their view boxes say where each lies in it.
//
// { "origin": [150, 306],                                     where it stands on the ground
//   "bones": { "body": { "at": [143, 270] },                  the pivot at rest
//              "head": { "parent": "body", "at": [150, 184] } },
//   "parts": [ { "name": "head", "bone": "head",              back to front
//                "sprite": "wizard_head", "alpha": 1 } ],     one with a "skin" is seen only in that
//   "skins": { "gold": { "head": "wizard_head_gold" },        other sprites for parts; "" draws nothing
//              "night": { "like": "gold",                     begins with that one
//                         "colors": { "#FFC637": "#A99BFF" }, of all that it shows then, from old to new
//                         "parts": { "beard": "" } } },       as in "gold"
//   "clips": { "idle": { "time": 1.2, "loop": true,
//     "bones": { "head": { "turn": [[0, 0], [0.6, 2], [1.2, 0, "out"]],     time, degrees clockwise, ease
//                          "move": [[0, 0, 0], [0.6, 0, 2]],                time, x, y
//                          "size": [[0, 1, 1], [0.6, 1.02, 0.97]] } },
//     "parts": { "head": { "alpha": [[0, 0], [0.1, 1]], "sprite": [[0, "head_1"], [0.2, "head_2"]] } } } } }
//
// An ease is that of the way to its key: smooth if none is given, linear, in, out, back or hold. A bone turns
// and grows about its pivot and moves along with its parent.

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/inner/JsonValue.h"
#include "engine/inner/RigData.h"
#include "engine/inner/SpriteSources.h"

namespace engine {

namespace {

// ReadBone keeps this many bones; the next one is logged and left out.
constexpr int MostBones = 200;
constexpr float Largest = 1e5f;  // of any number in a rig

// ReadTrack looks up the ease of a key here. Its message lists the same names by hand, so a new
// ease has to be added in both places.
constexpr std::pair<std::string_view, RigEase> EaseNames[] = {
    {"smooth", RigEase::Smooth}, {"linear", RigEase::Linear}, {"hold", RigEase::Hold},
    {"in", RigEase::In},         {"out", RigEase::Out},       {"back", RigEase::Back}};

// Fills a Rig and its RigData from parsed JSON. What is wrong is logged with its place and left
// out, and reading goes on, so that one run can show many mistakes. Bones, parts and skins are
// found again by index, and lists that belong together have to grow in step. One object reads one
// rig, as its own lists are never emptied.
class RigReader {
public:
  RigReader(std::string_view file, Rig& rig) : _file(file), _rig(rig), _data(*rig.Data) {}

  // The origin comes first since each pivot is measured from it. The rest follows in an order that
  // lets later members look up earlier ones. Bones must be sorted before a part or a clip asks for
  // an index, because sorting changes it. A missing member is logged but doesn't stop the others;
  // only "skins" may be absent.
  void Read(const JsonValue& json) {
    if (!json.is_object()) return Complain("", "is not an object");
    if (auto origin = Point(json, "origin", "")) _data.Origin = *origin;
    Members(json, "", "bones", [&](const std::string& name, const JsonValue& bone) { ReadBone(name, bone); });
    SortBones();
    if (const JsonValue* parts = Find(json, "parts"); parts && parts->is_array()) {
      for (const JsonValue& part : *parts) ReadPart(part);
    } else {
      Complain("parts", "must be a list");
    }
    if (json.contains("skins")) {
      Members(json, "", "skins",
              [&](const std::string& name, const JsonValue& skin) { ReadSkin(name, skin); });
    }
    // Only now are all skins known, so the "skin" of a part can be checked. The part itself is
    // kept even if there is no such skin.
    for (size_t part = 0; part < _skins.size(); ++part) {
      if (_skins[part].empty() || FindSkin(_skins[part]) >= 0) continue;
      Complain("parts." + _data.Parts[part].Name, UnknownName("skin", _skins[part], _rig.Skins));
    }
    Members(json, "", "clips", [&](const std::string& name, const JsonValue& clip) { ReadClip(name, clip); });
  }

private:
  void Complain(const std::string& place, std::string_view reason) {
    Log::Error(fmt::format("{}: {}{}{}", _file, place, place.empty() ? "" : ": ", reason));
  }

  static const JsonValue* Find(const JsonValue& json, std::string_view member) {
    auto found = json.is_object() ? json.find(member) : json.end();
    return found == json.end() ? nullptr : &*found;
  }
  static std::string Text(const JsonValue& json, std::string_view member) {
    const JsonValue* text = Find(json, member);
    return text && text->is_string() ? text->get<std::string>() : "";
  }
  // The limit is checked as a double, before the number is narrowed: 100000 passes, while 1e300
  // gives nothing instead of an infinite float.
  static std::optional<float> Number(const JsonValue& json) {
    if (!json.is_number()) return std::nullopt;
    double number = json.get<double>();
    return std::abs(number) <= Largest ? std::optional(static_cast<float>(number)) : std::nullopt;
  }
  std::optional<Vector2> Point(const JsonValue& json, std::string_view member, const std::string& place) {
    const JsonValue* point = Find(json, member);
    if (point && point->is_array() && point->size() == 2) {
      std::optional<float> x = Number((*point)[0]), y = Number((*point)[1]);
      if (x && y) return Vector2{*x, *y};
    }
    Complain(place, fmt::format("\"{}\" must be two numbers", member));
    return std::nullopt;
  }
  // Calls `read` for what stands under each name in a member.
  template <class Reader>
  void Members(const JsonValue& json, const std::string& place, std::string_view member, Reader read) {
    // A missing member is logged too, so one that may be left out has to be tested with contains
    // before the call.
    const JsonValue* list = Find(json, member);
    if (!list || !list->is_object())
      return Complain(place, fmt::format("\"{}\" must be an object of names", member));
    for (const auto& [name, value] : list->items()) read(name, value);
  }

  void ReadBone(const std::string& name, const JsonValue& json) {
    std::string place = "bones." + name;
    std::optional<Vector2> at = Point(json, "at", place);
    if (!at) return;
    if (static_cast<int>(_data.Bones.size()) == MostBones) return Complain(place, "is one bone too many");
    // The parent is -1 until SortBones knows the indices. The pivot is taken from the origin:
    // [150, 184] less [150, 306] is (0, -122) pixels, which ToUnits turns into (0, 122) divided by
    // the scale.
    _data.Bones.push_back({name, -1, ToUnits(*at - _data.Origin)});
    _parents.push_back(Text(json, "parent"));
  }

  // Parents first. What hangs on no known bone, or on itself, stands alone.
  void SortBones() {
    std::vector<RigBone> sorted;
    std::vector<bool> isDone(_data.Bones.size());
    auto place = [&](size_t i, int parent) {
      isDone[i] = true;
      sorted.push_back(std::move(_data.Bones[i]));
      sorted.back().Parent = parent;
    };
    // Looks only among the bones already placed, so a parent that is found has a lower index than
    // its child.
    auto indexOf = [&](std::string_view name) {
      auto found =
          std::find_if(sorted.begin(), sorted.end(), [&](const RigBone& b) { return b.Name == name; });
      return found == sorted.end() ? -1 : static_cast<int>(found - sorted.begin());
    };

    // Passes go on until one places nothing. With c on b, b on a, and then a, the first pass
    // places a, the second b, the third c, and the fourth ends it. The start value can't equal a
    // size, so the first pass runs in any case.
    for (size_t before = ~size_t{0}; before != sorted.size();) {
      before = sorted.size();
      for (size_t i = 0; i < isDone.size(); ++i) {
        if (isDone[i]) continue;
        int parent = indexOf(_parents[i]);
        if (parent >= 0 || _parents[i].empty()) place(i, parent);
      }
    }

    // What is left names an unknown parent, belongs to a ring, or hangs on such a bone. Each
    // becomes a root, even if its parent has just been placed here.
    for (size_t i = 0; i < isDone.size(); ++i) {
      if (isDone[i]) continue;
      Complain("bones." + _data.Bones[i].Name,
               fmt::format("hangs on \"{}\", which leads to no end", _parents[i]));
      place(i, -1);
    }
    _data.Bones = std::move(sorted);
  }

  void ReadPart(const JsonValue& json) {
    std::string name = Text(json, "name"), bone = Text(json, "bone");
    std::string place = "parts." + name;
    if (name.empty()) return Complain("parts", "one has no name");
    RigPart part{name, _data.FindBone(bone), _data.PictureNamed(Text(json, "sprite"))};
    if (part.Bone < 0) return Complain(place, UnknownName("bone", bone, _data.Bones));
    if (const JsonValue* alpha = Find(json, "alpha")) part.Alpha = Number(*alpha).value_or(1);
    // Pushed only after the last return, so that _skins[i] belongs to Parts[i]. ReadSkin and the
    // check in Read rely on it.
    _skins.push_back(Text(json, "skin"));
    // The sprite of a part with a "skin" waits in OfSkin, from where ReadSkin puts it on for the
    // skin of that name. Picture gets what OfSkin held by default.
    if (!_skins.back().empty()) std::swap(part.Picture, part.OfSkin);
    _data.Parts.push_back(std::move(part));
  }

  // Knows only the skins read so far, so "like" can't find one that is read later.
  int FindSkin(std::string_view name) const {
    auto found = std::find(_rig.Skins.begin(), _rig.Skins.end(), name);
    return found == _rig.Skins.end() ? -1 : static_cast<int>(found - _rig.Skins.begin());
  }

  // Keeps at most one entry for a part, so that a skin can override what it began with.
  static void Wear(RigSkin& skin, size_t part, int picture) {
    auto worn = std::find_if(skin.begin(), skin.end(),
                             [part](auto& one) { return one.first == static_cast<int>(part); });
    if (worn == skin.end()) {
      skin.emplace_back(part, picture);
    } else {
      worn->second = picture;
    }
  }

  void ReadSkin(const std::string& name, const JsonValue& json) {
    const std::string place = "skins." + name;
    if (!json.is_object()) return Complain(place, "must name parts and their sprites");
    const JsonValue *colors = Find(json, "colors"), *parts = Find(json, "parts");
    const std::string model = Text(json, "like");
    if (colors) {
      std::optional<SwappedColors> palette = ReadColors(*colors);
      if (!palette) return Complain(place, "\"colors\" go from old to new, #RRGGBB each");
      // Stored once under the name of the skin in the file. All skins that a family gives share
      // it, as their sprites get this name too.
      _data.Palettes.emplace(name, std::make_shared<const SwappedColors>(std::move(*palette)));
    }
    // The short form: without the other members the object itself lists the parts, as "gold" does
    // in the format above.
    if (!parts && !colors && model.empty()) parts = &json;

    // The order decides what wins: first what came from "like", then the parts of this very skin,
    // then the colors over all that shows, and last the sprites under "parts", which so keep their
    // own colors. The two lists of skins are pushed together and share an index.
    auto add = [&](const std::string& as, RigSkin skin) {
      for (size_t i = 0; i < _skins.size(); ++i) {
        if (_skins[i] == as) Wear(skin, i, _data.Parts[i].OfSkin);
      }
      if (colors) Recolor(skin, fmt::format("@{}.{}", _rig.Name, name));
      if (parts) ReadParts(skin, *parts, place);
      _rig.Skins.push_back(as);
      _data.Skins.push_back(std::move(skin));
    };
    if (model.empty()) return add(name, {});
    // The copy is made before add runs, whose push_back may move the vector it comes from.
    if (const int one = FindSkin(model); one >= 0)
      return add(name, RigSkin(_data.Skins[static_cast<size_t>(one)]));
    // Without one of that name all that begin with it: "TowerFire", like "TowerArrow", has as many stars.
    const size_t known = _rig.Skins.size();
    // Counts only the skins from before the loop, since add appends more, and "A_B_1", made like
    // "A", would match again. From "TowerArrow_2" the rest after the model is "_2", which gives
    // "TowerFire_2".
    for (size_t i = 0; i < known; ++i) {
      if (!_rig.Skins[i].starts_with(model + "_")) continue;
      add(name + _rig.Skins[i].substr(model.size()), RigSkin(_data.Skins[i]));
    }
    if (_rig.Skins.size() == known) Complain(place, UnknownName("skin", model, _rig.Skins));
  }

  // All that it shows. `palette` stands behind a sprite's name.
  void Recolor(RigSkin& skin, const std::string& palette) {
    std::vector<int> shown;
    for (const RigPart& part : _data.Parts) shown.push_back(part.Picture);
    for (auto [part, picture] : skin) shown[static_cast<size_t>(part)] = picture;
    for (size_t part = 0; part < shown.size(); ++part) {
      const std::string& sprite = _data.NameOf(shown[part]);
      if (!sprite.empty()) Wear(skin, part, _data.AddPicture(sprite + palette));
    }
  }

  void ReadParts(RigSkin& skin, const JsonValue& json, const std::string& place) {
    if (!json.is_object()) return Complain(place, "must name parts and their sprites");
    for (const auto& [part, sprite] : json.items()) {
      int index = _data.FindPart(part);
      if (index < 0) {
        Complain(place, UnknownName("part", part, _data.Parts));
      } else if (!sprite.is_string()) {
        Complain(place + "." + part, "must be the name of a sprite");
      } else {
        Wear(skin, static_cast<size_t>(index), _data.PictureNamed(sprite.get<std::string>()));
      }
    }
  }

  void ReadClip(const std::string& name, const JsonValue& json) {
    std::string place = "clips." + name;
    const JsonValue* time = Find(json, "time");
    std::optional<float> duration = time ? Number(*time) : std::nullopt;
    if (!duration || *duration <= 0) return Complain(place, "\"time\" must be its length in seconds");
    const JsonValue* loop = Find(json, "loop");
    _rig.Clips.push_back({name, *duration, loop && loop->is_boolean() && loop->get<bool>()});
    // Clips and Motions grow together, so the index of a clip finds its motion. The reference
    // holds because nothing else is added to Motions while this clip is read.
    RigMotion& motion = _data.Motions.emplace_back();

    if (json.contains("bones")) {
      Members(json, place, "bones", [&](const std::string& bone, const JsonValue& tracks) {
        RigMotion::OfBone of{_data.FindBone(bone)};
        if (of.Bone < 0) return Complain(place, UnknownName("bone", bone, _data.Bones));
        Tracks(tracks, place + "." + bone,
               [&](std::string_view track, const JsonValue& keys, const std::string& at) {
                 if (track == "turn") {
                   of.Turn = ReadTrack(keys, 1, at);
                   for (RigKey& key : of.Turn) key.Value.x *= -1;  // clockwise there
                 } else if (track == "move") {
                   of.Move = ReadTrack(keys, 2, at);
                   // A move is an offset, so no origin is taken off as for a pivot. The key [0.6,
                   // 0, 2] goes 2 design pixels down, which makes y negative.
                   for (RigKey& key : of.Move) key.Value = ToUnits(key.Value);
                 } else if (track == "size") {
                   of.Size = ReadTrack(keys, 2, at);
                 } else {
                   Complain(at, "a bone can \"turn\", \"move\" and change its \"size\"");
                 }
               });
        motion.Bones.push_back(std::move(of));
      });
    }

    if (json.contains("parts")) {
      Members(json, place, "parts", [&](const std::string& part, const JsonValue& tracks) {
        RigMotion::OfPart of{_data.FindPart(part)};
        if (of.Part < 0) return Complain(place, UnknownName("part", part, _data.Parts));
        Tracks(tracks, place + "." + part,
               [&](std::string_view track, const JsonValue& keys, const std::string& at) {
                 if (track == "alpha") {
                   of.Alpha = ReadTrack(keys, 1, at);
                 } else if (track == "sprite") {
                   ReadPictures(keys, at, of.Pictures);
                 } else {
                   Complain(at, "a part can change its \"alpha\" and its \"sprite\"");
                 }
               });
        motion.Parts.push_back(std::move(of));
      });
    }
  }

  template <class Reader>
  void Tracks(const JsonValue& json, const std::string& place, Reader read) {
    if (!json.is_object()) return Complain(place, "must be an object of tracks");
    for (const auto& [track, keys] : json.items()) read(track, keys, place + "." + track);
  }

  // [time, values..., ease], by rising time. None of them if one is wrong.
  RigTrack ReadTrack(const JsonValue& json, size_t values, const std::string& place) {
    RigTrack track;
    if (!json.is_array()) return WrongKey(values, place);
    for (const JsonValue& parts : json) {
      // An ease counts only as one more entry at the end: with two values [0.6, 0, 2] has three
      // entries and [0.6, 0, 2, "out"] has four. Any other size is a wrong key.
      const bool hasEase = parts.is_array() && parts.size() == values + 2 && parts.back().is_string();
      if (!parts.is_array() || parts.size() != values + 1 + (hasEase ? 1 : 0)) return WrongKey(values, place);
      // With one value parts[1] is read twice, and the key gets 0 for y. With two values parts[2]
      // is y.
      std::optional<float> time = Number(parts[0]), x = Number(parts[1]), y = Number(parts[values]);
      if (!time || !x || !y) return WrongKey(values, place);
      RigKey key{*time, {*x, values > 1 ? *y : 0}};
      if (hasEase) {
        auto* name = parts.back().get_ptr<const std::string*>();
        auto ease = std::find_if(std::begin(EaseNames), std::end(EaseNames),
                                 [&](auto& known) { return name && *name == known.first; });
        if (ease == std::end(EaseNames)) {
          Complain(place, "an ease is smooth, linear, in, out, back or hold");
          return {};
        }
        key.Ease = ease->second;
      }
      if (!track.empty() && key.Time < track.back().Time) {
        Complain(place, "the times of its keys must rise");
        return {};
      }
      track.push_back(key);
    }
    return track;
  }
  RigTrack WrongKey(size_t values, const std::string& place) {
    Complain(place, fmt::format("a key is [time, {}] and may end in an ease", values > 1 ? "x, y" : "value"));
    return {};
  }

  // Appends straight to the list of the part, so the keys before a wrong one stay, unlike in
  // ReadTrack.
  void ReadPictures(const JsonValue& json, const std::string& place,
                    std::vector<std::pair<float, int>>& pictures) {
    if (!json.is_array()) return Complain(place, "must be a list of keys");
    for (const JsonValue& key : json) {
      std::optional<float> time;
      if (key.is_array() && key.size() == 2 && key[1].is_string()) time = Number(key[0]);
      if (!time) return Complain(place, "a key is [time, \"sprite\"]");
      pictures.emplace_back(*time, _data.PictureNamed(key[1].get<std::string>()));
    }
  }

  static Vector2 ToUnits(Vector2 pixels) {
    return Vector2(pixels.x, -pixels.y) / Sprite::DesignPixelsPerUnit;
  }

  template <class T>
  static std::string UnknownName(std::string_view what, std::string_view name, const std::vector<T>& known) {
    std::vector<std::string_view> names;
    for (const T& item : known) {
      if constexpr (std::is_same_v<T, std::string>) {
        names.push_back(item);
      } else {
        names.push_back(item.Name);
      }
    }
    return fmt::format("there is no {} \"{}\"{}", what, name, DidYouMean(name, names));
  }

  std::string _file;
  Rig& _rig;
  RigData& _data;
  // By the index a bone had before SortBones, and of no use after it.
  std::vector<std::string> _parents;
  std::vector<std::string> _skins;  // of each part that only one has
};

}  // namespace

// Never returns null: text that can't be parsed is logged and gives a rig with its name and empty
// data. Name and Data are set before the reader is made, as it binds to the data at once and puts
// the name into those of recolored sprites.
std::unique_ptr<Rig> ReadRig(std::string name, std::string_view text, std::string_view file) {
  auto rig = std::make_unique<Rig>();
  rig->Name = std::move(name);
  rig->Data = std::make_unique<RigData>();
  JsonValue json;
  std::string error;
  if (ParseJson(text, json, error)) {
    RigReader(file, *rig).Read(json);
  } else {
    Log::Error(fmt::format("{}: {}", file, error));
  }
  return rig;
}

}  // namespace engine
