/*
 * Turns sprite names into finished vector drawings, from SVG files and from JSON recipes that lay
 * other drawings over each other. The constructor fills three stores: drawings by file name,
 * recipes by name, and traits in the order they were read. Compose takes a name in turn as one
 * with a palette, as a recipe and as a drawing, and calls itself for a recipe's layers; its errors
 * come back as text, while those of recipes and traits are logged as they are read. FillIn follows
 * the same names down, along first layers, to find pivot and borders.
 */
#include "engine/inner/SpriteSources.h"

#include <fmt/format.h>

#include <algorithm>
#include <span>

#include "engine/base/Log.h"
#include "engine/data/Assets.h"
#include "engine/inner/JsonValue.h"
#include "engine/inner/RigData.h"

namespace engine {

namespace {

// A recipe that leads back to itself would never end.
constexpr int MaxDepth = 16;

std::string_view LastPart(std::string_view path) {
  return path.substr(path.rfind('/') + 1);
}

// A pattern such as "bat_*_king" with a word for its star.
std::string WithWord(std::string pattern, std::string_view word) {
  const size_t star = pattern.find('*');
  return star == std::string::npos ? pattern : pattern.replace(star, 1, word);
}

// The numbers of a list, or a single one; nothing if it is anything else.
std::vector<float> Numbers(const JsonValue& json) {
  if (json.is_number()) return {json.get<float>()};
  std::vector<float> numbers;
  // An object can be walked too, hence the test for an array inside the loop. Null has no elements
  // and gives an empty list, which is how callers see a missing value.
  for (const JsonValue& number : json) {
    if (!json.is_array() || !number.is_number()) return {};
    numbers.push_back(number.get<float>());
  }
  return numbers;
}

// A list of texts, or a single one; nothing if it is anything else.
std::vector<std::string> Texts(const JsonValue& json) {
  if (json.is_string()) return {json.get<std::string>()};
  std::vector<std::string> texts;
  for (const JsonValue& text : json) {
    if (!json.is_array() || !text.is_string()) return {};
    texts.push_back(text.get<std::string>());
  }
  return texts;
}

// A star stands for a run of characters, even none. What precedes the first star must begin the
// name; the rest of the pattern is then tried on what is left, from one position after the other.
// "bat_*_king" with "bat_ears_king" leaves "_king" to find in "ears_king", where it fits at
// position 4.
bool Matches(std::string_view pattern, std::string_view name) {
  std::size_t star = pattern.find('*');
  if (star == std::string_view::npos) return pattern == name;
  if (!name.starts_with(pattern.substr(0, star))) return false;
  name.remove_prefix(star);
  pattern.remove_prefix(star + 1);
  for (std::size_t i = 0; i <= name.size(); ++i) {
    if (Matches(pattern, name.substr(i))) return true;
  }
  return false;
}

bool IsColor(std::string_view text) {
  return text.size() == 7 && text[0] == '#' &&
         text.find_first_not_of("0123456789abcdefABCDEF", 1) == std::string_view::npos;
}

// Calls `entry` for each member of an object of objects.
template <class Entry>
void ReadMembers(std::string_view text, const std::string& place, Entry entry) {
  std::string error;
  JsonValue json;
  if (!ParseJson(text, json, error)) return Log::Error(fmt::format("{}: {}", place, error));
  if (!json.is_object()) return Log::Error(fmt::format("{}: must be an object of names", place));
  for (const auto& [name, value] : json.items()) {
    if (value.is_object()) {
      entry(name, value);
    } else {
      Log::Error(fmt::format("{}: {}: must be an object", place, name));
    }
  }
}

// Lays over the others what one of these rigs shows at rest in the skin of that name; false if none has it.
bool AddRigParts(const std::vector<std::string>& rigs, std::string_view skinName, SpriteRecipe& recipe) {
  // The first rig with that skin ends the search. Its pictures go behind the recipe's own layers
  // in the list, so they are drawn over them, unmoved and unscaled.
  for (const std::string& name : rigs) {
    const Rig* rig = Rig::FindAsset(name);
    if (!rig) continue;
    auto skin = std::find(rig->Skins.begin(), rig->Skins.end(), skinName);
    if (skin == rig->Skins.end()) continue;
    for (std::string& part : rig->Data->PicturesAtRest(static_cast<size_t>(skin - rig->Skins.begin()))) {
      recipe.Parts.push_back({std::move(part)});
    }
    return true;
  }
  return false;
}

// The colours of a skin, named "Bat.elite"; none if it has none of its own.
std::shared_ptr<const SwappedColors> FindPalette(std::string_view name) {
  // The last dot parts rig from skin, "Bat" from "elite" in "Bat.elite". Without one, dot becomes
  // the length of the name, and the test below answers none.
  const size_t dot = std::min(name.rfind('.'), name.size());
  const Rig* rig = Rig::FindAsset(name.substr(0, dot));
  if (!rig || dot == name.size()) return nullptr;
  auto palette = rig->Data->Palettes.find(name.substr(dot + 1));
  return palette == rig->Data->Palettes.end() ? nullptr : palette->second;
}

// Gives a recipe even if something is wrong with it; a fault that isn't empty says not to use it.
// Stars are still in the names, for AddRecipes to fill.
SpriteRecipe ReadRecipe(const JsonValue& json, std::string_view& fault) {
  SpriteRecipe recipe;
  auto readPart = [&](const JsonValue& from) {
    SpriteRecipe::Part part;
    JsonValue source = from.value("from", JsonValue());
    std::vector<float> at = Numbers(from.value("at", JsonValue::array({0, 0})));
    std::vector<float> size = Numbers(from.value("size", JsonValue(1)));
    const JsonValue fit = from.value("fit", JsonValue(0));
    if (source.is_string()) part.From = source.get<std::string>();
    if (at.size() == 2) part.At = {at[0], at[1]};
    if (size.size() == 1) part.Size = size[0];
    if (fit.is_number()) part.Fit = fit.get<float>();
    const JsonValue skip = from.value("skip", JsonValue(0));
    if (skip.is_number_integer()) part.Skip = skip.get<std::size_t>();

    if (part.From.empty()) fault = "needs \"from\", or \"layers\" that have one each";
    if (at.size() != 2 || size.size() != 1 || !(part.Size > 0 && part.Size < 100)) {
      fault = "\"at\" is two numbers, \"size\" one between 0 and 100";
    }
    recipe.Parts.push_back(part);
  };

  const JsonValue layers = json.value("layers", JsonValue::array());
  // A "from" beside "layers" becomes the backmost layer. With neither, the object is read as a
  // part all the same, which sets the fault. So Parts gets at least one entry, and FillIn can take
  // Parts[0] unasked.
  if (json.contains("from") || layers.empty()) readPart(json);
  // value() throws on what isn't an object; an empty one in its place ends as a fault for the
  // missing "from".
  for (const JsonValue& layer : layers) readPart(layer.is_object() ? layer : JsonValue::object());

  std::optional<SwappedColors> colors = ReadColors(json.value("swap", JsonValue::object()));
  if (!colors) fault = "\"swap\" goes from colour to colour, #RRGGBB each";
  // Not null even without "swap", since Compose looks into it unasked. The copies made for several
  // words share it.
  recipe.Swap = std::make_shared<const SwappedColors>(std::move(colors).value_or(SwappedColors()));
  return recipe;
}

}  // namespace

std::optional<SwappedColors> ReadColors(const JsonValue& json) {
  if (!json.is_object()) return std::nullopt;
  SwappedColors colors;
  for (const auto& [from, to] : json.items()) {
    if (!IsColor(from) || !to.is_string() || !IsColor(to.get<std::string>())) return std::nullopt;
    colors[from] = to.get<std::string>();
  }
  return colors;
}

SpriteSources::SpriteSources() {
  for (const std::string& path : Assets::List("sprites", ".svg")) {
    // Folders don't count in a drawing's name: of two files with the same last part, emplace keeps
    // the one listed first.
    _drawings.emplace(LastPart(path), "sprites/" + path + ".svg");
  }
  for (const std::string& path : Assets::List("recipes", ".json")) {
    std::string file = "recipes/" + path + ".json";
    AddRecipes(Assets::ReadText(file).value_or(""), file);
  }
  for (const std::string& path : Assets::List("sprites", ".json")) {
    std::string file = "sprites/" + path + ".json";
    AddTraits(Assets::ReadText(file).value_or(""), file);
  }
}

// Each recipe is read once and stored once per word, with the word in its own name and in those of
// its layers. Words come from "for" or, without it, from the skins of a list of rigs. A recipe
// read later replaces one of the same name, also from an earlier file.
void SpriteSources::AddRecipes(std::string_view text, const std::string& file) {
  TextMap<std::vector<std::string>> wordsOf;  // by recipe
  ReadMembers(text, file, [&](const std::string& name, const JsonValue& json) {
    std::string_view fault;
    SpriteRecipe recipe = ReadRecipe(json, fault);
    recipe.File = file;

    // "bat_*_king", made for "body" and "ears" from "bat_*", are two.
    const JsonValue words = json.value("for", JsonValue()), rig = json.value("rig", JsonValue());
    const std::vector<std::string> rigs = Texts(rig);
    std::vector<std::string>& all = wordsOf[name];
    if (words.is_string()) {
      // Takes over the words of a recipe already read from the same text. A name not met yet gives
      // an empty list, and so the fault below.
      all = wordsOf[words.get<std::string>()];
    } else if (!words.is_null()) {
      all = Texts(words);
    } else if (rig.is_array()) {
      for (const std::string& one : rigs) {
        if (const Rig* known = Rig::FindAsset(one))
          all.insert(all.end(), known->Skins.begin(), known->Skins.end());
      }
    } else {
      all = {""};
    }
    if (all.empty())
      fault = "\"for\" lists words for the * in its name and in \"from\", or names a recipe above";

    for (const std::string& word : all) {
      if (!fault.empty()) break;
      SpriteRecipe one = recipe;
      for (SpriteRecipe::Part& part : one.Parts) part.From = WithWord(std::move(part.From), word);
      const std::string oneName = WithWord(name, word);
      // The skin is looked up by the finished name, so the star is filled first: "bat_*_king" with
      // "ears" needs a rig with the skin "bat_ears_king".
      if (!rig.is_null() && !AddRigParts(rigs, oneName, one))
        fault = "\"rig\" names one that has a skin of its name";
      if (fault.empty()) _recipes.insert_or_assign(oneName, std::move(one));
    }
    if (!fault.empty()) Log::Error(fmt::format("{}: {}: {}", file, name, fault));
  });
}

void SpriteSources::AddTraits(std::string_view text, const std::string& file) {
  ReadMembers(text, file, [&](const std::string& name, const JsonValue& json) {
    Trait trait;
    trait.Pattern = name;
    std::vector<float> pivot = Numbers(json.value("pivot", JsonValue()));
    std::vector<float> borders = Numbers(json.value("borders", JsonValue()));
    if (borders.size() == 1) borders.resize(4, borders[0]);
    if (borders.size() == 2) borders = {borders[0], borders[1], borders[0], borders[1]};
    // Absent and broken values both give an empty list; contains() tells them apart, so that
    // leaving one out is no fault.
    if ((json.contains("pivot") && pivot.size() != 2) || (json.contains("borders") && borders.size() != 4)) {
      Log::Error(fmt::format("{}: {}: a pivot is two numbers, borders are one, two or four", file, name));
      return;
    }
    if (!pivot.empty()) trait.Pivot = {pivot[0], pivot[1]};
    trait.Borders = std::move(borders);
    _traits.push_back(std::move(trait));
  });
}

bool SpriteSources::Has(std::string_view name) const {
  if (const std::string_view plain = PlainName(name); plain.size() < name.size()) {
    return Has(plain) && FindPalette(name.substr(plain.size() + 1));
  }
  return _drawings.contains(name) || _recipes.contains(name);
}

std::vector<std::string> SpriteSources::WithPrefix(std::string_view prefix) const {
  std::vector<std::string> names;
  for (const auto& [name, file] : _drawings) {
    if (name.starts_with(prefix) && !_recipes.contains(name)) names.push_back(name);
  }
  for (const auto& [name, recipe] : _recipes) {
    if (name.starts_with(prefix)) names.push_back(name);
  }
  std::sort(names.begin(), names.end());
  return names;
}

std::vector<std::string> SpriteSources::InFolder(std::string_view folder) const {
  // The slash at the end keeps "bat" from matching a folder "bats"; folders further down count
  // too.
  const std::string start = fmt::format("sprites/{}/", folder);
  std::vector<std::string> names;
  for (const auto& [name, file] : _drawings) {
    if (file.starts_with(start)) names.push_back(name);
  }
  std::sort(names.begin(), names.end());
  return names;
}

// Looks for pivot and borders independently, first under the sprite's own name, then under those
// it is made from. The nearer name wins, and under one name the trait that was read first. What
// isn't found stays as it was in the sprite.
void SpriteSources::FillIn(Sprite& sprite) const {
  std::string_view name = sprite.Name;
  bool hasPivot = false, hasBorders = false;
  for (int depth = 0; depth < MaxDepth; ++depth) {
    for (const Trait& trait : _traits) {
      if (!Matches(trait.Pattern, name)) continue;
      if (trait.Pivot && !hasPivot) {
        sprite.Pivot = *trait.Pivot;
        hasPivot = true;
      }
      if (!trait.Borders.empty() && !hasBorders) {
        sprite.Top = trait.Borders[0];
        sprite.Right = trait.Borders[1];
        sprite.Bottom = trait.Borders[2];
        sprite.Left = trait.Borders[3];
        hasBorders = true;
      }
    }

    auto recipe = _recipes.find(name);
    const std::string_view from = recipe == _recipes.end() ? PlainName(name) : recipe->second.Parts[0].From;
    if (from == name) return;
    name = from;
  }
}

std::optional<SvgDrawing> SpriteSources::Compose(std::string_view name, std::string& error) const {
  return Compose(name, error, 0);
}

std::optional<SvgDrawing> SpriteSources::ReadDrawing(std::string_view name, std::string& error) const {
  auto file = _drawings.find(name);
  if (file == _drawings.end()) {
    // Compose knows by "there is" that a message names no file yet and adds the recipe's, so the
    // wording must agree in both places.
    error = fmt::format("there is no drawing {}", name);
    return std::nullopt;
  }
  std::optional<std::string> text = Assets::ReadText(file->second);
  std::string reason = "can't be read";
  std::optional<SvgDrawing> drawing;
  if (text) drawing = SvgDrawing::Parse(*text, reason);
  if (!drawing) error = fmt::format("{}: {}", file->second, reason);
  return drawing;
}

std::optional<SvgDrawing> SpriteSources::Compose(std::string_view name, std::string& error, int depth,
                                                 std::size_t skip) const {
  if (const std::string_view plain = PlainName(name); plain.size() < name.size()) {
    const std::shared_ptr<const SwappedColors> colors = FindPalette(name.substr(plain.size() + 1));
    std::optional<SvgDrawing> drawing;
    // The depth needn't grow here: the name gets shorter with each palette, so this ends by
    // itself.
    if (colors) drawing = Compose(plain, error, depth, skip);
    if (drawing) drawing->Recolor(*colors);
    if (!colors) error = fmt::format("there is no skin with the colours {}", name.substr(plain.size() + 1));
    return drawing;
  }
  auto found = _recipes.find(name);
  if (found == _recipes.end()) return ReadDrawing(name, error);

  const SpriteRecipe& recipe = found->second;
  std::string reason = "it is made from itself";
  std::optional<SvgDrawing> whole;
  // With no layer left, whole would stay empty, and the recolouring at the end would have nothing
  // to work on.
  if (skip >= recipe.Parts.size()) {
    error =
        fmt::format("{}: {}: of its {} layers {} are skipped", recipe.File, name, recipe.Parts.size(), skip);
    return std::nullopt;
  }
  for (const SpriteRecipe::Part& part : std::span(recipe.Parts).subspan(skip)) {
    std::optional<SvgDrawing> layer;
    if (depth < MaxDepth) layer = Compose(part.From, reason, depth + 1, part.Skip);
    if (!layer) {
      // What is wrong with a drawing names the drawing's own file.
      error = depth >= MaxDepth || reason.starts_with("there is")
                  ? fmt::format("{}: {}: {}", recipe.File, name, reason)
                  : reason;
      return std::nullopt;
    }

    if (whole && part.Fit > 0) {
      // Puts the centre of what the layer fills on the centre of the view box. Filled 40 by 20
      // around (30, 10) with a Fit of 80 gives size 2; in a box centred at (50, 50) the layer is
      // then moved by (-10, 30).
      const Rect& filled = layer->Filled;
      const float size = part.Fit / std::max(filled.width, filled.height);
      whole->Add(*layer, whole->ViewBox.Center() - filled.Center() * size, size);
      continue;
    }
    if (whole) {
      whole->Add(*layer, part.At, part.Size);
      continue;
    }
    // The first layer gives the whole its view box. If it is moved or scaled, its shapes are taken
    // out and added anew, while the box stays. Its Fit doesn't count, as there is nothing yet to
    // fit it into.
    whole = layer;
    if (part.At != Vector2{} || part.Size != 1) {
      whole->Body.clear();
      whole->Add(*layer, part.At, part.Size);
    }
  }
  // Comes after the layers, so it also meets colours that their own recipes have put in.
  if (!recipe.Swap->empty()) whole->Recolor(*recipe.Swap);
  return whole;
}

}  // namespace engine
