/*
 * Starts the engine with one built-in game and the user's arguments.
 */
#include "engine/app/Launcher.h"

int main(int argc, char** argv) {
  return engine::Launch({argv + 1, argv + argc}, {{"game", "Quillora", "quillora", "game"}});
}
