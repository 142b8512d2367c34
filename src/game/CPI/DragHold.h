#pragma once

#include "engine/ui/Pointer.h"
#include "engine/ui/RectTransform.h"

namespace Quillora::Cpi {

// A piece of the interface that a finger carries: meanwhile it lies over all else on its canvas, and then it
// goes back to where it belongs.
class DragHold {
public:
  // Where the piece is now is its home. False if another finger has it already.
  bool Take(engine::RectTransform* piece, const engine::PointerEvent& event);
  bool IsHeldBy(const engine::PointerEvent& event) const { return _isHeld && event.TouchId == _touchId; }
  void Follow(const engine::PointerEvent& event);
  // Among its siblings again, held or not; `toItsPlace` false leaves it where one sees it.
  void PutBack(bool toItsPlace = true);

private:
  // None if the pointer is nowhere on the canvas.
  bool Find(const engine::PointerEvent& event, engine::Vector2& place) const;

  engine::Ref<engine::RectTransform> _piece;
  engine::Ref<engine::SceneObject> _home;
  engine::Vector2 _homePosition;
  int _homeIndex = 0;
  engine::Vector2 _grip;  // from the piece to the finger
  int _touchId = 0;
  bool _isHeld = false;
};

}  // namespace Quillora::Cpi
