#pragma once

#include "engine/graphics/Look.h"
#include "engine/graphics/Sorted.h"
#include "engine/scene/SceneObject.h"

namespace engine {

class DrawList;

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
