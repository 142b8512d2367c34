#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/graphics/DrawData.h"

namespace engine {

struct Sprite;

// Shows what is below it only inside its own rectangle, or (inverted) only outside its sprite's shape. For
// pointers the shape is the rectangle.
class Mask : public Component {
  COMPONENT(Mask)
public:
  bool Inverted() const { return _inverted; }
  const engine::Sprite* Shape() const { return _shape; }  // none: the rectangle

  // For the UI's own classes.
  void Begin(DrawList& list);
  void End(DrawList& list);
  bool Shows(Vector2 worldPoint) const;

protected:
  void OnWake() override;
  void OnDestroy() override;

private:
  const engine::Sprite* _shape = nullptr;
  bool _inverted = false;
};

}  // namespace engine
