/*
 * Draws a finished draw list with OpenGL ES 3. Paint uploads the quads of both the passes and the
 * sheet into one vertex buffer, paints the sheet first, and then goes through the passes, whose
 * quads may read from it. PaintBatches does the drawing for both: it picks the plain or the masked
 * program, sets masks and cuts, and draws a range of quads. Programs are built when a batch first
 * needs them. The methods rely on bindings left by those before them, above all the vertex array
 * and the texture units, so their order matters.
 */
#include "engine/inner/Painter.h"

#include <epoxy/gl.h>
#include <fmt/format.h>

#include <string>

#include "engine/base/Log.h"
#include "engine/graphics/Camera.h"
#include "engine/inner/DrawData.h"
#include "engine/inner/Font.h"

namespace engine {

namespace {

// Sizes the shader's arrays as MASKS and ends the walk in UseMask: with five masks around a batch,
// the outermost has no effect.
constexpr int MostMasks = 4;  // inside each other

// Texels come in steps of 1/32. The page comes as a byte scaled to 0..1 and is rounded back to a
// whole number: 3 arrives as about 0.0118 and becomes 3 again.
constexpr const char* VertexShader = R"(#version 300 es
uniform vec4 toClip;
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 texel;
layout(location = 2) in vec4 tint;
layout(location = 3) in vec4 effects;  // page, flash, grey, edge
out vec3 atlas;
out vec4 color;
out vec3 change;
void main() {
  gl_Position = vec4(place * toClip.xy + toClip.zw, 0.0, 1.0);
  atlas = vec3(texel / 32.0, floor(effects.x * 255.0 + 0.5));
  color = vec4(tint.rgb * tint.a, tint.a);
  change = effects.yzw;
}
)";

// Colours are premultiplied all the way. Pictures are sampled a little sharper than their size asks for.
constexpr const char* FragmentShader = R"(
precision highp float;
precision mediump sampler2DArray;
precision mediump sampler2D;
uniform sampler2DArray pictures;
uniform sampler2D letters, sheet;
uniform vec2 pageSize;
in vec3 atlas;
in vec4 color;
in vec3 change;
out vec4 result;

#ifdef MASKED
uniform int maskCount;
uniform vec3 maskX[MASKS], maskY[MASKS];  // rows of the map from pixels into the shape
uniform vec4 maskPlace[MASKS];            // lower left and upper right in the atlas
uniform vec4 maskInfo[MASKS];             // page, 1 if inverted, size in pixels
float mask() {
  float seen = 1.0;
  vec3 pixel = vec3(gl_FragCoord.xy, 1.0);
  for (int i = 0; i < maskCount; ++i) {
    vec2 at = vec2(dot(maskX[i], pixel), dot(maskY[i], pixel));
    vec2 inside = (0.5 - abs(at - 0.5)) * maskInfo[i].zw + 0.5;
    float shape = clamp(min(inside.x, inside.y), 0.0, 1.0);
    vec2 texel = mix(maskPlace[i].xy, maskPlace[i].zw, clamp(at, 0.0, 1.0));
    shape *= textureLod(pictures, vec3(texel / pageSize, maskInfo[i].x), 0.0).a;
    seen *= mix(shape, 1.0 - shape, maskInfo[i].y);
  }
  return seen;
}
#endif

void main() {
  if (change.z > 0.0) {
    // A letter: half a pixel to each side of its edge is a smooth way from nothing to all.
    float pixel = length(fwidth(atlas.xy)) * 0.7071 / SPREAD;
    float distance = texture(letters, atlas.xy / LETTERS).r;
    result = color * clamp((distance - change.z) / pixel + 0.5, 0.0, 1.0);
  } else if (atlas.z > 254.5) {
    // What fades as one picture, taken from its sheet pixel by pixel.
    ivec2 way = ivec2(floor(atlas.xy * 32.0 + 0.5)) - SHEET;
    result = texelFetch(sheet, ivec2(gl_FragCoord.xy) + way, 0) * color;
  } else {
    result = texture(pictures, vec3(atlas.xy / pageSize, atlas.z), -0.4) * color;
  }
  if (change.y > 0.0) {
    // From ink to white, so that outlines stay what they are.
    const vec3 ink = vec3(0.169, 0.102, 0.29), weight = vec3(0.3, 0.59, 0.11);
    float dark = dot(ink, weight);
    float light = clamp((dot(result.rgb, weight) - dark * result.a) / (1.0 - dark), 0.0, result.a);
    result.rgb = mix(result.rgb, ink * (result.a - light) + light, change.y);
  }
  if (change.x > 0.0) {
    result.rgb = mix(result.rgb, result.a * color.rgb / max(color.a, 0.004), change.x);
  }
#ifdef MASKED
  result *= mask();
#endif
}
)";

