/*
 * Runs Dear ImGui on the game's input and paints its output over the game with OpenGL. Begin
 * renews the fonts if their sizes changed, readies the painter, reads the input and opens a frame;
 * End closes it. The painting comes later, from the overlay callback that PreparePainting hands to
 * Screen. Fonts and painter belong together: the painter holds a texture of the letters, so new
 * fonts drop it and the next preparation makes another.
 */
#include "hextools/StageTool/ToolGui.h"

#include <epoxy/gl.h>
#include <imgui.h>

#include <algorithm>
#include <cstddef>
#include <iterator>

#include "engine/app/Device.h"
#include "engine/data/Assets.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/time/Time.h"
#include "hextools/StageTool/StageToolFiles.h"

namespace Tarnholm {

using engine::Input;
using engine::Screen;
using engine::Vector2;

DESCRIBE(ToolGui) {}

namespace {

// Turns pixels from the upper left into clip space. On a screen of 800 by 600 toClip is 1/400 and
// -1/300, so 0, 0 goes to -1, 1 and 400, 300 to the middle.
constexpr const char* VertexShader = R"(#version 300 es
uniform vec2 toClip;
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 texel;
layout(location = 2) in vec4 tint;
out vec2 letter;
out vec4 color;
void main() {
  gl_Position = vec4(place * toClip + vec2(-1.0, 1.0), 0.0, 1.0);
  letter = texel;
  color = tint;
}
)";
// The texture has one channel, the coverage of a letter. The colour leaves already multiplied by
// its alpha, so the blending in force has to add it as it is.
constexpr const char* FragmentShader = R"(#version 300 es
precision mediump float;
uniform sampler2D letters;
in vec2 letter;
in vec4 color;
out vec4 result;
void main() {
  float alpha = color.a * texture(letters, letter).r;
  result = vec4(color.rgb * alpha, alpha);
}
)";

void Attach(unsigned program, unsigned kind, const char* source) {
  unsigned shader = glCreateShader(kind);
  glShaderSource(shader, 1, &source, nullptr);
  glCompileShader(shader);
  glAttachShader(program, shader);
  // Only marks the shader: it lives on as long as it is attached to the program.
  glDeleteShader(shader);
}

}  // namespace

// Needs the interface's context to be current and its fonts to be set up, since it copies their
// texture. It notes the graphics context too, because the names made here mean nothing in another
// one.
ToolPainter::ToolPainter() : _context(engine::Screen::Context()), _program(glCreateProgram()) {
  Attach(_program, GL_VERTEX_SHADER, VertexShader);
  Attach(_program, GL_FRAGMENT_SHADER, FragmentShader);
  glLinkProgram(_program);
  _toClip = glGetUniformLocation(_program, "toClip");

  unsigned char* alphas;
  int width, height;
  ImGui::GetIO().Fonts->GetTexDataAsAlpha8(&alphas, &width, &height);
  glGenTextures(1, &_letters);
  glBindTexture(GL_TEXTURE_2D, _letters);
  // The rows have one byte per pixel and follow each other without padding. With the usual
  // alignment of 4, a width that isn't a multiple of 4 would come out slanted.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, width, height, 0, GL_RED, GL_UNSIGNED_BYTE, alphas);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);

  glGenVertexArrays(1, &_vertexArray);
  glGenBuffers(1, &_vertices);
  glGenBuffers(1, &_indices);
  glBindVertexArray(_vertexArray);
  glBindBuffer(GL_ARRAY_BUFFER, _vertices);
  // The vertex array remembers this binding, so Paint doesn't repeat it. It doesn't remember the
  // one of GL_ARRAY_BUFFER, which Paint has to bind before it uploads.
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _indices);
  auto attribute = [](unsigned index, int count, unsigned type, bool normalized, std::size_t offset) {
    glEnableVertexAttribArray(index);
    glVertexAttribPointer(index, count, type, normalized, sizeof(ImDrawVert),
                          reinterpret_cast<const void*>(offset));
  };
  attribute(0, 2, GL_FLOAT, false, offsetof(ImDrawVert, pos));
  attribute(1, 2, GL_FLOAT, false, offsetof(ImDrawVert, uv));
  // Normalized: the bytes 0 to 255 reach the shader as 0 to 1.
  attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(ImDrawVert, col));
}

ToolPainter::~ToolPainter() {
  // After a loss the names are gone with their context, and the same numbers may belong to
  // something else in the new one.
  if (!IsAlive()) return;
  glDeleteProgram(_program);
  glDeleteTextures(1, &_letters);
  glDeleteVertexArrays(1, &_vertexArray);
  glDeleteBuffers(1, &_vertices);
  glDeleteBuffers(1, &_indices);
}

