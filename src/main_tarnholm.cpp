#include "engine/app/Launcher.h"

int main(int argc, char** argv) {
  return engine::Launch({argv + 1, argv + argc}, {{"hexgame", "Tarnholm", "quillora", "scene_main"}});
}
