/*
 * Finds fonts, measures their letters and draws each one as a picture of distances to its outline.
 * Font::For chooses a font for a text, Find measures a letter once and remembers it, Place draws
 * it and reserves its room, and Upload hands the new pictures to the texture. A letter must come
 * from Find before Place, which needs its box. All fonts share one packer and one queue of
 * pictures in `Fonts`, which is set up at first use.
 */
#include "engine/inner/Font.h"

#include <fmt/format.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <cstdlib>
#include <filesystem>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Assets.h"
#include "engine/inner/Painter.h"

namespace engine {

namespace fs = std::filesystem;

std::vector<uint8_t> DrawDistances(const std::vector<OutlinePiece>& outline, int width, int height,
                                   int spread) {
  auto count = static_cast<std::size_t>(width) * static_cast<std::size_t>(height);
  auto reach = static_cast<float>(spread);
  // Starting at the full reach limits the result: whatever is farther away looks the same as at
  // that distance.
  std::vector<float> nearest(count, reach * reach);  // squared
  std::vector<int> turns(count, 0);                  // how often the outline goes around, once summed up
  auto row = [&](int y) {
    // Rows are stored from the top while y counts from below: at a height of 10, y = 0 is row 9.
    return static_cast<std::size_t>(height - 1 - y) * static_cast<std::size_t>(width);
  };

  for (const OutlinePiece& piece : outline) {
    Vector2 from = piece.From, way = piece.To - piece.From;
    // Keeps a piece without length from dividing by zero; its distance is then measured to its
    // start.
    float lengthSquared = std::max(way.LengthSquared(), 1e-12f);
    // Only texels within reach of the piece are visited, as it can't change the others.
    int left = std::max(0, static_cast<int>(std::min(from.x, piece.To.x) - reach));
    int right = std::min(width, static_cast<int>(std::max(from.x, piece.To.x) + reach) + 1);
    int bottom = std::max(0, static_cast<int>(std::min(from.y, piece.To.y) - reach));
    int top = std::min(height, static_cast<int>(std::max(from.y, piece.To.y) + reach) + 1);
    for (int y = bottom; y < top; ++y) {
      float* distances = &nearest[row(y)];
      float dy = static_cast<float>(y) + 0.5f - from.y;
      for (int x = left; x < right; ++x) {
        float dx = static_cast<float>(x) + 0.5f - from.x;
        // The nearest point of the piece, as a part of its length, held between its two ends.
        float along = Clamp01((dx * way.x + dy * way.y) / lengthSquared);
        float awayX = dx - way.x * along, awayY = dy - way.y * along, away = awayX * awayX + awayY * awayY;
        distances[x] = away < distances[x] ? away : distances[x];
      }
      // Everything to the right of the piece, in each row that it crosses, is surrounded once more or once
      // less.
      float middle = static_cast<float>(y) + 0.5f;
      // An end exactly on the middle counts as below it, so a corner shared by two pieces isn't
      // counted twice. Level pieces never pass, which also keeps way.y from being 0 in the
      // division.
      if ((from.y <= middle) == (piece.To.y <= middle)) continue;
      // Half a texel less, because texel x has its centre at x + 0.5. A crossing at 3.2 gives 2.7
      // and so begins with texel 3, whose centre is 3.5. One left of the picture counts from texel
      // 0 on.
      float cross = from.x + way.x * (middle - from.y) / way.y - 0.5f;
      int first = std::clamp(static_cast<int>(std::ceil(cross)), 0, width);
      if (first < width) turns[row(y) + static_cast<std::size_t>(first)] += way.y > 0 ? 1 : -1;
    }
  }

  std::vector<uint8_t> distances(count);
  int turn = 0;
  for (std::size_t i = 0; i < count; ++i) {
    if (i % static_cast<std::size_t>(width) == 0) turn = 0;
    // The sum of all crossings up to here: anything but 0 is inside. A hole that runs the other
    // way around brings it back to 0.
    turn += turns[i];
    float distance = std::sqrt(nearest[i]) / reach * 127;
    // The outline lies at 128, with more inside and less outside. With a spread of 8, four texels
    // inside give 192 and four outside give 65.
    distances[i] = static_cast<uint8_t>(std::clamp(128 + (turn ? distance : -distance) + 0.5f, 0.0f, 255.0f));
  }
  return distances;
}

struct Font::Face {
  // FreeType reads from these bytes for as long as the handle is in use, so they must neither
  // change nor go away before it.
  std::string File;
  FT_Face Handle = nullptr;
  // References to its letters stay good when more are added, which Find relies on.
  std::unordered_map<uint32_t, Letter> Letters;

