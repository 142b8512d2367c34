/*
 * Owns the one window or offscreen picture, its OpenGL context and the graphics made in it, all in
 * a single ScreenState. Open builds them in that order and Close takes them apart in reverse. Draw
 * composes a frame into the draw list, again when sprites were missing, and leaves the pixels to
 * Graphics::Paint, which runs at once for a window but for a picture may wait until Read. Where
 * graphics is null nothing is drawn, and the other calls check Draws before they touch it.
 */
#include "engine/graphics/Screen.h"

#include <SDL.h>
#include <epoxy/gl.h>
#include <fmt/format.h>

#include <memory>
#include <optional>

#include "engine/base/Log.h"
#include "engine/graphics/Camera.h"
#include "engine/inner/Atlas.h"
#include "engine/inner/Composer.h"
#include "engine/inner/DrawData.h"
#include "engine/inner/Font.h"
#include "engine/inner/Painter.h"

namespace engine {

namespace {

// The width that the art is made for.
constexpr float DesignWidth = 1080;

// Lives exactly as long as the textures of one context. List is built from Atlas, so Atlas must
// stay declared before it.
struct Graphics {
  engine::Atlas Atlas;
  LetterTexture Letters;
  engine::Painter Painter;
  DrawList List{Atlas};
  std::unique_ptr<RenderTarget> Picture;  // stands for the screen where there is no window
  Callback<void()> Overlay;
  bool IsPainted = true;

  // Turns the last frame into pixels. Without a window that waits until somebody wants to see them.
  void Paint() {
    // Starts out true, so a Read before the first Draw paints nothing, and a second Read of the
    // same frame doesn't paint it twice.
    if (IsPainted) return;
    IsPainted = true;
    Font::Upload(Letters);
    Painter.Paint(List, Letters.Id(), Picture ? Picture->Framebuffer() : 0);
    Overlay();
  }
};

struct ScreenState {
  ScreenKind kind = ScreenKind::None;
  Vector2 size{1080, 1920};
  bool startedVideo = false;
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
  std::unique_ptr<Graphics> graphics;
  Screen::Counts counts;
  int contextNumber = 0;

  // The overlay is carried over because it belongs to the caller, not to the context. The old
  // graphics go before the new ones are made, and the number goes up so that others can tell that
  // their textures are gone.
  void MakeGraphics() {
    Callback<void()> overlay = graphics ? graphics->Overlay : nullptr;
    Font::ForgetPictures();
    graphics.reset();
    ++contextNumber;
    graphics = std::make_unique<Graphics>();
    graphics->Overlay = std::move(overlay);
  }
};

ScreenState& TheScreen() {
  // Never deleted, so it can still be used while other statics are destroyed at exit.
  static ScreenState& state = *new ScreenState;
  return state;
}

bool OpenContext(const ScreenSettings& settings) {
  ScreenState& state = TheScreen();
  bool isPicture = settings.Kind == ScreenKind::Picture;
  // Video that somebody else has started is used as it is, and startedVideo stays false so that
  // Close won't shut it down for them.
  if (!SDL_WasInit(SDL_INIT_VIDEO)) {
    // SDL reads the hint while it starts video, so it has to be set before.
    if (isPicture) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
    state.startedVideo = true;
  }

  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);

