/*
 * Keeps the list of enabled cameras, maps between world, viewport and pixels, and manages the
 * OpenGL pictures that cameras can draw into. The conversions all rest on PixelRect and
 * WorldToPixels, so a change of viewport, size or target takes effect at the next call. A
 * RenderTarget makes its texture and framebuffer on demand and again when the graphics context has
 * changed. ReadFramebuffer turns what OpenGL holds into a Bitmap's layout.
 */
#include "engine/graphics/Camera.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/app/Device.h"
#include "engine/graphics/Screen.h"

namespace engine {

DESCRIBE(Camera) {
  FIELDS(_orthographicSize, _viewport, _cullingMask, _backgroundColor, _clears, _depth, _isOverlay,
         _overlays);
}

namespace {

std::vector<Camera*>& Enabled() {
  // Is never destroyed, so a camera that is disabled while the program exits can still take itself
  // out.
  static auto& cameras = *new std::vector<Camera*>;
  return cameras;
}

}  // namespace

RenderTarget::RenderTarget(int width, int height)
    : _width(std::clamp(width, 1, 4096)), _height(std::clamp(height, 1, 4096)) {
  Framebuffer();
}

RenderTarget::~RenderTarget() {
  // Names from an earlier context mean nothing in the present one, or belong to something else
  // there, so they are not deleted.
  if (!IsAlive()) return;
  glDeleteFramebuffers(1, &_framebuffer);
  glDeleteTextures(1, &_texture);
}

bool RenderTarget::IsAlive() const {
  return _framebuffer && Screen::Draws() && _context == Screen::Context();
}

// Returns the framebuffer, made anew if there is none in the present context; its former picture
// is lost then and it starts out clear. Making it changes the bound texture and framebuffer, the
// clear colour and the scissor test, and none of these is put back.
unsigned RenderTarget::Framebuffer() const {
  if (IsAlive()) return _framebuffer;
  _framebuffer = 0;
  if (!Screen::Draws()) return 0;
  _context = Screen::Context();
  glGenTextures(1, &_texture);
  glBindTexture(GL_TEXTURE_2D, _texture);
  glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, _width, _height);
  glGenFramebuffers(1, &_framebuffer);
  glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _texture, 0);
  glClearColor(0, 0, 0, 0);
  // The scissor test also limits glClear and would leave part of the new texture undefined.
  glDisable(GL_SCISSOR_TEST);
  glClear(GL_COLOR_BUFFER_BIT);
  return _framebuffer;
}

Bitmap RenderTarget::Read() const {
  if (unsigned framebuffer = Framebuffer()) return ReadFramebuffer(framebuffer, _width, _height);
  return {_width, _height,
          std::vector<uint8_t>(4 * static_cast<std::size_t>(_width) * static_cast<std::size_t>(_height))};
}

Bitmap ReadFramebuffer(unsigned framebuffer, int width, int height) {
  auto row = 4 * static_cast<std::size_t>(width), rows = static_cast<std::size_t>(height);
  Bitmap bitmap{width, height, std::vector<uint8_t>(row * rows)};
  std::vector<uint8_t>& pixels = bitmap.Pixels;
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());

  // OpenGL gives the bottom row first and premultiplied colours, bitmaps the top row and plain ones.
  for (std::size_t top = 0; top < rows / 2; ++top) {
    std::swap_ranges(&pixels[top * row], &pixels[top * row] + row, &pixels[(rows - 1 - top) * row]);
  }
  for (std::size_t i = 0; i < pixels.size(); i += 4) {
    int alpha = pixels[i + 3];
    // Alpha 0 would divide by zero, and 255 changes nothing.
    if (alpha == 0 || alpha == 255) continue;
    for (std::size_t c = i; c < i + 3; ++c) {
      // Adding half the alpha rounds to the nearest: 64 at alpha 128 gives (16320 + 64) / 128 =
      // 128. The limit catches colours brighter than their alpha.
      pixels[c] = static_cast<uint8_t>(std::min(255, (pixels[c] * 255 + alpha / 2) / alpha));
    }
  }
  return bitmap;
}

const std::vector<Camera*>& Camera::All() {
  return Enabled();
}

Camera* Camera::Main() {
  for (Camera* camera : Enabled()) {
    if (!camera->IsOverlay()) return camera;
  }
  return nullptr;
}

bool Camera::IsOverlay() const {
  if (_isOverlay) return true;
  // Searches the enabled cameras only, so a camera stops being an overlay when its base is
  // disabled, unless its own flag is set.
  return std::any_of(Enabled().begin(), Enabled().end(), [this](const Camera* base) {
    return base != this &&
           std::find(base->_overlays.begin(), base->_overlays.end(), this) != base->_overlays.end();
  });
}

void Camera::OnEnable() {
  Enabled().push_back(this);
}
void Camera::OnDisable() {
  std::erase(Enabled(), this);
}

Vector2 Camera::PictureSize() const {
  if (!_target) return Device::ScreenSize();
  return {static_cast<float>(_target->Width()), static_cast<float>(_target->Height())};
}

Rect Camera::PixelRect() const {
  Vector2 size = PictureSize();
  return {_viewport.x * size.x, _viewport.y * size.y, _viewport.width * size.x, _viewport.height * size.y};
}

float Camera::Aspect() const {
  Rect pixels = PixelRect();
  return pixels.height > 0 ? pixels.width / pixels.height : 1;
}

Rect Camera::WorldRect() const {
  // The size is half the height: 5 at an aspect of 2 gives a rectangle 20 wide and 10 high.
  Vector2 half{_orthographicSize * Aspect(), _orthographicSize}, center = Owner()->Position().XY();
  return {center.x - half.x, center.y - half.y, 2 * half.x, 2 * half.y};
}

// One scale serves both axes, and the offset puts the camera's position at the viewport's centre.
// With 1080 pixels and a size of 5 the scale is 108; for a camera at x 2 and a centre at 960 the
// offset is 960 - 216 = 744, so x 2 lands on 960 again. A size of 0 sends every point to the
// centre.
Matrix Camera::WorldToPixels() const {
  Rect pixels = PixelRect();
  float scale = _orthographicSize > 0 ? pixels.height / (2 * _orthographicSize) : 0;
  Vector2 offset = pixels.Center() - Owner()->Position().XY() * scale;
  return {scale, 0, offset.x, 0, scale, offset.y};
}

Vector2 Camera::WorldToScreen(Vector3 point) const {
  return WorldToPixels().Apply(point.XY());
}
Vector3 Camera::ScreenToWorld(Vector2 pixels) const {
  return WorldToPixels().Inverse().Apply(pixels);
}

Vector2 Camera::WorldToViewport(Vector3 point) const {
  Rect pixels = PixelRect();
  if (pixels.width <= 0 || pixels.height <= 0) return {};
  // Measured from the viewport's corner, so 0 to 1 spans the viewport and not the whole picture.
  Vector2 way = WorldToScreen(point) - Vector2{pixels.x, pixels.y};
  return {way.x / pixels.width, way.y / pixels.height};
}
Vector3 Camera::ViewportToWorld(Vector2 part) const {
  Rect pixels = PixelRect();
  return ScreenToWorld({pixels.x + part.x * pixels.width, pixels.y + part.y * pixels.height});
}

}  // namespace engine
