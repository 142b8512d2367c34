#pragma once

#include "engine/graphics/Camera.h"
#include "engine/ui/RectTransform.h"

// Between the interface and the pixels of the screen, as the UI manager's camera sees them.

namespace Orvo::UI {

engine::Vector2 ScreenPointOf(engine::Vector3 worldPosition);
engine::Vector2 ScreenPointOf(const engine::Component* element);
engine::Vector3 WorldPointAt(engine::Vector2 screenPoint);
// The same point in an element's own space; false for one that is scaled to nothing.
bool LocalPointAt(const engine::RectTransform* element, engine::Vector2 screenPoint, engine::Vector2& local);
// The anchored position that puts the element's pivot there.
engine::Vector2 AnchoredPointAt(const engine::RectTransform* element, engine::Vector2 screenPoint);

}  // namespace Orvo::UI
