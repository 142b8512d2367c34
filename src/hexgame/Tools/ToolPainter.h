#pragma once

struct ImDrawData;

namespace Tarnholm {

// Brings to the screen what the immediate-mode interface has drawn, with the letters that it has now.
class ToolPainter {
public:
  ToolPainter();
  ~ToolPainter();
  ToolPainter(const ToolPainter&) = delete;
  ToolPainter& operator=(const ToolPainter&) = delete;

  bool IsAlive() const;  // not once the system has taken all textures
  void Paint(const ImDrawData& data) const;

private:
  int _context;
  unsigned _program = 0, _letters = 0, _vertexArray = 0, _vertices = 0, _indices = 0;
  int _toClip = -1;
};

}  // namespace Tarnholm
