#pragma once

#include <vector>

namespace engine {

// Places rectangles on equal pages, each as low as it fits upon those that came before. Tall ones first pack
// closest.
class SkylinePacker {
public:
  SkylinePacker(int width, int height) : _width(width), _height(height) {}
  struct Place {
    int X = 0, Y = 0, Page = 0;
  };
  // False if it fits on none of the pages so far.
  bool Add(int width, int height, Place& place);
  // On a new page where the others are full.
  Place Add(int width, int height);
  int PageCount() const { return static_cast<int>(_pages.size()); }

private:
  // What is taken so far ends at Y along these columns. A page's ledges cover its width, from the left.
  struct Ledge {
    int X, Y, Width;
  };
  using Skyline = std::vector<Ledge>;

  bool FindPlace(const Skyline& skyline, int width, int height, Place& place) const;
  static void Cover(Skyline& skyline, int x, int width, int end);

  int _width, _height;
  std::vector<Skyline> _pages;
};

}  // namespace engine
