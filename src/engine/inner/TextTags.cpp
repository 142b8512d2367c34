/*
 * Turns a text with markup into a flat list of characters, each with the colour and size in force
 * where it stands. One pass goes from left to right: a piece in angle brackets that is understood
 * changes what is in force or adds a picture, and the rest is kept as text, brackets included.
 * Open colours and open sizes lie on two separate stacks, so their tags may overlap without being
 * properly nested.
 */
#include "engine/inner/TextTags.h"

#include "engine/base/Text.h"
#include "engine/describe/Describe.h"

namespace engine {

namespace {

struct NamedColor {
  std::string_view Name;
  uint32_t Value;
};
constexpr NamedColor NamedColors[] = {
    {"white", 0xFFFFFFFF}, {"black", 0x000000FF},  {"red", 0xFF0000FF},    {"green", 0x008000FF},
    {"blue", 0x0000FFFF},  {"yellow", 0xFFFF00FF}, {"orange", 0xFFA500FF}, {"purple", 0x800080FF},
    {"cyan", 0x00FFFFFF},  {"grey", 0x808080FF},   {"gray", 0x808080FF},
};

// Names have to match exactly, in lower case; other text has to begin with # before it is tried as
// a colour.
std::optional<Color> ReadColor(std::string_view text) {
  for (const NamedColor& named : NamedColors) {
    if (named.Name == text) return Color::FromHex(named.Value);
  }
  Color color;
  if (!text.starts_with('#') || !TypeOf<Color>().FromText(&color, text)) return std::nullopt;
  return color;
}

class Reader {
public:
  Reader(std::string_view text, std::vector<TaggedCharacter>& characters)
      : _text(text), _characters(characters) {}

  void Read() {
    _characters.clear();
    for (std::size_t at = 0; at < _text.size();) {
      if (_text[at] == '<') {
        std::size_t end = _text.find('>', at);
        // If this is no tag, only the bracket itself becomes a character and reading goes on right
        // behind it. So in "1<2<b>" the piece "2<b" is refused, "1<2" stays as text, and the <b>
        // is still found.
        if (end != std::string_view::npos && ReadTag(_text.substr(at + 1, end - at - 1), at)) {
          at = end + 1;
          continue;
        }
      }
      // NextCharacter moves `at` on, so the index of the first byte is kept before. Carriage
      // returns are dropped, which leaves gaps in the source indexes.
      std::size_t start = at;
      uint32_t code = NextCharacter(_text, at);
      if (code != '\r') Add(start).Code = code;
    }
  }

private:
  TaggedCharacter& Add(std::size_t place) {
    TaggedCharacter& character = _characters.emplace_back();
    character.SourceIndex = static_cast<int>(place);
    if (!_colors.empty()) character.Tint = _colors.back();
    if (!_sizes.empty()) character.Size = _sizes.back();
    return character;
  }

  // False if it is no tag but text.
  bool ReadTag(std::string_view tag, std::size_t place) {
    if (tag == "b" || tag == "/b") return true;  // the font is as bold as it gets
    if (tag == "/color") return Close(_colors);
    if (tag == "/size") return Close(_sizes);
    if (tag.starts_with("quad ")) return ReadQuad(tag.substr(5), place);
    std::size_t sign = tag.find('=');
    if (sign == std::string_view::npos) return false;
    std::string_view name = tag.substr(0, sign), value = WithoutQuotes(tag.substr(sign + 1));
    if (name == "color") {
      std::optional<Color> color = ReadColor(value);
      // A colour that can't be read leaves the whole tag visible as text.
      if (color) _colors.push_back(*color);
      return color.has_value();
    }
    if (name == "size") {
      std::optional<float> size = ParseFloat(value);
      if (size && *size > 0 && *size < 1000) _sizes.push_back(*size);
      return size.has_value();
    }
    return false;
  }

  template <class T>
  static bool Close(std::vector<T>& open) {
    // A closing tag with nothing open is swallowed too.
    if (!open.empty()) open.pop_back();
    return true;
  }

  bool ReadQuad(std::string_view attributes, std::size_t place) {
    std::string_view name;
    float size = 0, width = 1;
    for (std::string_view part : Split(attributes, ' ')) {
      std::size_t sign = part.find('=');
      if (sign == std::string_view::npos) continue;
      std::string_view value = WithoutQuotes(part.substr(sign + 1));
      if (part.starts_with("name=")) name = value;
      if (part.starts_with("size=")) size = ParseFloat(value).value_or(0);
      if (part.starts_with("width=")) width = ParseFloat(value).value_or(1);
    }
    // The picture keeps Code 0 and starts with the surrounding colour and size; its own size
    // replaces the latter only if it is within the range.
    TaggedCharacter& picture = Add(place);
    if (size > 0 && size < 1000) picture.Size = size;
    picture.Width = width > 0 && width < 100 ? width : 1;
    if (!name.empty() && Sprite::Exists(name)) picture.Picture = Sprite::FindAsset(name);
    return true;
  }

  std::string_view _text;
  std::vector<TaggedCharacter>& _characters;
  std::vector<Color> _colors;
  std::vector<float> _sizes;
};

}  // namespace

void ReadTags(std::string_view text, std::vector<TaggedCharacter>& characters) {
  Reader(text, characters).Read();
}

}  // namespace engine
