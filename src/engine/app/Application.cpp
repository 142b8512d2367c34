/*
 * Brings up the screen, sound and save store, drives the game frame by frame and takes all of it
 * down again. On a desktop or phone Run loops over window events, one Step and a rest; in a
 * browser it registers a callback and returns, and scene changes are spread over several frames. A
 * step advances the world, draws and presents it, then swaps scenes, destroys objects and flushes
 * the store. Most state lives in Parts, but the quit flag and frame settings belong to the
 * process, so one application is meant to exist at a time.
 */
#include "engine/app/Application.h"

#include <SDL.h>
#ifdef __GLIBC__
#include <malloc.h>
#endif
#include <unistd.h>
#ifdef __EMSCRIPTEN__
#include <emscripten.h>
#endif

#include <chrono>
#include <filesystem>
#include <thread>

#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/data/Assets.h"
#include "engine/data/Store.h"
#include "engine/graphics/Screen.h"
#include "engine/inner/Page.h"
#include "engine/inner/RigData.h"
#include "engine/inner/SpriteTexels.h"
#include "engine/inner/TemplateData.h"
#include "engine/inner/WindowEvents.h"
#include "engine/input/Gestures.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/sound/AudioSource.h"
#include "engine/time/Coroutine.h"
#include "engine/time/Time.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"

namespace engine {

using namespace std::chrono_literals;

namespace {

using Clock = std::chrono::steady_clock;

Application* current = nullptr;
// Only a request: the frame under way still finishes, and the loops look at it before the next
// one. A new application clears it.
bool quitting = false;
int targetFrameRate = 60;
bool verticalSync = true;

// Drawing a sprite takes large pieces of memory for a moment. They go back to the system at once, instead of
// leaving holes in a heap that only grows.
void ReturnLargePiecesAtOnce() {
#ifdef __GLIBC__
  // Blocks of this size or more get their own mapping, which is unmapped when freed. Setting the
  // threshold explicitly also stops glibc from raising it by itself after large blocks are freed.
  mallopt(M_MMAP_THRESHOLD, 128 * 1024);
#endif
}

double SystemUtc() {
  return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

}  // namespace

struct Application::Parts {
  ApplicationSettings Settings;
  std::unique_ptr<WindowEvents> Events;  // none without a window
  std::string PassingFolder;             // gone with the application
  std::string FirstScene;
  Callback<bool()> MayClose;
  bool Ready = false, Paused = false;
  int FramesDrawn = 0;  // in a browser
  // These split a scene change over browser frames; SpreadsScenes keeps Step from doing the whole
  // change itself.
  bool IsSceneNew = false, IsOldSceneGone = false, SpreadsScenes = false;
  double Pace = 1;
  double Away = 0;  // how many seconds the world's clock is ahead
  double Played = 0;
  // LastFrame measures how much time the game has to catch up with; FrameBegan is the schedule
  // that Rest keeps.
  Clock::time_point FrameBegan = Clock::now(), LastFrame = FrameBegan;
  double FrameCost = 0;

