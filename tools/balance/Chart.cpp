/*
 * Builds one SVG picture as a string. DrawChart lays out the page, heading and legend, then puts
 * what a short-lived PanelDrawing returns for each panel into a group moved to its place, so a
 * panel works in coordinates from its own corner. PanelDrawing fixes its vertical scale first,
 * because grid, marks and curves all go through X and Y, and then appends them to _svg from back
 * to front.
 */
#include "balance/Chart.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "game/Runtime/Data/VelmoraUtils.h"

namespace Quillora::Balance {

namespace {

constexpr double PanelWidth = 400, PanelHeight = 300, PlotWidth = 320, PlotHeight = 210;
constexpr double Left = 56, Top = 44, HeadHeight = 70;
constexpr int PanelsInRow = 3;

// 1, 2, 5, 10, 20...: the first that parts the range into at most that many.
double NiceStep(double range, int parts) {
  // The range has to be above zero for the logarithm. With range 23 and 5 parts, 4.6 gives the
  // power of ten 1; factors 1 and 2 would make 23 and 11.5 parts, while factor 5 makes 4.6, so the
  // step is 5.
  double step = std::pow(10, std::floor(std::log10(range / parts)));
  for (double factor : {1, 2, 5, 10}) {
    if (range / (step * factor) <= parts) return step * factor;
  }
  return step * 10;
}

std::string Text(double x, double y, std::string_view text, std::string_view look) {
  return fmt::format("<text x=\"{:.0f}\" y=\"{:.0f}\" {}>{}</text>\n", x, y, look, text);
}

class PanelDrawing {
public:
  explicit PanelDrawing(const Panel& panel) : _panel(panel) {
    for (const Curve& curve : panel.Curves) {
      for (engine::Vector2 point : curve.Points) {
        // Points past MaxX are not drawn, so they must not stretch the scale either.
        if (point.x <= panel.MaxX) _maxY = std::max<double>(_maxY, point.y);
      }
    }
    if (panel.IsLogarithmic) _minY = 10;
  }

  std::string Draw() {
    DrawGrid();
    for (const Mark& mark : _panel.Marks) DrawMark(mark);
    for (const Curve& curve : _panel.Curves) DrawCurve(curve);
    _svg += Text(Left, Top - 16, _panel.Title, "class=\"title\"");
    return _svg;
  }

private:
  double X(double x) const { return Left + x / _panel.MaxX * PlotWidth; }
  double Y(double y) const {
    // SVG counts y downwards, hence 1 - share. On a logarithmic panel from 10 to 1000, the value
    // 100 has share 0.5 and lands at 44 + 105 = 149. Values below _minY are raised to it, which
    // keeps zero out of the logarithm.
    double share =
        _panel.IsLogarithmic ? std::log(std::max(y, _minY) / _minY) / std::log(_maxY / _minY) : y / _maxY;
    return Top + (1 - share) * PlotHeight;
  }

  void DrawLine(double x1, double y1, double x2, double y2, std::string_view look) {
    _svg += fmt::format("<line x1=\"{:.1f}\" y1=\"{:.1f}\" x2=\"{:.1f}\" y2=\"{:.1f}\" class=\"{}\"/>\n", x1,
                        y1, x2, y2, look);
  }

  void DrawGrid() {
    auto level = [&](double y) {
      DrawLine(Left, Y(y), Left + PlotWidth, Y(y), "grid");
      _svg += Text(Left - 6, Y(y) + 4, VelmoraUtils::FormatNumber(y), "text-anchor=\"end\"");
    };
    if (_panel.IsLogarithmic) {
      for (double y = _minY; y <= _maxY; y *= 10) level(y);
    } else {
      double step = NiceStep(_maxY, 5);
      for (double y = 0; y <= _maxY; y += step) level(y);
    }
    double step = NiceStep(_panel.MaxX, 7);
    // The extra tenth of a step keeps the last label when the repeated sums end a little above
    // MaxX.
    for (double x = 0; x <= _panel.MaxX + step / 10; x += step) {
      _svg += Text(X(x), Top + PlotHeight + 18, VelmoraUtils::FormatNumber(x), "text-anchor=\"middle\"");
    }
    _svg += Text(Left + PlotWidth / 2, Top + PlotHeight + 36, _panel.XUnit, "text-anchor=\"middle\"");
  }

