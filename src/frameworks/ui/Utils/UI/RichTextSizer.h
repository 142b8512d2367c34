#pragma once

#include <limits>

#include "engine/graphics/SpriteRenderer.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/Utils/SceneValueEvent.h"

namespace Sorvani::Utils {

// Which sides follow the text.
enum class SizerMode { None, Horizontal, Vertical, Both };
DESCRIBED_ENUM(SizerMode)

// Keeps its rectangle as large as a text, within limits.
class RichTextSizer : public engine::Component {
  COMPONENT(RichTextSizer)
public:
  using Mode = SizerMode;

  engine::Ref<engine::Label> Text;
  bool ResizeTextObject = true;  // the label's own rectangle too
  engine::Vector2 Padding;
  engine::Vector2 MaxSize{1000, std::numeric_limits<float>::infinity()}, MinSize;
  SizerMode ControlAxes = SizerMode::Both;
  Orvo::UI::SceneValueEvent<engine::Vector2> OnChangeSizeEvent;  // with the label's size

  // Fits anew in the next frame, whether anything has changed or not.
  virtual void Refresh() { _forceRefresh = true; }

protected:
  virtual float MinX() const;
  virtual float MinY() const;
  virtual float MaxX() const;
  virtual float MaxY() const;

  void OnUpdate() override;

private:
  bool Follows(SizerMode axis) const { return (static_cast<int>(ControlAxes) & static_cast<int>(axis)) != 0; }
  void Resize(engine::Vector2 size);

  uint32_t _lastVersion = 0;  // of the label
  SizerMode _lastControlAxes = SizerMode::None;
  engine::Vector2 _lastSize;
  bool _forceRefresh = true;
};

// Keeps a sprite behind a text in the world as large as the text.
class BgAutoResizeFollowText : public engine::Component {
  COMPONENT(BgAutoResizeFollowText)
public:
  void OnChangeSize(engine::Vector2 textSize);

private:
  engine::Ref<engine::SpriteRenderer> _sprBg;
  engine::Ref<engine::RectTransform> _rTransText;
  engine::Vector2 _padding{0.2f, 0};
};

}  // namespace Sorvani::Utils
