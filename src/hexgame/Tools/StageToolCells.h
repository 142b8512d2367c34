#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/describe/Type.h"

// How the stage editor reads and writes the cells of a table. Numbers, flags and modes may be written in more
// ways than the game allows; they are always written as it wants them.
namespace Tarnholm {

// What a cell says. False if that makes no sense, and the field is as before; an empty cell leaves it too.
bool ReadCell(std::string_view cell, const engine::Field& field, void* record);
std::string WriteCell(const engine::Field& field, const void* record);

// The cells of a whole row.
std::vector<std::string> WriteCells(const engine::Type& type, const void* record);
// The text that stands for a field which was read from `cell`: as it was, if the game understands it too or
// nobody does.
std::string KeepCell(std::string_view cell, bool isRead, const engine::Field& field, const void* record);

// Without the TABs and line breaks that no cell can hold: each is a blank then.
std::string WithoutBreaks(std::string_view text);

}  // namespace Tarnholm