// A shader that fails is logged and still returned, so the caller deletes it in either case.
unsigned Compile(unsigned kind, const std::string& text) {
  unsigned shader = glCreateShader(kind);
  const char* source = text.c_str();
  glShaderSource(shader, 1, &source, nullptr);
  glCompileShader(shader);
  int fine = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &fine);
  if (!fine) {
    char reason[1000] = "";
    glGetShaderInfoLog(shader, sizeof reason, nullptr, reason);
    Log::Error(fmt::format("a shader doesn't compile: {}", reason));
  }
  return shader;
}

// Only within these bounds something is drawn from now on.
void CutTo(const Bounds& bounds) {
  // The edges are rounded, not the size, so that neighbouring cuts meet without a gap: from 10.4
  // to 20.6 becomes x 10 and width 11. Bounds turned inside out give a size of 0, as glScissor
  // refuses negative ones.
  auto x = static_cast<int>(std::lround(bounds.Left)), y = static_cast<int>(std::lround(bounds.Bottom));
  glEnable(GL_SCISSOR_TEST);
  glScissor(x, y, std::max(0, static_cast<int>(std::lround(bounds.Right)) - x),
            std::max(0, static_cast<int>(std::lround(bounds.Top)) - y));
}

}  // namespace

// One byte per texel and no smaller levels. Linear filtering gives distances between the texels
// too, which the smooth edges of letters depend on. The content is undefined until Put fills it.
LetterTexture::LetterTexture() {
  glGenTextures(1, &_id);
  glBindTexture(GL_TEXTURE_2D, _id);
  glTexStorage2D(GL_TEXTURE_2D, 1, GL_R8, Width, Height);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
}
LetterTexture::~LetterTexture() {
  glDeleteTextures(1, &_id);
}
void LetterTexture::Put(int x, int y, int width, int height, const uint8_t* distances) {
  glBindTexture(GL_TEXTURE_2D, _id);
  // Rows are packed byte to byte. With the default alignment of 4, a glyph 5 wide would be read as
  // if its rows were 8 bytes apart. The default is put back afterwards for other uploads.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_RED, GL_UNSIGNED_BYTE, distances);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
}

// The fragment shader is put together from a head of constants and the shared text. The head has
// to come first, since #version must open the source.
Painter::Program Painter::Build(bool masked) {
  std::string head = "#version 300 es\n";
  // The added ".0" makes SPREAD a float, because this GLSL doesn't turn whole numbers into floats
  // by itself. It converts a width in texels into the scale of the stored distances.
  head += fmt::format("#define SPREAD {}.0\n#define MASKS {}\n", 2 * Font::Spread, MostMasks);
  head += fmt::format("#define LETTERS vec2({}, {})\n", LetterTexture::Width, LetterTexture::Height);
  head += fmt::format("#define SHEET {}\n", SheetOffset);
  if (masked) head += "#define MASKED\n";
  unsigned vertex = Compile(GL_VERTEX_SHADER, VertexShader);
  unsigned fragment = Compile(GL_FRAGMENT_SHADER, head + FragmentShader);

  Program program;
  program.Id = glCreateProgram();
  glAttachShader(program.Id, vertex);
  glAttachShader(program.Id, fragment);
  glLinkProgram(program.Id);
  // Only marks them: OpenGL keeps the shaders while the program has them attached.
  glDeleteShader(vertex);
  glDeleteShader(fragment);

  // A name the program doesn't have gives -1, as the mask's do in the plain program.
  auto find = [&](const char* name) { return glGetUniformLocation(program.Id, name); };
  program.ToClip = find("toClip");
  program.PageSize = find("pageSize");
  program.MaskCount = find("maskCount");
  program.MaskX = find("maskX");
  program.MaskY = find("maskY");
  program.MaskPlace = find("maskPlace");
  program.MaskInfo = find("maskInfo");

  glUseProgram(program.Id);
  // The units on which Paint and PaintSheet bind these textures. All samplers start at unit 0, and
  // drawing fails when samplers of different types share a unit, so they are set apart here, while
  // the program is in use.
  glUniform1i(find("pictures"), 0);
  glUniform1i(find("letters"), 1);
  glUniform1i(find("sheet"), 2);
  return program;
}

