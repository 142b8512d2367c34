/*
 * Turns SDL events into calls to the input, the application, the screen and the store. They come
 * in by two ways: Pump empties the queue, while HandleAtOnce is a watch that SDL calls as soon as
 * an event arises, possibly on another thread. System events such as going to the background are
 * handled in the watch if it runs on the thread that built this object. From other threads they go
 * into `_toldElsewhere` under the lock, and the next Pump takes them before the queue.
 */
#include "engine/inner/WindowEvents.h"

#include <SDL.h>
#ifdef __EMSCRIPTEN__
#include <emscripten/html5.h>
#endif

#include <algorithm>

#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "engine/data/Store.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"

namespace engine {

namespace {

// Marks a free place in `_fingers`. Places are never removed, as their index is the number of the
// touch.
constexpr int64_t NoFinger = -1;

#ifdef __EMSCRIPTEN__
// Browsers take the graphics from a page, mostly from a hidden one, and give them back to who says that he
// wants them.
void WatchGraphics() {
  auto isWanted = [](int, const void*, void*) -> EM_BOOL { return true; };
  auto renew = [](int, const void*, void*) -> EM_BOOL {
    // Sent through the queue, so that the screen is renewed from Pump and not inside the callback
    // of the browser.
    SDL_Event event{.type = SDL_RENDER_DEVICE_RESET};
    return SDL_PushEvent(&event) > 0;
  };
  emscripten_set_webglcontextlost_callback("#canvas", nullptr, false, isWanted);
  emscripten_set_webglcontextrestored_callback("#canvas", nullptr, false, renew);
}
#else
void WatchGraphics() {}
#endif

}  // namespace

// The current thread is taken as the one that the game runs on, so this has to be built there.
WindowEvents::WindowEvents(Application& application) : _application(application), _thread(SDL_ThreadID()) {
  SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");   // else the system closes the game by it
  SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");  // CloseWindow decides
  SDL_AddEventWatch(&HandleAtOnce, this);
  WatchGraphics();
}
WindowEvents::~WindowEvents() {
  // SDL holds a plain pointer to this object and would go on calling the watch with it.
  SDL_DelEventWatch(&HandleAtOnce, this);
}

void WindowEvents::Pump() {
  std::vector<uint32_t> told;
  {
    std::lock_guard lock(_lock);
    // Swapped out, so that the lock isn't held while the events are handled and another thread can
    // add more.
    told.swap(_toldElsewhere);
  }
  for (uint32_t type : told) HandleSystem(type);
  SDL_Event event;
  while (SDL_PollEvent(&event)) Handle(event);
  // SDL is told only when the wish and its present state differ, not on every call.
  if (Input::WantsText() != (SDL_IsTextInputActive() == SDL_TRUE)) {
    if (Input::WantsText()) {
      SDL_StartTextInput();
    } else {
      SDL_StopTextInput();
    }
  }
}

Vector2 WindowEvents::FromWindow(int x, int y) const {
  int width = 1, height = 1;
  SDL_GetWindowSize(Screen::Window(), &width, &height);
  Vector2 size = Screen::Size();
  // Takes the middle of the pixel and counts y from the bottom. In a window of 100 by 100 with a
  // screen size of 200 by 200, the pixel 0, 0 becomes 1, 199. The lower bound of 1 prevents a
  // division by zero.
  return {(static_cast<float>(x) + 0.5f) * size.x / static_cast<float>(std::max(width, 1)),
          size.y - (static_cast<float>(y) + 0.5f) * size.y / static_cast<float>(std::max(height, 1))};
}

void WindowEvents::Handle(const SDL_Event& event) {
  switch (event.type) {
    case SDL_QUIT:
      Application::Quit();
      break;
    case SDL_RENDER_DEVICE_RESET:
      Screen::Renew();
      break;
    case SDL_MOUSEMOTION:
      if (event.motion.which == SDL_TOUCH_MOUSEID) break;  // the touch comes by itself
      Input::AddMouseMove(FromWindow(event.motion.x, event.motion.y));
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
      if (event.button.which == SDL_TOUCH_MOUSEID) break;
      // Every button but the left and the right one counts as 2.
      int button = event.button.button == SDL_BUTTON_LEFT    ? 0
                   : event.button.button == SDL_BUTTON_RIGHT ? 1
                                                             : 2;
      Input::AddMouse(FromWindow(event.button.x, event.button.y), button, event.type == SDL_MOUSEBUTTONDOWN);
      break;
    }
    case SDL_MOUSEWHEEL:
      Input::AddScroll({event.wheel.preciseX, event.wheel.preciseY});
      break;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
      // Touches that SDL makes up from the mouse are left out, as the mouse is already told by its
      // own events.
      if (event.tfinger.touchId != SDL_MOUSE_TOUCHID) HandleFinger(event);
      break;
    case SDL_KEYDOWN:
    case SDL_KEYUP: {
      // The back button of Android acts as Escape.
      bool isBack = event.key.keysym.sym == SDLK_AC_BACK;
      Input::AddKey(isBack ? "Escape" : SDL_GetKeyName(event.key.keysym.sym), event.type == SDL_KEYDOWN);
      break;
    }
    case SDL_TEXTINPUT:
      Input::AddText(event.text.text);
      break;
    case SDL_WINDOWEVENT:
      switch (event.window.event) {
        case SDL_WINDOWEVENT_CLOSE:
          _application.CloseWindow();
          break;
        case SDL_WINDOWEVENT_MINIMIZED:
          _application.Pause();
          break;
        case SDL_WINDOWEVENT_RESTORED:
          _application.Resume();
          break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
          // What is let go of elsewhere is not told here.
          Input::ReleaseAll();
          Store::Flush(true);
          break;
        default:
          break;
      }
      break;
    default:
      break;
  }
}