  // From the font's units to parts of its em: 512 of 2048 are 0.25. Needs a handle.
  float Part(long units) const {
    return static_cast<float>(units) / static_cast<float>(Handle->units_per_EM);
  }
};

namespace {

struct NewPicture {
  int X, Y, Width, Height;
  std::vector<uint8_t> Distances;
};

// The best first.
constexpr std::string_view FontFiles[] = {"Dosis-ExtraBold", "DejaVuSansCondensed-Bold", "DejaVuSans-Bold",
                                          "Roboto-Bold",     "Roboto-Regular",           "Arial Bold",
                                          "arialbd"};

// Those that the game brings along, and the system's.
std::vector<std::string> FindFontFiles() {
  // One place for each known name in order of preference, and a last one for the first font with
  // any other name.
  std::vector<std::string> found(std::size(FontFiles) + 1);
  auto take = [&](const fs::path& file) {
    std::string ending = file.extension().string(), name = file.stem().string();
    if (ending != ".ttf" && ending != ".otf") return;
    std::size_t rank = 0;
    while (rank < std::size(FontFiles) && FontFiles[rank] != name) ++rank;
    // The first file of a name wins, so fonts of the game go before those of the system.
    if (found[rank].empty()) found[rank] = file.string();
  };
  for (const std::string& file : Assets::List("fonts", "")) take(Assets::Find("fonts/" + file));
  const char* home = std::getenv("HOME");
  std::string own = home ? home : "";
  for (const std::string& folder :
       {std::string("/usr/share/fonts"), std::string("/usr/local/share/fonts"), own + "/.local/share/fonts",
        own + "/.fonts", std::string("/system/fonts"), std::string("/Library/Fonts"),
        std::string("C:/Windows/Fonts")}) {
    // Takes the errors instead of exceptions: a folder that is missing or can't be read just ends
    // its loop.
    std::error_code error;
    for (fs::recursive_directory_iterator at(folder, error), end; !error && at != end; at.increment(error)) {
      take(at->path());
    }
  }
  std::erase(found, "");
  return found;
}

}  // namespace

struct Fonts {
  std::vector<std::unique_ptr<Font>> List;
  SkylinePacker Packer{LetterTexture::Width, LetterTexture::Height};
  std::vector<NewPicture> New;
  bool IsFull = false;

