/*
 * Draws the controls of a tool's panel with Dear ImGui. BeginPanel opens the frame and the window,
 * EndPanel closes both, and the controls go between them; what scrolls goes between BeginScroll
 * and EndScroll. Named rows start with Name, which leaves a style pushed that its caller must pop
 * after its own control. A press clears the shared message and keeps the old one for
 * MessageBefore, while a refused number writes a new one, which EndScroll prints. Controls report
 * their places to ToolGui right after they are drawn, as it looks at the last item.
 */
#include "hextools/StageTool/ToolGui.h"

#include <fmt/format.h>
#include <imgui.h>
#include <imgui_stdlib.h>

#include <cmath>
#include <cstring>
#include <numbers>

#include "engine/base/Text.h"
#include "frameworks/core/Utils/Format.h"

namespace Tarnholm {

namespace {

// Lengths of the panel; Px turns them into pixels.
constexpr float NameWidth = 150, SmallButton = 60, Space = 5;

// Takes the colour as red, green, blue, fully opaque: 0x16245A gives 22, 36 and 90.
constexpr ImU32 Rgb(unsigned rgb) {
  return IM_COL32(rgb >> 16, rgb >> 8 & 255, rgb & 255, 255);
}
constexpr ImU32 Panel = Rgb(0x16245A), PanelEdge = Rgb(0x3E6FC4), NameText = Rgb(0xC4DAFF),
                HeadingText = Rgb(0xFFD36B), White = Rgb(0xFFFFFF);
constexpr ImU32 Box = Rgb(0x0E1940), BoxEdge = Rgb(0x3A5FA8), BoxFocus = Rgb(0xFFC637),
                Marked = Rgb(0x2C62BE);
constexpr ImU32 Chosen = Rgb(0xFFF4DE), ChosenText = Rgb(0x2B1A4A), Other = Rgb(0x1F3E86),
                OtherText = Rgb(0xA9C6F2), SelectedText = Rgb(0xFFE27A), Tick = Rgb(0x4DA83A);
constexpr ImU32 Thumb = Rgb(0x6F9FE6);

struct Fill {
  ImU32 Color, Text;
};
// In the order of Kind, whose value is the index here: Plain, Main, Danger. Item also takes the
// first and the last directly.
constexpr Fill Fills[] = {{Rgb(0x2C62BE), White}, {Rgb(0xFFC637), Rgb(0x4A2A10)}, {Rgb(0xB83A45), White}};

// A little lighter under the mouse, darker while pressed.
ImU32 Shade(ImU32 color, float amount) {
  // Moves each channel towards white for a positive amount and towards black for a negative one;
  // the alpha stays. At 0.12 a channel of 0.5 becomes 0.56, at -0.15 it becomes 0.425.
  ImVec4 c = ImGui::ColorConvertU32ToFloat4(color);
  float to = amount > 0 ? 1 : 0, part = std::abs(amount);
  return ImGui::ColorConvertFloat4ToU32(
      {engine::Lerp(c.x, to, part), engine::Lerp(c.y, to, part), engine::Lerp(c.z, to, part), c.w});
}

bool FilledButton(const char* text, ImVec2 size, Fill fill) {
  ImGui::PushStyleColor(ImGuiCol_Button, fill.Color);
  ImGui::PushStyleColor(ImGuiCol_ButtonHovered, Shade(fill.Color, 0.12f));
  ImGui::PushStyleColor(ImGuiCol_ButtonActive, Shade(fill.Color, -0.15f));
  ImGui::PushStyleColor(ImGuiCol_Text, fill.Text);
  bool pressed = ImGui::Button(text, size);
  ImGui::PopStyleColor(4);
  return pressed;
}

// The whole row, wherever the cursor is. So a button that follows Beside comes out as wide as the
// first.
float RowWidth() {
  return ImGui::GetWindowContentRegionMax().x - ImGui::GetWindowContentRegionMin().x;
}

}  // namespace

// The panel ------------------------------------------------------------------------------------------------

void ToolWidgets::BeginPanel(engine::Rect area) {
  // Whole pixels, so that a slight change of scale doesn't renew the fonts: 18 at a scale of 1.01
  // is still 18.
  _gui.Begin(std::round(Px(FontSize)), std::round(Px(TitleSize)));
  ImGuiStyle& style = ImGui::GetStyle();
  // Set in every frame, because the lengths follow Scale, which may have changed.
  style.WindowPadding = {Px(12), Px(10)};
  style.WindowRounding = Px(10);
  style.WindowBorderSize = Px(2);
  style.ChildBorderSize = 0;
  style.FrameRounding = style.ChildRounding = style.ScrollbarRounding = Px(5);
  style.ItemSpacing = {Px(Space), Px(Space)};
  style.ScrollbarSize = Px(8);
  const std::pair<int, ImU32> colors[] = {{ImGuiCol_WindowBg, Panel},
                                          {ImGuiCol_Border, PanelEdge},
                                          {ImGuiCol_ChildBg, 0},
                                          {ImGuiCol_Text, White},
                                          {ImGuiCol_FrameBg, Box},
                                          {ImGuiCol_TextSelectedBg, Marked},
                                          {ImGuiCol_ScrollbarBg, Box},
                                          {ImGuiCol_ScrollbarGrab, Thumb},
                                          {ImGuiCol_ScrollbarGrabHovered, Shade(Thumb, 0.2f)},
                                          {ImGuiCol_ScrollbarGrabActive, Shade(Thumb, 0.4f)}};
  for (auto [what, color] : colors) style.Colors[what] = ImGui::ColorConvertU32ToFloat4(color);

  ImGui::SetNextWindowPos({area.x, area.y});
  ImGui::SetNextWindowSize({area.width, area.height});
  // The window itself doesn't scroll, which keeps the title, the tabs and the message in place.
  // Scrolling is left to the child of BeginScroll.
  ImGui::Begin("Panel", nullptr,
               ImGuiWindowFlags_NoTitleBar | ImGuiWindowFlags_NoResize | ImGuiWindowFlags_NoMove |
                   ImGuiWindowFlags_NoCollapse | ImGuiWindowFlags_NoScrollbar |
                   ImGuiWindowFlags_NoScrollWithMouse);
}

void ToolWidgets::EndPanel() {
  ImGui::End();
  _gui.End();
}

void ToolWidgets::BeginScroll(const char* name, float leastWidth) {
  bool isWide = leastWidth > 0;
  if (isWide)
    ImGui::SetNextWindowContentSize({std::max(Px(leastWidth), ImGui::GetContentRegionAvail().x), 0});
  // Measured as it will wrap, since EndScroll prints it over the full row. A message that a
  // control sets later in this frame is counted in the next.
  float message = ImGui::CalcTextSize(_message.c_str(), nullptr, false, RowWidth()).y;
  // Room for two lines is kept even without a message, so a short one doesn't shift what scrolls.
  // The negative height below tells the child to leave that much free.
  float below = std::max(message, 2 * ImGui::GetFontSize()) + Px(Space);
  ImGui::BeginChild(
      name, {0, -below}, false,
      isWide ? ImGuiWindowFlags_AlwaysHorizontalScrollbar | ImGuiWindowFlags_AlwaysVerticalScrollbar : 0);
}

void ToolWidgets::EndScroll() {
  ImGui::EndChild();
  ImGui::PushStyleColor(ImGuiCol_Text, HeadingText);
  // Passed as an argument, not as the format, because the message may quote what was typed,
  // percent signs included.
  ImGui::TextWrapped("%s", _message.c_str());
  ImGui::PopStyleColor();
}

void ToolWidgets::Title(const char* text, const char* note) {
  ImGui::PushFont(_gui.TitleFont());
  ImGui::TextUnformatted(text);
  ImGui::PopFont();
  // Sets the note against the right edge. It is measured after PopFont, in the font that it is
  // drawn with.
  ImGui::SameLine(ImGui::GetWindowContentRegionMax().x - ImGui::CalcTextSize(note).x);
  ImGui::PushStyleColor(ImGuiCol_Text, HeadingText);
  ImGui::TextUnformatted(note);
  ImGui::PopStyleColor();
}

void ToolWidgets::Heading(const char* text) {
  ImGui::PushStyleColor(ImGuiCol_Text, HeadingText);
  ImGui::TextUnformatted(text);
  ImGui::PopStyleColor();
  // The rule starts beside the text just drawn and runs to the right edge. The edge is given
  // relative to the window, so the window's position is added for the draw list.
  ImVec2 from = ImGui::GetItemRectMin(), to = ImGui::GetItemRectMax();
  float y = std::round((from.y + to.y) / 2 + Px(1)),
        right = ImGui::GetWindowPos().x + ImGui::GetWindowContentRegionMax().x;
  ImGui::GetWindowDrawList()->AddLine({to.x + Px(10), y}, {right, y}, PanelEdge, Px(1));
}

void ToolWidgets::Gap(float height) {
  // The extra item brings one more spacing, which is taken off here: Gap(6) is an item 1 high and
  // a spacing of 5.
  ImGui::Dummy({0, Px(height - Space)});
}

void ToolWidgets::MarkHexagon(engine::Vector2 center, float radius) {
  ImVec2 at{center.x, ImGui::GetIO().DisplaySize.y - center.y};
  // Lies behind the windows, so the panel covers marks that reach under it.
  ImDrawList& list = *ImGui::GetBackgroundDrawList();
  ImVec2 corners[6];
  for (int i = 0; i < 6; ++i) {
    // The corners are at 30, 90, 150 degrees and so on, so the hexagon stands on a point.
    float angle = (static_cast<float>(i) + 0.5f) * std::numbers::pi_v<float> / 3;
    corners[i] = {at.x + radius * std::cos(angle), at.y + radius * std::sin(angle)};
  }
  list.AddPolyline(corners, 6, BoxFocus, ImDrawFlags_Closed, Px(3));
}

// Rows -----------------------------------------------------------------------------------------------------

void ToolWidgets::Name(const char* name) {
  // The padding centres the text in the row: a height of 28 and letters of 18 leave 5 above and
  // below. It stays pushed, so that the box after it gets the same height.
  float left = ImGui::GetCursorPosX(), padding = (Px(FieldHeight) - ImGui::GetFontSize()) / 2;
  ImGui::PushStyleVar(ImGuiStyleVar_FramePadding, {Px(8), padding});
  ImGui::PushStyleColor(ImGuiCol_Text, NameText);
  ImGui::AlignTextToFramePadding();
  ImGui::TextUnformatted(name, std::strstr(name, "##"));  // what follows only tells it from others
  ImGui::PopStyleColor();
  ImGui::SameLine(left + Px(NameWidth));
}

bool ToolWidgets::TextBox(const char* name, std::string& text, bool selectsAll) {
  Name(name);
  ImGui::SetNextItemWidth(-1);
  // The box has no label of its own, so the name tells it from the other boxes.
  ImGui::PushID(name);
  bool isChanged = ImGui::InputText("##", &text, selectsAll ? ImGuiInputTextFlags_AutoSelectAll : 0);
  ImGui::PopID();
  ImGui::PopStyleVar();
  _gui.NotePlace(name);
  ImGui::GetWindowDrawList()->AddRect(ImGui::GetItemRectMin(), ImGui::GetItemRectMax(),
                                      ImGui::IsItemActive() ? BoxFocus : BoxEdge, Px(5), 0, Px(2));
  return isChanged;
}

void ToolWidgets::Field(const char* name, std::string& value) {
  TextBox(name, value, false);
}

template <class Number>
void ToolWidgets::NumberBox(const char* name, Number& value, const std::string& shown, const char* kind) {
  // Made from the value in every frame. While the box is edited the interface keeps its own text,
  // so something half typed, such as "1.", isn't overwritten.
  std::string text = shown;
  if (!TextBox(name, text, true)) return;
  std::optional<Number> typed;
  if constexpr (std::is_same_v<Number, int>) {
    typed = engine::ParseInt(text);
  } else {
    typed = engine::ParseFloat(text);
  }
  if (typed) {
    // Takes back this field's own complaint and leaves what others have said.
    if (_message.starts_with(name)) _message.clear();
    value = *typed;
  } else if (text.find_first_not_of(" +-.") != text.npos) {
    // Text of just signs, dots and spaces, or none, may be the start of a number and passes
    // without complaint. For "12a" the message says that 12 stays, because the value has followed
    // the typing up to there.
    _message = fmt::format("{} takes {}, not \"{}\": {} stays.", name, kind, text, shown);
  }
}

bool ToolWidgets::Field(const char* name, int& value) {
  NumberBox(name, value, std::to_string(value), "a whole number below two billion");
  // Leaving the field by Tab or by a click doesn't count. Return is treated like a button and
  // clears the message as well.
  return NotePress(ImGui::IsItemDeactivated() &&
                   ImGui::IsKeyPressed(ImGui::GetKeyIndex(ImGuiKey_Enter), false));
}

void ToolWidgets::Field(const char* name, float& value) {
  // Shows at most three decimals. Further digits of the value are kept until the text is edited.
  NumberBox(name, value, Orvo::Format("{0:0.###}", value), "a number such as 1.25");
}

void ToolWidgets::Toggle(const char* name, bool& value) {
  Name(name);
  float side = Px(FieldHeight - 4);
  // The box is 4 lower than the row, so 2 go above it to centre it.
  ImGui::SetCursorPosY(ImGui::GetCursorPosY() + Px(2));
  ImVec2 at = ImGui::GetCursorScreenPos();
  // Handled before the box is painted, so a click shows in the same frame. The button is invisible
  // and merely takes the click; the lines below draw what is seen.
  if (ImGui::InvisibleButton(name, {side, side})) value = !value;
  ImGui::PopStyleVar();
  _gui.NotePlace(name);

  ImDrawList& list = *ImGui::GetWindowDrawList();
  ImVec2 end{at.x + side, at.y + side};
  list.AddRectFilled(at, end, value ? Chosen : Box, Px(5));
  list.AddRect(at, end, ImGui::IsItemHovered() ? Thumb : BoxEdge, Px(5), 0, Px(2));
  if (value) {
    const ImVec2 tick[] = {{at.x + side * 0.24f, at.y + side * 0.52f},
                           {at.x + side * 0.44f, at.y + side * 0.72f},
                           {at.x + side * 0.78f, at.y + side * 0.28f}};
    list.AddPolyline(tick, 3, Tick, 0, Px(4));
  }
}

bool ToolWidgets::Choice(const std::string& text, engine::Vector2 size, bool isChosen) {
  bool pressed = FilledButton(text.c_str(), {size.x, size.y},
                              isChosen ? Fill{Chosen, ChosenText} : Fill{Other, OtherText});
  _gui.NotePlace(text);
  return pressed;
}

bool ToolWidgets::Bar(const char* name, const std::vector<std::string>& choices, int& chosen) {
  bool hasName = *name != 0;
  if (hasName) Name(name);
  // Keeps equal choices in different bars apart. Within one bar the texts have to differ, since
  // they identify the buttons.
  ImGui::PushID(name);
  auto count = static_cast<float>(choices.size());
  // Shares the rest of the row equally: 3 choices in 304 pixels with gaps of 2 get 100 each.
  float gap = Px(2), width = (ImGui::GetContentRegionAvail().x - gap * (count - 1)) / count;
  // The old choice stays lit until the next frame, and pressing it again doesn't count as a
  // change.
  int before = chosen;
  for (int i = 0; i < static_cast<int>(choices.size()); ++i) {
    if (i > 0) ImGui::SameLine(0, gap);
    float height = Px(hasName ? FieldHeight : ButtonHeight);
    if (Choice(choices[static_cast<std::size_t>(i)], {width, height}, i == before)) chosen = i;
  }
  ImGui::PopID();
  if (hasName) ImGui::PopStyleVar();
  return chosen != before;
}

void ToolWidgets::Grid(const char* name, const std::vector<std::string>& choices, int& chosen, float height) {
  ImGui::PushStyleColor(ImGuiCol_Text, NameText);
  ImGui::TextUnformatted(name);
  ImGui::PopStyleColor();
  ImGui::PushStyleColor(ImGuiCol_ChildBg, Box);
  ImGui::PushStyleColor(ImGuiCol_Border, BoxEdge);
  ImGui::PushStyleVar(ImGuiStyleVar_ChildBorderSize, Px(2));
  ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, {Px(5), Px(5)});
  // The child takes its border, padding and background from the styles pushed above. They are
  // popped after EndChild, while the spacing of the choices is pushed and popped inside.
  ImGui::BeginChild(name, {0, Px(height)}, true);

