/*
 * Packs rectangles with a skyline for each page: a list of ledges that tells how far each stretch
 * of columns is taken. Add asks FindPlace on page after page, opens a new page when none has room,
 * and has Cover raise the skyline.
 */
#include "engine/graphics/SkylinePacker.h"

#include <algorithm>

namespace engine {

SkylinePacker::Place SkylinePacker::Add(int width, int height) {
  Place place;
  if (!Add(width, height, place)) {
    _pages.push_back({{0, 0, _width}});
    place = {0, 0, PageCount() - 1};
    Cover(_pages.back(), 0, width, height);
  }
  return place;
}

bool SkylinePacker::Add(int width, int height, Place& place) {
  for (std::size_t page = 0; page < _pages.size(); ++page) {
    if (!FindPlace(_pages[page], width, height, place)) continue;
    place.Page = static_cast<int>(page);
    Cover(_pages[page], place.X, width, place.Y + height);
    return true;
  }
  return false;
}

// The lowest place; of equal ones that on the narrowest ledge, which leaves the wide ones to others.
bool SkylinePacker::FindPlace(const Skyline& skyline, int width, int height, Place& place) const {
  // Starts one above the highest Y that fits: on a page 100 high, a height of 30 gives 71. A
  // narrowest of 0 refuses a tie there, so 70 is the last Y taken, and a narrowest still 0 at the
  // end means that nothing was found.
  int lowest = _height - height + 1, narrowest = 0;
  for (std::size_t first = 0; first < skyline.size() && skyline[first].X + width <= _width; ++first) {
    int y = 0;
    for (std::size_t i = first; i < skyline.size() && skyline[i].X < skyline[first].X + width; ++i) {
      y = std::max(y, skyline[i].Y);
    }
    if (y > lowest || (y == lowest && skyline[first].Width >= narrowest)) continue;
    lowest = y;
    narrowest = skyline[first].Width;
    place.X = skyline[first].X;
    place.Y = y;
  }
  return narrowest > 0;
}

// Needs x to be where a ledge begins, as FindPlace's places are. Covering 30 columns up to 20 on
// an empty page 100 wide cuts the ledge {0, 0, 100} to {30, 0, 70} and puts {0, 20, 30} before it.
void SkylinePacker::Cover(Skyline& skyline, int x, int width, int end) {
  auto first = std::find_if(skyline.begin(), skyline.end(), [&](const Ledge& ledge) { return ledge.X == x; });
  auto last = first;
  while (last != skyline.end() && last->X + last->Width <= x + width) ++last;
  if (last != skyline.end()) {
    last->Width -= x + width - last->X;
    last->X = x + width;
  }
  first = skyline.insert(skyline.erase(first, last), {x, end, width});
  // Neighbours at the same height are one.
  for (auto ledge = first == skyline.begin() ? first : first - 1; ledge + 1 != skyline.end();) {
    if (ledge->Y == (ledge + 1)->Y) {
      ledge->Width += (ledge + 1)->Width;
      skyline.erase(ledge + 1);
    } else if (ledge->X >= x) {
      break;
    } else {
      ++ledge;
    }
  }
}

}  // namespace engine