  uint32_t flags =
      SDL_WINDOW_OPENGL | (isPicture ? SDL_WINDOW_HIDDEN : SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  // A picture has a framebuffer of its own.
  int width = isPicture ? 16 : static_cast<int>(settings.Size.x),
      height = isPicture ? 16 : static_cast<int>(settings.Size.y);
  state.window = SDL_CreateWindow(settings.Title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                  width, height, flags);

  if (state.window) state.context = SDL_GL_CreateContext(state.window);
  if (!state.context) return false;
  // Epoxy gives the version as ten times the major number plus the minor: 30 is 3.0, 32 is 3.2. On
  // failure the window and context are left in the state, where Open's call of Close frees them.
  if (epoxy_gl_version() >= 30) return true;
  SDL_SetError("OpenGL ES 3 is needed, this is %d.%d", epoxy_gl_version() / 10, epoxy_gl_version() % 10);
  return false;
}

void ResizeWindow(SDL_Window* window, Vector2 pixels) {
  int width = 1, height = 1;  // in the system's own units
  SDL_GetWindowSize(window, &width, &height);
  // Turns pixels into window units by the present ratio of the two: where a window 540 units wide
  // has 1080 pixels, a wish for 1080 pixels becomes 540 units.
  Vector2 size = pixels * static_cast<float>(width) / std::max(Screen::Size().x, 1.0f);
  SDL_Rect display;
  if (SDL_GetDisplayUsableBounds(std::max(SDL_GetWindowDisplayIndex(window), 0), &display) == 0) {
    size = {std::min(size.x, static_cast<float>(display.w)), std::min(size.y, static_cast<float>(display.h))};
  }
  SDL_SetWindowSize(window, static_cast<int>(size.x), static_cast<int>(size.y));
  SDL_SetWindowPosition(window, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED);
}

}  // namespace

bool Screen::Open(const ScreenSettings& settings) {
  Close();
  ScreenState& state = TheScreen();
  state.size = settings.Size;
  if (settings.Kind == ScreenKind::None) return true;
  if (!OpenContext(settings)) {
    // The reason is read before Close, whose own SDL calls could replace it.
    Log::Error(fmt::format("nothing can be drawn: {}", SDL_GetError()));
    Close();
    return false;
  }
  // Set only once there is a context. Resize below depends on it: for a Picture, Window() is none,
  // so it makes a render target instead of resizing the hidden window.
  state.kind = settings.Kind;
  state.MakeGraphics();
  if (settings.Kind == ScreenKind::Picture) Resize(settings.Size);
  return true;
}

void Screen::Close() {
  ScreenState& state = TheScreen();
  // The graphics go first, while the context that their textures belong to still exists. An
  // overlay goes with them, so it has to be set again after the next Open.
  state.graphics.reset();
  state.kind = ScreenKind::None;
  if (state.context) SDL_GL_DeleteContext(state.context);
  if (state.window) SDL_DestroyWindow(state.window);
  if (state.startedVideo) SDL_QuitSubSystem(SDL_INIT_VIDEO);
  state.context = nullptr;
  state.window = nullptr;
  state.startedVideo = false;
}

void Screen::Renew() {
  if (!Draws()) return;
  TheScreen().context = SDL_GL_GetCurrentContext();  // the system has made it
  TheScreen().MakeGraphics();
  // New graphics have no Picture yet; Resize makes one at the remembered size.
  if (!Window()) Resize(TheScreen().size);
}

bool Screen::Draws() {
  return TheScreen().graphics != nullptr;
}

SDL_Window* Screen::Window() {
  return TheScreen().kind == ScreenKind::Window ? TheScreen().window : nullptr;
}

Vector2 Screen::Size() {
  if (!Window()) return TheScreen().size;
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(Window(), &width, &height);
  return {static_cast<float>(width), static_cast<float>(height)};
}

void Screen::Resize(Vector2 pixels) {
  if (Window()) return ResizeWindow(Window(), pixels);
  TheScreen().size = pixels;
  if (!Draws()) return;
  auto picture = std::make_unique<RenderTarget>(static_cast<int>(pixels.x), static_cast<int>(pixels.y));
  // The size is read back from the target, since it has whole pixels: a wish for 100.5 would
  // otherwise stay 100.5.
  TheScreen().size = {static_cast<float>(picture->Width()), static_cast<float>(picture->Height())};
  TheScreen().graphics->Picture = std::move(picture);
  // The last frame isn't painted into the new picture; it stays without one until the next Draw.
  TheScreen().graphics->IsPainted = true;
}

void Screen::Draw() {
  if (!Draws()) return;
  Graphics& graphics = *TheScreen().graphics;
  Vector2 size = Size();
  if (size.x < 1 || size.y < 1) return;  // minimised
  // The scale from design pixels to the screen's: 540 pixels across give 0.5.
  graphics.Atlas.BeginFrame(size.x / DesignWidth);
  if (!graphics.Atlas.LoadMore()) return;

  // Sprites that are shown for the first time are brought in, and then it is put together once more.
  for (int attempt = 0; attempt < 3; ++attempt) {
    ComposeFrame(graphics.List, size);
    if (graphics.Atlas.AwaitsMissing()) return;
    if (!graphics.Atlas.LoadMissing()) break;
    if (graphics.Atlas.IsWaiting()) return;
  }

  const DrawList::Parts& parts = graphics.List.GetParts();
  TheScreen().counts = {parts.CountDrawCalls(), parts.QuadCount, graphics.Atlas.PageCount()};
  graphics.IsPainted = false;
  // A picture with a single pass waits for Read, which saves the painting of frames that nobody
  // looks at.
  if (!graphics.Picture || parts.Passes.size() > 1) graphics.Paint();
}

bool Screen::IsWaiting() {
  return Draws() && GetAtlas().IsWaiting();
}

void Screen::Present() {
  if (Window()) SDL_GL_SwapWindow(Window());
}

void Screen::Prepare(const std::vector<const Sprite*>& sprites) {
  if (Draws()) GetAtlas().Prepare(sprites);
}

void Screen::SetOverlay(Callback<void()> paint) {
  if (Draws()) TheScreen().graphics->Overlay = std::move(paint);
}

Bitmap Screen::Read() {
  if (!Draws()) return {};
  TheScreen().graphics->Paint();
  if (TheScreen().graphics->Picture) return TheScreen().graphics->Picture->Read();
  // Framebuffer 0 is the window's own. Its content is undefined after a swap, so this has to come
  // between Draw and Present.
  return ReadFramebuffer(0, static_cast<int>(Size().x), static_cast<int>(Size().y));
}

Screen::Counts Screen::LastFrame() {
  return TheScreen().counts;
}

Atlas& Screen::GetAtlas() {
  return TheScreen().graphics->Atlas;
}

int Screen::Context() {
  return TheScreen().contextNumber;
}

}  // namespace engine