void WindowEvents::HandleFinger(const SDL_Event& event) {
  auto find = [&](int64_t finger) { return std::find(_fingers.begin(), _fingers.end(), finger); };
  auto place = find(event.tfinger.fingerId);
  if (event.type == SDL_FINGERDOWN && place == _fingers.end()) {
    // A free place is used before a new one is added. With fingers 7 and 9 at 0 and 1, lifting 7
    // leaves 9 at 1, and the next finger gets 0.
    place = find(NoFinger);
    if (place == _fingers.end()) place = _fingers.insert(place, NoFinger);
    *place = event.tfinger.fingerId;
  }
  // Moves and lifts of a finger whose start wasn't seen are ignored.
  if (place == _fingers.end()) return;
  // SDL gives touches from 0 to 1, counted from the top, so y is turned round.
  Vector2 position = Screen::Size() * Vector2(event.tfinger.x, 1 - event.tfinger.y);
  TouchPhase phase = event.type == SDL_FINGERDOWN ? TouchPhase::Began
                     : event.type == SDL_FINGERUP ? TouchPhase::Ended
                                                  : TouchPhase::Moved;
  Input::AddTouch(static_cast<int>(place - _fingers.begin()), phase, position);
  // Freed only after the end of the touch was told under its number.
  if (event.type == SDL_FINGERUP) *place = NoFinger;
}

int WindowEvents::HandleAtOnce(void* self, SDL_Event* event) {
#ifdef __EMSCRIPTEN__
  // A page that nobody sees gets no frames, so it can't be told in the next one.
  if (event->type == SDL_WINDOWEVENT && event->window.event == SDL_WINDOWEVENT_HIDDEN) {
    static_cast<WindowEvents*>(self)->_application.Pause();
  }
  if (event->type == SDL_WINDOWEVENT && event->window.event == SDL_WINDOWEVENT_SHOWN) {
    static_cast<WindowEvents*>(self)->_application.Resume();
  }
#endif

  // SDL numbers these system events in one unbroken row, so two comparisons pick them out. The
  // result of a watch has no effect on the event.
  if (event->type < SDL_APP_TERMINATING || event->type > SDL_APP_DIDENTERFOREGROUND) return 1;
  WindowEvents& events = *static_cast<WindowEvents*>(self);
  if (SDL_ThreadID() == events._thread) {
    // Can't wait for the next Pump: once the watch returns, the system may stop the process.
    events.HandleSystem(event->type);  // events come between frames
  } else {
    std::lock_guard lock(events._lock);
    events._toldElsewhere.push_back(event->type);
  }
  return 1;
}

void WindowEvents::HandleSystem(uint32_t type) {
  switch (type) {
    // The game is paused before it is in the background and resumed once it is in front again; the
    // two events in between need nothing.
    case SDL_APP_WILLENTERBACKGROUND:
    case SDL_APP_TERMINATING:
      _application.Pause();
      break;
    case SDL_APP_DIDENTERFOREGROUND:
      _application.Resume();
      break;
    case SDL_APP_LOWMEMORY:
      Store::Flush(true);  // we may be ended next
      break;
    default:
      break;
  }
}

}  // namespace engine