  float gap = Px(2), width = (ImGui::GetContentRegionAvail().x - gap) / 2;
  ImGui::PushStyleVar(ImGuiStyleVar_ItemSpacing, {gap, gap});
  for (int i = 0; i < static_cast<int>(choices.size()); ++i) {
    // Two in a row: those with an odd index stay beside the one before.
    if (i % 2 == 1) ImGui::SameLine();
    if (Choice(choices[static_cast<std::size_t>(i)], {width, Px(FieldHeight)}, i == chosen)) chosen = i;
  }

  ImGui::PopStyleVar();
  ImGui::EndChild();
  ImGui::PopStyleVar(2);
  ImGui::PopStyleColor(2);
}

bool ToolWidgets::Button(const char* text, Kind kind, int ofRow) {
  auto count = static_cast<float>(ofRow);
  // Leaves out the spaces between the buttons: two in a row of 305 pixels, at a scale of 1, are
  // 150 wide.
  float width = (RowWidth() - Px(Space) * (count - 1)) / count;
  bool pressed = FilledButton(text, {width, Px(ButtonHeight)}, Fills[static_cast<int>(kind)]);
  _gui.NotePlace(text);
  return NotePress(pressed);
}

bool ToolWidgets::NotePress(bool isPressed) {
  // DrawPanel makes the widgets anew in each frame, so the kept message is one that was cleared in
  // the same frame.
  if (isPressed) _messageBefore = std::exchange(_message, {});
  return isPressed;
}

