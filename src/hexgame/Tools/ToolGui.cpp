/*
 * Runs a Dear ImGui interface inside the engine. Begin renews fonts and painter if needed, feeds
 * in the input and opens a frame; the controls follow, with NotePlace after those that are to be
 * found by name; End closes the frame. Painting comes later, when the screen calls the overlay
 * that PreparePainting has set. ImGui works on one current context, so Begin and the overlay
 * select this one first.
 */
#include "hexgame/Tools/ToolGui.h"

#include <imgui.h>

#include <algorithm>
#include <iterator>

#include "engine/app/Device.h"
#include "engine/data/Assets.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/time/Time.h"
#include "hexgame/Tools/StageToolCells.h"
#include "hexgame/Tools/ToolPainter.h"

namespace Tarnholm {

using engine::Input;
using engine::Screen;
using engine::Vector2;

DESCRIBE(ToolGui) {}

namespace {

constexpr float SmallestText = 6, LargestText = 80;  // larger letters would fill the graphics memory

struct Key {
  int Id;
  const char *Name, *Other;
};
// A key's position here is its index in KeysDown: the constructor enters it in KeyMap, and
// ReadInput fills the same index. A new key needs only a new entry.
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
  // Without file names ImGui keeps no settings or log on the disk.
  io.IniFilename = io.LogFilename = nullptr;
  for (std::size_t i = 0; i < std::size(Keys); ++i) io.KeyMap[Keys[i].Id] = static_cast<int>(i);
  // The clipboard functions can't capture anything, so this pointer leads them back to the object.
  io.ClipboardUserData = this;
  io.GetClipboardTextFn = [](void* self) {
    // ImGui gets a bare pointer, so the text has to live on in a member after the return.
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
  // The overlay uses _painter, so it has to go before the painter does.
  Screen::SetOverlay(nullptr);
  Input::SetWantsText(false);
  _painter.reset();
}

// Each frame -----------------------------------------------------------------------------------------------

void ToolGui::Begin(float textSize, float titleSize) {
  // Clamped before the comparison: a wish for 200 becomes 80 and equals the stored 80 in the next
  // frame, where the raw number would make the fonts anew each time.
  textSize = std::clamp(textSize, SmallestText, LargestText);
  titleSize = std::clamp(titleSize, SmallestText, LargestText);
  ImGui::SetCurrentContext(_context);
  if (textSize != _textSize || titleSize != _titleSize) {
    _textSize = textSize;
    _titleSize = titleSize;
    MakeFonts();
  }
  // Comes after MakeFonts, as a new painter copies the letters, and before NewFrame, which locks
  // the font atlas.
  if (Screen::Draws()) PreparePainting();
  ReadInput();
  ImGui::NewFrame();
}

void ToolGui::End() {
  ImGui::Render();
  Input::SetWantsText(ImGui::GetIO().WantTextInput);
  // _lastPlaces now holds the whole frame that just ended, while _places starts empty; so a
  // control that is no longer shown drops out.
  std::swap(_lastPlaces, _places);
  _places.clear();
}

void ToolGui::ReadInput() {
  ImGuiIO& io = ImGui::GetIO();
  Vector2 screen = engine::Device::ScreenSize(), mouse = Input::MousePosition();
  io.DisplaySize = {screen.x, screen.y};
  // ImGui wants a time step above zero, also when the clock has not moved.
  io.DeltaTime = std::max(engine::Time::RealDelta(), 0.001f);
  // The engine counts y from the bottom, ImGui from the top: on a screen 720 high, 700 becomes 20.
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
  // With Ctrl held, letters are shortcuts: Ctrl+V must not type a v as well.
  if (!io.KeyCtrl) io.AddInputCharactersUTF8(WithoutBreaks(Input::TypedText()).c_str());
}

// Concerns the control made last, so it must be called right after it. One that is scrolled out of
// sight gets no place.
void ToolGui::NotePlace(const std::string& name) {
  if (!ImGui::IsItemVisible()) return;
  ImVec2 from = ImGui::GetItemRectMin(), to = ImGui::GetItemRectMax();
  // The centre, with y counted from the bottom again: from 100 to 140 on a height of 720 gives
  // 600.
  _places[name] = {(from.x + to.x) / 2, ImGui::GetIO().DisplaySize.y - (from.y + to.y) / 2};
}

// Drawing --------------------------------------------------------------------------------------------------

void ToolGui::MakeFonts() {
  // Pairs of first and last character, ended by 0.
  static constexpr ImWchar letters[] = {0x20, 0x24F, 0x1E00, 0x1EFF, 0x2010, 0x2027, 0};
  // The old painter's texture has the old letters; PreparePainting makes another.
  _painter.reset();
  // Read once and kept. If the file is missing, ImGui's built-in font serves, whatever the size.
  if (_font.empty()) _font = engine::Assets::ReadText("fonts/Dosis-ExtraBold.otf").value_or("");
  ImFontAtlas& atlas = *ImGui::GetIO().Fonts;
  atlas.Clear();
  auto add = [&](float size) {
    if (_font.empty()) return atlas.AddFontDefault();
    ImFontConfig config;
    // The bytes belong to _font; otherwise the atlas would free them too.
    config.FontDataOwnedByAtlas = false;
    return atlas.AddFontFromMemoryTTF(_font.data(), static_cast<int>(_font.size()), size, &config, letters);
  };
  // ImGui writes with the first font of the atlas unless told otherwise, so the text's size goes
  // first.
  add(_textSize);
  _titleFont = add(_titleSize);
  atlas.Build();
}

void ToolGui::PreparePainting() {
  if (_painter && _painter->IsAlive()) return;
  _painter = std::make_unique<ToolPainter>();
  Screen::SetOverlay({this, [this] {
                        ImGui::SetCurrentContext(_context);
                        const ImDrawData* data = ImGui::GetDrawData();
                        // There is no draw data before the first Render, and the graphics context
                        // may have changed since Begin.
                        if (data && _painter->IsAlive()) _painter->Paint(*data);
                      }});
}

}  // namespace Tarnholm