  Fonts();
  static Fonts& Here() {
    // Never destroyed, so references to fonts and letters hold until the program ends.
    static Fonts& fonts = *new Fonts;
    return fonts;
  }
};

Fonts::Fonts() {
  FT_Library library = nullptr;
  FT_Init_FreeType(&library);
  for (const std::string& file : FindFontFiles()) {
    auto face = std::make_unique<Font::Face>();
    // A file that can't be read becomes an empty one, which FreeType refuses below, so it is
    // passed over.
    face->File = ReadFile(file).value_or("");
    auto bytes = reinterpret_cast<const FT_Byte*>(face->File.data());
    if (FT_New_Memory_Face(library, bytes, static_cast<FT_Long>(face->File.size()), 0, &face->Handle) != 0 ||
        !FT_IS_SCALABLE(face->Handle)) {
      continue;
    }
    // Looked at only for the first usable font, since that is the preferred one.
    if (List.empty() && file.find("Dosis") == std::string::npos) {
      Log::Warning(fmt::format("the font Dosis isn't installed (package fonts-dosis); texts use {}", file));
    }
    FT_Set_Pixel_Sizes(face->Handle, 0, Font::PictureSize);
    List.push_back(std::unique_ptr<Font>(new Font(std::move(face))));
  }

  if (List.empty()) {
    Log::Error("there is no font on this machine (package fonts-dosis); texts stay empty");
    // A font without a handle keeps the list from being empty, so For has something to return. The
    // methods that measure check for the handle.
    List.push_back(std::unique_ptr<Font>(new Font(std::make_unique<Font::Face>())));
  }
}

Font::Font(std::unique_ptr<Face> face) : _face(std::move(face)) {}
Font::~Font() = default;

Font& Font::For(std::string_view text) {
  std::vector<std::unique_ptr<Font>>& fonts = Fonts::Here().List;
  for (std::unique_ptr<Font>& font : fonts) {
    bool hasAll = true;
    for (std::size_t at = 0; hasAll && at < text.size();) {
      uint32_t code = NextCharacter(text, at);
      // Characters below 128 are taken for granted. For the others, glyph 0 is the font's sign for
      // a missing one. If no font has them all, the first is used.
      hasAll = code < 128 || font->Find(code).Glyph != 0;
    }
    if (hasAll) return *font;
  }
  return *fonts.front();
}

Letter& Font::Find(uint32_t code) {
  auto [at, isNew] = _face->Letters.try_emplace(code);
  Letter& letter = at->second;
  FT_Face face = _face->Handle;
  if (!isNew || !face) return letter;

  letter.Glyph = FT_Get_Char_Index(face, code);
  if (FT_Load_Glyph(face, letter.Glyph, FT_LOAD_NO_SCALE) != 0) return letter;
  letter.Advance = _face->Part(face->glyph->metrics.horiAdvance);
  // A space, for example, has an advance but no outline. Its width stays 0, by which Place knows
  // that there is nothing to draw.
  if (face->glyph->outline.n_points == 0) return letter;

  const FT_Glyph_Metrics& box = face->glyph->metrics;
  // Whole texels around the outline, with room for the distances outside.
  auto down = [&](long units) { return std::floor(_face->Part(units) * PictureSize) - Spread; };
  float left = down(box.horiBearingX), bottom = down(box.horiBearingY - box.height);
  float right = -down(-box.horiBearingX - box.width), top = -down(-box.horiBearingY);
  letter.Left = left / PictureSize;
  letter.Bottom = bottom / PictureSize;
  letter.Width = (right - left) / PictureSize;
  letter.Height = (top - bottom) / PictureSize;
  return letter;
}

float Font::Kerning(const Letter& left, const Letter& right) const {
  FT_Vector way{};
  if (_face->Handle) FT_Get_Kerning(_face->Handle, left.Glyph, right.Glyph, FT_KERNING_UNSCALED, &way);
  return _face->Handle ? _face->Part(way.x) : 0;
}

float Font::Ascent() const {
  // Without a font these are plausible parts of an em, so that lines still have a height.
  return _face->Handle ? _face->Part(_face->Handle->ascender) : 1;
}
float Font::LineHeight() const {
  return _face->Handle ? _face->Part(_face->Handle->height) : 1.25f;
}

namespace {

// Gathers an outline as straight pieces, in texels.
struct OutlineReader {
  std::vector<OutlinePiece> Pieces;
  Vector2 Pen, Offset;
  static constexpr int Steps = 8;  // of a curve

  Vector2 Read(const FT_Vector* point) const {
    // FreeType gives 64ths of a pixel here: 96 is 1.5.
    return Vector2{static_cast<float>(point->x), static_cast<float>(point->y)} / 64 + Offset;
  }
  void LineTo(Vector2 to) {
    // Points that fall together add no piece.
    if (!(to == Pen)) Pieces.push_back({Pen, to});
    Pen = to;
  }
  static OutlineReader& Of(void* user) { return *static_cast<OutlineReader*>(user); }