  void Begin();
  void TellScreen(Rect safeArea = {}) const;
  // In a browser, which asks for each frame itself.
  void RunInPage(Application& application);
  void PrepareMore();
  // Until the next frame may begin. Where the display keeps the time, this only holds back faster ones.
  void Rest(double frame);
};

// Kill runs this again after its reset, so what has to be set anew stands here and not in the
// constructor. If the store fails to open, only Ready tells.
void Application::Parts::Begin() {
  Assets::SetGame(Settings.Game);
  Assets::SetDataFolder(PassingFolder.empty() ? Settings.DataFolder : PassingFolder);
  Ready = Store::Open(Settings.SaveName);
  TellScreen(Settings.SafeArea);
  // Headless, the clock moves only with steps: a FirstUtc of 1000, 3 s played and 60 s let pass
  // give 1063. The source points into Parts, so the destructor must remove it.
  Time::SetUtcSource(
      [this] { return (Settings.Headless ? Settings.FirstUtc + Played : SystemUtc()) + Away; });
  Paused = false;
}

void Application::Parts::TellScreen(Rect safeArea) const {
  float dpi = 0;
  if (Screen::Window()) {
    SDL_GetDisplayDPI(std::max(SDL_GetWindowDisplayIndex(Screen::Window()), 0), &dpi, nullptr, nullptr);
  }
  if constexpr (Page::IsHere) {
    safeArea = Page::SafeArea(Screen::Size());
    dpi = Page::Dpi();
  }
  Device::SetScreen(Screen::Size(), safeArea, dpi);
}

void Application::Parts::Rest(double frame) {
  if constexpr (Page::IsHere) return;  // the browser would wait too
  auto length = std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(frame));
  // Sleeping until a point in time counts the frame's own work: 10 ms of a 16 ms frame leave 6 ms
  // to sleep. If a frame begun at 0 ends at 40 ms, the next counts as begun at 36 and may end at
  // 52, a quarter early at most.
  std::this_thread::sleep_until(FrameBegan + length);
  // After a late frame the next ones aren't shortened to catch up.
  FrameBegan = std::max(FrameBegan + length, Clock::now() - length / 4);
}

Application::Application(ApplicationSettings settings) : _parts(std::make_unique<Parts>()) {
  current = this;
  quitting = false;
  ReturnLargePiecesAtOnce();
  _parts->Settings = std::move(settings);
  if (_parts->Settings.FirstUtc == 0) _parts->Settings.FirstUtc = SystemUtc();
  const ApplicationSettings& wanted = _parts->Settings;
  if (wanted.Headless && wanted.DataFolder.empty()) {
    // The process id and clock ticks keep runs side by side out of each other's folder.
    _parts->PassingFolder = fmt::format("{}/quillora-{}-{}", std::filesystem::temp_directory_path().string(),
                                        getpid(), Clock::now().time_since_epoch().count());
  }
  ScreenKind kind = !wanted.Draws     ? ScreenKind::None
                    : wanted.Headless ? ScreenKind::Picture
                                      : ScreenKind::Window;
  Screen::Open({kind, wanted.Title, wanted.WindowSize});
  if (Screen::Window()) {
    _parts->Events = std::make_unique<WindowEvents>(*this);
    // Applies a choice made before there was a window, when it could only be remembered.
    SetVerticalSync(verticalSync);
  }
  if (!wanted.Headless) Audio::Open();
  _parts->Begin();
}

Application::~Application() {
  World::Quit();
  if (_parts->PassingFolder.empty()) {
    Store::Close();
  } else {
    // The folder is removed below, so its store needs no regular close.
    Store::Abandon();
  }
  ResetProcessState();
  _parts->Events.reset();
  Audio::SetSuspended(false);
  Audio::Close();
  Screen::Close();
  // With an error code a failed removal doesn't throw, which would end the process from within a
  // destructor.
  std::error_code ignored;
  if (!_parts->PassingFolder.empty()) std::filesystem::remove_all(_parts->PassingFolder, ignored);
  Assets::SetDataFolder({});
  Time::SetUtcSource({});
  current = nullptr;
}

bool Application::IsReady() const {
  return _parts->Ready;
}

bool Application::LoadScene(std::string_view name) {
  if (!Scenes::LoadNow(name)) return false;
  if (_parts->FirstScene.empty()) _parts->FirstScene = name;
  return true;
}

#ifdef __EMSCRIPTEN__
void Application::Parts::RunInPage(Application& application) {
  constexpr int FramesToShow = 5;  // a scene's first frames still bring in what it shows
  if (Events) Events->Pump();
  auto now = Clock::now();
  double passed = std::chrono::duration<double>(now - LastFrame).count();
  // At a target of 60 this skips calls that come within 13.3 ms, so a 120 Hz display gets a step
  // on every second call. LastFrame stays as it is, so the skipped time counts later.
  if (Paused || passed < 0.8 / targetFrameRate) return;
  LastFrame = FrameBegan = now;
  if (Screen::IsWaiting()) {  // and the game with it
    Guarded("drawing", &Screen::Draw);
  } else if (Scenes::IsPending()) {  // a frame to take the old one apart, and another to build the new one
    // The first visit finds false and destroys the old scene; the second finds true and builds the
    // new one. Loading clears the flag again.
    if (std::exchange(IsOldSceneGone, true)) {
      Scenes::RunPending();
    } else {
      World::DestroyScene();
    }
    World::RunDestruction();
    return;
  } else if (std::exchange(IsSceneNew, false)) {
    World::RunStarts();  // which takes long enough
    World::RunDestruction();
    return;
  } else {
    SpreadsScenes = true;
    application.Step(passed);
    SpreadsScenes = false;
  }
  if (Screen::IsWaiting()) {
    if (FramesDrawn >= FramesToShow) PrepareMore();
    return;
  }
  if (++FramesDrawn == FramesToShow) Page::ShowGame();
  if (quitting) {
    application.Pause();
    Page::Restart();
  }
  PrepareMore();
}

// A little after each frame, so that nothing has to be read or drawn when it is first seen: the pictures that
// are known so far, templates, which know more of them, then all others.
void Application::Parts::PrepareMore() {
  static std::vector<std::string> names = SpriteLibrary::AllNames(), rigs = Assets::List("rigs", ".json");
  static int next = 0;
  // Whichever limit comes first: after 2 ms of frame work there are 4 ms left, after 6 ms only 2,
  // and after 8 ms none.
  const auto end = std::min(FrameBegan + 8ms, Clock::now() + 4ms);
  while (Clock::now() < end) {
    if (const Sprite* sprite = SpriteLibrary::Known(next)) {
      Screen::Prepare({sprite});
      ++next;
      continue;
    }
    if (PrepareRigs() || PrepareTemplate()) continue;
    if (!names.empty()) {
      Sprite::FindAsset(names.back());
      names.pop_back();
    } else if (!rigs.empty()) {
      Rig::FindAsset(rigs.back());
      rigs.pop_back();
    } else {
      break;
    }
  }
}
#endif

int Application::Run() {
  // Leaves out the time spent loading between construction and Run.
  _parts->LastFrame = Clock::now();
#ifdef __EMSCRIPTEN__
  Scenes::OnLoaded().Add(Always, [this](std::string_view) {
    _parts->IsSceneNew = true;
    _parts->IsOldSceneGone = false;
  });
  auto frame = [](void* self) {
    auto& application = *static_cast<Application*>(self);
    application._parts->RunInPage(application);
  };
  // A rate of 0 leaves the timing to the browser, and false makes this call return at once. The
  // application must therefore outlive Run.
  emscripten_set_main_loop_arg(frame, this, 0, false);
  return 0;
#endif
  while (!quitting) {
    if (_parts->Events) _parts->Events->Pump();  // a phone may hold us in here until the player is back
    if (_parts->Paused) {
      // Given null, SDL leaves the event in the queue, where the next Pump finds it.
      SDL_WaitEventTimeout(nullptr, 200);
      continue;
    }
    auto now = Clock::now();
    Step(std::chrono::duration<double>(now - std::exchange(_parts->LastFrame, now)).count());
    // With vertical sync at 60 this waits 15.8 ms instead of 16.7, so the sleep ends before the
    // display's own tick.
    _parts->Rest((verticalSync ? 0.95 : 1.0) / targetFrameRate);
  }
  return 0;
}

// The order matters: time and input come first so that updates see this frame's values, starts run
// before updates, and layout comes last to take in what they moved.
void Application::Advance(double seconds) {
  Time::Advance(seconds);
  Input::BeginFrame();
  Pointers::Update();
  Gestures::Update();
  World::RunStarts();
  Physics::UpdateContacts();
  World::RunUpdates();
  CoroutineRun::RunDue();
  Tweens::Update(Time::Delta(), Time::RealDelta());
  World::RunLateUpdates();
  Guarded("layout", &Arranger::ArrangeDirty);
}

void Application::Step(double seconds) {
  auto began = Clock::now();
  _parts->Played += seconds;
  if (Screen::Window() && Screen::Size() != Device::ScreenSize()) _parts->TellScreen();

  Advance(seconds);
  Audio::Update();
  Guarded("drawing", &Screen::Draw);
  CoroutineRun::RunFrameEnds();
  Screen::Present();
  // Scenes change only after the frame is presented, so no update or drawing sees half of a swap.
  if (!_parts->SpreadsScenes) Scenes::RunPending();
  World::RunDestruction();
  Store::Flush();

  double cost = std::chrono::duration<double>(Clock::now() - began).count();
  double& average = _parts->FrameCost;
  // The first frame is taken whole, later ones by a twentieth: an average of 10 ms and a frame of
  // 30 ms give 11 ms.
  average += (cost - average) * (average == 0 ? 1 : 0.05);
}

double Application::FrameCost() const {
  return _parts->FrameCost;
}

void Application::StepFor(double seconds, double frame) {
  // Rounds up, so 0.25 s in frames of 0.1 s runs three. The small deduction keeps a rounding error
  // such as 3.0000000001 from adding a fourth.
  int frames = std::max(ToInt32(std::ceil(seconds / frame - 1e-6)), 0);
  for (int i = 0; i < frames && !quitting; ++i) {
    if (_parts->Events) _parts->Events->Pump();
    Step(frame);
    // Pace shortens only the rest, not the step: at 2 the game gets its full frame in half the
    // real time. Without a window nothing waits.
    if (_parts->Events) _parts->Rest(frame / _parts->Pace);
  }
}

void Application::SetPace(double pace) {
  _parts->Pace = std::max(pace, 0.01);
}

void Application::Pause() {
  if (_parts->Paused) return;
  _parts->Paused = true;
  // The release of a held key or finger may not arrive while the game is away.
  Input::ReleaseAll();
  World::Pause(true);
  Audio::SetSuspended(true);
  Store::Flush(true);
}

void Application::Resume() {
  if (!_parts->Paused) return;
  _parts->Paused = false;
  _parts->LastFrame = Clock::now();  // the time away is no frame of the game
  Audio::SetSuspended(false);
  World::Pause(false);
}

void Application::CloseWindow() {
  if (!_parts->MayClose || _parts->MayClose()) Quit();
}
void Application::SetMayClose(Callback<bool()> mayClose) {
  _parts->MayClose = std::move(mayClose);
}

void Application::SetScreen(Vector2 pixels, Rect safeArea) {
  _parts->Settings.SafeArea = safeArea;
  Screen::Resize(pixels);
  Device::SetScreen(pixels, safeArea);
}

// Starts over from the first scene that loaded, as after a sudden end of the process. The screen,
// the settings and the time played and away carry on.
void Application::Kill() {
  Store::Abandon();
  ResetProcessState();
  _parts->Begin();
  if (_parts->Ready) Scenes::LoadNow(_parts->FirstScene);
}

void Application::LetTimePass(double seconds) {
  // Moves only the UTC clock; no frames run and the game's delta time doesn't change.
  _parts->Away += seconds;
}

bool Application::SavePicture(const std::string& path) {
  Screen::Draw();
  return Screen::Read().SavePng(path);
}

void Application::Quit() {
  quitting = true;
}
bool Application::IsQuitting() {
  return quitting;
}
void Application::SetTargetFrameRate(int framesPerSecond) {
  // At least 1, as the frame loops divide by it.
  targetFrameRate = std::max(framesPerSecond, 1);
}
void Application::SetVerticalSync(bool on) {
  verticalSync = on;
  if (Screen::Window()) SDL_GL_SetSwapInterval(on ? 1 : 0);
}
Application* Application::Current() {
  return current;
}

}  // namespace engine
