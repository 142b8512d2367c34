/*
 * Turns sprite orders into texels with premultiplied alpha, from a bitmap, from the cache or by
 * rasterizing SVG text with SDL_image. A SpriteJob carries one order through this on whatever
 * thread it runs; DrawSprites shares jobs among threads, then logs errors and writes cache files
 * on the calling one. Ahead runs jobs in the background before they are ordered, and DrawSprites
 * takes them from there. Its list has no lock, so calls of Wish, Take and Forget must not overlap.
 * In a browser's page, drawings that the cache lacks can go to Page instead, and AwaitSprites says
 * whether to wait for them.
 */
#include "engine/inner/SpriteTexels.h"

#include <SDL_image.h>
#include <fmt/format.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstring>
#include <future>
#include <optional>
#include <thread>
#include <utility>

#include "engine/base/Background.h"
#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/data/Assets.h"
#include "engine/inner/Page.h"
#include "engine/inner/SpriteTexelsCache.h"

namespace engine {

namespace {

using Texels = std::vector<uint32_t>;  // red in the lowest byte

// Divides by 255, rounded.
uint32_t Multiply(uint32_t value, uint32_t alpha) {
  // Holds for factors up to 255. 200 * 128 gives 25728 with the 128 added, then 25828 >> 8 = 100,
  // where the exact quotient is 100.39.
  uint32_t product = value * alpha + 128;
  return (product + (product >> 8)) >> 8;
}

void Premultiply(Texels& texels) {
  for (uint32_t& texel : texels) {
    uint32_t alpha = texel >> 24;
    if (alpha == 255) continue;
    texel = alpha << 24 | Multiply(texel >> 16 & 255, alpha) << 16 | Multiply(texel >> 8 & 255, alpha) << 8 |
            Multiply(texel & 255, alpha);
  }
}

// Each target texel is the mean of the source area that it covers.
Texels FromBitmap(const Bitmap& bitmap, int width, int height) {
  Texels source(static_cast<std::size_t>(bitmap.Width) * bitmap.Height);
  std::memcpy(source.data(), bitmap.Pixels.data(), 4 * source.size());
  // Has to come before the averaging, so that the colour of transparent texels has no weight in
  // the mean.
  Premultiply(source);
  if (width == bitmap.Width && height == bitmap.Height) return source;
  Texels result(static_cast<std::size_t>(width) * height);
  for (int y = 0; y < height; ++y) {
    // The rows from top up to, but without, bottom. From 4 rows to 2, y = 1 covers rows 2 and 3.
    // When enlarging, both ends can fall on the same row; top + 1 then keeps one row in, and the
    // count below from being 0.
    int top = y * bitmap.Height / height, bottom = std::max(top + 1, (y + 1) * bitmap.Height / height);
    for (int x = 0; x < width; ++x) {
      int left = x * bitmap.Width / width, right = std::max(left + 1, (x + 1) * bitmap.Width / width);
      uint32_t sum[4] = {};
      for (int sy = top; sy < bottom; ++sy) {
        for (int sx = left; sx < right; ++sx) {
          uint32_t texel = source[static_cast<std::size_t>(sy) * bitmap.Width + sx];
          for (int i = 0; i < 4; ++i) sum[i] += texel >> 8 * i & 255;
        }
      }
      uint32_t count = static_cast<uint32_t>((bottom - top) * (right - left)), texel = 0;
      for (int i = 0; i < 4; ++i) texel |= (sum[i] + count / 2) / count << 8 * i;
      result[static_cast<std::size_t>(y) * width + x] = texel;
    }
  }
  return result;
}

// One sprite on its way. Nothing here logs or writes: it runs on any thread.
struct SpriteJob {
  SpriteOrder Order;
  std::string CachePath;
  uint64_t Source = 0;  // tells its drawing, in that size, from others
  std::string Text;     // of its drawing
  std::string Error, NewCacheFile;
  SpriteTexels Result;