void ToolWidgets::Beside() {
  ImGui::SameLine();
}

ToolWidgets::Press ToolWidgets::Item(int line, const std::string& text, const std::string& name,
                                     bool isSelected) {
  Press press = Press::None;
  // The buttons read the same in every line, so the number of the line tells them apart.
  ImGui::PushID(line);
  float buttons = 2 * Px(SmallButton) + Px(Space), left = ImGui::GetCursorPosX();
  ImVec2 at = ImGui::GetCursorScreenPos();
  // What the two buttons leave: at a scale of 1, a row of 400 less 125 for the buttons and 5 for
  // the space gives 270 for the text.
  float width = RowWidth() - buttons - Px(Space), height = Px(FieldHeight);
  // Cuts a long text off before it runs under the buttons.
  const ImVec4 inside{at.x, at.y, at.x + width, at.y + height};

  ImGui::GetWindowDrawList()->AddText(ImGui::GetFont(), ImGui::GetFontSize(),
                                      {at.x, at.y + (height - ImGui::GetFontSize()) / 2},
                                      isSelected ? SelectedText : White, text.c_str(), nullptr, 0, &inside);
  // Text put on the draw list takes no room in the layout, so an empty item of its size holds the
  // place.
  ImGui::Dummy({width, height});
  ImGui::SameLine(left + width + Px(Space));

  Fill look = isSelected ? Fill{Chosen, ChosenText} : Fills[0];
  if (FilledButton("Select", {Px(SmallButton), height}, look)) press = Press::Select;
  _gui.NotePlace("Select " + name);
  ImGui::SameLine();
  if (FilledButton("Remove", {Px(SmallButton), height}, Fills[2])) press = Press::Remove;
  _gui.NotePlace("Remove " + name);
  ImGui::PopID();
  return press;
}

}  // namespace Tarnholm
