#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Math.h"

namespace engine {

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

struct Touch {
  int Id = 0;
  TouchPhase Phase = TouchPhase::Began;
  Vector2 Position, Delta;  // pixels from the lower left
};

// What the player's fingers do in this frame. The mouse is finger 0, so games need only touches.
class Input {
public:
  static const std::vector<Touch>& Touches();
  static Vector2 MousePosition();  // without a mouse: that of finger 0
  static bool HasMouse();          // whether there is a pointer that moves without being pressed
  // Buttons: 0 left (or finger 0), 1 right.
  static bool IsMouseDown(int button = 0);
  static bool WasMousePressed(int button = 0);   // in this frame
  static bool WasMouseReleased(int button = 0);  // in this frame
  static Vector2 Scroll();

  // Keys by their names: "1", "K", "Space", "Escape", which is also a phone's back key.
  static bool WasKeyPressed(std::string_view key);  // in this frame
  static bool IsKeyDown(std::string_view key);
  static const std::string& TypedText();  // in this frame
  // While a text field is being edited; phones show their keyboard then.
  static bool WantsText();
  static void SetWantsText(bool wants);

  // Set by the window, the driver and tests. Events count from the next frame on.
  static void AddTouch(int id, TouchPhase phase, Vector2 position);
  static void AddMouse(Vector2 position, int button, bool down);  // pressed or released
  static void AddMouseMove(Vector2 position);
  static void AddScroll(Vector2 amount);
  static void AddKey(std::string_view key, bool down);
  static void AddText(std::string_view text);
  static void ReleaseAll();  // lets go of everything: the window lost its focus and won't hear of releases
  static void BeginFrame();
  static void Reset();
};

}  // namespace engine