  explicit SpriteJob(const SpriteOrder& order)
      : Order(order),
        CachePath(SpriteCache::PathOf(order)),
        Source(SourceOf(SpriteLibrary::HashOf(*order.Sprite))) {}
  // The size goes into the hash, so one drawing in two sizes has two different sources.
  uint64_t SourceOf(uint64_t drawing) const {
    const int size[2] = {Order.Width, Order.Height};
    return HashBytes(size, sizeof size, drawing);
  }
  bool IsDone() const { return Result.Width > 0; }
  void ReadText();
  void Run();
  Texels Draw();
};

// Does nothing for a bitmap or if the text is there already. Wish calls it before a job goes into
// the background, so that Draw finds the text ready. On failure Text stays empty and Error has the
// reason.
void SpriteJob::ReadText() {
  if (!Text.empty() || SpriteLibrary::BitmapOf(*Order.Sprite)) return;
  std::optional<SvgDrawing> drawing = SpriteLibrary::DrawingOf(*Order.Sprite, Error);
  if (!drawing) return;
  Text = drawing->ToText(Order.Width, Order.Height);
  Source = SourceOf(drawing->Hash());  // its file may be another by now
}

Texels SpriteJob::Draw() {
  if (std::shared_ptr<const Bitmap> bitmap = SpriteLibrary::BitmapOf(*Order.Sprite)) {
    return FromBitmap(*bitmap, Order.Width, Order.Height);
  }
  ReadText();
  if (Text.empty()) return {};
  Texels texels = DrawSvg(Text, Order.Width, Order.Height, Error);
  // In a browser's page, its helpers write the cache files.
  if (!texels.empty() && !Page::IsHere) NewCacheFile = SpriteCache::Pack(Source, texels);
  return texels;
}

// A bitmap is scaled anew each time, past the cache; a drawing is made if the cache has none for
// this Source. Margins and levels are added after either way, as the cache file is packed from the
// bare picture.
void SpriteJob::Run() {
  Result = NewTexels(Order.Width, Order.Height);
  if (SpriteLibrary::BitmapOf(*Order.Sprite) || !SpriteCache::Read(CachePath, Source, Result)) {
    PutPicture(Draw(), Result);
  }
  AddMarginsAndLevels(Result);
}

}  // namespace

std::vector<uint32_t> DrawSvg(const std::string& text, int width, int height, std::string& error) {
  SDL_RWops* file = SDL_RWFromConstMem(text.data(), static_cast<int>(text.size()));
  std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(IMG_LoadSVG_RW(file), SDL_FreeSurface);
  SDL_RWclose(file);
  if (!surface || surface->w != width || surface->h != height || surface->format->BytesPerPixel != 4) {
    error = surface ? "it has another size than it says" : SDL_GetError();
    return {};
  }
  Texels texels(static_cast<std::size_t>(width) * height);
  // Row by row, since the surface's pitch may be longer than the row's texels.
  for (int y = 0; y < height; ++y) {
    std::memcpy(&texels[static_cast<std::size_t>(y) * width],
                static_cast<const char*>(surface->pixels) + y * surface->pitch,
                4 * static_cast<std::size_t>(width));
  }
  // Swaps red and blue, to have red in the lowest byte: 0xFF112233 becomes 0xFF332211.
  if (surface->format->Rmask != 0xFF) {
    for (uint32_t& texel : texels) {
      texel = (texel & 0xFF00FF00) | (texel & 0xFF) << 16 | (texel >> 16 & 0xFF);
    }
  }
  Premultiply(texels);
  return texels;
}

namespace {

// Draws sprites before anybody has ordered them, one after the other.
class Ahead {
public:
  static Ahead& Here() {
    static Ahead& ahead = *new Ahead;
    return ahead;
  }

  // Earlier wishes that aren't in this list are forgotten, or not even begun.
  void Wish(const std::vector<SpriteOrder>& orders) {
    for (const auto& item : _items) {
      item->IsWanted = std::find(orders.begin(), orders.end(), item->Job.Order) != orders.end();
    }
    // An unfinished item must stay even if unwanted, because the background work still holds a
    // pointer to it. A finished one goes if it is unwanted, or if it was passed over while
    // unwanted and so has no result; wished for again, it is added anew below.
    std::erase_if(_items, [](const auto& item) {
      return item->IsFinished() && !(item->IsWanted && item->Job.IsDone());
    });
    // Plain pointers hold while _items grows, since the items themselves stay where they are. An
    // order that occurs twice is found the second time and added once.
    std::vector<Item*> added;
    for (const SpriteOrder& order : orders) {
      if (Find(order) != _items.end()) continue;
      added.push_back(_items.emplace_back(std::make_unique<Item>(order)).get());
      added.back()->Job.ReadText();
    }
    if (added.empty()) return;
    _work = InBackground([added, before = std::move(_work)]() mutable {
      if (before.valid()) std::exchange(before, {}).wait();  // kept, it would keep all those before it
      for (Item* item : added) {
        if (item->IsWanted) item->Job.Run();
        std::promise<void>(std::move(item->Finished)).set_value();  // its item may be gone at once
      }
    });
  }
  // The finished job, or a new one.
  SpriteJob Take(const SpriteOrder& order) {
    auto found = Find(order);
    if (found == _items.end()) return SpriteJob(order);
    (*found)->End.wait();
    // After the wait above, the worker no longer touches the job. It may come back undone, if it
    // was unwanted when its turn came; DrawSprites then runs it.
    SpriteJob job = std::move((*found)->Job);
    _items.erase(found);
    return job;
  }
  // The empty wish lets the worker pass over what it hasn't begun. Clearing must wait for the work
  // to end, as that still points to the items.
  void Forget() {
    Wish({});
    if (_work.valid()) _work.wait();
    _items.clear();
  }

private:
  struct Item {
    SpriteJob Job;
    std::promise<void> Finished;
    // Must be declared after Finished, which has to exist when this takes its future.
    std::future<void> End = Finished.get_future();
    std::atomic<bool> IsWanted = true;