  void DrawMark(const Mark& mark) {
    // The scale follows the curves alone, so a higher mark would land above the plot.
    if (mark.Y > _maxY) return;
    DrawLine(Left, Y(mark.Y), Left + PlotWidth, Y(mark.Y), "mark");
    _svg += Text(Left + PlotWidth, Y(mark.Y) - 4, mark.Text, "text-anchor=\"end\" class=\"mark\"");
  }

  void DrawCurve(const Curve& curve) {
    std::string points;
    engine::Vector2 last{-1, -1};
    for (engine::Vector2 point : curve.Points) {
      if (point.x > _panel.MaxX) break;
      engine::Vector2 place(static_cast<float>(X(point.x)), static_cast<float>(Y(point.y)));
      // Steps finer than the eye only make the file large.
      if (engine::Vector2::Distance(place, last) < 1 && &point != &curve.Points.back()) continue;
      points += fmt::format("{:.1f},{:.1f} ", place.x, place.y);
      last = place;
    }
    _svg += fmt::format("<polyline points=\"{}\" stroke=\"{}\"/>\n", points, curve.Color);
  }

  const Panel& _panel;
  // Starting at 1 keeps Y from dividing by zero on a linear panel that has no points or only
  // zeros.
  double _minY = 0, _maxY = 1;
  std::string _svg;
};

}  // namespace

std::string DrawChart(const std::string& title,
                      const std::vector<std::pair<std::string, std::string>>& legend,
                      const std::vector<Panel>& panels) {
  // Rounds up, so 4 panels take (4 + 2) / 3 = 2 rows.
  int rows = (static_cast<int>(panels.size()) + PanelsInRow - 1) / PanelsInRow;
  double width = PanelWidth * PanelsInRow, height = HeadHeight + PanelHeight * rows;
  std::string svg = fmt::format(
      "<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 {0:.0f} {1:.0f}\" font-family=\"sans-serif\" "
      "font-size=\"12\" fill=\"#5b5470\">\n"
      "<style>.title{{font-size:15px;font-weight:bold;fill:#2d2540}} .head{{font-size:20px;font-weight:bold;"
      "fill:#2d2540}} .grid{{stroke:#e6e1ee}} line.mark{{stroke:#b9a7d6;stroke-dasharray:4 3}} "
      "text.mark{{fill:#8d79b3;font-size:11px}} "
      "polyline{{fill:none;stroke-width:2.5;stroke-linejoin:round}}</style>\n"
      "<rect width=\"{0:.0f}\" height=\"{1:.0f}\" fill=\"#fdfbff\"/>\n",
      width, height);
  svg += Text(Left, 40, title, "class=\"head\"");
  double x = width - 60;
  for (const auto& [name, color] : legend) {
    // The legend grows from right to left, so its first entry stands rightmost. A name's width is
    // guessed at 7 units per byte, and the 40 hold the colour bar and the gap.
    x -= 40 + 7.0 * static_cast<double>(name.size());
    svg += fmt::format("<rect x=\"{:.0f}\" y=\"28\" width=\"18\" height=\"5\" rx=\"2\" fill=\"{}\"/>\n", x,
                       color);
    svg += Text(x + 24, 35, name, "font-size=\"14\"");
  }
  for (std::size_t i = 0; i < panels.size(); ++i) {
    // Both index operations are on whole numbers: panel 4 is in column 1 of row 1 and moves to
    // 400, 370.
    svg += fmt::format("<g transform=\"translate({:.0f} {:.0f})\">\n{}</g>\n", PanelWidth * (i % PanelsInRow),
                       HeadHeight + PanelHeight * (i / PanelsInRow), PanelDrawing(panels[i]).Draw());
  }
  return svg + "</svg>\n";
}

}  // namespace Quillora::Balance
