/*
 * Provides a texture to draw into beside the screen, and reads framebuffers back as bitmaps. The
 * GL objects belong to one context, so Framebuffer makes them anew when that has changed. Ask for
 * the number before each use instead of keeping it.
 */
#include "engine/graphics/RenderTarget.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/graphics/Screen.h"

namespace engine {

RenderTarget::RenderTarget(int width, int height)
    : _width(std::clamp(width, 1, 4096)), _height(std::clamp(height, 1, 4096)) {
  Framebuffer();
}

RenderTarget::~RenderTarget() {
  // After a change of context the old numbers may name other objects in the new one, so they must
  // not be deleted there.
  if (!IsAlive()) return;
  glDeleteFramebuffers(1, &_framebuffer);
  glDeleteTextures(1, &_texture);
}

bool RenderTarget::IsAlive() const {
  return _framebuffer && Screen::Draws() && _context == Screen::Context();
}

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
  // glClear respects the scissor rectangle, and fresh texture storage has undefined contents
  // outside it. The new framebuffer stays bound and the scissor test off.
  glDisable(GL_SCISSOR_TEST);
  glClear(GL_COLOR_BUFFER_BIT);
  return _framebuffer;
}

Bitmap RenderTarget::Read() const {
  if (unsigned framebuffer = Framebuffer()) return ReadFramebuffer(framebuffer, _width, _height);
  // Zeroed bytes: a fully transparent picture of the same size.
  return {_width, _height,
          std::vector<uint8_t>(4 * static_cast<std::size_t>(_width) * static_cast<std::size_t>(_height))};
}

Bitmap ReadFramebuffer(unsigned framebuffer, int width, int height) {
  auto row = 4 * static_cast<std::size_t>(width), rows = static_cast<std::size_t>(height);
  Bitmap bitmap{width, height, std::vector<uint8_t>(row * rows)};
  std::vector<uint8_t>& pixels = bitmap.Pixels;
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  // From the bottom row first and premultiplied to the way of bitmaps.
  for (std::size_t top = 0; top < rows / 2; ++top) {
    std::swap_ranges(&pixels[top * row], &pixels[top * row] + row, &pixels[(rows - 1 - top) * row]);
  }
  for (std::size_t i = 0; i < pixels.size(); i += 4) {
    int alpha = pixels[i + 3];
    // Zero can't be divided by, and full alpha changes nothing.
    if (alpha == 0 || alpha == 255) continue;
    for (std::size_t c = i; c < i + 3; ++c) {
      // Adding half the alpha rounds to nearest: 64 at alpha 128 gives (16320 + 64) / 128 = 128.
      // The limit catches colours brighter than their alpha allows.
      pixels[c] = static_cast<uint8_t>(std::min(255, (pixels[c] * 255 + alpha / 2) / alpha));
    }
  }
  return bitmap;
}

}  // namespace engine
