/*
 * Turns script text into steps and plays them on the application. Run cuts a script into steps,
 * RunStep finds each by its first word, and RunLines feeds Run from a stream. The touch methods
 * send a finger's events and let frames pass between them through Wait, which moves the game on in
 * frames of one fixed length. The constructor also registers values that scripts can ask for.
 */
#include "engine/app/Driver.h"

#include <fmt/format.h>
#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <istream>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/graphics/Screen.h"
#include "engine/inner/DriverSteps.h"
#include "engine/inner/SceneQuery.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"

namespace engine {

namespace {

struct AddedStep {
  std::string Name, Help;
  Driver::Step Call;
};
std::vector<AddedStep>& AddedSteps() {
  static auto& steps = *new std::vector<AddedStep>;
  return steps;
}

int UsedMegabytes() {
#ifdef __EMSCRIPTEN__
  return static_cast<int>(mallinfo().uordblks >> 20);
#endif
  std::ifstream file("/proc/self/statm");
  int64_t all = 0, resident = 0;
  file >> all >> resident;
  // The file counts in pages: 25600 resident pages of 4096 bytes make 100 megabytes. If it can't
  // be read, both numbers stay 0 and so does the answer.
  return static_cast<int>(resident * sysconf(_SC_PAGESIZE) >> 20);
}

}  // namespace

Driver::Driver(Application& application) : _application(application) {
  // The function keeps a reference to the application, so "stats" may be asked for only while that
  // lives.
  SceneQuery::AddValue("stats", [&application] {
    Screen::Counts counts = Screen::LastFrame();
    // Rounds to hundredths of a millisecond: 0.0123456 seconds become 1234.56, then 1235, then
    // 12.35.
    return JsonValue{{"FrameMilliseconds", RoundEven(application.FrameCost() * 1e5) / 100},
                     {"DrawCalls", counts.DrawCalls},
                     {"Quads", counts.Quads},
                     {"AtlasPages", counts.AtlasPages},
                     {"Megabytes", UsedMegabytes()}};
  });
  SceneQuery::AddValue("errors", [] { return JsonValue(Log::ErrorCount()); });
  SceneQuery::AddValue("scene", [] { return JsonValue(Scenes::ActiveName()); });
}

bool Driver::Run(std::string_view script) {
  std::string text(script);
  // Lines and semicolons part steps alike, so a comment, too, ends at the next semicolon.
  std::replace(text.begin(), text.end(), '\n', ';');
  int number = 0;
  for (std::string_view step : Split(text, ';')) {
    step = Trim(step);
    if (step.empty() || step.starts_with("//")) continue;
    // Counts only real steps; the number in an error message leaves out blank ones and comments.
    ++number;
    std::string answer;
    bool worked = RunStep(step, answer);
    if (!worked) {
      Log::Error(fmt::format("step {}, \"{}\": {}", number, step, answer));
      return false;
    }
    if (!answer.empty()) fmt::print("{}\n", answer);
    // A step that quits the game ends the script as a success, and the steps after it are left
    // out.
    if (Application::IsQuitting()) break;
  }
  return true;
}

bool Driver::RunLines(std::istream& lines) {
  bool allWorked = true;
  // Quitting is tested before the read, which would otherwise block for one more line.
  for (std::string line; !Application::IsQuitting() && std::getline(lines, line);) {
    const bool worked = Run(line);
    fmt::print("{}\n", worked ? "done" : "failed");
    // Without the flush, a program that reads this through a pipe could wait for an answer still
    // held in the buffer.
    std::fflush(stdout);
    allWorked &= worked;
  }
  return allWorked;
}

bool Driver::RunStep(std::string_view step, std::string& answer) {
  std::string_view arguments = step;
  std::string_view name = TakeWord(arguments);
  std::vector<std::string_view> names;
  // Added steps are looked up first, so a game can put its own in place of a built-in one of the
  // same name. The names passed on the way serve the hint for a misspelt step.
  for (const AddedStep& entry : AddedSteps()) {
    if (entry.Name == name) return entry.Call(arguments, answer);
    names.push_back(entry.Name);
  }
  for (const DriverStep& entry : DriverSteps()) {
    if (entry.Name == name) return entry.Call(*this, _application, arguments, answer);
    names.push_back(entry.Name);
  }
  return Refuse(answer, "there is no such step" + DidYouMean(name, names));
}

std::string Driver::Help() {
  std::string text;
  auto add = [&](std::string_view name, std::string_view arguments, std::string_view help) {
    text += fmt::format("  {:<46}{}\n", fmt::format("{} {}", name, arguments), help);
  };
  for (const DriverStep& entry : DriverSteps()) add(entry.Name, entry.Arguments, entry.Help);
  for (const AddedStep& entry : AddedSteps()) add(entry.Name, "", entry.Help);
  return text + R"(
A PLACE is an object by its name (BtnCraft, Hud/BtnCraft, Row#2), a text that it shows ("Craft"), or a point in
pixels or parts of the screen from the lower left (540,960 or 50%,50%). A VALUE is an object's member or a
component's field (Bar.value, Hero.position.x). A CONDITION is a name, "no" and a name, or a value compared with
= != < <= > >= or ~, which looks for a part of a text: Bar.value >= 0.5
)";
}

void Driver::AddStep(std::string name, std::string help, Step step) {
  // Adding a name again replaces the earlier step, so a name is held at most once.
  std::erase_if(AddedSteps(), [&](const AddedStep& entry) { return entry.Name == name; });
  AddedSteps().push_back({std::move(name), std::move(help), std::move(step)});
}

void Driver::AddValue(std::string name, std::function<std::string()> value) {
  // Text that doesn't parse as JSON becomes a string value instead of an error.
  SceneQuery::AddValue(std::move(name), [value = std::move(value)] {
    std::string text = value(), error;
    JsonValue json;
    return ParseJson(text, json, error) ? json : JsonValue(text);
  });
}

bool Driver::Tap(std::string_view place) {
  return Run(fmt::format("tap {}", place));
}

void Driver::TapAt(Vector2 pixels, double seconds) {
  Input::AddTouch(0, TouchPhase::Began, pixels);
  // Frames must run between the two touches, so that the game sees the finger down before it is
  // lifted.
  Wait(seconds);
  Input::AddTouch(0, TouchPhase::Ended, pixels);
  Wait(2 * Frame);
}

void Driver::Drag(Vector2 from, Vector2 to, double seconds, double rest) {
  Carry(from, to, seconds);
  Wait(rest);
  Drop(to);
}

void Driver::Carry(Vector2 from, Vector2 to, double seconds) {
  Input::AddTouch(0, TouchPhase::Began, from);
  Wait(Frame);
  // At least two moves, however short the time: 0.01 seconds still gives one halfway and one at
  // the end. The last has i equal to frames, so the finger arrives exactly at `to`.
  int frames = std::max(ToInt32(seconds / Frame), 2);
  for (int i = 1; i <= frames; ++i) {
    Input::AddTouch(0, TouchPhase::Moved, Lerp(from, to, static_cast<float>(i) / static_cast<float>(frames)));
    Wait(Frame);
  }
}

void Driver::Drop(Vector2 at) {
  Input::AddTouch(0, TouchPhase::Ended, at);
  Wait(2 * Frame);
}

void Driver::Wait(double seconds) {
  _application.StepFor(seconds, Frame);
}

bool Driver::WaitUntil(const std::function<bool()>& test, double atMost) {
  // Tests before each wait, so a condition that already holds costs no frame, and with `atMost` 0
  // it is still tested once. Time is counted in game frames, not on the wall clock.
  for (double waited = 0; !test(); waited += Frame) {
    if (waited >= atMost || Application::IsQuitting()) return false;
    Wait(Frame);
  }
  return true;
}

bool Driver::WaitFor(std::string_view condition, double atMost) {
  // Check wants a place for its reason, but only the yes or no is used here.
  std::string reason;
  return WaitUntil([&] { return SceneQuery::Check(condition, reason); }, atMost);
}

}  // namespace engine
