#pragma once

#include <vector>

#include "engine/graphics/DrawList.h"
#include "engine/ui/RectTransform.h"

namespace engine {

// All active elements of a root canvas, flat and in the order of drawing, so that a frame needs no walk
// through the hierarchy. It is made anew only after something joined, left or changed its order.
class ElementList {
public:
  void Refresh(SceneObject* root);
  void Draw(DrawList& list);
  // Adds those that catch a pointer at a point of the canvas' world, the lowest first.
  void FindAt(Vector2 world, std::vector<Graphic*>& found);

private:
  enum class StepKind : uint8_t { Draw, Begin, End, BeginMask, EndMask };
  // What stands between the beginning and the end of a canvas, a group or a mask belongs to it.
  struct Step {
    StepKind Kind;
    RectTransform* Rect;
    size_t Partner = 0;  // the end of a beginning, the beginning of an end
    float Outside = 1;   // of a beginning: what held around it, to be put back at its end
    float OutsideFade = 1;
  };
  void Add(SceneObject* object);
  size_t Begin(StepKind kind, RectTransform* rect);
  void End(StepKind kind, size_t beginning);

  std::vector<Step> _steps;
  uint32_t _version = 0;
};

}  // namespace engine
