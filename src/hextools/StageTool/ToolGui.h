#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/scene/Component.h"

struct ImDrawData;
struct ImFont;
struct ImGuiContext;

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

// Runs the immediate-mode interface of a tool over the game, by the player's own input. Between Begin and End
// of a frame everything of imgui.h may be called.
class ToolGui : public engine::Component {
  COMPONENT(ToolGui)
public:
  ToolGui();
  ~ToolGui() override;

  // Sizes in pixels of the screen.
  void Begin(float textSize, float titleSize);
  void End();
  ImFont* TitleFont() const { return _titleFont; }

  // Remembers where the last control is, so that scripts find it by its name.
  void NotePlace(const std::string& name);
  const std::map<std::string, engine::Vector2>& Places() const { return _lastPlaces; }  // of the last frame

protected:
  void OnDisable() override;

private:
  void MakeFonts();
  void ReadInput();
  void PreparePainting();

  ImGuiContext* _context;
  ImFont* _titleFont = nullptr;
  std::string _font, _copied;
  float _textSize = 0, _titleSize = 0;
  std::unique_ptr<ToolPainter> _painter;  // none where nothing is drawn
  std::map<std::string, engine::Vector2> _places, _lastPlaces;
};

}  // namespace Tarnholm
