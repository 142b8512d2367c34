/*
 * Paints ImGui's triangles with OpenGL ES, using one program, one texture of letters and one pair
 * of buffers that is refilled for each draw list. The constructor copies the font atlas to the
 * texture, so the fonts must be ready by then and other fonts need a new painter. All objects
 * belong to the graphics context of that moment; once IsAlive is false, Paint must not be called.
 */
#include "hexgame/Tools/ToolPainter.h"

#include <epoxy/gl.h>
#include <imgui.h>

#include <algorithm>
#include <cstddef>

#include "engine/graphics/Screen.h"

namespace Tarnholm {

namespace {

// Places come in pixels from the top left. On a screen 1000 wide, toClip.x is 0.002, so x = 500
// lands at 500 * 0.002 - 1 = 0, the middle. The negative toClip.y turns y around.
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
// The texture's red channel says how much a letter covers. The colour leaves multiplied by alpha:
// opaque white at half cover gives 0.5 in all four channels. The blending has to fit that, and
// Paint takes the mode it finds.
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
  // Only marks the shader: it lives on while attached and goes with the program.
  glDeleteShader(shader);
}

}  // namespace

ToolPainter::ToolPainter() : _context(engine::Screen::Context()), _program(glCreateProgram()) {
  Attach(_program, GL_VERTEX_SHADER, VertexShader);
  Attach(_program, GL_FRAGMENT_SHADER, FragmentShader);
  glLinkProgram(_program);
  _toClip = glGetUniformLocation(_program, "toClip");

  unsigned char* alphas;
  int width, height;
  // The atlas keeps these bytes, so they aren't freed here.
  ImGui::GetIO().Fonts->GetTexDataAsAlpha8(&alphas, &width, &height);
  glGenTextures(1, &_letters);
  glBindTexture(GL_TEXTURE_2D, _letters);
  // Rows lie one after another without padding. With the usual alignment of 4, a width that is no
  // multiple of 4 would slant the letters. The usual value is set again below for other uploads.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, width, height, 0, GL_RED, GL_UNSIGNED_BYTE, alphas);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
  // There are no smaller levels of the texture, and the default filter would ask for them.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);

  glGenVertexArrays(1, &_vertexArray);
  glGenBuffers(1, &_vertices);
  glGenBuffers(1, &_indices);
  // The vertex array remembers the index buffer and the attributes, so these must be set while it
  // is bound.
  glBindVertexArray(_vertexArray);
  glBindBuffer(GL_ARRAY_BUFFER, _vertices);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _indices);
  auto attribute = [](unsigned index, int count, unsigned type, bool normalized, std::size_t offset) {
    glEnableVertexAttribArray(index);
    glVertexAttribPointer(index, count, type, normalized, sizeof(ImDrawVert),
                          reinterpret_cast<const void*>(offset));
  };
  attribute(0, 2, GL_FLOAT, false, offsetof(ImDrawVert, pos));
  attribute(1, 2, GL_FLOAT, false, offsetof(ImDrawVert, uv));
  // Normalized: a colour byte of 255 reaches the shader as 1.0.
  attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(ImDrawVert, col));
}

ToolPainter::~ToolPainter() {
  // In another context these numbers may name somebody else's objects.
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
  // The vertex array doesn't remember this binding, and glBufferData below needs it.
  glBindBuffer(GL_ARRAY_BUFFER, _vertices);
  glEnable(GL_SCISSOR_TEST);
  for (int i = 0; i < data.CmdListsCount; ++i) {
    const ImDrawList& list = *data.CmdLists[i];
    glBufferData(GL_ARRAY_BUFFER, list.VtxBuffer.size_in_bytes(), list.VtxBuffer.Data, GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, list.IdxBuffer.size_in_bytes(), list.IdxBuffer.Data,
                 GL_STREAM_DRAW);
    for (const ImDrawCmd& command : list.CmdBuffer) {
      const ImVec4& clip = command.ClipRect;  // left, top, right, bottom
      // The scissor counts from the bottom: a clip from 100 to 140 on a height of 720 starts at
      // 720 - 140 = 580 and is 40 high. Negative sizes would be an error and leave the previous
      // box in force, hence the max.
      glScissor(static_cast<int>(clip.x), static_cast<int>(data.DisplaySize.y - clip.w),
                static_cast<int>(std::max(clip.z - clip.x, 0.0f)),
                static_cast<int>(std::max(clip.w - clip.y, 0.0f)));
      // IdxOffset counts indices but OpenGL wants bytes: with indices of 16 bits, 6 becomes 12.
      glDrawElements(GL_TRIANGLES, static_cast<int>(command.ElemCount), GL_UNSIGNED_SHORT,
                     reinterpret_cast<const void*>(command.IdxOffset * sizeof(ImDrawIdx)));
    }
  }
}

}  // namespace Tarnholm
