#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Math.h"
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

// The controls of a tool's panel in its colours. Each row has a name on its left. Lengths are those of the
// panel, which is drawn `Scale` times as large.
class ToolWidgets {
public:
  enum class Kind { Plain, Main, Danger };

  float Scale = 1;
  float FontSize = 18, TitleSize = 24;
  float FieldHeight = 28, ButtonHeight = 32;

  // `message` is what the panel tells: each button clears it, and a field says there what it didn't take.
  ToolWidgets(ToolGui& gui, std::string& message) : _gui(gui), _message(message) {}

  // The area counts from the upper left.
  void BeginPanel(engine::Rect area);
  void EndPanel();
  // What scrolls, if it has to, above the message. With a least width it also scrolls sideways.
  void BeginScroll(const char* name, float leastWidth);
  void EndScroll();

  void Title(const char* text, const char* note);
  void Heading(const char* text);
  void Gap(float height);

  bool Field(const char* name, int& value);  // true when Return is pressed in it
  void Field(const char* name, float& value);
  void Field(const char* name, std::string& value);
  void Toggle(const char* name, bool& value);
  // Without a name it takes the whole row.
  bool Bar(const char* name, const std::vector<std::string>& choices, int& chosen);
  void Grid(const char* name, const std::vector<std::string>& choices, int& chosen, float height);
  void MarkHexagon(engine::Vector2 center, float radius);  // on the game, in pixels from the lower left
  // One of `ofRow` in a row; the others follow Beside.
  bool Button(const char* text, Kind kind = Kind::Plain, int ofRow = 1);
  void Beside();
  const std::string& MessageBefore() const { return _messageBefore; }  // what a button has cleared
  // The line of a list, with two small buttons that scripts know as "Select <name>" and "Remove <name>".
  enum class Press { None, Select, Remove };
  Press Item(int line, const std::string& text, const std::string& name, bool isSelected);

private:
  float Px(float length) const { return length * Scale; }
  void Name(const char* name);
  bool TextBox(const char* name, std::string& text, bool selectsAll);
  template <class Number>
  void NumberBox(const char* name, Number& value, const std::string& shown, const char* kind);
  bool NotePress(bool isPressed);
  bool Choice(const std::string& text, engine::Vector2 size, bool isChosen);

  ToolGui& _gui;
  std::string& _message;
  std::string _messageBefore;  // a button was pressed
};

}  // namespace Tarnholm
