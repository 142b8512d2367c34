/*
 * Collects input events as they arrive and releases them to the game one frame at a time. The Add
 * methods write to queues and "new" fields; BeginFrame moves these into the fields that the
 * queries read, so touches, presses, scroll and text stay the same throughout a frame. The mouse
 * position, held keys and held buttons other than the left change at once. The left button is
 * turned into touch 0 and is answered from the touches.
 */
#include "engine/input/Input.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "engine/base/ProcessState.h"

namespace engine {

namespace {

constexpr int ButtonCount = 3;

struct TouchChange {
  int id;
  TouchPhase phase;
  Vector2 position;
};

struct InputState {
  std::vector<TouchChange> changes;  // that no frame has seen yet
  std::vector<Touch> touches;

  Vector2 mouse;
  bool hasMouse = false;
  // What is held now, by which AddMouse recognizes repeats; the two below hold the changes, for
  // the coming frame and for the present one.
  bool buttons[ButtonCount] = {};
  struct Changes {
    bool pressed[ButtonCount] = {}, released[ButtonCount] = {};
  } newButtons, changedButtons;

  Vector2 newScroll, scroll;
  std::vector<std::string> newKeys, pressedKeys, heldKeys;
  std::string newText, text;
  bool wantsText = false;
};

InputState& TheInput() {
  // Made on first use and never destroyed, so it can be used while other statics are being set up
  // or torn down.
  static InputState& state = *new InputState;
  return state;
}
const ProcessState forgetInput(&Input::Reset);

bool Contains(const std::vector<std::string>& keys, std::string_view key) {
  return std::find(keys.begin(), keys.end(), key) != keys.end();
}

bool HasGone(const Touch& touch) {
  return touch.Phase == TouchPhase::Ended || touch.Phase == TouchPhase::Cancelled;
}

bool IsButton(int button) {
  // Button 0 is left out because the callers have already answered it from finger 0.
  return button > 0 && button < ButtonCount;
}

// Whether finger 0, which the left button is, is as asked.
template <class Test>
bool FirstFinger(Test test) {
  const std::vector<Touch>& touches = TheInput().touches;
  return std::any_of(touches.begin(), touches.end(), [&](const Touch& t) { return t.Id == 0 && test(t); });
}

// False if the touch has already begun or ended in this frame: everybody is to see that first.
bool Apply(std::vector<Touch>& touches, const TouchChange& change) {
  auto touch = std::find_if(touches.begin(), touches.end(), [&](Touch& t) { return t.Id == change.id; });
  if (touch == touches.end()) {
    // A finger that nobody saw coming down has nothing to move or end.
    if (change.phase == TouchPhase::Began) touches.push_back({change.id, change.phase, change.position, {}});
    return true;
  }
  // A quick tap may come down and go up between two frames. The first frame then shows Began, and
  // the end waits for the next.
  if (touch->Phase == TouchPhase::Began || HasGone(*touch)) return false;
  // Several moves in one frame add up: from 10 to 14 to 17 gives 7.
  touch->Delta += change.position - touch->Position;
  touch->Position = change.position;
  // One that begins twice has lost its end.
  touch->Phase = change.phase == TouchPhase::Began ? TouchPhase::Moved : change.phase;
  return true;
}

}  // namespace

const std::vector<Touch>& Input::Touches() {
  return TheInput().touches;
}
Vector2 Input::MousePosition() {
  return TheInput().mouse;
}
bool Input::HasMouse() {
  return TheInput().hasMouse;
}
bool Input::IsMouseDown(int button) {
  if (button == 0) return FirstFinger([](const Touch& t) { return !HasGone(t); });
  return IsButton(button) && TheInput().buttons[button];
}
bool Input::WasMousePressed(int button) {
  if (button == 0) return FirstFinger([](const Touch& t) { return t.Phase == TouchPhase::Began; });
  return IsButton(button) && TheInput().changedButtons.pressed[button];
}
bool Input::WasMouseReleased(int button) {
  if (button == 0) return FirstFinger(HasGone);
  return IsButton(button) && TheInput().changedButtons.released[button];
}
Vector2 Input::Scroll() {
  return TheInput().scroll;
}

bool Input::WasKeyPressed(std::string_view key) {
  return Contains(TheInput().pressedKeys, key);
}
bool Input::IsKeyDown(std::string_view key) {
  return Contains(TheInput().heldKeys, key);
}
const std::string& Input::TypedText() {
  return TheInput().text;
}
bool Input::WantsText() {
  return TheInput().wantsText;
}
void Input::SetWantsText(bool wants) {
  TheInput().wantsText = wants;
}

void Input::AddTouch(int id, TouchPhase phase, Vector2 position) {
  TheInput().changes.push_back({id, phase, position});
  // Without a mouse, this is what MousePosition reports.
  if (id == 0) TheInput().mouse = position;
}

void Input::AddMouse(Vector2 position, int button, bool down) {
  InputState& state = TheInput();
  state.hasMouse = true;
  state.mouse = position;
  // A repeat changes nothing but the position. The real release that may follow ReleaseAll is
  // dropped here too, since the button already counts as up.
  if (button < 0 || button >= ButtonCount || state.buttons[button] == down) return;
  state.buttons[button] = down;
  (down ? state.newButtons.pressed : state.newButtons.released)[button] = true;
  if (button == 0) AddTouch(0, down ? TouchPhase::Began : TouchPhase::Ended, position);
}

void Input::AddMouseMove(Vector2 position) {
  InputState& state = TheInput();
  state.hasMouse = true;
  state.mouse = position;
  // Only a drag is a touch; hovering just moves the pointer.
  if (state.buttons[0]) AddTouch(0, TouchPhase::Moved, position);
}

void Input::AddScroll(Vector2 amount) {
  TheInput().newScroll += amount;
}

void Input::AddKey(std::string_view key, bool down) {
  InputState& state = TheInput();
  if (!down) {
    std::erase(state.heldKeys, key);
  } else if (!Contains(state.heldKeys, key)) {
    // The system's key repeat is swallowed, so holding a key is one press. A key let go before the
    // next frame stays in newKeys: WasKeyPressed then says yes although IsKeyDown says no.
    state.heldKeys.emplace_back(key);
    state.newKeys.emplace_back(key);
  }
}

void Input::AddText(std::string_view text) {
  TheInput().newText += text;
}

void Input::ReleaseAll() {
  InputState& state = TheInput();
  // A copy, since AddTouch appends to the list being walked.
  const std::vector<TouchChange> waiting = state.changes;  // a finger may have come down just now
  for (const Touch& touch : state.touches) {
    if (!HasGone(touch)) AddTouch(touch.Id, TouchPhase::Cancelled, touch.Position);
  }
  // A finger may get more than one Cancelled this way. The surplus does no harm: once the finger
  // has left the touches, Apply takes it as done and drops it.
  for (const TouchChange& change : waiting) AddTouch(change.id, TouchPhase::Cancelled, change.position);
  state.heldKeys.clear();
  for (int button = 0; button < ButtonCount; ++button) {
    // Not through AddMouse, which would add an Ended for finger 0 after it has been cancelled.
    // Buttons that were up report no release.
    if (std::exchange(state.buttons[button], false)) state.newButtons.released[button] = true;
  }
}

void Input::BeginFrame() {
  InputState& state = TheInput();
  // Touches that ended have had their frame and go first. The others must become Stationary before
  // the changes are applied, as Apply refuses a touch that still says Began.
  std::erase_if(state.touches, HasGone);
  for (Touch& touch : state.touches) {
    touch.Phase = TouchPhase::Stationary;
    touch.Delta = {};
  }
  // What must wait keeps all that came after it waiting, so that fingers stay in step.
  size_t done = 0;
  while (done < state.changes.size() && Apply(state.touches, state.changes[done])) ++done;
  // The rest is tried again in the next frame, in the same order.
  state.changes.erase(state.changes.begin(), std::next(state.changes.begin(), static_cast<long>(done)));

  state.changedButtons = std::exchange(state.newButtons, {});
  state.scroll = std::exchange(state.newScroll, {});
  // Swapping and then clearing passes the memory back and forth instead of allocating it in each
  // frame.
  std::swap(state.pressedKeys, state.newKeys);
  state.newKeys.clear();
  std::swap(state.text, state.newText);
  state.newText.clear();
}

void Input::Reset() {
  TheInput() = {};
}

}  // namespace engine
