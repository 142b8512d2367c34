/*
 * Puts a frame's drawing together in one DrawList. ComposeFrame collects and sorts the base
 * cameras and the layers, then opens a pass for each render target in use and a last one for the
 * screen. In a pass, the base cameras with that target draw by depth, each followed at once by its
 * overlays. Layers without a camera come at the very end, on top of the screen.
 */
#include "engine/graphics/Composer.h"

#include <algorithm>

#include "engine/graphics/Camera.h"
#include "engine/graphics/DrawData.h"
#include "engine/graphics/Layer.h"
#include "engine/graphics/RenderQueue.h"
#include "engine/graphics/SortAgain.h"

namespace engine {

namespace {

// Lists that are filled anew each frame without asking for memory.
std::vector<Camera*>& BaseCameras() {
  static auto& cameras = *new std::vector<Camera*>;
  return cameras;
}
std::vector<Layer*>& SortedLayers() {
  static auto& layers = *new std::vector<Layer*>;
  return layers;
}

// Draws one half of a camera's layers: those with a negative order, or the rest. DrawCamera calls
// it twice, with the render queue between the halves.
void DrawLayers(DrawList& list, const Camera* camera, bool underneath) {
  for (Layer* layer : SortedLayers()) {
    if (layer->LayerCamera() == camera && (layer->LayerOrder() < 0) == underneath) layer->DrawLayer(list);
  }
}

void DrawCamera(DrawList& list, const Camera& camera) {
  Rect pixels = camera.PixelRect();
  Bounds bounds{pixels.x, pixels.y, pixels.Right(), pixels.Top()};
  DrawList::Parts& parts = list.GetParts();
  if (camera.Clears()) parts.Fill(pixels, camera.BackgroundColor());
  Matrix view = camera.WorldToPixels();
  // The matrix has the same scale on both axes, so xx alone is enough.
  parts.SetView({view.xx, {view.x0, view.y0}}, bounds);
  DrawLayers(list, &camera, true);
  RenderQueue::Draw(list, camera.CullingMask());
  DrawLayers(list, &camera, false);
}

void DrawCameras(DrawList& list, const RenderTarget* target) {
  for (const Camera* camera : BaseCameras()) {
    if (camera->Target().get() != target) continue;
    DrawCamera(list, *camera);
    for (const Ref<Camera>& overlay : camera->Overlays()) {
      // An overlay is left out if it is gone, disabled, or has another target than its base.
      if (overlay && overlay->IsActiveAndEnabled() && overlay->Target().get() == target) {
        DrawCamera(list, *overlay);
      }
    }
  }
}

}  // namespace

void ComposeFrame(DrawList& list, Vector2 screenSize) {
  std::vector<Camera*>& cameras = BaseCameras();
  cameras.clear();
  for (Camera* camera : Camera::All()) {
    // Overlays are drawn through their base and would otherwise appear twice.
    if (!camera->IsOverlay()) cameras.push_back(camera);
  }
  SortAgain(cameras, [](const Camera* a, const Camera* b) { return a->Depth() < b->Depth(); });
  SortedLayers().assign(Layer::All().begin(), Layer::All().end());
  SortAgain(SortedLayers(), [](const Layer* a, const Layer* b) { return a->LayerOrder() < b->LayerOrder(); });

  DrawList::Parts& parts = list.GetParts();
  parts.Clear();
  for (std::size_t i = 0; i < cameras.size(); ++i) {
    const std::shared_ptr<RenderTarget>& target = cameras[i]->Target();
    // Cameras may share a target. If the first and third do, the pass opened at the first draws
    // both, and the third is skipped here.
    bool isDone = std::any_of(cameras.begin(), cameras.begin() + static_cast<std::ptrdiff_t>(i),
                              [&](const Camera* earlier) { return earlier->Target() == target; });
    if (!target || isDone) continue;
    parts.BeginPass(target, cameras[i]->PictureSize());
    DrawCameras(list, target.get());
  }
  // Comes after the targets, so that their pictures are already drawn when the screen shows them.
  parts.BeginPass(nullptr, screenSize);
  DrawCameras(list, nullptr);
  parts.SetView({}, {0, 0, screenSize.x, screenSize.y});
  // No camera's picture lies between these halves, so here a negative order only means being drawn
  // earlier.
  DrawLayers(list, nullptr, true);
  DrawLayers(list, nullptr, false);
}

}  // namespace engine
