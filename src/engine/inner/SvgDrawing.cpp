/*
 * Checks SVG text, takes it apart and puts it together again. Parse runs ElementWalker over the
 * whole text, so that broken tags and wild numbers are found before there is a drawing, and keeps
 * the inside of the outer element as Body. Recolor and Add rewrite Body as plain text without
 * checking it again, and ToText wraps it into a new outer element. HashBytes serves the drawings
 * here and the sums in the sprite cache.
 */
#include "engine/inner/SvgDrawing.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <cstring>
#include <vector>

#include "engine/base/Text.h"

namespace engine {

namespace {

constexpr float MaxSide = 4096;
constexpr float MaxNumber = 1e6f;

bool IsSpace(char c) {
  return c == ' ' || c == '\n' || c == '\r' || c == '\t';
}

// Walks the elements of a text and checks that each one is closed in its place.
class ElementWalker {
public:
  explicit ElementWalker(std::string_view text) : _text(text) {}

  // The text between < and > of the next opening tag; empty at the end or after an error.
  std::string_view Next() {
    while (Error.empty()) {
      _at = _text.find('<', _at);
      if (_at == std::string_view::npos) {
        if (!_open.empty()) Fail(fmt::format("<{}> is never closed", _open.back()), _text.size());
        return {};
      }
      std::size_t start = _at;
      // Tested before declarations, which begin with the same two characters: a comment may hold a
      // > that would end a declaration.
      if (_text.substr(_at, 4) == "<!--") {
        Skip("-->", "a comment");
        continue;
      }
      if (_text.substr(_at, 2) == "<?" || _text.substr(_at, 2) == "<!") {
        Skip(">", "a declaration");
        continue;
      }
      std::size_t end = EndOfTag();
      if (end == std::string_view::npos) {
        Fail("a tag has no end", start);
        return {};
      }
      std::string_view tag = _text.substr(start + 1, end - start - 1);
      if (tag.empty() || HasWildNumber(tag)) {
        Fail(tag.empty() ? "a tag is empty" : "a number is out of range", start);
        return {};
      }
      _at = end + 1;
      if (tag.starts_with('/')) {
        std::string_view name = NameOf(tag.substr(1));
        if (_open.empty() || _open.back() != name) {
          Fail(fmt::format("</{}> closes nothing", name), start);
          return {};
        }
        _open.pop_back();
        RootEnd = start;
        continue;
      }
      // With nothing open, a RootEnd above 0 means that the outer element was closed already. The
      // tag is still returned; the next call sees the error and gives an empty one.
      if (_open.empty() && RootEnd > 0) Fail("nothing may follow the drawing's end", start);
      if (!tag.ends_with('/')) _open.push_back(NameOf(tag));
      if (_open.size() > 100) Fail("elements are nested too deeply", start);
      return tag;
    }
    return {};
  }

  std::size_t Place() const { return _at; }
  std::size_t RootEnd = 0;  // where the last element is closed, so in the end the first one
  std::string Error;

private:
  static std::string_view NameOf(std::string_view tag) {
    std::size_t end = 0;
    while (end < tag.size() && !IsSpace(tag[end]) && tag[end] != '/') ++end;
    return tag.substr(0, end);
  }
  // A > between quotes belongs to an attribute and doesn't end the tag. Inside one kind of quote
  // the other is an ordinary character.
  std::size_t EndOfTag() const {
    char quote = 0;
    for (std::size_t i = _at; i < _text.size(); ++i) {
      char c = _text[i];
      if (quote) {
        if (c == quote) quote = 0;
      } else if (c == '"' || c == '\'') {
        quote = c;
      } else if (c == '>') {
        return i;
      }
    }
    return std::string_view::npos;
  }
  // Numbers that no drawing means, which those who draw it don't stand.
  static bool HasWildNumber(std::string_view tag) {
    const char *at = tag.data(), *end = at + tag.size();
    while (at < end) {
      if (*at == '#') {  // a colour or a name may read like a number: #1E9900
        while (++at < end && (std::isalnum(static_cast<unsigned char>(*at)) || *at == '_')) {
        }
      } else if (*at >= '0' && *at <= '9') {
        float value = 0;
        const char* next = ReadNumber(at, end, value);
        // A minus sign was passed over like other characters, so -2000000 is refused just as
        // 2000000 is. MaxNumber itself still passes.
        if (next == at || value > MaxNumber) return true;
        at = next;
      } else {
        ++at;
      }
    }
    return false;
  }
  void Skip(std::string_view end, std::string_view what) {
    std::size_t found = _text.find(end, _at);
    if (found == std::string_view::npos) return Fail(fmt::format("{} has no end", what), _at);
    _at = found + end.size();
  }
  void Fail(std::string_view reason, std::size_t place) {
    auto line = std::count(_text.begin(), _text.begin() + static_cast<std::ptrdiff_t>(place), '\n') + 1;
    Error = fmt::format("line {}: {}", line, reason);
  }

