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
  static bool HasMouse();          // one that points without being pressed
  // Buttons: 0 left (or finger 0), 1 right.
  static bool IsMouseDown(int button = 0);
  static bool WasMousePressed(int button = 0);   // in this frame
  static bool WasMouseReleased(int button = 0);  // in this frame
  static Vector2 Scroll();

  // Keys by their names: "1", "K", "Space", "Escape", which is also a phone's back key.
  static bool WasKeyPressed(std::string_view key);  // in this frame
  static bool IsKeyDown(std::string_view key);
  static const std::string& TypedText();  // in this frame
  // While somebody wants text the window shows the phone's keyboard.
  static bool WantsText();
  static void SetWantsText(bool wants);

  // For the window, the driver and tests. Events count in the next frame.
  static void AddTouch(int id, TouchPhase phase, Vector2 position);
  static void AddMouse(Vector2 position, int button, bool down);  // a button changed
  static void AddMouseMove(Vector2 position);
  static void AddScroll(Vector2 amount);
  static void AddKey(std::string_view key, bool down);
  static void AddText(std::string_view text);
  static void ReleaseAll();  // the window lost its focus: nobody will tell what is let go of now
  static void BeginFrame();
  static void Reset();
};

}  // namespace engine