bool ToolPainter::IsAlive() const {
  return engine::Screen::Draws() && engine::Screen::Context() == _context;
}

// The screen is as the game's own painter leaves it, which sets anew what it needs.
void ToolPainter::Paint(const ImDrawData& data) const {
  glUseProgram(_program);
  glUniform2f(_toClip, 2 / data.DisplaySize.x, -2 / data.DisplaySize.y);
  glBindTexture(GL_TEXTURE_2D, _letters);
  glBindVertexArray(_vertexArray);
  glBindBuffer(GL_ARRAY_BUFFER, _vertices);
  glEnable(GL_SCISSOR_TEST);

  for (int i = 0; i < data.CmdListsCount; ++i) {
    const ImDrawList& list = *data.CmdLists[i];
    glBufferData(GL_ARRAY_BUFFER, list.VtxBuffer.size_in_bytes(), list.VtxBuffer.Data, GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, list.IdxBuffer.size_in_bytes(), list.IdxBuffer.Data,
                 GL_STREAM_DRAW);
    for (const ImDrawCmd& command : list.CmdBuffer) {
      const ImVec4& clip = command.ClipRect;  // left, top, right, bottom
      // OpenGL counts from the lower left: a clip whose bottom is at 200 on a screen 600 high
      // starts at 400. A negative size would be an error, hence the zeros.
      glScissor(static_cast<int>(clip.x), static_cast<int>(data.DisplaySize.y - clip.w),
                static_cast<int>(std::max(clip.z - clip.x, 0.0f)),
                static_cast<int>(std::max(clip.w - clip.y, 0.0f)));
      // The type must fit ImDrawIdx, which has 16 bits here. The offset counts indices and is
      // passed in bytes.
      glDrawElements(GL_TRIANGLES, static_cast<int>(command.ElemCount), GL_UNSIGNED_SHORT,
                     reinterpret_cast<const void*>(command.IdxOffset * sizeof(ImDrawIdx)));
    }
  }
}

namespace {

constexpr float SmallestText = 6, LargestText = 80;  // larger letters would fill the graphics memory

struct Key {
  int Id;
  const char *Name, *Other;
};
// The position in this table is the number under which a key is reported: the constructor enters
// it in KeyMap, and ReadInput sets KeysDown by it. The letters serve shortcuts such as copy and
// paste.
constexpr Key Keys[] = {{ImGuiKey_Tab, "Tab", ""},
                        {ImGuiKey_LeftArrow, "Left", ""},
                        {ImGuiKey_RightArrow, "Right", ""},
                        {ImGuiKey_UpArrow, "Up", ""},
                        {ImGuiKey_DownArrow, "Down", ""},
                        {ImGuiKey_PageUp, "PageUp", ""},
                        {ImGuiKey_PageDown, "PageDown", ""},
                        {ImGuiKey_Home, "Home", ""},
                        {ImGuiKey_End, "End", ""},
                        {ImGuiKey_Delete, "Delete", ""},
                        {ImGuiKey_Backspace, "Backspace", ""},
                        {ImGuiKey_Enter, "Return", "Keypad Enter"},
                        {ImGuiKey_Escape, "Escape", ""},
                        {ImGuiKey_A, "A", ""},
                        {ImGuiKey_C, "C", ""},
                        {ImGuiKey_V, "V", ""},
                        {ImGuiKey_X, "X", ""},
                        {ImGuiKey_Y, "Y", ""},
                        {ImGuiKey_Z, "Z", ""}};

bool IsDown(std::string_view key) {
  return Input::IsKeyDown(key) || Input::WasKeyPressed(key);  // it may have been let go of at once
}
bool IsEitherDown(const std::string& key) {
  return IsDown("Left " + key) || IsDown("Right " + key);
}

}  // namespace

ToolGui::ToolGui() : _context(ImGui::CreateContext()) {
  ImGui::SetCurrentContext(_context);
  ImGuiIO& io = ImGui::GetIO();
  // Without names the interface writes neither a settings file nor a log.
  io.IniFilename = io.LogFilename = nullptr;
  for (std::size_t i = 0; i < std::size(Keys); ++i) io.KeyMap[Keys[i].Id] = static_cast<int>(i);
  io.ClipboardUserData = this;
  io.GetClipboardTextFn = [](void* self) {
    // The interface gets a bare pointer, so the text has to outlive this call and is kept in the
    // component.
    std::string& copied = static_cast<ToolGui*>(self)->_copied;
    copied = WithoutBreaks(engine::Device::CopiedText());
    return copied.c_str();
  };
  io.SetClipboardTextFn = [](void*, const char* text) { engine::Device::CopyText(text); };
}

ToolGui::~ToolGui() {
  ImGui::DestroyContext(_context);
}

