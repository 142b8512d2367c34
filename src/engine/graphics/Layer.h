#pragma once

#include <vector>

namespace engine {

class Camera;
class DrawList;

// A sheet that is drawn as a whole, besides the renderers: what a canvas is to the screen.
class Layer {
public:
  virtual ~Layer();

  // The camera that draws it, over its renderers (under them if the order is below 0). None: it lies over
  // everything, and one unit is one pixel of the screen, from the lower left.
  virtual Camera* LayerCamera() const = 0;
  virtual int LayerOrder() const = 0;  // higher ones lie on top; equal ones: the one shown last
  virtual void DrawLayer(DrawList& list) = 0;

  static const std::vector<Layer*>& All();  // shown ones, the newest last

protected:
  // While shown it is drawn in each frame.
  void ShowLayer();
  void HideLayer();

private:
  bool _shown = false;
};

}  // namespace engine
