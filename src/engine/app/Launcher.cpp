/*
 * Reads the command line, prepares logging and assets, then makes the application and plays a
 * scene by script, by hand or both. Options and scene are checked before the application exists,
 * so a mistake there ends with code 2 and opens no window. A saved game that can't be opened, a
 * scene that doesn't load or a failed step gives 1.
 */
#include "engine/app/Launcher.h"

#include <fmt/format.h>

#include <cstdlib>
#include <iostream>
#include <optional>

#include "engine/app/Application.h"
#include "engine/app/Driver.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Assets.h"
#include "engine/scene/Scenes.h"

namespace engine {

namespace {

struct Wishes {
  std::string Scene, Script, DataFolder;
  std::optional<Vector2> Screen;
  bool Headless = false, OnlySteps = false;
};

// On desktop Linux the variables of X11 and Wayland tell whether there is a screen to open a
// window on; elsewhere one is taken for granted.
bool HasDisplay() {
#if defined(__linux__) && !defined(__ANDROID__)
  return std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY");
#else
  return true;
#endif
}

// False, with the reason told, if they make no sense.
bool ReadWishes(const std::vector<std::string_view>& arguments, Wishes& wishes) {
  for (std::size_t i = 0; i < arguments.size(); ++i) {
    std::string_view option = arguments[i];
    if (!option.starts_with("-")) {
      // A word without a dash names the scene; of several, the last counts.
      wishes.Scene = option;
    } else if (option == "--headless") {
      wishes.Headless = true;
    } else if (option == "--log") {
      Log::KeepFrom(LogLevel::Info);
    } else if (option == "--steps") {
      wishes.OnlySteps = true;
    } else if (i + 1 < arguments.size() && (option == "--do" || option == "--data" || option == "--screen")) {
      // Stepping over the value here keeps the "-" of "--do -" from being read as an option. An
      // option that is last has no value and ends in the message below.
      std::string_view value = arguments[++i];
      if (option == "--do") wishes.Script = value;
      if (option == "--data") wishes.DataFolder = value;
      if (option == "--screen") {
        std::vector<std::string_view> size = Split(value, 'x');
        std::optional<float> width = ParseFloat(size.front()), height = ParseFloat(size.back());
        // For "1080" front and back are the same piece and both parse, so only the count turns it
        // away.
        if (size.size() != 2 || !width || !height) {
          fmt::print(stderr, "--screen wants a size such as 1080x1920, not \"{}\"\n", value);
          return false;
        }
        wishes.Screen = Vector2{*width, *height};
      }
    } else {
      fmt::print(stderr, "unknown option \"{}\", or its value is missing: see ./play --help\n", option);
      return false;
    }
  }
  return true;
}

// False, told with all there are, if the game has no such scene.
bool HasScene(const std::string& scene) {
  if (Scenes::Exists(scene)) return true;
  std::string known;
  for (const std::string& name : Assets::List("scenes", ".json")) known += "\n  " + name;
  fmt::print(stderr, "there is no scene \"{}\". There are:{}\n", scene, known);
  return false;
}

}  // namespace

int Launch(const std::vector<std::string_view>& arguments, const GameEntry& game) {
#ifndef __EMSCRIPTEN__
  // Warnings and errors, before the screens run and after; players have the page.
  Log::SetLevel(LogLevel::Warning);
  Log::KeepFrom(LogLevel::Warning);
#endif
  Wishes wishes;
  if (!ReadWishes(arguments, wishes)) return 2;
  if (wishes.OnlySteps) {
    fmt::print("{}", Driver::Help());
    return 0;
  }
  if (wishes.Scene.empty()) wishes.Scene = game.FirstScene;
  // Comes before the scene check, which lists the scenes of this game's assets.
  Assets::SetGame(game.Folder);
  if (!HasScene(wishes.Scene)) return 2;

  bool hasDisplay = HasDisplay();
  ApplicationSettings settings;
  settings.Title = game.Title;
  settings.Game = game.Folder;
  settings.SaveName = game.SaveName;
  settings.DataFolder = wishes.DataFolder;
  settings.Headless = wishes.Headless || !hasDisplay;
  // A size from the command line wins. Without one the picture is 1080 by 1920 off-screen, and a
  // window keeps the 540 by 960 of the settings.
  settings.WindowSize = wishes.Screen.value_or(settings.Headless ? Vector2{1080, 1920} : settings.WindowSize);
#ifdef __EMSCRIPTEN__
  // The page goes on with it when this function has ended.
  Application& application = *new Application(settings);
#else
  Application application(settings);
#endif
  if (!application.IsReady()) {
    // The notice scene tells the player, if there is a window to show it in. The code is 1 even
    // after it ran well.
    if (!settings.Headless && application.LoadScene("notice")) application.Run();
    return 1;
  }
  if (!application.LoadScene(wishes.Scene)) return 1;

  Driver driver(application);
  // Off-screen nobody can play by hand, so without a script the scene's tour runs, or else two
  // seconds and a picture.
  if (settings.Headless && wishes.Script.empty()) {
    if (!wishes.Headless)
      fmt::print("There is no display here, so the game plays off-screen and saves pictures:\n");
    std::string picture = fmt::format("wait 2; picture pictures/{}.png", wishes.Scene);
    wishes.Script = Assets::ReadText(fmt::format("scenes/{}.tour", wishes.Scene)).value_or(picture);
    // Any logged error thus fails the run with code 1. The line break parts this step from a tour
    // that doesn't end with one.
    wishes.Script += "\nexpect errors = 0";
  }
  // A script of "-" takes steps from standard input. In a window, an empty script succeeds at once
  // and play goes on by hand; off-screen the program ends after the steps.
  if (!(wishes.Script == "-" ? driver.RunLines(std::cin) : driver.Run(wishes.Script))) return 1;
  return settings.Headless ? 0 : application.Run();
}

}  // namespace engine
