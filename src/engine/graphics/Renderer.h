#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

class DrawList;

// How everything visible can be coloured: multiplied by a tint, pulled towards white, drained of colour.
struct Look {
  Color Tint;
  float Flash = 0;  // 0 to 1
  float Grey = 0;
  bool operator==(const Look&) const = default;
  DESCRIBED(Look)
};

// Base of what is drawn in the world. Drawn by sorting layer, then order, then hierarchy.
class Renderer : public Component {
  COMPONENT(Renderer)
public:
  Color GetColor() const { return _look.Tint; }
  void SetColor(Color color);
  void SetAlpha(float alpha) { SetColor(_look.Tint.WithAlpha(alpha)); }
  float Flash() const { return _look.Flash; }
  void SetFlash(float amount);
  float Grey() const { return _look.Grey; }
  void SetGrey(float amount);

  // Layers by name, back to front as the game's sorting_layers.json lists them.
  const std::string& SortingLayer() const { return _sortingLayer; }
  void SetSortingLayer(std::string name);
  int SortingOrder() const { return _sortingOrder; }
  void SetSortingOrder(int order);

  virtual Rect WorldBounds() const = 0;
  virtual void Draw(DrawList& list) = 0;

protected:
  void OnEnable() override;
  void OnDisable() override;
  Look _look;

private:
  std::string _sortingLayer = "Default";
  int _sortingOrder = 0;
};

// Draws all renderers below as one, at this place in the order.
class SortingGroup : public Component {
  COMPONENT(SortingGroup)
public:
  int SortingOrder() const { return _sortingOrder; }
  void SetSortingOrder(int order);
  const std::string& SortingLayer() const { return _sortingLayer; }
  void SetSortingLayer(std::string name);

protected:
  void OnEnable() override;
  void OnDisable() override;

private:
  std::string _sortingLayer = "Default";
  int _sortingOrder = 0;
};

}  // namespace engine