Painter::Painter() {
  glGenBuffers(1, &_indices);
  for (Buffer& buffer : _buffers) {
    glGenVertexArrays(1, &buffer.VertexArray);
    glGenBuffers(1, &buffer.Vertices);
    glBindVertexArray(buffer.VertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, buffer.Vertices);
    // The index buffer's binding belongs to the vertex array, so each of the three has to be given
    // the shared one.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _indices);
    auto attribute = [](unsigned index, int count, unsigned type, bool normalized, std::size_t offset) {
      glEnableVertexAttribArray(index);
      glVertexAttribPointer(index, count, type, normalized, sizeof(Vertex),
                            reinterpret_cast<const void*>(offset));
    };
    attribute(0, 2, GL_FLOAT, false, offsetof(Vertex, Place));
    // Not normalized: the shader gets the whole numbers and divides them by 32 itself.
    attribute(1, 2, GL_UNSIGNED_SHORT, false, offsetof(Vertex, Texel));
    attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, Look.Tint));
    // Reads four bytes from Page on, so page, flash, grey and edge must stay next to each other in
    // this order.
    attribute(3, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, Look.Page));
  }
}

// Needs the OpenGL context to be current still. Programs that were never built have the id 0,
// which glDeleteProgram ignores.
Painter::~Painter() {
  for (Buffer& buffer : _buffers) {
    glDeleteBuffers(1, &buffer.Vertices);
    glDeleteVertexArrays(1, &buffer.VertexArray);
  }
  glDeleteBuffers(1, &_indices);
  glDeleteProgram(_plain.Id);
  glDeleteProgram(_masked.Id);
}

void Painter::Use(Program& program, bool masked) {
  if (program.Id == 0) program = Build(masked);
  glUseProgram(program.Id);
}

// Fills the index buffer through the vertex array that is bound, so SendVertices binds one first.
// The contents depend only on the number of quads, hence they are kept between frames and serve
// all three buffers.
void Painter::MakeIndices(int quads) {
  if (quads <= _indexedQuads) return;
  // Room to spare keeps this rare: 5000 quads make indices for 10000, which is 60000 numbers or
  // 240000 bytes.
  _indexedQuads = std::max(4096, quads * 2);
  std::vector<uint32_t> indices;
  indices.reserve(6 * static_cast<std::size_t>(_indexedQuads));
  for (uint32_t first = 0; first < 4 * static_cast<uint32_t>(_indexedQuads); first += 4) {
    // Two triangles that share the diagonal from the first corner to the third; the second quad
    // gets 4, 5, 6 and 4, 6, 7. Vertices must therefore go around the quad.
    indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
  }
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(4 * indices.size()), indices.data(),
               GL_STATIC_DRAW);
}

