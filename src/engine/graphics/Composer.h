#pragma once

#include "engine/base/Math.h"

namespace engine {

class DrawList;

// Puts a frame together: what each camera sees, its overlays, the canvases; first into render targets, then
// on the screen.
void ComposeFrame(DrawList& list, Vector2 screenSize);

}  // namespace engine
