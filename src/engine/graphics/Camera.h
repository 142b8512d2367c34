#pragma once

#include <vector>

#include "engine/graphics/Bitmap.h"
#include "engine/scene/SceneObject.h"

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

  // For the engine; 0 where nothing is drawn.
  unsigned Framebuffer() const;
  unsigned Texture() const { return _texture; }

private:
  bool IsAlive() const;

  int _width, _height;
  mutable unsigned _framebuffer = 0, _texture = 0;
  mutable int _context = 0;  // the graphics context in which both were made
};

// A framebuffer's pixels; 0 is the window's.
Bitmap ReadFramebuffer(unsigned framebuffer, int width, int height);

// Looks straight at the plane. Its object's position is the picture's centre; z plays no part.
//
// Screen points are pixels, (0, 0) at the lower left. The viewport is the part of the screen that it fills, 0
// to 1.
class Camera : public Component {
  COMPONENT(Camera)
public:
  static Camera* Main();                     // the first enabled camera that is no overlay
  static const std::vector<Camera*>& All();  // enabled ones

  float OrthographicSize() const { return _orthographicSize; }  // half the visible height
  void SetOrthographicSize(float size) { _orthographicSize = size; }
  float Aspect() const;
  Rect Viewport() const { return _viewport; }
  void SetViewport(Rect viewport) { _viewport = viewport; }
  Rect PixelRect() const;
  Rect WorldRect() const;                                // what it sees
  uint32_t CullingMask() const { return _cullingMask; }  // a bit per object layer
  Color BackgroundColor() const { return _backgroundColor; }
  void SetBackgroundColor(Color color) { _backgroundColor = color; }
  // Whether it fills its viewport with the background colour first. An overlay never does.
  bool Clears() const { return _clears && !IsOverlay(); }
  int Depth() const { return _depth; }  // lower ones draw first

  Matrix WorldToPixels() const;
  Vector2 WorldToScreen(Vector3 point) const;
  Vector3 ScreenToWorld(Vector2 pixels) const;  // at z 0
  Vector2 WorldToViewport(Vector3 point) const;
  Vector3 ViewportToWorld(Vector2 part) const;

  // Overlay cameras draw over their base, in order, and only while a base has them. A camera that a base
  // has is an overlay, whatever its own flag says.
  bool IsOverlay() const;
  void SetOverlay(bool isOverlay) { _isOverlay = isOverlay; }
  void ClearOverlays() { _overlays.clear(); }
  void AddOverlay(Camera* camera) { _overlays.push_back(camera); }
  const std::vector<Ref<Camera>>& Overlays() const { return _overlays; }

  // None: the screen.
  void SetTarget(std::shared_ptr<RenderTarget> target) { _target = std::move(target); }
  const std::shared_ptr<RenderTarget>& Target() const { return _target; }
  Vector2 PictureSize() const;  // of the screen or its target, in pixels

protected:
  void OnEnable() override;
  void OnDisable() override;

private:
  float _orthographicSize = 5;
  Rect _viewport{0, 0, 1, 1};
  uint32_t _cullingMask = ~0u;
  Color _backgroundColor{0, 0, 0, 1};
  bool _clears = true;
  int _depth = 0;
  bool _isOverlay = false;
  std::vector<Ref<Camera>> _overlays;
  std::shared_ptr<RenderTarget> _target;
};

}  // namespace engine
