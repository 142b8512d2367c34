/*
 * Turns names into sprites and keeps them in one Library behind one lock. Find composes a name's
 * drawing from the sources, reuses the plain sprite where a skin changes nothing, and remembers
 * the answer, even a failure. FromImage adds sprites from image bytes without entering their
 * names. SpriteLibrary gives access by Id to the hash and bitmap, and composes a sprite's drawing
 * anew from its name.
 */
#include "engine/graphics/Sprite.h"

#include <fmt/format.h>

#include <deque>
#include <mutex>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/inner/SpriteSources.h"
#include "engine/inner/SpriteTexels.h"

namespace engine {

namespace {

// Sprites stay for the process' life, since anybody may keep a pointer to one. Their names are forgotten with
// the assets.
struct Library {
  // Not recursive: code that holds it may call Library's methods but not Sprite::FindAsset or the
  // others that lock.
  std::mutex Lock;
  // A deque, because adding at its end leaves earlier sprites where they are and pointers to them
  // good.
  std::deque<Sprite> Sprites;  // by Id
  std::vector<std::shared_ptr<const Bitmap>> Bitmaps;
  std::vector<uint64_t> Hashes;   // of their drawings
  TextMap<const Sprite*> ByName;  // with none for those that aren't there
  // Shared, so that DrawingOf can go on composing outside the lock after forgetNames has let go of
  // it.
  std::shared_ptr<const SpriteSources> Sources;

