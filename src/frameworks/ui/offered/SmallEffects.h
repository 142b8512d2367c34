#pragma once

#include <limits>
#include <string>

#include "engine/base/Callback.h"
#include "engine/graphics/Bitmap.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIAnimation/TweenMoves.h"
#include "frameworks/ui/UIHelpers.h"

// Panels that slide, frames that follow a text, pictures of a camera's view.

namespace Orvo::UI {

// Takes a picture of what a camera sees.
class ScreenshotHandler : public engine::Component {
  COMPONENT(ScreenshotHandler)
public:
  engine::Callback<void(const engine::Bitmap&)> Callback;

  // Of the next frame.
  void TakeScreenshot(int width, int height);

private:
  engine::Routine AfterRendering();

  engine::Ref<engine::Camera> _cam;
  std::string _fileSave;  // "/name.png" in the data folder; empty: no file
  bool _takeScreenshotOnNextFrame = false;
};

// A side panel that slides in from its first place while it fades in. Whoever plays it owns the sequences.
class UIMoveToEffect : public engine::Component {
  COMPONENT(UIMoveToEffect)
public:
  void ShowInstantFadeIn(bool left);
  void ShowInstantFadeOut();
  engine::Sequence PlayMoveFadeIn(bool left);
  engine::Sequence PlayMoveFadeOut();

private:
  engine::Sequence MoveAndFade(engine::Vector2 place, float alpha);

  engine::Ref<engine::RectTransform> _rectTrans;
  engine::Ref<engine::CanvasGroup> _canvasGr;
  engine::Vector2 _initPos, _moveToPosLeft, _moveToPosRight;
  float _time = 0.3f;
};

// A mark for elements whose animations belong together.
class ListUIAnimationComponent : public engine::Component {
  COMPONENT(ListUIAnimationComponent)
};

}  // namespace Orvo::UI

namespace Sorvani::UI {

// Slides up and down, and switches a canvas: on from the beginning of a show, off at the end of a hide.
class UITweenAnchorY : public UITweenAnchor {
  COMPONENT(UITweenAnchorY)
public:
  float YShow() const { return _yShow; }
  void SetYShow(float yShow) { _yShow = yShow; }

protected:
  float ShownPlace() const override { return _yShow; }
  float HiddenPlace() const override { return _yHide; }
  engine::Tween SlideTo(float place, float seconds) override;
  void SetDrawn(bool drawn) override;
  void OnWake() override;

private:
  engine::Ref<engine::Canvas> _canvas;
  float _yShow = 0, _yHide = 0;
};

}  // namespace Sorvani::UI

namespace Sorvani::Utils {

// Which sides follow the text.
enum class SizerMode { None, Horizontal, Vertical, Both };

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
