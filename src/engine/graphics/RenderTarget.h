#pragma once

#include "engine/graphics/Bitmap.h"

namespace engine {

// A picture beside the screen into which a camera draws.
class RenderTarget {
public:
  RenderTarget(int width, int height);  // at most 4096 each
  ~RenderTarget();
  RenderTarget(const RenderTarget&) = delete;
  RenderTarget& operator=(const RenderTarget&) = delete;

  int Width() const { return _width; }
  int Height() const { return _height; }
  Bitmap Read() const;  // what was last drawn; clear before that, and where nothing is drawn at all

  unsigned Framebuffer() const;  // for the engine; 0 where nothing is drawn

private:
  bool IsAlive() const;

  int _width, _height;
  mutable unsigned _framebuffer = 0, _texture = 0;
  mutable int _context = 0;  // to which both belong
};

// A framebuffer's pixels; 0 is the window's.
Bitmap ReadFramebuffer(unsigned framebuffer, int width, int height);

}  // namespace engine