  std::string_view _text;
  std::size_t _at = 0;
  std::vector<std::string_view> _open;
};

std::string_view Attribute(std::string_view tag, std::string_view name) {
  for (std::size_t at = 0; (at = tag.find(name, at)) != std::string_view::npos; at += name.size()) {
    // The name must stand behind a space and be followed at once by = and a quote, so width isn't
    // found within stroke-width.
    if (at == 0 || !IsSpace(tag[at - 1])) continue;
    std::string_view rest = tag.substr(at + name.size());
    if (rest.size() < 2 || rest[0] != '=' || (rest[1] != '"' && rest[1] != '\'')) continue;
    std::size_t end = rest.find(rest[1], 2);
    return end == std::string_view::npos ? std::string_view{} : rest.substr(2, end - 2);
  }
  return {};
}

// Numbers parted by spaces or commas; a unit behind them is left out.
std::vector<float> Numbers(std::string_view text) {
  std::vector<float> numbers;
  const char *at = text.data(), *end = at + text.size();
  while (at < end && numbers.size() < 4) {
    if (IsSpace(*at) || *at == ',' || *at == '+') {
      ++at;
      continue;
    }
    float value = 0;
    const char* next = ReadNumber(at, end, value);
    if (next == at || !std::isfinite(value)) break;
    numbers.push_back(value);
    at = next;
  }
  return numbers;
}

bool IsSide(float length) {
  // NaN fails both comparisons, so it is refused too.
  return length > 0 && length <= MaxSide;
}

// Puts `prefix` before each name that gradients and their users share, so that several drawings can live in
// one text.
std::string WithPrefixedIds(std::string_view body, std::string_view prefix) {
  std::string result;
  result.reserve(body.size() + 64);
  for (std::size_t i = 0; i < body.size(); ++i) {
    result += body[i];
    std::string_view soFar(result);
    // Tested after each character, so the prefix lands right behind the opening: with l120_,
    // url(#sky) becomes url(#l120_sky). The space before id keeps out longer words that end in it.
    if (soFar.ends_with(" id=\"") || soFar.ends_with("url(#") || soFar.ends_with("href=\"#"))
      result += prefix;
  }
  return result;
}

}  // namespace

// Goes on from an earlier result if that is passed as `hash`. The sums in cached sprite files are
// made here, so with other arithmetic SpriteCache::Read would refuse the files already on disk.
uint64_t HashBytes(const void* data, std::size_t size, uint64_t hash) {
  const char* bytes = static_cast<const char*>(data);
  for (; size >= 8; size -= 8, bytes += 8) {
    uint64_t word;
    std::memcpy(&word, bytes, 8);
    hash = (hash ^ word) * 0x9E3779B97F4A7C15ull;
    hash ^= hash >> 32;
  }
  for (; size > 0; --size, ++bytes) hash = (hash ^ static_cast<uint8_t>(*bytes)) * 1099511628211ull;
  return hash;
}

std::optional<SvgDrawing> SvgDrawing::Parse(std::string_view text, std::string& error) {
  ElementWalker elements(text);
  std::string_view head = elements.Next();
  std::size_t start = elements.Place();
  // An error of the walker passes by here and is reported after the loop, with its line.
  if (elements.Error.empty() && (!head.starts_with("svg") || head.ends_with('/'))) {
    error = "this is not an SVG drawing";
    return std::nullopt;
  }
  while (!elements.Next().empty()) {
  }
  if (!elements.Error.empty()) {
    error = elements.Error;
    return std::nullopt;
  }

  SvgDrawing drawing;
  std::vector<float> box = Numbers(Attribute(head, "viewBox"));
  std::vector<float> width = Numbers(Attribute(head, "width")), height = Numbers(Attribute(head, "height"));
  if (box.size() == 4) drawing.ViewBox = {box[0], box[1], box[2], box[3]};
  if (!width.empty() && !height.empty()) drawing.Size = {width[0], height[0]};
  // A viewBox and a size can stand in for each other: 0 0 24 24 alone gives a Size of 24 by 24,
  // and a size alone gives a ViewBox that begins at 0 0. A width without a height, or the reverse,
  // counts for nothing.
  if (drawing.Size == Vector2{}) drawing.Size = drawing.ViewBox.Size();
  if (box.empty()) drawing.ViewBox = {0, 0, drawing.Size.x, drawing.Size.y};
  if (!IsSide(drawing.Size.x) || !IsSide(drawing.Size.y) || !IsSide(drawing.ViewBox.width) ||
      !IsSide(drawing.ViewBox.height)) {
    error = fmt::format("its width, height and viewBox must lie between 0 and {}", MaxSide);
    return std::nullopt;
  }
  drawing.Filled = drawing.ViewBox;
  // Each element is closed in its place by now, so RootEnd is where the closing tag of the outer
  // one begins, and Body ends just before it.
  drawing.Body = text.substr(start, elements.RootEnd - start);
  return drawing;
}

void SvgDrawing::Recolor(const SwappedColors& colors) {
  std::string result;
  result.reserve(Body.size());
  for (std::size_t i = 0; i < Body.size();) {
    if (Body[i] == '#') {
      auto found = colors.find(std::string_view(Body).substr(i, 7));
      if (found != colors.end()) {
        // What is put in isn't looked at again, so two colours can trade places. Upper and lower
        // case must match: #ff0000 isn't found under #FF0000.
        result += found->second;
        i += 7;
        continue;
      }
    }
    result += Body[i++];
  }
  Body = std::move(result);
}

void SvgDrawing::Add(const SvgDrawing& layer, Vector2 at, float size) {
  // Longer with every layer, so that no two share one.
  std::string prefix = fmt::format("l{}_", Body.size());
  Body += fmt::format("<g transform=\"translate({} {}) scale({})\">{}</g>\n", at.x, at.y, size,
                      WithPrefixedIds(layer.Body, prefix));
  // The transform above takes a point p to at + size * p, and so does this. A layer of 24 by 24 at
  // {10, 0} with size 2 reaches from 10 to 58, so a Filled of {0, 0, 24, 24} grows to {0, 0, 58,
  // 48}. ViewBox stays as it was, and with it what ToText shows.
  const Rect place{at.x + size * layer.Filled.x, at.y + size * layer.Filled.y, size * layer.Filled.width,
                   size * layer.Filled.height};
  const float left = std::min(Filled.x, place.x), bottom = std::min(Filled.y, place.y);
  Filled = {left, bottom, std::max(Filled.Right(), place.Right()) - left,
            std::max(Filled.Top(), place.Top()) - bottom};
}

uint64_t SvgDrawing::Hash() const {
  const float box[4] = {ViewBox.x, ViewBox.y, ViewBox.width, ViewBox.height};
  // Size and Filled are left out, as ToText doesn't write them: drawings that differ in nothing
  // else have the same hash.
  return HashBytes(box, sizeof box, HashBytes(Body.data(), Body.size()));
}

std::string SvgDrawing::ToText(int width, int height) const {
  // Without a kept aspect ratio the ViewBox is stretched to fill both sides, even where its
  // proportions are others.
  return fmt::format(
      "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"{}\" height=\"{}\" viewBox=\"{} {} {} {}\" "
      "preserveAspectRatio=\"none\">{}</svg>",
      width, height, ViewBox.x, ViewBox.y, ViewBox.width, ViewBox.height, Body);
}

}  // namespace engine