  const SpriteSources& GetSources() {
    if (!Sources) Sources = std::make_shared<SpriteSources>();
    return *Sources;
  }
  const Sprite* Find(std::string_view name);
  // The three lists grow together, so that an Id is the index into each of them.
  Sprite& Add(std::string name, std::shared_ptr<const Bitmap> bitmap = nullptr) {
    Sprite& sprite = Sprites.emplace_back();
    sprite.Name = std::move(name);
    sprite.Id = static_cast<int>(Sprites.size()) - 1;
    Bitmaps.push_back(std::move(bitmap));
    Hashes.push_back(0);
    return sprite;
  }
};

Library& TheLibrary() {
  static Library library;
  return library;
}

// Needs the final Size, Pivot and PixelsPerUnit. A size of 135 by 270 at 135 per unit with the
// pivot in the middle gives {-0.5, -1, 1, 2}.
void PlaceInWorld(Sprite& sprite) {
  Vector2 size = sprite.SizeInWorld();
  sprite.InWorld = {-size.x * sprite.Pivot.x, -size.y * sprite.Pivot.y, size.x, size.y};
}

const Sprite* Library::Find(std::string_view name) {
  auto known = ByName.find(name);
  if (known != ByName.end()) return known->second;

  std::string error;
  std::optional<SvgDrawing> drawing = GetSources().Compose(name, error);
  const Sprite* result = nullptr;
  if (drawing) {
    const uint64_t hash = drawing->Hash();
    // What a skin's colours don't change, such as eyes, is the same sprite.
    const std::string_view plainName = SpriteSources::PlainName(name);
    const Sprite* plain = plainName == name ? nullptr : Find(plainName);
    if (plain && Hashes[static_cast<std::size_t>(plain->Id)] == hash) {
      result = plain;
    } else {
      Sprite& sprite = Add(std::string(name));
      // This is the new sprite's own entry, since the search for the plain one, which may add
      // sprites too, is over by now.
      Hashes.back() = hash;
      sprite.Size = drawing->Size;
      sprite.Corner = {drawing->ViewBox.x, drawing->ViewBox.y};
      Sources->FillIn(sprite);
      PlaceInWorld(sprite);
      result = &sprite;
    }
  } else {
    Log::Error(fmt::format("sprite {}: {}", name, error));
  }
  // A failure is kept as null, so the next call finds it above and doesn't log again.
  ByName.emplace(name, result);
  return result;
}

// Sprites, Bitmaps and Hashes stay, so old pointers and Ids hold. A plain name that is asked for
// afterwards gets a new sprite with a new Id.
const AssetState forgetNames([] {
  std::lock_guard lock(TheLibrary().Lock);
  TheLibrary().ByName.clear();
  TheLibrary().Sources.reset();
});
const ProcessState forgetMissingSprites([] {
  std::lock_guard lock(TheLibrary().Lock);
  std::erase_if(TheLibrary().ByName, [](const auto& entry) { return !entry.second; });
});

}  // namespace

const Sprite* Sprite::FindAsset(std::string_view name) {
  std::lock_guard lock(TheLibrary().Lock);
  return TheLibrary().Find(name);
}

bool Sprite::Exists(std::string_view name) {
  Library& library = TheLibrary();
  std::lock_guard lock(library.Lock);
  auto known = library.ByName.find(name);
  // What Find has learnt goes first: a name that couldn't be composed doesn't exist, even if the
  // sources list it.
  return known != library.ByName.end() ? known->second != nullptr : library.GetSources().Has(name);
}

namespace {
template <class GetNames>
std::vector<const Sprite*> FindAll(GetNames getNames) {
  std::vector<std::string> names;
  {
    // Held only while the names are gathered, because FindAsset below takes the same lock.
    std::lock_guard lock(TheLibrary().Lock);
    names = getNames(TheLibrary().GetSources());
  }
  std::vector<const Sprite*> sprites;
  for (const std::string& name : names) {
    if (const Sprite* sprite = Sprite::FindAsset(name)) sprites.push_back(sprite);
  }
  return sprites;
}
}  // namespace

std::vector<const Sprite*> Sprite::WithPrefix(std::string_view prefix) {
  return FindAll([prefix](const SpriteSources& sources) { return sources.WithPrefix(prefix); });
}
std::vector<const Sprite*> Sprite::InFolder(std::string_view folder) {
  return FindAll([folder](const SpriteSources& sources) { return sources.InFolder(folder); });
}

const Sprite* Sprite::FromImage(std::string_view bytes, std::string name) {
  std::optional<Bitmap> bitmap = Bitmap::FromImage(bytes);
  if (!bitmap) return nullptr;
  Library& library = TheLibrary();
  std::lock_guard lock(library.Lock);
  // Read before the bitmap is moved away in the next line.
  Vector2 size{static_cast<float>(bitmap->Width), static_cast<float>(bitmap->Height)};
  Sprite& sprite = library.Add(std::move(name), std::make_shared<const Bitmap>(std::move(*bitmap)));
  sprite.Size = size;
  PlaceInWorld(sprite);
  return &sprite;
}

std::optional<SvgDrawing> SpriteLibrary::DrawingOf(const Sprite& sprite, std::string& error) {
  std::shared_ptr<const SpriteSources> sources;
  {
    std::lock_guard lock(TheLibrary().Lock);
    TheLibrary().GetSources();
    sources = TheLibrary().Sources;
  }
  return sources->Compose(sprite.Name, error);
}

std::vector<std::string> SpriteLibrary::AllNames() {
  std::lock_guard lock(TheLibrary().Lock);
  return TheLibrary().GetSources().WithPrefix("");
}

const Sprite* SpriteLibrary::Known(int id) {
  std::lock_guard lock(TheLibrary().Lock);
  const std::deque<Sprite>& sprites = TheLibrary().Sprites;
  // A negative Id becomes a huge number in the cast and so gives none as well.
  return static_cast<std::size_t>(id) < sprites.size() ? &sprites[static_cast<std::size_t>(id)] : nullptr;
}

uint64_t SpriteLibrary::HashOf(const Sprite& sprite) {
  std::lock_guard lock(TheLibrary().Lock);
  return TheLibrary().Hashes[static_cast<std::size_t>(sprite.Id)];
}

std::shared_ptr<const Bitmap> SpriteLibrary::BitmapOf(const Sprite& sprite) {
  std::lock_guard lock(TheLibrary().Lock);
  // Null for sprites that are composed from a drawing; only FromImage stores a bitmap.
  return TheLibrary().Bitmaps[static_cast<std::size_t>(sprite.Id)];
}

}  // namespace engine
