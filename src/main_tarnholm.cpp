/*
 * Sets up the culture first, then hands the engine its one game entry.
 */
#include "engine/app/Launcher.h"
#include "frameworks/core/Utils/Texts.h"

int main(int argc, char** argv) {
  Orvo::QDUtils::InitSystemCulture();
  return engine::Launch(
      {argv + 1, argv + argc},
      {.Title = "Tarnholm", .Folder = "hexgame", .SaveName = "quillora", .FirstScene = "scene_main"});
}