void ToolGui::OnDisable() {
  // The overlay goes first, since its callback uses the painter. When drawing resumes,
  // PreparePainting finds no painter and sets up both again.
  Screen::SetOverlay(nullptr);
  Input::SetWantsText(false);
  _painter.reset();
}

// Each frame -----------------------------------------------------------------------------------------------

void ToolGui::Begin(float textSize, float titleSize) {
  textSize = std::clamp(textSize, SmallestText, LargestText);
  titleSize = std::clamp(titleSize, SmallestText, LargestText);
  ImGui::SetCurrentContext(_context);
  if (textSize != _textSize || titleSize != _titleSize) {
    _textSize = textSize;
    _titleSize = titleSize;
    MakeFonts();
  }
  // Where nothing is drawn the frames run all the same, and input and places still work.
  if (Screen::Draws()) PreparePainting();
  ReadInput();
  ImGui::NewFrame();
}

void ToolGui::End() {
  ImGui::Render();
  Input::SetWantsText(ImGui::GetIO().WantTextInput);
  // Places() thus gives a finished frame, even while the next is being built. Clearing the other
  // map drops controls that are no longer shown.
  std::swap(_lastPlaces, _places);
  _places.clear();
}

void ToolGui::ReadInput() {
  ImGuiIO& io = ImGui::GetIO();
  Vector2 screen = engine::Device::ScreenSize(), mouse = Input::MousePosition();
  io.DisplaySize = {screen.x, screen.y};
  // The interface insists on a time above zero, which a halted clock wouldn't give.
  io.DeltaTime = std::max(engine::Time::RealDelta(), 0.001f);
  io.MousePos = {mouse.x, screen.y - mouse.y};
  for (int button : {0, 1}) io.MouseDown[button] = Input::IsMouseDown(button);
  io.MouseWheel = Input::Scroll().y;
  io.MouseWheelH = Input::Scroll().x;
  for (std::size_t i = 0; i < std::size(Keys); ++i) {
    io.KeysDown[i] = IsDown(Keys[i].Name) || IsDown(Keys[i].Other);
  }
  io.KeyShift = IsEitherDown("Shift");
  io.KeyCtrl = IsEitherDown("Ctrl");
  io.KeySuper = IsEitherDown("GUI");
  // With Ctrl held the letters are shortcuts: pasting mustn't also type a v.
  if (!io.KeyCtrl) io.AddInputCharactersUTF8(WithoutBreaks(Input::TypedText()).c_str());
}

void ToolGui::NotePlace(const std::string& name) {
  // What is scrolled out of sight gets no place, as a click there would hit something else.
  if (!ImGui::IsItemVisible()) return;
  ImVec2 from = ImGui::GetItemRectMin(), to = ImGui::GetItemRectMax();
  // The middle, counted from the lower left like the mouse of Input. An item from 100, 50 to 200,
  // 90 on a screen 600 high is noted at 150, 530.
  _places[name] = {(from.x + to.x) / 2, ImGui::GetIO().DisplaySize.y - (from.y + to.y) / 2};
}

// Drawing --------------------------------------------------------------------------------------------------

void ToolGui::MakeFonts() {
  // Pairs of first and last letter, ended by a zero. Static, because the atlas keeps the pointer
  // until it is built.
  static constexpr ImWchar Letters[] = {0x20, 0x24F, 0x1E00, 0x1EFF, 0x2010, 0x2027, 0};
  _painter.reset();
  if (_font.empty()) _font = engine::Assets::ReadText("fonts/Dosis-ExtraBold.otf").value_or("");
  ImFontAtlas& atlas = *ImGui::GetIO().Fonts;
  atlas.Clear();
  auto add = [&](float size) {
    if (_font.empty()) return atlas.AddFontDefault();
    ImFontConfig config;
    // Both sizes read the same bytes, which stay with _font. If the atlas owned them, it would
    // free memory that isn't its own.
    config.FontDataOwnedByAtlas = false;
    return atlas.AddFontFromMemoryTTF(_font.data(), static_cast<int>(_font.size()), size, &config, Letters);
  };
  // The first font added is the default one for text, so this order matters.
  add(_textSize);
  _titleFont = add(_titleSize);
  atlas.Build();
}

void ToolGui::PreparePainting() {
  if (_painter && _painter->IsAlive()) return;
  _painter = std::make_unique<ToolPainter>();
  Screen::SetOverlay({this, [this] {
                        // The callback runs outside Begin and End, where another context may be
                        // current. Before the first Render there is no data, and the graphics
                        // context may have been lost since Begin.
                        ImGui::SetCurrentContext(_context);
                        const ImDrawData* data = ImGui::GetDrawData();
                        if (data && _painter->IsAlive()) _painter->Paint(*data);
                      }});
}

}  // namespace Tarnholm