// Follows the masks from the batch's own outwards until an index is negative, and lays them out as
// the shader's arrays. The program must be in use already.
void Painter::UseMask(const Program& program, const DrawList::Parts& parts, const Batch& batch) {
  int mask = batch.Mask;
  float x[MostMasks][3], y[MostMasks][3], place[MostMasks][4], info[MostMasks][4];
  int count = 0;
  for (; mask >= 0 && count < MostMasks; ++count) {
    const ShapeMask& m = parts.Masks[static_cast<std::size_t>(mask)];
    const float size = Atlas::Unit;
    // The shape's map applies to places before the batch's shift, so the shift is taken off within
    // the constant column. With a scale of 0.01, no offset and a shift of 50, that column is -0.5,
    // and pixel 100 lands at 0.5, the middle of the shape.
    const Vector2 start = m.ToShape.Apply(-batch.Shift);
    const float rows[2][3] = {{m.ToShape.xx, m.ToShape.xy, start.x}, {m.ToShape.yx, m.ToShape.yy, start.y}};
    std::copy_n(rows[0], 3, x[count]);
    std::copy_n(rows[1], 3, y[count]);
    // In texels, as the shader only divides by the page's size.
    const float region[4] = {m.Region.Left / size, m.Region.Bottom / size, m.Region.Right / size,
                             m.Region.Top / size};
    std::copy_n(region, 4, place[count]);
    const float more[4] = {static_cast<float>(m.Region.Page), m.Inverted ? 1.0f : 0.0f, m.Pixels.x,
                           m.Pixels.y};
    std::copy_n(more, 4, info[count]);
    mask = m.Outer;
  }

  glUniform1i(program.MaskCount, count);
  glUniform3fv(program.MaskX, count, x[0]);
  glUniform3fv(program.MaskY, count, y[0]);
  glUniform4fv(program.MaskPlace, count, place[0]);
  glUniform4fv(program.MaskInfo, count, info[0]);
}

void Painter::SendVertices(const DrawList::Parts& parts) {
  // Takes the buffers in turn, so one is written again only after two other frames.
  Buffer& buffer = _buffers[++_frame % 3];
  glBindVertexArray(buffer.VertexArray);
  glBindBuffer(GL_ARRAY_BUFFER, buffer.Vertices);

  constexpr auto Quad = static_cast<GLsizeiptr>(4 * sizeof(Vertex));
  const int onSheet = parts.Sheet.QuadCount(), count = parts.QuadCount + onSheet;
  if (count > buffer.Quads) {
    // Grows by half as much again, so 2000 quads make room for 3000. The new storage starts empty,
    // which is fine as all that is drawn gets uploaded below.
    buffer.Quads = std::max(1024, count * 3 / 2);
    glBufferData(GL_ARRAY_BUFFER, Quad * buffer.Quads, nullptr, GL_STREAM_DRAW);
  }
  glBufferSubData(GL_ARRAY_BUFFER, 0, Quad * parts.QuadCount, parts.Vertices.data());
  if (onSheet > 0) {
    // The sheet's quads follow those of the passes, which is why PaintSheet counts from QuadCount.
    glBufferSubData(GL_ARRAY_BUFFER, Quad * parts.QuadCount, Quad * onSheet, parts.Sheet.Vertices.data());
  }
  MakeIndices(count);
}

void Painter::Paint(DrawList& list, unsigned letters, unsigned screen) {
  DrawList::Parts& parts = list.GetParts();
  SendVertices(parts);

  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D_ARRAY, parts.SpriteAtlas.Texture());
  glActiveTexture(GL_TEXTURE1);
  glBindTexture(GL_TEXTURE_2D, letters);
  glActiveTexture(GL_TEXTURE0);

  glEnable(GL_BLEND);
  // The source is added as it is, since its colour already contains its alpha: half-transparent
  // white over black gives 0.5. Multiplying by alpha once more would give 0.25.
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glDisable(GL_DEPTH_TEST);

  // Must come before the passes, which fetch pixels from the finished sheet.
  if (!parts.Sheet.Batches.empty()) PaintSheet(parts, letters);

  for (std::size_t p = 0; p < parts.Passes.size(); ++p) {
    const Pass& pass = parts.Passes[p];
    glBindFramebuffer(GL_FRAMEBUFFER, pass.Target ? pass.Target->Framebuffer() : screen);
    glViewport(0, 0, static_cast<int>(pass.Size.x), static_cast<int>(pass.Size.y));
    // Clearing obeys the scissor too: a cut left from the last batch would keep old pixels outside
    // it.
    glDisable(GL_SCISSOR_TEST);
    glClearColor(pass.Background.r, pass.Background.g, pass.Background.b, pass.Background.a);
    glClear(GL_COLOR_BUFFER_BIT);
    const auto begin = static_cast<std::size_t>(pass.FirstBatch);
    const bool isLast = p + 1 == parts.Passes.size();
    // Passes lie one after another, so each ends where the next begins. If they start at batches 0
    // and 3, the first draws batches 0 to 2, and the First of batch 3 ends its quads.
    const std::size_t end =
        isLast ? parts.Batches.size() : static_cast<std::size_t>(parts.Passes[p + 1].FirstBatch);
    PaintBatches(parts, std::span(parts.Batches).subspan(begin, end - begin), 0,
                 isLast ? parts.QuadCount : parts.Batches[end].First, pass.Size);
  }
  if (screen != 0) glFlush();  // no window sends the commands on, and they would only pile up
}

