#pragma once

#include <string>
#include <vector>

#include "engine/describe/Describe.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

// What is drawn in the world, and the order in which it is drawn.

namespace engine {

class Camera;
class DrawList;

// How a picture's colours are changed: multiplied by the tint, blended towards the plain tint (Flash), and
// drained of colour (Grey).
struct Look {
  Color Tint;
  float Flash = 0;  // 0 to 1; at 1 the whole shape has the tint's colour, white by default
  float Grey = 0;
  bool operator==(const Look&) const = default;
  DESCRIBED(Look)
};

// Base of everything that is sorted for drawing in the world: by sorting layer, then order, then hierarchy.
class Sorted : public Component {
  COMPONENT(Sorted)
public:
  // Layers by name, back to front as the game's sorting_layers.json lists them.
  const std::string& SortingLayer() const { return _sortingLayer; }
  void SetSortingLayer(std::string name);
  int SortingOrder() const { return _sortingOrder; }
  void SetSortingOrder(int order);

protected:
  void OnEnable() override;
  void OnDisable() override;

private:
  friend class RenderQueue;
  virtual bool IsGroup() const = 0;
  virtual bool StandsByItself() const { return false; }

  std::string _sortingLayer = "Default";
  int _sortingOrder = 0;

  // Kept by the RenderQueue.
  int _layerIndex = 0;
  int _place = -1;
  int _group = 0;
};

// Draws all renderers below as one, at this place in the order.
class SortingGroup : public Sorted {
  COMPONENT(SortingGroup)
private:
  bool IsGroup() const override { return true; }
  bool StandsByItself() const override { return _standsByItself; }

  bool _standsByItself = false;  // ignores the group around it, so that a bar can lie above all fighters
};

// Something that is drawn in one go, apart from the renderers. UI canvases are layers.
class Layer {
public:
  virtual ~Layer();

  // The camera that draws it, above its renderers, or below them if the order is negative. Without a camera
  // it lies over everything, and one unit is one pixel, counted from the lower left of the screen.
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

// Base of what is drawn in the world.
class Renderer : public Sorted {
  COMPONENT(Renderer)
public:
  Color GetColor() const { return _look.Tint; }
  void SetColor(Color color) { _look.Tint = color; }
  void SetAlpha(float alpha) { _look.Tint.a = alpha; }
  float Flash() const { return _look.Flash; }
  void SetFlash(float amount) { _look.Flash = amount; }
  float Grey() const { return _look.Grey; }
  void SetGrey(float amount) { _look.Grey = amount; }

  virtual Rect WorldBounds() const = 0;
  virtual void Draw(DrawList& list) = 0;

protected:
  Look _look;

private:
  bool IsGroup() const final { return false; }
};

}  // namespace engine
