#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace Quillora::Balance {

// A line of one panel.
struct Curve {
  std::string Color;
  std::vector<engine::Vector2> Points;  // by rising x
};

// A level worth knowing, such as the stage that opens something.
struct Mark {
  double Y = 0;
  std::string Text;
};

struct Panel {
  std::string Title;
  std::string XUnit;
  std::vector<Curve> Curves;
  std::vector<Mark> Marks;
  double MaxX = 1;
  bool IsLogarithmic = false;  // upwards
};

// Panels side by side, three in a row, as an SVG picture.
std::string DrawChart(const std::string& title,
                      const std::vector<std::pair<std::string, std::string>>& legend,
                      const std::vector<Panel>& panels);

}  // namespace Quillora::Balance