void Painter::PaintSheet(const DrawList::Parts& parts, unsigned letters) {
  const Vector2 size = parts.Sheet.Size;
  const int width = static_cast<int>(size.x), height = static_cast<int>(parts.Sheet.RowTop);
  if (!_sheet || _sheet->Width() < width || _sheet->Height() < height) {
    // In two sizes, so that it seldom grows.
    const int half = static_cast<int>(size.y) / 2;
    // With a size.y of 1000, a RowTop of 300 gives a height of 500, and 620 gives 1000.
    _sheet = std::make_unique<RenderTarget>(width, height > half ? 2 * half : half);
  }
  glActiveTexture(GL_TEXTURE2);
  glBindTexture(GL_TEXTURE_2D, letters);  // it can't be read while it is painted
  glBindFramebuffer(GL_FRAMEBUFFER, _sheet->Framebuffer());
  glViewport(0, 0, _sheet->Width(), _sheet->Height());
  // Limits the clearing to the part in use.
  CutTo({0, 0, size.x, parts.Sheet.RowTop});
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT);
  // The size is that of the texture, which may be higher than the part in use; otherwise pixels
  // would be stretched.
  PaintBatches(parts, parts.Sheet.Batches, parts.QuadCount, parts.QuadCount + parts.Sheet.QuadCount(),
               {static_cast<float>(_sheet->Width()), static_cast<float>(_sheet->Height())});
  // Takes the place of the letters on unit 2, where the passes look for it.
  glBindTexture(GL_TEXTURE_2D, _sheet->Texture());
  glActiveTexture(GL_TEXTURE0);
}

// Draws nothing for batches without quads. Each one ends where the next begins: with `first` 100
// and batches at 0 and 10, the first covers quads 100 to 109.
void Painter::PaintBatches(const DrawList::Parts& parts, std::span<const Batch> batches, int first, int end,
                           Vector2 size) {
  // Starts empty in each call, as the target's size may differ from the last one and the uniforms
  // have to be set anew.
  const Program* current = nullptr;
  for (std::size_t b = 0; b < batches.size(); ++b) {
    const Batch& batch = batches[b];
    const int from = first + batch.First, to = b + 1 < batches.size() ? first + batches[b + 1].First : end;
    if (from == to) continue;

    Program& program = batch.Mask < 0 ? _plain : _masked;
    if (&program != current) {
      current = &program;
      Use(program, batch.Mask >= 0);
      // Maps pixels to -1..1: on a width of 800, 0 becomes -1, 400 becomes 0 and 800 becomes 1.
      glUniform4f(program.ToClip, 2 / size.x, 2 / size.y, -1, -1);
      glUniform2f(program.PageSize, Atlas::PageWidth, static_cast<float>(parts.SpriteAtlas.PageHeight()));
    }
    if (batch.Mask >= 0) UseMask(program, parts, batch);
    if (batch.IsCut) {
      CutTo(batch.Cut);
    } else {
      // Otherwise the cut of an earlier batch would stay in force.
      glDisable(GL_SCISSOR_TEST);
    }

    // A quad has 6 indices of 4 bytes, so quad 100 starts at byte 2400.
    glDrawElements(GL_TRIANGLES, 6 * (to - from), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(24 * static_cast<std::size_t>(from)));
  }
}

}  // namespace engine