    explicit Item(const SpriteOrder& order) : Job(order) {}
    bool IsFinished() const { return End.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }
  };
  std::vector<std::unique_ptr<Item>>::iterator Find(const SpriteOrder& order) {
    return std::find_if(_items.begin(), _items.end(),
                        [&](const auto& item) { return item->Job.Order == order; });
  }

  std::vector<std::unique_ptr<Item>> _items;
  std::future<void> _work;  // on the last of them
};

const ProcessState forgetAhead([] { Ahead::Here().Forget(); });

}  // namespace

std::string SpriteFile(const std::string& text, int width, int height, uint64_t source) {
  std::string error;
  Texels texels = DrawSvg(text, width, height, error);
  return texels.empty() ? "" : SpriteCache::Pack(source, texels);
}

namespace {

// What the page's helpers could draw, if the cache lacks it: the file there, and its drawing.
std::optional<std::pair<std::string, Page::Drawing>> FindUndrawn(const SpriteOrder& order) {
  SpriteJob job(order);
  // Answers none also for a sprite without text, be it a bitmap or a faulty drawing; that is left
  // to DrawSprites.
  if (SpriteCache::Has(job.CachePath, job.Source)) return std::nullopt;
  job.ReadText();
  if (job.Text.empty()) return std::nullopt;
  return {{job.CachePath, {std::move(job.Text), job.Source, order.Width, order.Height}}};
}

}  // namespace

void DrawSpritesAhead(const std::vector<SpriteOrder>& orders) {
  if constexpr (!Page::IsHere) return Ahead::Here().Wish(orders);
  for (const SpriteOrder& order : orders) {
    if (const auto undrawn = FindUndrawn(order)) Page::DrawSprite(undrawn->first, undrawn->second, false);
  }
}

// Looks at orders from the back for about 4 ms and removes those it has looked at, so a caller can
// come again with the rest. It answers true while orders are left or Page still has one to wait
// for. If all are looked at and at most 40,000 texels are missing, such as four icons of 100 by
// 100, it answers false and leaves them to DrawSprites.
bool AwaitSprites(std::vector<SpriteOrder>& orders) {
  if constexpr (!Page::IsHere) return false;
  constexpr int QuicklyDrawn = 40'000;  // texels: a few icons are here sooner than a helper answers
  const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(4);
  std::vector<std::pair<std::string, Page::Drawing>> undrawn;
  int texels = 0;
  while (!orders.empty() && std::chrono::steady_clock::now() < end) {
    if (auto found = FindUndrawn(orders.back())) {
      texels += found->second.Width * found->second.Height;
      undrawn.push_back(std::move(*found));
    }
    orders.pop_back();
  }
  if (orders.empty() && texels <= QuicklyDrawn) return false;
  bool isWaiting = !orders.empty();
  // Unlike ||, |= calls DrawSprite for each drawing, even when the answer is already true.
  for (const auto& [path, drawing] : undrawn) isWaiting |= Page::DrawSprite(path, drawing, true);
  return isWaiting;
}

std::vector<SpriteTexels> DrawSprites(const std::vector<SpriteOrder>& orders) {
  std::vector<SpriteJob> jobs;
  for (const SpriteOrder& order : orders) jobs.push_back(Ahead::Here().Take(order));
  std::atomic<std::size_t> next = 0;
  auto work = [&] {
    // The shared counter gives each index to one thread, so no two work on the same job.
    for (std::size_t i; (i = next++) < jobs.size();) {
      if (!jobs[i].IsDone()) jobs[i].Run();
    }
  };
  {
    // One helper for every four jobs, up to 4 and no more than the hardware has threads: 3 jobs
    // get none, 10 get two. The calling thread works too, so the jobs get done even without
    // helpers.
    std::size_t count = std::min<std::size_t>({jobs.size() / 4, std::thread::hardware_concurrency(), 4});
    std::vector<std::future<void>> helpers;  // which are waited for at the end
    for (std::size_t i = 0; i < count; ++i) helpers.push_back(InBackground(work));
    work();
  }

  static bool cacheWorks = true;  // told once if it doesn't
  std::vector<SpriteTexels> results;
  for (SpriteJob& job : jobs) {
    // Jobs neither log nor write, so both happen here, after the threads are through. A sprite
    // with an error still gets its place in the results, which keep the order of the orders.
    if (!job.Error.empty()) Log::Error(fmt::format("sprite {}: {}", job.Order.Sprite->Name, job.Error));
    if (cacheWorks && !job.NewCacheFile.empty())
      cacheWorks = SpriteCache::Write(job.CachePath, job.NewCacheFile);
    results.push_back(std::move(job.Result));
  }
  return results;
}

}  // namespace engine
