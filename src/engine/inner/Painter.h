#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include "engine/graphics/DrawList.h"

namespace engine {

struct Batch;
class RenderTarget;

// The texture with the font's letters: distances to their outlines, a byte each.
class LetterTexture {
public:
  static constexpr int Width = 2048, Height = 1024;

  LetterTexture();
  ~LetterTexture();
  LetterTexture(const LetterTexture&) = delete;
  LetterTexture& operator=(const LetterTexture&) = delete;

  void Put(int x, int y, int width, int height, const uint8_t* distances);
  unsigned Id() const { return _id; }

private:
  unsigned _id = 0;
};

// Sends a finished draw list to the graphics processor.
class Painter {
public:
  Painter();
  ~Painter();
  Painter(const Painter&) = delete;
  Painter& operator=(const Painter&) = delete;

  // `screen`: the framebuffer that stands for the screen.
  void Paint(DrawList& list, unsigned letters, unsigned screen);

private:
  struct Program {
    unsigned Id = 0;
    int ToClip = -1, PageSize = -1, MaskCount = -1, MaskX = -1, MaskY = -1, MaskPlace = -1, MaskInfo = -1;
  };
  void Use(Program& program, bool masked);  // builds it at the first time
  static Program Build(bool masked);
  void UseMask(const Program& program, const DrawList::Parts& parts, const Batch& batch);
  void MakeIndices(int quads);
  void SendVertices(const DrawList::Parts& parts);
  void PaintSheet(const DrawList::Parts& parts, unsigned letters);
  // Up to the quad `end` of the buffer, in which they count from `first`.
  void PaintBatches(const DrawList::Parts& parts, std::span<const Batch> batches, int first, int end,
                    Vector2 size);

  Program _plain, _masked;
  std::unique_ptr<RenderTarget> _sheet;  // once something has faded
  // Vertices go to a few buffers in turns: the last frames may still be read by the graphics processor.
  struct Buffer {
    unsigned VertexArray = 0, Vertices = 0;
    int Quads = 0;  // that it has room for
  };
  Buffer _buffers[3];
  int _frame = 0;
  unsigned _indices = 0;
  int _indexedQuads = 0;
};

}  // namespace engine
