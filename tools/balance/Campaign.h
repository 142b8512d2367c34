#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "balance/Fight.h"

namespace Quillora::Balance {

// The stages of the campaign, and of the dungeons, ready to be fought.
class Campaign {
public:
  Campaign();

  int StageCount() const { return static_cast<int>(_stages.size()); }
  // All stages in their order, from 0.
  const std::vector<Room>& Rooms(int stage) const { return _stages[static_cast<std::size_t>(stage)].Rooms; }
  int Chapter(int stage) const { return _stages[static_cast<std::size_t>(stage)].Chapter; }
  int Number(int stage) const { return _stages[static_cast<std::size_t>(stage)].Number; }  // in its chapter
  std::string Name(int stage) const;                                                       // "2-10"
  int Find(int chapter, int number) const;

  static std::vector<Room> DungeonRooms(std::string_view mode, int chapter, int number);

private:
  struct Stage {
    int Chapter = 1, Number = 1;
    std::vector<Room> Rooms;
  };
  std::vector<Stage> _stages;
};

}  // namespace Quillora::Balance