  static int Move(const FT_Vector* to, void* user) {
    // Only lifts the pen. FreeType closes each contour with a line, so the pieces form the closed
    // loops that DrawDistances needs to tell inside from outside.
    Of(user).Pen = Of(user).Read(to);
    return 0;
  }
  static int Line(const FT_Vector* to, void* user) {
    Of(user).LineTo(Of(user).Read(to));
    return 0;
  }
  static int Conic(const FT_Vector* control, const FT_Vector* to, void* user) {
    OutlineReader& reader = Of(user);
    Vector2 a = reader.Pen, b = reader.Read(control), c = reader.Read(to);
    for (int i = 1; i <= Steps; ++i) {
      float t = static_cast<float>(i) / Steps;
      // Halfway along, this takes a quarter of each end and half of the control point. The last
      // step lands on the end itself.
      reader.LineTo(Lerp(Lerp(a, b, t), Lerp(b, c, t), t));
    }
    return 0;
  }
  static int Cubic(const FT_Vector* control1, const FT_Vector* control2, const FT_Vector* to, void* user) {
    OutlineReader& reader = Of(user);
    Vector2 a = reader.Pen, b = reader.Read(control1), c = reader.Read(control2), d = reader.Read(to);
    for (int i = 1; i <= Steps; ++i) {
      float t = static_cast<float>(i) / Steps;
      Vector2 middle = Lerp(b, c, t);
      reader.LineTo(Lerp(Lerp(Lerp(a, b, t), middle, t), Lerp(middle, Lerp(c, d, t), t), t));
    }
    return 0;
  }
};

}  // namespace

void Font::Place(Letter& letter) {
  if (letter.IsPlaced || letter.Width == 0) return;
  // Set before anything can fail, so a letter that can't be drawn or finds no room isn't tried
  // again until ForgetPictures.
  letter.IsPlaced = true;
  Fonts& fonts = Fonts::Here();
  FT_GlyphSlot slot = _face->Handle->glyph;
  // Without hinting, the outline keeps the shape whose unscaled box Find has measured.
  if (FT_Load_Glyph(_face->Handle, letter.Glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return;
  OutlineReader reader;
  // Moves the lower left of the letter's box to 0,0, where its picture begins.
  reader.Offset = Vector2{letter.Left, letter.Bottom} * -PictureSize;
  const FT_Outline_Funcs functions{
      OutlineReader::Move, OutlineReader::Line, OutlineReader::Conic, OutlineReader::Cubic, 0, 0};
  FT_Outline_Decompose(&slot->outline, &functions, &reader);

  int width = static_cast<int>(std::lround(letter.Width * PictureSize));
  int height = static_cast<int>(std::lround(letter.Height * PictureSize));
  // One texel more each way keeps neighbours apart.
  SkylinePacker::Place place = fonts.Packer.Add(width + 1, height + 1);
  // Letters have a single page, so a place on any other means that the texture is full. That is
  // logged once, not for each letter.
  if (place.Page > 0) {
    if (!fonts.IsFull) Log::Error("there are more different letters than the graphics memory has room for");
    fonts.IsFull = true;
    return;
  }
  fonts.New.push_back({place.X, place.Y, width, height, DrawDistances(reader.Pieces, width, height, Spread)});
  auto units = [](int texel) { return static_cast<uint16_t>(static_cast<float>(texel) * Atlas::Unit); };
  letter.Region.Left = units(place.X);
  letter.Region.Right = units(place.X + width);
  // The top gets the smaller number because the picture's first row is its uppermost.
  letter.Region.Top = units(place.Y);
  letter.Region.Bottom = units(place.Y + height);
  letter.Region.IsThere = true;
}

void Font::Upload(LetterTexture& texture) {
  for (const NewPicture& picture : Fonts::Here().New) {
    texture.Put(picture.X, picture.Y, picture.Width, picture.Height, picture.Distances.data());
  }
  // Emptied once handed over, so that each picture is put into the texture once.
  Fonts::Here().New.clear();
}

void Font::ForgetPictures() {
  Fonts& fonts = Fonts::Here();
  fonts.Packer = SkylinePacker(LetterTexture::Width, LetterTexture::Height);
  fonts.New.clear();
  fonts.IsFull = false;
  for (std::unique_ptr<Font>& font : fonts.List) {
    // Measures stay valid; only the pictures are gone, so the next Place draws them again and
    // finds new room.
    for (auto& [code, letter] : font->_face->Letters) letter.IsPlaced = letter.Region.IsThere = false;
  }
}

}  // namespace engine
