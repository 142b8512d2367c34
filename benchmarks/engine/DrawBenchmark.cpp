/*
 * Compares the processor time for preparing 10,000 moving sprites in the engine with that of SDL's
 * renderer. OurSprites and SdlSprites move the same Crowd, and CrossingSprites gives each sprite a
 * path of its own, with or without a changing sort order. Each loop measures the thread's
 * processor time itself and hands it over with SetIterationTime, which is why the registrations
 * ask for manual time. What lies outside the two clock readings, such as moving the crowd or
 * flushing SDL, isn't counted.
 */
#include <SDL.h>
#include <benchmark/benchmark.h>

#include <cmath>
#include <ctime>
#include <vector>

#include "engine/app/Device.h"
#include "engine/base/Random.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/inner/Atlas.h"
#include "engine/inner/Composer.h"
#include "engine/inner/DrawData.h"
#include "engine/scene/World.h"

// How long the processor works until all vertices of a frame lie ready for the graphics driver: 10,000
// sprites that have moved since the last frame.
//
// The target: at most half of what SDL's renderer takes for the same with batching, in at most a few draw
// calls.
namespace engine {
namespace {

constexpr int SpriteCount = 10000;
const Vector2 ScreenSize{540, 960};

// Counts only time in which this thread runs, so waiting and the work of other threads don't show.
// 2 s and 500,000,000 ns give 2.5.
double ThreadSeconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

// Each sprite circles around its own place.
struct Crowd {
  std::vector<Vector2> Places;
  Vector2 Step;

  Crowd() {
    for (int i = 0; i < SpriteCount; ++i) {
      // A grid of 100 by 100: sprite 250 is in column 50 of row 2, at about (0, -5.76).
      Places.push_back(
          {0.07f * static_cast<float>(i % 100) - 3.5f, 0.12f * static_cast<float>(i / 100) - 6.0f});
    }
  }
  // Sets the one offset that all sprites share, so it must run before At is asked for a frame's
  // places. A full circle takes about 63 frames.
  void MoveOn(int frame) {
    float turn = static_cast<float>(frame) * 0.1f;
    Step = {0.1f * std::cos(turn), 0.1f * std::sin(turn)};
  }
  Vector2 At(std::size_t sprite) const { return Places[sprite] + Step; }
};

void OurSprites(benchmark::State& state) {
  ResetProcessState();
  Screen::Open({ScreenKind::Picture, "", ScreenSize});
  Device::SetScreen(ScreenSize);
  SceneObject::Create("Camera")->AddComponent<Camera>()->SetOrthographicSize(7.1f);
  std::vector<SceneObject*> sprites;
  const char* names[] = {"slime", "bat", "fx_star", "icon_gold"};
  for (int i = 0; i < SpriteCount; ++i) {
    sprites.push_back(SceneObject::Create("Sprite"));
    sprites.back()->SetLocalScale(0.3f);
    sprites.back()->AddComponent<SpriteRenderer>()->SetSprite(Sprite::FindAsset(names[i % 4]));
  }
  // Draws once before measuring, so what this does for the first time stays out of the results.
  Screen::Draw();
  DrawList list(Screen::GetAtlas());
  Crowd crowd;
  int frame = 0;
  for (auto _ : state) {
    crowd.MoveOn(++frame);
    // Moving is left out of the measured time here, while CrossingSprites includes it.
    for (std::size_t i = 0; i < SpriteCount; ++i) sprites[i]->SetLocalPosition(crowd.At(i));
    double start = ThreadSeconds();
    ComposeFrame(list, ScreenSize);
    state.SetIterationTime(ThreadSeconds() - start);
  }
  state.counters["sprites"] = list.GetParts().QuadCount;
  state.counters["draw calls"] = static_cast<double>(list.GetParts().Batches.size());
  ResetProcessState();
  Screen::Close();
}
BENCHMARK(OurSprites)->Unit(benchmark::kMicrosecond)->UseManualTime()->Iterations(500);

// Each goes its own way, and who stands lower is drawn in front: the order is new in each frame.
void CrossingSprites(benchmark::State& state) {
  ResetProcessState();
  Screen::Open({ScreenKind::Picture, "", ScreenSize});
  Device::SetScreen(ScreenSize);
  SceneObject::Create("Camera")->AddComponent<Camera>()->SetOrthographicSize(7.1f);
  std::vector<SpriteRenderer*> sprites;
  RandomGenerator random(1);
  std::vector<Vector2> places, ways;
  for (int i = 0; i < SpriteCount; ++i) {
    SceneObject* object = SceneObject::Create("Sprite");
    object->SetLocalScale(0.3f);
    sprites.push_back(object->AddComponent<SpriteRenderer>());
    sprites.back()->SetSprite(Sprite::FindAsset("slime"));
    places.push_back({random.Range(-4.0f, 4.0f), random.Range(-7.0f, 7.0f)});
    ways.push_back({random.Range(-1.0f, 1.0f), random.Range(-1.0f, 1.0f)});
  }
  Screen::Draw();
  DrawList list(Screen::GetAtlas());
  for (auto _ : state) {
    double start = ThreadSeconds();
    for (std::size_t i = 0; i < SpriteCount; ++i) {
      places[i] += ways[i] * (1.0f / 60);
      // Turns back a sprite that has crossed the edge. At 0.6 per second it goes from 3.995 to
      // 4.005, and the next frame brings it back to 3.995, where it isn't turned again.
      if (std::abs(places[i].x) > 4) ways[i].x = -ways[i].x;
      if (std::abs(places[i].y) > 7) ways[i].y = -ways[i].y;
      sprites[i]->Owner()->SetLocalPosition(places[i]);
      // The lower sprite gets the higher order: y = 2 gives -200 and y = -3 gives 300.
      if (state.range(0)) sprites[i]->SetSortingOrder(static_cast<int>(places[i].y * -100));
    }
    ComposeFrame(list, ScreenSize);
    state.SetIterationTime(ThreadSeconds() - start);
  }
  ResetProcessState();
  Screen::Close();
}
BENCHMARK(CrossingSprites)
    ->ArgName("sorted")
    ->Arg(0)
    ->Arg(1)
    ->Unit(benchmark::kMicrosecond)
    ->UseManualTime()
    ->Iterations(500);

// The same through SDL: a call for each sprite, which SDL puts together itself, or one call for all.
void SdlSprites(benchmark::State& state) {
  const bool oneCall = state.range(0);
  // The hints must be set before the video subsystem starts and the renderer is created, since SDL
  // reads them then.
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
  SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
  SDL_InitSubSystem(SDL_INIT_VIDEO);
  SDL_Window* window = SDL_CreateWindow("", 0, 0, 540, 960, SDL_WINDOW_HIDDEN | SDL_WINDOW_OPENGL);
  SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, 0);
  SDL_Texture* texture =
      SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, 256, 256);
  const SDL_Rect corner{0, 0, 1, 1};  // nothing needs to become pixels
  SDL_RenderSetClipRect(renderer, &corner);
  std::vector<SDL_Vertex> vertices(4 * SpriteCount);
  std::vector<int> indices;
  for (int i = 0; i < SpriteCount; ++i) {
    // Two triangles per sprite that share a diagonal; sprite 1 gets 4, 5, 6, 4, 6, 7.
    for (int index : {0, 1, 2, 0, 2, 3}) indices.push_back(4 * i + index);
  }
  Crowd crowd;
  int frame = 0;
  for (auto _ : state) {
    crowd.MoveOn(++frame);
    double start = ThreadSeconds();
    for (std::size_t i = 0; i < SpriteCount; ++i) {
      Vector2 place = crowd.At(i);
      // 67.6 pixels per unit is 480 / 7.1, half the window's height over the camera size used
      // above. SDL's y grows downwards, hence the minus: (1, -1) lands at (337.6, 547.6).
      float x = 270 + place.x * 67.6f, y = 480 - place.y * 67.6f, half = 20;
      SDL_Vertex* v = &vertices[4 * i];
      const SDL_Color white{255, 255, 255, 255};
      v[0] = {{x - half, y + half}, white, {0, 1}};
      v[1] = {{x + half, y + half}, white, {1, 1}};
      v[2] = {{x + half, y - half}, white, {1, 0}};
      v[3] = {{x - half, y - half}, white, {0, 0}};
      // The first six indices are 0, 1, 2, 0, 2, 3. They count from v, so the same six serve every
      // sprite.
      if (!oneCall) SDL_RenderGeometry(renderer, texture, v, 4, indices.data(), 6);
    }
    if (oneCall) {
      SDL_RenderGeometry(renderer, texture, vertices.data(), 4 * SpriteCount, indices.data(),
                         6 * SpriteCount);
    }
    state.SetIterationTime(ThreadSeconds() - start);
    // Hands the queued commands to the driver after the clock was read, and keeps them from piling
    // up over the frames.
    SDL_RenderFlush(renderer);
  }
  SDL_DestroyTexture(texture);
  SDL_DestroyRenderer(renderer);
  SDL_DestroyWindow(window);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}
BENCHMARK(SdlSprites)
    ->ArgName("one call")
    ->Arg(0)
    ->Arg(1)
    ->Unit(benchmark::kMicrosecond)
    ->UseManualTime()
    ->Iterations(500);

}  // namespace
}  // namespace engine
